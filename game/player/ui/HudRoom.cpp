#include "game/player/ui/HudRoom.h"

#include "engine/scene/Object.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/base/core/WorldManager.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/Minimap.h"
#include "game/player/ui/UIManager.h"

#include <algorithm>

namespace brakken {

namespace {

Ref<Rectangle> s_pTold;

constexpr float kGap = 12;  // also for names below signs, which are wider than these

Area AreaOf(const Rectangle& rectangle) {
    const Vec2 size = rectangle.Size() * Vec2(rectangle.GetTransform().LocalScale());
    const Vec2 low = Vec2(rectangle.GetTransform().Position()) - rectangle.Pivot() * size;
    return {low, low + size};
}

}  // namespace

bool Overlap(const Rectangle& a, const Rectangle& b) {
    return !Overlap(AreaOf(a), AreaOf(b)).IsEmpty();
}

void FindHudPlaces(std::vector<Area>& places) {
    places.clear();
    const InGamePanel* hud = InGamePanel::Instance();
    if (!hud) return;
    static std::vector<Plate*> s_pButtons;
    s_pButtons.clear();
    hud->m_pRootContainer->GetAllInChildren(s_pButtons, false);
    for (const Plate* button : s_pButtons) {
        places.push_back(AreaOf(button->GetRectangle()));
        const Transform* label = button->GetTransform().Find("Label");  // below some of them
        if (label && label->GetObject().IsActive()) places.push_back(AreaOf(Rectangle::Of(label->GetObject())));
    }
    for (const Text* text : {hud->m_pQuestText.Get(), hud->m_pPeriodText.Get()}) {
        if (text && text->IsInEffect()) places.push_back(AreaOf(text->GetRectangle()));
    }
    for (const Image* bar : {hud->m_pHealthBarImage.Get(), hud->m_pManaBarImage.Get()}) {
        if (bar) places.push_back(AreaOf(bar->GetRectangle()));
    }
    if (const Rectangle* news = UIManager::Instance()->PopMessage()) places.push_back(AreaOf(*news));
    const MinimapUi* map = MinimapUi::Instance();
    if (map && map->GetObject().IsActive()) places.push_back(AreaOf(Rectangle::Of(map->GetObject())));
}

bool IsWorldCovered() {
    const InGamePanel* hud = InGamePanel::Instance();
    return hud ? !hud->m_pRootContainer->IsActiveSelf() : UIManager::Instance()->ActiveUICount() > 0;
}

void KeepNewsBelow(Rectangle& told) {
    s_pTold = &told;
}

// Before panels it keeps off their titles and words, right at the lower edge of the screen. Over the world it stands
// between the map and whatever buttons there are at the right, below the text of the quest. While a scene loads it
// keeps below the emblem.
NewsRoom FindNewsRoom() {
    constexpr float kTop = 123, kHigh = 54, kTopWhileLoading = 236;
    constexpr float kMap = 220, kLeast = 300;
    constexpr float kOffers = 30;  // they begin so near to the map, and give way
    const Vec2 half = Canvas::ScreenSize() * 0.5f;
    NewsRoom room{-half.x + kGap, half.x - kGap, kTop};
    if (IsWorldCovered()) return {room.m_fLeft, room.m_fRight, 0, true};
    if (WorldManager::Instance()) room.m_fTop = kTopWhileLoading;
    const InGamePanel* hud = InGamePanel::Instance();
    if (!hud) return room;

    room.m_fLeft = -half.x + kMap + kGap;
    const Rectangle& quest = *hud->m_pQuestGo->GetComponent<Rectangle>();
    if (hud->m_pQuestGo->IsActiveSelf()) room.m_fTop = std::max(kTop, half.y - AreaOf(quest).m_vMin.y + kGap);
    if (s_pTold && s_pTold->IsInEffect()) {
        room.m_fTop = std::max(room.m_fTop, half.y - AreaOf(*s_pTold).m_vMin.y + kGap);
    }
    std::vector<Plate*> buttons;
    hud->m_pRootContainer->GetAllInChildren(buttons, false);
    for (const Plate* button : buttons) {
        const Area box = AreaOf(button->GetRectangle());
        const bool isBeside = half.y - box.m_vMin.y > room.m_fTop && half.y - box.m_vMax.y < room.m_fTop + kHigh;
        if (isBeside && box.m_vMin.x > room.m_fLeft + kOffers)
            room.m_fRight = std::min(room.m_fRight, box.m_vMin.x - kGap);
    }
    room.m_fRight = std::max(room.m_fRight, room.m_fLeft + kLeast);
    return room;
}

}  // namespace brakken
