/*
 * Writes each event to stderr and passes it to the listeners, on the thread that raised it. All
 * public calls that log meet in Write, which counts, keeps and prints under one lock and calls the
 * listeners after it.
 */
#include "engine/platform/Log.h"

#include "engine/platform/Calls.h"

#include <atomic>
#include <cstdio>
#include <map>
#include <mutex>

namespace brakken {

namespace {

struct LogState {
    std::mutex m_Lock;
    std::map<int, Log::Listener> m_pListeners;
    int m_iLastListener = 0;
    std::atomic<int> m_iErrors = 0;
    std::atomic<bool> m_bShowInfo = true;
    std::string m_sErrors;
};

// Never deleted, so that destructors at the program's end can still log.
LogState& TheLog() {
    static LogState* state = new LogState;
    return *state;
}

void Write(std::string_view text, ELog kind, const Calls* thrown = nullptr) {
    LogState& state = TheLog();
    std::map<int, Log::Listener> listeners;
    {
        const std::lock_guard lock(state.m_Lock);
        // The first 20 errors are kept as text; the count goes on beyond them.
        if (kind == ELog::Error && ++state.m_iErrors <= 20) state.m_sErrors.append(text).append("\n");
        // ShowInfo(false) silences warnings here too, but listeners still get them.
        if (kind == ELog::Error || state.m_bShowInfo) {
            const char* mark = kind == ELog::Error ? "error: " : kind == ELog::Warning ? "warning: " : "";
            std::fprintf(stderr, "%s%.*s\n", mark, static_cast<int>(text.size()), text.data());
        }
        // A copy, so that a listener may also add or remove listeners while the loop runs.
        listeners = state.m_pListeners;
    }
    if (listeners.empty()) return;
    // Looking up lines is slow, so it is done only if someone listens, and not for Info.
    const std::string stack = kind == ELog::Info ? "" : (thrown ? *thrown : Calls::Here()).Text();
    // Outside the lock: a listener may log.
    for (const auto& [id, listener] : listeners) listener(text, stack, kind);
}

}  // namespace

void Log::Info(std::string_view text) {
    Write(text, ELog::Info);
}
void Log::Warning(std::string_view text) {
    Write(text, ELog::Warning);
}
void Log::Error(std::string_view text) {
    Write(text, ELog::Error);
}
void Log::Error(std::string_view whose, const std::exception& thrown) {
    // Copied before anything else: another throw on this thread would overwrite it.
    const Calls calls = Calls::OfLastThrow();
    const std::string place = calls.Place();
    Write(std::string(whose) + ": " + thrown.what() + (place.empty() ? "" : ", at " + place), ELog::Error, &calls);
}
void Log::ShowInfo(bool show) {
    TheLog().m_bShowInfo = show;
}
int Log::ErrorCount() {
    return TheLog().m_iErrors;
}

std::string Log::Errors() {
    const std::lock_guard lock(TheLog().m_Lock);
    return TheLog().m_sErrors;
}

int Log::Listen(Listener listener) {
    const std::lock_guard lock(TheLog().m_Lock);
    // Ids start at 1 and are not used again, so 0 names no listener.
    TheLog().m_pListeners.emplace(++TheLog().m_iLastListener, std::move(listener));
    return TheLog().m_iLastListener;
}

void Log::StopListening(int id) {
    const std::lock_guard lock(TheLog().m_Lock);
    TheLog().m_pListeners.erase(id);
}

}  // namespace brakken
