/*
 * Checks the conventions of rotations: z is forward, x right and y up, and angles are in degrees.
 */
#include "engine/math/Math.h"

#include <gtest/gtest.h>

namespace brakken {
namespace {

void ExpectNear(const Vec3& a, const Vec3& b) {
    EXPECT_LT(glm::length(a - b), 1e-4f) << a.x << ' ' << a.y << ' ' << a.z << " is not " << b.x << ' ' << b.y << ' '
                                         << b.z;
}

TEST(Math, YawTurnsForwardTowardRightAndPitchLooksDown) {
    ExpectNear(FromEuler({0, 90, 0}) * Vec3(0, 0, 1), {1, 0, 0});
    ExpectNear(FromEuler({90, 0, 0}) * Vec3(0, 0, 1), {0, -1, 0});
    ExpectNear(LookRotation({1, 0, 0}) * Vec3(0, 0, 1), {1, 0, 0});
    ExpectNear(LookRotation({0, 0, -1}) * Vec3(1, 0, 0), {-1, 0, 0});
}

TEST(Math, EulerAnglesComeBack) {
    // Pitch stays within 90 degrees of level (340 is -20); beyond it, other angles would describe
    // the same turn.
    for (const Vec3 euler : {Vec3(10, 20, 30), Vec3(80, 300, 5), Vec3(340, 170, 200)}) {
        ExpectNear(ToEuler(FromEuler(euler)), euler);
    }
}

TEST(Math, NothingHasNoDirection) {
    // Too short to have a direction, so zero comes back.
    ExpectNear(Normalized(Vec3(1e-6f, 0, 0)), Vec3(0));
    EXPECT_EQ(Angle({1, 0, 0}, Vec3(0)), 0);
    // Halves go to the even neighbour: 2.5 to 2, 3.5 to 4.
    EXPECT_EQ(RoundToInt(2.5f), 2);
    EXPECT_EQ(RoundToInt(3.5f), 4);
}

}  // namespace
}  // namespace brakken
