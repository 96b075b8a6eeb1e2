/*
 * Tries out one panel layout without a player: builds it in a scratch scene, collects what goes
 * wrong and hands the messages back. CheckPanel first sorts out files that are no panels, then
 * listens to the log, makes a root with a canvas and copies the template under it. CheckButtons
 * then probes the middle of each button in that copy. Both the log listener and the probing write
 * to one list of errors, which is why the listener stays until the scene has been taken down
 * again.
 */
#include "game/player/ui/PanelCheck.h"

#include "engine/platform/Log.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasLayout.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Touch.h"
#include "game/player/ui/UIBase.h"
#include "game/player/ui/UIManager.h"

#include <filesystem>

namespace brakken {

namespace {

// Buttons that something else lies over.
void CheckButtons(const Object& panel, const std::string& name, std::vector<std::string>& errors) {
    // The copy has only just been made, so positions are worked out here before anything asks for
    // the middle of a button.
    CanvasLayout::Run();
    std::vector<Plate*> buttons;
    panel.GetAllInChildren(buttons, false);
    for (const Plate* button : buttons) {
        const Object& object = button->GetObject();
        if (!button->IsInEffect() || object.GetInParents<ScrollView>()) continue;  // off, or maybe out of sight
        const std::vector<Object*>& found = Touches::FindAt(Touches::MiddleOf(object));
        // Only the first object found counts. If it belongs to the button's own subtree, the touch
        // still lands on the button; if nothing is found at all, nothing is reported.
        if (found.empty() || found.front()->GetTransform().IsBelow(object.GetTransform())) continue;
        errors.push_back(name + ": no finger reaches " + object.Name() + " below " + found.front()->Name());
    }
}

}  // namespace

std::vector<std::string> CheckPanel(const std::string& path) {
    const std::filesystem::path file(path);
    // Only files directly in UI pass: UI/ShopPanel gives the name ShopPanel, while a file in
    // UI/Parts has the parent Parts and returns an empty list.
    if (file.parent_path().filename() != "UI") return {};  // a piece
    const std::string name = file.stem();
    // Looks up the template by its path, for instance UI/ShopPanel, and yields null both when
    // there is no template and when it has no UIBase. It runs twice: once as a test, and once to
    // fetch what is copied.
    const auto panelOf = [&name]() -> UIBase* {
        const Object* original = Templates::Find(PanelType(name).Path());
        return original ? original->GetComponent<UIBase>() : nullptr;
    };
    std::vector<std::string> errors;
    try {
        if (!panelOf()) return {};
    } catch (const std::exception&) {
        return {};  // the check of the file itself says why
    }

    StartInterface();
    // The lambda holds references to the local name and errors, so it has to be taken off the log
    // before this function returns.
    const int listener = Log::Listen([&](std::string_view text, std::string_view, ELog kind) {
        if (kind == ELog::Error) errors.push_back(name + ": " + std::string(text));
    });
    // Stays null if a manager already exists, so that the cleanup below removes only a manager
    // that was made here.
    Object* managers = UIManager::Instance() ? nullptr : World::Create("Managers");
    if (managers) managers->AddComponent<UIManager>();
    Object* root = World::Create("UIRoot");
    root->AddComponent<Canvas>();
    Guard("Opening", [&] { CheckButtons(*World::Copy(panelOf()->GetObject(), &root->GetTransform()), name, errors); });
    // The root goes before the manager, so the panel still finds UIManager while it is taken down.
    // Errors logged meanwhile are still collected.
    World::RemoveNow(root);
    if (managers) World::RemoveNow(managers);
    Log::StopListening(listener);
    return errors;
}

}  // namespace brakken
