#include "game/world/rounds/PlayerCamera.h"

#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/TouchPad.h"
#include "game/base/core/FrameTime.h"
#include "game/base/look/land/Landscape.h"
#include "game/base/services/Settings.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/places/Seats.h"

#include <algorithm>

namespace brakken {

static float LimitPitch(float angle, float min, float max) {
    if (angle < -360) angle += 360;
    if (angle > 360) angle -= 360;
    return std::clamp(angle, min, max);
}

void PlayerCamera::LateUpdate() {
    m_vCanvasSizeDelta = Canvas::WholeSize();  // the window may change its form
    TouchPad* pad = TouchPad::Instance();
    const float horizontal = pad ? pad->HorizontalValue() : 0;
    const float vertical = pad ? pad->VerticalValue() : 0;
    const Role* player = Player();
    // Without him it stays where it is; his body may come back as someone else's.
    if (!m_pFollowTrans || !player || !player->m_bActiveGo || !player->IsLocalPlayer()) return;

    if (!m_pThirdPersonBody) {
        constexpr float kChest = 0.6f;  // below his eyes
        m_pFollowTrans->SetPosition(player->OffsetHeadPos());
        if (Time::Scale() > 0) m_pMainCamera->m_vSubject = m_pFollowTrans->Position() - Vec3(0, kChest, 0);
        if (m_pFramingBody) {
            m_pNormalCMV->GetTransform().SetEuler({70, 0, 0});
        } else if (m_pOrbitBody) {
            m_pOrbitBody->m_fHorizontalAxis += horizontal * GameSettings::m_fSensitivity;
            m_fX = m_pOrbitBody->m_fHorizontalAxis;  // the stick points where the picture does
            float& height = m_pOrbitBody->m_vFollowOffset.y;
            height = std::clamp(height - vertical * GameSettings::m_fSensitivity, 2.0f, 8.0f);
        }
        return;
    }

    LookAround(*player, horizontal, vertical);
    Follow(*player);
    if (Time::Scale() > 0) m_pMainCamera->m_vSubject = m_pFollowTrans->Position();  // else others show something
}

void PlayerCamera::LookAround(const Role& player, float horizontal, float vertical) {
    float zoom = GameSettings::m_fSensitivity;
    if (player.m_bAim) {  // through a narrow lens it turns slowly
        zoom *= (player.m_pAcitveItem ? m_pAimCMV->m_fFieldOfView / 50 : 1) * 0.5f;
    }
    m_fX += zoom * horizontal;
    m_fY = LimitPitch(m_fY - zoom * vertical, m_fYMinLimit, m_fYMaxLimit);
}

void PlayerCamera::Follow(const Role& player) {
    constexpr float kFromSaddle = 1.6f, kPullBackSpeed = 2;  // the mount is to be seen too
    constexpr float kAboveHip = 0.6f;
    float roll = 0, kick = 0;
    if (!m_pShakeClock.IsOver()) {
        const float progress = m_pShakeClock.Progress();
        roll = m_fShakeRotForce * (progress < 0.5f ? Clamp01(2 * progress) : 1 - Clamp01(2 * (progress - 0.5f)));
        kick = progress < 0.5f ? 0 : m_fShakeZForce;
    }

    const auto* mount = dynamic_cast<const AnimalDrivable*>(player.m_pDrivable.Get());
    const Transform* body = m_pFollowTrans->Parent();  // large and small ones share a figure
    float height = player.m_fFocusOffset / (body ? body->Scale().y : 1);
    if (mount) {
        height += mount->RiderHeight();
    } else if (const auto* seat = dynamic_cast<const Chair*>(player.m_pDrivable.Get())) {
        if (seat->IsLie()) height *= 0.2f;  // who sits looks over the mugs on his table
    } else if (player.m_bIsCrouch) {
        height *= 0.65f;
    }
    if (player.IsDie()) m_pFollowTrans->SetParent(nullptr);  // it stays there when his body is cleared away
    m_pFollowTrans->SetLocalPosition({0, height, kick});
    if ((player.m_bLoseBalance || player.IsDie()) && player.m_pHip) {  // he lies elsewhere than he stood
        m_pFollowTrans->SetPosition(player.m_pHip->Position() + Vec3(0, kAboveHip, 0));
    }
    m_pFollowTrans->SetRotation(FromEuler({m_fY, m_fX, roll}));
    m_pThirdPersonBody->m_fPullBack =
        MoveTowards(m_pThirdPersonBody->m_fPullBack, mount ? kFromSaddle : 0, kPullBackSpeed * FrameTime::m_fDeltaTime);
    m_pThirdPersonBody->m_pHeightAt = [](float x, float z) {
        const Land* land = Landscape::Current();
        return land ? land->HeightAt(x, z) : -1000;
    };
    m_pThirdPersonBody->m_fLowest = Landscape::WaterLevel() + 0.25f;
}

}  // namespace brakken
