// What is won, and how it is shown.
#include "engine/ui/Rectangle.h"
#include "game/player/menus/LootPanel.h"
#include "game/player/menus/Register.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"
#include "tests/game/InterfaceScene.h"

namespace brakken {
namespace {

// Checks when two rewards count as the same, how the loot panel sets them out in rows, and how
// long the loot message stays. The menu components are registered once for the suite, on top of
// what the interface scene sets up. The tests open surfaces through the interface manager with a
// list of rewards, and Read turns a row of cells into text that can be compared.
class LootTest : public InterfaceScene {
protected:
    static void SetUpTestSuite() {
        if (StaticInfo::Instance().m_pCharacterInitialData.size() == 0) FillCatalogs();
        InterfaceScene::SetUpTestSuite();
        RegisterMenuComponents();
    }
    // The names that can be read in a row, and "-" for each empty slot.
    static std::string Read(const Object& row) {
        std::vector<LootCell*> cells;
        row.GetAllInChildren(cells);
        std::string result;
        for (const LootCell* cell : cells) {
            const Object& name = cell->GetTransform().Find("Name")->GetObject();
            const Object& slot = cell->GetTransform().Find("Slot")->GetObject();
            // A cell whose slot is hidden adds nothing, so a short row gives a short text. Each
            // cell that is read ends with a space, the last one too.
            if (!slot.IsActive()) continue;
            result += (name.IsActive() ? name.GetComponent<Text>()->GetText() : "-") + " ";
        }
        return result;
    }
};

TEST_F(LootTest, SameRewardsAreToldFromOthers) {
    // The last number is the weight and the one before it the count, as the text of breads below
    // shows. Without a type the first number is an amount of coins.
    const StackUnitBase coins(1000, 1), more(5000, 1), bread(EItemType::Bread, 1000, 1), breads(EItemType::Bread, 2, 1),
        knight(ECharacterType::EnglandKnight, 1, 1);
    EXPECT_TRUE(coins.SameAs(&coins));
    // Coins differ by their amount, 1000 against 5000, while 1000 loaves and 2 loaves are the same
    // reward.
    EXPECT_FALSE(coins.SameAs(&more));
    EXPECT_FALSE(coins.SameAs(&bread));
    EXPECT_TRUE(bread.SameAs(&breads)) << "the count does not matter";
    EXPECT_FALSE(bread.SameAs(nullptr));
    EXPECT_TRUE(StackUnitBase::AllSame(&bread, &breads, &bread));
    EXPECT_FALSE(StackUnitBase::AllSame(&bread, &breads, &knight));
    // A null among them makes the answer false, as it does in SameAs.
    EXPECT_FALSE(StackUnitBase::AllSame(&bread, nullptr, &bread));
    EXPECT_EQ(breads.ToString(), "[StackUnitBase] Type:Item  ItemType:Bread  Count:2  Weight:1");
}

TEST_F(LootTest, StandsInRowsOfSeven) {
    // Coins and a loaf with count 0, which shows as an empty slot. The resizes add 8 people and 2
    // apples, 12 rewards in all: a row of 7 with 5 of the people, then a row of 5 with the other 3
    // and the apples.
    RewardList loot{{250, 1}, {EItemType::Bread, 0, 1}};
    loot.resize(10, {ECharacterType::LostPerson, 1, 1});
    loot.resize(12, {EItemType::Apple, 2, 1});
    int closed = 0;
    m_pUI->ShowSurface(PanelType::LootPanel, {loot, Team::TeamA});
    auto* panel = m_pUI->GetUIBase<LootPanel>(PanelType::LootPanel);
    // Closing the panel calls this, and it has to do so exactly once.
    panel->m_pCallBackAction = [&closed] { ++closed; };
    Frame(2);
    std::vector<LootRow*> rows;
    panel->GetObject().GetAllInChildren(rows, false);
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(Read(rows[0]->GetObject()), "250 金币 - 你 你 你 你 你 ");
    EXPECT_EQ(Read(rows[1]->GetObject()), "你 你 你 苹果 苹果 ");
    panel->OnClose();
    EXPECT_EQ(closed, 1);
}

TEST_F(LootTest, NewsGoByItself) {
    const RewardList gain{{EItemType::Bread, 1, 1}};
    m_pUI->ShowSurface(PanelType::LootPanel);
    m_pUI->ShowSurface(PanelType::LootMessage, {gain, LootMessageAnchor::Bottom});
    // Looked up once and used to the end, because hiding the message does not destroy the grid.
    const Object& grid = *World::Find("Grid");
    EXPECT_EQ(grid.GetComponent<Rectangle>()->AnchoredPosition(), Vec2(0, -280));
    Frame(100);
    EXPECT_TRUE(grid.IsActive()) << "a workbench tells it before its panel";
    m_pUI->HideSurface(PanelType::LootMessage);
    m_pUI->ShowSurface(PanelType::LootMessage, {gain});
    EXPECT_EQ(grid.GetComponent<Rectangle>()->AnchoredPosition(), Vec2(0, -80));
    // With the 100 frames from before this would be 270. The message is still there after 170 and
    // gone after 190, so its time counts from the second showing.
    Frame(170);
    EXPECT_TRUE(m_pUI->UIBaseIsActive(PanelType::LootMessage)) << "its time began anew";
    Frame(20);
    EXPECT_FALSE(m_pUI->UIBaseIsActive(PanelType::LootMessage));

    // Ten equal rewards are neither merged into one cell nor cut off after the first row.
    m_pUI->ShowSurface(PanelType::LootMessage, {RewardList(10, {EItemType::BronzeMineral, 1, 1})});
    std::vector<LootRow*> rows;
    grid.GetAllInChildren(rows, false);
    EXPECT_EQ(rows.size(), 2u) << "of the heart of a deposit he sees all";
}

}  // namespace
}  // namespace brakken
