// Records of skills, and the motion parameters that skills and attacks share.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Ref.h"
#include "game/tables/data/MagicTypes.h"

#include <memory>
#include <string>
#include <vector>

namespace brakken {

class PoolUnitBase;

// One push on the body of whoever acts; its delay counts from the end of the push before it.
struct ForceParam {
    float m_fDelay = 0;
    Vec3 m_vForceDir{0};  // in the actor's own axes
    ForceType m_eForceType = ForceType::None;
};

// How one action moves its actor and shapes its hit.
struct ComplexParam {
    std::vector<ForceParam> m_pForceParamList;
    float m_fActiveCharacterControllerTime = 4;  // seconds in which the physics body leads
    BodyPart m_eBodyPart = BodyPart::None;
    MagicType m_eSkillGroup = kStepD;
    Vec3 m_vPhysicalSize{0};  // zero keeps the item's own
    float m_fAttackRate = 1;
    float m_fLoseControlTime = 0;
    float m_fAnimationSpeed = 1;
    float m_fKnockdownRate = 1;
    float m_fStiffRate = 1;
};

struct Magic {
    MagicType m_eMagic = kNoMagic;
    MagicType m_eAssetMagicType = kStepD;  // the White grade, which names effects and learnt skills
    SkillVAnimation m_eSkillVAnimation = SkillVAnimation::None;
    float m_fCD = 0;  // seconds; in a learnt copy, the game time at which the skill is ready
    int m_iIndex = 0;
    std::vector<Ref<PoolUnitBase>> m_pMagicUnitList;  // of a learnt copy: what it has called and still lives
    std::string m_sName;
    std::string m_sSign;  // on its button
    float m_fMana = 0;
    int m_iMaxUnitCount = 0;
    std::shared_ptr<const ComplexParam> m_pComplexParam;
    float m_fAttack = 0;
    float m_fHeal = 0;
    float m_fDuration = 0;
    std::string m_sDescription;
    bool m_bInfantryOnly = false;
    bool m_bAuraOrPassive = false;
};

}  // namespace brakken
