/*
 * Keeps waits in the preferences as absolute times in ticks, so that they run on while the game is
 * closed. SetCoolDown writes the end and the beginning under a key; IsCoolDownOver reads them back
 * and lets a record that cannot be right count as over. The same clock numbers the periods for a
 * draw by key, and the id of the device is settled once and then read from its stored copy.
 */
#include "game/save/CoolDowns.h"

#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Random.h"
#include "engine/scene/Time.h"
#include "engine/text/Format.h"

#include <charconv>
#include <cmath>
#include <functional>
#include <random>
#include <stdexcept>
#include <vector>

namespace brakken {

namespace {
constexpr double kTicksPerSecond = 1e7;
// Ticks count from the year 1; taking this off gives seconds since 1970.
constexpr int64_t kTicksOf1970 = 621'355'968'000'000'000;
}  // namespace

// When it ends and when it began; old installations kept the end only.
void SetCoolDown(std::string_view key, double seconds) {
    const int64_t now = Time::DateTicks();
    Preferences::SetText(key, Format("{0} {1}", now + static_cast<int64_t>(seconds * kTicksPerSecond), now));
}

bool IsCoolDownOver(std::string_view key) {
    const std::string text = Preferences::GetText(key);
    if (text.empty()) return true;
    std::vector<int64_t> times;
    for (const std::string_view part : SplitBy(text, " ")) {
        const auto [stop, error] = std::from_chars(part.data(), part.data() + part.size(), times.emplace_back());
        // A part must be a number to its last character, so "12x" fails. The bad record is deleted
        // and nobody waits on it.
        if (error != std::errc() || stop != part.data() + part.size()) {
            Preferences::Delete(key);
            return true;
        }
    }
    // Clocks are set back, and zones change: none begins later than now, or lasts for weeks.
    constexpr auto kLongest = static_cast<int64_t>(8 * 24 * 3600 * kTicksPerSecond);
    const int64_t now = Time::DateTicks(), end = times.front();
    // A record with the end alone skips the middle test. An end nine days ahead exceeds the eight
    // allowed and counts as over.
    return now > end || (times.size() > 1 && now < times[1]) || end - now > kLongest;
}

std::string DeviceUserId() {
    std::string id = Preferences::GetText("MacAddress");
    if (!id.empty()) return id;
    id = Device::UniqueId();
    if (id.empty()) id = Device::NetworkAddress();
    // The random number tells apart devices of the same name and model. It is drawn once, since
    // the result is stored below.
    if (id.empty()) id = Device::Name() + Device::Model() + std::to_string(Random::Range(0, 9999999));
    Preferences::SetText("MacAddress", id);
    return id;
}

int StableRandomRange(std::string_view key, int min, int max, float period) {
    if (max < min) throw std::invalid_argument("最小范围不能大于最大范围！");
    const int64_t seconds = (Time::DateTicks() - kTicksOf1970) / static_cast<int64_t>(kTicksPerSecond);
    // Numbers the period: with 3600, seconds 7200 to 10799 all give 2.
    const auto bucket = static_cast<int64_t>(static_cast<float>(seconds) / period);
    const auto seed = static_cast<uint32_t>(std::hash<std::string_view>()(key)) ^ static_cast<uint32_t>(bucket) ^
                      static_cast<uint32_t>(bucket >> 32);
    std::minstd_rand generator(seed | 1);
    generator.discard(4);
    // Both ends can be drawn: 3 to 5 has width 3 and remainders 0 to 2. In 64 bits even the whole
    // range of int does not overflow.
    const auto width = static_cast<uint64_t>(static_cast<int64_t>(max) - min) + 1;
    return static_cast<int>(min + static_cast<int64_t>(generator() % width));
}

}  // namespace brakken
