/*
 * Ties a town's object on the map to its fixed record and its saved one. OnCreate reads both names
 * from the object and fetches the records; OnFirstFrame then enters the town in the match's lists,
 * works out its might and sets up its clock and travellers. Owner and garrison are kept in the
 * saved record, so changes go there as well.
 */
#include "game/bodies/match/Town.h"

#include "engine/scene/Random.h"
#include "engine/text/Format.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/match/CharacterGenerator.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"

#include <map>

namespace brakken {

namespace {

// Caravans and farmers, who are on their way between the towns.
ECharacterType RandomTraveller() {
    const int drawn = Random::Range(0, 20);
    const ECharacterType first = drawn < 10 ? ECharacterType::Caravan0 : ECharacterType::Farmer0;
    // The last digit picks the kind within its group of ten: 7 gives Caravan0 + 7, and 13 gives
    // Farmer0 + 3.
    return static_cast<ECharacterType>(static_cast<int>(first) + drawn % 10);
}

std::map<ETown, Vec3>& PlacesOnMap() {
    // Static, so the places outlast the towns and PlaceOf can answer in other scenes. Map nodes do
    // not move, so the pointers it returns stay good.
    static std::map<ETown, Vec3> places;
    return places;
}

}  // namespace

void Town::Describe(Fields& f) {
    Point::Describe(f);
    f("CharacterGenerator", &Town::m_pCharacterGenerator);
    f("Sign", &Town::m_vSign);
}

void Town::OnCreate() {
    Point::OnCreate();
    const std::string& name = GetObject().Name();
    const size_t mark = name.find('#');
    if (mark == std::string::npos) throw std::invalid_argument("a town's name lacks its scene: " + name);
    m_sSceneName = name.substr(mark + 1);
    m_eTown = ParseEnumOrNone<ETown>(name.substr(0, mark));
    m_iId = static_cast<int>(m_eTown);
    TownInitial& record = StaticInfo::Instance().m_pTownInitialData.Change(m_eTown);
    record.m_eSceneName = ParseEnumOrNone<ESceneName>(m_sSceneName);
    m_pTownInitial = &record;
    m_pTownPersist = &PersistManager::Instance()->FindTownPersist(m_eTown);
    LargeMapName();
}

void Town::OnFirstFrame() {
    PlacesOnMap()[m_eTown] = LocalPosCache();
    SetTeam(m_pTownPersist->Tm);
    // Must follow SetTeam, as the might depends on the owner.
    SetMight();
    News::IsNamed(*this, m_pTownInitial->m_sName);
    m_pSiegeActionClock = std::make_unique<ActionClock<>>([this] { m_eStatetInfo = ETownStateInfo::None; });
    if (m_pCharacterGenerator) {
        m_pCharacterGenerator->m_eTeam = m_eTeam;
        m_pCharacterGenerator->m_pCharacterTypeList.push_back(RandomTraveller());
    }
}

void Town::SetTeam(Team team) {
    auto& towns = Match::Instance()->m_pAllTownDict;
    // Leaves the list of the old owner before the record is overwritten; otherwise the town would
    // stand in two lists.
    std::erase(towns[m_pTownPersist->Tm], this);
    m_eTeam = m_pTownPersist->Tm = team;
    towns[team].push_back(this);
}

// The player's side fights for its towns with twice the might.
void Town::SetMight() {
    if (!IsOnLargeMap()) return;
    // Summed anew each time, so the doubling never piles up: 30 and 45 give 75, or 150 for TeamA.
    float might = 0;
    for (const ECharacterType type : m_pTownPersist->FlLi) {
        might += RecordOf(type).m_fMight;
    }
    m_pTownPersist->m_fMight = m_eTeam == Team::TeamA ? might * 2 : might;
}

const Vec3* Town::PlaceOf(ETown town) {
    const auto found = PlacesOnMap().find(town);
    return found == PlacesOnMap().end() ? nullptr : &found->second;
}

void Town::LargeMapName() {
    m_sName = Format("{0}  {1}", m_pTownInitial->m_sName, m_pTownPersist->FlLi.size());
}

void Town::ShowState(ETownStateInfo state, float seconds) {
    m_eStatetInfo = state;
    // The clock is made in OnFirstFrame, so no state can be shown before that.
    m_pSiegeActionClock->Begin(seconds, 1);
}

}  // namespace brakken
