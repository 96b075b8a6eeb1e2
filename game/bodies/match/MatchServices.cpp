// What others ask the match for: mostly about the player.
#include "engine/render/Sky.h"
#include "engine/sound/AudioSource.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/places/Points.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

// Takes out pointers only; the character itself lives on. His list is found by his present team,
// so this must come before any change of m_eTeam.
void Match::LeavePlay(Character& character) {
    std::erase(m_pAllCharacterDict[character.m_eTeam], &character);
    InvisibleRemoveFromOtherTeam(character);
    // The orders of all teams are searched, and kinds left without takers stay as empty lists.
    for (auto& orders : m_pCommandTakerDict) {
        for (auto& [kind, takers] : orders) std::erase(takers, &character);
    }
}

// Sets the player and his team, and tells the news, before the camera is touched, so a match
// without a camera still gets its player.
void Match::SetSelectedRole(Role& role) {
    m_pPlayer = &role;
    m_ePlayerTeam = role.m_eTeam;
    // If the same role comes back, his mark stays; only another one's is wiped. The renderer may
    // be gone already, hence the last test.
    if (m_pFallenPlayer && m_pFallenPlayer.Get() != &role && m_pFallenPlayer->m_pSkinnedMeshRenderer) {
        m_pFallenPlayer->m_pSkinnedMeshRenderer->m_Mark = {};  // the ring is round the living one
    }
    m_pFallenPlayer.Clear();
    News::PlayerIs(&role);

    CameraManager* rig = CameraManager::Instance();
    if (!rig) return;
    // Only a ridden animal lends its model to follow. With any other drivable the cast gives null
    // and the camera stays with the role.
    const auto* mount = dynamic_cast<AnimalDrivable*>(role.m_pDrivable.Get());
    Transform* follow = rig->m_pFollowTrans.Get();
    follow->SetParent(mount ? mount->m_pModel.Get() : role.m_pTransform.Get());
    // The cameras share one follow transform, so changing its parent moves them all to the new
    // player.
    for (const auto& camera : {rig->m_pNormalCMV, rig->m_pAimCMV, rig->m_pVehicleCMV}) {
        camera->m_pFollow = follow;
        camera->m_pLookAt = follow;
    }
    if (auto* body = rig->m_pNormalCMV->GetObject().GetComponent<ThirdPersonBody>()) {
        // A distance of 0 or less counts as not set.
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

// Adds those in play, in reserve and on their way: 5, 10 and 2 make 17. Any team but TeamA takes
// its reserves from m_SideB.
int Match::CountFighters(Team team) const {
    const Side& side = team == Team::TeamA ? m_SideA : m_SideB;
    return static_cast<int>(m_pAllCharacterDict[team].size() + side.m_pReserveList.size() + side.m_pArriving.size());
}

bool Match::IsInside(Team team) const {
    return (team == Team::TeamA ? m_SideA : m_SideB).m_ePoints == Team::TeamB;
}

bool Match::GoesOnWithoutPlayer() const {
    const GameManager& game = *GameManager::Instance;
    const bool isCustom = game.m_eMatchConditionFinish == EMatchConditionFinish::KillAll;  // there he is back soon
    if (m_eMatchState != EMatchState::Start || !game.m_bCombat || isCustom) return false;
    // The player must have fallen: either his body is still there and dead, or only the fallen one
    // is remembered. With neither there was no player to go on without.
    if (m_pPlayer ? !m_pPlayer->IsDie() : !m_pFallenPlayer) return false;
    return std::ranges::any_of(m_pAllCharacterDict[m_ePlayerTeam],
                               [](const Character* mate) { return !mate->IsDie(); });
}

bool Match::HasPlayer() const {
    return m_pPlayer || m_pFallenPlayer;
}

// Place and rotation are stored apart from the body, since ReviveAll needs them when it may be
// gone. m_pPlayer is not cleared here.
void Match::RemoveSelectedRole() {
    News::PlayerIs(nullptr);
    if (Role* player = m_pPlayer.Get()) {
        m_pFallenPlayer = player;
        m_vFallenPos = player->LocalPosCache();
        m_qFallenRot = player->LocalQuaternionCache();
    }
}

void Match::FollowTransOffset() {
    // The height is local to the parent that SetSelectedRole chose. An offset of 1.6 becomes 1.04
    // when he crouches. Needs both a player and a camera.
    const float height = m_pPlayer->m_fFocusOffset * (m_pPlayer->m_bIsCrouch ? 0.65f : 1.0f);
    CameraManager::Instance()->m_pFollowTrans->SetLocalPosition({0, height, 0});
}

Routine Match::Mute(float seconds) {
    const std::vector<AudioListener*> listeners = World::FindAll<AudioListener>();
    if (listeners.empty()) co_return;
    // Held as a Ref because the listener may vanish during the wait; it is tested again before it
    // is switched back on.
    const Ref<AudioListener> listener = listeners.front();
    listener->SetEnabled(false);
    co_await Seconds(seconds);
    if (listener) listener->SetEnabled(true);
}

int Match::AddAITickOffset(int period) {
    // Hands out 0, 1, 2, 0 and so on for a period of 3, so that successive askers take different
    // frames. The period must be above 0 and within the table, or at() throws.
    return FrameTime::m_pAITickOffsetCounterDict.at(static_cast<size_t>(period))++ % period;
}

void Match::ReviveAll() {
    if (m_pFallenPlayer) {
        const auto record = PersistManager::Instance()->FindPlayerPersist();
        // Taken before CreateSaved, while m_pPlayer still means the old body, which is collected
        // last.
        Role* fallen = m_pPlayer.Get();
        Character* player = CreateSaved(record, Team::TeamA, m_vFallenPos, m_qFallenRot);
        // Overrides whatever health the record held; the news follows once the value is set.
        player->m_pCurrentData.m_fHealth = player->MaxHealth();
        News::PlayerChanged(PlayerNews::Health);
        // He stands up amid those who killed him.
        constexpr float kToGetAway = 6;
        player->m_pInvincibleClock.Restart(kToGetAway);
        if (fallen) fallen->Collect();
    }
    News::PlayerChanged();
}

void Match::Revive(int id, ECharacterType type, Team team, const Quat& rotation) {
    // Beside a mate; the points are far behind by now.
    NextPoint(m_SideA);
    Vec3 position = NextPoint(m_SideA).LocalPosCache();
    const auto& mates = m_pAllCharacterDict[Team::TeamA];
    // The point counts only while TeamA has nobody in play.
    if (!mates.empty()) position = mates.front()->LocalPosCache();
    CreateCharacter({.m_iId = id,
                     .m_eType = type,
                     .m_eTeam = team,
                     .m_vPosition = position,
                     .m_qRotation = rotation,
                     .m_bRevive = true});
}

int Match::MaxIntellectInTeam() const {
    return MaxFortuneInTeam();
}

int Match::MaxFortuneInTeam() const {
    return m_pPlayer->m_pCurrentData.m_iFortune;
}

int Match::MaxGlamourInTeam() const {
    // Reads the player alone, so there must be one.
    return m_pPlayer->m_pCurrentData.m_iGlamour;
}

}  // namespace brakken
