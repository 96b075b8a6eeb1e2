// What a cast does. Each family of skills is one row, registered in the file that makes its effect:
//
//     RegisterSkill({MagicType::EchoStomp, nullptr, [](Role& role) {
//         Pools::Take<EchoStomp>(10)->CastDamage(role, *role.m_pCurrentMagic);
//     }});
//
// During a call the role's m_pCurrentMagic is the skill as he has learnt it, m_pInitialMagic its record.
#pragma once

#include "engine/math/Math.h"
#include "game/base/core/Pools.h"
#include "game/tables/data/MagicTypes.h"

#include <vector>

namespace brakken {

class Body;
class Character;
class Role;
struct Magic;

struct Skill {
    using Act = void (*)(Role& role);

    MagicType m_eFamily = kNoMagic;
    Act m_pBegin = nullptr;    // as soon as the cast begins
    Act m_pRelease = nullptr;  // when the hands let go
    // Of one that works without being cast: what does it, for as long as he knows it.
    PoolUnitBase* (*m_pLearn)(Character& owner, const Magic& magic) = nullptr;
};

// For m_pLearn.
template <class T>
PoolUnitBase* Work(Character& owner, const Magic& magic) {
    T* unit = Pools::Take<T>(0);
    unit->CastDamage(owner, magic);
    return unit;
}

void RegisterSkill(const Skill& skill);
const Skill& FindSkill(MagicType family);  // one that does nothing, where none is registered
std::vector<MagicType> AllSkills();

// What many skills need.
Vec3 ViewOf(const Role& role);  // from his hips to where he looks, length 1
Vec3 ViewFrom(const Role& role, const Vec3& place);
Body& LeadByBody(Character& character, float seconds);  // so long pushes can move him
void Shove(Character& character, const Vec3& force);    // he loses control for a moment; a later Stun would hold him

}  // namespace brakken
