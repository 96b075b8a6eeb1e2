/*
 * Moves a prop between two sets of the match: pushable while it stands firm, rigidbody while it
 * tumbles. AddRigidbody gives it a body and switches the set; once IsSettled holds, Settle takes
 * the body away and switches back. Both need a running match.
 */
#include "game/places/Prop.h"

#include "engine/physics/Body.h"
#include "engine/scene/Fields.h"
#include "engine/scene/World.h"
#include "game/data/Lists.h"
#include "game/data/StaticInfo.h"
#include "game/data/UnitIds.h"
#include "game/match/Match.h"

namespace brakken {

namespace {
constexpr float kLoose = 8;  // seconds at least
constexpr float kBottom = -999;
}  // namespace

void Prop::Describe(Fields& f) {
    Unit::Describe(f);
    f("SqrRadius", &Prop::m_fSqrRadius);
}

void Prop::OnFirstFrame() {
    const std::string_view name = GetObject().Name();
    // "TavernCenter_Pottery_1A2#3" gives "TavernCenter_Pottery_1A2"; a name without # is taken
    // whole.
    m_ePropType = ParseEnumOrNone<EPropType>(name.substr(0, name.find('#')));
    m_pPropInitial = &StaticInfo::Instance().m_pPropInitialData[m_ePropType];
    // Comes before the id, which is made from the local position: without a parent that is the
    // place in the world.
    GetTransform().SetParent(nullptr);
    m_iId = PositionId(LocalPosCache());
    Match* match = Match::Instance();  // elsewhere nobody comes to push it
    if (match && m_pPropInitial->m_eInteractType == EPropInteractType::Pushable) {
        match->m_pPushablePropHashSet.insert(this);
    }
}

void Prop::OnDestroy() {
    Match* match = Match::Instance();
    if (!match) return;
    // It may be in either set, and both hold plain pointers that would dangle.
    match->m_pPushablePropHashSet.erase(this);
    match->m_pRigidbodyPropHashSet.erase(this);
}

void Prop::AddRigidbody() {
    GetObject().SetLayer(StaticInfo::ObstacleLayer);
    m_pRigidbody = GetObject().AddComponent<Body>();
    m_pRigidbody->SetDrag(1);
    m_pRigidbody->SetAngularDrag(1);
    // A mass of 0 in the table leaves the body's own.
    if (m_pPropInitial->m_byMass != 0) m_pRigidbody->SetMass(m_pPropInitial->m_byMass);
    m_fDestoryTime = GameManager::m_fTime + kLoose;
    Match::Instance()->m_pPushablePropHashSet.erase(this);
    Match::Instance()->m_pRigidbodyPropHashSet.insert(this);
}

bool Prop::IsSettled() const {
    // Reads the body, so ask only between AddRigidbody and Settle. What fell below kBottom counts
    // as settled even if it never sleeps.
    return m_fDestoryTime < GameManager::m_fTime && (m_pRigidbody->IsSleeping() || LocalPosCache().y < kBottom);
}

void Prop::Settle() {
    World::Remove(m_pRigidbody.Get());
    Match::Instance()->m_pRigidbodyPropHashSet.erase(this);
    Match::Instance()->m_pPushablePropHashSet.insert(this);
}

}  // namespace brakken
