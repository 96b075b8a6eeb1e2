#pragma once

namespace brakken {

// Makes the lobby and its panels known to content.
void RegisterMenuComponents();

}  // namespace brakken
