#include "game/world/rounds/MatchSave.h"

#include "game/base/core/GameManager.h"
#include "game/base/core/Geometry.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/combat/GunWeapon.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>
#include <unordered_map>

namespace brakken {

namespace {

constexpr float kLeastHealth = 0.1f;  // the player never loads as a corpse

bool IsDog(const Role& role) {
    return role.HasBuff(BuffType::DogMagicBuff);
}

// Places of his type, and those of the bag he wears.
size_t BackPackSize(const Role& role) {
    const auto isBag = [](const StackItem& slot) {
        return slot.m_bEquip && slot.m_pItemInitial && slot.m_pItemInitial->m_iSpace != 0;
    };
    const auto bag = std::ranges::find_if(role.m_pBackPackDataList, isBag);
    const int space = bag == role.m_pBackPackDataList.end() ? 0 : bag->m_pItemInitial->m_iSpace;
    return static_cast<size_t>(std::max(role.m_pInitialData->m_iBackPackCount + space, 0));
}

void Resize(StackList& slots, size_t size) {
    while (slots.size() > size) slots.pop_back();
    while (slots.size() < size) slots.emplace_back(static_cast<int>(slots.size()));
}

void CopySlot(const StackItem& live, StackItem& stored) {
    stored = StackItem(stored.m_iIndex);
    if (live.IsEmpty()) return;
    stored.m_eItemType = live.m_eItemType;
    stored.m_pItemInitial = live.m_pItemInitial;
    stored.m_iCount = live.m_iCount;
    stored.m_iEndure = live.m_iEndure;
    stored.m_bEquip = live.m_bEquip;
}

// Also over its result, when a quest that the battle has completed saves once more. From there he returns to the map;
// who falls in peace comes to himself in the same place.
bool IsFight() {
    const GameManager& game = *GameManager::Instance;
    return game.m_bCombat || (Match::Instance()->m_eMatchState == EMatchState::RoundEnd && game.m_sSceneName.empty());
}

// In a battle mates get back what they shoot and break.
bool KeepsInCombat(const Role& role, const StackItem& stored) {
    return IsFight() && role.IsMateAI() && stored.m_pItemInitial &&
           HasAnyFlag(stored.m_pItemInitial->m_iRootItemType, StaticInfo::AmmoShieldThrowMask);
}

// What is loaded is carried too: in the next scene the weapon loads anew, from the stack that it took the rounds from.
void StoreLoadedRounds(const Role& role, StackList& stored) {
    for (const StackItem& slot : role.m_pBackPackDataList) {
        const auto [rounds, loaded] = LoadedRounds(slot);
        if (loaded <= 0) continue;
        const auto stack = std::find_if(stored.rbegin(), stored.rend(),
                                        [rounds](const StackItem& other) { return other.m_eItemType == rounds; });
        if (stack != stored.rend()) {
            stack->m_iCount += loaded;
        } else {
            AddToList(stored, rounds, loaded);
        }
    }
}

// A gun that the player has set up is his wherever he goes: if his backpack is full, it goes to his store, once. All
// that he spends in a fight comes back, also when he falls after this save.
void StoreWhatComesBack(StackList& stored) {
    std::erase_if(Match::Instance()->m_pRecoverItemList, [&stored](EItemType type) {
        const ItemInitial& record = RecordOf(type);
        const bool isSetUp = HasRootItemType(record.m_iRootItemType, ERootItemType::Deploy);
        if ((!isSetUp && !IsFight()) || AddToList(stored, type, 1)) return false;
        return HasTrunkItemType(record.m_iTrunkItemType, ETrunkItemType::Mounted) &&
               AddToList(PersistManager::Instance()->m_pDepositoryPersistList, type, 1);
    });
}

void WriteStates(const SavedRoles& roles) {
    for (const auto& [record, role] : roles) {
        if (!role) continue;
        const CharacterData& data = role->m_pCurrentData;
        record->Hl = role->IsLocalPlayer() ? std::max(kLeastHealth, data.m_fHealth) : data.m_fHealth;
        if (IsOnLargeMap()) {
            record->Tm = role->m_eTeam;
            record->Pos = RoundToVector3Int(role->LocalPosCache());
        }
        record->Sm = data.m_fStamina;
        record->Ma = data.m_fMana;
        record->Hunger = data.m_fHunger;
        record->Thirst = data.m_fThirst;
        record->Rot = static_cast<int>(ToEuler(role->m_pTransform->LocalRotation()).y);
    }
}

}  // namespace

std::pair<EItemType, int> LoadedRounds(const StackItem& slot) {
    Item* item = slot.m_pItem.Get();
    const auto* gun = item ? Object::As<GunWeapon>(item) : nullptr;
    if (!gun || !gun->m_pInitialData->TakesAmmunition()) return {};
    return {WithGrade(gun->m_pInitialData->m_eConsumeItemType, gun->m_eAmmoPenetrationGrade),
            gun->m_pCurrentData.m_iMagAmmo};
}

SavedRoles RolesOfRecord() {
    SavedRoles roles;
    std::unordered_map<int, Character*> living;  // the first of each number
    for (const std::vector<Character*>& team : Match::Instance()->m_pAllCharacterDict) {
        for (Character* character : team) {
            if (character->IsAlive() && !character->IsDie()) living.emplace(character->m_iId, character);
        }
    }
    for (const auto& record : PersistManager::Instance()->m_pCharacterPersistList) {
        if (record->m_eCharacterType == kNoCharacter || IsReserveId(record->m_iId)) continue;
        const auto found = living.find(record->m_iId);
        roles.emplace_back(record, found == living.end() ? nullptr : Object::As<Role>(found->second));
    }
    return roles;
}

void WriteBackpacks(const SavedRoles& roles) {
    for (const auto& [record, role] : roles) {
        if (!role) continue;
        StackList& stored = record->m_pBackPackDataList;
        const StackList& live = role->m_pBackPackDataList;
        Resize(stored, BackPackSize(*role));
        if (live.size() < stored.size()) continue;
        for (size_t i = 0; i < stored.size(); ++i) {
            if (!KeepsInCombat(*role, stored[i])) CopySlot(live[i], stored[i]);
        }
        if (!IsFight() || !role->IsMateAI()) StoreLoadedRounds(*role, stored);
        if (role->IsLocalPlayer()) StoreWhatComesBack(stored);
    }
}

Role* FindSavedRole(int id) {
    Match* match = Match::Instance();
    if (!match) return nullptr;
    for (Character* character : match->RefreshUsableCharacterList(match->m_ePlayerTeam, true, false)) {
        if (character->m_iId == id) return Object::As<Role>(character);
    }
    return nullptr;
}

StackList CarriedBy(const Role& role) {
    StackList carried;
    for (const StackItem& slot : role.m_pBackPackDataList) CopySlot(slot, carried.emplace_back(slot.m_iIndex));
    StoreLoadedRounds(role, carried);
    return carried;
}

void TurnDogsBack() {
    for (const auto& [record, role] : RolesOfRecord()) {
        if (role) EndDogMagic(*role);
    }
}

bool WriteMatch(PersistDataList& record, bool isLast) {
    if (!Match::Instance()->HasPlayer()) return false;
    if (isLast) TurnDogsBack();
    const SavedRoles roles = RolesOfRecord();
    if (std::ranges::any_of(roles, [](const auto& saved) { return saved.second && IsDog(*saved.second); })) {
        News::Tell(TextTable::NoSavingAsDog);
        return false;
    }
    WriteStates(roles);
    record.m_sSceneName = GameManager::Instance->m_sSceneName;
    record.m_eTown = GameManager::Instance->m_eTown;
    // In peace all stays where it was last saved once he has fallen: what his mates took since lies there again, too.
    const Role* player = Player();
    if (IsFight() || (player && !player->IsDie())) WriteBackpacks(roles);
    return true;
}

}  // namespace brakken
