#include "game/base/core/Report.h"

#include "engine/platform/Log.h"
#include "engine/render/Rendering.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "game/base/core/Unit.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <utility>
#include <vector>

#include <unistd.h>

namespace brakken {

namespace {

float s_fLongestLoad = 0;

std::vector<float>& Frames() {
    static std::vector<float> frames;
    return frames;
}

std::vector<std::pair<std::string, std::function<std::string()>>>& Members() {
    static std::vector<std::pair<std::string, std::function<std::string()>>> members;
    return members;
}

int MemoryInMegabytes() {
    std::ifstream file("/proc/self/statm");
    int64_t pages = 0, resident = 0;
    file >> pages >> resident;
    return static_cast<int>(resident * sysconf(_SC_PAGESIZE) / (1 << 20));
}

std::string FrameTimes() {
    std::vector<float> sorted = Frames();
    if (sorted.empty()) return "{}";
    std::ranges::sort(sorted);
    const auto at = [&sorted](size_t percent) { return FormatFixed(sorted[(sorted.size() - 1) * percent / 100], 3); };
    std::string stages;
    for (const auto& [stage, milliseconds] : World::StageTimes()) {
        stages += (stages.empty() ? "\"" : ", \"") + stage + "\": " + FormatFixed(milliseconds, 3);
    }
    return "{\"median\": " + at(50) + ", \"p99\": " + at(99) + ", \"max\": " + at(100) +
           ", \"load\": " + FormatFixed(s_fLongestLoad, 3) + ", \"stages\": {" + stages + "}}";
}

// Those in play, by kind: people, horses, arrows, things that lie about.
std::string Units() {
    std::map<std::string, int> counts;
    for (const Unit* unit : World::FindAll<Unit>(false)) {
        if (!dynamic_cast<const Point*>(unit) && !unit->IsDie()) ++counts[unit->Type().m_sName];
    }
    std::string text;
    for (const auto& [kind, count] : counts) {
        text += (text.empty() ? "" : ", ") + ToJson(kind) + ": " + std::to_string(count);
    }
    return "{" + text + "}";
}

}  // namespace

void Report::AddFrame(float milliseconds, bool endsLoad) {
    if (endsLoad) {
        s_fLongestLoad = std::max(s_fLongestLoad, milliseconds);
    } else {
        Frames().push_back(milliseconds);
    }
}

void Report::AddMember(std::string name, std::function<std::string()> maker) {
    Members().emplace_back(std::move(name), std::move(maker));
}

std::string Report::Text() {
    std::string text = "{\n  \"scene\": " + ToJson(World::ActiveScene().Name());
    const auto add = [&text](const std::string& name, const std::string& value) {
        text += ",\n  \"" + name + "\": " + value;
    };
    add("frames", std::to_string(Time::Frame()));
    add("game_seconds", FormatNumber(Time::Now()));
    add("units", Units());
    for (const auto& [name, maker] : Members()) {
        const std::string value = maker();
        if (!value.empty()) add(name, value);
    }
    std::vector<std::string> errors;
    const std::string lines = Log::Errors();
    for (const std::string_view line : SplitBy(lines, "\n")) {
        if (!line.empty()) errors.emplace_back(line);
    }
    add("errors", ToJson(errors));
    if (const Rendering::Statistics& picture = Rendering::LastFrame(); picture.m_iDrawCalls > 0) {
        add("picture", "{\"calls\": " + std::to_string(picture.m_iDrawCalls) +
                           ", \"triangles\": " + std::to_string(picture.m_iTriangles) + "}");
    }
    add("memory_mb", std::to_string(MemoryInMegabytes()));
    add("frame_ms", FrameTimes());
    return text + "\n}\n";
}

bool Report::Save(const std::string& path) {
    std::ofstream file(path, std::ios::binary);
    file << Text();
    if (file.flush()) return true;
    Log::Error("The report could not be written to " + path);
    return false;
}

}  // namespace brakken
