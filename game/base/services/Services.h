#pragma once

namespace brakken {

// Makes the saved game's manager, ads and configuration known to content.
void RegisterServiceComponents();
void RegisterServiceRewards();

}  // namespace brakken
