/*
 * Reads talks from YAML files and answers which line comes next and what may be chosen after it.
 * Find loads a talk at its first use and keeps it; Load builds the lists of nodes and links and
 * refuses unknown entries. Solve then walks the links one step at a time, with pointers into those
 * lists. ResolveNameMarkup and PartSpeaker work on the text of a line alone and need no talk.
 */
#include "game/player/talk/Dialogue.h"

#include "engine/scene/Templates.h"
#include "engine/text/Value.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <stdexcept>

namespace brakken {

namespace {

// The ending that a language adds to "text" in the files. Chinese has none, so its key is plain
// "text". Both the reader and the check for unknown entries go by this table, so a new language is
// added here once, and LocalText must have room for it.
constexpr std::pair<ELanguage, std::string_view> kSuffixes[] = {
    {ELanguage::Chinese, ""},   {ELanguage::English, "En"},    {ELanguage::French, "Fr"},  {ELanguage::Japanese, "Ja"},
    {ELanguage::Italian, "It"}, {ELanguage::Korean, "Ko"},     {ELanguage::Spanish, "Es"}, {ELanguage::Russian, "Ru"},
    {ELanguage::German, "De"},  {ELanguage::Portuguese, "Pt"}, {ELanguage::Turkish, "Tr"}};

constexpr std::string_view kText = "text";

std::string PathOf(std::string_view name) {
    return AssetFolder() + "/dialogues/" + std::string(name) + ".yaml";
}

LocalText ReadText(const Value& owner) {
    LocalText text;
    for (const auto& [language, suffix] : kSuffixes) {
        text.m_pTexts[static_cast<size_t>(language)] = owner[std::string(kText) + std::string(suffix)].Text();
    }
    return text;
}

// Makes a misspelt entry fail instead of being ignored: "textFr" passes, since "Fr" is a known
// suffix, while "textfr" is refused.
void RefuseOthers(const Value& entry, std::initializer_list<std::string_view> known) {
    for (const auto& [name, value] : entry.Members()) {
        const bool isText = name.starts_with(kText) && std::ranges::any_of(kSuffixes, [&](const auto& one) {
                                return name.substr(kText.size()) == one.second;
                            });
        if (!isText && !Contains(known, name)) value.Fail("talks have no '" + name + "'");
    }
}

// A plain text gives one wording with its languages side by side. A list gives one wording for
// each item, placed in the Chinese slot.
std::vector<LocalText> ReadTexts(const Value& owner) {
    if (!owner["text"].IsList()) return {ReadText(owner)};
    std::vector<LocalText> texts;
    for (const Value& text : owner["text"].Items()) {
        texts.emplace_back().m_pTexts[static_cast<size_t>(ELanguage::Chinese)] = text.Text();
    }
    return texts;
}

DialogueNodeData ReadNode(const Value& node) {
    RefuseOthers(node, {"id", "speaker", "end"});
    const std::string& speaker = node["speaker"].Text();
    if (!speaker.empty() && speaker != "me" && speaker != "other") node.Fail("a speaker is me or other");
    // A line with no speaker counts as the other's, not the player's.
    return {node["id"].ToInt(), speaker == "me", ReadTexts(node), node["end"].Text()};
}

DialogueLinkData ReadLink(const Value& link) {
    RefuseOthers(link, {"base", "target"});
    return {link["base"].ToInt(), ReadText(link), link["target"].ToInt()};
}

// Changes the text in place, and only if it names a value that has a record; otherwise the word
// stays as it was.
template <class E, class Records>
void ReplaceByName(std::string& text, const Records& records) {
    const auto type = ParseEnum<E>(text);
    if (!type || *type == kNone<E>) return;
    if (const auto* record = records.Find(*type)) text = record->m_sName;
}

}  // namespace

const std::string& LocalText::Get() const {
    const ELanguage language = TextTable::CurrentLanguage;
    // No language chosen means English. The slot is returned as it is, with no fallback to another
    // language if it is empty.
    return m_pTexts[static_cast<size_t>(language == ELanguage::None ? ELanguage::English : language)];
}

const std::string& DialogueNodeData::ContentOf(int personOrTelling) const {
    static const std::string nothing;
    // The remainder picks the wording: with two of them, number 7 gets 7 % 2 = 1, the second, and
    // gets it each time. A negative number becomes a large unsigned one, and its remainder is
    // still within the list.
    return m_pContents.empty() ? nothing : m_pContents[static_cast<size_t>(personOrTelling) % m_pContents.size()].Get();
}

DialogueContainer::Step DialogueContainer::Solve(int nodeId) const {
    Step step;
    const auto link = std::ranges::find_if(m_pLinkDataList, [&](const DialogueLinkData& candidate) {
        return nodeId == -1 ? candidate.m_iBaseNodeId == -1 : candidate.m_iTargetNodeId == nodeId;
    });
    if (link == m_pLinkDataList.end()) return step;
    const auto node = std::ranges::find(m_pNodeDataList, link->m_iTargetNodeId, &DialogueNodeData::m_iId);
    if (node == m_pNodeDataList.end()) return step;
    step.m_pNode = &*node;
    size_t count = 0;
    for (const DialogueLinkData& choice : m_pLinkDataList) {
        // Choices keep the order of the file. Those beyond the array's five places are dropped,
        // and unused places stay null.
        if (choice.m_iBaseNodeId != node->m_iId || count == step.m_pChoices.size()) continue;
        step.m_pChoices[count++] = &choice;
    }
    return step;
}

std::shared_ptr<const DialogueContainer> DialogueContainer::Load(const std::string& file) {
    const Value content = Value::Load(file);
    for (const auto& [name, value] : content.Members()) {
        if (name != "nodes" && name != "links") value.Fail("talks have no '" + name + "'");
    }
    auto talk = std::make_shared<DialogueContainer>();
    for (const Value& node : content["nodes"].Items()) talk->m_pNodeDataList.push_back(ReadNode(node));
    for (const Value& link : content["links"].Items()) talk->m_pLinkDataList.push_back(ReadLink(link));
    return talk;
}

std::shared_ptr<const DialogueContainer> DialogueContainer::Find(std::string_view name) {
    // The transparent comparison lets a string_view be looked up without making a string. Talks
    // are never removed, so steps taken from them stay valid. A missing talk isn't remembered: the
    // disk is asked again next time.
    static std::map<std::string, std::shared_ptr<const DialogueContainer>, std::less<>> talks;
    const auto known = talks.find(name);
    if (known != talks.end()) return known->second;
    if (name.empty() || !std::filesystem::exists(PathOf(name))) return nullptr;
    return talks.emplace(name, Load(PathOf(name))).first->second;
}

// Tests only that the file exists; its content is read later, by whoever loads the talk.
Narration::Narration(const std::string& name) : m_sName(name) {
    if (!std::filesystem::exists(PathOf(name))) throw std::invalid_argument("there is no talk '" + name + "'");
}

std::string ResolveNameMarkup(std::string text) {
    size_t begin = 0;
    while ((begin = text.find('#', begin)) != text.npos) {
        const size_t end = text.find('#', begin + 1);
        if (end == text.npos) break;
        // The second mark may open a real name, so the search goes on from it: in "##Cabbage#" the
        // first mark stays and the name is replaced.
        if (end == begin + 1) {  // an empty name is none
            begin = end;
            continue;
        }
        std::string name = text.substr(begin + 1, end - begin - 1);
        ReplaceByName<ECharacterType>(name, StaticInfo::Instance().m_pCharacterInitialData);
        ReplaceByName<EItemType>(name, StaticInfo::Instance().m_pItemInitialData);
        // Both marks go even if the word is unknown: "#Foo#" becomes "Foo". A single mark without
        // a partner stays in the text.
        text.replace(begin, end - begin + 1, name);
        // Goes past the inserted name, so that a mark inside it isn't read as markup.
        begin += name.size();
    }
    return text;
}

SpokenLine PartSpeaker(const std::string& text) {
    constexpr std::string_view kWide = "：";
    size_t at = text.find(':'), length = 1;
    // The wide colon takes more than one byte, so its length is kept to skip it whole. "床：睡吧。"
    // gives the speaker "床" and the text "睡吧。".
    if (at == text.npos) at = text.find(kWide), length = kWide.size();
    if (at == text.npos) return {{}, text};
    return {text.substr(0, at), text.substr(at + length)};
}

}  // namespace brakken
