/*
 * Fills one text with the facts of the current town and hides the HUD and the map while it is
 * open. InitArgs gathers everything anew each time the panel is shown, from the saved town and the
 * dealers in the match; DisablePanel brings the HUD and map back.
 */
#include "game/player/ui/TownInfoPanel.h"

#include "engine/scene/Fields.h"
#include "engine/text/Format.h"
#include "engine/ui/Text.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/match/Match.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/HudTexts.h"
#include "game/tables/text/StoryTexts.h"

namespace brakken {

namespace {

// Names of what the dealer sells, in the order of his list; empty if there is no such dealer or he
// has no list.
std::string GoodsOf(SpecialCharacterKind kind) {
    const Character* dealer = Match::Instance()->FindSpecialCharacter(kind);
    std::string names;
    if (!dealer) return names;
    const auto& goods = dealer->m_pInitialData->m_pShopItemDataList;
    if (!goods) return names;
    for (const auto& item : *goods) names += RecordOf(item->m_eItemType).m_sName + "、";
    return names;
}

// Germany's name stands for all that are not in the list.
std::string_view OwnerName(Team team) {
    constexpr int kOwners = static_cast<int>(std::size(TextTable::TownOwners));
    // TeamA counts as 0. With five names, a team before TeamA (-1) and one past the end (5) both
    // lead to index 4.
    const int index = static_cast<int>(team) - static_cast<int>(Team::TeamA);
    return TextTable::TownOwners[index < 0 || index >= kOwners ? kOwners - 1 : index];
}

}  // namespace

void TownInfoPanel::Describe(Fields& f) {
    UIBase::Describe(f);
    f("TownInfoText", &TownInfoPanel::m_pTownInfoText);
    f("TitleNameText", &TownInfoPanel::m_pTitleNameText);
}

void TownInfoPanel::OnFirstFrame() {
    m_pTitleNameText->SetText(TextTable::TownInfo);
}

void TownInfoPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    UIManager::Instance()->ActiveInGamePanelAndMinimap(false);
    const TownPersist& town = PersistManager::Instance()->FindCurrentTownPersist();
    m_pTownInfoText->SetText(Format(TextTable::TownInfoText, GameManager::CurrentTownName(), town.Pop,
                                    OwnerName(town.Tm), town.FlLi.size(), GoodsOf(SpecialCharacterKind::FoodDealer),
                                    GoodsOf(SpecialCharacterKind::WeaponDealer)));
}

// OnClose ends here too, so the HUD returns by either way of closing.
void TownInfoPanel::DisablePanel() {
    UIBase::DisablePanel();
    UIManager::Instance()->ActiveInGamePanelAndMinimap(true);
}

}  // namespace brakken
