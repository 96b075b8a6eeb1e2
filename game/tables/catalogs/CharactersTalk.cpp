/*
 * Builds the lists of talk options that characters carry and hands them out as shared, constant
 * objects. Say makes one option from a talk key and a condition written as text, Report ties both
 * to a quest, and ListOf keeps the options in the order in which they are to be tried. MakeTalks
 * joins them into one set, which Talks builds once and keeps. HeroTalks makes a new list on each
 * call, because one of its conditions contains the hero's own glamour.
 */
#include "game/tables/catalogs/CharactersTalk.h"

#include "game/tables/data/TalkConditions.h"
#include "game/tables/text/Phrases.h"

namespace brakken {

namespace {

using Q = EQuestType;

using Option = std::shared_ptr<const TalkOption>;

// Without a condition it fits always.
Option Say(std::string talk, std::string condition = {}) {
    return std::make_shared<const TalkOption>(TalkOption{
        std::move(talk), condition.empty() ? BoundFunc<bool>() : AskTalkCondition(std::move(condition)), {}});
}

// Talks that belong to a quest: the one in which it is reported, or advice while it runs.
Option Report(Q quest, std::string_view question = "ReportQuest") {
    // The condition is the question, a space and the quest's name, as in "QuestInList MainQuest9".
    return Say(QuestTalkKeyF(quest), std::string(question) + " " + std::string(EnumName(quest)));
}

TalkListRef ListOf(std::initializer_list<Option> options) {
    return std::make_shared<const TalkList>(options);
}

CharacterTalks MakeTalks() {
    const Option trader = Say("Trader0");
    const Option travelling = Say("LargeMapTalk");
    const Option travellingTogether = Say("LargeMapCaravanTalk", "IsTalkRoleOnPlayerTeam");

    // Small talk, each with the same chance: the first of 11, else the next of 10, and so on.
    constexpr int kTownTalks = 11;
    TalkList smallTalk;
    for (int i = 0; i < kTownTalks; ++i) {
        // The last one asks "OneIn 1", so there is always one that fits.
        smallTalk.push_back(Say("TownTalk" + std::to_string(i), "OneIn " + std::to_string(kTownTalks - i)));
    }

    // An option without a condition has to end its list, since nothing after it would be reached.
    return {
        .villager = std::make_shared<const TalkList>(std::move(smallTalk)),
        .recruit = ListOf({Say("Mercenary", "IsMercenaryCoolingDown"), Say("NormalRecruit")}),
        .weaponDealer = ListOf({trader}),
        .foodDealer = ListOf({Report(Q::MainQuest9, "QuestInList"), Report(Q::MainQuest5), trader}),
        .caravan = ListOf({travellingTogether, travelling}),
        .farmer = ListOf({travellingTogether, Say("LargeMapFarmerTalk")}),
        .bandit = ListOf({Say("TryToRob", "IsTalkRoleInCombatAction"), travelling}),
        .lord = ListOf({Say("TryToCombat", "IsTalkRoleInCombatAction"), travelling}),
        .blacksmith = ListOf({Say("Blacksmith0")}),
        .landlord = ListOf({Report(Q::MainQuest11), Say("Landlord0")}),
        .medievalMonk = ListOf({Say("Witch0")}),
        .cooker = ListOf({Say("Cooker0")}),
        .priest = ListOf({Report(Q::MainQuest10), Say("BulkFailGlamour", "IsArmyOverGlamourLimit"),
                          Say("BulkFailInWar", "IsAtWarWithTown"), Say("BulkFail", "IsBulkRecruitCoolingDown"),
                          Say("BulkRecruit")}),
        .villageChief = ListOf({Report(Q::MainQuest2), Say(QuestTalkKeyA(Q::MainQuest2_1), "QuestRunning MainQuest2_1"),
                                Report(Q::MainQuest4)}),
        .armyPersonnel = ListOf({Say("DeployArmyFail", "IsTownNotPlayers"), Say("DeployArmy")}),
    };
}

}  // namespace

const CharacterTalks& Talks() {
    // Built at the first call and kept until the program ends, so the reference stays valid and
    // the records share the same lists.
    static const CharacterTalks talks = MakeTalks();
    return talks;
}

TalkListRef HeroTalks(int glamour) {
    return ListOf({Say("Partner", "IsIdlePartnerTalk"), Report(Q::MainQuest13, "QuestIsCurrent"),
                   Say("HeroRecruitFailGlamour", "IsHeroGlamourTooHigh " + std::to_string(glamour)),
                   Say("HeroRecruit")});
}

}  // namespace brakken
