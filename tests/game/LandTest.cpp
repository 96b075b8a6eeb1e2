/*
 * Checks that PatchLand merges even ground into large triangles but keeps a corner that differs in
 * height or colour. A helper patches the grid anew and proves the cover complete by its area each
 * time.
 */
#include "game/base/look/land/Patchwork.h"

#include <algorithm>

#include <gtest/gtest.h>

using namespace brakken;

// A square of 16 by 16 cells, even but for one corner.
TEST(LandTest, EvenLandTakesFewTriangles) {
    constexpr int kSide = 16;
    std::vector<Vertex> corners;
    for (int z = 0; z <= kSide; ++z) {
        for (int x = 0; x <= kSide; ++x) {
            Vertex& corner = corners.emplace_back();
            corner.m_vPosition = Vec3(x, 0, z);
            corner.SetNormal({0, 1, 0});
        }
    }
    const auto cover = [&] {
        std::vector<uint32_t> indices;
        PatchLand(corners, kSide, {}, indices);
        float area = 0;  // neither holes nor folds
        for (size_t i = 0; i < indices.size(); i += 3) {
            const Vec3 a = corners[indices[i]].m_vPosition, b = corners[indices[i + 1]].m_vPosition,
                       c = corners[indices[i + 2]].m_vPosition;
            // Twice the signed area, positive for one winding only. Corners (0,0), (16,0) and
            // (16,16) give 256, so two such halves make the full 256 cells.
            const float twice = (b.x - a.x) * (c.z - a.z) - (b.z - a.z) * (c.x - a.x);
            EXPECT_GT(twice, 0);
            area += twice / 2;
        }
        EXPECT_EQ(area, kSide * kSide);
        return indices;
    };
    // Six indices are two triangles for the whole square.
    EXPECT_EQ(cover().size(), 6u);

    // Corners lie row by row, 17 to a row, so 5 * 17 + 7 = 92 is the corner at x 7, z 5.
    constexpr uint32_t kOdd = 5 * (kSide + 1) + 7;
    const Vertex even = corners[kOdd];
    const auto expectKept = [&](const char* why) {
        const std::vector<uint32_t> indices = cover();
        EXPECT_GT(std::ranges::count(indices, kOdd), 0) << why;
        // A full grid would take 1536 indices; fewer than 384 are allowed.
        EXPECT_LT(indices.size(), 3u * 2 * kSide * kSide / 4) << why;
        // Restored so that each oddity is tested alone.
        corners[kOdd] = even;
    };
    corners[kOdd].m_vPosition.y = 0.3f;
    expectKept("a mound");
    corners[kOdd].SetColor({1, 0, 0, 1});
    expectKept("a flower bed");
}
