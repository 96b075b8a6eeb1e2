/*
 * Lets a character take a seat or go into his house, and brings him out again. Both places work
 * through DriverEnter and DriverExit and share the helpers at the top: Settle ties him to the
 * place and switches his own movement off, and EmptyHands puts away what he holds. On the way out
 * TakeUpAgain unties him and asks for the remembered slot, and Rise lets him move again. Tables
 * and beds make their seats on the first frame, outside combat. Whoever looks for a place gets the
 * nearest one in reach from the lookup registered at the end.
 */
#include "game/kinds/places/Seats.h"

#include "engine/animation/Animator.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Fields.h"
#include "engine/scene/World.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/bodies/characters/Flat.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>
#include <initializer_list>
#include <limits>

namespace brakken {

namespace {

constexpr float kStepsOver = 0.4f;  // seconds from beside a seat onto it, and back

// Puts away what he holds; the result is the slot that it came from.
int EmptyHands(Role& role) {
    // An item without a stack entry has no slot to come back from, so it is left as it is and the
    // result is kNoSlot.
    const Item* item = role.m_pAcitveItem.Get();
    if (!item || !item->m_pStackItem) return kNoSlot;
    const int slot = item->m_pStackItem->m_iIndex;
    role.m_iDesireSlotIndex = slot;  // the same again: his hands are free, and he moves like it
    role.SwitchItem();
    return slot;
}

// The tie to the place goes first, even for the dead, who get nothing more. The active item is
// cleared before the slot is asked for: asking for the slot of an item already in hand is how
// EmptyHands puts it away.
void TakeUpAgain(Role& role, int slot) {
    role.m_pDrivable.Clear();  // some weapons are for those on foot
    if (role.IsDie()) return;
    role.m_pAcitveItem.Clear();
    role.m_iDesireSlotIndex = slot;
    role.SwitchItem();
}

void Settle(Role& role, IDrivable& place) {
    // Whatever he still rides or sits on is left while m_pDrivable still names it; after the
    // assignment below it would name the new place.
    role.IfHaveDrivableExit();
    role.SwitchCMV(true);  // nobody aims from there
    role.m_bRun = false;
    role.StopForInteractive();
    role.m_pDrivable = &place;
    role.CharacterControllerEnable(false);  // nothing pushes him off
    role.SetEnabledNavMeshAgent(false);
    if (role.IsLocalPlayer()) News::PlayerRides(true);
}

// The agent comes back for everyone, the character controller only for the local player.
void Rise(Role& role) {
    role.SwitchCMV(true);  // he may have looked at himself from afar
    role.SetEnabledNavMeshAgent(true);
    role.CharacterControllerEnable(role.IsLocalPlayer());
    if (role.IsLocalPlayer()) News::PlayerRides(false);
}

// The agent keeps a position of its own, so it is warped along; otherwise the two would disagree
// about where he is.
void PutAt(Role& role, const Vec3& place) {
    role.m_pTransform->SetLocalPosition(place);
    if (NavAgent* agent = role.m_pNavMeshAgent.Get()) agent->Warp(place);
}

// The player leaves his horse or bench for it. Others stay where they are.
bool IsBusy(const Role& user) {
    // Anybody else with a place is busy. The local player is busy only in a place that hears
    // knocks, such as a house.
    const IDrivable* place = user.m_pDrivable.Get();
    return place && (!user.IsLocalPlayer() || place->HearsKnocks());
}

}  // namespace

// Seats.

void Chair::Describe(Fields& f) {
    Interact::Describe(f);
    f("Radius", &Chair::m_fRadius);
    f("SitPosList", &Chair::m_pSitPosList);
    f("Lie", &Chair::m_bIsLie);
}

void Chair::OnFirstFrame() {
    Interact::OnFirstFrame();
    m_sName = m_bIsLie ? TextTable::LieDown : TextTable::SitDown;
    // At least one metre of reach: a radius left at 0, or one of 0.5, still gives 1, while 1.9
    // gives 3.61. The lookup compares this with squared distances.
    m_fSqrRadius = std::max(m_fRadius * m_fRadius, 1.0f);
    Free();
}

// Has to be called before the first frame, which derives the name and the squared reach from these
// values.
void Chair::Furnish(std::vector<Ref<Transform>> places, float radius, bool lies) {
    m_pSitPosList = std::move(places);
    m_fRadius = radius;
    m_bIsLie = lies;
}

void Chair::Free() {
    m_vLocalPosCache = GetTransform().Position();
    Registry::Enter(*this);
}

// A bench that is taken away leaves nobody in the air.
void Chair::OnDisabled() {
    // DriverExit enters the seat in the registry again, so Leave must come after it.
    if (Role* role = m_pOwner.Get()) DriverExit(*role);
    Registry::Leave(*this);
}

std::optional<UseOffer> Chair::OfferUse(const Role& user) {
    if (!m_bInteractable || IsBusy(user)) return std::nullopt;
    return UseOffer{m_sName};
}

// The nearest of the sitting places, or the chair's own transform when none are listed. At equal
// distance the earlier one in the list stays.
const Transform& Chair::PlaceFor(const Role& role) const {
    const Transform* nearest = &GetTransform();
    float least = std::numeric_limits<float>::max();
    for (const Ref<Transform>& place : m_pSitPosList) {
        const float distance = SqrLength(place->Position() - role.LocalPosCache());
        if (distance < least) {
            least = distance;
            nearest = place.Get();
        }
    }
    return *nearest;
}

void Chair::DriverEnter(Role& role, bool) {
    Settle(role, *this);
    m_pOwner = &role;
    // Taken before he is moved. DriverExit adds it to the same point: with the chair at (10, 0, 5)
    // and him at (10, 0, 6.2) it is (0, 0, 1.2), and he gets up where he had stood.
    m_vEnterOffset = role.LocalPosCache() - QuietPosCache();
    // A taken seat is out of the lookup until DriverExit enters it again.
    Registry::Leave(*this);
    const Transform& place = PlaceFor(role);
    // Both are read before his pose changes, as the animator starts from them.
    const Vec3 from = role.m_pTransform->Position();
    const Quat facing = role.m_pTransform->Rotation();
    role.m_pTransform->SetLocalPosition(place.Position());
    role.SetLocalQuaternionCache(place.Rotation());
    // The player's view would pass through him.
    if (!role.IsLocalPlayer()) role.m_pAnimator->ComeFrom(from, facing, kStepsOver);
    m_iSlotIndexCache = EmptyHands(role);  // other clips, which begin anew
    role.SynchronizeBooleanToOthers(m_bIsLie ? StaticInfo::LieHash : StaticInfo::SitHash, true);
    m_bInteractable = false;
}

void Chair::DriverExit(Role& role) {
    Registry::Enter(*this);
    TakeUpAgain(role, m_iSlotIndexCache);
    role.SynchronizeBooleanToOthers(m_bIsLie ? StaticInfo::LieHash : StaticInfo::SitHash, false);
    Rise(role);
    if (!role.IsDie() && !role.IsLocalPlayer()) {
        // The seat is noted before PutAt moves him, so that he comes from there. The dead and the
        // local player are not moved at all.
        const Vec3 seat = role.m_pTransform->Position();
        PutAt(role, QuietPosCache() + m_vEnterOffset);
        role.m_pAnimator->ComeFrom(seat, role.m_pTransform->Rotation(), kStepsOver);
    }
    m_pOwner.Clear();
    m_bInteractable = true;
}

// Houses.

void HouseEntrance::Describe(Fields& f) {
    Interact::Describe(f);
    f("Radius", &HouseEntrance::m_fRadius);
    f("HouseOwnerList", &HouseEntrance::m_pHouseOwnerList);
}

// The owners are noted here because in combat the first frame removes the object before it gets
// into the dictionary of entrances.
void HouseEntrance::OnCreate() {
    Interact::OnCreate();
    Match* match = Match::Instance();
    for (const ECharacterType owner : m_pHouseOwnerList) {
        if (match) match->m_pAllHouseOwnerHashSet.insert(owner);
    }
}

void HouseEntrance::OnFirstFrame() {
    if (GameManager::Instance->m_bCombat)  // its trigger would stop arrows
        return World::Remove(&GetObject());
    Interact::OnFirstFrame();
    m_sName = TextTable::Knock;
    m_fSqrRadius = std::max(m_fRadius * m_fRadius, 1.0f);
    Registry::Enter(*this);
    if (Match* match = Match::Instance()) {
        for (const ECharacterType owner : m_pHouseOwnerList) match->m_pAllHouseEntranceDict[owner].push_back(this);
    }
    // The foot of the door: with the box centre at height 1 and a height of 2, the point is at 0.
    // Without a box the point is not set here.
    if (const auto* door = GetObject().GetComponent<BoxCollider>()) {
        m_vLocalPosCache = GetTransform().ToWorld(door->Center() - Vec3(0, door->Size().y / 2, 0));
    }
}

// The dictionary holds plain pointers, so this one is taken out of every owner's list. An entrance
// that never got in is simply not found.
void HouseEntrance::OnDestroy() {
    Match* match = Match::Instance();
    if (!match) return;
    for (auto& [owner, entrances] : match->m_pAllHouseEntranceDict) std::erase(entrances, this);
}

std::optional<UseOffer> HouseEntrance::OfferUse(const Role& user) {
    if (!m_bInteractable || IsBusy(user)) return std::nullopt;
    if (user.IsLocalPlayer()) {
        Usable* talker = NearestOf(Nearby::Talk, *Player());
        if (talker && talker->OfferUse(user)) return std::nullopt;  // who stands at the door comes first
    }
    return UseOffer{m_sName};
}

// Owners go in. Anybody else only knocks, with the upper body.
void HouseEntrance::DoInteract(Role& role) {
    if (Contains(m_pHouseOwnerList, role.m_eCharacterType)) return DriverEnter(role, false);
    role.SynchronizeTriggerToOthers(AnimatorAction::KnockDoor, kUpperBodyLayer);
}

void HouseEntrance::DriverEnter(Role& role, bool) {
    Settle(role, *this);
    // Several owners can be inside at once, so each slot is kept under the id of its role. The
    // door stays in the registry and can still be knocked at.
    m_pSlotIndexCache[role.m_iId] = EmptyHands(role);
    role.SetModelVisible(false);
    role.m_bIsVisable = false;
    role.m_bHearKnockDoor = false;
}

// Before whoever knocked, or where he went in.
Vec3 HouseEntrance::PlaceOutside(const Role& role) const {
    constexpr float kStep = 0.8f;
    Vec3 door = QuietPosCache();
    // On his own height, so that the step from the door is level.
    door.y = role.LocalPosCache().y;
    const Character* guest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
        for (const Character* other : team) {
            const float distance = SqrLength(other->LocalPosCache() - role.LocalPosCache());
            // Leaves out himself, whoever rides, sits or is indoors, and all who are no nearer
            // than the best so far.
            if (other == &role || other->m_pDrivable || distance >= least) continue;
            guest = other;
            least = distance;
        }
    }
    if (!role.m_bHearKnockDoor || !guest) return door + Normalized(role.LocalPosCache() - door) * kStep;
    constexpr float kToSpeak = 1.2f;  // so near one comes to him
    const Vec3 way = Flat(guest->LocalPosCache() - door);
    // Stops 1.2 short of the guest, but between 1 and 1.6 from the door. A guest 2.5 away gives
    // 1.3; one at 4 gives 1.6, one at 1.5 gives 1.
    return door + Normalized(way) * std::clamp(glm::length(way) - kToSpeak, 1.0f, 1.6f);
}

void HouseEntrance::DriverExit(Role& role) {
    constexpr float kLooksRound = 2;  // seconds
    role.SetModelVisible(true);
    role.SetLayerWeightFullBodyAnimator(role.m_iSetLayerWeightFullBodyAnimator);
    // Takes the entry out of the map as well; if there is none, he comes out with kNoSlot.
    const auto slot = m_pSlotIndexCache.extract(role.m_iId);
    TakeUpAgain(role, slot ? slot.mapped() : kNoSlot);
    const Vec3 place = PlaceOutside(role);
    Rise(role);
    if (!role.IsDie()) {
        const Vec3 way = place - QuietPosCache();
        // Within a centimetre (0.01 squared is 1e-4) there is no direction to normalize, and he
        // keeps the one he has.
        if (SqrLength(Vec3(way.x, 0, way.z)) > 1e-4f) role.SetForwardCache(Normalized(Vec3(way.x, 0, way.z)));
        PutAt(role, place);
        if (!role.IsLocalPlayer()) role.m_pLoseControlClock.Restart(kLooksRound);
    }
    // Cleared only now, since PlaceOutside chooses by it.
    role.m_bHearKnockDoor = false;
}

namespace {

// Adds a seat to what stands here already. `places` are from its object: where one sits, and how far round he is
// turned.
struct SeatPlace {
    Vec3 m_vAt;
    float m_fYaw;
};

void AddChair(const Transform& owner, std::initializer_list<SeatPlace> places, bool lies) {
    constexpr float kReach = 1.9f;
    Object* object = World::Create("Seat");
    Vec3 middle(0);
    // The mean of the places, from which the reach is measured: benches at x -0.5 and 0.5, both at
    // z 0.8, give (0, 0, 0.8).
    for (const SeatPlace& place : places) middle += place.m_vAt / static_cast<float>(places.size());
    object->GetTransform().SetPose(owner.ToWorld(middle), owner.Rotation());
    std::vector<Ref<Transform>> points;
    // The places are children of the seat, so it is posed before them; moved afterwards, it would
    // carry them along.
    for (const SeatPlace& place : places) {
        Transform& point = World::Create("Place", &object->GetTransform())->GetTransform();
        point.SetPose(owner.ToWorld(place.m_vAt), owner.Rotation() * AngleAxis(place.m_fYaw, {0, 1, 0}));
        points.emplace_back(&point);
    }
    object->AddComponent<Chair>()->Furnish(std::move(points), kReach, lies);
}

// Both benches of a table.
class Benches : public Component {
public:
    void OnFirstFrame() override {
        constexpr float kAside = 0.5f, kFrom = 0.8f;
        if (GameManager::Instance->m_bCombat) return;
        // Each side is a chair of its own with two places. As a chair takes one person, two can
        // sit at a table, one on each side, turned half round from each other.
        AddChair(GetTransform(), {{{-kAside, 0, kFrom}, 180}, {{kAside, 0, kFrom}, 180}}, false);
        AddChair(GetTransform(), {{{-kAside, 0, -kFrom}, 0}, {{kAside, 0, -kFrom}, 0}}, false);
    }
};

class Bedstead : public Component {
public:
    void OnFirstFrame() override {
        constexpr float kHigh = 0.56f;
        if (!GameManager::Instance->m_bCombat) AddChair(GetTransform(), {{{0, kHigh, 0}, 0}}, true);
    }
};

}  // namespace

void RegisterSeats() {
    RegisterComponent<Benches>("Benches");
    RegisterComponent<Bedstead>("Bedstead");
    RegisterComponent<Chair>("Chair");
    RegisterComponent<HouseEntrance>("HouseEntrance");
    RegisterNearby(Nearby::Seat, [](Role& user) -> Usable* {
        if (IsOnLargeMap() || GameManager::Instance->m_bCombat) return nullptr;
        Usable* found = nullptr;
        float least = std::numeric_limits<float>::max();
        // Both loops share `least`, so chairs and doors compete: a chair at 1.5 (2.25 squared)
        // loses to a door at 1.2 (1.44). A place beyond its own reach is passed over however near
        // it is compared with others.
        const auto look = [&](auto& place) {
            const float distance = SqrLength(place.QuietPosCache() - user.LocalPosCache());
            if (distance >= place.m_fSqrRadius || distance >= least) return;
            least = distance;
            found = &place;
        };
        for (Chair* chair : All<Chair>()) look(*chair);
        for (HouseEntrance* entrance : All<HouseEntrance>()) look(*entrance);
        return found;
    });
}

}  // namespace brakken
