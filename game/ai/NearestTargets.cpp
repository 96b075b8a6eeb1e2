/*
 * Finds for each troop the closest target by measuring all pairs, the troops being shared out
 * among threads. Owners put changes into four waiting lists; when the clock fires, Update folds
 * them in, copies the positions into plain vectors and hands these to FindNearest, so that the
 * search itself never touches a Transform. The result holds indices into the target list as it
 * stood at that look.
 */
#include "game/ai/NearestTargets.h"

#include "engine/platform/Parallel.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <iterator>
#include <limits>

namespace brakken {

void FindNearest(const std::vector<Vec3>& from, const std::vector<Vec3>& to, std::vector<int>& nearest) {
    // The result gets its full size before the threads start, so each writes only slots of its own
    // and nothing grows meanwhile.
    nearest.assign(from.size(), -1);
    const auto search = [&](size_t i) {
        float best = std::numeric_limits<float>::infinity();
        for (size_t j = 0; j < to.size(); ++j) {
            const float distance = SqrLength(from[i] - to[j]);
            // On equal distances the earlier one stays: 9, 4, 4 gives index 1.
            if (distance >= best) continue;
            best = distance;
            nearest[i] = static_cast<int>(j);
        }
    };
    constexpr size_t kBatch = 16;
    ParallelFor(from.size(), kBatch, [&](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) search(i);
    });
}

void FindNearestTargets::OnEnabled() {
    m_pLookClock.Restart();
}

// Removals go before additions, so one that stands in both lists ends up in the crowd.
void FindNearestTargets::Apply(std::vector<Ref<Transform>>& all, std::vector<Ref<Transform>>& removed,
                               std::vector<Ref<Transform>>& added) {
    for (const Ref<Transform>& gone : removed) {
        const auto found = std::ranges::find_if(all, [&](const auto& one) { return one.Get() == gone.Get(); });
        if (!gone || found == all.end()) continue;
        *found = all.back();  // the order is of no account
        all.pop_back();
    }
    // Update follows each one that remains to its position, so empty ones must be gone by then.
    std::erase_if(all, [](const Ref<Transform>& one) { return !one; });
    std::ranges::copy_if(added, std::back_inserter(all), [](const Ref<Transform>& one) { return bool(one); });
    removed.clear();
    added.clear();
}

void FindNearestTargets::Update() {
    if (!m_pLookClock.CheckFire()) return;
    m_pLookClock.Restart();
    Apply(m_pTroops, troopsToRemove, troopsToAdd);
    Apply(m_pTargets, targetsToRemove, targetsToAdd);
    if (m_pTroops.empty() || m_pTargets.empty()) return;
    const auto places = [](const std::vector<Ref<Transform>>& all) {
        std::vector<Vec3> result;
        result.reserve(all.size());
        for (const Ref<Transform>& one : all) result.push_back(one->Position());
        return result;
    };
    FindNearest(places(m_pTroops), places(m_pTargets), m_pNearest);
}

void FindNearestTargets::OnDisabled() {
    m_pTroops.clear();
    m_pTargets.clear();
    m_pNearest.clear();
}

}  // namespace brakken
