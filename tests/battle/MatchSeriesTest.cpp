// Matches as the whole game plays them: real places, and one after the other in one run.
#include "BattleField.h"
#include "engine/physics/Body.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/ItemGenerator.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/places/Prop.h"
#include "game/kinds/places/TreasureChest.h"
#include "game/player/menus/Loading.h"
#include "game/player/ui/Dialog.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/Minimap.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"
#include "game/world/rounds/ChallengeTower.h"
#include "game/world/rounds/MatchSave.h"
#include "game/world/rounds/Round.h"

#include <map>

namespace brakken {
namespace {

// Starts every test from the first scene with saves of its own. A match is begun by filling the
// fields of the GameManager, loading a scene and awaiting the Start state; the helpers run frames
// themselves and return when the state is reached or the time is up.
class MatchSeries : public BattleField {
protected:
    void SetUp() override {
        // The process number keeps test processes that run side by side out of each other's saves.
        // The folder is opened before the first scene loads.
        m_sFolder = testing::TempDir() + "series-" + std::to_string(getpid());
        Preferences::Open(m_sFolder);
        Loading::m_pStartElsewhere = [] {};
        World::Load(0);
        Run(0.1f);
    }
    void TearDown() override {
        // The hook is static and would outlive this fixture, so it is taken back for the tests
        // that follow.
        Loading::m_pStartElsewhere = nullptr;
        BattleField::TearDown();
    }

    static GameManager& Game() { return *GameManager::Instance; }
    static const std::vector<Character*>& Of(Team team) { return Match::Instance()->m_pAllCharacterDict[team]; }
    static void RunUntil(const std::function<bool()>& done) {
        // Up to 1800 frames, 30 seconds of play; if the condition already holds, no frame is run.
        // A failed assertion here ends only this helper, and the calling test goes on.
        for (int i = 0; i < 30 * 60 && !done(); ++i) World::RunFrame(0);
        ASSERT_TRUE(done()) << "it never comes";
    }
    static void Await(EMatchState state) {
        // While scenes change there may be no match, so the instance is tested before its state.
        RunUntil([state] { return Match::Instance() && Match::Instance()->m_eMatchState == state; });
    }
    static void Defeat(Team team) {
        // Works on a copy of the list, because a death may change the team's own list during the
        // loop.
        for (Character* character : std::vector(Of(team))) character->m_pCurrentData.SetHealth(0);
    }
    static std::shared_ptr<ArmyDeployRequest> Army(std::vector<ECharacterType> soldiers) {
        auto army = std::make_shared<ArmyDeployRequest>();
        army->m_pCharacterTypeList = std::move(soldiers);
        return army;
    }
    static std::shared_ptr<ArmyDeployRequest> PlayersArmy() {
        auto army = Army({ECharacterType::EnglandArcher, ECharacterType::EnglandKnight});
        army->m_pCharacterPersist = PersistManager::Instance()->FindPlayerPersist();
        // The request carries the player's own record and number, which ties this army to him and
        // not to some other lord.
        army->m_iId = army->m_pCharacterPersist->m_iId;
        return army;
    }
    // Of the stronghold, which is that side's; the player is on the other or inside.
    static void BeginSiege(Team holder, std::vector<ECharacterType> foes) {
        TownPersist& town = PersistManager::Instance()->FindTownPersist(ETown::Town3);
        town.Tm = holder;
        Game().m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
        Game().m_pCombatDataA = PlayersArmy();
        Game().m_pCombatDataB = Army(std::move(foes));
        // The town goes with the second army whichever side holds it; who defends is told by the
        // town's own team, set above.
        Game().m_pCombatDataB->m_pTownPersist = &town;
        GameManager::LoadScene("Stronghold_153", ETown::Town3, GameManager::Fight{.m_bSiege = true});
        Run(0.1f);
        Await(EMatchState::Start);
    }
    // What there is in the world, by name.
    static std::map<std::string, int> Count() {
        std::map<std::string, int> count;
        // The function calls itself for the children, so it needs a name and a full type.
        // Returning early leaves out the children too. Two objects of one name give an entry of 2,
        // so a leftover shows as a number that grew.
        const std::function<void(Object&)> visit = [&](Object& object) {
            if (object.Name() == "PopMessage") return;  // made once, for all
            ++count[object.Name()];
            for (Transform* child : object.GetTransform().Children()) visit(child->GetObject());
        };
        World::VisitRoots(visit);
        return count;
    }
};

TEST_F(MatchSeries, EachBeginsAsTheFirst) {
    std::map<std::string, int> first;
    // The order covers a match after a victory and one after a defeat, as either could leave
    // something behind.
    for (const Team loser : {Team::TeamB, Team::TeamA, Team::TeamB}) {
        // The same seed each time, so that chance makes no difference between the matches
        // compared.
        Random::Seed(7);
        Game().m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
        Game().m_sSceneNameForShow = "Plains_154";
        Game().m_iLevelSelectTeamACount = Game().m_iLevelSelectTeamBCount = 12;
        GameManager::LoadScene("");
        Run(0.1f);
        Await(EMatchState::Start);
        Run(0.05f);                                                             // else it may begin in that very frame
        // Waits for the same point in the cycle of sixteen frames, otherwise things made only at
        // certain frames could be counted in one match and missed in another.
        RunUntil([] { return FrameTime::m_iTimeframeCountRemainder16 == 1; });  // the map is marked
        if (first.empty()) first = Count();
        EXPECT_EQ(Count(), first);

        Run(12);  // arrows, wounds, dead
        Defeat(loser);
        Await(EMatchState::RoundEnd);
        // Compares two truths, so one line serves both cases: if TeamB lost, the winner must be
        // TeamA, and if TeamA lost, it must not be.
        EXPECT_EQ(Match::Instance()->m_eWinner == Team::TeamA, loser == Team::TeamB);
        Run(1);
        UIManager::Instance()->CloseActiveUIBase(PanelType::MatchSettlePanel);
        RunUntil([] { return World::ActiveScene().Name() == "Lobby"; });
    }
}

// The player's town: his men stand until somebody is near them, and his archers on the wall shoot at whom they can hit.
TEST_F(MatchSeries, AGarrisonLetsTheBesiegersCome) {
    BeginSiege(Team::TeamA, std::vector(2, ECharacterType::FranceSpearman));
    Run(0.2f);
    // Gives the first man of that type in TeamA and expects that there is one; the player's army
    // brings both types asked for.
    const auto find = [](ECharacterType type) -> Role& {
        return *Object::As<Role>(*std::ranges::find(Of(Team::TeamA), type, &Character::m_eCharacterType));
    };
    const Role &archer = find(ECharacterType::EnglandArcher), &knight = find(ECharacterType::EnglandKnight);
    EXPECT_TRUE(knight.IsCommand(CommandKind::Stand));
    const Vec3 post = archer.LocalPosCache();
    Character &below = *Of(Team::TeamB).at(0), &before = *Of(Team::TeamB).at(1);
    // One besieger stands two metres out from the archer's post, at the foot of the wall, the
    // other 28 metres out. The nearer one is passed over because he cannot be hit from above, so
    // the nearest enemy is the far one.
    below.DrivableOrSelfSetPos({post.x, 2, post.z - 2});
    before.DrivableOrSelfSetPos({post.x, 2, post.z - 28});
    Run(0.2f);
    EXPECT_EQ(Match::Instance()->GetNearestCharacter(archer, false), &before);

    // Five metres from the knight is near enough to release him from standing. The archer has to
    // keep his post all the same.
    below.DrivableOrSelfSetPos(knight.LocalPosCache() + Vec3(0, 0, -5));
    Run(0.5f);
    EXPECT_FALSE(knight.IsCommand(CommandKind::Stand));
    EXPECT_TRUE(archer.IsCommand(CommandKind::Stand));
}

// Whoever holds the town stands between it and the besiegers, also when it is the player's.
TEST_F(MatchSeries, ATownIsDefendedByWhoHoldsIt) {
    constexpr Vec3 kKeep(0, 0, 36);
    constexpr float kLines = 95;  // metres from the keep, between the two armies
    PersistManager::Instance()->FindTownPersist(ETown::Town3).FlLi = {ECharacterType::FranceArcher};
    for (const Team owner : {Team::TeamA, Team::TeamB}) {
        PersistManager::Instance()->FindTownPersist(ETown::Town3).Tm = owner;
        Game().m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
        Game().m_pCombatDataA = PlayersArmy();
        Game().m_pCombatDataB = Army({ECharacterType::FranceArcher, ECharacterType::FranceKnight});
        Game().m_pCombatDataB->m_pTownPersist = &PersistManager::Instance()->FindTownPersist(ETown::Town3);
        GameManager::LoadScene("Stronghold_153", ETown::Town3, GameManager::Fight{.m_bSiege = true});
        // In the second round the match before is still in its Start state. These frames let the
        // new scene take over, or the wait could end at once on the old match.
        Run(0.1f);
        Await(EMatchState::Start);
        for (const Team team : {Team::TeamA, Team::TeamB}) {
            EXPECT_GE(Of(team).size(), 3u);
            // True for the side that holds the town: with owner TeamB, TeamA gives false == true,
            // outside, and TeamB gives false == false, inside. The check below compares truth with
            // truth, so a besieger within the lines fails just as a defender beyond them does.
            const bool isInside = (owner == Team::TeamA) == (team == Team::TeamA);
            for (const Character* fighter : Of(team)) {
                EXPECT_EQ(glm::distance(fighter->LocalPosCache(), kKeep) < kLines, isInside);
            }
        }
    }

    // Stormed, it changes hands; the loot is shown before the way goes on.
    Defeat(Team::TeamB);
    Await(EMatchState::RoundEnd);
    for (const Character* victor : Of(Team::TeamA)) {  // nobody walks on
        EXPECT_LT(glm::distance(victor->m_vAIDestination, victor->LocalPosCache()), 0.5f);
    }
    // The last round of the loop left the town with TeamB, so this is a real change of owner. The
    // old garrison is gone with it.
    EXPECT_EQ(PersistManager::Instance()->FindTownPersist(ETown::Town3).Tm, Team::TeamA);
    EXPECT_TRUE(PersistManager::Instance()->FindTownPersist(ETown::Town3).FlLi.empty());
    UIManager& ui = *UIManager::Instance();
    Run(1);
    ui.CloseActiveUIBase(PanelType::MatchSettlePanel);
    // The panels come one after the other: closing the result brings the loot, and only closing
    // the loot leads back to the large map.
    RunUntil([&ui] { return ui.UIBaseIsActive(PanelType::LootPanel); });
    Run(1);
    ui.CloseActiveUIBase(PanelType::LootPanel);
    RunUntil([] { return World::ActiveScene().Name() == "World"; });
    EXPECT_FALSE(Game().m_bCombat);
}

TEST_F(MatchSeries, TheMapTakesThePlaceOfTheHud) {
    Game().m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
    Game().m_sSceneNameForShow = "Plains_154";
    Game().m_iLevelSelectTeamACount = Game().m_iLevelSelectTeamBCount = 5;
    GameManager::LoadScene("");
    Run(0.1f);
    Await(EMatchState::Start);
    Run(0.5f);
    // Of all who fight, only the player has a blip, however many there are on each side.
    ASSERT_EQ(World::FindAll<CharacterBlip>(false).size(), 1u);
    EXPECT_EQ(World::FindAll<CharacterBlip>(false).front()->m_pUnit.Get(), Player());
    MinimapUi& map = *MinimapUi::Instance();
    map.OnClickMiniMap();
    EXPECT_GT(map.GetObject().GetComponent<Rectangle>()->Size().y, 600);
    EXPECT_FALSE(InGamePanel::Instance()->m_pRootContainer->IsActive());
    // The second click must undo the first entirely: the map is back at exactly 200 by 200 and the
    // rest of the display is shown again.
    map.OnClickMiniMap();
    EXPECT_EQ(map.GetObject().GetComponent<Rectangle>()->Size(), Vec2(200));
    EXPECT_TRUE(InGamePanel::Instance()->m_pRootContainer->IsActive());
}

TEST_F(MatchSeries, TheTowerLeadsToItsGolem) {
    Game().m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
    GameManager::LoadScene("Plains_154");
    Run(0.1f);
    Await(EMatchState::Start);
    Role& player = *Player();
    auto* tower = World::Create("Tower")->AddComponent<ChallengeTower>();
    // The tower is put into a match already running and needs some frames before it has its name.
    Run(0.1f);
    EXPECT_EQ(tower->m_sName, "挑战之塔");
    tower->DoInteract(player);
    Run(0.5f);
    World::FindAll<Dialog>().front()->Yes();
    // The present match is in the Start state too, so without these frames the wait could be over
    // before the fight with the golem is loaded.
    Run(0.1f);
    Await(EMatchState::Start);
    ASSERT_EQ(Of(Team::TeamB).size(), 1u);
    EXPECT_EQ(Of(Team::TeamB)[0]->m_eCharacterType, ECharacterType::GolemRockRune);
    EXPECT_EQ(Match::Instance()->m_pPlayer->m_iId, StaticInfo::PlayerId);
    EXPECT_EQ(Game().m_iChallengeTower, -1);  // not for the next battle

    // Who falls may come back, once, as himself.
    Match& match = *Match::Instance();
    const ECharacterType type = match.m_pPlayer->m_eCharacterType;
    const Vec3 place = match.m_pPlayer->LocalPosCache();
    // Kept by address, because the horse must be the same object after the revival. Of the weapon
    // only the type is kept, since the item itself may be made anew.
    const IDrivable* horse = match.m_pPlayer->m_pDrivable.Get();
    ASSERT_TRUE(horse);
    const Item* first = match.m_pPlayer->m_pAcitveItem.Get();
    // He changes to another weapon first. If he came back with the one he began with, the later
    // check would notice.
    match.m_pPlayer->OnTouchDownX();
    Run(1.5f);
    const Item* held = match.m_pPlayer->m_pAcitveItem.Get();
    ASSERT_TRUE(held && held != first);
    const EItemType weapon = held->m_eItemType;
    // Adds up all slots by type, so things may come back in other slots or stacks: arrows as 20
    // and 10 count the same as one stack of 30.
    const auto carried = [&match] {
        std::map<EItemType, int> things;
        for (const StackItem& slot : CarriedBy(*match.m_pPlayer.Get())) things[slot.m_eItemType] += slot.m_iCount;
        return things;
    };
    AddToList(match.m_pPlayer->m_pBackPackDataList, EItemType::Bread, 7);  // found since the last save
    FindStackItem(match.m_pPlayer->m_pBackPackDataList, EItemType::AmmoArrow)->m_iCount -= 2;  // and shot
    const auto before = carried();
    match.m_pPlayer->m_pCurrentData.SetHealth(0);
    Run(1);
    EXPECT_TRUE(UIManager::Instance()->DialogIsActive());
    // The player's fall alone does not end the round while he is being asked.
    EXPECT_EQ(match.m_eMatchState, EMatchState::Start);
    Round::Instance()->ReviveAll();
    // The second call must do nothing: further down he is counted in his team exactly once.
    Round::Instance()->ReviveAll();
    Run(0.1f);
    ASSERT_TRUE(match.m_pPlayer);
    EXPECT_EQ(match.m_pPlayer->m_eCharacterType, type);
    EXPECT_EQ(match.m_pPlayer->m_pCurrentData.m_fHealth, match.m_pPlayer->MaxHealth());
    ASSERT_TRUE(match.m_pPlayer->m_pAcitveItem);
    EXPECT_EQ(match.m_pPlayer->m_pAcitveItem->m_eItemType, weapon);
    EXPECT_EQ(carried(), before);
    EXPECT_LT(glm::distance(match.m_pPlayer->LocalPosCache(), place), 3);
    EXPECT_EQ(match.m_pPlayer->m_pDrivable.Get(), horse);  // which waited for him
    EXPECT_EQ(std::ranges::count(Of(Team::TeamA), StaticInfo::PlayerId, &Character::m_iId), 1);

    // The round is over before he falls, the reverse of the case above, so this death must raise
    // no question.
    match.RoundEnd(Team::TeamA);
    match.m_pPlayer->m_pCurrentData.SetHealth(0);  // a last arrow
    Run(1);
    EXPECT_FALSE(UIManager::Instance()->DialogIsActive()) << "no question lies over the result";
}

// Lords come from their towns, the player sees both, and every month the taxes come in.
TEST_F(MatchSeries, OnTheLargeMapTownsHaveLordsAndPayTaxes) {
    PersistManager& save = *PersistManager::Instance();
    const auto player = save.FindPlayerPersist();
    save.m_pCharacterPersistList = {player};
    for (int id = 1; id <= 4; ++id) {
        // Lords 1 to 3 belong to TeamC, which holds Town3, and must appear there. Lord 4 is of
        // TeamB, which is given neither of the two towns set up here.
        save.m_pCharacterPersistList.push_back(
            std::make_shared<CharacterPersist>(id, ECharacterType::FranceKnight20, id < 4 ? Team::TeamC : Team::TeamB));
    }
    player->Pos = {2, 0, 2};
    player->FlLi.assign(60, ECharacterType::EnglandArcher);
    // Each town is emptied before its fields are set, so that no garrison or other state from
    // before enters the sums.
    save.FindTownPersist(ETown::Town3) = {};
    save.FindTownPersist(ETown::Town3).Tm = Team::TeamC;
    save.FindTownPersist(ETown::Town4) = {};
    save.FindTownPersist(ETown::Town4).Tm = Team::TeamA;
    save.FindTownPersist(ETown::Town4).Pop = 8000;
    // An order for seven archers in Town4: the key ends in the number of the town, the value holds
    // the type and the count. Below, the garrison must have exactly these seven.
    Preferences::SetText("AD_" + std::to_string(static_cast<int>(ETown::Town4)),
                         std::to_string(static_cast<int>(ECharacterType::EnglandArcher)) + "_7");

    Game().m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
    Game().m_iSceneNumberName = 3;
    Game().m_fIncomeExpenditureDate = 0;
    for (const char* name : {"UIRoot", "Loading"}) World::RemoveNow(World::Find(name));
    // The land's top lies at height 0, as a box one metre thick with its centre at -0.5. The tower
    // at (3, 0, 2) is one metre from the player's saved place at (2, 0, 2), which is why its
    // button is shown later.
    SceneFiles::Build(
        Value::Parse("- {name: Match, Match: }\n"
                     "- {name: SceneData, SceneData: }\n"
                     "- {name: Play, template: Scene/Play}\n"
                     "- {name: Sun, Sky: }\n"
                     "- {name: Land, layer: Ground, position: [0, -0.5, 0], BoxCollider: {Size: [200, 1, 200]}}\n"
                     "- {name: Ways, NavMesh: {Layers: [Ground]}}\n"
                     "- {name: 'Town3#Stronghold_153', position: [40, 0, 30], Town: }\n"
                     "- {name: 'Town4#Stronghold_153', position: [-40, 0, 30], Town: }\n"
                     "- {name: Start, FirstPoint: }\n"
                     "- {name: Tower, position: [3, 0, 2], ChallengeTower: }\n",
                     "test"),
        nullptr, false);
    // The paths are built by hand once the land is there, before the first frame in which anybody
    // could want to walk.
    World::FindAll<NavMesh>().front()->Build();
    // Read before any frame runs, because the month's account is settled during the two seconds
    // that follow.
    const int coins = PlayerProfile::Instance().GetCoin();
    Run(2);
    const Match& match = *Match::Instance();
    ASSERT_EQ(match.m_eMatchState, EMatchState::Start);
    ASSERT_EQ(Of(Team::TeamC).size(), 3u);
    for (const Character* lord : Of(Team::TeamC)) EXPECT_LT(glm::distance(lord->LocalPosCache(), Vec3(40, 0, 30)), 15);
    EXPECT_EQ(save.FindTownPersist(ETown::Town4).FlLi.size(), 7u);  // paid for, arrived
    const int tenths = static_cast<int>(RecordOf(ECharacterType::EnglandArcher).m_fMight * 0.1f);
    // The tax is 8000 / 80 = 100. The upkeep is worked out from left to right in whole numbers:
    // with tenths = 2, 60 * 2 * 6 / 5 = 144. Put in brackets, 6 / 5 would be 1 and the addition
    // for a large army would be lost. The seven new archers cost the player nothing here.
    EXPECT_EQ(PlayerProfile::Instance().GetCoin(), coins + 8000 / 80 - 60 * tenths * 6 / 5);  // a large army costs more
    EXPECT_TRUE(InGamePanel::Instance()->m_pPeriodText->GetText().ends_with("春天"));

    // The tower beside him can be used.
    EXPECT_TRUE(InGamePanel::Instance()->IsButtonKShown());
    match.m_pPlayer->OnTouchDownK();
    EXPECT_TRUE(UIManager::Instance()->DialogIsActive());
}

// What the fallen carried is not saved: he finds it where it lay, also when he was saved as he fell and came back.
TEST_F(MatchSeries, WhoFallsLosesNothingForGood) {
    Game().m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
    // Run twice. The second time, the chest must be full again although it was emptied in the
    // first, which is half of what this test shows; the other half is the item from the spawner.
    const auto enter = [] {
        GameManager::LoadScene("Plains_154");
        Run(0.1f);
        Await(EMatchState::Start);
        SceneFiles::Build(Value::Parse("{name: Spawner, position: [0, 9, 0], ItemGenerator: {Condition: "
                                       "BePickUpWriteToPrefs, Items: [{Type: Rope, Weight: 1}]}}",
                                       "test"),
                          nullptr, false);
        SceneFiles::Build(Value::Parse("- make: {Chests: [[5, 5]]}", "test"), nullptr, false);
        Run(0.5f);
        TreasureChest& chest = *World::FindAll<TreasureChest>().front();
        chest.InitSearch();
        EXPECT_FALSE(IsAllEmpty(chest.m_pStackItemList));
        Searched::Take(*Player(), chest, nullptr);
    };
    enter();
    Player()->m_pDesireInteractiveItem = Match::Instance()->m_pAllNoOwnerItemHashSet[0];
    // The event of the animation is sent by hand, so the test need not wait for the movement to be
    // played.
    Player()->ReceiverAnimEvent(11);
    Player()->m_pCurrentData.SetHealth(0);
    Run(1);
    // Saved only after the fall, when the things taken are still with the fallen player. This is
    // the moment at which they could be lost.
    PersistManager::Instance()->SaveAll(false);
    enter();
    EXPECT_FALSE(World::FindAll<ItemGenerator>().empty());  // it lies there again
}

TEST_F(MatchSeries, PotsTumbleWhenThePlayerComes) {
    Game().m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
    GameManager::LoadScene("Plains_154");
    Run(0.1f);
    Await(EMatchState::Start);
    Role& player = *Player();
    const Vec3 place = player.LocalPosCache() + Vec3(20, 2, 0);
    SceneFiles::Build(
        Value::Parse("{name: 'TavernCenter_Pottery_1A2#0', Prop: , SphereCollider: {Radius: 0.3}}", "test"), nullptr,
        false);
    Prop* pot = World::FindAll<Prop>().front();
    pot->GetTransform().SetPosition(place);
    Run(1);
    // Exact equality, as nothing may have moved it: until the player is near, the pot hangs two
    // metres up without falling.
    EXPECT_EQ(pot->LocalPosCache(), place);  // firm, even in the air
    // Puts him on the ground one metre to the side. The pot must then drop by more than a metre,
    // which shows that it has become a body that falls.
    player.DrivableOrSelfSetPos(place - Vec3(1, 2, 0));
    Run(1);
    EXPECT_LT(pot->LocalPosCache().y, place.y - 1);
    player.DrivableOrSelfSetPos(place - Vec3(20, 2, 0));
    // With the player 20 metres off again, the pot gives up its Body. It must stay in the match's
    // set of props, so that his next visit can set it moving again.
    RunUntil([pot] { return !pot->GetObject().GetComponent<Body>(); });
    EXPECT_TRUE(Match::Instance()->m_pPushablePropHashSet.contains(pot));
}

}  // namespace
}  // namespace brakken
