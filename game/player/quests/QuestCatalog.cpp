/*
 * Turns the quest files into Quest objects: each member of a file names a quest type, and its
 * fields become texts, rewards and lists of bound calls. Steps are bound by name to the registered
 * conditions and actions while the file is read, so a misspelt step shows at loading and not in
 * the middle of a game. Fill puts the result into the quest manager; the content check reads in
 * the same way into a map of its own and hands back the errors as text. Registration and the item
 * tables must come first, because steps and titles are looked up in them.
 */
#include "game/player/quests/QuestCatalog.h"

#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "engine/text/Value.h"
#include "game/base/core/ContentCheck.h"
#include "game/player/quests/Deliveries.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestClicks.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/quests/QuestSteps.h"
#include "game/player/quests/Register.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/QuestTexts.h"

#include <algorithm>
#include <filesystem>

namespace brakken {

namespace {

// ReadQuest refuses any other name, so a new field has to be entered here as well as read there.
constexpr std::string_view kFields[] = {"quiet",    "exp",     "coins",         "start", "conditions",
                                        "complete", "unlocks", "unlocksUntold", "next",  "clicks"};

// Rests on the order of the enum: whatever stands at FactoryQuest1 or after it counts as a quest
// of the factories.
bool IsOfFactories(EQuestType type) {
    return type >= EQuestType::FactoryQuest1;
}

// "HaveCoin 5000"; for actions at the start, "3 HealPlayer" waits three seconds.
template <class R>
std::function<R()> BindStep(const NamedCalls<R>& names, const Value& step, std::string_view text, Quest& quest) {
    try {
        Words words(text, ' ', &quest);
        std::function<R()> call = names.Bind(words);
        // The call takes the words it needs; one left over is an error. HaveCoin wants one number,
        // so "HaveCoin 5000 20" ends here.
        if (!words.IsAtEnd()) throw std::invalid_argument("too many words");
        return call;
    } catch (const std::invalid_argument& error) {
        // Adds the quest and the step to the message, which by itself would only tell what was
        // wrong with a word.
        step.Fail(std::string(EnumName(quest.m_eQuestType)) + ", " + step.Text() + ": " + error.what());
    }
}

BoundAction ActionOf(const Value& step, std::string_view text, Quest& quest) {
    return MakeAction(BindStep(QuestActionNames(), step, text, quest));
}

void AddStart(const Value& step, Quest& quest) {
    std::string_view text = step.Text();
    float delay = 0;
    if (!text.empty() && text.front() >= '0' && text.front() <= '9') {
        // For "3 HealPlayer" the blank is at 1: "3" becomes the delay and two characters go.
        // Without a blank the last character takes its place, so that no more is removed than
        // there is, and the text ends empty. A delay has to begin with a digit: "0.5", not ".5".
        const size_t blank = std::min(text.find(' '), text.size() - 1);
        delay = static_cast<float>(std::atof(std::string(text.substr(0, blank)).c_str()));
        text.remove_prefix(blank + 1);
    }
    quest.AddTickAction(ActionOf(step, text, quest), delay);
}

void AddNext(const Value& next, Quest& quest) {
    // The field holds the type alone; with "AddQuest " before it, it is bound like a step written
    // under "complete".
    quest.m_pCompleteActionList.push_back(ActionOf(next, "AddQuest " + next.Text(), quest));
}

void ReadUnlocks(const Value& value, bool isUntold, Quest& quest) {
    try {
        quest.m_pUnlockList = Words(value.Text(), ' ').Read<std::vector<EItemType>>();
    } catch (const std::invalid_argument& error) {
        value.Fail(error.what());
    }
    // Untold recipes are unlocked all the same; just the text stays empty.
    if (!isUntold) quest.m_sUnlockText = RewardUnlockText(quest.m_pUnlockList);
    quest.m_pCompleteActionList.push_back(ActionOf(value, "UnlockFormulas", quest));
}

// What the quest is called, and what the log adds to it.
void Name(const Value& conditions, Quest& quest) {
    // The type of value 1 takes row 0, so the texts must stand in the order of the enum. None does
    // not get here: ReadQuests turns it away.
    const auto index = static_cast<size_t>(quest.m_eQuestType) - 1;
    if (!IsOfFactories(quest.m_eQuestType)) {
        quest.m_sName = TextTable::MainQuestTexts[index].title;
        quest.m_sDescription = TextTable::MainQuestTexts[index].hint;
        return;
    }
    if (conditions.Items().empty()) {
        quest.m_sName = TextTable::UnfinishedQuest.title;
        quest.m_sDescription = TextTable::UnfinishedQuest.hint;
        return;
    }
    // The title of a factory quest comes from its first condition. Unless that is DeliverItems,
    // its second word must be an item type: "HaveBuild" gives the title for placing, any other
    // kind the one for collecting.
    Words words(conditions.Items().front().Text(), ' ');
    const std::string kind = words.Take();
    if (kind == "DeliverItems") {
        quest.m_sName = TextTable::DeliverItemsQuest;
        return;
    }
    const std::string& name = RecordOf(GetBaseType(words.Read<EItemType>())).m_sName;
    quest.m_sName = kind == "HaveBuild" ? Format(TextTable::PlaceBuildingQuest, QualityGradeName(name, 0))
                                        : Format(TextTable::CollectItemQuest, name);
}

std::shared_ptr<Quest> ReadQuest(EQuestType type, const Value& fields) {
    // Looks through the names first, so that a misspelt field is reported and not silently left
    // out.
    for (const auto& [name, value] : fields.Members()) {
        if (std::ranges::find(kFields, name) == std::end(kFields)) value.Fail("quests have no '" + name + "'");
    }
    auto quest = std::make_shared<Quest>(type);
    const Value& conditions = fields["conditions"];
    Name(conditions, *quest);
    quest->m_bHiddenPopMessage = !fields["quiet"].IsNone() && fields["quiet"].ToBool();
    quest->m_bMain = !conditions.IsNone();  // what is still to come can be put aside
    // Larger comes first, so quests of the factories stand below the others.
    quest->m_iSortOrder = IsOfFactories(type) ? -1 : 0;
    if (!fields["exp"].IsNone()) quest->m_iExp = fields["exp"].ToInt();
    // Needs the experience read above: 25 points without "coins" bring 12 coins. A written 0 stays
    // 0.
    quest->m_iCoin = fields["coins"].IsNone() ? quest->m_iExp / 2 : fields["coins"].ToInt();
    for (const Value& button : fields["clicks"].Items()) quest->m_pClickList.push_back(button.Text());
    for (const Value& step : fields["start"].Items()) AddStart(step, *quest);
    // The order of the file is kept, because the first condition decides and later ones can only
    // fail the quest.
    for (const Value& step : conditions.Items()) {
        quest->m_pConditionList.emplace_back(BindStep(QuestConditionNames(), step, step.Text(), *quest));
    }
    for (const Value& step : fields["complete"].Items()) {
        quest->m_pCompleteActionList.push_back(ActionOf(step, step.Text(), *quest));
    }
    if (!fields["next"].IsNone()) AddNext(fields["next"], *quest);
    if (!fields["unlocks"].IsNone()) ReadUnlocks(fields["unlocks"], !fields["unlocksUntold"].IsNone(), *quest);
    return quest;
}

using Quests = std::map<EQuestType, std::shared_ptr<Quest>>;

void ReadQuests(const std::string& file, Quests& quests) {
    const Value content = Value::Load(file);
    for (const auto& [name, fields] : content.Members()) {
        const auto type = ParseEnum<EQuestType>(name);
        if (!type || *type == EQuestType::None) fields.Fail("there is no quest type '" + name + "'");
        // Fill passes one map through all files, so a type may occur once in all of them together.
        if (!quests.emplace(*type, ReadQuest(*type, fields)).second) fields.Fail("a second " + name);
    }
}

std::vector<std::string> CheckQuests(const std::string& file) {
    // The check may run before the game has filled its tables; when they are filled already, they
    // stay as they are.
    if (StaticInfo::Instance().m_pItemInitialData.size() == 0) FillCatalogs();  // titles name things
    try {
        Quests quests;
        ReadQuests(file, quests);
        std::vector<std::string> errors;
        for (const auto& [type, quest] : quests) {
            // Reading does not look at button paths, so they are checked afterwards, and all bad
            // ones are gathered. An error in reading ends the check with that one message.
            for (const std::string& path : quest->m_pClickList) {
                if (!IsButtonPath(path)) errors.push_back(std::string(EnumName(type)) + ": there is no button " + path);
            }
        }
        return errors;
    } catch (const std::exception& error) {
        return {error.what()};
    }
}

}  // namespace

void QuestCatalog::Fill() {
    Quests& quests = QuestManager::Instance()->m_pAllQuestDict;
    // Without this a second Fill would meet the quests of the first and fail on them as
    // duplicates.
    quests.clear();
    // Whatever lies in this folder is read as a quest file, so nothing else may be put there.
    for (const auto& entry : std::filesystem::directory_iterator(AssetFolder() + "/quests")) {
        ReadQuests(entry.path().string(), quests);
    }
}

void RegisterQuestCatalog() {
    AddContentChecker("quests", CheckQuests);
}

}  // namespace brakken
