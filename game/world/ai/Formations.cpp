// Marching in order. A follower looks for his place once for each order, then keeps it beside his leader.
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Steering.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

using Takers = std::vector<Character*>;

// His rank among the takers, from which his place is worked out; -1 when he is not among them.
int IndexOf(const Takers& takers, const Character* character) {
    const auto found = std::ranges::find(takers, character);
    return found == takers.end() ? -1 : static_cast<int>(found - takers.begin());
}

// Places from the leader: x to his right, z before him.

Vec3 LinePlace(int count, int index, float space) {
    // Centred on the leader: five takers 0.5 apart stand at -1, -0.5, 0, 0.5 and 1. With four the
    // middle stays free: -0.75, -0.25, 0.25, 0.75.
    return {space * (static_cast<float>(index) - static_cast<float>(count - 1) * 0.5f), 0, 0};
}

// The side is rounded up so that everybody fits: 5 to 9 takers give 3. Rank 5 of 9 is row 1,
// column 2, which is x 0 and z one space ahead. The count must be above zero, or the division by
// side fails; TakePlace returns early on an empty list.
Vec3 SquarePlace(int count, int index, float space) {
    const int side = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))));
    const float middle = static_cast<float>(side - 1) * 0.5f;
    const int row = index / side, column = index - row * side;
    return {space * (static_cast<float>(row) - middle), 0, space * (static_cast<float>(column) - middle)};
}

// The count plays no part. Rank 3 with a space of 0.5 stands 1.5 behind the leader.
Vec3 FilePlace(int, int index, float space) {
    return {0, 0, -space * static_cast<float>(index)};
}

// Kind picks the team's list of takers, and Place turns a rank in it into an offset. Start settles
// leader, offset and heading; SetDestination then applies them to wherever the leader is now.
template <CommandKind Kind, Vec3 (*Place)(int count, int index, float space)>
class MoveToLeaderFormation : public MoveAction {
public:
    explicit MoveToLeaderFormation(float space) : m_fSpace(space) {}
    static void Describe(Fields& f) {
        MoveAction::Describe(f);
        f("Space", &MoveToLeaderFormation::m_fSpace);
    }
    void Start() override {
        MoveAction::Start();
        m_eResult = EStatus::Success;
        // Before the checks, since it may choose the very leader they look at. A dead or absent
        // leader is a failure, and so is being the leader oneself.
        TakePlace();
        const Character* leader = m_pLeader.Get();
        if (!leader || leader->IsDie()) return Failure();
        if (leader != m_pRole) return;
        Failure();
        m_pRole->m_pRunForbidClock.Restart();  // he walks, so that the others keep up
    }
    void SetDestination() override {
        const Character* leader = m_pLeader.Get();
        if (leader && m_eResult != EStatus::Failure) {
            m_pRole->m_vAIDestination = leader->LocalPosCache() + FrameRotation(*leader) * m_vPos;
        }
    }

protected:
    // Asked once, when the place is taken.
    virtual Quat Heading(const Character& leader) const { return leader.LocalQuaternionCache(); }
    // The stored turn by default, so a rank keeps its direction while the leader looks about.
    virtual Quat FrameRotation(const Character&) const { return m_vRotation; }

    Vec3 m_vPos{0};

private:
    void TakePlace() {
        Match& match = *Match::Instance();
        // References, because the erasures below must reach the match's own collections, which the
        // team shares.
        OrderedSet<int>& ids = match.m_pCommandTakerIdDict[m_pRole->m_eTeam];
        Takers& takers = match.m_pCommandTakerDict[m_pRole->m_eTeam][Kind];
        if (takers.empty()) return;
        const Character* known = m_pLeader.Get();
        const bool hasLostHim = m_bHasPlace && (!known || known->IsDie());  // his body may be gone too
        // An id in the set is an order he has not yet taken up. Without one he keeps his place,
        // unless the leader he had is dead or gone.
        if (!ids.contains(m_pRole->m_iId) && !hasLostHim) return;
        Character* leader = takers.front();
        // Stored even if he is dead, so that Start sees him and fails. The id stays in the set
        // then, and the order is still open at the next start.
        m_pLeader = leader;
        if (leader->IsDie()) {  // the next one leads from the next start on
            std::erase(takers, leader);
            return;
        }
        // The order is taken up; later starts return above and leave place and heading alone.
        ids.erase(m_pRole->m_iId);
        m_bHasPlace = true;
        const int count = static_cast<int>(takers.size());
        m_vPos = Place(count, IndexOf(takers, m_pRole), m_fSpace);
        // The leader's own place is free where the player leads: he is somewhere else.
        if (m_vPos == Vec3(0) && m_pRole->m_eTeam == match.m_ePlayerTeam) {
            // In a line of five, 0.5 apart, the third has place zero. He goes to the player's rank
            // instead, at x -1 if the player is first.
            m_vPos = Place(count, IndexOf(takers, match.m_pPlayer.Get()), m_fSpace);
        }
        // Must come after m_vPos is final: the V formation chooses its turn by the sign of x.
        m_vRotation = Heading(*leader);
    }

    float m_fSpace;
    LivingRef<Character> m_pLeader;
    bool m_bHasPlace = false;
    Quat m_vRotation{0, 0, 0, 0};
};

class MoveToLeaderLine : public MoveToLeaderFormation<CommandKind::Line, LinePlace> {
public:
    MoveToLeaderLine() : MoveToLeaderFormation(0.5f) {}
};

class MoveToLeaderSquare : public MoveToLeaderFormation<CommandKind::Square, SquarePlace> {
public:
    MoveToLeaderSquare() : MoveToLeaderFormation(0.8f) {}
};

// Both wings run forward from the leader.
class MoveToLeaderVFormation : public MoveToLeaderFormation<CommandKind::VFormation, LinePlace> {
public:
    MoveToLeaderVFormation() : MoveToLeaderFormation(1) {}

private:
    Quat Heading(const Character& leader) const override {
        // A place 2 to the right, turned by -45 degrees, ends at about 1.41 right and 1.41 ahead;
        // the left wing mirrors it.
        const float turn = m_vPos.x > 0 ? -45.0f : m_vPos.x < 0 ? 45.0f : 0.0f;
        return leader.LocalQuaternionCache() * AngleAxis(turn, {0, 1, 0});
    }
};

// One behind the other; the file swings with its leader.
class MoveToLeaderOne : public MoveToLeaderFormation<CommandKind::Line, FilePlace> {
public:
    // Has the same kind as MoveToLeaderLine, so both take their ranks from the same list and
    // differ in shape.
    MoveToLeaderOne() : MoveToLeaderFormation(0.5f) {}

private:
    // Reads the leader's turn anew each time it is asked, in place of the stored one, which keeps
    // the file behind his back.
    Quat FrameRotation(const Character& leader) const override { return leader.LocalQuaternionCache(); }
};

}  // namespace

void RegisterFormationTasks() {
    RegisterTask<MoveToLeaderLine>("MoveToLeaderLine");
    RegisterTask<MoveToLeaderSquare>("MoveToLeaderSquare");
    RegisterTask<MoveToLeaderVFormation>("MoveToLeaderVFormation");
    RegisterTask<MoveToLeaderOne>("MoveToLeaderOne");
}

}  // namespace brakken
