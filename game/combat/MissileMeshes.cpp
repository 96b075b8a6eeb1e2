// What missiles look like. They point forward.
#include "engine/render/Sketch.h"
#include "game/combat/EffectLooks.h"
#include "game/look/Palette.h"

#include <algorithm>

namespace brakken {

namespace {

void DrawArrowShot(Sketch& s) {
    // The tip lies half a metre ahead: an arrow is moved back by up to as much where it sticks.
    s.Paint(palette::kLightWood).Box({0, 0, 0.06f}, {0.011f, 0.011f, 0.36f});
    // Loft builds along y, and the turn about x lays that axis forward along z. The head starts at
    // 0.40 and is 0.12 long, which puts the tip at 0.52.
    s.In(At(0, 0, 0.40f) * TurnX(90), [&] {
        s.Paint(palette::kSteel).Loft({{0, 0.030f, 0.012f}, {0.12f, 0.001f, 0.001f}}, 4, ECaps::Both, 1, 0);
    });
    // Two thin vanes cross at a right angle, so the feathers show from the side as well as from
    // above.
    for (const float turn : {0.0f, 90.0f}) {
        s.In(At(0, 0, -0.22f) * TurnZ(turn), [&] { s.Paint(palette::kLinen).Box(Vec3(0), {0.042f, 0.003f, 0.08f}); });
    }
}

void DrawRocket(Sketch& s) {
    s.In(TurnX(90), [&] {
        // Each pair is a place along the axis and the radius there: from the tail at -0.25 to the
        // nose at 0.32, widest at 0.12.
        s.Paint(palette::kIron).Lathe({{-0.25f, 0.05f}, {0.12f, 0.06f}, {0.25f, 0.035f}, {0.32f, 0.002f}}, 8);
    });
    for (const float turn : {0.0f, 90.0f}) {
        s.In(At(0, 0, -0.2f) * TurnZ(turn), [&] { s.Paint(palette::kBrass).Box(Vec3(0), {0.12f, 0.006f, 0.06f}); });
    }
}

void DrawKnife(Sketch& s) {
    s.In(TurnX(90), [&] {
        s.Paint(palette::kSteel).Loft({{0, 0.03f, 0.008f}, {0.16f, 0.028f, 0.007f}, {0.26f, 0.002f, 0.002f}}, 4);
        s.Paint(palette::kLeather).Box({0, -0.06f, 0}, {0.016f, 0.06f, 0.014f});
    });
}

// A sickle of light as wide as a man is tall.
void DrawWave(Sketch& s) {
    std::vector<Vec2> outline;
    // The front edge, 13 points from one tip to the other, 0.6 deep in the middle and 0 at both
    // ends.
    for (int i = -6; i <= 6; ++i) {
        const float t = static_cast<float>(i) / 6;
        outline.emplace_back(t * 1.2f, 0.6f * (1 - t * t));
    }
    // The back edge returns without its two ends, since both curves meet at the tips and would
    // double those points. In the middle 0.6 - 0.25 leaves 0.35 of light.
    for (int i = 5; i >= -5; --i) {
        const float t = static_cast<float>(i) / 6;
        outline.emplace_back(t * 1.2f, 0.25f * (1 - t * t));
    }
    s.In(TurnX(90), [&] { s.Paint(0xBFEBFF, 1).Plate(outline, 0.05f, 0.01f, 0.3f, {0, 0.4f}); });
}

void DrawCasing(Sketch& s) {
    s.In(TurnX(90), [&] { s.Paint(palette::kBrass).Lathe({{-0.03f, 0.012f}, {0.03f, 0.010f}}, 6); });
}

void DrawBomb(Sketch& s) {
    s.Paint(palette::kBlack).Ball(Vec3(0), Vec3(0.12f), 1);
    s.Paint(palette::kCord).Tube({{0, 0.11f, 0}, {0.02f, 0.17f, 0}, {0.05f, 0.19f, 0}}, {0.014f, 0.012f, 0.01f}, 5);
}

void DrawLightShield(Sketch& s) {
    // There is no turn here: the outline stays upright in x and y, so the shield faces forward,
    // with its lower point at -1 and its top at 0.86.
    std::vector<Vec2> outline;
    for (const Vec2& p : {Vec2(0.6f, 0.7f), Vec2(0.66f, 0), Vec2(0.42f, -0.7f), Vec2(0, -1)}) outline.push_back(p);
    for (const Vec2& p : {Vec2(-0.42f, -0.7f), Vec2(-0.66f, 0), Vec2(-0.6f, 0.7f), Vec2(0, 0.86f)}) {
        outline.push_back(p);
    }
    std::ranges::reverse(outline);
    s.Paint(0xA8DFFF, 1).Plate(outline, 0.06f, 0.02f, 0.2f);
}

void DrawCrystal(Sketch& s) {
    s.Flat()
        .Paint(0x9FE4FF, 1)
        .Loft({{-0.34f, 0.002f, 0.002f}, {-0.08f, 0.16f, 0.16f}, {0.12f, 0.14f, 0.14f}, {0.46f, 0.002f, 0.002f}}, 6);
}

}  // namespace

void RegisterMissileMeshes() {
    struct Drawing {
        std::string_view m_sName;
        void (*m_pDraw)(Sketch&);
    };
    // Static, so that the maker below can read it without a capture, long after this function has
    // returned.
    static constexpr Drawing kDrawings[] = {
        {"Arrow", DrawArrowShot}, {"Rocket", DrawRocket}, {"Knife", DrawKnife},        {"Wave", DrawWave},
        {"Casing", DrawCasing},   {"Bomb", DrawBomb},     {"Shield", DrawLightShield}, {"Crystal", DrawCrystal},
    };
    Meshes::AddMaker("Missile/", [](std::string_view path) -> MeshPtr {
        // Cuts "Missile/Bomb" down to "Bomb". In a path without a slash, find gives npos, which
        // wraps to 0 with the 1 added, so the whole path is compared. An unknown name gives a null
        // mesh.
        const auto found = std::ranges::find(kDrawings, path.substr(path.find('/') + 1), &Drawing::m_sName);
        return found == std::end(kDrawings) ? nullptr : MakeMesh(found->m_pDraw);
    });
}

}  // namespace brakken
