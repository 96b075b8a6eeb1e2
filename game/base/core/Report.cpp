/*
 * Measures each frame between BeginFrame and EndFrame and turns the run into JSON on request.
 * EndFrame puts the wall time into the list of frames or, for a load, into the longest load;
 * processor time goes to the current visit, which a load opens. Text gathers these with units,
 * registered members, errors and memory, and Save writes it to a file. The state is shared without
 * locks, so the two frame calls belong in pairs on the main thread.
 */
#include "game/base/core/Report.h"

#include "engine/platform/Log.h"
#include "engine/render/Rendering.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "game/base/core/Unit.h"

#include <algorithm>
#include <ctime>
#include <fstream>
#include <map>
#include <utility>
#include <vector>

#include <malloc.h>
#include <unistd.h>

namespace brakken {

namespace {

float s_fLongestLoad = 0;

// What a scene took of the processor: unlike time, that doesn't depend on what else runs on the machine.
struct Visit {
    std::string m_sScene;
    double m_fLoad = 0, m_fLoadOnAllCores = 0;  // milliseconds
    double m_fWorstFrame = 0;
    int m_iMemory = 0;  // megabytes that the game asked for, when that was last looked at
};

std::vector<Visit>& Visits() {
    static std::vector<Visit> visits;
    return visits;
}

struct Clocks {  // milliseconds
    // Wall time; the two below count processor time, so waiting adds nothing to them.
    double m_fTime = Read(CLOCK_MONOTONIC);
    // The first belongs to whichever thread makes the object, so begin and end must be read on the
    // same one.
    double m_fMainThread = Read(CLOCK_THREAD_CPUTIME_ID), m_fAllThreads = Read(CLOCK_PROCESS_CPUTIME_ID);

    static double Read(clockid_t clock) {
        timespec time{};
        clock_gettime(clock, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
    }
};
Clocks s_Begin;  // of the frame

// Heap blocks in use plus those mapped on their own, which malloc counts apart. The shift drops
// the fraction: 3,500,000 bytes give 3.
int MemoryAskedFor() {
    const struct mallinfo2 memory = mallinfo2();
    return static_cast<int>((memory.uordblks + memory.hblkhd) >> 20);
}

void AddToVisit(const Clocks& end, bool endsLoad) {
    constexpr int kPeriod = 600;  // frames between looks at memory
    const double taken = end.m_fMainThread - s_Begin.m_fMainThread;
    // Frames before the first load belong to no visit, and back() needs one.
    if (!endsLoad && Visits().empty()) return;
    if (endsLoad) {
        // Each load opens a new visit, even to a scene seen before; its memory is filled in below.
        Visits().push_back({World::ActiveScene().Name(), taken, end.m_fAllThreads - s_Begin.m_fAllThreads, 0, 0});
    } else {
        Visits().back().m_fWorstFrame = std::max(Visits().back().m_fWorstFrame, taken);
    }
    // A later look overwrites the earlier one, so a peak between two looks goes unseen.
    if (endsLoad || Time::Frame() % kPeriod == 0) Visits().back().m_iMemory = MemoryAskedFor();
}

std::string VisitTexts() {
    std::string text;
    for (const Visit& visit : Visits()) {
        text += (text.empty() ? "" : ",") + ("\n    {\"scene\": " + ToJson(visit.m_sScene)) +
                ", \"load\": " + FormatFixed(static_cast<float>(visit.m_fLoad), 1) +
                ", \"on_all_cores\": " + FormatFixed(static_cast<float>(visit.m_fLoadOnAllCores), 1) +
                ", \"worst_frame\": " + FormatFixed(static_cast<float>(visit.m_fWorstFrame), 1) +
                ", \"memory_mb\": " + std::to_string(visit.m_iMemory) + "}";
    }
    return "[" + text + "]";
}

// Wall times of all frames but loads, kept for the whole run because the percentiles need every
// one.
std::vector<float>& Frames() {
    static std::vector<float> frames;
    return frames;
}

std::vector<std::pair<std::string, std::function<std::string()>>>& Members() {
    static std::vector<std::pair<std::string, std::function<std::string()>>> members;
    return members;
}

// Resident memory as the system sees it: the second number in statm counts pages, so 25,600 pages
// of 4,096 bytes give 100. An unreadable file gives 0.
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
    // Picks by rank, rounding down: of 200 frames the median is index 199 * 50 / 100 = 99, p99 is
    // index 197 and max is index 199.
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
        // Points such as spawners are units too, but they are not counted, and neither are the
        // dead.
        if (!dynamic_cast<const Point*>(unit) && !unit->IsDie()) ++counts[unit->Type().m_sName];
    }
    std::string text;
    for (const auto& [kind, count] : counts) {
        text += (text.empty() ? "" : ", ") + ToJson(kind) + ": " + std::to_string(count);
    }
    return "{" + text + "}";
}

}  // namespace

void Report::BeginFrame() {
    s_Begin = Clocks();
}

void Report::EndFrame(bool endsLoad) {
    const Clocks end;
    const auto taken = static_cast<float>(end.m_fTime - s_Begin.m_fTime);
    if (endsLoad) {
        s_fLongestLoad = std::max(s_fLongestLoad, taken);
    } else {
        Frames().push_back(taken);
    }
    AddToVisit(end, endsLoad);
}

void Report::AddMember(std::string name, std::function<std::string()> maker) {
    // Makers run anew at each Text, so whatever they refer to must still live then.
    Members().emplace_back(std::move(name), std::move(maker));
}

std::string Report::Text() {
    std::string text = "{\n  \"scene\": " + ToJson(World::ActiveScene().Name());
    const auto add = [&text](const std::string& name, const std::string& value) {
        // The name goes in unescaped, and the value must be JSON already.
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
    // Kept in a variable because the pieces from SplitBy are views into it.
    const std::string lines = Log::Errors();
    for (const std::string_view line : SplitBy(lines, "\n")) {
        if (!line.empty()) errors.emplace_back(line);
    }
    add("errors", ToJson(errors));
    // Left out when the last frame drew nothing.
    if (const Rendering::Statistics& picture = Rendering::LastFrame(); picture.m_iDrawCalls > 0) {
        add("picture", "{\"calls\": " + std::to_string(picture.m_iDrawCalls) +
                           ", \"triangles\": " + std::to_string(picture.m_iTriangles) + "}");
    }
    add("memory_mb", std::to_string(MemoryInMegabytes()));
    add("frame_ms", FrameTimes());
    add("scenes", VisitTexts());
    return text + "\n}\n";
}

bool Report::Save(const std::string& path) {
    std::ofstream file(path, std::ios::binary);
    file << Text();
    // One check covers all: a file that didn't open fails here too, and flushing brings out write
    // errors before success is told.
    if (file.flush()) return true;
    Log::Error("The report could not be written to " + path);
    return false;
}

}  // namespace brakken
