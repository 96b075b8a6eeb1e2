// Counts what players do. The events stay on this device: one line each in analytics.txt beside the saved game.
#pragma once

#include <string_view>

namespace brakken {

struct Analytics {
    static void Start();  // once the player has agreed; nothing is counted before
    static void SendEvent(std::string_view event);
};

}  // namespace brakken
