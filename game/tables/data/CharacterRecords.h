// Records of characters and what they say when talked to.
#pragma once

#include "game/tables/data/BoundCall.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemRecords.h"
#include "game/tables/data/MagicTypes.h"
#include "game/tables/data/TownTypes.h"

#include <memory>
#include <string>
#include <vector>

namespace brakken {

// A dialogue that a character may open with; the first of its list whose condition holds is taken.
struct TalkOption {
    std::string m_sTalkName;
    BoundFunc<bool> m_pCondition;  // none: always
    BoundAction m_pAction;
};

// Options and whole lists are shared by many characters.
using TalkList = std::vector<std::shared_ptr<const TalkOption>>;

// Values of a living character; in a type's record, what it starts with.
struct CharacterData {
    ECharacterType m_eCharacterType = kNoCharacter;
    float m_fSpeed = 0;
    int m_iBackPackCount = 0;
    float m_fStamina = 8;
    float m_fMana = 0;
    float m_fHealth = 0;  // written directly by wounds and cures, which may pass 0
    float m_fAttack = 0;
    float m_fAgility = 0;
    int m_iIntellect = 0;
    int m_iGlamour = 0;
    int m_iFortune = 0;
    float m_fMight = 0;
    float m_fJumpForce = 0;
    float m_fCloseness = 0;
    float m_fHunger = 0;
    float m_fThirst = 0;

    void SetHealth(float health) { m_fHealth = health > 0 ? health : 0; }
};

struct CharacterInitial : CharacterData {
    // What a new fighter's equipment is drawn from: one of each list.
    std::vector<EItemType> m_pItemZList, m_pItemYList, m_pItemXList, m_pItemWList, m_pItemVList, m_pItemUList,
        m_pItemTList, m_pItemSList, m_pItemRList, m_pItemQList, m_pItemPList, m_pItemOList, m_pItemKList;
    std::string m_sName;
    std::string m_sDescription;
    float m_fAcceleration = 0;
    float m_fRadius = 0;
    float m_fHeight = 0;
    int m_iExp = 0;  // for the killer
    float m_fAngleSpeed = 0;
    uint8_t m_byPriority = 0;
    float m_fMass = 0;  // 0 stands for kDefaultMass
    QualityGrade m_eGrade = QualityGrade::None;
    ECharacterType m_eAssetCharacterType = kNoCharacter;  // whose model it has
    int m_iPrice = 0;
    std::shared_ptr<const TalkList> m_pTalkList;
    std::shared_ptr<ShopGoods> m_pShopItemDataList;
    std::vector<ItemWeight> m_pItemWeightList;
    std::vector<EItemType> m_pDropItemTypeList;
    std::vector<EItemType> m_pWorkTableItemTypeList;
    uint16_t m_ustDropCount = 0;
    float m_fKnockdownRate = 1;
    float m_fStiffRate = 1;
    std::vector<MagicType> m_pMagicList;
    float m_fSuckBlood = 0;
    float m_fSelfHeal = 0;
    ArmyType m_eArmyType = ArmyType::None;
    SpecialCharacterKind m_eSpecialCharacter = SpecialCharacterKind::None;
    int m_iCanUseTrunkItemType = 0;  // bits by ETrunkItemType
    EProfessionType m_eProfessionType = EProfessionType::None;
    float m_fCaptureRate = 0.5f;
    Rarity m_eRarity = Rarity::None;
    uint8_t m_byTalentTypeIndex = 0;
    float m_fRollForce = 0;  // 0 stands for kDefaultRollForce

    static constexpr float kDefaultMass = 65;
    static constexpr float kDefaultRollForce = 10000;
};

// How likely a character's new level raises an ability.
struct TalentGrowWeight {
    TalentAttribute m_eTalentGrowType = TalentAttribute::None;
    float m_fWeight = 0;
    float m_fWidth = 0;  // with all weights before it; 0 until summed up
};

// What a character did in a match.
struct MatchSettleData {
    int m_iId = 0;
    Team m_eTeam = Team::None;
    std::string m_sName;
    int m_iKillCount = 0;
    int m_iEnemyKillCount = 0;
    int m_iHeadKillCount = 0;
    int m_iMeleeKillCount = 0;
};

}  // namespace brakken
