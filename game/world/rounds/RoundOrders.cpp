// Orders to the soldiers of a team.
#include "engine/text/Format.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"
#include "game/world/rounds/Round.h"

#include <algorithm>

namespace brakken {

namespace {

// Joins kinds into one mask. It works only as long as each CommandKind has a bit of its own.
constexpr int Bits(std::initializer_list<CommandKind> kinds) {
    int bits = 0;
    for (const CommandKind kind : kinds) bits |= static_cast<int>(kind);
    return bits;
}
constexpr int kFormations = Bits({CommandKind::Square, CommandKind::Line, CommandKind::VFormation});
// How men move or stand. Holding fire and curing can be combined with any one of these, so both
// keep them.
constexpr int kWays = kFormations | Bits({CommandKind::FollowMe, CommandKind::Stand});
constexpr int kHoldFire = Bits({CommandKind::StopAssault});

// An order ends all earlier ones but those that go with it.
struct Order {
    CommandKind m_eKind;
    // Mask of the earlier orders that stay in force beside this one; 0 clears them all.
    int m_iKept;
};
// Men in Line who get StopAssault have both. FollowMe then drops Line and keeps StopAssault, and
// Assault clears everything but itself. The ways never keep one another, so a man has one at a
// time.
constexpr Order kOrders[] = {
    {CommandKind::Assault, 0},
    {CommandKind::FollowMe, kHoldFire},
    {CommandKind::Stand, kHoldFire},
    {CommandKind::Gather, 0},
    {CommandKind::StopAssault, kWays | Bits({CommandKind::Gather})},
    {CommandKind::Cure, kWays | Bits({CommandKind::Assault})},
    {CommandKind::CutTree, 0},
    {CommandKind::MineOre, 0},
    {CommandKind::Square, kHoldFire},
    {CommandKind::Line, kHoldFire},
    {CommandKind::VFormation, kHoldFire},
};

int WithOrder(int bits, CommandKind kind) {
    const auto order = std::ranges::find(kOrders, kind, &Order::m_eKind);
    // An order without a row changes nothing: the men keep the bits they had.
    return order == std::end(kOrders) ? bits : (bits & order->m_iKept) | static_cast<int>(kind);
}

std::string_view TakerText(SpecialCharacterKind taker) {
    switch (taker) {
        case SpecialCharacterKind::Infantry:
            return TextTable::InfantryOrdered;
        case SpecialCharacterKind::Cavalry:
            return TextTable::CavalryOrdered;
        case SpecialCharacterKind::Archer:
            return TextTable::ArchersOrdered;
        default:
            return TextTable::EveryoneOrdered;
    }
}

// Heroes count by what they do just now.
bool Takes(const Character& character, SpecialCharacterKind taker) {
    const SpecialCharacterKind kind = character.m_pInitialData->m_eSpecialCharacter;
    if (kind == taker) return true;
    // Everyone else answers only to his own kind. A hero is cavalry while he rides, an archer
    // while he is on foot with a throwing or shooting item in hand, and infantry in any state.
    if (kind != SpecialCharacterKind::Hero) return false;
    if (taker == SpecialCharacterKind::Cavalry) return static_cast<bool>(character.m_pDrivable);
    if (taker != SpecialCharacterKind::Archer) return true;
    const Item* item = character.m_pAcitveItem.Get();
    return !character.m_pDrivable && item && HasAnyFlag(item->m_iRootItemType, StaticInfo::PrimaryThrowMask);
}

}  // namespace

void Round::CallMen(SpecialCharacterKind takers, Team team) {
    // Kept for every team, also those whose call makes no news. The next OrderMen of whatever team
    // reads it, so a call and its order belong directly together.
    m_eCommandTaker = takers;
    if (team != m_ePlayerTeam) return;
    News::MenAwaitOrders(true);
    // They answer at once, whatever news there was before.
    News::Tell(Format(TakerText(takers), TextTable::AwaitOrders), 2, true);
}

void Round::OrderMen(CommandKind order, Team team, std::string_view label) {
    const SpecialCharacterKind taker = m_eCommandTaker;
    const bool isOneKind = taker == SpecialCharacterKind::Infantry || taker == SpecialCharacterKind::Archer ||
                           taker == SpecialCharacterKind::Cavalry;
    std::vector<Character*> takers;
    // Each of the three kinds is picked from the whole team. Any other taker, None included, means
    // everybody whom RefreshUsableCharacterList returns.
    if (isOneKind) {
        for (Character* character : m_pAllCharacterDict[team]) {
            if (Takes(*character, taker)) takers.push_back(character);
        }
    } else {
        takers = RefreshUsableCharacterList(team, true, false);
    }

    // All are then as the first one is.
    const int bits = takers.empty() ? 0 : WithOrder(takers.front()->m_iCommand, order);
    // The earlier orders of the first man decide for all. If he has Line and another has Stand,
    // StopAssault leaves both with Line and StopAssault.
    for (Character* character : takers) character->m_iCommand = bits;
    const bool isRefused = order == CommandKind::CutTree && GameManager::Instance->m_bCombat;
    if (isRefused) News::Tell(TextTable::NobodyCutsTreesInCombat, 2, true);

    // The ids are replaced with each order, so they name those who took the latest one, whatever
    // it was.
    auto& ids = m_pCommandTakerIdDict[team];
    ids.clear();
    for (const Character* character : takers) ids.insert(character->m_iId);
    // The list is moved away here, so the ids have to be gathered before. Lists under other orders
    // stay as they were.
    m_pCommandTakerDict[team][order] = std::move(takers);

    if (team != m_ePlayerTeam) return;
    News::MenAwaitOrders(false);
    // After a refusal the usual answer doesn't push in front, or it would hide the line about the
    // trees.
    News::Tell(Format(TakerText(taker), label), 2, !isRefused);
}

}  // namespace brakken
