// What he comes into play with, and the ammunition that his weapons take from it.
#include "engine/scene/Random.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/services/Ads.h"
#include "game/bodies/characters/ItemUse.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

constexpr int kQuickSlots = 9;  // only what lies there is a live thing from the start

// Compares the asset type, not the item type, so ammunition of several grades can fit one weapon.
// IsEmpty comes first because the record is read only for a filled stack.
bool IsAmmunitionFor(const StackItem& stack, const ItemInitial& weapon) {
    return !stack.IsEmpty() && stack.m_pItemInitial->m_eAssetItemType == weapon.m_eConsumeItemType;
}

// The type must be a real one and goes in first: MaxEndure and the record both depend on it.
// Anything that has an equip type starts out worn.
void Put(StackItem& stack, EItemType type, int count) {
    stack.SetItemType(type);
    stack.m_iCount = count;
    stack.m_iEndure = stack.MaxEndure();
    stack.m_bEquip = stack.m_pItemInitial->m_eEquipType != EEquipType::None;
}

// The one that came with his things, if any.
void MountOwnHorse(Role& role) {
    // The exchange clears the wish as it reads it, so a mount is loaded once at most. In a siege,
    // or when he rides already, the wish is gone all the same.
    const ECharacterType mount = std::exchange(role.m_eDriveCharacterTypeTemp, kNoCharacter);
    if (mount != kNoCharacter && !GameManager::Instance->m_bSiege && !role.m_pDrivable) role.LoadDrive(mount);
}

}  // namespace

void Role::ResizeBackPack(int count) {
    while (static_cast<int>(m_pBackPackDataList.size()) > count) {
        // Emptied through SetItemType before it is dropped, so the slot doesn't vanish with
        // something still in it. Slots go from the back, which leaves the indices of the others
        // intact.
        m_pBackPackDataList.back().SetItemType(kNoItem);
        m_pBackPackDataList.pop_back();
    }
    while (static_cast<int>(m_pBackPackDataList.size()) < count) {
        // The size before the insertion is the index of the new slot, so index and position stay
        // equal; m_iDesireSlotIndex relies on that.
        m_pBackPackDataList.emplace_back(static_cast<int>(m_pBackPackDataList.size()));
    }
}

// Null means that nothing is stored: he gets the default things of his record. Otherwise the
// stored list decides both the number of slots and their contents.
void Role::LoadBackPack(const StackList* stored) {
    m_bCreateByPersist = stored != nullptr;
    if (!stored) {
        ResizeBackPack(m_pInitialData->m_iBackPackCount);
        for (StackItem& slot : m_pBackPackDataList) slot.SetItemType(kNoItem);
        LoadAllDefaultItem();
    } else {
        ResizeBackPack(static_cast<int>(stored->size()));
        for (size_t i = 0; i < stored->size(); ++i) {
            StackItem& slot = m_pBackPackDataList[i];
            // The type comes first and the stored values after it, so that they have the last word
            // over anything SetItemType sets.
            slot.SetItemType((*stored)[i].m_eItemType);
            if (slot.IsEmpty()) continue;
            slot.m_iCount = (*stored)[i].m_iCount;
            slot.m_iEndure = (*stored)[i].m_iEndure;
            slot.m_bEquip = (*stored)[i].m_bEquip;
        }
        LoadAllBackPackItem();
        // The flag is true only while the stored things are being loaded, and is down again before
        // the horse comes.
        m_bCreateByPersist = false;
        MountOwnHorse(*this);
    }
}

// Into the hand comes the first weapon of the quick slots that he can use, or else the last thing there.
void Role::LoadAllBackPackItem() {
    if (m_pInitialData->m_iBackPackCount == 0 || IsOnLargeMap()) return;
    Item* secondary = nullptr;
    bool isWeaponFound = false;
    for (int i = 0; i < kQuickSlots && Slot(i); ++i) {
        StackItem& stack = *Slot(i);
        if (stack.IsEmpty()) continue;
        Item& item = LiveItem(stack);
        const int root = stack.m_pItemInitial->m_iRootItemType;
        // The first secondary weapon is remembered whether or not he can use it; its magazine is
        // filled at the very end.
        if (!secondary && HasRootItemType(root, ERootItemType::Secondary)) secondary = &item;
        const bool isUsable =
            CanCharacterUseItem(*stack.m_pItemInitial, this, *m_pInitialData, m_pCharacterPersist.get(), false);
        // Until a weapon is found, each usable thing that isn't worn moves the wish along. With a
        // bandage, a sword and an axe in slots 0 to 2 it goes to 0, then 1, and stays there. Later
        // slots still get their live items.
        if (isWeaponFound || stack.m_bEquip || !isUsable) continue;
        m_iDesireSlotIndex = i;
        // For an animal only the first entry of its own list counts as a weapon.
        isWeaponFound =
            m_bAnimal
                ? !m_pInitialData->m_pItemXList.empty() && stack.m_eItemType == m_pInitialData->m_pItemXList.front()
                : HasRootItemType(root, ERootItemType::Primary) || HasRootItemType(root, ERootItemType::Melee);
    }

    const auto isShield = [](const StackItem& stack) {
        return !stack.IsEmpty() && stack.m_pItemInitial->m_eEquipType == EEquipType::Shield;
    };
    // A shield that is stored as worn keeps the loop below from putting on another one.
    bool hasShield = std::ranges::any_of(m_pBackPackDataList,
                                         [&](const StackItem& stack) { return isShield(stack) && stack.m_bEquip; });
    const StackItem* desired = Slot(m_iDesireSlotIndex);
    const bool hasNoHandFree = m_bAnimal || (desired && HasTrunkItemType(desired->m_pItemInitial->m_iTrunkItemType,
                                                                         ETrunkItemType::TwoHanded));
    // By index: a bag that is put on adds slots.
    for (size_t i = 0; i < m_pBackPackDataList.size(); ++i) {
        StackItem& stack = m_pBackPackDataList[i];
        if (stack.IsEmpty()) continue;
        const ItemInitial& record = *stack.m_pItemInitial;
        // The first thing that brings a mount decides. This stands before the test of use, so even
        // a thing he can't use himself can bring one.
        if (m_eDriveCharacterTypeTemp == kNoCharacter) m_eDriveCharacterTypeTemp = record.m_eDriveCharacterType;
        if (!CanCharacterUseItem(record, this, *m_pInitialData, m_pCharacterPersist.get(), false)) {
            stack.m_bEquip = false;
            continue;
        }
        // Without a worn shield the first usable one goes on, and hasShield then holds back the
        // rest.
        if (!hasShield && isShield(stack)) hasShield = stack.m_bEquip = true;
        EquipItem(stack, false);
        if (hasNoHandFree) UnloadShield(stack);
    }
    if (secondary) ReloadMagazine(*secondary, false);
}

// Fills slot after slot with what is drawn from the lists of the type's record.
struct Role::DefaultItems {
    Role& m_Role;
    // The next free slot. It moves only when something was really added, so a draw that yields
    // nothing leaves no gap.
    int m_iNext = 0;
    bool m_bIsDesiredFound = false;

    // In a custom battle the player's choice for this side, if there is one, takes the place of the list. Beasts that
    // his men summon keep their paws.
    EItemType Draw(const std::vector<EItemType>& list, EItemType chosenA = kNoItem, EItemType chosenB = kNoItem) const {
        if (GameManager::Instance->IsCustomBattle() && !m_Role.m_bAnimal) {
            const EItemType chosen = m_Role.m_eTeam == Team::TeamA ? chosenA : chosenB;
            if (chosen != kNoItem) return chosen;
        }
        // An empty list gives kNoItem, which Add passes over.
        return list.empty() ? kNoItem : Random::OneOf(list);
    }

    // A count of 0 means as many as one pick-up gives.
    const ItemInitial* Add(EItemType type, int count = 0) {
        // Null when the backpack has no slot left. Callers get a null record then, just as for
        // kNoItem, and treat both as not having received the thing.
        StackItem* slot = m_Role.Slot(m_iNext);
        if (type == kNoItem || !slot) return nullptr;
        const ItemInitial& record = RecordOf(type);
        Put(*slot, type, count > 0 ? count : record.m_ustPickUpCount);
        // Put has to come first, since the live item is made from what the slot holds.
        if (m_iNext < kQuickSlots) m_Role.LiveItem(*slot);
        m_Role.EquipItem(*slot, true);
        if (record.m_eDriveCharacterType != kNoCharacter) {
            // Here the last thing with a mount wins, unlike in LoadAllBackPackItem, where the
            // first does.
            m_Role.m_eDriveCharacterTypeTemp = record.m_eDriveCharacterType;
        }
        if (!m_bIsDesiredFound && !slot->m_bEquip) {  // what is worn is not held
            m_bIsDesiredFound = true;
            m_Role.m_iDesireSlotIndex = m_iNext;
        }
        ++m_iNext;
        return &record;
    }

    // Splits the total into stacks: 70 rounds with a limit of 30 become 30, 30 and 10, and a limit
    // of 0 puts all 70 into one. What finds no room is dropped, but the loop still ends, because
    // left shrinks on every pass.
    void AddAmmunition(const ItemInitial& weapon) {
        const EItemType type = weapon.m_eConsumeItemType;
        const int limit = RecordOf(type).m_iStackLimit;
        for (int left = weapon.m_iTotalAmmo; left > 0;) {
            const int count = limit > 0 ? std::min(left, limit) : left;
            left -= count;
            StackItem* stack = AddToList(m_Role.m_pBackPackDataList, type, count);
            if (stack && m_iNext < kQuickSlots) {
                m_Role.LiveItem(*stack);
                ++m_iNext;
            }
        }
    }
};

// Hands out things only in battle. The order of the calls to Add is the order of the slots, and
// the first thing that isn't worn is the one he will hold: the primary weapon if he gets one, else
// usually the blade.
void Role::LoadAllDefaultItem() {
    const GameManager& game = *GameManager::Instance;
    if (m_pInitialData->m_iBackPackCount == 0 || !game.m_bCombat) return;
    const CharacterInitial& record = *m_pInitialData;
    DefaultItems items{*this};

    const bool getsNewItem =
        IsLocalPlayer() && AdManager::Instance() && AdManager::Instance()->m_eRewardType == AdRewardType::NewItem;
    // A named object rather than a temporary, so that the choice below yields a reference and the
    // list isn't copied.
    static const std::vector<EItemType> kNothing;
    const ItemInitial* primary =
        items.Add(items.Draw(getsNewItem ? kNothing : record.m_pItemZList, game.m_eLevelSelectPrimaryItemTypeTeamA,
                             game.m_eLevelSelectPrimaryItemTypeTeamB));
    const ItemInitial* melee = items.Add(
        items.Draw(record.m_pItemXList, game.m_eLevelSelectMeleeItemTypeTeamA, game.m_eLevelSelectMeleeItemTypeTeamB));
    items.Add(items.Draw(record.m_pItemWList), 10);
    // A shield needs a free hand. Who drew no blade at all may have one too.
    if (!melee || !HasTrunkItemType(melee->m_iTrunkItemType, ETrunkItemType::TwoHanded)) {
        items.Add(items.Draw(record.m_pItemVList, game.m_eLevelSelectShieldItemTypeTeamA,
                             game.m_eLevelSelectShieldItemTypeTeamB));
    }
    items.Add(
        items.Draw(record.m_pItemSList, game.m_eLevelSelectHeadItemTypeTeamA, game.m_eLevelSelectHeadItemTypeTeamB));
    items.Add(
        items.Draw(record.m_pItemRList, game.m_eLevelSelectChestItemTypeTeamA, game.m_eLevelSelectChestItemTypeTeamB));
    items.Add(
        items.Draw(record.m_pItemQList, game.m_eLevelSelectFootItemTypeTeamA, game.m_eLevelSelectFootItemTypeTeamB));
    items.Add(
        items.Draw(record.m_pItemPList, game.m_eLevelSelectArmItemTypeTeamA, game.m_eLevelSelectArmItemTypeTeamB));
    items.Add(items.Draw(record.m_pItemKList));
    // Comes last, so that ammunition doesn't take the slots of weapons and armour.
    if (primary && primary->TakesAmmunition()) items.AddAmmunition(*primary);
    MountOwnHorse(*this);
}

// Ammunition of another grade replaces what is in the magazine.
void Role::ReloadMagazine(Item& item, bool full) {
    const ItemInitial& weapon = *item.m_pInitialData;
    if (weapon.m_eConsumeItemType == kNoItem || !item.HasMagazine()) return;
    EItemType type = kNoItem;
    BackPackHaveConsumeItemType(weapon, &type);
    // The type is tested, not the result of the call: that is also true for a weapon that takes no
    // ammunition, and then type is left as it was.
    if (type == kNoItem) return;
    int& loaded = item.m_pCurrentData.m_iMagAmmo;
    const QualityGrade grade = RecordOf(type).m_eGrade;
    // The rounds of the old grade are not put back into the backpack. The whole magazine then
    // counts as missing.
    if (item.m_eAmmoPenetrationGrade != grade) loaded = 0;
    item.m_eAmmoPenetrationGrade = grade;

    const bool oneByOne = !full && item.m_bSingleShellLoad;
    // Runs from the back, like the search that chose the type. With 25 missing, a last stack of 10
    // and an earlier one of 40, it empties the last slot, takes 15 from the other and stops.
    for (size_t i = m_pBackPackDataList.size(); i-- > 0;) {
        StackItem& stack = m_pBackPackDataList[i];
        if (stack.m_eItemType != type || stack.m_iCount <= 0) continue;
        const int missing = weapon.m_iMagAmmo - loaded;
        if (missing <= 0) {
            // Ends the series in SingleShellReload. The round that fills the magazine doesn't do
            // this yet; the next call, which finds nothing missing, does.
            if (oneByOne) m_bSingleShellReload = false;
            break;
        }
        const int moved = std::min(oneByOne ? 1 : missing, stack.m_iCount);
        loaded += moved;
        stack.m_iCount -= moved;
        if (stack.m_iCount <= 0) stack.SetItemType(kNoItem);
        if (oneByOne || moved == missing) break;
    }
    if (IsLocalPlayer()) News::PlayerChanged();
}

void Role::SingleShellReload() {
    const Item* item = m_pAcitveItem.Get();
    // Starts the next round only while the series is on and ammunition is left; otherwise the
    // clock that drives it stops.
    if (m_bSingleShellReload && item && BackPackHaveConsumeItemType(*item->m_pInitialData)) {
        StartReload();
    } else {
        m_pSingleShellReloadActionClock->Stop();
    }
}

int Role::BackPackHaveItemTypeCount(EItemType type) const {
    int count = 0;
    for (const StackItem& stack : m_pBackPackDataList) {
        if (stack.m_eItemType == type) count += stack.m_iCount;
    }
    return count;
}

// Counts a whole family of things, and unlike the count by exact type leaves out what he can't
// use.
int Role::BackPackHaveRootItemTypeCount(ERootItemType root) const {
    int count = 0;
    for (const StackItem& stack : m_pBackPackDataList) {
        if (!stack.IsEmpty() && HasRootItemType(stack.m_pItemInitial->m_iRootItemType, root) &&
            CanRoleUseItem(*stack.m_pItemInitial, *this, false)) {
            count += stack.m_iCount;
        }
    }
    return count;
}

// The last slots are used up first.
bool Role::BackPackHaveConsumeItemType(const ItemInitial& weapon, EItemType* found) const {
    // No ammunition needed counts as having it, but found isn't written, so callers must give it a
    // value beforehand.
    if (!weapon.TakesAmmunition()) return true;
    for (size_t i = m_pBackPackDataList.size(); i-- > 0;) {
        const StackItem& stack = m_pBackPackDataList[i];
        if (!IsAmmunitionFor(stack, weapon)) continue;
        if (found) *found = stack.m_eItemType;
        return true;
    }
    return false;
}

// The reverse question: does anything he carries fire this? The same two types are compared as in
// IsAmmunitionFor, and kNoItem passes at once.
bool Role::BackPackConsumeHaveOwnerItemType(const ItemInitial& ammunition) const {
    return ammunition.m_eItemType == kNoItem || std::ranges::any_of(m_pBackPackDataList, [&](const StackItem& stack) {
               return !stack.IsEmpty() && stack.m_pItemInitial->m_eConsumeItemType == ammunition.m_eAssetItemType;
           });
}

}  // namespace brakken
