#include "game/player/ui/FlowText.h"

#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"

#include <algorithm>

namespace brakken {

void FlowText::Describe(Fields& f) {
    f("Text", &FlowText::m_pText);
}

void FlowText::Show(std::string_view text, const Vec2& position) {
    m_pText->SetText(text);
    GetTransform().SetLocalPosition({position, 0});
    Registry::Leave(*this);  // it is the last again
    Registry::Enter(*this);
}

void FlowText::OnPush() {
    Registry::Leave(*this);
}

// Numbers of the same moment would read as one, "22" and "22" as "222": the more newer ones there are, the more an
// older one hurries on.
std::ptrdiff_t FlowText::CountNewerOver() const {
    constexpr float kHeight = 34, kDigit = 20;
    const std::vector<FlowText*>& all = All<FlowText>();
    return std::count_if(std::ranges::find(all, this), all.end(), [this](const FlowText* newer) {
        const Vec3 apart = glm::abs(GetTransform().LocalPosition() - newer->GetTransform().LocalPosition());
        const size_t digits = m_pText->GetText().size() + newer->m_pText->GetText().size();
        return newer != this && apart.x < static_cast<float>(digits) * kDigit / 2 && apart.y < kHeight;
    });
}

void FlowText::Update() {
    constexpr float kSpeed = 80, kHurry = 300;  // units a second
    const float speed = kSpeed + kHurry * static_cast<float>(CountNewerOver());
    GetTransform().SetLocalPosition(GetTransform().LocalPosition() + Vec3(0, speed * FrameTime::m_fDeltaTime, 0));
    PoolMonoBase::Update();
}

}  // namespace brakken
