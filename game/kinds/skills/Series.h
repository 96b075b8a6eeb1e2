// A cast that goes on: the same again and again, for as long as its caster lives.
#pragma once

#include "game/kinds/skills/SkillEffects.h"

#include <functional>

namespace brakken {

class Role;

class Series : public SkillUnit {
public:
    using Step = std::function<void(Role& caster, int left)>;  // how often it is still to come

    // The first step comes after one interval. Another cast of the same skill takes this one's place.
    static void Begin(Role& caster, float interval, int count, Step step);
    void Update() override;

private:
    Step m_Step;
    float m_fInterval = 0, m_fNextTime = 0;
    int m_iLeft = 0;
    LivingRef<Role> m_pRole;
};

void RegisterSeries();

}  // namespace brakken
