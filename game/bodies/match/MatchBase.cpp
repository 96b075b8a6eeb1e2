/*
 * Answers who and what is in the match from the by-team tables. A list query builds a test on
 * teams, Gather joins the lists of the teams that pass, and character queries then strike out
 * whoever is hidden from the asking team. The single finds walk the same character table and stop
 * at the first hit. The hidden sets are indexed by the team that does not see, filled and emptied
 * by the last two methods and read by the character queries.
 */
#include "game/bodies/match/MatchBase.h"

#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"

#include <algorithm>

namespace brakken {

namespace {

// Keeps the order of both lists and does not look for duplicates.
template <class T>
void Append(std::vector<T*>& list, const std::vector<T*>& more) {
    list.insert(list.end(), more.begin(), more.end());
}

// The lists of all teams that pass.
template <class T, class Test>
Lent<T*> Gather(const ByTeam<std::vector<T*>>& lists, const Test& isWanted) {
    Lent<T*> result;
    for (int team = 0; team < kTeamCount; ++team) {
        if (isWanted(static_cast<Team>(team))) Append(result, lists[static_cast<Team>(team)]);
    }
    return result;
}

// That team alone, or all but it.
auto Side(Team team, bool sameTeam) {
    // Comparing the two truths serves both cases. With sameTeam false the asking team gives true
    // == false and drops out, while another team gives false == false and passes.
    return [team, sameTeam](Team other) { return (other == team) == sameTeam; };
}

// A team without a record gets a default CountryPersist, so the test always has something to ask.
// The record is captured by value, so the test does not hang on the saved map.
auto AtWarWith(Team team) {
    const auto& countries = PersistManager::Instance()->m_pCountryPersistDict;
    const auto found = countries.find(team);
    const CountryPersist country = found == countries.end() ? CountryPersist{} : found->second;
    return [country](Team other) { return country.IsAtWar(other); };
}

// Works on the gathered copy; the match's own lists stay whole. The early return spares a lookup
// for each character when nobody is hidden.
void LeaveOut(const OrderedSet<Character*>& invisible, std::vector<Character*>& characters) {
    if (invisible.empty()) return;
    std::erase_if(characters, [&](Character* character) { return invisible.contains(character); });
}

// Teams come in table order and characters in list order, so of several that fit, the one in the
// earliest team wins.
template <class Test>
Character* FindFirst(const ByTeam<std::vector<Character*>>& characters, const Test& isWanted) {
    for (const auto& team : characters) {
        const auto found = std::ranges::find_if(team, [&](const Character* character) { return isWanted(*character); });
        if (found != team.end()) return *found;
    }
    return nullptr;
}

}  // namespace

Lent<Character*> MatchBase::RefreshUsableCharacterList(Team team, bool sameTeam, bool includeInvisible) {
    // War counts only when asking for foes on the large map; mates are always those of the very
    // same team.
    const bool isByWar = !sameTeam && IsOnLargeMap();
    Lent<Character*> result =
        isByWar ? Gather(m_pAllCharacterDict, AtWarWith(team)) : Gather(m_pAllCharacterDict, Side(team, sameTeam));
    if (!includeInvisible) LeaveOut(m_pInvisibleCharacterDict[team], result);
    return result;
}

// Takes no account of war: here foes are all other teams, on the large map too.
Lent<Character*> MatchBase::RefreshUsableCharacterListSkipCloneSummon(Team team, bool sameTeam, bool includeInvisible) {
    Lent<Character*> result = Gather(m_pAllCharacterDict, Side(team, sameTeam));
    if (!includeInvisible) LeaveOut(m_pInvisibleCharacterDict[team], result);
    std::erase_if(result, [](const Character* character) { return character->m_bIsClone || character->m_bIsSummon; });
    return result;
}

// For Team::None the test is forced to "same", so asking for its foes still yields only what
// belongs to Team::None.
Lent<AnimalDrivable*> MatchBase::RefreshUsableAnimalDrivableList(Team team, bool sameTeam) {
    return Gather(m_pAllAnimalDrivableDict, Side(team, sameTeam || team == Team::None));
}

Lent<MountedWeapon*> MatchBase::RefreshUsableMountedWeaponList(Team team, bool sameTeam) {
    return Gather(m_pAllMountedWeaponDict, Side(team, sameTeam || team == Team::None));
}

Lent<Vehicle*> MatchBase::RefreshUsableVehicleList(Team team, bool sameTeam, const Vehicle* except) {
    // Foreign vehicles are returned as they are; except is only looked for in the lists gathered
    // below.
    if (team != Team::None && !sameTeam) return Gather(m_pAllVehicleDict, Side(team, false));
    Lent<Vehicle*> result;
    if (team == Team::None) Append(result, m_pAllVehicleDict[Team::None]);
    if (sameTeam) Append(result, m_pAllVehicleDict[team]);
    const auto found = std::ranges::find(result, except);
    if (found != result.end()) result.erase(found);
    return result;
}

// Foes are those at war on any map, so a town of another team at peace with this one is in neither
// answer.
Lent<Town*> MatchBase::RefreshUsableTownList(Team team, bool sameTeam) {
    return sameTeam ? Gather(m_pAllTownDict, Side(team, true)) : Gather(m_pAllTownDict, AtWarWith(team));
}

Lent<Town*> MatchBase::GetAllTownList() {
    return Gather(m_pAllTownDict, [](Team) { return true; });
}

Lent<HouseEntrance*> MatchBase::RefreshUsableHouseEntranceList(ECharacterType ownerType, bool own) {
    Lent<HouseEntrance*> result;
    for (const auto& [owner, entrances] : m_pAllHouseEntranceDict) {
        if ((owner == ownerType) == own) Append(result, entrances);
    }
    return result;
}

Lent<Unit*> MatchBase::RefreshMagicList(Team team, MagicType kind, bool sameTeam) {
    Lent<Unit*> result;
    const auto isWanted = Side(team, sameTeam || team == Team::None);
    for (int other = 0; other < kTeamCount; ++other) {
        // The kinds sit in a std::map, whose brackets add an empty list for a kind not met before.
        // The query can thus change the table, though not what it holds.
        if (isWanted(static_cast<Team>(other))) Append(result, m_pAllMagicDict[static_cast<Team>(other)][kind]);
    }
    return result;
}

Character* MatchBase::FindCharacter(int id) const {
    return FindFirst(m_pAllCharacterDict, [id](const Character& character) { return character.m_iId == id; });
}

Character* MatchBase::FindCharacter(ECharacterType type) const {
    return FindFirst(m_pAllCharacterDict,
                     [type](const Character& character) { return character.m_eCharacterType == type; });
}

Character* MatchBase::FindCharacterByAssetType(ECharacterType type) const {
    return FindFirst(m_pAllCharacterDict, [type](const Character& character) {
        return character.m_pInitialData->m_eAssetCharacterType == type;
    });
}

Character* MatchBase::FindSpecialCharacter(SpecialCharacterKind kind) const {
    return FindFirst(m_pAllCharacterDict, [kind](const Character& character) {
        return character.m_pInitialData->m_eSpecialCharacter == kind;
    });
}

Role* MatchBase::FindRole(ECharacterType type) const {
    // Gives none if the first character of that type is no Role; later ones of the type are not
    // tried.
    return dynamic_cast<Role*>(FindCharacter(type));
}

// The set at index 0 is left alone. Hiding somebody twice changes nothing, as a set holds him
// once.
void MatchBase::InvisibleAddToOtherTeam(Character& character) {
    for (int team = 1; team < kTeamCount; ++team) {
        if (static_cast<Team>(team) != character.m_eTeam)
            m_pInvisibleCharacterDict[static_cast<Team>(team)].insert(&character);
    }
}

// Skips the team he has now, so he must still be in the team he was hidden under, or the set of
// his new team keeps him. For one who is not hidden it does nothing, which lets LeavePlay call it
// for everybody.
void MatchBase::InvisibleRemoveFromOtherTeam(Character& character) {
    for (int team = 1; team < kTeamCount; ++team) {
        if (static_cast<Team>(team) != character.m_eTeam)
            m_pInvisibleCharacterDict[static_cast<Team>(team)].erase(&character);
    }
}

}  // namespace brakken
