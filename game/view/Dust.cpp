/*
 * Raises puffs of dust behind characters who run or ride near the camera, and draws them while
 * they last. Update rolls dice for each runner and lets Raise write a puff into a ring of fixed
 * size; Collect works out the size, height and opacity of each from its age alone. Nothing is
 * removed: old puffs are passed over until they are overwritten.
 */
#include "game/view/Dust.h"

#include "engine/render/DrawList.h"
#include "engine/render/Rendering.h"
#include "engine/render/Window.h"
#include "engine/scene/World.h"
#include "game/characters/Character.h"
#include "game/core/FrameTime.h"
#include "game/look/Landscape.h"
#include "game/match/Match.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
constexpr float kSeconds = 1.3f;
constexpr Color kSnow = Hex(0xE4EAF0);
}  // namespace

void Dust::OnFirstFrame() {
    const auto lands = World::FindAll<Landscape>();
    if (!lands.empty()) m_pLand = lands.front();
}

void Dust::Update() {
    constexpr float kFarthestSqr = 45 * 45, kRun = 1.5f, kGallop = 3.5f, kByFoot = 1.5f, kByHoof = 9;  // puffs a second
    const Match* match = Match::Instance();
    if (!match || !Window::IsOpen()) return;
    for (const auto& team : match->m_pAllCharacterDict) {
        for (Character* runner : team) {
            if (!runner->m_bIsVisable || runner->m_fCameraSqrDistance > kFarthestSqr) continue;
            const Character* feet = runner->GetDrivableOrSelf();
            const bool isMount = feet && feet != runner;
            if (!feet || feet->m_pCurrentData.m_fSpeed < (isMount ? kGallop : kRun)) continue;
            // The rate times the length of the frame is the chance of a puff: at 60 frames a
            // second a horse has 9 / 60 = 0.15. This keeps the amount much the same at different
            // frame rates.
            if (m_Dice.Unit() < (isMount ? kByHoof : kByFoot) * FrameTime::m_fDeltaTime) {
                Raise(feet->LocalPosCache(), isMount ? 0.55f : 0.28f);
            }
        }
    }
}

void Dust::Raise(const Vec3& foot, float size) {
    const Vec3 aside(m_Dice.Range(-0.4f, 0.4f), 0.1f, m_Dice.Range(-0.4f, 0.4f));
    // Once all 96 places are used, the oldest puff gives way: the 97th goes to place 0.
    m_pPuffs[m_iNext++ % m_pPuffs.size()] = {foot + aside, FrameTime::m_fTime, size * m_Dice.Range(0.8f, 1.3f)};
}

void Dust::Collect(DrawList& list) {
    constexpr float kGrowth = 2.6f, kRise = 0.5f, kThick = 0.4f, kLight = 0.45f;
    // Judged where the eye is and not for each puff, so all have one colour in a frame.
    const bool isSnow = m_pLand && m_pLand->ClimateAt(list.Eye().x, list.Eye().z) == EClimate::Winter;
    const Color& earth = isSnow ? kSnow : Rendering::Earth();
    // Moves a colour 0.45 of the way to white: 0.2 becomes 0.56.
    const auto paler = [](float part) { return part + (1 - part) * kLight; };
    for (const Puff& puff : m_pPuffs) {
        const float age = (FrameTime::m_fTime - puff.m_fBorn) / kSeconds;
        // Places never filled were born so long ago that they end here as well.
        if (age < 0 || age >= 1) continue;
        const float size = puff.m_fSize * (1 + kGrowth * std::sqrt(age));
        const Vec3 place = puff.m_vPlace + Vec3(0, size * 0.5f + kRise * age, 0);
        if (!(list.See(place, size, false) & 1)) continue;
        const float clear = glm::smoothstep(2.0f, 7.0f, glm::length(place - list.Eye()));  // nobody fights in a fog
        // Fades in over the first eighth of its life and out over the whole: at half its age, far
        // enough from the eye, it is 0.4 * 0.5 = 0.2.
        const float thick = kThick * (1 - age) * std::min(age * 8, 1.0f) * clear;
        Sprite sprite{place, Vec2(size), {paler(earth.r), paler(earth.g), paler(earth.b), thick}, ESprite::Puff};
        // Taken from the puff's fixed size, so the seed stays the same from frame to frame.
        sprite.m_fSeed = puff.m_fSize * 7;
        list.AddSprite(sprite);
    }
}

}  // namespace brakken
