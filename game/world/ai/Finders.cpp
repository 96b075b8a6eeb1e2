/*
 * Picks the unit an AI task is about, such as a character, town, loose item, gun or cover point,
 * as seen from one role. Plain functions take the role and a mate flag; the function objects
 * answer the same call but carry a parameter filled through Describe. Typically Match or All gives
 * the candidates, unfit ones are dropped, and a Match helper chooses by distance. Many finds are
 * kept in slots on the role, some with a time beside them, so an answer can come from an earlier
 * search by another task of that role. Null means that nothing was found, and callers must expect
 * it.
 */
#include "game/world/ai/Finders.h"

#include "game/base/core/Attention.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Flag.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/kinds/places/Marks.h"
#include "game/kinds/places/SceneHelpers.h"
#include "game/tables/data/ItemClasses.h"

namespace brakken {

// The span points into the array, which must stay static to outlive the call. The numbers have to
// agree with the values of RelationType; the argument only selects the overload.
std::span<const EnumEntry> EnumEntriesOf(RelationType) {
    static constexpr EnumEntry entries[] = {{0, "None"}, {1, "Rival"}, {2, "Mate"}, {3, "All"}};
    return entries;
}

namespace {

// How long a find may stand before it is searched for again. These go with slots that have a time
// of their own on the role.
constexpr float kItemSeconds = 0.5f, kTownSeconds = 0.5f, kCoverSeconds = 5, kFarthestItemSeconds = 3;

// The loose things that pass.
template <class Test>
Lent<Item*> LooseItems(const Test& isWanted) {
    Lent<Item*> found;
    for (Item* item : Match::Instance()->m_pAllNoOwnerItemHashSet) {
        if (isWanted(*item)) found.push_back(item);
    }
    return found;
}

// Null on foot, and also when the role sits on something that isn't a Vehicle.
const Vehicle* OwnVehicle(const Role& role) {
    return dynamic_cast<const Vehicle*>(role.m_pDrivable.Get());
}

// The type is captured by value because the returned test outlives this call. kNoItem lets every
// item pass.
auto OfType(EItemType type) {
    return [type](const Item& item) { return type == kNoItem || item.m_eItemType == type; };
}

}  // namespace

// The empty check comes first, so the item's data is read only for a filled slot.
bool HasRoot(const StackItem& slot, ERootItemType type) {
    return !slot.IsEmpty() && HasRootItemType(slot.m_pItemInitial->m_iRootItemType, type);
}

Unit* FindNearestCharacter(Role& role, bool mate) {
    return Match::Instance()->GetNearestCharacter(role, mate);
}

// Gathers the characters and compares them at this call, where FindNearestCharacter leaves the
// answer to Match.
Unit* FindNearestCharacterAnew(Role& role, bool mate) {
    return Match::GetNearestUnit(role, Match::Instance()->RefreshUsableCharacterList(role.m_eTeam, mate, false));
}

Unit* FindFarthestCharacter(Role& role, bool mate) {
    return Match::Instance()->GetFarthestCharacter(role, mate);
}

Unit* FindOtherLookAtCharacter(Role& role, bool mate) {
    return Match::Instance()->GetOtherLookAtCharacter(role, mate);
}

Unit* FindWeakest(Role& role, bool mate) {
    Match& match = *Match::Instance();
    return match.GetHealthRateMinCharacter(role, match.RefreshUsableCharacterList(role.m_eTeam, mate, false));
}

Unit* FindMight(Role& role, bool mate) {
    Match& match = *Match::Instance();
    return match.GetMightCharacter(match.RefreshUsableCharacterList(role.m_eTeam, mate, false), &role);
}

Unit* FindPlayer(Role&, bool) {
    return Player();
}

Unit* FindLeader(Role& role, bool) {
    return role.m_pLeaderCharacter.Get();
}

// The target is a callable that may not be set, so it is tested before it is called.
Unit* FindQuestUnit(Role&, bool) {
    return Attention::m_pLatestTarget ? Attention::m_pLatestTarget() : nullptr;
}

Unit* FindDestUnit(Role& role, bool) {
    return Match::Instance()->GetDestUnit(role);
}

Unit* FindFlag(Role& role, bool mate) {
    return Match::Instance()->GetNearestFlag(role, mate);
}

// Mates' and rivals' towns have separate slots and times, otherwise a search for one would
// overwrite the other. Both are references, so that the helper can write the new find back to the
// role.
Unit* FindTown(Role& role, bool mate) {
    auto& slot = mate ? role.m_pNearestMateTown : role.m_pNearestRivalTown;
    float& time = mate ? role.m_fNearestMateTownCacheTime : role.m_fNearestRivalTownCacheTime;
    return Match::GetNearestQuietUnitCache(role, Match::Instance()->RefreshUsableTownList(role.m_eTeam, mate), slot,
                                           time, kTownSeconds);
}

Unit* FindNoise(Role& role, bool) {
    return Match::GetNearestUnitCache(role, All<Noise>(), role.m_pNearestNoise);
}

// Stays with the unit it already knows while the slot still yields one, even if another comes
// nearer. An unsuccessful search stores nothing, so the next call looks again.
Unit* FindGrenade(Role& role, bool) {
    if (Unit* known = role.m_pNearestDamageUnit.Get()) return known;
    Unit* found = Match::GetNearestUnit(role, Match::Instance()->m_pAllDamageUnitHashSet);
    if (found) role.m_pNearestDamageUnit = Object::As<PoolUnitBase>(found);
    return found;
}

Unit* FindDefendUnit(Role& role, bool) {
    return Match::GetNearestUnit(role, Match::Instance()->m_pAllDefendUnitList);
}

// Who has shot a gun empty leaves it; nobody shall climb back in for it.
bool IsShotEmpty(const MountedWeapon* gun) {
    // No gun, or one without initial data, counts as not empty. That keeps vehicles that carry no
    // gun at all in the list of FindEmptyVehicle.
    return gun && gun->m_pInitialData && gun->m_pCurrentData.m_iMagAmmo <= 0;
}

Unit* FindEmptyVehicle(Role& role, bool) {
    auto vehicles = Match::Instance()->RefreshUsableVehicleList(Team::None, true, OwnVehicle(role));
    std::erase_if(vehicles, [](const Vehicle* vehicle) {
        return IsShotEmpty(vehicle->GetObject().GetInChildren<MountedWeapon>());
    });
    return Match::GetNearestUnitCache(role, vehicles, role.m_pNearestVehicle);
}

// Here the role's team and the mate flag choose the vehicles. Empty guns aren't sorted out and
// nothing is remembered, unlike in FindEmptyVehicle.
Unit* FindVehicle(Role& role, bool mate) {
    return Match::GetNearestUnit(role,
                                 Match::Instance()->RefreshUsableVehicleList(role.m_eTeam, mate, OwnVehicle(role)));
}

Unit* FindEmptyAnimalDrivable(Role& role, bool) {
    return Match::GetNearestUnitCache(role, Match::Instance()->RefreshUsableAnimalDrivableList(Team::None, true),
                                      role.m_pNearestAnimalDrivable);
}

// No slot is used: the ammunition is looked at on every call, so a gun drops out as soon as its
// last round is gone.
Unit* FindEmptyMountedWeapon(Role& role, bool) {
    auto guns = Match::Instance()->RefreshUsableMountedWeaponList(Team::None, true);
    std::erase_if(guns, IsShotEmpty);
    return Match::GetNearestQuietUnit(role, guns);
}

Unit* FindCoverPoint(Role& role, bool) {
    return Match::GetNearestQuietUnitCache(role, All<CoverPoint>(), role.m_pNearestCoverPoint);
}

Unit* FindFarthestCoverPoint(Role& role, bool) {
    return Match::GetFarthestQuietUnitCache(role, All<CoverPoint>(), role.m_pFarthestCoverPoint,
                                            role.m_fFarthestCoverPointCacheTime, kCoverSeconds);
}

// The distance is taken from the other character, not from the role: the result is the cover
// farthest from him, however far the role has to run. Without such a character there is no cover
// to choose.
Unit* FindCoverFromNearestCharacter(Role& role, bool mate) {
    const Unit* other = FindNearestCharacter(role, mate);
    return other ? Match::GetFarthestQuietUnit(*other, All<CoverPoint>()) : nullptr;
}

Unit* FindAdvantagePoint(Role& role, bool) {
    return Match::GetNearestQuietUnitCache(role, All<AdvantagePoint>(), role.m_pNearestAdvantagePoint);
}

// Looks through the same points as FindAdvantagePoint but remembers in its own slot, so the two
// can hold different points at one time.
Unit* FindRangeAdvantagePoint(Role& role, bool) {
    return Match::GetNearestQuietUnitCache(role, All<AdvantagePoint>(), role.m_pRangeAdvantagePoint);
}

Unit* FindPhysicsPoint(Role& role, bool) {
    return Match::GetNearestUnit(role, All<PhysicsPoint>());
}

Unit* FindPrimaryAmmo(Role& role, bool) {
    const Item* weapon = role.m_pAcitveItem.Get();
    if (!weapon) return nullptr;
    // Asked before the loose items are gone through, so that the whole set isn't walked on each
    // call. What is handed back may be null.
    if (!Match::NearestQuietUnitCacheOvertime(role.m_pNearestPrimaryAmmo, role.m_fNearestPrimaryAmmoCacheTime,
                                              kItemSeconds)) {
        return role.m_pNearestPrimaryAmmo.Get();
    }
    if (!weapon->m_pInitialData->TakesAmmunition()) return nullptr;
    const EItemType wanted = weapon->m_pInitialData->m_eConsumeItemType;
    // Ammunition is matched by the asset type in the item's data against what the weapon consumes,
    // not by m_eItemType as in OfType.
    const auto fits = [wanted](const Item& item) { return item.m_pInitialData->m_eAssetItemType == wanted; };
    return Match::GetNearestQuietUnitCache(role, LooseItems(fits), role.m_pNearestPrimaryAmmo);
}

void ByCharacterType::Describe(Fields& f) {
    f("CharacterType", &ByCharacterType::m_CharacterType);
}

// Reads the type once: a later Start keeps what is already there. The search uses only the value
// stored here, so Start has to run before it.
void ByCharacterType::Start(const Task& task) {
    if (m_eCharacterType == kNoCharacter) m_eCharacterType = task.Read(m_CharacterType);
}

Unit* ByCharacterType::operator()(Role&, bool) const {
    return Match::Instance()->FindCharacter(m_eCharacterType);
}

// Strictly less: with a maximum of 200 and a rate of 0.5, a health of 99 is wounded and 100 is
// not.
bool IsWounded(const Character& character, float healthRate) {
    return character.m_pCurrentData.m_fHealth < healthRate * character.MaxHealth();
}

void ByHealthRate::Describe(Fields& f) {
    f("HealthRate", &ByHealthRate::m_fHealthRate);
}

Unit* ByHealthRate::operator()(Role& role, bool mate) const {
    // Whoever was picked before is returned without a new search as long as the slot yields him,
    // so the role doesn't switch between several wounded.
    if (Character* known = role.m_pHealthRateCharacter.Get()) return known;
    Match& match = *Match::Instance();
    Lent<Character*> wounded;
    for (Character* character : match.RefreshUsableCharacterList(role.m_eTeam, mate, false)) {
        // Among mates the role itself is left out, and so is anyone whose m_pInUseSlotUClock is
        // still running. Rivals are not filtered this way.
        if (mate && (character == &role || !character->m_pInUseSlotUClock.IsOver())) continue;
        if (IsWounded(*character, m_fHealthRate)) wounded.push_back(character);
    }
    return Match::GetNearestUnitCache(role, wounded, role.m_pHealthRateCharacter);
}

// Rival and Mate each take only their own slot. None and All take the mate if there is one,
// otherwise the rival. Death is checked after that choice, with no second try: for All, a dead
// mate and a living rival give null.
Character* HostilityOf(const Character& character, RelationType relation) {
    Character* mate = character.m_pMateHostility.Get();
    Character* rival = character.m_pRivalHostility.Get();
    Character* found = relation == RelationType::Rival ? rival : relation == RelationType::Mate || mate ? mate : rival;
    return found && !found->IsDie() ? found : nullptr;
}

void ByHostility::Describe(Fields& f) {
    f("RelationType", &ByHostility::m_eRelationType);
}

Unit* ByHostility::operator()(Role& role, bool) const {
    return HostilityOf(role, m_eRelationType);
}

// The relation is seen from the nearest mate's side: his slots are read, not the role's.
Unit* ByMateHostility::operator()(Role& role, bool) const {
    const Character* mate = Match::Instance()->GetNearestCharacter(role, true);
    return mate ? HostilityOf(*mate, m_eRelationType) : nullptr;
}

void ByItemType::Describe(Fields& f) {
    f("ItemType", &ByItemType::m_eItemType);
}

// The slot is shared with ByRootItemType, which uses it for roots that have none of their own.
Unit* ByItemType::operator()(Role& role, bool) const {
    if (Item* known = role.m_pNearestItem.Get()) return known;
    return Match::GetNearestQuietUnitCache(role, LooseItems(OfType(m_eItemType)), role.m_pNearestItem);
}

// Has its own slot and time, so looking for the farthest item doesn't disturb what the role knows
// as its nearest.
Unit* ByItemTypeFarthest::operator()(Role& role, bool) const {
    return Match::GetFarthestQuietUnitCache(role, LooseItems(OfType(m_eItemType)), role.m_pFarthestNoOwnerItem,
                                            role.m_fFarthestNoOwnerItemCacheTime, kFarthestItemSeconds);
}

void ByRootItemType::Describe(Fields& f) {
    f("RootItemType", &ByRootItemType::m_eRootItemType);
}

Unit* ByRootItemType::operator()(Role& role, bool) const {
    // Slot and time are taken by reference, so that a new find is written to the role and not to a
    // copy.
    const auto search = [&](LivingRef<Item>& slot, float& time) -> Unit* {
        // A find stamped 10.0 is still returned at 10.4; at 10.5 the comparison fails and the
        // items are searched again. An empty slot is searched for at once, whatever its time.
        if (slot && time > FrameTime::m_fTime - kItemSeconds) return slot.Get();
        const auto fits = [this](const Item& item) { return HasRootItemType(item.m_iRootItemType, m_eRootItemType); };
        return Match::GetNearestQuietUnitCache(role, LooseItems(fits), slot, time, kItemSeconds);
    };
    switch (m_eRootItemType) {
        case ERootItemType::None:
            // A newly made ByItemType is asked, so its item type is the one that class starts
            // with; nothing set on this object reaches it.
            return ByItemType()(role, false);
        case ERootItemType::Primary:
            return search(role.m_pNearestPrimary, role.m_fNearestPrimaryCacheTime);
        case ERootItemType::Melee:
            return search(role.m_pNearestMelee, role.m_fNearestMeleeCacheTime);
        case ERootItemType::Medicine:
            return search(role.m_pNearestMedicine, role.m_fNearestMedicineCacheTime);
        default: {
            // This slot has no time on the role, so a known item stands until the slot is empty.
            // Only then does the search run, and the local time merely fills the parameter and is
            // thrown away.
            if (Item* known = role.m_pNearestItem.Get()) return known;
            float unused = 0;
            return search(role.m_pNearestItem, unused);
        }
    }
}

void ByMagicType::Describe(Fields& f) {
    f("SkillGroup", &ByMagicType::m_eSkillGroup);
}

Unit* ByMagicType::operator()(Role& role, bool mate) const {
    // Without a skill group there is nothing to look for, so Match isn't asked to build a list.
    if (m_eSkillGroup == kNoMagic) return nullptr;
    return Match::GetNearestUnit(role, Match::Instance()->RefreshMagicList(role.m_eTeam, m_eSkillGroup, mate));
}

void ByRef::Describe(Fields& f) {
    f("BaseConditional", &ByRef::m_pBaseConditional);
}

// Doesn't search at all: it passes on what another condition has as its result, so the answer
// depends on that condition's state. No condition set gives null.
Unit* ByRef::operator()(Role&, bool) const {
    const BaseConditional* condition = m_pBaseConditional.Get();
    return condition ? condition->GetResult<Unit>() : nullptr;
}

// Differs from ByRef only in asking that condition for a Character.
Unit* ByRefCharacter::operator()(Role&, bool) const {
    const BaseConditional* condition = m_pBaseConditional.Get();
    return condition ? condition->GetResult<Character>() : nullptr;
}

}  // namespace brakken
