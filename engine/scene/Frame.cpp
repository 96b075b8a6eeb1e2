// The frame: its order is what the game's code relies on.
#include "engine/platform/Log.h"
#include "engine/platform/Parallel.h"
#include "engine/scene/GiveUp.h"
#include "engine/scene/Templates.h"
#include "engine/scene/TimeState.h"
#include "engine/scene/WorldState.h"

#include <algorithm>
#include <chrono>

namespace brakken {

namespace {

// The last thousand frames of each stage, for medians.
class StageClock {
public:
    void Begin() { m_Start = std::chrono::steady_clock::now(); }
    // Also starts the next stretch, so calls in a row divide the frame without gaps.
    void End(std::string_view stage) {
        const auto now = std::chrono::steady_clock::now();
        std::vector<float>& times = TimesOf(stage);
        const float milliseconds = std::chrono::duration<float, std::milli>(now - m_Start).count();
        if (times.size() < 1024) {
            times.push_back(milliseconds);
        } else {
            // Once 1024 times are held, the frame number picks the one to replace: frame 2050
            // overwrites entry 2.
            times[static_cast<size_t>(Time::Frame()) % times.size()] = milliseconds;
        }
        m_Start = now;
    }
    std::vector<std::pair<std::string, float>> Medians() const {
        std::vector<std::pair<std::string, float>> result;
        for (const auto& [stage, times] : m_pStages) {
            std::vector<float> sorted = times;
            // Puts only the middle entry in its place, which is cheaper than a full sort. Of four
            // times it gives the third smallest. The list is not empty, since End adds a time as
            // soon as it makes one.
            std::nth_element(sorted.begin(), sorted.begin() + static_cast<std::ptrdiff_t>(sorted.size() / 2),
                             sorted.end());
            result.emplace_back(stage, sorted[sorted.size() / 2]);
        }
        return result;
    }

private:
    std::vector<float>& TimesOf(std::string_view stage) {
        for (auto& [name, times] : m_pStages) {
            if (name == stage) return times;
        }
        return m_pStages.emplace_back(std::string(stage), std::vector<float>()).second;
    }
    std::chrono::steady_clock::time_point m_Start;
    std::vector<std::pair<std::string, std::vector<float>>> m_pStages;
};

StageClock& Clock() {
    static StageClock clock;
    return clock;
}

}  // namespace

std::vector<std::pair<std::string, float>> World::StageTimes() {
    return Clock().Medians();
}

void World::AddToStage(EStage stage, std::function<void()> work) {
    Get().m_pStages[static_cast<size_t>(stage)].push_back(std::move(work));
}

// May be called from other threads, so the list is touched only under the lock. The task runs in
// the next frame that collects the list.
void World::RunOnMainThread(std::function<void()> task) {
    State& state = Get();
    const std::lock_guard lock(state.m_Lock);
    state.m_pTasks.push_back(std::move(task));
}

// Runs one frame in a fixed order: events, scene changes, physics, updates, routines, animation,
// late steps, drawing, removals. Work goes through Guard piece by piece.
void World::RunFrame(double elapsed) {
    State& state = Get();
    const auto run = [&state](EStage stage) {
        for (const auto& work : state.m_pStages[static_cast<size_t>(stage)]) Guard("frame", work);
    };

    Clock().Begin();
    TimeState::BeginFrame(elapsed);
    run(EStage::Events);
    RunSteps(EStep::Early);

    run(EStage::Interface);
    std::vector<std::function<void()>> tasks;
    {
        const std::lock_guard lock(state.m_Lock);
        // The list is swapped out under the lock and run without it, so a task may itself call
        // RunOnMainThread. What it adds waits for the next frame.
        tasks.swap(state.m_pTasks);
    }
    for (const auto& task : tasks) Guard("task", task);
    // Comes before the first-frame steps, so that the components of a new scene can have theirs
    // ahead of this frame's physics and updates.
    ChangeScenes();
    RunFirstFrames();
    Clock().End("events");

    const double step = Time::PhysicsStep();
    state.m_fPhysicsDebt += TimeState::BeginFrameDelta();
    // Physics advances in equal steps, and the rest is carried over. With a step of 0.02 and 0.05
    // owed, two steps run and 0.01 stays, a share of 0.5. The small tolerance keeps rounding from
    // pushing a step that is due into the next frame.
    while (state.m_fPhysicsDebt >= step - 1e-9) {
        state.m_fPhysicsDebt -= step;
        TimeState::EnterPhysicsStep(true);
        RunSteps(EStep::Physics);
        run(EStage::Physics);
        TimeState::EnterPhysicsStep(false);
    }
    TimeState::SetStepShare(static_cast<float>(state.m_fPhysicsDebt / step));
    Clock().End("physics");
    run(EStage::Agents);
    Clock().End("agents");

    RunSteps(EStep::Update);
    Clock().End("update");
    run(EStage::GroundRays);
    RunRoutines(false);
    Clock().End("rays and routines");

    run(EStage::Timelines);
    run(EStage::Animation);
    Clock().End("animation");

    RunSteps(EStep::Late);
    run(EStage::Camera);
    Clock().End("late");

    run(EStage::Layout);
    run(EStage::Draw);
    Clock().End("layout and drawing");
    // Waits for the end of the frame are served after drawing, but before removals are finished,
    // so that what these routines remove can still go in this frame.
    RunRoutines(true);
    FinishRemovals();
    Clock().End("end");
}

// Scenes.

void World::SetBuildList(std::vector<std::string> names) {
    Get().m_pBuildList = std::move(names);
}
const std::vector<std::string>& World::BuildList() {
    return Get().m_pBuildList;
}
Scene& World::ActiveScene() {
    return *Get().m_pActive;
}
int64_t World::FramesInScene() {
    return Time::Frame() - Get().m_iFirstFrame;
}
void World::OnSceneLoaded(std::function<void(Scene&)> listener) {
    Get().m_pSceneListeners.push_back(std::move(listener));
}

// Only notes the name; ChangeScenes does the switch, so the caller carries on in the old scene. A
// later call before that replaces the earlier one, while an unknown name leaves it standing.
void World::Load(std::string_view name) {
    if (!SceneFiles::Exists(name)) {
        Log::Error("There is no scene " + std::string(name));
        return;
    }
    Get().m_sNextScene = name;
}

void World::Load(int buildIndex) {
    const std::vector<std::string>& names = Get().m_pBuildList;
    // A negative index turns into a huge one here and fails the same range test.
    const auto index = static_cast<size_t>(buildIndex);
    if (index < names.size()) return Load(names[index]);
    Log::Error("There is no scene number " + std::to_string(buildIndex));
}

std::shared_ptr<SceneLoad> World::LoadInBackground(std::string_view name) {
    auto load = std::make_shared<SceneLoad>();
    load->m_sName = name;
    if (!SceneFiles::Exists(name)) {
        Log::Error("There is no scene " + std::string(name));
        // Marked done although nothing was loaded, so that whoever waits for it does not wait for
        // ever.
        load->m_bIsDone = true;
        return load;
    }
    // The packaged task carries the file or a thrown error over to the future, where ChangeScenes
    // picks it up. It is shared because the task itself can't be copied.
    auto read =
        std::make_shared<std::packaged_task<Value()>>([scene = load->m_sName] { return SceneFiles::Read(scene); });
    Get().m_pLoads.push_back({load, read->get_future()});
    RunInBackground([read] { (*read)(); });
    return load;
}

void World::ChangeScenes() {
    State& state = Get();
    // The old scene is gone before the new one is built. If building throws, the game gives up and
    // no listener hears of the scene.
    const auto enter = [&state](const std::string& name, const Value& file) {
        Unload(*state.m_pActive);
        state.m_pActive = std::make_unique<Scene>(name);
        state.m_iFirstFrame = Time::Frame();
        try {
            SceneFiles::Build(file, nullptr, false);
        } catch (const std::exception& error) {
            return GiveUp("scene " + name, error);
        }
        for (const auto& listener : state.m_pSceneListeners) Guard("scene loaded", [&] { listener(*state.m_pActive); });
    };
    if (!state.m_sNextScene.empty()) {
        // Cleared before entering, so a Load called while the new scene is built counts for the
        // next change. The file is read before enter begins, so if reading throws, the old scene
        // stays.
        const std::string name = std::exchange(state.m_sNextScene, {});
        Guard("scene " + name, [&] { enter(name, SceneFiles::Read(name)); });
    }
    for (size_t i = 0; i < state.m_pLoads.size(); ++i) {
        const std::shared_ptr<SceneLoad> load = state.m_pLoads[i].m_pLoad;
        // With fixed frames an allowed load is waited for, up to an hour, so that the frame in
        // which it enters does not depend on the speed of the disk. Otherwise this only asks
        // whether it is ready.
        const bool wait = Time::AreFramesFixed() && load->m_bAllowActivation;
        const auto status = state.m_pLoads[i].m_File.wait_for(std::chrono::seconds(wait ? 3600 : 0));
        if (status != std::future_status::ready || !load->m_bAllowActivation) continue;
        std::future<Value> file = std::move(state.m_pLoads[i].m_File);
        // Taken out before entering, which may add loads to this list. The index steps back to
        // meet the entry that moved up; at 0 it wraps round and the loop's increment brings it
        // back to 0.
        state.m_pLoads.erase(state.m_pLoads.begin() + static_cast<std::ptrdiff_t>(i--));
        Guard("scene " + load->m_sName, [&] { enter(load->m_sName, file.get()); });
        load->m_bIsDone = true;
    }
}

void World::Unload(Scene& scene) {
    FinishRemovals();
    State& state = Get();
    // A copy, since removing a root may change the scene's own list.
    const std::vector<Transform*> roots = scene.m_pRoots;
    for (Transform* root : roots) Remove(&root->GetObject());
    FinishRemovals();

    // Now nothing runs on removed things any more: forget them, also those of the scene that is kept.
    for (auto& list : state.m_pSteps)
        std::erase_if(list, [](const Component* component) { return !component->IsAlive(); });
    std::erase_if(state.m_pAwaitingFirstFrame, [](const Ref<Component>& component) { return !component; });
    // A routine without an owner is still kept while it runs, as its frame must not be freed
    // beneath it.
    std::erase_if(state.m_pRoutines,
                  [](const RunningRoutine& routine) { return !routine.m_pOwner && !routine.m_bIsRunning; });
    // The objects are freed only after the step lists have dropped their components.
    scene.m_pObjects.clear();
    for (const auto& object : state.m_Kept.m_pObjects) {
        if (!object->IsAlive()) object->m_Transform.LeaveRead();
    }
    std::erase_if(state.m_Kept.m_pObjects, [](const std::unique_ptr<Object>& object) { return !object->IsAlive(); });
    for (size_t i = 0; i < state.m_Kept.m_pObjects.size(); ++i) {
        Object& object = *state.m_Kept.m_pObjects[i];
        // Erasing moved the later objects forward, so each gets its new position.
        object.m_iSceneIndex = i;
        std::erase_if(object.m_pComponents, [](const std::unique_ptr<Component>& c) { return !c->IsAlive(); });
    }
}

// Once set, this stays true for the rest of the run.
static bool s_bHasGivenUp = false;
void GiveUp(std::string_view why) {
    Log::Error(why);
    s_bHasGivenUp = true;
}
void GiveUp(std::string_view what, const std::exception& thrown) {
    Log::Error(what, thrown);
    s_bHasGivenUp = true;
}
bool HasGivenUp() {
    return s_bHasGivenUp;
}

// Not to be called from within a routine, because clearing the list would free the one that is
// running. An empty scene takes the active place so that ActiveScene still has something to
// return.
void World::UnloadAll() {
    State& state = Get();
    Unload(*state.m_pActive);
    Unload(state.m_Kept);
    state.m_sNextScene.clear();
    state.m_pLoads.clear();
    state.m_pRoutines.clear();
    state.m_fPhysicsDebt = 0;
    state.m_pActive = std::make_unique<Scene>("");
}

// Routines.

namespace {

double WakeTime(const Wait& wait) {
    switch (wait.m_eKind) {
        case EWait::GameTime:
            return Time::NowExact() + wait.m_fSeconds;
        case EWait::RealTime:
            return Time::UnscaledNow() + wait.m_fSeconds;
        default:
            // The other kinds have no wake time; IsDue goes by the frame or the moment in it.
            return 0;
    }
}

bool IsDue(const RunningRoutine& routine, bool endOfFrame) {
    const Wait& wait = routine.m_Routine.m_pHandle.promise().m_Wait;
    // Each of the two passes in a frame takes only its own kind of wait.
    if ((wait.m_eKind == EWait::EndOfFrame) != endOfFrame) return false;
    if (endOfFrame) return true;
    // Keeps a routine that already ran in this frame from running again in the ordinary pass.
    // Waits for the end of the frame skip this test, so they can end in the frame in which they
    // began.
    if (routine.m_iFrame >= Time::Frame()) return false;
    switch (wait.m_eKind) {
        case EWait::GameTime:
            // Allows for rounding in summed frame times: a wake time of 2.5 is met at 2.4999995.
            return Time::NowExact() >= routine.m_fWakeTime - 1e-6;
        case EWait::RealTime:
            return Time::UnscaledNow() >= routine.m_fWakeTime;
        default:
            return true;
    }
}

// Runs to the next wait; afterwards the entry may be stopped, but its memory is still there.
void Resume(RunningRoutine& routine) {
    // While this is set, RunRoutines does not resume the routine again and Unload does not drop
    // it.
    routine.m_bIsRunning = true;
    routine.m_iFrame = Time::Frame();
    const auto handle = routine.m_Routine.m_pHandle;
    handle.resume();
    routine.m_bIsRunning = false;
    if (handle.promise().m_pError) {
        // Thrown again inside Guard so that the error is handled there under its owner's name.
        Guard("a routine of " + Whose(*routine.m_pOwner.Peek()),
              [&] { std::rethrow_exception(handle.promise().m_pError); });
    }
    if (handle.done()) {
        routine.m_bStopped = true;
    } else {
        routine.m_fWakeTime = WakeTime(handle.promise().m_Wait);
    }
}

}  // namespace

uint64_t World::LaunchRoutine(Object& owner, Routine routine) {
    State& state = Get();
    if (!owner.IsActive()) {
        Log::Warning("A routine was launched on " + owner.Name() + ", which is not active");
        return 0;
    }
    const uint64_t id = ++state.m_iLastRoutine;
    // The list is a deque, so adding at its end leaves references to other entries valid. A
    // routine can thus launch another while Resume still holds its own entry.
    state.m_pRoutines.push_back({id, &owner, std::move(routine), 0, 0, false, false});
    Resume(state.m_pRoutines.back());
    return id;
}

void World::RunRoutines(bool endOfFrame) {
    std::deque<RunningRoutine>& routines = Get().m_pRoutines;
    // Routines launched during this pass lie beyond the count; they have already run to their
    // first wait.
    const size_t count = routines.size();
    for (size_t i = 0; i < count; ++i) {
        RunningRoutine& routine = routines[i];
        if (routine.m_bStopped || routine.m_bIsRunning) continue;
        bool due = false;
        Guard("routine", [&] { due = IsDue(routine, endOfFrame); });
        if (due) Resume(routine);
    }
    // Erasing moves entries, so it waits until the loop is over.
    if (endOfFrame) std::erase_if(routines, [](const RunningRoutine& r) { return r.m_bStopped && !r.m_bIsRunning; });
}

// Only marks the entry. A routine that stops itself still runs on to its next wait and is not
// resumed after that.
void RoutineHandle::Stop() {
    for (RunningRoutine& routine : World::Get().m_pRoutines) {
        if (routine.m_iId == m_iId) routine.m_bStopped = true;
    }
}

bool RoutineHandle::IsRunning() const {
    for (const RunningRoutine& routine : World::Get().m_pRoutines) {
        if (routine.m_iId == m_iId) return !routine.m_bStopped;
    }
    // An entry that was already erased counts as ended.
    return false;
}

}  // namespace brakken
