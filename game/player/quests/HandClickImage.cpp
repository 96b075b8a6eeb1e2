#include "game/player/quests/HandClickImage.h"

#include "engine/scene/Templates.h"
#include "engine/scene/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "game/player/ui/UIManager.h"

#include <algorithm>

namespace brakken {

void HandClickImage::Describe(Fields& f) {
    f("Image", &HandClickImage::m_pImage);
}

void HandClickImage::SetTarge(Transform* target) {
    HandClickImage* hand = Instance();
    if (!hand) {
        const Object* original = target ? Templates::Find("UI/HandClickImage") : nullptr;
        if (!original) return;
        hand = World::Copy(*original, UIManager::Instance()->GetUIRoot())->GetComponent<HandClickImage>();
    }
    if (hand->m_pTarget.Get() != target) {  // comes out of nothing, when a panel that opens has found its place
        hand->m_fAlpha = 0;
        hand->m_fBlinkDirection = 1;
        Rectangle::Of(hand->GetObject()).SetAppearance({.m_fOpacity = 0});
    }
    hand->m_pTarget = target;
    hand->m_iAskedFrame = Time::Frame();
    const bool isShown = target && target->GetObject().IsActive() && !UIManager::Instance()->DialogIsActive();
    hand->GetObject().SetActive(isShown);
    if (isShown) hand->Place();
}

Transform* HandClickImage::Target() {
    return Instance() && Instance()->GetObject().IsActive() ? Instance()->m_pTarget.Get() : nullptr;
}

// What covers the panel of the target covers the hand, too.
void HandClickImage::StandAbove(const Transform& target) {
    GetTransform().MoveToEnd();
    const auto siblings = GetTransform().Parent()->Children();
    const auto panel = std::ranges::find_if(siblings, [&](const Transform* one) { return target.IsBelow(*one); });
    GetTransform().SetSiblingIndex(static_cast<int>(panel - siblings.begin()) + 1);
}

// The tip of the finger lies below the words of what it points at; on wide buttons at their end, where the hand leaves
// the words of the next one to be read.
void HandClickImage::Place() {
    StandAbove(*m_pTarget);
    Rectangle& place = Rectangle::Of(GetObject());
    const Rectangle* parent = place.ParentRectangle();
    const Rectangle* target = m_pTarget->GetObject().GetComponent<Rectangle>();
    if (!parent || !target) return;
    constexpr float kWide = 150, kAtEnd = 0.86f;
    const Vec2 tip = (Vec2(target->Size().x > kWide ? kAtEnd : 0.5f, 0.2f) - target->Pivot()) * target->Size();
    Vec3 point = m_pTarget->ToWorld(Vec3(tip, 0));
    for (const Rectangle* list = target->ParentRectangle(); list; list = list->ParentRectangle()) {
        if (!list->Clips()) continue;  // of a row at its edge only a part can be seen
        const Vec2 corner = -list->Pivot() * list->Size();
        point = list->GetTransform().ToWorld(Vec3(glm::clamp(list->ToLocal(point), corner, corner + list->Size()), 0));
    }
    Vec2 position = parent->ToLocal(point) - (Vec2(0.5f) - parent->Pivot()) * parent->Size();
    const float lowest = place.Pivot().y * place.Size().y - 0.5f * parent->Size().y;  // where it is whole
    position.y = std::max(position.y, lowest);
    place.SetAnchoredPosition(position);
}

void HandClickImage::Update() {
    if (Time::Frame() - m_iAskedFrame > 2 || !m_pTarget || !m_pTarget->GetObject().IsActive()) {
        return GetObject().SetActive(false);
    }
    m_fAlpha += Time::UnscaledDelta() * m_fBlinkDirection;
    if (m_fAlpha > 1 || m_fAlpha < 0) {
        m_fAlpha = Clamp01(m_fAlpha);
        m_fBlinkDirection = -m_fBlinkDirection;
    }
    constexpr float kFades = 0.4f;  // half faded its outline darkens it, so it is quick about it
    Rectangle::Of(GetObject()).SetAppearance({.m_fOpacity = glm::smoothstep(0.0f, kFades, m_fAlpha)});
}

}  // namespace brakken
