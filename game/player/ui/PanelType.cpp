/*
 * Gives the shared panel constants their values, each a name spelled like the constant itself. The
 * name is all that a PanelType holds: UIManager is handed the constant, and Path() turns the name
 * into the path of the template by putting UI/ before it. Comparison goes by the same text.
 */
#include "game/player/ui/PanelType.h"

namespace brakken {

// Built without a name, so it equals none of the constants below, and its Path() would be just the
// folder prefix.
constinit const PanelType PanelType::None;
// constinit makes the compiler insist on a constant initial value, so the constant is ready before
// any code runs at startup. The view points into the literal, which lives as long as the program.
constinit const PanelType PanelType::MatchSettlePanel("MatchSettlePanel");
// Equality compares characters, not addresses: a PanelType built elsewhere from the text
// ShopPanel, as CheckPanel does from a file name, equals this one.
constinit const PanelType PanelType::ShopPanel("ShopPanel");
constinit const PanelType PanelType::CharacterPanel("CharacterPanel");
constinit const PanelType PanelType::MatchResultPanel("MatchResultPanel");
constinit const PanelType PanelType::LoginPanel("LoginPanel");
constinit const PanelType PanelType::GuidePanel("GuidePanel");
constinit const PanelType PanelType::RankPanel("RankPanel");
constinit const PanelType PanelType::BackPackPanel("BackPackPanel");
constinit const PanelType PanelType::SettingPanel("SettingPanel");
constinit const PanelType PanelType::TalkPanel("TalkPanel");
// The spelling counts, as it ends up in the path UI/NarratPanel; a corrected literal would look
// for another template.
constinit const PanelType PanelType::NarratPanel("NarratPanel");
constinit const PanelType PanelType::LevelSelectPanel("LevelSelectPanel");
constinit const PanelType PanelType::DepositoryPanel("DepositoryPanel");
constinit const PanelType PanelType::TreasureBoxPanel("TreasureBoxPanel");
constinit const PanelType PanelType::TavernPanel("TavernPanel");
constinit const PanelType PanelType::PartnerPanel("PartnerPanel");
constinit const PanelType PanelType::ChoosePartnerPanel("ChoosePartnerPanel");
constinit const PanelType PanelType::PrivacyPolicyPanel("PrivacyPolicyPanel");
constinit const PanelType PanelType::DailySignPanel("DailySignPanel");
constinit const PanelType PanelType::BlackSmithPanel("BlackSmithPanel");
constinit const PanelType PanelType::HeroPanel("HeroPanel");
constinit const PanelType PanelType::WorkTablePanel("WorkTablePanel");
constinit const PanelType PanelType::QuestPanel("QuestPanel");
constinit const PanelType PanelType::TransmitPanel("TransmitPanel");
constinit const PanelType PanelType::PartnerBackPackPanel("PartnerBackPackPanel");
constinit const PanelType PanelType::RoguelikeChoosePanel("RoguelikeChoosePanel");
constinit const PanelType PanelType::SupportNamePanel("SupportNamePanel");
constinit const PanelType PanelType::TalentPanel("TalentPanel");
constinit const PanelType PanelType::CampPanel("CampPanel");
constinit const PanelType PanelType::LootPanel("LootPanel");
constinit const PanelType PanelType::DeployArmyPanel("DeployArmyPanel");
constinit const PanelType PanelType::TownInfoPanel("TownInfoPanel");
// The ending Panel is no rule. This one leads to UI/LootMessage in the same way.
constinit const PanelType PanelType::LootMessage("LootMessage");
constinit const PanelType PanelType::ControlInstructionPanel("ControlInstructionPanel");
constinit const PanelType PanelType::SubtitleNarratePanel("SubtitleNarratePanel");
constinit const PanelType PanelType::ConversationNarratePanel("ConversationNarratePanel");
constinit const PanelType PanelType::IntroduceNarratePanel("IntroduceNarratePanel");
constinit const PanelType PanelType::PermissionUsagePanel("PermissionUsagePanel");
constinit const PanelType PanelType::SlotMachinePanel("SlotMachinePanel");

}  // namespace brakken
