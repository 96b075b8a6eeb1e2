/*
 * Decides whose backpack is used in a trade and runs the round of choosing, trading and choosing
 * again. Begin stores the callback that opens the trade and shows the chooser; Choose sets the id
 * and runs the callback; Return, on closing, shows the chooser again while the callback is still
 * stored. Reset ends the round.
 */
#include "game/player/trade/Trader.h"

#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/match/Match.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"
#include "game/world/rounds/MatchSave.h"

#include <utility>

namespace brakken {

namespace {

std::function<void()> s_pOpenTrade;  // waits for a choice, or for the next one

SlotOwner Find(int id) {
    const PersistManager& game = *PersistManager::Instance();
    // Outside a match there is no Role, only the saved character; in one, both come from the Role,
    // and without it nobody is found.
    if (!Match::Instance()) return {nullptr, game.FindCharacterPersist(id).get()};
    Role* role = FindSavedRole(id);
    return {role, role ? role->m_pCharacterPersist.get() : nullptr};
}

void OpenBackPack() {
    UIManager::Instance()->ShowSurface(PanelType::BackPackPanel, {Trader::GetSelectedPartnerBackPack()});
}

}  // namespace

// In a battle mates give nothing away: what they shoot and break comes back to them.
void Trader::Begin(std::function<void()> openTrade) {
    const bool isAlone = PersistManager::Instance()->PlayerNotHaveMate() || GameManager::Instance->m_bCombat;
    if (isAlone) return BeginAlone(openTrade);
    Reset();
    s_pOpenTrade = std::move(openTrade);
    UIManager::Instance()->ShowSurface(PanelType::ChoosePartnerPanel);
}

void Trader::BeginAlone(const std::function<void()>& openTrade) {
    Reset();
    openTrade();
    OpenBackPack();
}

bool Trader::Choose(int id) {
    if (Find(id).IsNobody()) return false;
    // Set before the trade opens, since that may ask for the chosen one's backpack at once, as the
    // work table does.
    m_iSelectedId = id;
    if (s_pOpenTrade) s_pOpenTrade();
    OpenBackPack();
    return true;
}

bool Trader::Return() {
    // Must come before the test of the callback below, so that the chooser stays closed.
    if (!IsInventoryUsable()) Reset();  // the dead trade no more
    m_iSelectedId = StaticInfo::PlayerId;
    if (s_pOpenTrade) UIManager::Instance()->ShowSurface(PanelType::ChoosePartnerPanel);
    return static_cast<bool>(s_pOpenTrade);
}

void Trader::Reset() {
    s_pOpenTrade = {};
    m_iSelectedId = StaticInfo::PlayerId;
}

SlotOwner Trader::Owner() {
    const SlotOwner chosen = Find(m_iSelectedId);
    return chosen.IsNobody() ? Find(StaticInfo::PlayerId) : chosen;
}

StackList* Trader::GetSelectedPartnerBackPack() {
    const SlotOwner owner = Owner();
    // In a match the Role's own list counts, not the one in his saved character.
    if (owner.m_pRole) return &owner.m_pRole->m_pBackPackDataList;
    return owner.m_pPersist ? &owner.m_pPersist->m_pBackPackDataList : nullptr;
}

void ShowWorldBehindPanels() {
    using P = PanelType;
    const bool isCovered =
        UIManager::Instance()->GetEnterUIType({P::BackPackPanel, P::ShopPanel, P::DepositoryPanel, P::WorkTablePanel,
                                               P::PartnerBackPackPanel, P::BlackSmithPanel, P::ChoosePartnerPanel,
                                               P::PartnerPanel, P::TalentPanel, P::TalkPanel}) != P::None;
    if (!isCovered) UIManager::Instance()->ActiveAllBGPanel(true);
}

}  // namespace brakken
