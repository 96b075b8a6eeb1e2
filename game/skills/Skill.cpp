/*
 * Keeps skills in one map by family, built on first use. Registering a family again replaces its
 * skill; looking up an unknown family gives a default Skill.
 */
#include "game/skills/Skill.h"

#include <map>

namespace brakken {

namespace {

std::map<MagicType, Skill>& Skills() {
    static std::map<MagicType, Skill> skills;
    return skills;
}

}  // namespace

void RegisterSkill(const Skill& skill) {
    Skills()[skill.m_eFamily] = skill;
}

const Skill& FindSkill(MagicType family) {
    static const Skill none;
    const auto found = Skills().find(family);
    return found == Skills().end() ? none : found->second;
}

}  // namespace brakken
