// What a scene says of itself: its mode and time, and what is hidden while the player cannot see it.
#pragma once

#include "game/base/core/Clock.h"
#include "game/base/core/SceneFacts.h"
#include "game/base/core/Singleton.h"
#include "game/tables/data/MatchTypes.h"

#include <map>
#include <string>
#include <vector>

namespace brakken {

// Objects that are shown while a check point sees the player, and some time after.
struct PhysicsBlock {
    std::vector<Ref<Object>> m_pDisableObjectArray;
    std::vector<Ref<Transform>> m_pCheckPointArray;
    float m_fRetainEnableTime = 5;

    std::vector<Vec3> m_pCheckPosArray;
    std::vector<Clock> m_pClockArray;  // one an object
    bool m_bActive = true;
    static void Describe(Fields& f);
};

// The same by distance.
struct DistanceActive : PhysicsBlock {
    float m_fOutSqrDistance = 0;
    static void Describe(Fields& f);
};

struct TimeActive {
    Ref<Object> m_pActiveObject;
    float m_fTime = 0;
    Clock m_pClock;
    static void Describe(Fields& f);
};

class SceneData : public SingletonComponent<SceneData> {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnFirstFrame() override;
    void Update() override;

    // Hides these until the player comes near; takes the place of an earlier set.
    void AddToTriggerPhysicsBlockList(const std::vector<Ref<Object>>& objects);

    void HideBlocks();  // until a check point sees the player

    Routine ShowSceneName();
    Routine ShowTownName();

    EMatchConditionFinish m_eMatchConditionFinish = EMatchConditionFinish::None;
    float m_fRoundEndTime = 600;
    SceneFacts m_Facts;
    std::string m_sQuestType;  // that the player gets here
    std::vector<PhysicsBlock> m_pPhysicsBlockList, m_pLightBlockList;

private:
    void ShowDelayed();
    void ShowTrigger(const Vec3& focus);

    int m_iPhysicsBlockQualityLevel = -1, m_iLightBlockQualityLevel = -1;
    std::vector<DistanceActive> m_pDistanceActiveList;
    std::vector<TimeActive> m_pTimeActiveList;
    std::vector<Ref<Object>> m_pRandomActiveList;
    std::vector<float> m_pRandomActiveTimeList;
    std::vector<Clock> m_pRandomActiveClockList;
    std::vector<Ref<Object>> m_pTriggerPhysicsBlockList;
    std::vector<Vec3> m_pTriggerPhysicsBlockPosList;
};

// Names of places by their scenes; the empty scene stands for a random choice.
class SceneDataManager : public SingletonComponent<SceneDataManager> {
public:
    void Init();
    std::map<std::string, std::string, std::less<>> m_pSceneNameDict;
};

}  // namespace brakken
