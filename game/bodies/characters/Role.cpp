// How a role comes into play, what it does in every frame, and how it leaves.
#include "game/bodies/characters/Role.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Solvers.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Sight.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Ladders.h"
#include "game/bodies/characters/Spawn.h"
#include "game/bodies/characters/Talents.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"

namespace brakken {

// A third of a second between two thoughts on the large map, also where time runs fast.
static int MapPeriod() {
    // With fixed frames the count follows the smoothed frame time: at 0.1 seconds it is 20 / 60 /
    // 0.1 + 0.5 = 3.8, cut to 3. It is at least 1, since the frame count is later taken modulo
    // this period.
    constexpr int kFrames = 20;
    return Time::AreFramesFixed() ? std::max(1, static_cast<int>(kFrames / 60.0f / Time::Smoothed() + 0.5f)) : kFrames;
}

void Role::Describe(Fields& f) {
    Character::Describe(f);
    f("ArrowModel", &Role::m_pArrowModel);
}

void Role::OnCreate() {
    Character::OnCreate();
    m_pDefaultAOT = m_pAnimator ? m_pAnimator->Clips() : nullptr;
    if (m_pHead) m_fFocusOffset = m_pHead->Position().y - GetTransform().LocalPosition().y;
    const bool isDrivable = dynamic_cast<IDrivable*>(this) != nullptr;
    if (!isDrivable) News::Appears(*this);
    if (Match::Instance()) {
        // Both clocks exist only if there was a match when the role was created, so whoever uses
        // them elsewhere has to reckon with null.
        m_pReloadSlotActionClock = std::make_unique<ActionClock<int>>([this](int slot) { ReloadSlot(slot); });
        m_pReviveActionClock =
            std::make_unique<ActionClock<ECharacterType, Team>>([this](ECharacterType type, Team team) {
                Match::Instance()->Revive(StaticInfo::PlayerId, type, team, m_vRandomRotation);
            });
    }
    if (IsOnLargeMap()) MakeLargeMapClocks();
    // Spreads the roles over five values, in the order in which they were created.
    if (!isDrivable) m_iDestinationTickOffset = FrameTime::m_iRoleMoveOffsetCounter++ % 5;
}

// Two who come into play one after the other don't think in frames that follow each other: the second would see each
// blow of the first as it begins, and win most duels.
static int Scattered(int offset, int period) {
    // The step starts near two fifths of the period and grows until it shares no divisor with it,
    // so that offsets below the period all get different frames. For period 20 it goes from 8 to
    // 9, and the offsets 0, 1, 2, 3 become 0, 9, 18, 7.
    int step = static_cast<int>(std::lround(0.4f * static_cast<float>(period)));
    while (std::gcd(step, period) != 1) ++step;
    return offset * step % period;
}

// The order matters: the current data are filled before an item is taken in hand, the magazine is
// filled only once there is an active item, and the AI offset comes last because it needs the
// period that ChooseAILevel sets.
void Role::Init(const Spawn& spawn) {
    // OnlyLocalAIExecute divides by this period, so it must not be zero.
    m_iAITick = 1;  // also for whom something below fails
    Character::Init(spawn);
    m_vGeneratorPos = spawn.m_vPosition;
    LoadBackPack(spawn.m_pBackpack);

    Match& match = *Match::Instance();
    // Mounts and beasts without a backpack are no fighters: no query finds them.
    if (m_pInitialData->m_iBackPackCount != 0) match.m_pAllCharacterDict[m_eTeam].push_back(this);
    if (IsLocalPlayer()) BecomePlayer();
    SetLeader();
    SetMatchSettleData();
    ResetCurrentData(m_pCharacterPersist.get(), false);
    SwitchItem();
    if (m_pAcitveItem) ReloadMagazine(*m_pAcitveItem, true);
    if (IsLocalPlayer()) News::PlayerChanged(PlayerNews::Health);
    SetMight(m_pCharacterPersist.get());
    ChooseAILevel();
    m_iAITickOffset = Scattered(Match::AddAITickOffset(m_iAITick), m_iAITick);
}

void Role::BecomePlayer() {
    PlayerProfile::Instance().m_eSelectedCharacterType = m_eCharacterType;
    Match::Instance()->SetSelectedRole(*this);
    m_fCameraSqrDistance = 0;
    News::PlayerChanged();  // with the buttons of his skills
    SwitchCMV(true);
}

// Better soldiers think more often.
void Role::ChooseAILevel() {
    // Outside combat the grade plays no part; only the kind of map decides.
    if (!GameManager::Instance->m_bCombat) {
        m_fAILevel = IsOnLargeMap() ? 0.5f : 0.78f;
        m_iAITick = IsOnLargeMap() ? MapPeriod() : 10;
        return;
    }
    switch (m_pInitialData->m_eGrade) {
        case QualityGrade::White:
            m_fAILevel = 0.55f;
            break;
        case QualityGrade::Green:
            m_fAILevel = 0.6f;
            break;
        case QualityGrade::Blue:
            m_fAILevel = 0.65f;
            break;
        case QualityGrade::Purple:
            m_fAILevel = 0.7f;
            break;
        default:
            m_fAILevel = 0.5f;
            break;
    }
    // A higher level gives a shorter period: White with 0.55 gets 2 + 0.45 * 38 = 19 frames,
    // Purple with 0.7 gets 13.
    m_iAITick = static_cast<int>(Lerp(2.0001f, 40, 1 - m_fAILevel));
}

void Role::OnlyLocalAIExecute() {
    // The costly aims are worked out only in the role's own frame of each cycle, while the
    // movement below uses their last result in every frame.
    if (m_pCalculateFocusPos && FrameTime::m_iTimeframeCountRemainder19 == m_iCalculateFocusPosTickOffset) {
        m_pCalculateFocusPos();
    }
    if (m_pCalculateMovePos && FrameTime::m_iTimeframeCountRemainder10 == m_iCalculateMovePosTickOffset) {
        m_pCalculateMovePos();
    }
    // Checked before the choice below, so that a role whose agent has left the rungs, or who has
    // no agent, walks again in this same frame.
    if (m_bIsClimb && !(m_pNavMeshAgent && m_pNavMeshAgent->IsOnRungs())) LetGoOfLadder(*this);
    if (m_bIsClimb) {
        Climb(m_vAIDestination);
    } else if (IDrivable* drivable = m_pDrivable.Get()) {
        drivable->Move(m_vAIDestination);
    } else {
        Move(m_vAIDestination);
    }
    // With period 19 and offset 7 the tree is due in the frames 7, 26, 45 and so on. A behavior
    // that is still running is ticked in every frame regardless.
    const bool isDue = FrameTime::m_iTimeframeCount % m_iAITick == m_iAITickOffset;
    BehaviorTree* tree = m_pBehaviourTree.Get();
    if (tree && (m_bIsBehaviorRunning || isDue)) tree->Tick();
}

void Role::AllExecute() {
    ReloadTimeHandle();
    SelfHealHandle();
    LookAtPosHandle();
    AimSolverHandle();
    if (m_bIsVisable) JumpAnimatorHandle();
    if (IsLocalPlayer()) PlayerHandle();
    if (FrameTime::m_bTimeframeCountRemainder6) ForgetNearest();
    if (m_pRagdollClock.CheckFire()) UseRagdoll(false);
}

void Role::PlayerHandle() {
    NeedsHandle();
    if (m_bIsClimb && m_bLoseBalance) LeaveLadder();  // or he would climb on where he has fallen
    // Only a probe: button K shows what it would do, and nothing is used yet.
    if (!LoseControl()) InteractiveCheck(true);
    ProbeNearest();
}

// A reload is over in the first frame after its time, once.
void Role::ReloadTimeHandle() {
    Item* item = m_pAcitveItem.Get();
    if (!item || !IsReloading(*item)) return;
    float& left = item->m_pCurrentData.m_fReloadTime;
    // The frame in which the time runs out only counts down; the next one fills the magazine. With
    // 0.01 left and a frame of 0.02 the value becomes -0.01 and waits for the following frame.
    if (left > 0) {
        left -= FrameTime::m_fDeltaTime;
        return;
    }
    // This mark makes IsReloading false, which keeps the magazine from being filled again in later
    // frames.
    left = Item::kNotReloading;
    ReloadMagazine(*item, false);
}

bool Role::IsReloading(const Item& item) {
    return item.m_pCurrentData.m_fReloadTime != Item::kNotReloading;
}

void Role::SelfHealHandle() {
    // A self-heal of 2 with 10 additional stamina gives 2 + 0.3 * 10 = 5 for each beat of the
    // clock. Nothing is healed within 30 seconds after an attack.
    const float heal = m_pInitialData->m_fSelfHeal + 0.3f * m_fAdditionalStamina;
    if ((m_pInitialData->m_fSelfHeal == 0 && m_fAdditionalStamina == 0) || !m_pSelfHealClock.IsOver() ||
        FrameTime::m_fTime - m_fBeAttackedTime < 30 || m_pCurrentData.m_fHealth >= MaxHealth() || IsDie()) {
        return;
    }
    if (heal > 0) m_pCurrentData.m_fHealth += heal;
    m_pSelfHealClock.Restart();
    if (IsLocalPlayer()) News::PlayerChanged(PlayerNews::Health);
}

// Hunger costs health, thirst halves the speed. Both fade away in the shelter, and most people know neither.
void Role::NeedsHandle() {
    constexpr int kReminderPeriod = 300;  // frames
    const float time = FrameTime::m_fDeltaTime;
    // Adds or takes time from one need and says whether it is used up. A need with a maximum of 0
    // or less does not exist for this character. From 100 it takes about 333 seconds outside to
    // reach 0, and 200 seconds in the shelter to fill up again.
    const auto isOut = [time](float& value, float most, std::string_view message) {
        if (most <= 0) return false;
        value += time * (IsInShelter() ? 0.5f : -0.3f);
        if (value <= 0 && FrameTime::m_iTimeframeCount % kReminderPeriod == 0) News::Tell(message, 1);
        value = std::clamp(value, 0.0f, most);
        // The exact comparison works because the clamp has just set anything below to 0.
        return value == 0;
    };
    if (isOut(m_pCurrentData.m_fHunger, m_pInitialData->m_fHunger, TextTable::Hungry)) {
        m_pCurrentData.m_fHealth -= time * 3.5f;
        News::PlayerChanged(PlayerNews::Health);
    }
    if (isOut(m_pCurrentData.m_fThirst, m_pInitialData->m_fThirst, TextTable::Thirsty)) {
        m_fTemporarySpeed = 0;  // or it would halve what is halved already
        m_fTemporarySpeed = MaxSpeed() * -0.5f;
        // Started anew in every frame of thirst, so the two seconds run down only after he has
        // drunk or reached the shelter.
        m_pTemporarySpeedClock.Restart(2);
    }
}

void Role::LookAtPosHandle() {
    if (m_bIsClimb) {
        m_vLookAtPos = EyeOf(*this) + ForwardCache();
    } else if (m_bIsAi) {
        // On foot the gaze follows smoothly: at 0.02 seconds per frame it covers 6 percent of the
        // remaining way. A rider looks at the new point at once.
        m_vLookAtPos = m_pDrivable ? m_vAIFocusPos : Lerp(m_vLookAtPos, m_vAIFocusPos, 3 * FrameTime::m_fDeltaTime);
    } else {
        m_vLookAtPos = AimedPoint();
    }
}

void Role::AimSolverHandle() {
    AimSolver* solver = m_pAimSolver.Get();
    if (!solver) return;
    const bool aims = m_bStartFocusIK && !m_bRun;
    solver->m_vTarget = m_vLookAtPos;
    // While the full-body layer is in use the solver is switched off but keeps its weight, and
    // goes on from there afterwards.
    if (m_iSetLayerWeightFullBodyAnimator != 0) return SetEnabledAimSolver(false);
    if (m_bIsVisable) {
        // Aiming fades in within half a second and out within a quarter. Whoever is not visible
        // gets the final weight at once.
        solver->m_fWeight = Clamp01(solver->m_fWeight + FrameTime::m_fDeltaTime * (aims ? 2.0f : -4.0f));
    } else {
        solver->m_fWeight = aims ? 1.0f : 0.0f;
    }
    SetEnabledAimSolver(solver->m_fWeight >= 0.01f);
}

void Role::JumpAnimatorHandle() {
    if (m_bIsClimb) return;
    if (!m_bIsGrounded) {
        if (m_pCharacterController) m_pAnimator->SetFloat(StaticInfo::Jump, m_pCharacterController->Velocity().y);
    } else {
        float leg = m_fMovementZ / 0.6f;
        if (IsLocalPlayer()) {  // the leg that is in front leads the jump
            // Only the fraction of the shifted time counts: 0.7 becomes 1.14, so 0.14 and a
            // positive leg; 0.2 becomes 0.64 and a negative one.
            const float phase = m_pAnimator->CurrentState(kBaseLayer).m_fNormalizedTime + 0.44f;
            leg = phase - std::floor(phase) < 0.5f ? std::abs(leg) : -std::abs(leg);
        }
        if (leg != m_fJumpLegAnimator) m_pAnimator->SetFloat(StaticInfo::JumpLeg, m_fJumpLegAnimator = leg);
    }
    SetGroundedAnimator(m_bIsGrounded);
}

void Role::ForgetNearest() {
    // Assigns only the NearestFound part of the role, so a field added there is forgotten too,
    // without a change here.
    static_cast<NearestFound&>(*this) = {};
}

void Role::SetLeader() {
    Match& match = *Match::Instance();
    if (IsLocalPlayer()) return LeadTeam();
    if (m_eTeam == match.m_ePlayerTeam) {
        m_pLeaderCharacter = match.m_pPlayer.Get();
        return;
    }
    const auto mates = match.RefreshUsableCharacterList(m_eTeam, true, true);
    // The first usable mate leads and has no leader himself. With an empty list the old leader
    // stays as it is.
    if (!mates.empty()) m_pLeaderCharacter = mates.front() == this ? nullptr : mates.front();
}

void Role::ReassignLeader() {
    // In the other teams it acts only for a role without a leader, which is how SetLeader marks
    // the one who leads.
    if (GameManager::Instance->m_bCombat && m_eTeam != Match::Instance()->m_ePlayerTeam && !m_pLeaderCharacter) {
        LeadTeam();
    }
}

// Everybody of the team chooses a leader anew.
void Role::LeadTeam() {
    const auto mates = Match::Instance()->RefreshUsableCharacterList(m_eTeam, true, true);
    for (Character* mate : mates) {
        // The player has to be left out: his SetLeader calls LeadTeam, and the two would call each
        // other without end.
        if (!mate->IsLocalPlayer() && !mate->m_bIsClone && !mate->m_bIsSummon) mate->SetLeader();
    }
}

void Role::ResetCurrentData(const CharacterPersist* persist, bool keepMaximum) {
    if (!keepMaximum) Character::ResetCurrentData(persist, false);
    CharacterData& now = m_pCurrentData;
    if (persist) {
        ApplyTalents(*this, *persist);
        now.m_fCloseness += persist->CL;
        now.m_fHunger = persist->Hunger;
        now.m_fThirst = persist->Thirst;
    } else {
        now.m_fHunger = m_pInitialData->m_fHunger;
        now.m_fThirst = m_pInitialData->m_fThirst;
    }
    const bool isStored = persist && !keepMaximum;
    // Stored health counts only when the maximum is not to be kept, and a stored value of 0 or
    // less becomes 1, so that nobody comes into play dead. In the other cases he starts with full
    // health and mana.
    now.SetHealth(!isStored ? MaxHealth() : persist->Hl > 0 ? persist->Hl : 1);
    now.m_fMana = isStored ? persist->Ma : MaxMana();
    now.m_iBackPackCount = m_pInitialData->m_iBackPackCount;
}

void Role::SetMatchSettleData() {
    if (dynamic_cast<IDrivable*>(this)) return;
    MatchSettleData data;
    data.m_iId = m_iId;
    data.m_eTeam = m_eTeam;
    data.m_sName = m_pInitialData->m_sName;
    // An entry that already exists under this id stays untouched, as emplace does not overwrite.
    GameManager::Instance->m_pMatchSettleDataDict.emplace(m_iId, std::move(data));
}

void Role::SetModelVisible(bool visible) {
    Character::SetModelVisible(visible);
    for (const StackItem& stack : m_pBackPackDataList) {
        if (stack.m_pItem) stack.m_pItem->Optimize(visible);
    }
}

void Role::ResetScript(bool enable) {
    Character::ResetScript(enable);
    if (!m_bAnimal) SetEnabledAimSolver(enable);
}

bool Role::IsInPlay() const {
    const Match* match = Match::Instance();
    return !IsDie() && match && match->m_eMatchState == EMatchState::Start;
}

void Role::StandStill() {
    if (!m_bIsVisable) return;
    m_fMovementX = m_fMovementZ = 0;
    m_pAnimator->SetFloat(StaticInfo::MovementX, 0);
    m_pAnimator->SetFloat(StaticInfo::MovementZ, 0);
}

// Whoever stops in the air falls on, or he would hang there.
static bool FallsOn(const Role& role) {
    constexpr float kKnee = 0.5f, kStep = 0.2f;  // nearer than "grounded", which a low jump never leaves
    constexpr LayerMask kFirm = StaticInfo::GroundWholeBodyObstaclePropLadderLayerMask | StaticInfo::BuildLayerMask;
    Body* body = role.m_pCharacterController.Get();
    if (!body || body->IsKinematic()) return false;
    const Vec3 knee = role.LocalPosCache() + Vec3(0, kKnee, 0);
    // The ray starts half a metre above the feet and reaches 0.7 metres down, so firm ground up to
    // 0.2 metres below the feet counts as standing. Otherwise the sideways speed goes and the fall
    // goes on.
    if (Physics::Raycast(knee, StaticInfo::m_vDown, kKnee + kStep, kFirm, ETriggers::Ignore)) return false;
    body->SetVelocity({0, body->Velocity().y, 0});
    return true;
}

void Role::StopForAttack() {
    if (!IsInPlay()) return;
    m_pCurrentData.m_fSpeed = 0;
    // A kinematic body is no longer moved by gravity, so this is done only when FallsOn finds that
    // he is not in the air.
    if (m_pCharacterController && !FallsOn(*this)) m_pCharacterController->SetKinematic(true);
    SetIsStoppedNavMeshAgent(true);
}

void Role::StopForInteractive() {
    if (!IsInPlay()) return;
    m_pCurrentData.m_fSpeed = 0;
    SetIsStoppedNavMeshAgent(true);
    StandStill();
    if (!FallsOn(*this)) CharacterControllerEnable(false);
}

void Role::SetToInactive() {
    if (IsLocalPlayer()) {
        // The entry may be missing, as mounts get none, so it is looked up without creating one.
        const auto settle = GameManager::Instance->m_pMatchSettleDataDict.find(m_iId);
        if (settle != GameManager::Instance->m_pMatchSettleDataDict.end()) settle->second.m_iKillCount = 0;
        OfferReturn();
    } else {
        Match& match = *Match::Instance();
        (m_eTeam == Team::TeamA ? match.m_pTeamADeathList : match.m_pTeamBDeathList).push_back(m_eCharacterType);
    }
    Character::SetToInactive();
    ReassignLeader();
}

// The player died. In a custom battle he goes on as the next of his side; elsewhere a video brings him back.
void Role::OfferReturn() {
    Match& match = *Match::Instance();
    // Without this a question or a revival could begin after the round is decided.
    if (match.m_eMatchState == EMatchState::RoundEnd) return;  // a last arrow: there is nothing to come back to
    AdManager* ads = AdManager::Instance();
    const EMatchConditionFinish mode = GameManager::Instance->m_eMatchConditionFinish;
    if (mode == EMatchConditionFinish::KillAll) {
        const std::vector<Character*>& mates = match.m_pAllCharacterDict[Team::TeamA];
        const auto next = std::ranges::find_if(mates, [](const Character* mate) { return !mate->IsDie(); });
        if (next == mates.end()) return match.RoundEnd(Team::None);
        Character& replaced = **next;
        // The type is handed to the clock before the mate is collected, because the player returns
        // as that character and in the mate's stead.
        m_pReviveActionClock->Begin(4, 1, replaced.m_eCharacterType, m_eTeam);
        replaced.Collect();
    } else if (mode != EMatchConditionFinish::Flag) {
        News::Ask(
            TextTable::ReviveForAd, [] { AdManager::Instance()->ShowRewardedAd(AdRewardType::ReviveAll); },
            [] {
                Match::Instance()->RoundEnd(Team::None);
                News::EndQuestion();
            });
        // The question already offers a video, so no full-screen ad follows it.
        return;
    }
    const int everyNth = mode == EMatchConditionFinish::Flag ? 2 : 0;
    if (ads) ads->ShowFullScreenAdDelayed(FullScreenAdReason::PlayerDie, 0.5f, everyNth);
}

bool Role::IsReturning() const {
    // Without a match there is no such clock, and nobody returns.
    return m_pReviveActionClock && !m_pReviveActionClock->IsOver();
}

void Role::InactiveImmediateThing() {
    // The flag lets the leaving happen once, even if several paths lead here.
    if (m_bInactiveThingDone) return;
    // The mount is freed first, while the role still knows what it rides.
    if (IDrivable* drivable = m_pDrivable.Get()) drivable->DriverExit(*this);
    Match::Instance()->LeavePlay(*this);
    if (Item* item = m_pAcitveItem.Get(); item && item->IsPartOfBody()) item->SetToInactive();
    Character::InactiveImmediateThing();
}

void Role::OnPush() {
    Character::OnPush();
    // Sets the RoleLife part back to its defaults, so that the next life starts without traces of
    // the last. Members declared in Role itself, such as its clocks, are not touched by this.
    static_cast<RoleLife&>(*this) = {};
}

void Role::LetGo() {
    Character::LetGo();
    SetCrouch(false);
    if (BodySolver* solver = m_pFullBodyIK.Get()) solver->m_Left = {};
    if (Object* arrow = m_pArrowModel.Get()) arrow->SetActive(false);
    UnLoadAllItem();
    // All but the one that brings the player back: his old body is gone by then.
    for (ActionClockBase* clock : std::initializer_list<ActionClockBase*>{
             m_pReloadSlotActionClock.get(), m_pSingleShellReloadActionClock.get(), m_pGatherActionClock.get(),
             m_pCombatActionClock.get(), m_pSiegeActionClock.get()}) {
        // Some of these clocks are made only under certain conditions, so each may be null. A
        // clock left running would act later on a role that has already let go of everything.
        if (clock) clock->Reset();
    }
}

}  // namespace brakken
