/*
 * Starts the narration OwnTown once the player's team holds a town in a running match and nothing
 * else is being told; a stored preference keeps it from being told again in later games.
 */
#include "game/player/talk/FirstTown.h"

#include "engine/platform/Preferences.h"
#include "game/bodies/match/Match.h"
#include "game/player/talk/DialogueManager.h"

namespace brakken {

void FirstTown::Update() {
    constexpr std::string_view kKey = "FirstTownTold";
    const Match* match = Match::Instance();
    DialogueManager& talks = *DialogueManager::Instance();
    if (m_bIsTold || !match || match->m_eMatchState != EMatchState::Start || !talks.m_bNarratIsFinish) return;
    if (match->m_pAllTownDict[match->m_ePlayerTeam].empty()) return;
    // Set before the preference is read, so that this component looks it up only once.
    m_bIsTold = true;
    if (Preferences::GetBool(kKey)) return;
    Preferences::SetBool(kKey, true);
    talks.ShowNarrat("OwnTown");
}

}  // namespace brakken
