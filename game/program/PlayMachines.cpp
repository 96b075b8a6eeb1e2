/*
 * Lets a play script walk to a machine and read what the player drives or holds. The verb goto
 * looks for its machine anew at each call and returns false until the player has arrived and looks
 * at it; what can't succeed is thrown as an error. The values are read afresh whenever they are
 * asked for, and say "none" when there is nothing to read.
 */
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "engine/ui/Hands.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/program/Aim.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"

#include <limits>
#include <stdexcept>

namespace brakken {

namespace {

// Null when nobody plays, when the player drives nothing, and when what he drives is no T.
template <class T>
T* Driven() {
    return Player() ? dynamic_cast<T*>(Player()->m_pDrivable.Get()) : nullptr;
}

// The nearest that nobody has, and whose name ends so; of guns that lie there to be carried away, the whole name.
const Component* FindMachine(const std::string& name) {
    // Needs a player, which Goto checks first. Squared distances suffice, as they are only
    // compared with each other.
    const Component* found = nullptr;
    float nearest = std::numeric_limits<float>::max();
    const auto look = [&](const Component* machine, bool isFree) {
        const float distance = SqrLength(machine->GetTransform().Position() - Player()->LocalPosCache());
        if (!isFree || !machine->GetObject().Name().ends_with(name) || distance >= nearest) return;
        nearest = distance;
        found = machine;
    };
    for (const Vehicle* vehicle : World::FindAll<Vehicle>()) look(vehicle, vehicle->IsUsable());
    for (const MountedWeapon* gun : World::FindAll<MountedWeapon>()) {
        // The whole name is asked here, and the ending in look: "Browning" finds a usable
        // "M2Browning", but not one that lies there.
        const bool lies = !gun->m_bIsDeployed && !gun->m_pOwner && gun->GetObject().Name() == name;
        look(gun, gun->IsUsable() || lies);
    }
    return found;
}

// goto NAME METRES: runs to it, and looks at it.
bool Goto(const PlayScript::Words& words, float seconds) {
    constexpr float kMiddle = 0.9f, kExact = 2, kLastSteps = 3;
    if (words.empty()) throw std::runtime_error("where?");
    if (!Player()) throw std::runtime_error("nobody plays");
    if (Hands::AreBusy()) return false;
    const Component* machine = FindMachine(words[0]);
    if (!machine) throw std::runtime_error("there is none");
    const Vec3 place = machine->GetTransform().Position(), from = Player()->LocalPosCache();
    if (seconds > 90) throw std::runtime_error(Format("there is no way from {0:F1} {1:F1}", from.x, from.z));
    // He aims only in calls where WalkTo reports that he is there, since && skips AimAt before
    // that. Without METRES, 3 are near enough.
    return WalkTo(place, PlayScript::Number(words, 1, 3), seconds, kLastSteps) &&
           AimAt(place + Vec3(0, kMiddle, 0), kExact);
}

// Takes a plain function pointer, so the lambdas given to it can't capture anything; they are
// called only with a vehicle.
std::string Of(const Vehicle* vehicle, float (*read)(const Vehicle&)) {
    return vehicle ? FormatNumber(read(*vehicle)) : std::string("none");
}

}  // namespace

void RegisterPlayMachines() {
    PlayScript::AddVerb("goto", Goto);
    PlayScript::AddValue("player.drives", [] {  // "Tank", "M2Browning"
        // A cast to Component, as guns count here too and not only vehicles.
        const auto* machine = Player() ? dynamic_cast<Component*>(Player()->m_pDrivable.Get()) : nullptr;
        return machine ? machine->GetObject().Name() : std::string("none");
    });
    PlayScript::AddValue("vehicle.speed", [] {
        // The length of all three axes: falling counts as speed, and driving backwards is not
        // negative.
        return Of(Driven<Vehicle>(), [](const Vehicle& vehicle) { return glm::length(vehicle.Velocity()); });
    });
    PlayScript::AddValue("vehicle.height", [] {
        return Of(Driven<Vehicle>(), [](const Vehicle& vehicle) { return vehicle.GetTransform().Position().y; });
    });
    PlayScript::AddValue("gun.rounds", [] {
        // Read from the item in his hand, not from what he drives; an empty magazine gives "0", an
        // empty hand "none".
        const Item* gun = Player() ? Player()->m_pAcitveItem.Get() : nullptr;
        return gun ? std::to_string(gun->m_pCurrentData.m_iMagAmmo) : std::string("none");
    });
}

}  // namespace brakken
