/*
 * Builds the path of an asset from its kind and name: "kind/name" for a shared one, with
 * "Brakken/" in front for the product's own. Each getter decides which of the two it is and leaves
 * the joining to PathOf. Characters, items and projectiles are shared unless a list names them,
 * while panels and common things are the product's own unless a list names them. The lists hold
 * plain text, so when an enum value is renamed, its entry here must follow, or its path changes
 * without an error.
 */
#include "game/core/AssetPathTool.h"

#include "game/ui/PanelType.h"

#include <algorithm>
#include <span>

namespace brakken {

namespace {

constexpr std::string_view kProduct = "Brakken";

// The few that lie in the product's own tree.
constexpr std::string_view kOwnCharacters[] = {"Crocodile0", "Hakimi", "Lord0", "Lord1",
                                               "Lord2",      "Lord3",  "Lord4", "SonOfHeaven"};
constexpr std::string_view kOwnItems[] = {"Can", "TankCannon", "HelicopterGun"};
constexpr std::string_view kOwnProjectiles[] = {"GammaBullet"};

// This list and the next work the other way round: a panel left out of it is looked for under
// "Brakken/".
constexpr std::string_view kSharedPanels[] = {"TalkPanel",
                                              "NarratPanel",
                                              "SettingPanel",
                                              "BackPackPanel",
                                              "TreasureBoxPanel",
                                              "PrivacyPolicyPanel",
                                              "PermissionUsagePanel",
                                              "SupportNamePanel",
                                              "LootMessage",
                                              "SubtitleNarratePanel",
                                              "ConversationNarratePanel",
                                              "IntroduceNarratePanel",
                                              "SlotMachinePanel",
                                              "ShopPanel",
                                              "DepositoryPanel",
                                              "ChoosePartnerPanel",
                                              "WorkTablePanel",
                                              "QuestPanel",
                                              "PartnerPanel",
                                              "PartnerBackPackPanel",
                                              "TalentPanel",
                                              "LootPanel",
                                              "DeployArmyPanel",
                                              "TownInfoPanel",
                                              "HeroPanel",
                                              "TransmitPanel",
                                              "DailySignPanel"};
constexpr std::string_view kSharedCommon[] = {"Noise", "TreasureBox", "Empty"};

// Compares whole names, case included: neither "lord0" nor "Lord" finds "Lord0".
bool IsAmong(std::span<const std::string_view> names, std::string_view name) {
    return std::find(names.begin(), names.end(), name) != names.end();
}

// While there is no AssetPathTool, even shared assets get the product's prefix: "Noise" is then
// "Brakken/Common/Noise", and "Common/Noise" once the instance exists. A path kept from before may
// differ from one asked for later.
std::string PathOf(std::string_view kind, std::string_view name, bool isShared) {
    std::string path;
    if (!isShared || !AssetPathTool::Instance()) path.append(kProduct).append("/");
    return path.append(kind).append("/").append(name);
}

}  // namespace

std::string AssetPathTool::GetCharacterTypePath(ECharacterType type) {
    // Crocodile0 is in the list, so it isn't shared and becomes "Brakken/Character/Crocodile0".
    return PathOf("Character", EnumName(type), !IsAmong(kOwnCharacters, EnumName(type)));
}
std::string AssetPathTool::GetItemTypePath(EItemType type) {
    return PathOf("Item", EnumName(type), !IsAmong(kOwnItems, EnumName(type)));
}
std::string AssetPathTool::GetVehicleTypePath(VehicleType type) {
    // Not shared, whatever the type, so the prefix is there with or without an instance.
    return PathOf("Vehicle", EnumName(type), false);
}
std::string AssetPathTool::GetUITypePath(PanelType type) {
    return PathOf("UI", EnumName(type), IsAmong(kSharedPanels, EnumName(type)));
}
std::string AssetPathTool::GetProjectilePath(std::string_view name) {
    return PathOf("Projectile", name, !IsAmong(kOwnProjectiles, name));
}
std::string AssetPathTool::GetCommonPath(std::string_view name) {
    return PathOf("Common", name, IsAmong(kSharedCommon, name));
}
std::string AssetPathTool::GetPhysicsMaterialPath() {
    return PathOf("PhysicsMaterial", "PlayerFriction", false);
}

}  // namespace brakken
