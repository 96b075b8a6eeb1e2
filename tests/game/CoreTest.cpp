/*
 * Checks the tools that the rest of the game leans on: clocks, geometry, pools, cool-downs, asset
 * paths, logs, crash reports, translated widgets and joined models. The plain tests need no scene
 * and set the time or pass numbers by hand. The others share a fixture that opens a preferences
 * folder of its own before the interface scene is set up and removes it after everything has been
 * closed. Their objects are partly built from short YAML texts, and time passes for them by
 * frames.
 */
#include "InterfaceScene.h"
#include "engine/platform/CrashReport.h"
#include "engine/platform/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Dropdown.h"
#include "game/base/core/Clock.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Geometry.h"
#include "game/base/core/Language.h"
#include "game/base/core/ModelCombiner.h"
#include "game/base/core/UnitPool.h"
#include "game/base/save/CoolDowns.h"
#include "game/base/services/Diagnostics.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/text/TextTable.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sstream>

#include <unistd.h>

namespace brakken {
namespace {

TEST(ClockTest, FiresOnceAfterEachRestart) {
    FrameTime::m_fTime = 10;
    Clock clock(5);
    // A new clock counts as over but has nothing to fire; only Restart arms it.
    EXPECT_TRUE(clock.IsOver());
    EXPECT_FALSE(clock.CheckFire());

    clock.Restart();
    FrameTime::m_fTime = 14.5f;
    EXPECT_FALSE(clock.IsOver() || clock.CheckFire());
    // 4.5 of 5 seconds have gone by.
    EXPECT_FLOAT_EQ(clock.Progress(), 0.9f);
    FrameTime::m_fTime = 15;
    EXPECT_TRUE(clock.IsOver());
    EXPECT_TRUE(clock.CheckFire());
    // Asking uses up the firing, so whoever polls the clock each frame acts once.
    EXPECT_FALSE(clock.CheckFire());
    clock.EndNow();
    EXPECT_FALSE(clock.CheckFire());
    clock.RestartNoFire(0);
    EXPECT_TRUE(clock.IsOver() && !clock.CheckFire());

    TemporaryClock speed(10, 1);
    // Begun at 15 for 3 seconds, so at exactly 18 the usual value 1 is back. The 10 given at
    // construction would have lasted until 25.
    speed.SetTemporary(3, 2);
    EXPECT_EQ(speed.Value(), 2);
    FrameTime::m_fTime = 18;
    EXPECT_EQ(speed.Value(), 1);
    // The time is static and would otherwise leak into the tests that follow.
    FrameTime::m_fTime = 0;
}

TEST(GeometryTest, AnglesAreHeldOnTheCircle) {
    const struct {
        // The result lies on the circle from 0 to 360. 300 is the same as -60 and is held at -30,
        // which reads 330; 200 is -160 and ends there too.
        float m_fMin, m_fAngle, m_fMax, m_fHeld;
    } cases[] = {{-30, 10, 30, 10}, {-30, 50, 30, 30}, {-30, 300, 30, 330}, {-30, 200, 30, 330}};
    for (const auto& c : cases) {
        EXPECT_FLOAT_EQ(LimitAngle(c.m_fMin, c.m_fAngle, c.m_fMax), c.m_fHeld) << c.m_fAngle;
    }
}

TEST(GeometryTest, DistanceToASegment) {
    const Vec3 way(10, 0, 0);
    EXPECT_FLOAT_EQ(DistanceToSegment(Vec3(0), way, {5, 3, 0}), 3);
    // Before the start and beyond the end the nearest end counts: 4 and 3 give 5, and so do 13 -
    // 10 = 3 and 4.
    EXPECT_FLOAT_EQ(DistanceToSegment(Vec3(0), way, {-4, 3, 0}), 5);
    EXPECT_FLOAT_EQ(DistanceToSegment(Vec3(0), way, {13, 4, 0}), 5);
    // A segment without length must act as a point; projecting onto it would divide by zero.
    EXPECT_FLOAT_EQ(DistanceToSegment(Vec3(0), Vec3(0), {3, 4, 0}), 5);
}

class CoreTest : public InterfaceScene {
protected:
    static void SetUpTestSuite() {
        InterfaceScene::SetUpTestSuite();
        RegisterLanguageComponents();
    }
    void SetUp() override {
        m_sFolder = testing::TempDir() + "core-" + std::to_string(getpid());
        // Opened before the scene and the language are set up, so that neither meets settings from
        // elsewhere. TearDown goes the opposite way.
        Preferences::Open(m_sFolder);
        InterfaceScene::SetUp();
        TextTable::InitLanguage();
    }
    void TearDown() override {
        InterfaceScene::TearDown();
        Preferences::Close();
        std::filesystem::remove_all(m_sFolder);
    }
    static Object* Build(const char* yaml) {
        return SceneFiles::Build(Value::Parse(yaml, "test"), nullptr, false).front();
    }
    std::string m_sFolder;
};

// Counts its births and its returns, which tells a newly made unit from one that the pool hands
// out again.
class Spark : public PoolUnitBase {
public:
    static void Describe(Fields&) {}
    void OnNewInstance() override { ++m_iNew; }
    void OnPop() override { ++m_iReused; }
    int m_iNew = 0, m_iReused = 0;
};

TEST_F(CoreTest, APooledUnitHasManyLives) {
    // Paths beginning with Spark/ are made here in code, so the pool needs no asset file.
    Templates::AddMaker("Spark/", [](std::string_view path) {
        Object* made = World::CreateTemplate(std::string(path));
        made->AddComponent<Spark>();
        return made;
    });
    UnitPool<Spark> pool("Spark/A");
    // Half a second is 30 frames: alive after 20, gone after 40.
    Spark* spark = pool.Pop(0.5f);
    const LivingRef<Spark> first(spark);
    Frame(20);
    EXPECT_TRUE(first);
    Frame(20);
    EXPECT_FALSE(first);
    EXPECT_FALSE(spark->GetObject().IsActive());
    spark->Collect();  // already home
    // Collecting twice must not list the unit twice, or two later takers would share one object.
    EXPECT_EQ(pool.FreeCount(), 1u);

    EXPECT_EQ(pool.PopInactive(1), spark);
    EXPECT_FALSE(spark->GetObject().IsActive());
    EXPECT_FALSE(first);  // the same thing, but another life
    // The first pop made it and the second reused it; neither hook is called for the other's case.
    EXPECT_EQ(spark->m_iNew, 1);
    EXPECT_EQ(spark->m_iReused, 1);
}

TEST_F(CoreTest, ACoolDownEndsWithItsTimeAndWhenItCannotBeRead) {
    const auto isOver = [] { return IsCoolDownOver("CoinTime", 6); };
    EXPECT_TRUE(isOver());
    SetCoolDown("CoinTime", 6);
    EXPECT_FALSE(isOver());
    // One frame more than the six seconds.
    Frame(6 * 60 + 1);
    EXPECT_TRUE(isOver());
    // Ten million ticks make a second, so this is 3600 seconds ahead.
    const std::string inAnHour = std::to_string(Time::DateTicks() + 36'000'000'000);  // by a clock that was ahead
    for (const char* text : {inAnHour.c_str(), "soon", "12x", "12 x", "99999999999999999999999"}) {
        Preferences::SetText("CoinTime", text);
        EXPECT_TRUE(isOver()) << text;
        // An unreadable or future entry is deleted as well as ignored; if it stayed, the player
        // might wait for a time that never comes.
        EXPECT_FALSE(Preferences::Has("CoinTime"));
    }
}

TEST_F(CoreTest, AssetsLieInTwoTrees) {
    using Tool = AssetPathTool;
    EXPECT_EQ(Tool::GetCharacterTypePath(ECharacterType::Horse), "Character/Horse");
    EXPECT_EQ(Tool::GetCharacterTypePath(ECharacterType::Crocodile0), "Brakken/Character/Crocodile0");
    EXPECT_EQ(Tool::GetItemTypePath(EItemType::Bow), "Item/Bow");
    EXPECT_EQ(Tool::GetItemTypePath(EItemType::Bow_Green), "Brakken/Item/Bow_Green");
    EXPECT_EQ(Tool::GetItemTypePath(EItemType::TankCannon), "Brakken/Item/TankCannon");
    EXPECT_EQ(Tool::GetVehicleTypePath(VehicleType::Tank), "Brakken/Vehicle/Tank");
    EXPECT_EQ(Tool::GetProjectilePath("HealCircle"), "Projectile/HealCircle");
    // The spelling decides to the letter: in small letters the same name falls into the other
    // tree.
    EXPECT_EQ(Tool::GetProjectilePath("healcircle"), "Brakken/Projectile/healcircle");
}

TEST_F(CoreTest, TheLogIsKeptForThoseWhoAgreed) {
    // Joins all text files of the folder, so the test need not know how the log names them.
    const auto logged = [this] {
        std::string all;
        for (const auto& entry : std::filesystem::directory_iterator(m_sFolder)) {
            if (entry.path().extension() != ".txt") continue;
            std::ostringstream text;
            text << std::ifstream(entry.path()).rdbuf();
            all += text.str();
        }
        return all;
    };
    World::Create("Logger")->AddComponent<CrashLogger>();
    Frame();
    Log::Warning("unheard");
    EXPECT_EQ(logged(), "");

    Preferences::SetInt("PermissionUsage", 1);
    Object* logger = World::Create("Logger");
    logger->AddComponent<CrashLogger>();
    Frame();
    Log::Warning("heard");
    // Taking the logger out of the world must stop the writing at once; the warning after it may
    // not reach the file.
    World::RemoveNow(logger);
    Log::Warning("too late");
    EXPECT_TRUE(logged().starts_with("===== Game Start =====\nDevice: ")) << logged();
    // Each entry is followed by the source file from which it was logged.
    EXPECT_NE(logged().find(" [Warning] heard\ntests/game/CoreTest.cpp:"), std::string::npos) << logged();
    EXPECT_EQ(logged().find("too late"), std::string::npos);
}

TEST_F(CoreTest, ACrashLeavesItsCalls) {
    const std::string path = m_sFolder + "/crash.txt";
    const auto crash = [&path] {
        ReportCrashesTo(path);
        std::raise(SIGSEGV);
    };
    // The crash happens in a child process. The report must not swallow the signal: the child
    // still has to die of it, and the parent then reads the file it left.
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGSEGV), "");
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    EXPECT_NE(text.str().find(" [Exception] SIGSEGV\n"), std::string::npos) << text.str();
    // The list of calls names the test program itself.
    EXPECT_NE(text.str().find("test_game("), std::string::npos) << text.str();
}

TEST_F(CoreTest, TwelveQuickTapsOpenAHiddenTool) {
    auto* tool = World::Create("Age")->AddComponent<MobileGMResetId>();
    Frame(180);
    for (int tap = 0; tap < 11; ++tap) {
        tool->OnClick();
        Frame(30);
    }
    // Eleven taps, half a second apart, still show the ordinary notice; only the twelfth brings up
    // the tool.
    EXPECT_TRUE(TextOf("Notice").starts_with("适龄提示")) << TextOf("Notice");
    tool->OnClick();
    EXPECT_EQ(TextOf("Content"), "账号id重置");
}

TEST_F(CoreTest, WidgetsFollowTheLanguage) {
    const char* label = "{name: Label, Text: {Size: 30}, LanguageText: {CN: 开始, EN: '', FontSizeEn: 20}}";
    const Text* chinese = Build(label)->GetComponent<Text>();
    EXPECT_EQ(chinese->GetText(), "开始");
    EXPECT_EQ(chinese->FontSize(), 30);
    TextTable::CurrentLanguage = ELanguage::English;
    const Object* english = Build(label);
    // An empty translation hides the whole widget, though its English font size is applied all the
    // same.
    EXPECT_FALSE(english->IsActive());
    EXPECT_EQ(english->GetComponent<Text>()->FontSize(), 20);
    const Object* list = Build("{name: List, Dropdown: {Options: [a, b, c]}, LanguageDropdown: {ENArray: [x, y]}}");
    Frame();
    // Only two of the three options are translated, so the third keeps its own text.
    EXPECT_EQ(list->GetComponent<Dropdown>()->Options(), (std::vector<std::string>{"x", "y", "c"}));
}

// One triangle whose corners all use the given colour slot, 0 for red or 1 for green, on a
// skeleton of a hip with one bone below it.
ModelPtr Piece(const char* bone, int slot) {
    auto mesh = std::make_shared<Mesh>();
    mesh->m_pVertices.resize(3);
    for (Vertex& vertex : mesh->m_pVertices) vertex.m_iSlot = static_cast<uint8_t>(slot);
    mesh->m_pIndices = {0, 1, 2};
    auto model = std::make_shared<Model>();
    model->m_pBones = {{"Hip", -1}, {bone, 0}};
    model->m_pParts.emplace_back(mesh, 1, MeshColors{Color{1, 0, 0, 0}, Color{0, 1, 0, 0}});
    return model;
}

TEST_F(CoreTest, PiecesOnOneSkeletonBecomeOneModel) {
    Object* skeleton = Build("{name: Bones, children: [{name: Hip, children: [{name: Head}, {name: Spare}]}]}");
    std::vector<Ref<ModelRenderer>> pieces;
    for (const ModelPtr& model : {Piece("Head", 0), Piece("Head", 1), Piece("Tail", 0)}) {
        pieces.emplace_back(World::Create("Piece")->AddComponent<ModelRenderer>())->SetModel(model);
    }
    const auto combined = [&](bool mergeIntoOne) {
        SkinnedMeshCombiner::Combine(*skeleton, pieces, mergeIntoOne);
        return skeleton->GetComponent<ModelRenderer>()->GetModel();
    };
    // The skeleton has no Tail, so the third piece is left out and two parts remain.
    EXPECT_EQ(combined(false)->m_pParts.size(), 2u);  // nothing for a tail to hang on

    const ModelPtr one = combined(true);
    ASSERT_EQ(one->m_pParts.size(), 1u);
    // Both pieces share Hip and Head, which appear once each; Spare carries nothing and is not
    // taken along.
    EXPECT_EQ(one->m_pBones.size(), 2u);
    const std::vector<Vertex>& vertices = one->m_pParts[0].m_pMesh->m_pVertices;
    ASSERT_EQ(vertices.size(), 6u);
    // Two colour tables cannot survive in one part, so the colours are written into the vertices:
    // 0 to 2 from the first piece, 3 to 5 from the second.
    EXPECT_EQ(vertices[0].m_iColor[0], 255);  // the red one, then the green one
    EXPECT_EQ(vertices[3].m_iColor[1], 255);
    // The pieces' own meshes are shared by pointer and must come out of the joining unchanged.
    EXPECT_EQ(pieces[0]->GetModel()->m_pParts[0].m_pMesh->m_pVertices[0].m_iSlot, 0);
}

}  // namespace
}  // namespace brakken
