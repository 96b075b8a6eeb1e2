/*
 * Keeps one copy of a panel for each type that was opened, and switches the HUD, the lobby buttons
 * and the map behind them. ShowSurface finds the panel in m_pActiveUI or copies its template below
 * the UI root, then brings it to the front and hands it its arguments. Hiding only switches it
 * off, so a later call finds it again. The references in the list can end, so they are checked
 * before use. Update also drives the messages and tells Attention whether the world is covered.
 */
#include "game/player/ui/UIManager.h"

#include "engine/render/Window.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchPad.h"
#include "game/base/core/Attention.h"
#include "game/player/ui/HudRoom.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/Minimap.h"
#include "game/player/ui/UIBase.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

namespace brakken {

void UIManager::Describe(Fields& f) {
    f("CoinSprite", &UIManager::m_pCoinSprite);
    f("EmptyHandSprite", &UIManager::m_pEmptyHandSprite);
}

void UIManager::Update() {
    RunPopMessages();
    Attention::m_bIsWorldCovered = IsWorldCovered() || DialogIsActive();
}

// One a frame, before anybody asks for them: so the first panel opens as quickly as any other.
Routine UIManager::ReadPanels() {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(AssetFolder() + "/templates/UI")) {
        if (file.path().stem().string().ends_with("Panel")) names.push_back(file.path().stem());
    }
    // A directory lists its files in no fixed order; sorting makes the order of reading the same
    // on each run.
    std::ranges::sort(names);
    if (Window::IsOpen()) Picture("Item/Apple").Paint({16, 16});  // the first picture of a thing takes the longest
    for (const std::string& name : names) {
        co_await NextFrame();
        Templates::Find(PanelType(name).Path());
    }
}

UIBase* UIManager::Find(PanelType type) const {
    const auto found = std::ranges::find_if(
        m_pActiveUI, [type](const Ref<UIBase>& panel) { return panel && panel->m_eUIType == type; });
    return found == m_pActiveUI.end() ? nullptr : found->Get();
}

void UIManager::ShowSurface(PanelType type, const PanelArgs& args) {
    UIBase* panel = Find(type);
    // The new arguments are dropped in this case.
    if (panel && panel->IsActiveGO()) return;
    if (!panel) {
        const std::string path = type.Path();
        const Object* original = Templates::Find(path);
        // Both checks come before the copy, so a failure leaves nothing behind in the scene or the
        // list.
        if (!original) throw std::runtime_error("there is no panel " + path);
        if (!original->GetComponent<UIBase>()) throw std::runtime_error(path + " has no panel on its root");
        panel = World::Copy(*original, GetUIRoot())->GetComponent<UIBase>();
        panel->m_eUIType = type;
        // Ended panels leave the list here, before the new one joins it.
        std::erase_if(m_pActiveUI, [](const Ref<UIBase>& ended) { return !ended; });
        m_pActiveUI.emplace_back(panel);
    }
    // Also for a panel that was made earlier, since others may have been opened over it. Messages
    // then move in front of it again.
    panel->GetTransform().MoveToEnd();
    KeepMessagesInFront();
    // Comes before InitArgs, so that its "Enable" motion plays on an active panel.
    panel->SetActiveGO(true);
    panel->InitArgs(args);
}

void UIManager::HideSurface(PanelType type) {
    if (UIBase* panel = Find(type)) panel->SetActiveGO(false);
}

// Unlike ShowSurface it makes no panel, passes no arguments and leaves the order on the screen
// alone.
void UIManager::DisplaySurface(PanelType type) {
    if (UIBase* panel = Find(type)) panel->SetActiveGO(true);
}

void UIManager::CloseActiveUIBase(PanelType type) {
    // A panel with a motion is still active when this returns; it is hidden once "Disable" has
    // played.
    if (UIBaseIsActive(type)) Find(type)->OnClose();
}

void UIManager::DisableAllUIBase() {
    for (const Ref<UIBase>& panel : std::vector(m_pActiveUI)) {  // one that goes may open another
        if (panel && panel->IsActiveGO()) panel->DisablePanel();
    }
}

void UIManager::RefreshUIBase(PanelType type) {
    if (UIBaseIsActive(type)) Find(type)->RefreshUI();
}

bool UIManager::UIBaseIsActive(PanelType type) const {
    const UIBase* panel = Find(type);
    return panel && panel->IsActiveGO();
}

int UIManager::ActiveUICount() const {
    return static_cast<int>(
        std::ranges::count_if(m_pActiveUI, [](const Ref<UIBase>& panel) { return panel && panel->IsActiveGO(); }));
}

PanelType UIManager::GetEnterUIType(std::initializer_list<PanelType> candidates) const {
    for (const PanelType type : candidates) {
        if (UIBaseIsActive(type)) return type;
    }
    return PanelType::None;
}

Transform* UIManager::GetUIRoot() {
    if (!m_pUIRoot) {
        // ShowFlowText hangs the pooled texts below the root, so the pool starts afresh when a
        // root has to be found again.
        m_pFlowTextPool.Clear();
        if (Object* root = World::Find("UIRoot")) m_pUIRoot = &root->GetTransform();
    }
    return m_pUIRoot.Get();
}

bool UIManager::BlockUI() const {
    // A touch pad under the pointer doesn't count as interface, and neither does an empty spot.
    return std::ranges::any_of(Touches::FindAt(Touches::PointerPosition()),
                               [](const Object* hit) { return !hit->GetComponent<TouchPad>(); });
}

void UIManager::ActiveInGamePanel(bool active) {
    InGamePanel* hud = InGamePanel::Instance();
    if (!hud) return;
    // Asked before SetActive, which would make the container count as shown already.
    if (active && !hud->m_pRootContainer->IsActiveSelf()) Touches::DropSecondTap();
    hud->m_pRootContainer->SetActive(active);
    if (active) hud->RefreshInfo();
}

void UIManager::ActiveLobbyPanel(bool active) {
    if (!m_pLobbyButtons) return;
    if (active && !m_pLobbyButtons->IsActiveSelf()) Touches::DropSecondTap();
    m_pLobbyButtons->SetActive(active);
}

void UIManager::ActiveAllBGPanel(bool active) {
    ActiveInGamePanelAndMinimap(active);
    ActiveLobbyPanel(active);
}

void UIManager::ActiveInGamePanelAndMinimap(bool active) {
    ActiveInGamePanel(active);
    // The map is switched only while its camera exists too.
    if (MinimapUi* map = MinimapUi::Instance(); map && MinimapCamera::Instance()) map->GetObject().SetActive(active);
}

// The latest call counts, also over an earlier one that still waits.
void UIManager::ActiveCharacterHeadUIRoot(bool active, float delay) {
    m_pHeadUIRootRoutine.Stop();
    m_pHeadUIRootRoutine = Launch(SwitchHeadUIRoot(active, delay));
}

Routine UIManager::SwitchHeadUIRoot(bool active, float delay) {
    co_await Seconds(delay);
    // Looked up after the wait, as the HUD may have gone or changed in the meantime.
    InGamePanel* hud = InGamePanel::Instance();
    if (hud && hud->m_pCharacterHeadUIRoot) hud->m_pCharacterHeadUIRoot->GetObject().SetActive(active);
}

}  // namespace brakken
