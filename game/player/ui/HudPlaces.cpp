/*
 * Remembers where the parts of the HUD stand and how large they are, and keeps that in the
 * preferences. Parts are found by their id through PartOf, and ids without a part on the screen
 * are skipped. Load comes first: it makes the entries that Save, CaptureDefault, Apply and Reset
 * walk over. CaptureDefault has to run before Apply, or Reset would lead back to places that the
 * player has chosen.
 */
#include "game/player/ui/HudPlaces.h"

#include "engine/platform/Preferences.h"
#include "engine/text/DeclaredNames.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TouchPad.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/TakeFieldHeroGroup.h"

#include <string>

namespace brakken {

namespace {

// From HudButtonId::A on.
constexpr Ref<SmartButton> InGamePanel::*kButtonsById[] = {
    &InGamePanel::m_pButtonA,       &InGamePanel::m_pButtonB,  &InGamePanel::m_pButtonC,
    &InGamePanel::m_pButtonD,       &InGamePanel::m_pButtonE,  &InGamePanel::m_pButtonF,
    &InGamePanel::m_pButtonG,       &InGamePanel::m_pButtonH,  &InGamePanel::m_pButtonI,
    &InGamePanel::m_pButtonJ,       &InGamePanel::m_pButtonK,  &InGamePanel::m_pButtonL,
    &InGamePanel::m_pButtonM,       &InGamePanel::m_pButtonN,  &InGamePanel::m_pButtonO,
    &InGamePanel::m_pButtonP,       &InGamePanel::m_pButtonQ,  &InGamePanel::m_pButtonR,
    &InGamePanel::m_pButtonAA,      &InGamePanel::m_pButtonAB, &InGamePanel::m_pButtonAC,
    &InGamePanel::m_pButtonAD,      &InGamePanel::m_pButtonAE, &InGamePanel::m_pButtonAF,
    &InGamePanel::m_pButtonAG,      &InGamePanel::m_pButtonAH, &InGamePanel::m_pWorkTableButton,
    &InGamePanel::m_pCityInfoButton};

// "CIButtonAAX", "CIFixedJoystickS": x, y and scale of a part of the HUD.
std::string LayoutKey(HudButtonId id, char what) {
    std::string key = id == HudButtonId::FixedJoystick ? "CI" : "CIButton";
    // The name of the id is part of the key, so renaming an id loses the place that players have
    // saved for it.
    return key.append(EnumName(id)) += what;
}

}  // namespace

std::span<const EnumEntry> EnumEntriesOf(HudButtonId) {
    return DeclaredEntries<HudButtonId, HudButtonId::FixedJoystick, HudButtonId::TakeFieldHeroButton_4>();
}

Rectangle* HudPlaces::PartOf(HudButtonId id) {
    const InGamePanel* panel = InGamePanel::Instance();
    if (!panel) return nullptr;
    if (id == HudButtonId::FixedJoystick) return &panel->m_pFixedJoystick->GetRectangle();
    if (id >= HudButtonId::TakeFieldHeroButton_0) {
        const TakeFieldHeroGroup* calls = TakeFieldHeroGroup::Instance();
        // The number of the call: TakeFieldHeroButton_2 gives 2. The group may be missing or have
        // fewer buttons, which gives null.
        const auto call = static_cast<size_t>(id) - static_cast<size_t>(HudButtonId::TakeFieldHeroButton_0);
        if (!calls || call >= calls->m_pTakeFieldHeroSmartButtonList.size()) return nullptr;
        return &calls->m_pTakeFieldHeroSmartButtonList[call]->GetRectangle();
    }
    // The table must keep the order of the ids: three after A is m_pButtonD. An id before A would
    // wrap round to a huge number and fail the check of the size.
    const auto index = static_cast<size_t>(id) - static_cast<size_t>(HudButtonId::A);
    const SmartButton* button = index < std::size(kButtonsById) ? (panel->*kButtonsById[index]).Get() : nullptr;
    return button ? &button->GetRectangle() : nullptr;
}

bool HudPlaces::IsPart(const Rectangle& place) {
    for (int i = 0; i < static_cast<int>(HudButtonId::End); ++i) {
        // Compares addresses, so a part that isn't there, being null, never matches.
        if (PartOf(static_cast<HudButtonId>(i)) == &place) return true;
    }
    return false;
}

void HudPlaces::Load() {
    for (int i = 0; i < static_cast<int>(HudButtonId::End); ++i) {
        const auto id = static_cast<HudButtonId>(i);
        // Clears the whole entry, default place included, so CaptureDefault has to follow each
        // Load.
        InputButtonData& data = m_pInputButtonDataDict[id] = {};
        // The key for x stands for all three, as Save writes them together. Without it
        // m_vCustomPos stays empty, and Apply leaves the part alone.
        if (!Preferences::Has(LayoutKey(id, 'X'))) continue;
        data.m_vCustomPos = {Preferences::GetFloat(LayoutKey(id, 'X')), Preferences::GetFloat(LayoutKey(id, 'Y'))};
        data.m_fCustomScale = Preferences::GetFloat(LayoutKey(id, 'S'), 1);
    }
}

void HudPlaces::Save() {
    for (auto& [id, data] : m_pInputButtonDataDict) {
        const Rectangle* part = PartOf(id);
        // A part that isn't there keeps what was saved for it before.
        if (!part) continue;
        data.m_vCustomPos = part->AnchoredPosition();
        data.m_fCustomScale = part->GetTransform().LocalScale().x;
        Preferences::SetFloat(LayoutKey(id, 'X'), data.m_vCustomPos->x);
        Preferences::SetFloat(LayoutKey(id, 'Y'), data.m_vCustomPos->y);
        Preferences::SetFloat(LayoutKey(id, 'S'), data.m_fCustomScale);
    }
}

void HudPlaces::CaptureDefault() {
    for (auto& [id, data] : m_pInputButtonDataDict) {
        if (const Rectangle* part = PartOf(id)) data.m_vDefaultPos = part->AnchoredPosition();
    }
}

void HudPlaces::Apply() {
    for (const auto& [id, data] : m_pInputButtonDataDict) {
        // Parts that the player never moved keep the place and scale they were built with.
        Rectangle* part = data.m_vCustomPos ? PartOf(id) : nullptr;
        if (!part) continue;
        part->SetAnchoredPosition(*data.m_vCustomPos);
        part->GetTransform().SetLocalScale(Vec3(data.m_fCustomScale));
    }
}

void HudPlaces::Reset() {
    for (const auto& [id, data] : m_pInputButtonDataDict) {
        Rectangle* part = PartOf(id);
        if (!part) continue;
        // m_vCustomPos isn't touched, so until Save has run, Apply would bring the player's
        // arrangement back.
        part->SetAnchoredPosition(data.m_vDefaultPos);
        // The default scale isn't captured: it is taken to be 1 for all parts.
        part->GetTransform().SetLocalScale(Vec3(1));
    }
}

}  // namespace brakken
