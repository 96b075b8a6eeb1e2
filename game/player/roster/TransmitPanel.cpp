/*
 * Lists the towns open to the player and takes him to the one he clicks. The list is the saved one
 * itself, reached through Destinations, and not a copy held by the panel. InitArgs clears it of
 * zeros and hands it to the scroller, which asks GetCellView for rows; a row keeps its town
 * number, and its OnClick does the whole journey.
 */
#include "game/player/roster/TransmitPanel.h"

#include "engine/ui/Text.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Geometry.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/player/trade/Goods.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>

namespace brakken {

namespace {

// Returned by reference: what is erased here is erased from the saved game's data.
std::vector<int>& Destinations() {
    return PersistManager::Instance()->m_pTransmitScenePersistList;
}

// Who closes the list without a journey still has his sleeping bag.
void UseBagUp() {
    // Takes one bag from the first stack that has any. Without a player or a bag nothing is taken,
    // and OnClick still goes on with the journey.
    Role* player = Player();
    if (!player) return;
    StackList& backpack = player->m_pBackPackDataList;
    const auto bag = std::ranges::find(backpack, EItemType::SleepBag, &StackItem::m_eItemType);
    if (bag != backpack.end()) Remove(backpack, *bag, 1);
}

// On the large map he stands before the town when he leaves it again.
void StandBefore(ETown town) {
    const auto player = PersistManager::Instance()->FindPlayerPersist();
    const Vec3* gate = Town::PlaceOf(town);
    // Rounded to whole coordinates. A town without a known place leaves the old position as it
    // was.
    if (player && gate) player->Pos = RoundToVector3Int(*gate);
}

}  // namespace

void TransmitRow::Describe(Fields& f) {
    f("SceneNameText", &TransmitRow::m_pSceneNameText);
}

void TransmitRow::SetInfo(int index, int town) {
    m_iCellIndex = index;
    SetActiveGO(true);
    // Rows are used again while scrolling, so the name is looked up only when the town changes. A
    // new row starts at 0, so a town 0 would pass for already shown and get no name; InitArgs
    // removes zeros for the list.
    if (town == m_iTownOrSceneName) return;
    m_iTownOrSceneName = town;
    m_pSceneNameText->SetText(StaticInfo::Instance().m_pTownInitialData[static_cast<ETown>(town)].m_sName);
}

void TransmitRow::OnClick() {
    const auto town = static_cast<ETown>(m_iTownOrSceneName);
    // Before the game is saved below, so that the save no longer holds the bag.
    UseBagUp();
    PlayerProfile::Instance().AddMatchCount();
    GameManager& game = *GameManager::Instance;
    game.m_bFromTransmitTower = true;
    game.m_sSceneNameForShow.clear();
    const ESceneName scene = StaticInfo::Instance().m_pTownInitialData[town].m_eSceneName;
    // The scene is loaded by the name of its enum value, so the two must be spelled alike.
    GameManager::LoadSceneAndSave(std::string(EnumName(scene)), town);
    StandBefore(town);
}

void TransmitPanel::Describe(Fields& f) {
    ScrollViewUIBase::Describe(f);
    f("TitleNameText", &TransmitPanel::m_pTitleNameText);
}

void TransmitPanel::OnCreate() {
    ScrollViewUIBase::OnCreate();
    SetText(m_pTitleNameText, TextTable::TransmitWhere);
}

void TransmitPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    // Ahead of SetScrollData, so that the scroller is given the list without its zeros.
    std::erase(Destinations(), 0);
    SetScrollData(Destinations(), 1);
    UIManager::Instance()->ActiveAllBGPanel(false);
    RefreshUI();
}

void TransmitPanel::RefreshUI() {
    // Passing the present position back keeps the list from jumping when it is reloaded.
    m_pScroller->ReloadData(m_pScroller->RelativePosition());
}

void TransmitPanel::DisablePanel() {
    ScrollViewUIBase::DisablePanel();
    UIManager::Instance()->ActiveAllBGPanel(true);
}

ListRow* TransmitPanel::GetCellView(ListView& list, int dataIndex, int) {
    // The cast isn't checked: the cell set in the layout must be a TransmitRow.
    auto* row = static_cast<TransmitRow*>(list.TakeRow(*m_pScrollerCellView));
    row->SetInfo(dataIndex, Destinations().at(static_cast<size_t>(dataIndex)));
    return row;
}

}  // namespace brakken
