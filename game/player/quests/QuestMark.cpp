/*
 * Works out where on the picture the quest mark belongs and moves it there smoothly. Show tests
 * whether ground hides the target, aims at the target or at the next bend of a path to it, and
 * turns that point into a place between the margins. The path and the last place are kept between
 * calls, so Show has to run in each frame while the mark is seen.
 */
#include "game/player/quests/QuestMark.h"

#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"
#include "engine/text/Format.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/player/ui/InGamePanel.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr Vec3 kAimHeight{0, 1.7f, 0};
constexpr float kArrived = 3;                      // metres
constexpr float kGlide = 5;                        // share of the way, a second
constexpr int kPathPeriod = 16, kTextPeriod = 22;  // frames
constexpr Vec2 kLeast{0.03f, 0.07f}, kMost{0.97f, 0.96f};

// Behind the camera everything is mirrored: the mark goes to the edge at which one turns round.
float TurnedRound(float mirrored) {
    // A point behind at (-0.2, 0.4) becomes (1, 0), which the margins turn into (0.97, 0.07).
    return mirrored < 0 ? 1.0f : 0.0f;
}

}  // namespace

// The player, the HUD and the main camera must exist; none is tested here.
void QuestMark::Show(const Transform& target) {
    const Role& player = *Player();
    InGamePanel& hud = *InGamePanel::Instance();
    const Vec3 place = target.LocalPosition(), eye = place + kAimHeight;
    const bool isHidden = static_cast<bool>(
        Physics::Linecast(eye, player.OffsetHeadPos(), StaticInfo::GroundLayerMask, ETriggers::Ignore));
    // Between two searches the stored path is used again.
    if (isHidden && FrameTime::m_iTimeframeCount % kPathPeriod == 0) {
        Navigation::FindPath(player.LocalPosCache(), place, m_pNavMeshPath);
    }
    const auto& corners = m_pNavMeshPath.m_vCorners;
    // The first corner is the start, so a path needs a second one to lead anywhere. Without it the
    // mark aims straight at the target.
    const bool followsPath = isHidden && corners.size() > 1;
    const Vec3 aim = followsPath ? corners[1] + kAimHeight : eye;

    if (FrameTime::m_iTimeframeCount % kTextPeriod == 0) {
        const float distance =
            followsPath ? m_pNavMeshPath.Length() : glm::distance(player.LocalPosCache(), place) - kArrived;
        // In plain sight 10.6 metres read as 7m, and anything under three as 0m.
        hud.m_pQuestMarkText->SetText(Format("{0}m", std::max(0, static_cast<int>(distance))));
    }

    Vec3 seen = CameraManager::Instance()->m_pMainCamera->WorldToViewport(aim);
    if (seen.z <= 0) seen = {TurnedRound(seen.x), TurnedRound(seen.y), 0};
    const Vec2 wanted = glm::clamp(Vec2(seen), kLeast, kMost);
    // At 0.02 seconds a frame the mark covers a tenth of what is left. The upper limit keeps a
    // long frame from carrying it past the goal.
    m_vPlace += (wanted - m_vPlace) * std::clamp(FrameTime::m_fDeltaTime * kGlide, 0.0f, 1.0f);
    hud.m_pQuestMarkRectTransform->SetAnchors({m_vPlace, m_vPlace});
}

}  // namespace brakken
