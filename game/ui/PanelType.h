// Every panel there is. A value's name is also that of the panel's template.
#pragma once

#include "engine/text/EnumNames.h"

#include <cstdint>

namespace brakken {

enum class PanelType : uint8_t {
    // clang-format off
    None, MatchSettlePanel, ShopPanel, CharacterPanel, MatchResultPanel, LoginPanel, GuidePanel, RankPanel,
    BackPackPanel, SettingPanel, TalkPanel, NarratPanel, LevelSelectPanel, DepositoryPanel, TreasureBoxPanel,
    TavernPanel, PartnerPanel, ChoosePartnerPanel, PrivacyPolicyPanel, DailySignPanel, BlackSmithPanel, HeroPanel,
    WorkTablePanel, QuestPanel, TransmitPanel, PartnerBackPackPanel, RoguelikeChoosePanel, SupportNamePanel,
    TalentPanel, CampPanel, LootPanel, DeployArmyPanel, TownInfoPanel, LootMessage, ControlInstructionPanel,
    SubtitleNarratePanel, ConversationNarratePanel, IntroduceNarratePanel, PermissionUsagePanel, SlotMachinePanel
    // clang-format on
};
std::span<const EnumEntry> EnumEntriesOf(PanelType);

}  // namespace brakken
