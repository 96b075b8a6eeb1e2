/*
 * Files points as they are created: a TeamPoint in the match under its side, so the match must
 * exist by then, a FirstPoint in the registry.
 */
#include "game/kinds/places/Points.h"

#include "game/base/core/Registry.h"
#include "game/bodies/match/Match.h"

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
