#include "game/world/rounds/PlayerCamera.h"

#include "engine/physics/Physics.h"
#include "engine/scene/Time.h"
#include "engine/ui/TouchPad.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Sight.h"
#include "game/base/services/Settings.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/combat/MeleeWeapon.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/kinds/places/Seats.h"
#include "game/tables/data/Sides.h"
#include "game/tables/data/StaticInfo.h"
#include "game/world/rounds/Round.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace brakken {

namespace {

constexpr float kVictorPitch = 4;
constexpr Vec3 kVictorShoulder{0.3f, 0.1f, 0.9f};  // closer than usual

float LimitPitch(float angle, float min, float max) {
    if (angle < -360) angle += 360;
    if (angle > 360) angle -= 360;
    return std::clamp(angle, min, max);
}

}  // namespace

void PlayerCamera::LateUpdate() {
    TouchPad* pad = TouchPad::Instance();
    const float horizontal = pad ? pad->HorizontalValue() : 0;
    const float vertical = pad ? pad->VerticalValue() : 0;
    const Match* match = Match::Instance();
    const Role* player = Player();
    if (m_pMainCamera) m_pMainCamera->m_vOpponent.reset();
    const bool hasLeft = !player || (player->IsDie() && (m_fFall >= 1 || m_pVictor));
    if (!m_pFollowTrans || (hasLeft && ShowVictor())) return;
    if (!player) {  // his body lies in its pool, and may come back as a stranger's
        if (m_pThirdPersonBody && match && match->HasPlayer()) FollowFallen(nullptr);
        return;
    }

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
    const bool isHe = player->m_bActiveGo && player->IsLocalPlayer();  // his body may already be someone else's
    if (isHe && !player->IsDie()) {
        FollowLiving(*player);
    } else {
        FollowFallen(isHe ? player->m_pHip.Get() : nullptr);
    }
    if (Time::Scale() == 0) return;  // others show something
    m_pMainCamera->m_vSubject = m_pFollowTrans->Position();
    if (isHe && !player->IsDie()) m_pMainCamera->m_vOpponent = m_Duel.Foe();
}

void PlayerCamera::LookAround(const Role& player, float horizontal, float vertical) {
    float zoom = GameSettings::m_fSensitivity;
    if (player.m_bAim) {  // through a narrow lens it turns slowly
        zoom *= (player.m_pAcitveItem ? m_pAimCMV->m_fFieldOfView / 50 : 1) * 0.5f;
    }
    m_fX += zoom * horizontal + m_Aim.Follow(player);
    m_fX = m_Duel.Turn(player, m_fX, horizontal != 0);
    m_fX = m_Saddle.Turn(player, m_fX, horizontal != 0 || vertical != 0);
    m_fY = m_Saddle.Tilt(LimitPitch(m_fY - zoom * vertical, m_fYMinLimit, m_fYMaxLimit));
}

// From behind its hull when he gets in, out over the land, and round with it: up on the stick stays ahead in the
// picture.
void PlayerCamera::TurnWithVehicle(const Role& player) {
    constexpr float kOverLand = 12;
    const auto* vehicle = dynamic_cast<const Vehicle*>(player.m_pDrivable.Get());
    if (!vehicle) return m_fVehicleYaw.reset();
    if (!m_fVehicleYaw) m_fY = std::min(m_fY, kOverLand);  // he looked down at it before
    const Vec3 ahead = vehicle->GetTransform().Forward();
    const float yaw = std::atan2(ahead.x, ahead.z) * kRadToDeg;
    m_fX += std::remainder(yaw - m_fVehicleYaw.value_or(m_fX), 360.0f);
    m_fVehicleYaw = yaw;
}

void PlayerCamera::FollowLiving(const Role& player) {
    constexpr float kFromSaddle = 1.6f, kPullBackSpeed = 2;  // the mount is to be seen too
    constexpr float kAboveHip = 0.6f, kSecondsUp = 0.6f;
    TurnWithVehicle(player);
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
    m_pFollowTrans->SetLocalPosition({0, height, kick});
    if (player.m_bLoseBalance && player.m_pHip) {  // thrown down, he lies elsewhere than he stood
        m_pFollowTrans->SetPosition(player.m_pHip->Position() + Vec3(0, kAboveHip, 0));
    }
    m_fFall = MoveTowards(m_fFall, 0, FrameTime::m_fDeltaTime / kSecondsUp);
    m_pFollowTrans->SetRotation(FromEuler({Pitch(), m_fX, roll}));
    m_pThirdPersonBody->m_vShoulder = {0.95f, 1.2f, 0};
    // With a blade in his hand, or foes at his throat, he stands above the bars of the HUD; else the view is his aim.
    constexpr float kLift = 0.85f, kSecondsToLift = 1.2f, kSqrThroat = 3.5f * 3.5f;
    const Character* foe = Match::Instance()->GetNearestCharacter(player, false);
    const bool isBeset = foe && !foe->IsDie() && SqrLength(foe->LocalPosCache() - player.LocalPosCache()) < kSqrThroat;
    const bool strikes = !player.m_pDrivable && dynamic_cast<const MeleeWeapon*>(player.m_pAcitveItem.Get());
    const bool isLifted = GameManager::Instance->m_bCombat && !player.m_bAim && (strikes || isBeset);
    m_fLifted = MoveTowards(m_fLifted, isLifted ? 1 : 0, FrameTime::m_fDeltaTime / kSecondsToLift);
    m_pThirdPersonBody->m_vLookAt = {0.2f, 0.05f - kLift * glm::smoothstep(0.0f, 1.0f, m_fLifted), 6};
    m_Duel.Frame(*m_pThirdPersonBody, m_pFollowTrans->Rotation());
    m_Saddle.Frame(*m_pThirdPersonBody);
    m_pThirdPersonBody->m_fPullBack =
        MoveTowards(m_pThirdPersonBody->m_fPullBack, mount ? kFromSaddle : 0, kPullBackSpeed * FrameTime::m_fDeltaTime);
    const Match& match = *Match::Instance();
    const bool hasWon = match.m_eMatchState == EMatchState::RoundEnd && match.m_eWinner == player.m_eTeam;
    FaceVictor(hasWon ? &player : nullptr, roll);
    m_vStandingPos = m_vFallenPos = m_pFollowTrans->Position();
}

// Comes round to who has won, and leaves the right of the picture to what has been gained. None: back again.
void PlayerCamera::FaceVictor(const Character* victor, float roll) {
    constexpr float kSeconds = 1.2f;
    if (victor && m_fVictory == 0) {
        m_fVictorySide = ClearestSide(*victor);
        if (m_pAimCMV && m_pAimCMV->GetObject().IsActiveSelf()) {  // too near for that
            m_pAimCMV->GetObject().SetActive(false);
            m_pNormalCMV->GetObject().SetActive(true);
        }
    }
    m_fVictory = MoveTowards(m_fVictory, victor ? 1 : 0, FrameTime::m_fDeltaTime / kSeconds);
    if (m_fVictory == 0) return;
    const float share = glm::smoothstep(0.0f, 1.0f, m_fVictory);
    ThirdPersonBody& body = *m_pThirdPersonBody;
    m_pFollowTrans->SetRotation(
        FromEuler({glm::mix(Pitch(), kVictorPitch, share), m_fX + m_fVictorySide * share, roll}));
    body.m_vShoulder = glm::mix(body.m_vShoulder, kVictorShoulder, share);
    const bool hasLoot = GameManager::Instance->m_eMatchConditionFinish != EMatchConditionFinish::KillAll;
    const float aside = hasLoot ? 2.1f + 0.5f * body.m_fPullBack : 1.5f;
    body.m_vLookAt = glm::mix(body.m_vLookAt, Vec3(aside, 0.05f, 0.6f), share);
}

// From where he is seen in front, with as little as possible before him, and not against a wall. In a corner any side
// will do from which he is seen at all.
float PlayerCamera::ClearestSide(const Character& victor) const {
    constexpr std::pair<float, int> kSides[] = {{160, 0}, {-160, 0}, {130, 0}, {-130, 0}, {180, 0},
                                                {95, 3},  {-95, 3},  {60, 4},  {-60, 4},  {0, 5}};
    constexpr float kAway = 4.5f, kWide = 1, kCrown = 1.8f;
    constexpr float kOpen = 14;  // metres behind him
    constexpr float kNear = 1.6f, kFar = 3;
    const Vec3 place = victor.LocalPosCache(), crowns = place + Vec3(0, 2, 0);
    const float away = m_pThirdPersonBody->m_fCameraDistance + m_pThirdPersonBody->m_fPullBack;
    const auto room = [&](float side) {  // until a wall would push the camera into his face
        const Vec3 behind = FromEuler({kVictorPitch, m_fX + side, 0}) * (kVictorShoulder - Vec3(0, 0, away));
        return m_pThirdPersonBody->FreeShare(m_pFollowTrans->Position(), behind) * glm::length(behind);
    };
    float clearest = kSides[0].first;
    int least = std::numeric_limits<int>::max();
    for (const auto& [side, cost] : kSides) {
        const Vec3 toCamera = AngleAxis(m_fX + side, StaticInfo::m_vUp) * Vec3(0, 0, -1);
        int count = cost;
        count += Physics::SphereSweep(crowns, kCrown, toCamera, kAway, StaticInfo::ObstacleLayerMask) ? 3 : 0;
        const float free = room(side);
        count += free < kNear ? 12 : free < kFar ? 6 : 0;
        count += Physics::Linecast(crowns, crowns - toCamera * kOpen, StaticInfo::ObstacleLayerMask) ? 1 : 0;
        for (const Character* other : Match::Instance()->m_pAllCharacterDict[victor.m_eTeam]) {
            const Vec3 way = other->LocalPosCache() - place;
            const float along = glm::dot(way, toCamera);
            count += other != &victor && along > 0 && along < kAway && glm::length(way - toCamera * along) < kWide;
        }
        if (count < least) clearest = side;
        least = std::min(least, count);
    }
    return clearest;
}

// The player has fallen: of those who have won the nearest takes the picture, friend or foe.
bool PlayerCamera::ShowVictor() {
    Match* match = Match::Instance();
    if (!match || match->m_eMatchState != EMatchState::RoundEnd || !m_pThirdPersonBody) return false;
    if (!m_pVictor) {
        const Team foes = OtherSide(match->m_ePlayerTeam);
        float nearest = std::numeric_limits<float>::max();
        for (Character* fighter :
             match->m_pAllCharacterDict[match->m_eWinner == Team::None ? foes : match->m_eWinner]) {
            const float distance = glm::distance(fighter->LocalPosCache(), m_vFallenPos);
            if (fighter->IsDie() || fighter->m_bAnimal || distance >= nearest) continue;
            nearest = distance;
            m_pVictor = fighter;
        }
        if (!m_pVictor) return false;
        const Vec3 ahead = m_pVictor->ForwardCache();
        m_fX = std::atan2(ahead.x, ahead.z) * kRadToDeg;
        m_fFall = m_fVictory = 0;
    }
    m_pFollowTrans->SetPosition(EyeOf(*m_pVictor));
    m_pThirdPersonBody->m_fPullBack = 0;  // from where it looked on
    FaceVictor(m_pVictor.Get(), 0);
    m_pMainCamera->m_vSubject = m_pFollowTrans->Position();
    return true;
}

// As the player turned it, or down to where he fell.
float PlayerCamera::Pitch() const {
    constexpr float kDown = 38;
    return glm::mix(m_fY, std::max(m_fY, kDown), glm::smoothstep(0.0f, 1.0f, m_fFall));
}

// Sinks with him and looks down at where he lies, also when his body is cleared away.
void PlayerCamera::FollowFallen(const Transform* hip) {
    constexpr float kSeconds = 1.5f, kAbove = 0.35f;
    if (hip) m_vFallenPos = hip->Position() + Vec3(0, kAbove, 0);
    m_fFall = MoveTowards(m_fFall, 1, FrameTime::m_fDeltaTime / kSeconds);
    m_pFollowTrans->SetPosition(Lerp(m_vStandingPos, m_vFallenPos, glm::smoothstep(0.0f, 1.0f, m_fFall)));
    m_pFollowTrans->SetRotation(FromEuler({Pitch(), m_fX, 0}));
    // He lies in the lower half of the picture, below the sign that tells how long.
    ThirdPersonBody& body = *m_pThirdPersonBody;
    body.m_vShoulder = glm::mix(body.m_vShoulder, Vec3(0, 1.6f, 0), m_fFall);
    body.m_vLookAt = glm::mix(body.m_vLookAt, Vec3(0, 0.5f, 1.5f), m_fFall);
    LookOn();
}

// A moment later it goes to where his men fight on, and slowly round them.
void PlayerCamera::LookOn() {
    constexpr float kSeconds = 2.5f, kTurn = 5, kPitch = 24, kGlide = 1.5f, kBack = 5;  // degrees a second; metres
    const Round& match = *Round::Instance();
    const bool looksOn = m_fFall >= 1 && match.GoesOnWithoutPlayer();
    m_fLooksOn = looksOn ? MoveTowards(m_fLooksOn, 1, FrameTime::m_fDeltaTime / kSeconds) : 0;
    if (!looksOn) {
        m_vFighterPos = m_vFallenPos;
        return;
    }
    if (!m_pFighter || m_pFighter->IsDie() || m_pFighter->m_eTeam != match.m_ePlayerTeam) {
        m_pFighter = FindFighter();
    }
    if (m_pFighter) {
        const float share = Clamp01(kGlide * FrameTime::m_fDeltaTime);
        m_vFighterPos = Lerp(m_vFighterPos, m_pFighter->OffsetHeadPos(), share);
    }
    const float share = glm::smoothstep(0.0f, 1.0f, m_fLooksOn);
    m_fX += kTurn * share * FrameTime::m_fDeltaTime;
    m_pFollowTrans->SetPosition(Lerp(m_vFallenPos, m_vFighterPos, share));
    m_pFollowTrans->SetRotation(FromEuler({glm::mix(Pitch(), kPitch, share), m_fX, 0}));
    m_pThirdPersonBody->m_fPullBack = kBack * share;
}

// Whoever of his men is nearest to a foe, and not far from where the view is.
Character* PlayerCamera::FindFighter() const {
    const Match& match = *Match::Instance();
    const Team foes = OtherSide(match.m_ePlayerTeam);
    Character* found = nullptr;
    float least = std::numeric_limits<float>::max();
    for (Character* mate : match.m_pAllCharacterDict[match.m_ePlayerTeam]) {
        const Character* foe = Match::GetNearestUnit(*mate, match.m_pAllCharacterDict[foes]);
        if (mate->IsDie() || !foe) continue;
        const float away = glm::distance(mate->LocalPosCache(), foe->LocalPosCache()) +
                           0.3f * glm::distance(mate->LocalPosCache(), m_vFighterPos);
        if (away >= least) continue;
        least = away;
        found = mate;
    }
    return found;
}

}  // namespace brakken
