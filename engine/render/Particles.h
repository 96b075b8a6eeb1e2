// Smoke, sparks, dust, magic: many small sprites from one description. Whatever is not seen costs nothing.
#pragma once

#include "engine/render/DrawList.h"

#include <vector>

namespace brakken {

std::span<const EnumEntry> EnumEntriesOf(ESprite);

// How particles come, move and go. Pairs are the ends of a range that each particle draws from.
struct ParticleLook {
    ESprite m_eSprite = ESprite::Puff;
    int m_iBurst = 0;       // at once when it starts
    float m_fRate = 10;     // a second, for as long as it lasts
    float m_fDuration = 1;  // 0: until it is stopped
    Vec2 m_vLife{1, 1.5f};
    float m_fRadius = 0.1f;      // of the ball in which they begin
    bool m_bFlatRadius = false;  // of a disc on the ground instead
    Vec2 m_vSpeed{0.5f, 1};
    float m_fSpread = 30;  // degrees around the object's up axis; 180: all directions
    float m_fOutward = 0;  // speed away from the middle
    float m_fRise = 0;     // upward acceleration; gravity is -9.8
    float m_fDrag = 0;
    Vec2 m_vSize{0.1f, 0.2f};
    float m_fGrowth = 1;  // size at the end, by that at the beginning
    Color m_Color{1, 1, 1, 1};
    Color m_EndColor{1, 1, 1, 0};
    float m_fStretch = 0;     // streaks are as long as they fly in so many seconds
    float m_fSpin = 0;        // degrees a second, either way
    bool m_bFollows = false;  // stay with the object instead of hanging in the air
    bool m_bOnRim = false;    // begin evenly along the edge of the disc
    bool m_bFlat = false;     // signs lie on the ground
    float m_fOrbit = 0;       // degrees a second around the object's up axis
    float m_fLight = 0;       // metres that it lights up, fading with the first of them

    static void Describe(Fields& f);
};

class ParticleSystem : public Drawable {
public:
    static void Describe(Fields& f);
    void OnEnabled() override;
    void OnDisabled() override;
    void Collect(DrawList& list) override;

    void Play();
    void Stop();   // no new ones; those in the air end their lives
    void Clear();  // none left
    bool IsPlaying() const;

    ParticleLook m_Look;
    bool m_bPlayOnEnable = true;
    bool m_bCollides = false;  // with the ground
    bool m_bFoe = false;

private:
    struct Particle {
        Vec3 m_vStart;
        Vec3 m_vVelocity;
        float m_fBorn, m_fLife, m_fSize, m_fSeed;
    };
    void Emit(float when);

    std::vector<Particle> m_pParticles;
    float m_fStart = -1e9f, m_fEnd = -1e9f;  // of the time in which new ones come
    float m_fEmitted = 0;                    // up to when they have come
    int m_iBurstLeft = 0;
    int m_iEmitted = 0;
};

// The edge of a place, as uneven as the land. That of foes has teeth.
class GroundRing : public Drawable {
public:
    static void Describe(Fields& f);
    void OnEnabled() override;
    void Collect(DrawList& list) override;

    float m_fRadius = 5;
    float m_fWidth = 0.16f;
    Color m_Color{1, 1, 1, 0.9f};
    bool m_bFoe = false;

private:
    float m_fStart = 0;
};

// A band of light behind a moving thing: between two points of it, such as the ends of a blade, or as wide as given.
class TrailRenderer : public Drawable {
public:
    static void Describe(Fields& f);
    void OnEnabled() override;
    void LateUpdate() override;
    void Collect(DrawList& list) override;
    void Clear() { m_pMarks.clear(); }

    Vec3 m_vFrom{0}, m_vTo{0};  // on the object
    float m_fWidth = 0.1f;      // where both are the same
    float m_fTime = 0.25f;      // seconds until it has faded
    Color m_Color{1, 0.97f, 0.88f, 0.6f};
    bool m_bEmits = true;

private:
    struct Mark {
        Vec3 m_vFrom, m_vTo;
        float m_fTime;
    };
    std::vector<Mark> m_pMarks;
};

// A line through a few points: a bow string, a beam, an aim.
class LineRenderer : public Drawable {
public:
    static void Describe(Fields& f);
    void Collect(DrawList& list) override;

    std::vector<Vec3> m_vPoints;
    bool m_bInWorld = true;    // else on the object
    bool m_bGivesWay = false;  // isn't seen when the thing that it is part of isn't
    float m_fWidth = 0.02f;
    Color m_Color{1, 1, 1, 1};
    Color m_EndColor{1, 1, 1, 1};
    float m_fByDay = 1;  // what sunlight leaves of it
};

}  // namespace brakken
