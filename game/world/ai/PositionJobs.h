// Work on many positions at once, spread over all cores.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <span>
#include <vector>

namespace brakken {

class Transform;

// Where these are in the world.
struct ReadPositionsJob {
    std::span<Vec3> m_pResults;  // one a transform
    void Run(std::span<const Ref<Transform>> transforms) const;
};

// For each seeker the nearest target, the first of several as near; -1 without targets.
struct FindNearestJob {
    std::span<const Vec3> m_pSeekerPositions, m_pTargetPositions;
    std::span<int> m_pResults;
    void Run() const;
};

struct MoveLocalPositionJob {
    float m_fSpeed = 0;
    void Run(std::span<const Ref<Transform>> transforms) const;
};

// Keeps for each troop the nearest of many targets, anew every 0.4 s. Whoever uses it fills the lists of changes.
class FindNearestTargets : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;

    std::vector<Ref<Transform>> troopsToAdd, troopsToRemove, targetsToAdd, targetsToRemove;
    const std::vector<int>& Nearest() const { return m_iNearest; }  // places among the targets, in the order of troops

private:
    Routine Repeat();
    void Search();

    std::vector<Ref<Transform>> m_pTroops, m_pTargets;
    std::vector<Vec3> m_vTroops, m_vTargets;
    std::vector<int> m_iNearest;
    RoutineHandle m_Repeating;
};

// Drifts a metre a second along each axis.
class TransformJobSystemDemo : public Component {
public:
    void Update() override;
};

// Casts the same thousand rays one by one and all at once, for whoever measures both.
class RaycasExample : public Component {
public:
    void Update() override;
};

void RegisterPositionJobs();

}  // namespace brakken
