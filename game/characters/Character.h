// Everybody who walks and fights: people, heroes, beasts. Health, body, animation and place; what he does is Role's.
//
// The unit's object stays put. Its child, the model, moves: it carries the animator, the agent, the body and the
// capsule, and m_pTransform is the model's (or, while he drives something, that of what he drives).
#pragma once

#include "game/characters/Actions.h"
#include "game/core/ActionClock.h"
#include "game/core/Clock.h"
#include "game/core/GroundRays.h"
#include "game/core/Unit.h"
#include "game/core/Usable.h"
#include "game/data/CharacterRecords.h"
#include "game/data/SaveRecords.h"

#include <array>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace brakken {

struct AudioClip;
using AudioClips = std::vector<std::shared_ptr<const AudioClip>>;

class AimSolver;
class Animator;
class AudioSource;
class BehaviorTree;
class Body;
class BodySolver;
class CapsuleCollider;
class Collider;
class EventReceiver;
class FootGrounder;
class IDrivable;
class InfoUICharacter;
class Item;
class ModelRenderer;
class NavAgent;
class Ragdoll;
class Rectangle;
class Role;
class Shield;
class SpringBone;
class Town;

// Layers of a character's animator.
inline constexpr int kBaseLayer = 0, kShieldLayer = 1, kUpperBodyLayer = 2, kFullBodyLayer = 3;

// "no slot", "no unit id"
inline constexpr int kNoSlot = -9999;

class Character : public PoolUnitBase, public Usable {
public:
    static void Describe(Fields& f);

    // Life. A character is made once and then lives again and again: OnPop, Init, death, a while as a body, OnPush.
    void OnCreate() override;
    void OnFirstFrame() override;
    void Update() override;
    void OnDestroy() override;
    void OnPop() override;
    void OnPush() override;
    virtual void Init(int id, ECharacterType type, Team team, const Vec3& position, const Quat& rotation, bool revive,
                      const StackList* backpack, const std::shared_ptr<CharacterPersist>& persist, bool isClone = false,
                      bool isSummon = false, bool isInConsole = false);
    void SetToInactive() override;          // leaves play: the first dead frame
    virtual void InactiveImmediateThing();  // what ends with a life, done once
    virtual void ResetScript(
        bool enable);  // the switches of solvers, agent, animator and body, as at the start of a life
    virtual void OnlyLocalPlayerExecute() {}  // in each living frame one of these two,
    virtual void OnlyLocalAIExecute() {}
    virtual void AllExecute() {}  // then this

    static bool IsLargeMap() { return GameManager::Instance && GameManager::Instance->m_iSceneNumberName == 3; }

    // Who it is.
    bool IsDie() const override { return m_pCurrentData.m_fHealth <= 0; }
    bool IsLocalPlayer() const;
    bool IsMateAI() const { return PreIsMateAI(m_iId); }
    bool IsMateAIOrIsLocalPlayer() const { return m_iId <= 0; }
    static bool PreIsMateAI(int id) { return id < 0; }
    void SetFullBodyLayer(Team team);  // on which layers his head, trunk and limbs are hit
    void DestroyFullBodyCollider();
    bool IsCommand(CommandKind command) const { return (m_iCommand & static_cast<int>(command)) != 0; }
    void SetCommand(CommandKind command, bool on);
    void SetLockCharacter(Character* target);  // none unlocks
    virtual void SetLeader() {}
    virtual void ReassignLeader() {}
    virtual void SetMight(const CharacterPersist*) {}

    // Who holds a medicine heals him.
    std::optional<UseOffer> OfferUse(const Role& user) override;
    void Use(Role& user) override;

    // Whether he may act.
    bool LoseControl() const { return !m_pLoseControlClock.IsOver() || m_bLoseBalance; }
    bool LoseInput() const;
    bool LoseInteractive() const;
    virtual void StopForAttack() {}
    virtual void StopForInteractive() {}

    // What he drives or rides.
    Character* GetDrivableOrSelf();  // a ridden animal is a character too; none for a vehicle
    void IfHaveDrivableExit();
    void DrivableOrSelfSetPos(const Vec3& position);

    Vec3 OffsetHipPos() const;
    Vec3 OffsetHeadPos() const;

    // Wounds. Whoever strikes calls BeHit first, then BeHitEffect with its result: whether the head was hit. `layer` is
    // that of the collider that was hit.
    virtual bool BeHit(Character& attacker, float damage, int layer, QualityGrade grade);
    virtual void BeHitEffect(const Item* item, bool force, const Vec3& point, const Vec3& direction, bool head);
    virtual void OnKill(bool head, Character& victim);
    virtual void Stun(float seconds);

    // Abilities, with equipment and what works for a while.
    virtual float MaxHealth() const;
    virtual float MaxStamina() const;
    virtual float MaxMana() const;
    virtual float MaxSpeed() const;
    virtual float MaxSuckBlood() const;
    virtual void StaminaHandle();
    virtual void ManaHandle();
    void OnHealOrInjury();
    void StopBleeding();
    bool HasBuff(BuffType buff) const { return m_pPlayingBuffHashSet.contains(buff); }
    void HealthClamp();
    virtual void LevelUp(int exp);
    virtual void AuraOrPassive(const Magic& magic);
    virtual void ResetCurrentData(const CharacterPersist* persist, bool keepMaximum);

    // The animator. An action is asked for by name and happens only if a transition leads there from the present state.
    AnimatorAction CurrentState(int layer) const;
    int GetDesireStateTransition(AnimatorAction wanted, int layer) const;  // the trigger, 0 for none
    void SynchronizeTriggerToOthers(AnimatorAction wanted, int layer, int argument = -1,
                                    AnimatorAction current = AnimatorAction::None);
    void SynchronizeBooleanToOthers(int parameter, bool value);
    virtual void BeforeReciveTrigger(AnimatorAction, int /*argument*/) {}
    virtual void ReceiverAnimEvent(int /*value*/) {}
    virtual void ReceiverAnimIK() {}
    void SpellMagic(MagicType magic);
    void SetPressAAnimator(int value);
    void SetPressBAnimator(int value);
    void SetEmotionIndexAnimator(int value);
    void SetHitForceAnimator(int value);
    void SetGroundedAnimator(bool value);
    void SetRideAnimator(bool value);
    void SetLayerWeightFullBodyAnimator(int value);
    void SetAnimationSpeed(float speed);
    void HoldBlow(float seconds);  // in the moment it lands
    void SetAttackDirectionAnimator(int direction);
    void SetMagicDirectionAnimator(int magic);
    void RewriteAnimator();  // all of the above again: another clip set has put the animator back to its beginnings

    void PlayVoice(const AudioClips& clips);
    static void PlayOneOf(const AudioClips& clips, AudioSource* source);

    // Ragdoll, solvers, and how much of him is drawn.
    void UseRagdoll(bool on);
    void RagdollWholeBodyAddForce(const Vec3& force, float delay, Item* item);
    void RagdollMuscleAddForce(Transform* bone, const Vec3& force, const Vec3& point, float delay);
    void OnLoseBalance();
    void OnRegainBalance();
    virtual void FootGrounderHandle();
    virtual void FullBodyIKHandle();
    void SpringBoneHandle();
    void UpdateVisibility();
    virtual void SetModelVisible(bool visible);
    bool IsLowQuality(float maxSqrDistance, float minFrameRate = 60) const;
    void SetStealthState(StealthState state);
    void SetEnabledFullBodyIK(bool enabled);
    void SetEnabledFootGrounder(bool enabled);
    void SetEnabledAimSolver(bool enabled);
    void SetAimSolverIterations();  // more for the player
    void SetEnabledSkinnedMeshRenderer(bool enabled);
    void SetActiveRagdollObject(bool active);
    void SetActiveInfoUIGO(bool active);

    // Ways of moving: by the physics body where it matters, else by the agent.
    void OnLocomotion(const Vec2& input);  // the stick
    virtual void Move(const Vec3& /*target*/) {}
    virtual void StopMove() {}
    virtual void Climb(const Vec3& target);
    virtual void UpdateMovementAnimation(const Vec3& velocity);
    virtual void ReadGroundState();
    virtual void OnReGrounded();
    bool IsChoseCharacterController() const;
    void CharacterControllerEnable(bool on);
    void SetCrouch(bool crouch);
    void SetEnabledNavMeshAgent(bool enabled);
    void SetIsStoppedNavMeshAgent(bool stopped);
    void SetUpdatePositionNavMeshAgent(bool update);

    // The large map.
    virtual void OnLargeMapTrade() {}
    virtual void OnLargeMapDeployArmy() {}
    virtual void OnLargeMapConscription() {}
    virtual void OnLargeMapSiege(Town&) {}
    virtual void OnLargeMapCombat(Character&) {}

    // Who it is.
    Team m_eTeam = Team::None;
    bool m_bIsAi = false;
    bool m_bAnimal = false;
    ECharacterType m_eCharacterType = ECharacterType::None;
    const CharacterInitial* m_pInitialData = nullptr;
    CharacterData m_pCurrentData;
    std::shared_ptr<CharacterPersist> m_pCharacterPersist;  // none for throw-away soldiers
    bool m_bRevive = false;
    bool m_bIsClone = false;
    bool m_bIsSummon = false;
    bool m_bIsInConsole = false;
    bool m_bCreateForPool = false;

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
    Vec3 m_vClimbDestination{0};
    float m_fMovementX = 0, m_fMovementZ = 0;  // as the animator has them
    float m_fMovementXVelocity = 0, m_fMovementZVelocity = 0;

    // What he carries.
    StackList m_pBackPackDataList;
    Ref<Item> m_pAcitveItem, m_pPreAcitveItem, m_pPreShield;
    Ref<Shield> m_pAcitveShield;
    Ref<Item> m_pHeadEquip, m_pArmEquip, m_pChestEquip, m_pFootEquip, m_pBagEquip;
    float m_fAdditionalSpeed = 0, m_fAdditionalReloadTime = 0, m_fAdditionalHealth = 0, m_fAdditionalStamina = 0,
          m_fAdditionalMana = 0, m_fAdditionalHeal = 0;
    float m_fHeadArmor = 1.5f, m_fLimbArmor = 0.7f, m_fBodyArmor = 1;  // share of a blow that hurts
    std::vector<LivingRef<PoolUnitBase>> m_pArrowList;                 // stuck in him

    // Skills, by family. The five slots keep their place.
    std::map<MagicType, Magic*> m_pCurrentMagicDict;
    std::array<Magic, 5> m_pMagicCacheList;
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
    bool m_bPressA = false, m_bPressB = false, m_bPressD = false, m_bPressE = false;
    EChargeState m_eChargeState = EChargeState::End;
    MagicType m_eSkillGroup = MagicType::None;  // step of the attack; its direction is added
    bool m_bStartFocusIK = false;
    Vec3 m_vLookAtPos{0};  // looks and aims there
    bool m_bLoseBalance = false;
    Clock m_pVisibleHoldClock{7}, m_pJumpClock{0.5f}, m_pExitDrivableClock{2}, m_pTouchDownKClock{0.5f},
        m_pLoseControlClock, m_pExhaustedClock{2}, m_pCrouchClock{0.5f}, m_pActiveCharacterControllerClock,
        m_pRagdollClock{3}, m_pEnableFullBodyIKClock{2}, m_pBeBlockClock, m_pHeldBlowClock, m_pAttackEndClock{0.9f},
        m_pRunForbidClock{2}, m_pClimbExitClock{2}, m_pClimbCheckClock{2}, m_pInUseSlotUClock{8},
        m_pAgentLeadsClock{1.5f};
    std::unique_ptr<ActionClock<bool, float, LivingRef<Character>>> m_pCombatActionClock;
    std::unique_ptr<ActionClock<bool, Team, float, Ref<Town>>> m_pSiegeActionClock;

    // Thinking and orders.
    Ref<BehaviorTree> m_pBehaviourTree;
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

    // Signs over his head.
    float m_fInfoUIHeight = 0;
    Ref<Rectangle> m_pInfoUIRect;
    Ref<InfoUICharacter> m_pInfoUICharacter;
    Ref<Object> m_pInfoUIGO;

    // How much of him is shown.
    bool m_bIsVisable = false;
    float m_fCameraSqrDistance = 3.4028235e38f;
    float m_fNormalCameraDistance = 4.4f;

    // The body, set in its template.
    Ref<Transform> m_pModel, m_pHip, m_pHead, m_pHeadAim;
    Ref<Transform> m_pRightHand, m_pLeftHand, m_pBackPack0, m_pMouthSlot, m_pHiddenSlot;  // where items hang
    std::vector<Ref<Transform>> m_pChainSlot;
    std::vector<Ref<Collider>> m_pBodyColliders;  // head, trunk and limbs
    Ref<ModelRenderer> m_pSkinnedMeshRenderer;
    Ref<Animator> m_pAnimator;
    Ref<EventReceiver> m_pEventReceiver;
    Ref<NavAgent> m_pNavMeshAgent;
    Ref<Body> m_pCharacterController;
    Ref<CapsuleCollider> m_pCapsuleCollider;
    Ref<Ragdoll> m_pRagdoll;
    Ref<FootGrounder> m_pFootGrounder;
    Ref<BodySolver> m_pFullBodyIK;
    Ref<AimSolver> m_pAimSolver;
    Ref<SpringBone> m_pSpringBone;
    Ref<AudioSource> m_pAudioSource, m_pFootstepAudioSource;
    AudioClips m_pFootStepAudioClipArray, m_pHurtAudioClipArray, m_pDieAudioClipArray;
    bool m_bUseModelHeightRadius = false;  // the capsule stays as authored
    bool m_bSimpleLoadItem = false, m_bSimpleEquipItem = false, m_bSimpleBackPackItem = false;

    // Which frames do his periodic work.
    int m_iGroundStateTickOffset = 0, m_iInteractiveCheckTickOffset = 0, m_iCalculateMovePosTickOffset = 0,
        m_iCalculateFocusPosTickOffset = 0, m_iVisableTickOffset = 0, m_iDestinationTickOffset = 0;

    // What the animator and the switches have now.
    int m_iPressAAnimator = 1, m_iPressBAnimator = 1;
    float m_fAnimationSpeed = 1;
    int m_iEmotionIndexAnimator = 0, m_iHitForceAnimator = 0;
    int m_iMagicDirectionAnimator = -1, m_iAttackDirectionAnimator = -1;
    int m_iSetLayerWeightFullBodyAnimator = 0;
    bool m_bGroundedAnimator = true, m_bSetRideAnimator = false;
    bool m_bInactiveThingDone = false;

    GroundProbe m_GroundProbe;

    // A push that is still to come: the blow shows first.
    RagdollForceKind m_eRagdollForceKind = RagdollForceKind::None;
    Clock m_pRagdollForceClock;
    Ref<Transform> m_pForceMuscleTarget;
    Vec3 m_vMuscleForce{0}, m_vMuscleForcePoint{0}, m_vWholeBodyForce{0};
    Quat m_vRandomRotation = kNoRotation;

protected:
    void BlendMovement(float aside, float forward, const Vec3& velocity);

private:
    void Live();
    void TakePlace(const Vec3& position, const Quat& rotation);
    void WarpAgent(const Vec3& position);
    void FitBody();
    void ChooseTree(int previousId);
    std::string TreeName() const;
    void EndThinking();
    void ForgetLife();
    void ResetAnimator();
    void Die(bool byPlayer);
    void CreditKill(Character& attacker, bool head);
    void ShakeCamera(float damage) const;
    virtual void Stagger(const Item* item, const Vec3& direction, bool head);
    void ApplyRagdollForce();
    bool IsInView();
};

}  // namespace brakken
