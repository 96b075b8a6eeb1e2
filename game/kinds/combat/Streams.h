// Wide attacks that fly: flames, waves, beams. What they meet doesn't stop them at once, and mates had better stay
// away.
#pragma once

#include "game/base/core/OptimizeGroup.h"
#include "game/kinds/combat/Projectiles.h"

namespace brakken {

class LineRenderer;

// Sweeps a box or a ball along its way. It wounds so many, then only flies on.
class ComplexProjectile : public Projectile {
public:
    void Update() override;
    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override;

protected:
    struct Form {
        float m_fSpeed = 0;
        Vec3 m_vHalfSize{0.5f};  // of a ball: its radius first
        bool m_bBall = false;
        int m_iPenetrateCount = 0;  // 0: the first one stops it
        bool m_bIgnoreGround = false;
        bool m_bTransformMove = true;  // else what is seen of it stays where it began
        float m_fKnockdownFactor = 0;
    };
    explicit ComplexProjectile(const Form& form) : m_Form(form) {}

    void OnImpact() override;
    void PlayImpact(EImpact) override {}
    void EndMoveAt(float time) { m_fMoveEndTime = time; }

    const Form m_Form;

private:
    RayHit Sweep(const Vec3& step) const;
    void HitPerson(Character& target, Role& caster);
    bool Counts(int id);

    std::vector<int> m_pPenetrateUnitHashSet;
    Quat m_qCastRotation = kNoRotation;
    float m_fMoveEndTime = 0;  // then it rests until it fades
    bool m_bStopped = true;    // wounds nobody any more
};

class FlameThrower : public ComplexProjectile {
public:
    FlameThrower();
    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override;
};

// Goes through people and earth.
class Beam : public Projectile {
public:
    static void Describe(Fields& f);
    void Update() override;
    void OnPush() override;
    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override;

protected:
    void OnImpact() override;
    void PlayImpact(EImpact kind) override;

private:
    std::vector<int> m_pPenetrateUnitHashSet;
    Ref<LineRenderer> m_pLine;  // the ray that is seen
    Vec3 m_vStart{0};
};

class BeamImpact : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void Play(float sqrDistance) const { m_pOptimizeGroup.PlayFirstInRange(sqrDistance); }

private:
    OptimizeGroup m_pOptimizeGroup;
};

void RegisterStreams();

}  // namespace brakken
