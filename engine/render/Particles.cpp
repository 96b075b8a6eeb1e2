/*
 * Turns particles, ground rings, trails and lines into sprites, ribbons and lamps for a DrawList.
 * A particle keeps only how it was born; Collect works out from its age where it is now, so a
 * system out of sight needs no stepping. Play merely sets the times from which Collect later
 * emits. Trails differ: LateUpdate records marks as the object moves, and Collect joins them into
 * a band. Where there is a ground, its heights keep rings and colliding particles above the land.
 */
#include "engine/render/Particles.h"

#include "engine/physics/Surface.h"
#include "engine/render/Noise.h"
#include "engine/render/Renderer.h"
#include "engine/render/Rendering.h"
#include "engine/render/Sky.h"
#include "engine/render/Window.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/text/DeclaredNames.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
constexpr size_t kMostParticles = 400;  // of one system

// Ribbon colours are multiplied by their opacity.
uint32_t PackLight(const Color& color, float opacity) {
    // With an alpha of 0.6 and an opacity of 0.5, a is 0.3 and a full red becomes 0.3 as well, so
    // a fading ribbon dims in colour and alpha together.
    const float a = color.a * opacity;
    return PackColor({color.r * a, color.g * a, color.b * a, a});
}

// Two triangles share the diagonal from a[0] to b[1]. Index 0 must lie on the same side in both
// pairs, or the band crosses over itself.
void AddBand(DrawList& list, const Vec3 (&a)[2], uint32_t colorA, const Vec3 (&b)[2], uint32_t colorB) {
    const RibbonVertex a0{a[0], colorA}, a1{a[1], colorA}, b0{b[0], colorB}, b1{b[1], colorB};
    list.AddRibbon(a0, a1, b1);
    list.AddRibbon(a0, b1, b0);
}
}  // namespace

std::span<const EnumEntry> EnumEntriesOf(ESprite) {
    return DeclaredEntries<ESprite, ESprite::Puff, ESprite::Sword>();
}

void ParticleLook::Describe(Fields& f) {
    f("Sprite", &ParticleLook::m_eSprite);
    f("Burst", &ParticleLook::m_iBurst);
    f("Rate", &ParticleLook::m_fRate);
    f("Duration", &ParticleLook::m_fDuration);
    f("Life", &ParticleLook::m_vLife);
    f("Radius", &ParticleLook::m_fRadius);
    f("FlatRadius", &ParticleLook::m_bFlatRadius);
    f("Speed", &ParticleLook::m_vSpeed);
    f("Spread", &ParticleLook::m_fSpread);
    f("Outward", &ParticleLook::m_fOutward);
    f("Rise", &ParticleLook::m_fRise);
    f("Drag", &ParticleLook::m_fDrag);
    f("Size", &ParticleLook::m_vSize);
    f("Growth", &ParticleLook::m_fGrowth);
    f("Color", &ParticleLook::m_Color);
    f("EndColor", &ParticleLook::m_EndColor);
    f("Stretch", &ParticleLook::m_fStretch);
    f("Spin", &ParticleLook::m_fSpin);
    f("Follows", &ParticleLook::m_bFollows);
    f("OnRim", &ParticleLook::m_bOnRim);
    f("Flat", &ParticleLook::m_bFlat);
    f("Orbit", &ParticleLook::m_fOrbit);
    f("Light", &ParticleLook::m_fLight);
}

void ParticleSystem::Describe(Fields& f) {
    f("Look", &ParticleSystem::m_Look);
    f("PlayOnEnable", &ParticleSystem::m_bPlayOnEnable);
    f("Collides", &ParticleSystem::m_bCollides);
}

void ParticleSystem::OnEnabled() {
    Drawable::OnEnabled();
    if (m_bPlayOnEnable) Play();
}

void ParticleSystem::OnDisabled() {
    Drawable::OnDisabled();
    Clear();
    // Clear leaves m_fEnd alone; without this line IsPlaying could stay true after the object was
    // disabled.
    m_fEnd = -1e9f;
}

// Particles still in the air from an earlier Play stay. A duration of 0 puts the end at 1e9, out
// of reach until Stop pulls it in.
void ParticleSystem::Play() {
    m_fStart = m_fEmitted = Time::Now();
    m_fEnd = m_Look.m_fDuration > 0 ? m_fStart + m_Look.m_fDuration : 1e9f;
    m_iBurstLeft = m_Look.m_iBurst;
    m_iEmitted = 0;
}

void ParticleSystem::Stop() {
    // The smaller of the two, so that stopping a system that has already ended doesn't move its
    // end later.
    m_fEnd = std::min(m_fEnd, Time::Now());
}

void ParticleSystem::Clear() {
    m_pParticles.clear();
    m_iBurstLeft = 0;
    m_fEmitted = Time::Now();
}

bool ParticleSystem::IsPlaying() const {
    // Reckons with the longest life, not with the particles there are: a duration of 1 and lives
    // up to 1.5 keep it true for 2.5 seconds after Play.
    return Time::Now() < m_fEnd + m_Look.m_vLife.y;
}

void ParticleSystem::Emit(float when) {
    static Dice dice(7);  // of its own: what is seen must not shift the game's draws
    const auto between = [](const Vec2& range) { return dice.Range(range.x, range.y); };
    const auto direction = [] {
        // An even height and an even angle cover the sphere evenly; flat is the radius of the
        // circle at that height, 0.8 for a height of 0.6.
        const float y = dice.Range(-1, 1), angle = dice.Range(0, 2 * kPi), flat = std::sqrt(1 - y * y);
        return Vec3(std::cos(angle) * flat, y, std::sin(angle) * flat);
    };
    // At the limit new ones are dropped, not kept for later; the caller's count and clock move on
    // all the same.
    if (m_pParticles.size() >= kMostParticles) return;
    // The cube root fills the ball evenly. Without it half of them would lie within half the
    // radius, which holds an eighth of the volume.
    Vec3 place = direction() * std::cbrt(dice.Unit()) * m_Look.m_fRadius;
    if (m_Look.m_bFlatRadius) place.y = 0;
    if (m_Look.m_bOnRim) {
        constexpr float kGolden = 2.39996f;
        const auto number = static_cast<float>(m_iEmitted++);
        // A burst divides the circle: eight stand 45 degrees apart. A steady stream has no count
        // to divide by, so each goes on by the golden angle, about 137.5 degrees, which keeps
        // falling into the gaps.
        const float angle =
            m_Look.m_iBurst > 1 ? number * 2 * kPi / static_cast<float>(m_Look.m_iBurst) : number * kGolden;
        place = Vec3(std::sin(angle), 0, std::cos(angle)) * m_Look.m_fRadius;
    }
    // A cone around the up axis, evenly filled.
    const float lowest = std::cos(m_Look.m_fSpread * kDegToRad), up = dice.Range(lowest, 1),
                turn = dice.Range(0, 2 * kPi);
    // With a spread of 30, up lies between 0.866 and 1. The max guards the root against a number
    // that rounding made negative.
    const float aside = std::sqrt(std::max(0.0f, 1 - up * up));
    Vec3 velocity = Vec3(std::cos(turn) * aside, up, std::sin(turn) * aside) * between(m_Look.m_vSpeed);
    // Still in the object's space, where place is measured from its middle; after ToWorld this
    // would push away from the world's origin.
    velocity += Normalized(place) * m_Look.m_fOutward;
    // Those that don't follow are fixed in the world now and keep their path when the object moves
    // on. The others are brought to the world by Collect at each drawing.
    if (!m_Look.m_bFollows) {
        place = GetTransform().ToWorld(place);
        velocity = GetTransform().DirectionToWorld(velocity);
    }
    m_pParticles.push_back({place, velocity, when, between(m_Look.m_vLife), between(m_Look.m_vSize), dice.Unit()});
}

void ParticleSystem::Collect(DrawList& list) {
    const float now = Time::Now();
    if (m_pParticles.empty() && now > m_fEnd && m_iBurstLeft == 0) return;
    // A rough reach from the fastest speed and the longest life: the defaults give 0.1 + 1 * 1.5 =
    // 1.6, and 1.8 with the largest size.
    const float reach =
        m_Look.m_fRadius + (m_Look.m_vSpeed.y + m_Look.m_fOutward + std::fabs(m_Look.m_fRise)) * m_Look.m_vLife.y;
    if (!(list.See(GetTransform().Position(), reach + m_Look.m_vSize.y * m_Look.m_fGrowth, false) & 1)) return;

    // Born at the start, not now: a burst that comes into view late is shown part of the way
    // through, or erased below if its life is over.
    for (; m_iBurstLeft > 0; --m_iBurstLeft) Emit(m_fStart);
    if (m_Look.m_fRate > 0) {
        // Births are a fixed step apart whatever the frame rate: at a rate of 10, a frame of 0.25
        // seconds brings two and leaves 0.05 for the next.
        const float step = 1 / m_Look.m_fRate, until = std::min(now, m_fEnd);
        // With lives up to 1.5 and a rate of 10, ten unseen seconds cost about 15 births instead
        // of 100.
        m_fEmitted = std::max(m_fEmitted, now - m_Look.m_vLife.y);  // what was not seen need not be made up for
        for (; m_fEmitted + step <= until; m_fEmitted += step) Emit(m_fEmitted + step);
    }
    // After emitting, since births that were made up for may already be over. It also keeps t
    // below 1 in the loop.
    std::erase_if(m_pParticles, [&](const Particle& p) { return now >= p.m_fBorn + p.m_fLife; });

    const HeightGrid* ground = Rendering::Ground();
    for (const Particle& p : m_pParticles) {
        const float age = now - p.m_fBorn, t = age / p.m_fLife;
        if (age < 0) continue;
        // The way flown while speed falls off exponentially: with a drag of 2 it counts as 0.43
        // seconds after one second and nears 0.5. Without drag the age itself is taken, which
        // avoids dividing by 0.
        const float flown = m_Look.m_fDrag > 0 ? (1 - std::exp(-m_Look.m_fDrag * age)) / m_Look.m_fDrag : age;
        Vec3 place = p.m_vStart + p.m_vVelocity * flown + Vec3(0, 0.5f * m_Look.m_fRise * age * age, 0);
        if (m_Look.m_fOrbit != 0) place = AngleAxis(m_Look.m_fOrbit * age, Vec3(0, 1, 0)) * place;
        if (m_Look.m_bFollows) place = GetTransform().ToWorld(place);
        if (m_bCollides && ground) place.y = std::max(place.y, ground->Height(place.x, place.z) + 0.02f);
        float size = p.m_fSize * Lerp(1, m_Look.m_fGrowth, t);
        if (m_Look.m_eSprite > ESprite::Line && !m_Look.m_bFlat) {
            // Far signs keep their size on the screen for a while: they have to be read.
            constexpr float kReadable = 12, kMost = 1.8f;
            // Unchanged up to 12 metres, 1.5 times the size at 18, and 1.8 times from 21.6 on.
            size *= std::clamp(glm::length(place - list.Eye()) / kReadable, 1.0f, kMost);
        }
        Sprite sprite{place, Vec2(size), Lerp(m_Look.m_Color, m_Look.m_EndColor, t), m_Look.m_eSprite};
        sprite.m_fSeed = p.m_fSeed;
        sprite.m_bFoe = m_bFoe;
        // The seed gives each its own start and direction: 0.25 begins at 90 degrees and spins
        // backwards, 0.75 at 270 and forwards. Signs begin upright.
        sprite.m_fTurn =
            ((sprite.IsSign() ? 0 : p.m_fSeed * 360) + m_Look.m_fSpin * age * (p.m_fSeed < 0.5f ? -1.0f : 1.0f)) *
            kDegToRad;
        if (m_Look.m_fStretch > 0) {
            const Vec3 velocity = p.m_vVelocity + Vec3(0, m_Look.m_fRise * age, 0);
            sprite.m_vAxis = Normalized(velocity);
            (sprite.IsSign() ? sprite.m_vSize.y : sprite.m_vSize.x) =
                std::max(size, glm::length(velocity) * m_Look.m_fStretch);
        }
        // One lamp for the system, at its front particle. Erasing keeps the order, so when the
        // first dies the next takes over.
        if (m_Look.m_fLight > 0 && &p == &m_pParticles.front()) {
            const Color& light = m_Look.m_Color;
            list.AddLamp({place, m_Look.m_fLight, Vec3(light.r, light.g, light.b) * (1.6f * (1 - t))});
        }
        if (m_Look.m_bFlat) {
            if (Sprite* flat = list.AddOnGround(place, size, sprite.m_Color, sprite.m_eKind)) {
                flat->m_bFlat = true;
                const Vec3 away = place - list.Eye();  // upright for whoever looks
                flat->m_fTurn = m_Look.m_fSpin * age * kDegToRad - std::atan2(away.x, away.z);
                flat->m_bFoe = m_bFoe;
            }
            continue;
        }
        if (sprite.LiesOnGround()) sprite.m_vAxis = Vec3(0);
        list.AddSprite(sprite);
    }
}

void GroundRing::Describe(Fields& f) {
    f("Radius", &GroundRing::m_fRadius);
    f("Width", &GroundRing::m_fWidth);
    f("Color", &GroundRing::m_Color);
}

void GroundRing::OnEnabled() {
    Drawable::OnEnabled();
    m_fStart = Time::Now();
}

void GroundRing::Collect(DrawList& list) {
    constexpr float kOpens = 0.25f, kLift = 0.07f;
    const Vec3& middle = GetTransform().Position();
    if (!(list.See(middle, m_fRadius, false) & 1)) return;
    // Opens fast and slows to a stop: after half of the 0.25 seconds it has three quarters of its
    // radius.
    const float share = Clamp01((Time::Now() - m_fStart) / kOpens), radius = m_fRadius * share * (2 - share);
    const HeightGrid* ground = Rendering::Ground();
    const auto at = [&](float part, float distance) {
        Vec3 point = middle + Vec3(std::sin(part * 2 * kPi), 0, std::cos(part * 2 * kPi)) * distance;
        // The higher of the middle's level and the land: the ring climbs rises but stays level
        // over hollows.
        if (ground) point.y = std::max(point.y, ground->Height(point.x, point.z));
        return point + Vec3(0, kLift, 0);
    };
    // Counted from the full radius, so the number holds while the ring opens: 40 for a radius of
    // 5, 16 up to 2 metres, 56 from 7.
    const int pieces = std::clamp(static_cast<int>(m_fRadius * 8), 16, 56);
    const Color rim = m_bFoe ? Color{0.66f, 0.03f, 0.03f, m_Color.a}
                             : Color{m_Color.r * 0.32f, m_Color.g * 0.32f, m_Color.b * 0.32f, m_Color.a};
    const auto ring = [&](float inner, float outer, const Color& color) {
        const uint32_t packed = PackLight(color, 1);
        for (int i = 0; i < pieces; ++i) {
            const float from = static_cast<float>(i) / static_cast<float>(pieces),
                        to = static_cast<float>(i + 1) / static_cast<float>(pieces);
            AddBand(list, {at(from, inner), at(from, outer)}, packed, {at(to, inner), at(to, outer)}, packed);
        }
    };
    // The rim shows past the colour by 0.4 of the width on both sides.
    ring(radius - m_fWidth * 1.4f, radius + m_fWidth * 0.4f, rim);
    ring(radius - m_fWidth, radius, m_Color);
    if (!m_bFoe) return;
    const uint32_t packed = PackLight(rim, 1);
    // A tooth on every second piece, one piece wide at its foot and four ring widths long: 20
    // teeth of 0.64 metres at the default size.
    for (int i = 0; i < pieces; i += 2) {
        const float from = static_cast<float>(i) / static_cast<float>(pieces), half = 0.5f / static_cast<float>(pieces);
        list.AddRibbon({at(from - half, radius), packed}, {at(from + half, radius), packed},
                       {at(from, radius + m_fWidth * 4), packed});
    }
}

void TrailRenderer::Describe(Fields& f) {
    f("From", &TrailRenderer::m_vFrom);
    f("To", &TrailRenderer::m_vTo);
    f("Width", &TrailRenderer::m_fWidth);
    f("Time", &TrailRenderer::m_fTime);
    f("Color", &TrailRenderer::m_Color);
    f("Emits", &TrailRenderer::m_bEmits);
}

void TrailRenderer::OnEnabled() {
    Drawable::OnEnabled();
    Clear();
}

void TrailRenderer::LateUpdate() {
    if (!Window::IsOpen()) return;
    const float now = Time::Now();
    // Before the test of m_bEmits, so that a trail that has stopped still fades away.
    std::erase_if(m_pMarks, [&](const Mark& mark) { return now - mark.m_fTime > m_fTime; });
    if (!m_bEmits) return;
    const Mark mark{GetTransform().ToWorld(m_vFrom), GetTransform().ToWorld(m_vTo), now};
    // This is 2 centimetres, squared. A thing at rest adds no marks, and its trail runs out.
    if (m_pMarks.empty() || SqrLength(mark.m_vTo - m_pMarks.back().m_vTo) > 0.0004f) m_pMarks.push_back(mark);
}

void TrailRenderer::Collect(DrawList& list) {
    if (m_pMarks.size() < 2 || !(list.See(m_pMarks.back().m_vTo, 3, false) & 1)) return;
    const bool isBand = m_vFrom != m_vTo;
    const auto left = [&](size_t i) { return Clamp01(1 - (Time::Now() - m_pMarks[i].m_fTime) / m_fTime); };
    const auto edges = [&](size_t i, Vec3(&ends)[2]) {
        const Mark& mark = m_pMarks[i];
        if (isBand) {
            ends[0] = mark.m_vFrom;
            ends[1] = mark.m_vTo;
            return;
        }
        // Without two ends the band is turned to face the eye. Its direction comes from the
        // neighbouring marks, or from the mark itself where the trail ends.
        const Vec3 along = m_pMarks[std::min(i + 1, m_pMarks.size() - 1)].m_vTo - m_pMarks[i > 0 ? i - 1 : 0].m_vTo;
        const Vec3 side =
            Normalized(glm::cross(along, list.Eye() - mark.m_vTo)) * (m_fWidth * 0.5f * std::sqrt(left(i)));
        ends[0] = mark.m_vTo - side;
        ends[1] = mark.m_vTo + side;
    };
    // With a quarter of its time left, a mark has half its width but a sixteenth of its opacity,
    // so the trail pales before it narrows.
    const auto color = [&](size_t i) { return PackLight(m_Color, left(i) * left(i)); };
    for (size_t i = 0; i + 1 < m_pMarks.size(); ++i) {
        Vec3 a[2], b[2];
        edges(i, a);
        edges(i + 1, b);
        AddBand(list, a, color(i), b, color(i + 1));
    }
}

void LineRenderer::Describe(Fields& f) {
    f("Points", &LineRenderer::m_vPoints);
    f("InWorld", &LineRenderer::m_bInWorld);
    f("GivesWay", &LineRenderer::m_bGivesWay);
    f("Width", &LineRenderer::m_fWidth);
    f("Color", &LineRenderer::m_Color);
    f("EndColor", &LineRenderer::m_EndColor);
    f("ByDay", &LineRenderer::m_fByDay);
}

void LineRenderer::Collect(DrawList& list) {
    const size_t count = m_vPoints.size();
    const auto at = [&](size_t i) { return m_bInWorld ? m_vPoints[i] : GetTransform().ToWorld(m_vPoints[i]); };
    if (count < 2) return;
    // A m_fByDay of 0.2 at half daylight leaves 0.6 of the light.
    const float light = glm::mix(1.0f, m_fByDay, Sky::Daylight());
    if (light <= 0) return;
    const auto* whole = m_bGivesWay ? GetObject().GetComponent<MeshRenderer>() : nullptr;
    if (whole && whole->GaveWay()) return;
    const auto color = [&](size_t i) {
        return PackLight(Lerp(m_Color, m_EndColor, static_cast<float>(i) / static_cast<float>(count - 1)), light);
    };
    for (size_t i = 0; i + 1 < count; ++i) {
        const Vec3 from = at(i), to = at(i + 1);
        // Across both the piece and the line of sight, so that the flat band turns its full width
        // to the eye.
        const Vec3 side = Normalized(glm::cross(to - from, list.Eye() - from)) * (m_fWidth * 0.5f);
        AddBand(list, {from - side, from + side}, color(i), {to - side, to + side}, color(i + 1));
    }
}

}  // namespace brakken
