/*
 * Carries a thing through its life: Init gives it to an owner or lays it in the world, switching
 * moves it between hand, back and hidden slot, and throwing, collecting or the pool takes it away.
 * BePickUp sets the links to owner and stack together and DetachFromOwner cuts both; OutSlot,
 * InSlot and OnAim use the owner without asking whether there is one. EnterWorld puts ownerless
 * things into the match's set. The throwing methods detach through a virtual call, so that worn
 * things can first take back what they gave.
 */
#include "game/bodies/items/Item.h"

#include "engine/animation/ClipSet.h"
#include "engine/animation/Solvers.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Random.h"
#include "engine/sound/AudioSource.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/look/Palette.h"
#include "game/base/look/items/Items.h"
#include "game/base/view/CameraManager.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/tables/catalogs/ItemCatalog.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

std::span<const EnumEntry> EnumEntriesOf(AimType) {
    static const EnumEntry entries[] = {{0, "None"}, {1, "Item"}, {2, "Character"}};
    return entries;
}

void Item::Motion::Describe(Fields& f) {
    f("SkillGroup", &Motion::m_eSkillGroup);
    f("Curve", &Motion::m_Curve);
}

void Item::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("PosOffset", &Item::m_vPosOffset);
    f("RotOffset", &Item::m_vRotOffset);
    f("BackPosOffset", &Item::m_vBackPosOffset);
    f("BackRotOffset", &Item::m_vBackRotOffset);
    f("HeldScale", &Item::m_fHeldScale);
    f("GeneratorPosOffset", &Item::m_vGeneratorPosOffset);
    f("Left", &Item::m_bLeft);
    f("AimType", &Item::m_eAimType);
    f("Aim", &Item::m_pAim);
    f("LeftIkPos", &Item::m_pLeftIkPos);
    f("RightIkPos", &Item::m_pRightIkPos);
    f("Collider", &Item::m_pCollider);
    f("Rigidbody", &Item::m_pRigidbody);
    f("MeshRenderer", &Item::m_pMeshRenderer);
    f("AnimatorOverrideController", &Item::m_pAnimatorOverrideController);
    f("ReloadAudioClipArray", &Item::m_pReloadAudioClipArray);
    f("SkillAAudioClipArray", &Item::m_pSkillAAudioClipArray);
    f("ChargeStartAudioClipArray", &Item::m_pChargeStartAudioClipArray);
    f("AudioSourceList", &Item::m_pAudioSourceList);
    f("UseImmediate", &Item::m_bUseImmediate);
    f("FullBodyAnimation", &Item::m_bFullBodyAnimation);
    f("Strafe", &Item::m_bStrafe);
    f("FocusIK", &Item::m_bFocusIK);
    f("CastStart", &Item::m_pCastStart);
    f("PhysicalSize", &Item::m_vPhysicalSize);
    f("MotionCurves", &Item::m_pVector3CurveDict);
}

void Item::OnCreate() {
    PoolUnitBase::OnCreate();
    // The model's own values are copied before play changes those in use; DetachWeapon goes back
    // to the aim type from here.
    m_eCurrentAimType = m_eAimType;
    m_pDefaultCastStart = m_pCastStart;
    m_vDefaultPhysicalSize = m_vPhysicalSize;
}

// Held and worn things have no lifetime; only what was dropped ends.
void Item::Update() {
    if (m_eCollectState == ECollectState::Inactive && m_fDestoryTime < FrameTime::m_fTime) Collect();
}

void Item::OnNewInstance() {
    m_eCollectState = ECollectState::Active;
}

void Item::OnPop() {
    PoolUnitBase::OnPop();
    Optimize(true);
}

void Item::OnPush() {
    PoolUnitBase::OnPush();
    // The match may be gone already when things return to the pool. Erasing one that isn't in the
    // set does nothing.
    if (Match* match = Match::Instance()) match->m_pAllNoOwnerItemHashSet.erase(this);
    SetEnabled(false);
    GetObject().SetLayer(StaticInfo::ItemLayer);
    m_eAmmoPenetrationGrade = QualityGrade::None;
}

void Item::RemoveFromGenerator() {
    LeaveGenerator(*this);
    if (Item* belt = m_pConveyorBelt.Get()) belt->RemoveItem(*this);
    m_pConveyorBelt.Clear();
}

void Item::SetToInactive() {
    m_eCollectState = ECollectState::Inactive;
    // Without an owner there is nothing to detach from, and only the state changes.
    if (!m_pOwner) return;
    // The -1 gives up the whole stack. From somebody visible the thing drops to the ground without
    // a push; otherwise it is collected at once.
    if (m_pOwner->m_bIsVisable) {
        InViewBeThrow(Vec3(0), -1);
    } else {
        CollectBeThrow(-1);
    }
}

void Item::Init(int id, EItemType type, Role* owner, StackItem* stack) {
    m_eItemType = type;
    // The record comes before all else: the motion times, the colour, the slot and the starting
    // values are read from it.
    m_pInitialData = &RecordOf(type);
    m_pComplexParamDict = &m_pInitialData->m_pComplexParamDict;
    ApplyMotionTimes();
    m_iId = id;
    m_iRootItemType = m_pInitialData->m_iRootItemType;
    if (MeshRenderer* renderer = m_pMeshRenderer.Get(); renderer && m_pInitialData->m_eGrade != QualityGrade::None) {
        // The palette has no entry for None, so the grade with value 1 takes entry 0.
        renderer->m_Colors[kGradeSlot] = palette::kGrades[static_cast<size_t>(m_pInitialData->m_eGrade) - 1];
    }
    if (owner && stack) {
        // With true the match's set is left alone, since a thing handed over at once hasn't been
        // through EnterWorld.
        BePickUp(*owner, *stack, true);
    } else {
        PlaceInWorld();
    }
    ResetCurrentData();
}

// Who moves by a curve is out of control for as long as it lasts. All items of a model share these parameters.
void Item::ApplyMotionTimes() const {
    // The insertion succeeds once for each asset type, so the first item of a model does the work
    // for the rest. Items without curves are tested first and so are never entered as done.
    if (m_pVector3CurveDict.empty() ||
        !ItemCatalog::Instance().m_pCurveAppliedAssetTypes.insert(m_pInitialData->m_eAssetItemType).second) {
        return;
    }
    for (const Motion& motion : m_pVector3CurveDict) {
        if (ComplexParam* param = m_pComplexParamDict->Find(motion.m_eSkillGroup)) {
            param->m_fLoseControlTime = LongestDuration(motion.m_Curve);
        }
    }
}

void Item::ResetCurrentData() {
    m_pCurrentData.m_eItemType = m_eItemType;
    m_pCurrentData.m_fHealth = m_pInitialData->m_fHealth;
    m_pCurrentData.m_iMagAmmo = 0;
    m_pCurrentData.m_fBoltFlySpeed = m_pInitialData->m_fBoltFlySpeed;
    m_pCurrentData.m_fReloadTime = kNotReloading;
    m_pFrequencyClock.Reset();
}

void Item::BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) {
    // Stack, item and owner have to know each other before InSlot, which reads the slot's index
    // and the owner's transforms.
    stack.m_pItem = this;
    m_pStackItem = &stack;
    m_pOwner = &owner;
    if (m_pMeshRenderer) m_pMeshRenderer->m_pBearer = owner.m_pSkinnedMeshRenderer.Get();
    GetObject().SetLayer(StaticInfo::ItemLayer);  // one knocked out of a hand was an obstacle
    UseImmediateAndBePickUp(staysOwnerless);
    InSlot();
    SetIsKinematicRigidbody(true);
}

void Item::UseImmediateAndBePickUp(bool staysOwnerless) {
    m_eCollectState = ECollectState::Active;
    if (!staysOwnerless) Match::Instance()->m_pAllNoOwnerItemHashSet.erase(this);
    // The spawner is told before the item is taken out of it.
    if (UnitGenerator* spawner = m_pUnitGenerator.Get()) spawner->OnBePickUp();
    RemoveFromGenerator();
}

void Item::PlaceInWorld() {
    m_eCollectState = ECollectState::Active;
    // It stays exactly where it was put, unlike a thrown one, whose body is set free to fall.
    SetIsKinematicRigidbody(true);
    EnterWorld();
}

// Free to be found by whoever looks for something to pick up.
void Item::EnterWorld() {
    SetEnabledCollider(true);
    Match::Instance()->m_pAllNoOwnerItemHashSet.insert(this);
    LocalPosCache();
}

void Item::DetachFromOwner() {
    // The stack's link back is cut first, while the stack can still be reached from here.
    if (m_pStackItem) m_pStackItem->m_pItem.Clear();
    m_pStackItem = nullptr;
    m_pDelayClock.Reset();
    m_pForceClock.Reset();
    if (Role* owner = m_pOwner.Get()) {
        // The item in hand is remembered as the previous one, so the owner isn't left with an
        // active item that is no longer his.
        if (owner->m_pAcitveItem == this) {
            owner->m_pPreAcitveItem = this;
            owner->m_pAcitveItem.Clear();
        }
        m_pPreOwner = owner;
        m_pOwner.Clear();
        if (m_pMeshRenderer) m_pMeshRenderer->m_pBearer.Clear();
        // Called after the owner is cleared, so that a thing taken from somebody translucent turns
        // back to its lit material.
        ShowStealth();
    }
    GetTransform().SetParent(nullptr);
    // Undoes the scale that OutSlot gave it for the hand.
    GetTransform().SetLocalScale(Vec3(1));
}

void Item::DetachWeapon() {
    Role* owner = m_pOwner.Get();
    // Has to be asked before detaching, which clears both the owner and his active item.
    const bool leavesHand = owner && owner->m_pAcitveItem == this && !owner->IsDie();
    if (leavesHand) {
        owner->m_bStartFocusIK = false;
        if (AimSolver* aim = owner->m_pAimSolver.Get()) aim->m_fWeight = 0;
    }
    // Named with its class, this call passes by any override of DetachFromOwner.
    Item::DetachFromOwner();
    m_eCurrentAimType = m_eAimType;
    // He reaches for something else only once this item is off him. The dead don't.
    if (leavesHand) owner->SwitchItem();
}

void Item::DetachAndDecrease(int count) {
    // Stack, owner and index are noted first because detaching clears the links. The index is
    // needed as well: if the list has shrunk below it, the stack pointer leads to a slot that no
    // longer exists and must not be touched.
    StackItem* stack = m_pStackItem;
    const Role* owner = m_pOwner.Get();
    const int index = stack ? stack->m_iIndex : 0;
    DetachFromOwner();
    // A bag that is torn off may have taken its own slot with it.
    if (!stack || (owner && index >= static_cast<int>(owner->m_pBackPackDataList.size()))) return;
    // A negative count means all of them. Of 5, a count of 2 leaves 3 and -1 leaves none, which
    // empties the slot.
    stack->m_iCount = count < 0 ? 0 : stack->m_iCount - count;
    if (stack->m_iCount <= 0) stack->SetItemType(EItemType::None);
}

void Item::CollectInBackPack() {
    // Unlike the throwing methods, this leaves the stack's count and type as they are.
    DetachFromOwner();
    Collect();
}

void Item::CollectBeThrow(int count) {
    DetachAndDecrease(count);
    Collect();
}

void Item::InViewBeThrow(const Vec3& force, int count) {
    m_fDestoryTime = FrameTime::m_fTime + StaticInfo::ItemDestoryTime;
    DetachAndDecrease(count);
    // A thing that was not in the hand had been switched off by OnSwitch.
    SetEnabled(true);
    // The body is set free before the push, since a kinematic one doesn't answer to forces.
    SetIsKinematicRigidbody(false);
    if (Body* body = m_pRigidbody.Get()) body->AddForce(force);
    EnterWorld();
}

void Item::HangOn(Transform* place, const Vec3& position, const Quat& rotation) {
    GetTransform().SetParent(place, false);
    GetTransform().SetLocalPose(position, rotation);
    // Each change of place also brings the material in line with the owner's stealth.
    ShowStealth();
}

void Item::OnSwitch(bool inHand) {
    if (inHand) {
        OutSlot();
    } else {
        InSlot();
    }
    // Comes after the move, so that the item is shown in its new place.
    SetEnabled(inHand);
}

namespace {

void PlayDrawSound(const Item& item) {
    SoundManager* sounds = SoundManager::Instance();
    if (!sounds) return;
    const int trunks = item.m_pInitialData->m_iTrunkItemType;
    constexpr int kQuiet = TrunkItemTypeMask(
        {ETrunkItemType::Mounted, ETrunkItemType::Bow, ETrunkItemType::Staff, ETrunkItemType::Crossbow});
    if (HasRootItemType(item.m_iRootItemType, ERootItemType::Primary)) {
        // Asked inside the branch, so that a quiet weapon stays silent and isn't tried as a
        // secondary or melee one.
        if (!HasAnyFlag(trunks, kQuiet)) sounds->PlaySwitchPrimary();
    } else if (HasRootItemType(item.m_iRootItemType, ERootItemType::Secondary)) {
        sounds->PlaySwitchSecondary();
    } else if (HasRootItemType(item.m_iRootItemType, ERootItemType::Melee)) {
        if (HasTrunkItemType(trunks, ETrunkItemType::Sword)) sounds->PlaySwitchMelee();
    }
}

}  // namespace

void Item::OutSlot() {
    HangOn(m_bLeft ? m_pOwner->m_pLeftHand.Get() : m_pOwner->m_pRightHand.Get(), m_vPosOffset, HeldRotation());
    GetTransform().SetLocalScale(Vec3(m_fHeldScale));
    m_pOwner->m_bStrafe = m_bStrafe;
    // What follows is crosshair and sound for the one at the screen; for others the model in the
    // hand is enough.
    if (!m_pOwner->IsLocalPlayer()) return;
    News::PlayerDraws(*this);
    PlayDrawSound(*this);
}

// Only what lies in a quick slot can hang on the back.
void Item::InSlot() {
    constexpr int kLastQuickSlot = 8;
    // What is carried must not be hit or found. OutSlot doesn't turn the collider on again;
    // EnterWorld does when the thing is dropped.
    SetEnabledCollider(false);
    m_pOwner->m_bStrafe = false;
    // Slots 0 to 8 count. A primary weapon in slot 8 hangs on the back, while in slot 9 it goes to
    // the hidden slot, as do medicines other than the medkit in any slot.
    const bool onBack =
        m_pStackItem->m_iIndex <= kLastQuickSlot && (HasRootItemType(m_iRootItemType, ERootItemType::Primary) ||
                                                     (HasRootItemType(m_iRootItemType, ERootItemType::Medicine) &&
                                                      m_pInitialData->m_eAssetItemType == EItemType::Medkit));
    if (onBack) {
        HangOn(m_pOwner->m_pBackPack0.Get(), m_vBackPosOffset, FromEuler(m_vBackRotOffset));
    } else {
        HangOn(m_pOwner->m_pHiddenSlot.Get(), Vec3(0), kNoRotation);
    }
}

void Item::OnAim() {
    constexpr float kScopeFieldOfView = 25;
    // The camera's present angle decides, not the kind of weapon: aiming at 24 degrees is through
    // a scope, at 25 it isn't.
    const bool throughScope =
        m_pOwner->m_bAim && CameraManager::Instance()->m_pAimCMV->m_fFieldOfView < kScopeFieldOfView;
    News::PlayerSees(throughScope ? Crosshair::Scope : Crosshair::Normal);
}

float Item::Attack() const {
    const Role* owner = m_pOwner.Get();
    if (!owner) return m_pInitialData->m_fAttack;
    // The owner's attack is added before his temporary factor applies, so that it raises both: 30
    // and 10 at a factor of 1.5 make 60. A thing without an owner has its record's value alone.
    return (m_pInitialData->m_fAttack + owner->m_pCurrentData.m_fAttack) * owner->m_pTemporaryAttackClock.Value();
}

void Item::SetMeshVisible(bool visible) {
    if (MeshRenderer* renderer = m_pMeshRenderer.Get()) renderer->SetEnabled(visible);
}

void Item::ShowStealth() {
    // Without an owner the answer is no, which DetachFromOwner relies on.
    const bool isHiding = m_pOwner && m_pOwner->m_eStealthState == StealthState::Translucent;
    if (MeshRenderer* renderer = m_pMeshRenderer.Get()) {
        renderer->m_pMaterial = Material::Find(isHiding ? "Translucent" : "Lit");
    }
}

// Here and in the two methods below, a model that lacks the part is passed over, so callers
// needn't ask.
void Item::SetEnabledCollider(bool enabled) {
    if (Collider* collider = m_pCollider.Get()) collider->SetEnabled(enabled);
}

void Item::SetIsTriggerCollider(bool trigger) {
    if (Collider* collider = m_pCollider.Get()) collider->SetTrigger(trigger);
}

void Item::SetIsKinematicRigidbody(bool kinematic) {
    if (Body* body = m_pRigidbody.Get()) body->SetKinematic(kinematic);
}

// The first source that is free, or the last one.
void Item::PlayAudio(const AudioClips& clips) {
    // Both lists need an entry: one to draw a clip from, the other because the search below stops
    // one before its end.
    if (clips.empty() || m_pAudioSourceList.empty()) return;
    const auto& clip = Random::OneOf(clips);
    const auto busy = [](const Ref<AudioSource>& source) { return source->IsPlaying(); };
    // The last source is left out of the search and is therefore the answer when all before it are
    // busy. Of three with two playing, the third is taken, and its clip is replaced even if it
    // plays as well.
    auto source = std::find_if_not(m_pAudioSourceList.begin(), m_pAudioSourceList.end() - 1, busy);
    (*source)->m_pClip = clip;
    (*source)->Play();
}

void Item::SetAudioSpatialBlend(const Role& owner) {
    for (const Ref<AudioSource>& source : m_pAudioSourceList) {
        // At 0 the player's own things sound the same wherever the camera stands; those of others
        // keep most of their direction and distance.
        source->m_fSpatialBlend = owner.IsLocalPlayer() ? 0 : 0.7f;
    }
}

}  // namespace brakken
