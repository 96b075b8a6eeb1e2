/*
 * Appends the time, the signal's name and the raw calls to a file when the program gets a fatal
 * signal. ReportCrashesTo prepares beforehand what the handler can't do in the middle of a crash:
 * the path lies in a fixed array, the distance from UTC is known, and the library for backtrace is
 * loaded.
 */
#include "engine/platform/CrashReport.h"

#include <csignal>
#include <cstring>
#include <ctime>

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

namespace brakken {

namespace {

char s_Path[4096];
long s_iSecondsFromUtc = 0;

struct Crash {
    int m_iSignal;
    const char* m_sName;
};
constexpr Crash kCrashes[] = {
    {SIGSEGV, "SIGSEGV"}, {SIGBUS, "SIGBUS"}, {SIGFPE, "SIGFPE"}, {SIGILL, "SIGILL"}, {SIGABRT, "SIGABRT"}};

// Only calls that are allowed in the middle of a crash: no memory is asked for, nothing is locked.
void Write(int file, const char* text) {
    [[maybe_unused]] const ssize_t written = write(file, text, std::strlen(text));
}

void Report(int signal) {
    // First of all, so that a second crash in here ends the program instead of coming back.
    std::signal(signal, SIG_DFL);
    const int file = open(s_Path, O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0644);
    if (file >= 0) {
        // Seconds since local midnight: 12307 gives 3, 25 and 7, written as 03:25:07.
        const long now = (time(nullptr) + s_iSecondsFromUtc) % (24 * 3600);
        char text[] = "00:00:00 [Exception] ";
        const long parts[] = {now / 3600, now / 60 % 60, now % 60};
        for (int i = 0; i < 3; ++i) {
            // Two digits for each part at 0, 3 and 6; the colons between them stay.
            text[3 * i] = static_cast<char>('0' + parts[i] / 10);
            text[3 * i + 1] = static_cast<char>('0' + parts[i] % 10);
        }
        Write(file, text);
        for (const Crash& crash : kCrashes) {
            if (crash.m_iSignal == signal) Write(file, crash.m_sName);
        }
        Write(file, "\n");
        void* calls[64];
        backtrace_symbols_fd(calls, backtrace(calls, 64), file);
        Write(file, "\n\n");
        close(file);
    }
    // The default action is back, so the program still ends by the signal that hit it.
    raise(signal);
}

}  // namespace

void ReportCrashesTo(const std::string& path) {
    // With no room for the path and its closing zero, no handler is set.
    if (path.size() >= sizeof s_Path) return;
    std::memcpy(s_Path, path.c_str(), path.size() + 1);
    const time_t now = time(nullptr);
    tm local{};
    localtime_r(&now, &local);
    s_iSecondsFromUtc = local.tm_gmtoff;
    void* call;
    backtrace(&call, 1);  // the first call loads a library, which a crash could not
    for (const Crash& crash : kCrashes) std::signal(crash.m_iSignal, Report);
}

}  // namespace brakken
