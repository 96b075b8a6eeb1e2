// The scenes that are loaded, and the frame.
//
// A frame: time is sampled and early steps run; events, interface, main-thread queue, scene changes and first-frame
// steps; physics steps, agents; per-frame steps and routines; timelines and animation; late steps; layout, drawing,
// end-of-frame routines and removals. Other folders of the engine hook their work into these stages.
#pragma once

#include "engine/scene/Object.h"
#include "engine/scene/Time.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Scene {
public:
    explicit Scene(std::string name) : m_sName(std::move(name)) {}
    const std::string& Name() const { return m_sName; }

private:
    friend class World;
    friend class Object;
    friend class Transform;
    std::string m_sName;
    std::vector<Transform*> m_pRoots;
    std::vector<std::unique_ptr<Object>> m_pObjects;  // owner of all, removed ones too until the scene ends
    bool m_bIsLive = true;                            // no step ever runs in the scene of the templates
};

// A scene that is being loaded while the game goes on. The new scene begins in the frame that allows it.
struct SceneLoad {
    std::string m_sName;
    bool m_bAllowActivation = true;
    bool m_bIsDone = false;
};

enum class EStage {
    Events,      // window and input events, before early steps
    Interface,   // what fingers and keys mean
    Physics,     // once each physics step, after PhysicsUpdate
    Agents,      // navigation, once a frame
    GroundRays,  // after per-frame steps
    Timelines,
    Animation,
    Camera,  // after late steps
    Layout,
    Draw,
    Count
};

class World {
public:
    // Hooks of one stage run in the order in which they were added.
    static void AddToStage(EStage stage, std::function<void()> work);
    // Runs one frame. `elapsed` is the real time since the last one; it is ignored when frames are fixed.
    static void RunFrame(double elapsed);
    static void RunOnMainThread(std::function<void()> task);  // from any thread; runs in the next frame

    // Median milliseconds of each part of the frame, for the report.
    static std::vector<std::pair<std::string, float>> StageTimes();

    // Scenes. Names are file names without ending; the build list gives their order.
    static void SetBuildList(std::vector<std::string> names);
    static const std::vector<std::string>& BuildList();
    static Scene& ActiveScene();
    static int64_t FramesInScene();           // since it began; 0 in the frame that has loaded it
    static void Load(std::string_view name);  // after the current frame
    static void Load(int buildIndex);
    static std::shared_ptr<SceneLoad> LoadInBackground(std::string_view name);
    static void OnSceneLoaded(std::function<void(Scene&)> listener);  // after all creation steps
    static void UnloadAll();                                          // at the end of the program and of tests

    // Objects.
    static Object* Create(std::string name, Transform* parent = nullptr);
    static Object* Copy(const Object& original, Transform* parent = nullptr);  // active unless the original is not
    static Object* Copy(const Object& original, const Vec3& position, const Quat& rotation);
    static void Remove(Object* object);  // gone for all references now, destruction steps at the end of the frame
    static void Remove(Component* component);
    static void RemoveNow(Object* object);  // destruction steps run within the call
    static void RemoveNow(Component* component);
    static void KeepAcrossScenes(Object& object);  // its topmost parent survives scene loads

    static Object* Find(std::string_view name);  // an active object
    template <class T>
    static std::vector<T*> FindAll(bool includeInactive = true) {
        std::vector<T*> result;
        VisitRoots([&](Object& root) { root.GetAllInChildren(result, includeInactive); });
        return result;
    }
    static void VisitRoots(const std::function<void(Object&)>& visitor);
    static std::span<Component* const> ContactListeners();  // those in effect that override a contact step

    // Objects that are never live, to be copied: see Templates.h.
    static Object* CreateTemplate(std::string name, Transform* parent = nullptr);
    static bool IsTemplate(const Object& object) { return !object.GetScene().m_bIsLive; }

private:
    friend class Object;
    friend class Component;
    friend class Transform;
    friend class SceneBuilder;
    struct State;
    static State& Get();

    static Object* NewObject(std::string name, Scene& scene, Transform* parent);  // not yet active
    static Component* NewComponent(Object& object, const ComponentType& type);    // not yet created
    static Object* CopyAsleep(const Object& original, Scene& scene, Transform* parent);
    // Brings activity of these objects and all below up to date: creation steps of what wakes, in type order.
    static void ApplyActivity(std::span<Object* const> tops);
    static void RefreshEffect(Component& component);
    static void BeginSteps(Component& component);

    static std::vector<Transform*>& SiblingsOf(const Transform& transform);
    static void Reparent(Transform& child, Transform* parent);
    static void MoveToScene(Object& object, Scene& scene);

    static void EndLives(Object& object);  // references read as none; steps and routines end
    static void RunDestruction(Object& object);
    static void FinishRemovals();
    static void Unload(Scene& scene);
    static void ChangeScenes();
    static void RunFirstFrames();
    static void RunSteps(EStep step);
    static uint64_t LaunchRoutine(Object& owner, Routine routine);
    static void RunRoutines(bool endOfFrame);
    friend class RoutineHandle;
};

// Logs what a call throws and goes on: every step, event handler and routine runs inside one.
void Guard(std::string_view what, const std::function<void()>& call);
void Guard(const Component& whose, const std::function<void()>& call);
// Whose turn it is, for errors: "Role of Player in Play".
std::string Whose(const Component& component);
std::string Whose(const Object& object);

}  // namespace brakken
