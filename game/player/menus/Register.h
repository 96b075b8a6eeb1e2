#pragma once

namespace brakken {

// Makes the first scene, the lobby and its panels known to content.
void RegisterMenuComponents();
void RegisterPanelRewards();

}  // namespace brakken
