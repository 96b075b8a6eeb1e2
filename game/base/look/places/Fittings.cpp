// "Chest/Box" and "Chest/Lid", whose hinge is its origin; "Chest/Closed" is both. "Ladder/3.6" is as high as that,
// and looks forward. "Veil/40" is as long: the edge of the world.
#include "game/base/look/places/Fittings.h"

#include "game/base/look/places/Builder.h"

#include <cmath>
#include <cstdlib>
#include <string>

namespace brakken {

using namespace palette;

namespace {

// Since y is the whole height but x and z are halves, the code below halves only y. The box stands
// on y = 0 and is centred in x and z.
constexpr Vec3 kBox{0.42f, 0.42f, 0.27f};  // half its width, its height, half its depth

void DrawBox(Builder& b) {
    constexpr float kThick = 0.03f;
    Sketch& s = b.m_Sketch;
    for (int i = 0; i < 3; ++i) {  // boards of the front and back
        // Boards are centred at .07, .21 and .35. Each is .004 short of its third above and below,
        // which leaves joints of 8 mm.
        const float y = kBox.y * (static_cast<float>(i) + 0.5f) / 3;
        for (const float side : {-1.0f, 1.0f}) {
            // Set in by its own half thickness, so that the outer face lies exactly at kBox.z.
            b.Paint(kWood, 0.08f)
                .Box({0, y, side * (kBox.z - kThick)}, {kBox.x, kBox.y / 6 - 0.004f, kThick}, Vec2(1), .75f, 1);
        }
    }
    for (const float side : {-1.0f, 1.0f}) {
        b.Paint(kWood, 0.06f)
            .Box({side * (kBox.x - kThick), kBox.y / 2, 0}, {kThick, kBox.y / 2, kBox.z}, Vec2(1), .75f, 1);
    }
    b.Paint(Hex(0x3A2C22)).Box({0, 0.04f, 0}, {kBox.x - kThick, 0.02f, kBox.z - kThick});
    // This colour holds for the boxes drawn through `s` below, which don't call Paint themselves.
    b.Paint(kDarkIron);
    for (const float x : {-0.3f, 0.3f}) s.Box({x, kBox.y / 2, 0}, {0.035f, kBox.y / 2 + 0.004f, kBox.z + 0.012f});
    for (const float x : {-1.0f, 1.0f}) {
        for (const float z : {-1.0f, 1.0f}) s.Box({x * kBox.x, 0.05f, z * kBox.z}, {0.04f, 0.05f, 0.04f});
    }
}

// Round on top, and hollow.
void DrawLid(Builder& b) {
    constexpr int kBoards = 6;
    constexpr float kRise = 0.17f;
    // Points on half an ellipse, from the hinge at z = 0 over the top at i = 3 (y = .17, z = .27)
    // to the front edge at z = .54. Boards, bands and ends all follow it, so change the curve
    // here.
    const auto edge = [](int i) {
        const float angle = kPi * static_cast<float>(i) / kBoards;
        return Vec3(0, std::sin(angle) * kRise, kBox.z - std::cos(angle) * kBox.z);
    };
    for (int i = 0; i < kBoards; ++i) {
        const Vec3 from = edge(i), to = edge(i + 1);
        b.Paint(kWood, 0.08f);
        b.Board((from + to) * 0.5f, {kBox.x, 0, 0}, (to - from) * 0.5f, b.Jitter(kWood, 0.08f));
        for (const float x : {-0.3f, 0.3f}) {
            // Pushes the iron 1.2 cm outwards from the middle of the lid, or it would lie in the
            // same plane as the board.
            const Vec3 out =
                glm::normalize(Vec3(0, (from.y + to.y) / 2 + 0.05f, (from.z + to.z) / 2 - kBox.z)) * 0.012f;
            b.Board((from + to) * 0.5f + out + Vec3(x, 0, 0), {0.035f, 0, 0}, (to - from) * 0.52f, kDarkIron);
        }
    }
    for (const float side : {-1.0f, 1.0f}) {
        b.Paint(kWood, 0.05f);
        // The first and last points are left out because the curve has no height there.
        for (int i = 1; i < kBoards; ++i) {
            const Vec3 low = edge(i);
            b.m_Sketch.Box({side * (kBox.x - 0.02f), low.y / 2, low.z}, {0.018f, low.y / 2, kBox.z / kBoards});
        }
    }
    // Centred on the lid's lower edge, so half of it hangs down over the front of the box.
    b.Paint(kBrass).ChamferedBox({0, 0.0f, 2 * kBox.z + 0.02f}, {0.055f, 0.075f, 0.02f}, 0.012f);
    b.Paint(kDarkIron).Box({0, -0.01f, 2 * kBox.z + 0.042f}, {0.012f, 0.028f, 0.004f});
}

void DrawLadder(Builder& b, float high) {
    constexpr float kHalf = 0.26f, kApart = 0.3f, kThick = 0.035f;
    for (const float side : {-1.0f, 1.0f}) {
        b.Paint(kWood, 0.06f).Box({side * kHalf, high / 2, 0}, {kThick, high / 2 + 0.15f, kThick}, Vec2(1), .8f, 1);
    }
    // The .1 makes sure of a rung at the very top despite rounding in the sum: 3.6 gets 12 rungs,
    // the last at 3.6.
    for (float y = kApart; y < high + 0.1f; y += kApart) {
        b.Paint(kLightWood, 0.08f).Box({0, y, 0}, {kHalf + 0.05f, kThick * 0.7f, kThick * 0.8f});
    }
}

// Light that rises from the ground, in strips.
void DrawVeil(Builder& b, float length) {
    constexpr float kApart = 0.8f, kTallest = 5;
    // Centred on the origin, unlike the wall pieces, which begin at theirs. Each strip is moved by
    // up to one spacing, so the gaps are uneven.
    for (float x = -length / 2; x < length / 2; x += kApart) {
        const float high = b.Range(0.35f, 1) * kTallest, wide = b.Range(0.06f, 0.2f);
        // The foot is 2 m below the ground and the top at `high`, so a veil still meets ground
        // that dips.
        b.Paint(Hex(0xFFD75E, 0.8f)).Box({x + b.Range(0, kApart), high / 2 - 1, 0}, {wide, high / 2 + 1, 0.02f});
    }
}

}  // namespace

void RegisterFittings() {
    Meshes::AddMaker("Chest/", [](std::string_view path) -> MeshPtr {
        Builder b(77);
        const std::string_view part = path.substr(path.find('/') + 1);
        // An unknown part also draws a box here, but the return below gives nullptr for it.
        if (part != "Lid") DrawBox(b);
        if (part == "Lid") DrawLid(b);
        // The lid is drawn around its hinge, so it has to be moved to the hinge's place on the
        // box.
        if (part == "Closed") b.m_Sketch.In(At(kChestHinge), [&] { DrawLid(b); });
        return part == "Box" || part == "Lid" || part == "Closed" ? MeshPtr(b.m_Sketch.Build()) : nullptr;
    });
    const auto addMeasured = [](std::string_view name, void (*draw)(Builder&, float)) {
        // `draw` is captured by copy, because the maker is called after addMeasured has returned.
        Meshes::AddMaker(std::string(name), [draw](std::string_view path) -> MeshPtr {
            // strtof needs a terminated string, which a view doesn't promise, hence the copy. Text
            // that is no number gives 0, and so no mesh, as do negative sizes; text after the
            // number is ignored.
            const float size = std::strtof(std::string(path.substr(path.find('/') + 1)).c_str(), nullptr);
            Builder b(78);
            if (size > 0) draw(b, size);
            return size > 0 ? b.m_Sketch.Build() : nullptr;
        });
    };
    addMeasured("Ladder/", DrawLadder);
    addMeasured("Veil/", DrawVeil);
}

}  // namespace brakken
