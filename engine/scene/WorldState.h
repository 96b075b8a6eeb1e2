// What World keeps. Only the files of World include this.
#pragma once

#include "engine/scene/World.h"

#include <array>
#include <deque>
#include <future>
#include <mutex>

namespace brakken {

struct RunningRoutine {
    uint64_t m_iId = 0;
    Ref<Object> m_pOwner;
    Routine m_Routine;
    double m_fWakeTime = 0;
    int64_t m_iFrame = 0;  // the frame in which it last ran
    bool m_bStopped = false;
    bool m_bIsRunning = false;
};

struct PendingLoad {
    std::shared_ptr<SceneLoad> m_pLoad;
    std::future<Value> m_File;
};

struct World::State {
    std::unique_ptr<Scene> m_pActive = std::make_unique<Scene>("");
    Scene m_Kept{"Kept"};
    Scene m_Templates{"Templates"};

    std::vector<std::string> m_pBuildList;
    std::vector<std::function<void(Scene&)>> m_pSceneListeners;
    std::vector<PendingLoad> m_pLoads;
    std::string m_sNextScene;
    int64_t m_iFirstFrame = 0;  // of the active scene

    std::array<std::vector<std::function<void()>>, static_cast<size_t>(EStage::Count)> m_pStages;
    std::array<std::vector<Component*>, static_cast<size_t>(EStep::Count)> m_pSteps;
    std::vector<Ref<Component>> m_pAwaitingFirstFrame;

    std::vector<Object*> m_pRemovedObjects;  // their destruction steps run at the end of the frame
    std::vector<Component*> m_pRemovedComponents;

    std::deque<RunningRoutine> m_pRoutines;  // entries keep their places while routines launch others
    uint64_t m_iLastRoutine = 0;

    std::mutex m_Lock;  // guards the tasks that come from other threads
    std::vector<std::function<void()>> m_pTasks;
    double m_fPhysicsDebt = 0;

    State() { m_Templates.m_bIsLive = false; }
};

}  // namespace brakken
