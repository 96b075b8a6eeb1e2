#include "game/kinds/places/Passage.h"

#include "game/bodies/characters/Character.h"
#include "game/bodies/match/Match.h"

#include <algorithm>

namespace brakken {

void Passage::Lead(Unit& here, Unit& there, Passage& other, std::vector<Character*> people) {
    constexpr float kSearchInterval = 0.5f, kSqrReach = 3;
    const auto isHere = [place = here.LocalPosCache()](Character& who) {
        return SqrLength(who.LocalPosCache() - place) < kSqrReach;
    };
    const auto hasArrived = [this](const Character* who) {
        return std::ranges::count(m_pArrivedList, who, &LivingRef<Character>::Get) > 0;
    };
    std::erase_if(m_pArrivedList, [&](const LivingRef<Character>& arrived) {
        Character* who = arrived.Get();
        return !who || (who->m_pExitDrivableClock.IsOver() && !isHere(*who));
    });
    std::erase_if(people, hasArrived);  // nor do they keep others from it
    Character* nearest =
        Match::GetNearestUnitCache(here, people, m_pNearestCache, m_fNearestCacheTime, kSearchInterval);
    if (!nearest || hasArrived(nearest) || !nearest->m_pExitDrivableClock.IsOver() || !isHere(*nearest)) return;
    other.m_pArrivedList.emplace_back(nearest);
    nearest->m_pExitDrivableClock.Restart();
    nearest->DrivableOrSelfSetPos(there.LocalPosCache());
}

}  // namespace brakken
