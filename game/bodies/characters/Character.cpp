// How a character comes into play, lives from frame to frame, dies and returns to his pool.
#include "game/bodies/characters/Character.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Ragdoll.h"
#include "engine/animation/Solvers.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Random.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "game/base/core/AssetPathTool.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/WhichScene.h"
#include "game/base/look/figures/Figures.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/CharacterAnimation.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skills.h"
#include "game/bodies/characters/Spawn.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

// Carries one pooled body through life after life. OnCreate readies it once, OnPop and Init begin
// a life, Update runs it frame by frame, and OnPush wipes it for the next. While health lasts,
// Update goes through Live; on the first dead frame SetToInactive either lets him fall with Die,
// to lie until m_fDestoryTime, or collects him at once. m_eCollectState keeps these stages apart,
// so it has to be Active again before a new life starts. Init fills in identity first, because the
// choice of side, behaviour tree and solver quality reads it.
void Character::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Model", &Character::m_pModel);
    f("Hip", &Character::m_pHip);
    f("Head", &Character::m_pHead);
    f("HeadAim", &Character::m_pHeadAim);
    f("RightHand", &Character::m_pRightHand);
    f("LeftHand", &Character::m_pLeftHand);
    f("BackPack", &Character::m_pBackPack0);
    f("MouthSlot", &Character::m_pMouthSlot);
    f("HiddenSlot", &Character::m_pHiddenSlot);
    f("ChainSlots", &Character::m_pChainSlot);
    f("BodyColliders", &Character::m_pBodyColliders);
    f("Renderer", &Character::m_pSkinnedMeshRenderer);
    f("Animator", &Character::m_pAnimator);
    f("EventReceiver", &Character::m_pEventReceiver);
    f("NavAgent", &Character::m_pNavMeshAgent);
    f("Body", &Character::m_pCharacterController);
    f("Capsule", &Character::m_pCapsuleCollider);
    f("Ragdoll", &Character::m_pRagdoll);
    f("FootGrounder", &Character::m_pFootGrounder);
    f("BodySolver", &Character::m_pFullBodyIK);
    f("AimSolver", &Character::m_pAimSolver);
    f("SpringBone", &Character::m_pSpringBone);
    f("Voice", &Character::m_pAudioSource);
    f("Footsteps", &Character::m_pFootstepAudioSource);
    f("FootstepClips", &Character::m_pFootStepAudioClipArray);
    f("HurtClips", &Character::m_pHurtAudioClipArray);
    f("DieClips", &Character::m_pDieAudioClipArray);
    f("BehaviorTree", &Character::m_pBehaviourTree);
    f("NormalCameraDistance", &Character::m_fNormalCameraDistance);
    f("UseModelHeightRadius", &Character::m_bUseModelHeightRadius);
    f("SimpleLoadItem", &Character::m_bSimpleLoadItem);
    f("SimpleEquipItem", &Character::m_bSimpleEquipItem);
    f("SimpleBackPackItem", &Character::m_bSimpleBackPackItem);
}

void Character::OnCreate() {
    PoolUnitBase::OnCreate();
    // Without a match only the physics body is taken away. The tick offsets, m_pTransform and the
    // animator's receivers below stay unset.
    if (!Match::Instance()) {  // a figure on show
        World::Remove(m_pCharacterController.Get());
        return;
    }
    m_pTransform = m_pModel;
    m_vRandomRotation = AngleAxis(static_cast<float>(Random::Range(0, 360)), StaticInfo::m_vUp);
    // Shared counters deal out the offsets in turn, so the periodic work of a crowd is spread over
    // the frames: with a period of 3, four characters in a row get 0, 1, 2 and 0. The divisor must
    // match the remainder that the frame check uses, as Live does with 7 and ReadGroundState with
    // 3.
    m_iGroundStateTickOffset = FrameTime::m_iGroundStateOffsetCounter++ % 3;
    m_iCalculateMovePosTickOffset = FrameTime::m_iCalculateMovePosOffsetCounter++ % 10;
    m_iCalculateFocusPosTickOffset = FrameTime::m_iCalculateFocusPosOffsetCounter++ % 19;
    m_iVisableTickOffset = FrameTime::m_iVisableTickOffsetCounter++ % 7;
    m_GroundProbe.m_iGroup = m_iGroundStateTickOffset;
    m_pCharacterController->SetKinematic(true);
    m_pCharacterController->FreezeRotation(true, true, true);
    AttachMoves(*m_pAnimator);
    AttachSkillReceivers(*m_pAnimator);
}

void Character::OnFirstFrame() {
    Ragdoll* ragdoll = m_pRagdoll.Get();
    // Init is what sets m_pInitialData, so whoever has had no Init by now gets no balance
    // handlers.
    if (!ragdoll || !m_pInitialData) return;
    ragdoll->m_iGetUpProne = StaticInfo::GetUpProneHash;
    ragdoll->m_iGetUpSupine = StaticInfo::GetUpSupineHash;
    ragdoll->m_pOnLoseBalance = [this] { OnLoseBalance(); };
    ragdoll->m_pOnRegainBalance = [this] { OnRegainBalance(); };
}

void Character::OnDestroy() {
    m_GroundProbe.Stop();
}

// Takes back what the last death left behind. If m_bInactiveThingDone stayed true,
// InactiveImmediateThing would return at once at the next death, and his thinking and spells would
// go on.
void Character::OnPop() {
    if (Ragdoll* ragdoll = m_pRagdoll.Get()) ragdoll->SetDead(false);
    m_eCollectState = ECollectState::Active;
    m_bInactiveThingDone = false;
}

// Writes the transform and its caches together, and stamps the position with the present frame so
// that the cached place counts as belonging to it.
void Character::TakePlace(const Vec3& position, const Quat& rotation) {
    m_pTransform->SetLocalPosition(position);
    SetLocalQuaternionCache(rotation);
    m_vLocalPosCache = position;
    m_iLocalPosFrameCount = FrameTime::m_iTimeframeCount;
}

void Character::Init(const Spawn& spawn) {
    const Vec3& position = spawn.m_vPosition;
    const Quat& rotation = spawn.m_qRotation;
    m_eCharacterType = spawn.m_eType;
    m_pInitialData = &RecordOf(spawn.m_eType);
    m_pCharacterPersist = spawn.m_pPersist;
    m_bRevive = spawn.m_bRevive;
    m_iId = spawn.m_iId;
    m_vAIDestination = position;
    // The point lies 10 ahead of him and m_fFocusOffset up, turned by his rotation. Unturned at
    // (5, 0, 5) he looks at (5, m_fFocusOffset, 15).
    m_vAIFocusPos = m_vLookAtPos = position + rotation * Vec3(0, m_fFocusOffset, 10);
    // IsLocalPlayer compares m_iId, so the id has to be set before this and before every later
    // question about the player.
    m_bIsAi = !IsLocalPlayer();

    TakePlace(position, rotation);
    m_pObject->SetActive(true);
    // A template without an agent gets one in the first life, and later lives find it there.
    // FitBody uses it without asking.
    if (!m_pNavMeshAgent) m_pNavMeshAgent = m_pModel->GetObject().AddComponent<NavAgent>();
    FitBody();
    WarpAgent(position);
    // Has to come before m_eTeam is changed: SetFullBodyLayer compares the new side with the one
    // still held from the last life, and would otherwise see no difference and leave the old
    // layers.
    SetFullBodyLayer(spawn.m_eTeam == Team::None ? Team::TeamA : spawn.m_eTeam);  // as free beasts are made
    m_eTeam = spawn.m_eTeam;
    SetEnabledSkinnedMeshRenderer(true);
    const bool fights = GameManager::Instance->m_bCombat;
    const bool leads = fights && IsLocalPlayer();  // he is found in any crowd
    ESide side = ESide::None;
    // Outside combat, or without a team, he stays ESide::None. The player counts as Ours whatever
    // m_ePlayerTeam says.
    if (fights && m_eTeam != Team::None)
        side = leads || m_eTeam == Match::Instance()->m_ePlayerTeam ? ESide::Ours : ESide::Theirs;
    if (m_pSkinnedMeshRenderer) Dress(*m_pSkinnedMeshRenderer, *m_pInitialData, leads, m_iId, side);
    constexpr int kVoices = 7;
    // Gives seven pitches from 0.88 to 1.12, the same one each time for the same id. Ids may be
    // negative, hence abs: -9 gives 9 % 7 = 2 and a pitch of 0.96.
    if (m_pAudioSource) m_pAudioSource->m_fPitch = 0.88f + 0.04f * static_cast<float>(std::abs(m_iId) % kVoices);

    m_bIsSummon = spawn.m_bIsSummon;
    m_bIsInConsole = spawn.m_bIsInConsole;
    m_bIsClone = m_bIsBehaviorRunning = spawn.m_bIsClone;
    // Reads m_bIsAi, m_bIsClone, the type, the record and the id, so all of them must be set by
    // now.
    ChooseTree();

    if (FootGrounder* grounder = m_pFootGrounder.Get()) {
        grounder->m_eQuality = IsLocalPlayer() ? FootGrounder::EQuality::Simple : FootGrounder::EQuality::Fastest;
    }
    SetEnabledFootGrounder(false);
    const int iterations = IsLocalPlayer() ? 2 : 1;
    if (BodySolver* solver = m_pFullBodyIK.Get()) solver->m_iIterations = iterations;
    if (Ragdoll* ragdoll = m_pRagdoll.Get()) ragdoll->m_iIterations = iterations;
    SetEnabledFullBodyIK(false);
    SetAimSolverIterations();
    // With no weight the solver doesn't bend him until something raises it; a weight left from the
    // last life would show at once.
    if (AimSolver* solver = m_pAimSolver.Get()) {
        solver->m_fWeight = 0;
        solver->m_fClamp = 0.65f;
    }
    m_GroundProbe.m_vPosition = position;
    m_GroundProbe.Start();

    // Last, since auras and passive skills begin at once.
    if (!IsOnLargeMap()) LearnOwnMagic(*this);
}

// As large and heavy as his record says; many types share one model.
void Character::FitBody() {
    const CharacterInitial& record = *m_pInitialData;
    NavAgent& agent = *m_pNavMeshAgent;
    agent.SetTurnsObject(false);
    agent.SetStoppingDistance(record.m_fRadius);
    agent.SetHeight(record.m_fHeight);
    agent.SetTakesLinks(!m_bAnimal);
    agent.SetRadius(record.m_fRadius);
    // Only an offset of zero is replaced, so one set by the template stays.
    if (agent.BaseOffset() == 0) agent.SetBaseOffset(-0.07f);
    if (CapsuleCollider* capsule = m_pCapsuleCollider.Get()) {
        // With m_bUseModelHeightRadius the capsule keeps its authored size and gets only the
        // friction.
        if (!m_bUseModelHeightRadius) FitCapsule(record.m_fHeight);
        capsule->SetFriction(AssetPathTool::GetPhysicsMaterialPath());
    }
    if (Body* body = m_pCharacterController.Get()) {
        // A record without a positive mass falls back on the default.
        body->SetMass(record.m_fMass > 0 ? record.m_fMass : CharacterInitial::kDefaultMass);
    }
}

// As high as that in the world, whatever the size of his model: as his ways are planned.
void Character::FitCapsule(float height) {
    // The capsule is measured in the model's own scale, so the world's measures are divided by it.
    // For a height of 1.8 and a scale of 2, share is 0.5: the capsule is 0.9 high with its centre
    // at 0.45, which is 1.8 in the world again.
    const float share = 1 / m_pCapsuleCollider->GetTransform().Scale().y;
    m_pCapsuleCollider->SetCapsule({0, height * share / 2, 0}, m_pInitialData->m_fRadius * share, height * share);
}

// Thinking.

void Character::ChooseTree() {
    BehaviorTree* tree = m_pBehaviourTree.Get();
    if (!tree) return;
    // Set in both directions, since the same body may be the player's in one life and not in
    // another.
    tree->SetEnabled(m_bIsAi);
    if (!m_bIsAi) return;
    // Keeps the name that his type and place call for, even when a clone loads the "Clone" tree
    // instead.
    m_pExternalBehavior = TreeName();
    const std::string path = "BehaviorTree/" + (m_bIsClone ? "Clone" : m_pExternalBehavior);
    // A body that comes back to the same role keeps the tree it has already loaded.
    if (tree->Path() != path) tree->SetTree(path);
}

std::string Character::TreeName() const {
    const GameManager& game = *GameManager::Instance;
    // A custom battle skips this block and the next, so everyone in it gets one of the three trees
    // at the end.
    if (!game.IsCustomBattle() && IsOnLargeMap()) {
        switch (m_pInitialData->m_eSpecialCharacter) {
            case SpecialCharacterKind::Caravan:
                return "LargeMapCaravan";
            case SpecialCharacterKind::Bandit:
                return "LargeMapBandit";
            case SpecialCharacterKind::Farmer:
                return "LargeMapFarmer";
            default:
                return "LargeMap";
        }
    }
    if (!game.IsCustomBattle()) {
        if (!game.m_bCombat) return m_iId < 0 ? "TownPartner" : "Villager";
        // Leaders are picked out before the test for negative ids, so a companion of one of these
        // types gets CombatLeader, not CombatHero. The type test is a range: whatever is put
        // between EnglandKing0 and GermanyKnight44 in the enum becomes a leader too.
        const bool leads =
            (game.m_pCombatDataB && m_iId == game.m_pCombatDataB->m_iId) ||
            (m_eCharacterType >= ECharacterType::EnglandKing0 && m_eCharacterType <= ECharacterType::GermanyKnight44) ||
            m_eCharacterType == ECharacterType::GolemRockRune;
        if (leads) return "CombatLeader";
        if (m_iId < 0) return "CombatHero";
    }
    // Asked before AnimalDrivable, so that the particular tree wins if a Horse is both.
    if (dynamic_cast<const Horse*>(this)) return "Horse";
    return dynamic_cast<const AnimalDrivable*>(this) ? "AnimalDrivable" : "CombatArmy";
}

// Lets go of what he was about to do.
void Character::EndThinking() {
    if (BehaviorTree* tree = m_pBehaviourTree.Get()) tree->Stop();
    m_pCalculateMovePos = nullptr;
    m_pCalculateFocusPos = nullptr;
    m_pAiDestUnit.Clear();
}

// Each frame.

void Character::Update() {
    // There are three cases: alive; dead and lying until his time is up; dead but still Active,
    // which is the first dead frame. After Collect it returns at once, because his life may
    // already have been wiped.
    if (!IsDie()) {
        Live();
    } else if (m_eCollectState == ECollectState::Inactive) {
        if (m_fDestoryTime < FrameTime::m_fTime) return Collect();
    } else if (m_eCollectState == ECollectState::Active && Match::Instance()) {
        SetToInactive();
    }
    // Stands outside the branches so that a push from the fatal blow still reaches the body after
    // death.
    if (m_eRagdollForceKind != RagdollForceKind::None && m_pRagdollForceClock.CheckFire()) ApplyRagdollForce();
}

namespace {

// Whoever falls off the world would fall for ever, and the battle would wait for him.
void ComeBackFromBelow(Character& character) {
    constexpr float kBottom = -100, kAnywhere = 300;
    const Vec3 place = character.LocalPosCache();
    Vec3 ground;
    if (place.y > kBottom) return;
    // Searches from height 0 above his place, not from where he has fallen to. If no ground lies
    // within 300 he is left alone, and the next frame tries again.
    if (Navigation::NearestPoint({place.x, 0, place.z}, kAnywhere, ground)) character.DrivableOrSelfSetPos(ground);
}

}  // namespace

void Character::Live() {
    if (m_pTemporarySpeedClock.CheckFire()) m_fTemporarySpeed = 0;
    StaminaHandle();
    ManaHandle();
    if (m_bIsAi) {
        OnlyLocalAIExecute();
    } else {
        OnlyLocalPlayerExecute();
    }
    AllExecute();
    ComeBackFromBelow(*this);
    if (FrameTime::m_iTimeframeCountRemainder7 == m_iVisableTickOffset) UpdateVisibility();
    FootGrounderHandle();
    FullBodyIKHandle();
    ReadGroundState();
    // A tick of bleeding may take his last health here. The rest of the frame still runs, and the
    // next Update finds him dead.
    if (m_iHealOrInjuryCout > 0 && m_pHealOrInjuryClock.CheckFire()) OnHealOrInjury();
    SpringBoneHandle();
}

void Character::ReadGroundState() {
    // The probe is moved only in every third frame, but its last result is read in each one.
    if (FrameTime::m_iTimeframeCountRemainder3 == m_iGroundStateTickOffset) {
        m_GroundProbe.m_vPosition = LocalPosCache();
    }
    // Without ground the slope counts as level, and m_bOnReGrounded is armed so that the next hit
    // counts as a landing.
    if (!m_GroundProbe.m_bHit) {
        m_bOnSlope = false;
        m_fGroundSlopeDot = 1;
        m_bIsGrounded = false;
        m_bOnReGrounded = true;
        return;
    }
    constexpr float kSteepest = 0.64f;  // nobody stands on more: beside a rock the ray has hit its side
    // A dot of 0.3 is raised to 0.64 and is a slope, 0.97 is still a slope, and 0.98 counts as
    // flat.
    m_fGroundSlopeDot = std::max(m_GroundProbe.m_fSlopeDot, kSteepest);
    m_bOnSlope = m_fGroundSlopeDot <= 0.97f;
    // Runs once for each landing: the flag is disarmed here and armed again only when the probe
    // misses. OnReGrounded is called while m_bIsGrounded is still false.
    if (!m_bIsGrounded && m_bOnReGrounded) {
        m_bOnReGrounded = false;
        OnReGrounded();
    }
    m_bIsGrounded = true;
}

void Character::OnReGrounded() {
    m_bInJumpTrigger = false;
    // On a ladder the agent is busy with its link, and a warp would tear it off. Otherwise it is
    // set down where the model has landed.
    if (m_pNavMeshAgent && m_pNavMeshAgent->IsOnLadder()) return;
    WarpAgent(m_pTransform->LocalPosition());
}

// Death.

void Character::SetToInactive() {
    // Set before anything else, so that Update doesn't come here again in the next frame.
    m_eCollectState = ECollectState::Inactive;
    Match& match = *Match::Instance();
    if (IsLocalPlayer()) match.RemoveSelectedRole();
    const Character* killer = m_pRivalHostility.Get();
    const bool byPlayer = killer && killer->IsLocalPlayer();
    // OnPush calls this too, for those who return without dying, so it has to bear two calls in
    // one life.
    LeaveGenerator(*this);
    // Only a death that is seen, or that the player caused, leaves a body. The others go back to
    // the pool straight away.
    if (byPlayer || m_bIsVisable) {
        Die(byPlayer);
    } else {
        Collect();
    }
    m_GroundProbe.Stop();
}

// Falls in sight, and lies there for a while: shorter when frames take long.
void Character::Die(bool byPlayer) {
    constexpr float kShortest = 3, kFullRate = 40, kRagdollRate = 25;
    InactiveImmediateThing();
    // Switches off agent, body solver and animation events first, so that nothing else moves him
    // while he falls.
    ResetScript(false);
    m_eChargeState = EChargeState::End;  // a blow that he had begun hurts nobody any more
    PlayVoice(m_pDieAudioClipArray);
    const float rate = Match::Instance()->m_fFPS;
    // A ragdoll is costly, so below a rate of 25 only the player's victims get one and the others
    // play the animation.
    if (m_pRagdoll && (byPlayer || rate > kRagdollRate)) {
        SetActiveRagdollObject(true);
        m_pRagdoll->SetMode(ERagdollMode::Active);
        m_pRagdoll->SetDead(true);
    } else {
        SynchronizeBooleanToOthers(StaticInfo::DieHash, true);
    }
    // At 20 frames a second the rate's share is 0.5, so he lies 3 seconds plus half of what
    // CharacterDestoryTime has beyond 3. From 40 upwards he lies the full time.
    m_fDestoryTime =
        FrameTime::m_fTime + kShortest + (StaticInfo::CharacterDestoryTime - kShortest) * Clamp01(rate / kFullRate);
}

void Character::InactiveImmediateThing() {
    // Both Die and OnPush come here, and only the first call in a life does the work.
    if (m_bInactiveThingDone) return;
    m_bInactiveThingDone = true;
    EndThinking();
    for (const auto& [family, magic] : m_pCurrentMagicDict) {
        if (!magic->m_bAuraOrPassive) EndCreations(*magic);  // an aura ends by itself, and may be another's by now
    }
    m_pCurrentMagicDict.clear();
    m_iMagicEmptyIndex = 0;
    m_bHaveMagic = false;
}

// The foot grounder and the physics body go off in either case; only the others follow `enable`.
void Character::ResetScript(bool enable) {
    SetEnabledFullBodyIK(enable);
    SetEnabledFootGrounder(false);
    SetEnabledNavMeshAgent(enable);
    if (m_pEventReceiver) m_pEventReceiver->SetEnabled(enable);
    CharacterControllerEnable(false);
}

void Character::PlayVoice(const AudioClips& clips) {
    constexpr float kAudibleSqrDistance = 400;
    // Compares squares and so needs no root: 400 is a distance of 20.
    if (m_fCameraSqrDistance < kAudibleSqrDistance) PlayOneOf(clips, m_pAudioSource.Get());
}

void Character::PlayOneOf(const AudioClips& clips, AudioSource* source) {
    // Random::OneOf needs at least one clip to choose from, so an empty list stays silent.
    if (source && !clips.empty()) {
        source->PlayOneShot(Random::OneOf(clips));
    }
}

// The pool.

void Character::OnPush() {
    LeaveGenerator(*this);
    SetActiveRagdollObject(false);  // at once, also of who is just getting up: it would hold his next arm
    // Turns on again what Die has turned off, so the next life starts from the usual switches.
    ResetScript(true);
    ResetAnimator();
    InactiveImmediateThing();
    // The list is emptied before the walk, so an arrow that alters it while being collected can't
    // disturb the loop. Arrows that are already gone give null.
    for (const LivingRef<PoolUnitBase>& arrow : std::exchange(m_pArrowList, {})) {
        if (PoolUnitBase* unit = arrow.Get()) unit->Collect();
    }
    m_GroundProbe.Stop();
    LetGo();
    // Assigns only the CharacterLife part. Team, backpack, skills and the components are members
    // of Character itself and stay.
    static_cast<CharacterLife&>(*this) = CharacterLife();
}

void Character::LetGo() {
    SetStealthState(StealthState::None);
    // Takes the Lock mark off the other character, who is found through m_pLockCharacter, so it
    // must run before that reference is forgotten.
    SetLockCharacter(nullptr);
    if (Ragdoll* ragdoll = m_pRagdoll.Get()) ragdoll->m_fPin = 1;
    if (Body* body = m_pCharacterController.Get()) {  // he may have died on a ladder
        body->SetGravity(true);
        body->FreezePosition(false, false, false);
    }
}

// Who he is and what he may do.

bool Character::IsLocalPlayer() const {
    return m_iId == StaticInfo::PlayerId;
}

void Character::SetCommand(CommandKind command, bool on) {
    const int bits = static_cast<int>(command);
    // Each command is a bit of its own: with m_iCommand at 5, switching 4 off leaves 1, and
    // switching it on changes nothing.
    m_iCommand = on ? m_iCommand | bits : m_iCommand & ~bits;
}

void Character::SetLockCharacter(Character* target) {
    const auto mark = [](Character* character, ETownStateInfo state) {
        if (character) character->m_eStatetInfo = state;
    };
    // The old target is unmarked before the new one is marked. The other way round, locking the
    // same one again would leave him without a mark.
    mark(m_pLockCharacter.Get(), ETownStateInfo::None);
    m_pLockCharacter = target;
    m_bIsLock = target != nullptr;
    mark(target, ETownStateInfo::Lock);
}

// His head, trunk and limbs are hit on the layers of his side.
void Character::SetFullBodyLayer(Team team) {
    // No team and TeamA share the same layers, so going from one to the other needs no work.
    if (team == m_eTeam || (team == Team::TeamA && m_eTeam == Team::None)) return;
    struct Pair {
        int m_iA, m_iB;
    };
    constexpr Pair kLayers[] = {{StaticInfo::HeadTeamALayer, StaticInfo::HeadTeamBLayer},
                                {StaticInfo::SpineTeamALayer, StaticInfo::SpineTeamBLayer},
                                {StaticInfo::LimbTeamALayer, StaticInfo::LimbTeamBLayer}};
    for (const Ref<Collider>& collider : m_pBodyColliders) {
        if (!collider) continue;
        Object& bone = collider->GetObject();
        for (const Pair& layers : kLayers) {
            // Looks for the bone's layer on either side, so the change works in both directions. A
            // collider on a layer outside the three pairs is left as it is.
            if (bone.Layer() != layers.m_iA && bone.Layer() != layers.m_iB) continue;
            bone.SetLayer(team == Team::TeamA ? layers.m_iA : layers.m_iB);
            break;
        }
    }
}

void Character::DestroyFullBodyCollider() {
    std::vector<Collider*> colliders;
    m_pModel->GetObject().GetAllInChildren(colliders);
    for (Collider* collider : colliders) {
        // Colliders on the model's own object stay; only those on the objects below it go.
        if (&collider->GetObject() != &m_pModel->GetObject()) World::Remove(collider);
    }
}

// Attacks of the whole body go on from one to the next though he has no control meanwhile.
bool Character::LoseInput() const {
    // Lost balance blocks him even during an attack of the whole body. Such an attack lifts only
    // the block of m_pLoseControlClock.
    if (m_bLoseBalance) return true;
    return !(m_pAcitveItem && m_pAcitveItem->m_bFullBodyAnimation) && LoseControl();
}

bool Character::LoseInteractive() const {
    if (LoseControl()) return true;
    // Stricter than LoseInput: an item that moves the whole body blocks him until that layer is
    // Idle again.
    return m_pAcitveItem && m_pAcitveItem->m_bFullBodyAnimation && CurrentState(kFullBodyLayer) != AnimatorAction::Idle;
}

const Character* Character::GetDrivableOrSelf() const {
    // The cast gives null when what he drives isn't an Animal, so callers have to check, as
    // GroundPos does by falling back on himself.
    return m_pDrivable ? dynamic_cast<const Animal*>(m_pDrivable.Get()) : this;
}

Character* Character::GetDrivableOrSelf() {
    return m_pDrivable ? dynamic_cast<Animal*>(m_pDrivable.Get()) : this;
}

void Character::IfHaveDrivableExit() {
    IDrivable* drivable = m_pDrivable.Get();
    auto* role = Object::As<Role>(this);
    if (drivable && role) drivable->DriverExit(*role);
}

Vec3 Character::GroundPos() const {
    const Character* body = GetDrivableOrSelf();
    return (body ? body : this)->LocalPosCache();
}

Vec3 Character::OffsetHipPos() const {
    return LocalPosCache() + Vec3(0, HipHeight(), 0);
}

Vec3 Character::OffsetHeadPos() const {
    return LocalPosCache() + Vec3(0, HeadHeight(), 0);
}

}  // namespace brakken
