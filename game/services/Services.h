#pragma once

namespace brakken {

// Makes the saved game's manager, ads, consent, configuration and the loading scene known to content.
void RegisterServiceComponents();

}  // namespace brakken
