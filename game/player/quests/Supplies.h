// Where the materials of a workshop come from: out of the ground, or from dealers. And how whoever has no room for
// them, or no coins, gets some.
#pragma once

#include "game/tables/data/ItemRecords.h"

#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Transform;
class Unit;

// What to do next: where, and with which button.
struct Step {
    Unit* m_pTarget = nullptr;
    Transform* m_pButton = nullptr;
    bool m_bIsNew = false;  // the hand shows it even to whoever knows his workshop
    explicit operator bool() const { return m_pTarget || m_pButton; }
};

// In a town: to the ore, to the dealer, or away to where it is sold. None when it is worth waiting here. Nobody digs
// where he has no bench (`isAway`).
Step StepToFetch(const Recipe& missing, bool isAway);
// Who stands at a dealer's anyway takes along what his order needs later.
Step StepToStockUp(bool isAway);
// On the large map: where it is sold; none when there is nothing to buy.
Unit* TownThatSells(const Recipe& missing);
bool IsSoldOut(const Recipe& missing);  // nobody has it on offer now

bool IsNeededFor(const std::vector<StackItem>& wanted, EItemType type);
// What only dealers have, or hundreds of anything, costs more coins than he has.
bool MustEarn(const Recipe& missing, const std::vector<StackItem>& wanted);
bool HasPlenty();       // he needn't trade for a long time
bool IsBroke();         // nor has he anything to trade with
void TradeMeanwhile();  // he has enough, but his benches take their time

Unit* FindOre(EItemType ore);        // where nothing has been built, if there is such
Unit* RecoveringOre(EItemType ore);  // dug out, it comes back in a while

int FreeSlots();  // of his backpack
int CountIn(const StackList& slots, EItemType type);
// Stacks of the same thing that lie apart are put together before he runs out of room.
bool MustTidy();
Step StepToTidy();
// Whoever has no room for what he makes or digs first sells what he can do without, until a few slots are free.
bool MustSell(const std::vector<StackItem>& wanted, EItemType next, int slots = 1, bool canWork = true);
Step StepToSell(const std::vector<StackItem>& wanted);

// Who has partners is asked first whose backpack it is about: his own, which stands above theirs. When he has done he
// is asked again, and closes that.
Transform* HowToChoose(const Unit* where);

// Who is cramped brings finished goods to the storekeeper, unless he can make room by his work.
bool MustStore(const std::vector<StackItem>& wanted, bool canWork);
Step StepToStore(const std::vector<StackItem>& wanted);

// What the quest wants; or, of whoever lacks room or coins for it, that he gets those first.
std::string WhatToDo(std::string_view wanted);

}  // namespace brakken
