/*
 * Hands web addresses to the system's browser through SDL and builds their query strings, with the
 * value percent-encoded byte by byte.
 */
#include "engine/platform/Browser.h"

#include "engine/platform/Log.h"
#include "engine/scene/Time.h"

#include <cctype>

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

std::string WithParameter(std::string address, std::string_view name, std::string_view value) {
    constexpr std::string_view kDigits = "0123456789ABCDEF", kPlain = "-._~";
    if (address.empty()) return address;
    // The name goes in as it is; only the value is encoded below.
    address += address.find('?') == address.npos ? '?' : '&';
    address.append(name) += '=';
    for (const char sign : value) {
        const auto byte = static_cast<unsigned char>(sign);
        // Above 127 the answer of isalnum would depend on the locale, so such bytes are encoded.
        if (byte < 128 && (std::isalnum(byte) || kPlain.find(sign) != kPlain.npos)) {
            address += sign;
        } else {
            // High half first: a space, 0x20, becomes "%20".
            address.append({'%', kDigits[byte >> 4], kDigits[byte & 15]});
        }
    }
    return address;
}

}  // namespace brakken
