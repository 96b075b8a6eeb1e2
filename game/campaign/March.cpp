/*
 * Speeds up game time while the player travels undisturbed and brings it back to normal otherwise.
 * Each frame March tests the conditions anew and moves its pace towards 2 or 1.
 */
#include "game/campaign/March.h"

#include "engine/scene/Time.h"
#include "game/characters/Role.h"
#include "game/match/Match.h"
#include "game/talk/DialogueManager.h"

namespace brakken {

namespace {

constexpr float kHurried = 2, kFoeNear = 14;
constexpr float kFaster = 0.7f, kSlower = 3;  // each second

bool IsOnHisWay() {
    Match* match = Match::Instance();
    Role* player = match && match->m_eMatchState == EMatchState::Start ? match->m_pPlayer.Get() : nullptr;
    if (!player || !DialogueManager::Instance()->m_bNarratIsFinish) return false;
    // Compares squares: a speed below 1 counts as standing.
    if (SqrLength(player->m_vMoveVelocity) < 1) return false;
    const Character* foe = match->GetNearestCharacter(*player, false);
    return !foe || glm::distance(foe->LocalPosCache(), player->LocalPosCache()) > kFoeNear;
}

}  // namespace

void March::Update() {
    const bool hurries = IsOnHisWay();
    // From 1 to 2 takes about 1.4 seconds, the way back a third of a second. Unscaled time keeps
    // the pace from speeding up its own change.
    m_fPace = MoveTowards(m_fPace, hurries ? kHurried : 1, (hurries ? kFaster : kSlower) * Time::UnscaledDelta());
    Time::SetScale(m_fPace);
}

void March::OnDisabled() {
    // The time scale is global and would otherwise stay raised after this component stops.
    Time::SetScale(1);
}

}  // namespace brakken
