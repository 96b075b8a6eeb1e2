// What the last line of a talk may do to minds: no talk of today does all of it.
#include "BattleField.h"
#include "game/player/talk/DialogueManager.h"
#include "game/tables/data/CharacterList.h"

namespace brakken {
namespace {

using enum ECharacterType;

// The player and a mate stand in TeamA, a foe in TeamB. Each test picks the one who is talked to
// by setting m_pTalkRole.
class TalkEnds : public BattleField {
protected:
    void SetUp() override {
        BattleField::SetUp();
        Match& match = *Match::Instance();
        match.m_ePlayerTeam = Team::TeamA;
        match.m_pPlayer = &Put(FranceSwordman, Team::TeamA, {0, 0, 0});
        m_pMate = &Put(FranceArcher, Team::TeamA, {2, 0, 0});
        m_pFoe = &Put(EnglandSwordman, Team::TeamB, {0, 0, 9});
        m_pTalks = World::Create("Talks")->AddComponent<DialogueManager>();
    }
    // Who thinks what afterwards: the mate, the foe.
    std::string After(std::string_view end) {
        // Both minds are set back before each end, or a tree from one row would still show in the
        // next.
        for (Role* role : {m_pMate, m_pFoe}) role->m_pBehaviourTree->SetTree("");
        DialogueManager::ExecuteEndAction(end);
        // The mate stands before the comma, the foe after it: "BehaviorTree/Suicide," means that
        // the mate alone was changed.
        return m_pMate->m_pBehaviourTree->Path() + "," + m_pFoe->m_pBehaviourTree->Path();
    }
    Role *m_pMate = nullptr, *m_pFoe = nullptr;
    DialogueManager* m_pTalks = nullptr;
};

TEST_F(TalkEnds, MindsAreChangedByWhomTheTalkNames) {
    m_pTalks->m_pTalkRole = m_pFoe;
    // The first word says whose mind changes: AI the talk role, CharacterTypeAI all of a type,
    // TeamAI the player's side for true and the other for false. True and false may be written in
    // any case, but the first word may not, as ai_Suicide shows. Words after the tree's name leave
    // the path as it is, and an unknown type or side changes nobody.
    const struct {
        const char *m_sEnd, *m_sMinds;
    } rows[] = {{"AI_Suicide", ",BehaviorTree/Suicide"},
                {"CharacterTypeAI_FranceArcher_Suicide", "BehaviorTree/Suicide,"},
                {"CharacterTypeAI_FranceArcher_Suicide_Patience_12", "BehaviorTree/Suicide,"},
                {"CharacterTypeAI_FranceArcher", ","},
                {"CharacterTypeAI_Nobody_Suicide", ","},
                {"TeamAI_TRUE_Suicide", "BehaviorTree/Suicide,"},
                {"TeamAI_false_Suicide_Mood_calm", ",BehaviorTree/Suicide"},
                {"TeamAI_perhaps_Suicide", ","},
                {"TeamAIReset_true", ","},
                {"ai_Suicide", ","},
                {"Shout", ","}};
    for (const auto& row : rows) EXPECT_EQ(After(row.m_sEnd), row.m_sMinds) << row.m_sEnd;
}

TEST_F(TalkEnds, WhomHeTalksToShowsAnEmotion) {
    m_pTalks->m_pTalkRole = m_pMate;
    DialogueManager::ExecuteEndAction("E_3");
    EXPECT_EQ(m_pMate->m_iEmotionIndex, 3);
    // What follows E_ has to be a number; otherwise the emotion shown before stays.
    DialogueManager::ExecuteEndAction("E_smile");
    EXPECT_EQ(m_pMate->m_iEmotionIndex, 3);
    // From here no end has anybody to act on. The mate must keep his 3, which E_1 would change if
    // it still reached him.
    m_pTalks->m_pTalkRole.Clear();
    for (const char* end : {"E_1", "AI_Suicide", "Surrender", "Robbery", "FireHero", "ShowShopPanel", "Combat"}) {
        EXPECT_NO_THROW(DialogueManager::ExecuteEndAction(end)) << end;  // nobody is there
    }
    EXPECT_EQ(m_pMate->m_iEmotionIndex, 3);
}

}  // namespace
}  // namespace brakken
