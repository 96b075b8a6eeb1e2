/*
 * Records the return addresses of the running thread and turns them into file, line and function
 * when someone asks for text. The hook on __cxa_throw stores the calls of each throw per thread,
 * so that a handler can still learn where the exception came from after the stack is unwound.
 * Taking addresses is cheap; the search for lines waits until Text or Place.
 */
#include "engine/platform/Calls.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

#include <backtrace.h>
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

// Every exception passes here first, those of the standard library too: the only place that sees where it is thrown.
extern "C" void __cxa_throw(void* thrown, void* type, void (*destroy)(void*)) {
    using Throw = void (*)(void*, void*, void (*)(void*));
    // RTLD_NEXT finds the runtime's own function behind this one; without it the hook would call
    // itself.
    static const auto next = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
    brakken::Calls::OfLastThrow() = brakken::Calls::Here();
    next(thrown, type, destroy);
    std::abort();  // it doesn't return
}

namespace brakken {

namespace {

struct Line {
    std::string m_sPlace;  // "game/a.cpp:12"
    std::string m_sFunction;
};

// Who only carries an error tells nothing of where it comes from.
bool IsCarrier(const Line& line) {
    // Lines in these files are left out of each list, so that the first one names the code that
    // used them.
    constexpr std::string_view kCarriers[] = {"engine/platform/Calls.", "engine/platform/Log.", "engine/scene/Ref."};
    return line.m_sFunction.find("operator->") != std::string::npos ||
           std::ranges::any_of(kCarriers, [&](std::string_view file) { return line.m_sPlace.starts_with(file); });
}

// libbacktrace calls this for each function at an address, inlined ones included; returning 0 lets
// it go on. Code outside the four folders, such as system libraries, is dropped.
int AddLine(void* lines, uintptr_t, const char* file, int number, const char* function) {
    if (!function || !file) return 0;
    const std::string_view path = file;
    for (const std::string_view top : {"/tests/", "/bench/", "/engine/", "/game/"}) {
        // From the last such folder on: "/home/game/engine/a.cpp" gives "engine/a.cpp". The order
        // of the folders counts too: "/tests/engine/a.cpp" stays whole, as tests are looked for
        // first.
        const size_t at = path.rfind(top);
        if (at == std::string_view::npos) continue;
        Line line{std::string(path.substr(at + 1)) + ":" + std::to_string(number), ReadableName(function)};
        auto& all = *static_cast<std::vector<Line>*>(lines);
        const bool isSame = !all.empty() && all.back().m_sFunction == line.m_sFunction;  // the compiler cut it in two
        if (!isSame && !IsCarrier(line)) all.push_back(std::move(line));
        break;
    }
    return 0;
}

// Those of this program, also where the compiler has put one into its caller.
std::vector<Line> LinesOf(std::span<void* const> addresses) {
    // Made once and kept, since reading the debug tables is slow; the second argument allows use
    // from several threads.
    static backtrace_state* const state = backtrace_create_state(nullptr, true, nullptr, nullptr);
    std::vector<Line> lines;
    for (const void* address : addresses) {
        // It is where the call returns to.
        backtrace_pcinfo(state, reinterpret_cast<uintptr_t>(address) - 1, AddLine, nullptr, &lines);
    }
    return lines;
}

}  // namespace

Calls Calls::Here() {
    Calls calls;
    calls.m_iCount =
        static_cast<size_t>(backtrace(calls.m_pAddresses.data(), static_cast<int>(calls.m_pAddresses.size())));
    return calls;
}

// A reference, so that ParallelFor can put the calls of a worker's exception in the place of the
// caller's.
Calls& Calls::OfLastThrow() {
    thread_local Calls calls;
    return calls;
}

std::string Calls::Text() const {
    std::string text;
    for (const Line& line : LinesOf({m_pAddresses.data(), m_iCount}))
        text += line.m_sPlace + " " + line.m_sFunction + "\n";
    return text;
}

// Goes outwards from the innermost call. Game lines are gathered until the engine comes again or
// four are found; the innermost engine line is the answer only when no game line was taken.
// Whatever is not under engine/, tests too, counts as game.
std::string Calls::Place(std::string_view without) const {
    constexpr int kShown = 4;
    std::string inEngine, inGame;
    int shown = 0;
    for (const Line& line : LinesOf({m_pAddresses.data(), m_iCount})) {
        if (line.m_sPlace.starts_with("engine/")) {
            if (shown) break;  // here the engine called the game
            if (inEngine.empty()) inEngine = line.m_sPlace;
        } else if (without.empty() || !line.m_sPlace.starts_with(without)) {
            inGame += (shown ? ", called at " : "") + line.m_sPlace;
            if (++shown == kShown) break;
        }
    }
    return shown ? inGame : inEngine;
}

std::string ReadableName(const char* symbol) {
    // The demangler allocates with malloc, hence free. It gives null for a name that isn't
    // mangled, such as that of a C function, which is then used as it is.
    const std::unique_ptr<char, decltype(&std::free)> readable(abi::__cxa_demangle(symbol, nullptr, nullptr, nullptr),
                                                               &std::free);
    std::string name = readable ? readable.get() : symbol;
    constexpr std::pair<std::string_view, std::string_view> kShorter[] = {
        {"std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >", "std::string"},
        {"brakken::", ""},
        {"(anonymous namespace)::", ""}};
    for (const auto& [whole, brief] : kShorter) {
        // This ends because no short form contains the long one it replaces.
        for (size_t at; (at = name.find(whole)) != std::string::npos;) name.replace(at, whole.size(), brief);
    }
    return name;
}

}  // namespace brakken
