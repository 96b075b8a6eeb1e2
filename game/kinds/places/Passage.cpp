/*
 * Moves the nearest of the given people from one place to the other, once he is within about 1.7
 * of it.
 */
#include "game/kinds/places/Passage.h"

#include "game/base/core/Geometry.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/match/Match.h"

namespace brakken {

void Passage::Lead(Unit& here, Unit& there, const std::vector<Character*>& people) {
    constexpr float kSearchInterval = 0.5f, kSqrReach = 3;
    Character* nearest =
        Match::GetNearestUnitCache(here, people, m_pNearestCache, m_fNearestCacheTime, kSearchInterval);
    if (!nearest || !nearest->m_pExitDrivableClock.IsOver() ||
        SqrDistance(nearest->LocalPosCache(), here.LocalPosCache()) >= kSqrReach) {
        return;
    }
    // The clock belongs to the character, so the place he arrives at finds it running and doesn't
    // send him straight back.
    nearest->m_pExitDrivableClock.Restart();
    nearest->DrivableOrSelfSetPos(there.LocalPosCache());
}

}  // namespace brakken
