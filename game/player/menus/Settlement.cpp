/*
 * Turns the result of a battle into changes of the saved game and a list of gains and losses.
 * SettleBattle gathers match, both armies, the saved player and his fortune in an Outcome,
 * recovers spent items, and then runs Win or Lose on it. These steps write through references
 * straight into the saved soldiers, towns and backpacks, and add to one shared reward list. Their
 * order matters, because ShareOut hands out what earlier steps put on the list. The soldiers who
 * were lost join the list last.
 */
#include "game/player/menus/Settlement.h"

#include "engine/scene/Random.h"
#include "engine/text/Format.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>
#include <utility>

namespace brakken {

namespace {

constexpr float kFullFortune = 30;
constexpr int kExpToPromote = 10;
constexpr int kExpOfVictory = 20;
constexpr float kBanditsShare = 0.3f;

using Soldiers = std::vector<ECharacterType>;

// Share of full fortune, held between 0 and 1: 15 gives 0.5, 45 still gives 1, and a negative
// fortune gives 0.
float Luck(int fortune) {
    return std::clamp(static_cast<float>(fortune) / kFullFortune, 0.0f, 1.0f);
}

// The upper bound is not drawn, so n = 4 draws 0 to 3 and hits once in four.
bool OneIn(int n) {
    return Random::Range(0, n) == 0;
}

// Armies fight as copies; what they lose is lost to the saved lord or town.
Soldiers& SavedSoldiers(ArmyDeployRequest& army) {
    // A saved lord comes before a saved town. An army with neither falls back on the list in its
    // own request. The result is a reference, so erasing from it changes the owner's list.
    if (army.m_pCharacterPersist) return army.m_pCharacterPersist->FlLi;
    return army.m_pTownPersist ? army.m_pTownPersist->FlLi : army.m_pCharacterTypeList;
}

SpecialCharacterKind LeaderKind(const ArmyDeployRequest& army) {
    // An army may have no leader, and then there is no record to look up.
    return army.m_eCharacterType == kNoCharacter ? SpecialCharacterKind::None
                                                 : RecordOf(army.m_eCharacterType).m_eSpecialCharacter;
}

// Holds references to the match and both armies, so it must not outlive them. The fortune is read
// once when it is built, and all steps use that same value.
struct Outcome {
    Match& m_Match;
    ArmyDeployRequest& m_Ours;
    ArmyDeployRequest& m_Theirs;
    std::shared_ptr<CharacterPersist> m_pPlayerPersist;
    int m_iFortune;
    RewardList m_pRewards;
};

// The dead have no living values any more.
int FortuneOf(const Role* player, const CharacterPersist& persist) {
    return player ? player->m_pCurrentData.m_iFortune : RecordOf(persist.m_eCharacterType).m_iFortune + persist.FtSP;
}

// The arrows that stuck, the axes that were thrown, the guns that still stand. What finds no room goes to his store;
// the saved backpack of a dead man still has all of it.
void RecoverItems(Outcome& battle) {
    Role* player = battle.m_Match.m_pPlayer.Get();
    if (!player) return;
    // The exchange empties the match's list as it is read, so nothing can be recovered twice.
    for (const EItemType type : std::exchange(battle.m_Match.m_pRecoverItemList, {})) {
        StackItem* slot = AddToList(player->m_pBackPackDataList, type, 1);
        if (!slot && !player->IsDie()) AddToList(PersistManager::Instance()->m_pDepositoryPersistList, type, 1);
        // Without a slot the item went to the store or was lost, and there is nothing to equip.
        if (!slot || !ShouldAutoEquip(player->m_pBackPackDataList, *slot, true)) continue;
        slot->m_bEquip = true;
        player->EquipItem(*slot, false);
    }
}

void TakeLoot(Outcome& battle) {
    const ArmyComposition* composition = StaticInfo::Instance().m_pArmyInitialData.Find(battle.m_Theirs.m_eArmyType);
    // An army type without a composition yields neither loot nor prisoners.
    if (!composition) return;
    const SpecialCharacterKind leader = LeaderKind(battle.m_Theirs);
    const Soldiers& fallen = battle.m_Match.m_pTeamBDeathList;
    const int perSoldier = composition->m_ustItemCount;
    // Cut to a whole number before the items per soldier are multiplied in. With fortune 15 the
    // factor is 0.55, so 10 fallen count as 5; at 2 items each that makes 10 items, 2 from farmers
    // and 30 from a caravan.
    int count = static_cast<int>(FortuneFactor(battle.m_iFortune) * static_cast<float>(fallen.size()));
    count = leader == SpecialCharacterKind::Farmer    ? static_cast<int>(static_cast<float>(count * perSoldier) * 0.2f)
            : leader == SpecialCharacterKind::Caravan ? count * perSoldier * 3
                                                      : count * perSoldier;
    const std::vector<EItemType>& loot = composition->m_pItemTypeList;
    // OneOf needs something to pick from, so an empty list means no draws.
    if (loot.empty()) count = 0;
    for (int i = 0; i < count; ++i) {
        const EItemType type = Random::OneOf(loot);
        // A blank in the loot list uses up its draw, which thins the loot.
        if (type == kNoItem) continue;
        battle.m_pRewards.emplace_back(type, RecordOf(type).m_ustPickUpCount, 1.0f);
    }

    if (leader != SpecialCharacterKind::Farmer) return;
    int captured = 0;
    for (const ECharacterType type : fallen) {
        // One in ten of the fallen farmers is taken, and then just those of gray grade. They join
        // the player's saved soldiers directly and do not appear in the reward list.
        if (!OneIn(10) || RecordOf(type).m_eGrade != QualityGrade::Gray) continue;
        battle.m_pPlayerPersist->FlLi.push_back(type);
        ++captured;
    }
    if (captured > 0) News::Tell(Format(TextTable::FarmersCaptured, captured));
}

void TakeTown(Outcome& battle) {
    TownPersist* town = battle.m_Theirs.m_pTownPersist;
    if (!GameManager::Instance->m_bSiege || !town) return;
    // The old owner is read before the town changes hands below; afterwards both sides of the war
    // would be the player.
    const Team player = battle.m_Match.m_ePlayerTeam, owner = town->Tm;
    auto& countries = PersistManager::Instance()->m_pCountryPersistDict;
    countries[player].SetAtWar(owner, true);
    countries[owner].SetAtWar(player, true);
    town->FlLi.clear();
    town->Tm = player;
}

// Moves the traded goods out of a backpack.
void TakeCargo(StackList& backpack, RewardList* rewards) {
    for (StackItem& slot : backpack) {
        // Empty slots are passed over first, since the root type is read through the item's
        // record.
        if (slot.IsEmpty() || !HasRootItemType(slot.m_pItemInitial->m_iRootItemType, ERootItemType::Cargo)) continue;
        // Copied to the list before the slot is emptied. With a null list the goods vanish without
        // being mentioned.
        if (rewards) rewards->emplace_back(slot.m_eItemType, slot.m_iCount, 1.0f);
        slot.SetItemType(kNoItem);
    }
}

// Into the backpacks of the player and his mates; what finds no room is left on the field.
void ShareOut(const Outcome& battle) {
    std::vector<Character*> carriers;
    for (Character* character : battle.m_Match.m_pAllCharacterDict[Team::TeamA]) {
        // The dead carry nothing, and neither do fighters who are not the player or his mates.
        if (!character->IsDie() && character->IsMateAIOrIsLocalPlayer()) carriers.push_back(character);
    }
    // Highest id first; this order decides whose backpack is filled before the next one's.
    std::ranges::sort(carriers, std::greater(), &Character::m_iId);
    if (!battle.m_Match.HasPlayer()) return;
    size_t carrier = 0;
    for (const StackUnitBase& reward : battle.m_pRewards) {
        // Coins have no item type and were already paid by GainCoins, so they take no room here.
        if (reward.m_eItemType == kNoItem) continue;
        // The filling moves on when a carrier has no empty slot left and does not come back to
        // him. Past the last carrier the remaining rewards are dropped from the sharing, though
        // they stay on the returned list.
        if (carrier < carriers.size() && !HasEmptySlot(carriers[carrier]->m_pBackPackDataList)) ++carrier;
        if (carrier == carriers.size()) return;
        AddToList(carriers[carrier]->m_pBackPackDataList, reward.m_eItemType, reward.m_iCount);
    }
}

void GainExperience(const Outcome& battle, const Soldiers& lost) {
    PlayerProfile& profile = PlayerProfile::Instance();
    // Both the enemy's dead and the player's own lost soldiers bring experience. At fortune 0 the
    // factor is 0.1, so sums of 40 and 10 give 4 + 1, and with the victory's 20 that is 25.
    const int gained = GetKillExp(battle.m_Match.m_pTeamBDeathList, battle.m_iFortune) +
                       GetKillExp(lost, battle.m_iFortune) + kExpOfVictory;
    if (profile.m_iArmyExp > kExpToPromote) News::Tell(TextTable::SoldiersCanBePromoted);
    profile.SetArmyExp(profile.m_iArmyExp + gained);
}

void GainCoins(Outcome& battle) {
    // The upper bound is left out: fortune 10 draws 0 to 49. A draw of 0 is not listed.
    const int coins = Random::Range(0, 5 * battle.m_iFortune);
    if (coins <= 0) return;
    battle.m_pRewards.emplace_back(coins, 1.0f);
    PlayerProfile::Instance().AddCoins(coins);
}

// Losses are rolled only among the types on the list of the dead, while the beaten army is wiped
// out whole. ShareOut comes last so that it sees loot, coins and cargo together.
Soldiers Win(Outcome& battle) {
    TakeLoot(battle);
    TakeTown(battle);
    const Soldiers lost =
        RollArmyLosses(battle.m_iFortune, SavedSoldiers(battle.m_Ours), &battle.m_Match.m_pTeamADeathList);
    SavedSoldiers(battle.m_Theirs).clear();
    GainExperience(battle, lost);
    GainCoins(battle);
    // The cargo of a beaten lord is taken in the open field, not in a siege.
    if (!GameManager::Instance->m_bSiege && battle.m_Theirs.m_pCharacterPersist) {
        TakeCargo(battle.m_Theirs.m_pCharacterPersist->m_pBackPackDataList, &battle.m_pRewards);
    }
    ShareOut(battle);
    return lost;
}

void BeRobbed(Outcome& battle) {
    // Marks where the robbery begins in the list, so that only entries from here on are flagged as
    // losses below.
    const size_t before = battle.m_pRewards.size();
    PlayerProfile& profile = PlayerProfile::Instance();
    // Rounded down: 1000 coins lose 300, 99 lose 29. The entry is positive, and the flag makes it
    // a loss.
    const int coins = static_cast<int>(static_cast<float>(profile.GetCoin()) * kBanditsShare);
    if (coins > 0) battle.m_pRewards.emplace_back(coins, 1.0f);
    profile.AddCoins(-coins);
    // What the saved player carries is gone too: saving passes over the dead.
    Role* player = battle.m_Match.m_pPlayer.Get();
    if (player) TakeCargo(player->m_pBackPackDataList, &battle.m_pRewards);
    // The saved backpack is emptied in both cases. It is listed only when there is no living
    // backpack to list, or the same goods would show twice.
    TakeCargo(battle.m_pPlayerPersist->m_pBackPackDataList, player ? nullptr : &battle.m_pRewards);
    for (size_t i = before; i < battle.m_pRewards.size(); ++i) battle.m_pRewards[i].m_bIsLoss = true;
}

Soldiers Lose(Outcome& battle) {
    // No list of the dead is given, so every saved soldier faces the roll, even one who did not
    // fall. The enemy's losses are rolled at fortune 0 and only among his dead.
    const Soldiers lost = RollArmyLosses(battle.m_iFortune, SavedSoldiers(battle.m_Ours), nullptr);
    RollArmyLosses(0, SavedSoldiers(battle.m_Theirs), &battle.m_Match.m_pTeamBDeathList);
    if (LeaderKind(battle.m_Theirs) == SpecialCharacterKind::Bandit) BeRobbed(battle);
    return lost;
}

}  // namespace

float FortuneFactor(int fortune) {
    return 0.1f + 0.9f * Luck(fortune);
}

int GetKillExp(const Soldiers& fallen, int fortune) {
    int sum = 0;
    for (const ECharacterType type : fallen) sum += RecordOf(type).m_iExp;
    // The sum is scaled as a whole and rounded down once, so small values are not lost one by one.
    return static_cast<int>(static_cast<float>(sum) * FortuneFactor(fortune));
}

Soldiers RollArmyLosses(int fortune, Soldiers& army, Soldiers* dead) {
    // One in this many is lost, so more fortune means fewer losses. Fortune 15 gives one in 7 with
    // a list of the dead and one in 8 without; the ends are 4 to 10 and 6 to 10.
    const int chance = static_cast<int>(dead ? 4 + 6 * Luck(fortune) : 6 + 4 * Luck(fortune));
    Soldiers lost;
    // Going backwards, an erase shifts only soldiers already looked at. An empty army skips the
    // loop, since the test comes before the index is used.
    for (size_t i = army.size(); i-- > 0;) {
        if (dead) {
            const auto found = std::ranges::find(*dead, army[i]);
            if (found == dead->end()) continue;
            // Each of the dead stands for one soldier: two dead of a type put at most two of that
            // type to the roll. The entry is used up even if the soldier then survives.
            dead->erase(found);
        }
        if (!OneIn(chance)) continue;
        lost.push_back(army[i]);
        army.erase(army.begin() + static_cast<std::ptrdiff_t>(i));
    }
    return lost;
}

// Needs a running match, both combat requests and a saved player, all of which are used without a
// check.
RewardList SettleBattle(Team winner) {
    GameManager& game = *GameManager::Instance;
    Match& match = *Match::Instance();
    const auto persist = PersistManager::Instance()->FindPlayerPersist();
    Outcome battle{
        match, *game.m_pCombatDataA, *game.m_pCombatDataB, persist, FortuneOf(match.m_pPlayer.Get(), *persist), {}};
    // Done before the outcome is known, so it happens in defeat too, and recovered items get their
    // slots ahead of the loot.
    RecoverItems(battle);
    const bool isVictory = match.m_ePlayerTeam == winner;
    for (const ECharacterType type : isVictory ? Win(battle) : Lose(battle)) {
        battle.m_pRewards.emplace_back(type, 1, 1.0f);
    }
    // A garrison that came out loses those who fought.
    if (isVictory) game.m_pDefendingSoldiersRemoveAction.Invoke();
    // Cleared after a defeat as well, so that this battle's actions cannot run at the end of the
    // next one.
    game.m_pDefendingSoldiersRemoveAction.Clear();
    return std::move(battle.m_pRewards);
}

}  // namespace brakken
