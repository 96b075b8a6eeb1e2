/*
 * Ties item types to the classes that drive them as buildings, and tells the game how to find a
 * building that a role can use. RegisterBuilding passes its classes through RegisterBuild, which
 * gives them the grip kBuilder, and IsBuilding later knows a building by that grip. It then calls
 * the registrations for beds, conveyor things, the save and the yard. Last it hands over the
 * search for the nearest usable building around a role.
 */
#include "game/kinds/building/Register.h"

#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemKinds.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/building/BuildGrid.h"
#include "game/kinds/building/ChairItem.h"
#include "game/kinds/building/ConveyorBelt.h"
#include "game/kinds/building/Producers.h"
#include "game/kinds/building/SimpleBuildings.h"
#include "game/kinds/building/Stations.h"
#include "game/tables/data/ItemList.h"

namespace brakken {

// Each of these stands in the file of that name.
void RegisterBed();

// Only the clips of the two grips are compared, so a record counts as a building by how it is
// held, not by its item type.
bool IsBuilding(const ItemInitial& record) {
    return GripOf(record).m_sClips == kBuilder.m_sClips;
}

void RegisterBuilding() {
    using enum EItemType;
    // The chair is registered by name alone: no item types and no kBuilder grip go with it.
    RegisterComponent<ChairItem>("ChairItem");
    RegisterBuild<BuildingBlock>("BuildingBlock", {{AdvancedWoodWall1A1, WoodWindow2A2}});
    RegisterBuild<HouseDoor>("HouseDoor", {WoodDoor2A1, WoodDoorBasic1A1});
    // The using enum above brings in an enumerator called Lantern, which hides the class of that
    // name in this function. So classes that share their name with an item type need brakken:: in
    // front.
    RegisterBuild<brakken::Lantern>("Lantern", {EItemType::Lantern});
    RegisterBuild<brakken::Console>("Console", {EItemType::Console});
    RegisterBuild<Crate>("Crate", {WoodenCrate, MetalCrate});

    RegisterBuild<brakken::Dynamo>("Dynamo", {EItemType::Dynamo});
    RegisterBuild<brakken::AdvancedMiningMachine>("AdvancedMiningMachine", {EItemType::AdvancedMiningMachine});
    RegisterBuild<brakken::PortableMiningMachine>("PortableMiningMachine", {EItemType::PortableMiningMachine});
    RegisterBuild<FarmCrop>("FarmCrop", {Seed, {AppleSprout, ZucchiniGrowth}});
    RegisterBuild<FarmCropMaturity>("FarmCropMaturity", {{AppleMaturity, ZucchiniMaturity}});
    RegisterBuild<FarmTree>("FarmTree", {AppleMaturity, BananaMaturity, KiwiMaturity, MangoMaturity, OrangeMaturity,
                                         PlumMaturity, PomegranateMaturity, QuinceMaturity});
    RegisterBuild<brakken::Wilt>("Wilt", {EItemType::Wilt});
    RegisterBuild<brakken::ConveyorBelt>("ConveyorBelt", {EItemType::ConveyorBelt});

    RegisterBuild<brakken::Workbench>("Workbench", {EItemType::Workbench});
    RegisterBuild<brakken::Anvil>("Anvil", {EItemType::Anvil});
    RegisterBuild<brakken::Campfire>("Campfire", {EItemType::Campfire});
    RegisterBuild<Compositor>("Compositor", {SeedMachine});
    RegisterBuild<brakken::SawBench>("SawBench", {EItemType::SawBench});
    RegisterBuild<brakken::Furnace>("Furnace", {EItemType::Furnace});
    RegisterBuild<brakken::AssemblyMachine>("AssemblyMachine", {EItemType::AssemblyMachine});
    RegisterBuild<brakken::ConstructionMachine>("ConstructionMachine", {EItemType::ConstructionMachine});

    RegisterBed();

    RegisterConveyorThing();
    RegisterBuildSave();
    RegisterBuildYard();
    RegisterNearby(Nearby::Building, [](Role& user) -> Usable* {
        constexpr float kFarthest = 3;
        const Vec3 at = user.LocalPosCache();
        // HouseDoor derives from BuildingBlock, so the cast leaves out doors as well as walls and
        // floors.
        return BuildGrid::Nearest(at, kFarthest, [&](const Build& build) {
            // Of what houses are made of only what he looks at.
            return IsWithinReach(build, at) && build.m_bInteractable && !dynamic_cast<const BuildingBlock*>(&build);
        });
    });
}

}  // namespace brakken
