/*
 * Makes points findable: a TeamPoint in the match's list for its team, a FirstPoint, once it has
 * noted its rotation, in the Registry.
 */
#include "game/places/Points.h"

#include "game/core/Registry.h"
#include "game/match/Match.h"

namespace brakken {

void TeamPoint::Describe(Fields& f) {
    Point::Describe(f);
    f("Team", &TeamPoint::m_eTeam);
}

void TeamPoint::OnCreate() {
    Point::OnCreate();
    Match::Instance()->m_pAllTeamPointDict[m_eTeam].push_back(this);
}

void FirstPoint::OnCreate() {
    Point::OnCreate();
    m_pRot = GetTransform().LocalRotation();
    Registry::Enter(*this);
}

}  // namespace brakken
