/*
 * Lays tiles of cobbles along a line and tilts them with the land. Three tiles are built once and
 * shared by all streets, each with a chain of coarser meshes for the distance. A street goes along
 * its segments in steps of one tile, carries what juts over a corner into the next segment, and
 * hands the tiles to one renderer. The ground has to be set before, or they lie at height 0.
 */
#include "game/base/look/land/Paving.h"

#include "engine/physics/Surface.h"
#include "engine/render/Rendering.h"
#include "engine/render/ScatterRenderer.h"
#include "engine/scene/World.h"
#include "game/base/look/places/Builder.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
constexpr float kTile = 2;
constexpr int kKinds = 3;

// Two by two metres of stones in staggered rows; from afar only their tops, then several as one.
std::shared_ptr<Mesh> CobbleTile(int kind, bool isPlain, int together = 1) {
    // The seed goes by the kind alone, so that the full and the plain tile start from the same
    // throws.
    Builder b(50 + static_cast<uint32_t>(kind), isPlain);
    b.m_Sketch.Crease(60);
    constexpr int kRows = 8;
    for (int row = 0; row < kRows; ++row) {
        const float z = -1 + (static_cast<float>(row) + .5f) * .25f;
        // Odd rows begin .12 further out, or the first joints of all rows would stand in line.
        for (float x = row & 1 ? -1.12f : -1; x < 1;) {
            const float end = std::min(x + b.Range(.19f, .33f) * static_cast<float>(together), 1.05f);
            // A rest of up to .1 at the tile's end stays open. Only the cap at 1.05 makes a stone
            // that narrow, so x passes 1 below and the row ends.
            if (end - x > .1f) {
                const Vec2 half((end - x) / 2 - .012f, .113f);
                const float lift = b.Range(-.012f, .016f), turn = b.Range(-3, 3);
                b.Paint(b.m_Dice.Unit() < .15f ? Hex(0x9E8B78) : Hex(0x8C8078), .10f);
                b.m_Sketch.In(At((x + end) / 2, lift, z) * TurnY(turn), [&] {
                    const int first = static_cast<int>(b.m_Sketch.Here().m_iPoint);
                    if (isPlain) {
                        for (const Vec2& side : {Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1), Vec2(-1, -1)})
                            b.m_Sketch.Add({side.x * half.x, .028f, side.y * half.y}, .94f);
                        return b.m_Sketch.Quad(first, first + 1, first + 2, first + 3);
                    }
                    // Points 0 to 3 are the dark foot, sunk a little; 4 to 7 are the top, drawn in
                    // to .80 so that the sides slant. No underside is built.
                    for (const bool top : {false, true}) {
                        for (const Vec2& side : {Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1), Vec2(-1, -1)}) {
                            const Vec2 corner = side * half * (top ? .80f : 1.0f);
                            b.m_Sketch.Add({corner.x, top ? .028f : -.01f, corner.y}, top ? 1 : .55f);
                        }
                    }
                    b.m_Sketch.Quad(first + 4, first + 5, first + 6, first + 7);
                    for (int i = 0; i < 4; ++i) {
                        const int next = (i + 1) % 4;
                        b.m_Sketch.Quad(first + i, first + next, first + 4 + next, first + 4 + i);
                    }
                });
            }
            x = end;
        }
    }
    return b.m_Sketch.Build();
}

MeshPtr CobbleTile(int kind) {
    const auto tile = CobbleTile(kind, false);
    const auto far = CobbleTile(kind, true);
    far->m_pFar = CobbleTile(kind, true, 3);
    tile->m_pFar = far;
    return tile;
}
}  // namespace

void PaveStreet(const std::vector<Vec3>& line, float half, Transform& parent) {
    static const std::vector<MeshPtr> tiles = {CobbleTile(0), CobbleTile(1), CobbleTile(2)};
    ScatterRenderer& paving = *World::Create("Paving", &parent)->AddComponent<ScatterRenderer>();
    // Beside the square that one stands on only tops are seen, on weak phones everywhere.
    constexpr float kEverywhere = -100;
    paving.m_fFarDistance = Rendering::Quality().m_bSparing ? kEverywhere : 6;
    paving.m_fSpecksDistance = 20;
    const HeightGrid* land = Rendering::Ground();
    const auto height = [&](float x, float z) { return land ? land->Height(x, z) : 0.0f; };
    Dice dice(3);
    // A street 2.5 wide gets one tile across, one 6 wide gets three, and the narrowest still gets
    // one.
    const int across = std::max(1, RoundToInt(half * 2 / kTile));
    float left = 0;  // of the last tile, beyond the corner
    for (size_t i = 0; i + 1 < line.size(); ++i) {
        const Vec3 step = line[i + 1] - line[i];
        const float length = glm::length(Vec2(step.x, step.z));
        const Vec3 along = Vec3(step.x, 0, step.z) / length, side(along.z, 0, -along.x);
        const float yaw = std::atan2(along.x, along.z) * kRadToDeg;
        // A segment of 5 takes tiles at 0, 2 and 4 and leaves 6 - 5 = 1, where the next one
        // begins. Between two equal points the length is 0: the loop doesn't run, and the
        // direction divided by it goes unused.
        for (; left < length; left += kTile) {
            for (int k = 0; k < across; ++k) {
                const Vec3 place = line[i] + along * (left + kTile / 2) +
                                   side * ((static_cast<float>(k) + .5f - static_cast<float>(across) / 2) * kTile);
                const Vec3 ahead = place + along, behind = place - along;
                // The two heights are taken 2 apart, hence the half: a rise of .2 gives a slope of
                // .1, a tilt of almost 6 degrees.
                const float slope = (height(ahead.x, ahead.z) - height(behind.x, behind.z)) / 2;
                const Mat4 tile = At(place.x, height(place.x, place.z) + .01f, place.z) * TurnY(yaw) *
                                  TurnX(-std::atan(slope) * kRadToDeg) * TurnY(dice.Below(2) ? 180.0f : 0.0f);
                paving.Add(tiles[static_cast<size_t>(dice.Below(kKinds))], tile, {});
            }
        }
        left -= length;
    }
}

}  // namespace brakken
