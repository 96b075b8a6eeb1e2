// What battles of armies leave behind in the saved game.
#include "engine/sound/AudioSource.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "game/base/core/AssetPathTool.h"
#include "game/base/core/Register.h"
#include "game/base/save/Profile.h"
#include "game/base/save/SaveRecord.h"
#include "game/base/services/Ads.h"
#include "game/base/services/Services.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/player/menus/Register.h"
#include "game/player/menus/Settlement.h"
#include "game/player/ui/Register.h"
#include "game/player/ui/UIBase.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "tests/game/MatchScene.h"

using namespace brakken;

namespace {

using enum ECharacterType;
using Soldiers = std::vector<ECharacterType>;

// The three values fit a straight line from 0.1 at fortune 0 to 1 at fortune 30, held at both
// ends: 0.1 + 0.9 * 15 / 30 = 0.55.
TEST(FortuneTest, KeepsSoldiersAlive) {
    EXPECT_FLOAT_EQ(FortuneFactor(-5), 0.1f);
    EXPECT_FLOAT_EQ(FortuneFactor(15), 0.55f);
    EXPECT_FLOAT_EQ(FortuneFactor(99), 1);

    // A fixed seed makes the rolls repeatable, so the tolerances below can't fail by chance from
    // run to run.
    Random::Seed(3);
    // RollArmyLosses takes the fallen out of the army and returns them, so both together must
    // still be 12000. An empty list is passed as null, which means that the dead are unknown and
    // anyone may be lost. With a list of archers all 6000 knights have to remain.
    const auto lost = [](int fortune, Soldiers dead) {
        Soldiers army(6000, EnglandArcher);
        army.insert(army.end(), 6000, EnglandKnight);
        const size_t fallen = RollArmyLosses(fortune, army, dead.empty() ? nullptr : &dead).size();
        EXPECT_EQ(army.size() + fallen, 12000u);
        EXPECT_GE(std::ranges::count(army, EnglandKnight), dead.empty() ? 0 : 6000) << "only the dead can be lost";
        return static_cast<float>(fallen);
    };
    const Soldiers archers(6000, EnglandArcher);
    // With the dead known, about a quarter of them are lost at fortune 0 and a tenth at 30: 1500
    // and 600 of 6000. Without a list the share is taken from the whole army, a sixth or a tenth
    // of 12000.
    EXPECT_NEAR(lost(0, archers), 6000 / 4, 150);
    EXPECT_NEAR(lost(30, archers), 6000 / 10, 100);
    EXPECT_NEAR(lost(0, {}), 12000 / 6, 200);
    EXPECT_NEAR(lost(30, {}), 12000 / 10, 150);
}

class SettlementTest : public MatchScene {
protected:
    void SetUp() override {
        MatchScene::SetUp();
        World::Create("Interface")->AddComponent<UIManager>();
        m_pPlayer = std::make_shared<CharacterPersist>(0, LostPerson, Team::TeamA);
        // The saved record and the request below start with the same ten soldiers, so losses can
        // be read from the record after settling.
        m_pPlayer->FlLi.assign(10, EnglandArcher);
        PersistManager::Instance()->m_pCharacterPersistList = {m_pPlayer};
        m_pOurs = Game().m_pCombatDataA = std::make_shared<ArmyDeployRequest>();
        m_pOurs->m_iId = 0;
        m_pOurs->m_pCharacterPersist = m_pPlayer;
        m_pOurs->m_pCharacterTypeList = m_pPlayer->FlLi;
        m_pTheirs = Game().m_pCombatDataB = std::make_shared<ArmyDeployRequest>();
        m_pTheirs->m_eTeam = Team::TeamC;
        m_pTheirs->m_eArmyType = ArmyType::FranceLevel0;
        m_pTheirs->m_pCharacterTypeList.assign(10, FranceArcher);
        PlayerProfile::Instance().SetCoin(1000);
        PlayerProfile::Instance().SetArmyExp(0);
    }
    // Starts a Strategy battle in which all ten enemies have died. Tests change the requests
    // before they call it and the player's role after it, as the role is only looked up once Begin
    // has run. The enemy is side B on the field whatever his nation: his request says TeamC, but
    // his dead are in the TeamB list.
    Match& Fight() {
        Game().m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
        Game().m_bCombat = true;
        Match& match = Begin();
        match.m_pPlayer = match.FindRole(LostPerson);
        match.m_ePlayerTeam = Team::TeamA;
        match.m_pTeamBDeathList.assign(10, FranceArcher);
        return match;
    }
    // Counts entries and not amounts, so a stack of three loaves is one.
    static int Count(const RewardList& rewards, RewardKind kind) {
        return static_cast<int>(std::ranges::count(rewards, kind, &StackUnitBase::m_eKind));
    }

    std::shared_ptr<CharacterPersist> m_pPlayer;
    std::shared_ptr<ArmyDeployRequest> m_pOurs, m_pTheirs;
};

TEST_F(SettlementTest, AWonTownChangesHands) {
    TownPersist town;
    town.Tm = Team::TeamC;
    town.FlLi.assign(10, FranceArcher);
    // The request points at the local town, so settling changes this very object and the checks
    // can read it directly.
    m_pTheirs->m_pTownPersist = &town;
    Match& match = Fight();
    Game().m_bSiege = true;
    match.m_pPlayer->m_pCurrentData.m_fHealth = 1;
    match.m_pPlayer->m_pCurrentData.m_iFortune = 30;
    // The whole army is listed as dead, yet only some of it is lost for good. How many is left to
    // chance, so the check below adds the soldiers still in the record to those reported as lost
    // and expects ten.
    match.m_pTeamADeathList.assign(10, EnglandArcher);
    // The loot needs empty slots to go into. The last check looks for the first reward among them.
    for (int i = 0; i < 90; ++i) match.m_pPlayer->m_pBackPackDataList.emplace_back(i);
    const RewardList rewards = SettleBattle(Team::TeamA);

    EXPECT_EQ(town.Tm, Team::TeamA);
    EXPECT_TRUE(town.FlLi.empty());
    auto& countries = PersistManager::Instance()->m_pCountryPersistDict;
    // War is kept by each country for itself, so both directions are checked.
    EXPECT_TRUE(countries[Team::TeamA].IsAtWar(Team::TeamC) && countries[Team::TeamC].IsAtWar(Team::TeamA));
    EXPECT_GT(Count(rewards, RewardKind::Item), 0);
    EXPECT_EQ(m_pPlayer->FlLi.size() + static_cast<size_t>(Count(rewards, RewardKind::Character)), 10u);
    EXPECT_GT(PlayerProfile::Instance().m_iArmyExp, 20);
    EXPECT_GT(match.m_pPlayer->BackPackHaveItemTypeCount(rewards.front().m_eItemType), 0);
}

TEST_F(SettlementTest, ASingleGiantLeavesLootToTheFortunate) {
    m_pTheirs->m_eArmyType = ArmyType::GolemRockRune;
    Match& match = Fight();
    // Loot is a matter of chance, so it is summed over 20 settlements that start alike, with the
    // same dead giant and no army experience. Fortune 30 is the threshold: 29 must yield nothing
    // in all 20.
    const auto lootWith = [&](int fortune) {
        match.m_pPlayer->m_pCurrentData.m_iFortune = fortune;
        int loot = 0;
        for (int i = 0; i < 20; ++i) {
            match.m_pTeamBDeathList = {GolemRockRune};
            PlayerProfile::Instance().SetArmyExp(0);
            loot += Count(SettleBattle(Team::TeamA), RewardKind::Item);
        }
        return loot;
    };
    EXPECT_GT(lootWith(30), 5);
    EXPECT_EQ(lootWith(29), 0);
}

TEST_F(SettlementTest, BanditsRobTheLoser) {
    // The enemy's type makes him a bandit; the requests are otherwise those of SetUp.
    m_pTheirs->m_eCharacterType = NoneDuke0;
    m_pPlayer->m_pBackPackDataList = {StackItem(0, EItemType::Bow, 1, 0), StackItem(1, EItemType::Bread, 3, 0)};
    Match& match = Fight();
    // With no role left in the match, the robbery has to work on the saved record's backpack.
    match.m_pPlayer.Clear();  // his body is gone
    const RewardList lost = SettleBattle(Team::TeamB);
    // 300 of 1000 coins are taken, and the first entry of the result reports them. The three
    // loaves go as one item entry, while the bow stays in its slot.
    EXPECT_EQ(PlayerProfile::Instance().m_iCoin, 700);
    EXPECT_EQ(lost.front().m_iCount, 300);
    EXPECT_EQ(Count(lost, RewardKind::Item), 1);
    EXPECT_EQ(m_pPlayer->m_pBackPackDataList[0].m_eItemType, EItemType::Bow);
    EXPECT_TRUE(m_pPlayer->m_pBackPackDataList[1].IsEmpty());
}

// Follows the screens after a won siege: result, loot, then the map. RoundEnd has to settle and
// save by itself, before any panel is closed, which is why the saved text is read first.
TEST_F(SettlementTest, TheResultLeadsOverTheLootToTheMap) {
    RegisterInterfaceComponents();
    RegisterSoundComponents();
    RegisterCoreComponents();
    RegisterServiceComponents();
    RegisterUIComponents();
    RegisterMenuComponents();
    World::SetBuildList({"Loading", "Lobby", "World"});
    World::Create("Ads")->AddComponent<AdManager>();
    World::Create("Paths")->AddComponent<AssetPathTool>();
    World::Create("UIRoot")->AddComponent<Canvas>();
    TownPersist town;
    town.Tm = Team::TeamC;
    m_pTheirs->m_pTownPersist = &town;
    Match& match = Fight();
    Game().m_bSiege = true;
    Game().m_eTown = ETown::Town0;
    match.m_pPlayer->m_pCurrentData.m_iFortune = 30;
    match.RoundEnd(Team::TeamA);
    EXPECT_FALSE(Game().m_bCombat);
    PersistDataList stored = ReadSaveRecord(Preferences::GetText("SaveDataBrakken"));
    EXPECT_TRUE(stored.m_pCountryPersistDict[Team::TeamA].IsAtWar(Team::TeamC)) << "who leaves now has won";
    UIManager& ui = *UIManager::Instance();
    ui.GetUIBase<UIBase>(PanelType::MatchSettlePanel)->DisablePanel();
    ASSERT_TRUE(ui.UIBaseIsActive(PanelType::LootPanel));
    // A few frames pass with the loot open to show that the change of scene waits for the panel
    // and not for time.
    for (int i = 0; i < 5; ++i) World::RunFrame(0);
    EXPECT_NE(World::ActiveScene().Name(), "World") << "the player is still looking";
    ui.CloseActiveUIBase(PanelType::LootPanel);
    // Runs five frames at most and stops as soon as the map is the active scene.
    for (int i = 0; i < 5 && World::ActiveScene().Name() != "World"; ++i) World::RunFrame(0);
    EXPECT_EQ(World::ActiveScene().Name(), "World");
}

}  // namespace
