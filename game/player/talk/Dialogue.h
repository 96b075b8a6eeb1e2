// A talk or narration: lines, and the choices that lead from one to the next. One file each (assets/dialogues):
//
//     nodes:
//     - {id: 1, speaker: other, text: "想让我跟你走，要|TavernPrice|金币。"}
//     - {id: 3, speaker: other, text: ["慢慢想。", "不急。"]}                  # one or the other, by who speaks
//     - {id: 2, speaker: other, text: "钱放下，人跟你走。", end: Recruit}      # done when the line is left
//     links:
//     - {base: -1, target: 1}                    # the entry
//     - {base: 1, target: 2, text: "一起走吧"}   # choices, in this order; a single one is followed by a tap
//     - {base: 1, target: 0, text: "改天再说"}   # 0 ends the talk
#pragma once

#include "engine/math/Math.h"
#include "game/tables/text/TextTable.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

// Words in the languages that have them: textEn, textFr and so on.
struct LocalText {
    const std::string& Get() const;  // in the current language
    std::array<std::string, static_cast<size_t>(ELanguage::Turkish) + 1> m_pTexts;
};

struct DialogueNodeData {
    // People of a kind say it in words of their own; each one keeps to his. A narration has others each time it is
    // told.
    const std::string& ContentOf(int personOrTelling) const;

    int m_iId = 0;
    bool m_bIsMe = false;  // said by the player
    std::vector<LocalText> m_pContents;
    std::string m_sEndAction;
};

struct DialogueLinkData {
    int m_iBaseNodeId = 0;  // -1: the entry
    LocalText m_sPortName;
    int m_iTargetNodeId = 0;
};

struct DialogueContainer {
    std::vector<DialogueLinkData> m_pLinkDataList;
    std::vector<DialogueNodeData> m_pNodeDataList;

    // A line and what may follow it.
    struct Step {
        const DialogueNodeData* m_pNode = nullptr;
        std::array<const DialogueLinkData*, 5> m_pChoices{};
    };
    Step Solve(int nodeId) const;  // -1: the first line

    // Read once, then kept; none when there is no such talk.
    static std::shared_ptr<const DialogueContainer> Find(std::string_view name);
    static std::shared_ptr<const DialogueContainer> Load(const std::string& file);
};

// An argument that names a talk: others are refused when the content is read.
struct Narration {
    explicit Narration(const std::string& name);
    std::string m_sName;
};

// "#Cabbage#" becomes the name of that item or character.
std::string ResolveNameMarkup(std::string text);

// "床：睡吧。" names who speaks before the first colon; without one there is no speaker.
struct SpokenLine {
    std::string m_sSpeaker, m_sText;
};
SpokenLine PartSpeaker(const std::string& text);

void RegisterDialogueCheck();

}  // namespace brakken
