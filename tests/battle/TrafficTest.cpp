/*
 * Sends a car round a square road twice: first with no player set, then with one kept beside it.
 * PutCar lays the road and SecondsForARound times the first round; the second is stepped frame by
 * frame, because the player has to be moved along and the body looked at each time. Both count
 * corners in the order of the road.
 */
#include "BattleField.h"
#include "engine/physics/Body.h"
#include "game/kinds/places/SceneHelpers.h"
#include "game/kinds/places/SimpleVehicle.h"
#include "game/tables/data/CharacterList.h"

namespace brakken {
namespace {

class Traffic : public BattleField {
protected:
    SimpleVehicle& PutCar() {
        // The sides are 40 long. The car starts at the last corner, so the first one is a whole
        // side away and the round ends where it began.
        const Vec3 corners[] = {{20, 0, -20}, {20, 0, 20}, {-20, 0, 20}, {-20, 0, -20}};
        std::vector<Ref<VehiclePoint>> road;
        for (const Vec3& corner : corners) {
            Object* point = World::Create("Road");
            point->GetTransform().SetPosition(corner);
            road.emplace_back(point->AddComponent<VehiclePoint>());
        }
        Object* car = World::Copy(*Templates::Find("Brakken/Vehicle/Car"), {-20, 0.1f, -20}, kNoRotation);
        auto* vehicle = car->GetComponent<SimpleVehicle>();
        vehicle->m_pVehiclePointList = road;
        return *vehicle;
    }
    // Seconds for a whole round, or 0 when it never comes to one.
    static float SecondsForARound(const SimpleVehicle& car) {
        size_t next = 0;
        for (float seconds = 0; seconds < 90; seconds += 0.5f) {
            Run(0.5f);
            const Vec3 way = car.m_pVehiclePointList[next]->GetTransform().Position() - car.GetTransform().Position();
            // Only the distance over the ground counts, and next moves on only when the car is
            // within 4 of the corner it is due at, so corners can't be skipped or taken out of
            // order.
            if (glm::length(Vec2(way.x, way.z)) < 4 && ++next == car.m_pVehiclePointList.size()) return seconds;
        }
        return 0;
    }
};

TEST_F(Traffic, ACarGoesRoundWhoeverLooks) {
    SimpleVehicle& car = PutCar();
    // Fails for a car that never comes round, which gives 0, as well as for one that races: 160 in
    // 15 seconds would be more than 10 a second.
    EXPECT_GT(SecondsForARound(car), 15) << "unseen, as one mesh";
    EXPECT_TRUE(car.GetObject().GetComponent<Body>()->IsKinematic());

    // Beside it all the way, a player sees it drive on its wheels.
    Role& player = Put(ECharacterType::VikingSwordman, Team::TeamA, {0, 0, 0});
    Match::Instance()->m_pPlayer = &player;
    size_t next = 0;
    bool isOnWheels = true;
    for (int i = 0; i < 90 * 60 && next < 4; ++i) {
        player.m_pTransform->SetLocalPosition(car.GetTransform().Position() + Vec3(6, 0, 0));
        World::RunFrame(0);
        // The first frames are left out, as the car needs a moment to change over. After them a
        // single kinematic frame makes this false for good.
        if (i > 10) isOnWheels = isOnWheels && !car.GetObject().GetComponent<Body>()->IsKinematic();
        const Vec3 way = car.m_pVehiclePointList[next]->GetTransform().Position() - car.GetTransform().Position();
        if (glm::length(Vec2(way.x, way.z)) < 4) ++next;
    }
    EXPECT_EQ(next, 4u);
    EXPECT_TRUE(isOnWheels);
    // 0.95 allows a lean of about 18 degrees, so a car on its side or roof fails.
    EXPECT_GT(car.GetTransform().Up().y, 0.95f);
}

}  // namespace
}  // namespace brakken
