#include "game/player/ui/WorldLabels.h"

#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Pools.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Town.h"
#include "game/player/ui/HudRoom.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/InfoUICharacter.h"
#include "game/player/ui/InfoUITown.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

namespace {

// Nearly: to lay out hundreds of names in each frame would take too long.
float HalfWidthOf(std::string_view name) {
    constexpr float kLetter = 11.5f, kDigit = 6.5f;
    float width = 0;
    for (const char byte : name) {
        const auto bits = static_cast<uint8_t>(byte);
        width += bits < 0x80 ? kDigit : bits >= 0xC0 ? kLetter : 0;  // the rest of a letter takes no room
    }
    return width;
}

struct MapLabel {
    Rectangle* m_pRectangle;
    const std::string* m_sName;
    float m_fSqrDistance;

    Area Place() const {
        constexpr float kLow = 10, kHigh = 38;  // where the letters stand in both kinds of labels
        const Vec2 foot = m_pRectangle->AnchoredPosition();
        const float half = HalfWidthOf(*m_sName);
        return {foot + Vec2(-half, kLow), foot + Vec2(half, kHigh)};
    }
};

void Collect(std::vector<MapLabel>& labels) {
    labels.clear();
    const Vec3 camera = CameraManager::Instance()->PosCache();
    for (const InfoUICharacter* info : All<InfoUICharacter>()) {
        if (!info->GetObject().IsActive()) continue;
        const Character& character = *info->m_pCharacter;
        const float distance = character.IsLocalPlayer() ? 0 : character.m_fCameraSqrDistance;
        labels.push_back({info->m_pRectTransform.Get(), &info->Name(), distance});
    }
    for (const InfoUITown* info : All<InfoUITown>()) {
        const Town* town = info->m_pTown.Get();
        if (!town) continue;
        const float distance = SqrLength(town->QuietPosCache() - camera);
        labels.push_back({info->m_pRectTransform.Get(), &town->m_sName, distance});
    }
    std::ranges::sort(labels, {}, &MapLabel::m_fSqrDistance);
}

// Names that show through the glass of the HUD make both unreadable.
void TakeHudPlaces(std::vector<Area>& taken) {
    FindHudPlaces(taken);
    const InGamePanel* hud = InGamePanel::Instance();
    if (!hud) return;
    const Vec2 middle(hud->m_pCharacterHeadUIRoot->Position());
    for (Area& place : taken) place = {place.m_vMin - middle, place.m_vMax - middle};
}

// Toward the horizon they would lie over each other: of two in the same place only the nearer shows.
void Arrange() {
    constexpr float kSecondsToShow = 0.2f;
    static std::vector<MapLabel> labels;
    static std::vector<Area> taken;
    Collect(labels);
    TakeHudPlaces(taken);
    for (const MapLabel& label : labels) {
        const Area place = label.Place();
        const bool isFree =
            std::ranges::none_of(taken, [&](const Area& other) { return !Overlap(place, other).IsEmpty(); });
        if (isFree) taken.push_back(place);
        Appearance look = label.m_pRectangle->GetAppearance();
        look.m_fOpacity = MoveTowards(look.m_fOpacity, isFree ? 1 : 0, FrameTime::m_fDeltaTime / kSecondsToShow);
        label.m_pRectangle->SetAppearance(look);
    }
}

InfoUITown* LabelOf(const Town& town) {
    const auto& labels = All<InfoUITown>();
    const auto found = std::ranges::find_if(labels, [&](const InfoUITown* label) { return label->m_pTown == &town; });
    return found == labels.end() ? nullptr : *found;
}

// As high as a sign can stand below the quest's text, however long that is.
float UpperEdge() {
    constexpr float kHighest = 0.81f, kHigh = 40;
    const InGamePanel& hud = *InGamePanel::Instance();
    if (!hud.m_pQuestGo->IsActiveSelf()) return kHighest;
    const Rectangle& quest = Rectangle::Of(*hud.m_pQuestGo);
    const float foot = quest.GetTransform().Position().y - quest.Pivot().y * quest.Size().y;
    const float middle = hud.m_pCharacterHeadUIRoot->Position().y;
    return std::min(kHighest, 0.5f + (foot - middle - kHigh) / CameraManager::m_vCanvasSizeDelta.y);
}

void Place(Town& town) {
    const Vec3 sign = town.QuietPosCache() + town.m_vSign;
    Vec3 view = CameraManager::Instance()->m_pMainCamera->WorldToViewport(sign);
    // Whoever stands at the gate has the sign over his head: it stays at the upper edge, clear of the buttons.
    constexpr float kLeft = 0.38f, kRight = 0.64f, kNear = 22;
    const float upperEdge = UpperEdge();
    if (view.z > 0 && view.z < kNear && view.y > upperEdge && view.y < 1.3f && view.x > 0 && view.x < 1) {
        view = {std::clamp(view.x, kLeft, kRight), upperEdge, view.z};
    }
    // Behind the town he has it where the buttons at the left are: it stands beside them.
    constexpr float kLowest = 0.55f, kFarLeft = 0.2f;
    if (view.z > 0 && view.z < kNear && view.y > kLowest && view.x > kFarLeft) view.x = std::max(view.x, kLeft);
    InfoUITown* label = LabelOf(town);
    if (view.x < 0 || view.x > 1 || view.y < 0 || view.y > 1) {
        if (label) label->Collect();
        return;
    }
    if (!label) {
        label = Pools::Take<InfoUITown>(0);
        label->m_pTown = &town;
    }
    label->m_pRectTransform->SetAnchoredPosition((Vec2(view) - 0.5f) * CameraManager::m_vCanvasSizeDelta);
    label->SetStatetInfo(town.m_eStatetInfo);
    label->SetNameText(town.m_sName);
    label->SetTeam(town.m_eTeam);
    label->ScaleBaseOnDistance(sign);
}

}  // namespace

void PlaceLabels() {
    Match* match = Match::Instance();
    if (!match || !CameraManager::Instance()) return;
    for (InfoUICharacter* label : All<InfoUICharacter>()) label->Follow();
    const bool isOver =
        match->m_eMatchState != EMatchState::Start || FrameTime::m_fTime <= match->m_fRoundStartTime + 1;
    if (!IsOnLargeMap() || GameManager::Instance->m_bCombat || isOver) return;
    for (Town* town : match->GetAllTownList()) Place(*town);
    Arrange();
}

}  // namespace brakken
