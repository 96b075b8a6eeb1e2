/*
 * Writes the battle's goal and the fighters left on the two sides, and picks the foe that the mark
 * leads to. Show is the entry: it refreshes the text and reconsiders the foe every twentieth
 * frame, or at once when it holds none. The held foe's distance is measured on each call, so the
 * mark goes as soon as he is close. Choosing weighs height heavily, and a new foe must be much
 * nearer to replace the held one.
 */
#include "game/player/quests/BattleGoal.h"

#include "engine/text/Format.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/ui/InGamePanel.h"
#include "game/tables/data/Sides.h"
#include "game/tables/text/GameTexts.h"
#include "game/world/rounds/Round.h"

#include <cmath>
#include <limits>

namespace brakken {

namespace {

constexpr int kGoalPeriod = 20;  // frames
constexpr float kBeforeHisEyes = 12;

// Needs a player in the match, as do the methods that call it.
float DistanceTo(const Unit& unit) {
    return glm::distance(unit.LocalPosCache(), Player()->LocalPosCache());
}

}  // namespace

// Outside a siege there is one goal for both sides. In a siege it depends on whether the player's
// team is the one inside.
std::string GoalOfBattle() {
    if (!GameManager::Instance->m_bSiege) return std::string(TextTable::DefeatAll);
    const Round& match = *Round::Instance();
    return std::string(match.IsInside(match.m_ePlayerTeam) ? TextTable::HoldTown : TextTable::TakeTown);
}

Unit* BattleGoal::Show() {
    const Match& match = *Match::Instance();
    InGamePanel* hud = InGamePanel::Instance();
    if (!hud || match.m_eMatchState != EMatchState::Start) return nullptr;
    hud->SetActiveQuestTextGo(true);
    // While no foe can be found this branch runs on each call, so a newly arrived one is picked up
    // without waiting for the period.
    if (FrameTime::m_iTimeframeCount % kGoalPeriod == 0 || !m_pFoe) {
        Write();
        if (!IsWorthKeeping()) m_pFoe = ChooseFoe();
    }
    Character* foe = m_pFoe.Get();
    // At 12 or less there is no mark, but m_pFoe is kept, so the mark returns to the same foe if
    // he gets away again.
    return foe && DistanceTo(*foe) > kBeforeHisEyes ? foe : nullptr;
}

// The text of a current battle quest goes before the general goal. The foes' number is written
// first, then that of the player's side.
void BattleGoal::Write() const {
    const Round& match = *Round::Instance();
    const Team own = match.m_ePlayerTeam, other = OtherSide(own);
    const Quest* quest = QuestManager::Instance()->GetCurrentQuest();
    const std::string goal = quest && quest->m_bIsBattle ? quest->m_sQuestText : GoalOfBattle();
    InGamePanel::Instance()->m_pQuestText->SetText(Format(
        "{0}\n{1}", goal, Format(TextTable::BattleStands, match.CountFighters(other), match.CountFighters(own))));
}

// The mark doesn't jump from one to the next of a crowd.
bool BattleGoal::IsWorthKeeping() const {
    // With the held foe 20 away the limit is 12: another at 13 leaves the mark where it is, one at
    // 11 takes it. The other is chosen by cost with height in it, but compared here by plain
    // distance. If the choice falls on the held foe again, he stays.
    constexpr float kMuchNearer = 0.6f;
    const Character* foe = m_pFoe.Get();
    if (!foe || foe->IsDie()) return false;
    const Character* other = ChooseFoe();
    return other && DistanceTo(*other) > DistanceTo(*foe) * kMuchNearer;
}

// The nearest, but rather somebody on the ground than on a wall.
Character* BattleGoal::ChooseFoe() {
    constexpr float kSteps = 8;  // metres of way that a metre of height costs
    const Role& player = *Player();
    Character* chosen = nullptr;
    float least = std::numeric_limits<float>::max();
    for (Character* foe : Match::Instance()->RefreshUsableCharacterList(player.m_eTeam, false, false)) {
        const Vec3 way = foe->LocalPosCache() - player.LocalPosCache();
        // A foe 4 along and 3 up is 5 away but costs 5 + 24 = 29, so one on level ground 28 away
        // goes before him. On equal cost the first in the list stays, and an empty list gives
        // null.
        const float cost = glm::length(way) + kSteps * std::abs(way.y);
        if (cost >= least) continue;
        least = cost;
        chosen = foe;
    }
    return chosen;
}

}  // namespace brakken
