/*
 * Repeats a step at a fixed interval until its count is used up or its caster is gone. Begin
 * collects the caster's earlier series of the same skill, then lists the new one under team and
 * magic, where the next cast finds it.
 */
#include "game/kinds/skills/Series.h"

#include "game/base/core/FrameTime.h"
#include "game/base/core/Pools.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"

namespace brakken {

void Series::Begin(Role& caster, float interval, int count, Step step) {
    const Magic& magic = *caster.m_pCurrentMagic;
    // Goes over a copy, as collecting a series takes it out of this very list.
    for (Unit* unit : std::vector(Match::Instance()->m_pAllMagicDict[caster.m_eTeam][magic.m_eMagic])) {
        auto* earlier = Object::As<Series>(unit);
        if (earlier && earlier->m_pRole == &caster) earlier->Collect();
    }
    Series& series = *Pools::Take<Series>(0);
    series.SkillUnit::Begin(caster, caster.LocalPosCache());
    series.EnterMagicDict(magic);
    series.m_pRole = &caster;
    series.m_Step = std::move(step);
    series.m_fInterval = interval;
    series.m_fNextTime = FrameTime::m_fTime + interval;
    series.m_iLeft = count;
}

void Series::Update() {
    Role* caster = m_pRole.Get();
    if (!caster || caster->IsDie() || m_iLeft == 0) return Collect();
    if (FrameTime::m_fTime < m_fNextTime) return;
    // Counts on from the due time, not from now, so that a late frame doesn't shift the later
    // steps.
    m_fNextTime += m_fInterval;
    m_Step(*caster, --m_iLeft);
}

void RegisterSeries() {
    RegisterComponent<Series>("Series");
}

}  // namespace brakken
