// Records of items, slots of backpacks, goods and loot.
#pragma once

#include "engine/scene/Ref.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemTypes.h"
#include "game/tables/data/MagicRecords.h"
#include "game/tables/data/Weights.h"

#include <deque>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace brakken {

class Item;
struct ItemInitial;

// One slot of a backpack or box, or one entry of a recipe, which has type and count only.
struct StackItem {
    StackItem() = default;
    explicit StackItem(int index) : m_iIndex(index) {}
    StackItem(EItemType type, int count) : m_eItemType(type), m_iCount(count) {}
    StackItem(int index, EItemType type, int count, int endure);  // endure 0: as new

    bool IsEmpty() const { return m_eItemType == kNoItem; }
    int MaxEndure() const;
    // What lies in a slot; count and endurance are the caller's. None empties it, and puts its live item away.
    void SetItemType(EItemType type);
    static inline void (*m_pPutAway)(Item& item) = nullptr;  // handed over by those who make live items

    EItemType m_eItemType = kNoItem;
    int m_iIndex = 0;
    int m_iCount = 0;
    int m_iEndure = 0;
    Ref<Item> m_pItem;  // the live item, while the owner is in a match
    const ItemInitial* m_pItemInitial = nullptr;
    bool m_bOwnerIsBackPack = false;
    bool m_bOwnerIsPartnerBackPack = false;
    bool m_bEquip = false;

    // What saves hold; the rest is found again.
    static void Members(auto& json) {
        json("m_eItemType", &StackItem::m_eItemType);
        json("m_iCount", &StackItem::m_iCount);
        json("m_iEndure", &StackItem::m_iEndure);
        json("m_bEquip", &StackItem::m_bEquip);
    }
};

// Slots keep their address while bags add and take slots at the end.
using StackList = std::deque<StackItem>;
using Recipe = std::vector<StackItem>;

// Values of a live item; in a type's record, what it starts with.
struct ItemData {
    EItemType m_eItemType = kNoItem;
    float m_fHealth = 0;
    int m_iMagAmmo = 0;
    float m_fBoltFlySpeed = 0;
    float m_fReloadTime = 0;
};

// The action parameters of an item by step of the attack. Items of many types share one set of parameters.
class ComplexParamDict {
public:
    void Add(MagicType group, std::shared_ptr<ComplexParam> param);
    ComplexParam* Find(MagicType group) const;  // none when the item has no such step
    bool IsEmpty() const { return m_pParams.empty(); }
    auto begin() const { return m_pParams.begin(); }
    auto end() const { return m_pParams.end(); }

private:
    std::vector<std::pair<MagicType, std::shared_ptr<ComplexParam>>> m_pParams;
};

struct ItemInitial : ItemData {
    bool TakesAmmunition() const;  // out of the backpack

    std::string m_sName;
    int m_iEndure = 0;
    int m_iTotalAmmo = 0;
    float m_fAttack = 0;
    float m_fFrequency = 0;  // seconds between two uses
    float m_fRecoilY = 0;
    float m_fRecoilZ = 0;
    uint16_t m_iBulletCount = 0;  // a shot
    float m_fBulletScatter = 0;   // degrees
    float m_fFieldOfView = 0;
    int m_iPrice = 0;
    std::string m_sDescription;
    int m_iRootItemType = 0;   // bits by ERootItemType
    int m_iTrunkItemType = 0;  // bits by ETrunkItemType
    int m_iStackLimit = 0;
    EItemType m_eConsumeItemType = kNoItem;
    uint16_t m_ustPickUpCount = 0;
    EEquipType m_eEquipType = EEquipType::None;
    QualityGrade m_eGrade = QualityGrade::None;
    EItemType m_eAssetItemType = kNoItem;  // whose model it has
    float m_fArmor = 0;
    float m_fSecondOrMaxHealRate = 0;
    int m_iHealOrInjuryCout = 0;
    BuffType m_eBuffType = BuffType::None;
    int m_iSpace = 0;
    float m_fHealOrLossRate = 0;
    float m_fJumpForce = 0;
    uint8_t m_byPreCreateCount = 0;
    uint8_t m_byMakeFailureRate = 0;  // percent
    uint8_t m_byPenetrate = 0;
    ComplexParamDict m_pComplexParamDict;
    Recipe m_pFormulaItemTypeList;
    float m_fMakeTime = 5;
    std::vector<EItemType> m_pWorkTableItemTypeList;
    float m_fKnockdown = 0;
    float m_fStiff = 0;
    EItemType m_eSubTypeOrProduct = kNoItem;
    int m_iDirectionCount = 0;
    ECharacterType m_eDriveCharacterType = kNoCharacter;
    int m_iAllowedAttackDirection = 0;  // flags of SwingDirection
    float m_fSqrRange = 0;
    int m_iStaminaSP = 0;
    int m_iManaSP = 0;
    int m_iIntellectSP = 0;
    int m_iGlamourSP = 0;
    int m_iFortuneSP = 0;
    std::vector<MagicType> m_pMagicList;
    float m_fStamina = 1;
    float m_fMana = 0;
    float m_fHunger = 0;
    float m_fThirst = 0;
};

// Makes `param` the item's parameters for a step. The first eight steps are directions that its attacks cycle through.
void AttachTo(ItemInitial& item, MagicType group, std::shared_ptr<ComplexParam> param);

// One good of a dealer. Shops work on the dealer's own goods, so what is sold stays sold.
struct ShopItemData {
    static constexpr int kUnlimited = -9999;

    ShopItemData() = default;
    ShopItemData(EItemType type, float rate, int maxCount, bool randomize);  // randomize: starts with less in stock

    EItemType m_eItemType = kNoItem;
    int m_iMaxCount = kUnlimited;
    int m_iCurrentCount = kUnlimited;
    float m_fRate = 0;  // chance of being on offer
};

using ShopGoods = std::vector<std::shared_ptr<ShopItemData>>;

}  // namespace brakken
