/*
 * Fills the prop table of StaticInfo. FillPropTable starts each record with Prop, adds items
 * through Yield where the prop gives some, then stores it by type: AddGroup lets a range of types
 * share one record, while every tree and quarry gets its own. The table refuses a second record
 * for a type, so groups must not overlap, and the table has to be cleared before it is filled
 * again.
 */
#include "game/tables/data/PropTable.h"

#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"

#include <initializer_list>

namespace brakken {

namespace {

using enum EPropType;

// Health and exp both double from one tree to the next, so one exp stands for 25 health
// throughout.
constexpr struct {
    EPropType tree;
    float health;
    int exp;
} kTrees[] = {{Tree0, 25, 1}, {Tree1, 50, 2}, {Tree2, 100, 4}, {Tree3, 200, 8}, {Tree4, 400, 16}};

constexpr struct {
    EPropType quarry;
    EItemType mineral;
} kQuarries[] = {{BronzeQuarry, EItemType::BronzeMineral},     {IronQuarry, EItemType::IronMineral},
                 {TitaniumQuarry, EItemType::TitaniumMineral}, {SilverQuarry, EItemType::SilverMineral},
                 {GoldQuarry, EItemType::GoldMineral},         {ThoriumQuarry, EItemType::ThoriumMineral},
                 {KryptonQuarry, EItemType::KryptonMineral}};

PropInitialData Prop(EPropInteractType kind) {
    PropInitialData prop;
    prop.m_eInteractType = kind;
    return prop;
}

// The weight list has to be complete before ExpandByWeight gets it. Each type weighs 1, so None
// and Wood of a tree count the same.
void Yield(PropInitialData& prop, std::initializer_list<EItemType> types) {
    prop.m_ustItemCount = 1;
    for (EItemType type : types) prop.m_pItemWeightList.push_back({type, 1, {}});
    ExpandByWeight(prop.m_pItemWeightList, prop.m_pItemTypeList);
}

// One record for all types of the range whose name holds `word`.
void AddGroup(const PropInitialData& prop, EPropType from, EPropType to, std::string_view word = "") {
    auto& table = StaticInfo::Instance().m_pPropInitialData;
    // None means that no type has matched yet, so a range must start after it. The first match
    // stores the record and later ones point to it: Lamp_01A_LOD2 to Gravestone_1A3 makes one
    // record for 14 types.
    EPropType owner = None;
    for (int i = static_cast<int>(from); i <= static_cast<int>(to); ++i) {
        const auto type = static_cast<EPropType>(i);
        // An empty word is found at position 0 of any name, so nothing is skipped then.
        if (EnumName(type).find(word) == std::string_view::npos) continue;
        if (owner == None) {
            table.Add(owner = type, prop);
        } else {
            table.Share(type, owner);
        }
    }
}

}  // namespace

void FillPropTable() {
    PropInitialData lamp = Prop(EPropInteractType::AddRigidbody);
    lamp.m_ustForce = 100;
    lamp.m_iExp = 2;
    AddGroup(lamp, Lamp_01A_LOD2, Gravestone_1A3);

    // Pumpkins and pottery alternate in this range, so it is walked twice, each time with another
    // word.
    constexpr EPropType firstOfVillages = TavernCenter_Pumpkin_1A1, lastOfVillages = BridgeVillage_Pottery_1A2;
    AddGroup(Prop(EPropInteractType::Pushable), firstOfVillages, lastOfVillages, "Pottery");

    PropInitialData pumpkin = Prop(EPropInteractType::SpendTimeGather);
    pumpkin.m_fInteractTime = 0;
    pumpkin.m_iRefreshInterval = 600;
    Yield(pumpkin, {EItemType::Pumpkin});
    AddGroup(pumpkin, firstOfVillages, lastOfVillages, "Pumpkin");

    auto& table = StaticInfo::Instance().m_pPropInitialData;
    for (const auto& [type, health, exp] : kTrees) {
        PropInitialData tree = Prop(EPropInteractType::Logging);
        tree.m_fInteractTime = 0;
        tree.m_fMaxHealth = health;
        tree.m_byMass = 255;
        tree.m_ustForce = 250;
        tree.m_iExp = exp;
        Yield(tree, {EItemType::None, EItemType::Wood});
        table.Add(type, tree);
    }
    for (const auto& [type, mineral] : kQuarries) {
        PropInitialData quarry = Prop(EPropInteractType::Mining);
        quarry.m_fInteractTime = 0;
        quarry.m_fMaxHealth = 500;
        quarry.m_iRefreshInterval = 120;
        Yield(quarry, {mineral});
        table.Add(type, quarry);
    }
}

}  // namespace brakken
