// Open grassland before the walls of a town: low hills to fight over, woods on both sides, a path from a hamlet to the
// gate. The armies meet halfway along it.
#include "engine/render/Noise.h"
#include "game/look/Builder.h"
#include "game/match/Plans.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace brakken {

namespace {

using glm::smoothstep;

// Places are x and z, so the y of a Vec2 is the z of the land. Neighbouring points form the
// stretches of the path, so their order matters and no two neighbours may be equal. Paint lays
// bare earth along it and Plant keeps the woods off it.
constexpr Vec2 kPath[] = {{-20, 92},   {-12, 70},    {-6, 46},  {-3.5f, 14}, {-2.2f, 2},
                          {1.5f, -12}, {-1.5f, -28}, {-9, -46}, {-11, -62},  {-9, -78}};
// Halfway in x between the wall's corners 3 and 4: (7 - 25) / 2 = -9.
constexpr Vec2 kGate(-9, -79.5f);
// Corners from east to west. BuildWalls counts on the gate lying between corners 3 and 4, so a
// corner added before them means changing the indices there.
constexpr Vec2 kTownWall[] = {{62, -112}, {44, -96},  {26, -86},   {7, -81},
                              {-25, -81}, {-44, -88}, {-60, -101}, {-74, -118}};
constexpr float kWallHeight = 6.2f, kWallThick = 1.9f;
constexpr Vec2 kArmies[] = {{0, 22}, {0, -58}, {-70, -18}, {70, -18}};  // kept free of trees

// Rises from 0 at `from` to 1 at `to`, also downward.
float Rise(float from, float to, float at) {
    // Downward both differences are negative and the share still comes out from 0 to 1: from -52
    // to -80 at -66 it is -14 / -28 = 0.5. glm's smoothstep is undefined for edges in that order.
    // The two ends must differ.
    const float t = Clamp01((at - from) / (to - from));
    return t * t * (3 - 2 * t);
}

float DistanceToPath(const Vec2& place) {
    // Also the most that is ever returned; the callers only ask about distances of 6 and less.
    float nearest = 99;
    for (size_t i = 0; i + 1 < std::size(kPath); ++i) {
        const Vec2 along = kPath[i + 1] - kPath[i];
        // Clamped, so that beyond the end of a stretch the distance is taken to its end point and
        // not to the endless line.
        const float share = Clamp01(glm::dot(place - kPath[i], along) / glm::dot(along, along));
        nearest = std::min(nearest, glm::length(place - kPath[i] - along * share));
    }
    return nearest;
}

float Height(float x, float z) {
    // A knoll 1.5 high around (0, 3), down to about a third some 14 metres out.
    float height = 1.5f * std::exp(-(x * x + (z - 3) * (z - 3)) / 190);
    height += (FractalNoise({-x * .045f, 3.3f, z * .045f}, 3) - .5f) * 2.2f;
    // The town stands on a hill.
    height += 5 * Rise(-52, -80, z) + 14 * Rise(-85, -132, z) * (1 - smoothstep(30.0f, 78.0f, std::abs(x + 14)));
    // Hills to the east, and on the next line to the west. The share of z slants their foot: at z
    // = 50 the eastern ones begin at x = 20 instead of 26.
    height += Rise(26, 95, x + z * .12f) * (9 + 6 * FractalNoise({-x * .02f, 1, z * .02f}, 3));
    height += Rise(34, 105, -x + z * .05f) * (7 + 7 * FractalNoise({-x * .02f, 9, z * .02f}, 3));
    // Hardly touches the land one walks on, whose farthest corner, (100, 66), is 132 from the
    // centre used here. Beyond, the exponent keeps most ground low and lets peaks stand out: a
    // noise of .5 adds 37 at full strength.
    const float far = smoothstep(130.0f, 330.0f, glm::length(Vec2(x, z + 20)));
    return height + far * (8 + 88 * std::pow(FractalNoise({-x * .0065f, 5, z * .0065f}, 4), 1.6f));
}

Color Mix(const Color& a, const Color& b, float t) {
    return {glm::mix(a.r, b.r, t), glm::mix(a.g, b.g, t), glm::mix(a.b, b.b, t), glm::mix(a.a, b.a, t)};
}

Color Paint(float x, float z) {
    const float patches = FractalNoise({-x * .035f, 0, z * .035f}, 3);
    Color color = Mix(palette::kGrass[0], palette::kGrass[1], smoothstep(.3f, .5f, patches));
    color = Mix(color, palette::kGrass[2], smoothstep(.5f, .68f, patches));
    color = Mix(color, Hex(0x6F8A58), smoothstep(80.0f, 200.0f, glm::length(Vec2(x, z + 10))) * .7f);
    constexpr float e = .4f;
    // The slope comes from the heights e to either side, so each call of Paint costs four of
    // Height.
    const Vec3 normal =
        glm::normalize(Vec3(Height(x - e, z) - Height(x + e, z), 2 * e, Height(x, z - e) - Height(x, z + e)));
    // Bare rock begins where the ground is steeper than about 37 degrees and is complete at about
    // 52.
    color = Mix(color, Hex(0x8E8A7C), Rise(.80f, .62f, normal.y));

    // Bare earth: the path, the field of old battles, the place before the gate.
    const float path = Rise(2.6f, .6f, DistanceToPath({x, z})) * .95f;
    // An ellipse around (1, -20) with radii 17 and 13, strongest inside a quarter of them and gone
    // at 1.15.
    const float field = Rise(1.15f, .25f, glm::length(Vec2((x - 1) / 17, (z + 20) / 13))) * .62f;
    const float gate = Rise(7, 2, glm::length(Vec2(x, z) - kGate)) * .9f;
    // Alpha carries the share of bare earth, not opacity. It is set last because Mix blends alpha
    // too, and the strongest of the three counts, so overlaps do not add up.
    color.a = std::max({path, field, gate});
    return color;
}

// The builder's frames are a sketch's.
Vec3 Drawn(const Scenery& scenery, const Vec2& place, float above = 0) {
    return FromSketch(scenery.OnLand(place.x, place.y, above));
}

void BuildWalls(Scenery& scenery, Builder& town) {
    const auto wall = [&](Vec2 from, Vec2 to) {
        Vec3 a = scenery.OnLand(from.x, from.y, -.3f), b = scenery.OnLand(to.x, to.y, -.3f);
        // Both ends go down to the lower one, which keeps the top level and leaves no gap
        // underneath. With ends at 5 and 7 the wall stands 6.2 high at the first and 4.2 at the
        // second.
        a.y = b.y = std::min(a.y, b.y);
        town.Wall(FromSketch(a), FromSketch(b), kWallHeight, kWallThick, palette::kStone);
        scenery.Wall(a, b, kWallHeight, kWallThick);
    };
    for (size_t i = 0; i + 1 < std::size(kTownWall); ++i) {
        // The stretch with the gate is left out and closed in two pieces below.
        if (i != 3) wall(kTownWall[i], kTownWall[i + 1]);
    }
    const Vec2 besideGate(5.5f, -.7f);
    wall(kTownWall[3], kGate + besideGate);
    wall(kGate + Vec2(-besideGate.x, besideGate.y), kTownWall[4]);
    // The two pieces leave 11 metres open at the gate. This unseen block is 12 wide, so it
    // overlaps both and nobody walks into the town.
    scenery.Wall(scenery.OnLand(kGate.x - 6, kGate.y), scenery.OnLand(kGate.x + 6, kGate.y), 9, 3);

    for (size_t i = 0; i < std::size(kTownWall); ++i) {
        town.Tower(Drawn(scenery, kTownWall[i], -.3f), {.m_fHeight = 9 + static_cast<float>(i % 3) * .8f,
                                                        .m_bCone = i % 2 == 1,
                                                        .m_iFlag = i % 2 == 1 || i == 2 ? 1 : -1});
    }
    town.Gate(Drawn(scenery, kGate, -.3f), 0, palette::kStone, palette::kBlueRoof, 1);
    for (const float x : {16.0f, -18.0f})
        town.Banner(Drawn(scenery, {x, -82.2f}, 5.1f) + Vec3(0, 0, 1.35f), {0, 0, 1}, 1.6f, 3.2f, 1);
}

void BuildHouse(Scenery& scenery, Builder& town, const Vec2& place, float yaw) {
    constexpr std::array roofs{palette::kRedRoof, palette::kRedRoof, palette::kOrangeRoof, palette::kBlueRoof};
    // Style and size are drawn from the builder's own dice, so one draw more or less here changes
    // the houses built after it. Red stands twice among the roofs and so comes up twice as often
    // as the others.
    const Builder::HouseStyle style{.m_Wall = palette::kPlasters[town.Below(3)],
                                    .m_Beam = town.Below(2) ? palette::kBeam : palette::kLightBeam,
                                    .m_Roof = roofs[static_cast<size_t>(town.Below(4))],
                                    .m_iFloors = 1 + town.Below(3)};
    const float width = town.Range(4.5f, 6.5f), depth = town.Range(5.5f, 8);
    town.House(At(Drawn(scenery, place, -.4f)) * TurnY(yaw), width, depth, style);
}

void BuildTown(Scenery& scenery) {
    Builder town(77, true);
    BuildWalls(scenery, town);
    std::vector<Vec2> houses;
    // Draws places and drops the bad ones. The limit on tries ends the loop when the room runs
    // out, so there may be fewer than 44 houses.
    for (int tries = 0; tries < 400 && houses.size() < 44; ++tries) {
        const Vec2 place(town.Range(-66, 42), town.Range(-134, -90));
        // These bounds are written to match the keep and the church placed below; move one and its
        // bound has to follow. The last keeps clear of the wall, which falls back to both sides:
        // at x = -9 houses start behind z = -88, at x = 31 behind -100.
        const bool taken = (std::abs(place.x + 13) < 11 && place.y < -114) ||  // by the keep, the church, the walls
                           (std::abs(place.x - 20) < 8 && place.y < -98) || place.y > -88 - std::abs(place.x + 9) * .3f;
        const auto isNear = [&](const Vec2& other) { return glm::length(other - place) < 6.6f; };
        if (taken || std::ranges::any_of(houses, isNear)) continue;
        houses.push_back(place);
        BuildHouse(scenery, town, place, static_cast<float>(town.Below(4)) * 90 + town.Range(-14, 14));
    }
    town.Keep(Drawn(scenery, {-14, -124}, -.5f), 12, 17, palette::kStone, palette::kBlueRoof, 1);
    town.Church(At(Drawn(scenery, {20, -112})));
    // One mesh for everything, without colliders: the houses lie beyond z = -84, where nobody can
    // walk.
    scenery.Mesh("Town", town.m_Sketch.Build());
}

void BuildHamlet(Scenery& scenery) {
    Builder hamlet(12, true);
    // Each holds x, z and yaw. All lie beyond z = 66, the end of the walkable land.
    for (const Vec3 house : {Vec3(-30, 84, 120), Vec3(-13, 88, -160), Vec3(-36, 96, 100), Vec3(-8, 99, 170),
                             Vec3(-26, 106, 190), Vec3(4, 92, -130)}) {
        BuildHouse(scenery, hamlet, {house.x, house.y}, house.z);
    }
    hamlet.Church(At(Drawn(scenery, {-46, 110})) * TurnY(160));
    scenery.Mesh("Hamlet", hamlet.m_Sketch.Build());
}

void Plant(Scenery& scenery) {
    Dice dice(21);
    const auto tree = [&](std::string_view kind, const Vec2& place, float size) {
        scenery.Tree(kind, dice.Below(5), place.x, place.y, dice.Range(0, 360), size);
    };
    // By hand where the armies meet.
    struct Row {
        std::string_view m_sKind;
        Vec2 m_vPlace;
        float m_fSize;
    };
    for (const Row& row : {Row{"Oak", {14.5f, -9}, 1.25f},
                           {"Oak", {19, -15}, 1.05f},
                           {"Bush", {11.5f, -8}, 1.1f},
                           {"Oak", {24, -24}, 1.2f},
                           {"Pine", {27, -19}, 1},
                           {"Pine", {30, -30}, 1.15f},
                           {"Oak", {-19, -16}, 1.1f},
                           {"Bush", {-16, -13.5f}, 1},
                           {"Pine", {-23, -22}, 1.05f},
                           {"Pine", {-26.5f, -26}, 1.2f},
                           {"Oak", {-28, -35}, 1.2f},
                           {"Bush", {-20, -28}, 1.2f},
                           {"Oak", {31, -42}, 1.2f},
                           {"Pine", {36, -38}, 1.2f},
                           {"Oak", {22, 12}, 1.1f},
                           {"Bush", {25, 9}, 1},
                           {"Oak", {-24, 6}, 1.2f}}) {
        tree(row.m_sKind, row.m_vPlace, row.m_fSize);
    }
    // Woods on the hills around.
    for (int i = 0; i < 700; ++i) {
        const Vec2 place(dice.Range(-125, 125), dice.Range(-130, 125));
        const float size = dice.Range(.9f, 1.4f);
        const bool inTown = place.y < -76 && place.x > -78 && place.x < 66;
        // The open field is 28 wide to either side of x = -2 at z = -18 and widens away from
        // there, to 34 at z = 32.
        const bool onField = std::abs(place.x + 2) < 28 + std::abs(place.y + 18) * .12f && place.y < 48;
        const auto isNear = [&](const Vec2& army) { return glm::length(army - place) < 14; };
        if (inTown || onField || DistanceToPath(place) < 6 || std::ranges::any_of(kArmies, isNear)) continue;
        if (place.y > 78 && std::abs(place.x + 20) < 36) continue;  // the hamlet
        // Noise drops whole patches, which leaves groves and clearings instead of an even spread.
        if (FractalNoise({-place.x * .05f, 7, place.y * .05f}, 2) < .47f) continue;
        tree(dice.Below(3) ? "Pine" : "Oak", place, size);
    }
    // Gardens below the walls.
    for (int i = 0; i < 14; ++i) {
        const Vec2 place(dice.Range(-70, 60), dice.Range(-76, -68));
        if (std::abs(place.x - kGate.x) > 9) tree(dice.Below(2) ? "Oak" : "Poplar", place, dice.Range(.8f, 1.1f));
    }
    // Each holds x, z and size.
    for (const Vec3 rock :
         {Vec3(-15, -12, 1.5f), Vec3(-16.8f, -13, .9f), Vec3(12, -18, 1.3f), Vec3(-17, -30, 1.6f), Vec3(17, -34, 1.5f),
          Vec3(-24, -46, 2.2f), Vec3(9, -50, 1.4f), Vec3(13, 4, 1.2f), Vec3(-12, 6, 1)}) {
        scenery.Rock(dice.Below(3), rock.x, rock.y, dice.Range(0, 360), rock.z);
    }
}

// The order is free: each part has its own dice, and the woods avoid town and hamlet by fixed
// bounds, not by looking at what was built.
void Dress(Scenery& scenery) {
    BuildTown(scenery);
    BuildHamlet(scenery);
    Plant(scenery);
}

}  // namespace

LandscapePlan PlainsPlan() {
    // The walls and the gate lie inside these bounds and need colliders of their own. Woods reach
    // past them, to 125, so Height has to answer for places outside as well.
    return {"Plains", {-100, -84}, {100, 66}, Height, Paint, Dress};
}

}  // namespace brakken
