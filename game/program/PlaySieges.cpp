// Play scripts storm any kind of town.
#include "engine/physics/Surface.h"
#include "engine/render/Rendering.h"
#include "engine/scene/Random.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/world/campaign/TownVisits.h"
#include "game/world/rounds/Round.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <utility>

namespace brakken {

namespace {

std::vector<ECharacterType> DrawSoldiers(int count) {
    constexpr auto kFirst = static_cast<int>(ECharacterType::EnglandKnight_Gray);
    constexpr auto kLast = static_cast<int>(ECharacterType::GermanyCrossbowman_Purple);
    std::vector<ECharacterType> soldiers(static_cast<size_t>(std::max(count, 0)));
    for (ECharacterType& soldier : soldiers) soldier = static_cast<ECharacterType>(Random::Range(kFirst, kLast + 1));
    return soldiers;
}

std::shared_ptr<ArmyDeployRequest> Army(Team team, int count) {
    auto army = std::make_shared<ArmyDeployRequest>();
    army->m_eTeam = team;
    army->m_pCharacterTypeList = DrawSoldiers(count);
    return army;
}

// storm SCENE OURS THEIRS: from the large map against the first foreign town that looks so, with that many soldiers of
// all kinds on each side. No town looks like a field: there they meet in the open.
bool Storm(const PlayScript::Words& words, float) {
    if (!IsOnLargeMap() || words.empty()) throw std::runtime_error("expected a scene, on the large map");
    const auto ours = static_cast<int>(PlayScript::Number(words, 1, 30));
    const auto theirs = static_cast<int>(PlayScript::Number(words, 2, 30));
    const auto player = PersistManager::Instance()->FindPlayerPersist();
    const auto towns = Match::Instance()->GetAllTownList();
    const auto town = std::ranges::find_if(
        towns, [&](const Town* one) { return one->m_sSceneName == words[0] && one->m_pTownPersist->Tm != player->Tm; });
    player->FlLi = DrawSoldiers(ours);
    if (town != towns.end()) {
        (*town)->m_pTownPersist->FlLi = DrawSoldiers(theirs - 1);
        (*town)->m_pTownPersist->FlLi.push_back(ECharacterType::EnglandArcher);  // the draw may bring none for its wall
        StormTown(**town, *Player());
        GameManager::Instance->m_pCombatDataB->m_pReinforcementList.clear();  // an army nearby would fight first
        return true;
    }
    GameManager& game = *GameManager::Instance;
    game.m_pCombatDataA = Army(player->Tm, 0);
    game.m_pCombatDataA->m_iId = player->m_iId;
    game.m_pCombatDataA->m_eCharacterType = player->m_eCharacterType;
    game.m_pCombatDataA->m_pCharacterPersist = player;
    game.m_pCombatDataA->m_pCharacterTypeList = player->FlLi;
    game.m_pCombatDataB = Army(Team::TeamB, theirs);
    GameManager::LoadSceneAndSave(words[0], ETown::None, GameManager::Fight());
    return true;
}

// hire COUNT: soldiers of all kinds come along.
bool Hire(const PlayScript::Words& words, float) {
    std::vector<ECharacterType>& army = PersistManager::Instance()->FindPlayerPersist()->FlLi;
    const auto hired = DrawSoldiers(static_cast<int>(PlayScript::Number(words, 0, 30)));
    army.insert(army.end(), hired.begin(), hired.end());
    return true;
}

// battle SCENE OURS THEIRS: a custom battle, as one begins it in the lobby; more may fight than there.
bool BeginBattle(const PlayScript::Words& words, float) {
    if (words.empty()) throw std::runtime_error("expected a scene");
    if (!GameManager::Instance) return false;  // the first scene is still to come
    GameManager& game = *GameManager::Instance;
    const auto ours = static_cast<int>(PlayScript::Number(words, 1, 30));
    const auto theirs = static_cast<int>(PlayScript::Number(words, 2, 30));
    game.m_iLevelSelectTeamACount = ours;
    game.m_iLevelSelectTeamBCount = theirs;
    StaticInfo::MaxPlayerCount = std::max({StaticInfo::MaxPlayerCount, ours, theirs});
    game.m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
    game.m_sSceneNameForShow = words[0];
    GameManager::LoadSceneAndSave(words[0], ETown::None);
    return true;
}

// Of the one in the middle of those who are nearer and those who are farther.
float DistanceToHisMen() {
    if (!Player()) return 0;
    std::vector<float> distances;
    for (const Character* mate : Match::Instance()->m_pAllCharacterDict[Match::Instance()->m_ePlayerTeam]) {
        if (mate != Player()) distances.push_back(glm::distance(mate->LocalPosCache(), Player()->LocalPosCache()));
    }
    if (distances.empty()) return 0;
    const auto middle = distances.begin() + static_cast<std::ptrdiff_t>(distances.size() / 2);
    std::ranges::nth_element(distances, middle);
    return *middle;
}

// The men of lords who are at the nearest town, or will be there in a moment: they would fight for it.
int CountRelief() {
    constexpr float kNear = 12;
    Match& match = *Match::Instance();
    const Town* town = Player() ? Match::GetNearestUnit(*Player(), match.GetAllTownList()) : nullptr;
    size_t count = 0;
    for (const Character* lord : match.m_pAllCharacterDict[town ? town->m_eTeam : Team::None]) {
        const bool isNear = SqrDistance(lord->LocalPosCache(), town->LocalPosCache()) < kNear * kNear;
        if (isNear && lord->m_pCharacterPersist) count += lord->m_pCharacterPersist->FlLi.size();
    }
    return static_cast<int>(count);
}

int CountOnWalls() {
    constexpr float kHigh = 4;  // metres above the land
    const HeightGrid* ground = Rendering::Ground();
    const auto foes = Match::Instance()->RefreshUsableCharacterList(Match::Instance()->m_ePlayerTeam, false, false);
    return static_cast<int>(std::ranges::count_if(foes, [&](const Character* foe) {
        const Vec3 place = foe->LocalPosCache();
        return ground && place.y > ground->Height(place.x, place.z) + kHigh;
    }));
}

int CountStruck() {
    constexpr float kSeconds = 3;
    const Match& match = *Match::Instance();
    const auto isStruck = [](const Character* one) { return FrameTime::m_fTime < one->m_fBeAttackedTime + kSeconds; };
    return static_cast<int>(std::ranges::count_if(match.m_pAllCharacterDict[Team::TeamA], isStruck) +
                            std::ranges::count_if(match.m_pAllCharacterDict[Team::TeamB], isStruck));
}

}  // namespace

void RegisterPlaySieges() {
    PlayScript::AddVerb("storm", Storm);
    PlayScript::AddVerb("battle", BeginBattle);
    PlayScript::AddVerb("hire", Hire);
    const auto count = [](bool ours) {  // who are left, and still to come
        const Round* match = Round::Instance();
        if (!match) return std::string("none");
        return std::to_string(
            match->CountFighters(ours == (match->m_ePlayerTeam == Team::TeamA) ? Team::TeamA : Team::TeamB));
    };
    const auto add = [](std::string name, std::string (*read)()) {
        PlayScript::AddValue(std::move(name), [read] { return Match::Instance() ? read() : std::string("none"); });
    };
    add("match.away", [] { return FormatNumber(DistanceToHisMen()); });
    add("town.relief", [] { return std::to_string(CountRelief()); });
    add("match.onwalls", [] { return std::to_string(CountOnWalls()); });
    add("match.struck", [] { return std::to_string(CountStruck()); });
    PlayScript::AddValue("match.ours", [count] { return count(true); });
    PlayScript::AddValue("match.theirs", [count] { return count(false); });
}

}  // namespace brakken
