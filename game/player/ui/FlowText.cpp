/*
 * Show sets the words and the starting place; after that Update lifts the object by 80 units a
 * second of frame time and then lets the pooled base do its part.
 */
#include "game/player/ui/FlowText.h"

#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"

namespace brakken {

void FlowText::Describe(Fields& f) {
    f("Text", &FlowText::m_pText);
}

void FlowText::Show(std::string_view text, const Vec2& position) {
    m_pText->SetText(text);
    GetTransform().SetLocalPosition({position, 0});
}

void FlowText::Update() {
    constexpr float kSpeed = 80;  // units a second
    GetTransform().SetLocalPosition(GetTransform().LocalPosition() + Vec3(0, kSpeed * FrameTime::m_fDeltaTime, 0));
    PoolMonoBase::Update();
}

}  // namespace brakken
