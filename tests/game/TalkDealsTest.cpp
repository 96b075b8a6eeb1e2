// What the end of a talk changes for the player: whom he hires and lets go, what he pays, loses and leaves behind. And
// how narrations pass.
#include "game/base/core/AssetPathTool.h"
#include "game/base/save/Profile.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/RecruitOffer.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/TalkConditions.h"
#include "game/tables/data/UnitIds.h"
#include "tests/game/CharacterScene.h"

namespace brakken {
namespace {

using enum ECharacterType;
using Soldiers = std::vector<ECharacterType>;

class TalkDeals : public CharacterScene {
protected:
    void SetUp() override {
        CharacterScene::SetUp();
        SetAssetFolder("assets");
        Object* managers = World::Create("Talks");
        managers->AddComponent<AssetPathTool>();
        managers->AddComponent<UIManager>();
        m_pTalks = managers->AddComponent<DialogueManager>();
        Game().m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
        Game().m_eTown = ETown::Town0;
        m_pMatch->m_ePlayerTeam = Team::TeamA;
        m_pPlayer = &Add(LostPerson, Team::TeamA, {0, 0, 0});
        // The role and the saved record carry the same id, which ties the player on the field to
        // his record.
        m_pPlayer->m_iId = StaticInfo::PlayerId;
        m_pMatch->m_pPlayer = m_pPlayer;
        m_pRecord = std::make_shared<CharacterPersist>(StaticInfo::PlayerId, LostPerson, Team::TeamA);
        Saved().m_pCharacterPersistList = {m_pRecord};
        // Enough coins that price is no obstacle, unless a test sets its own amount.
        PlayerProfile::Instance().SetCoin(100000);
    }
    static PersistManager& Saved() { return *PersistManager::Instance(); }
    static int Coins() { return PlayerProfile::Instance().GetCoin(); }
    // True for exactly one record with the role's id, so a hero who was entered twice fails as
    // well.
    static bool IsListed(const Role& role) {
        return std::ranges::count(Saved().m_pCharacterPersistList, role.m_iId,
                                  [](const auto& one) { return one->m_iId; }) == 1;
    }
    // Adds somebody of the other team and makes him the partner of the talk. End actions such as
    // Recruit and Robbery apply to whoever was set last.
    Role& TalkTo(ECharacterType type) {
        Role& role = Add(type, Team::TeamB, {2, 0, 0});
        m_pTalks->m_pTalkRole = &role;
        return role;
    }

    Role* m_pPlayer = nullptr;
    std::shared_ptr<CharacterPersist> m_pRecord;
    DialogueManager* m_pTalks = nullptr;
};

TEST_F(TalkDeals, AHeroComesAlongAndCanBeSentAway) {
    Role& hero = TalkTo(Hero0);
    const int price = hero.m_pInitialData->m_iPrice;
    // One coin too few must change nothing. With price + 5 the hero joins and exactly 5 are left.
    PlayerProfile::Instance().SetCoin(price - 1);
    m_pTalks->ExecuteEndAction("Recruit");
    EXPECT_EQ(hero.m_eTeam, Team::TeamB);

    PlayerProfile::Instance().SetCoin(price + 5);
    m_pTalks->ExecuteEndAction("Recruit");
    EXPECT_EQ(Coins(), 5);
    EXPECT_EQ(hero.m_eTeam, Team::TeamA);
    EXPECT_TRUE(hero.IsMateAI());
    EXPECT_TRUE(IsListed(hero));
    EXPECT_EQ(MateCount(), 1);
    // Changing sides has to move him out of the old team's list as well as change his own field.
    EXPECT_TRUE(m_pMatch->m_pAllCharacterDict[Team::TeamB].empty());

    m_pTalks->ExecuteEndAction("FireHero");
    EXPECT_FALSE(hero.IsMateAI());
    EXPECT_FALSE(IsListed(hero));
    EXPECT_EQ(MateCount(), 0);
}

// Fills the party one hero at a time, so the starting coins have to cover kMostMates of them. The
// one after that stays with his team and costs nothing.
TEST_F(TalkDeals, APartyHasAnEnd) {
    for (int i = 0; i < kMostMates; ++i) {
        EXPECT_EQ(MateCount(), i);
        TalkTo(Hero0);
        m_pTalks->ExecuteEndAction("Recruit");
    }
    const int coins = Coins();
    const Role& tooMany = TalkTo(Hero1);
    m_pTalks->ExecuteEndAction("Recruit");
    EXPECT_EQ(tooMany.m_eTeam, Team::TeamB);
    EXPECT_EQ(Coins(), coins);
}

TEST_F(TalkDeals, SoldiersArePaidForUnlessAVideoDid) {
    RecruitOffer::m_eCharacterType = EnglandArcher_Gray;
    RecruitOffer::m_iCount = 3;
    // The offer is static and shared with the end actions, so its price is read before the first
    // of them runs.
    const int price = RecruitOffer::Price();
    m_pTalks->ExecuteEndAction("MercenaryRecruit");
    EXPECT_EQ(m_pRecord->FlLi, Soldiers(3, EnglandArcher_Gray));
    EXPECT_EQ(Coins(), 100000 - price);
    EXPECT_TRUE(IsHiringPaused(kTroops, ETown::Town0));
    EXPECT_FALSE(IsHiringPaused(kVillagers, ETown::Town0));
    // A free offer adds three more soldiers without touching the coins, and is used up by it: the
    // flag is cleared, so the next one is paid for again.
    RecruitOffer::m_bIsFree = true;
    m_pTalks->ExecuteEndAction("BulkRecruit");
    EXPECT_EQ(m_pRecord->FlLi.size(), 6u);
    EXPECT_EQ(Coins(), 100000 - price);
    EXPECT_FALSE(RecruitOffer::m_bIsFree);

    // AutoRecruit takes the price at once, but its soldiers don't join the record yet, which stays
    // at six. The second call costs nothing, so only two prices are gone: one for the mercenaries
    // and one for this.
    m_pTalks->ExecuteEndAction("AutoRecruit");
    m_pTalks->ExecuteEndAction("AutoRecruit");  // the first are on their way
    EXPECT_EQ(Coins(), 100000 - 2 * price);
    PlayerProfile::Instance().SetCoin(0);
    m_pTalks->ExecuteEndAction("MercenaryRecruit");
    EXPECT_EQ(m_pRecord->FlLi.size(), 6u);
}

// A quarter is rounded down: 3 / 4 sends nobody, 8 / 4 sends two. The knight is expected first in
// the garrison although the archer leads the army's list.
TEST_F(TalkDeals, AQuarterOfTheArmyStaysInTheTown) {
    Soldiers& garrison = Saved().FindCurrentTownPersist().FlLi;
    garrison.clear();
    m_pRecord->FlLi = {EnglandArcher, EnglandKnight, EnglandSwordman};
    m_pTalks->ExecuteEndAction("DeployArmy");
    EXPECT_TRUE(garrison.empty());
    m_pRecord->FlLi.resize(8, EnglandSpearman);
    m_pTalks->ExecuteEndAction("DeployArmy");
    EXPECT_EQ(garrison, (Soldiers{EnglandKnight, EnglandArcher}));
    EXPECT_EQ(m_pRecord->FlLi.size(), 6u);
    // The garrison is now a knight, an archer and two French archers. A quarter of four is one,
    // and it is the knight who returns to the end of the army's list.
    garrison.resize(4, FranceArcher);
    m_pTalks->ExecuteEndAction("UnDeployArmy");
    EXPECT_EQ(m_pRecord->FlLi.back(), EnglandKnight);
    EXPECT_EQ(garrison.size(), 3u);
}

TEST_F(TalkDeals, PeaceCostsAllCoinsAndRobbersTakeTheCargo) {
    auto& countries = Saved().m_pCountryPersistDict;
    // Each country keeps its own entry, so the war is set in both directions and the peace has to
    // clear both.
    countries[Team::TeamA].SetAtWar(Team::TeamB, true);
    countries[Team::TeamB].SetAtWar(Team::TeamA, true);
    Role& foe = TalkTo(NoneBaron1);
    StackList& own = m_pPlayer->m_pBackPackDataList;
    // Three empty slots for the player and one for the robber. The goods fill the player's in the
    // order they are added, which the indices below depend on.
    own.assign(3, StackItem());
    foe.m_pBackPackDataList.assign(1, StackItem());
    AddToList(own, EItemType::Mango, 7);
    AddToList(own, EItemType::Diamond, 2);
    AddToList(own, EItemType::Broadsword, 1);
    m_pTalks->ExecuteEndAction("Robbery");
    EXPECT_TRUE(own[0].IsEmpty());
    EXPECT_TRUE(own[1].IsEmpty());  // he can't carry it, but it is gone
    EXPECT_EQ(own[2].m_eItemType, EItemType::Broadsword);
    // The robber's single slot takes all seven mangoes, so nothing is left for the diamonds. The
    // broadsword isn't taken as cargo.
    EXPECT_EQ(foe.m_pBackPackDataList[0].m_iCount, 7);

    m_pTalks->ExecuteEndAction("Surrender");
    EXPECT_EQ(Coins(), 0);
    EXPECT_FALSE(countries[Team::TeamA].IsAtWar(Team::TeamB));
    EXPECT_FALSE(countries[Team::TeamB].IsAtWar(Team::TeamA));
}

TEST_F(TalkDeals, WhoFightsAnotherAsksThePlayerForNothing) {
    // The scene number is changed only while the lord enters his fight, and set back before the
    // condition is asked.
    Game().m_iSceneNumberName = 3;
    Role& lord = TalkTo(EnglandDuke1);
    lord.OnLargeMapCombat(Add(FranceKing1, Team::TeamC, {4, 0, 0}));
    Game().m_iSceneNumberName = 0;
    // The condition is fetched once and evaluated anew by each Invoke, so the same object answers
    // differently after the lord's state has changed.
    const auto attacksPlayer = AskTalkCondition("IsTalkRoleInCombatAction");
    EXPECT_FALSE(attacksPlayer.Invoke());
    lord.m_eStatetInfo = ETownStateInfo::None;  // as when he stops the player
    EXPECT_TRUE(attacksPlayer.Invoke());
}

// Or the two would neither see nor hurt each other.
TEST_F(TalkDeals, NobodyOnTheFieldHasTheNumberOfTheBanditsLeader) {
    World::SetBuildList({"Loading", "Lobby", "World"});
    // He gets his number before the battle is arranged, and numbering then starts afresh. None of
    // the first nine numbers given out may be the one in the enemy's request.
    TalkTo(NoneBaron1).m_iId = 20003;
    m_pTalks->ExecuteEndAction("Combat");
    ResetUnitIds();
    for (int i = 0; i < 9; ++i) EXPECT_NE(NextUnitId(), Game().m_pCombatDataB->m_iId);
}

}  // namespace
}  // namespace brakken
