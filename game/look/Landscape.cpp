/*
 * Builds the ground of a scene from one rule of heights made of noise, rim hills and level places.
 * OnCreate samples that rule into a grid, hands the grid to rendering and to a collider, walls off
 * the edges, then sets down trees and rocks and, with a window open, builds the picture. Questions
 * about a spot inside go mostly to the grid, those outside to the rule itself, so the land goes on
 * past its edge. The grid has to exist before IsInside is asked, and with it Paint and PutUp.
 * Grounded objects read the same grid through Rendering::Ground.
 */
#include "game/look/Landscape.h"

#include "engine/physics/Collider.h"
#include "engine/render/Noise.h"
#include "engine/render/Rendering.h"
#include "engine/render/Window.h"
#include "engine/scene/World.h"
#include "game/look/Ground.h"
#include "game/look/Palette.h"
#include "game/look/Paving.h"
#include "game/look/Plants.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
struct ClimateRow {
    Color m_Grass[3];  // by the moisture of the place
    Color m_Cliff, m_Earth, m_Cloud;
    // A name that stands twice takes two of the four places the dice can pick. The number of the
    // kind is added to it later.
    const char* m_sTrees[4];  // drawn from at random
    // Multiplies the land's own density of grass; 0 lets none grow.
    float m_fGrass;
    const char* m_sRock = "Rock";
};
// Indexed by the value of EClimate, so the rows have to keep the order of the enumeration.
constexpr ClimateRow kClimates[] = {
    {{palette::kGrass[0], palette::kGrass[1], palette::kGrass[2]},
     Hex(0x8E8A7C),
     Hex(0x9E805C),
     Hex(0xCFCBC0, 1),
     {"Oak", "Pine", "Oak", "Poplar"},
     1},
    {{Hex(0x8F8A48), Hex(0xA9924C), Hex(0xB58848)},
     Hex(0x8C8270),
     Hex(0x8A6A4C),
     Hex(0xD6CBBA, 1),
     {"AutumnOak", "Pine", "AutumnOak", "BareTree"},
     .8f},
    {{Hex(0xD8DEE2), Hex(0xE4E7E8), Hex(0xCDD6DC)},
     Hex(0x8A8C90),
     Hex(0xB3A594),
     Hex(0xD2D4D8, 1),
     {"SnowPine", "SnowPine", "BareTree", "SnowPine"},
     0,
     "SnowRock"},
    {{Hex(0xD6B888), Hex(0xCDA974), Hex(0xE0C89C)},
     Hex(0xB08A62),
     Hex(0xB98F60),
     Hex(0xDED2BE, 1),
     {"Palm", "Cactus", "Palm", "Cactus"},
     .05f,
     "SandRock"},
    {{Hex(0xA79C5C), Hex(0xB8A766), Hex(0x98925A)},
     Hex(0x9A8A70),
     Hex(0xA88A62),
     Hex(0xD6CDBC, 1),
     {"Poplar", "Bush", "Oak", "Bush"},
     .7f},
};

float DistanceToLine(const Vec2& point, const std::vector<Vec2>& line) {
    float nearest = 1e9f;
    for (size_t i = 0; i + 1 < line.size(); ++i) {
        const Vec2 along = line[i + 1] - line[i];
        // The floor of 1e-6 keeps two equal points from dividing by zero; t is then 0 and the
        // distance is to that point.
        const float t = Clamp01(glm::dot(point - line[i], along) / std::max(1e-6f, glm::dot(along, along)));
        nearest = std::min(nearest, glm::length(point - line[i] - along * t));
    }
    return nearest;
}
}  // namespace

// The numbers are also the rows of kClimates: a new climate needs its value, its entry here and
// its row there.
std::span<const EnumEntry> EnumEntriesOf(EClimate) {
    static constexpr EnumEntry entries[] = {{0, "Meadow"}, {1, "Autumn"}, {2, "Winter"}, {3, "Desert"}, {4, "Steppe"}};
    return entries;
}

void LandLevel::Describe(Fields& f) {
    f("At", &LandLevel::m_vAt);
    f("Radius", &LandLevel::m_fRadius);
    f("Fade", &LandLevel::m_fFade);
    f("Bare", &LandLevel::m_bBare);
}

void LandPath::Describe(Fields& f) {
    f("Points", &LandPath::m_vPoints);
    f("Width", &LandPath::m_fWidth);
    f("Paved", &LandPath::m_bPaved);
}

void LandField::Describe(Fields& f) {
    f("From", &LandField::m_vFrom);
    f("To", &LandField::m_vTo);
    f("Color", &LandField::m_Color);
    f("Crop", &LandField::m_fCrop);
}

// These names are what scene files write, so a changed name no longer matches the scenes that use
// the old one.
void Landscape::Describe(Fields& f) {
    f("Size", &Landscape::m_vSize);
    f("Cell", &Landscape::m_fCell);
    f("Seed", &Landscape::m_iSeed);
    f("Climate", &Landscape::m_eClimate);
    f("Relief", &Landscape::m_fRelief);
    f("Rim", &Landscape::m_fRim);
    f("Levels", &Landscape::m_pLevels);
    f("Paths", &Landscape::m_pPaths);
    f("Fields", &Landscape::m_pFields);
    f("Water", &Landscape::m_fWater);
    f("Trees", &Landscape::m_fTrees);
    f("Grass", &Landscape::m_fGrass);
    f("Rocks", &Landscape::m_fRocks);
}

// Adds small waves, broad swells, the rim and far mountains, and lets the levels flatten the sum
// last, so that neither noise nor rim disturbs them. It reads no grid, which lets it both fill the
// grid and answer outside it.
float Landscape::HeightRule(float x, float z) const {
    const auto seed = static_cast<float>(m_iSeed);
    float height = (FractalNoise({x * .045f, seed * 3.3f, z * .045f}, 3) - .5f) * m_fRelief;
    height += (FractalNoise({x * .012f, seed * 5.1f, z * .012f}, 2) - .5f) * m_fRelief * 2.5f;
    // Hills begin before the edge and grow beyond it.
    const Vec3& middle = GetTransform().Position();
    // 0 in the middle and 1 at the edge, by the axis that is further out. With a size of 180 the
    // hills begin at .72, which is 64.8 from the middle, and are full at 1.35, which is 121.5.
    const float out =
        std::max(std::fabs(x - middle.x) / (m_vSize.x * .5f), std::fabs(z - middle.z) / (m_vSize.y * .5f));
    const float lumps = FractalNoise({x * .02f, seed, z * .02f}, 3);
    height += m_fRim * glm::smoothstep(.72f, 1.35f, out) * (.55f + .9f * lumps);
    // Begins at 1.6, well outside the grid, which ends at 1. The power presses low noise down more
    // than high, so that peaks stand apart: .5 becomes about .33.
    height += m_fRim * 3 * glm::smoothstep(1.6f, 4.0f, out) *
              std::pow(FractalNoise({x * .0065f, seed + 5, z * .0065f}, 4), 1.6f);
    for (const LandLevel& level : m_pLevels) {
        const float away = glm::length(Vec2(x - level.m_vAt.x, z - level.m_vAt.z));
        // Within the radius the level's own height holds, beyond the fade the land's. With radius
        // 20 and fade 15 a point 27.5 away gets the mean of both. Each level works on the result
        // of those before it, so where two overlap the later one wins.
        height =
            glm::mix(level.m_vAt.y, height, glm::smoothstep(level.m_fRadius, level.m_fRadius + level.m_fFade, away));
    }
    return height;
}

// The strongest of path, level and shore counts; they don't add up, so the result stays between 0
// and .95. The larger edge comes first in these smoothsteps, which makes them fall as the distance
// grows.
float Landscape::Bareness(float x, float z) const {
    float bare = 0;
    for (const LandPath& path : m_pPaths) {
        const float half = path.m_fWidth * .5f;
        // A path 2.5 wide is fully bare up to .55 from its middle line and fades out at 2.55, a
        // little beyond its border.
        bare = std::max(bare, .95f * glm::smoothstep(half + 1.3f, std::max(0.0f, half - .7f),
                                                     DistanceToLine({x, z}, path.m_vPoints)));
    }
    for (const LandLevel& level : m_pLevels) {
        if (!level.m_bBare) continue;
        const float away = glm::length(Vec2(x - level.m_vAt.x, z - level.m_vAt.z));
        bare = std::max(bare, .9f * glm::smoothstep(level.m_fRadius * 1.1f, level.m_fRadius * .8f, away));
    }
    // The default of -1000 stands for no water. Otherwise all that lies lower than .2 above the
    // water is bare, fading out at .9 above it.
    if (m_fWater > -999)
        bare = std::max(bare, .9f * glm::smoothstep(m_fWater + .9f, m_fWater + .2f,
                                                    IsInside(x, z) ? m_pHeights->Height(x, z) : HeightRule(x, z)));
    return bare;
}

// 1 on flat ground and less the steeper it is; Paint turns this into cliff.
float Landscape::UpwardNormal(float x, float z) const {
    if (IsInside(x, z)) return m_pHeights->Normal(x, z).y;
    constexpr float kStep = 2;  // far away nobody sees small slopes
    // The normal from height differences on both sides. Land that rises 1 a metre along x gives
    // (-4, 4, 0), whose y is about .71 once normalized.
    const Vec3 slope(HeightRule(x - kStep, z) - HeightRule(x + kStep, z), 2 * kStep,
                     HeightRule(x, z - kStep) - HeightRule(x, z + kStep));
    return glm::normalize(slope).y;
}

// The edge itself counts as outside, where callers fall back on HeightRule.
bool Landscape::IsInside(float x, float z) const {
    const Vec2 at = Vec2(x, z) - m_pHeights->Corner();
    return std::min(at.x, at.y) > 0 && at.x < m_vSize.x && at.y < m_vSize.y;
}

Color Landscape::Paint(float x, float z) const {
    const ClimateRow& climate = kClimates[static_cast<size_t>(m_eClimate)];
    const float n = FractalNoise({x * .035f, static_cast<float>(m_iSeed), z * .035f}, 3);
    // Noise up to .3 gives the first grass and .5 the second; from .68 on it is the third.
    Color color = Lerp(climate.m_Grass[0], climate.m_Grass[1], glm::smoothstep(.3f, .5f, n));
    color = Lerp(color, climate.m_Grass[2], glm::smoothstep(.5f, .68f, n));
    // No cliff while the normal's y is .80 or more, a slope of up to about 37 degrees; all cliff
    // from .62 down, about 52 degrees.
    color = Lerp(color, climate.m_Cliff, glm::smoothstep(.80f, .62f, UpwardNormal(x, z)));
    color.a = Bareness(x, z);
    for (const LandField& field : m_pFields) {
        const Vec2 size = field.m_vTo - field.m_vFrom, at = Vec2(x, z) - field.m_vFrom;
        // To has to lie beyond From on both axes, or no point passes this test.
        if (std::min(at.x, at.y) < 0 || at.x > size.x || at.y > size.y) continue;
        constexpr float kStrip = 5;  // each a little lighter or darker than its neighbour
        // Strips run along the longer side and are counted across the shorter one. In a field of
        // 40 by 20 a point 12 up along y lies in strip 2, which is even and so darker.
        const int strip = static_cast<int>((size.x > size.y ? at.y : at.x) / kStrip);
        const Color crop = palette::Brighter(field.m_Color, strip % 2 ? 1.04f : .95f);
        // The field replaces the colour, cliff included, but never lowers the bareness. Ploughed
        // earth, with a crop of 0, gets at least .34. Where fields overlap the later one gives the
        // colour.
        color = {crop.r, crop.g, crop.b, std::max(color.a, field.m_fCrop > 0 ? 0 : .34f)};
    }
    return color;
}

// The grid comes first, as all the rest asks it. Trees and rocks are set down without a window
// too, since their trunks block the way; Show is for the picture alone.
void Landscape::OnCreate() {
    const Vec3& middle = GetTransform().Position();
    const Vec2 corner = Vec2(middle.x, middle.z) - m_vSize * .5f;
    m_pHeights = HeightGrid::Make(corner, m_vSize, m_fCell, [this](float x, float z) { return HeightRule(x, z); });
    Rendering::SetGround(m_pHeights, kClimates[static_cast<size_t>(m_eClimate)].m_Earth);
    Object& ground = *World::Create("Ground", &GetTransform());  // the heights know their place in the world
    ground.GetTransform().SetPose(Vec3(0), kNoRotation);
    // The collider sits on an object of its own, so it has to take over the land's layer to be
    // found under it.
    ground.SetLayer(GetObject().Layer());
    ground.AddComponent<GroundCollider>()->SetHeights(m_pHeights);
    CloseIn();
    if (m_fTrees > 0) PlantTrees();
    if (m_fRocks > 0) ScatterRocks();
    if (Window::IsOpen()) Show();
}

// Nobody walks off the ground. What blocks the edges is unseen and lies on no layer that rays or ways ask for. It
// begins where the ways end: who came there by his way has to be before it when his body takes over.
void Landscape::CloseIn() {
    constexpr float kHeight = 200, kThick = 4;
    Object& edges = *World::Create("Edges", &GetTransform());
    // Half the thickness moves each box outward, so that its inner face lies on the edge: for a
    // size of 160 the middle is at 82 and the box reaches from 80 to 84.
    const Vec2 half = m_vSize * .5f + kThick * .5f;
    for (const float side : {-1.0f, 1.0f}) {
        edges.AddComponent<BoxCollider>()->SetBox({side * half.x, 0, 0}, {kThick, kHeight, m_vSize.y});
        edges.AddComponent<BoxCollider>()->SetBox({0, 0, side * half.y}, {m_vSize.x, kHeight, kThick});
    }
}

void Landscape::OnDestroy() {
    // Another land may have set its ground by now; that one must stay.
    if (Rendering::Ground() == m_pHeights.get()) Rendering::SetGround(nullptr);
}

void Landscape::Show() {
    Transform& parent = World::Create("Look", &GetTransform())->GetTransform();
    parent.SetPose(Vec3(0), kNoRotation);  // all that follows knows its place in the world
    const GroundPaint paint = [this](float x, float z) { return Paint(x, z); };
    ShowLand(*m_pHeights, paint, parent);
    ShowSurroundings(
        *m_pHeights, [this](float x, float z) { return HeightRule(x, z); }, paint, 350, parent);
    ShowMountains(620 + std::max(m_vSize.x, m_vSize.y) * .5f, parent);
    const ClimateRow& climate = kClimates[static_cast<size_t>(m_eClimate)];
    ShowClouds(climate.m_Cloud, parent);
    const Vec2 from = m_pHeights->Corner();
    // With the default of 3 a meadow gets 3 tufts a square metre, a desert .15 and winter none.
    const float grass = m_fGrass * climate.m_fGrass;
    if (grass > 0) GrowGrass(*m_pHeights, paint, from, from + m_vSize, grass, parent);
    constexpr float kCorn = 7;  // stalks a square metre
    for (const LandField& field : m_pFields) {
        // Corn is grass of another height, sown on top of whatever grass the land has there.
        if (field.m_fCrop > 0) GrowGrass(*m_pHeights, paint, field.m_vFrom, field.m_vTo, kCorn, parent, field.m_fCrop);
    }
    if (m_fWater > -999) ShowWater(m_fWater, from - 60.0f, from + m_vSize + 60.0f, parent);
    for (const LandPath& path : m_pPaths) {
        if (!path.m_bPaved) continue;
        std::vector<Vec3> line;
        for (const Vec2& point : path.m_vPoints) line.emplace_back(point.x, 0, point.y);
        PaveStreet(line, path.m_fWidth * .5f, parent);
    }
}

// Outside the grid a plant is mere picture, so without a window it isn't made at all. Inside, the
// object and its collider are made either way. A trunk of 0 means that one can walk through it.
void Landscape::PutUp(const std::string& plant, float x, float z, float yaw, float size, float trunk) {
    const bool isReachable = IsInside(x, z);
    if (!isReachable && !Window::IsOpen()) return;
    Object& object = *World::Create(plant, &GetTransform());
    // Sunk by a tenth of its size, so that on a slope no gap shows under the foot.
    object.GetTransform().SetPose({x, (isReachable ? m_pHeights->Height(x, z) : HeightRule(x, z)) - .1f * size, z},
                                  FromEuler({0, yaw, 0}));
    object.GetTransform().SetLocalScale(Vec3(size));
    if (isReachable && trunk > 0) {
        // A negative answer from FindLayer becomes layer 0.
        object.SetLayer(std::max(0, FindLayer("Obstacle")));
        object.AddComponent<CapsuleCollider>()->SetCapsule({0, 1.5f, 0}, trunk, 3.2f);
    }
    if (!Window::IsOpen()) return;
    MeshRenderer& renderer = *object.AddComponent<MeshRenderer>();
    renderer.m_pMesh = Meshes::Find("Plant/" + plant);
    renderer.m_fDiscRadius = trunk > 0 ? 2.4f : .9f;
    renderer.m_bGivesWay = true;
}

// Throws candidates over the land and a belt around it, and keeps those that noise, bareness,
// water, levels and earlier trees allow.
void Landscape::PlantTrees() {
    const ClimateRow& climate = kClimates[static_cast<size_t>(m_eClimate)];
    const Vec3 middle = GetTransform().Position();
    Dice dice(static_cast<uint32_t>(m_iSeed) * 31 + 7);
    constexpr float kAround = 70;  // beyond the edge
    const Vec2 reach = m_vSize * .5f + kAround;
    // For a size of 160 the reach is 150, which makes about 540 candidates. Values of m_fTrees
    // between 0 and 1 count as 1, here and in what is wanted below.
    const auto count = static_cast<int>(reach.x * reach.y * 4 * .006f * std::max(1.0f, m_fTrees));
    std::vector<Vec2> taken;  // no tree grows through another
    for (int i = 0; i < count; ++i) {
        // All dice are thrown before any candidate is turned down, so a refusal doesn't shift the
        // numbers of those that follow.
        const float x = middle.x + dice.Range(-reach.x, reach.x), z = middle.z + dice.Range(-reach.y, reach.y);
        const float yaw = dice.Range(0, 360), size = dice.Range(.9f, 1.35f);
        const int pick = dice.Below(4), kind = dice.Below(8);
        const float out = std::max(std::fabs(x - middle.x) / m_vSize.x, std::fabs(z - middle.z) / m_vSize.y) * 2;
        const float grove = FractalNoise({x * .05f, static_cast<float>(m_iSeed) + 7, z * .05f}, 2);
        // The lower this is, the more trees pass. Up to 1 it falls from .80 in the middle to .46
        // near the edge; a forest of 3 has .38 everywhere.
        const float wanted =
            m_fTrees > 1 ? .62f - .08f * m_fTrees : glm::mix(.80f, .46f, glm::smoothstep(.45f, .95f, out));
        if (grove < wanted || Bareness(x, z) > .05f || HeightRule(x, z) < m_fWater + .4f) continue;
        const bool isOnLevel = std::ranges::any_of(m_pLevels, [&](const LandLevel& level) {
            return glm::length(Vec2(x - level.m_vAt.x, z - level.m_vAt.z)) < level.m_fRadius + level.m_fFade * .3f;
        });
        constexpr float kRoom = 2.8f;
        const auto isNear = [&](const Vec2& other) { return glm::distance(other, {x, z}) < kRoom; };
        if (isOnLevel || std::ranges::any_of(taken, isNear)) continue;
        taken.emplace_back(x, z);
        const std::string name = climate.m_sTrees[pick];
        // The remainder keeps the number within the kinds there are: with five oaks a 7 becomes
        // Oak2. PlantKinds must not be 0 for a name in the table.
        PutUp(name + std::to_string(kind % PlantKinds(name)), x, z, yaw, size, name == "Bush" ? 0 : .28f);
    }
}

void Landscape::ScatterRocks() {
    const Vec3 middle = GetTransform().Position();
    Dice dice(static_cast<uint32_t>(m_iSeed) * 17 + 3);
    // A size of 160 by 160 gives 30 tries at the default; rocks on bare ground are dropped, not
    // thrown again.
    const auto count = static_cast<int>(m_vSize.x * m_vSize.y * .0012f * m_fRocks);
    for (int i = 0; i < count; ++i) {
        const float x = middle.x + dice.Range(-.5f, .5f) * m_vSize.x, z = middle.z + dice.Range(-.5f, .5f) * m_vSize.y;
        const float yaw = dice.Range(0, 360), size = dice.Range(.5f, 1.7f);
        const int kind = dice.Below(4);
        if (Bareness(x, z) > .1f) continue;
        // The number goes into the name as it is, so each rock of the table needs the kinds 0 to
        // 3.
        PutUp(kClimates[static_cast<size_t>(m_eClimate)].m_sRock + std::to_string(kind), x, z, yaw, size, .8f);
    }
}

void Grounded::Describe(Fields& f) {
    f("Sink", &Grounded::m_fSink);
    f("Length", &Grounded::m_fLength);
}

// Without a ground the object stays where its scene put it.
void Grounded::OnCreate() {
    const HeightGrid* ground = Rendering::Ground();
    if (!ground) return;
    Vec3 place = GetTransform().Position();
    place.y = ground->Height(place.x, place.z) - m_fSink;
    GetTransform().SetPosition(place);
    if (m_fLength == 0) return;
    const Quat& turn = GetTransform().Rotation();
    const Vec3 end = place + turn * Vec3(m_fLength, 0, 0);
    // The sink is in both heights and cancels out, which leaves the difference of the land at the
    // two ends.
    const float rise = ground->Height(end.x, end.z) - m_fSink - place.y;
    // Turned about the object's own z, after its heading: a length of 4 and a rise of 1 lean it by
    // about 14 degrees.
    GetTransform().SetRotation(turn * glm::angleAxis(std::atan(rise / m_fLength), Vec3(0, 0, 1)));
}

void RegisterLandComponents() {
    // The land is there before anything is set down on it, and everything stands before others ask for its place.
    RegisterComponent<Landscape>("Landscape", -60);
    RegisterComponent<Grounded>("Grounded", -50);
}

}  // namespace brakken
