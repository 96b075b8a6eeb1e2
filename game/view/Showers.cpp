/*
 * Makes it rain by the calendar: the day alone decides whether, when and how long. Update asks At
 * for the weather of the sky's present hour, passes the clouds to the sky, keeps the strength of
 * the rain and plays its sound. Collect then draws drops and splashes by that strength. Neither
 * kind is stored; their places are worked out anew in each frame from fixed seeds and the time.
 */
#include "game/view/Showers.h"

#include "engine/physics/Surface.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Noise.h"
#include "engine/render/Rendering.h"
#include "engine/render/Sky.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "game/look/Landscape.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
constexpr Vec3 kBox{15, 10, 15};  // metres around a point before the camera, in which all drops move round
constexpr Color kDrop{0.86f, 0.92f, 1.0f, 0.55f};
}  // namespace

Showers::Weather Showers::At(int day, float hour) {
    constexpr int kFirstDay = 542 * Sky::kDaysPerYear + 1, kDryDays = 2;  // nobody sets out in the rain
    constexpr float kChance = 0.27f, kDrawUp = 0.8f, kBegin = 0.35f;
    if (day < kFirstDay + kDryDays) return {};
    // Seeded by the day, so each call for a day finds the same shower. The order of the draws
    // matters too: chance, beginning, length.
    Dice dice(static_cast<uint32_t>(day) * 2654435761u + 11);
    if (dice.Unit() > kChance) return {};
    const float from = dice.Range(9, 14), to = from + dice.Range(2, 4);
    const auto during = [&](float before) {
        // Rises before the shower and falls after it. For one from 10 to 13, clouds draw up from
        // 9.2 and are gone at 13.8, while rain lasts from 9.65 to 13.35.
        return glm::smoothstep(from - before, from, hour) * (1 - glm::smoothstep(to, to + before, hour));
    };
    return {during(kDrawUp), during(kBegin)};
}

void Showers::OnFirstFrame() {
    const auto lands = World::FindAll<Landscape>();
    if (!lands.empty()) m_pLand = lands.front();
    m_pSource = GetObject().AddComponent<AudioSource>();
    m_pSource->m_fSpatialBlend = 0;
}

bool Showers::IsWet() const {
    const Camera* camera = Camera::Main();
    if (!m_pLand || !camera) return false;
    const Vec3& place = camera->GetTransform().Position();
    const EClimate climate = m_pLand->ClimateAt(place.x, place.z);
    return climate == EClimate::Meadow || climate == EClimate::Autumn;
}

void Showers::Update() {
    constexpr float kOverlap = 1.5f, kVolume = 0.5f;
    Sky* sky = Sky::Current();
    // Cleared before any return, so that Collect doesn't go on drawing the rain of an earlier
    // frame.
    m_fRain = 0;
    if (!sky || !sky->m_bFollowsClock) return;  // a battle's light stands still
    const float hour = static_cast<float>(sky->Hour()) + static_cast<float>(sky->Minute()) / 60 +
                       static_cast<float>(sky->Second()) / 3600;
    const Weather weather = IsWet() ? At(sky->m_iYear * Sky::kDaysPerYear + sky->m_iDay, hour) : Weather();
    // Written on dry days and in dry lands too, or old clouds would stay.
    sky->m_fClouds = weather.m_fClouds;
    m_fRain = weather.m_fRain;
    if (m_fRain <= 0 || Time::Now() < m_fNextSound) return;
    // Each clip starts 1.5 seconds after the last, and the time picks the next in the list: at 3
    // seconds it is number 2, if there are that many.
    m_fNextSound = Time::Now() + kOverlap;
    static const auto clips = FindAudioClips("Sound/Rain");
    if (clips.empty()) return;
    const size_t which = static_cast<size_t>(Time::Now() / kOverlap) % clips.size();
    m_pSource->PlayOneShot(clips[which], kVolume * m_fRain);
}

void Showers::Collect(DrawList& list) {
    const Camera* camera = Camera::Main();
    if (m_fRain <= 0 || !camera || list.m_fPixelsPerMetre > 0) return;
    const Vec3 middle = camera->GetTransform().Position() + camera->GetTransform().Forward() * (kBox.x * 0.45f);
    // Half as many without post effects: at full rain 280 drops instead of 560.
    const float share = m_fRain * (Rendering::Quality().m_bPostEffects ? 1.0f : 0.5f);
    DrawDrops(list, middle, static_cast<int>(560 * share));
    DrawSplashes(list, middle, static_cast<int>(110 * share));
}

void Showers::DrawDrops(DrawList& list, const Vec3& middle, int count) const {
    constexpr Vec3 kFall{0.9f, -12, 0.5f};
    const float time = std::fmod(Time::Now(), 3600.0f);
    const float light = std::clamp(Sky::CurrentLight().m_vSun.g, 0.4f, 1.0f);
    // The same seed in each frame gives a drop the same start and speed again, so only time moves
    // it. Each drop must take the same number of draws, or those after it would jump about.
    Dice dice(29);
    for (int i = 0; i < count; ++i) {
        const Vec3 start = Vec3(dice.Unit(), dice.Unit(), dice.Unit()) * kBox;
        const Vec3 flown = start + kFall * (time * dice.Range(0.9f, 1.1f));
        // Wraps the drop into the box around the middle, so it stays put in the world while the
        // camera moves. Along x, 2 metres behind the middle becomes 13 in a box of 15, and so 5.5
        // ahead of it.
        const Vec3 place = middle + glm::mod(flown - middle, kBox) - kBox * 0.5f;
        // Drops within 1.2 metres of the eye are invisible, or they would streak across the whole
        // view.
        const float seen = glm::smoothstep(1.2f, 3.0f, glm::length(place - list.Eye()));
        Sprite drop{
            place, {0.34f, 0.013f}, {kDrop.r * light, kDrop.g * light, kDrop.b * light, kDrop.a * seen}, ESprite::Line};
        drop.m_vAxis = Normalized(kFall);
        list.AddSprite(drop);
    }
}

// Each ring spreads for a moment, and then another one elsewhere.
void Showers::DrawSplashes(DrawList& list, const Vec3& middle, int count) const {
    constexpr float kLife = 0.35f, kSize = 0.2f;
    const HeightGrid* ground = Rendering::Ground();
    if (!ground) return;
    const float time = std::fmod(Time::Now(), 3600.0f) / kLife;
    for (int i = 0; i < count; ++i) {
        // The whole part numbers the ring and the rest is its age; 0.37 sets neighbours apart. At
        // time 10, splash 1 has 10.37: ring 10, at 0.37 of its life.
        const float turn = time + static_cast<float>(i) * 0.37f, age = turn - std::floor(turn);
        // The whole part stays the same for one life, so the ring keeps its place until the next
        // begins.
        Dice dice(static_cast<uint32_t>(turn) * 977 + static_cast<uint32_t>(i) * 131 + 5);
        const Vec3 start = Vec3(dice.Unit(), 0, dice.Unit()) * kBox;
        Vec3 place = middle + glm::mod(start - middle, kBox) - kBox * 0.5f;
        place.y = ground->Height(place.x, place.z);
        // Here the ground lies under water, where a ring on it would be out of place.
        if (place.y < Landscape::WaterLevel()) continue;
        list.AddOnGround(place, kSize * (0.25f + age), {kDrop.r, kDrop.g, kDrop.b, 0.9f * (1 - age)}, ESprite::Ring);
    }
}

}  // namespace brakken
