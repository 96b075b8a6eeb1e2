// Who may use what, and a role's change into another character.
#pragma once

#include "game/tables/data/CharacterRecords.h"

namespace brakken {

class Role;
struct CharacterPersist;

bool CanRoleUseItem(const ItemInitial& item, const Role& role, bool showMessage);
bool CanCharacterUseItem(const ItemInitial& item, const Role* role, const CharacterInitial& character,
                         const CharacterPersist* persist, bool showMessage);

// A new character takes the place of the old one, with all that it has and how it is.
Role* ReplaceRole(Role& old, ECharacterType type, Team team);

}  // namespace brakken
