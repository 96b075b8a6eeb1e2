// Lets a panel come and go: it plays "Enable" and "Disable" in unscaled time.
//
// At the end of "Disable" the panel's operation "DisablePanel" is called, which hides it.
#pragma once

#include "engine/scene/Component.h"
#include "engine/text/EnumNames.h"
#include "engine/ui/Moving.h"

#include <string_view>

namespace brakken {

class Rectangle;

enum class EEntrance : uint8_t {
    Card,    // rises and fades in
    Unfold,  // opens from its middle: messages
    Fall,    // drops from the edge of the screen, with one small bounce
};
std::span<const EnumEntry> EnumEntriesOf(EEntrance);

class PanelMotion final : public Component, public Moving {
public:
    static void Describe(Fields& f);
    void OnEnabled() override;
    void OnDisabled() override;
    void Update() override;

    void Play(std::string_view state);
    bool IsPlaying() const { return m_fTime < m_fLength; }

    bool Move(float seconds) override;

private:
    void Show();

    EEntrance m_eEntrance = EEntrance::Card;
    Ref<Rectangle> m_pPennon;    // drops in a moment later
    bool m_bPlaysAlone = false;  // whenever it comes into view

    bool m_bOpens = true;
    float m_fTime = 0, m_fLength = 0;
    bool m_bIsInView = false;
};

}  // namespace brakken
