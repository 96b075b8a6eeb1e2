// Backpacks of living fighters: what they wear and hold are things of their own, which come and go with their slots.
#include "BattleField.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/save/PersistManager.h"
#include "game/base/services/Ads.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/characters/Skills.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/items/TreasureBox.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Player.h"
#include "game/player/roster/TransmitPanel.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/trade/DepositoryPanel.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/MarketPrices.h"
#include "game/player/trade/Trader.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/TakeFieldHeroGroup.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StackLists.h"

#include <map>

namespace brakken {
namespace {

using enum EItemType;

// Each test begins with the player and one mate, 3 units apart and on the same team, in a scene
// with its interface. Tests work on their backpacks directly or through the panels, as a finger
// would.
class GoodsTest : public BattleField {
protected:
    void SetUp() override {
        BattleField::SetUp();
        GameManager::Instance->m_eMatchConditionFinish = EMatchConditionFinish::Flag;  // nobody else takes over
        m_pUI = World::Create("Interface")->AddComponent<UIManager>();
        SceneFiles::Build(Value::Parse("- {name: Play, template: Scene/Play}", "test"), nullptr, false);
        Run(0.1f);
        m_pPlayer = &Stand(StaticInfo::PlayerId, {0, 0, 0});
        m_pMate = &Stand(-1, {3, 0, 0});
        Match::Instance()->SetSelectedRole(*m_pPlayer);
        Run(0.5f);
    }
    static Role& Stand(int id, const Vec3& place) {
        Character* made = Match::Instance()->CreateCharacter({id, ECharacterType::LostPerson, Team::TeamA, place});
        if (BehaviorTree* tree = made->m_pBehaviourTree.Get()) tree->SetTree("");
        // His goal is the spot on which he stands, so nothing draws him away.
        made->m_vAIDestination = place;
        return *Object::As<Role>(made);
    }
    // Both backpacks are open after this, his own and that of the mate, which TapSlot needs.
    void Open() {
        BackPackPanel::ShowBackPackPanel();
        PartnerBackPackPanel::ShowPartnerBackPackPanel(*m_pMate);
        World::RunFrame(0);
    }
    // The panel must be open. A failed ASSERT leaves just this method, and the test that called it
    // goes on.
    void TapSlot(PanelType panel, size_t index) {
        auto* grid = m_pUI->GetActiveUIBase<StackItemContainer>(panel);
        ASSERT_TRUE(grid);
        grid->OnCellClicked(static_cast<int>(index), (*grid->m_pStackItemList)[index]);
    }
    // Null if no detail panel is found, as can be the case after a tap on an empty slot, so random
    // taps have to check it.
    static ItemDetailSubPanel* Shown() {
        const std::vector<ItemDetailSubPanel*> shown = World::FindAll<ItemDetailSubPanel>(false);
        return shown.empty() ? nullptr : shown.front();
    }
    // What his things do for him.
    static std::string Worth(const Role& role) {
        // Six values in hundredths, rounded and joined as text. Putting on and taking off adds and
        // subtracts floats, which may leave a tiny rest; 0.3 and 0.3000001 both become 30 and
        // compare as equal.
        std::string text;
        for (const float value : {role.m_fHeadArmor, role.m_fBodyArmor, role.m_fLimbArmor, role.m_fAdditionalHealth,
                                  role.m_fAdditionalSpeed, role.m_pCurrentData.m_fAttack}) {
            text += FormatNumber(std::round(value * 100)) + " ";
        }
        return text;
    }

    UIManager* m_pUI = nullptr;
    Role *m_pPlayer = nullptr, *m_pMate = nullptr;
};

// Nobody has to look: neither the bars of the HUD nor the panel of the box takes part.
TEST_F(GoodsTest, HungerAndSearchingGoOnByThemselves) {
    // This is the record of the whole kind, not of one person, which is why both values are set to
    // 0 again below.
    CharacterInitial& record = StaticInfo::Instance().m_pCharacterInitialData.Change(ECharacterType::LostPerson);
    record.m_fHunger = record.m_fThirst = 10;
    World::RemoveNow(&InGamePanel::Instance()->GetObject());
    const float health = HealthOf(*m_pPlayer), speed = m_pPlayer->MaxSpeed();
    // Nearly used up, so that the supplies run out between the two checks: no harm after half a
    // second, about 7 points of health lost after three.
    m_pPlayer->m_pCurrentData.m_fHunger = m_pPlayer->m_pCurrentData.m_fThirst = 0.3f;
    Run(0.5f);
    EXPECT_EQ(HealthOf(*m_pPlayer), health);
    Run(2.5f);
    EXPECT_NEAR(HealthOf(*m_pPlayer), health - 2 * 3.5f, 1.5f);  // wounds heal meanwhile
    EXPECT_NEAR(m_pPlayer->MaxSpeed(), speed / 2, 0.01f);
    record.m_fHunger = record.m_fThirst = 0;

    TreasureBox& box = *Pools::Take<TreasureBox>(100);
    StackList things;
    for (int i = 0; i < 3; ++i) things.emplace_back(i, Apple, 1, 0);
    box.FillFromList(1, things, {1, 0, 1}, -1);
    Searched::Open(box);
    float seconds = 0;
    // The test plays the part of the panel and calls Keep and GoOn once a frame. The limit of 20
    // seconds ends the loop if the search stands still.
    for (; box.m_iSearchIndex < 3 && seconds < 20; seconds += 1 / 60.0f) {
        World::RunFrame(0);
        Searched::Keep(box);
        Searched::GoOn();
    }
    // Three things in 1.5 to 4.5 seconds, so half a second to one and a half for each.
    EXPECT_GT(seconds, 3 * 0.5f);
    EXPECT_LT(seconds, 3 * 1.5f);
}

TEST_F(GoodsTest, ThingsChangeHandsAndLeaveNothingBehind) {
    // What both are worth with nothing added; at the end they must come back to this.
    const std::string bare[] = {Worth(*m_pPlayer), Worth(*m_pMate)};
    const size_t slots = m_pPlayer->m_pBackPackDataList.size();
    for (const EItemType type : {LeatherArmor, FarmerBoot, LightBag, Broadsword, WoodenShield, LeatherArmor_Green}) {
        AddToList(m_pPlayer->m_pBackPackDataList, type, 1);
        AddToList(m_pMate->m_pBackPackDataList, type, 1);
    }
    AddToList(m_pMate->m_pBackPackDataList, AmmoArrow, 7);
    // Summed over both backpacks by type, so a thing may change hands, but one that is doubled or
    // lost shows at once.
    const auto all = [this] {
        std::map<EItemType, int> counts;
        for (const Role* role : {m_pPlayer, m_pMate}) {
            for (const StackItem& slot : role->m_pBackPackDataList) counts[slot.m_eItemType] += slot.m_iCount;
        }
        return counts;
    };
    const auto before = all();
    int worn = 0;
    Open();
    for (int i = 0; i < 1500; ++i) {
        const bool isMine = Random::Range(0, 2) == 0;
        Role& role = isMine ? *m_pPlayer : *m_pMate;
        StackList& list = role.m_pBackPackDataList;
        // Any slot may be hit, empty ones and those of a worn bag included.
        TapSlot(isMine ? PanelType::BackPackPanel : PanelType::PartnerBackPackPanel,
                static_cast<size_t>(Random::Range(0, static_cast<int>(list.size()))));
        if (Shown() && Random::Range(0, 2) == 0) {
            const int button = Random::Range(0, 3);
            // One press in three puts on or takes off. The others hand the thing over: the player
            // deposits his, and from the mate it is taken.
            button == 0 ? Shown()->OnEquip() : isMine ? Shown()->OnDeposit() : Shown()->OnTake();
        }
        // Frames are rare here, so the rules below must hold straight after a press and cannot
        // wait for an update to mend them.
        if (i % 100 == 0) World::RunFrame(0);
        ASSERT_EQ(all(), before) << i;
        for (const StackItem& slot : list) {
            worn += slot.m_bEquip;
            // A worn slot has a live item, and that item belongs to the one whose slot it is.
            ASSERT_TRUE(!slot.m_bEquip || (slot.m_pItem && slot.m_pItem->m_pOwner == &role)) << i;
            // The link has to hold both ways. When a stack moves to another slot, its item must be
            // told the new address.
            ASSERT_TRUE(!slot.m_pItem || slot.m_pItem->m_pStackItem == &slot) << i;
        }
    }
    // Proof that the random presses did dress them; otherwise the checks above would have had
    // nothing to look at.
    EXPECT_GT(worn, 1000);
    StackItemContainer::Deselect();
    for (Role* role : {m_pPlayer, m_pMate}) {
        const PanelType panel = role == m_pPlayer ? PanelType::BackPackPanel : PanelType::PartnerBackPackPanel;
        for (int round = 0; round < 40; ++round) {  // things move out of a worn bag first
            StackList& list = role->m_pBackPackDataList;
            // Sorting may move the stacks, so the worn slot is looked for afterwards, and its
            // index is good for this round alone.
            m_pUI->GetActiveUIBase<StackItemContainer>(panel)->OnArrangement();
            const auto next = std::ranges::find_if(list, &StackItem::m_bEquip);
            if (next == list.end()) break;
            TapSlot(panel, static_cast<size_t>(next - list.begin()));
            // On a thing that is worn, the same button takes it off.
            Shown()->OnEquip();
        }
        // The comparison picks the entry: 0 for the player, 1 for the mate.
        EXPECT_EQ(Worth(*role), bare[role == m_pMate]);
        // The slots that the bags added are gone too.
        EXPECT_EQ(role->m_pBackPackDataList.size(), slots);
    }
}

TEST_F(GoodsTest, WhoIsStruckAsHeReachesForAThingHarvestsWhatHeReachesForNext) {
    StackList& slots = m_pMate->m_pBackPackDataList;
    Item& rope = *Pools::Take<Item>(Rope, 0);
    rope.GetTransform().SetPosition(m_pMate->LocalPosCache());
    rope.Init(NextUnitId(), Rope, nullptr, nullptr);
    m_pMate->OnTouchDownK();
    // The blow comes right after the reach has begun and before the rope is in his hand.
    m_pMate->SynchronizeTriggerToOthers(AnimatorAction::BeHit, kUpperBodyLayer);
    Run(3);
    ASSERT_FALSE(FindStackItem(slots, Rope));
    SceneFiles::Build(Value::Parse("- make: {Props: {TavernCenter_Pumpkin_1A1: [[20, 20]]}}", "test"), nullptr, false);
    // One unit in front of the pumpkin that was just built, and far from the rope.
    m_pMate->DrivableOrSelfSetPos({20, 0, 19});
    Run(0.5f);
    m_pMate->OnTouchDownK();
    Run(3);
    EXPECT_TRUE(FindStackItem(slots, Pumpkin));
    // If the broken reach were still remembered, the second one would bring the rope.
    EXPECT_FALSE(FindStackItem(slots, Rope));
}

TEST_F(GoodsTest, ADealerPaysForCargoThatHeHasNot) {
    GameManager::Instance->m_eTown = ETown::None;
    Preferences::SetFloat("P0", 1);
    // The offer as a share of the listed price: 1.1 means that a hundred pieces bring as much as
    // 110 at list price. So large a count makes rounding in the total matter little.
    const auto price = [](EItemType type, int count) {
        const ItemInitial& record = RecordOf(type);
        return static_cast<float>(MarketPrices::PriceToSell(record, count)) /
               static_cast<float>(record.m_iPrice * count);
    };
    m_pPlayer->m_pCurrentData.m_iGlamour = 20;
    EXPECT_NEAR(price(Mango, 100), 0.02f, 0.001f) << "nobody here wants it";
    // Between the two prices for Mango nothing changes but his arrival.
    Put(ECharacterType::FoodDealer0, Team::TeamA, {6, 0, 0});
    EXPECT_NEAR(price(Mango, 100), 1.1f, 0.001f) << "and he is charmed";
    EXPECT_NEAR(price(Violet, 100), 0.02f, 0.001f) << "he has it himself";
    // The sword stays at the low price although a dealer is there, so his presence alone does not
    // raise everything.
    EXPECT_NEAR(price(Broadsword, 100), 0.02f, 0.001f);
}

TEST_F(GoodsTest, AMateWhoFallsTakesHisBackpackAlong) {
    AddToList(m_pMate->m_pBackPackDataList, Pizza, 1);
    Open();
    EXPECT_TRUE(m_pUI->UIBaseIsActive(PanelType::PartnerBackPackPanel));
    // He falls while his backpack is on the screen, and its panel has to close by itself within
    // the second.
    m_pMate->m_pCurrentData.SetHealth(0);
    Run(1);
    EXPECT_FALSE(m_pUI->UIBaseIsActive(PanelType::PartnerBackPackPanel));
}

TEST_F(GoodsTest, WhoFallsBesideAnOpenBackpackDoublesNothing) {
    PersistManager& save = *PersistManager::Instance();
    for (const Role* role : {m_pPlayer, m_pMate}) {
        // Both need a record under their own id, or there would be nothing to count at the end.
        save.m_pCharacterPersistList.push_back(
            std::make_shared<CharacterPersist>(role->m_iId, ECharacterType::LostPerson, Team::TeamA));
    }
    const StackItem& pizza = *AddToList(m_pPlayer->m_pBackPackDataList, Pizza, 1);
    // From here on the pizza stands in the saved record of the player.
    save.SaveAll(false);
    Open();
    TapSlot(PanelType::BackPackPanel, static_cast<size_t>(pizza.m_iIndex));
    Shown()->OnDeposit();
    ASSERT_TRUE(FindStackItem(m_pMate->m_pBackPackDataList, Pizza));
    m_pPlayer->m_pCurrentData.SetHealth(0);
    Run(1);
    // The pizza is now with the mate and is saved there. If the record of the fallen kept its
    // state from the first saving, the sum below would be 2.
    save.SaveAll(false);  // without the backpack of the fallen
    int saved = 0;
    for (const auto& record : save.m_pCharacterPersistList) {
        for (const StackItem& slot : record->m_pBackPackDataList) saved += slot.m_eItemType == Pizza;
    }
    EXPECT_EQ(saved, 1);
}

// With mates the closing of a trade asks who trades next, but not over the player's body or the result.
TEST_F(GoodsTest, ATradeEndsWithThePlayerAndWithTheMatch) {
    auto& people = PersistManager::Instance()->m_pCharacterPersistList;
    for (const Role* role : {m_pPlayer, m_pMate}) {
        people.push_back(std::make_shared<CharacterPersist>(role->m_iId, ECharacterType::LostPerson, Team::TeamA));
    }
    StackList chest;
    chest.emplace_back(0);
    DepositoryPanel::ShowDepositoryPanel(chest);
    EXPECT_FALSE(m_pUI->UIBaseIsActive(PanelType::ChoosePartnerPanel)) << "in a battle he trades alone";
    m_pUI->CloseActiveUIBase(PanelType::BackPackPanel);
    Run(1);
    // Out of combat the depository asks first who is to trade, and the steps in the next block
    // rely on that.
    GameManager::Instance->m_bCombat = false;
    // Goes the whole way from the chest through the choice of a person to his open backpack. It
    // needs peace, and the person must have a record.
    const auto trade = [&](int id) {
        DepositoryPanel::ShowDepositoryPanel(chest);
        ASSERT_TRUE(m_pUI->UIBaseIsActive(PanelType::ChoosePartnerPanel));
        ASSERT_TRUE(Trader::Choose(id));
        m_pUI->HideSurface(PanelType::ChoosePartnerPanel);
        Run(0.1f);
        ASSERT_TRUE(m_pUI->UIBaseIsActive(PanelType::BackPackPanel));
    };
    trade(StaticInfo::PlayerId);
    m_pUI->CloseActiveUIBase(PanelType::BackPackPanel);
    Run(1);
    // Closing the backpack in peace leads back to the choice, so the next person can trade.
    EXPECT_TRUE(m_pUI->UIBaseIsActive(PanelType::ChoosePartnerPanel));
    m_pUI->CloseActiveUIBase(PanelType::ChoosePartnerPanel);
    Run(1);

    // The player falls once while the mate trades and once while he trades himself. Either way no
    // panel may remain, the choice of the next trader included.
    for (const int id : {m_pMate->m_iId, StaticInfo::PlayerId}) {
        trade(id);
        m_pPlayer->m_pCurrentData.SetHealth(0);
        Run(1);
        EXPECT_EQ(m_pUI->ActiveUICount(), 0) << id;
        // The old one has fallen, so the next round needs a new player, selected as in SetUp.
        m_pPlayer = &Stand(StaticInfo::PlayerId, {0, 0, 0});
        Match::Instance()->SetSelectedRole(*m_pPlayer);
        Run(0.5f);
    }

    // Left open on purpose, so that the end of the match finds a trade going on.
    trade(m_pMate->m_iId);
    World::Create("Ads")->AddComponent<AdManager>();
    GameManager& game = *GameManager::Instance;
    game.m_pCombatDataA = game.m_pCombatDataB = std::make_shared<ArmyDeployRequest>();
    game.m_bCombat = true;
    News::MatchEnds(Team::None);
    EXPECT_TRUE(m_pUI->UIBaseIsActive(PanelType::MatchSettlePanel));
    // The result stands alone: neither the backpack nor the question who trades next may lie over
    // it.
    EXPECT_EQ(m_pUI->ActiveUICount(), 1);
}

// On the large map nobody carries live things: there his saved slots tell what he wears.
TEST_F(GoodsTest, ASavedBagGivesItsSlotsBack) {
    StackList& list = m_pPlayer->m_pBackPackDataList;
    const size_t slots = list.size();
    const auto space = [](EItemType type) { return static_cast<size_t>(RecordOf(type).m_iSpace); };
    StackItem& bag = *AddToList(list, LightBag, 1);
    StackItem& other = *AddToList(list, HeavyBag, 1);
    const auto wearAsSaved = [&] {
        // Sets the mark and adds the slots by hand, up to the bare number plus the space of the
        // light bag, without making a live item.
        bag.m_bEquip = true;
        while (list.size() < slots + space(LightBag)) list.emplace_back(static_cast<int>(list.size()));
    };
    wearAsSaved();
    // Taking the bag off has to remove just the slots it gave.
    ToggleEquip(bag, list, m_pPlayer);
    EXPECT_EQ(list.size(), slots);
    wearAsSaved();
    // Putting on the other bag while the first is worn is an exchange: the first comes off, and
    // the space of the heavy one replaces that of the light one instead of adding to it.
    ToggleEquip(other, list, m_pPlayer);
    EXPECT_FALSE(bag.m_bEquip);
    EXPECT_EQ(list.size(), slots + space(HeavyBag));
}

TEST_F(GoodsTest, HisArmourKeepsHimAsWellOnTheLargeMap) {
    StackList things;
    things.emplace_back(0, RoyalArmor, 1, 0);
    things[0].m_bEquip = true;
    // Makes a new person on each call, so the second result is worked out afresh under the changed
    // scene number.
    const auto mostHealth = [&] {
        Character* made = Match::Instance()->CreateCharacter({.m_iId = -2,
                                                              .m_eType = ECharacterType::LostPerson,
                                                              .m_eTeam = Team::TeamA,
                                                              .m_vPosition = {6, 0, 0},
                                                              .m_pBackpack = &things});
        return made->MaxHealth();
    };
    const float inTown = mostHealth();
    // The health of the kind plus that of the armour, counted once.
    EXPECT_EQ(inTown, RecordOf(ECharacterType::LostPerson).m_fHealth + RecordOf(RoyalArmor).m_fHealth);
    GameManager::Instance->m_iSceneNumberName = 3;
    EXPECT_EQ(mostHealth(), inTown);
}

TEST_F(GoodsTest, AWeaponForAVideoJoinsWhatHeHas) {
    StackList& pack = m_pPlayer->m_pBackPackDataList;
    // An empty pack makes the order certain: the two things added next lie in slots 0 and 1, and
    // slot 2 is the first free one.
    for (StackItem& slot : pack) slot.SetItemType(None);
    AddToList(pack, BellHorse, 1);
    AddToList(pack, Broadsword, 1);
    m_pPlayer->m_iDesireSlotIndex = 1;
    m_pPlayer->SwitchItem();
    AdManager* ads = World::Create("Ads")->AddComponent<AdManager>();
    ads->m_eRewardType = AdRewardType::NewItem;
    // Called directly, without a video. The sword is in his hand at this moment and must not be
    // replaced by the reward.
    ads->DispatchReward();
    Run(0.5f);
    EXPECT_EQ(pack[0].m_eItemType, BellHorse);
    EXPECT_EQ(pack[1].m_eItemType, Broadsword);
    ASSERT_FALSE(pack[2].IsEmpty());
    // Which weapon he gets is left open; it has to be a melee one, and the next slot shows that it
    // is a single one.
    EXPECT_TRUE(HasRootItemType(pack[2].m_pItemInitial->m_iRootItemType, ERootItemType::Melee));
    EXPECT_TRUE(pack[3].IsEmpty());
}

// Who is kept awake has his bag and his buttons again.
TEST_F(GoodsTest, NothingThatWasThrownIsThereTwice) {
    constexpr EItemType kAxe = EItemType::ThrowingAxe;
    // The thrower gets three axes, throws one and keeps two; the finder then picks up the one that
    // lies there. The reference follows the thrown axe itself, not the stack it came from.
    const auto handOver = [](Role& thrower, Role& finder) {
        thrower.SwitchItem();  // his hands are empty
        thrower.m_iDesireSlotIndex = AddToList(thrower.m_pBackPackDataList, kAxe, 3)->m_iIndex;
        thrower.SwitchItem();
        Item& axe = *thrower.m_pAcitveItem.Get();
        axe.OnDamage();
        Run(0.5f);
        axe.Use(finder);
        Run(3);
        EXPECT_FALSE(axe.m_bActiveGo && !axe.m_pOwner) << "he has found it";
    };
    handOver(*m_pPlayer, *m_pMate);
    EXPECT_EQ(m_pMate->BackPackHaveItemTypeCount(kAxe), 0);
    // In combat the axe is noted for the thrower, so the finder must not get one as well.
    EXPECT_EQ(std::ranges::count(Match::Instance()->m_pRecoverItemList, kAxe), 1) << "it comes back to who threw it";
    for (const bool isClone : {false, true}) {
        m_pMate->m_bIsClone = isClone;
        handOver(*m_pMate, *m_pPlayer);
        // Two are what was left of his own three after his throw, so finding the axe of the mate
        // has added nothing, whether the mate is a clone or not.
        EXPECT_EQ(m_pPlayer->BackPackHaveItemTypeCount(kAxe), 2) << isClone;
    }
    GameManager::Instance->m_bCombat = false;
    const int before = m_pMate->BackPackHaveItemTypeCount(kAxe);
    handOver(*m_pPlayer, *m_pMate);
    EXPECT_EQ(m_pMate->BackPackHaveItemTypeCount(kAxe), before + 1) << "in peace nothing comes back by itself";
    // The one entry is that of the first throw. A further one would give the player back an axe
    // that the mate now has.
    EXPECT_EQ(std::ranges::count(Match::Instance()->m_pRecoverItemList, kAxe), 1) << "the mate has it now";
}

TEST_F(GoodsTest, AnArrowThatIsRecoveredComesBackOnce) {
    AddToList(m_pPlayer->m_pBackPackDataList, AmmoArrow, 5);
    const int arrows = m_pPlayer->BackPackHaveItemTypeCount(AmmoArrow);
    m_pPlayer->SwitchItem();  // his hands are empty
    m_pPlayer->m_iDesireSlotIndex = AddToList(m_pPlayer->m_pBackPackDataList, PiercingBow_Gray, 1)->m_iIndex;
    m_pPlayer->SwitchItem();
    LearnMagic(*m_pPlayer, RecordOf(MagicType::AmmoRecovery));
    m_pPlayer->m_pAcitveItem->OnDamage();
    Run(1);
    // One arrow is shot and one comes back, so the number is the same as before.
    EXPECT_EQ(m_pPlayer->BackPackHaveItemTypeCount(AmmoArrow), arrows);
    // An entry here would return the arrow a second time, besides the one the skill has given back
    // already.
    EXPECT_TRUE(Match::Instance()->m_pRecoverItemList.empty());
}

TEST_F(GoodsTest, NobodySleepsInAFight) {
    StackItem& bag = *AddToList(m_pPlayer->m_pBackPackDataList, SleepBag, 2);
    m_pPlayer->TakeSlot(bag.m_iIndex);
    Run(2);
    // Opens the backpack first, so that it can be seen whether the attempt closes it, then presses
    // and releases A and waits four seconds.
    const auto sleep = [this] {
        BackPackPanel::ShowBackPackPanel();
        m_pPlayer->OnTouchDownA();
        m_pPlayer->OnTouchUpA();
        Run(4);
    };
    // Marks him as attacked at this very moment, which is what counts as being in a fight.
    m_pPlayer->m_fBeAttackedTime = FrameTime::m_fTime;
    sleep();
    EXPECT_EQ(bag.m_iCount, 2);
    EXPECT_EQ(m_pUI->ActiveUICount(), 0) << "the backpack has closed";
    EXPECT_TRUE(InGamePanel::Instance()->m_pRootContainer->IsActive());
    // With the four seconds of the first attempt, the attack now lies 16 seconds back.
    Run(12);
    // A town that belongs to his team gives the panel a row to choose.
    PersistManager::Instance()->FindTownPersist(ETown::Town3).Tm = Match::Instance()->m_ePlayerTeam;
    sleep();
    EXPECT_TRUE(m_pUI->UIBaseIsActive(PanelType::TransmitPanel));
    EXPECT_EQ(bag.m_iCount, 2) << "he may change his mind";
    // The choice of a row uses up the bag, not the lying down.
    World::FindAll<TransmitRow>().front()->OnClick();
    EXPECT_EQ(bag.m_iCount, 1);
}

// Called while the player is a dog.
TEST_F(GoodsTest, AHeroTakesOverWhatThePlayerHadBeforeHeWasADog) {
    PersistManager::Instance()->m_pTakeFieldHeroPersistList = {ECharacterType::Ryu};
    TakeFieldHeroGroup& reserve = *TakeFieldHeroGroup::Instance();
    // Comes after the list is set, since the group has to take up the hero from it.
    reserve.UpdateData();
    // A mark by which his backpack can be known again after two changes of body.
    m_pPlayer->m_pBackPackDataList.front().SetItemType(Bread);
    Role& witch = Put(ECharacterType::FranceArcher, Team::TeamB, {0, 0, 5}, 180);
    Run(0.1f);
    witch.m_vAIFocusPos = m_pPlayer->OffsetHipPos();
    FindSkill(MagicType::DogMagic).m_pRelease(witch);
    Run(1);
    // Player() is asked anew each time, as the magic and the hero each put another role in his
    // place.
    ASSERT_EQ(Player()->m_eCharacterType, ECharacterType::GermanShepherd);
    reserve.TakeField(0);
    EXPECT_EQ(Player()->m_eCharacterType, ECharacterType::Ryu);
    EXPECT_EQ(Player()->m_pBackPackDataList.front().m_eItemType, Bread);
    Run(5);
    // The same call a second time sends the hero back, and the player must return as the person he
    // was, not as the dog.
    reserve.TakeField(0);
    EXPECT_EQ(Player()->m_eCharacterType, ECharacterType::LostPerson);
}

}  // namespace
}  // namespace brakken
