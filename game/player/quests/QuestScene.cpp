/*
 * Hands quests to the player and quest places to the rest of the game. A trigger adds its quest
 * through QuestManager, while points and groups enter what they hold with Match and SceneData on
 * their first frame and then switch themselves off. Doors rely on the order of calls: OnCreate
 * locks them and OnFirstFrame frees them.
 */
#include "game/player/quests/QuestScene.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Contact.h"
#include "engine/scene/World.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/places/SceneData.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/quests/Register.h"
#include "game/player/talk/TalkTriggers.h"
#include "game/tables/data/Lists.h"

namespace brakken {

void QuestTrigger::Describe(Fields& f) {
    f("QuestType", &QuestTrigger::m_eQuestType);
}

void QuestTrigger::OnTriggerEnter(const Contact& contact) {
    // The Role is looked for on the top object, as the contact may come from a part of it. Other
    // characters walk through without effect.
    const Role* role = contact.m_pOther->TopObject().GetComponent<Role>();
    if (role && Match::Instance()->m_pPlayer == role) QuestManager::Instance()->AddQuest(m_eQuestType);
}

void QuestCompletePoint::OnFirstFrame() {
    const auto quest = ParseEnumOrNone<EQuestType>(GetObject().Name());
    // Places of the same name share one list; a name that is no quest is left out.
    if (quest != EQuestType::None) Match::Instance()->m_pAllQuestCompletePosDict[quest].push_back(this);
    SetEnabled(false);
}

void QuestActiveGoTriggerPhysics::OnFirstFrame() {
    std::vector<Ref<Object>> units;
    for (Transform* child : GetTransform().Children()) {
        Object& object = child->GetObject();
        if (object.IsActive() && object.GetComponent<Unit>()) units.emplace_back(&object);
    }
    SceneData::Instance()->AddToTriggerPhysicsBlockList(units);
    SetEnabled(false);
}

void DoorsLock::Describe(Fields& f) {
    f("RigidbodyArray", &DoorsLock::m_pRigidbodyArray);
}

void DoorsLock::SetLocked(bool locked) {
    for (const Ref<Body>& door : m_pRigidbodyArray) door->SetKinematic(locked);
}

void DoorsLock::OnCreate() {
    // A kinematic body is not moved by forces, so nobody can push the door open.
    SetLocked(true);
    QuestActiveGo::OnCreate();
    // What a quest has opened stays open.
    if (Contains(PersistManager::Instance()->m_pCompleteQuestPersistList, m_eQuestType)) GetObject().SetActive(true);
}

// Nobody says any more that they are shut.
void DoorsLock::OnFirstFrame() {
    SetLocked(false);
    // Gathered first and removed afterwards, so no children vanish while they are searched.
    std::vector<TalkTrigger*> warnings;
    for (const Ref<Body>& door : m_pRigidbodyArray) door->GetObject().GetAllInChildren(warnings);
    for (TalkTrigger* warning : warnings) World::Remove(&warning->GetObject());
}

void RegisterQuestScene() {
    RegisterComponent<QuestTrigger>("QuestTrigger");
    RegisterComponent<QuestCompletePoint>("QuestCompletePoint");
    RegisterComponent<QuestActiveGoTriggerPhysics>("QuestActiveGoTriggerPhysics");
    RegisterComponent<DoorsLock>("DoorsLock");
}

}  // namespace brakken
