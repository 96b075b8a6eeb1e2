/*
 * Raises puffs of dust and smoke near the camera and draws them as sprites that swell, climb and
 * fade. Update rolls dice for each kind of source, by war on the large map and by feet and fires
 * elsewhere, and Raise writes each puff into a ring of fixed size. Collect changes no puff: it
 * works out size, height and opacity from the age alone, so nothing has to be moved or removed.
 */
#include "game/world/rounds/Dust.h"

#include "engine/render/DrawList.h"
#include "engine/render/Rendering.h"
#include "engine/render/Window.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/base/look/land/Landscape.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/characters/Flat.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/building/BuildGrid.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
constexpr Color kSnow = Hex(0xE4EAF0), kSoot = Hex(0x57504C);
}  // namespace

constexpr Dust::Kind Dust::kDust{1.3f, 0.5f, 0.4f, 2.6f}, Dust::kSmoke{6, 7, 0.7f, 2.4f},
    Dust::kThinSmoke{3.5f, 3, 0.4f, 2.6f};

void Dust::Update() {
    if (!Match::Instance() || !Window::IsOpen()) return;
    if (IsOnLargeMap()) return RaiseByWar(FrameTime::m_fDeltaTime);
    RaiseByFeet(FrameTime::m_fDeltaTime);
    RaiseByFires(FrameTime::m_fDeltaTime);
}

void Dust::RaiseByFeet(float seconds) {
    constexpr float kFarthestSqr = 45 * 45, kRun = 1.5f, kGallop = 3.5f, kByFoot = 1.5f, kByHoof = 9;  // puffs a second
    constexpr float kStands = 0.1f;  // before a wall, however fast it is to run
    for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
        for (Character* runner : team) {
            if (!runner->m_bIsVisable || runner->m_fCameraSqrDistance > kFarthestSqr) continue;
            // For a rider the mount's speed and place count, not his own.
            const Character* feet = runner->GetDrivableOrSelf();
            const bool isMount = feet && feet != runner;
            if (!isMount && !GameManager::Instance->m_bCombat) continue;  // in a street nobody raises any
            if (!feet) continue;
            // Whoever stands is ready to run: his speed alone tells nothing.
            const float speed = std::min(feet->m_pCurrentData.m_fSpeed, glm::length(Flat(feet->m_vMoveVelocity)));
            if (speed < (isMount ? kGallop : kRun) || (isMount && feet->m_fMovementZ < kStands)) continue;
            // A chance for each frame keeps the average rate whatever the frame rate: a gallop at
            // 60 frames a second has 9/60 = 0.15.
            if (m_Dice.Unit() < (isMount ? kByHoof : kByFoot) * seconds) {
                Raise(feet->LocalPosCache(), isMount ? 0.55f : 0.28f, kDust);
            }
        }
    }
}

void Dust::RaiseByFires(float seconds) {
    constexpr float kFarthest = 40, kEach = 4;  // puffs a second
    // One roll serves all fires, so those within reach puff in the same frame, about 4 times a
    // second.
    if (All<Build>().empty() || m_Dice.Unit() > kEach * seconds) return;
    BuildGrid::Visit(CameraManager::Instance()->PosCache(), kFarthest, [this](const Build& build) {
        if (build.Burns()) Raise(build.Foot() + Vec3(0, 2 * build.m_vMiddle.y, 0), 0.2f, kThinSmoke);
    });
}

void Dust::RaiseByWar(float seconds) {
    constexpr float kFarthestSqr = 110 * 110, kByArmy = 5, kByTown = 3;  // puffs a second
    const Match& match = *Match::Instance();
    for (const auto& team : match.m_pAllCharacterDict) {
        for (const Character* leader : team) {
            const bool fights = leader->m_pCombatActionClock && leader->m_pCombatActionClock->RemainingCount() > 0;
            if (!fights || leader->m_fCameraSqrDistance > kFarthestSqr) continue;
            if (m_Dice.Unit() < kByArmy * seconds) Raise(leader->LocalPosCache(), 0.5f, kDust);
        }
    }
    const Vec3 eye = CameraManager::Instance()->PosCache();
    for (const auto& team : match.m_pAllTownDict) {
        for (const Town* town : team) {
            if (town->m_eStatetInfo != ETownStateInfo::Combat) continue;
            const Vec3 roofs = town->QuietPosCache() + town->m_vSign * Vec3(2, 0.35f, 2);
            const Vec3 way = roofs - eye;
            // The distance is tested first, so a far town uses up no roll.
            if (glm::dot(way, way) > kFarthestSqr || m_Dice.Unit() > kByTown * seconds) continue;
            Raise(roofs, 0.6f, kSmoke);
        }
    }
}

void Dust::Raise(const Vec3& place, float size, const Kind& kind) {
    // Kinds are told apart by address, here and in Collect, so pass the static ones: a copy would
    // count as another kind.
    const float wide = &kind == &kThinSmoke ? 0.08f : 0.4f;
    const Vec3 aside(m_Dice.Range(-wide, wide), 0.1f, m_Dice.Range(-wide, wide));
    // The 129th puff overwrites the first, even if that one still shows; nothing is allocated.
    m_pPuffs[m_iNext++ % m_pPuffs.size()] = {place + aside, FrameTime::m_fTime, size * m_Dice.Range(0.8f, 1.3f), &kind};
}

void Dust::Collect(DrawList& list) {
    constexpr float kLight = 0.45f;
    const Land* land = Landscape::Current();
    // The ground under the eye decides for the whole picture, not that under each puff.
    const bool isSnow = land && land->ClimateAt(list.Eye().x, list.Eye().z) == EClimate::Winter;
    const Color& earth = isSnow ? kSnow : Rendering::Earth();
    const auto paler = [](float part) { return part + (1 - part) * kLight; };
    const Color dust(paler(earth.r), paler(earth.g), paler(earth.b));
    for (const Puff& puff : m_pPuffs) {
        // A slot that was never filled has no kind.
        if (!puff.m_pKind) continue;
        const Kind& kind = *puff.m_pKind;
        const float age = (FrameTime::m_fTime - puff.m_fBorn) / kind.m_fSeconds;
        if (age < 0 || age >= 1) continue;
        // The root makes it swell fast at first: at a quarter of its life half the growth is done,
        // so dust is 2.3 times its first size.
        const float size = puff.m_fSize * (1 + kind.m_fGrowth * std::sqrt(age));
        const Vec3 place = puff.m_vPlace + Vec3(0, size * 0.5f + kind.m_fRise * age, 0);
        if (!(list.See(place, size, false) & 1)) continue;
        const float clear = glm::smoothstep(2.0f, 7.0f, glm::length(place - list.Eye()));  // nobody fights in a fog
        Color color = &kind == &kDust ? dust : kSoot;
        // It fades in over the first eighth of its life and thins out evenly until the end, so it
        // neither pops up nor vanishes at once.
        color.a = kind.m_fThick * (1 - age) * std::min(age * 8, 1.0f) * clear;
        Sprite sprite{place, Vec2(size), color, ESprite::Puff};
        // Taken from the size at birth, the seed stays the same through a puff's life but differs
        // between puffs.
        sprite.m_fSeed = puff.m_fSize * 7;
        list.AddSprite(sprite);
    }
}

}  // namespace brakken
