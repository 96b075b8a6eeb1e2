#include "game/player/menus/TownButtons.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "engine/ui/Text.h"
#include "game/base/core/Attention.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/services/Ads.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/player/talk/ArmyTalks.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"
#include "game/world/campaign/Retinues.h"
#include "game/world/campaign/TownVisits.h"

#include <cmath>

namespace brakken {

namespace {

constexpr float kBeforeBand = 4;  // metres
constexpr int kAdEvery = 3;

Town* NearestTown(const Unit& from) {
    return Match::GetNearestQuietUnit(from, Match::Instance()->GetAllTownList());
}

// He knows what awaits him before he says yes.
std::string AttackQuestion(const Town& town, const Role& player) {
    const TownDefence defence = DefenceOf(town);
    const std::string garrison = defence.m_iHelpers > 0
                                     ? Format(TextTable::TownGarrisonAndHelp, defence.m_iGarrison, defence.m_iHelpers)
                                     : Format(TextTable::TownGarrison, defence.m_iGarrison);
    return Format(TextTable::AttackTown, town.m_pTownInitial->m_sName) + "\n" + garrison + "\n" +
           Format(TextTable::OwnArmy, ArmySize(player), TextTable::Odds[static_cast<size_t>(defence.m_eOdds)]);
}

float DistanceTo(const Unit* unit) {
    return unit ? glm::distance(unit->QuietPosCache(), Player()->LocalPosCache()) : 1e9f;
}

// Before the gate or beside the walls to its left and right: its name stands between the two.
bool IsAt(const Town& town, const Role& player) {
    constexpr float kReach = 6;
    const Vec3 way = player.LocalPosCache() - town.QuietPosCache() - town.m_vSign;
    return std::hypot(way.x, way.z) < kReach;
}

// Whom the quest mark leads to, if it is somebody to fight.
Role* BandOfQuest() {
    Role* band = Attention::m_pMarkedTarget ? dynamic_cast<Role*>(Attention::m_pMarkedTarget()) : nullptr;
    const bool isFoe =
        band && !band->IsDie() && IsWanderer(*band->m_pInitialData) && band->m_eTeam != Player()->m_eTeam;
    return isFoe ? band : nullptr;
}

}  // namespace

void TownButtons::Describe(Fields& f) {
    f("EnterCityButton", &TownButtons::m_pEnterCityButton);
    f("CombatButton", &TownButtons::m_pCombatButton);
    f("FoeText", &TownButtons::m_pFoeText);
}

void TownButtons::Update() {
    if (!IsOnLargeMap() || FrameTime::m_iTimeframeCountRemainder8 != 0) return;
    const Role* player = Player();
    const Town* town = player ? NearestTown(*player) : nullptr;
    const float toTown = DistanceTo(town);
    Role* band = player ? BandOfQuest() : nullptr;
    const float toBand = DistanceTo(band);
    m_pBand = toBand < kBeforeBand && toBand < toTown ? band : nullptr;
    const bool isThere = town && IsAt(*town, *player);
    m_pEnterCityButton->SetActive(isThere);
    const bool isForeign = isThere && town->m_pTownPersist->Tm != player->m_eTeam;
    m_pCombatButton->SetActive(m_pBand || isForeign);
    if (m_pBand) {
        SetText(m_pFoeText, band->m_pInitialData->m_sName);
    } else if (isForeign) {
        SetText(m_pFoeText, town->m_pTownInitial->m_sName);
    }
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
    if (m_pBand) {
        News::Ask(
            Format(TextTable::AttackTown, m_pBand->m_pInitialData->m_sName),
            [band = m_pBand] {
                News::EndQuestion();
                if (Role* foe = band.Get()) MeetInBattle(*foe, false);
            },
            News::EndQuestion);
        return;
    }
    News::Ask(
        AttackQuestion(*town, *player),
        [town = Ref(town)] {
            News::EndQuestion();
            if (town && Player()) StormTown(*town);
        },
        News::EndQuestion);
}

}  // namespace brakken
