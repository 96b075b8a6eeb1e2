// The player's own army: without an order it goes with him, in two wings that leave his view free.
#include "game/ai/Register.h"
#include "game/ai/Steering.h"
#include "game/characters/Role.h"
#include "game/core/FrameTime.h"
#include "game/core/GameManager.h"
#include "game/match/Match.h"
#include "game/match/Player.h"

#include <cmath>

namespace brakken {

namespace {

// Where the player stood still, and since when. Who only looks on isn't waited for.
class Patience {
public:
    bool IsOver(const Role& player) {
        constexpr float kStep = 1.5f, kSeconds = 30;
        const Vec3 place = player.LocalPosCache();
        const float begin = Match::Instance()->m_fRoundStartTime;
        if (m_fRound != begin || SqrLength(place - m_vPlace) > kStep * kStep) {
            m_fRound = begin;
            m_vPlace = place;
            m_fSince = FrameTime::m_fTime;
        }
        return FrameTime::m_fTime > m_fSince + kSeconds;
    }

private:
    Vec3 m_vPlace{0};
    float m_fRound = -1, m_fSince = 0;
};

// In a custom battle nobody leads.
bool IsLedByPlayer(Role& role) {
    static Patience s_Patience;
    const Role* player = Player();
    const GameManager& game = *GameManager::Instance;
    if (!player || player->IsDie() || role.m_pLeaderCharacter.Get() != player) return false;
    return game.m_eMatchConditionFinish != EMatchConditionFinish::KillAll && !s_Patience.IsOver(*player);
}

bool Shoots(const Character& soldier) {
    return soldier.m_pInitialData->m_eSpecialCharacter == SpecialCharacterKind::Archer;
}

// How many stand nearer to the front than he: those who shoot are behind all others.
int PlaceInLine(const Character& soldier) {
    int before = 0;
    bool isPast = false;
    for (const Character* mate : Match::Instance()->m_pAllCharacterDict[soldier.m_eTeam]) {
        if (mate == &soldier) {
            isPast = true;
        } else if (!mate->IsLocalPlayer() && (Shoots(*mate) == Shoots(soldier) ? !isPast : Shoots(soldier))) {
            ++before;
        }
    }
    return before;
}

// Beside the leader, a little ahead of him: x to his right, z toward the foe.
Vec3 WingPlace(int index) {
    constexpr int kColumns = 4;
    constexpr float kLane = 2.6f, kApart = 1.6f, kAhead = 7;
    const int inWing = index / 2;
    const float x = kLane + kApart * static_cast<float>(inWing % kColumns);
    return {index % 2 ? -x : x, 0, kAhead - kApart * static_cast<float>(inWing / kColumns)};
}

class MoveToLeaderWings : public MoveAction {
public:
    void Start() override {
        MoveAction::Start();
        m_eResult = Answer(static_cast<bool>(m_pRole->m_pLeaderCharacter));
    }
    void SetDestination() override {
        auto* leader = dynamic_cast<Role*>(m_pRole->m_pLeaderCharacter.Get());
        if (!leader) return;
        const Character* foe = Match::Instance()->GetNearestCharacter(*leader, false);
        Vec3 front = foe ? foe->LocalPosCache() - leader->LocalPosCache() : leader->ForwardCache();
        front.y = 0;
        const Quat heading = AngleAxis(glm::degrees(std::atan2(front.x, front.z)), {0, 1, 0});
        m_pRole->m_vAIDestination = leader->LocalPosCache() + heading * WingPlace(PlaceInLine(*m_pRole));
    }
};

}  // namespace

void RegisterEscortTasks() {
    RegisterCondition<IsLedByPlayer>("IsLedByPlayer");
    RegisterTask<MoveToLeaderWings>("MoveToLeaderWings");
}

}  // namespace brakken
