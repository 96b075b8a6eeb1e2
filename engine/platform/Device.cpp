/*
 * Reads facts about a Linux machine from the system's files and calls. What can't be read from a
 * file comes back as an empty string, without an error.
 */
#include "engine/platform/Device.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <vector>

#include <malloc.h>
#include <unistd.h>

namespace brakken {

namespace {

// A file that can't be opened leaves the line empty.
std::string FirstLine(const std::filesystem::path& path) {
    std::ifstream file(path);
    std::string line;
    std::getline(file, line);
    return line;
}

// The value behind "name : value" in a file of such lines.
std::string ValueIn(const char* path, std::string_view name) {
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        if (!line.starts_with(name)) continue;
        const size_t colon = line.find(':');
        // Skips blanks after the colon. Without a colon, or with nothing behind it, the search
        // goes on to the next line that begins with the name.
        const size_t begin = colon == std::string::npos ? colon : line.find_first_not_of(" \t", colon + 1);
        if (begin != std::string::npos) return line.substr(begin);
    }
    return {};
}

}  // namespace

std::string Device::Name() {
    // One byte less is offered than there is, so the last zero stays even if the name is cut.
    char name[256] = {};
    gethostname(name, sizeof name - 1);
    return name;
}

std::string Device::Model() {
    return FirstLine("/sys/class/dmi/id/product_name");
}
std::string Device::UniqueId() {
    return FirstLine("/etc/machine-id");
}

std::string Device::NetworkAddress() {
    std::error_code error;
    std::vector<std::filesystem::path> cards;
    // With an error code a missing folder gives no entries instead of an exception.
    for (const auto& entry : std::filesystem::directory_iterator("/sys/class/net", error))
        cards.push_back(entry.path());
    // The folder comes in no fixed order; sorted, the same cards give the same answer each time.
    std::ranges::sort(cards);
    for (const std::filesystem::path& card : cards) {
        const std::string address = FirstLine(card / "address");
        // The loopback device has an address of zeros and is passed over.
        if (!address.empty() && address != "00:00:00:00:00:00") return address;
    }
    return {};
}

std::string Device::Processor() {
    return ValueIn("/proc/cpuinfo", "model name");
}

int Device::MemoryInMegabytes() {
    const long pages = sysconf(_SC_PHYS_PAGES), size = sysconf(_SC_PAGESIZE);
    // Multiplied in 64 bits, since the bytes may not fit a 32-bit long: 2097152 pages of 4096
    // bytes are 8192 megabytes.
    return static_cast<int>(static_cast<int64_t>(pages) * size / (1 << 20));
}

void Device::ReturnMemory() {
#ifdef __GLIBC__
    // Only glibc has this call; elsewhere the method does nothing.
    malloc_trim(0);
#endif
}

}  // namespace brakken
