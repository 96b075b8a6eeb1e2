/*
 * Fills the air before the camera with sprites that suit the climate there. Nothing is kept from
 * frame to frame: a fixed seed gives each sprite the same start, pace and turn again, and the time
 * alone tells how far it has flown.
 */
#include "game/base/view/Drift.h"

#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Noise.h"
#include "engine/render/Rendering.h"
#include "engine/render/Sky.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "game/base/look/land/Landscape.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
// Fall is in metres a second, sway in metres to either side. The climate's number picks the row,
// so the rows must keep the order of EClimate; a count of 0 leaves the air empty.
struct AirRow {
    int m_iCount;
    ESprite m_eSprite;
    float m_fSize, m_fFall, m_fSway;
    Color m_Colors[3];
};
// By climate.
constexpr AirRow kAir[] = {
    {12, ESprite::Puff, 0.05f, 0.06f, 0.7f, {Hex(0xFFFFFF), Hex(0xFFF6DC), Hex(0xFFFFFF)}},
    {60, ESprite::Shard, 0.1f, 0.55f, 0.5f, {Hex(0xC9742C), Hex(0xB5482A), Hex(0xD9A23A)}},
    {250, ESprite::Puff, 0.085f, 0.85f, 0.3f, {Hex(0xFFFFFF), Hex(0xF2F6FA), Hex(0xFFFFFF)}},
    {0, ESprite::Puff, 0, 0, 0, {}},
    {10, ESprite::Puff, 0.05f, 0.06f, 0.7f, {Hex(0xFFF2CC), Hex(0xFFF6DC), Hex(0xFFFFFF)}},
};
constexpr Vec3 kBox{16, 9, 16};  // metres around a point before the camera, in which all of it moves round
constexpr Vec3 kWind{0.45f, 0, 0.2f};
}  // namespace

void Drift::Collect(DrawList& list) {
    const Camera* camera = Camera::Main();
    const Land* land = Landscape::Current();
    if (!land || !camera || list.m_fPixelsPerMetre > 0) return;
    // 7.2 metres ahead, less than half the box, so that the camera itself is still inside.
    const Vec3 middle = camera->GetTransform().Position() + camera->GetTransform().Forward() * (kBox.x * 0.45f);
    const AirRow& air = kAir[static_cast<size_t>(land->ClimateAt(middle.x, middle.z))];
    const float time = std::fmod(Time::Now(), 3600.0f);
    const bool isLit = air.m_eSprite == ESprite::Puff;  // by the sky, as the land is
    const float light = isLit ? 1 : std::clamp(Sky::CurrentLight().m_vSun.g, 0.35f, 1.0f);
    const int count = Rendering::Quality().m_bPostEffects ? air.m_iCount : air.m_iCount / 2;
    // Every sprite must take its rolls in the same order each frame, or all of them would jump.
    Dice dice(17);
    for (int i = 0; i < count; ++i) {
        const Vec3 start = Vec3(dice.Unit(), dice.Unit(), dice.Unit()) * kBox;
        const float pace = dice.Range(0.8f, 1.25f), size = air.m_fSize * dice.Range(0.7f, 1.2f),
                    turn = dice.Range(0, 6.28f);
        const float sway = std::sin(time * pace * 1.3f + turn) * air.m_fSway;
        const Vec3 flown = start + kWind * (time * pace) - Vec3(0, air.m_fFall * time * pace, 0);
        // The remainder is never negative, so a sprite that leaves on one side comes in on the
        // other. In x, with the middle at 100 and flown at 5, -95 becomes 1 and the place 93. It
        // doesn't move along with the camera.
        const Vec3 place = middle + glm::mod(flown - middle, kBox) - kBox * 0.5f + Vec3(sway, 0, sway * 0.6f);
        const Vec3 edge = 1.0f - glm::abs(place - middle) / (kBox * 0.5f);  // nothing appears all at once
        // Full from a fifth of the way in from the box's sides, 1.6 metres in x, and gone within
        // 2.5 metres of the eye.
        const float seen = Clamp01(std::min({edge.x, edge.y, edge.z}) * 5) *
                           glm::smoothstep(2.5f, 6.0f, glm::length(place - list.Eye()));
        if (seen <= 0) continue;
        const Color& color = air.m_Colors[i % 3];
        Sprite sprite{
            place, Vec2(size), {color.r * light, color.g * light, color.b * light, 0.9f * seen}, air.m_eSprite};
        sprite.m_fTurn = turn + time * pace * 1.6f;
        sprite.m_fSeed = turn;
        list.AddSprite(sprite);
    }
}

}  // namespace brakken
