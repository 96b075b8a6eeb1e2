#include "engine/platform/Browser.h"

#include "engine/platform/Log.h"
#include "engine/scene/Time.h"

#include <SDL.h>

namespace brakken {

void OpenPage(const std::string& address) {
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        if (!address.empty()) Log::Error("A page was not opened: its address is none of the web");
        return;
    }
    if (Time::AreFramesFixed()) return;
    if (SDL_OpenURL(address.c_str()) != 0) Log::Error(std::string("A page can't be opened: ") + SDL_GetError());
}

}  // namespace brakken
