// What players build: where it joins, what it makes, and that no goods are ever doubled or lost on their way.
#include "BattleField.h"
#include "engine/text/Value.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Registry.h"
#include "game/base/look/items/Items.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/building/ChairItem.h"
#include "game/kinds/building/ConveyorBelt.h"
#include "game/kinds/building/Placement.h"
#include "game/kinds/building/Register.h"
#include "game/kinds/building/Stations.h"
#include "game/kinds/places/Prop.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"

namespace brakken {
namespace {

using enum EItemType;

// Tests put finished pieces up with Stand and ask FindSpot where the piece in a Builder's hand
// would go. Others let time pass with Run and compare Count before and after. Build::m_fRotate is
// static, so a test that relies on a turn sets it first.
class Building : public BattleField {
protected:
    // The base sets the field up first, since the lines after it reach into GameManager::Instance.
    // Combat is off and no finish condition is set before LoadBuild runs.
    void SetUp() override {
        BattleField::SetUp();
        GameManager::Instance->m_eMatchConditionFinish = EMatchConditionFinish::None;
        GameManager::Instance->m_bCombat = false;
        LoadBuild();
    }

    // The turn is in degrees about the up axis. The place is handed to Erect directly, so a test
    // can set up a scene without asking FindSpot.
    static Build& Stand(EItemType type, const Vec3& place, float turn = 0) {
        return Erect(type, place, AngleAxis(turn, StaticInfo::m_vUp), FrameTime::m_fPlayedTime);
    }
    // A builder with so many of a kind in hand.
    static Role& Builder(EItemType type, int count, const Vec3& place) {
        Role& role = Put(ECharacterType::LostPerson, Team::TeamA, place);
        // Empties what the role came with, so that the new stack is all he owns and later counts
        // of his backpack start from known goods.
        for (StackItem& slot : role.m_pBackPackDataList) slot.SetItemType(None);
        StackItem& stack = *AddToList(role.m_pBackPackDataList, type, count);
        // The slot has to be named before SwitchItem, which brings the wanted slot into his hand.
        // AddToList is dereferenced at once, so the count must find room in the emptied backpack.
        role.m_iDesireSlotIndex = stack.m_iIndex;
        role.SwitchItem();
        return role;
    }
    // Holds only while a Build is in his hand: the result is dereferenced without a check, so
    // don't call it after the last piece of a stack has been built.
    static Build& InHand(const Role& role) { return *Object::As<Build>(role.m_pAcitveItem.Get()); }
    // Of everything in stores, queues and on belts.
    static int Count(EItemType type) {
        // Goods on their way have to be in exactly one of these places. A piece entered twice
        // raises the sum and a dropped one lowers it. Backpacks are left out, so what a role takes
        // leaves the count.
        int sum = 0;
        for (const Build* build : All<Build>()) {
            for (const StackList* slots : {&build->m_pStackItemList, &build->m_pQueueItemList}) {
                for (const StackItem& slot : *slots) sum += slot.m_eItemType == type ? slot.m_iCount : 0;
            }
        }
        // A loose item counts as one, and only while a belt holds it. What lies on the ground
        // without a belt is not counted.
        for (const Item* item : Match::Instance()->m_pAllNoOwnerItemHashSet) {
            sum += item->m_eItemType == type && item->m_pConveyorBelt ? 1 : 0;
        }
        return sum;
    }
};

TEST_F(Building, PiecesJoinTheirNeighbours) {
    Stand(LogFloor1A1, {0, 0, 0});
    Role& role = Builder(LogWall1A1, 2, {0, 0, -4});
    Build& wall = InHand(role);
    // Build::m_fRotate lies 90 below the turn that Stand takes: turn 0 is stored as -90, turn 90
    // as 0. The value stays for whatever is placed next.
    const auto placed = [&](float turn, const Vec3& lookAt) {
        Build::m_fRotate = turn - 90;
        return FindSpot(wall, role.OffsetHeadPos(), lookAt).m_vPosition;
    };
    const auto isAt = [](const Vec3& a, const Vec3& b) { return glm::distance(a, b) < 0.01f; };
    // The floor is 3 wide around the origin, so its edges lie 1.5 away. A look at z -1.3 is drawn
    // to the edge at -1.5, and x 0.2 to the middle of that edge.
    EXPECT_TRUE(isAt(placed(0, {0.2f, 0, -1.3f}), {0, 0, -1.5f})) << "on the edge of the floor";
    EXPECT_TRUE(isAt(placed(90, {1.3f, 0, 0.2f}), {1.5f, 0, 0})) << "and on the next one";
    EXPECT_TRUE(isAt(placed(90, {1.5f, 0, 1.1f}), {1.5f, 0, 0})) << "wherever on that edge he looks";
    // Far from any neighbour the fraction is dropped and not rounded: -4.7 becomes -4 and -3.9
    // becomes -3. The height is multiplied away, as only the grid matters here.
    EXPECT_TRUE(isAt(placed(0, {-4.7f, 0, -3.9f}) * Vec3(1, 0, 1), {-4, 0, -3})) << "alone it keeps to whole metres";
    // The second floor shares the edge at z 1.5 with the first. The look at z 1.4 falls beside
    // that seam, where both floors offer an edge, and only the height is checked.
    Stand(LogFloor1A1, {0, 0, 3});
    EXPECT_GT(placed(90, {1.5f, 0, 1.4f}).y, -0.1f) << "between two floors it doesn't sink into the ground";

    // This wall takes the very spot that the first check found free, so the same look must now
    // lead elsewhere.
    Stand(LogWall1A1, {0, 0, -1.5f});
    EXPECT_FALSE(isAt(placed(0, {0.2f, 0, -1.3f}), {0, 0, -1.5f})) << "no two stand in each other";
    EXPECT_TRUE(isAt(placed(0, {3, 1.4f, -1.4f}), {3, 0, -1.5f})) << "the next one in the row";
    EXPECT_GT(placed(0, {0, 0.2f, -1.6f}).y, -0.1f) << "nor below the first, in the ground";
    // Fence pieces are 3 long as well: with one at x 3, the next in the row has its middle at x 0,
    // and at height 0.
    Stand(LowFence1A1, {3, 0, -7});
    EXPECT_TRUE(isAt(placed(0, {0.2f, 0, -6.8f}), {0, 0, -7})) << "beside a fence it stands on the ground, too";
}

TEST_F(Building, WallsStandOnTheEdgeThatHeLooksOutOver) {
    // The two floors reach from z -1.5 to 4.5. He stands on the nearer one at z 3 and looks across
    // both to the far edge at -1.5.
    for (const float z : {0.0f, 3.0f}) Stand(LogFloor1A1, {0, 0.2f, z});
    for (const EItemType type : {LogWall1A1, HighFence1A1}) {
        const Role& role = Builder(type, 1, {0, 0.2f, 3});
        Build::m_fRotate = -90;
        // Heights are measured from the top of the floor at 0.2. The higher he looks, the further
        // his line of sight passes over the edge to the ground behind, yet the spot has to stay
        // the same.
        for (const float height : {0.1f, 0.4f, 0.7f, 1.0f}) {
            const Vec3 lookAt(0.3f, 0.2f + height, -1.5f);
            const Vec3 place = FindSpot(InHand(role), role.OffsetHeadPos(), lookAt).m_vPosition;
            EXPECT_LT(glm::distance(place, {0, 0.2f, -1.5f}), 0.01f) << "not on the grass behind it: " << height;
        }
    }
}

TEST_F(Building, WallsStandWhereHeSeesThem) {
    // Builds a closed room of two floors, from x -1.5 to 4.5, with walls all round. The seam at x
    // 1.5 is the one line inside that still lacks a wall.
    for (const float x : {0.0f, 3.0f}) {
        Stand(LogFloor1A1, {x, 0.2f, 0});
        for (const float z : {-1.5f, 1.5f}) Stand(LogWall1A1, {x, 0.2f, z});
    }
    for (const float x : {-1.5f, 4.5f}) Stand(LogWall1A1, {x, 0.2f, 0}, 90);
    const Role& role = Builder(LogWall1A1, 1, {3, 0.2f, 0});
    Build::m_fRotate = 0;
    // Both looks go to a point just inside an end wall, 0.2 short of it. Those edges are taken, so
    // the wall must come to the seam at 1.5 rather than go outside, where he couldn't see it.
    for (const float x : {-1.3f, 4.3f}) {
        const Vec3 place = FindSpot(InHand(role), role.OffsetHeadPos(), {x, 1, 1}).m_vPosition;
        EXPECT_LT(glm::distance(place, {1.5f, 0.2f, 0}), 0.01f) << "in the room, not behind its wall";
    }
}

TEST_F(Building, NothingStandsInAnother) {
    // Tells whether the found spot overlaps the piece at the origin. A neighbour of 3 wide pieces
    // has its middle 3 away, so anything nearer than 2.9 counts as inside. Height is ignored, so a
    // piece stacked on top counts too. The builder is collected to leave the place free for the
    // next call.
    const auto isIn = [](EItemType type, const Vec3& lookAt) {
        Role& role = Builder(type, 1, {0, 0, -4});
        const Vec3 place = FindSpot(InHand(role), role.OffsetHeadPos(), lookAt).m_vPosition;
        role.Collect();
        return glm::length(place * Vec3(1, 0, 1)) < 2.9f;
    };
    Build::m_fRotate = -90;
    Build& floor = Stand(LogFloor1A1, {0, 0, 0});
    EXPECT_FALSE(isIn(WoodFloorFoundation1A2, {0, 0, 0})) << "also with feet";
    EXPECT_FALSE(isIn(LogFloor1A1, {-3, 2.2f, 1.25f})) << "also if he looks ahead";
    // The floor must be gone before the wall is tried, or it would still offer its edges and block
    // spots. The short run lets the removal take effect.
    World::Remove(&floor.GetObject());
    Run(0.1f);
    Stand(LogWall1A1, {0, 0, 0});
    EXPECT_FALSE(isIn(SpikedBarricade1A1, {0, 0.5f, 0}));
    EXPECT_FALSE(isIn(LowFence1A1, {0, 0.3f, -0.1f})) << "also if it is low";
}

TEST_F(Building, NothingVanishesInAHill) {
    Object* hill = World::Create("Hill");
    hill->SetLayer(FindLayer("Ground"));
    // The box is 7 wide around x 5 and 1 high around 0.5, so the hill starts at x 1.5 and its top
    // is at height 1. Pieces joined at x 3 would lie inside it if they kept their neighbour's
    // height.
    hill->AddComponent<BoxCollider>()->SetBox({5, 0.5f, 0}, {7, 1, 9});
    Stand(LogFloor1A1, {0, 0.2f, 0});
    Stand(LowFence1A1, {0, 0, 3});
    const auto height = [](EItemType type, const Vec3& lookAt) {
        const Role& role = Builder(type, 1, {0, 0, -4});
        Build::m_fRotate = -90;
        return FindSpot(InHand(role), role.OffsetHeadPos(), lookAt).m_vPosition.y;
    };
    EXPECT_GT(height(LogFloor1A1, {3, 1, 0}), 1);
    EXPECT_NEAR(height(LowFence1A1, {2, 1, 3}), 1, 0.01f) << "a row of fences goes up it";
}

// Each round builds a belt at the terrace edge, lets FindSpot choose where the next one goes, and
// shows by a piece of coal that the two really connect. Turn 0 carries towards far and turn 180
// back towards near, so the coal starts in the crate at the head of the line.
TEST_F(Building, BeltsCarryOnBeyondTheEdgeOfATerrace) {
    for (const float height : {0.6f, 1.2f, 1.8f, 2.3f}) {
        for (const float turn : {0.0f, 180.0f}) {
            Build::m_fRotate = turn - 90;
            Stand(LogFloor1A1, {0, height, 0});
            Stand(ConveyorBelt, {0, height, 0}, turn);
            const Role& role = Builder(ConveyorBelt, 1, {0, height, -1});
            const Vec3 next = FindSpot(InHand(role), role.OffsetHeadPos(), {0, height + 0.5f, 0.9f}).m_vPosition;
            Stand(ConveyorBelt, next, turn);
            Build& near = Stand(WoodenCrate, {0, height, -2});
            Build& far = Stand(WoodenCrate, next + Vec3(0, 0, 2));
            AddToList((turn == 0 ? near : far).m_pStackItemList, Coal, 1);
            Run(40);
            EXPECT_TRUE(FindStackItem((turn == 0 ? far : near).m_pStackItemList, Coal)) << height << ", " << turn;
            // Walks over a copy, because Collect takes the build out of the list that All returns.
            // The next round needs an empty field, as it uses the same places.
            for (Build* build : std::vector(All<Build>())) build->Collect();
            Run(0.1f);
        }
    }
}

TEST_F(Building, ASeatIsTakenWhereItStands) {
    auto& stool = *World::Create("Stool")->AddComponent<ChairItem>();
    // The stool is put together by hand from the record and look of a log floor. The checks
    // concern the seat, which exists from DoDeploy until OnPush.
    stool.Furnish(RecordOf(LogFloor1A1), FindItemLook(LogFloor1A1));
    stool.Init(NextUnitId(), LogFloor1A1, nullptr, nullptr);
    Role& guest = Builder(Bread, 1, {0, 0, 1});
    EXPECT_TRUE(All<Chair>().empty()) << "not while it is carried";
    stool.DoDeploy();
    EXPECT_EQ(All<Chair>().size(), 1u);
    // The item turns the use down so that the seat itself can answer it. The key press below then
    // makes the guest the owner of the chair.
    EXPECT_FALSE(stool.OfferUse(guest)) << "the seat does";
    Run(2);
    guest.OnTouchDownK();
    EXPECT_EQ(stool.m_pChair->m_pOwner, &guest);
    // Picking the stool up has to release the sitter as well as withdraw the seat, otherwise he
    // would still be tied to a chair that nobody can find.
    stool.OnPush();
    EXPECT_FALSE(guest.m_pDrivable) << "nobody sits in the air";
    EXPECT_TRUE(All<Chair>().empty());
}

TEST_F(Building, NobodyIsBuiltIn) {
    Role& role = Builder(LogWall1A1, 2, {0, 0, 0});
    // He looks at a point beside his own feet, so the wall goes up right through him. Update comes
    // before OnChargeStart so that the piece has followed this look when it is built.
    role.m_vLookAtPos = {0.1f, 0, 0.1f};
    Build::m_fRotate = -90;
    InHand(role).Update();
    InHand(role).OnChargeStart();
    ASSERT_EQ(All<Build>().size(), 1u);
    const Build& wall = *All<Build>().front();
    // Turns his offset back into the wall's own axes, where z runs through its thickness. He must
    // be more than 0.3 from its middle plane but within 1.5, pushed aside and not thrown across
    // the field.
    const Vec3 from = glm::inverse(wall.Stance()) * (role.m_pTransform->LocalPosition() - wall.Foot());
    EXPECT_GT(std::abs(from.z), 0.3f) << "who stood where the wall is now stands before it";
    EXPECT_LT(glm::length(from), 1.5f);
}

TEST_F(Building, RoofsFindTheirPlaceInTheAir) {
    Stand(LogWall1A1, {0, 0, 1.5f});
    Role& role = Builder(LogRoof1A1, 1, {0, 0, 5});
    Build::m_fRotate = -90;
    // He looks into empty air, as no piece is at that point. The roof joins the wall's upper edge
    // at height 3, and with a depth of 3 its middle lies 1.5 in from the wall, at z 0.
    const Vec3 place = FindSpot(InHand(role), role.OffsetHeadPos(), {0, 4.2f, 0}).m_vPosition;
    EXPECT_LT(glm::distance(place, {0, 3, 0}), 0.01f);
}

TEST_F(Building, FloorsGoOnFromTheTopOfStairs) {
    Stand(WoodenStepsHD1A1, {0, 0, 0});
    Role& role = Builder(WoodFloorHD1A1, 1, {0, 0, 4});
    // Asked twice with the same look: once with the stairs alone, once with a floor at their top.
    // The second answer must not fall back to the place above the stairs, which would close the
    // way up.
    const auto place = [&] { return FindSpot(InHand(role), role.OffsetHeadPos(), {0, 3.3f, -2.5f}).m_vPosition; };
    EXPECT_LT(glm::distance(place(), {0, 3, -3}), 0.01f) << "not over them";
    Stand(WoodFloorHD1A1, {0, 3, -3});
    EXPECT_GT(glm::distance(place(), {0, 3, 0}), 2.9f) << "nor does the next one";
}

TEST_F(Building, FencesStandInARowAndNotOnEachOther) {
    // The middle fence he looks at has neighbours on both sides, so the row is open at -6 and 6
    // only. Either end will do, hence the absolute value, and height 0 rules out a second layer.
    for (const float x : {-3, 0, 3}) Stand(MidFence1A1, {x, 0, 0});
    Role& role = Builder(MidFence1A1, 1, {0, 0, -3});
    Build::m_fRotate = -90;
    const Vec3 place = FindSpot(InHand(role), role.OffsetHeadPos(), {0.3f, 1, 0}).m_vPosition;
    EXPECT_NEAR(std::abs(place.x), 6, 0.01f);
    EXPECT_NEAR(place.y, 0, 0.1f);
}

TEST_F(Building, DoorsHangWhereHeLooksThroughAWall) {
    Stand(WoodFloorHD1A1, {0, 0, -1.5f});
    Stand(WoodWallDoorHD1A1, {0, 0, 0});
    Stand(WoodWallHD1A1, {0, 0, -3});
    Role& role = Builder(WoodDoor2A1, 1, {0, 0, 2.5f});
    Build::m_fRotate = -90;
    // He stands at z 2.5 in front of the door wall at z 0. Depending on the height, his look
    // through the opening meets the floor or the wall at -3, but the door has to hang in the
    // opening each time.
    for (const float height : {0.2f, 0.8f, 1.4f, 1.9f}) {
        const Vec3 place = FindSpot(InHand(role), role.OffsetHeadPos(), {0, height, 0}).m_vPosition;
        EXPECT_LT(glm::length(place), 0.01f) << "not on the floor behind it, nor in the next wall: " << height;
    }
}

TEST_F(Building, NothingHangsInTheAirBesideAHouse) {
    Stand(LogWall1A1, {0, 0, 1.5f});
    Role& role = Builder(Workbench, 1, {0, 0, 5});
    // A wall's upper edge may carry a roof, but a workbench doesn't join it: the same look that
    // lifts a roof to height 3 must leave the bench on the ground.
    EXPECT_NEAR(FindSpot(InHand(role), role.OffsetHeadPos(), {0, 4.2f, 0}).m_vPosition.y, 0, 0.01f);
    EXPECT_NEAR(FindSpot(InHand(role), role.OffsetHeadPos(), {0, 1.4f, 1.5f}).m_vPosition.y, 0, 0.01f) << "nor on it";

    Object* house = World::Create("House");
    house->SetLayer(FindLayer("Build"));
    // A plain box on the build layer with no Build component, so there is nothing to join. Its
    // front face is at z 2.2, exactly where he looks, and its top at 1.6.
    house->AddComponent<BoxCollider>()->SetBox({9, 0.8f, 0}, {4, 1.6f, 4.4f});
    const Role& fencer = Builder(MidFence1A1, 1, {9, 0, 6});
    EXPECT_LT(FindSpot(InHand(fencer), fencer.OffsetHeadPos(), {9, 1, 2.2f}).m_vPosition.y, 0.3f) << "nor in it";
}

TEST_F(Building, AStackIsBuiltOnePieceAfterTheOther) {
    Role& role = Builder(WoodFloorHD1A1, 3, {0, 0, 0});
    // With left going 3, 2, 1 the number of standing pieces is 1, 2, 3, which is 4 - left. The
    // slot still counts the piece in hand, so it is compared before building.
    for (int left = 3; left > 0; --left) {
        ASSERT_TRUE(role.m_pAcitveItem);
        EXPECT_EQ(role.m_pBackPackDataList[0].m_iCount, left);
        InHand(role).OnChargeStart();
        EXPECT_EQ(All<Build>().size(), static_cast<size_t>(4 - left));
        // Gives the next piece of the stack time to come into his hand, which the next round
        // asserts first.
        Run(0.1f);
    }
    EXPECT_FALSE(role.m_pAcitveItem);
    EXPECT_TRUE(role.m_pBackPackDataList[0].IsEmpty());
    // The piece in hand and the standing ones share a kind. Emptying the hand after the last one
    // must not switch off those already built.
    for (const Build* build : All<Build>()) EXPECT_TRUE(build->GetObject().IsActive());
}

TEST_F(Building, ClonesOfTheBuilderBuildNothing) {
    for (const EItemType type : {WoodenCrate, M2Browning}) {
        Role& clone = Builder(type, 1, {0, 0, -4});
        clone.m_bIsClone = true;
        // Called on the item itself and not through InHand, so the check also works for a kind
        // that isn't a Build.
        clone.m_pAcitveItem->OnChargeStart();
        EXPECT_TRUE(clone.m_pAcitveItem) << "it stays in his hand";
        clone.Collect();
    }
}

TEST_F(Building, WhoTearsItDownBesideItGetsTheMaterials) {
    Build& wall = Stand(BrickWallHD1A1, {0, 0, 0});
    Role& near = Builder(Stone, 1, {0, 0, 2});
    Role& far = Put(ECharacterType::LostPerson, Team::TeamB, {0, 0, 30});
    // The wall stands 5000 damage: 4999 leaves it and one more fells it, so the goods come with
    // the last blow alone.
    wall.BeHit(near, 4999);
    EXPECT_EQ(All<Build>().size(), 1u);
    wall.BeHit(near, 1);
    EXPECT_TRUE(All<Build>().empty());
    EXPECT_TRUE(FindStackItem(near.m_pBackPackDataList, IronBullion));

    // This role keeps the backpack he came with, so the count is compared with what he had before.
    // He is 30 away, and the same 5000 damage must bring him nothing.
    const int before = far.BackPackHaveItemTypeCount(IronBullion);
    Stand(BrickWallHD1A1, {0, 0, 0}).BeHit(far, 5000);
    EXPECT_EQ(far.BackPackHaveItemTypeCount(IronBullion), before);
}

TEST_F(Building, OnlyThePlayerIsAskedWhetherToTearItDown) {
    // Being alive is enough to hear the news, as nothing here signs the listener up. It must
    // therefore exist before the first use.
    struct : NewsListener {
        void Ask(std::string_view, const std::function<void()>&, const std::function<void()>&, std::string_view,
                 std::string_view) override {
            ++m_iCount;
        }
        int m_iCount = 0;
    } questions;
    Build& wall = Stand(LogWall1A1, {0, 0, 0});
    Role& role = Builder(Stone, 1, {0, 0, 2});
    wall.Use(role);
    EXPECT_EQ(questions.m_iCount, 0);
    // Id 0 makes him the player. The same role and wall are used again, so the id is the one thing
    // that changes between no question and one.
    role.m_iId = 0;
    wall.Use(role);
    EXPECT_EQ(questions.m_iCount, 1);
}

TEST_F(Building, MachinesDigWhatStandsBesideThem) {
    Prop& ore = *World::Create("IronQuarry#1")->AddComponent<Prop>();
    ore.m_ePropType = EPropType::IronQuarry;
    ore.GetTransform().SetLocalPosition({1, 0, 0});
    // Moves on to a new frame so that LocalPosCache takes up the place just set. The ore has to be
    // cached there before it enters the registry, where machines look for it.
    ++FrameTime::m_iTimeframeCount;
    ore.LocalPosCache();
    Registry::Enter(ore);
    // Puts the machine straight onto the place without FindSpot, so the answer depends on
    // WhyNotHere alone. An empty text means that there is no objection.
    const auto mayStand = [](const Vec3& place) {
        Role& role = Builder(PortableMiningMachine, 1, place + Vec3(0, 0, -2));
        Build& machine = InHand(role);
        machine.GetTransform().SetLocalPosition(place);
        return machine.WhyNotHere().empty();
    };
    // The ore is at x 1, so the two places are 1.9 and 2.1 from it, on either side of the reach of
    // 2.
    EXPECT_TRUE(mayStand({1, 0, 1.9f}));
    EXPECT_FALSE(mayStand({1, 0, 2.1f})) << "too far from the ore";
    Build& machine = Stand(PortableMiningMachine, {0, 0, 0});
    EXPECT_FALSE(mayStand({1, 0, 1.9f})) << "another one stands there";
    Run(11);
    EXPECT_EQ(Count(IronMineral), 3) << "one at once, then one every five seconds";
    // The ore is removed at once, so that it is out of reach before the next machine looks. Stand
    // then returns the same object, and had it remembered its ore it would make iron instead of
    // stone.
    machine.Collect();
    World::RemoveNow(&ore.GetObject());
    Build& again = Stand(PortableMiningMachine, {0, 0, 0});
    Run(0.1f);
    EXPECT_EQ(&again, &machine);
    EXPECT_EQ(Count(Stone), 1) << "a used machine looks again";
}

TEST_F(Building, BeltsLoseNothing) {
    Build& from = Stand(WoodenCrate, {0, 0, 0});
    Build* to = &Stand(WoodenCrate, {0, 0, 6});
    Stand(ConveyorBelt, {0, 0, 2});
    Build* last = &Stand(ConveyorBelt, {0, 0, 4});
    AddToList(from.m_pStackItemList, Coal, 9);
    AddToList(from.m_pStackItemList, Nail, 5);
    // Checks every second, so a piece that is missing or doubled only while it changes hands is
    // noticed too. ASSERT_EQ leaves just this lambda, not the test, and i tells the second.
    const auto watch = [](int seconds, int coal, int nails) {
        for (int i = 0; i < seconds; ++i) {
            Run(1);
            ASSERT_EQ(Count(Coal), coal) << i;
            ASSERT_EQ(Count(Nail), nails) << i;
        }
    };
    watch(40, 9, 5);
    EXPECT_TRUE(FindStackItem(to->m_pStackItemList, Coal));

    // Full: everything waits.
    const int stored = FindStackItem(to->m_pStackItemList, Coal)->m_iCount;
    // One bone in each slot is enough to keep coal and nails out. It also wipes out the coal that
    // had arrived: with 4 stored, 5 must remain in the first crate and on the belts.
    for (StackItem& slot : to->m_pStackItemList) {
        slot.SetItemType(Bone);
        slot.m_iCount = 1;
    }
    watch(60, 9 - stored, 5);

    // Torn down: it takes along what it held, and nothing else.
    to->Collect();
    watch(10, 9 - stored, 5);
    // A new crate in the same place has to be found by the belt that was left waiting. The old
    // pointer must not be used after Collect, so it is set anew.
    to = &Stand(WoodenCrate, {0, 0, 6});
    watch(90, 9 - stored, 5);
    EXPECT_TRUE(IsAllEmpty(from.m_pStackItemList));
    EXPECT_EQ(FindStackItem(to->m_pStackItemList, Nail)->m_iCount, 5);

    // Somebody takes one off: it is one, and the belt knows.
    AddToList(from.m_pStackItemList, IronMineral, 2);
    Run(15);
    EXPECT_EQ(Count(IronMineral), 2);
    Item* taken = nullptr;
    // Any item on a belt will do, so the last one found is kept.
    for (Item* item : Match::Instance()->m_pAllNoOwnerItemHashSet) taken = item->m_pConveyorBelt ? item : taken;
    ASSERT_TRUE(taken);
    Role& thief = Builder(Stone, 1, {1, 0, 3});
    thief.m_pDesireInteractiveItem = taken;
    // The event is raised directly, so the taking doesn't wait for an animation.
    thief.ReceiverAnimEvent(11);
    EXPECT_EQ(thief.BackPackHaveItemTypeCount(IronMineral), 1);
    // One of the two is now in a backpack, which Count leaves out. A belt that still thought it
    // held the item would deliver it and bring the sum back to 2.
    EXPECT_EQ(Count(IronMineral), 1);
    last->Collect();
    Run(30);
    // The last belt may have taken the remaining piece along when it was collected, so 1 and 0 are
    // both right, but 2 is not.
    EXPECT_LE(Count(IronMineral), 1);
}

// Each of them hands bones to another one, which has room, has none, or is torn down before they come.
TEST_F(Building, WhateverHoldsGoodsHandsThemOn) {
    constexpr EItemType kHolders[] = {WoodenCrate,
                                      MetalCrate,
                                      Dynamo,
                                      PortableMiningMachine,
                                      AdvancedMiningMachine,
                                      PotatoMaturity,
                                      Workbench,
                                      Anvil,
                                      Campfire,
                                      SawBench,
                                      SeedMachine,
                                      Furnace,
                                      Bed,
                                      AssemblyMachine,
                                      ConstructionMachine,
                                      AppleMaturity};
    constexpr int kCount = std::size(kHolders), kBones = 3;
    std::vector<Build*> ready, gone;
    for (int column = 0; column < kCount; ++column) {
        for (int row = 0; row < 3; ++row) {
            // Each pair has its own strip, 10 apart sideways and 12 apart in depth, so that belts
            // of one pair don't reach the goods of another.
            const Vec3 place(10 * (column - kCount / 2), 0, 12 * row);
            Build& from = Stand(kHolders[column], place);
            Stand(ConveyorBelt, place + Vec3(0, 0, 2));
            // With 16 kinds and a step of 5, each kind receives once per row and none hands to its
            // own kind. Column 11, the furnace, gives to (11 + 5) % 16 = 0, the wooden crate.
            Build& to = Stand(kHolders[(column + 5) % kCount], place + Vec3(0, 0, 4));
            // Frees one slot for the bones, in case the kind comes with goods of its own.
            from.m_pStackItemList[0].SetItemType(None);
            AddToList(from.m_pStackItemList, Bone, kBones);
            // Holders with a single slot are not asked to end up with all the bones. For them the
            // total below is the check.
            if (row == 0 && to.m_pInitialData->m_iSpace > 1) ready.push_back(&to);
            if (row == 2) gone.push_back(&to);
            for (StackItem& slot : to.m_pStackItemList) {
                if (row != 1) continue;
                slot.SetItemType(Ruby);
                slot.m_iCount = 1;
            }
        }
    }
    // Short enough that no bone has reached the last row's receivers. Otherwise Collect would take
    // it along and the total of 3 * 16 * 3 = 144 would drop.
    Run(3);
    for (Build* build : gone) build->Collect();
    for (int second = 0; second < 60; ++second) {
        Run(1);
        ASSERT_EQ(Count(Bone), 3 * kCount * kBones) << second;
    }
    for (const Build* build : ready) {
        const StackItem* bones = FindStackItem(build->m_pStackItemList, Bone);
        EXPECT_TRUE(bones && bones->m_iCount == kBones) << build->m_pInitialData->m_sName;
    }
}

TEST_F(Building, MachinesUseWhatTheyMake) {
    auto& furnace = *Object::As<Compositor>(&Stand(Furnace, {0, 0, 0}));
    const Recipe& recipe = RecordOf(BronzeBullion).m_pFormulaItemTypeList;
    ASSERT_FALSE(recipe.empty());
    const EItemType material = recipe.front().m_eItemType;
    // Enough for three pieces and one short of a fourth. If a piece needs 3, that is 11: 9 are
    // used and 2 stay behind.
    const int need = recipe.front().m_iCount, given = 3 * need + need - 1;
    AddToList(furnace.m_pStackItemList, material, given);
    Run(5);
    EXPECT_EQ(Count(material), given) << "nobody has said what to make";
    furnace.SetProductType(BronzeBullion);
    for (int i = 0; i < 60; ++i) {
        Run(1);
        // Materials have to go in the same step in which the product appears. Taking them at the
        // start of the work would break the sum while a piece is being made.
        ASSERT_EQ(Count(material) + need * Count(BronzeBullion), given) << i;
    }
    EXPECT_EQ(FindStackItem(furnace.m_pStackItemList, BronzeBullion)->m_iCount, 3);
}

TEST_F(Building, MachinesFullOfMaterialsUseThemUp) {
    auto& furnace = *Object::As<Compositor>(&Stand(Furnace_Gray, {0, 0, 0}));
    furnace.SetProductType(BronzeBullion);
    int given = 0;
    for (StackItem& slot : furnace.m_pStackItemList) {
        slot.SetItemType(BronzeMineral);
        // No slot is free, so finished bars must wait in the queue until a slot of mineral has
        // been used up. As 49 is not a multiple of 3, some bars have to draw on two slots to reach
        // zero.
        given += slot.m_iCount = 49;
    }
    for (int i = 0; i < 400; ++i) {
        Run(1);
        ASSERT_EQ(Count(BronzeMineral) + 3 * Count(BronzeBullion), given) << i;
    }
    EXPECT_EQ(Count(BronzeMineral), 0);
    EXPECT_TRUE(IsAllEmpty(furnace.m_pQueueItemList));
}

TEST_F(Building, WhoWatchesAFullMachineHasWhatItMakes) {
    auto& furnace = *Object::As<Compositor>(&Stand(Furnace_Gray, {0, 0, 0}));
    furnace.SetProductType(BronzeBullion);
    for (StackItem& slot : furnace.m_pStackItemList) {
        slot.SetItemType(BronzeMineral);
        slot.m_iCount = 90;
    }
    World::Create("Interface")->AddComponent<UIManager>();
    StackList backpack;
    // The watcher's list has a single slot, so the bars must land in it even though the furnace
    // itself has no room for them.
    backpack.emplace_back(0);
    const float end = FrameTime::m_fPlayedTime + 3.5f * RecordOf(BronzeBullion).m_fMakeTime;
    // Watching has to be repeated each frame. Over 3.5 making times two bars are expected in his
    // hands.
    while (FrameTime::m_fPlayedTime < end) {
        furnace.BeWatched(&backpack);
        Run(1 / 60.0f);
    }
    EXPECT_EQ(backpack[0].m_iCount, 2);
}

// It needs many cables for one board, and belts bring as many of each.
TEST_F(Building, MachinesOnBeltsNeverStandStillForGood) {
    auto& machine = *Object::As<Compositor>(&Stand(AssemblyMachine, {0, 0, 0}));
    machine.SetProductType(HardDiskDrive);
    // Starts at 1 so that slot 0 is not stuffed. The cable that is still lacking has to get in
    // there, although the belts also bring more of the two kinds already stored.
    for (size_t i = 1; i < 8; ++i) {
        machine.m_pStackItemList[i].SetItemType(i < 4 ? PowerCable : CircuitBoard);
        machine.m_pStackItemList[i].m_iCount = 90;
    }
    float turn = 0;
    for (const EItemType material : {HighSpeedCable, PowerCable, CircuitBoard}) {
        // The same layout is turned by 0, 90 and 180 degrees, so that three belts lead into the
        // machine from three sides, each from a crate of its own.
        const Quat side = AngleAxis(turn, StaticInfo::m_vUp);
        Stand(ConveyorBelt, side * Vec3(0, 0, -2), turn);
        AddToList(Stand(WoodenCrate, side * Vec3(0, 0, -4)).m_pStackItemList, material, 999);
        turn += 90;
    }
    Run(3000);
    EXPECT_EQ(Count(HardDiskDrive), 10);
}

TEST_F(Building, OrdersWaitForRoom) {
    auto& bench = *Object::As<WorkTable>(&Stand(Workbench, {0, 0, 0}));
    AddToList(bench.m_pQueueItemList, Gunpowder, 3);
    for (StackItem& slot : bench.m_pStackItemList) {
        slot.SetItemType(Bone);
        slot.m_iCount = 1;
    }
    // The order falls due after one second, well within the run of 30. From then on only the lack
    // of room can hold it back.
    bench.m_fMakeTime = FrameTime::m_fPlayedTime + 1;
    Run(30);
    EXPECT_EQ(Count(Gunpowder), 3);
    EXPECT_EQ(bench.CurrentOrder()->m_iCount, 3);
    bench.m_pStackItemList[0].SetItemType(None);
    Run(30);
    EXPECT_EQ(bench.m_pStackItemList[0].m_iCount, 3);
    EXPECT_FALSE(bench.CurrentOrder());
    // Once the order is delivered the due time must return to idle, otherwise the bench would go
    // on as if something were being made.
    EXPECT_EQ(bench.m_fMakeTime, Build::kIdle);
}

TEST_F(Building, NobodyGainsWhatHeHasNoRoomFor) {
    struct : NewsListener {
        size_t m_iGains = 0;
        void PlayerGains(const std::vector<StackItem>& things, bool) override { m_iGains += things.size(); }
    } told;
    Role& player = Builder(Stone, 1, {0, 0, 1});
    player.m_iId = 0;
    for (StackItem& slot : player.m_pBackPackDataList) {
        // A ruby in each free slot leaves no room for bones, although none of those stacks is
        // full.
        if (slot.IsEmpty()) slot = StackItem(Ruby, 1);
    }
    Build& mine = Stand(PortableMiningMachine, {0, 0, 0});
    AddToList(mine.m_pStackItemList, Bone, 7);
    mine.Use(player);
    EXPECT_EQ(told.m_iGains, 0U);
    player.m_pBackPackDataList.back().SetItemType(None);
    mine.Use(player);
    // The listener adds up list entries and not pieces, so 7 bones in one stack are one gain.
    EXPECT_EQ(told.m_iGains, 1U);
    EXPECT_TRUE(IsAllEmpty(mine.m_pStackItemList));
}

TEST_F(Building, AFieldGrowsWhileTheGameRuns) {
    Stand(PotatoSeed, {0, 0, 0});
    const auto pass = [](float seconds) {  // on the clock of all that grows
        // The make time is the moment when something is due, so lowering it is the same as letting
        // that much time pass. The short run then lets the field act on it.
        for (Build* build : std::vector(All<Build>())) build->m_fMakeTime -= seconds;
        Run(0.1f);
        return All<Build>().front()->m_eItemType;
    };
    Run(0.1f);  // it was due at once
    EXPECT_EQ(All<Build>().front()->m_eItemType, PotatoSprout);
    // The sprout is still there after 62.1 seconds and has moved on by 63.2, counting the short
    // runs.
    EXPECT_EQ(pass(62), PotatoSprout);
    EXPECT_EQ(pass(1), PotatoGrowth);
    EXPECT_EQ(pass(62), PotatoMaturity);
    EXPECT_EQ(Count(Potato), 0);
    Role& farmer = Builder(Stone, 1, {0, 0, 1});
    int harvest = 0;
    // Harvests again and again until the plant is no longer ripe. The limit of 300 rounds ends the
    // loop should it never wilt.
    for (int i = 0; i < 300 && pass(100) == PotatoMaturity; ++i) {
        All<Build>().front()->Use(farmer);
        harvest = farmer.BackPackHaveItemTypeCount(Potato);
    }
    EXPECT_GT(harvest, 0);
    EXPECT_EQ(All<Build>().front()->m_eItemType, Wilt);
    All<Build>().front()->Use(farmer);
    EXPECT_TRUE(All<Build>().empty());
}

TEST_F(Building, SomeGroundCarriesPeopleOff) {
    SceneFiles::Build(Value::Parse(R"(
- name: Carrier
  layer: Ground
  rotation: [0, 90, 0]
  BoxCollider: {Center: [0, 0.05, 0], Size: [8, 0.1, 8]}
  ConveyorThing: {Force: [0, 0, 2000], LocalSpaceForce: true}
)",
                                   "Carrier"),
                      nullptr, false);
    // The force points along the carrier's own z, which its turn of 90 degrees lays along the
    // world's x. He is set down at 0.1, the top of the box, and should drift in x alone.
    Role& walker = Put(ECharacterType::LostPerson, Team::TeamA, {0, 0.1f, 0});
    // The clock is set for longer than the one second of the run.
    walker.m_pActiveCharacterControllerClock.Restart(5);  // on his own feet, as the player is
    Run(1);
    EXPECT_GT(walker.LocalPosCache().x, 0.3f);
    EXPECT_NEAR(walker.LocalPosCache().z, 0, 0.1f);
}

TEST_F(Building, ATownStandsAsItWasLeft) {
    PersistManager& save = *PersistManager::Instance();
    save.Init();
    Build& crate = Stand(MetalCrate_Blue, {3, 0, 4}, 90);
    AddToList(crate.m_pStackItemList, Ruby, 7);
    auto& furnace = *Object::As<Compositor>(&Stand(Furnace_Gray, {-3, 0, 4}));
    furnace.SetProductType(BronzeBullion);
    AddToList(Stand(WoodenCrate, {0, 0, 20}).m_pStackItemList, Coal, 5);
    Stand(ConveyorBelt, {0, 0, 22});
    Run(7);  // some of it is on the belt
    Role& player = Put(ECharacterType::LostPerson, Team::TeamA, {0, 0, -5});
    player.m_iId = 0;
    Match::Instance()->m_pPlayer = &player;
    GameManager& game = *GameManager::Instance;
    const ETown home = game.m_eTown, next = static_cast<ETown>(static_cast<int>(home) + 1);
    const auto comeBack = [&] {
        // The town is changed before saving, as it is when he leaves, so the builds must still be
        // filed under the old one. Only after they are cleared is it set back, and LoadBuild then
        // reads the home list.
        game.m_eTown = next;  // he is about to leave
        save.SaveAll(false);
        save.LoadSaveData();  // as it was written
        for (Build* build : std::vector(All<Build>())) build->Collect();
        game.m_eTown = home;
        DeployPersist ruby;  // nobody can build with that
        ruby.ItemType = Ruby;
        save.m_pBuildPersistDict[static_cast<int>(home)].m_pDeployPersistList.push_back(ruby);
        LoadBuild();
    };
    comeBack();
    // A second round shows that what was loaded saves to the same again: still four builds, with
    // the added ruby entries skipped both times.
    comeBack();
    ASSERT_EQ(All<Build>().size(), 4u);
    // Part of the coal was on the belt when the town was saved. Wherever it comes back, the sum
    // must be the 5 that were put in.
    EXPECT_EQ(Count(Coal), 5);
    const Build &first = *All<Build>()[0], &second = *All<Build>()[1];
    EXPECT_EQ(first.m_eItemType, MetalCrate_Blue);
    EXPECT_EQ(first.Foot(), Vec3(3, 0, 4));
    EXPECT_GT(first.GetTransform().Forward().x, 0.99f);
    // Lists return at their full length, empty slots included, so that a restored crate can still
    // take goods.
    EXPECT_EQ(first.m_pStackItemList.size(), static_cast<size_t>(first.m_pInitialData->m_iSpace));
    EXPECT_EQ(FindStackItem(first.m_pStackItemList, Ruby)->m_iCount, 7);
    EXPECT_EQ(second.m_eProductType, BronzeBullion);
    EXPECT_EQ(second.m_pQueueItemList.size(), static_cast<size_t>(second.m_pInitialData->m_iSpace));

    for (Build* build : std::vector(All<Build>())) build->Collect();
    // Saving an empty town has to replace the earlier list. If it were skipped, the four builds
    // would return.
    comeBack();
    EXPECT_TRUE(All<Build>().empty()) << "the last one is gone for good";
}

TEST_F(Building, WhatTheFallenTookOutLiesThereAgain) {
    PersistManager& save = *PersistManager::Instance();
    save.Init();
    Role& player = Put(ECharacterType::LostPerson, Team::TeamA, {0, 0, -5});
    player.m_iId = 0;
    Match::Instance()->m_pPlayer = &player;
    Build& bench = Stand(Workbench, {3, 0, 4});
    AddToList(bench.m_pStackItemList, Ruby, 7);
    save.SaveAll(false);
    MoveAllToList(player, bench.m_pStackItemList);
    ASSERT_TRUE(IsAllEmpty(bench.m_pStackItemList));
    player.m_pCurrentData.m_fHealth = 0;  // his backpack is as it was last saved
    // The first save holds the 7 rubies in the bench. Since his backpack goes back to that state,
    // the bench must keep them as well, or they would be in neither.
    save.SaveAll(false);
    const int town = static_cast<int>(GameManager::Instance->m_eTown);
    const DeployPersist& stored = save.m_pBuildPersistDict.at(town).m_pDeployPersistList.at(0);
    EXPECT_EQ(stored.StackItemList.at(0).m_iCount, 7);
}

TEST_F(Building, WhatAMateTookOutIsNotThereTwiceOnceThePlayerHasFallen) {
    PersistManager& save = *PersistManager::Instance();
    save.Init();
    // The mate needs a record under his id, -1, for the save to fill and for the last line to look
    // up.
    save.m_pCharacterPersistList.push_back(
        std::make_shared<CharacterPersist>(-1, ECharacterType::LostPerson, Team::TeamA));
    GameManager::Instance->m_bCombat = false;
    Role& player = Put(ECharacterType::LostPerson, Team::TeamA, {0, 0, -5});
    player.m_iId = 0;
    Match::Instance()->m_pPlayer = &player;
    Role& mate = Put(ECharacterType::LostPerson, Team::TeamA, {3, 0, -5});
    mate.m_iId = -1;
    Build& bench = Stand(Workbench, {3, 0, 4});
    AddToList(bench.m_pStackItemList, Ruby, 7);
    save.SaveAll(false);
    MoveAllToList(mate, bench.m_pStackItemList);
    player.m_pCurrentData.m_fHealth = 0;
    save.SaveAll(false);
    // With the player fallen, the bench goes back to its 7 rubies. If the mate's record kept the
    // ones he took, there would be 14 after loading.
    EXPECT_FALSE(FindStackItem(save.FindCharacterPersist(-1)->m_pBackPackDataList, Ruby));
}

}  // namespace
}  // namespace brakken
