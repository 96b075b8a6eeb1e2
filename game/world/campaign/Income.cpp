// Every month on the large map the towns pay taxes and the soldiers want their pay.
#include "engine/platform/Preferences.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Town.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr float kMonth = 480;  // played seconds

// Soldiers that the player has paid for arrive: "type_count".
void ReceiveRecruits(Town& town) {
    // Town 17 has its order under "AD_17"; "3_20" there means twenty soldiers of type 3.
    const std::string key = "AD_" + std::to_string(static_cast<int>(town.m_eTown));
    const std::string order = Preferences::GetText(key);
    if (order.empty()) return;
    // Deleted before it is read, so an order arrives once, and one that can't be read is dropped
    // instead of coming up again each month.
    Preferences::Delete(key);
    const auto parts = SplitBy(order, "_");
    const auto type = ParseInt(parts.front()), count = ParseInt(parts.back());
    // A text without "_" would serve as type and count at once, hence the test for two parts.
    if (parts.size() != 2 || !type || !count || *count < 0 ||
        !StaticInfo::Instance().m_pCharacterInitialData.Find(static_cast<ECharacterType>(*type))) {
        return;
    }
    auto& garrison = town.m_pTownPersist->FlLi;
    const int arrived = std::min(*count, static_cast<int>(town.m_pTownPersist->Pop));  // no more than live there
    garrison.insert(garrison.end(), static_cast<size_t>(arrived), static_cast<ECharacterType>(*type));
    town.SetMight();
    town.LargeMapName();
    News::Tell(Format(TextTable::RecruitmentFinished, town.m_pTownInitial->m_sName));
}

// Each soldier costs a tenth of his might, cut to a whole number, and above fifty men the whole
// sum grows with their number. A hundred men of might 55 cost 5 each, which makes 500, times 100 /
// 50, so 1000.
int PayOf(const std::vector<ECharacterType>& soldiers) {
    int sum = 0;
    for (const ECharacterType type : soldiers) {
        sum += static_cast<int>(RecordOf(type).m_fMight * 0.1f);
    }
    return static_cast<int>(std::max(1.0f, static_cast<float>(soldiers.size()) / 50) * static_cast<float>(sum));
}

}  // namespace

void SettleIncome() {
    const Match& match = *Match::Instance();
    // Set before anything can return, so the next month is due even when no player is found.
    GameManager::Instance->m_fIncomeExpenditureDate = FrameTime::m_fPlayedTime + kMonth;
    const auto player = PersistManager::Instance()->FindPlayerPersist();
    if (!player) return;

    int taxes = 0;
    for (const auto& towns : match.m_pAllTownDict) {
        for (Town* town : towns) {
            if (town->m_pTownPersist->Tm == match.m_ePlayerTeam) ReceiveRecruits(*town);
        }
    }
    for (const Town* town : match.m_pAllTownDict[player->Tm])
        taxes += static_cast<int>(town->m_pTownPersist->Pop * 0.0125f);
    // Only the men who follow the player are paid here. Garrisons, with the recruits who have just
    // joined them, aren't in this sum.
    const int pay = PayOf(player->FlLi);

    PlayerProfile& profile = PlayerProfile::Instance();
    News::Tell(Format(TextTable::MonthlyAccounts, taxes, pay));
    profile.AddCoins(taxes - pay);
    News::Tell(TextTable::SoldiersCanBePromoted);
    const float skill = match.m_pPlayer ? static_cast<float>(match.MaxIntellectInTeam()) : 0;
    // The gain runs from 30 at no skill to 150 at a skill of 30 or more; 15 gives 30 * (1 + 4 *
    // 0.5) = 90.
    profile.SetArmyExp(profile.m_iArmyExp + static_cast<int>(30 * (1 + 4 * Clamp01(skill / 30))));
    PersistManager::Instance()->SaveAll(false);  // who is called away now doesn't pay twice
}

}  // namespace brakken
