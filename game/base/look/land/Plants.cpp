/*
 * Makes the meshes of plants and rocks from dice. RegisterPlants hands Meshes a maker, which looks
 * up a name such as Plant/Oak3 in the table and calls the function it finds there twice, for a
 * near mesh and a far one. The seeds go by the kind and not by the distance, so both start from
 * the same throws. FindPlant builds such names and brings the kind into the range that the table
 * gives.
 */
#include "game/base/look/land/Plants.h"

#include "engine/render/Speck.h"
#include "game/base/look/places/Builder.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
using MeshMaker = std::shared_ptr<Mesh> (*)(int kind, bool isFar);

// Replaces the sketch that the builder began with, so this has to happen before anything is drawn.
// The dice stay those of the seed.
Builder Gardener(uint32_t seed, bool isFar) {
    Builder builder(seed);
    builder.m_Sketch = Sketch(isFar);
    return builder;
}

// Points and radii go in pairs, from the foot upward or from the fork outward.
void Trunk(Builder& b, const std::vector<Vec3>& points, const std::vector<float>& radii, int sides) {
    b.Paint(palette::kBark);
    b.m_Sketch.Tube(points, radii, sides);
}

// The order of the throws is the shape of the tree: one more throw shifts all that follow, and one
// that hung on isFar would set the far tree apart from the near one.
std::shared_ptr<Mesh> LeafTree(int kind, bool isFar, const Color& leaf) {
    Builder b = Gardener(100 + static_cast<uint32_t>(kind) * 7, isFar);
    const float height = b.Range(2.1f, 2.9f), leanX = b.Range(-.4f, .4f), leanZ = b.Range(-.4f, .4f);
    const Vec3 top(leanX, height, leanZ);
    // The trunk begins .3 below the foot, so that no gap opens on a slope, and ends just under the
    // middle of the crown, among the leaves.
    Trunk(b, {{0, -.3, 0}, {.05, .35, .02}, {top.x * .4f, height * .55f, top.z * .4f}, top + Vec3(0, .9f, 0)},
          {.42, .26, .21, .10}, 7);
    for (int i = 0; i < 3; ++i) {
        // Steps of 2.1 are about a third of a circle; chance adds up to 1 radian.
        const float angle = static_cast<float>(i) * 2.1f + b.Range(0, 1);
        const Vec3 fork(top.x * .5f, height * .62f, top.z * .5f), out(std::cos(angle), 1, std::sin(angle));
        Trunk(b, {fork, fork + out * .6f, fork + out * 1.3f}, {.13, .10, .05}, 5);
    }
    b.m_Sketch.Shade([](const Vec3& p) { return std::clamp(.7f + .12f * p.y, .6f, .9f); });

    const Builder::Crown crown{top + Vec3(0, 1, 0), 2.2f};
    for (int i = 0; i < 10; ++i) {  // five balls in a ring, four in one above, one on top
        const int ring = i < 5 ? 0 : i < 9 ? 1 : 2;
        // 1.2566 is a fifth of a circle for the five balls of the ring, 1.5708 a quarter for the
        // four above.
        const float angle = static_cast<float>(i) * (ring == 0 ? 1.2566f : 1.5708f) + b.Range(-.28f, .28f);
        const float out[] = {1.55f, .85f, .1f};
        const float up = ring == 0 ? b.Range(-.55f, .05f) : ring == 1 ? b.Range(.55f, 1.05f) : 1.6f;
        const float radius = ring == 0 ? b.Range(.82f, 1.08f) : ring == 1 ? b.Range(.80f, 1.02f) : .85f;
        const Vec3 place = crown.m_vMiddle + Vec3(std::cos(angle) * out[ring], up, std::sin(angle) * out[ring]);
        b.Leaves(place, Vec3(1, .82f, 1) * radius, b.Jitter(leaf, .06f), crown);
    }
    return b.m_Sketch.Build(.45f, crown.m_vMiddle - Vec3(0, .6f, 0));
}

std::shared_ptr<Mesh> Oak(int kind, bool isFar) {
    // Kinds 0 to 3 take the colours 0, 1, 2 and 0 again, kind 4 takes 3. So 0 and 3 share a
    // colour, but not a seed.
    return LeafTree(kind, isFar, palette::kLeaves[kind == 4 ? 3 : kind % 3]);
}

std::shared_ptr<Mesh> AutumnOak(int kind, bool isFar) {
    constexpr Color kTurned[] = {Hex(0xB9702E), Hex(0xC79A3E), Hex(0x9C4A30), Hex(0x9A8A44)};
    // Indexed without a check: the table may not give AutumnOak more kinds than there are colours
    // here.
    return LeafTree(kind, isFar, kTurned[kind]);
}

std::shared_ptr<Mesh> Pine(int kind, bool isFar) {
    Builder b = Gardener(200 + static_cast<uint32_t>(kind) * 7, isFar);
    const float height = b.Range(6.5f, 8.5f);
    Trunk(b, {{0, -.3, 0}, {0, 1, 0}, {0, height * .8f, 0}}, {.26, .17, .05}, 6);
    constexpr int kCones = 6;
    for (int i = 0; i < kCones; ++i) {
        // t runs from 0 at the lowest cone to 1 at the highest. A tree with a height of 8 has them
        // from 1 up to 1 + 5.8 = 6.8, past the end of its trunk at 6.4, and they shrink on the
        // way.
        const float t = static_cast<float>(i) / (kCones - 1), y = 1 + t * (height - 2.2f);
        const float radius = glm::mix(1.75f, .50f, t) * b.Range(.92f, 1.08f), tall = glm::mix(2.0f, 1.5f, t),
                    turn = b.Range(0, 6);
        b.Paint(palette::kPine, .07f);
        b.Needles(y, radius, tall, turn);
    }
    b.m_Sketch.Crease(30);
    return b.m_Sketch.Build(.15f, {0, height * .4f, 0});
}

// Snow lies on what looks up.
std::shared_ptr<Mesh> Snowed(std::shared_ptr<Mesh> mesh, float from) {
    Vertex snow;
    snow.SetColor(Hex(0xE6EAEC));
    for (Vertex& vertex : mesh->m_pVertices) {
        // Needs the normals of a finished mesh and changes that mesh itself. With the .30 of
        // SnowPine, whatever is tilted less than about 72 degrees from level turns white.
        if (vertex.Normal().y > from) std::copy_n(snow.m_iColor, 4, vertex.m_iColor);
    }
    return mesh;
}

std::shared_ptr<Mesh> SnowPine(int kind, bool isFar) {
    return Snowed(Pine(kind, isFar), .30f);
}

std::shared_ptr<Mesh> BareTree(int kind, bool isFar) {
    Builder b = Gardener(500 + static_cast<uint32_t>(kind) * 7, isFar);
    const float height = b.Range(2.2f, 2.8f);
    Trunk(b, {{0, -.3, 0}, {.05, .4, .02}, {.1, height, 0}}, {.34, .22, .13}, 7);
    for (int i = 0; i < 7; ++i) {
        // Steps of 2.4 spread the seven branches around the trunk, while their forks climb from
        // .62 to .98 of the height.
        const float angle = static_cast<float>(i) * 2.4f + b.Range(0, .5f),
                    low = height * (.62f + .06f * static_cast<float>(i));
        const Vec3 fork(.08f, low, 0), out(std::cos(angle), b.Range(.8f, 1.3f), std::sin(angle));
        Trunk(b, {fork, fork + out * .8f, fork + out * 1.5f + Vec3(0, .3f, 0)}, {.10, .06, .015}, 5);
        // The twig leaves its branch shortly after the bend at .8 and, seen from above, at a right
        // angle to it.
        const Vec3 twig = fork + out * .9f, aside(std::sin(angle), .9f, -std::cos(angle));
        Trunk(b, {twig, twig + aside * .6f}, {.045, .01}, 4);
    }
    return b.m_Sketch.Build();
}

std::shared_ptr<Mesh> Palm(int kind, bool isFar) {
    Builder b = Gardener(600 + static_cast<uint32_t>(kind) * 7, isFar);
    const float height = b.Range(4.2f, 5.8f), lean = b.Range(.3f, 1.0f);
    const Vec3 top(lean, height, 0);
    Trunk(b, {{0, -.3, 0}, {lean * .1f, height * .3f, 0}, {lean * .45f, height * .68f, 0}, top}, {.26, .17, .14, .12},
          6);
    for (int i = 0; i < 9; ++i) {
        // Degrees, as TurnY takes them, while the branches of other trees are reckoned in radians:
        // nine times 40 is the full circle.
        const float angle = static_cast<float>(i) * 40 + b.Range(-9, 9), droop = b.Range(.9f, 1.25f),
                    length = b.Range(1.5f, 1.9f);
        b.m_Sketch.In(At(top) * TurnY(angle), [&] {
            b.Paint(Hex(0x6F8A40), .08f);
            const Vec3 ridge[] = {
                {0, 0, 0}, {0, .34, length * .45f}, {0, .12, length * .85f}, {0, -.5f * droop, length * 1.2f}};
            const float half[] = {.06, .30, .24, .02};
            for (int k = 0; k < 3; ++k) {
                for (const float side : {-1.0f, 1.0f}) {
                    const Vec3 a(side * half[k], -.13f, 0), c(side * half[k + 1], -.13f, 0);
                    std::vector<Vec3> leaf = {ridge[k], ridge[k + 1], ridge[k + 1] + c, ridge[k] + a};
                    // Mirroring a half turns the order of its corners round. Reversed once more,
                    // both halves face upward.
                    if (side < 0) std::ranges::reverse(leaf);
                    b.m_Sketch.Patch(leaf, side > 0 ? 1.0f : .84f);
                }
            }
        });
    }
    return b.m_Sketch.Build();
}

std::shared_ptr<Mesh> Cactus(int kind, bool isFar) {
    Builder b = Gardener(700 + static_cast<uint32_t>(kind) * 7, isFar);
    const float height = b.Range(1.5f, 2.3f);
    b.Paint(Hex(0x6E8A55), .05f);
    b.m_Sketch.Tube({{0, -.2, 0}, {0, height * .6f, 0}, {0, height, 0}}, {.20, .23, .12}, 8);
    for (const float side : {-1.0f, 1.0f}) {
        const float low = height * b.Range(.35f, .6f);
        // The arm begins .12 from the middle, inside the body with its radius of .20 or more, so
        // no gap shows.
        b.m_Sketch.Tube({{side * .12f, low, 0},
                         {side * .45f, low + .03f, 0},
                         {side * .52f, low + .25f, 0},
                         {side * .52f, low + .65f, 0}},
                        {.10, .12, .12, .07}, 7);
    }
    return b.m_Sketch.Build();
}

std::shared_ptr<Mesh> Poplar(int kind, bool isFar) {
    Builder b = Gardener(300 + static_cast<uint32_t>(kind) * 7, isFar);
    Trunk(b, {{0, -.3, 0}, {0, 1.6, 0}}, {.2, .13}, 6);
    const Builder::Crown crown{{0, 3.8, 0}, 3.2f};
    constexpr float kRadii[] = {.62, .85, .85, .85, .65, .42};
    for (int i = 0; i < 6; ++i) {
        const float x = b.Range(-.12f, .12f), z = b.Range(-.12f, .12f);
        // The balls stand .95 apart and reach .95 up and down, so each ends at the middle of the
        // next. The lowest hides the end of the trunk at 1.6.
        b.Leaves({x, 1.5f + static_cast<float>(i) * .95f, z}, {kRadii[i], .95f, kRadii[i]}, palette::kLeaves[2], crown);
    }
    return b.m_Sketch.Build(.4f, crown.m_vMiddle);
}

std::shared_ptr<Mesh> Bush(int kind, bool isFar) {
    Builder b = Gardener(400 + static_cast<uint32_t>(kind) * 7, isFar);
    const Builder::Crown crown{{0, .3, 0}, .7f};
    for (int i = 0; i < 4; ++i) {
        // Four steps of 1.7 go once around, with the last gap a little narrower than the others.
        const float angle = static_cast<float>(i) * 1.7f, up = b.Range(-.05f, .2f), size = b.Range(.8f, 1.15f);
        // The comparison serves as an index: 0 for the first two kinds, 1 for the third.
        b.Leaves({std::cos(angle) * .42f, .32f + up, std::sin(angle) * .42f}, Vec3(.48f, .42f, .48f) * size,
                 palette::kLeaves[kind == 2], crown);
    }
    return b.m_Sketch.Build(.45f, {0, 0, 0});
}

// Overwrites what Build has given, so it comes after it. Thin blades are then lit like level
// ground, whichever way they face.
void LightFromAbove(Mesh& mesh) {
    for (Vertex& vertex : mesh.m_pVertices) vertex.SetNormal({0, 1, 0});
}

// Nine blades in the colour of the ground below.
std::shared_ptr<Mesh> Grass(int kind, bool isFar) {
    Dice dice(9 + static_cast<uint32_t>(kind));
    Sketch s;
    // The throws are the same near and far, so the far tuft is the first four of the nine blades.
    for (int i = 0; i < (isFar ? 4 : 9); ++i) {
        const float angle = dice.Range(0, 2 * kPi), away = dice.Range(0, .16f), height = dice.Range(.13f, .34f),
                    half = .018f + .012f * dice.Unit();
        const Vec3 foot(std::cos(angle) * away, 0, std::sin(angle) * away),
            side(-std::sin(angle + .8f) * half, 0, std::cos(angle + .8f) * half);
        const int first = s.Add(foot - side, .80f);
        s.Add(foot + side, .80f);
        // The tip leans outward by .45 of the blade's height and is brighter than the foot.
        s.Add(foot + Vec3(std::cos(angle) * .45f, 1, std::sin(angle) * .45f) * height, 1.22f);
        s.Triangle(first, first + 1, first + 2);
    }
    auto mesh = s.Build();
    LightFromAbove(*mesh);
    return mesh;
}

// The distance is ignored, so both calls give the same mesh and RegisterPlants sets no far one.
std::shared_ptr<Mesh> Flower(int kind, bool) {  // petals, stalk
    Dice dice(19 + static_cast<uint32_t>(kind));
    Sketch s;
    for (int i = 0; i < 4; ++i) {
        const float angle = static_cast<float>(i) * 1.7f, away = dice.Range(.05f, .2f), height = dice.Range(.16f, .28f);
        const Vec3 top(std::cos(angle) * away, height, std::sin(angle) * away);
        // The stalk goes into slot 1, and the sketch has to be set back to slot 0 before the
        // petals. Each round does both anew.
        s.Slot(1).Patch({{top.x - .006f, 0, top.z}, {top.x + .006f, 0, top.z}, top});
        s.Slot(0);
        for (int k = 0; k < 4; ++k) {
            const float turn = static_cast<float>(k) * kPi / 2;
            const auto edge = [&](float a) { return top + Vec3(std::cos(a) * .04f, .012f, std::sin(a) * .04f); };
            s.Patch({top, edge(turn + .5f), edge(turn - .5f)});
        }
    }
    auto mesh = s.Build();
    LightFromAbove(*mesh);
    return mesh;
}

// What lies on its upper faces tells of the climate.
std::shared_ptr<Mesh> CoveredRock(int kind, bool isFar, const Color& stone, float covered, const Color& cover) {
    // Seed and measures are the same for the rocks of all climates; stone and cover make the
    // difference.
    Builder b(31 + static_cast<uint32_t>(kind) * 3);
    b.Rock({0, .22, 0}, {1.1, .8, .9}, stone, covered, isFar ? 0 : 1, cover);
    return b.m_Sketch.Build();
}

std::shared_ptr<Mesh> Boulder(int kind, bool isFar) {
    // Kind 3 is the dark one and passes 0 for its cover, the others .7.
    return CoveredRock(kind, isFar, kind == 3 ? palette::kDarkRock : palette::kRock, kind == 3 ? 0 : .7f,
                       palette::kMoss);
}
std::shared_ptr<Mesh> SnowRock(int kind, bool isFar) {
    return CoveredRock(kind, isFar, Hex(0x82858C), .95f, Hex(0xE6EBEE));
}
std::shared_ptr<Mesh> SandRock(int kind, bool isFar) {
    return CoveredRock(kind, isFar, kind % 2 ? Hex(0xB88E64) : Hex(0xA97C58), .5f, Hex(0xD3AF7E));
}

// Kinds run from 0 to one below m_iKinds. No more than ten can be reached, since the maker reads a
// single digit.
struct PlantRow {
    std::string_view m_sName;
    int m_iKinds;
    MeshMaker m_pMake;
};
constexpr PlantRow kPlants[] = {{"Oak", 5, Oak},           {"Pine", 3, Pine},          {"Poplar", 2, Poplar},
                                {"Bush", 3, Bush},         {"SnowPine", 3, SnowPine},  {"BareTree", 3, BareTree},
                                {"Palm", 3, Palm},         {"Cactus", 2, Cactus},      {"Grass", 3, Grass},
                                {"Flower", 2, Flower},     {"Rock", 4, Boulder},       {"SnowRock", 4, SnowRock},
                                {"SandRock", 4, SandRock}, {"AutumnOak", 4, AutumnOak}};
}  // namespace

// An unknown name has 0 kinds, which callers must not divide by.
int PlantKinds(std::string_view name) {
    const auto row = std::ranges::find(kPlants, name, &PlantRow::m_sName);
    return row == std::end(kPlants) ? 0 : row->m_iKinds;
}

// The views point to the literals of the table, so they outlast the list.
std::vector<std::string_view> PlantNames() {
    std::vector<std::string_view> names;
    for (const PlantRow& row : kPlants) names.push_back(row.m_sName);
    return names;
}

void RegisterPlants() {
    Meshes::AddMaker("Plant/", [](std::string_view path) -> MeshPtr {
        // Plant/Oak3 becomes Oak3, with its first digit at 3: the row is Oak and the kind 3. Names
        // in the table can therefore hold no digits.
        const std::string_view name = path.substr(path.find('/') + 1);
        const size_t digits = name.find_first_of("0123456789");
        const auto row = std::ranges::find(kPlants, name.substr(0, digits), &PlantRow::m_sName);
        // Has to stand before name[digits], which needs a digit to be there.
        if (row == std::end(kPlants) || digits == std::string_view::npos) return nullptr;
        const int kind = name[digits] - '0';
        // Refuses kinds that the row doesn't have and anything after the one digit: Oak7 and Oak12
        // both give null.
        if (kind >= row->m_iKinds || name.size() != digits + 1) return nullptr;
        const auto mesh = row->m_pMake(kind, false);
        const auto far = row->m_pMake(kind, true);
        // The speck is made from the far mesh and hangs on it as the third and last step.
        far->m_pFar = Speck(*far, true).Bake();
        // Where the far mesh has no fewer triangles, as with flowers, it is dropped, and its speck
        // with it.
        if (far->Triangles() < mesh->Triangles()) mesh->m_pFar = far;
        return mesh;
    });
}

MeshPtr FindPlant(std::string_view name, int kind) {
    // Kinds wrap around: Oak with 7 becomes 7 % 5 = 2. For an unknown name the max keeps the
    // remainder from a division by zero, and the maker then gives null. A negative kind can stay
    // negative, and its minus sign spoils the name.
    return Meshes::Find("Plant/" + std::string(name) + std::to_string(kind % std::max(1, PlantKinds(name))));
}

}  // namespace brakken
