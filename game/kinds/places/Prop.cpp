/*
 * Runs a prop from its first frame until it breaks, comes back or is pushed about. Use starts work
 * by hand, BeWorkedOn brings its effect and BeHit wears down health; these lead to PropDestroy,
 * which hands out items, throws or removes the object and notes when it returns. The record found
 * in OnFirstFrame decides the case in nearly all steps, so it must be set first. The match holds
 * the firm, loose and broken props, which TickProps walks to revive, loosen and settle them.
 */
#include "game/kinds/places/Prop.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Random.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/core/Registry.h"
#include "game/base/core/Sight.h"
#include "game/base/save/CoolDowns.h"
#include "game/base/view/CameraManager.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/Explosions.h"
#include "game/kinds/places/PropLooks.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>
#include <limits>

namespace brakken {

namespace {

using Kind = EPropInteractType;

bool IsOneOf(EPropInteractType kind, std::initializer_list<EPropInteractType> kinds) {
    return Contains(kinds, kind);
}

}  // namespace

void Prop::Describe(Fields& f) {
    Unit::Describe(f);
    f("SqrRadius", &Prop::m_fSqrRadius);
}

const PropInitialData& Prop::FindRecord() {
    const std::string_view name = GetObject().Name();
    // What follows a # is left out, so several objects can share a type: "Rock#2" is looked up as
    // "Rock". Without a # the whole name counts.
    m_ePropType = ParseEnumOrNone<EPropType>(name.substr(0, name.find('#')));
    return StaticInfo::Instance().m_pPropInitialData[m_ePropType];
}

// Those left out aren't entered in the registry on the first frame, so NearestProp doesn't offer
// them for use.
bool Prop::IsListed() const {
    return !IsOneOf(m_pPropInitial->m_eInteractType, {Kind::AddRigidbody, Kind::Explosion, Kind::Pushable});
}

bool Prop::IsContainer() const {
    return m_pPropInitial->m_eInteractType == Kind::Search;
}

// True while a broken prop waits for its return. PropDestroy relies on this to hand things out
// once.
bool Prop::IsAway() {
    const Match* match = Match::Instance();
    return match && match->m_pPropRefreshIntervalDict.contains(this);
}

void Prop::OnFirstFrame() {
    constexpr float kSqrReachOfFeet = 4;
    m_pPropInitial = &FindRecord();
    GetTransform().SetParent(nullptr);
    // The id must be known before IsAbsent, which builds its key from it. It comes from the
    // position, so a prop that is moved in the scene gets another key.
    m_iId = PositionId(LocalPosCache());
    if (IsAbsent()) {
        ShowRemains();
        return Vanish();
    }
    m_fHealth = m_pPropInitial->m_fMaxHealth;
    if (IsListed()) Registry::Enter(*this);
    Match* match = Match::Instance();  // elsewhere nobody comes to push it
    if (match && m_pPropInitial->m_eInteractType == Kind::Pushable) {
        // A square: the player's feet loosen it from at least 2 away, even if the scene gives a
        // smaller radius.
        m_fSqrRadius = std::max(m_fSqrRadius, kSqrReachOfFeet);
        match->m_pPushablePropHashSet.insert(this);
    }
}

void Prop::OnDestroy() {
    // The match keeps plain pointers, so a prop must leave these sets before it dies. When the
    // match itself has gone first, there is nothing to leave.
    Match* match = Match::Instance();
    if (!match) return;
    match->m_pPushablePropHashSet.erase(this);
    match->m_pRigidbodyPropHashSet.erase(this);
    match->m_pPropRefreshIntervalDict.erase(this);
}

std::string Prop::ReturnKey() const {
    const GameManager& game = *GameManager::Instance;
    return Format("O{0}_{1}_{2}", static_cast<int>(game.m_eTown), game.m_iSceneNumberName, m_iId);
}

bool Prop::IsAbsent() const {
    const int pause = m_pPropInitial->m_iRefreshInterval;
    // Broken on an earlier visit and not due yet. Apart from that, chance may leave the prop out
    // each time the scene starts; a chance of 0 never does.
    if (pause > 0 && GameManager::Instance && !IsCoolDownOver(ReturnKey(), pause)) return true;
    return Random::Range(0, 100) < m_pPropInitial->m_byAbsentChance;
}

void Prop::Vanish() {
    // Takes away just this component where the record says that the object stays, as its look is
    // still needed.
    if (m_pPropInitial->m_bKeepObject) {
        World::Remove(this);
    } else {
        World::Remove(&GetObject());
    }
}

// By hand.

std::optional<UseOffer> Prop::OfferUse(const Role& user) {
    if (m_pPropInitial->m_fInteractTime < 0) return std::nullopt;
    if (user.IsLocalPlayer()) {
        const Vec3 middle = LocalPosCache() + Vec3(0, user.m_fFocusOffset / 2, 0);
        const RayHit hit = Physics::Linecast(EyeOf(user), middle, StaticInfo::GroundLayerMask, ETriggers::Ignore);
        // Ground between eye and prop hides it. If the collider that was hit contains the middle
        // itself, as when the prop is partly sunk in it, the prop still counts as seen.
        if (hit && !hit.m_pCollider->Contains(middle)) return std::nullopt;
        Keep(*this);
    }
    return UseOffer{std::string(IsOpen(*this) ? std::string_view() : std::string_view(TextTable::Collect))};
}

void Prop::Use(Role& user) {
    constexpr float kShortest = 3.5f;
    const EPropInteractType kind = m_pPropInitial->m_eInteractType;
    const bool isWork = IsOneOf(
        kind, {Kind::DestroyAddBackPackOrDrop, Kind::DestroyDrop, Kind::HitAddBackPack, Kind::Logging, Kind::Mining});
    if (kind == Kind::Search) {
        InitSearch();
        if (user.IsLocalPlayer()) return Open(*this);
    }
    // Set before the movement starts, so that it is known which prop is meant when the hand or
    // tool arrives.
    user.m_pDesireInteractiveProp = this;
    if (m_pPropInitial->m_fInteractTime > 0) {
        // A record of 2 seconds still takes 3.5, one of 5 takes 5.
        user.Gather(std::max(m_pPropInitial->m_fInteractTime, kShortest));
    } else if (!isWork) {
        user.SynchronizeTriggerToOthers(AnimatorAction::PickUp, kUpperBodyLayer);
    } else if (!user.m_pDrivable) {
        user.SynchronizeTriggerToOthers(kind == Kind::Mining ? AnimatorAction::Dig : AnimatorAction::Chop, kBaseLayer);
    } else if (user.IsLocalPlayer()) {
        News::Tell(TextTable::MiningWhileRiding);
    }
}

// A hand that reaches out, or the blow of an axe or pick.
void Prop::BeWorkedOn(Role& user, EWork work) {
    constexpr float kBareHands = 10, kRightTool = 3;
    if (work == EWork::Gather) return PropDestroy(&user);
    if (work == EWork::Take) {
        if (!IsContainer()) PropDestroy(&user);  // whoever only reaches into a chest leaves it there
        return;
    }
    const Item* tool = user.m_pAcitveItem.Get();
    const ETrunkItemType right = work == EWork::Chop ? ETrunkItemType::Axe : ETrunkItemType::Hammer;
    float damage = tool ? tool->Attack() : kBareHands;
    // An axe with an attack of 20 chops with 60. On a prop of kind Logging, BeHit doubles that
    // again to 120.
    if (tool && HasTrunkItemType(tool->m_pInitialData->m_iTrunkItemType, right)) damage *= kRightTool;
    if (SoundManager* sounds = SoundManager::Instance()) {
        work == EWork::Chop ? sounds->PlayChop(&user) : sounds->PlayBlacksmith(&user);
    }
    BeHit(user, damage);
}

// By blows.

void Prop::BeHit(Role& attacker, float damage) {
    constexpr float kJolt = 1.25f;
    const PropInitialData& record = *m_pPropInitial;
    const EPropInteractType kind = record.m_eInteractType;
    // Health at or below 0 means that it is broken already; a further blow would hand out its
    // things and experience again.
    if (kind == Kind::SpendTimeGather || m_fHealth <= 0) return;
    const bool isMine = attacker.IsLocalPlayer();
    if (isMine) {
        m_fBeAttackedTime = FrameTime::m_fTime;
        News::PlayerWearsDown(*this);
    }
    if (IsOneOf(kind, {Kind::HitAddBackPack, Kind::Mining, Kind::Logging})) {
        if (const Item* tool = attacker.m_pAcitveItem.Get()) {
            if (isMine && HasRootItemType(tool->m_iRootItemType, ERootItemType::Melee)) JoltView(kJolt, 0);
            const int trunks = tool->m_pInitialData->m_iTrunkItemType;
            if ((kind == Kind::Mining && HasTrunkItemType(trunks, ETrunkItemType::Hammer)) ||
                (kind == Kind::Logging && HasTrunkItemType(trunks, ETrunkItemType::Axe))) {
                damage *= 2;
            }
        }
        // The last blow at ore is left out, since PropDestroy gives for it. With a health of 50
        // and blows of 20, the first two give here and the third there.
        if (!record.m_pItemTypeList.empty() && (kind != Kind::Mining || damage < m_fHealth)) AddBackPack(attacker);
    }
    if (isMine) News::PlayerHits(damage);
    ShowPropHit(*this, attacker.LocalPosCache());
    m_fHealth -= damage;
    if (m_fHealth > 0) return;

    // Experience goes to the local player and to heroes; others break the prop without learning.
    const bool learns = isMine || attacker.m_pInitialData->m_eSpecialCharacter == SpecialCharacterKind::Hero;
    if (record.m_iExp > 0 && learns && !GameManager::Instance->IsCustomBattle()) {
        if (isMine) News::Tell(Format(TextTable::ExperienceGained, record.m_iExp));
        attacker.LevelUp(record.m_iExp);
    }
    PropDestroy(&attacker);
}

void Prop::PropDestroy(Role* attacker) {
    if (IsAway()) return;  // two reached for the same pumpkin
    const PropInitialData& record = *m_pPropInitial;
    const EPropInteractType kind = record.m_eInteractType;
    if (attacker && !record.m_pItemTypeList.empty()) {
        // Squares again: with an m_fSqrRadius of 4 the squared distance must be below 6. Whoever
        // shot it from further off finds the things on the ground.
        const bool isClose = SqrLength(attacker->LocalPosCache() - LocalPosCache()) - m_fSqrRadius < 2;
        if (IsOneOf(kind, {Kind::SpendTimeGather, Kind::Mining, Kind::Logging}) ||
            (kind == Kind::DestroyAddBackPackOrDrop && isClose)) {
            AddBackPack(*attacker);
        } else if (IsOneOf(kind, {Kind::DestroyDrop, Kind::DestroyAddBackPackOrDrop})) {
            DropItems();
        }
    }
    // Before Vanish and SetActive, as the throw needs the object while it is still there.
    const bool falls = AddRigidbody(attacker);
    Registry::Leave(*this);
    ShowPropBreak(*this);
    // What falls shows by itself what becomes of it; of a tree the stump stays, of ore the rubble.
    if (!falls || IsOneOf(kind, {Kind::Logging, Kind::Pushable})) ShowRemains();
    // A pushable thing isn't used up: it stays in the scene and goes on between firm and loose.
    if (kind == Kind::Pushable) return;
    if (record.m_iRefreshInterval <= 0) return Vanish();
    // Two records of one pause: the cool-down is what IsAbsent asks when the scene is entered
    // again, the entry in the match brings the prop back while one stays.
    SetCoolDown(ReturnKey(), record.m_iRefreshInterval);
    const float back = FrameTime::m_fPlayedTime + static_cast<float>(record.m_iRefreshInterval);
    Match* match = Match::Instance();
    if (!match || !match->m_pPropRefreshIntervalDict.try_emplace(this, back).second) return;
    if (!record.m_bKeepObject) GetObject().SetActive(false);
}

void Prop::Revive() {
    m_fHealth = m_pPropInitial->m_fMaxHealth;
    if (m_pRemains) World::Remove(m_pRemains.Get());
    // Changes the map that TickProps is walking, so the caller must stop its loop after this.
    Match::Instance()->m_pPropRefreshIntervalDict.erase(this);
    Registry::Enter(*this);
    GetObject().SetActive(true);
}

void Prop::ShowRemains() {
    if (m_pPropInitial->m_bKeepObject) return;
    m_pRemains = LeaveRemains(*this);
}

// Falling, flying, rolling.

bool Prop::AddRigidbody(Role* attacker) {
    const EPropInteractType kind = m_pPropInitial->m_eInteractType;
    if (!attacker || m_pPropInitial->m_bKeepObject ||
        !IsOneOf(kind, {Kind::DestroyAddBackPackOrDrop, Kind::DestroyDrop, Kind::HitAddBackPack, Kind::Logging,
                        Kind::AddRigidbody, Kind::Explosion, Kind::Pushable})) {
        return false;
    }
    // Felling by the player's mates also throws the tree. For the other kinds just the local
    // player sets things moving, and without that the remains are shown at once.
    const bool counts = kind == Kind::Logging ? attacker->IsMateAIOrIsLocalPlayer() : attacker->IsLocalPlayer();
    if (!counts) return false;
    if (kind == Kind::Pushable) {
        Loosen();
    } else {
        ThrowProp(*this, attacker->LocalPosCache());
    }
    if (kind == Kind::Explosion) Explode(*attacker);
    return true;
}

void Prop::Loosen() {
    constexpr float kLoose = 8;  // seconds at least
    // Already loose; a second body mustn't be added.
    if (m_pRigidbody) return;
    GetObject().SetLayer(StaticInfo::ObstacleLayer);
    m_pRigidbody = GetObject().AddComponent<Body>();
    m_pRigidbody->SetDrag(1);
    m_pRigidbody->SetAngularDrag(1);
    // A mass of 0 in the record leaves the body's own.
    if (m_pPropInitial->m_byMass != 0) m_pRigidbody->SetMass(m_pPropInitial->m_byMass);
    m_fDestoryTime = FrameTime::m_fTime + kLoose;
    // Moves it from the firm to the loose set. Settle does the reverse, so that a pushable prop is
    // in one of the two at a time.
    Match::Instance()->m_pPushablePropHashSet.erase(this);
    Match::Instance()->m_pRigidbodyPropHashSet.insert(this);
}

void Prop::Explode(Role& attacker) const {
    const PropInitialData& record = *m_pPropInitial;
    Pools::Take<Explosion>(3)->CastDamage(
        attacker, LocalPosCache(), record.m_ustForce == 0 ? 100.0f : static_cast<float>(record.m_ustForce),
        record.m_byExplosionRadius == 0 ? 5.0f : static_cast<float>(record.m_byExplosionRadius), QualityGrade::None);
}

bool Prop::IsSettled() const {
    constexpr float kBottom = -999;
    // The time must be over in either case, since a body may lie still before it has been pushed.
    // One that fell out of the world never sleeps, so its depth counts as rest; else it would keep
    // all others loose.
    return m_fDestoryTime < FrameTime::m_fTime &&
           (!m_pRigidbody || m_pRigidbody->IsSleeping() || LocalPosCache().y < kBottom);
}

void Prop::Settle() {
    if (m_pRigidbody) World::Remove(m_pRigidbody.Get());
    GetObject().SetLayer(StaticInfo::PropLayer);
    Match::Instance()->m_pRigidbodyPropHashSet.erase(this);
    Match::Instance()->m_pPushablePropHashSet.insert(this);
}

// What the player comes near to becomes loose, one thing at a time. All become firm again once they lie still and he
// has left the last one.
void TickProps() {
    Match& match = *Match::Instance();
    for (const auto& [prop, back] : match.m_pPropRefreshIntervalDict) {
        if (back >= FrameTime::m_fPlayedTime) continue;
        prop->Revive();
        // One prop a call. The loop couldn't go on anyway, as Revive has erased the entry it
        // stands on.
        break;
    }
    if (!match.m_pPlayer || FrameTime::m_iTimeframeCountRemainder3 != 0) return;
    const auto isNear = [player = match.m_pPlayer->LocalPosCache()](const Prop* prop) {
        return SqrDistance(prop->LocalPosCache(), player) < prop->m_fSqrRadius;
    };
    const auto &firm = match.m_pPushablePropHashSet, &loose = match.m_pRigidbodyPropHashSet;
    const auto pushed = std::ranges::find_if(firm, isNear);
    if (pushed != firm.end()) (*pushed)->AddRigidbody(match.m_pPlayer.Get());
    // The last in the set is the one loosened most recently. While he is near it nothing settles,
    // or it would turn firm and loose under his feet.
    if (loose.empty() || !std::ranges::all_of(loose, &Prop::IsSettled) || isNear(loose[loose.size() - 1])) return;
    // Goes through a copy, because Settle erases from the loose set.
    for (Prop* prop : std::vector(loose.begin(), loose.end())) prop->Settle();
}

Lent<Prop*> RefreshPropList(EPropType type) {
    Lent<Prop*> result;
    std::ranges::copy_if(All<Prop>(), std::back_inserter(result),
                         [type](const Prop* prop) { return type == EPropType::None || prop->m_ePropType == type; });
    return result;
}

// Targets of a match.

void DestroyProp::OnFirstFrame() {
    Prop::OnFirstFrame();
    // Prop::OnFirstFrame may have removed it as absent, and then it must not become a target.
    if (IsAlive()) Match::Instance()->m_pAllDestroyUnitList.push_back(this);
}

void DestroyProp::OnDisabled() {
    if (Match* match = Match::Instance()) std::erase(match->m_pAllDestroyUnitList, this);
}

void DefendProp::OnFirstFrame() {
    // Doesn't call Prop::OnFirstFrame, so neither chance nor a cool-down can leave out what has to
    // be defended.
    m_pPropInitial = &FindRecord();
    m_fHealth = m_pPropInitial->m_fMaxHealth;
    GetTransform().SetParent(nullptr);
    LocalPosCache();
    // Entered as a Prop and not under its own type, so that All<Prop>() finds it; OnDisabled must
    // leave under the same type.
    Registry::Enter<Prop>(*this);
    Match::Instance()->m_pAllDefendUnitList.push_back(this);
}

void DefendProp::BeHit(Role& attacker, float damage) {
    // Blows from the player's own side do nothing. Health is all that changes here; Update notices
    // the end.
    if (attacker.m_eTeam != Match::Instance()->m_ePlayerTeam) m_fHealth -= damage;
}

void DefendProp::Update() {
    if (!IsDie()) return;
    if (m_eCollectState == ECollectState::Active) {
        // Marks the first frame after its end, so that the time is set once. When that is over,
        // disabling it takes it off the lists.
        m_eCollectState = ECollectState::Inactive;
        m_fDestoryTime = FrameTime::m_fTime + StaticInfo::CharacterDestoryTime;
    } else if (m_fDestoryTime < FrameTime::m_fTime) {
        SetEnabled(false);
    }
}

void DefendProp::OnDisabled() {
    Registry::Leave<Prop>(*this);
    if (Match* match = Match::Instance()) std::erase(match->m_pAllDefendUnitList, this);
}

namespace {

Usable* NearestProp(Role& user) {
    constexpr float kArm = 1, kSqrReachOfOthers = 9;
    Prop* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (Prop* prop : All<Prop>()) {
        const float distance = SqrLength(prop->QuietPosCache() - user.LocalPosCache());
        // The arm is added to a square: an m_fSqrRadius of 4 gives 5, so about 2.2 away. Others
        // than the local player reach 3, whatever the prop.
        const float reach = user.IsLocalPlayer() ? prop->m_fSqrRadius + kArm : kSqrReachOfOthers;
        // The lesser of reach and best so far checks both at once. With nothing in reach the
        // result stays null.
        if (prop->m_pPropInitial->m_fInteractTime < 0 || distance >= std::min(reach, least)) continue;
        nearest = prop;
        least = distance;
    }
    return nearest;
}

}  // namespace

void RegisterPropComponents() {
    // Makes NearestProp the search for this kind of usable thing, so props are offered through it.
    RegisterNearby(Nearby::Prop, NearestProp);
    RegisterComponent<Prop>("Prop");
    RegisterComponent<DestroyProp>("DestroyProp");
    RegisterComponent<DefendProp>("DefendProp");
    RegisterPropLooks();
}

}  // namespace brakken
