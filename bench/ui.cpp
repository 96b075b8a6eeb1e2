// What the interface costs: a HUD at rest, labels that move in each frame, texts that change. Long lists: goods.cpp.
#include "engine/render/Window.h"
#include "engine/scene/Templates.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasLayout.h"
#include "engine/ui/Image.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/base/core/GameManager.h"
#include "game/program/Rooms.h"

#include <string>

#include <benchmark/benchmark.h>

namespace brakken {
namespace {

// The HUD in a hidden window, with 100 labels over heads.
struct Hud {
    Hud() {
        // The window and the interface are opened once per process, while the objects below are
        // made for each Hud and unloaded in its destructor.
        static bool isOpen = false;
        if (!isOpen) {
            WindowSettings settings;
            settings.m_bOffscreen = true;
            Window::Open(settings);
            Time::UseFixedFrames();
            RegisterRooms();  // the HUD has signs and buttons of many
            StartInterface();
            isOpen = true;
        }
        World::Create("Managers")->AddComponent<GameManager>();
        Object* root = World::Create("UIRoot");
        root->AddComponent<Canvas>();
        World::Copy(*Templates::Find("UI/InGamePanel"), &root->GetTransform());
        // Labels is looked up by name in the world, so the panel must have been copied before. If
        // there is none, the parent is null.
        Transform* labels = World::Find("Labels") ? &World::Find("Labels")->GetTransform() : nullptr;
        for (int i = 0; i < 100; ++i) {
            Object* label = World::Copy(*Templates::Find("UI/InfoUICharacter"), labels);
            // Neither Name nor its Text is checked for null, so the template has to keep both. The
            // same eight characters in each label make them all equally long.
            label->GetTransform().Find("Name")->GetObject().GetComponent<Text>()->SetText("熟练英格兰长弓兵");
            // These pointers are valid until the destructor unloads the world.
            m_pLabels.push_back(label->GetComponent<Rectangle>());
        }
        // The first frames do the work that comes once with new objects, so that it stays out of
        // the measured loops.
        World::RunFrame(0);
        World::RunFrame(0);
    }
    ~Hud() { World::UnloadAll(); }
    std::vector<Rectangle*> m_pLabels;
};

void HudAtRest(benchmark::State& state) {
    const Hud hud;
    // Nothing changes between two runs, so this is what the layout costs when it has nothing new
    // to do.
    for (auto _ : state) CanvasLayout::Run();
}
BENCHMARK(HudAtRest)->Unit(benchmark::kMicrosecond);

void HundredLabelsMove(benchmark::State& state) {
    const Hud hud;
    float shift = 0;
    for (auto _ : state) {
        shift += 0.37f;
        for (size_t i = 0; i < hud.m_pLabels.size(); ++i) {
            // The labels stand 10 apart, from -500 for the first to 490 for the last, plus the
            // shift. As the shift differs from the last iteration, all 100 have to be placed
            // again.
            hud.m_pLabels[i]->SetAnchoredPosition({static_cast<float>(i) * 10 - 500 + shift, shift});
        }
        // The shift starts over after 271 steps, when 271 * 0.37 = 100.27 passes the limit, so the
        // labels do not wander off without end.
        if (shift > 100) shift = 0;
        CanvasLayout::Run();
    }
}
BENCHMARK(HundredLabelsMove)->Unit(benchmark::kMicrosecond);

void HealthChanges(benchmark::State& state) {
    const Hud hud;
    Image* bar = World::Find("Health")->GetTransform().Find("Bar")->GetObject().GetComponent<Image>();
    float amount = 0;
    for (auto _ : state) {
        // Rises by 0.01 until it is above 0.9 and then falls to 0, so the amount is a new one in
        // each iteration and the bar never counts as unchanged.
        amount = amount > 0.9f ? 0 : amount + 0.01f;
        bar->SetFillAmount(amount);
        CanvasLayout::Run();
    }
}
BENCHMARK(HealthChanges)->Unit(benchmark::kMicrosecond);

void LongTextIsLaidOut(benchmark::State& state) {
    std::string text;
    // Ten copies of one passage make a text long enough to need many lines.
    for (int i = 0; i < 10; ++i)
        text += "土匪又来了。先让村民晋升，为战斗做准备，再去击杀附近的土匪，回来向我汇报战果。";
    TextLayout layout;
    // No Hud is made here, so this is the cost of the text layout alone, without a canvas. The
    // same layout object is built again each time.
    for (auto _ : state) layout.Build(text, {24, 1.5f, 500});
}
BENCHMARK(LongTextIsLaidOut)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace brakken
