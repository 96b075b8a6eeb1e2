/*
 * Keeps the time of day, turns it into a blended scene light, and hands lamps to the draw list
 * with their strength weighed by daylight. Sky::Update advances the clock and stores the moment in
 * a file-wide variable; while the sky follows the clock, LightAt then blends fixed presets around
 * the scene's own noon light. The sky enabled last is the current one and takes up the stored
 * moment, so time carries over from one sky to the next. PointLight::Collect reads the current
 * light through Sky::Daylight.
 */
#include "engine/render/Sky.h"

#include "engine/render/DrawList.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
Ref<Sky> s_pCurrent;

// Days count from 0 to kDaysPerYear - 1, and the seconds run from midnight.
struct Moment {
    int m_iYear, m_iDay;
    double m_fSeconds;
};
std::optional<Moment> s_LastMoment;  // of the sky before

constexpr double kDay = 24 * 3600;
constexpr float kSunrise = 6, kSunset = 20;
}  // namespace

Light Light::Day() {
    return {};
}

// Fields that a preset leaves out keep the defaults of Light. The sun directions given in these
// presets are not of unit length.
Light Light::Evening() {
    Light light;
    light.m_vToSun = {0.72f, 0.40f, -0.42f};
    light.m_vSun = {2.25f, 1.44f, 0.86f};
    light.m_vSky = {0.39f, 0.37f, 0.53f};
    light.m_vGround = {0.29f, 0.20f, 0.16f};
    light.m_vHorizon = {1.0f, 0.80f, 0.56f};
    light.m_vZenith = {0.40f, 0.48f, 0.70f};
    light.m_vGlow = {1.3f, 0.73f, 0.31f};
    light.m_fFogFrom = 12;
    light.m_fFogDensity = 0.0085f;
    light.m_fExposure = 1.12f;
    return light;
}

Light Light::Dusk() {  // lamps and windows are warmer than the sky
    Light light;
    light.m_vToSun = {0.62f, 0.34f, -0.70f};
    light.m_vSun = {0.95f, 0.62f, 0.60f};
    light.m_vSky = {0.29f, 0.34f, 0.64f};
    light.m_vGround = {0.18f, 0.16f, 0.23f};
    light.m_vHorizon = {0.80f, 0.59f, 0.54f};
    light.m_vZenith = {0.13f, 0.23f, 0.46f};
    light.m_vGlow = {0.85f, 0.40f, 0.24f};
    light.m_fFogFrom = 26;
    light.m_fFogDensity = 0.005f;
    light.m_fExposure = 1.2f;
    return light;
}

Light Light::Night() {
    Light light;
    light.m_vToSun = {0.45f, 0.70f, 0.35f};  // the moon
    light.m_vSun = {0.34f, 0.44f, 0.66f};
    light.m_vSky = {0.17f, 0.22f, 0.38f};
    light.m_vGround = {0.08f, 0.09f, 0.12f};
    light.m_vHorizon = {0.36f, 0.42f, 0.56f};
    light.m_vZenith = {0.10f, 0.14f, 0.28f};
    light.m_vGlow = {0.10f, 0.12f, 0.16f};
    light.m_fFogDensity = 0.006f;
    light.m_fExposure = 1.2f;
    return light;
}

Light Light::Shelf() {
    Light light;
    light.m_vToSun = {0.52f, 0.74f, 0.62f};
    light.m_vSun = {1.37f, 1.20f, 0.97f};
    light.m_vSky = {0.41f, 0.47f, 0.59f};
    light.m_vGround = {0.30f, 0.25f, 0.20f};
    light.m_vHorizon = {0.90f, 0.86f, 0.78f};
    light.m_vZenith = {0.58f, 0.68f, 0.76f};
    light.m_vGlow = {0.25f, 0.20f, 0.10f};
    light.m_fFogDensity = 0;
    return light;
}

// Starts as a copy of `from`, so a field missing from both lists below would not blend but stay as
// it is in `from`.
Light Light::Mix(const Light& from, const Light& to, float t) {
    Light light = from;
    for (Vec3 Light::*part : {&Light::m_vToSun, &Light::m_vSun, &Light::m_vSky, &Light::m_vGround, &Light::m_vHorizon,
                              &Light::m_vZenith, &Light::m_vGlow}) {
        light.*part = Lerp(from.*part, to.*part, t);
    }
    for (float Light::*part : {&Light::m_fFogFrom, &Light::m_fFogDensity, &Light::m_fExposure}) {
        light.*part = Lerp(from.*part, to.*part, t);
    }
    return light;
}

void Light::Describe(Fields& f) {
    f("ToSun", &Light::m_vToSun);
    f("Sun", &Light::m_vSun);
    f("Sky", &Light::m_vSky);
    f("Ground", &Light::m_vGround);
    f("Horizon", &Light::m_vHorizon);
    f("Zenith", &Light::m_vZenith);
    f("Glow", &Light::m_vGlow);
    f("FogFrom", &Light::m_fFogFrom);
    f("FogDensity", &Light::m_fFogDensity);
    f("Exposure", &Light::m_fExposure);
}

void Sky::Describe(Fields& f) {
    f("Light", &Sky::m_Light);
    f("FollowsClock", &Sky::m_bFollowsClock);
    f("HoursPerMinute", &Sky::m_fHoursPerMinute);
}

Sky* Sky::Current() {
    return s_pCurrent.Get();
}
Light Sky::CurrentLight() {
    return s_pCurrent ? s_pCurrent->m_Light : Light::Day();
}

void Sky::OnEnabled() {
    s_pCurrent = this;
    if (s_LastMoment) {
        m_iYear = s_LastMoment->m_iYear;
        m_iDay = s_LastMoment->m_iDay;
        m_fSeconds = s_LastMoment->m_fSeconds;
    }
    if (m_bFollowsClock) ApplyClock();
}

void Sky::SetTime(int year, int day, int hour, int minute, int second) {
    m_iYear = year;
    m_iDay = day;
    m_fSeconds = hour * 3600 + minute * 60 + second;
    s_LastMoment = {m_iYear, m_iDay, m_fSeconds};
    if (m_bFollowsClock) ApplyClock();
}

// Moves on to the next day once the wanted hour is over: from 21:30, SkipTo(6) compares 77400 with
// 25200 and lands on tomorrow at 6:00. At 6:30 it goes back to 6:00 of the same day. Without a
// current sky the stored moment still moves, and the next sky to be enabled starts from it.
void Sky::SkipTo(int hour) {
    if (!s_LastMoment) return;
    Moment& moment = *s_LastMoment;
    if (moment.m_fSeconds >= (hour + 1) * 3600 && ++moment.m_iDay >= kDaysPerYear) {
        moment.m_iDay = 0;
        ++moment.m_iYear;
    }
    moment.m_fSeconds = hour * 3600;
    if (Sky* sky = Current()) sky->SetTime(moment.m_iYear, moment.m_iDay, hour, 0, 0);
}

bool Sky::IsNight() const {
    return Hour() < static_cast<int>(kSunrise) || Hour() >= static_cast<int>(kSunset);
}

void Sky::Update() {
    if (m_fHoursPerMinute == 0) return;
    // Real seconds times hours per minute times 60 gives game seconds: at a rate of 1, a real
    // minute adds 60 * 1 * 60 = 3600, one hour.
    m_fSeconds += static_cast<double>(Time::Delta() * m_fHoursPerMinute) * 60;
    if (m_fSeconds >= kDay) {
        m_fSeconds -= kDay;
        if (++m_iDay >= kDaysPerYear) {
            m_iDay = 0;
            ++m_iYear;
        }
    }
    s_LastMoment = {m_iYear, m_iDay, m_fSeconds};
    if (m_bFollowsClock) ApplyClock();
}

void Sky::ApplyClock() {
    m_Light = LightAt(static_cast<float>(m_fSeconds / 3600));
}

void Sky::Freeze(float hour) {
    m_bFollowsClock = false;
    m_Light = LightAt(hour);
}

// The first call keeps m_Light as the noon light, before its caller overwrites m_Light with the
// result. Later calls blend from that copy; otherwise each result would become the next noon.
Light Sky::LightAt(float hour) {
    // Hours at which each light is at its purest; between them they melt into each other.
    if (!m_Noon) m_Noon = m_Light;
    const Light &day = *m_Noon, night = Light::Night();
    Light evening = Light::Evening(), dusk = Light::Dusk();
    const float dim = std::min(1.0f, day.m_vSun.g / Light::Day().m_vSun.g);  // under clouds it never gets brighter
    for (Light* late : {&evening, &dusk}) {
        constexpr float kMist = 1.3f;  // and one sees nearly as far
        late->m_vSun *= dim;
        late->m_fFogFrom = day.m_fFogFrom;
        late->m_fFogDensity = std::min(late->m_fFogDensity, day.m_fFogDensity * kMist);
    }
    // Copied after the loop, so that both inherit the dimming and the fog limits; the mirrored x
    // puts the sun on the other side.
    Light morning = evening, dawn = dusk;
    morning.m_vToSun.x = -morning.m_vToSun.x;
    dawn.m_vToSun.x = -dawn.m_vToSun.x;
    const struct {
        float m_fHour;
        const Light& m_Light;
    } keys[] = {{0, night}, {4, night},       {5.5f, dawn}, {7, morning},   {9, day},
                {16, day},  {18.5f, evening}, {20, dusk},   {21.5f, night}, {24, night}};
    // Finds the first key later than `hour`, stopping at the last one so that 24 stays in range.
    // For 17 that is evening at 18.5, after day at 16, with a share of 1 / 2.5 = 0.4.
    size_t next = 1;
    while (next + 1 < std::size(keys) && keys[next].m_fHour <= hour) ++next;
    const auto &from = keys[next - 1], &to = keys[next];
    const float share = (hour - from.m_fHour) / (to.m_fHour - from.m_fHour);
    Light light = Light::Mix(from.m_Light, to.m_Light, share);
    // The keys refer to the one `night` object, so addresses tell whether just one end is night.
    // The direction jumps at the middle instead of sweeping across, and the sun's colour is 0
    // there, which hides the jump: at 20.75 the share is 0.5 and the factor |2 * 0.5 - 1| = 0.
    if ((&from.m_Light == &night) != (&to.m_Light == &night)) {  // the sun has set before the moon throws shadows
        light.m_vToSun = (share < 0.5f ? from : to).m_Light.m_vToSun;
        light.m_vSun *= std::abs(2 * share - 1);
        light.m_vGlow *= std::abs(2 * share - 1);
    }
    return light;
}

// Judged by the sun's green, not by the hour, so a dim noon light counts as dark too. The dusk
// preset with 0.62 gives 0, the evening preset with 1.44 gives 1.
float Sky::Daylight() {
    constexpr float kDim = 0.9f, kBright = 1.4f;
    return glm::smoothstep(kDim, kBright, CurrentLight().m_vSun.g);
}

void PointLight::Describe(Fields& f) {
    f("Color", &PointLight::m_Color);
    f("Intensity", &PointLight::m_fIntensity);
    f("Range", &PointLight::m_fRange);
    f("ByDay", &PointLight::m_fByDay);
    f("CastsShadows", &PointLight::m_bCastsShadows);
    f("Layers", &PointLight::m_Layers);
}

void PointLight::Collect(DrawList& list) {
    const Vec3& position = GetTransform().Position();
    if (!(list.See(position, m_fRange, false) & 1)) return;
    // m_fByDay is the part of the intensity left in full daylight: with 0.2 and a daylight of 0.5
    // the factor is 0.6. Lamps that come out at 0 or below are not added.
    const float intensity = m_fIntensity * glm::mix(1.0f, m_fByDay, Sky::Daylight());
    if (intensity > 0) list.AddLamp({position, m_fRange, Vec3(m_Color.r, m_Color.g, m_Color.b) * intensity});
}

}  // namespace brakken
