// Walks every way through every talk: each is reached, ends somewhere, fits its panel, and does something that exists.
#include "engine/text/Value.h"
#include "engine/ui/TextLayout.h"
#include "game/base/core/ContentCheck.h"
#include "game/player/talk/Dialogue.h"
#include "game/player/talk/TalkActions.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/TalkConditions.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <set>
#include <utility>

namespace brakken {

namespace {

// Of the panel: two lines of 25 characters, a button.
constexpr float kLine = 50, kChoice = 10;

// What stands in place of a token at most.
constexpr std::pair<std::string_view, std::string_view> kTokens[] = {{"|TavernPrice|", " 8000 "},
                                                                     {"|ECharacterType|", " 阿拉贡新兵 "},
                                                                     {"|BulkECharacterType|", " 精英阿拉贡狼狗骑手 "},
                                                                     {"|BulkCount|", " 44 "},
                                                                     {"|AutoCount|", " 740 "},
                                                                     {"|BulkPrice|", " 148000 "}};

// Measures a line in widths of a full character, after putting in the longest values and taking
// off the speaker. Where char is signed, the bytes of multi-byte characters are negative, so the
// count of positive bytes finds the ASCII ones, each worth half. "是 8000 " has 7 characters, 6 of
// them narrow: 7 - 3 = 4.
float WidthOf(std::string text) {
    for (const auto& [token, value] : kTokens) {
        const size_t at = text.find(token);
        if (at != text.npos) text.replace(at, token.size(), value);
    }
    text = PartSpeaker(ResolveNameMarkup(std::move(text))).m_sText;
    const auto narrow = static_cast<size_t>(std::ranges::count_if(text, [](char c) { return c > 0; }));
    return static_cast<float>(CountCharacters(text)) - 0.5f * static_cast<float>(narrow);
}

// Checks one talk in stages, each of which relies on the one before: ids and links, then each node
// alone, then all ways from the entry. It only refers to the talk, which has to outlive it.
class DialogueCheck {
public:
    DialogueCheck(std::string file, const DialogueContainer& talk) : m_sFile(std::move(file)), m_Talk(talk) {}

    // Returns the faults, or an empty list. It stops after a stage with faults, because Walk looks
    // nodes up with at() and takes the first entry link without asking whether there is one.
    std::vector<std::string> Run() {
        CheckIds();
        if (!m_pErrors.empty()) return m_pErrors;
        for (const DialogueNodeData& node : m_Talk.m_pNodeDataList) CheckNode(node);
        if (!m_pErrors.empty()) return m_pErrors;
        // CheckIds has proved that there is exactly one entry and that it leads to a known node,
        // so front() and the lookup in Walk hold.
        Walk(ChoicesOf(-1).front()->m_iTargetNodeId, {}, {});
        for (const auto& [id, node] : m_pNodes) {
            if (!m_pReached.contains(id)) Say(id, "is never reached");
        }
        return m_pErrors;
    }

private:
    void Say(int node, const std::string& fault) {
        m_pErrors.push_back(m_sFile + ": node " + std::to_string(node) + " " + fault);
    }

    void CheckIds() {
        for (const DialogueNodeData& node : m_Talk.m_pNodeDataList) {
            // An id below 1 isn't entered at all, which keeps 0 free for the end and -1 for the
            // entry. Of two nodes with the same id the first stays in the map and the second is
            // reported.
            if (node.m_iId < 1 || !m_pNodes.emplace(node.m_iId, &node).second) Say(node.m_iId, "has no id of its own");
        }
        int entries = 0;
        for (const DialogueLinkData& link : m_Talk.m_pLinkDataList) {
            const bool isEntry = link.m_iBaseNodeId == -1;
            entries += isEntry ? 1 : 0;
            if (!isEntry && !m_pNodes.contains(link.m_iBaseNodeId))
                Say(link.m_iBaseNodeId, "is left but does not exist");
            // Target 0 ends the talk, but not for the entry: a link from 3 to 0 is fine, one from
            // -1 to 0 is reported, as no node has the id 0.
            const bool isEnd = link.m_iTargetNodeId == 0 && !isEntry;
            if (!isEnd && !m_pNodes.contains(link.m_iTargetNodeId))
                Say(link.m_iTargetNodeId, "is led to but does not exist");
        }
        if (entries != 1) m_pErrors.push_back(m_sFile + ": needs one entry, a link with base -1");
    }

    // Keeps the order of the links in the talk. The pointers lead into m_Talk and hold no longer
    // than it does.
    std::vector<const DialogueLinkData*> ChoicesOf(int node) const {
        std::vector<const DialogueLinkData*> choices;
        for (const DialogueLinkData& link : m_Talk.m_pLinkDataList) {
            if (link.m_iBaseNodeId == node) choices.push_back(&link);
        }
        return choices;
    }

    void CheckNode(const DialogueNodeData& node) {
        const auto choices = ChoicesOf(node.m_iId);
        // Only the Chinese text is judged; kLine and kChoice are measured for it.
        const auto words = [](const LocalText& text) { return text.m_pTexts[static_cast<size_t>(ELanguage::Chinese)]; };
        for (const LocalText& content : node.m_pContents) {
            if (words(content).empty()) Say(node.m_iId, "says nothing");
            if (WidthOf(words(content)) > kLine) Say(node.m_iId, "is too long: " + words(content));
            // A colon in the middle of a sentence would turn the words before it into a speaker.
            // More than 8 characters there are taken for such a case.
            if (CountCharacters(PartSpeaker(words(content)).m_sSpeaker) > 8)
                Say(node.m_iId, "has a colon that parts no speaker");
        }
        if (choices.size() > 5) Say(node.m_iId, "has more choices than the panel");
        // A single link is no choice, so its text may be empty or of any length.
        if (choices.size() > 1) {
            std::set<std::string> seen;
            size_t leadingOn = 0;
            for (const DialogueLinkData* choice : choices) {
                const std::string text = words(choice->m_sPortName);
                leadingOn += choice->m_iTargetNodeId != 0 ? 1 : 0;
                // insert fails for a text that is already in the set, so the second of two equal
                // choices is reported.
                if (text.empty() || !seen.insert(text).second) Say(node.m_iId, "has equal or empty choices");
                if (WidthOf(text) > kChoice) Say(node.m_iId, "has a choice that is too long: " + text);
            }
            // Targets 0, 0 and 7 give 1 and are reported. Targets 5 and 7 give 2, and 0 and 0 give
            // none: both pass.
            if (leadingOn == 1) Say(node.m_iId, "has one choice that leads on: a tap anywhere would take it");
            if (!node.m_sEndAction.empty()) Say(node.m_iId, "has choices and an end: every tap would run it");
        }
        CheckEnd(node);
    }

    // Binds the words in the way ExecuteEndAction does, but drops the result, so that nothing is
    // run. It is stricter too: words left over after binding are a fault here, while the game
    // doesn't ask about them.
    void CheckEnd(const DialogueNodeData& node) {
        if (node.m_sEndAction.empty()) return;
        try {
            Words words(node.m_sEndAction, '_');
            TalkActionNames().Bind(words);
            if (!words.IsAtEnd()) Say(node.m_iId, "ends with too many words: " + node.m_sEndAction);
        } catch (const std::invalid_argument& error) {
            Say(node.m_iId, "ends with " + node.m_sEndAction + ": " + error.what());
        }
    }

    // Whoever hires or pays has heard for whom, how many and how much.
    void CheckOffer(const DialogueNodeData& node, const std::set<std::string_view>& heard) {
        const auto has = [&](std::string_view token) { return heard.contains(token); };
        // An offer needs both a kind of people and a number; either token of each pair will do, so
        // |BulkECharacterType| with |AutoCount| is enough.
        const bool isOffer =
            (has("|ECharacterType|") || has("|BulkECharacterType|")) && (has("|BulkCount|") || has("|AutoCount|"));
        if (has("|BulkPrice|") && !isOffer) Say(node.m_iId, "names a price before whom and how many");
        const std::string& end = node.m_sEndAction;
        if (end == "Recruit" && !has("|TavernPrice|")) Say(node.m_iId, "hires without having named the price");
        if ((end == "MercenaryRecruit" || end == "BulkRecruit" || end == "AutoRecruit") && !has("|BulkPrice|")) {
            Say(node.m_iId, "hires without having named the price");
        }
    }

    // Follows one way to its ends. `way` and `heard` are copies, so each branch knows only what
    // lies behind it: with 1-2-4 and 1-3-4 node 4 is visited twice without fault, and its offer is
    // checked for both ways. A fault that both ways share is therefore listed twice.
    void Walk(int id, std::set<int> way, std::set<std::string_view> heard) {
        m_pReached.insert(id);
        // Without this return a loop such as 1-2-1 would recurse without end.
        if (!way.insert(id).second) return Say(id, "is said again on the same way, which never ends");
        const DialogueNodeData& node = *m_pNodes.at(id);
        for (const auto& [token, value] : kTokens) {
            const auto has = [&](const LocalText& text) {
                return text.m_pTexts[static_cast<size_t>(ELanguage::Chinese)].find(token) != std::string::npos;
            };
            // A node can have several wordings. A token in 2 of 3 is reported as unreliable, yet
            // it counts as heard from here on, which spares further faults about the same token.
            const auto count = std::ranges::count_if(node.m_pContents, has);
            if (count == 0) continue;
            if (count < std::ssize(node.m_pContents)) Say(id, "names " + std::string(token) + " only now and then");
            // insert fails if an earlier node on this way has named the token already.
            if (!heard.insert(token).second) Say(id, "draws " + std::string(token) + " a second time");
        }
        // Comes after the tokens of this node are added, so a node may name the price and hire at
        // its own end.
        CheckOffer(node, heard);
        for (const DialogueLinkData* choice : ChoicesOf(id)) {
            if (choice->m_iTargetNodeId != 0) Walk(choice->m_iTargetNodeId, way, heard);
        }
    }

    std::string m_sFile;
    const DialogueContainer& m_Talk;
    std::map<int, const DialogueNodeData*> m_pNodes;
    std::set<int> m_pReached;
    std::vector<std::string> m_pErrors;
};

// Every character's talks exist, and what decides between them is known.
std::vector<std::string> CheckTalkLists() {
    std::vector<std::string> errors = CheckTalkConditions();
    // As a set, it reports a talk that several characters lack only once, and in order of name.
    std::set<std::string> missing;
    for (const CharacterInitial& record : StaticInfo::Instance().m_pCharacterInitialData) {
        if (!record.m_pTalkList) continue;
        for (const auto& option : *record.m_pTalkList) {
            if (!DialogueContainer::Find(option->m_sTalkName)) missing.insert(option->m_sTalkName);
        }
    }
    for (const std::string& name : missing) errors.push_back("there is no talk " + name);
    return errors;
}

// Returns the faults of one file. Whatever is thrown on the way, as by a file that can't be
// loaded, becomes the only fault in the list.
std::vector<std::string> CheckDialogue(const std::string& file) {
    if (StaticInfo::Instance().m_pCharacterInitialData.size() == 0) FillCatalogs();  // lines name things
    try {
        // Run has to finish within this expression: the checker keeps only a reference, and what
        // Load returns may live no longer than that.
        std::vector<std::string> errors = DialogueCheck(file, *DialogueContainer::Load(file)).Run();
        static bool listsChecked = false;  // once is enough
        // The lists belong to no single file, so their faults are added to those of the first file
        // that gets this far. A file that throws above leaves the flag unset for the next one.
        if (!std::exchange(listsChecked, true)) std::ranges::copy(CheckTalkLists(), std::back_inserter(errors));
        return errors;
    } catch (const std::exception& error) {
        return {error.what()};
    }
}

}  // namespace

void RegisterDialogueCheck() {
    AddContentChecker("dialogues", CheckDialogue);
}

}  // namespace brakken
