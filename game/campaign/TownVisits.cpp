/*
 * Handles what the player does at a town on the large map: entering it, leaving, asking about it
 * or attacking it. TownButtons shows its buttons by the distance to the nearest town, and each
 * press looks that town up again. An attack goes through a question to StormTown, which puts both
 * armies into the GameManager, picks the battlefield and only then changes the scene.
 */
#include "game/campaign/TownVisits.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/scene/Random.h"
#include "engine/text/Format.h"
#include "game/campaign/Town.h"
#include "game/campaign/WildPoint.h"
#include "game/characters/Role.h"
#include "game/core/FrameTime.h"
#include "game/core/GameManager.h"
#include "game/core/News.h"
#include "game/core/Registry.h"
#include "game/core/WhichScene.h"
#include "game/data/StaticInfo.h"
#include "game/match/ArmyDeployRequest.h"
#include "game/match/Match.h"
#include "game/match/Player.h"
#include "game/save/PersistManager.h"
#include "game/save/Profile.h"
#include "game/services/Ads.h"
#include "game/text/GameTexts.h"
#include "game/text/HudTexts.h"
#include "game/ui/UIManager.h"

namespace brakken {

namespace {

constexpr float kBeforeGate = 2;        // metres
constexpr float kJoinsFrom = 5;         // metres between a town and an army that helps it
constexpr size_t kSallyGarrison = 100;  // smaller ones stay behind their walls
constexpr int kAdEvery = 3;

Town* NearestTown(const Unit& from) {
    return Match::GetNearestQuietUnit(from, Match::Instance()->GetAllTownList());
}

// Describes the whole garrison as an army, with the side, health rate and army type of its town.
// Sally may narrow this down afterwards.
std::shared_ptr<ArmyDeployRequest> Defenders(const Town& town) {
    auto army = std::make_shared<ArmyDeployRequest>();
    army->m_pTownPersist = town.m_pTownPersist;
    army->m_eTeam = town.m_pTownPersist->Tm;
    army->m_pCharacterTypeList = town.m_pTownPersist->FlLi;
    army->m_fHealthRate = town.m_pTownPersist->HlRa;
    army->m_eArmyType = town.m_pTownInitial->m_eArmyType;
    return army;
}

// The lord of that side who stands before his town fights for it.
const Character* HelperOf(const Town& town) {
    // Only the nearest character of that side is considered. If he has no saved record or stands 5
    // metres away or more, nobody helps, even if another would qualify.
    const Character* nearest = Match::GetNearestUnit(town, Match::Instance()->m_pAllCharacterDict[town.m_eTeam]);
    const bool helps = nearest && nearest->m_pCharacterPersist &&
                       SqrLength(nearest->LocalPosCache() - town.LocalPosCache()) < kJoinsFrom * kJoinsFrom;
    return helps ? nearest : nullptr;
}

// Half of the garrison comes out and fights in the open; it leaves the town only once it is beaten.
void Sally(ArmyDeployRequest& defenders, TownPersist& town) {
    std::vector<ECharacterType>& garrison = town.FlLi;
    // Rounded down: of 101 men 50 come out, the last 50 of the list.
    const auto half = static_cast<std::ptrdiff_t>(garrison.size() / 2);
    defenders.m_pCharacterTypeList.assign(garrison.end() - half, garrison.end());
    // The army in the field no longer stands for the town's record; its losses reach the town
    // through the action below.
    defenders.m_pTownPersist = nullptr;
    // Runs later and holds the town's record by reference, so that record must still exist then.
    GameManager::Instance->m_pDefendingSoldiersRemoveAction.Bind([&town, half] {
        const auto left = static_cast<std::ptrdiff_t>(town.FlLi.size());
        // The list may have shrunk since: with 50 to remove and 30 left, only 30 go. Without the
        // minimum the range would start before the list.
        town.FlLi.erase(town.FlLi.end() - std::min(half, left), town.FlLi.end());
    });
}

}  // namespace

// Without a saved record of the player nothing changes at all. Otherwise the match is counted and
// both armies are set before the scene change at the end, since the battle is built from them.
void StormTown(Town& town) {
    const auto record = PersistManager::Instance()->FindCharacterPersist(StaticInfo::PlayerId);
    if (!record) return;
    PlayerProfile::Instance().AddMatchCount();

    GameManager& game = *GameManager::Instance;
    game.m_pCombatDataA = ArmyOf(record);
    game.m_pCombatDataB = Defenders(town);
    std::string scene = town.m_sSceneName;
    ETown where = town.m_eTown;
    bool isSiege = true;
    // Help comes first: a garrison with a helper nearby never sallies. Without one, 100 men or
    // more have one chance in four to come out, and stay inside after all if there is no wild
    // point.
    if (const Character* helper = HelperOf(town)) {
        game.m_pCombatDataB->m_pReinforcementList = helper->m_pCharacterPersist->FlLi;
        News::Tell(TextTable::NearbyArmiesJoin);
    } else if (town.m_pTownPersist->FlLi.size() >= kSallyGarrison && Random::Range(0, 4) == 0) {
        const WildPoint* field = Match::GetNearestQuietUnit(town, All<WildPoint>());
        if (field) {
            // Changes the defenders that were set above, so it must come after them.
            Sally(*game.m_pCombatDataB, *town.m_pTownPersist);
            scene = field->m_sSceneName;
            where = ETown::None;
            isSiege = false;
            News::Tell(TextTable::GarrisonSalliesOut);
        }
    }
    GameManager::LoadSceneAndSave(scene, where, true, isSiege);
}

void TownButtons::Describe(Fields& f) {
    f("EnterCityButton", &TownButtons::m_pEnterCityButton);
    f("CombatButton", &TownButtons::m_pCombatButton);
}

// Looks only in frames where the counter's remainder is 0, which spares the search for the nearest
// town in the others.
void TownButtons::Update() {
    if (!IsOnLargeMap() || FrameTime::m_iTimeframeCountRemainder8 != 0) return;
    const Role* player = Player();
    const Town* town = player ? NearestTown(*player) : nullptr;
    // Squares are compared: at 1.5 metres 2.25 is below 4, so the buttons show. Without a player
    // or a town this is false, which also keeps the next test from reading a null town.
    const bool isNear = town && SqrLength(town->QuietPosCache() - player->LocalPosCache()) < kBeforeGate * kBeforeGate;
    m_pEnterCityButton->SetActive(isNear);
    // A town of the player's own side can be entered but not attacked.
    m_pCombatButton->SetActive(isNear && town->m_pTownPersist->Tm != player->m_eTeam);
}

void TownButtons::ShowEnterCity() {
    const Role* player = Player();
    // Update keeps no town for the buttons, so it is searched for afresh at the press.
    const Town* town = player ? NearestTown(*player) : nullptr;
    if (!town) return;
    AdManager::Instance()->ShowFullScreenAd(FullScreenAdReason::EnterCity, kAdEvery);
    GameManager::LoadSceneAndSave(town->m_sSceneName, town->m_eTown);
}

void TownButtons::ShowLeave() {
    if (!Player()) return;
    AdManager::Instance()->ShowFullScreenAd(FullScreenAdReason::LeaveCity, kAdEvery);
    // The answer comes some time later, so the player is looked up again before the scene changes.
    News::Ask(
        TextTable::LeaveNow,
        [] {
            News::EndQuestion();
            if (Player()) GameManager::LoadSceneAndSave("");
        },
        News::EndQuestion);
}

void TownButtons::ShowCityInfoPanel() {
    UIManager::Instance()->ShowSurface(PanelType::TownInfoPanel);
}

void TownButtons::OnCombat() {
    const Role* player = Player();
    Town* town = player ? NearestTown(*player) : nullptr;
    if (!town) return;
    AdManager::Instance()->ShowFullScreenAd(FullScreenAdReason::Combat, kAdEvery);
    // The town may be gone by the time of the answer. The callback therefore holds a Ref instead
    // of the bare pointer and tests it, and the player, before the attack.
    News::Ask(
        Format(TextTable::AttackTown, town->m_pTownInitial->m_sName),
        [town = Ref(town)] {
            News::EndQuestion();
            if (town && Player()) StormTown(*town);
        },
        News::EndQuestion);
}

}  // namespace brakken
