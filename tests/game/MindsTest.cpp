// What the tasks of trees do with a role, without bodies or clips.
#include "engine/behavior/BehaviorTree.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/Register.h"
#include "game/kinds/places/Marks.h"
#include "game/kinds/places/Prop.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"
#include "game/world/ai/Register.h"
#include "tests/game/MatchScene.h"

#include <fstream>

namespace brakken {
namespace {

// Runs single tasks of behavior trees on recruits and checks what they change in the role. SetUp
// begins a match with one fighter a side and then points the asset folder at a temporary one.
// Enlist adds a role, and Think writes a small tree into that folder, loads it and ticks it once.
// Tests then read the status of the tree or the fields of the role. Tasks that move a role leave a
// function in m_pCalculateMovePos, which the tests call themselves to get the destination.
class MindsTest : public MatchScene {
protected:
    static void SetUpTestSuite() {
        MatchScene::SetUpTestSuite();
        RegisterBehaviorComponents();
        RegisterItemComponents();
        RegisterMinds();
    }
    void SetUp() override {
        MatchScene::SetUp();
        // Comes after the base SetUp, which empties the folder.
        std::filesystem::create_directories(m_sFolder + "/trees");
        m_sOldAssets = AssetFolder();
        Game().m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
        Game().m_iLevelSelectTeamACount = Game().m_iLevelSelectTeamBCount = 1;
        Begin(1);
        // Changed after Begin, so the match still starts with the usual assets. TearDown puts the
        // old folder back before this one is deleted.
        SetAssetFolder(m_sFolder);
    }
    void TearDown() override {
        SetAssetFolder(m_sOldAssets);
        MatchScene::TearDown();
    }

    // Creates the recruit through the match, so he stands in the list of his team like any other.
    // Ids count up from 101. Health is set here because the recruit's Init does not touch it, and
    // the tasks should find somebody alive.
    Role& Enlist(Team team, const Vec3& place) {
        Character* recruit = Match::Instance()->CreateCharacter(
            {++m_iLastId, ECharacterType::EnglandSwordman, team, place, kNoRotation});
        recruit->m_pCurrentData.m_fHealth = 50;
        return dynamic_cast<Role&>(*recruit);
    }
    BehaviorTree& Think(Role& role, const std::string& root) {
        // The stream is a temporary, so the file is closed and complete when the statement ends.
        std::ofstream(m_sFolder + "/trees/Test.yaml") << "root: " << root;
        // Each tree has the same name, so the one loaded before has to be forgotten or the new
        // text would not be read.
        ForgetTrees();
        auto* tree = role.GetObject().GetComponent<BehaviorTree>();
        // A role keeps one tree component, and a second Think replaces the tree in it.
        if (!tree) tree = role.GetObject().AddComponent<BehaviorTree>();
        tree->SetTree("Test");
        tree->Tick();
        return *tree;
    }
    // An item with its data but without a body. The root type is copied by hand, because
    // conditions may ask for it.
    static Item* Hold(EItemType type) {
        auto* item = World::Create("Held")->AddComponent<Item>();
        item->m_pInitialData = &RecordOf(type);
        item->m_iRootItemType = item->m_pInitialData->m_iRootItemType;
        return item;
    }
    static void Place(Role& role, const Vec3& place) {
        role.m_pTransform->SetLocalPosition(place);
        // Positions are cached by frame; with the counter moved on, the old place is no longer
        // taken for the current one.
        ++FrameTime::m_iTimeframeCount;
    }

    std::string m_sOldAssets;
    int m_iLastId = 100;
};

TEST_F(MindsTest, ATargetIsFollowedAsLongAsItLives) {
    Role& self = Enlist(Team::TeamA, {0, 0, 0});
    Role& rival = Enlist(Team::TeamB, {0, 0, 10});
    // The rival is 10 m ahead along z. Turned by 90 degrees, that way leads to (10, 0, 0). The
    // durations of 0 end the task at once, yet its function goes on following the rival: when he
    // is 4 m away it gives (4, 0, 0).
    Think(self, "{task: MoveToNearestCharacter, Angle: 90, MaxRandomDurationTime: 0, MinRandomDurationTime: 0}");
    self.m_pCalculateMovePos();
    EXPECT_LT(glm::length(self.m_vAIDestination - Vec3(10, 0, 0)), 1e-4f);
    Place(rival, {0, 0, 4});
    self.m_pCalculateMovePos();
    EXPECT_LT(glm::length(self.m_vAIDestination - Vec3(4, 0, 0)), 1e-4f) << "the run is over, the way is not";

    // With the rival gone the last destination stays, although a new opponent stands 20 m ahead.
    rival.Collect();
    Enlist(Team::TeamB, {0, 0, 20});
    self.m_pCalculateMovePos();
    EXPECT_LT(glm::length(self.m_vAIDestination - Vec3(4, 0, 0)), 1e-4f) << "another life is somebody else";

    const std::function<void()> stale = self.m_pCalculateMovePos;
    self.GetObject().GetComponent<BehaviorTree>()->SetTree("");
    // A copy of the function may outlive its tree. Nothing is compared afterwards: the call just
    // has to return.
    stale();  // the task is gone
}

TEST_F(MindsTest, WhoGetsTheBodyOfSomebodyElseTakesHisOwnWalk) {
    Role& self = Enlist(Team::TeamA, {0, 0, 0});
    const ECharacterType types[] = {self.m_eCharacterType, ECharacterType::EnglandArcher};
    for (const ECharacterType type : types) {
        Object* walk = World::Create("Walk");
        // The x of each walk is the number of its type, so the destination shows whose walk was
        // taken.
        walk->GetTransform().SetLocalPosition({static_cast<int>(type), 0, 0});
        Match::Instance()->m_pAllMovePointDict[type] = walk->AddComponent<MovePoint>();
    }
    BehaviorTree& tree = Think(self, "{task: MoveToMovePoint, MaxRandomDurationTime: 0, MinRandomDurationTime: 0}");
    for (const ECharacterType type : types) {
        self.m_eCharacterType = type;
        // The same tree goes on through the change of type, so the walk has to be looked up again
        // on a tick and not kept from the first one.
        tree.Tick();
        self.m_pCalculateMovePos();
        EXPECT_EQ(self.m_vAIDestination.x, static_cast<float>(type));
    }
}

TEST_F(MindsTest, WeightsChooseAndFailuresMoveOn) {
    Role& self = Enlist(Team::TeamA, {0, 0, 0});
    const std::string children =
        "children: [{task: AttackDirection, AttackDirection: 1}, "
        "{task: AttackDirection, AttackDirection: 2}, "
        "{task: Sequence, children: [{task: AttackDirection, AttackDirection: 3}, "
        "{task: IsCommandStand}]}]";
    // The weights give the first child no chance, the second 3 in 4 and the third 1 in 4. The
    // third is a sequence that sets direction 3 and then fails without the order to stand. The
    // selector must then go on to the second, and must not fall back on the child of weight 0,
    // which would leave a 1.
    BehaviorTree& tree = Think(self, "{task: RandomPrioritySelector, Probabilities: [0, 3, 1], " + children + "}");
    for (int i = 0; i < 400; ++i) {
        // Cleared on each turn, so a 2 from the turn before cannot pass for a new one.
        self.m_iAIAttackDirection = 0;
        tree.Tick();
        EXPECT_EQ(self.m_iAIAttackDirection, 2) << "the third fails, and the second is left";
    }
    // Now the sequence can succeed, and the third child keeps its share of the turns.
    self.SetCommand(CommandKind::Stand, true);
    int third = 0;
    for (int i = 0; i < 400; ++i) {
        tree.Tick();
        third += self.m_iAIAttackDirection == 3;
    }
    // A quarter of 400 is 100. The standard deviation is the root of 400 * 0.25 * 0.75, about 8.7,
    // so 35 allows for four of them.
    EXPECT_NEAR(third, 100, 35);
}

TEST_F(MindsTest, ABranchForAnotherGameIsPassed) {
    Role& self = Enlist(Team::TeamA, {0, 0, 0});
    for (const char* task :
         {"Selector", "RandomPrioritySelector, Probabilities: [1]", "TimeRandomPrioritySelector, Probabilities: [1]",
          "TimeRandomPriorityComplete, Probabilities: [1]"}) {
        // The name is on the child inside, so each kind of composite has to pass over the only
        // child it has. The selector around it must then go on to its last child.
        const std::string theirs = std::string("{task: ") + task + ", children: [{task: Running, name: theirs}]}";
        Think(self, "{task: Selector, children: [{task: IsGameName, GameName: Another, RootTask: theirs}, " + theirs +
                        ", {task: Running}]}");
        EXPECT_EQ(self.GetObject().GetComponent<BehaviorTree>()->Status(), EStatus::Success) << task;
    }
    // Here the named task is the only one beside the condition. As it is passed, the selector runs
    // out of children and fails.
    Think(self,
          "{task: Selector, children: [{task: IsGameName, GameName: Another, RootTask: theirs}, "
          "{task: Running, name: theirs}]}");
    EXPECT_EQ(self.GetObject().GetComponent<BehaviorTree>()->Status(), EStatus::Failure)
        << "nothing else has succeeded";
}

TEST_F(MindsTest, WhoTheStorySendsThePlayerToKnowsIt) {
    Role& self = Enlist(Team::TeamA, {0, 0, 0});
    auto& quests = World::Create("Quests")->AddComponent<QuestManager>()->m_pPlayerQuestList;
    for (const EQuestType type : {EQuestType::MainQuest2, EQuestType::MainQuest3}) {
        quests.push_back(std::make_shared<Quest>(type));
    }
    // A quest whose target has not been set points to nobody.
    EXPECT_EQ(Think(self, "{task: IsQuestTarget}").Status(), EStatus::Failure);
    quests.front()->SetTargetUnit(&self);  // the one that he follows; others wait behind it
    EXPECT_EQ(Think(self, "{task: IsQuestTarget}").Status(), EStatus::Success);
}

TEST_F(MindsTest, AHeldButtonIsLetGoWhenItsBranchEnds) {
    Role& self = Enlist(Team::TeamA, {0, 0, 0});
    // This text follows "root: " in the file, so it has to stay indented. The sequence holds the
    // button as long as no order to stand is given, and abort: Self has it look at that condition
    // again while the button is held. With both durations at 9 the button cannot come free through
    // time within two ticks.
    BehaviorTree& tree = Think(self, R"(
  task: Sequence
  abort: Self
  children:
    - {task: Inverter, children: [{task: IsCommandStand}]}
    - {task: PressedA, MinRandomDurationTime: 9, MaxRandomDurationTime: 9}
)");
    EXPECT_TRUE(self.m_bPressA);
    EXPECT_TRUE(self.m_bIsBehaviorRunning);
    self.SetCommand(CommandKind::Stand, true);
    tree.Tick();
    // The order makes the inverted condition fail, which ends the held task, and its end has to
    // release the button.
    EXPECT_FALSE(self.m_bPressA);
    EXPECT_FALSE(self.m_bIsBehaviorRunning);
}

// Each row asks a condition about a scene that is the same for all: a swordsman at the origin and a rival before him.
TEST_F(MindsTest, ConditionsAnswer) {
    using Setting = void (*)(Role & self, Role & rival);
    // A null setting leaves the scene as it is. The lambdas capture nothing, so they convert to
    // plain function pointers.
    struct Case {
        const char* condition;
        Setting setting;
        bool holds;
    };
    const auto at = [](float distance) { return Vec3(0, 0, distance); };
    // The rival stands 3 m ahead. Bounds on a distance include their ends, as 3 to 3 holds, while
    // a range leaves out its edge: Range 3 counts nobody and 3.1 counts one. The circle of radius
    // 0.1 meets the rival when it lies 3 m ahead and misses him when it is turned by 180 degrees.
    const Case cases[] = {
        {"IsDistanceFromNearestCharacter, DistanceGreater: 3, DistanceLess: 3", nullptr, true},
        {"IsDistanceFromNearestCharacter, DistanceGreater: -3, DistanceLess: 5", nullptr, true},
        {"IsDistanceFromNearestCharacter, DistanceGreater: 3.1", nullptr, false},
        {"IsDistanceFromNearestCharacter, Mate: true", nullptr, false},
        {"IsDistanceFromCharacter, CharacterType: EnglandSwordman, DistanceLess: 0", nullptr, true},
        {"IsNearestInAttackRange", [](Role&, Role& rival) { rival.m_bIsGrounded = true; }, false},
        {"IsNearestInAttackRange, SqrOffset: 5.1", [](Role&, Role& rival) { rival.m_bIsGrounded = true; }, true},
        {"IsNearestInAttackRange, SqrOffset: 4.1", [](Role&, Role& rival) { rival.m_bIsGrounded = false; }, true},
        {"IsNearestChargeStateDamage", nullptr, false},
        {"IsNearestChargeStateDamage", [](Role&, Role& rival) { rival.m_eChargeState = EChargeState::Start; }, true},
        {"IsRangeCharacterCount, Range: 3, Greater: 0, Less: 0", nullptr, true},
        {"IsRangeCharacterCount, Range: 3.1, Greater: 1, Less: 1", nullptr, true},
        {"IsAngleFromLookAtCharacter, DistanceLess: 1",
         [](Role& self, Role&) {
             // Looks straight at the rival. DistanceLess is an angle in degrees in this condition,
             // and here it is 0.
             self.m_vLookAtPos = {0, 0, 9};
         },
         true},
        {"IsAngleFromLookAtCharacter, DistanceLess: 89",
         [](Role& self, Role&) {
             // Looks along x while the rival is on z: 90 degrees, just over the 89 allowed.
             self.m_vLookAtPos = {9, 0, 0};
         },
         false},
        {"IsHaveCharacterCircleArea, OffsetDistance: 3, Range: 0.1", nullptr, true},
        {"IsHaveCharacterCircleArea, OffsetDistance: 3, OffsetAngle: 180, Range: 0.1", nullptr, false},
        {"IsActiveItemRootTypeIn, RootItemTypes: [Melee, Throw]", nullptr, true},
        {"IsActiveItemRootType, RootItemType: None", nullptr, false},
        {"IsActiveItemRootType, RootItemType: None", [](Role& self, Role&) { self.m_pAcitveItem.Clear(); }, true},
        {"IsNearestActiveItemRootTypeIn, RootItemTypes: [None]", nullptr, true},
        {"IsCommand, Commands: [Square, Line]", [](Role& self, Role&) { self.SetCommand(CommandKind::Line, true); },
         true},
        {"IsCommandCutTreeOrMineOre", [](Role& self, Role&) { self.SetCommand(CommandKind::Gather, true); }, false},
        {"IsHaveHostility, RelationType: Rival", [](Role& self, Role& rival) { self.m_pRivalHostility = &rival; },
         true},
        {"IsHaveHostility, RelationType: Mate", [](Role& self, Role& rival) { self.m_pRivalHostility = &rival; },
         false},
        {"IsGameName, GameName: Brakken", nullptr, true},
        {"IsGameNameNo, GameName: Brakken", nullptr, false},
    };
    for (const Case& c : cases) {
        // Each row gets new roles, so no setting reaches the next one. They join teams C and D,
        // and the lists of A and B are emptied of the fighters that came with the match, who could
        // otherwise be the nearest.
        Role& self = Enlist(Team::TeamC, at(0));
        Role& rival = Enlist(Team::TeamD, at(3));
        Match::Instance()->m_pAllCharacterDict[Team::TeamA].clear();
        Match::Instance()->m_pAllCharacterDict[Team::TeamB].clear();
        self.m_pAcitveItem = Hold(EItemType::ShortHalberd);
        // Comes after the halberd is put in hand, because a setting may take it away again.
        if (c.setting) c.setting(self, rival);
        const EStatus answer = Think(self, std::string("{task: ") + c.condition + "}").Status();
        EXPECT_EQ(answer, c.holds ? EStatus::Success : EStatus::Failure) << c.condition;
        // The roles stay in the world, but searches through the lists of the teams no longer find
        // them.
        for (const Team team : {Team::TeamC, Team::TeamD}) Match::Instance()->m_pAllCharacterDict[team].clear();
    }
}

TEST_F(MindsTest, WorkersFindTheNearestOfItsKind) {
    const auto place = [](EPropType type, const Vec3& at) {
        Prop& prop = *World::Create("Prop")->AddComponent<Prop>();
        prop.m_ePropType = type;
        prop.GetTransform().SetLocalPosition(at);
        // The place is set and cached before the prop enters the registry, so searches find it
        // where it stands.
        ++FrameTime::m_iTimeframeCount;
        prop.LocalPosCache();  // as it is known from now on
        Registry::Enter(prop);
    };
    place(EPropType::TavernCenter_Pottery_1A2, {0, 0, 3});
    place(EPropType::Tree3, {0, 0, 9});
    // The nearest tree is 5 m away; the pottery at 3 m is nearer but no tree. The bounds below fit
    // 2 m taken off in squares: 25 - 4 = 21 lies between 4.5 * 4.5 = 20.25 and 4.6 * 4.6 = 21.16.
    place(EPropType::Tree1, {5, 0, 0});  // one has arrived 2 m before it
    Role& self = Enlist(Team::TeamC, {0, 0, 0});
    const auto answer = [&](const char* task) { return Think(self, std::string("{task: ") + task + "}").Status(); };
    EXPECT_EQ(answer("IsDistanceFromCutTree, DistanceLess: 4.6"), EStatus::Success);
    EXPECT_EQ(answer("IsDistanceFromCutTree, DistanceLess: 4.5"), EStatus::Failure);
    EXPECT_EQ(answer("IsDistanceFromMineOre"), EStatus::Failure) << "there is no quarry";

    // MoveToRef takes its goal from the condition that BaseConditional names, and that is the tree
    // the condition found. It leads to the tree's own position, without the 2 m.
    Think(self,
          "{task: Sequence, children: [{task: IsDistanceFromCutTree, name: tree}, "
          "{task: MoveToRef, BaseConditional: tree}]}");
    self.m_pCalculateMovePos();
    EXPECT_LT(glm::length(self.m_vAIDestination - Vec3(5, 0, 0)), 1e-4f);
}

TEST_F(MindsTest, EverybodyHasAPlaceInTheFormation) {
    // The count is how many follow the order and the index is the place in their list, where 0 is
    // the leader. The expected place is measured from him.
    struct Case {
        const char* task;
        CommandKind order;
        int count, index;
        Vec3 place;
    };
    // The arms of the V run at 45 degrees, so a step of 0.5 along one gives 0.5 * 0.707, about
    // 0.354, on both x and z.
    const float diagonal = std::sqrt(0.5f);
    const Case cases[] = {
        {"MoveToLeaderLine", CommandKind::Line, 5, 1, {-0.5f, 0, 0}},
        {"MoveToLeaderLine", CommandKind::Line, 5, 4, {1, 0, 0}},
        {"MoveToLeaderVFormation", CommandKind::VFormation, 4, 1, {-0.5f * diagonal, 0, 0.5f * diagonal}},
        {"MoveToLeaderVFormation", CommandKind::VFormation, 4, 3, {1.5f * diagonal, 0, 1.5f * diagonal}},
        {"MoveToLeaderSquare", CommandKind::Square, 9, 5, {0, 0, 0.8f}},
        {"MoveToLeaderSquare", CommandKind::Square, 10, 9, {0.4f, 0, -0.4f}},
        {"MoveToLeaderOne", CommandKind::Line, 3, 2, {0, 0, -1}},
    };
    Match& match = *Match::Instance();
    std::vector<Character*> recruits;
    for (int i = 0; i < 10; ++i) recruits.push_back(&Enlist(Team::TeamC, {i, 0, 50}));
    for (const Case& c : cases) {
        // Replaces what an earlier row has left under the same order. The first recruit leads in
        // each row.
        match.m_pCommandTakerDict[Team::TeamC][c.order].assign(recruits.begin(), recruits.begin() + c.count);
        for (const Character* recruit : recruits) match.m_pCommandTakerIdDict[Team::TeamC].insert(recruit->m_iId);
        auto& follower = dynamic_cast<Role&>(*recruits[static_cast<size_t>(c.index)]);
        Think(follower, std::string("{task: ") + c.task + "}");
        follower.m_pCalculateMovePos();
        // The recruits stand side by side at z = 50, so the leader's position is taken off before
        // comparing.
        const Vec3 place = follower.m_vAIDestination - recruits.front()->LocalPosCache();
        EXPECT_LT(glm::length(place - c.place), 1e-4f) << c.task << " " << c.index << ": " << place.x << " " << place.z;
        // Think has ticked the tree once already; what is compared is the answer to a second tick.
        EXPECT_EQ(Think(dynamic_cast<Role&>(*recruits[0]), std::string("{task: ") + c.task + "}").Tick(),
                  EStatus::Failure)
            << "the leader goes his own way";
    }
}

TEST_F(MindsTest, BackpacksAreCleared) {
    using enum EItemType;
    struct Case {
        const char* task;
        std::vector<EItemType> before, after;
    };
    // An emptied slot stays in its place as None, and nothing moves up. The first row keeps two
    // cans, one saber and both bullions. In the second the plain and the green saber go and the
    // blue one stays. In the third a single saber goes, the first in the list. The broadsword in
    // the first slot is in hand and survives each time.
    const Case cases[] = {
        {"BackPackDestroy",
         {Broadsword, Can, Can, Can, Can, Saber, Saber, IronBullion, IronBullion},
         {Broadsword, Can, Can, None, None, Saber, None, IronBullion, IronBullion}},
        {"BackPackItemRootTypeGradeDestroy",
         {Broadsword_Green, Saber, Saber_Green, Saber_Blue, Can},
         {Broadsword_Green, None, None, Saber_Blue, Can}},
        {"BackPackItemRootTypeInDestroy, DestroyCount: 0, RootItemTypes: [Melee]",
         {Broadsword, Saber, Saber},
         {Broadsword, None, Saber}},
    };
    Role& self = Enlist(Team::TeamA, {0, 0, 0});
    Item* held = Hold(Broadsword);
    for (const Case& c : cases) {
        self.m_pBackPackDataList.clear();
        for (const EItemType type : c.before) {
            // The argument is worked out before the slot is added, so the slots are numbered from
            // 0. The reference holds only until the next one is added, which may move the list.
            StackItem& slot = self.m_pBackPackDataList.emplace_back(static_cast<int>(self.m_pBackPackDataList.size()));
            slot.SetItemType(type);
            slot.m_iCount = 1;
        }
        // The role and the first slot have to point to the same item, so that the slot counts as
        // the one in hand.
        self.m_pAcitveItem = self.m_pBackPackDataList.front().m_pItem = held;
        Think(self, std::string("{task: ") + c.task + "}");
        std::vector<EItemType> after;
        for (const StackItem& slot : self.m_pBackPackDataList) after.push_back(slot.m_eItemType);
        EXPECT_EQ(after, c.after) << c.task;
    }
    // The role lets go of the shared item before the scene is taken down.
    self.m_pBackPackDataList.clear();
    self.m_pAcitveItem.Clear();
}

}  // namespace
}  // namespace brakken
