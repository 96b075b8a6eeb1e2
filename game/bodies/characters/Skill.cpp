/*
 * Keeps the acts of skills by family and offers helpers for aiming and pushing. Registration fills
 * one map, and Role looks up the acts there when a cast begins and when it is released.
 */
#include "game/bodies/characters/Skill.h"

#include "engine/physics/Body.h"
#include "game/bodies/characters/Role.h"

#include <map>

namespace brakken {

namespace {

// Built on first use, so a registration during another file's static initialization finds it
// ready.
std::map<MagicType, Skill>& Skills() {
    static std::map<MagicType, Skill> skills;
    return skills;
}

}  // namespace

void RegisterSkill(const Skill& skill) {
    // A second registration of the same family replaces the first.
    Skills()[skill.m_eFamily] = skill;
}

const Skill& FindSkill(MagicType family) {
    static const Skill none;
    const auto found = Skills().find(family);
    return found == Skills().end() ? none : found->second;
}

std::vector<MagicType> AllSkills() {
    std::vector<MagicType> families;
    for (const auto& [family, skill] : Skills()) families.push_back(family);
    return families;
}

Vec3 ViewOf(const Role& role) {
    return ViewFrom(role, role.OffsetHipPos());
}

Vec3 ViewFrom(const Role& role, const Vec3& place) {
    return Normalized(role.m_vLookAtPos - place);
}

Body& LeadByBody(Character& character, float seconds) {
    character.m_pActiveCharacterControllerClock.Restart(seconds);
    character.CharacterControllerEnable(true);
    return *character.m_pCharacterController;
}

// The body leads for 3 seconds, but control is lost for only 1.
void Shove(Character& character, const Vec3& force) {
    LeadByBody(character, 3).AddForce(force);
    character.m_pLoseControlClock.Restart(1);
}

}  // namespace brakken
