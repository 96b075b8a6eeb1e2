#include "game/bodies/match/MatchBase.h"

#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/kinds/places/Prop.h"

#include <algorithm>

namespace brakken {

namespace {

template <class T>
void Append(std::vector<T*>& list, const std::vector<T*>& more) {
    list.insert(list.end(), more.begin(), more.end());
}

// Fills `result` with the lists of all teams that pass.
template <class T, class Test>
std::vector<T*>& Gather(std::vector<T*>& result, const ByTeam<std::vector<T*>>& lists, const Test& isWanted) {
    result.clear();
    for (int team = 0; team < kTeamCount; ++team) {
        if (isWanted(static_cast<Team>(team))) Append(result, lists[static_cast<Team>(team)]);
    }
    return result;
}

// That team alone, or all but it.
auto Side(Team team, bool sameTeam) {
    return [team, sameTeam](Team other) { return (other == team) == sameTeam; };
}

auto AtWarWith(Team team) {
    const auto& countries = PersistManager::Instance()->m_pCountryPersistDict;
    const auto found = countries.find(team);
    const CountryPersist country = found == countries.end() ? CountryPersist{} : found->second;
    return [country](Team other) { return country.IsAtWar(other); };
}

template <class Test>
Character* FindFirst(const ByTeam<std::vector<Character*>>& characters, const Test& isWanted) {
    for (const auto& team : characters) {
        const auto found = std::ranges::find_if(team, [&](const Character* character) { return isWanted(*character); });
        if (found != team.end()) return *found;
    }
    return nullptr;
}

}  // namespace

std::vector<Character*>& MatchBase::RefreshUsableCharacterList(Team team, bool sameTeam, bool includeInvisible) {
    std::vector<Character*>& result = m_pResultCharacterList;
    if (!sameTeam && IsOnLargeMap()) {
        Gather(result, m_pAllCharacterDict, AtWarWith(team));
    } else {
        Gather(result, m_pAllCharacterDict, Side(team, sameTeam));
    }
    if (!includeInvisible) LeaveOutInvisible(team);
    return result;
}

std::vector<Character*>& MatchBase::RefreshUsableCharacterListSkipCloneSummon(Team team, bool sameTeam,
                                                                              bool includeInvisible) {
    Gather(m_pResultCharacterList, m_pAllCharacterDict, Side(team, sameTeam));
    if (!includeInvisible) LeaveOutInvisible(team);
    std::erase_if(m_pResultCharacterList,
                  [](const Character* character) { return character->m_bIsClone || character->m_bIsSummon; });
    return m_pResultCharacterList;
}

void MatchBase::LeaveOutInvisible(Team team) {
    const auto& invisible = m_pInvisibleCharacterDict[team];
    if (invisible.empty()) return;
    std::erase_if(m_pResultCharacterList, [&](Character* character) { return invisible.contains(character); });
}

std::vector<AnimalDrivable*>& MatchBase::RefreshUsableAnimalDrivableList(Team team, bool sameTeam) {
    return Gather(m_pResultAnimalDrivableList, m_pAllAnimalDrivableDict, Side(team, sameTeam || team == Team::None));
}

std::vector<MountedWeapon*>& MatchBase::RefreshUsableMountedWeaponList(Team team, bool sameTeam) {
    return Gather(m_pResultMountedWeaponList, m_pAllMountedWeaponDict, Side(team, sameTeam || team == Team::None));
}

std::vector<Vehicle*>& MatchBase::RefreshUsableVehicleList(Team team, bool sameTeam, const Vehicle* except) {
    std::vector<Vehicle*>& result = m_pResultVehicleList;
    if (team != Team::None && !sameTeam) return Gather(result, m_pAllVehicleDict, Side(team, false));
    result.clear();
    if (team == Team::None) Append(result, m_pAllVehicleDict[Team::None]);
    if (sameTeam) Append(result, m_pAllVehicleDict[team]);
    const auto found = std::ranges::find(result, except);
    if (found != result.end()) result.erase(found);
    return result;
}

std::vector<Town*>& MatchBase::RefreshUsableTownList(Team team, bool sameTeam) {
    if (sameTeam) return Gather(m_pResultTownList, m_pAllTownDict, Side(team, true));
    return Gather(m_pResultTownList, m_pAllTownDict, AtWarWith(team));
}

std::vector<Town*>& MatchBase::GetAllTownList() {
    return Gather(m_pResultTownList, m_pAllTownDict, [](Team) { return true; });
}

std::vector<HouseEntrance*>& MatchBase::RefreshUsableHouseEntranceList(ECharacterType ownerType, bool own) {
    m_pResultHouseEntranceList.clear();
    for (const auto& [owner, entrances] : m_pAllHouseEntranceDict) {
        if ((owner == ownerType) == own) Append(m_pResultHouseEntranceList, entrances);
    }
    return m_pResultHouseEntranceList;
}

std::vector<Unit*>& MatchBase::RefreshMagicList(Team team, MagicType kind, bool sameTeam) {
    m_pResultUnitList.clear();
    const auto isWanted = Side(team, sameTeam || team == Team::None);
    for (int other = 0; other < kTeamCount; ++other) {
        if (isWanted(static_cast<Team>(other)))
            Append(m_pResultUnitList, m_pAllMagicDict[static_cast<Team>(other)][kind]);
    }
    return m_pResultUnitList;
}

const std::vector<Prop*>& MatchBase::RefreshPropList(EPropType type) {
    if (type == EPropType::None) return All<Prop>();
    m_pResultPropList.clear();
    std::ranges::copy_if(
        All<Prop>(), std::back_inserter(m_pResultPropList), [type](EPropType other) { return other == type; },
        &Prop::m_ePropType);
    return m_pResultPropList;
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
    return dynamic_cast<Role*>(FindCharacter(type));
}

void MatchBase::InvisibleAddToOtherTeam(Character& character) {
    for (int team = 1; team < kTeamCount; ++team) {
        if (static_cast<Team>(team) != character.m_eTeam)
            m_pInvisibleCharacterDict[static_cast<Team>(team)].insert(&character);
    }
}

void MatchBase::InvisibleRemoveFromOtherTeam(Character& character) {
    for (int team = 1; team < kTeamCount; ++team) {
        if (static_cast<Team>(team) != character.m_eTeam)
            m_pInvisibleCharacterDict[static_cast<Team>(team)].erase(&character);
    }
}

}  // namespace brakken
