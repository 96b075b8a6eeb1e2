// The player's people: what each button does to them, to his coins and to his experience.
#include "engine/platform/Preferences.h"
#include "engine/ui/Button.h"
#include "engine/ui/ListView.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/player/roster/DeployArmyPanel.h"
#include "game/player/roster/HeroPanel.h"
#include "game/player/roster/PartnerPanel.h"
#include "game/player/roster/Soldiers.h"
#include "game/player/roster/TavernPanel.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"
#include "game/world/rounds/Round.h"
#include "tests/game/InterfaceScene.h"
#include "tests/game/StandIn.h"

#include <filesystem>

namespace brakken {
namespace {

using Types = std::vector<ECharacterType>;
// In the tests below kRecruit is promoted to kKnight, and the experience for it is read from the
// knight's record, not from the recruit's.
constexpr auto kRecruit = ECharacterType::EnglandKnight_Gray, kKnight = ECharacterType::EnglandKnight,
               kArcher = ECharacterType::EnglandArcher_Gray;
constexpr auto kPartner = ECharacterType::Child0;

// Only grows.
class Pupil : public StandIn {};

// Keeps only the latest text, as each Tell overwrites the one before. It has to exist before the
// button is pressed whose answer it should hear.
struct Heard : NewsListener {
    void Tell(std::string_view text, float, bool) override { m_sLast = text; }
    std::string m_sLast;
};

// Each test begins with the player as record 0, two other people and an army of three. In the
// PartnerPanel the player is row 0, his partner row 1, and soldier n of the army is row n + 2. The
// panels work on the records of m_pPersist, so a test may change these directly and then tap.
class RosterTest : public InterfaceScene {
protected:
    static void SetUpTestSuite() {
        // The tables outlive a suite, so they are filled only if no earlier suite in this process
        // has done it.
        if (StaticInfo::Instance().m_pCharacterInitialData.size() == 0) FillCatalogs();
        InterfaceScene::SetUpTestSuite();
    }
    void SetUp() override {
        // The process number keeps test programs that run side by side out of each other's folder.
        m_sFolder = testing::TempDir() + "roster-" + std::to_string(getpid());
        Preferences::Open(m_sFolder);
        // The profile is one object for the whole process: without this, coins and experience of
        // the test before would still be there.
        PlayerProfile::Instance() = {};
        InterfaceScene::SetUp();
        Object* managers = World::Create("Others");
        managers->AddComponent<AdManager>();
        m_pPersist = managers->AddComponent<PersistManager>();
        // The player must come first, because Army() takes entry 0. Number -1 is the partner who
        // gets a row. Number 5 has the same type and team but gets none: the soldiers still begin
        // at row 2, and the price in the tavern counts one partner only.
        for (const int id : {0, -1, 5}) {
            const auto type = id == 0 ? ECharacterType::LostPerson : kPartner;
            m_pPersist->m_pCharacterPersistList.push_back(std::make_shared<CharacterPersist>(id, type, Team::TeamA));
        }
        Army() = {kRecruit, kArcher, kRecruit};
        GameManager::Instance->m_eTown = ETown::None;
    }
    // The scene goes first, while the store is still open, and the folder last, when nothing holds
    // its files any more.
    void TearDown() override {
        InterfaceScene::TearDown();
        Preferences::Close();
        std::filesystem::remove_all(m_sFolder);
    }

    static PlayerProfile& Profile() { return PlayerProfile::Instance(); }
    // A reference into the saved record, not a copy: assigning to it changes the army which the
    // panels show.
    Types& Army() { return m_pPersist->m_pCharacterPersistList[0]->FlLi; }
    // Counts records and the player's soldiers together, so a newcomer is noticed in whichever of
    // the two lists he lands. After SetUp it is 3 + 3 = 6.
    size_t People() const {
        return m_pPersist->m_pCharacterPersistList.size() + m_pPersist->FindPlayerPersist()->FlLi.size();
    }

    // A finger on a row and on a button of an open panel.
    static void TapRow(std::string_view panel, int index) {
        Frame(2);
        auto* list = Part(panel, "Card/List").GetComponent<ListView>();
        // The row is scrolled to and given a frame before it is looked up, as a list need not hold
        // a row for an entry out of view. A failed ASSERT leaves only this helper; the calling
        // test goes on.
        list->ScrollTo(index);
        Frame();
        ListRow* row = list->FindRow(index);
        ASSERT_TRUE(row) << index;
        row->GetObject().GetComponent<Button>()->Click();
        Frame();
    }
    // The panel must be open and the path must exist, since both results are used without a check.
    static Object& Part(std::string_view panel, std::string_view path) {
        return World::Find(panel)->GetTransform().Find(path)->GetObject();
    }
    static Object& Action(std::string_view panel, std::string_view name) {
        return Part(panel, std::string("CharacterDetail/Actions/").append(name));
    }
    // Works on the person tapped last, so a TapRow comes first. The button must be showing: where
    // a test presses one and expects a refusal, the refusal comes from the click and not from a
    // hidden button. For a hidden button, ask Action() instead.
    static void Press(std::string_view panel, std::string_view action) {
        Object& button = Action(panel, action);
        ASSERT_TRUE(button.IsActive()) << action;
        button.GetComponent<Button>()->Click();
        Frame();
    }

    std::string m_sFolder;
    PersistManager* m_pPersist = nullptr;
};

TEST_F(RosterTest, SoldiersAreKnownByTheirType) {
    EXPECT_EQ(TeamNationality(ECharacterType::FranceCrossbowman_Purple), Team::TeamC);
    EXPECT_EQ(TeamNationality(ECharacterType::GermanyKnight_Gray), Team::TeamF);
    // LostPerson gets the same answer as a German knight, although the player's record here is in
    // TeamA: the type alone does not tell whose side somebody is on.
    EXPECT_EQ(TeamNationality(ECharacterType::LostPerson), Team::TeamF);
    EXPECT_EQ(SpecialTroop(RecordOf(kKnight)), SpecialCharacterKind::Cavalry);
    EXPECT_EQ(SpecialTroop(RecordOf(ECharacterType::EnglandArcher)), SpecialCharacterKind::Archer);
    EXPECT_EQ(SpecialTroop(RecordOf(ECharacterType::EnglandSwordman)), SpecialCharacterKind::Infantry);
    EXPECT_EQ(NextPost(ECharacterType::VikingCrossbowman_Gray), ECharacterType::VikingKnight_Gray);
}

TEST_F(RosterTest, SortsTheSavedArmyOneWayThenTheOther) {
    PartnerPanel::ShowPartnerPanel();
    auto* panel = m_pUI->GetUIBase<PartnerPanel>(PanelType::PartnerPanel);
    Army() = {kRecruit, kArcher, kKnight, kRecruit};
    panel->OnGradeSort();
    // The two are not mirror images. Recruits and archer are of one grade, and inside a grade the
    // recruits come first both ways; only the knight changes ends.
    const Types falling{kKnight, kRecruit, kRecruit, kArcher}, rising{kRecruit, kRecruit, kArcher, kKnight};
    // Which way the first press sorts is left open, but the second must give the other one.
    const bool fell = Army() == falling;
    EXPECT_TRUE(fell || Army() == rising);
    panel->OnGradeSort();
    EXPECT_EQ(Army(), fell ? rising : falling);
    EXPECT_EQ(panel->IndexOffset(), 2) << "the player and his partner stay before them";
    panel->OnRandomSort();
    // A shuffle may give any order, even the old one, so only the set of soldiers is compared.
    EXPECT_TRUE(std::ranges::is_permutation(Army(), falling));
}

TEST_F(RosterTest, PromotionCostsExperienceOfOneSoldierEach) {
    const int cost = RecordOf(kKnight).m_iExp;
    // Enough for two promotions and a rest that is too small for a third. With a cost of 100 it
    // goes 250, 150, 50.
    Profile().SetArmyExp(2 * cost + cost / 2);
    Army() = {kRecruit, kArcher, kRecruit, kRecruit};
    PartnerPanel::ShowPartnerPanel();
    TapRow("PartnerPanel", 4);  // the third soldier
    Press("PartnerPanel", "UpGradeButtonGo");
    EXPECT_EQ(Army(), (Types{kRecruit, kArcher, kKnight, kRecruit}));
    EXPECT_EQ(Profile().m_iArmyExp, cost + cost / 2);

    // Recruits stand at 0 and 3, and the button is meant for both. The experience ends after the
    // first, so the one at 3 stays a recruit instead of the whole order being refused.
    TapRow("PartnerPanel", 2);
    Press("PartnerPanel", "SameTypeUpGradeButtonGo");
    EXPECT_EQ(Army(), (Types{kKnight, kArcher, kKnight, kRecruit})) << "there was experience for one";
    EXPECT_EQ(Profile().m_iArmyExp, cost / 2);

    const Heard heard;
    // No new tap is needed: the choice of the row outlasts the promotion.
    Press("PartnerPanel", "UpGradeButtonGo");
    EXPECT_EQ(heard.m_sLast, TextTable::NotEnoughExperience);
    EXPECT_EQ(Army().front(), kKnight) << "refused: nothing changes";
    EXPECT_EQ(Profile().m_iArmyExp, cost / 2);
}

TEST_F(RosterTest, LordsSeeHowStrongTheArmyHasBecome) {
    World::Create("Match")->AddComponent<Round>()->SetEnabled(false);
    GameManager::Instance->m_iSceneNumberName = 3;
    Pupil& player = *World::Create("Player")->AddComponent<Pupil>();
    player.m_pInitialData = &RecordOf(ECharacterType::LostPerson);
    // Ties the figure in the world to the record whose army the panel changes; the might is later
    // read from the figure, not from the record.
    player.m_pCharacterPersist = m_pPersist->m_pCharacterPersistList[0];
    player.m_pCurrentData.m_fHealth = 10;
    Match::Instance()->m_pPlayer = &player;
    Profile().SetArmyExp(RecordOf(kKnight).m_iExp);
    // With a single soldier the might of the army must equal that of one knight, which makes the
    // sum easy to check.
    Army() = {kRecruit};
    PartnerPanel::ShowPartnerPanel();
    TapRow("PartnerPanel", 2);
    Press("PartnerPanel", "UpGradeButtonGo");
    EXPECT_FLOAT_EQ(player.m_pCurrentData.m_fMight, RecordOf(kKnight).m_fMight);
}

TEST_F(RosterTest, RecruitsLearnAnotherPost) {
    PartnerPanel::ShowPartnerPanel();
    TapRow("PartnerPanel", 2);
    Press("PartnerPanel", "SameTypeChangeToButtonGo");
    // Both recruits change, at 0 and 2, though only the first was tapped. The archer between them
    // is of another type and stays.
    EXPECT_EQ(Army(), (Types{ECharacterType::EnglandBowKnight_Gray, kArcher, ECharacterType::EnglandBowKnight_Gray}));
    Army()[1] = ECharacterType::EnglandArcher;
    TapRow("PartnerPanel", 3);
    Press("PartnerPanel", "ChangeToButtonGo");
    EXPECT_EQ(Army()[1], ECharacterType::EnglandArcher) << "only recruits";
}

TEST_F(RosterTest, PartnersComeAndGoForCoins) {
    const int price = RecordOf(kPartner).m_iPrice;
    ASSERT_GT(price, 0);
    // The price grows with the partners already there, so this pays for exactly one more. With a
    // price of 100, all 200 coins go.
    Profile().SetCoin(2 * price);
    m_pUI->ShowSurface(PanelType::TavernPanel, {std::vector<TavernData>{{kPartner, 1, 1}}});
    PartnerPanel::ShowPartnerPanel();
    TapRow("TavernPanel", 0);
    const size_t people = People();
    Press("TavernPanel", "BuyOrSaleButtonGo");
    EXPECT_EQ(Profile().m_iCoin, 0) << "one partner was there already: twice the price";
    EXPECT_EQ(People(), people + 1);
    // Partners are numbered downwards from -1, and the new one is added at the end of the list.
    EXPECT_EQ(m_pPersist->m_pCharacterPersistList.back()->m_iId, -2);
    Press("TavernPanel", "BuyOrSaleButtonGo");
    EXPECT_EQ(People(), people + 1) << "no coins, no partner";

    TapRow("PartnerPanel", 2);  // the new one stands before the soldiers
    Press("PartnerPanel", "BuyOrSaleButtonGo");
    // A sale returns three tenths of the plain price, not of the doubled one that was paid, and
    // the fraction is cut off: 25 would give 7.
    EXPECT_EQ(Profile().m_iCoin, static_cast<int>(static_cast<float>(price) * 0.3f));
    EXPECT_EQ(People(), people);
    EXPECT_FALSE(m_pPersist->FindCharacterPersist(-2));
    TapRow("PartnerPanel", 0);
    EXPECT_FALSE(Action("PartnerPanel", "BuyOrSaleButtonGo").IsActive()) << "nobody sells himself";
}

TEST_F(RosterTest, SoldiersChangeBetweenArmyAndGarrison) {
    // The garrison is that of the town in GameManager, which SetUp has set to None.
    Types& garrison = m_pPersist->m_pTownPersistDict[static_cast<int>(ETown::None)].FlLi;
    garrison = {kKnight};
    DeployArmyPanel::ShowDeployArmyPanel();
    TapRow("PartnerPanel", 1);
    EXPECT_EQ(Army().size(), 3u) << "partners stay";
    // While the garrison is open, a tap alone moves a soldier, with no action button. Row 4 is
    // soldier 2, and he joins the end of the other list. The garrison's own rows have no offset,
    // so its row 0 is its soldier 0.
    TapRow("PartnerPanel", 4);
    EXPECT_EQ(Army(), (Types{kArcher, kRecruit}));
    EXPECT_EQ(garrison, (Types{kKnight, kRecruit}));
    TapRow("DeployArmyPanel", 0);
    EXPECT_EQ(Army(), (Types{kArcher, kRecruit, kKnight}));
    EXPECT_EQ(garrison, (Types{kRecruit}));
    m_pUI->GetUIBase<PartnerPanel>(PanelType::PartnerPanel)->OnClose();
    Frame(30);
    EXPECT_FALSE(m_pUI->UIBaseIsActive(PanelType::DeployArmyPanel)) << "closes with the party";
}

TEST_F(RosterTest, HeroesAreOwnedChosenAndKeptInReserve) {
    const auto offers = HeroPanel::HeroHandle();
    ASSERT_EQ(offers.size(), 34u);
    m_pPersist->m_pHeroPersistList = {ECharacterType::Ryu, ECharacterType::Celeste, ECharacterType::Zombie};
    m_pUI->ShowSurface(PanelType::HeroPanel);
    TapRow("HeroPanel", 0);
    Press("HeroPanel", "BuyOrSaleButtonGo");  // the first costs nothing
    EXPECT_EQ(m_pPersist->m_pHeroPersistList.size(), 4u);
    EXPECT_FALSE(Action("HeroPanel", "BuyOrSaleButtonGo").IsActive()) << "once";

    // Rows stand in the order of the offers. A hero who is not offered would give 34, one past the
    // last row, and TapRow would fail.
    const auto rowOf = [&](ECharacterType hero) {
        return static_cast<int>(std::ranges::find(offers, hero, &HeroOffer::m_eCharacterType) - offers.begin());
    };
    TapRow("HeroPanel", rowOf(ECharacterType::Ryu));
    Press("HeroPanel", "SelectHeroButtonGo");
    EXPECT_EQ(m_pPersist->SelectedHero(), ECharacterType::Ryu);
    for (const auto hero : {ECharacterType::Ryu, ECharacterType::Celeste, ECharacterType::Zombie}) {
        TapRow("HeroPanel", rowOf(hero));
        Press("HeroPanel", "TakeFieldHeroButtonGo");
    }
    // The reserve has two places: Zombie's button is there and is pressed, but he is not taken.
    // Ryu was the chosen hero, and moving him to the reserve sets the choice back to LostPerson.
    EXPECT_EQ(m_pPersist->m_pTakeFieldHeroPersistList, (Types{ECharacterType::Ryu, ECharacterType::Celeste}));
    EXPECT_EQ(m_pPersist->SelectedHero(), ECharacterType::LostPerson) << "nobody is in two places";
}

TEST_F(RosterTest, TalentPointsWorkAtOnceAndAreSpentOnce) {
    World::Create("Match")->AddComponent<Round>()->SetEnabled(false);
    Pupil& pupil = *World::Create("Pupil")->AddComponent<Pupil>();
    pupil.m_pInitialData = &RecordOf(ECharacterType::LostPerson);
    pupil.m_pCharacterPersist = m_pPersist->m_pCharacterPersistList[0];
    pupil.m_pCharacterPersist->TaSP = 2;
    pupil.m_pCurrentData.m_fHealth = 10;
    const float health = pupil.MaxHealth();
    m_pUI->ShowSurface(PanelType::TalentPanel, {Ref<Role>(&pupil), PanelType::BackPackPanel});
    // Clicks without letting a frame pass, so what is checked afterwards must have been done by
    // the click itself.
    const auto add = [](const std::string& talent) {
        Part("TalentPanel", "Card/Talents/Talent_" + talent + "/AddPoint_" + talent).GetComponent<Button>()->Click();
    };
    add("Health");
    // One point in Health is worth 5 of the greatest health.
    EXPECT_EQ(pupil.MaxHealth(), health + 5);
    EXPECT_EQ(pupil.m_pCharacterPersist->HlSP, 1);
    add("Glamour");
    add("Fortune");
    EXPECT_EQ(pupil.m_pCurrentData.m_iGlamour, 1);
    EXPECT_EQ(pupil.m_pCharacterPersist->FtSP, 0) << "there were two";
    EXPECT_EQ(pupil.m_pCharacterPersist->TaSP, 0);
    // The label counts in points: the health of the type divided by 5, plus the point just spent.
    // A health of 100 would show 21.
    EXPECT_EQ(Part("TalentPanel", "Card/Talents/Talent_Health/Value").GetComponent<Text>()->GetText(),
              std::to_string(static_cast<int>(RecordOf(ECharacterType::LostPerson).m_fHealth / 5) + 1));
}

}  // namespace
}  // namespace brakken
