// What panels need around them: the managers that outlive all scenes, and a scene with a canvas. Templates are the
// game's own.
#pragma once

#include "engine/input/Input.h"
#include "engine/scene/Templates.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Text.h"
#include "engine/ui/Touch.h"
#include "game/base/core/AssetPathTool.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Language.h"
#include "game/base/services/Services.h"
#include "game/player/menus/Register.h"
#include "game/player/roster/Register.h"
#include "game/player/ui/Register.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/text/TextTable.h"

#include <string>

#include <gtest/gtest.h>

namespace brakken {

// Things are registered once per suite, while managers and canvas are built anew for each test and
// unloaded after it.
class InterfaceScene : public testing::Test {
protected:
    // A derived fixture with a SetUpTestSuite of its own hides this one and has to call it.
    static void SetUpTestSuite() {
        Time::UseFixedFrames();
        SetAssetFolder("assets");
        TextTable::InitLanguage();
        RegisterInterfaceComponents();
        RegisterSoundComponents();
        RegisterServiceComponents();
        RegisterLanguageComponents();
        RegisterUIComponents();
        RegisterMenuComponents();
        RegisterRoster();
        StartInterface();
    }
    void SetUp() override {
        Object* managers = World::Create("Managers");
        managers->AddComponent<GameManager>();
        managers->AddComponent<AssetPathTool>();
        m_pUI = managers->AddComponent<UIManager>();
        BeginScene();
    }
    void TearDown() override { World::UnloadAll(); }

    // Replaces the canvas but keeps the managers, as a change of scene does. The old root goes at
    // once, so a search by name cannot find it beside the new one.
    static void BeginScene() {
        if (Object* old = World::Find("UIRoot")) World::RemoveNow(old);
        World::Create("UIRoot")->AddComponent<Canvas>();
        Frame();
    }
    static void Frame(int count = 1) {
        for (int i = 0; i < count; ++i) World::RunFrame(0);
    }
    // Press and release each get a frame of their own, so that the interface sees both. The button
    // must exist, as the result of the search is dereferenced.
    static void Tap(std::string_view button) {
        Input::PressFinger(1, Touches::MiddleOf(*World::Find(button)));
        Frame();
        Input::ReleaseFinger(1);
        Frame();
    }
    // A missing object and an empty text both give "", so a test that expects "" cannot tell them
    // apart. An object that is found must have a Text.
    static std::string TextOf(std::string_view object) {
        const Object* found = World::Find(object);
        return found ? found->GetComponent<Text>()->GetText() : "";
    }

    UIManager* m_pUI = nullptr;
};

}  // namespace brakken
