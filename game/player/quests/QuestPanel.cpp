/*
 * Shows the taken quests as rows and one of them in detail. InitArgs evaluates the quests, then
 * Rebuild copies the visible ones into m_pQuestList, from which GetCellView fills the rows. A
 * click on a row goes to the detail panel, whose buttons call Abandon or Track on the
 * QuestManager. Since both change the manager's list, the panel must be rebuilt after them, with
 * the detail closed first.
 */
#include "game/player/quests/QuestPanel.h"

#include "engine/scene/ComponentType.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Operation.h"
#include "engine/ui/Text.h"
#include "game/base/core/News.h"
#include "game/kinds/places/SceneData.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/text/HudTexts.h"
#include "game/tables/text/StoryTexts.h"

namespace brakken {

void QuestPanel::Describe(Fields& f) {
    // The base describes its own fields first; leaving this out would lose them.
    ScrollViewUIBase::Describe(f);
    f("QuestDetailSubPanel", &QuestPanel::m_pQuestDetailSubPanel);
    f("TitleNameText", &QuestPanel::m_pTitleNameText);
    f("MainText", &QuestPanel::m_pMainText);
}

void QuestPanel::OnCreate() {
    ScrollViewUIBase::OnCreate();
    m_pTitleNameText->SetText(TextTable::Quests);
    m_pMainText->SetText(TextTable::MainQuests);
}

// Asking each quest anew brings its text up to date.
void QuestPanel::InitArgs(const PanelArgs& args) {
    // Set before the loop, because IsCurrentQuest then counts the quests as current while they are
    // evaluated.
    m_bIsShowing = true;
    // A copy, so the indexes hold even if the manager's list changes during the loop.
    const auto quests = QuestManager::Instance()->m_pPlayerQuestList;
    for (size_t i = quests.size(); i-- > 0;) quests[i]->Evaluate();
    ScrollViewUIBase::InitArgs(args);
    UIManager::Instance()->ActiveAllBGPanel(false);
    // Hidden before the rows are built, since a row draws itself selected while the detail panel
    // shows its quest.
    m_pQuestDetailSubPanel->Hide();
    Rebuild();
}

void QuestPanel::Rebuild() {
    // Row numbers count in this filtered copy, not in the manager's list, so both can differ as
    // soon as a quest is hidden.
    m_pQuestList = QuestManager::Instance()->m_pPlayerQuestList;
    std::erase_if(m_pQuestList, [](const auto& quest) { return quest->m_bHidden; });
    SetScrollData(m_pQuestList, 1);
    RefreshUI();
}

void QuestPanel::RefreshUI() {
    // Passing the present position keeps the list from jumping when a row is clicked.
    m_pScroller->ReloadData(m_pScroller->RelativePosition());
}

void QuestPanel::DisablePanel() {
    // The flag is static and would outlive the panel, leaving IsCurrentQuest true for any quest
    // while the list isn't empty.
    m_bIsShowing = false;
    ScrollViewUIBase::DisablePanel();
    UIManager::Instance()->ActiveAllBGPanel(true);
}

ListRow* QuestPanel::GetCellView(ListView& list, int dataIndex, int) {
    // The cast is unchecked: the row template has to be a QuestRow.
    auto* row = static_cast<QuestRow*>(list.TakeRow(*m_pScrollerCellView));
    row->SetInfo(dataIndex, m_pQuestList[static_cast<size_t>(dataIndex)], *this);
    return row;
}

void QuestRow::Describe(Fields& f) {
    f("ContentText", &QuestRow::m_pContentText);
    f("SceneNameText", &QuestRow::m_pSceneNameText);
    f("MainTextGo", &QuestRow::m_pMainTextGo);
    f("MainText", &QuestRow::m_pMainText);
}

// A row can be filled again for another quest, so each text and switch is set in both cases, also
// to empty or off.
void QuestRow::SetInfo(int index, const std::shared_ptr<Quest>& quest, QuestPanel& panel) {
    m_pPanel = &panel;
    m_iCellIndex = index;
    SetActiveGO(true);
    m_pQuest = quest;
    const bool isWaiting = quest->m_eState == EQuestState::None;
    m_pContentText->SetText(std::string(FirstLine(quest->m_sQuestText)) +
                            std::string(isWaiting ? TextTable::ConditionsNotMet : ""));
    const auto& places = SceneDataManager::Instance()->m_pSceneNameDict;
    const auto place = places.find(EnumName(quest->m_eSceneName));
    // A quest without a place, or with one that has no entry in the dictionary, gets an empty
    // text.
    const bool isSomewhere = quest->m_eSceneName != ESceneName::None && place != places.end();
    m_pSceneNameText->SetText(isSomewhere ? place->second : "");
    // Relies on the enum: each type from FactoryQuest1 onwards counts as a factory quest, so a new
    // type of another kind must stand before it.
    const bool isOfFactories = quest->m_eQuestType >= EQuestType::FactoryQuest1;
    m_pMainText->SetText(isOfFactories ? TextTable::FactoryQuests : TextTable::MainQuests);
    m_pMainTextGo->SetActive(quest->m_bMain);
    GetObject().GetComponent<Button>()->SetSelected(panel.m_pQuestDetailSubPanel->Shows(*quest));
}

void QuestRow::OnClick() {
    m_pPanel->m_pQuestDetailSubPanel->SetInfo(m_iCellIndex, m_pQuest, *m_pPanel);
    // Fills the rows anew, so that the selection moves to the clicked one.
    m_pPanel->RefreshUI();
}

void QuestDetailSubPanel::Describe(Fields& f) {
    f("NameText", &QuestDetailSubPanel::m_pNameText);
    f("DescriptionText", &QuestDetailSubPanel::m_pDescriptionText);
    f("AbandonText", &QuestDetailSubPanel::m_pAbandonText);
    f("TopText", &QuestDetailSubPanel::m_pTopText);
}

// The same row a second time closes it.
void QuestDetailSubPanel::SetInfo(int index, const std::shared_ptr<Quest>& quest, QuestPanel& panel) {
    m_pAbandonText->SetText(TextTable::Abandon);
    m_pTopText->SetText(TextTable::Track);
    const std::string_view text = quest->m_sQuestText, title = FirstLine(text);
    m_pNameText->SetText(title);  // what it brings stands below
    // For "Hunt\n50 coins" the title has four letters, and the text from the fifth index on, past
    // the line break, is "50 coins". A text of one line gives way to the quest's description.
    m_pDescriptionText->SetText(title == text ? quest->m_sDescription : text.substr(title.size() + 1));
    // Must come before m_iIndex is overwritten. Clicking row 2 opens it, a second click closes it
    // and a third opens it again.
    GetObject().SetActive(index != m_iIndex || !GetObject().IsActiveSelf());
    m_iIndex = index;
    m_pQuest = quest;
    m_pPanel = &panel;
}

bool QuestDetailSubPanel::Shows(const Quest& quest) const {
    // m_pQuest stays set after Hide, so the object must be active too.
    return m_pQuest.get() == &quest && GetObject().IsActiveSelf();
}

void QuestDetailSubPanel::Hide() {
    // No row has the number -1, so the next click opens the panel whichever row it hits.
    m_iIndex = -1;
    GetObject().SetActive(false);
}

void QuestDetailSubPanel::OnAbandon() {
    if (m_pQuest->m_bMain) return News::Tell(TextTable::MainQuestStays);
    // m_pQuest shares the quest, so it lives on although the manager drops it from its list.
    QuestManager::Instance()->Abandon(*m_pQuest);
    Hide();
    m_pPanel->Rebuild();
}

void QuestDetailSubPanel::OnTop() {
    // The tracked quest becomes the first in the manager's list, so Rebuild puts it at the top of
    // the log.
    QuestManager::Instance()->Track(*m_pQuest);
    Hide();
    m_pPanel->Rebuild();
}

namespace {
// The HUD's button.
class QuestLogButton : public Component {
public:
    static void Describe(Fields&) {}
    void ShowQuestPanel() { UIManager::Instance()->ShowSurface(PanelType::QuestPanel); }
};
}  // namespace

void RegisterQuestPanel() {
    // QuestLogButton is known only inside this unit, so it has to be registered here.
    RegisterComponent<QuestLogButton>("QuestLogButton");
    RegisterOperation("ShowQuestPanel", &QuestLogButton::ShowQuestPanel);
    RegisterComponent<QuestPanel>("QuestPanel");
    RegisterComponent<QuestRow>("QuestRow");
    RegisterComponent<QuestDetailSubPanel>("QuestDetailSubPanel");
    RegisterOperation("OnAbandon", &QuestDetailSubPanel::OnAbandon);
    RegisterOperation("OnTop", &QuestDetailSubPanel::OnTop);
    RegisterOperation("OnClick", &QuestRow::OnClick);
}

}  // namespace brakken
