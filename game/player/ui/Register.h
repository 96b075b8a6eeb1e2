#pragma once

namespace brakken {

// Makes the panels, the HUD and the labels known to content.
void RegisterUIComponents();

}  // namespace brakken
