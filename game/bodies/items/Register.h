#pragma once

namespace brakken {

void RegisterItemComponents();
void RegisterPickUp();
void RegisterItemTemplates();  // "Item/Broadsword" and all others: see ItemTemplates.cpp

}  // namespace brakken
