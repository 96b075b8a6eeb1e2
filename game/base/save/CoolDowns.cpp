/*
 * Keeps end times and an installation id in the preferences and derives repeatable random numbers
 * from a key and the date. SetCoolDown stores the end as decimal ticks, 10,000,000 to a second,
 * and IsCoolDownOver parses that text, so both need the same key and seconds.
 */
#include "game/base/save/CoolDowns.h"

#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Random.h"
#include "engine/scene/Time.h"

#include <charconv>
#include <functional>
#include <random>
#include <stdexcept>

namespace brakken {

namespace {
constexpr double kTicksPerSecond = 1e7;
constexpr int64_t kTicksOf1970 = 621'355'968'000'000'000;
}  // namespace

void SetCoolDown(std::string_view key, double seconds) {
    Preferences::SetText(key, std::to_string(Time::DateTicks() + static_cast<int64_t>(seconds * kTicksPerSecond)));
}

bool IsCoolDownOver(std::string_view key, double seconds) {
    const std::string text = Preferences::GetText(key);
    if (text.empty()) return true;
    int64_t end = 0;
    const auto [stop, error] = std::from_chars(text.data(), text.data() + text.size(), end);
    const int64_t now = Time::DateTicks();
    // The whole text has to parse, and the end may lie no farther ahead than a cool-down set right
    // now: 600,000,000 ticks for 60 seconds.
    const bool isReadable = error == std::errc() && stop == text.data() + text.size() &&
                            end - now <= static_cast<int64_t>(seconds * kTicksPerSecond);
    if (!isReadable) Preferences::Delete(key);
    return !isReadable || now > end;
}

std::string DeviceUserId() {
    std::string id = Preferences::GetText("MacAddress");
    if (!id.empty()) return id;
    id = Device::UniqueId();
    if (id.empty()) id = Device::NetworkAddress();
    if (id.empty()) id = Device::Name() + Device::Model() + std::to_string(Random::Range(0, 9999999));
    // Stored at once, so later calls return this id even if it came from the random fallback.
    Preferences::SetText("MacAddress", id);
    return id;
}

int StableRandomRange(std::string_view key, int min, int max, float period) {
    if (max < min) throw std::invalid_argument("最小范围不能大于最大范围！");
    const int64_t seconds = (Time::DateTicks() - kTicksOf1970) / static_cast<int64_t>(kTicksPerSecond);
    const auto bucket = static_cast<int64_t>(static_cast<float>(seconds) / period);
    const auto seed = static_cast<uint32_t>(std::hash<std::string_view>()(key)) ^ static_cast<uint32_t>(bucket) ^
                      static_cast<uint32_t>(bucket >> 32);
    std::minstd_rand generator(seed | 1);
    // Neighbouring seeds give related first draws in this generator, hence the skipped ones.
    generator.discard(4);
    // Counts both bounds in 64 bits, as the full int range has 2^32 values; equal bounds give 1
    // and so min itself.
    const auto width = static_cast<uint64_t>(static_cast<int64_t>(max) - min) + 1;
    return static_cast<int>(min + static_cast<int64_t>(generator() % width));
}

}  // namespace brakken
