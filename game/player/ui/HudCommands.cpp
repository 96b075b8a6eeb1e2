// Of InGamePanel: the menus of orders.
#include "engine/text/Format.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchPad.h"
#include "game/bodies/characters/Actions.h"
#include "game/player/ui/HudRoom.h"
#include "game/player/ui/InGamePanel.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/world/rounds/Round.h"

namespace brakken {

namespace {

constexpr float kThreeLines = 700;  // units that a screen needs for them

// "x_Assault"
template <class Kind>
Kind KindOfButton(const Object& button) {
    // The second word is looked up among the names of the enum. A button without "_" in its name,
    // or with a word that is no such name, gives None.
    const auto words = SplitBy(button.Name(), "_");
    const auto kind = words.size() > 1 ? ParseEnum<Kind>(words[1]) : std::nullopt;
    return kind.value_or(Kind::None);
}

}  // namespace

// Signs that shine through orders can't be told from them.
void InGamePanel::GiveWayToOrders() {
    const Object* orders = nullptr;
    for (const Ref<Object>& root : {m_pCommandTakerRoot, m_pCommandRoot}) {
        if (root->IsActiveSelf()) orders = root.Get();
    }
    // After a menu has closed this has to run once more to bring the buttons back. From then on
    // m_bGivesWay is false and it returns here.
    if (!orders && !m_bGivesWay) return;
    m_bGivesWay = orders;
    std::vector<SmartButton*> buttons;
    m_pRootContainer->GetAllInChildren(buttons, false);
    for (const SmartButton* button : buttons) {
        Rectangle& place = button->GetRectangle();
        const bool isCovered = orders && Overlap(place, *orders->GetComponent<Rectangle>());
        // Covered buttons are made invisible but stay active, so the code that switches them on
        // and off isn't disturbed.
        place.SetAppearance({.m_fOpacity = isCovered ? 0.0f : 1.0f});
    }
}

void InGamePanel::ShowCommandTakers() {
    // One button serves both menus: if either is open, both are closed, otherwise the first one
    // opens.
    const bool isOpen = m_pCommandTakerRoot->IsActiveSelf() || m_pCommandRoot->IsActiveSelf();
    m_pCommandTakerRoot->SetActive(!isOpen);
    m_pCommandRoot->SetActive(false);
}

void InGamePanel::OnCommandTakerButton(Object* button) {
    Round& match = *Round::Instance();
    match.CallMen(KindOfButton<SpecialCharacterKind>(*button), match.m_ePlayerTeam);
}

void InGamePanel::OnCommandButton(Object* button) {
    // The words on the button go along with the order; a button without a label sends empty ones.
    const Text* label = button->GetInChildren<Text>();
    Round& match = *Round::Instance();
    match.OrderMen(KindOfButton<CommandKind>(*button), match.m_ePlayerTeam,
                   label ? std::string_view(label->GetText()) : std::string_view());
}

// Opening closes the other menu, so that the two don't lie over each other. Hiding leaves the
// other as it is.
void InGamePanel::ShowCommands(bool shown) {
    if (shown) {
        m_pCommandTakerRoot->SetActive(false);
        // On lower ones they would reach down to the buttons that one fights with.
        m_pCommandRoot->GetComponent<LayoutGroup>()->SetPerLine(Canvas::ScreenSize().y < kThreeLines ? 6 : 4);
    }
    m_pCommandRoot->SetActive(shown);
}

}  // namespace brakken
