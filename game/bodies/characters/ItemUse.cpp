/*
 * Decides who may use an item, and puts a new role in the place of an old one. Both checks compare
 * a character's abilities with what the item asks, through one shared helper that can also tell
 * the player what is lacking. One of them starts from a living role and adds the rules of riding,
 * while the other can work from a character's tables alone. A replacement keeps the id, the place,
 * the pack and the current state, and its steps depend on their order: dismount, create, copy,
 * collect the old role, mount again, restore the state.
 */
#include "game/bodies/characters/ItemUse.h"

#include "engine/text/Format.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/SaveRecords.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>

namespace brakken {

namespace {

struct Need {
    // A fraction, because mana is divided into points: 40 mana and one added point make about
    // 3.67, which is too little for a need of 4.
    float m_fHas;
    int m_iNeeds;
    std::string_view m_sAbility;
};

// Fifteen mana are one point of concentration.
constexpr float kManaPerPoint = 15;

// Having exactly what is needed is enough. It stops at the first lack, so at most one message
// appears, and the order of the needs decides which.
bool Suffices(const ItemInitial& item, std::initializer_list<Need> needs, bool showMessages) {
    for (const Need& need : needs) {
        if (need.m_fHas >= static_cast<float>(need.m_iNeeds)) continue;
        if (showMessages) {
            News::Tell(Format(TextTable::ItemNeedsAbility, item.m_sName, need.m_sAbility, need.m_iNeeds));
        }
        return false;
    }
    return true;
}

void CopyBackPack(const Role& source, Role& target) {
    // Slots are matched by index, and those beyond the shorter pack are left as they are.
    const size_t count = std::min(source.m_pBackPackDataList.size(), target.m_pBackPackDataList.size());
    for (size_t i = 0; i < count; ++i) {
        const StackItem& from = source.m_pBackPackDataList[i];
        StackItem& to = target.m_pBackPackDataList[i];
        to.SetItemType(from.m_eItemType);
        to.m_iCount = from.m_iCount;
        to.m_iEndure = from.m_iEndure;
        // The target gets an item of its own with a new unit id. The source keeps its item, so
        // collecting the old role does not take this one away.
        if (!to.m_pItem && from.m_pItem) {
            Item* item = Pools::Take<Item>(from.m_eItemType, 0);
            item->Init(NextUnitId(), from.m_eItemType, &target, &to);
            to.m_pItem = item;
        }
        // Health, magazine and ammunition belong to the item itself, so they can be copied only
        // where both slots have one.
        if (!to.m_pItem || !from.m_pItem) continue;
        to.m_pItem->m_pCurrentData.m_fHealth = from.m_pItem->m_pCurrentData.m_fHealth;
        to.m_pItem->m_pCurrentData.m_iMagAmmo = from.m_pItem->m_pCurrentData.m_iMagAmmo;
        if (to.m_pItem->HasMagazine()) to.m_pItem->m_eAmmoPenetrationGrade = from.m_pItem->m_eAmmoPenetrationGrade;
    }
}

}  // namespace

bool CanRoleUseItem(const ItemInitial& item, const Role& role, bool showMessages) {
    const CharacterPersist* persist = role.m_pCharacterPersist.get();
    // Other characters, and those without a persist record, skip the abilities and meet just the
    // riding rules below.
    if (persist && role.IsMateAIOrIsLocalPlayer()) {
        const CharacterData& now = role.m_pCurrentData;
        const CharacterInitial& initial = *role.m_pInitialData;
        const bool suffices = Suffices(
            item,
            {{static_cast<float>(now.m_iIntellect), item.m_iIntellectSP, TextTable::Intellect},
             {static_cast<float>(now.m_iGlamour), item.m_iGlamourSP, TextTable::Glamour},
             {static_cast<float>(now.m_iFortune), item.m_iFortuneSP, TextTable::Fortune},
             {initial.m_fStamina + static_cast<float>(persist->SmSP), item.m_iStaminaSP, TextTable::Stamina},
             {initial.m_fMana / kManaPerPoint + static_cast<float>(persist->MaSP), item.m_iManaSP, TextTable::Mana}},
            showMessages);
        if (!suffices) return false;
    }
    const int types = item.m_iTrunkItemType & StaticInfo::TrunkItemTypeRemovePoleLayer;
    if (HasTrunkItemType(types, ETrunkItemType::InfantryOnly) && role.m_pDrivable) {
        if (showMessages) News::Tell(TextTable::WeaponWhileRiding);
        return false;
    }
    // The player may hold it, and is told when he pulls the trigger. A soldier would ride about with it for good.
    return !role.m_bIsAi || !role.m_pDrivable || !HasTrunkItemType(types, ETrunkItemType::Crossbow);
}

bool CanCharacterUseItem(const ItemInitial& item, const Role* role, const CharacterInitial& character,
                         const CharacterPersist* persist, bool showMessages) {
    // Without a role there is no held weapon or mount to clash with the shield, and the abilities
    // alone decide.
    if (role && item.m_eEquipType == EEquipType::Shield) {
        const Item* held = role->m_pAcitveItem.Get();
        if (held && HasTrunkItemType(held->m_pInitialData->m_iTrunkItemType, ETrunkItemType::TwoHanded)) {
            if (showMessages) News::Tell(TextTable::TwoHandedWithShield, 1);
            return false;
        }
        if (HasTrunkItemType(item.m_iTrunkItemType, ETrunkItemType::LargeShield) && role->m_pDrivable) {
            if (showMessages) News::Tell(TextTable::LargeShieldWhileRiding, 1);
            return false;
        }
    }
    if (!persist) return true;
    return Suffices(
        item,
        {{static_cast<float>(character.m_iIntellect + persist->ItSP), item.m_iIntellectSP, TextTable::Intellect},
         {static_cast<float>(character.m_iGlamour + persist->GgSP), item.m_iGlamourSP, TextTable::Glamour},
         {static_cast<float>(character.m_iFortune + persist->FtSP), item.m_iFortuneSP, TextTable::Fortune},
         {character.m_fStamina + static_cast<float>(persist->SmSP), item.m_iStaminaSP, TextTable::Stamina},
         {character.m_fMana / kManaPerPoint + static_cast<float>(persist->MaSP), item.m_iManaSP, TextTable::Mana}},
        showMessages);
}

// Callers must go on with the returned role, as the old one is collected. On null the old one is
// not collected, but he has already left his mount.
Role* ReplaceRole(Role& old, ECharacterType type, Team team) {
    // A copy by value, because the old role is collected before these numbers are written back.
    const CharacterData state = old.m_pCurrentData;
    IDrivable* mount = old.m_pDrivable.Get();
    if (mount) mount->DriverExit(old);
    if (mount && (mount->KeepsHandsEmpty() || mount->HearsKnocks())) mount = nullptr;  // nobody takes over a seat
    // Copied before the new role exists, so that a horse created along with him can be told from
    // those already standing about.
    const std::vector<AnimalDrivable*> waiting = Match::Instance()->m_pAllAnimalDrivableDict[Team::None];
    Character* created = Match::Instance()->CreateCharacter(
        {old.m_iId, type, team, old.LocalPosCache() + Vec3(0, 0.1f, 0), old.LocalQuaternionCache(),
         &old.m_pBackPackDataList, old.m_pCharacterPersist, old.m_bRevive, old.m_bIsClone, old.m_bIsSummon});
    Role* role = dynamic_cast<Role*>(created);
    if (!role) return nullptr;
    CopyBackPack(old, *role);
    role->m_pCloneMother = old.m_pCloneMother;  // a copy without original would stand there for good
    // Clocks restart with the time they had left, so a running heal or injury neither begins anew
    // nor ends early.
    if (!old.m_pHealOrInjuryClock.IsOver()) {
        role->m_pHealOrInjuryClock.Restart(old.m_pHealOrInjuryClock.Remaining());
        role->m_pSelfHealClock.Restart(old.m_pSelfHealClock.Remaining());
        role->m_iHealOrInjuryCout = old.m_iHealOrInjuryCout;
        role->m_fHealOrInjury = old.m_fHealOrInjury;
    }
    if (UnitGenerator* generator = old.m_pUnitGenerator.Get()) generator->AddToGenerator(*role);  // or it makes another
    old.Collect();
    // The new role may come with a horse. If the old one rode no animal, the new one gets off
    // again, and a horse that was not waiting before is collected unless the old role was an
    // animal himself. If the old one did ride, the new horse is kept and the check below leaves
    // the old mount alone.
    if (auto* horse = dynamic_cast<AnimalDrivable*>(role->m_pDrivable.Get());
        horse && !dynamic_cast<AnimalDrivable*>(mount)) {
        horse->DriverExit(*role);
        if (!old.m_bAnimal && !Contains(waiting, horse)) horse->Collect();  // his own waits where he got off
    }
    if (mount && !role->m_pDrivable && !role->m_bAnimal && mount->IsUsable()) mount->DriverEnter(*role, false);
    // Written after creation and mounting, so that neither overwrites it. Just these five carry
    // over, and the rest comes from the new type.
    role->m_pCurrentData.m_fHealth = state.m_fHealth;
    role->m_pCurrentData.m_fStamina = state.m_fStamina;
    role->m_pCurrentData.m_fMana = state.m_fMana;
    role->m_pCurrentData.m_fHunger = state.m_fHunger;
    role->m_pCurrentData.m_fThirst = state.m_fThirst;
    if (IsPlayerId(role->m_iId)) {
        // The player is first cleared, as the old role is already collected, then the new one is
        // selected, and then the change is announced.
        News::PlayerIs(nullptr);
        Match::Instance()->SetSelectedRole(*role);
        News::PlayerChanged();
    }
    return role;
}

}  // namespace brakken
