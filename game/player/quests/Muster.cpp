// Before a fight that the player chooses himself he is led to those who make it a fair one: soldiers for hire, as long
// as the other side is stronger, and a bed when he is hurt.
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/player/quests/EmptyPurse.h"
#include "game/player/quests/Guide.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestConditions.h"
#include "game/player/quests/QuestSteps.h"
#include "game/player/quests/Register.h"
#include "game/player/quests/Workshop.h"
#include "game/player/talk/RecruitOffer.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/Strength.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace brakken {

namespace {

// The mean strength of the types in the army, times the number of men for the leader's grade.
// Three types with 30 together and 12 men give 30 / 3 * 12 = 120. Without an army or types it is
// 0, which also keeps the division from having a zero below it.
float StrengthOfBand(const CharacterInitial& leader) {
    const ArmyComposition* army = StaticInfo::Instance().m_pArmyInitialData.Find(leader.m_eArmyType);
    if (!army || army->m_pCharacterTypeList.empty()) return 0;
    return StrengthOf(army->m_pCharacterTypeList) / static_cast<float>(army->m_pCharacterTypeList.size()) *
           static_cast<float>(GradeMultiple(leader.m_eGrade, army->m_ustCharacterCount));
}

// Of the weakest of their kind: to them he will be led. Bandits are met at once.
float WeakestOf(SpecialCharacterKind kind) {
    constexpr int kBands = 10;
    if (kind == SpecialCharacterKind::Bandit) return 0;
    // Every kind but bandits and caravans is treated as farmers. The loop counts on ten types in a
    // row from the first one in the enumeration, so nothing may be put between them.
    const auto first =
        static_cast<int>(kind == SpecialCharacterKind::Caravan ? ECharacterType::Caravan0 : ECharacterType::Farmer0);
    float least = std::numeric_limits<float>::max();
    for (int i = first; i < first + kBands; ++i) {
        least = std::min(least, StrengthOfBand(RecordOf(static_cast<ECharacterType>(i))));
    }
    return least;
}

// Coins. Above this he is sent to hire, below it he begins to earn; at exactly 100 neither
// happens.
constexpr int kPriceOfSome = 100;

Guide::Muster& Preparation() {
    return Guide::Now().m_Muster;
}

// Against a strength of 0 this holds for any army, even an empty one, so nobody is sent to hire or
// to earn.
bool IsStrongerBy(float factor) {
    return StrengthOf(PersistManager::Instance()->FindPlayerPersist()->FlLi) >= factor * Preparation().m_fTheirStrength;
}
// Men are wanted until his side has 1.2 times their strength: against 100 he needs 120.
bool NeedsMen() {
    constexpr float kSafe = 1.2f;
    return PlayerProfile::Instance().GetCoin() > kPriceOfSome && !IsStrongerBy(kSafe);
}
// Whoever has lost nearly all his men, and his coins too, trades until he can pay for others.
bool MustEarnForMen() {
    constexpr float kHope = 0.4f;
    constexpr int kPriceOfMany = 1000;
    bool& earns = Preparation().m_bEarns;
    // The limit depends on the last answer, so that he doesn't swing between trading and fighting.
    // With 90 coins he begins to earn, with 400 he still does, and at 1000 he stops; falling back
    // to 400 doesn't start it again. Reaching 0.4 of their strength ends it at any sum.
    earns = PlayerProfile::Instance().GetCoin() < (earns ? kPriceOfMany : kPriceOfSome) && !IsStrongerBy(kHope);
    return earns;
}
// Only one town is remembered, for 300 seconds of played time; the next one found empty takes its
// place.
bool IsKnownEmpty(ETown town) {
    constexpr float kSoon = 300;
    return town == Preparation().m_eEmptyTown && FrameTime::m_fPlayedTime < Preparation().m_fEmptySince + kSoon;
}

// Dereferenced without a check, so all that use it need a player in the match.
Role& Leader() {
    return *Player();
}
bool IsHurt() {
    constexpr float kFit = 0.6f;
    return Leader().m_pCurrentData.m_fHealth < kFit * Leader().MaxHealth();
}

// Villages have but one or two for hire.
Town* FindTroopsOnMap() {
    constexpr int kManyPeople = 20000;
    constexpr float kSqrDetour = 130 * 130;
    // What is left are populous towns that hire now, weren't just found empty and lie within 130.
    // The distance is compared squared, so the limit is squared, too.
    auto towns = Match::Instance()->GetAllTownList();
    std::erase_if(towns, [](const Town* town) {
        return town->m_pTownPersist->Pop < kManyPeople || IsHiringPaused(kTroops, town->m_eTown) ||
               IsKnownEmpty(town->m_eTown) || SqrDistance(town->QuietPosCache(), Leader().LocalPosCache()) > kSqrDetour;
    });
    return Match::GetNearestUnit(Leader(), towns);
}

// Of those who stand here, whoever brings most.
Role* FindTroopsInTown() {
    using enum SpecialCharacterKind;
    const ETown town = GameManager::Instance->m_eTown;
    if (town == ETown::None || IsHiringPaused(kTroops, town)) return nullptr;  // who is at home hires nobody
    Role* best = nullptr;
    float most = 0;
    for (const std::vector<Character*>& team : Match::Instance()->m_pAllCharacterDict) {
        for (Character* character : team) {
            const CharacterInitial& record = *character->m_pInitialData;
            const SpecialCharacterKind kind = record.m_eSpecialCharacter;
            Role* role = Object::As<Role>(character);
            if (!role || character->IsDie() || (kind != Infantry && kind != Archer && kind != Cavalry)) continue;
            const int count = RecruitOffer::ForHire(role);
            const float strength = static_cast<float>(count) * StrengthOf(record.m_eCharacterType);
            // He must be able to pay for the whole group: 5 men at 30 each take 150 coins, and
            // with 120 the next recruiter is tried. Since the best begins at 0, whoever has nobody
            // for hire drops out here, and of equals the first stays.
            if (strength <= most || count * record.m_iPrice > PlayerProfile::Instance().GetCoin()) continue;
            best = role;
            most = strength;
        }
    }
    return best;
}

// Where no soldiers wait for hire, villagers may.
Character* FindRecruiter() {
    const ETown town = GameManager::Instance->m_eTown;
    Character* recruiter = Match::Instance()->FindCharacter(ECharacterType::Priest0);
    if (!recruiter || IsHiringPaused(kVillagers, town) || IsArmyOverGlamourLimit() || IsAtWarWithTown()) return nullptr;
    // Villagers are reckoned at the price of this one type, not at that of the man who offers
    // them.
    const int price = RecordOf(ECharacterType::EnglandSpearman_Gray).m_iPrice;
    const int cost = RecruitOffer::ForHire(Object::As<Role>(recruiter)) * price;
    return cost <= PlayerProfile::Instance().GetCoin() ? recruiter : nullptr;
}

void PrepareOnMap(Quest& quest) {
    Guide::Muster& preparation = Preparation();
    // This must come before the target is changed below: while it is still a band, its real
    // strength replaces the estimate by WeakestOf. With any other target the last value stays.
    if (const auto* band = dynamic_cast<const Role*>(quest.GetTargetUnit())) {
        preparation.m_fTheirStrength = StrengthOfBand(*band->m_pInitialData);
    }
    // Renewed at each refresh on the map, so in a town it holds the last moment before he came in.
    preparation.m_fArrived = FrameTime::m_fPlayedTime;
    Match& match = *Match::Instance();
    Town* town = nullptr;
    std::string_view text = quest.m_sName;
    // A wound goes before the lack of men, and any town will do for it, without the limits of
    // FindTroopsOnMap.
    if (IsHurt()) {
        town = Match::GetNearestUnit(Leader(), match.GetAllTownList());
        text = TitleOf(EQuestType::MainQuest11);
    } else if (NeedsMen() && (town = FindTroopsOnMap())) {
        text = TitleOf(EQuestType::MainQuest12);
    }
    // Where no town fits, the quest keeps the target it had, and he goes straight to the fight.
    if (town) quest.SetTargetUnit(town);
    quest.SetQuestText(text);
}

void PrepareInTown(Quest& quest) {
    constexpr float kUntilAllAreThere = 4;
    Guide::Muster& preparation = Preparation();
    std::string_view text = quest.m_sName;
    Character* target = nullptr;
    // Without a landlord the condition fails although he is hurt, and the search for men gets its
    // turn.
    if (IsHurt() && (target = Match::Instance()->FindCharacter(ECharacterType::Landlord0))) {
        text = TitleOf(EQuestType::MainQuest11);
    } else if (NeedsMen()) {
        if ((target = FindTroopsInTown())) {
            text = TitleOf(EQuestType::MainQuest12);
        } else if ((target = FindRecruiter())) {
            text = TitleOf(EQuestType::MainQuest10);
        } else if (FrameTime::m_fPlayedTime > preparation.m_fArrived + kUntilAllAreThere) {
            preparation.m_eEmptyTown = GameManager::Instance->m_eTown;
            preparation.m_fEmptySince = FrameTime::m_fPlayedTime;
        }
    }
    if (target) quest.SetTargetUnit(target);
    quest.SetQuestText(text);
}

// After the mark to a band, which it may put off.
EQuestState MusterFirst(Quest& quest, SpecialCharacterKind kind) {
    if (GameManager::Instance->m_bCombat) return EQuestState::Running;
    Guide::Muster& preparation = Preparation();
    // Strength and earning belong to the quest noted here, so a new quest must pass the reset
    // below before they count. This branch runs in every frame, the rest only on refresh frames.
    if (preparation.m_eQuest == quest.m_eQuestType && MustEarnForMen()) {
        if (FillsPurseFirst(quest)) return EQuestState::Running;
        if (IsRefreshFrame(quest)) quest.SetQuestText(TitleOf(EQuestType::MainQuest14));
        LeadToCoins(quest);
        return EQuestState::Running;
    }
    if (!IsRefreshFrame(quest)) return EQuestState::Running;
    // exchange notes the new quest and returns the former one. On a change the estimate for its
    // kind replaces the strength of the last foe, and earning starts from the low limit again.
    if (std::exchange(preparation.m_eQuest, quest.m_eQuestType) != quest.m_eQuestType) {
        preparation.m_fTheirStrength = WeakestOf(kind);
        preparation.m_bEarns = false;
    }
    IsOnLargeMap() ? PrepareOnMap(quest) : PrepareInTown(quest);
    return EQuestState::Running;
}

}  // namespace

void RegisterMuster() {
    RegisterQuestCondition("MusterFirst", MusterFirst);
}

}  // namespace brakken
