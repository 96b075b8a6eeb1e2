/*
 * Shows or hides the two buttons for the nearest town on the large map, and carries out what the
 * player presses. The update looks for the town on one frame in eight; the entering and storming
 * handlers look it up afresh, so a press acts on the town nearest at that moment. Entering loads
 * the scene at once, while leaving and storming ask first and do their work in the answer.
 */
#include "game/player/menus/TownButtons.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/services/Ads.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"
#include "game/world/campaign/TownVisits.h"

#include <cmath>

namespace brakken {

namespace {

constexpr int kAdEvery = 3;

Town* NearestTown(const Unit& from) {
    return Match::GetNearestQuietUnit(from, Match::Instance()->GetAllTownList());
}

// Before the gate or beside the walls to its left and right: its name stands between the two.
bool IsAt(const Town& town, const Role& player) {
    // The circle's centre is the town's position shifted by m_vSign, and height is left out. A
    // player 3 off in x and 4 in z is 5 away and counts as there; 4 and 5 make about 6.4, which is
    // too far.
    constexpr float kReach = 6;
    const Vec3 way = player.LocalPosCache() - town.QuietPosCache() - town.m_vSign;
    return std::hypot(way.x, way.z) < kReach;
}

}  // namespace

void TownButtons::Describe(Fields& f) {
    f("EnterCityButton", &TownButtons::m_pEnterCityButton);
    f("CombatButton", &TownButtons::m_pCombatButton);
}

void TownButtons::Update() {
    if (!IsOnLargeMap() || FrameTime::m_iTimeframeCountRemainder8 != 0) return;
    const Role* player = Player();
    const Town* town = player ? NearestTown(*player) : nullptr;
    // A missing player or town makes this false, which also keeps the team comparison below from
    // touching a null pointer.
    const bool isThere = town && IsAt(*town, *player);
    m_pEnterCityButton->SetActive(isThere);
    m_pCombatButton->SetActive(isThere && town->m_pTownPersist->Tm != player->m_eTeam);
}

void TownButtons::ShowEnterCity() {
    const Role* player = Player();
    const Town* town = player ? NearestTown(*player) : nullptr;
    if (!town) return;
    AdManager::Instance()->ShowFullScreenAd(FullScreenAdReason::EnterCity, kAdEvery);
    GameManager::LoadSceneAndSave(town->m_sSceneName, town->m_eTown);
}

void TownButtons::ShowLeave() {
    if (!Player()) return;
    AdManager::Instance()->ShowFullScreenAd(FullScreenAdReason::LeaveCity, kAdEvery);
    News::Ask(
        TextTable::LeaveNow,
        [] {
            // The question ends before the scene is loaded. The player is looked up again because
            // he may be gone by the time the answer comes.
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
    // The town is captured as a Ref rather than a bare pointer, and both it and the player are
    // tested again when the answer comes, some time after the press.
    News::Ask(
        Format(TextTable::AttackTown, town->m_pTownInitial->m_sName),
        [town = Ref(town)] {
            News::EndQuestion();
            if (town && Player()) StormTown(*town, *Player());
        },
        News::EndQuestion);
}

}  // namespace brakken
