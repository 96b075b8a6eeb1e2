// The player's own army: without an order it goes with him, in two wings that leave his view free.
#include "engine/navigation/Navigation.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Steering.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

// Where the player stood still, and since when. Who only looks on isn't waited for.
class Patience {
public:
    bool IsOver(const Role& player) {
        constexpr float kSeconds = 30;
        Watch(player);
        return FrameTime::m_fTime > m_fSince + kSeconds;
    }
    // He hasn't set out yet: they stand as they were drawn up.
    bool IsAtBegin(const Role& player) {
        Watch(player);
        return m_bAtBegin;
    }

private:
    void Watch(const Role& player) {
        constexpr float kStep = 1.5f;
        const Vec3 place = player.LocalPosCache();
        const float begin = Match::Instance()->m_fRoundStartTime;
        if (m_fRound != begin || SqrLength(place - m_vPlace) > kStep * kStep) {
            m_bAtBegin = m_fRound != begin;
            m_fRound = begin;
            m_vPlace = place;
            m_fSince = FrameTime::m_fTime;
        }
    }

    Vec3 m_vPlace{0};
    float m_fRound = -1, m_fSince = 0;
    bool m_bAtBegin = true;
};
Patience& PlayersPatience() {
    static Patience s_Patience;
    return s_Patience;
}

// On open ground all of his men fight as soon as one of them meets the foe: one after the other they would fall. Before
// walls the others stay with him.
class Encounter {
public:
    bool HasBegun(const Role& player) {
        constexpr float kSeconds = 0.3f, kNear = 26, kFar = 40;
        const float begin = Match::Instance()->m_fRoundStartTime;
        if (m_fRound != begin) m_bHasBegun = false, m_fSeen = -1;
        if (FrameTime::m_fTime >= m_fSeen && FrameTime::m_fTime < m_fSeen + kSeconds) return m_bHasBegun;
        m_fRound = begin;
        m_fSeen = FrameTime::m_fTime;
        const float reach = m_bHasBegun ? kFar : kNear;
        Match& match = *Match::Instance();
        const auto foes = match.RefreshUsableCharacterList(player.m_eTeam, false, true);
        const auto isMet = [&](const Character* soldier) {
            return std::ranges::any_of(foes, [&](const Character* foe) {
                return SqrLength(foe->LocalPosCache() - soldier->LocalPosCache()) < reach * reach;
            });
        };
        m_bHasBegun = std::ranges::any_of(match.m_pAllCharacterDict[player.m_eTeam], isMet);
        return m_bHasBegun;
    }

private:
    float m_fRound = -1, m_fSeen = 0;
    bool m_bHasBegun = false;
};

bool IsLedByPlayer(Role& role) {
    static Encounter s_Encounter;
    const Role* player = Player();
    if (!player || player->IsDie() || role.m_pLeaderCharacter.Get() != player) return false;
    const bool isSiege = GameManager::Instance->m_bSiege;
    constexpr float kHeard = 38;  // metres; who storms another breach doesn't come back for him
    if (isSiege && SqrLength(role.LocalPosCache() - player->LocalPosCache()) > kHeard * kHeard) return false;
    return !PlayersPatience().IsOver(*player) && (isSiege || !s_Encounter.HasBegun(*player));
}

// He is sent to a ladder and runs there without a fight.
bool FallsBack(Role& role) {
    return role.m_bFallsBack;
}

bool Shoots(const Character& soldier) {
    return soldier.m_pInitialData->m_eSpecialCharacter == SpecialCharacterKind::Archer;
}

struct WingPlace {
    int m_iBefore = 0;  // how many of his kind stand nearer to the front than he: who shoots is behind all others
    int m_iOnFoot = 0;
};

WingPlace PlaceInWings(const Character& soldier) {
    WingPlace place;
    bool isPast = false;
    for (const Character* mate : Match::Instance()->m_pAllCharacterDict[soldier.m_eTeam]) {
        if (mate->IsLocalPlayer()) continue;
        if (!mate->m_pDrivable) ++place.m_iOnFoot;
        if (mate == &soldier) {
            isPast = true;
        } else if (!mate->m_pDrivable == !soldier.m_pDrivable &&
                   (Shoots(*mate) == Shoots(soldier) ? !isPast : Shoots(soldier))) {
            ++place.m_iBefore;
        }
    }
    return place;
}

// Beside the leader, a little ahead of him: x to his right, z toward the foe. Riders are outside, with room for their
// horses.
Vec3 InWings(const Character& soldier) {
    constexpr int kColumns = 4, kRiders = 3;
    constexpr float kLane = 2.6f, kApart = 1.6f, kBeside = 2, kBehind = 3.4f, kAhead = 7;
    const WingPlace place = PlaceInWings(soldier);
    const int inWing = place.m_iBefore / 2, onFoot = std::min((place.m_iOnFoot + 1) / 2, kColumns);
    float x = kLane, z = kAhead;
    if (soldier.m_pDrivable) {
        x += kApart * static_cast<float>(onFoot) + kBeside * static_cast<float>(inWing % kRiders);
        z -= kBehind * static_cast<float>(inWing / kRiders);
    } else {
        x += kApart * static_cast<float>(inWing % kColumns);
        z -= kApart * static_cast<float>(inWing / kColumns);
    }
    return {place.m_iBefore % 2 ? -x : x, 0, z};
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
        if (!m_pRole->IsCommand(CommandKind::FollowMe) && PlayersPatience().IsAtBegin(*leader)) {
            m_pRole->m_vAIDestination = m_pRole->LocalPosCache();
            return;
        }
        const Character* foe = Match::Instance()->GetNearestCharacter(*leader, false);
        Vec3 front = foe ? foe->LocalPosCache() - leader->LocalPosCache() : leader->ForwardCache();
        front.y = 0;
        const Quat heading = AngleAxis(glm::degrees(std::atan2(front.x, front.z)), {0, 1, 0});
        const Vec3 from = leader->LocalPosCache();
        Vec3 place = InWings(*m_pRole);
        for (int tries = 0; tries < 3 && !Navigation::IsOpen(from, from + heading * place); ++tries) place.x *= 0.5f;
        m_pRole->m_vAIDestination = from + heading * place;  // closer together where houses stand
    }
};

}  // namespace

void RegisterEscortTasks() {
    RegisterCondition<IsLedByPlayer>("IsLedByPlayer");
    RegisterCondition<FallsBack>("IsFallingBack");
    RegisterTask<MoveToLeaderWings>("MoveToLeaderWings");
}

}  // namespace brakken
