/*
 * Puts troops and targets on a line, lets the world run until the search has answered, and
 * compares the index of the target found for each troop.
 */
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "game/world/ai/PositionJobs.h"

#include <gtest/gtest.h>

namespace brakken {

TEST(PositionJobsTest, EachTroopKnowsItsNearestTarget) {
    Time::UseFixedFrames();
    const auto at = [](float x) {
        Object* object = World::Create("One");
        object->GetTransform().SetLocalPosition({x, 0, 0});
        return Ref<Transform>(&object->GetTransform());
    };
    const auto search = [] {
        for (int i = 0; i < 30; ++i) World::RunFrame(0);
    };
    RegisterPositionJobs();
    auto& finder = *World::Create("Finder")->AddComponent<FindNearestTargets>();
    const Ref<Transform> left = at(0), right = at(10), near = at(1);
    finder.troopsToAdd = {left, right};
    search();
    EXPECT_TRUE(finder.Nearest().empty());  // nothing to find
    finder.targetsToAdd = {near, at(9), at(9)};
    search();
    // The troop at 0 is 1 away from index 0; the troop at 10 is 1 away from indices 1 and 2, and
    // the lower wins.
    EXPECT_EQ(finder.Nearest(), (std::vector{0, 1}));  // of two as near the first
    finder.targetsToRemove = {near, left};             // who is none of them is passed over
    search();
    // Indices count the targets that remain: both at 9, so 0 for both.
    EXPECT_EQ(finder.Nearest(), (std::vector{0, 0}));
    World::UnloadAll();
}

}  // namespace brakken
