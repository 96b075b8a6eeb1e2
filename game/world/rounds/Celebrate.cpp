/*
 * Starts loading the lobby at once but holds it back until the clock fires, while the first Role
 * found plays its emotion.
 */
#include "game/world/rounds/Celebrate.h"

#include "engine/animation/Animator.h"
#include "engine/animation/NameHash.h"
#include "engine/scene/World.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void Celebrate::OnCreate() {
    // A reference: the fallback to Horse is written into the profile itself.
    ECharacterType& victor = PlayerProfile::Instance().m_eSelectedCharacterType;
    if (victor == ECharacterType::None) victor = ECharacterType::Horse;
}

void Celebrate::OnFirstFrame() {
    m_pLobbyLoad = World::LoadInBackground(StaticInfo::LobbySceneAddress);
    // Without this the lobby could take over as soon as it is loaded and cut the scene short.
    m_pLobbyLoad->m_bAllowActivation = false;
    m_pLobbyClock.Restart();
    const std::vector<Role*> roles = World::FindAll<Role>();
    if (roles.empty()) return;
    if (Animator* animator = roles.front()->GetObject().GetInChildren<Animator>()) {
        animator->SetTrigger(NameHash("MoveToEmotion"));
    }
}

void Celebrate::Update() {
    if (m_pLobbyClock.CheckFire()) m_pLobbyLoad->m_bAllowActivation = true;
}

}  // namespace brakken
