#pragma once

namespace brakken {

void RegisterCharacterComponents();
void RegisterCharacterTemplates();  // "Character/SwordmanA" and all others: see CharacterTemplates.cpp

}  // namespace brakken
