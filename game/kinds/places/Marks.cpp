/*
 * Enters fixed marks in the registry and moves walks round a ring of nodes. A walk files itself
 * with the match under the character types it is for. Init must come before Join and Update, since
 * it fills the positions and times that they read. Update then moves the cached position from node
 * to node, resting after a way if the node asks for it.
 */
#include "game/kinds/places/Marks.h"

#include "engine/scene/ComponentType.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/places/Register.h"

#include <algorithm>
#include <cmath>

namespace brakken {

void CoverPoint::OnCreate() {
    Point::OnCreate();
    Registry::Enter(*this);
}

void AdvantagePoint::OnCreate() {
    Point::OnCreate();
    Registry::Enter(*this);
}

void StormPoint::OnCreate() {
    Point::OnCreate();
    Registry::Enter(*this);
}

void MovePoint::Node::Describe(Fields& f) {
    f("Place", &Node::m_pTransform);
    f("Velocity", &Node::m_fVelocity);
    f("SleepTime", &Node::m_fSleepTime);
}

void MovePoint::Describe(Fields& f) {
    Point::Describe(f);
    f("Nodes", &MovePoint::m_pMoveObjectNodeArray);
    f("CharacterTypes", &MovePoint::m_pCharacterTypeList);
}

// The first one for a type keeps it.
void MovePoint::OnFirstFrame() {
    m_fBegan = FrameTime::m_fTime;
    Match& match = *Match::Instance();
    for (const ECharacterType type : m_pCharacterTypeList) match.m_pAllMovePointDict.try_emplace(type, this);
    // A walk for no type goes to a list of its own, from which it can still be given out.
    if (m_pCharacterTypeList.empty()) match.m_pNotUsedMovePointList.push_back(this);
}

void MovePoint::Init(float speed) {
    // All positions are needed before the times, as each way is measured to the next node, and
    // from the last back to the first.
    for (Node& node : m_pMoveObjectNodeArray) node.m_vPos = node.m_pTransform->LocalPosition();
    for (size_t i = 0; i < m_pMoveObjectNodeArray.size(); ++i) {
        Node& node = m_pMoveObjectNodeArray[i];
        const Node& next = m_pMoveObjectNodeArray[(i + 1) % m_pMoveObjectNodeArray.size()];
        const float velocity = node.m_fVelocity == 0 ? speed : node.m_fVelocity;
        // Nodes 10 apart at a speed of 2 take 5 seconds. Without speed the time is 0, which Update
        // takes as a way already done, and nothing divides by zero.
        node.m_fTime = velocity > 0 ? glm::length(next.m_vPos - node.m_vPos) / velocity : 0;
    }
}

// A band goes on from where its foremost man stands: else it would begin at home each time the player comes back to the
// map, and never get anywhere. Whoever comes later follows.
void MovePoint::Join(const Vec3& follower) {
    constexpr float kGathers = 1;  // second
    if (m_pMoveObjectNodeArray.empty() || FrameTime::m_fTime > m_fBegan + kGathers) return;
    const auto distance = [&](const Node& node) {
        return std::hypot(node.m_vPos.x - follower.x, node.m_vPos.z - follower.z);
    };
    const auto nearest = std::ranges::min_element(m_pMoveObjectNodeArray, {}, distance);
    // Of several who join, the highest index wins, so a man further back can't pull the walk back
    // to an earlier node.
    m_iNodeIndex = std::max(m_iNodeIndex, static_cast<size_t>(nearest - m_pMoveObjectNodeArray.begin()));
    m_fMoveElapsedTime = m_fSleepEndTime = 0;
}

void MovePoint::Update() {
    if (m_pMoveObjectNodeArray.empty() || FrameTime::m_fTime <= m_fSleepEndTime) return;
    const Node& node = m_pMoveObjectNodeArray[m_iNodeIndex];
    const size_t next = (m_iNodeIndex + 1) % m_pMoveObjectNodeArray.size();
    if (node.m_fTime > m_fMoveElapsedTime) {
        m_fMoveElapsedTime += FrameTime::m_fDeltaTime;
        // Counts from the node and not from the last position, so small errors don't add up over
        // many rounds.
        m_vLocalPosCache = Lerp(node.m_vPos, m_pMoveObjectNodeArray[next].m_vPos, m_fMoveElapsedTime / node.m_fTime);
    } else {
        m_iNodeIndex = next;
        m_fMoveElapsedTime = 0;
        // The index has moved on, but node is still the one whose way has ended, so its own rest
        // counts. A rest of 0 lets the walk go on in the next frame.
        m_fSleepEndTime = FrameTime::m_fTime + node.m_fSleepTime;
    }
}

void RegisterMarks() {
    RegisterComponent<CoverPoint>("CoverPoint");
    RegisterComponent<AdvantagePoint>("AdvantagePoint");
    constexpr int kBeforeMatch = -60;  // it makes the lords, who choose their walks as they come
    RegisterComponent<MovePoint>("MovePoint", kBeforeMatch);
    RegisterComponent<StormPoint>("StormPoint");
}

}  // namespace brakken
