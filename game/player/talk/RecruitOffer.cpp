// Hiring and dismissing: heroes one by one, soldiers and villagers by the dozen.
#include "game/player/talk/RecruitOffer.h"

#include "engine/behavior/BehaviorTree.h"
#include "engine/platform/Preferences.h"
#include "engine/text/Format.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/save/CoolDowns.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/Register.h"
#include "game/player/talk/TalkActions.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"
#include "game/tables/text/MenuTexts.h"
#include "game/tables/text/StoryTexts.h"

#include <algorithm>
#include <utility>

namespace brakken {

namespace {

// Marks a hero without a price. It differs from 0, which Recruit uses for a hero who joins free.
constexpr int kNotForHire = -9999;
constexpr double kHiringPause = 180;  // seconds until a town has new people

void Tell(std::string_view message) {
    News::Tell(message);
}

void Save() {
    PersistManager::Instance()->SaveAll(true);
}

// True when it is paid; else nothing has changed.
bool Pay(int price) {
    PlayerProfile& profile = PlayerProfile::Instance();
    // Exactly enough is enough: 100 coins pay a price of 100 and leave 0.
    if (profile.GetCoin() < price) {
        Tell(TextTable::NotEnoughCoins);
        return false;
    }
    profile.AddCoins(-price);
    return true;
}

// The default town is looked up at each call, so it is the present one. Kind "A_" in a town
// numbered 3 gives "A_3".
std::string TownKey(std::string_view kind, ETown town = GameManager::Instance->m_eTown) {
    return std::string(kind) + std::to_string(static_cast<int>(town));
}

// The same for three minutes; twice as many for the very lucky.
int DrawCount(std::string_view kind, const Role* partner, float shareOfTown) {
    // Town, kind and partner make up the key, so each partner has a number of his own, and asking
    // again within the period repeats it. What he says and what is hired can thus agree.
    const std::string key = std::string(EnumName(GameManager::Instance->m_eTown)) + std::string(kind) +
                            (partner ? partner->m_pInitialData->m_sName : std::string());
    const int people = PersistManager::Instance()->FindCurrentTownPersist().Pop;
    // At least one, however small the town: with a share of 0.0005, 5000 people give 2.5, cut to
    // 2, and 1000 give 0.5, cut to 0 and raised to 1.
    const int most = std::max(static_cast<int>(static_cast<float>(people) * shareOfTown), 1);
    constexpr float kPeriod = 180;
    constexpr int kVeryLucky = 60;
    const bool isLucky = Match::Instance()->MaxFortuneInTeam() >= kVeryLucky;
    return StableRandomRange(key, 1, most, kPeriod) * (isLucky ? 2 : 1);
}

const std::string& NameOf(ECharacterType type) {
    return RecordOf(type).m_sName;
}

// He goes by another number from now on, in the results too.
void Renumber(Role& role, int id) {
    // The results are filed under the number, so the old entry has to go before the number
    // changes.
    GameManager::Instance->m_pMatchSettleDataDict.erase(role.m_iId);
    role.m_iId = id;
    role.SetMatchSettleData();
}

void Recruit() {
    Role* role = DialogueManager::Instance()->m_pTalkRole.Get();
    Match& match = *Match::Instance();
    int price = PriceOfHero(role);
    // Has to stand before the payment: a price of -9999 would pass in Pay and add 9999 coins. It
    // also stands before TakeFree, so that a free offer isn't spent on somebody who can't be
    // hired.
    if (!role || price == kNotForHire) return;
    if (RecruitOffer::TakeFree()) price = 0;
    if (MateCount() >= kMostMates) return Tell(Format(TextTable::MostHeroes, kMostMates));
    if (!Pay(price)) return;

    // The lists are kept by team, so he is taken from the old one while m_eTeam still names it.
    std::erase(match.m_pAllCharacterDict[role->m_eTeam], role);
    role->m_eTeam = match.m_ePlayerTeam;
    role->m_pLeaderCharacter = match.m_pPlayer.Get();
    PersistManager& saved = *PersistManager::Instance();
    // The new number comes before the record below, which is made with it and by which FireHero
    // later finds it.
    Renumber(*role, saved.GeneratorMateId());
    LeaveGenerator(*role);
    match.m_pAllCharacterDict[match.m_ePlayerTeam].push_back(role);
    role->SetFullBodyLayer(role->m_eTeam);
    role->m_bHyper = true;  // no more strolling: he keeps up
    role->m_pBehaviourTree->SetTree("BehaviorTree/TownPartner");

    auto record = std::make_shared<CharacterPersist>(role->m_iId, role->m_eCharacterType, match.m_ePlayerTeam);
    record->m_pBackPackDataList = role->m_pBackPackDataList;
    saved.m_pCharacterPersistList.push_back(record);
    role->m_pCharacterPersist = record;
    AddToList(role->m_pBackPackDataList, EItemType::BlackIronSword_Gray, 1);
    match.InvisibleRemoveFromOtherTeam(*role);
    Tell(Format(TextTable::JoinedTeam, role->m_pInitialData->m_sName));
    Save();
}

// Soldiers who wait in the town, or villagers who are drafted.
void HireTroops(std::string_view key, const std::string& message) {
    const int price = RecruitOffer::TakeFree() ? 0 : RecruitOffer::Price();
    if (RecruitOffer::m_eCharacterType == kNoCharacter || !Pay(price)) return;
    std::vector<ECharacterType>& army = PersistManager::Instance()->FindPlayerPersist()->FlLi;
    // One entry for each man: 12 soldiers add twelve equal entries, so the size of the list is the
    // size of the army.
    army.insert(army.end(), static_cast<size_t>(RecruitOffer::m_iCount), RecruitOffer::m_eCharacterType);
    // Only a paid order starts the pause, and only for this kind in this town.
    SetCoolDown(TownKey(key), kHiringPause);
    Tell(message);
    Save();
}
void MercenaryRecruit() {
    HireTroops(kTroops, Format(TextTable::JoinedTeam, NameOf(RecruitOffer::m_eCharacterType)));
}
void BulkRecruit() {
    HireTroops(kVillagers, Format(TextTable::VillagersJoined, RecruitOffer::m_iCount));
}

// They arrive with the months of the large map. Until then the town takes no second order.
void AutoRecruit() {
    const std::string order = TownKey("AD_");
    // An open order is looked for before paying, so a second attempt costs nothing.
    if (Preferences::Has(order) || !Pay(RecruitOffer::Price())) return;
    // Kept as kind and count: 30 men of the type numbered 12 are stored as "12_30".
    Preferences::SetText(order,
                         Format("{0}_{1}", static_cast<int>(RecruitOffer::m_eCharacterType), RecruitOffer::m_iCount));
    SetCoolDown(TownKey("A_"), kHiringPause);
    Save();
}

void FireHero() {
    Role* role = DialogueManager::Instance()->m_pTalkRole.Get();
    if (!role) return;
    // Uses the number under which he was saved, so it has to come before Renumber.
    PersistManager::Instance()->RemoveCharacterPersist(role->m_iId);
    role->m_pCharacterPersist = nullptr;
    // Only takes him off the team's list. He himself is still needed below for his new behavior.
    std::erase(Match::Instance()->m_pAllCharacterDict[role->m_eTeam], role);
    Renumber(*role, NextUnitId());
    role->m_pLeaderCharacter.Clear();
    role->m_pBehaviourTree->SetTree("BehaviorTree/Suicide");
    Tell(Format(TextTable::LeftTeam, role->m_pInitialData->m_sName));
    Save();
}

}  // namespace

// One in 2000 of the people at most, before luck doubles it: up to 5 in a town of 10000.
int RecruitOffer::ForHire(const Role* partner) {
    return DrawCount("BulkCount", partner, 0.0005f);
}
// Eight in 1000 at most, before luck doubles it: up to 80 in a town of 10000.
int RecruitOffer::ForGarrison(const Role* partner) {
    return DrawCount("AutoCount", partner, 0.008f);
}

// The price for all of them: 12 men at 200 each cost 2400. Without a chosen kind it is 0, so
// callers that hire check the kind themselves or before.
int RecruitOffer::Price() {
    if (m_eCharacterType == kNoCharacter) return 0;
    return RecordOf(m_eCharacterType).m_iPrice * m_iCount;
}

// Reading the offer uses it up, so it covers a single hiring.
bool RecruitOffer::TakeFree() {
    return std::exchange(m_bIsFree, false);
}

// Builds the same key and uses the same 180 seconds as the hiring above, so `kind` has to be the
// one used there.
bool IsHiringPaused(std::string_view kind, ETown town) {
    return !IsCoolDownOver(TownKey(kind, town), kHiringPause);
}

bool IsArmyOverGlamourLimit() {
    constexpr int kTroopsPerGlamour = 15;
    const auto player = PersistManager::Instance()->FindPlayerPersist();
    // With a glamour of 20 the limit is 300: 300 men are still within it, 301 are over. Without a
    // player record nothing is over.
    return player && kTroopsPerGlamour * Match::Instance()->MaxGlamourInTeam() < static_cast<int>(player->FlLi.size());
}

// A price of 0 in the record means not for hire, and so does a null role.
int PriceOfHero(const Role* role) {
    return role && role->m_pInitialData->m_iPrice != 0 ? role->m_pInitialData->m_iPrice : kNotForHire;
}

int MateCount() {
    const Match& match = *Match::Instance();
    return static_cast<int>(std::ranges::count_if(match.m_pAllCharacterDict[match.m_ePlayerTeam],
                                                  [](const Character* mate) { return mate->IsMateAI(); }));
}

// DialogueCheck compares the first four names as text to make sure that a price was named before.
// Renamed here alone, they would slip past that check.
void RegisterHiring() {
    RegisterTalkAction("Recruit", Recruit);
    RegisterTalkAction("MercenaryRecruit", MercenaryRecruit);
    RegisterTalkAction("BulkRecruit", BulkRecruit);
    RegisterTalkAction("AutoRecruit", AutoRecruit);
    RegisterTalkAction("FireHero", FireHero);
}

}  // namespace brakken
