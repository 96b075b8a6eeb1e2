// Objects that say when they belong in a scene, and places that scenes write in short.
#include "engine/physics/Physics.h"
#include "game/base/core/Registry.h"
#include "game/base/look/land/Landscape.h"
#include "game/bodies/match/CharacterGenerator.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestActiveGo.h"
#include "game/player/quests/QuestManager.h"
#include "game/program/Rooms.h"
#include "game/world/rounds/Round.h"
#include "tests/game/MatchScene.h"

#include <set>

using namespace brakken;

namespace {

// Both town tests load these names as scene files. The minimum counts are checked for each of the
// five separately, the number of ores for all five together.
constexpr const char* kTowns[] = {"Stronghold_153", "TavernCenter_155", "TheVillageCove_156", "BridgeVillage_157",
                                  "AncientDesertTown_159"};

class SceneMarksTest : public MatchScene {
protected:
    void SetUp() override {
        MatchScene::SetUp();
        RegisterRooms();
        // The match gets a Round that is switched off at once, so nothing below depends on the
        // progress of a round.
        World::Create("Match")->AddComponent<Round>()->SetEnabled(false);
    }
    // Takes one mapping or a list of them. Callers that write a single mapping use front() of the
    // result.
    static std::vector<Object*> Build(const std::string& yaml) {
        return SceneFiles::Build(Value::Parse(yaml, "test"), nullptr, false);
    }
};

// The match state is set before the first object is built, because a toggle is checked straight
// after Build with no frame run in between.
TEST_F(SceneMarksTest, TogglesHideWhatDoesNotBelong) {
    Game().m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
    Game().m_eBuildLevel = EBuildLevel::Enter;
    Game().m_iSceneNumberName = 4;
    Game().m_eTown = static_cast<ETown>(17);
    // The name is derived from the enum value, so that the row with "#Market" carries the current
    // town before its "#". The same TownActiveGo on an object called "thing" names no town and has
    // to stay hidden.
    const std::string town(EnumName(Game().m_eTown));
    // The rows come in opposites: with KillAll set, ActiveGo with Mode KillAll shows its object,
    // while PassiveGo with the same mode hides it. A row without a name of its own is called
    // "thing"; names matter only to the toggles that read them.
    const struct {
        std::string m_sToggle;
        bool m_bActive;
        std::string m_sName = "thing";
    } rows[] = {{"MatchConditionFinishActiveGo: {Mode: KillAll}", true},
                {"MatchConditionFinishActiveGo: {Mode: Strategy}", false},
                {"MatchConditionFinishPassiveGo: {Mode: KillAll}", false},
                {"SubConditionFinishActiveGo: {Mode: None}", true},
                {"BuildLevelBuildPassiveGo:", true},
                {"BuildLevelEnterPassiveGo:", false},
                {"CombatPassiveGo:", true},
                {"LargeMapActiveGo:", false},
                {"ShelterActiveGo:", true},
                {"TownActiveGo:", false},
                {"TownActiveGo:", true, town + "#Market"},
                {"QuestActiveGo:", true},
                {"QuestActiveGo:", false, "MainQuest3#Bandits"}};
    for (const auto& row : rows) {
        // A point below a hidden object never enters the match.
        const std::string yaml =
            "name: '" + row.m_sName + "'\n" + row.m_sToggle + "\nchildren: [{name: P, FirstPoint: }]";
        Object* object = Build(yaml).front();
        EXPECT_EQ(object->IsActive(), row.m_bActive) << yaml;
        // Quest rows are checked for the active flag only. For the others the child's FirstPoint
        // must be found once or not at all.
        if (!row.m_sToggle.starts_with("Quest")) {
            EXPECT_EQ(All<FirstPoint>().size(), row.m_bActive ? 1u : 0u) << yaml;
        }
        // Without the removal, the point of a shown row would still be counted in the next one,
        // and a hidden row that expects 0 would find 1.
        World::RemoveNow(object);
    }
}

TEST_F(SceneMarksTest, TheEndOfItsTimelineCompletesAQuest) {
    // This is a reference, so the quests pushed below land in the manager's own list.
    auto& quests = World::Create("Quests")->AddComponent<QuestManager>()->m_pPlayerQuestList;
    for (const EQuestType type : {EQuestType::MainQuest2, EQuestType::MainQuest3}) {
        quests.push_back(std::make_shared<Quest>(type));
    }
    // The part of the name before "#" chooses the quest: MainQuest3 becomes complete and
    // MainQuest2 keeps its state. The scene text names only QuestActiveGo, so building that must
    // be enough for a TimelineListener to be found on the object.
    Build("{name: 'MainQuest3#Arrival', QuestActiveGo: }")
        .front()
        ->GetComponent<TimelineListener>()
        ->OnTimelineFinished();
    EXPECT_EQ(quests[0]->m_eState, EQuestState::None);
    EXPECT_EQ(quests[1]->m_eState, EQuestState::Complete);
}

// 5 rows of 10 columns make 50 points, and the leader's at index 0 makes 51. Facing 90 looks along
// +x, and since the other points have an x more than 1 larger than his, the leader stands behind
// his ranks.
TEST_F(SceneMarksTest, ArmiesStandInRanksOnTheLand) {
    Build(
        "- name: Land\n  Landscape: {Size: [80, 80], Relief: 9, Trees: 0, Rocks: 0}\n"
        "- make: {Ranks: {team: TeamB, at: [0, 10], facing: 90, rows: 5, columns: 10, apart: 1.5}}");
    const auto& points = Match::Instance()->m_pAllTeamPointDict[Team::TeamB];
    // A wrong count ends the test here, because points[0] is read below.
    ASSERT_EQ(points.size(), 51u);
    const HeightGrid& land = World::FindAll<Landscape>().front()->Heights();
    for (const TeamPoint* point : points) {
        const Vec3 place = point->LocalPosCache();
        // Relief 9 makes the land uneven, so a block of points at one common height would fail;
        // each has to follow the ground under it.
        EXPECT_NEAR(place.y, land.Height(place.x, place.z), 0.001);
        EXPECT_GT(point->GetTransform().Forward().x, 0.99f);
        EXPECT_TRUE(point == points[0] || place.x > points[0]->LocalPosCache().x + 1);  // the leader's
    }
    EXPECT_NEAR(points[0]->LocalPosCache().z, 10, 1);
}

// Armies march there.
TEST_F(SceneMarksTest, HamletsStandBesideTheRoadsAndNotOnThem) {
    // The layers need their names before the land is built, since the scene text puts it on
    // "Ground" by name and the sweep asks for "Obstacle" by name.
    NameLayers(kLayerNames);
    Build(
        "- name: Land\n  layer: Ground\n  Landscape: {Size: [160, 160], Relief: 0, Rim: 0, Trees: 0, Rocks: 0, "
        "Hamlets: 9,"
        " Paths: [{Width: 1.5, Points: [[-70, 0], [70, 0]]}, {Width: 1.5, Points: [[-60, -60], [20, 0], [60, 60]]}]}");
    // Sweeps a sphere of radius 0.6 whose centre is 1.5 above the ground, so its lowest point
    // passes 0.9 above it. The height is read once at the origin, which is enough because Relief
    // and Rim are 0. The y of a Vec2 is the world's z here.
    const auto isBlocked = [](const Vec2& from, const Vec2& to) {
        const auto& land = World::FindAll<Landscape>().front()->Heights();
        const float height = land.Height(0, 0) + 1.5f;
        return static_cast<bool>(Physics::SphereSweep({from.x, height, from.y}, 0.6f,
                                                      Normalized(Vec3(to.x - from.x, 0, to.y - from.y)),
                                                      glm::distance(from, to), LayersOf("Obstacle")));
    };
    EXPECT_FALSE(isBlocked({-70, 0}, {70, 0}));
    // The second road bends at (20, 0), so it takes two straight sweeps.
    EXPECT_FALSE(isBlocked({-60, -60}, {20, 0}));
    EXPECT_FALSE(isBlocked({20, 0}, {60, 60}));
    // Land without a single hamlet would pass the checks above. Something must therefore stand 4
    // beside the first road, on whichever side.
    EXPECT_TRUE(isBlocked({-70, 4}, {70, 4}) || isBlocked({-70, -4}, {70, -4}));
}

// A spawner is remembered by its place, so that two with one key would vanish together.
TEST_F(SceneMarksTest, EverybodyInTownIsRememberedApart) {
    NameLayers(kLayerNames);
    SetAssetFolder("assets");
    Game().m_eTown = ETown::Town0;
    for (const char* name : kTowns) {
        const Value scene = Value::Load(SceneFiles::PathOf(name));
        Value people = Value::MakeList(scene);
        // Only the land and the entries that bring people are picked out and built; the rest of
        // the town has no part in the check.
        for (const Value& entry : scene.Items()) {
            const Value& make = entry["make"];
            const std::string& object = entry["name"].Text();
            if (object == "Land" || object == "PeopleAbove" || make.Find("People") || make.Find("Hirelings")) {
                people.Add(entry);
            }
        }
        const std::vector<Object*> built = SceneFiles::Build(people, nullptr, false);

        std::set<int> ids;
        int hired = 0;
        for (const CharacterGenerator* spawner : World::FindAll<CharacterGenerator>(false)) {
            const Vec3 place = spawner->GetTransform().Position();
            // insert reports false for an id that is already in the set. The message gives the
            // position too, as that is what has to be changed when two ids meet.
            EXPECT_TRUE(ids.insert(spawner->m_iId).second)
                << name << " " << spawner->GetObject().Name() << " " << place.x << " " << place.y << " " << place.z;
            hired += spawner->GetObject().Name().starts_with("England");
        }
        // The set holds distinct ids, so spawners that share one don't help to reach this number.
        EXPECT_GT(ids.size(), 35u) << name;
        EXPECT_GT(hired, 0) << name;  // soldiers of the nation whose town it is
        // The town must go before the next is built, or its spawners would be found again there
        // and counted with the wrong town.
        for (Object* object : built) World::RemoveNow(object);
    }
}

// What the player builds and mines elsewhere isn't kept.
TEST_F(SceneMarksTest, EachOreLiesAtSomeTown) {
    SetAssetFolder("assets");
    std::set<std::string> ores;
    for (const char* name : kTowns) {
        const Value scene = Value::Load(SceneFiles::PathOf(name));
        for (const Value& entry : scene.Items()) {
            const Value* props = entry["make"].Find("Props");
            if (!props) continue;
            for (const auto& [prop, places] : props->Members()) {
                // A set counts a quarry that stands in several towns once. The seven below are
                // therefore kinds of quarry over all towns, and a new kind placed in one of them
                // changes that number.
                if (prop.ends_with("Quarry")) ores.insert(prop);
            }
        }
    }
    EXPECT_EQ(ores.size(), 7u);
}

}  // namespace
