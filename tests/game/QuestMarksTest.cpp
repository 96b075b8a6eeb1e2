// What ties places of a scene to quests and talks: zones that notice who walks in, things that wait for their quest.
#include "engine/physics/Body.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/talk/DialogueManager.h"
#include "tests/game/CharacterScene.h"

using namespace brakken;

namespace {

// Adds the managers for talks and quests to the character scene, and one bare quest, so that a
// placed object is tied to it by the quest's type alone.
class QuestMarksTest : public CharacterScene {
protected:
    void SetUp() override {
        CharacterScene::SetUp();
        Object* managers = World::Create("Stories");
        managers->AddComponent<DialogueManager>();
        m_pQuests = managers->AddComponent<QuestManager>();
        m_pQuests->m_pAllQuestDict[kQuest] = std::make_shared<Quest>(kQuest);
    }
    static Object& Place(const std::string& yaml) {
        Object* object = SceneFiles::Build(Value::Parse(yaml, "test"), nullptr, false).front();
        Run(2);
        return *object;
    }
    static void Walk(Role& role, float x) {
        // He is set down at once and does not walk; the ten frames give the physics time to report
        // who came in or went out.
        role.DrivableOrSelfSetPos({x, 0, 0});
        Run(10);
    }

    static constexpr EQuestType kQuest = EQuestType::FactoryQuest26;
    QuestManager* m_pQuests = nullptr;
};

TEST_F(QuestMarksTest, ZonesNoticeWhoWalksIn) {
    // At 20 and 30 both start well outside the zone, which is 6 wide around 0. They share a team,
    // so only m_pPlayer tells them apart.
    Role& player = Add(kSoldier, Team::TeamA, {20, 0, 0});
    Role& other = Add(kSoldier, Team::TeamA, {30, 0, 0});
    m_pMatch->m_pPlayer = &player;
    Place(
        "- name: Zone\n"
        "  position: [0, 1, 0]\n"
        "  BoxCollider: {Size: [6, 4, 6], Trigger: true}\n"
        "  QuestTrigger: {QuestType: FactoryQuest26}\n"
        "  WaitTrigger:\n");
    Walk(other, 0);
    EXPECT_TRUE(other.m_bInWaitTrigger);
    EXPECT_FALSE(m_pQuests->FindListed(kQuest)) << "only the player takes quests";
    Walk(other, 30);
    EXPECT_FALSE(other.m_bInWaitTrigger);
    Walk(player, 0);
    EXPECT_TRUE(m_pQuests->FindListed(kQuest));
}

TEST_F(QuestMarksTest, DoorsAndGroupsWaitForTheirQuest) {
    Add(kSoldier, Team::TeamA, {20, 0, 0});
    // The gate has no quest component: the part of its name before the # is what ties it to the
    // quest.
    Object& gate = Place(
        "- name: 'FactoryQuest26#Gate'\n"
        "  DoorsLock: {RigidbodyArray: ['FactoryQuest26#Gate/Door']}\n"
        "  children: [{name: Door, position: [0, 2, 0], BoxCollider: {Size: [1, 2, 0.1]}, Body: }]\n");
    Body& door = *gate.GetTransform().Child(0)->GetObject().GetComponent<Body>();
    EXPECT_FALSE(gate.IsActive());
    EXPECT_TRUE(door.IsKinematic());
    // Waking the gate is enough to free its door as well; the lock does that within the next two
    // frames.
    QuestManager::ActiveQuestActiveGameObject(kQuest);
    Run(2);
    EXPECT_TRUE(gate.IsActive());
    EXPECT_FALSE(door.IsKinematic());
}

}  // namespace
