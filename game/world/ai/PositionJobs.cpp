/*
 * Keeps, for a group of troops, the index of the target nearest to each, renewed at a steady
 * interval while the component is enabled. Others put transforms into the lists for joining and
 * leaving, and each search first settles these, then copies all positions on one thread, and then
 * compares the copies on many. The indices refer to the target list as it stood at that search,
 * since a removal changes the order. Two small components beside it move a transform every frame
 * and cast rays singly and in bulk.
 */
#include "game/world/ai/PositionJobs.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/platform/Parallel.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <limits>
#include <thread>

namespace brakken {

namespace {

// In seconds. Whoever joins or leaves in between is not taken into account until the next search.
constexpr float kPeriod = 0.4f;

// The last one takes the place of whoever leaves.
void Change(std::vector<Ref<Transform>>& list, std::vector<Ref<Transform>>& leaving,
            std::vector<Ref<Transform>>& joining) {
    // Taking B from A, B, C, D leaves A, D, C: quick, but the order changes, so an index into the
    // list does not survive this call.
    for (const Ref<Transform>& one : leaving) {
        const auto found = std::ranges::find_if(list, [&](const auto& entry) { return entry.Get() == one.Get(); });
        // An empty entry is passed over, or it would match the first empty one in the list. The
        // same goes for somebody who was never in it.
        if (!one || found == list.end()) continue;
        *found = list.back();
        list.pop_back();
    }
    leaving.clear();
    // Joining comes after leaving, so one who is in both lists ends up in the group.
    std::ranges::copy_if(joining, std::back_inserter(list), [](const auto& one) { return one.Get() != nullptr; });
    joining.clear();
}

}  // namespace

// An empty entry writes a zero and is not skipped, so that result i belongs to transform i. The
// results must already be as long as the transforms.
void ReadPositionsJob::Run(std::span<const Ref<Transform>> transforms) const {
    // Parents bring their children up to date, so that this is one thread's work.
    for (size_t i = 0; i < transforms.size(); ++i) m_pResults[i] = transforms[i] ? transforms[i]->Position() : Vec3(0);
}

void FindNearestJob::Run() const {
    // The number of cores may be reported as 0, which would break the division.
    const size_t cores = std::max(1u, std::thread::hardware_concurrency());
    // About four batches for each core: 1000 seekers on 8 cores give 1000 / 8 / 4 = 31. Ten
    // seekers would give 0, so the batch is at least 1.
    const size_t batch = std::max<size_t>(1, m_pSeekerPositions.size() / cores / 4);
    ParallelFor(m_pSeekerPositions.size(), batch, [this](size_t begin, size_t end) {
        // Each seeker writes only to its own slot and the positions are only read, so the threads
        // need no lock.
        for (size_t i = begin; i < end; ++i) {
            float nearest = std::numeric_limits<float>::infinity();
            // Stays -1 when there are no targets.
            m_pResults[i] = -1;
            for (size_t j = 0; j < m_pTargetPositions.size(); ++j) {
                const float distance = SqrLength(m_pTargetPositions[j] - m_pSeekerPositions[i]);
                // On a tie the target with the lower index is kept.
                if (distance >= nearest) continue;
                nearest = distance;
                m_pResults[i] = static_cast<int>(j);
            }
        }
    });
}

void MoveLocalPositionJob::Run(std::span<const Ref<Transform>> transforms) const {
    for (const Ref<Transform>& one : transforms) one->SetLocalPosition(one->LocalPosition() + Vec3(m_fSpeed));
}

// The handle is kept because the loop never ends by itself; OnDisabled has to stop it.
void FindNearestTargets::OnEnabled() {
    m_Repeating = Launch(Repeat());
}

// The lists for joining and leaving are left alone, so what waits in them counts after the next
// enabling. Those already in the group have to join again.
void FindNearestTargets::OnDisabled() {
    m_Repeating.Stop();
    m_pTroops.clear();
    m_pTargets.clear();
    m_iNearest.clear();
}

Routine FindNearestTargets::Repeat() {
    while (true) {
        // Waits before the work, so the first results come one period after enabling.
        co_await Seconds(kPeriod);
        Search();
    }
}

void FindNearestTargets::Search() {
    Change(m_pTroops, troopsToRemove, troopsToAdd);
    Change(m_pTargets, targetsToRemove, targetsToAdd);
    // With either side empty there is no search, and m_iNearest keeps its former contents.
    if (m_pTroops.empty() || m_pTargets.empty()) return;
    // The jobs write by index and do not grow their results, so the sizes must be set before they
    // run.
    m_vTroops.resize(m_pTroops.size());
    m_vTargets.resize(m_pTargets.size());
    m_iNearest.resize(m_pTroops.size());
    ReadPositionsJob{m_vTroops}.Run(m_pTroops);
    ReadPositionsJob{m_vTargets}.Run(m_pTargets);
    FindNearestJob{m_vTroops, m_vTargets, m_iNearest}.Run();
}

void TransformJobSystemDemo::Update() {
    const Ref<Transform> own = &GetTransform();
    // The frame time is passed as the speed, so the steps of one second add up to 1 at any frame
    // rate.
    MoveLocalPositionJob{Time::Delta()}.Run({&own, 1});
    Log::Info("Transform Job Completed!");
}

void RaycasExample::Update() {
    constexpr size_t kCount = 1000;
    constexpr float kLength = 3;
    constexpr Vec3 kForward(0, 0, 1), kUp(0, 1, 0);
    // One slot for each probe, in both bulk casts.
    std::vector<RayHit> hits(2);
    Physics::RaycastAll(std::vector<Probe>{{{}, kForward, kUnlimited}, {{}, kUp, kUnlimited}}, hits);
    for (const RayHit& hit : hits) {
        if (hit) Log::Error("A ray hits " + hit.m_pCollider->GetObject().Name());
    }
    // The same ray a thousand times one by one, and below the same thousand in a single call;
    // neither set of results is used.
    for (size_t i = 0; i < kCount; ++i) Physics::Raycast({}, kForward, kLength);
    hits.assign(kCount, {});
    Physics::RaycastAll(std::vector<Probe>(kCount, {{}, kForward, kLength}), hits);
}

void RegisterPositionJobs() {
    RegisterComponent<FindNearestTargets>("FindNearestTargets");
    RegisterComponent<TransformJobSystemDemo>("TransformJobSystemDemo");
    RegisterComponent<RaycasExample>("RaycasExample");
}

}  // namespace brakken
