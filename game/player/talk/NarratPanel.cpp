#include "game/player/talk/NarratPanel.h"

#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchPad.h"
#include "game/base/core/GameManager.h"
#include "game/player/talk/Dialogue.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/ui/HudRoom.h"
#include "game/player/ui/UIManager.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr float kShortest = 3, kPerCharacter = 0.1f;  // seconds

// Longer words need more room.
float FontSizeOf(ELanguage language) {
    switch (language) {
        case ELanguage::Russian:
        case ELanguage::German:
            return 17;
        case ELanguage::English:
        case ELanguage::French:
        case ELanguage::Italian:
        case ELanguage::Spanish:
        case ELanguage::Portuguese:
        case ELanguage::Turkish:
            return 16;
        default:
            return 0;  // as it is laid out
    }
}

}  // namespace

void NarratPanel::Describe(Fields& f) {
    f("ContentText", &NarratPanel::m_pContentText);
    f("Container", &NarratPanel::m_pContainer);
}

void NarratPanel::OnCreate() {
    UIBase::OnCreate();
    if (const float size = FontSizeOf(TextTable::CurrentLanguage)) m_pContentText->SetFontSize(size);
}

// It stands over the game, but below all other panels.
void NarratPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    constexpr int kAboveHudAndMap = 2;
    GetTransform().SetSiblingIndex(kAboveHudAndMap);
    const auto step = args.Get<DialogueContainer::Step>(1);
    const std::string line = ResolveNameMarkup(
        step.m_pNode ? step.m_pNode->ContentOf(DialogueManager::Instance()->m_iTelling) : std::string());
    m_pContentText->SetText(line);
    Place();
    const bool isSeen = m_pContainer->IsActiveSelf();
    const float time = isSeen ? std::max(kShortest, kPerCharacter * static_cast<float>(CountCharacters(line))) : 0;
    DialogueManager::Instance()->ShowNextNarratPanel(args.Get<std::shared_ptr<const DialogueContainer>>(0),
                                                     step.m_pChoices[0], time,
                                                     step.m_pNode ? step.m_pNode->m_sEndAction : std::string());
}

// In one line, above the bars and below the button for whom he meets. In a fight the middle is needed: then it stands
// beside the map, below the goal.
void NarratPanel::Place() {
    constexpr float kWidth = 440, kMost = 640;
    constexpr Vec2 kBesideMap{240, -108};
    Rectangle& place = Rectangle::Of(*m_pContainer);
    const bool isFight = GameManager::Instance->m_bCombat;
    const float line = m_pContentText->PreferredWidth() + 1;
    place.SetSizeDelta({isFight || line > kMost ? kWidth : std::max(line, kWidth), place.SizeDelta().y});
    if (!isFight) return;
    place.SetAnchors({{0, 1}, {0, 1}});
    place.SetPivot({0, 1});
    place.SetAnchoredPosition(kBesideMap);
    KeepNewsBelow(place);
}

// Panels and the opened map take its place. Whoever looks at them reads it afterwards.
void NarratPanel::Update() {
    const bool isCovered = IsWorldCovered() || UIManager::Instance()->UIBaseIsActive(PanelType::IntroduceNarratePanel);
    m_pContentText->GetObject().SetActive(!isCovered);
    if (isCovered && m_pContainer->IsActiveSelf()) DialogueManager::Instance()->m_pNarratClock.Restart();
}

void NarratPanel::OnNarratClose() {
    constexpr float kAtOnce = 0.1f;
    DialogueManager::Instance()->m_pNarratClock.Restart(kAtOnce);
}

void TurnsView::OnDrag(const Touch& touch) {
    if (TouchPad* pad = TouchPad::Instance()) pad->OnDrag(touch);
}

void NarratPanel::ShowContainer(bool shown) {
    m_pContainer->SetActive(shown);
}

}  // namespace brakken
