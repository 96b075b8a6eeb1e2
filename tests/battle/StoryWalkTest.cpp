#include "BattleField.h"
#include "engine/timeline/Timeline.h"

namespace brakken {
namespace {

// Whoever walks in a story stands where its time says, however it is played.
TEST_F(BattleField, AStoryCanBeWoundBack) {
    SceneFiles::Build(Value::Parse(R"(
- {name: Keeper, NavAgent: }
- {name: Door, position: [0, 0, 0]}
- {name: Fountain, position: [0, 0, 10]}
- name: Story
  TimelineDirector:
    PlayOnStart: true
    Tracks:
    - Kind: Walk
      Binding: Keeper
      Clips:
      - {Start: 0, Duration: 4, NavMeshAgentProgressClip: {StartTransform: Door, TargetTransform: Fountain}}
      - {Start: 4, Duration: 2, StopProgressClip: {StopTransform: Door}}
)",
                                   "test"),
                      nullptr, false);
    const Transform& keeper = World::Find("Keeper")->GetTransform();
    auto& story = *World::Find("Story")->GetComponent<TimelineDirector>();
    Run(3);
    EXPECT_NEAR(keeper.Position().z, 7.5f, 0.3f);
    EXPECT_GT(keeper.Forward().z, 0.9f);
    story.m_fSpeed = -1;
    Run(2);
    EXPECT_NEAR(keeper.Position().z, 2.5f, 0.3f);
    EXPECT_GT(keeper.Forward().z, 0.9f);  // backward, as in a film
    story.m_fSpeed = 1;
    Run(4);
    EXPECT_NEAR(keeper.Position().z, 0, 0.1f);  // he stops at the door
}

}  // namespace
}  // namespace brakken
