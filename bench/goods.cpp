// Panels of goods: a depository of 2,000 rows opens and scrolls, and a trade is saved.
#include "engine/platform/Preferences.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/base/services/Services.h"
#include "game/player/trade/DepositoryPanel.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/Register.h"
#include "game/player/ui/Register.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/catalogs/Catalogs.h"

#include <filesystem>

#include <benchmark/benchmark.h>
#include <unistd.h>

namespace brakken {
namespace {

// Times opening, scrolling and selling in a depository panel with 8,000 filled slots. Each
// benchmark calls Prepare, then its loop around Open, then Finish. Prepare registers the component
// kinds once per process, but opens the preferences and creates the managers each time, because
// Finish unloads the world, closes the preferences and deletes their folder.
constexpr int kSlots = 8000;

std::string Folder() {
    return std::filesystem::temp_directory_path() / ("bench-goods-" + std::to_string(getpid()));
}

void Prepare() {
    static const bool isReady = [] {
        if (!std::filesystem::exists(AssetFolder())) SetAssetFolder("../../assets");
        Time::UseFixedFrames();
        FillCatalogs();
        RegisterInterfaceComponents();
        RegisterUIComponents();
        RegisterServiceComponents();
        RegisterTrade();
        StartInterface();
        return true;
    }();
    (void)isReady;
    // From here on the work is repeated for each benchmark, since Finish has undone it.
    Preferences::Open(Folder());
    World::Create("Game")->AddComponent<GameManager>();
    World::Create("Interface")->AddComponent<UIManager>();
    World::Create("UIRoot")->AddComponent<Canvas>();
    auto& game = *World::Create("Save")->AddComponent<PersistManager>();
    game.CreateSaveData();
    for (int i = 0; i < kSlots; ++i) {
        StackList& list = game.m_pDepositoryPersistList;
        // The list may be shorter than kSlots after CreateSaveData. As i goes up by one, a missing
        // slot is always the next one at the end, so one emplace_back is enough for the index
        // below.
        if (i >= static_cast<int>(list.size())) list.emplace_back(i);
        // The product is taken modulo 1100 before 285 is added: slot 30 gives 1110 % 1100 = 10 and
        // so type 295. As 37 and 1100 have no common factor, any 1,100 slots in a row hold
        // different types, from 285 to 1384.
        list[static_cast<size_t>(i)] = StackItem(i, static_cast<EItemType>(285 + i * 37 % 1100), 1, 0);
    }
}

DepositoryPanel& Open() {
    DepositoryPanel::ShowDepositoryPanel(PersistManager::Instance()->m_pDepositoryPersistList);
    // One frame passes between the request and the use of the panel; OpenDepository measures it
    // too.
    World::RunFrame(0);
    return *UIManager::Instance()->GetUIBase<DepositoryPanel>(PanelType::DepositoryPanel);
}

void Finish() {
    // The objects go while the preferences are still open, and the folder is deleted only after
    // they are closed.
    World::UnloadAll();
    Preferences::Close();
    std::filesystem::remove_all(Folder());
}

void OpenDepository(benchmark::State& state) {
    Prepare();
    for (auto _ : state) {
        Open();
        // Closes the panel so that the next iteration has to open it again.
        UIManager::Instance()->DisableAllUIBase();
    }
    Finish();
}
BENCHMARK(OpenDepository)->Unit(benchmark::kMillisecond);

void ScrollDepository(benchmark::State& state) {
    Prepare();
    auto* list = Open().GetObject().GetInChildren<ListView>();
    int row = 0;
    for (auto _ : state) {
        // Moves on by three rows a frame and wraps at the end: with 2,000 rows, 1998 is followed
        // by 2001 % 2000 = 1, so the next round stops at other rows.
        list->ScrollTo(row = (row + 3) % (kSlots / StackItemContainer::kCellsPerRow));
        World::RunFrame(0);
    }
    Finish();
}
BENCHMARK(ScrollDepository)->Unit(benchmark::kMillisecond);

void SellAndSave(benchmark::State& state) {
    Prepare();
    DepositoryPanel& panel = Open();
    int slot = 0;
    for (auto _ : state) {
        // Clears the selection of the last sale, so that each click starts from the same state.
        StackItemContainer::Deselect();
        panel.OnCellClicked(slot, (*panel.m_pStackItemList)[static_cast<size_t>(slot)]);
        panel.m_pItemDetailSubPanel->OnSell();
        World::RunFrame(0);
        // Going on to the next slot gives each sale a fresh item; only after 8,000 sales does it
        // come back to slots already sold.
        slot = (slot + 1) % kSlots;
    }
    Finish();
}
BENCHMARK(SellAndSave)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace brakken
