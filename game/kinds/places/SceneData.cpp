#include "game/kinds/places/SceneData.h"

#include "engine/physics/Physics.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Geometry.h"
#include "game/base/core/News.h"
#include "game/base/core/Sight.h"
#include "game/base/services/Settings.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr int kCullingPeriod = 21;  // frames
constexpr float kTriggerSqrDistance = 80 * 80, kNearTriggerSqrDistance = 7 * 7;

bool Sees(const Vec3& from, const Vec3& focus) {
    return !Physics::Linecast(from, focus, StaticInfo::GroundLayerMask, ETriggers::Ignore);
}

void Prepare(PhysicsBlock& block) {
    block.m_pClockArray.assign(block.m_pDisableObjectArray.size(), Clock(block.m_fRetainEnableTime));
    for (const Ref<Transform>& point : block.m_pCheckPointArray) block.m_pCheckPosArray.push_back(point->Position());
}

void Hide(std::vector<PhysicsBlock>& blocks) {
    for (PhysicsBlock& block : blocks) {
        block.m_bActive = false;
        if (block.m_pCheckPointArray.empty()) continue;
        for (const Ref<Object>& object : block.m_pDisableObjectArray) {
            if (object) object->SetActive(false);
        }
    }
}

// Shows a block that is seen; hides it some time after it was seen last.
void Refresh(PhysicsBlock& block, bool isSeen) {
    if (isSeen) {
        for (Clock& clock : block.m_pClockArray) clock.Restart();
        if (block.m_bActive) return;
        block.m_bActive = true;
        for (const Ref<Object>& object : block.m_pDisableObjectArray) {
            if (object) object->SetActive(true);
        }
        return;
    }
    if (!block.m_bActive) return;
    for (size_t i = 0; i < block.m_pDisableObjectArray.size(); ++i) {
        if (!block.m_pClockArray[i].IsOver()) continue;
        if (block.m_pDisableObjectArray[i]) block.m_pDisableObjectArray[i]->SetActive(false);
        block.m_bActive = false;
    }
}

void RefreshAll(std::vector<PhysicsBlock>& blocks, const Vec3& focus) {
    for (PhysicsBlock& block : blocks) {
        if (block.m_pDisableObjectArray.empty()) continue;
        const auto& points = block.m_pCheckPosArray;
        Refresh(block,
                points.empty() || std::ranges::any_of(points, [&](const Vec3& point) { return Sees(point, focus); }));
    }
}

}  // namespace

void PhysicsBlock::Describe(Fields& f) {
    f("DisableObjectArray", &PhysicsBlock::m_pDisableObjectArray);
    f("CheckPointArray", &PhysicsBlock::m_pCheckPointArray);
    f("RetainEnableTime", &PhysicsBlock::m_fRetainEnableTime);
}

void DistanceActive::Describe(Fields& f) {
    f("DisableObjectArray", &DistanceActive::m_pDisableObjectArray);
    f("CheckPointArray", &DistanceActive::m_pCheckPointArray);
    f("RetainEnableTime", &DistanceActive::m_fRetainEnableTime);
    f("OutSqrDistance", &DistanceActive::m_fOutSqrDistance);
}

void TimeActive::Describe(Fields& f) {
    f("ActiveObject", &TimeActive::m_pActiveObject);
    f("Time", &TimeActive::m_fTime);
}

void SceneData::Describe(Fields& f) {
    f("MatchConditionFinish", &SceneData::m_eMatchConditionFinish);
    f("RoundEndTime", &SceneData::m_fRoundEndTime);
    f.Embed(&SceneData::m_Facts);
    f("QuestType", &SceneData::m_sQuestType);
    f("PhysicsBlockQualityLevel", &SceneData::m_iPhysicsBlockQualityLevel);
    f("PhysicsBlockList", &SceneData::m_pPhysicsBlockList);
    f("LightBlockQualityLevel", &SceneData::m_iLightBlockQualityLevel);
    f("LightBlockList", &SceneData::m_pLightBlockList);
    f("DistanceActiveList", &SceneData::m_pDistanceActiveList);
    f("TimeActiveList", &SceneData::m_pTimeActiveList);
    f("RandomActiveList", &SceneData::m_pRandomActiveList);
    f("RandomActiveTimeList", &SceneData::m_pRandomActiveTimeList);
}

void SceneData::OnCreate() {
    SingletonComponent::OnCreate();
    if (!IsInstance()) return;
    for (TimeActive& entry : m_pTimeActiveList) {
        entry.m_pClock.Restart(entry.m_fTime);
        if (entry.m_pActiveObject) entry.m_pActiveObject->SetActive(false);
    }
    for (const float time : m_pRandomActiveTimeList) m_pRandomActiveClockList.emplace_back(time).Restart();
    for (const Ref<Object>& object : m_pRandomActiveList) {
        if (object) object->SetActive(false);
    }
    Shuffle(m_pRandomActiveList);
    if (GameManager::Instance && GameManager::Instance->m_eMatchConditionFinish != EMatchConditionFinish::None) {
        m_eMatchConditionFinish = GameManager::Instance->m_eMatchConditionFinish;
    }
}

void SceneData::OnFirstFrame() {
    for (PhysicsBlock& block : m_pPhysicsBlockList) Prepare(block);
    for (PhysicsBlock& block : m_pLightBlockList) Prepare(block);
    for (DistanceActive& block : m_pDistanceActiveList) Prepare(block);
}

void SceneData::ShowDelayed() {
    std::erase_if(m_pTimeActiveList, [](TimeActive& entry) {
        if (!entry.m_pClock.CheckFire()) return false;
        if (entry.m_pActiveObject) entry.m_pActiveObject->SetActive(true);
        return true;
    });
    for (size_t i = m_pRandomActiveClockList.size(); i-- > 0;) {
        if (!m_pRandomActiveClockList[i].CheckFire() || i >= m_pRandomActiveList.size()) continue;
        if (m_pRandomActiveList[i]) m_pRandomActiveList[i]->SetActive(true);
        m_pRandomActiveList.erase(m_pRandomActiveList.begin() + static_cast<std::ptrdiff_t>(i));
        m_pRandomActiveClockList.erase(m_pRandomActiveClockList.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

void SceneData::Update() {
    ShowDelayed();
    const Role* player = Player();
    if (!player || FrameTime::m_iTimeframeCount % kCullingPeriod != 0) return;

    const Vec3 focus = EyeOf(*player);
    if (GameSettings::m_iQualityLevel >= m_iPhysicsBlockQualityLevel) RefreshAll(m_pPhysicsBlockList, focus);
    if (GameSettings::m_iQualityLevel >= m_iLightBlockQualityLevel) RefreshAll(m_pLightBlockList, focus);
    for (DistanceActive& block : m_pDistanceActiveList) {
        const auto& points = block.m_pCheckPosArray;
        Refresh(block, points.empty() || std::ranges::any_of(points, [&](const Vec3& point) {
                           return SqrDistance(point, focus) <= block.m_fOutSqrDistance;
                       }));
    }
    ShowTrigger(focus);
}

void SceneData::ShowTrigger(const Vec3& focus) {
    for (size_t i = m_pTriggerPhysicsBlockPosList.size(); i-- > 0;) {
        const Vec3& position = m_pTriggerPhysicsBlockPosList[i];
        const float distance = SqrDistance(position, focus);
        if (distance >= kTriggerSqrDistance || (distance >= kNearTriggerSqrDistance && !Sees(position, focus)))
            continue;
        if (m_pTriggerPhysicsBlockList[i]) m_pTriggerPhysicsBlockList[i]->SetActive(true);
        m_pTriggerPhysicsBlockList.erase(m_pTriggerPhysicsBlockList.begin() + static_cast<std::ptrdiff_t>(i));
        m_pTriggerPhysicsBlockPosList.erase(m_pTriggerPhysicsBlockPosList.begin() + static_cast<std::ptrdiff_t>(i));
        return;
    }
}

void SceneData::AddToTriggerPhysicsBlockList(const std::vector<Ref<Object>>& objects) {
    m_pTriggerPhysicsBlockList.clear();
    m_pTriggerPhysicsBlockPosList.clear();
    for (const Ref<Object>& object : objects) {
        object->SetActive(false);
        m_pTriggerPhysicsBlockPosList.push_back(object->GetTransform().Position());
        m_pTriggerPhysicsBlockList.push_back(object);
    }
}

void SceneData::HideBlocks() {
    Hide(m_pPhysicsBlockList);
    Hide(m_pLightBlockList);
}

Routine SceneData::ShowSceneName() {
    co_await Seconds(1);
    const auto& names = SceneDataManager::Instance()->m_pSceneNameDict;
    const auto found = names.find(GameManager::Instance->m_sSceneName);
    if (found != names.end()) News::Tell(found->second, 3, false);
}

Routine SceneData::ShowTownName() {
    co_await Seconds(1);
    News::Tell(GameManager::CurrentTownName(), 3, false);
}

void SceneDataManager::Init() {
    m_pSceneNameDict[""] = TextTable::AnyScene;
    for (const SceneFacts& scene : AllSceneFacts()) {
        if (!scene.m_sName.empty()) m_pSceneNameDict[scene.m_sScene] = scene.m_sName;
    }
}

}  // namespace brakken
