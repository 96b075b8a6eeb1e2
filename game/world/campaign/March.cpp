/*
 * Steers the time scale by what the player does. Each Update measures how long he has stood, asks
 * whether anything disturbs him, and moves the pace a little towards its goal before handing it to
 * Time. It counts in unscaled seconds, else the pace would change its own rate; OnDisabled gives
 * normal time back.
 */
#include "game/world/campaign/March.h"

#include "engine/scene/Time.h"
#include "game/base/core/Attention.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"

namespace brakken {

namespace {

constexpr float kHurried = 2, kFoeNear = 14;
constexpr float kFaster = 0.8f, kSlower = 3;  // each second
constexpr float kPause = 0.7f;                // seconds: a thumb that is set down anew ends no march

bool IsUndisturbed() {
    Match* match = Match::Instance();
    Role* player = match && match->m_eMatchState == EMatchState::Start ? match->m_pPlayer.Get() : nullptr;
    if (!player || !Attention::m_bNarratIsFinish) return false;
    const Character* foe = match->GetNearestCharacter(*player, false);
    return !foe || glm::distance(foe->LocalPosCache(), player->LocalPosCache()) > kFoeNear;
}

}  // namespace

void March::Update() {
    const Role* player = Player();
    const bool walks = player && SqrLength(player->m_vMoveVelocity) > 1;
    m_fStood = walks ? 0 : m_fStood + Time::UnscaledDelta();
    const bool hurries = m_fStood < kPause && IsUndisturbed();
    // From 1 to 2 takes 1.25 seconds, the way back a third of one, so time has slowed soon after a
    // foe comes near.
    m_fPace = MoveTowards(m_fPace, hurries ? kHurried : 1, (hurries ? kFaster : kSlower) * Time::UnscaledDelta());
    Time::SetScale(m_fPace);
}

void March::OnDisabled() {
    Time::SetScale(1);
}

}  // namespace brakken
