#include "game/campaign/WallGuard.h"

#include "game/characters/Character.h"
#include "game/core/FrameTime.h"
#include "game/match/Match.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr float kLongest = 60;  // seconds; then they come out
constexpr float kNear = 25;     // metres

void Order(Team team, CommandKind order, bool isOn) {
    for (Character* defender : Match::Instance()->m_pAllCharacterDict[team]) {
        if (defender->m_bIsAi) defender->SetCommand(order, isOn);
    }
}

bool AreIn(Team inside) {
    const Match& match = *Match::Instance();
    const Team outside = inside == Team::TeamA ? Team::TeamB : Team::TeamA;
    return std::ranges::any_of(match.m_pAllCharacterDict[inside], [&](const Character* defender) {
        const Character* nearest = Match::GetNearestUnit(*defender, match.m_pAllCharacterDict[outside]);
        return nearest && SqrLength(nearest->LocalPosCache() - defender->LocalPosCache()) < kNear * kNear;
    });
}

}  // namespace

void WallGuard::Update() {
    constexpr int kPeriod = 30;
    if (FrameTime::m_iTimeframeCount % kPeriod != 0) return;
    if (!m_bHasOrdered) {
        m_bHasOrdered = true;
        m_fGivesUpAt = FrameTime::m_fTime + kLongest;
        Order(m_eInside, CommandKind::Stand, true);
    } else if (FrameTime::m_fTime > m_fGivesUpAt || AreIn(m_eInside)) {
        Order(m_eInside, CommandKind::Stand, false);
        SetEnabled(false);
    }
}

}  // namespace brakken
