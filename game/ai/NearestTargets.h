// Who is nearest to whom, for crowds: worked out on all cores between two looks at the result.
#pragma once

#include "engine/scene/Component.h"
#include "game/core/Clock.h"

#include <vector>

namespace brakken {

// For each point of `from` the index of the nearest of `to`, the first of several; -1 without any.
void FindNearest(const std::vector<Vec3>& from, const std::vector<Vec3>& to, std::vector<int>& nearest);

class FindNearestTargets : public Component {
public:
    void OnEnabled() override;
    void Update() override;
    void OnDisabled() override;

    // Taken over at the next look.
    std::vector<Ref<Transform>> troopsToAdd, troopsToRemove, targetsToAdd, targetsToRemove;

    const std::vector<int>& NearestIndices() const { return m_pNearest; }

private:
    static void Apply(std::vector<Ref<Transform>>& all, std::vector<Ref<Transform>>& removed,
                      std::vector<Ref<Transform>>& added);

    std::vector<Ref<Transform>> m_pTroops, m_pTargets;
    std::vector<int> m_pNearest;
    Clock m_pLookClock{0.4f};
};

}  // namespace brakken
