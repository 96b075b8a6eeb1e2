/*
 * Drives the in-game panel and the orders of a match without playing one. The fixture builds a
 * disabled Round, a copy of the panel and a team of Fighters that the tests fill in by hand. Tests
 * then fire button events or call the match and the panel directly, and read the result from the
 * roles, the widgets or the pop message. HudPlaces, GameManager and FrameTime are reached through
 * statics, so a test that changes them has to mind what comes later.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TouchPad.h"
#include "game/base/core/FrameTime.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/ui/HudPlaces.h"
#include "game/player/ui/HudRoom.h"
#include "game/player/ui/InGamePanel.h"
#include "game/program/Rooms.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/world/rounds/Round.h"
#include "tests/game/InterfaceScene.h"
#include "tests/game/StandIn.h"

namespace brakken {
namespace {

// Stands still and only notes what buttons and orders do to him.
class Fighter : public StandIn {
public:
    // A round maximum makes health read as percent in the test of the bars.
    float MaxHealth() const override { return 100; }
};

class HudTest : public InterfaceScene {
protected:
    static void SetUpTestSuite() {
        InterfaceScene::SetUpTestSuite();
        RegisterRooms();  // most have a button there
        if (StaticInfo::Instance().m_pCharacterInitialData.size() == 0) FillCatalogs();
    }
    // The base class comes first because the panel is copied under the root that m_pUI gives. The
    // player is the first Fighter added, so he leads the team list.
    void SetUp() override {
        InterfaceScene::SetUp();
        m_pMatch = World::Create("Match")->AddComponent<Round>();
        m_pMatch->SetEnabled(false);  // nothing begins
        m_pHud = World::Copy(*Templates::Find("UI/InGamePanel"), m_pUI->GetUIRoot())->GetComponent<InGamePanel>();
        m_pMatch->m_ePlayerTeam = Team::TeamA;
        m_pMatch->m_pPlayer = &Add(ECharacterType::EnglandSwordman);
    }

    Fighter& Add(ECharacterType type) {
        Fighter& fighter = *World::Create("Fighter")->AddComponent<Fighter>();
        // The id is the place in the team list, taken before the push: the player gets 0, the next
        // man 1.
        fighter.m_iId = static_cast<int>(m_pMatch->m_pAllCharacterDict[Team::TeamA].size());
        fighter.m_eTeam = Team::TeamA;
        fighter.m_pInitialData = &RecordOf(type);
        m_pMatch->m_pAllCharacterDict[Team::TeamA].push_back(&fighter);
        return fighter;
    }
    Role& Player() { return *m_pMatch->m_pPlayer.Get(); }

    Round* m_pMatch = nullptr;
    InGamePanel* m_pHud = nullptr;
};

TEST_F(HudTest, PlayersArrangeAllButtons) {
    HudPlaces& places = HudPlaces::Instance();
    places.Load();
    // This reference is used again after the scene has been torn down, so the entry must not
    // belong to the scene.
    InputButtonData& call = places.m_pInputButtonDataDict[HudButtonId::TakeFieldHeroButton_0];
    call.m_vCustomPos = Vec2(300, 400);
    call.m_fCustomScale = 1.5f;
    // Building the scene anew is what shows that a fresh panel takes up the stored place and
    // scale.
    TearDown();
    SetUp();
    const Rectangle& button = *HudPlaces::PartOf(HudButtonId::TakeFieldHeroButton_0);
    EXPECT_EQ(button.AnchoredPosition(), Vec2(300, 400));
    EXPECT_EQ(button.GetTransform().LocalScale().x, 1.5f);
    m_pHud->OnCustomInputResetButton();
    EXPECT_EQ(button.AnchoredPosition(), Vec2(164, 308));
    EXPECT_EQ(*call.m_vCustomPos, Vec2(300, 400)) << "kept until it is confirmed";
    // Reads the arrangement again, since the one changed here is not part of the scene and would
    // outlast the test.
    places.Load();
}

TEST_F(HudTest, ButtonsActOnWhoIsPlayed) {
    m_pHud->SetInPutListener(Player());
    m_pHud->m_pButtonD->onPressed().Fire();
    EXPECT_TRUE(Player().m_bPressD);
    m_pHud->m_pButtonD->onUp().Fire();
    EXPECT_FALSE(Player().m_bPressD);
    // Without listeners the same event must no longer reach the role.
    m_pHud->RemoveAllInPutListener();
    m_pHud->m_pButtonD->onPressed().Fire();
    EXPECT_FALSE(Player().m_bPressD);
}

TEST_F(HudTest, AButtonThatWasGoneForAWhileHasBeenLetGo) {
    m_pHud->SetInPutListener(Player());
    m_pHud->m_pButtonD->onDown().Fire();
    m_pHud->m_pButtonD->onPressed().Fire();
    EXPECT_TRUE(Player().m_bPressD);
    // Two frames go by without a press event, which counts as letting go. Later press events alone
    // must not set the flag again; it takes a new onDown.
    Frame(2);  // below a panel
    for (int i = 0; i < 2; ++i) {
        m_pHud->m_pButtonD->onPressed().Fire();
        EXPECT_FALSE(Player().m_bPressD);
    }
    m_pHud->m_pButtonD->onDown().Fire();
    m_pHud->m_pButtonD->onPressed().Fire();
    EXPECT_TRUE(Player().m_bPressD);
}

TEST_F(HudTest, SlotsRestForASecondAfterATalk) {
    DialogueManager& talks = *World::Create("Talks")->AddComponent<DialogueManager>();
    Player().m_pBackPackDataList = {StackItem(0, EItemType::WoodenShield, 1, 0)};
    // Refers into the backpack itself, so the flag read below is the one that the button flips.
    const StackItem& shield = Player().m_pBackPackDataList[0];
    m_pHud->SetInPutListener(Player());
    // The talk manager is told of a match twice, first with the combat flag of the case and then
    // without, so the rest is tested both after a battle and after none.
    for (const bool comesFromBattle : {false, true}) {
        GameManager::Instance->m_bCombat = comesFromBattle;
        talks.MatchAppears();
        GameManager::Instance->m_bCombat = false;
        talks.MatchAppears();
        const float begin = FrameTime::m_fTime;
        for (const float seconds : {0.5f, 1.5f, 12.5f, 48.5f, 60.5f}) {
            // The clock is set by hand and no frame runs, so the time since the talk is exactly
            // the one listed.
            FrameTime::m_fTime = begin + seconds;
            const bool wasWorn = shield.m_bEquip;
            m_pHud->m_pButtonSlotList[0]->onDown().Fire();
            // A tap flips the worn state, so it is compared with the state just before. At 0.5
            // seconds nothing may change; at 1.5 and later each tap must flip it.
            EXPECT_EQ(shield.m_bEquip != wasWorn, seconds > 1) << seconds;
        }
    }
}

TEST_F(HudTest, HealthAboveTheMaximumHasBarsOfItsOwn) {
    struct Case {
        float m_fHealth, m_fBar, m_fOver1, m_fOver2;
    };
    // With a maximum of 100, health of 150 fills the main bar and half of the second. At 250 the
    // first two are full and the remaining 50 fills a quarter of the last.
    for (const Case& c : {Case{60, 0.6f, 0, 0}, {150, 1, 0.5f, 0}, {200, 1, 1, 0}, {250, 1, 1, 0.25f}}) {
        Player().m_pCurrentData.m_fHealth = c.m_fHealth;
        m_pHud->RefreshInfoHealth();
        EXPECT_EQ(m_pHud->m_pHealthBarImage->FillAmount(), c.m_fBar) << c.m_fHealth;
        EXPECT_EQ(m_pHud->m_pOverHealthBarImage1->FillAmount(), c.m_fOver1) << c.m_fHealth;
        EXPECT_EQ(m_pHud->m_pOverHealthBarImage2->FillAmount(), c.m_fOver2) << c.m_fHealth;
        // The last bar is switched off altogether while it has nothing to show.
        EXPECT_EQ(m_pHud->m_pOverHealthBarImage2->GetObject().IsActive(), c.m_fOver2 > 0) << c.m_fHealth;
    }
}

TEST_F(HudTest, SlotsSayWhatMatters) {
    StackList& backpack = Player().m_pBackPackDataList;
    backpack = {StackItem(0, EItemType::Apple, 7, 0), StackItem(1, EItemType::Apple, 1, 0),
                StackItem(2, EItemType::ShortBow, 1, 0), StackItem(3, EItemType::WoodenShield, 1, 0)};
    backpack[3].m_bEquip = true;
    m_pHud->RefreshInfo();
    const auto slot = [&](size_t i) { return m_pHud->m_pButtonSlotList[i].Get(); };
    EXPECT_EQ(slot(0)->GetText()->GetText(), "7");
    // A count is written only when there is more than one: 7 apples show "7", a single one shows
    // nothing.
    EXPECT_EQ(slot(1)->GetText()->GetText(), "");
    EXPECT_EQ(slot(2)->GetText()->GetText(), "");
    Object& mark = slot(3)->GetTransform().Find("EquipMark")->GetObject();
    EXPECT_TRUE(mark.IsActive());
    EXPECT_EQ(mark.GetComponent<Text>()->GetText(), "盾");
    // The backpack has four stacks, so the fifth button has nothing behind it and is hidden.
    EXPECT_FALSE(slot(4)->GetObject().IsActive());

    // A stack whose count falls to zero hides its button even when just that slot is refreshed.
    backpack[0].m_iCount = 0;
    m_pHud->RefreshInfoSlot(&backpack[0], 0);
    EXPECT_FALSE(slot(0)->GetObject().IsActive());
}

TEST_F(HudTest, NewsLeavesOrdersAndMapInSight) {
    const auto show = [&](std::string_view text) -> const Rectangle& {
        m_pUI->ShowPopMessage(text, 2, true);
        Frame(3);
        return *m_pUI->PopMessage();
    };
    constexpr std::string_view kLong = "追踪治疗：对最近的队友发射治疗法球，治疗法球会回自动飞向队友给予治疗";
    // Positions count from the middle of the canvas, so its left edge lies at minus half the
    // width. On a canvas 1280 wide the limit would be 220 - 640 = -420.
    const float mapEnd = 220 - Canvas::ScreenSize().x / 2;
    for (const bool ordersAreOpen : {false, true}) {
        // Calling men opens the list of orders, so the second round tests the news beside it.
        if (ordersAreOpen) m_pMatch->CallMen(SpecialCharacterKind::Infantry, Team::TeamA);
        for (const std::string_view text : {std::string_view("平原"), kLong}) {
            const Rectangle& news = show(text);
            // The left edge of the news is its middle less half its width.
            EXPECT_GE(news.GetTransform().Position().x - news.Size().x / 2, mapEnd) << text;
            const Object* orders = World::Find("Commands");
            EXPECT_EQ(orders != nullptr, ordersAreOpen);
            EXPECT_FALSE(orders && Overlap(news, *orders->GetComponent<Rectangle>())) << text;
        }
    }
}

TEST_F(HudTest, OrdersEndThoseThatDoNotGoWithThem) {
    using enum CommandKind;
    // Commands are flags in one int, so a man can follow several at once.
    const auto bits = [](std::initializer_list<CommandKind> kinds) {
        int result = 0;
        for (const CommandKind kind : kinds) result |= static_cast<int>(kind);
        return result;
    };
    struct Case {
        CommandKind m_eOrder;
        int m_iBefore, m_iAfter;
    };
    // Each order adds its own flag and removes just those it conflicts with. Assault ends
    // FollowMe, StopAssault and Line, while Cure ends Gather but leaves Assault and Line. None
    // changes nothing.
    const Case cases[] = {
        {Assault, bits({FollowMe, StopAssault, Line}), bits({Assault})},
        {FollowMe, bits({Stand, StopAssault, Assault}), bits({FollowMe, StopAssault})},
        {StopAssault, bits({Assault, Stand, Square}), bits({StopAssault, Stand, Square})},
        {Cure, bits({Assault, Gather, Line}), bits({Cure, Assault, Line})},
        {Line, bits({Square, StopAssault}), bits({Line, StopAssault})},
        {CommandKind::None, bits({Assault}), bits({Assault})},
    };
    Fighter& other = Add(ECharacterType::EnglandArcher);
    for (const Case& c : cases) {
        Player().m_iCommand = c.m_iBefore;
        // Starts out different from the player on purpose. Given StopAssault on his own he would
        // end with that flag alone, yet he must also get the Stand and Square that the first man
        // keeps.
        other.m_iCommand = 0;
        m_pMatch->OrderMen(c.m_eOrder, Team::TeamA, "");
        EXPECT_EQ(Player().m_iCommand, c.m_iAfter) << EnumName(c.m_eOrder);
        EXPECT_EQ(other.m_iCommand, c.m_iAfter) << "all are as the first";
    }
}

TEST_F(HudTest, OrdersReachWhoIsMeant) {
    Fighter& archer = Add(ECharacterType::EnglandArcher);
    Fighter& hero = Add(ECharacterType::Hero0);
    // Calls one kind of men, orders them to stand and returns a copy of the takers, so a later
    // call cannot change a result already taken.
    const auto takers = [&](SpecialCharacterKind kind) {
        m_pMatch->CallMen(kind, Team::TeamA);
        m_pMatch->OrderMen(CommandKind::Stand, Team::TeamA, "站住");
        return m_pMatch->m_pCommandTakerDict[Team::TeamA][CommandKind::Stand];
    };
    // The player is a swordsman and the hero counts as infantry too; both come in the order of the
    // team list.
    EXPECT_EQ(takers(SpecialCharacterKind::Infantry), (std::vector<Character*>{&Player(), &hero}));
    EXPECT_EQ(TextOf("PopMessage"), "步兵站住") << "they answer at once";
    EXPECT_EQ(takers(SpecialCharacterKind::Archer), std::vector<Character*>{&archer}) << "a hero without bow is none";
    EXPECT_TRUE(takers(SpecialCharacterKind::Cavalry).empty());
    // A call that nobody answers must also leave no ids from the call before.
    EXPECT_TRUE(m_pMatch->m_pCommandTakerIdDict[Team::TeamA].empty());
    EXPECT_EQ(takers(SpecialCharacterKind::All).size(), 3u);

    // In combat the order to cut trees finds no takers, and the refusal is shown instead of the
    // text passed in.
    GameManager::Instance->m_bCombat = true;
    m_pMatch->OrderMen(CommandKind::CutTree, Team::TeamA, "砍树");
    EXPECT_EQ(TextOf("PopMessage"), "战斗状态没有人去砍树") << "the order's own words wait";
}

}  // namespace
}  // namespace brakken
