// Everybody who walks and fights: people, heroes, beasts. Health, body, animation and place; what he does is Role's.
//
// What belongs to one life of him stands in CharacterLife.
//
// The unit's object stays put. Its child, the model, moves: it carries the animator, the agent, the body and the
// capsule, and m_pTransform is the model's (or, while he drives something, that of what he drives).
#pragma once

#include "game/base/core/ActionClock.h"
#include "game/base/core/GroundRays.h"
#include "game/base/core/Unit.h"
#include "game/base/core/Usable.h"
#include "game/bodies/characters/Actions.h"
#include "game/bodies/characters/CharacterLife.h"
#include "game/tables/data/CharacterRecords.h"
#include "game/tables/data/SaveRecords.h"

#include <array>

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
class ModelRenderer;
class NavAgent;
class Ragdoll;
class SpringBone;
struct Spawn;
class Town;

// Layers of a character's animator.
inline constexpr int kBaseLayer = 0, kShieldLayer = 1, kUpperBodyLayer = 2, kFullBodyLayer = 3;

class Character : public PoolUnitBase, public Usable, public CharacterLife {
public:
    using CharacterLife::m_pOwner;  // not the object that a component belongs to

    static void Describe(Fields& f);

    // Life. A character is made once and then lives again and again: OnPop, Init, death, a while as a body, OnPush.
    void OnCreate() override;
    void OnFirstFrame() override;
    void Update() override;
    void OnDestroy() override;
    void OnPop() override;
    void OnPush() override;
    virtual void Init(const Spawn& spawn);
    void SetToInactive() override;          // leaves play: the first dead frame
    virtual void InactiveImmediateThing();  // what ends with a life, done once
    // The switches of solvers, agent, animator and body, as at the start of a life.
    virtual void ResetScript(bool enable);
    virtual void OnlyLocalPlayerExecute() {}  // in each living frame one of these two,
    virtual void OnlyLocalAIExecute() {}
    virtual void AllExecute() {}  // then this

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
    const Character* GetDrivableOrSelf() const;  // a ridden animal is a character too; none for a vehicle
    Character* GetDrivableOrSelf();
    void IfHaveDrivableExit();
    void DrivableOrSelfSetPos(const Vec3& position);

    Vec3 GroundPos() const;  // where he stands, or what he rides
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
    void SetAttackDirectionAnimator(int direction);
    void SetMagicDirectionAnimator(int magic);
    void RewriteAnimator();  // all of the above again: another clip set has put the animator back to its beginnings

    void PlayVoice(const AudioClips& clips);
    static void PlayOneOf(const AudioClips& clips, AudioSource* source);

    // Ragdoll, solvers, and how much of him is drawn.
    void UseRagdoll(bool on);
    void FallDown();  // limp, and helpless for a second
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
    ECharacterType m_eCharacterType = kNoCharacter;
    const CharacterInitial* m_pInitialData = nullptr;

    // His slots keep their address over all his lives, and so do his skills: what he has thrown outlives him.
    StackList m_pBackPackDataList;
    std::array<Magic, 5> m_pMagicCacheList;

    std::unique_ptr<ActionClock<bool, float, LivingRef<Character>>> m_pCombatActionClock;
    std::unique_ptr<ActionClock<bool, Team, float, Ref<Town>>> m_pSiegeActionClock;

    // The body, set in its template: what shows, moves, sounds and is struck. It lives many lives: whatever one of them
    // changes, such as his wounds and what he is about to do, belongs in CharacterLife, which is new with each of them,
    // or in RoleLife.
    float m_fNormalCameraDistance = 4.4f;
    Ref<BehaviorTree> m_pBehaviourTree;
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
    int m_iGroundStateTickOffset = 0, m_iCalculateMovePosTickOffset = 0, m_iCalculateFocusPosTickOffset = 0,
        m_iVisableTickOffset = 0, m_iDestinationTickOffset = 0;

    bool m_bInactiveThingDone = false;  // from death, or the return to the pool, to the next life

    GroundProbe m_GroundProbe;

    Quat m_vRandomRotation = kNoRotation;

protected:
    virtual void LetGo();  // ends what reaches beyond his own members, before these forget his life
    void BlendMovement(float aside, float forward, const Vec3& velocity);

private:
    void Live();
    void TakePlace(const Vec3& position, const Quat& rotation);
    void WarpAgent(const Vec3& position);
    void FitBody();
    void FitCapsule(float height);
    void ChooseTree();
    std::string TreeName() const;
    void EndThinking();
    void ResetAnimator();
    void Die(bool byPlayer);
    void CreditKill(Character& attacker, bool head);
    void ShakeCamera(float damage) const;
    virtual void Stagger(const Item* item, const Vec3& direction, bool head);
    void ApplyRagdollForce();
    bool IsInView();
};

}  // namespace brakken
