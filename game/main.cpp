/*
 * Starts the game from its command line, drives the frames and turns the outcome into an exit
 * code. Run parses the arguments, finds the assets and names the layers before the content check
 * or Play needs them. Play sets up time, folders and window, starts the engine, loads a scene and
 * repeats frames until a player, script, frame limit or watched battle ends them. The code is 0
 * for success, 1 for a failed check or game and 2 for an exception.
 */
#include "engine/input/Input.h"
#include "engine/navigation/Navigation.h"
#include "engine/platform/Parallel.h"
#include "engine/platform/Preferences.h"
#include "engine/render/MapPictures.h"
#include "engine/render/Window.h"
#include "engine/scene/GiveUp.h"
#include "engine/scene/Random.h"
#include "engine/scene/Templates.h"
#include "engine/scene/TimeState.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Canvas.h"
#include "game/base/core/ContentCheck.h"
#include "game/base/core/Report.h"
#include "game/player/menus/Loading.h"
#include "game/program/Arguments.h"
#include "game/program/Battle.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"
#include "game/program/Rooms.h"
#include "game/tables/data/StaticInfo.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include <unistd.h>

using namespace brakken;

namespace {

using Clock = std::chrono::steady_clock;

// The argument goes before XDG_DATA_HOME, and that before HOME; with none of them the folder lies
// under the current one.
std::string DataFolder(const Arguments& arguments) {
    if (!arguments.m_sData.empty()) return arguments.m_sData;
    if (const char* folder = std::getenv("XDG_DATA_HOME")) return std::string(folder) + "/brakken";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/brakken";
}

void FindAssets(const std::string& given, const char* program) {
    if (!given.empty()) {
        if (!std::filesystem::exists(given + "/scenes")) throw std::runtime_error("There is no content in " + given);
        return SetAssetFolder(given);
    }
    // Beside the program, or in the checkout that it was built from.
    std::error_code error;
    // On failure this gives an empty path instead of throwing, and the search below is skipped.
    std::filesystem::path folder = std::filesystem::canonical(program, error).parent_path();
    for (; !folder.empty() && folder != folder.root_path(); folder = folder.parent_path()) {
        if (std::filesystem::exists(folder / "assets")) return SetAssetFolder((folder / "assets").string());
    }
}

// The same program anew, for the rest of the script.
int Restart(char** texts, int line) {
    std::vector<char*> all;
    for (; *texts; ++texts) all.push_back(*texts);
    // The list holds bare pointers into these two strings, so they have to live until execv.
    std::string name = "--play-after", number = std::to_string(line);
    all.insert(all.end(), {name.data(), number.data(), nullptr});
    // The new program takes over the process and with it drops whatever is still in the buffer.
    std::fflush(stdout);  // what the script has told so far
    // Returns only when it fails, so the throw is never reached after a successful start.
    execv("/proc/self/exe", all.data());
    throw std::runtime_error("The game could not be started again");
}

// Screens faster than the wanted rate wait here; the rest is left to the screen, which is more exact.
void WaitForNextFrame(Clock::time_point start) {
    constexpr std::chrono::milliseconds kLeftToScreen(2);
    const std::chrono::duration<double> frame(1.0 / Time::TargetRate());
    // At a rate of 60 this wakes about 14.7 ms after the start. If that moment has passed, it
    // returns at once.
    std::this_thread::sleep_until(start + std::chrono::duration_cast<Clock::duration>(frame) - kLeftToScreen);
}

// Whoever lives in a scene comes with its second frame; then the camera finds its place, and what it sees is drawn for
// the first time. All that belongs to the load: the old picture stays until the fifth.
constexpr int64_t kUnseenFrames = 4;

int Play(const Arguments& arguments, char** texts) {
    if (arguments.m_iSeed) Random::Seed(*arguments.m_iSeed);
    if (arguments.HasFixedFrames()) Time::UseFixedFrames();
    // A rate of 60 played 2 times as fast makes steps of 1/30 second.
    TimeState::SetFixedFrame(static_cast<double>(arguments.m_iFast) / arguments.m_iRate);
    Preferences::Open(DataFolder(arguments));
    Navigation::SetCacheFolder(DataFolder(arguments) + "/ground");
    MapPictures::SetFolder(DataFolder(arguments) + "/maps");
    if (arguments.m_iQuality) Preferences::SetInt("QualityLevel", *arguments.m_iQuality);
    if (!arguments.m_bHeadless) {
        Window::Open({.m_vSize = {arguments.m_iWidth, arguments.m_iHeight}, .m_bOffscreen = arguments.m_bOffscreen});
    }

    Canvas::SetSafeMargin(static_cast<float>(arguments.m_iNotch));
    StartEngine(arguments.HasFixedFrames());
    RegisterPlayVerbs();

    bool running = true, arePicturesKept = true;
    std::optional<PlayScript> script;
    if (!arguments.m_sPlay.empty()) {
        script.emplace(arguments.m_sPlay, arguments.m_iPlayAfter);
        // The stage keeps a reference to a local of Play, so it must not run once Play has
        // returned.
        World::AddToStage(EStage::Events, [&script] { script->Step(); });
    }
    if (!arguments.m_sScene.empty()) {
        if (!SceneFiles::Exists(arguments.m_sScene))
            throw std::runtime_error("There is no scene " + arguments.m_sScene);
        Loading::m_pStartElsewhere = [&arguments] { StartElsewhere(arguments); };
    }
    World::Load(0);

    // The frame limit holds in every case. With a script, only the script decides beyond that, and
    // a watched battle isn't asked.
    const auto isOver = [&] {
        if (arguments.m_iFrames > 0 && Time::Frame() >= arguments.m_iFrames) return true;
        if (script) return script->IsDone() || script->HasFailed() || script->RestartLine() > 0;
        return Battle::m_bIsWatched && Battle::IsOver();
    };
    if (arguments.m_bOffscreen) Window::DrawOnlyKeptPictures();
    // Decided within the frame, before it is presented, so that the last picture can still be kept
    // as the shot.
    World::AddToStage(EStage::Layout, [&] {
        running = !isOver();
        if (!running && !arguments.m_sShot.empty()) Window::KeepNextPicture(arguments.m_sShot);
    });

    Clock::time_point start = Clock::now();  // of what is shown next
    Clock::time_point last = start;
    Report::BeginFrame();
    while (running) {
        const Clock::time_point now = Clock::now();
        World::RunFrame(std::chrono::duration<double>(now - last).count());
        last = now;
        Preferences::HandOver();
        const int64_t age = World::FramesInScene();
        const bool isShown = age >= kUnseenFrames;
        // The report's frame stays open through the load, so its first end, marked by true, covers
        // the whole of it.
        if (isShown) Report::EndFrame(age == kUnseenFrames);
        // One picture that could not be kept turns this false for good, and the exit code with it.
        arePicturesKept &= Window::Present(isShown);
        if (Input::WantsToQuit() || HasGivenUp()) running = false;
        if (!isShown) {
            // Skips the wait and leaves `start` alone, so it still marks the beginning of the load
            // when the first frame is shown.
            TimeState::LeaveOutLastFrame();
            continue;
        }
        // Fixed frames don't depend on the clock and run as fast as they can.
        if (!arguments.HasFixedFrames()) WaitForNextFrame(start);
        start = Clock::now();
        Report::BeginFrame();
    }
    if (script && Input::WantsToQuit()) script->OnGameEnds();
    const bool isReported = arguments.m_sReport.empty() || Report::Save(arguments.m_sReport);
    World::UnloadAll();
    Sound::Finish();
    Preferences::Close();
    Window::Close();
    // Comes after all is saved and closed, since nothing of this process runs on after a
    // successful restart.
    if (script && script->RestartLine() > 0) return Restart(texts, script->RestartLine());
    return isReported && arePicturesKept && !HasGivenUp() && !(script && script->HasFailed()) ? 0 : 1;
}

int Run(int count, char** texts) {
    try {
        const Arguments arguments = Arguments::Parse(count, texts);
        if (arguments.m_bHelp) {
            std::fputs(Arguments::Help().c_str(), stdout);
            return 0;
        }
        FindAssets(arguments.m_sAssets, texts[0]);
        NameLayers(kLayerNames);
        RegisterRooms();
        if (arguments.m_bCheck) return CheckContent() ? 0 : 1;
        return Play(arguments, texts);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}

}  // namespace

int main(int count, char** texts) {
    // Run turns standard exceptions into a result, so the background work is finished after a
    // failure too.
    const int result = Run(count, texts);
    FinishBackground();
    return result;
}
