// What missiles look like. They point forward.
#include "engine/render/Sketch.h"
#include "game/base/effects/EffectLooks.h"
#include "game/base/look/Palette.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

void DrawArrowShot(Sketch& s) {
    // The tip lies half a metre ahead: an arrow is moved back by up to as much where it sticks.
    s.Paint(palette::kLightWood).Box({0, 0, 0.06f}, {0.011f, 0.011f, 0.36f});
    // Loft and Lathe build along y, and TurnX(90) lays that axis forward onto z; most drawings
    // here do the same. The head starts at 0.40 and is 0.12 long, so the tip is at 0.52.
    s.In(At(0, 0, 0.40f) * TurnX(90), [&] {
        s.Paint(palette::kSteel).Loft({{0, 0.030f, 0.012f}, {0.12f, 0.001f, 0.001f}}, 4, ECaps::Both, 1, 0);
    });
    // Two thin boxes through the axis, a quarter turn apart, make four vanes.
    for (const float turn : {0.0f, 90.0f}) {
        s.In(At(0, 0, -0.22f) * TurnZ(turn), [&] { s.Paint(palette::kLinen).Box(Vec3(0), {0.042f, 0.003f, 0.08f}); });
    }
}

void DrawRocket(Sketch& s) {
    s.In(TurnX(90), [&] {
        s.Paint(palette::kIron).Lathe({{-0.25f, 0.05f}, {0.12f, 0.06f}, {0.25f, 0.035f}, {0.32f, 0.002f}}, 8);
    });
    for (const float turn : {0.0f, 90.0f}) {
        s.In(At(0, 0, -0.2f) * TurnZ(turn), [&] { s.Paint(palette::kBrass).Box(Vec3(0), {0.12f, 0.006f, 0.06f}); });
    }
}

void DrawKnife(Sketch& s) {
    s.In(TurnX(90), [&] {
        s.Paint(palette::kSteel).Loft({{0, 0.06f, 0.016f}, {0.3f, 0.055f, 0.014f}, {0.46f, 0.002f, 0.002f}}, 4);
        // The origin lies at the guard: the blade reaches 0.46 ahead of it, and the grip lies
        // behind.
        s.Paint(palette::kGold).Box({0, 0, 0}, {0.11f, 0.02f, 0.025f});
        s.Paint(palette::kLeather).Box({0, -0.1f, 0}, {0.025f, 0.09f, 0.022f});
    });
}

// A sickle of light as wide as a man is tall.
void DrawWave(Sketch& s) {
    std::vector<Vec2> outline;
    // The outer arc, from left to right: 13 points, 2.4 wide and 0.6 high in the middle.
    for (int i = -6; i <= 6; ++i) {
        const float t = static_cast<float>(i) / 6;
        outline.emplace_back(t * 1.2f, 0.6f * (1 - t * t));
    }
    // The inner arc leads back from right to left. It leaves out both ends, where t is 1 or -1 and
    // the arcs meet at height 0, as those points would be there twice. In the middle the sickle is
    // 0.6 - 0.25 = 0.35 thick.
    for (int i = 5; i >= -5; --i) {
        const float t = static_cast<float>(i) / 6;
        outline.emplace_back(t * 1.2f, 0.25f * (1 - t * t));
    }
    s.In(TurnX(90), [&] { s.Paint(0x4FA8E8, 1).Plate(outline, 0.05f, 0.01f, 0.3f, {0, 0.4f}); });
}

void DrawCasing(Sketch& s) {
    s.In(TurnX(90), [&] { s.Paint(palette::kBrass).Lathe({{-0.03f, 0.012f}, {0.03f, 0.010f}}, 6); });
}

void DrawBomb(Sketch& s) {
    s.Paint(palette::kBlack).Ball(Vec3(0), Vec3(0.12f), 1);
    // The fuse starts at 0.11, just inside the ball of 0.12, so that no gap shows.
    s.Paint(palette::kCord).Tube({{0, 0.11f, 0}, {0.02f, 0.17f, 0}, {0.05f, 0.19f, 0}}, {0.014f, 0.012f, 0.01f}, 5);
}

// A frame: whoever stands behind it sees through.
void DrawLightShield(Sketch& s) {
    const std::vector<Vec3> half{{0, 0.8f, 0}, {0.6f, 0.72f, 0}, {0.66f, 0, 0}, {0.42f, -0.7f, 0}, {0, -1.02f, 0}};
    std::vector<Vec3> rim = half;
    // Mirrors the right half on the way back up. The test lowers i before the body runs, so it
    // goes 3, 2, 1, 0: the lowest point is not doubled, and the top comes again to close the rim,
    // which has 9 points.
    for (size_t i = half.size() - 1; i-- > 0;) rim.push_back({-half[i].x, half[i].y, 0});
    s.Paint(0xFFD75E, 1).Tube(rim, std::vector<float>(rim.size(), 0.055f), 5);
    s.Paint(0xFFF2C0, 1);
    // Two thinner copies of the rim, shrunk towards the origin.
    for (const float inner : {0.72f, 0.34f}) {
        std::vector<Vec3> line;
        for (const Vec3& p : rim) line.push_back(p * inner);
        s.Tube(line, std::vector<float>(line.size(), 0.018f), 3);
    }
}

void DrawCrystal(Sketch& s) {
    s.Flat()
        .Paint(0x58B8E8, 1)
        .Loft({{-0.34f, 0.002f, 0.002f}, {-0.08f, 0.16f, 0.16f}, {0.12f, 0.14f, 0.14f}, {0.46f, 0.002f, 0.002f}}, 6);
}

// A gob that draws a thread.
void DrawVenom(Sketch& s) {
    s.In(TurnX(90), [&] {
        // Thickest at 0.05 and drawn out to 0.01 at the rear end, which makes the thread.
        s.Paint(0xB4D832, 1)
            .Loft({{-0.34f, 0.01f, 0.01f}, {-0.1f, 0.07f, 0.07f}, {0.05f, 0.1f, 0.1f}, {0.14f, 0.05f, 0.05f}}, 6);
    });
}

void DrawHook(Sketch& s) {
    s.In(TurnX(90), [&] {
        s.Paint(palette::kDarkSteel).Lathe({{-0.16f, 0.03f}, {0.12f, 0.045f}}, 6);
        for (const float turn : {0.0f, 120.0f, 240.0f}) {
            // This turn lies inside TurnX(90), so it goes round the direction of flight and
            // spreads the three claws evenly. Each starts at 0.1, inside the shaft that ends at
            // 0.12.
            s.In(TurnY(turn), [&] {
                s.Tube({{0, 0.1f, 0}, {0, 0.3f, 0.08f}, {0, 0.26f, 0.22f}, {0, 0.1f, 0.26f}},
                       {0.035f, 0.035f, 0.03f, 0.004f}, 5);
            });
        }
    });
}

// With a band, and a brim as wide as shoulders.
void DrawHat(Sketch& s) {
    s.In(TurnX(-14), [&] {
        s.Paint(0x6A4AA0).Lathe({{0, 0.34f}, {0.03f, 0.33f}, {0.04f, 0.19f}}, 12);
        // The crown keeps the paint of the brim, as no new one is set.
        s.Lathe({{0.04f, 0.18f}, {0.16f, 0.15f}, {0.34f, 0.09f}, {0.52f, 0.01f}}, 8);
        // The band is about 0.015 wider than the crown at the same height; it would vanish inside
        // the crown otherwise.
        s.Paint(palette::kGold).Lathe({{0.045f, 0.195f}, {0.1f, 0.18f}}, 8);
    });
}

void DrawGlass(Sketch& s) {
    s.Paint(palette::kGold);
    for (const float y : {-0.2f, 0.2f}) s.Lathe({{y - 0.025f, 0.14f}, {y + 0.025f, 0.14f}}, 8);
    // The glass ends at 0.18, within the caps that reach from 0.175 to 0.225, so the joints are
    // closed.
    s.Paint(0xFFD75E, 1).Lathe({{-0.18f, 0.115f}, {-0.09f, 0.1f}, {0, 0.025f}, {0.09f, 0.1f}, {0.18f, 0.115f}}, 8);
}

void DrawShell(Sketch& s) {
    s.In(TurnX(90), [&] {
        s.Paint(palette::kBlack).Lathe({{-0.24f, 0.07f}, {-0.1f, 0.16f}, {0.12f, 0.16f}, {0.32f, 0.01f}}, 8);
        // Stands 0.008 out from the body of 0.16, so the glowing ring is not lost in its surface.
        s.Paint(0xFF9038, 1).Lathe({{-0.02f, 0.168f}, {0.05f, 0.168f}}, 8);
    });
    for (const float turn : {45.0f, 135.0f}) {
        s.In(At(0, 0, -0.26f) * TurnZ(turn), [&] { s.Paint(palette::kBrass).Box(Vec3(0), {0.18f, 0.01f, 0.08f}); });
    }
}

void DrawMine(Sketch& s) {
    s.Paint(palette::kIron).Lathe({{-0.02f, 0.3f}, {0.06f, 0.28f}, {0.1f, 0.16f}}, 8);
    for (int i = 0; i < 8; ++i) {
        // Read from right to left: a spike is tilted outwards, moved to the edge, then turned
        // about the middle by 45 degrees for each step. Turned before it was moved, each spike
        // would stand in the same spot.
        s.In(TurnY(static_cast<float>(i) * 45) * At(0, 0.05f, 0.27f) * TurnX(50), [&] {
            s.Paint(palette::kDarkSteel).Loft({{0, 0.03f, 0.03f}, {0.16f, 0.002f, 0.002f}}, 4);
        });
    }
    s.Paint(0xFF5238, 1).Ball({0, 0.12f, 0}, Vec3(0.07f), 1);
}

void DrawPot(Sketch& s) {
    s.Paint(0xEDE6D6).Lathe({{-0.14f, 0.07f}, {-0.04f, 0.15f}, {0.08f, 0.1f}, {0.13f, 0.05f}, {0.17f, 0.07f}}, 8);
    // Where the pot is widest, 0.15 at height -0.04, the band is 0.154 and so just shows.
    s.Paint(0xFFFFFF, 1).Lathe({{-0.06f, 0.152f}, {-0.02f, 0.156f}}, 8);
}

void DrawMeteor(Sketch& s) {
    // Each point is moved along its line from the centre, by a factor from 0.84 to 1.16. The
    // factor depends on the place alone, so points that coincide stay together and the surface
    // does not tear.
    s.Flat().Paint(0x5A4038).Ball(Vec3(0), {0.42f, 0.4f, 0.5f}, 1, [](const Vec3& p) {
        return p * (1 + 0.16f * std::sin(p.x * 7 + p.y * 5) * std::cos(p.z * 6));
    });
    // Narrower than the rock but set 0.12 ahead, so the glow comes through mainly at the front.
    s.Paint(0xFF9038, 1).Ball({0, 0, 0.12f}, {0.37f, 0.35f, 0.46f}, 1);
}

// Shields in a ring, set into the ground; one walks out between them.
void DrawRunes(Sketch& s) {
    constexpr int kShields = 12;
    constexpr float kRadius = 4.3f;
    const std::vector<Vec2> outline{{0, 0}, {0.42f, 0.5f}, {0.5f, 1.25f}, {0, 1.4f}, {-0.5f, 1.25f}, {-0.42f, 0.5f}};
    std::vector<Vec2> field;
    // The outline shrunk to 0.74 about the point (0, 0.78), which is also handed to Plate. The top
    // at 1.4 comes down to about 1.24, and the foot rises from 0 to about 0.20.
    for (const Vec2& p : outline) field.push_back({p.x * 0.74f, 0.78f + (p.y - 0.78f) * 0.74f});
    for (int i = 0; i < kShields; ++i) {
        // Twelve shields stand 30 degrees apart, some 2.2 from one to the next. Each is 1 wide,
        // which leaves gaps of about 1.2 to walk through.
        s.In(TurnY(static_cast<float>(i) * 360 / kShields) * At(0, -0.12f, kRadius) * TurnX(-6), [&] {
            s.Paint(0xFFD75E, 1).Plate(outline, 0.1f, 0.06f, 0.1f, {0, 0.78f});
            s.Paint(0x8A6420).Plate(field, 0.15f, 0.12f, 0.1f, {0, 0.78f});
        });
    }
}

// An upright oval with two arms that turn in. One sees through.
void DrawGate(Sketch& s) {
    constexpr int kCorners = 20;
    std::vector<Vec3> rim;
    // Runs up to and including kCorners, so the last of the 21 points falls on the first and
    // closes the oval.
    for (int i = 0; i <= kCorners; ++i) {
        const float angle = static_cast<float>(i) * 2 * kPi / kCorners;
        rim.push_back({std::sin(angle) * 0.86f, 1.3f + std::cos(angle) * 1.28f, 0});
    }
    s.Paint(0x6C48D8, 1).Tube(rim, std::vector<float>(rim.size(), 0.11f), 5, false);
    for (const float turn : {0.0f, 120.0f, 240.0f}) {
        // The turn is applied before the stretch, so all three arms are stretched upwards alike
        // and fit the oval. An arm reaches 0.82, at most 1.19 upwards, which stays within the
        // rim's 1.28.
        s.In(At(0, 1.3f, 0) * Sized({1, 1.45f, 1}) * TurnZ(turn), [&] {
            std::vector<Vec3> arm;
            std::vector<float> radii;
            for (int i = 0; i < 10; ++i) {
                const float t = static_cast<float>(i) / 9;
                // The arm winds through 3.6 radians, a little over half a turn, while it moves out
                // from 0.1 to 0.82.
                arm.push_back(Vec3(std::sin(t * 3.6f), std::cos(t * 3.6f), 0) * (0.1f + 0.72f * t));
                radii.push_back(0.05f * (1 - 0.7f * t));
            }
            s.Paint(0xA98CFF, 1).Tube(arm, radii, 4);
        });
    }
}

void DrawIceWall(Sketch& s) {
    for (int i = 0; i < 7; ++i) {
        // The columns are highest in the middle, and odd ones get 0.3 more: the heights run 1.06,
        // 2.16, 2.34, 2.8 and then down again the same way.
        const float x = static_cast<float>(i - 3) * 0.55f,
                    height = 2.5f - 0.16f * static_cast<float>((i - 3) * (i - 3)) + 0.3f * static_cast<float>(i % 2);
        // Remainders stand in for chance, so the wall is the same each time. The tilts are the
        // whole degrees from -3 to 3, each used once.
        s.In(At(x, 0, 0.1f * static_cast<float>(i % 3 - 1)) * TurnZ(static_cast<float>(i * 5 % 7) - 3), [&] {
            s.Flat().Paint(i % 2 ? 0xA9DCF2 : 0xCDEFFB, 0.35f);
            // The foot lies 0.4 below the ground, so a tilted column shows no gap there.
            s.Loft({{-0.4f, 0.36f, 0.34f}, {height * 0.75f, 0.3f, 0.26f}, {height, 0.03f, 0.03f}}, 6);
        });
    }
}

// Rock that breaks out of the ground, higher and higher, ten metres on.
void DrawFangs(Sketch& s) {
    for (int i = 0; i < 12; ++i) {
        // From the first spike to the last, height grows from 0.6 to 1.9 and the distance from 0.9
        // to 9.9, on alternating sides.
        const float t = static_cast<float>(i) / 11, height = 0.6f + 1.3f * t, side = i % 2 ? 0.26f : -0.26f;
        s.In(At(side, 0, 0.9f + 9 * t) * TurnX(20) * TurnZ(side * 50), [&] {
            s.Flat().Paint(i % 3 ? 0xCDBB9A : 0xA8977A);
            s.Loft({{-0.4f, 0.46f, 0.4f}, {height * 0.45f, 0.28f, 0.24f}, {height, 0.01f, 0.01f}}, 5);
        });
    }
    // The glow on the ground is centred at 5.4, halfway between the first spike and the last.
    s.Flat().Paint(0xC86A20, 1).Loft({{-0.1f, 0.62f, 5, 0, 5.4f}, {0.05f, 0.4f, 4.7f, 0, 5.4f}}, 10);
}

// Three feathers a side, spread, behind a back that looks forward.
void DrawWings(Sketch& s) {
    for (const float side : {1.0f, -1.0f}) {
        for (int i = 0; i < 4; ++i) {
            // The four feathers fan out from 42 degrees below level to 21 above, and their lengths
            // grow from 0.84 to 1.2. The 90 taken off below lays a feather, drawn upwards, out to
            // its side.
            const float lift = static_cast<float>(i) * 21 - 42, length = 1.2f - 0.12f * static_cast<float>(3 - i);
            s.In(At(side * 0.12f, 0.25f, 0) * TurnZ(side * (lift - 90)), [&] {
                s.Paint(i % 2 ? 0x6FB0E0 : 0xA8D4EE, 1);
                s.Plate({{-0.05f, 0}, {0.05f, 0}, {0.15f, length * 0.7f}, {0, length}, {-0.13f, length * 0.7f}}, 0.03f,
                        0.01f, 0.3f, {0, length * 0.5f});
            });
        }
    }
}

}  // namespace

void RegisterMissileMeshes() {
    struct Drawing {
        std::string_view m_sName;
        void (*m_pDraw)(Sketch&);
    };
    // Static, because the maker below uses the table after this function has returned. PoseOf
    // compares the full names of Fangs and Shield, so these must change in both places.
    static constexpr Drawing kDrawings[] = {
        {"Arrow", DrawArrowShot},    {"Rocket", DrawRocket},   {"Knife", DrawKnife},
        {"Wave", DrawWave},          {"Casing", DrawCasing},   {"Bomb", DrawBomb},
        {"Shield", DrawLightShield}, {"Crystal", DrawCrystal}, {"Venom", DrawVenom},
        {"Hook", DrawHook},          {"Hat", DrawHat},         {"Glass", DrawGlass},
        {"Shell", DrawShell},        {"Mine", DrawMine},       {"Pot", DrawPot},
        {"Meteor", DrawMeteor},      {"Runes", DrawRunes},     {"Gate", DrawGate},
        {"IceWall", DrawIceWall},    {"Fangs", DrawFangs},     {"Wings", DrawWings},
    };
    Meshes::AddMaker("Missile/", [](std::string_view path) -> MeshPtr {
        // Looks up what follows the first slash: Missile/Arrow finds Arrow. The name must match
        // exactly, and an unknown one gives a null mesh.
        const auto found = std::ranges::find(kDrawings, path.substr(path.find('/') + 1), &Drawing::m_sName);
        return found == std::end(kDrawings) ? nullptr : MakeMesh(found->m_pDraw);
    });
}

}  // namespace brakken
