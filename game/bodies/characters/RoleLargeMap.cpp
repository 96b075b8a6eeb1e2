// On the large map a role stands for an army. Battles are not played there: both sides stand still for a while, then
// the weaker army is gone, and the stronger one has lost about as much might.
#include "engine/text/Format.h"
#include "game/base/core/Attention.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Chronicle.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Town.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/Weights.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

namespace {

// Settles fights and sieges between armies by comparing their might. The outcome is fixed at the
// start and travels as arguments of an action clock; when that runs out, losses are taken from the
// follower lists (FlLi) and might is reckoned again. MakeLargeMapClocks has to run before any
// siege, as OnLargeMapSiege uses its clock unasked. Conscription and deployment fill the lists of
// armies and towns again. Whoever changes a list must call SetMight afterwards, because the next
// battle compares only the stored number.
constexpr float kUntilReleased = 9999;
constexpr float kSiegeTime = 60;

float MightOf(const std::vector<ECharacterType>& troops) {
    float might = 0;
    for (const ECharacterType type : troops) {
        if (type != kNoCharacter) might += RecordOf(type).m_fMight;
    }
    return might;
}

// From the end, as long as those who fall are together no mightier than the beaten side was.
void TakeLosses(std::vector<ECharacterType>& troops, float loserMight) {
    float fallen = 0;
    while (!troops.empty()) {
        fallen += RecordOf(troops.back()).m_fMight;
        // With 30, 40 and 50 counted from the end and a loserMight of 100, the first two fall (70)
        // and the third stays, as 120 would be too much. It stops there, even if a weaker one
        // further on would still fit.
        if (fallen > loserMight) return;
        troops.pop_back();
    }
}

std::vector<ECharacterType> Raise(ArmyType army, QualityGrade grade) {
    const ArmyComposition& composition = StaticInfo::Instance().m_pArmyInitialData[army];
    return RandomPick(composition.m_pCharacterTypeList, GradeMultiple(grade, composition.m_ustCharacterCount));
}

// The nearer their mights, and the mightier both, the longer they fight.
float BattleTime(float might, float otherMight) {
    const float size = (might + otherMight) / 600;
    const float difference = std::abs(might - otherMight) / 600;
    // The result lies between 5 and 60 seconds. 300 against 300 gives size 1 and difference 0, so
    // 60; 900 against 300 gives 2 and 1, so 60 - 27.5 = 32.5; 1200 against 0 gives 5, and the
    // clamp keeps anything more lopsided from going lower.
    return 60 - 55 * Clamp01(difference * 0.5f + 0.5f * (1 - std::min(size, 1.0f)));
}

}  // namespace

void Role::SetMight(const CharacterPersist* persist) {
    if (!IsOnLargeMap()) return;
    const ArmyComposition* army = StaticInfo::Instance().m_pArmyInitialData.Find(m_pInitialData->m_eArmyType);
    const std::vector<ECharacterType> nobody;  // horses and townspeople lead none
    // Saved followers take precedence, and an empty list of them means a might of 0. Only without
    // a persist does the army type's own list count.
    m_pCurrentData.m_fMight = MightOf(persist ? persist->FlLi : army ? army->m_pCharacterTypeList : nobody);
}

void Role::MakeLargeMapClocks() {
    m_pCombatActionClock = std::make_unique<ActionClock<bool, float, LivingRef<Character>>>(
        [this](bool win, float loserMight, const LivingRef<Character>& opponent) {
            OnCombatEnd(win, loserMight, opponent.Get());
        });
    m_pSiegeActionClock = std::make_unique<ActionClock<bool, Team, float, Ref<Town>>>(
        [this](bool win, Team attacker, float loserMight, const Ref<Town>& town) {
            if (town) OnSiegeEnd(win, attacker, loserMight, *town);
        });
}

void Role::Freeze() {
    m_eStatetInfo = ETownStateInfo::Combat;
    StopForInteractive();
    // Far longer than the 60 seconds a battle or siege can last, so it is Release that ends it;
    // each Freeze needs one.
    m_pLoseControlClock.Restart(kUntilReleased);
}

void Role::Release() {
    m_eStatetInfo = ETownStateInfo::None;
    m_pLoseControlClock.Reset();
}

void Role::OnLargeMapCombat(Character& opponent) {
    if (!m_pCombatActionClock) return;  // elsewhere nobody fights that way
    if (opponent.IsLocalPlayer()) {     // he settles it with words, which depend on who began
        if (!Attention::m_pPeaceClock.IsOver()) return;
        // The clock runs only while Speaks is called, which marks this role as the one who began.
        // Its values decide nothing, as it is reset right after.
        m_pCombatActionClock->Begin(kUntilReleased, 1, false, 0, nullptr);
        News::Speaks(*this);
        return m_pCombatActionClock->Reset();
    }
    auto* other = Object::As<Role>(&opponent);
    if (!other) return;
    Chronicle::Note(EWarEvent::Fight);
    Freeze();
    other->Freeze();
    const float might = m_pCurrentData.m_fMight, otherMight = other->m_pCurrentData.m_fMight;
    const float time = BattleTime(might, otherMight), loserMight = std::min(might, otherMight);
    // On equal might the one who began loses: 300 against 300 is false here and true for the
    // other. Both mights were read beforehand, so later changes do not alter the outcome.
    m_pCombatActionClock->Begin(time, 1, might > otherMight, loserMight, &opponent);
    other->m_pCombatActionClock->Begin(time, 1, might <= otherMight, loserMight, nullptr);
}

// Only the side that began the fight knows its opponent: it settles for both.
void Role::OnCombatEnd(bool win, float loserMight, Character* opponent) {
    Release();
    if (!opponent) return;
    // The cast needs no check, since OnLargeMapCombat passes on an opponent only after the same
    // cast has succeeded. The opponent's own clock carries null and merely releases him, so
    // nothing is settled twice.
    Object::As<Role>(opponent)->SettleCombat(!win, loserMight);
    SettleCombat(win, loserMight);
}

void Role::SettleCombat(bool win, float loserMight) {
    // Wanderers have no followers to lose: a winner goes on unchanged, a loser is taken off the
    // map.
    if (IsWanderer(*m_pInitialData)) {
        if (win) return;
        LeaveGenerator(*this);
        return Collect();
    }
    if (!m_pCharacterPersist) return;
    std::vector<ECharacterType>& followers = m_pCharacterPersist->FlLi;
    if (win) {
        TakeLosses(followers, loserMight);
    } else {
        followers.clear();
    }
    SetMight(m_pCharacterPersist.get());
}

void Role::OnLargeMapSiege(Town& town) {
    Chronicle::Note(EWarEvent::Siege);
    Freeze();
    if (town.m_pTownPersist->Tm == Match::Instance()->m_ePlayerTeam) {
        News::Tell(Format(TextTable::TownUnderSiege, town.m_pTownInitial->m_sName));
    }
    const float might = m_pCurrentData.m_fMight, townMight = town.m_pTownPersist->m_fMight;
    m_pSiegeActionClock->Begin(kSiegeTime, 1, might > townMight, m_eTeam, std::min(might, townMight), &town);
    town.ShowState(ETownStateInfo::Combat, kSiegeTime);
}

void Role::OnSiegeEnd(bool win, Team attacker, float loserMight, Town& town) {
    // Counted before SettleCombat thins the list, so that the message can name the strength that
    // attacked.
    const size_t besiegers = m_pCharacterPersist ? m_pCharacterPersist->FlLi.size() : 0;
    Release();
    // A beaten wanderer is collected in here. What follows therefore uses only the town and the
    // arguments, which is why the attacker's team was handed to the clock.
    SettleCombat(win, loserMight);
    std::vector<ECharacterType>& garrison = town.m_pTownPersist->FlLi;
    if (win) {
        Chronicle::Note(EWarEvent::TownTaken);
        // Must come before the garrison is cleared and the team set: the message needs the old
        // head count, and the test the old owner.
        if (town.m_eTeam == Match::Instance()->m_ePlayerTeam) {
            News::Tell(Format(TextTable::TownLost, town.m_pTownInitial->m_sName, garrison.size(), besiegers));
        }
        garrison.clear();
        town.SetTeam(attacker);
    } else {
        TakeLosses(garrison, loserMight);
    }
    town.SetMight();
    town.LargeMapName();
}

void Role::OnLargeMapConscription() {
    // Only an army without any followers is raised anew, such as one that has just been beaten; a
    // thinned one is not topped up.
    if (IsWanderer(*m_pInitialData) || !m_pCharacterPersist || !m_pCharacterPersist->FlLi.empty()) return;
    m_pCharacterPersist->FlLi = Raise(m_pInitialData->m_eArmyType, m_pInitialData->m_eGrade);
    SetMight(m_pCharacterPersist.get());
}

void Role::OnLargeMapDeployArmy() {
    if (IsWanderer(*m_pInitialData) || !m_pCharacterPersist || !m_pCharacterPersist->FlLi.empty()) return;
    Match& match = *Match::Instance();
    Town* town = match.GetNearestQuietUnitCache(*this, match.RefreshUsableTownList(m_eTeam, true), m_pNearestMateTown,
                                                m_fNearestMateTownCacheTime, 0.5f);
    if (!town) return;
    std::vector<ECharacterType>& garrison = town->m_pTownPersist->FlLi;
    const float room = static_cast<float>(town->m_pTownInitial->m_iPopulation) * 0.01f;
    // A population of 250 gives 2.5, cut to 2: a garrison of 2 still gets troops, one of 3 does
    // not. The check comes before the new troops are added, so they can take the garrison past
    // that number.
    if (static_cast<int>(garrison.size()) > static_cast<int>(room)) return;
    // The town decides the kind of troops, the role's grade goes into how many. They join the
    // garrison; his own list stays empty.
    const auto troops = Raise(town->m_pTownInitial->m_eArmyType, m_pInitialData->m_eGrade);
    garrison.insert(garrison.end(), troops.begin(), troops.end());
    town->SetMight();
    town->LargeMapName();
}

}  // namespace brakken
