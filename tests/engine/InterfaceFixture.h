// Builds widgets on a canvas of 1280 x 720 units and touches them, without a window.
#pragma once

#include "engine/input/Input.h"
#include "engine/scene/Templates.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Rectangle.h"

#include <string>

#include <gtest/gtest.h>

namespace brakken {

class InterfaceFixture : public testing::Test {
protected:
    static void SetUpTestSuite() {
        RegisterInterfaceComponents();
        Time::UseFixedFrames();
        StartInterface();
    }
    // Fingers that a test left down are let go first, and a frame carries that to the widgets
    // while they still exist. Unloading comes last, so no old UIRoot remains.
    void TearDown() override {
        Input::ReleaseAll();
        Frame();
        World::UnloadAll();
    }

    // The text goes under the children key of the root, so it must be a YAML list. The frame gives
    // the new widgets one update before a test looks.
    static void Build(const std::string& children) {
        SceneFiles::Build(Value::Parse("name: UIRoot\nCanvas:\nchildren:\n" + children, "test.yaml"), nullptr, false);
        Frame();
    }
    static void Frame(int count = 1) {
        for (int i = 0; i < count; ++i) World::RunFrame(0);
    }
    // Build has to come first, as the root is used unasked. A path that leads nowhere gives null.
    template <class T>
    static T* Get(std::string_view path) {
        Transform* found = World::Find("UIRoot")->GetTransform().Find(path);
        return found ? found->GetObject().GetComponent<T>() : nullptr;
    }
    // Points are canvas units from the middle of the screen.
    static void Press(const Vec2& point, int finger = 1) { Input::PressFinger(finger, Canvas::ToPixels(point)); }
    static void Move(const Vec2& point, int finger = 1) { Input::MoveFinger(finger, Canvas::ToPixels(point)); }
    static void Release(int finger = 1) { Input::ReleaseFinger(finger); }
    // Down and up fall into separate frames, so the interface can see the finger rest.
    static void Tap(const Vec2& point) {
        Press(point);
        Frame();
        Release();
        Frame();
    }
};

}  // namespace brakken
