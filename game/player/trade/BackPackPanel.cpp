/*
 * Shows the slots of a backpack with the figures of its owner, for the player's side and for a
 * partner alike. The static openers reset the trader and pass the item list, with the role as a
 * second argument for a partner; InitArgs takes the owner from there or from the trader. Update
 * then watches that owner every frame and closes the panel once he is lost, while RefreshUI marks
 * the slots before the base class refreshes and rewrites the status. Cells gained through a bag
 * glow for a moment, driven by a clock and a list of the lit cells.
 */
#include "game/player/trade/BackPackPanel.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "engine/ui/Text.h"
#include "game/base/core/News.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/match/Match.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/Trader.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/SaveRecords.h"
#include "game/tables/text/HudTexts.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr float kWarningAlpha = 83 / 255.0f;
constexpr float kFadeSeconds = 0.2f;

// Turns the starting values back into talent points and adds the points spent since. Health 100
// gives 20, and with 3 spent shows 23; agility 1.1 gives 0.1 / 0.035, cut down to 2.
std::string TalentLines(const CharacterInitial& character, const CharacterPersist& persist) {
    const auto& names = TextTable::TalentNames;
    return Format(TextTable::TalentLine, names[0], static_cast<int>(character.m_fHealth / 5) + persist.HlSP, names[1],
                  static_cast<int>(character.m_fAttack) + persist.SgSP, names[2],
                  static_cast<int>((character.m_fAgility - 1) / 0.035f) + persist.AgSP, names[3],
                  static_cast<int>(character.m_fStamina) + persist.SmSP, names[4],
                  static_cast<int>(character.m_fMana / 15) + persist.MaSP, names[5],
                  character.m_iIntellect + persist.ItSP, names[6], character.m_iGlamour + persist.GgSP, names[7],
                  character.m_iFortune + persist.FtSP);
}

// A role without a saved record shows level and experience as 0 and gets no talent lines; empty
// hands show an attack of 0. Armour is scaled by the clock's value, so 0.5 at a value of 0.5 reads
// 25.
std::string StatusOf(const Role& role) {
    const float share = role.m_pTemporaryArmorClock.Value() * 100;
    const CharacterPersist* persist = role.m_pCharacterPersist.get();
    const Item* held = role.m_pAcitveItem.Get();
    const auto one = [](float value) { return Format("{0:F1}", value); };
    std::string text =
        Format(TextTable::BackpackStatus, one(role.m_pCurrentData.m_fHealth), one(role.MaxHealth()),
               one(held ? held->Attack() : 0), one(role.MaxSpeed()), static_cast<int>(role.m_fHeadArmor * share),
               static_cast<int>(role.m_fBodyArmor * share), static_cast<int>(role.m_fLimbArmor * share),
               persist ? persist->Lv : 0, persist ? persist->Ex : 0);
    if (persist) text += TalentLines(*role.m_pInitialData, *persist);
    return text;
}

// Two figures a line, as they are parted by a wide gap; talents are parted by commas.
void ShowInColumns(std::string_view status, const Ref<Text>& left, const Ref<Text>& right) {
    constexpr std::string_view kGap = "   ";
    std::string columns[2];
    for (const std::string_view line : SplitBy(status, "\n")) {
        // Each line starts on the left again, and figures then alternate. With four spaces between
        // "A 1" and "B 2", the split leaves " B 2", whose leading space is cut before it goes to
        // the right.
        size_t column = 0;
        for (std::string_view figure : SplitBy(line, line.find(kGap) == line.npos ? "、" : kGap)) {
            // A figure of blanks only finds npos, so the cut is limited to its length; it then is
            // empty and is skipped without changing the column.
            figure.remove_prefix(std::min(figure.find_first_not_of(' '), figure.size()));
            if (figure.empty()) continue;
            columns[column].append(figure) += '\n';
            column = 1 - column;
        }
    }
    SetText(left, columns[0]);
    SetText(right, columns[1]);
}

}  // namespace

void BackPackPanel::ShowBackPackPanel() {
    Trader::Reset();
    UIManager::Instance()->ShowSurface(PanelType::BackPackPanel, {Trader::GetSelectedPartnerBackPack()});
}

void PartnerBackPackPanel::ShowPartnerBackPackPanel(Role& role) {
    Trader::Reset();
    UIManager::Instance()->ShowSurface(PanelType::PartnerBackPackPanel, {&role.m_pBackPackDataList, Ref<Role>(&role)});
}

void BackPackPanel::Describe(Fields& f) {
    StackItemContainer::Describe(f);
    f("TitleNameText", &BackPackPanel::m_pTitleNameText);
    f("ShowTalentPanelButtonGo", &BackPackPanel::m_pShowTalentPanelButtonGo);
    f("TalentPoint", &BackPackPanel::m_pTalentPoint);
    f("StatusTitleText", &BackPackPanel::m_pStatusTitleText);
    f("StatusText", &BackPackPanel::m_pStatusText);
    f("StatusRightText", &BackPackPanel::m_pStatusRightText);
    f("StatusGo", &BackPackPanel::m_pStatusGo);
}

void BackPackPanel::InitArgs(const PanelArgs& args) {
    m_pRole = args.Count() > 1 ? args.Get<Ref<Role>>(1).Get() : Trader::Owner().m_pRole;
    // Remembers that there was a role, so that Update and Owner can tell one who is gone from one
    // who never was.
    m_bHasRole = static_cast<bool>(m_pRole);
    // Cells still lit from the last showing are darkened before the list is cleared, as
    // FadeWarning reaches only cells in the list and would leave the others glowing.
    for (const Ref<StackItemCell>& cell : m_pWarnningCellList) {
        if (cell) cell->ShowWarning(0);
    }
    m_pWarnningCellList.clear();
    StackItemContainer::InitArgs(args);
    SetText(m_pTitleNameText, IsOfMate() ? TextTable::PartnerBackpack : TextTable::Backpack);
}

void BackPackPanel::OnFirstFrame() {
    SetText(m_pTalentPoint, TextTable::TalentPoints);
    SetText(m_pStatusTitleText, TextTable::CharacterStatus);
}

void BackPackPanel::Update() {
    FadeWarning();
    if (m_bHasRole && (!m_pRole || m_pRole->IsDie() || !IsInventoryUsable())) {  // he or the player died, or he left
        // Cleared before closing, so this branch runs once for a lost role. Dropping the list
        // makes later calls of RefreshUI return early instead of touching his slots.
        m_bHasRole = false;
        m_pStackItemList = nullptr;
        return OnClose();
    }
    m_pStatusGo->SetActive(m_pRole && !ItemDetailSubPanel::IsAnyShown());
}

SlotOwner BackPackPanel::Owner() const {
    if (Role* role = m_pRole.Get()) return {role, role->m_pCharacterPersist.get()};
    // Once a known role is gone the owner is empty; falling back on the trader here would credit
    // the slots to somebody else.
    return m_bHasRole ? SlotOwner() : Trader::Owner();
}

void BackPackPanel::RefreshUI() {
    if (!m_pStackItemList) return;
    for (StackItem& slot : *m_pStackItemList) {
        slot.m_bOwnerIsBackPack = !IsOfMate();
        slot.m_bOwnerIsPartnerBackPack = IsOfMate();
    }
    StackItemContainer::RefreshUI();
    if (const Role* role = m_pRole.Get()) ShowInColumns(StatusOf(*role), m_pStatusText, m_pStatusRightText);
}

void BackPackPanel::OnClose() {
    UIBase::OnClose();
    UIManager& ui = *UIManager::Instance();
    for (const PanelType beside : {PanelType::ShopPanel, PanelType::DepositoryPanel, PanelType::WorkTablePanel}) {
        ui.CloseActiveUIBase(beside);
    }
    // Closing the player's backpack takes the partner's along, but not the other way round.
    if (!IsOfMate()) ui.CloseActiveUIBase(PanelType::PartnerBackPackPanel);
}

void BackPackPanel::ShowTalentPanel() {
    UIManager& ui = *UIManager::Instance();
    if (!Match::Instance()) return News::Tell(TextTable::TalentsOnlyInGame);
    const PanelType from =
        ui.GetEnterUIType({PanelType::PartnerBackPackPanel, PanelType::DepositoryPanel, PanelType::BlackSmithPanel,
                           PanelType::WorkTablePanel, PanelType::ShopPanel});
    // The role may be null here. The panel found open among those listed goes along as the second
    // argument.
    ui.ShowSurface(PanelType::TalentPanel, {Ref<Role>(m_pRole.Get()), from});
}

// The slots that the bag added are the last ones.
void BackPackPanel::ShowWarnningCell(const StackItem& bag) {
    // Call it after the slots were added: with 30 slots and a bag of 10, the new ones start at
    // index 20. The division rounds down, so the first row may begin with older cells, which the
    // index test below skips.
    const int first = static_cast<int>(m_pStackItemList->size()) - bag.m_pItemInitial->m_iSpace;
    m_pWarnningCellList.clear();
    for (int row = first / kCellsPerRow; row < GetNumberOfCells(*m_pScroller); ++row) {
        const auto* shown = static_cast<const StackItemRow*>(m_pScroller->FindRow(row));
        // Rows the scroller has no object for are passed over; only cells present now light up.
        if (!shown) continue;
        for (const Ref<StackItemCell>& cell : shown->m_pStackItemCellArray) {
            if (cell->m_iCellIndex < first) continue;
            cell->ShowWarning(kWarningAlpha);
            m_pWarnningCellList.push_back(cell);
        }
    }
    m_pWarnningClock.Restart();
}

void BackPackPanel::FadeWarning() {
    if (m_pWarnningCellList.empty()) return;
    // Held at 0 so that the alpha can't turn negative and the last test is met. The glow stays
    // full until 0.2 seconds remain, then falls evenly: at 0.1 it is half. The cells get alpha 0
    // before the list is cleared.
    const float left = std::max(m_pWarnningClock.Remaining(), 0.0f);
    if (left >= kFadeSeconds) return;
    for (const Ref<StackItemCell>& cell : m_pWarnningCellList) {
        if (cell) cell->ShowWarning(kWarningAlpha * left / kFadeSeconds);
    }
    if (left == 0) m_pWarnningCellList.clear();
}

}  // namespace brakken
