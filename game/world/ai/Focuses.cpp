// Tasks that make a role look and aim at something.
#include "engine/navigation/NavAgent.h"
#include "game/bodies/characters/Animal.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/kinds/combat/BoltWeapon.h"
#include "game/kinds/combat/Crossbow.h"
#include "game/kinds/combat/ThrowItem.h"
#include "game/tables/data/CharacterList.h"
#include "game/world/ai/Finders.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Steering.h"

namespace brakken {

namespace {

// Turns a choice of unit or direction into m_vAIFocusPos, the point a role looks and aims at. Many
// tasks are a finder joined to a focus base by Toward and need no code of their own; the classes
// below override SelectUnit, which settles the unit and the result, or SetDestination, which
// writes the point, or both. RegisterFocusTasks ties them to the names under which they are
// registered. Marksmen are told by ranges of ECharacterType with both ends included, so the order
// of that enum matters to the parabola task.
bool IsMarksman(ECharacterType type) {
    const auto isOf = [type](ECharacterType first, ECharacterType last) { return first <= type && type <= last; };
    return isOf(ECharacterType::AragonKnight_Gray, ECharacterType::AragonCrossbowman_Purple) ||
           isOf(ECharacterType::Hero0, ECharacterType::Hero30) || isOf(ECharacterType::Hero31, ECharacterType::Hero50);
}

// Aims higher the longer the shot flies. Marksmen aim ahead of riders too.
class FocusToNearestCharacterParabola : public Toward<FocusAction, By<FindNearestCharacter>> {
public:
    static void Describe(Fields& f) {
        // Describe is static and hides that of the base, so without this call the base's fields
        // would be left out.
        Toward::Describe(f);
        f("SpeedY", &FocusToNearestCharacterParabola::m_fSpeedY);
    }
    // Without a target, or with anything in hand but a bolt weapon, a crossbow or a thrown item,
    // the focus point stays as it was.
    void SetDestination() override {
        const Unit* target = m_pDestinationUnit.Get();
        Item* item = m_pRole->m_pAcitveItem.Get();
        if (!target || !item ||
            !(Object::As<BoltWeapon>(item) || Object::As<Crossbow>(item) || Object::As<ThrowItem>(item))) {
            return;
        }
        const Vec3& from = m_pRole->LocalPosCache();
        Vec3 aim = target->LocalPosCache();
        const float speed = item->m_pCurrentData.m_fBoltFlySpeed;
        // A speed of zero would mean a division by zero, so the aim then stays on the target
        // without any lift.
        if (speed > 0) {
            const float seconds = glm::length(aim - from) / speed;
            // The lift grows with the square of the distance. At 40 away and speed 20 the flight
            // takes 2 seconds, which gives 0.5 * 0.024 * 20 * 4 = 0.96.
            aim.y += 0.5f * m_fSpeedY * speed * seconds * seconds;
        }
        // The lead must be added before the next line, so that Turned acts on it together with the
        // line to the target.
        if (IsMarksman(m_pRole->m_eCharacterType)) aim += RideOf(*target);
        // Turned is given the offset from the role, not a point in the world. The aim height
        // follows afterwards, so it is not turned.
        m_pRole->m_vAIFocusPos = from + Turned(aim - from);
        m_pRole->m_vAIFocusPos.y += AimHeight(*target);
    }

private:
    // The way of his mount in a second.
    static Vec3 RideOf(const Unit& target) {
        // A unit need not be a role, and a role may ride nothing or something other than an
        // animal. In those cases the lead is zero.
        const auto* role = dynamic_cast<const Role*>(&target);
        const auto* mount = role ? dynamic_cast<const Animal*>(role->m_pDrivable.Get()) : nullptr;
        return mount ? mount->ForwardCache() * mount->m_pCurrentData.m_fSpeed : Vec3(0);
    }

    float m_fSpeedY = 0.024f;  // how fast the way of an arrow bends down
};

// Straight on, where he walks.
class FocusToMoveDir : public FocusAction {
public:
    // Success without a unit: the point comes from the way he walks, so there is nobody to find.
    Unit* SelectUnit() override {
        m_eResult = EStatus::Success;
        return nullptr;
    }
    void SetDestination() override {
        const NavAgent* agent = m_pRole->m_pNavMeshAgent.Get();
        Vec3 way = agent ? agent->DesiredVelocity() : Vec3(0);
        // Without an agent, or when its wish is shorter than 0.00001, he looks where he faces. A
        // way of zero length would put the focus point on himself.
        if (SqrLength(way) < 1e-10f) way = m_pRole->ForwardCache();
        const Vec3& from = m_pRole->LocalPosCache();
        m_pRole->m_vAIFocusPos = from + 2.0f * Turned(way);
        // The height of the way is dropped, so he looks level from his head even when the path
        // climbs.
        m_pRole->m_vAIFocusPos.y = from.y + m_pRole->HeadHeight();
    }
};

// Takes over the point its clone mother looks at, so that both face the same spot. Without a
// mother the old point stays.
class FocusSameCloneMother : public FocusAction {
public:
    void SetDestination() override {
        if (const Character* mother = m_pRole->m_pCloneMother.Get()) m_pRole->m_vAIFocusPos = mother->m_vLookAtPos;
    }
};

// Not at himself.
class FocusToHostility : public Toward<FocusAction, ByHostility, true> {
    // Toward searches first. If the answer is the role itself, the result is overwritten with
    // Failure and no unit is handed on.
    Unit* SelectUnit() override {
        Unit* found = Toward::SelectUnit();
        if (found != m_pRole) return found;
        m_eResult = EStatus::Failure;
        return nullptr;
    }
};

// Named arrays, because a string literal itself cannot be a pointer argument of a template such as
// Logged.
constexpr char kNoPortalToFace[] = "FocusToNearestNextLevelPortal Error",
               kNoAreaToFace[] = "FocusToNearestSafeArea Error", kDestPos[] = "FocusToDestPos";

// Short form for finders that are plain functions. Those with authored fields do not fit By and
// are registered through Toward directly.
template <Unit* (*Function)(Role&, bool), class Base = FocusAction, bool FailsWithout = false>
void RegisterFocus(std::string_view name) {
    RegisterTask<Toward<Base, By<Function>, FailsWithout>>(name);
}

}  // namespace

void RegisterFocusTasks() {
    RegisterFocus<FindNearestCharacter>("FocusToNearestCharacter");
    RegisterFocus<FindFarthestCharacter>("FocusToFarthestCharacter");
    RegisterFocus<FindOtherLookAtCharacter>("FocusToOtherLookAtCharacter");
    RegisterFocus<FindMight>("FocusToMight");
    RegisterFocus<FindLeader>("FocusToLeader");
    RegisterFocus<FindPlayer, FocusAction, true>("FocusToPlayer");
    RegisterFocus<FindEmptyVehicle>("FocusToNearestEmptyVehicle");
    RegisterFocus<FindVehicle>("FocusToNearestVehicle");
    RegisterFocus<FindEmptyAnimalDrivable>("FocusToNearestEmptyAnimalDrivable");
    RegisterFocus<FindDefendUnit>("FocusToNearestDefendUnit");
    RegisterFocus<FindGrenade>("FocusToNearestGrenade");
    RegisterFocus<FindEmptyMountedWeapon, FocusQuiet>("FocusToNearestEmptyMountedWeapon");
    RegisterFocus<FindFlag, FocusQuiet>("FocusToNearestFlag");
    RegisterFocus<FindTown, FocusQuiet>("FocusToTown");
    RegisterFocus<FindPrimaryAmmo, FocusQuiet, true>("FocusToNearestPrimaryAmmo");

    RegisterTask<Toward<FocusAction, ByCharacterType>>("FocusToCharacter");
    RegisterTask<Toward<FocusAction, ByHealthRate>>("FocusToNearestHealthRateLessCharacter");
    RegisterTask<Toward<FocusAction, ByMateHostility, true>>("FocusToMateHostility");
    RegisterTask<Toward<FocusAction, ByRef>>("FocusToRef");
    RegisterTask<Toward<FocusQuiet, ByItemType, true>>("FocusToNearestNoOwnerItem");
    RegisterTask<Toward<FocusQuiet, ByItemTypeFarthest, true>>("FocusToFarthestNoOwnerItem");
    RegisterTask<Toward<FocusQuiet, ByRootItemType, true>>("FocusToNearestNoOwnerItemRootType");

    for (const std::string_view name :
         {"FocusToCarryingGolem", "FocusToElectricCenter", "FocusToNearestFallenCharacter"}) {
        RegisterTask<FocusAction>(name);  // nothing to look at yet
    }
    RegisterTask<Logged<FocusQuiet, kNoPortalToFace>>("FocusToNearestNextLevelPortal");
    RegisterTask<Logged<FocusQuiet, kNoAreaToFace>>("FocusToNearestSafeArea");
    RegisterTask<Logged<Toward<FocusAction, By<FindNearestCharacterAnew>>, kDestPos>>("FocusToDestPos");

    RegisterTask<FocusToHostility>("FocusToHostility");
    RegisterTask<FocusToMoveDir>("FocusToMoveDir");
    RegisterTask<FocusToNearestCharacterParabola>("FocusToNearestCharacterParabola");
    RegisterTask<FocusSameCloneMother>("FocusSameCloneMother");
}

}  // namespace brakken
