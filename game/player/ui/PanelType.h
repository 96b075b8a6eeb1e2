// A panel is known by the name of its template in assets/templates/UI. These are the ones that several rooms open; any
// other is named where it is opened:
//
//     constexpr PanelType kOpenRoomPanel("OpenRoomPanel");
//     UIManager::Instance()->ShowSurface(kOpenRoomPanel);
#pragma once

#include <string>
#include <string_view>

namespace brakken {

class PanelType {
public:
    constexpr PanelType() = default;
    constexpr explicit PanelType(std::string_view name) : m_sName(name) {}  // of a literal: it is not copied
    constexpr std::string_view Name() const { return m_sName; }
    std::string Path() const { return std::string("UI/").append(m_sName); }  // of its template
    friend constexpr bool operator==(PanelType, PanelType) = default;

    // clang-format off
    static const PanelType None, MatchSettlePanel, ShopPanel, CharacterPanel, MatchResultPanel, LoginPanel, GuidePanel,
        RankPanel, BackPackPanel, SettingPanel, TalkPanel, NarratPanel, LevelSelectPanel, DepositoryPanel,
        TreasureBoxPanel, TavernPanel, PartnerPanel, ChoosePartnerPanel, PrivacyPolicyPanel, DailySignPanel,
        BlackSmithPanel, HeroPanel, WorkTablePanel, QuestPanel, TransmitPanel, PartnerBackPackPanel,
        RoguelikeChoosePanel, SupportNamePanel, TalentPanel, CampPanel, LootPanel, DeployArmyPanel, TownInfoPanel,
        LootMessage, ControlInstructionPanel, SubtitleNarratePanel, ConversationNarratePanel, IntroduceNarratePanel,
        PermissionUsagePanel, SlotMachinePanel;
    // clang-format on

private:
    std::string_view m_sName;
};

}  // namespace brakken
