// What the match changed goes back into the record: the characters with their backpacks.
#pragma once

#include "game/tables/data/ItemRecords.h"

#include <memory>
#include <utility>
#include <vector>

namespace brakken {

class Role;
struct CharacterPersist;
struct PersistDataList;

// Each saved character with its living role in this match, or none.
using SavedRoles = std::vector<std::pair<std::shared_ptr<CharacterPersist>, Role*>>;
SavedRoles RolesOfRecord();
void WriteBackpacks(const SavedRoles& roles);

StackList CarriedBy(const Role& role);  // with the rounds that are loaded
// Those in a slot's gun: of which type, and how many.
std::pair<EItemType, int> LoadedRounds(const StackItem& slot);

void TurnDogsBack();  // they couldn't be saved

bool WriteMatch(PersistDataList& record, bool isLast);  // false: not now; he is told why

// The living character of a saved one, in the player's team.
Role* FindSavedRole(int id);

}  // namespace brakken
