/*
 * Finds the buttons that a quest names by path and follows which of them were pressed. UIClickStep
 * runs as a condition of the quest: in refresh frames it searches the interface, Listen enters
 * each new button in the listener of that quest type and hooks its click, and OnClick ticks off
 * the step. Once enough steps are done the quest is complete; until then the hand gets the next
 * button. Panels may enter buttons in the same listener themselves. A second search goes through
 * the layouts instead of the live interface and serves to check paths.
 */
#include "game/player/quests/QuestClicks.h"

#include "engine/scene/Object.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Touch.h"
#include "game/bodies/match/Match.h"
#include "game/player/quests/HandClickImage.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestConditions.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/Lists.h"

#include <algorithm>
#include <array>
#include <utility>

namespace brakken {

namespace {

bool IsButton(const Object& object) {
    return object.IsActive() && (object.GetComponent<Button>() || object.GetComponent<SmartButton>());
}

// Goes depth first and skips an inactive object with all that is below it, so a hidden panel does
// not stand in for a visible one of the same name.
Object* FindNamed(Transform& root, std::string_view name) {
    for (Transform* child : root.Children()) {
        Object& object = child->GetObject();
        if (!object.IsActive()) continue;
        if (object.Name() == name) return &object;
        if (Object* found = FindNamed(*child, name)) return found;
    }
    return nullptr;
}

// The first name of a path, and what follows.
std::pair<std::string_view, std::string_view> SplitPath(std::string_view path) {
    const size_t end = std::min(path.find('/'), path.size());
    // "PartnerPanel/Card" gives "PartnerPanel" and "Card"; "PartnerButton" gives itself and
    // nothing. There the end is 13, and the inner limit keeps the start at 13, since substr throws
    // when it starts beyond the size.
    return {path.substr(0, end), path.substr(std::min(end + 1, path.size()))};
}

// Everything below it of that path; "*" stands for any name.
void CollectButtons(Transform& from, std::string_view path, std::vector<Object*>& buttons) {
    // The path is used up, so the object itself is meant. This also serves paths of a single name.
    if (path.empty()) {
        if (IsButton(from.GetObject())) buttons.push_back(&from.GetObject());
        return;
    }
    const auto [name, rest] = SplitPath(path);
    for (Transform* child : from.Children()) {
        if (child->GetObject().IsActive() && (name == "*" || child->GetObject().Name() == name)) {
            CollectButtons(*child, rest, buttons);
        }
    }
}

// The first name stands anywhere in the interface.
std::vector<Object*> FindButtons(std::string_view path) {
    Transform* root = UIManager::Instance()->GetUIRoot();
    std::vector<Object*> buttons;
    const auto [name, rest] = SplitPath(path);
    // Only the first active object of that name is followed; the branches come after it.
    Object* first = root ? FindNamed(*root, name) : nullptr;
    if (first) CollectButtons(first->GetTransform(), rest, buttons);
    return buttons;
}

// Rows of lists get their names only when they are filled.
bool LeadsToButton(const Transform& from, std::string_view path) {
    // Unlike IsButton this does not ask whether anything is active, since a layout may hold parts
    // that are shown later.
    const Object& object = from.GetObject();
    if (path.empty()) return object.GetComponent<Button>() || object.GetComponent<SmartButton>();
    const auto [name, rest] = SplitPath(path);
    for (const Transform* child : from.Children()) {
        // Below "Content" any child passes for the name. In PartnerPanel/Card/List/Content/Soldier
        // the row need not be called Soldier yet, but the rest of the path must still fit.
        const bool isNamed = object.Name() == "Content" || child->GetObject().Name() == name;
        if (isNamed && LeadsToButton(*child, rest)) return true;
    }
    return false;
}
bool HasButton(const Transform& from, std::string_view name) {
    return LeadsToButton(from, name) ||
           std::ranges::any_of(from.Children(), [&](const Transform* child) { return HasButton(*child, name); });
}

}  // namespace

bool IsButtonPath(std::string_view path) {
    // With a slash the first name is a layout under "UI/", and the path starts at its root. A
    // single name may stand at any depth in one of the three layouts below.
    if (const auto [name, rest] = SplitPath(path); !rest.empty()) {
        const Object* panel = Templates::Find("UI/" + std::string(name));
        return panel && LeadsToButton(panel->GetTransform(), rest);
    }
    return std::ranges::any_of(std::array{"UI/InGamePanel", "UI/HudShortcuts", "UI/TownButtons"}, [&](const char* hud) {
        const Object* layout = Templates::Find(hud);
        return layout && HasButton(layout->GetTransform(), path);
    });
}

bool QuestClickListener::Add(Transform& button, std::string_view name) {
    auto step = std::ranges::find(m_pSteps, name, &Step::m_sName);
    // New steps go to the end, so Next offers them in the order in which they were first added.
    if (step == m_pSteps.end()) step = m_pSteps.insert(step, Step{std::string(name), {}, false});
    // Listen hooks the click only when this returns true. FindButtons comes by again and again
    // with the same buttons, and each would otherwise get one more handler every time.
    if (Contains(step->m_pButtons, &button)) return false;
    step->m_pButtons.emplace_back(&button);
    return true;
}

void QuestClickListener::OnClick(std::string_view name) {
    const auto step = std::ranges::find(m_pSteps, name, &Step::m_sName);
    // A step counts once, however often it is pressed and through whichever of its buttons. The
    // order of the presses does not matter.
    if (step == m_pSteps.end() || step->m_bIsDone) return;
    step->m_bIsDone = true;
    ++m_iClickCount;
}

// A button that can be touched wins over an earlier one that is covered: with the first step
// behind a panel and the second in reach, the hand goes to the second. If none can be reached, the
// first covered one is given; if none is on the screen, null.
Transform* QuestClickListener::Next() const {
    Transform* covered = nullptr;  // or a row that was scrolled out of sight
    for (const Step& step : m_pSteps) {
        if (step.m_bIsDone) continue;
        for (const Ref<Transform>& button : step.m_pButtons) {
            if (!button || !button->GetObject().IsActive()) continue;
            if (Touches::Reach(button->GetObject())) return button.Get();
            if (!covered) covered = button.Get();
        }
    }
    return covered;
}

void QuestManager::Listen(EQuestType type, Object& button, std::string_view step, int count) {
    QuestClickListener& listener = m_pUIClickQuestListenerDict[type];
    // The first count given stays; later calls do not change it.
    if (listener.m_iRequiredCount == 0) listener.m_iRequiredCount = count;
    if (!listener.Add(button.GetTransform(), step)) return;
    // Keeps the type and a copy of the name, not the listener: ForgetUIClicks may have removed it
    // by the time of the click, so it is looked up anew. Clicks count only while the player
    // follows this quest.
    const auto onClick = [this, type, name = std::string(step)] {
        const auto found = m_pUIClickQuestListenerDict.find(type);
        if (found != m_pUIClickQuestListenerDict.end() && IsCurrentQuest(type)) found->second.OnClick(name);
    };
    if (auto* plain = button.GetComponent<Button>()) {
        plain->m_OnClick.Add(onClick);
    } else if (auto* smart = button.GetComponent<SmartButton>()) {
        smart->m_OnDown.Add(onClick);
    }
}

void QuestManager::AddUIClickQuestListener(EQuestType type, Object* button, int count, std::string_view step) {
    if (!button || !IsButton(*button) || !Instance()) return;
    // Without a step the button's own name is the step, so two buttons of the same name share one.
    Instance()->Listen(type, *button, step.empty() ? std::string_view(button->Name()) : step, count);
}

void QuestManager::ForgetUIClicks(EQuestType type) {
    if (!Instance()) return;
    // Finished listeners stay, so the quest still counts as done when UIClickStep asks again.
    std::erase_if(Instance()->m_pUIClickQuestListenerDict,
                  [=](const auto& entry) { return entry.first == type && !entry.second.IsDone(); });
}

bool QuestManager::UIClickQuestListenerNotReady(EQuestType type) {
    if (!Match::Instance() || !Instance()) return false;
    const auto& listeners = Instance()->m_pUIClickQuestListenerDict;
    const auto found = listeners.find(type);
    // Ready means that as many steps have a button as are required, not that any was pressed.
    // Without a match or a manager the answer is false.
    return found == listeners.end() || !found->second.IsReady();
}

// Panels come and go: their buttons are found once they are on the screen.
void QuestManager::FindButtons(const Quest& quest) {
    const int count = static_cast<int>(quest.m_pClickList.size());
    for (const std::string& path : quest.m_pClickList) {
        // The free function has to be named in full, because the member of the same name hides it.
        // The path serves as the step, so all buttons found for it are one step.
        for (Object* button : brakken::FindButtons(path)) Listen(quest.m_eQuestType, *button, path, count);
    }
}

EQuestState QuestManager::UIClickStep(Quest& quest) {
    // Leaves before the hand is touched, or quests in the background would take it from the one
    // being followed.
    if (!IsCurrentQuest(quest)) return EQuestState::Running;
    if (IsRefreshFrame(quest)) FindButtons(quest);
    const auto found = m_pUIClickQuestListenerDict.find(quest.m_eQuestType);
    // Being known is asked first: a listener without steps has 0 clicks of 0 and would count as
    // done.
    const bool isKnown = found != m_pUIClickQuestListenerDict.end(), isDone = isKnown && found->second.IsDone();
    HandClickImage::SetTarge(isKnown && !isDone ? found->second.Next() : nullptr);
    return isDone ? EQuestState::Complete : EQuestState::Running;
}

}  // namespace brakken
