/*
 * Plays quests in a town at peace and checks when they are listed, finished, failed or pointed at.
 * A test takes a quest from the catalog or makes its own, adds it to the QuestManager, changes the
 * world, the save or a panel, and then runs frames, because conditions are asked again as time
 * goes on and not at the moment of the change. Match, save, panels and profile are reached through
 * shared instances, so the fixture has to build the managers, the save and the catalog before
 * BeginPeace starts a match.
 */
#include "MatchScene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Rectangle.h"
#include "game/base/core/AssetPathTool.h"
#include "game/base/core/News.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Services.h"
#include "game/base/view/SoundManager.h"
#include "game/player/quests/HandClickImage.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestCatalog.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/quests/Register.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/Register.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/trade/Register.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/ui/Register.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/UnitIds.h"
#include "game/world/rounds/Round.h"

namespace brakken {
namespace {

using Q = EQuestType;
using enum EQuestState;

class Quests : public MatchScene {
protected:
    // Done once for the suite: the asset folder, the registered types and the interface serve all
    // tests here, whereas SetUp builds the managers anew for each.
    static void SetUpTestSuite() {
        MatchScene::SetUpTestSuite();
        SetAssetFolder("assets");
        RegisterInterfaceComponents();
        RegisterUIComponents();
        StartInterface();
        RegisterQuests();
        RegisterTalk();
        RegisterServiceComponents();
        RegisterTrade();
    }
    void SetUp() override {
        MatchScene::SetUp();
        Object* managers = World::Create("Quests");
        managers->AddComponent<AssetPathTool>();
        managers->AddComponent<UIManager>();
        managers->AddComponent<SoundManager>();
        managers->AddComponent<DialogueManager>();
        m_pQuests = managers->AddComponent<QuestManager>();
        // A test below finds the canvas by this name, to hang a list of its own under it.
        World::Create("UIRoot")->AddComponent<Canvas>();
        PersistManager::Instance()->CreateSaveData();
        QuestCatalog::Instance().Fill();
        Game().m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
    }

    // A town in peace, with the player alone.
    static Role& BeginPeace() {
        Object* first = World::Create("First");
        // Kept inactive while FirstPoint is added, so that it starts only at SetActive(true), when
        // the match and the scene data are there for it.
        first->SetActive(false);
        first->AddComponent<FirstPoint>();
        Match& match = *World::Create("Match")->AddComponent<Round>();
        World::Create("Scene")->AddComponent<SceneData>();
        first->SetActive(true);
        World::RunFrame(0);
        // The frame above has brought the player's character into the match. The cast is
        // unchecked: whoever comes first in TeamA is taken for a Role.
        auto* player = static_cast<Role*>(match.m_pAllCharacterDict[Team::TeamA].at(0));
        match.m_pPlayer = player;
        return *player;
    }
    // A quest of the test's own, in place of that type.
    Quest& Make(Q type, int order = 0, bool isMain = false) {
        auto quest = std::make_shared<Quest>(type);
        quest->m_sName = EnumName(type);
        quest->m_iSortOrder = order;
        quest->m_bMain = isMain;
        // The dictionary keeps the quest alive, so the returned reference holds until the same
        // type is made again. AddQuest looks quests up by type, so Make has to come first.
        m_pQuests->m_pAllQuestDict[type] = quest;
        return *quest;
    }
    // Gives the names in the order of the log, with a space after each; expected texts therefore
    // end in a space.
    std::string Listed() const {
        std::string names;
        for (const auto& quest : m_pQuests->m_pPlayerQuestList)
            names += std::string(EnumName(quest->m_eQuestType)) + " ";
        return names;
    }
    // Holds the answer by reference, so a test can change its variable and the quest sees it when
    // it next asks. The variable must outlive the quest's last evaluation.
    static BoundFunc<EQuestState> Says(const EQuestState& answer) {
        return BoundFunc<EQuestState>([&answer] { return answer; });
    }

    QuestManager* m_pQuests = nullptr;
};

TEST_F(Quests, TheStoryComesFirstAndTheLogHasAnEnd) {
    // Counts on through the enum's values, so types in between such as FactoryQuest2_0 are among
    // the seven, and the first five end with FactoryQuest3_0. Their order of -1 would put them
    // before the main quest's 0 if order alone decided.
    for (int i = 0; i < 7; ++i) Make(static_cast<Q>(static_cast<int>(Q::FactoryQuest1) + i), -1);
    Make(Q::MainQuest5, 0, true);
    for (int i = 0; i < 5; ++i) m_pQuests->AddQuest(static_cast<Q>(static_cast<int>(Q::FactoryQuest1) + i));
    m_pQuests->AddQuest(Q::FactoryQuest4);  // the sixth
    // Five side quests fill the log and the sixth is turned away, yet a main quest still gets in.
    m_pQuests->AddQuest(Q::MainQuest5);
    EXPECT_EQ(Listed(), "MainQuest5 FactoryQuest1 FactoryQuest2 FactoryQuest2_0 FactoryQuest3 FactoryQuest3_0 ");

    m_pQuests->Track(*m_pQuests->FindListed(Q::FactoryQuest3));
    EXPECT_EQ(m_pQuests->GetCurrentQuest()->m_eQuestType, Q::FactoryQuest3);
    m_pQuests->Abandon(*m_pQuests->GetCurrentQuest());
    // Tracking had put a quest from further down in charge; once that is abandoned, the main quest
    // at the head is current again.
    EXPECT_EQ(m_pQuests->GetCurrentQuest()->m_eQuestType, Q::MainQuest5);
    const auto& running = PersistManager::Instance()->m_pRunningQuestPersistList;
    // It must leave the save too, or it would be back with the next load.
    EXPECT_EQ(std::count(running.begin(), running.end(), Q::FactoryQuest3), 0);
}

TEST_F(Quests, TheFirstConditionDecidesAndLaterOnesCanOnlyFailIt) {
    struct Case {
        EQuestState first, second, result;
    };
    // A later Complete does not finish a quest whose first condition still runs, and a later
    // Running does not hold back one whose first is complete. Only a later Failure overrules the
    // first answer.
    for (const Case& c : {Case{Running, Complete, Running},
                          {WaitingReport, Complete, WaitingReport},
                          {Complete, Running, Complete},
                          {Complete, Failure, Failure}}) {
        Quest quest(Q::MainQuest3);
        int failures = 0;
        // This quest is not added to any manager, so its state is set to Running by hand.
        quest.m_eState = Running;
        quest.m_pConditionList = {Says(c.first), Says(c.second)};
        quest.m_pFailureActionList.push_back(MakeAction([&] { ++failures; }));
        quest.Evaluate();
        EXPECT_EQ(quest.m_eState, c.result);
        // Asked a second time, a failed quest must not carry out its failure actions again: the
        // count stays at 1.
        quest.Evaluate();
        EXPECT_EQ(failures, c.result == Failure ? 1 : 0);
    }
}

TEST_F(Quests, WhatHisMenWinCountsForTheFallen) {
    BeginPeace();
    // Emptied so that no quest listed at the start of the match takes part.
    m_pQuests->m_pPlayerQuestList.clear();
    EQuestState answer = Running;
    Make(Q::MainQuest3).m_pConditionList = {Says(answer)};
    m_pQuests->AddQuest(Q::MainQuest3);
    Match& match = *Match::Instance();
    match.RemoveSelectedRole();
    match.m_pPlayer.Clear();  // his body is gone
    answer = Complete;
    // One frame without a player must be enough to ask the condition, finish the quest and take it
    // off the list.
    World::RunFrame(0);
    EXPECT_FALSE(m_pQuests->FindListed(Q::MainQuest3));
}

TEST_F(Quests, WhatIsDoneBehindAPanelNeedsNoWordsAfterwards) {
    BeginPeace();
    EQuestState answer = Running;
    Make(Q::MainQuest2_2).m_pConditionList = {Says(answer)};
    m_pQuests->AddQuest(Q::MainQuest2_2, true);
    DialogueManager& talks = *DialogueManager::Instance();
    // The narration bears the name of the quest, which is how the quest's end can end the talk as
    // well.
    talks.ShowNarrat("MainQuest2_2");
    UIManager::Instance()->ShowSurface(PanelType::ShopPanel, {ShopGoods(), 1});
    const auto isOver = [&] {
        for (int i = 0; i < 3; ++i) World::RunFrame(0);
        return talks.m_bNarratIsFinish;
    };
    EXPECT_FALSE(isOver()) << "it waits";
    // The shop is still open here, so the talk ends because its quest is done and not because the
    // panel has gone.
    answer = Complete;
    EXPECT_TRUE(isOver());
}

// Counts how often the player's change is announced. It listens from its construction on, so where
// it is created decides what it counts.
struct SlotsOnScreen : NewsListener {
    void PlayerChanged(PlayerNews) override { ++m_iRefreshed; }
    int m_iRefreshed = 0;
};

TEST_F(Quests, GoodsAreDeliveredTogetherFromBackpackAndStore) {
    Role& player = BeginPeace();
    PersistManager& saved = *PersistManager::Instance();
    // Four slots in each list give the rods somewhere to go.
    player.m_pBackPackDataList.resize(4);
    saved.m_pDepositoryPersistList.resize(4);
    const auto count = [](const StackList& slots) {
        // Adds up all the slots, as the rods may lie in more than one stack.
        int sum = 0;
        for (const StackItem& slot : slots) sum += slot.m_eItemType == EItemType::CopperRod ? slot.m_iCount : 0;
        return sum;
    };
    AddToList(player.m_pBackPackDataList, EItemType::CopperRod, 3);
    AddToList(saved.m_pDepositoryPersistList, EItemType::CopperRod, 1);
    m_pQuests->m_pPlayerQuestList.clear();
    m_pQuests->AddQuest(Q::FactoryQuest2);
    for (int i = 0; i < 20; ++i) World::RunFrame(0);
    const Quest& quest = *m_pQuests->m_pAllQuestDict[Q::FactoryQuest2];
    // 3 in the backpack and 1 in the store make 4 of the 5 wanted. Nothing may be taken before the
    // whole number is there, so the sum below is still 4.
    EXPECT_NE(quest.m_sQuestText.find("4/5个"), std::string::npos) << quest.m_sQuestText;
    EXPECT_EQ(count(player.m_pBackPackDataList) + count(saved.m_pDepositoryPersistList), 4);

    AddToList(saved.m_pDepositoryPersistList, EItemType::CopperRod, 3);
    const SlotsOnScreen slots;
    for (int i = 0; i < 20; ++i) World::RunFrame(0);
    EXPECT_EQ(quest.m_eState, Complete);
    // The listener was made after the rods were added, so the 1 is the delivery alone: one
    // announcement although goods leave two lists.
    EXPECT_EQ(slots.m_iRefreshed, 1);
    // The backpack pays first. Of 5 rods it gives its 3, and the store gives the other 2 of its 4
    // and keeps 2.
    EXPECT_EQ(count(player.m_pBackPackDataList), 0);
    EXPECT_EQ(count(saved.m_pDepositoryPersistList), 2);
    EXPECT_TRUE(m_pQuests->FindListed(Q::FactoryQuest2_0));
    const auto& recipes = saved.m_pFormulaPersistList;
    EXPECT_NE(std::ranges::find(recipes, EItemType::PortableMiningMachine_Gray), recipes.end());
}

// Whoever comes back with any quest finds it running, and it is asked without trouble.
TEST_F(Quests, EverySavedQuestGoesOn) {
    BeginPeace();
    // The size of the filled catalog. Whoever adds a quest to it or takes one out has to change
    // this number.
    ASSERT_EQ(m_pQuests->m_pAllQuestDict.size(), 63u);
    for (const auto& [type, quest] : m_pQuests->m_pAllQuestDict) {
        PersistManager& saved = *PersistManager::Instance();
        // Quests finished in an earlier round would otherwise still count as done in this one.
        saved.m_pCompleteQuestPersistList.clear();
        saved.m_pRunningQuestPersistList = {type};
        saved.WriteToPrefs();
        // Fresh data replaces what is in memory, so the load that follows can get the running
        // quest only from what was written.
        saved.CreateSaveData();
        ASSERT_TRUE(saved.LoadSaveData());
        News::MatchAppears();
        EXPECT_NO_THROW({
            for (int i = 0; i < 9; ++i) m_pQuests->TickQuest();
        }) << EnumName(type);
        const auto& done = saved.m_pCompleteQuestPersistList;
        const bool isDone = std::ranges::find(done, type) != done.end();
        // A quest whose condition is already met may finish within the nine ticks, so done is as
        // good as still listed; lost from both lists is not.
        EXPECT_TRUE(isDone || m_pQuests->FindListed(type)) << EnumName(type);
        EXPECT_FALSE(quest->m_sName.empty());
        // Closes what this quest may have opened, so that the next round starts without its
        // panels.
        UIManager::Instance()->DisableAllUIBase();
    }
}

TEST_F(Quests, SomeGoOnWhereTheyStopped) {
    BeginPeace();
    Quest &kept = Make(Q::FactoryQuest1), &fresh = Make(Q::FactoryQuest2);
    // The only difference between the two quests; what follows about their counts comes from this
    // flag.
    kept.m_bPersistCount = true;
    const auto begin = [&] {
        for (Quest* quest : {&kept, &fresh}) {
            m_pQuests->AddQuest(quest->m_eQuestType, true);
            // Both calls ask for 30. The second time the kept quest goes on from its saved 12.5
            // with 30 still as its whole, while the fresh one is back at 30.
            quest->InitCount(30);
        }
    };
    begin();
    kept.m_fCount = fresh.m_fCount = 12.5f;
    // Saved before the news of the new match, as the kept count has to come out of the save
    // afterwards.
    PersistManager::Instance()->SaveAll(false);
    News::MatchAppears();
    begin();
    EXPECT_EQ(kept.m_fCount, 12.5f);
    EXPECT_EQ(kept.m_iCount, 30);
    EXPECT_EQ(fresh.m_fCount, 30);
}

void ShowFewGoods(ECharacterType dealer) {
    using enum EItemType;
    ShopGoods goods;
    // All three get the same figures, so their type alone tells them apart.
    for (const EItemType type : {Diamond, Mango, Ruby}) {
        goods.push_back(std::make_shared<ShopItemData>(type, 9.0f, 5, false));
    }
    UIManager::Instance()->ShowSurface(PanelType::ShopPanel, {goods, static_cast<int>(dealer)});
}

// Of a few goods the cheapest is meant; no other counts.
TEST_F(Quests, TheHandPointsAtTheCheapestOfAFewGoods) {
    using enum EItemType;
    BeginPeace();
    PlayerProfile::Instance().SetCoin(1000);
    m_pQuests->AddQuest(Q::MainQuest6, true);
    ShowFewGoods(ECharacterType::WeaponDealer0);
    for (int i = 0; i < 9; ++i) World::RunFrame(0);
    EXPECT_FALSE(HandClickImage::Target()) << "another dealer is meant";
    UIManager::Instance()->HideSurface(PanelType::ShopPanel);
    ShowFewGoods(ECharacterType::FoodDealer0);
    for (int i = 0; i < 9; ++i) World::RunFrame(0);
    Object& shop = UIManager::Instance()->GetActiveUIBase<UIBase>(PanelType::ShopPanel)->GetObject();
    // Buys as a player would: one click picks the row, the next confirms in the detail view, with
    // frames after each for the panel to follow. False means that there is no such row or that the
    // quest is still listed.
    const auto buy = [&](EItemType type) {
        std::vector<ShopRow*> rows;
        shop.GetAllInChildren(rows, false);
        const auto isIt = [=](const ShopRow* row) { return row->m_pItemInitial->m_eItemType == type; };
        const auto row = std::ranges::find_if(rows, isIt);
        if (row == rows.end()) return false;
        (*row)->GetObject().GetComponent<Button>()->Click();
        for (int i = 0; i < 9; ++i) World::RunFrame(0);
        shop.GetTransform().Find("ItemDetail/Actions/BuyOrSale")->GetObject().GetComponent<Button>()->Click();
        for (int i = 0; i < 9; ++i) World::RunFrame(0);
        return !m_pQuests->FindListed(Q::MainQuest6);
    };
    // After the wrong purchase the quest goes on, and the hand must still have its target.
    EXPECT_FALSE(buy(Ruby));
    ASSERT_TRUE(HandClickImage::Target());
    const auto* row = HandClickImage::Target()->GetObject().GetComponent<ShopRow>();
    ASSERT_TRUE(row);
    EXPECT_EQ(row->m_pItemInitial->m_eItemType, Mango);
    UIManager::Instance()->ShowSurface(PanelType::SupportNamePanel);
    World::RunFrame(0);
    Transform* hand = &HandClickImage::Instance()->GetTransform();
    // Later children are drawn over earlier ones. The hand has to come directly after the shop, so
    // that a panel opened later lies over both and not between them.
    EXPECT_EQ(*std::prev(std::ranges::find(hand->Parent()->Children(), hand)), &shop.GetTransform())
        << "what covers the shop covers the hand";
    UIManager::Instance()->HideSurface(PanelType::SupportNamePanel);
    EXPECT_TRUE(buy(Mango));
}

TEST_F(Quests, TheHandPointsAtThePartOfARowThatIsInSight) {
    Object* list = World::Create("List", &World::Find("UIRoot")->GetTransform());
    // The list reaches 100 down from its middle and clips. The row's middle is at -120, so the row
    // spans -170 to -70 and only -100 to -70 is in sight. The hand is therefore held at the edge,
    // -100, and not at the middle of the row.
    Rectangle::Of(*list).SetSize(Vec2(200));
    Rectangle::Of(*list).SetClips(true);
    Object* row = World::Create("Row", &list->GetTransform());
    Rectangle::Of(*row).SetSize(Vec2(100));
    Rectangle::Of(*row).SetAnchoredPosition({0, -120});
    HandClickImage::SetTarge(&row->GetTransform());
    // The hand is placed in the world; its position is turned into the list's own measure to
    // compare it with the edge.
    const Vec2 tip = Rectangle::Of(*list).ToLocal(HandClickImage::Instance()->GetTransform().Position());
    EXPECT_NEAR(tip.x, 0, 0.1f);
    EXPECT_NEAR(tip.y, -100, 0.1f);
}

TEST_F(Quests, NobodyIsSentAfterHisOwnCaravans) {
    BeginPeace();
    Match::Instance()->m_ePlayerTeam = Team::TeamA;
    const auto add = [](Team team) {
        Character* trader =
            Match::Instance()->CreateCharacter({NextUnitId(), ECharacterType::Caravan3, team, {5, 0, 0}, kNoRotation});
        trader->m_pCurrentData.m_fHealth = 50;
        return trader;
    };
    add(Team::TeamA);
    // The player's own caravan was there first and stands at the same spot, so neither order nor
    // distance explains the choice, only the team.
    const Character* foreign = add(Team::TeamC);
    m_pQuests->AddQuest(Q::MainQuest20, true);
    for (int i = 0; i < 9; ++i) World::RunFrame(0);
    EXPECT_EQ(m_pQuests->FindListed(Q::MainQuest20)->GetTargetUnit(), foreign);
    add(Team::TeamB);  // sets out when he is nearly caught
    for (int i = 0; i < 9; ++i) World::RunFrame(0);
    // A target once chosen is kept while it is still good, even when another foreign caravan turns
    // up.
    EXPECT_EQ(m_pQuests->FindListed(Q::MainQuest20)->GetTargetUnit(), foreign);
}

TEST_F(Quests, AWeaponIsForAHeroOfHisOwn) {
    BeginPeace();
    Match::Instance()->m_ePlayerTeam = Team::TeamA;
    const auto add = [](int id, ECharacterType type, Team team) {
        Character* hero = Match::Instance()->CreateCharacter({id, type, team, {5, 0, 0}, kNoRotation});
        hero->m_pCurrentData.m_fHealth = 50;
        return hero;
    };
    // Lets the quest look around for nine frames before its target is read. The quest must still
    // be listed, since the result of FindListed is used unchecked.
    const auto marked = [this] {
        for (int i = 0; i < 9; ++i) World::RunFrame(0);
        return m_pQuests->FindListed(Q::MainQuest16)->GetTargetUnit();
    };
    m_pQuests->AddQuest(Q::MainQuest16, true);
    const Character* stranger = add(NextUnitId(), ECharacterType::Hero1, Team::None);
    EXPECT_EQ(marked(), stranger) << "to be hired first";
    const Character* mate = add(-1, ECharacterType::Hero2, Team::TeamA);
    // Here the target does change: the hero of his own team takes the place of the stranger chosen
    // before.
    EXPECT_EQ(marked(), mate);
}

// The buttons of a talk mean something else at each line.
TEST_F(Quests, AForgottenButtonCountsNoMore) {
    BeginPeace();
    m_pQuests->AddQuest(Q::MainQuest16, true);
    Object* answer = World::Create("Answer");
    auto* button = answer->AddComponent<Button>();
    QuestManager::AddUIClickQuestListener(Q::MainQuest16, answer, 1);
    QuestManager::ForgetUIClicks(Q::MainQuest16);
    button->Click();
    for (int i = 0; i < 9; ++i) World::RunFrame(0);
    EXPECT_TRUE(m_pQuests->FindListed(Q::MainQuest16));
    // The same button, registered again, does finish the quest. This shows that the first click
    // failed because it was forgotten and not because the button was dead.
    QuestManager::AddUIClickQuestListener(Q::MainQuest16, answer, 1);
    button->Click();
    for (int i = 0; i < 9; ++i) World::RunFrame(0);
    EXPECT_FALSE(m_pQuests->FindListed(Q::MainQuest16));
}

TEST_F(Quests, WhoHasLostAllMenHasNobodyToPromote) {
    BeginPeace();
    // Emptied before the quest is added: with no men to promote it has to finish by itself, or the
    // player could not get past it.
    PersistManager::Instance()->FindPlayerPersist()->FlLi.clear();
    m_pQuests->AddQuest(Q::MainQuest2_2, true);
    for (int i = 0; i < 9; ++i) World::RunFrame(0);
    EXPECT_FALSE(m_pQuests->FindListed(Q::MainQuest2_2));
}

TEST_F(Quests, OnlyCargoCountsAsGoodsToSell) {
    using enum EItemType;
    Role& player = BeginPeace();
    player.m_pCurrentData.SetHealth(100);
    UIManager& ui = *UIManager::Instance();
    m_pQuests->AddQuest(Q::MainQuest9, true);
    ui.ShowSurface(PanelType::ShopPanel, {ShopGoods(), 1});
    // Sells one thing through the panels and tells whether the quest is over. The thing must land
    // in slot 0, whose cell is clicked, so the sale before has to have emptied that slot.
    const auto sell = [&](EItemType type) {
        StackList& list = player.m_pBackPackDataList;
        list.resize(2);
        AddToList(list, type, 1);
        // Closed and opened again with the list, so that the cells show what was just put in.
        ui.HideSurface(PanelType::BackPackPanel);
        ui.ShowSurface(PanelType::BackPackPanel, {&list});
        for (int i = 0; i < 9; ++i) World::RunFrame(0);
        Object& panel = ui.GetActiveUIBase<UIBase>(PanelType::BackPackPanel)->GetObject();
        panel.GetInChildren<StackItemCell>()->GetObject().GetComponent<Button>()->Click();
        for (int i = 0; i < 9; ++i) World::RunFrame(0);
        panel.GetTransform().Find("ItemDetail/Actions/BuyOrSale")->GetObject().GetComponent<Button>()->Click();
        for (int i = 0; i < 4; ++i) World::RunFrame(0);
        // Confirms that the sale went through: if the quest stays, the kind of goods is the
        // reason.
        EXPECT_TRUE(list[0].IsEmpty());
        return !m_pQuests->FindListed(Q::MainQuest9);
    };
    EXPECT_FALSE(sell(Broadsword));
    // Takes away what the sword brought, so that the mango is sold with an empty purse.
    PlayerProfile::Instance().SetCoin(0);
    EXPECT_TRUE(sell(Mango)) << "the last that he had";
}

}  // namespace
}  // namespace brakken
