// Goods that change hands in the lobby: which buttons stand where, and what each leaves behind.
#include "engine/platform/Preferences.h"
#include "engine/scene/Random.h"
#include "engine/ui/Slider.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Services.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/trade/BlackSmithPanel.h"
#include "game/player/trade/DepositoryPanel.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/MarketPrices.h"
#include "game/player/trade/Register.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/trade/Trader.h"
#include "game/player/trade/WorkTablePanel.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "tests/game/InterfaceScene.h"

#include <filesystem>
#include <map>
#include <sstream>

namespace brakken {
namespace {

using enum EItemType;

// Drives the trade panels the way a player does, by tapping cells, rows and buttons, and then
// compares the slots, coins and messages left behind. The backpack and the depository are the
// lists held by the save itself, reached by pointer, so what the panels change is seen at once.
// Fill writes such a list from a line of words and Show turns it back into one.
class TradeTest : public InterfaceScene {
protected:
    static void SetUpTestSuite() {
        // Another suite in the same process may have filled the catalogs already.
        if (StaticInfo::Instance().m_pCharacterInitialData.size() == 0) FillCatalogs();
        InterfaceScene::SetUpTestSuite();
        RegisterServiceComponents();
        RegisterTrade();
    }
    void SetUp() override {
        m_sFolder = testing::TempDir() + "trade-" + std::to_string(getpid());
        // A folder left by an earlier run with the same process id would bring its stored prices
        // and goods into this one.
        std::filesystem::remove_all(m_sFolder);
        Preferences::Open(m_sFolder);
        // A fixed seed makes the random walk at the end of these tests take the same steps on each
        // run.
        Random::Seed(3);
        InterfaceScene::SetUp();
        auto* game = World::Create("Save")->AddComponent<PersistManager>();
        const auto player = std::make_shared<CharacterPersist>(0, ECharacterType::LostPerson, Team::TeamA);
        game->m_pCharacterPersistList.push_back(player);
        // Points into the player's record, which the save's list keeps alive after the local
        // pointer is gone.
        m_pBackpack = &player->m_pBackPackDataList;
        m_pDepository = &game->m_pDepositoryPersistList;
        Fill(*m_pBackpack, 12);
        Fill(*m_pDepository, 8);
        PlayerProfile::Instance().SetCoin(1000);
    }
    void TearDown() override {
        // The scene goes first, while the preferences are still open; the folder can go only after
        // they are closed.
        InterfaceScene::TearDown();
        Preferences::Close();
        std::filesystem::remove_all(m_sFolder);
    }

    // "Apple7 - Sword1*": what is worn has a star; empty slots at the end are left out.
    static void Fill(StackList& list, int slots, const std::string& things = {}) {
        list.clear();
        std::istringstream words(things);
        for (int i = 0; i < slots; ++i) {
            std::string word;
            // Once the words run out, word stays empty and the slot too, so the list always gets
            // its full number of slots. Words beyond that number are ignored.
            words >> word;
            // The first digit ends the name, so "AppleSeed50" is AppleSeed and 50. Neither "-" nor
            // an empty word has one, and both become an empty slot.
            const size_t digit = word.find_first_of("0123456789", 1);
            const auto type = digit == std::string::npos ? None : ParseEnum<EItemType>(word.substr(0, digit)).value();
            // stoi stops at the star, so "FarmerBoot1*" still counts 1.
            list.emplace_back(i, type, type == None ? 0 : std::stoi(word.substr(digit)), 0);
            list.back().m_bEquip = word.ends_with('*');
        }
    }
    static std::string Show(const StackList& list) {
        std::string text, gap;
        for (const StackItem& slot : list) {
            // The gap gathers spaces and dashes and is written only when a filled slot follows.
            // For an empty slot, Bread and another empty slot, the text becomes " - Bread1"; the
            // last dash stays in the gap, and cutting the first space leaves "- Bread1".
            gap += " ";
            if (slot.IsEmpty()) {
                gap += "-";
                continue;
            }
            text += gap + std::string(EnumName(slot.m_eItemType)) + std::to_string(slot.m_iCount);
            if (slot.m_bEquip) text += "*";
            gap.clear();
        }
        return text.empty() ? text : text.substr(1);
    }
    static int Coins() { return PlayerProfile::Instance().GetCoin(); }

    template <class T>
    T* Panel(PanelType type) {
        return m_pUI->GetActiveUIBase<T>(type);
    }
    // Finds the cell by the address of the slot it shows, so the index counts slots in the list
    // and not cells on the screen. A slot without a cell is a failure. That failure leaves this
    // helper only; the test itself runs on.
    void TapSlot(PanelType panel, int index) {
        auto* grid = Panel<StackItemContainer>(panel);
        ASSERT_TRUE(grid);
        std::vector<StackItemCell*> cells;
        grid->GetObject().GetAllInChildren(cells, false);
        for (StackItemCell* cell : cells) {
            if (cell->m_pSlot == &(*grid->m_pStackItemList)[static_cast<size_t>(index)]) return cell->OnClick();
        }
        FAIL() << "slot " << index << " is not in view";
    }
    template <class Row>
    void TapRow(PanelType panel, EItemType type) {
        std::vector<Row*> rows;
        Panel<UIBase>(panel)->GetObject().GetAllInChildren(rows, false);
        for (Row* row : rows) {
            // Rows that carry no item are passed over, and the first one with the right type is
            // tapped.
            if (row->m_pItemInitial && row->m_pItemInitial->m_eItemType == type) return row->OnClick();
        }
        FAIL() << EnumName(type) << " is not in view";
    }
    static ItemDetailSubPanel* Shown() {
        // Gives null when several details are found as well as when there is none, so callers that
        // use the result at once rely on exactly one being open.
        const std::vector<ItemDetailSubPanel*> shown = World::FindAll<ItemDetailSubPanel>(false);
        return shown.size() == 1 ? shown.front() : nullptr;
    }
    // Names the active buttons in their order under "Actions". "nothing" means that no detail is
    // open, "none" that one is open but offers no button.
    static std::string Buttons() {
        std::string names;
        if (!Shown()) return "nothing";
        for (const Transform* button : Shown()->GetTransform().Find("Actions")->Children()) {
            if (button->GetObject().IsActive()) names += " " + button->GetObject().Name();
        }
        return names.empty() ? "none" : names.substr(1);
    }
    void CloseAll() {
        m_pUI->DisableAllUIBase();
        // Trader is reached without any panel, so it is reset by itself and not left to the
        // closing of the panels.
        Trader::Reset();
    }
    void OpenShop(std::initializer_list<std::pair<EItemType, int>> goods) {
        ShopGoods list;
        for (const auto& [type, stock] : goods)
            list.push_back(std::make_shared<ShopItemData>(type, 9.0f, stock, false));
        // Goods kept from an earlier visit would be shown instead of the ones given here. P0 is
        // wiped along with them, so it has to be set again afterwards.
        Preferences::DeleteAll();
        PlayerProfile::Instance().SetCoin(1000);
        Preferences::SetFloat("P0", 1);
        ShopPanel::ShowShopPanel(list, 1);
    }

    void OpenSeeds() { OpenShop({{CornSeed, 9}}); }
    void OpenDepository() { DepositoryPanel::ShowDepositoryPanel(*m_pDepository); }
    void OpenTable() { WorkTablePanel::ShowWorkTablePanel({IronBullion}); }
    void OpenBackPack() { BackPackPanel::ShowBackPackPanel(); }
    // Member pointers, so that a row of the table below can say which place to open; the call
    // needs the fixture and is made in the loop.
    static constexpr auto kShop = &TradeTest::OpenSeeds, kStore = &TradeTest::OpenDepository,
                          kTable = &TradeTest::OpenTable, kAlone = &TradeTest::OpenBackPack;

    std::string m_sFolder;
    StackList *m_pBackpack = nullptr, *m_pDepository = nullptr;
};

// Each case opens a place, taps one thing and compares the names of the buttons. The same food in
// slot 0 offers other actions beside a shop, a depository, a work table or nothing at all.
TEST_F(TradeTest, ButtonsFitThePlace) {
    // Returns the tap instead of making it, since there is no cell to tap until the case has
    // opened its panel.
    const auto backpack = [this](int slot) { return [this, slot] { TapSlot(PanelType::BackPackPanel, slot); }; };
    const auto openShop = [this] { OpenShop({{Bread, 5}}); };
    const auto openDepository = [this] { DepositoryPanel::ShowDepositoryPanel(*m_pDepository); };
    const auto openTable = [] { WorkTablePanel::ShowWorkTablePanel({Bread}); };
    const auto openSmith = [this] { m_pUI->ShowSurface(PanelType::BlackSmithPanel); };
    const auto tapSmith = [this](EItemType type) {
        return [this, type] { TapRow<BlackSmithRow>(PanelType::BlackSmithPanel, type); };
    };
    const struct {
        const char* m_sCase;
        std::function<void()> m_Open, m_Tap;
        const char* m_sButtons;
    } cases[] = {
        {"a shop's good", openShop, [this] { TapRow<ShopRow>(PanelType::ShopPanel, Bread); }, "BuyOrSale"},
        {"food beside a shop", openShop, backpack(0), "BuyOrSale"},
        {"armour beside a shop", openShop, backpack(1), "BuyOrSale"},
        {"food beside the depository", openDepository, backpack(0), "Switch Deposit"},
        {"armour beside the depository", openDepository, backpack(1), "Equip Deposit"},
        {"stored food", openDepository, [this] { TapSlot(PanelType::DepositoryPanel, 0); }, "Take Sell"},
        {"what can be made", openTable, [this] { TapRow<WorkTableRow>(PanelType::WorkTablePanel, Bread); }, "Make"},
        {"food beside the work table", openTable, backpack(0), "Switch Sell"},
        {"what the smith offers", openSmith, tapSmith(RogueMace), "BuyOrSale"},
        {"what the smith cannot better", openSmith, tapSmith(BallMace_Yellow), "none"},
        {"food by itself", BackPackPanel::ShowBackPackPanel, backpack(0), "Switch Throw"},
        {"armour by itself", BackPackPanel::ShowBackPackPanel, backpack(1), "Equip Throw"},
        {"an empty slot", BackPackPanel::ShowBackPackPanel, backpack(5), "nothing"},
    };
    Fill(*m_pBackpack, 12, "Apple5 LeatherArmor1");
    Fill(*m_pDepository, 8, "Apple5");
    // The smith's mace already stands at BallMace_Yellow, so tapping that row opens a detail with
    // no button, which is "none" and not "nothing".
    PersistManager::Instance()->m_pBlackSmithPersistDict[BallMace] = BallMace_Yellow;
    for (const auto& [name, open, tap, buttons] : cases) {
        open();
        // The panels get a frame after opening, before the tap looks through their cells.
        Frame();
        tap();
        EXPECT_EQ(Buttons(), buttons) << name;
        CloseAll();
    }
}

// One action for each case, judged by both lists, the coins and the message. Where an action is
// refused, for want of room, coins or materials, lists and coins must be just what they were: no
// half of a trade may remain.
TEST_F(TradeTest, NothingIsDoubledAndNothingLost) {
    using Detail = ItemDetailSubPanel;
    constexpr PanelType kMine("BackPackPanel"), kStored("DepositoryPanel");
    const auto buy = [this](int count) {
        return [this, count] {
            TapRow<ShopRow>(PanelType::ShopPanel, CornSeed);
            // The slider has to be set between the tap and the purchase: the tap opens the detail
            // it belongs to, and the purchase reads the count.
            Shown()->GetObject().GetInChildren<Slider>()->SetValue(static_cast<float>(count));
            Shown()->OnBuyOrSale();
        };
    };
    const auto press = [this](void (Detail::*button)(), PanelType panel, int slot) {
        // Captured by copy, because the returned function runs long after press has returned and
        // its parameters are gone. The same holds for the helpers around it.
        return [=, this] {
            TapSlot(panel, slot);
            (Shown()->*button)();
        };
    };
    // Two taps make a move: the first picks a slot up, the second names where it goes. An occupied
    // target changes places with it, in the same list or across the two.
    const auto move = [this](PanelType from, int slot, PanelType to, int target) {
        return [=, this] {
            TapSlot(from, slot);
            TapSlot(to, target);
        };
    };
    const auto make = [this](EItemType type) {
        return [=, this] {
            TapRow<WorkTableRow>(PanelType::WorkTablePanel, type);
            Shown()->OnMake();
        };
    };
    // Both are changes in coins, so a purchase is negative. Scrap brings a fiftieth of the price
    // for a piece, so 50 seeds bring the full price of one.
    const int paid = -2 * RecordOf(CornSeed).m_iPrice, scrap = RecordOf(AppleSeed).m_iPrice * 50 / 50;
    // Each with so many slots in the backpack and in the depository, where "-" is an empty one.
    const struct {
        const char* m_sCase;
        void (TradeTest::*m_Open)();
        // The tight numbers are what make the cases. CornSeed98 and Bread1 fill two slots, and two
        // more seeds fit neither on the stack nor beside it.
        int m_iSlots;
        const char *m_sMine, *m_sStored;
        std::function<void()> m_Act;
        // A bullion takes three minerals. From 7 in a full backpack 4 would remain and hold their
        // slot, so it is refused; from exactly 3 the slot comes free and the bullion lies there.
        const char *m_sMineAfter, *m_sStoredAfter;
        // What the action alone adds or takes, not the coins left in the end.
        int m_iCoins;
        // Left empty where no message is compared; such a case doesn't prove that none appeared.
        const char* m_sMessage;
    } cases[] = {
        {"buy", kShop, 3, "Bread1", "", buy(2), "Bread1 CornSeed2", "", paid, "购买成功"},
        {"buy onto a stack", kShop, 2, "Bread1 CornSeed1", "", buy(2), "Bread1 CornSeed3", "", paid, "购买成功"},
        {"buy without room", kShop, 2, "Bread1 CornSeed98", "", buy(2), "Bread1 CornSeed98", "", 0, "背包空间不足"},
        {"buy without coins", kShop, 3, "", "", buy(99), "", "", 0, "金币不足"},
        {"sell", kShop, 2, "AppleSeed50 Bread1", "", press(&Detail::OnBuyOrSale, kMine, 0), "- Bread1", "", scrap,
         "出售成功"},
        {"deposit", kStore, 2, "AppleSeed5", "AppleSeed2", press(&Detail::OnDeposit, kMine, 0), "", "AppleSeed7", 0,
         ""},
        {"deposit without room", kStore, 2, "AppleSeed5", "AppleSeed97 Bread1", press(&Detail::OnDeposit, kMine, 0),
         "AppleSeed5", "AppleSeed97 Bread1", 0, "空间不足"},
        {"take", kStore, 2, "Bread1", "AppleSeed5", press(&Detail::OnTake, kStored, 0), "Bread1 AppleSeed5", "", 0, ""},
        {"take without room", kStore, 2, "Bread1 Pizza1", "AppleSeed5", press(&Detail::OnTake, kStored, 0),
         "Bread1 Pizza1", "AppleSeed5", 0, "空间不足"},
        {"sell what is stored", kStore, 2, "", "AppleSeed50", press(&Detail::OnSell, kStored, 0), "", "", scrap,
         "出售成功"},
        {"exchange across", kStore, 2, "Bread1", "AppleSeed5", move(kMine, 0, kStored, 0), "AppleSeed5", "Bread1", 0,
         ""},
        {"move within", kAlone, 3, "Bread1 AppleSeed5", "", move(kMine, 0, kMine, 2), "- AppleSeed5 Bread1", "", 0, ""},
        {"destroy", kAlone, 2, "Bread1 AppleSeed5", "", press(&Detail::OnThrow, kMine, 1), "Bread1", "", 0, ""},
        {"put on", kAlone, 2, "FarmerBoot1", "", press(&Detail::OnEquip, kMine, 0), "FarmerBoot1*", "", 0,
         "农靴装备成功"},
        {"take off", kAlone, 2, "FarmerBoot1*", "", press(&Detail::OnEquip, kMine, 0), "FarmerBoot1", "", 0, ""},
        {"put on another", kAlone, 2, "FarmerBoot1* FarmerBoot_Gray1", "", press(&Detail::OnEquip, kMine, 1),
         "FarmerBoot1 FarmerBoot_Gray1*", "", 0, "粗糙的农靴装备成功"},
        {"deposit what is worn", kStore, 2, "FarmerBoot1*", "", press(&Detail::OnDeposit, kMine, 0), "", "FarmerBoot1",
         0, ""},
        {"take what is better", kStore, 2, "FarmerBoot_Gray1*", "FarmerBoot1", press(&Detail::OnTake, kStored, 0),
         "FarmerBoot_Gray1 FarmerBoot1*", "", 0, "农靴装备成功"},
        {"use in the lobby", kAlone, 2, "AppleSeed5", "", press(&Detail::OnSwitch, kMine, 0), "AppleSeed5", "", 0,
         "进入游戏后使用"},
        {"make", kTable, 2, "IronMineral7", "", make(IronBullion), "IronMineral4 IronBullion1", "", 0, "制作成功"},
        {"make where the materials lay", kTable, 2, "IronMineral3 Bread1", "", make(IronBullion), "IronBullion1 Bread1",
         "", 0, "制作成功"},
        {"make without room", kTable, 2, "IronMineral7 Bread1", "", make(IronBullion), "IronMineral7 Bread1", "", 0,
         "背包空间不足"},
        {"make without materials", kTable, 2, "IronMineral2", "", make(IronBullion), "IronMineral2", "", 0,
         "缺少:铁矿"},
    };
    for (const auto& [name, open, slots, mine, stored, act, mineAfter, storedAfter, coins, message] : cases) {
        SCOPED_TRACE(name);
        // Both lists are rebuilt for each case, since the one before has changed them.
        Fill(*m_pBackpack, slots, mine);
        Fill(*m_pDepository, slots, stored);
        (this->*open)();
        Frame();
        // Read after opening, because OpenShop sets the coins to 1000, and that must not count as
        // part of the trade.
        const int before = Coins();
        act();
        EXPECT_EQ(Show(*m_pBackpack), mineAfter);
        EXPECT_EQ(Show(*m_pDepository), storedAfter);
        EXPECT_EQ(Coins() - before, coins);
        if (*message) {
            EXPECT_EQ(TextOf("PopMessage"), message);
        }
        CloseAll();
        Frame(400);  // the messages go
    }
}

// A worn bag adds slots at the end, and stays where it is as long as something is in them.
TEST_F(TradeTest, ABagInUseStays) {
    const PanelType mine = PanelType::BackPackPanel, stored = PanelType::DepositoryPanel;
    const auto press = [&, this](void (ItemDetailSubPanel::*button)()) {
        // A refused action leaves the detail open. A second tap on the same slot would let go of
        // the bag, so it is tapped only when nothing is shown.
        if (!Shown()) TapSlot(mine, 0);
        (Shown()->*button)();
        EXPECT_EQ(TextOf("PopMessage"), "背包格子内存在物品");
    };
    // The numbers below rest on this: five slots of his own and three from the bag make eight, and
    // the bread at index 5 lies in the first one that the bag adds.
    ASSERT_EQ(RecordOf(LightBag).m_iSpace, 3);
    Fill(*m_pBackpack, 8, "LightBag1* - - - - Bread1");
    DepositoryPanel::ShowDepositoryPanel(*m_pDepository);
    Frame();
    press(&ItemDetailSubPanel::OnDeposit);
    press(&ItemDetailSubPanel::OnEquip);
    TapSlot(mine, 0);
    TapSlot(stored, 0);  // to move it there
    EXPECT_EQ(Show(*m_pBackpack), "LightBag1* - - - - Bread1");
    EXPECT_EQ(Show(*m_pDepository), "");

    CloseAll();
    BackPackPanel::ShowBackPackPanel();
    Frame();
    press(&ItemDetailSubPanel::OnThrow);
    TapSlot(mine, 0);  // lets go of it
    // The bread moves from slot 5 to slot 1, out of the bag's three slots. Now the bag can be
    // taken off, and the list shrinks from eight slots to five.
    TapSlot(mine, 5);
    TapSlot(mine, 1);
    TapSlot(mine, 0);
    Shown()->OnEquip();
    EXPECT_EQ(Show(*m_pBackpack), "LightBag1 Bread1");
    EXPECT_EQ(m_pBackpack->size(), 5u);
}

TEST_F(TradeTest, TradeMovesPrices) {
    const ETown town = ETown::Town3;
    GameManager::Instance->m_eTown = town;
    // A town without a stored factor reads as 0, so one is stored before any rate is compared.
    EXPECT_EQ(MarketPrices::GetTownFactor(town), 0);
    Preferences::SetFloat("P20", 1);
    const auto rate = [town](EItemType type) { return MarketPrices::GetPriceRate(town, type); };
    const float base = MarketPrices::GetBaseSaleRate(town, Diamond);
    EXPECT_FLOAT_EQ(rate(Diamond), base);
    // Twenty pieces raise two things by 0.1: the factor of the whole town, which goes from 1 to
    // 1.1, and the rate of bread alone.
    MarketPrices::RecordTrade(town, Bread, 20);
    EXPECT_FLOAT_EQ(MarketPrices::GetTownFactor(town), 1.1f);
    // The rate of the good is held between 0.6 and 1.4 first and multiplied by the town's factor
    // afterwards, so the result itself may leave that range.
    EXPECT_FLOAT_EQ(rate(Bread), std::clamp(MarketPrices::GetBaseSaleRate(town, Bread) + 0.1f, 0.6f, 1.4f) * 1.1f);
    // At 60 frames a second this is 301 seconds, just past the five minutes. The bread's own rise
    // is gone, while the town keeps its 1.1.
    Frame(301 * 60);
    EXPECT_FLOAT_EQ(rate(Bread), MarketPrices::GetBaseSaleRate(town, Bread) * 1.1f) << "forgotten after five minutes";
    // At the pace above, 500 pieces would take off 2.5 and leave the factor below zero; it stops
    // at 0.4. The bread stops at 0.6, which makes a rate of 0.24.
    MarketPrices::RecordTrade(town, Bread, -500);
    EXPECT_FLOAT_EQ(MarketPrices::GetTownFactor(town), 0.4f);
    EXPECT_FLOAT_EQ(rate(Bread), 0.6f * 0.4f);
    // Four diamonds bring four fiftieths of the price, rounded down, and the town's low factor has
    // no part in it.
    EXPECT_EQ(MarketPrices::PriceToSell(RecordOf(Diamond), 4), RecordOf(Diamond).m_iPrice * 4 / 50) << "scrap";
    EXPECT_EQ(MarketPrices::PriceToBuy(RecordOf(AppleSeed), 1), 1) << "nothing is free where all is cheap";
}

TEST_F(TradeTest, AShopKeepsItsGoodsForAWhile) {
    const auto shown = [this] {
        std::string text;
        for (const auto& good : Panel<ShopPanel>(PanelType::ShopPanel)->m_pShopItemDataList) {
            text += std::string(EnumName(good->m_eItemType)) + std::to_string(good->m_iCurrentCount) + " ";
        }
        return text;
    };
    // Comes back to the same shop 1 with other goods on offer. What is returned tells whether the
    // shop took them or kept what it had.
    const auto reopen = [&, this](const ShopGoods& goods) {
        CloseAll();
        ShopPanel::ShowShopPanel(goods, 1);
        return shown();
    };
    OpenShop({{Bread, 1}, {Apple, 2}, {Pizza, ShopItemData::kUnlimited}});
    Frame();
    EXPECT_EQ(shown(), "Bread1 Apple2 Pizza-9999 ");
    // Buys one of each. The only bread is gone and leaves the list, two apples become one, and the
    // unlimited pizza keeps its -9999.
    for (const EItemType type : {Bread, Apple, Pizza}) {
        TapRow<ShopRow>(PanelType::ShopPanel, type);
        Shown()->OnBuyOrSale();
    }
    const auto fresh = std::make_shared<ShopItemData>(Corn, 9.0f, 5, false);
    EXPECT_EQ(reopen({fresh}), "Apple1 Pizza-9999 ");
    // After 141 seconds the old goods have run out of time and the offered ones take their place;
    // the egg has a stock of 0 and is left out.
    Frame(141 * 60);
    const auto soldOut = std::make_shared<ShopItemData>(Egg, 9.0f, 0, false);
    EXPECT_EQ(reopen({fresh, soldOut}), "Corn5 ");
    // Underscores part the entries and a bar parts type from count. "nonsense" has no count and
    // "3|x" no number for one, so both are dropped, and the apple with its 4 is read.
    Preferences::SetText("ShopData1", "nonsense_3|x_" + std::to_string(static_cast<int>(Apple)) + "|4");
    EXPECT_EQ(reopen({}), "Apple4 ");
    // Another count than the 5 shown before, so that new goods can be told from those the shop had
    // kept.
    fresh->m_iCurrentCount = 9;
    // Hands the open panel its new goods without closing it; they come into view with the reset on
    // the next line.
    Panel<ShopPanel>(PanelType::ShopPanel)->InitArgs({ShopGoods{fresh}, 1});
    ResetShopRefreshTimes();
    EXPECT_EQ(shown(), "Corn9 ") << "a video brings new goods at once";
    // Has 0.0f where the other goods have 9.0f. It appears when the sold out egg would leave the
    // shop empty, and again beside a lone seed.
    const auto rare = std::make_shared<ShopItemData>(Beef, 0.0f, 3, false);
    Panel<ShopPanel>(PanelType::ShopPanel)->InitArgs({ShopGoods{soldOut, rare}, 1});
    ResetShopRefreshTimes();
    EXPECT_EQ(shown(), "Beef3 ") << "nobody comes to an empty shop while anything is left";
    const auto seed = std::make_shared<ShopItemData>(CarrotSeed, 9.0f, 2, false);
    Panel<ShopPanel>(PanelType::ShopPanel)->InitArgs({ShopGoods{seed, rare}, 1});
    ResetShopRefreshTimes();
    EXPECT_EQ(shown(), "Beef3 CarrotSeed2 ") << "seeds alone sell in no other town";
}

// The least a work station needs to stand in the world: a unit that can be removed, with no fields
// of its own to describe.
class Station : public Unit {
public:
    static void Describe(Fields&) {}
};

TEST_F(TradeTest, AStationMakesWhatIsOrderedUntilItIsGone) {
    StackList queue;
    Fill(queue, 1);
    float due = 0;
    auto* build = World::Create("Furnace")->AddComponent<Station>();
    // The station gets the address of the queue and a function that notes when the work is due;
    // both reach into this test's own variables.
    const WorkStation station{build, Furnace, &queue, nullptr, [&due](float time) { due = time; }, {}};
    // Three formulas are learnt, but only the gold bullion belongs to a furnace. With the iron
    // bullion given below that makes two rows.
    PersistManager::Instance()->m_pFormulaPersistList = {GoldBullion, Pizza, Workbench_Gray};
    Fill(*m_pBackpack, 2, "IronMineral9 Bread1");
    WorkTablePanel::ShowWorkTablePanel({IronBullion}, station, false);
    Frame();
    std::vector<WorkTableRow*> rows;
    Panel<UIBase>(PanelType::WorkTablePanel)->GetObject().GetAllInChildren(rows, false);
    EXPECT_EQ(rows.size(), 2u) << "its own, and the bullion that was learnt";
    TapRow<WorkTableRow>(PanelType::WorkTablePanel, IronBullion);
    Shown()->OnMake();
    EXPECT_EQ(Show(*m_pBackpack), "IronMineral6 Bread1");
    // At a station the product goes into its queue and not into the backpack, which only pays the
    // three minerals.
    EXPECT_EQ(Show(queue), "IronBullion1");
    // No frame has run since the order, so the played time is still the one from which the station
    // counted.
    EXPECT_FLOAT_EQ(due, FrameTime::m_fPlayedTime + RecordOf(IronBullion).m_fMakeTime);

    // The panel is still open when its station vanishes, and has to close by itself within the
    // next 60 frames.
    World::Remove(&build->GetObject());
    Frame(60);
    EXPECT_EQ(m_pUI->ActiveUICount(), 0);
}

// Whatever a player taps, he has the same in the end.
TEST_F(TradeTest, MovingAboutKeepsAll) {
    // Three large stacks of apple seeds can't all merge into one, and there is a bag on either
    // side, so moves run into full stacks and changing numbers of slots.
    Fill(*m_pBackpack, 14, "LightBag1 LeatherArmor1 AppleSeed60 AppleSeed60 FarmerBoot1 IronMineral9 Bread1");
    Fill(*m_pDepository, 12, "HeavyBag1 FarmerBoot_Green1 AppleSeed50 LeatherArmor_Gray1 IronMineral80 Pizza1");
    // Sums the counts by type over both lists, so moving, splitting or merging stacks changes
    // nothing here, while a lost or doubled piece does.
    const auto all = [this] {
        std::map<EItemType, int> counts;
        for (const StackList* list : {m_pBackpack, m_pDepository}) {
            for (const StackItem& slot : *list) counts[slot.m_eItemType] += slot.m_iCount;
        }
        return counts;
    };
    const auto before = all();
    // Takes the slots of worn bags off the size. With the light bag on, 17 slots less 3 give 14
    // again.
    const auto slotsOf = [](const StackList& list) {
        int worn = 0;
        for (const StackItem& slot : list) worn += slot.m_bEquip ? slot.m_pItemInitial->m_iSpace : 0;
        return static_cast<int>(list.size()) - worn;
    };
    DepositoryPanel::ShowDepositoryPanel(*m_pDepository);
    Frame();
    using Detail = ItemDetailSubPanel;
    // The order matters: the numbers 0, 1 and 2 chosen in the loop pick from this list.
    void (Detail::*const buttons[])() = {&Detail::OnDeposit, &Detail::OnTake, &Detail::OnEquip};
    for (int i = 0; i < 4000; ++i) {
        // The upper end of Range is left out, as the slot index below needs, so this is one chance
        // in two.
        const bool isMine = Random::Range(0, 2) == 0;
        StackList& list = isMine ? *m_pBackpack : *m_pDepository;
        TapSlot(isMine ? PanelType::BackPackPanel : PanelType::DepositoryPanel,
                Random::Range(0, std::min(static_cast<int>(list.size()), 20)));
        if (Shown() && Random::Range(0, 3) == 0) {
            // Half the time the choice is Equip, otherwise Deposit for the backpack and Take for
            // the depository. Equip is skipped on the depository's side, where stored things don't
            // offer it.
            const int button = Random::Range(0, 2) == 0 ? 2 : isMine ? 0 : 1;
            if (isMine || button == 1) (Shown()->*buttons[button])();
        }
        // Sorting the backpack now and then must keep the sums too, even in the middle of a move.
        if (i % 50 == 0) Panel<StackItemContainer>(PanelType::BackPackPanel)->OnArrangement();
        // Checked after each step, so the number and the two lists in the message belong to the
        // very step that broke it.
        ASSERT_EQ(all(), before) << i << ": " << Show(*m_pBackpack) << " | " << Show(*m_pDepository);
        ASSERT_EQ(slotsOf(*m_pBackpack), 14) << i << ": a worn bag adds its slots, and nothing else does";
        ASSERT_EQ(m_pDepository->size(), 12u);
    }
}

}  // namespace
}  // namespace brakken
