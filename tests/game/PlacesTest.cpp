// What scenes are furnished with, and what people do with it: work, search, sit, go home, eat.
#include "engine/platform/Log.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Pools.h"
#include "game/base/core/Registry.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Talents.h"
#include "game/bodies/items/ItemGenerator.h"
#include "game/bodies/items/Medicine.h"
#include "game/bodies/items/TreasureBox.h"
#include "game/kinds/combat/Projectiles.h"
#include "game/kinds/places/Doors.h"
#include "game/kinds/places/Marks.h"
#include "game/kinds/places/PickUps.h"
#include "game/kinds/places/Prop.h"
#include "game/kinds/places/Seats.h"
#include "game/kinds/places/Townspeople.h"
#include "game/kinds/places/TreasureChest.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "tests/game/CharacterScene.h"

#include <numeric>
#include <set>
#include <utility>

using namespace brakken;

namespace {

// Adds up the counts of the filled slots. With None as type all kinds count, so 5 apples and 5
// ropes give 10, or 5 when asked for Apple. Empty slots are skipped whatever count they still
// hold.
int CountOf(const StackList& list, EItemType type = EItemType::None) {
    return std::accumulate(list.begin(), list.end(), 0, [type](int sum, const StackItem& slot) {
        const bool counts = !slot.IsEmpty() && (type == EItemType::None || slot.m_eItemType == type);
        return counts ? sum + slot.m_iCount : sum;
    });
}

class PlacesTest : public CharacterScene {
protected:
    void SetUp() override {
        // The base goes first, so that nothing it does can override the combat flag set next.
        CharacterScene::SetUp();
        GameManager::Instance->m_bCombat = false;
    }
    // Builds the scene text, lets two ticks pass and returns the last T found. At least one T must
    // exist by then, because back() on an empty list is undefined. The reference is good only
    // while the object lives, so tests that remove it must place and fetch a new one.
    template <class T>
    static T& Place(const char* text) {
        SceneFiles::Build(Value::Parse(text, "test"), nullptr, false);
        Run(2);
        return *World::FindAll<T>().back();
    }
    // Puts an item of the given type into slot 0 and into the role's hand. Whatever was there is
    // overwritten, so tests should not keep anything of value in slot 0.
    static Item& Arm(Role& role, EItemType type, int count = 1) {
        StackItem& stack = role.m_pBackPackDataList[0];
        // An item still in hand is switched away before its slot changes under it.
        if (role.m_pAcitveItem) role.SwitchItem();
        // Cleared first, so that arming with the same type twice starts afresh and does not carry
        // on with the old stack.
        stack.SetItemType(EItemType::None);
        stack.SetItemType(type);
        // Written after the type, so this count has the last word.
        stack.m_iCount = count;
        role.m_iDesireSlotIndex = 0;
        role.SwitchItem();
        return *role.m_pAcitveItem;
    }
};

TEST(Townspeople, EveryDealerAndHeroLivesSomewhere) {
    std::set<ECharacterType> people;
    for (int town = static_cast<int>(ETown::Town0); town <= static_cast<int>(ETown::Town179); ++town) {
        const auto place = static_cast<ETown>(town);
        people.insert(
            {Townspeople::FoodDealerOf(place), Townspeople::WeaponDealerOf(place), Townspeople::HeroOf(place)});
    }
    // A town that lacks one of the three gives None, which is nobody and must not be counted.
    people.erase(ECharacterType::None);
    // The set drops repeats, so the sum only comes out if no person is shared between the three
    // groups: 60 + 40 + 51 = 151.
    EXPECT_EQ(people.size(), 60 + 40 + 51);
}

TEST_F(PlacesTest, TreesAndOreAreWornDownAndLeaveSomething) {
    Role& worker = Add(kSoldier, Team::TeamA, {0, 0, 0});
    // Emptied, so that what is counted later comes from the blows alone.
    for (StackItem& slot : worker.m_pBackPackDataList) slot.SetItemType(EItemType::None);
    Prop& tree = Place<Prop>("- make: {Props: {Tree0: [[3, 3]]}}");
    for (int i = 0; i < 2; ++i) tree.BeHit(worker, 10);
    EXPECT_EQ(tree.m_fHealth, 5);
    tree.BeHit(worker, 10);
    // The felled tree is looked for one tick later, which gives its removal time to happen.
    Run(1);
    EXPECT_TRUE(World::FindAll<Prop>().empty());
    EXPECT_TRUE(World::Find("Remains"));  // its stump
    // Only an upper bound: getting no wood at all is accepted too.
    EXPECT_LE(CountOf(worker.m_pBackPackDataList, EItemType::Wood), 2);

    // Each blow but the last gives one, the last one ten, and two minutes later the rock is whole again.
    Prop& ore = Place<Prop>("- make: {Props: {IronQuarry: [[-4, 3]]}}");
    // The rock has 500 health. Three blows of 130 leave 110 and the fourth finishes it, which
    // makes 3 × 1 + 10 = 13 shares.
    for (int i = 0; i < 4; ++i) ore.BeHit(worker, 130);
    Run(1);
    const int each = RecordOf(EItemType::IronMineral).m_ustPickUpCount;
    EXPECT_EQ(CountOf(worker.m_pBackPackDataList, EItemType::IronMineral), 13 * each);
    // All lists the props in play. The worn-down rock has left that list, but its object is kept
    // inactive so that it can return, and the reference to it stays good.
    EXPECT_TRUE(All<Prop>().empty());
    EXPECT_FALSE(ore.GetObject().IsActive());
    // Played time is moved by hand just past the two minutes, and TickProps is called directly,
    // instead of running thousands of ticks.
    FrameTime::m_fPlayedTime += 121;
    TickProps();
    EXPECT_TRUE(ore.GetObject().IsActive());
    EXPECT_EQ(ore.m_fHealth, 500);
    EXPECT_EQ(All<Prop>().size(), 1u);
}

TEST_F(PlacesTest, FlamesAndBeamsWearThingsDown) {
    Role& caster = Add(kSoldier, Team::TeamA, {0, 0, 0});
    Arm(caster, EItemType::GemStaff_Gray);
    for (const char* missile : {"FlameThrower", "Beam"}) {
        // A new tree for each missile, four units ahead on the line of the shot. It must outlast
        // the 30 ticks, because it is read afterwards.
        Prop& tree = Place<Prop>("- make: {Props: {Tree4: [[0, 4]]}}");
        Projectile& shot = *Pools::Take<Projectile>(missile, 2);
        shot.Shot(caster, {0, 1, 1.5f}, {0, 0, 1});
        Run(30);
        EXPECT_LT(tree.m_fHealth, 400) << missile;
        // Removed at once, so the next missile meets only its own tree.
        World::RemoveNow(&tree.GetObject());
    }
}

// Backpacks that are empty, nearly full and full: what finds no room stays in the box.
TEST_F(PlacesTest, GoodsAreNeitherDoubledNorLost) {
    // 100 is more than the backpack has slots, so in the last round none is free.
    for (const int filled : {0, 3, 100}) {
        Role& finder = Add(kSoldier, Team::TeamA, {0, 0, 0});
        StackList& own = finder.m_pBackPackDataList;
        for (size_t i = 0; i < own.size(); ++i) {
            own[i].SetItemType(EItemType::None);
            // Stone is not among the goods in the box, so these slots cannot take any of them by
            // stacking.
            if (static_cast<int>(i) < filled) own[i] = StackItem(static_cast<int>(i), EItemType::Stone, 1, 0);
        }
        TreasureBox& box = *Pools::Take<TreasureBox>(100);
        StackList things;
        // Apple comes twice, which also covers two stacks of one kind meeting in the backpack.
        for (const EItemType type : {EItemType::Apple, EItemType::Rope, EItemType::Apple, EItemType::IronBullion}) {
            things.emplace_back(static_cast<int>(things.size()), type, 5, 0);
        }
        box.FillFromList(1, things, {1, 0, 1}, -1);
        // Counted after filling and over both lists, so the check holds however the goods are
        // spread: whatever leaves the box must turn up in the backpack.
        const int before = CountOf(own) + CountOf(box.m_pStackItemList);
        // One slot is taken by itself, then null asks for everything that is left.
        Searched::Take(finder, box, &box.m_pStackItemList[1]);
        Searched::Take(finder, box, nullptr);
        EXPECT_EQ(CountOf(own) + CountOf(box.m_pStackItemList), before) << filled;
        EXPECT_EQ(box.m_bActiveGo, filled == 100);  // an empty one is gone
        // An emptied box has already gone back, so only one with goods left over is collected by
        // hand.
        if (box.m_bActiveGo) box.Collect();
        EXPECT_EQ(CountOf(box.m_pStackItemList), 0);  // the next one begins anew
        finder.Collect();
    }
}

TEST_F(PlacesTest, AChestKeepsWhatWasLeftInIt) {
    // The same text is built three times. The chest has to be recognised as the same one for its
    // saved contents to apply.
    const char* scene = "- make: {Chests: [[5, 5]]}";
    Role& finder = Add(kSoldier, Team::TeamA, {0, 0, 0});
    for (StackItem& slot : finder.m_pBackPackDataList) slot.SetItemType(EItemType::None);
    TreasureChest* chest = &Place<TreasureChest>(scene);
    chest->InitSearch();
    const int all = CountOf(chest->m_pStackItemList);
    ASSERT_GT(all, 0);
    StackItem& first = chest->m_pStackItemList[0];
    // Copied beforehand, since taking the stack changes the slot that first refers to.
    const int taken = first.m_iCount;
    Searched::Take(finder, *chest, &first);
    // Must come before the removal, as the next chest built from this text learns what is left
    // only from what was written.
    chest->WriteToPrefs();
    World::RemoveNow(&chest->GetObject());

    chest = &Place<TreasureChest>(scene);
    chest->InitSearch();
    // Holding 9 with 4 in the first slot, say, the chest would come back with 5 and not be filled
    // anew.
    EXPECT_EQ(CountOf(chest->m_pStackItemList), all - taken);
    Searched::Take(finder, *chest, nullptr);
    chest->WriteToPrefs();
    World::RemoveNow(&chest->GetObject());

    chest = &Place<TreasureChest>(scene);  // nobody fills it again so soon
    chest->InitSearch();
    EXPECT_EQ(CountOf(chest->m_pStackItemList), 0);
    // Nothing got lost across three chests. This relies on the emptied backpack having room for
    // all of it.
    EXPECT_EQ(CountOf(finder.m_pBackPackDataList), all);
}

// Others press the same button. They leave a chest where it is, and of two hands only the first gets the pumpkin.
TEST_F(PlacesTest, NothingIsTakenTwiceOrCarriedOff) {
    Role& first = Add(kSoldier, Team::TeamA, {4, 0, 4});
    TreasureChest& chest = Place<TreasureChest>("- make: {Chests: [[5, 5]]}");
    first.OnTouchDownK();
    // The event is raised directly, so the test does not depend on an animation playing.
    first.ReceiverAnimEvent(11);
    Run(2);
    ASSERT_EQ(World::FindAll<TreasureChest>().size(), 1u);
    EXPECT_GT(CountOf(chest.m_pStackItemList), 0);
    // Makes way for the pumpkin, which is placed on the same spot.
    World::RemoveNow(&chest.GetObject());

    Role& second = Add(kSoldier, Team::TeamA, {6, 0, 6});
    Prop& pumpkin = Place<Prop>("- make: {Props: {TavernCenter_Pumpkin_1A1: [[5, 5]]}}");
    // Both roles aim at the pumpkin before either of them acts. The second therefore still has it
    // as its target when the first has just taken it, which is the case under test.
    for (Role* role : {&first, &second}) {
        for (StackItem& slot : role->m_pBackPackDataList) slot.SetItemType(EItemType::None);
        role->m_pDesireInteractiveProp = &pumpkin;
    }
    for (Role* role : {&first, &second}) role->ReceiverAnimEvent(11);
    EXPECT_GT(CountOf(first.m_pBackPackDataList, EItemType::Pumpkin), 0);
    EXPECT_EQ(CountOf(second.m_pBackPackDataList), 0);
}

TEST_F(PlacesTest, AThingThatWasThereOnceStaysGone) {
    const char* scene =
        "- {name: Spawner, position: [9, 0, 9], ItemGenerator: "
        "{Condition: BePickUpWriteToPrefs, Items: [{Type: Rope, "
        "Weight: 1}]}}";
    // Rope is the only entry, so the draw by weight can give nothing else, and one ownerless item
    // lies there afterwards.
    Place<ItemGenerator>(scene);
    ASSERT_EQ(m_pMatch->m_pAllNoOwnerItemHashSet.size(), 1u);
    Role& finder = Add(kSoldier, Team::TeamA, {9, 0, 9});
    finder.m_pDesireInteractiveItem = m_pMatch->m_pAllNoOwnerItemHashSet[0];
    finder.ReceiverAnimEvent(11);
    // The old spawner has to go before the same text is built again, or the search at the end
    // would find it.
    World::RemoveNow(World::Find("Spawner"));
    // Built directly and not through Place, which would read the last ItemGenerator found, while
    // here none may be left.
    SceneFiles::Build(Value::Parse(scene, "test"), nullptr, false);
    Run(2);
    EXPECT_TRUE(World::FindAll<ItemGenerator>().empty());
}

TEST_F(PlacesTest, WhatScenesMayYetBeFurnishedWithWorks) {
    // Compared at the very end, so an error logged by any of the steps in between fails the test.
    const int errors = Log::ErrorCount();
    Role& walker = Add(kSoldier, Team::TeamA, {0, 0, 0});
    Place<DropThing>(
        "- {name: Floor, layer: Ground, position: [0, -0.1, 9], BoxCollider: {Size: [2, 0.2, 2]}, Body: , "
        "DropThing: }");
    EXPECT_EQ(All<DropThing>().size(), 1u);
    Run(90);
    EXPECT_TRUE(World::Find("Floor"));  // nobody steps on it
    // The floor is 0.2 thick and centred at -0.1, so its top is at 0 and the walker is set down
    // slightly above it.
    walker.DrivableOrSelfSetPos({0, 0.3f, 9});
    Run(300);
    EXPECT_FALSE(World::Find("Floor"));

    SceneFiles::Build(
        Value::Parse("- {name: Abyss, position: [20, 0, 20], BoxCollider: {Size: [2, 4, 2], Trigger: true}, "
                     "KillTrigger: }",
                     "test"),
        nullptr, false);
    // Moved straight into the trigger box, which reaches from 19 to 21 in x and z.
    walker.DrivableOrSelfSetPos({20, 0, 20});
    Run(10);
    EXPECT_TRUE(walker.IsDie());

    Role& enemy = Add(kSoldier, Team::TeamB, {30, 0, 0});
    DefendProp& post = Place<DefendProp>("- {name: Gravestone_1A1#1, position: [30, 0, 3], DefendProp: }");
    m_pMatch->m_ePlayerTeam = Team::TeamA;
    // The post belongs to the player's side, set to TeamA above. Even a huge blow from that side
    // does nothing, while the same blow from TeamB destroys it.
    post.BeHit(Add(kSoldier, Team::TeamA, {40, 0, 0}), 1e6f);
    EXPECT_FALSE(post.IsDie());
    post.BeHit(enemy, 1e6f);
    EXPECT_TRUE(post.IsDie());
    Place<DestroyProp>("- {name: Tree0#1, position: [30, 0, 6], DestroyProp: }").BeHit(enemy, 1e6f);
    Run(2);
    // Units that were destroyed must leave the match's list within two ticks.
    EXPECT_TRUE(m_pMatch->m_pAllDestroyUnitList.empty());

    LostItem& bag = Place<LostItem>("- {name: Bag, position: [30, 0, 9], LostItem: }");
    StackList things;
    things.emplace_back(0, EItemType::Apple, 2, 0);
    bag.Init(1, things, {30, 0, 1});
    // Taking everything with null empties the bag, and an empty bag disappears.
    Searched::Take(enemy, bag, nullptr);
    Run(2);
    EXPECT_FALSE(World::Find("Bag"));
    EXPECT_EQ(Log::ErrorCount(), errors);
}

TEST_F(PlacesTest, ThingsGoRoundAndKeepTheirPlaceClear) {
    SceneFiles::Build(Value::Parse(R"(
- {name: A, position: [0, 1, 20]}
- {name: B, position: [6, 1, 20]}
- {name: Boat, position: [0, 1, 20], MoveObject: {Nodes: [{Place: A, Velocity: 2, SleepTime: 1}, {Place: B}]}}
- {name: Fire, template: Scene/Blaze, position: [-20, 0, 0]}
- {name: Gate, OcclusionPortal: {Hides: [Hall]}, DoorsPortal: {DoorMain: Leaf}}
- {name: Leaf, position: [-40, 0, 0]}
- {name: Hall}
)",
                                   "test"),
                      nullptr, false);
    Role& trespasser = Add(kSoldier, Team::TeamA, {-18.7f, 0, 0});
    Run(90);
    const Transform& boat = World::Find("Boat")->GetTransform();
    // Three units at velocity 2 take 1.5 seconds, which are these 90 ticks. The six units to B are
    // done after 3 seconds, so at 210 ticks the boat lies there, and at 300 it is on its way back.
    EXPECT_NEAR(boat.Position().x, 3, 0.2f);
    Run(120);
    EXPECT_NEAR(boat.Position().x, 6, 0.1f);  // rests there
    Run(90);
    EXPECT_LT(boat.Position().x, 5.9f);
    EXPECT_GT(boat.Position().x, 4);
    // Started 1.3 from the fire and has been pushed to more than 1.7 away.
    EXPECT_GT(trespasser.LocalPosCache().x, -18.3f);  // out of the heat

    const auto& gate = *World::Find("Gate")->GetComponent<OcclusionPortal>();
    Transform& leaf = World::Find("Leaf")->GetTransform();
    EXPECT_FALSE(gate.IsOpen());
    // A leaf turned by 30 degrees counts as open, one turned by 10 as closed.
    leaf.SetLocalRotation(AngleAxis(30, {0, 1, 0}));
    Run(1);
    EXPECT_TRUE(gate.IsOpen());
    leaf.SetLocalRotation(AngleAxis(10, {0, 1, 0}));
    Run(1);
    EXPECT_FALSE(gate.IsOpen());
    // At 10 degrees the forward z would still be about 0.985. Being within 0.0001 of 1 shows that
    // the leaf was turned back fully and not just reported as closed.
    EXPECT_NEAR(leaf.Forward().z, 1, 1e-4f);  // falls shut
}

TEST_F(PlacesTest, PeopleSitDownAndStandUpWhereTheyCameFrom) {
    Role& guest = Add(ECharacterType::Male0, Team::None, {1, 0, 4});
    // The guest stands one unit away, inside the radius of 1.2. The sitting place is a child,
    // named by its path from the chair.
    Chair& seat = Place<Chair>(
        "- {name: Seat, position: [1, 0, 5], Chair: {Radius: 1.2, "
        "SitPosList: [Seat/Place]}, children: [{name: Place, "
        "rotation: [0, 90, 0]}]}");
    guest.OnTouchDownK();
    ASSERT_EQ(seat.m_pOwner, &guest);
    // An occupied chair leaves the list of chairs on offer, so nobody else can pick it, and
    // returns when the guest stands up.
    EXPECT_TRUE(All<Chair>().empty());  // taken
    Run(30);
    EXPECT_NEAR(guest.LocalPosCache().z, 5, 0.1f);
    guest.OnTouchDownJ();
    Run(2);
    // Back at z = 4, where the guest stood before, and not on the seat at 5.
    EXPECT_NEAR(guest.LocalPosCache().z, 4, 0.2f);
    EXPECT_EQ(All<Chair>().size(), 1u);
}

TEST_F(PlacesTest, WhoeverLivesThereGoesInAndComesOutWhenSomebodyKnocks) {
    Role& owner = Add(ECharacterType::Male0, Team::None, {0, 0, 1});
    Role& guest = Add(ECharacterType::Male1, Team::None, {0.5f, 0, 2});
    Place<HouseEntrance>(
        "- {name: Home, HouseEntrance: {Radius: 3, HouseOwnerList: [Male0]}, "
        "BoxCollider: {Center: [0, 1, 0], Size: [1, "
        "2, 1], Trigger: true}}");
    owner.OnTouchDownK();
    // Being inside is held as a drivable: the house takes that place, and the owner is hidden
    // meanwhile.
    EXPECT_TRUE(dynamic_cast<HouseEntrance*>(owner.m_pDrivable.Get()));
    EXPECT_FALSE(owner.m_bIsVisable);
    guest.m_bIsVisable = true;
    // The same button as for the owner, but Male1 is not in HouseOwnerList. So he does not enter,
    // and the owner hears a knock instead.
    guest.OnTouchDownK();
    EXPECT_FALSE(guest.m_pDrivable);
    EXPECT_TRUE(owner.m_bHearKnockDoor);
    owner.OnTouchDownJ();
    Run(2);
    EXPECT_FALSE(owner.m_pDrivable);
    // The house has no position of its own in the text and so stands at the origin, which makes
    // the guest's position the direction towards him. A dot product above 0.5 means within 60
    // degrees.
    EXPECT_GT(glm::dot(owner.ForwardCache(), Normalized(guest.LocalPosCache())),
              0.5f);  // looks at him
}

TEST_F(PlacesTest, FoodDoesWhatItSays) {
    Role& eater = Add(kSoldier, Team::TeamA, {0, 0, 0});
    CharacterData& data = eater.m_pCurrentData;
    const float whole = eater.MaxHealth();
    // Arms two of the kind, so that one must be left, and returns the health the item's record
    // promises.
    const auto eat = [&](EItemType type) {
        Arm(eater, type, 2);
        eater.ReceiverAnimEvent(15);
        return RecordOf(type).m_fHealth;
    };
    // One below the maximum, so that Corn has something to heal but must stop at the maximum.
    data.m_fHealth = whole - 1;
    eat(EItemType::Corn);
    EXPECT_EQ(data.m_fHealth, whole);
    // Apple may go beyond the maximum, by no more than its own health value.
    const float more = eat(EItemType::Apple);
    EXPECT_GT(data.m_fHealth, whole);
    EXPECT_LE(data.m_fHealth, whole + more);
    EXPECT_EQ(eater.m_pBackPackDataList[0].m_iCount, 1);  // one was eaten
    const float fed = data.m_fHealth;
    // Eaten while health is above the maximum. Simply clamping to the maximum would take the extra
    // health away again.
    eat(EItemType::Corn);
    EXPECT_EQ(data.m_fHealth, fed);  // plain food takes nothing back
    eat(EItemType::SunFlower);
    EXPECT_EQ(data.m_fStamina, eater.MaxStamina());
    EXPECT_GT(eater.m_pTemporaryStaminaClock.Value(), 0);
    // Nine in a row, to show that the added speed stops at 3 and does not pile up.
    for (int i = 0; i < 9; ++i) eat(EItemType::DeadBush);
    EXPECT_LE(eater.m_fTemporarySpeed, 3);
}

TEST_F(PlacesTest, WhoForgetsHisTalentsLosesWhatTheyGaveHim) {
    Role& reader = Add(kSoldier, Team::TeamA, {0, 0, 0});
    // Works the six values out anew at each call, so calls before and after a change can be
    // compared.
    const auto worth = [&reader] {
        const CharacterData& now = reader.m_pCurrentData;
        return std::vector<float>{reader.MaxHealth(), reader.MaxMana(), reader.MaxStamina(),
                                  now.m_fAttack,      now.m_fAgility,   static_cast<float>(now.m_iGlamour)};
    };
    const std::vector<float> before = worth();
    reader.m_pCharacterPersist = std::make_shared<CharacterPersist>(reader.m_iId, kSoldier, Team::TeamA);
    CharacterPersist& saved = *reader.m_pCharacterPersist;
    // 3 + 1 + 1 + 2 + 4 + 2 = 13 points, all of which must come back as free points below.
    saved.HlSP = 3, saved.MaSP = 1, saved.SmSP = 1, saved.SgSP = 2, saved.AgSP = 4, saved.GgSP = 2;
    ApplyTalents(reader, saved);
    // Makes sure the talents had an effect, or the comparison at the end would prove nothing.
    EXPECT_NE(worth(), before);
    // Static, so that the lambda below can use it without a capture.
    static const StackItem* s_pBook = &reader.m_pBackPackDataList[0];
    PersistManager::m_pWriteMatch = [](PersistDataList&, bool) {
        // Setting the pointer to null also records that a save took place, which is checked
        // afterwards. A second save would dereference null, so exactly one is expected.
        EXPECT_TRUE(std::exchange(s_pBook, nullptr)->IsEmpty());  // or it could be read again after a restart
        return false;
    };
    Arm(reader, EItemType::TalentPointResetBook);
    reader.ReceiverAnimEvent(15);
    // The hook is static and would otherwise stay in place for later tests.
    PersistManager::m_pWriteMatch = nullptr;
    EXPECT_FALSE(s_pBook);  // the game was saved
    EXPECT_EQ(saved.TaSP, 13);
    EXPECT_EQ(saved.AgSP, 0);
    for (size_t i = 0; i < before.size(); ++i) EXPECT_NEAR(worth()[i], before[i], 0.001f) << i;
}

// Held and used with the button, as a player does, each kind once: one of two is gone, and nothing complains.
TEST_F(PlacesTest, WhateverOneEatsOrThrowsIsUsedUp) {
    Role& user = Add(kSoldier, Team::TeamA, {0, 0, 0});
    const int errors = Log::ErrorCount();
    std::set<EItemType> kinds;
    for (const ItemInitial& record : StaticInfo::Instance().m_pItemInitialData) {
        const EItemType type = record.m_eItemType;
        const int root = record.m_iRootItemType;
        const bool isUsedUp =
            HasRootItemType(root, ERootItemType::Medicine) || HasRootItemType(root, ERootItemType::Throw);
        // The order matters: a kind is entered only if it is used up, so the final count covers
        // nothing but kinds that were tried. Records sharing an asset type are tried once.
        if (!isUsedUp || !kinds.insert(record.m_eAssetItemType).second) continue;
        Arm(user, type, 2);
        // Leaves room to heal each time, whatever the previous item did.
        user.m_pCurrentData.m_fHealth = 1;
        user.OnTouchDownA();
        Run(2);
        user.OnTouchUpA();
        // Long enough for the throw or the meal to run its course before the next item is put in
        // hand.
        Run(240);
        EXPECT_EQ(user.m_pBackPackDataList[0].m_iCount, 1) << EnumName(type);
    }
    // Guards against a loop that matched next to nothing and so passed without testing.
    EXPECT_GT(kinds.size(), 5u);
    EXPECT_EQ(Log::ErrorCount(), errors);
}

TEST_F(PlacesTest, ABandGoesOnFromWhereItsForemostManStands) {
    MovePoint& walk =
        Place<MovePoint>("make: {Walk: {name: Band, points: [[0, 0], [10, 0], [20, 0], [30, 0]], rest: 0}}");
    walk.Init(1);
    // The foremost, at 19, joins neither first nor last, so the order of joining cannot decide. He
    // is between the points at 10 and 20, and the band goes on from 20.
    for (const float x : {1.0f, 19.0f, 0.0f}) walk.Join({x, 75, 1});
    Run(2);
    EXPECT_NEAR(walk.QuietPosCache().x, 20, 0.1f);
    Run(60);
    // Joins at 30, far ahead. The band has walked on to about 21 by then and must neither jump to
    // him nor start again.
    walk.Join({30, 75, 0});  // it doesn't wait for whoever comes later
    Run(2);
    EXPECT_NEAR(walk.QuietPosCache().x, 21, 0.2f);
}

}  // namespace
