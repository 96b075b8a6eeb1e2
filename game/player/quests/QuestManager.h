// The quests: all there are, and those that the player has taken. The first of his list is the one that he follows now:
// its text stands on the HUD, and the mark leads to its target.
//
// A quest is taken by AddQuest, asked in every frame, and done in the frame after its first condition says so. What it
// is made of stands in assets/quests; what its words mean, in QuestSteps.h.
#pragma once

#include "game/base/core/News.h"
#include "game/base/core/Singleton.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/QuestTypes.h"

#include <map>
#include <memory>
#include <string_view>
#include <vector>

namespace brakken {

class Object;
class QuestClickListener;
class QuestMark;
class Transform;
struct Quest;

class QuestManager : public SingletonComponent<QuestManager>, public NewsListener {
public:
    QuestManager();
    ~QuestManager() override;
    void Update() override { TickQuest(); }

    void MatchAppears() override;  // the scene brings the quests of the save back
    void PlayerSeeks(Unit& target) override { m_pPointedOut = &target; }  // the mark is lent to him for this frame
    void PlayerNeedsQuest(EQuestType type) override;

    void AddQuest(EQuestType type, bool silent = false);  // silent: it comes back with a scene
    void TickQuest();
    void ShowQuestUI(Quest& quest);                    // announces a quest that was just taken
    void RemoveQuest(EQuestType from, EQuestType to);  // forgets a whole range, both ends included
    void Abandon(Quest& quest);
    void Track(Quest& quest);  // the player wants to follow this one

    Quest* GetCurrentQuest() const;
    bool IsCurrentQuest(const Quest& quest) const;  // while the log is open, each one of the list
    bool IsCurrentQuest(EQuestType type) const;
    Quest* FindListed(EQuestType type) const;

    // Objects of the scene that belong to a quest.
    static void ActiveQuestActiveGameObject(EQuestType type);
    static void DisableQuestActiveGameObject(EQuestType type);

    // Buttons that a quest asks the player to press: QuestClicks.h.
    // Of several buttons that share a step any will do.
    static void AddUIClickQuestListener(EQuestType type, Object* button, int count, std::string_view step = {});
    static void ForgetUIClicks(EQuestType type);  // those of a quest that doesn't have them all yet
    static bool UIClickQuestListenerNotReady(EQuestType type);
    EQuestState UIClickStep(Quest& quest);

    void QuestMarkHandle(const Transform& target);  // once a frame, while the mark is shown

    std::map<EQuestType, std::shared_ptr<Quest>> m_pAllQuestDict;
    std::vector<std::shared_ptr<Quest>> m_pPlayerQuestList;  // of this match
    std::shared_ptr<Quest> m_pLastQuest;                     // that he has taken

private:
    void Sort();
    void Complete(Quest& quest);
    void Forget(Quest& quest);
    void ShowCurrentName();
    void ShowMark(const Quest& quest);
    bool ShowPointedOut();
    void RestoreQuests();
    void FindButtons(const Quest& quest);
    void Listen(EQuestType type, Object& button, std::string_view step, int count);

    std::map<EQuestType, QuestClickListener> m_pUIClickQuestListenerDict;  // of this match
    std::unique_ptr<QuestMark> m_pMark;
    Ref<Unit> m_pPointedOut;
    bool m_bIsMarkLent = false;      // to what was pointed out
    bool m_bQuestsRestored = false;  // in this match
};

}  // namespace brakken
