/*
 * Brings characters into play and out of it, and ties camera and sky to the player's role.
 * OnCreate clears what the last match left in static state. CreateCharacter takes a body from its
 * pool and initialises it; LeavePlay strikes it from the lists. RemoveSelectedRole remembers the
 * fallen player with his place and item slot, SetSelectedRole forgets him again, and HasPlayer
 * accepts either one.
 */
#include "game/bodies/match/Match.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Pose.h"
#include "engine/render/Sky.h"
#include "engine/sound/AudioSource.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/core/WhichScene.h"
#include "game/base/services/ServiceSettings.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/CharacterGenerator.h"
#include "game/bodies/match/Player.h"
#include "game/tables/data/UnitIds.h"

namespace brakken {

void Match::Describe(Fields& f) {
    f("HyperTime", &Match::m_fHyperTime);
}

void Match::OnCreate() {
    SingletonComponent::OnCreate();
    // A second match that is not the instance must not reset counters the first is using.
    if (!IsInstance()) return;
    FrameTime::ResetFrameCounters();
    ResetFrameSlots();
    CharacterGenerator::m_pSingletonCharacterHashSet.clear();
    AnyGenerator::m_pSingletonAnyHashSet.clear();
    m_Clocks.Begin();
}

namespace {

// On the map of the war nobody is struck: who is out of sight keeps the pose he had.
class RestsUnseen : public PoseSolver {
public:
    static void Describe(Fields&) {}
    void OnCreate() override { m_pCharacter = GetObject().GetInParents<Character>(); }
    void Solve(Animator&, Pose&) override {}
    // Solve changes nothing; this answer is what the component is for. Without a character above
    // it, the pose is not held.
    bool HoldsPose() const override { return IsOnLargeMap() && m_pCharacter && !m_pCharacter->m_bIsVisable; }

private:
    Ref<Character> m_pCharacter;
};

}  // namespace

Character* Match::CreateCharacter(const Spawn& spawn) {
    Character* character = Pools::TakeHidden<Character>(spawn.m_eType, 0);
    if (IsOnLargeMap() && character->m_pAnimator) {
        Object& model = character->m_pAnimator->GetObject();
        // A body from the pool may have it from an earlier life, so it is added only once.
        if (!model.GetComponent<RestsUnseen>()) model.AddComponent<RestsUnseen>();
    }
    character->Init(spawn);
    return character;
}

void Match::LeavePlay(Character& character) {
    // Looked up by his present team, so call this before the team changes. Orders are searched in
    // all teams.
    std::erase(m_pAllCharacterDict[character.m_eTeam], &character);
    InvisibleRemoveFromOtherTeam(character);
    for (auto& orders : m_pCommandTakerDict) {
        for (auto& [kind, takers] : orders) std::erase(takers, &character);
    }
}

void Match::SetSelectedRole(Role& role) {
    m_pPlayer = &role;
    m_ePlayerTeam = role.m_eTeam;
    m_pFallenPlayer.Clear();
    News::PlayerIs(&role);

    CameraManager* rig = CameraManager::Instance();
    // Without a camera rig the player is still set, but camera and sky are left alone.
    if (!rig) return;
    const auto* mount = dynamic_cast<AnimalDrivable*>(role.m_pDrivable.Get());
    Transform* follow = rig->m_pFollowTrans.Get();
    // A rider is followed by way of his mount's model, anybody else by his own transform.
    follow->SetParent(mount ? mount->m_pModel.Get() : role.m_pTransform.Get());
    for (const auto& camera : {rig->m_pNormalCMV, rig->m_pAimCMV, rig->m_pVehicleCMV}) {
        camera->m_pFollow = follow;
        camera->m_pLookAt = follow;
    }
    if (auto* body = rig->m_pNormalCMV->GetObject().GetComponent<ThirdPersonBody>()) {
        body->m_fCameraDistance = role.m_fNormalCameraDistance > 0 ? role.m_fNormalCameraDistance : 2;
    }
    if (Sky* sky = Sky::Current()) {
        sky->m_pPlayer = &follow->GetObject();
        sky->m_pCamera = rig->m_pMainCamera;
    }
}

Role* Player() {
    return Match::Instance() ? Match::Instance()->m_pPlayer.Get() : nullptr;
}

bool Match::HasPlayer() const {
    return m_pPlayer || m_pFallenPlayer;
}

void Match::RemoveSelectedRole() {
    News::PlayerIs(nullptr);
    // If the body is already gone, what was remembered before stays as it is. A slot of -1 means
    // he held nothing from a slot.
    if (Role* player = m_pPlayer.Get()) {
        m_pFallenPlayer = player;
        m_vFallenPos = player->LocalPosCache();
        m_qFallenRot = player->LocalQuaternionCache();
        const Item* item = player->m_pAcitveItem.Get();
        m_iFallenSlot = item && item->m_pStackItem ? item->m_pStackItem->m_iIndex : -1;
    }
}

// Needs both a camera rig and a player. The height is local to the parent chosen in
// SetSelectedRole.
void Match::FollowTransOffset() {
    CameraManager::Instance()->m_pFollowTrans->SetLocalPosition({0, m_pPlayer->HeadHeight(), 0});
}

Routine Match::Mute(float seconds) {
    const std::vector<AudioListener*> listeners = World::FindAll<AudioListener>();
    if (listeners.empty()) co_return;
    // Held as a Ref because the listener may vanish during the wait; it is tested again before
    // being switched on.
    const Ref<AudioListener> listener = listeners.front();
    listener->SetEnabled(false);
    co_await Seconds(seconds);
    if (listener) listener->SetEnabled(true);
}

int Match::AddAITickOffset(int period) {
    // Each period has its own counter: with 5, callers get 0, 1, 2, 3, 4 and then 0 again. A
    // period outside the table fails in at().
    return FrameTime::m_pAITickOffsetCounterDict.at(static_cast<size_t>(period))++ % period;
}

int Match::MaxIntellectInTeam() const {
    return MaxFortuneInTeam();
}

int Match::MaxFortuneInTeam() const {
    // Only the player's own value counts, so he must be present.
    return m_pPlayer->m_pCurrentData.m_iFortune;
}

int Match::MaxGlamourInTeam() const {
    return m_pPlayer->m_pCurrentData.m_iGlamour;
}

}  // namespace brakken
