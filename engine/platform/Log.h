// The log: one line an event, from any thread.
#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace brakken {

enum class ELog { Info, Warning, Error };

struct Log {
    static void Info(std::string_view text);
    static void Warning(std::string_view text);
    static void Error(std::string_view text);
    // Whose turn it was, what he threw, and where. Call it in the handler that caught it.
    static void Error(std::string_view whose, const std::exception& thrown);

    static void ShowInfo(bool show);  // errors always show
    static int ErrorCount();          // of this run; the report lists them
    static std::string Errors();      // the first of them, one a line

    // Told of each event, on the thread that raised it. Errors and warnings come with the calls that led to them.
    using Listener = std::function<void(std::string_view text, std::string_view stack, ELog kind)>;
    static int Listen(Listener listener);
    static void StopListening(int id);
};

}  // namespace brakken
