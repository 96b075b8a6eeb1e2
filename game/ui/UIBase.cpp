/*
 * Gives panels their common way of opening and closing. InitArgs plays the "Enable" motion;
 * OnClose plays "Disable", after which DisablePanel has the UIManager hide the panel by its type.
 * The names of the panel types are kept here too.
 */
#include "game/ui/UIBase.h"

#include "engine/platform/Log.h"
#include "engine/scene/Object.h"
#include "engine/ui/PanelMotion.h"
#include "game/ui/UIManager.h"

namespace brakken {

std::span<const EnumEntry> EnumEntriesOf(PanelType) {
    // clang-format off
    static constexpr auto entries = [] {
        // Each name's index becomes its value, so the order must be that of the enum: "ShopPanel"
        // is at 2 and so is PanelType::ShopPanel. The assertion below compares only the count and
        // would not notice two names swapped.
        constexpr std::string_view names[] = {
            "None", "MatchSettlePanel", "ShopPanel", "CharacterPanel", "MatchResultPanel", "LoginPanel", "GuidePanel",
            "RankPanel", "BackPackPanel", "SettingPanel", "TalkPanel", "NarratPanel", "LevelSelectPanel",
            "DepositoryPanel", "TreasureBoxPanel", "TavernPanel", "PartnerPanel", "ChoosePartnerPanel",
            "PrivacyPolicyPanel", "DailySignPanel", "BlackSmithPanel", "HeroPanel", "WorkTablePanel", "QuestPanel",
            "TransmitPanel", "PartnerBackPackPanel", "RoguelikeChoosePanel", "SupportNamePanel", "TalentPanel",
            "CampPanel", "LootPanel", "DeployArmyPanel", "TownInfoPanel", "LootMessage", "ControlInstructionPanel",
            "SubtitleNarratePanel", "ConversationNarratePanel", "IntroduceNarratePanel", "PermissionUsagePanel",
            "SlotMachinePanel"};
        std::array<EnumEntry, std::size(names)> result{};
        for (size_t i = 0; i < result.size(); ++i) result[i] = {static_cast<int>(i), names[i]};
        return result;
    }();
    // clang-format on
    static_assert(entries.size() == static_cast<size_t>(PanelType::SlotMachinePanel) + 1);
    return entries;
}

void UIBase::OnCreate() {
    // Starts from the object's real state, or the first SetActiveGO could take a needed change for
    // none.
    m_bActiveGO = GetObject().IsActive();
}

// Looked up on first use and then kept. A panel without a motion gets null, which callers must
// expect.
PanelMotion* UIBase::Anim() {
    if (!m_pAnim) m_pAnim = GetObject().GetComponent<PanelMotion>();
    return m_pAnim.Get();
}

void UIBase::InitArgs(const PanelArgs&) {
    if (PanelMotion* anim = Anim()) anim->Play("Enable");
}

// The end of "Disable" calls DisablePanel.
void UIBase::OnClose() {
    if (PanelMotion* anim = Anim()) return anim->Play("Disable");
    // Without a motion nothing would call back at its end, so the panel is hidden at once.
    DisablePanel();
}

void UIBase::DisablePanel() {
    if (UIManager* manager = UIManager::Instance()) return manager->HideSurface(m_eUIType);
    Log::Error("UISceneManager.Instance = null");
}

void UIBase::SetActiveGO(bool active) {
    if (active == m_bActiveGO) return;
    m_bActiveGO = active;
    GetObject().SetActive(active);
}

}  // namespace brakken
