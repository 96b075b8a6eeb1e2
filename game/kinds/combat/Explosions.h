// Blasts: they hurt everybody around, friend and foe, the nearest most.
#pragma once

#include "engine/sound/AudioClip.h"
#include "game/base/core/OptimizeGroup.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/ItemTypes.h"

#include <vector>

namespace brakken {

class AudioSource;
class Character;

class Explosion : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    // Gives how many of the owner's enemies it killed.
    int CastDamage(Character& owner, const Vec3& position, float damage, float radius, QualityGrade grade);

protected:
    virtual bool Spares(const Character& /*target*/, const Character& /*owner*/) const { return false; }
    virtual void PushCharacter(Character& /*target*/, const Vec3& /*force*/) const {}

private:
    void Hit(Character& target, Character& owner, const Vec3& center, float damage, float radius,
             QualityGrade grade) const;
    void ShowEffect(const Character& owner, const Vec3& center);

    OptimizeGroup m_pOptimizeGroup;
    std::vector<std::shared_ptr<const AudioClip>> m_pExplosionSounds;
    Ref<AudioSource> m_pAudioSource;
    bool m_bIgnoreDistanceAttenuation = false;
};

}  // namespace brakken
