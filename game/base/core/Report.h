// What happened in a run, as one JSON object: see --report.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace brakken {

struct Report {
    static void BeginFrame();
    static void EndFrame(bool endsLoad);  // a scene's first began with its load
    // Rooms add members; the maker returns JSON, or nothing to leave the member out.
    static void AddMember(std::string name, std::function<std::string()> maker);
    static std::string Text();
    static bool Save(const std::string& path);  // false when it can't be written
};

}  // namespace brakken
