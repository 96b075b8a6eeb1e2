// What the machine says of itself.
#pragma once

#include <string>

namespace brakken {

struct Device {
    static std::string Name();
    static std::string Model();
    static std::string UniqueId();        // of this installation of the system; empty when unknown
    static std::string NetworkAddress();  // the physical address of the first card that has one
    static std::string Processor();
    static int MemoryInMegabytes();
    static void ReturnMemory();  // that the program holds but no longer uses; takes a moment
};

}  // namespace brakken
