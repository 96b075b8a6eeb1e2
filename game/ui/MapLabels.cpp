/*
 * Decides which names over characters and towns can be read when they crowd each other on the
 * screen. Once a call, the labels are collected and sorted by distance from the camera, the places
 * of the HUD are taken first, and then each label claims its own place if nothing before it
 * overlaps. Those that find no room fade out and the others fade in, so the order of these steps
 * decides who wins.
 */
#include "game/ui/MapLabels.h"

#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"
#include "game/campaign/Town.h"
#include "game/characters/Character.h"
#include "game/core/FrameTime.h"
#include "game/match/Match.h"
#include "game/ui/HudRoom.h"
#include "game/ui/InGamePanel.h"
#include "game/ui/InfoUICharacter.h"
#include "game/ui/InfoUITown.h"
#include "game/view/CameraManager.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

namespace {

// Nearly: to lay out hundreds of names in each frame would take too long.
float HalfWidthOf(std::string_view name) {
    // Counted by UTF-8 byte: one below 0x80 adds 6.5, the first byte of a longer letter 11.5. So
    // "Tom" is 19.5 wide, and a single two-byte letter 11.5.
    constexpr float kLetter = 11.5f, kDigit = 6.5f;
    float width = 0;
    for (const char byte : name) {
        const auto bits = static_cast<uint8_t>(byte);
        width += bits < 0x80 ? kDigit : bits >= 0xC0 ? kLetter : 0;  // the rest of a letter takes no room
    }
    return width;
}

// Borrows from characters and towns and owns nothing, so it is good only within the call that
// collected it.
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

void Collect(Match& match, std::vector<MapLabel>& labels) {
    labels.clear();
    const Vec3 camera = CameraManager::Instance()->PosCache();
    for (const auto& team : match.m_pAllCharacterDict) {
        for (const Character* character : team) {
            const InfoUICharacter* info = character->m_pInfoUICharacter.Get();
            if (!info || !info->GetObject().IsActive()) continue;
            // At distance 0 the player's own name sorts to the front and yields only to the HUD.
            const float distance = character->IsLocalPlayer() ? 0 : character->m_fCameraSqrDistance;
            labels.push_back({character->m_pInfoUIRect.Get(), &info->Name(), distance});
        }
    }
    for (const auto& team : match.m_pAllTownDict) {
        for (const Town* town : team) {
            const InfoUITown* info = town->m_pInfoUITown.Get();
            if (!info) continue;
            const float distance = SqrLength(town->QuietPosCache() - camera);
            labels.push_back({info->m_pRectTransform.Get(), &town->m_sName, distance});
        }
    }
    // Nearest first, because ArrangeMapLabels gives room to whoever comes first.
    std::ranges::sort(labels, {}, &MapLabel::m_fSqrDistance);
}

// Names that show through the glass of the HUD make both unreadable.
void TakeHudPlaces(std::vector<Area>& taken) {
    FindHudPlaces(taken);
    const InGamePanel* hud = InGamePanel::Instance();
    if (!hud) return;
    const Vec2 middle(hud->m_pCharacterHeadUIRoot->Position());
    // Moved to be relative to the root of the characters' labels, since Place works with anchored
    // positions; the two could not be compared otherwise.
    for (Area& place : taken) place = {place.m_vMin - middle, place.m_vMax - middle};
}

}  // namespace

void ArrangeMapLabels(Match& match) {
    constexpr float kSecondsToShow = 0.2f;
    static std::vector<MapLabel> labels;
    static std::vector<Area> taken;
    Collect(match, labels);
    TakeHudPlaces(taken);
    for (const MapLabel& label : labels) {
        const Area place = label.Place();
        const bool isFree =
            std::ranges::none_of(taken, [&](const Area& other) { return !Overlap(place, other).IsEmpty(); });
        // A label without room claims none, so one farther away may still use what is left beside
        // it.
        if (isFree) taken.push_back(place);
        Appearance look = label.m_pRectangle->GetAppearance();
        // Opacity moves by a fifth of a second for the whole way: a frame of 0.05 seconds changes
        // it by 0.25. This keeps names from flickering when they change places.
        look.m_fOpacity = MoveTowards(look.m_fOpacity, isFree ? 1 : 0, FrameTime::m_fDeltaTime / kSecondsToShow);
        label.m_pRectangle->SetAppearance(look);
    }
}

}  // namespace brakken
