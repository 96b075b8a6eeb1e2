// What belongs to one life of a character, and to none after it. A unit that goes back to its pool has all of this put
// back to what stands here; whoever adds a member has nothing else to do.
#pragma once

#include "game/base/core/Clock.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/CharacterRecords.h"
#include "game/tables/data/TownTypes.h"

#include <functional>
#include <map>
#include <set>

namespace brakken {

class Character;
class IDrivable;
class Item;
class Role;
class Shield;
struct CharacterPersist;

// "no slot", "no unit id"
inline constexpr int kNoSlot = -9999;

struct CharacterLife {
    CharacterData m_pCurrentData;
    std::shared_ptr<CharacterPersist> m_pCharacterPersist;  // none for throw-away soldiers
    bool m_bRevive = false;
    bool m_bIsClone = false;
    bool m_bIsSummon = false;
    bool m_bCreateForPool = false;
    bool m_bIsInConsole = false;

    // Where he stands and how.
    Ref<Role> m_pOwner;          // who rides him
    Ref<IDrivable> m_pDrivable;  // what he drives, rides or sits on
    bool m_bOnSlope = false;
    float m_fGroundSlopeDot = 1;
    bool m_bIsGrounded = false;
    bool m_bOnReGrounded = false;  // a landing is due
    bool m_bRun = false;
    bool m_bIsJump = false;
    bool m_bIsClimb = false;
    bool m_bAim = false;
    bool m_bStrafe = false;
    bool m_bInJumpTrigger = false;  // stands where one has to jump
    bool m_bInWaitTrigger = false;
    Vec3 m_vMoveVelocity{0};
    Vec3 m_vToWardDir{0};
    Vec3 m_vClimbDestination{-999999};         // StaticInfo::InvalidPos: none yet
    float m_fMovementX = 0, m_fMovementZ = 0;  // as the animator has them
    float m_fMovementXVelocity = 0, m_fMovementZVelocity = 0;

    // What he has in hand and on.
    Ref<Item> m_pAcitveItem, m_pPreAcitveItem, m_pPreShield;
    Ref<Shield> m_pAcitveShield;
    Ref<Item> m_pHeadEquip, m_pArmEquip, m_pChestEquip, m_pFootEquip, m_pBagEquip;
    float m_fAdditionalSpeed = 0, m_fAdditionalReloadTime = 0, m_fAdditionalHealth = 0, m_fAdditionalStamina = 0,
          m_fAdditionalMana = 0, m_fAdditionalHeal = 0;
    float m_fHeadArmor = 1.5f, m_fLimbArmor = 0.7f, m_fBodyArmor = 1;  // share of a blow that hurts
    std::vector<LivingRef<PoolUnitBase>> m_pArrowList;                 // stuck in him

    // Skills, by family.
    std::map<MagicType, Magic*> m_pCurrentMagicDict;
    int m_iMagicEmptyIndex = 0;
    bool m_bHaveMagic = false;
    Magic* m_pCurrentMagic = nullptr;        // being cast
    const Magic* m_pInitialMagic = nullptr;  // its record

    // What works for a while.
    TemporaryClock m_pTemporaryStaminaClock{0, 0}, m_pTemporaryManaClock{0, 0}, m_pTemporaryArmorClock{0, 1},
        m_pTemporaryAttackClock{0, 1}, m_pTemporarySuckBloodClock{0, 0}, m_pTemporaryAnimationSpeedClock{0, 1},
        m_pTemporaryGunRecoilSpeedClock{0, 1};
    Clock m_pTemporarySpeedClock;
    float m_fTemporarySpeed = 0;
    Clock m_pInvincibleClock, m_pSilenceClock;
    std::set<BuffType> m_pPlayingBuffHashSet;
    bool m_bStaminaRecovered = true;
    int m_iHealOrInjuryCout = 0;  // ticks that are still to come
    float m_fHealOrInjury = 0;    // health of each
    Clock m_pHealOrInjuryClock, m_pSelfHealClock{2};
    StealthState m_eStealthState = StealthState::None;

    // What he is doing.
    bool m_bPressA = false, m_bPressB = false;
    bool m_bPressD = false, m_bPressE = false;  // up and down, in what flies
    EChargeState m_eChargeState = EChargeState::End;
    MagicType m_eSkillGroup = kNoMagic;  // step of the attack; its direction is added
    bool m_bStartFocusIK = false;
    Vec3 m_vLookAtPos{0};  // looks and aims there
    bool m_bLoseBalance = false;
    Clock m_pVisibleHoldClock{7}, m_pJumpClock{0.5f}, m_pExitDrivableClock{2}, m_pTouchDownKClock{0.5f},
        m_pLoseControlClock, m_pExhaustedClock{2}, m_pCrouchClock{0.5f}, m_pActiveCharacterControllerClock,
        m_pRagdollClock{3}, m_pEnableFullBodyIKClock{2}, m_pBeBlockClock, m_pAttackEndClock{0.9f}, m_pRunForbidClock{2},
        m_pClimbExitClock{2}, m_pClimbCheckClock{2}, m_pInUseSlotUClock{8}, m_pAgentLeadsClock{1.5f};

    // Thinking and orders.
    std::string m_pExternalBehavior;    // name of the tree that a clone goes back to
    bool m_bIsBehaviorRunning = false;  // thinks in every frame
    int m_iAITickOffset = 0, m_iAITick = 0;
    float m_fAILevel = 0;
    int m_iCommand = 0;  // bits of CommandKind
    int m_iPreAttackDirection = 0, m_iAIAttackDirection = 0;
    Vec3 m_vLastMoveVector{0}, m_vAIDestination{0}, m_vAIFocusPos{0};
    Ref<Unit> m_pAiDestUnit;
    std::function<void()> m_pCalculateMovePos, m_pCalculateFocusPos;  // of the tasks that run now
    bool m_bIsLock = false;
    LivingRef<Character> m_pLockCharacter, m_pCloneMother, m_pLeaderCharacter;
    LivingRef<Character> m_pMateHostility, m_pRivalHostility;  // who of each side hurt him last
    float m_fBeAttackedTime = -9999;
    bool m_bHyper = false;
    bool m_bHearKnockDoor = false;

    // How much of him is shown.
    bool m_bIsVisable = false;
    float m_fCameraSqrDistance = 3.4028235e38f;
    ETownStateInfo m_eStatetInfo = ETownStateInfo::None;  // stands over his head

    // What the animator has now.
    int m_iPressAAnimator = 1, m_iPressBAnimator = 1;
    float m_fAnimationSpeed = 1;
    int m_iEmotionIndexAnimator = 0, m_iHitForceAnimator = 0;
    int m_iMagicDirectionAnimator = -1, m_iAttackDirectionAnimator = -1;
    int m_iSetLayerWeightFullBodyAnimator = 0;
    bool m_bGroundedAnimator = true, m_bSetRideAnimator = false;

    // A push that is still to come: the blow shows first.
    RagdollForceKind m_eRagdollForceKind = RagdollForceKind::None;
    Clock m_pRagdollForceClock;
    Ref<Transform> m_pForceMuscleTarget;
    Vec3 m_vMuscleForce{0}, m_vMuscleForcePoint{0}, m_vWholeBodyForce{0};
};

}  // namespace brakken
