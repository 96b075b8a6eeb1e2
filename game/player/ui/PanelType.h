// A panel is known by the name of its template in assets/templates/UI. These are the ones that several rooms open; any
// other is named where it is opened:
//
//     constexpr PanelType kOpenRoomPanel("OpenRoomPanel");
//     UIManager::Instance()->ShowSurface(kOpenRoomPanel);
#pragma once

#include <string>
#include <string_view>

namespace brakken {

// clang-format off
#define PANELS \
    PANEL(MatchSettlePanel) PANEL(ShopPanel) PANEL(CharacterPanel) PANEL(MatchResultPanel) PANEL(LoginPanel) \
    PANEL(GuidePanel) PANEL(RankPanel) PANEL(BackPackPanel) PANEL(SettingPanel) PANEL(TalkPanel) PANEL(NarratPanel) \
    PANEL(LevelSelectPanel) PANEL(DepositoryPanel) PANEL(TreasureBoxPanel) PANEL(TavernPanel) PANEL(PartnerPanel) \
    PANEL(ChoosePartnerPanel) PANEL(PrivacyPolicyPanel) PANEL(DailySignPanel) PANEL(BlackSmithPanel) PANEL(HeroPanel) \
    PANEL(WorkTablePanel) PANEL(QuestPanel) PANEL(TransmitPanel) PANEL(PartnerBackPackPanel) \
    PANEL(RoguelikeChoosePanel) PANEL(SupportNamePanel) PANEL(TalentPanel) PANEL(CampPanel) PANEL(LootPanel) \
    PANEL(DeployArmyPanel) PANEL(TownInfoPanel) PANEL(LootMessage) PANEL(ControlInstructionPanel) \
    PANEL(SubtitleNarratePanel) PANEL(ConversationNarratePanel) PANEL(IntroduceNarratePanel) \
    PANEL(PermissionUsagePanel) PANEL(SlotMachinePanel)
// clang-format on

class PanelType {
public:
    constexpr PanelType() = default;
    constexpr explicit PanelType(std::string_view name) : m_sName(name) {}  // of a literal: it is not copied
    constexpr std::string_view Name() const { return m_sName; }
    std::string Path() const { return std::string("UI/").append(m_sName); }  // of its template
    friend constexpr bool operator==(PanelType, PanelType) = default;

    static const PanelType None;
#define PANEL(name) static const PanelType name;
    PANELS
#undef PANEL

private:
    std::string_view m_sName;
};

inline constexpr PanelType PanelType::None;
#define PANEL(name) inline constexpr PanelType PanelType::name(#name);
PANELS
#undef PANEL
#undef PANELS

}  // namespace brakken
