#include "game/kinds/places/Marks.h"

#include "engine/scene/ComponentType.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/places/Register.h"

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
    Match& match = *Match::Instance();
    for (const ECharacterType type : m_pCharacterTypeList) match.m_pAllMovePointDict.try_emplace(type, this);
    if (m_pCharacterTypeList.empty()) match.m_pNotUsedMovePointList.push_back(this);
}

void MovePoint::Init(float speed) {
    for (Node& node : m_pMoveObjectNodeArray) node.m_vPos = node.m_pTransform->LocalPosition();
    for (size_t i = 0; i < m_pMoveObjectNodeArray.size(); ++i) {
        Node& node = m_pMoveObjectNodeArray[i];
        const Node& next = m_pMoveObjectNodeArray[(i + 1) % m_pMoveObjectNodeArray.size()];
        const float velocity = node.m_fVelocity == 0 ? speed : node.m_fVelocity;
        node.m_fTime = velocity > 0 ? glm::length(next.m_vPos - node.m_vPos) / velocity : 0;
    }
}

void MovePoint::Update() {
    if (m_pMoveObjectNodeArray.empty() || FrameTime::m_fTime <= m_fSleepEndTime) return;
    const Node& node = m_pMoveObjectNodeArray[m_iNodeIndex];
    const size_t next = (m_iNodeIndex + 1) % m_pMoveObjectNodeArray.size();
    if (node.m_fTime > m_fMoveElapsedTime) {
        m_fMoveElapsedTime += FrameTime::m_fDeltaTime;
        m_vLocalPosCache = Lerp(node.m_vPos, m_pMoveObjectNodeArray[next].m_vPos, m_fMoveElapsedTime / node.m_fTime);
    } else {
        m_iNodeIndex = next;
        m_fMoveElapsedTime = 0;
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
