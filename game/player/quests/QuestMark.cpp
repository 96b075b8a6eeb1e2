#include "game/player/quests/QuestMark.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"
#include "engine/scene/Transform.h"
#include "engine/text/Format.h"
#include "engine/ui/Brush.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/Touch.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/WhichScene.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/player/ui/InGamePanel.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr Vec3 kAimHeight{0, 1.7f, 0};
constexpr float kArrived = 3;  // metres
constexpr float kAhead = 6;
constexpr float kGlide = 5;                        // share of the way, a second
constexpr int kPathPeriod = 16, kTextPeriod = 22;  // frames
constexpr Vec2 kLeast{0.03f, 0.07f}, kMost{0.97f, 0.96f};

// Behind the camera everything is mirrored: the mark goes to the edge at which one turns round.
float TurnedRound(float mirrored) {
    return mirrored < 0 ? 1.0f : 0.0f;
}

// Over what the quest says, or the date, neither can be read.
Vec2 BelowTexts(Vec2 place) {
    constexpr float kAround = 20, kBelow = 60;  // its distance stands above it
    const InGamePanel& hud = *InGamePanel::Instance();
    for (const Ref<Text>& text : {hud.m_pQuestText, hud.m_pPeriodText}) {
        if (!text || !text->IsInEffect()) continue;
        const Rectangle& rectangle = text->GetRectangle();
        const Vec2 corner = Vec2(rectangle.GetTransform().Position()) - rectangle.Pivot() * rectangle.Size();
        const Area covered{corner - Vec2(kAround, kBelow), corner + rectangle.Size() + kAround};
        const Vec2 screen = Canvas::ScreenSize();
        if (covered.Contains((place - 0.5f) * screen)) place.y = 0.5f + (corner.y - kBelow) / screen.y;
    }
    return place;
}

// Whoever stands before him reads whom he may talk to.
Vec2 AboveOffer(Vec2 place) {
    constexpr float kAround = 16, kBelow = 64, kAbove = 26;  // its distance stands above it
    const Ref<SmartButton>& offer = InGamePanel::Instance()->m_pButtonK;
    if (!offer || !offer->GetObject().IsActive()) return place;
    const Rectangle& rectangle = Rectangle::Of(offer->GetObject());
    const Vec2 corner = Vec2(rectangle.GetTransform().Position()) - rectangle.Pivot() * rectangle.Size();
    const Area covered{corner - Vec2(kAround, kBelow), corner + rectangle.Size() + kAround};
    const Vec2 screen = Canvas::ScreenSize();
    if (covered.Contains((place - 0.5f) * screen)) place.y = 0.5f + (corner.y + rectangle.Size().y + kAbove) / screen.y;
    return place;
}

// Whoever aims at the foe that it leads to has to see him.
Vec2 AboveCrosshair(const Vec2& place) {
    constexpr Vec2 kAround{46, 62};
    const InGamePanel& hud = *InGamePanel::Instance();
    const Vec2 away = glm::abs((place - 0.5f) * Canvas::ScreenSize());
    if (!hud.HasCrosshair() || away.x > kAround.x || away.y > kAround.y) return place;
    return {place.x, 0.5f + kAround.y / Canvas::ScreenSize().y};
}

}  // namespace

void QuestMark::Show(const Transform& target) {
    const Role& player = *Player();
    InGamePanel& hud = *InGamePanel::Instance();
    const Vec3 place = target.LocalPosition(), eye = place + kAimHeight;
    const bool isHidden = static_cast<bool>(
        Physics::Linecast(eye, player.OffsetHeadPos(), StaticInfo::GroundLayerMask, ETriggers::Ignore));
    if (isHidden && FrameTime::m_iTimeframeCount % kPathPeriod == 0) {
        Navigation::FindPath(player.LocalPosCache(), place, m_pNavMeshPath);
    }
    const auto& corners = m_pNavMeshPath.m_vCorners;
    const bool followsPath = isHidden && corners.size() > 1;
    // Seen from above, a bend close by would lie on the player himself.
    const float least = IsOnLargeMap() ? kAhead : 0;
    size_t next = 1;
    while (next + 1 < corners.size() && glm::distance(corners[next], player.LocalPosCache()) < least) ++next;
    const Vec3 aim = followsPath ? corners[next] + kAimHeight : eye;

    if (FrameTime::m_iTimeframeCount % kTextPeriod == 0) {
        const float distance =
            followsPath ? m_pNavMeshPath.Length() : glm::distance(player.LocalPosCache(), place) - kArrived;
        if (distance > 0) hud.m_pQuestMarkText->SetText(Format("{0}m", static_cast<int>(distance)));
    }

    Vec3 seen = CameraManager::Instance()->m_pMainCamera->WorldToViewport(aim);
    if (seen.z <= 0) seen = {TurnedRound(seen.x), TurnedRound(seen.y), 0};
    Vec2 wanted = glm::clamp(Vec2(seen), kLeast, kMost);
    constexpr float kButtons = 0.82f;  // higher up there are some
    if (wanted != Vec2(seen) || wanted.y > kButtons) {
        constexpr float kMoved = 0.02f;
        if (glm::distance(wanted, m_vEdge) > kMoved) {
            m_vEdge = wanted;
            m_vClear = ClearOfButtons(wanted);
        }
        wanted = m_vClear;
    }
    wanted = AboveOffer(AboveCrosshair(BelowTexts(wanted)));
    m_vPlace += (wanted - m_vPlace) * std::clamp(FrameTime::m_fDeltaTime * kGlide, 0.0f, 1.0f);
    hud.m_pQuestMarkRectTransform->SetAnchors({m_vPlace, m_vPlace});
}

// The nearest place, along the edge or away from it, where it covers no button and its distance can be read.
Vec2 QuestMark::ClearOfButtons(const Vec2& edge) const {
    constexpr float kStep = 0.04f;
    constexpr int kSteps = 12;
    constexpr Vec2 kHalf{26, 40};  // with its distance above it
    const auto isClear = [&](const Vec2& place) {
        const Vec2 middle = (place - 0.5f) * Canvas::ScreenSize();
        if (middle.y + kHalf.y > Canvas::ScreenSize().y / 2) return false;
        constexpr float kName = 1.75f;  // some buttons have their name below them
        for (const Vec2& corner : {Vec2(-1, -0.5f), Vec2(1, -0.5f), Vec2(-1, 1), Vec2(1, 1), Vec2(0), Vec2(0, kName)}) {
            const auto& found = Touches::FindAt(Canvas::ToPixels(middle + corner * kHalf));
            if (!found.empty() && found.front()->Name() != "TouchPad") return false;
        }
        return true;
    };
    const bool isAtSide = edge.x == kLeast.x || edge.x == kMost.x;
    const Vec2 along = isAtSide ? Vec2(0, 1) : Vec2(1, 0);
    const Vec2 inward = isAtSide ? Vec2(edge.x < 0.5f ? 1 : -1, 0) : Vec2(0, edge.y < 0.5f ? 1 : -1);
    for (int step = 0; step <= kSteps; ++step) {
        for (const Vec2& way : {along, -along, inward}) {
            const Vec2 place = edge + way * (kStep * static_cast<float>(step));
            if (place == glm::clamp(place, kLeast, kMost) && isClear(place)) return place;
        }
    }
    return edge;
}

}  // namespace brakken
