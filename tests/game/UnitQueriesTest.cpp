// Searches among units, and what they remember.
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"

#include <gtest/gtest.h>

using namespace brakken;

namespace {

// Four units on a line, at 0, 3, -3 and 5; the first is the one who asks. The tests turn the frame
// count and the clock by hand, so they decide what a search may still remember.
class UnitQueriesTest : public testing::Test {
protected:
    void SetUp() override {
        Time::UseFixedFrames();
        // Starts on a new count, since the counter goes on from one test to the next.
        NextFrame();
        for (const float x : {0.0f, 3.0f, -3.0f, 5.0f}) {
            Object* object = World::Create("unit");
            object->GetTransform().SetLocalPosition({x, 0, 0});
            m_pUnits.push_back(object->AddComponent<Point>());
        }
    }
    void TearDown() override { World::UnloadAll(); }
    static void NextFrame() { ++FrameTime::m_iTimeframeCount; }

    std::vector<Point*> m_pUnits;
};

TEST_F(UnitQueriesTest, TheFirstOfEqualOnesWins) {
    const Unit& self = *m_pUnits[0];
    // Units 1 and 2 are both 3 away, and the earlier in the list is taken. The asker is in the
    // list as well, but isn't his own nearest.
    EXPECT_EQ(UnitQueries::GetNearestUnit(self, m_pUnits), m_pUnits[1]);
    EXPECT_EQ(UnitQueries::GetNearestQuietUnit(self, m_pUnits), &self);  // quiet ones don't leave the asker out
    EXPECT_EQ(UnitQueries::GetFarthestUnit(self, m_pUnits), m_pUnits[3]);
    std::vector<Unit*> near;
    // The unit at exactly 5 stays out, those at 3 and -3 are in.
    UnitQueries::GetRangeUnit(self, m_pUnits, 5, near);  // strictly within
    EXPECT_EQ(near, (std::vector<Unit*>{m_pUnits[1], m_pUnits[2]}));
}

TEST_F(UnitQueriesTest, QuietSearchesKnowOldPlaces) {
    const Unit& self = *m_pUnits[0];
    NextFrame();
    m_pUnits[3]->GetTransform().SetLocalPosition({1, 0, 0});
    // Takes the asker out, whom a quiet search would find first. The others move up by one: index
    // 0 is now the unit at 3, index 2 the one that went from 5 to 1. The reference to the asker is
    // to the unit itself and stays good.
    m_pUnits.erase(m_pUnits.begin());
    EXPECT_EQ(UnitQueries::GetNearestQuietUnit(self, m_pUnits), m_pUnits[0]);
    EXPECT_EQ(UnitQueries::GetNearestUnit(self, m_pUnits), m_pUnits[2]);
}

TEST_F(UnitQueriesTest, WhatIsGoneIsNotFound) {
    const Unit& self = *m_pUnits[0];
    Ref<Point> slot;
    EXPECT_EQ(UnitQueries::GetNearestUnitCache(self, m_pUnits, slot), m_pUnits[1]);
    // Both the list and the slot still name this unit, so the search has to notice that it is gone
    // and go on to the next.
    World::Remove(&m_pUnits[1]->GetObject());
    EXPECT_EQ(UnitQueries::GetNearestUnitCache(self, m_pUnits, slot), m_pUnits[2]);
}

TEST_F(UnitQueriesTest, TheRegistryKnowsWhoIsThere) {
    for (Point* point : m_pUnits) Registry::Enter(*point);
    // Entering twice must not list him twice.
    Registry::Enter(*m_pUnits[2]);
    EXPECT_EQ(All<Point>(), m_pUnits);
    EXPECT_TRUE(All<Unit>().empty()) << "each entered as a point";
    Registry::Leave(*m_pUnits[1]);
    EXPECT_EQ(Nearest<Point>(*m_pUnits[0]), m_pUnits[2]);
    // He leaves the world without leaving the registry, which has to drop him by itself.
    World::Remove(&m_pUnits[2]->GetObject());
    EXPECT_EQ(All<Point>(), (std::vector{m_pUnits[0], m_pUnits[3]}));
    World::UnloadAll();
    EXPECT_TRUE(All<Point>().empty());

    // Whoever takes the place of a gone one in memory is another one.
    for (int i = 0; i < 50; ++i) {
        Registry::Enter(*World::Create("unit")->AddComponent<Point>());
        // In odd rounds a unit comes and goes unread, and the next even round must still count one
        // and not two.
        if (i % 2 == 0) {  // the list is not read in between
            EXPECT_EQ(All<Point>().size(), 1u);
        }
        World::UnloadAll();
    }
}

TEST_F(UnitQueriesTest, AnswersAreKeptForATime) {
    const Unit& self = *m_pUnits[0];
    Ref<Point> slot;
    float time = 0;
    FrameTime::m_fTime = 10;
    EXPECT_EQ(UnitQueries::GetNearestUnitCache(self, m_pUnits, slot, time, 0.5f), m_pUnits[1]);
    NextFrame();
    m_pUnits[3]->GetTransform().SetLocalPosition({1, 0, 0});
    // The answer from 10 holds for 0.5, so at 10.4 the old one comes back although another unit is
    // nearer by now. At 10.5 the time is up and the search runs anew.
    FrameTime::m_fTime = 10.4f;
    EXPECT_EQ(UnitQueries::GetNearestUnitCache(self, m_pUnits, slot, time, 0.5f), m_pUnits[1]);
    FrameTime::m_fTime = 10.5f;
    EXPECT_EQ(UnitQueries::GetNearestUnitCache(self, m_pUnits, slot, time, 0.5f), m_pUnits[3]);

    // A search that finds nobody empties the slot and leaves the time.
    FrameTime::m_fTime = 20;
    const std::vector<Point*> nobody;
    EXPECT_EQ(UnitQueries::GetNearestUnitCache(self, nobody, slot, time, 0.5f), nullptr);
    EXPECT_FALSE(slot);
    // Still the time of the last search that found someone.
    EXPECT_EQ(time, 10.5f);
}

}  // namespace
