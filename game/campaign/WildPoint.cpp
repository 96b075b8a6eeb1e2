/*
 * Enters an authored battlefield and its scene name in the match's list once, then switches itself
 * off, having nothing to update.
 */
#include "game/campaign/WildPoint.h"

#include "game/match/Match.h"

namespace brakken {

void WildPoint::Describe(Fields& f) {
    Point::Describe(f);
    f("SceneName", &WildPoint::m_sSceneName);
}

void WildPoint::OnFirstFrame() {
    Match::Instance()->m_pAllWildPointList.push_back(this);
    SetEnabled(false);
}

}  // namespace brakken
