// Where the program is, in files and lines: errors say by it where they come from.
#pragma once

#include <array>
#include <cstddef>
#include <string>
#include <string_view>

namespace brakken {

class Calls {
public:
    static Calls Here();
    static Calls& OfLastThrow();  // where this thread threw its last exception, of whatever type

    std::string Text() const;  // one a line, innermost first
    // The first few of the game, for a line of the log: "game/a.cpp:12, called at game/b.cpp:7"; leaves out those that
    // begin with `without`. Where the program has no tables of lines, as on phones, none.
    std::string Place(std::string_view without = {}) const;

private:
    std::array<void*, 40> m_pAddresses{};
    size_t m_iCount = 0;
};

// The name of a type or function as one writes it in this program, from the compiler's.
std::string ReadableName(const char* symbol);

}  // namespace brakken
