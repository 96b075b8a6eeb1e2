// Runs talks, in which the player answers, and narrations, which tell their lines one after the other over the game.
#pragma once

#include "game/base/core/Attention.h"
#include "game/base/core/Clock.h"
#include "game/base/core/News.h"
#include "game/base/core/Singleton.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/BoundCall.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace brakken {

class Character;
class Role;
enum class EQuestType;
struct DialogueContainer;
struct DialogueLinkData;

// What the conditions of talks are asked about, as long as it lives. Without one it is the partner, and nothing
// serious.
class TalkQuestion {
public:
    // `isSerious`: he speaks now, so that chance decides, and who hears a report has heard it.
    TalkQuestion(const Character& about, bool isSerious);
    ~TalkQuestion() { s_pNow = m_pBefore; }
    TalkQuestion(const TalkQuestion&) = delete;
    TalkQuestion& operator=(const TalkQuestion&) = delete;

    static const Role* About();
    static bool IsSerious() { return s_pNow && s_pNow->m_bIsSerious; }

private:
    static inline const TalkQuestion* s_pNow = nullptr;
    const TalkQuestion* m_pBefore;
    const Role* m_pAbout;
    bool m_bIsSerious;
};

class DialogueManager : public SingletonComponent<DialogueManager>, public Attention, public NewsListener {
public:
    void OnCreate() override;
    void Update() override;

    void MatchAppears() override;
    void PlayerUses(Unit& building) override { m_pInteractBuild = &building; }
    void Speaks(Role& role) override;
    void OffersTalk(std::string_view talk) override { ShowTalk(nullptr, talk); }

    // Does nothing while somebody talks already.
    void ShowTalk(Character& character);             // what he has to say now
    bool HasTalk(const Character& character) const;  // whether he has anything to say now
    void ShowTalk(Character* character, std::string_view talk);
    void ShowTalkCore(std::shared_ptr<const DialogueContainer> talk, int nodeId);

    void ShowNarrat(std::string_view narration);
    void ShowNarratCore(std::shared_ptr<const DialogueContainer> narration, int nodeId);
    // For the narration panel: its line ends after so many seconds of game time.
    void ShowNextNarratPanel(std::shared_ptr<const DialogueContainer> narration, const DialogueLinkData* next,
                             float delay, std::string endAction);
    void SkipWaitingNarrat(std::string_view narration);
    void NarratFinish();
    void TalkFinish();

    static void ExecuteEndAction(std::string_view text);  // "AI_Suicide": TalkActions.h
    static void CallBackAction(std::string_view text) {
        if (!text.empty()) ExecuteEndAction(text);
    }

    // A talk may be named after the quest that it brings.
    static inline void (*m_pGiveQuest)(const std::string& talk) = nullptr;

    Ref<Unit> m_pInteractBuild;           // the building that he used last
    BoundAction m_pDialogueFinishAction;  // once, at the end of this or the next talk or narration
    Clock m_pNarratClock{1};
    bool m_bKeepQuestMark = false;  // a narration that is repeated does not hide the mark
    int m_iTelling = 0;             // how often this narration was told before: it may have more to say

private:
    void RunFinishAction();

    std::map<std::string, int, std::less<>> m_pTold;
    bool m_bWasBattle = false;  // the match before this one

    std::string m_sPendingEndAction;
    const DialogueLinkData* m_pPendingLinkData = nullptr;
    std::shared_ptr<const DialogueContainer> m_pPendingContainer;
};

// The quest of this name, written in capitals or not.
std::optional<EQuestType> FindQuestType(std::string_view name);

}  // namespace brakken
