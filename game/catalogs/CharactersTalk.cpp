/*
 * Builds, for each kind of character, an ordered list of talk options, of which the first that
 * fits is said. The conditions read g_predicates when they are asked and not when the lists are
 * made, so the lists may be built before BindTalkPredicates is called. Talks() builds its lists
 * once, while HeroTalks makes a new one on each call because the hero's glamour is stored in a
 * condition.
 */
#include "game/catalogs/CharactersTalk.h"

#include "game/text/Phrases.h"

namespace brakken {

namespace {

using P = TalkPredicates;
using Q = EQuestType;

TalkPredicates g_predicates;

// Keeps which field to ask and copies of the arguments, not the function bound at the moment, so a
// later bind also reaches options that exist already. If(&P::OneIn, 11) calls
// g_predicates.OneIn(11) anew each time it is asked.
template <class... Params, class... Args>
BoundFunc<bool> If(bool (*P::*question)(Params...), Args... args) {
    return BoundFunc<bool>([question, args...] {
        const auto answer = g_predicates.*question;
        return answer && answer(args...);
    });
}

using Option = std::shared_ptr<const TalkOption>;

Option Say(std::string talk, BoundFunc<bool> condition = {}) {
    return std::make_shared<const TalkOption>(TalkOption{std::move(talk), std::move(condition), {}});
}

TalkListRef ListOf(std::initializer_list<Option> options) {
    return std::make_shared<const TalkList>(options);
}

CharacterTalks MakeTalks() {
    const Option trader = Say("Trader0");
    const Option travelling = Say("LargeMapTalk");
    const Option travellingTogether = Say("LargeMapCaravanTalk", If(&P::IsTalkRoleOnPlayerTeam));

    // Small talk, each with the same chance: the first of 11, else the next of 10, and so on.
    constexpr int kTownTalks = 11;
    TalkList smallTalk;
    // The order matters: TownTalk1 is reached in 10 of 11 cases and then taken in 1 of 10, which
    // is 1 in 11 again. The last option asks OneIn(1).
    for (int i = 0; i < kTownTalks; ++i) {
        smallTalk.push_back(Say("TownTalk" + std::to_string(i), If(&P::OneIn, kTownTalks - i)));
    }

    // Options without a condition stand last, as they would hide whatever follows them. Asking
    // ReportQuest already hands in the quest, so such a condition must not be tried just to look.
    // The villageChief list has no unconditional end, so it can happen that nothing in it fits.
    return {
        .villager = std::make_shared<const TalkList>(std::move(smallTalk)),
        .recruit = ListOf({Say("Mercenary", If(&P::IsMercenaryCoolingDown)), Say("NormalRecruit")}),
        .weaponDealer = ListOf({trader}),
        .foodDealer = ListOf({Say(QuestTalkKeyF(Q::MainQuest9), If(&P::QuestInList, Q::MainQuest9)),
                              Say(QuestTalkKeyF(Q::MainQuest5), If(&P::ReportQuest, Q::MainQuest5)), trader}),
        .caravan = ListOf({travellingTogether, travelling}),
        .farmer = ListOf({travellingTogether, Say("LargeMapFarmerTalk")}),
        .bandit = ListOf({Say("TryToRob", If(&P::IsTalkRoleInCombatAction)), travelling}),
        .lord = ListOf({Say("TryToCombat", If(&P::IsTalkRoleInCombatAction)), travelling}),
        .blacksmith = ListOf({Say("Blacksmith0")}),
        .landlord = ListOf({Say(QuestTalkKeyF(Q::MainQuest11), If(&P::ReportQuest, Q::MainQuest11)), Say("Landlord0")}),
        .medievalMonk = ListOf({Say("Witch0")}),
        .cooker = ListOf({Say("Cooker0")}),
        .priest = ListOf({Say(QuestTalkKeyF(Q::MainQuest10), If(&P::ReportQuest, Q::MainQuest10)),
                          Say("BulkFailGlamour", If(&P::IsArmyOverGlamourLimit)),
                          Say("BulkFailInWar", If(&P::IsAtWarWithTown)),
                          Say("BulkFail", If(&P::IsBulkRecruitCoolingDown)), Say("BulkRecruit")}),
        .villageChief = ListOf({Say(QuestTalkKeyF(Q::MainQuest2), If(&P::ReportQuest, Q::MainQuest2)),
                                Say(QuestTalkKeyA(Q::MainQuest2_1), If(&P::QuestRunning, Q::MainQuest2_1)),
                                Say(QuestTalkKeyF(Q::MainQuest4), If(&P::ReportQuest, Q::MainQuest4))}),
        .armyPersonnel = ListOf({Say("DeployArmyFail", If(&P::IsTownNotPlayers)), Say("DeployArmy")}),
    };
}

}  // namespace

void BindTalkPredicates(const TalkPredicates& predicates) {
    // Replaces the whole set: a field that is null in `predicates` loses the answer it had before.
    g_predicates = predicates;
}

const CharacterTalks& Talks() {
    static const CharacterTalks talks = MakeTalks();
    return talks;
}

TalkListRef HeroTalks(int glamour) {
    return ListOf({Say("Partner", If(&P::IsIdlePartnerTalk)),
                   Say(QuestTalkKeyF(Q::MainQuest13), If(&P::QuestIsCurrent, Q::MainQuest13)),
                   Say("HeroRecruitFailGlamour", If(&P::IsHeroGlamourTooHigh, glamour)), Say("HeroRecruit")});
}

}  // namespace brakken
