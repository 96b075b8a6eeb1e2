/*
 * Expands the short notation of scenes into the full objects that it stands for. Each maker reads
 * its arguments, works out places and angles on the x-z plane and returns a list of written
 * objects. Walls, borders, houses and things all pass through Building, which derives colliders,
 * obstacles and further components from the mesh name; people and beasts pass through Figure, and
 * Washing writes its posts itself. Heights stay at zero, and the component Grounded relates the
 * objects to the land. RegisterSceneMakers ties each maker to the key that calls it.
 */
#include "engine/navigation/NavTile.h"
#include "engine/render/Noise.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Templates.h"
#include "engine/text/Written.h"
#include "game/base/look/Look.h"
#include "game/base/look/ThingPlace.h"
#include "game/base/look/figures/Figures.h"
#include "game/base/look/places/Buildings.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace brakken {

namespace {
// Where and how Building puts one mesh. The second number of m_vAt is z, not height.
struct Site {
    Vec2 m_vAt{0};
    float m_fYaw = 0;
    float m_fStretch = 1;  // along x
    // Depth below the land; a negative one lifts the thing, which is how Things hangs something
    // up.
    float m_fSink = 0.4f;
    // Signed along the object's x: Border gives a negative one, because its pieces reach from
    // their place towards minus x.
    float m_fLength = 0;  // of what leans with the land
};

// What people use brings the component that lets them.
constexpr std::pair<std::string_view, const char*> kUses[] = {{"Town/Table", "Benches"},
                                                              {"Town/Bed", "Bedstead"},
                                                              {"Town/Cottage", "Threshold"},
                                                              {"Town/Stall", "Counter"},
                                                              {"Town/ArmsStall", "Counter"}};

// Compared as beginnings of mesh names, so "Town/Hedge" also covers "Town/Hedge0".
constexpr std::string_view kLowBorders[] = {"Town/Hedge", "Town/DryWall", "Town/Fence"};

// Before a battle it is taken away.
void InPeaceOnly(Written& object) {
    // Changes the object in place, so it has to be called before WrittenAt makes a value of it.
    object.Set("CombatPassiveGo", {});
    object.Set("MatchConditionFinishPassiveGo", {{"Mode", "KillAll"}});
}

// A building with the collider that goes with it, set down on the land.
Value Building(const std::string& mesh, const Site& site, const Value& place, bool isSolid = true) {
    // "Town/ArmsStall" doesn't begin with "Town/Stall": an arms stall counts as a tent, but only
    // the plain stall is taken away for battle below.
    const bool isStall = mesh.starts_with("Town/Stall"),
               isTent = isStall || mesh.starts_with("Town/ArmsStall") || mesh.starts_with("Town/Awning");
    // "Town/Wall0" is named "Wall0". Without a slash find gives npos, and npos + 1 wraps to 0, so
    // the whole name stays.
    Written object{{"name", mesh.substr(mesh.find('/') + 1)},
                   {"layer", isTent ? "Obstacle" : "Build"},  // a tent is no wall to the camera
                   {"position", {site.m_vAt.x, 0, site.m_vAt.y}},
                   {"rotation", {0, site.m_fYaw, 0}},
                   {"scale", {site.m_fStretch, 1, 1}}};
    Written look{{"Mesh", mesh}};
    if (!isSolid || isTent) look.Set("GivesWay", true);
    object.Set("MeshRenderer", look);
    if (isSolid) object.Set("MeshCollider", {{"Mesh", mesh}});
    object.Set("Grounded", {{"Sink", site.m_fSink}, {"Length", site.m_fLength}});
    if (isStall) InPeaceOnly(object);
    // The component comes with empty fields. A mesh that begins with none of these names gets
    // nothing.
    for (const auto& [use, component] : kUses) {
        if (mesh.starts_with(use)) object.Set(component, {});
    }
    if (mesh.starts_with("Town/Table")) {  // on a slope its bench is a step, and the table the next
        // Reaches from 0.4 to 1.1 above the table's origin, a block at the height of its top
        // rather than at its foot.
        object.Set("NavObstacle", {{"Center", {0, 0.75f, 0}}, {"Size", {2, 0.7f, 0.8f}}});
    } else if (mesh.starts_with("Town/Sack") || mesh.starts_with("Town/Crate")) {  // low as steps, but one stumbles
        object.Set("NavObstacle", {{"Center", {0, 0.4f, 0}}, {"Size", {0.75f, 0.8f, 0.75f}}});
    }
    const auto isLow = [&mesh](std::string_view kind) { return mesh.starts_with(kind); };
    if (std::ranges::any_of(kLowBorders, isLow)) {  // people jump over it
        // The link crosses the middle of the piece, which lies half a piece towards minus x, and
        // lands 1.1 to either side of it. BothWays lets one link serve both directions.
        constexpr float kAcross = 1.1f;
        object.Set("NavLink", {{"Start", {-kBorderPiece / 2, 0, -kAcross}},
                               {"End", {-kBorderPiece / 2, 0, kAcross}},
                               {"Area", kNavJump},
                               {"BothWays", true}});
    }
    if (mesh.starts_with("Town/Campfire")) {
        object.Set("Ambience", {{"Clip", "Sound/Crackle"}, {"Every", Written::List({0.7f, 1.3f})}});
    }
    return WrittenAt(place, object);
}

// Keeps the order of the list, which decides where the sides of a wall face. An entry that isn't a
// pair fails in ReadPlace.
std::vector<Vec2> ReadPoints(const Value& list) {
    std::vector<Vec2> points;
    for (const Value& item : list.Items()) points.push_back(ReadPlace(item));
    return points;
}

// Angle of a direction counted from z towards x: (0, 1) gives 0 and (1, 0) gives 90. The arguments
// of atan2 are therefore the other way round than usual.
float Yaw(const Vec2& along) {
    return std::atan2(along.x, along.y) * kRadToDeg;
}

// A piece of wall runs from its end back to its beginning, so that its face looks out.
float Facing(const Vec2& along) {
    // Turns the local x axis along the way: for (1, 0) the yaw is 0, for (0, 1) it is -90. A piece
    // that reaches towards minus x then covers the stretch behind its place.
    return std::atan2(-along.y, along.x) * kRadToDeg;
}

// `Border: {Kind: Hedge, Points: [[4, 2], [16, 5]]}`: a hedge, fence or low wall along a line.
Value Border(const Value& arguments) {
    const std::string kind = arguments["Kind"].Text();
    // No kinds means no such mesh; failing on the value itself stops the scene here instead of
    // leaving an unknown mesh name in it.
    if (BuildingKinds(kind) == 0) arguments["Kind"].Fail("there are no borders '" + kind + "'");
    const std::vector<Vec2> points = ReadPoints(arguments["Points"]);
    Value objects = Value::MakeList(arguments);
    // Written as i + 1 < size because size() - 1 would wrap round for an empty list. Fewer than
    // two points give an empty border.
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const Vec2 way = points[i + 1] - points[i];
        // Whole pieces only, stretched to fit: a way of 2.4 pieces gets two, each 1.2 times as
        // long. A very short way still gets one, pressed together.
        const int pieces = std::max(1, RoundToInt(glm::length(way) / kBorderPiece));
        const Vec2 step = way / static_cast<float>(pieces);
        const float length = glm::length(step);
        // Counts from 1, since a piece stands at its end and reaches back: the first covers the
        // way from the point itself, and the last ends on the next point.
        for (int piece = 1; piece <= pieces; ++piece) {
            objects.Add(Building(
                "Town/" + kind + "0",
                {points[i] + step * static_cast<float>(piece), Facing(step), length / kBorderPiece, .05f, -length},
                arguments));
        }
    }
    return objects;
}

// Wall, towers at the corners, and a gate in the middle of one side, open or closed. The points run so that outside
// lies to the left. In battle the sides that `Breaches` counts are broken down in the middle.
Value TownWall(const Value& arguments) {
    const std::vector<Vec2> points = ReadPoints(arguments["Points"]);
    if (points.size() < 2) arguments.Fail("a wall needs two points");
    // Number of the side with the gate, counted from 0. Without one, -1 matches no side and the
    // wall is closed all round.
    const int gate = arguments.Find("Gate") ? arguments["Gate"].ToInt() : -1;
    const std::string nation = arguments.Find("Nation") ? arguments["Nation"].Text() : "0";
    const bool isOpen = arguments.Find("Open") && arguments["Open"].ToBool();
    // The gap left in the wall has to suit the gate mesh put into it, and the open gate takes more
    // room.
    const float gateWidth = isOpen ? 13.5f : 11;
    // Nation 2 has its own pair of towers, 2 and 3; the others share 0 and 1.
    const size_t tower = nation == "2" ? 2 : 0;
    std::vector<int> breaches;
    if (const Value* list = arguments.Find("Breaches")) {
        for (const Value& side : list->Items()) breaches.push_back(side.ToInt());
    }
    Value objects = Value::MakeList(arguments);
    // Fills a stretch with whole pieces as Border does. It takes the list to add to, because a
    // breached side collects its pieces in lists of its own.
    const auto wall = [&](Value& list, const Vec2& from, const Vec2& to) {
        const float length = glm::length(to - from);
        const int pieces = std::max(1, RoundToInt(length / kWallPiece));
        const Vec2 step = (to - from) / static_cast<float>(pieces);
        for (int i = 0; i < pieces; ++i) {
            list.Add(Building("Town/Wall0",
                              {from + step * static_cast<float>(i + 1), Facing(step), glm::length(step) / kWallPiece},
                              arguments));
        }
    };
    // Writes a side twice: once whole, and once with a breach one piece wide in the middle and
    // shorter walls on both sides of it. Both end up in the scene, and their components decide by
    // the mode KillAll which of them is there.
    const auto breach = [&](const Vec2& from, const Vec2& to) {
        const Vec2 half = glm::normalize(to - from) * (kWallPiece / 2), middle = (from + to) * .5f;
        Value whole = Value::MakeList(arguments), broken = Value::MakeList(arguments);
        wall(whole, from, to);
        wall(broken, from, middle - half);
        // Set at the far edge of the gap, as it reaches back over its length like any other piece.
        // `half` only lends its direction to Facing.
        broken.Add(Building("Town/Breach0", {middle + half, Facing(half)}, arguments));
        wall(broken, middle + half, to);
        Written inPeace{{"name", "Whole"}, {"children", whole}};
        InPeaceOnly(inPeace);
        objects.Add(WrittenAt(arguments, inPeace));
        objects.Add(WrittenAt(
            arguments,
            {{"name", "Broken"}, {"SubConditionFinishActiveGo", {{"Mode", "KillAll"}}}, {"children", broken}}));
    };
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const Vec2 &from = points[i], &to = points[i + 1];
        // One tower at the beginning of each side, alternating between the two of the pair. It
        // comes before the branches below, so breached and gated sides have theirs too.
        objects.Add(Building("Town/Tower" + std::to_string(tower + i % 2), {from, 0, 1}, arguments));
        // Asked before the gate: a side that is named as both gets the breach and no gate.
        if (std::ranges::find(breaches, static_cast<int>(i)) != breaches.end()) {
            breach(from, to);
            continue;
        }
        if (static_cast<int>(i) != gate) {
            wall(objects, from, to);
            continue;
        }
        // Walls run up to the gap from both corners. A closed gate in a side 40 long leaves (40 -
        // 11) / 2 = 14.5 of wall on each side, an open one 13.25.
        const Vec2 along = glm::normalize(to - from), middle = (from + to) * .5f;
        wall(objects, from, middle - along * (gateWidth / 2));
        wall(objects, middle + along * (gateWidth / 2), to);
        objects.Add(Building((isOpen ? "Town/OpenGate" : "Town/Gate") + nation, {middle, Facing(along)}, arguments));
    }
    // In a ring the last point repeats the first, where a tower already stands. The comparison is
    // exact, so both have to be written with the same numbers.
    if (points.front() != points.back())
        objects.Add(Building("Town/Tower" + std::to_string(tower + 1), {points.back()}, arguments));
    return objects;
}

// A row of houses of the given kind on the right of a way, their gables towards it.
Value Houses(const Value& arguments) {
    const Vec2 from = ReadPlace(arguments["From"]), to = ReadPlace(arguments["To"]);
    const std::string kind = arguments.Find("Kind") ? arguments["Kind"].Text() : "House";
    const int kinds = BuildingKinds(kind);
    if (kinds == 0) arguments["Kind"].Fail("there are no buildings '" + kind + "'");
    // The seed makes the row the same at each load. Each draw moves the dice on, so another draw,
    // or another order of draws, changes the houses that follow.
    Dice dice(arguments.Find("Seed") ? static_cast<uint32_t>(arguments["Seed"].ToInt()) : 1);
    Value objects = Value::MakeList(arguments);
    const float length = glm::length(to - from);
    // The lower limit keeps a way without length from dividing by zero; the loop below then sets
    // no house. For a way along (0, 1) the right is (1, 0).
    const Vec2 along = (to - from) / std::max(length, 1e-3f), right(along.y, -along.x);
    int last = -1;
    // The first house stands 3.4 along the way and the next ones 7 to 7.8 further on: a way of 20
    // gets three.
    for (float at = 3.4f; at < length; at += 7 + dice.Range(0, .8f)) {
        int next = dice.Below(kinds);
        // Neighbours differ: of three kinds, a 2 after a 2 becomes 0. With a single kind the
        // remainder is 0 again and it repeats.
        if (next == last) next = (next + 1) % kinds;
        last = next;
        const Vec2 place = from + along * at + right * (4 + dice.Range(-.2f, .2f));
        // Looks back across the way, up to two degrees askew.
        objects.Add(Building("Town/" + kind + std::to_string(next), {place, Yaw(-right) + dice.Range(-2, 2), 1, .3f},
                             arguments));
    }
    return objects;
}

// `Things: {Barrel: [[3, 2], [4, 2.5, 30]], Banner2: [[0, 8, 180, 5]]}`: x, z, yaw, and for what hangs its height above
// the land. Without a number the kinds take turns. One bumps into what stands.
Value Things(const Value& arguments) {
    Value objects = Value::MakeList(arguments);
    for (const auto& [name, places] : arguments.Members()) {
        // Zero for a name that already ends in its number, such as "Banner2", which is then used
        // as it stands. "Barrel" has its kinds numbered in turn, beginning with 0 for each name.
        const int kinds = BuildingKinds(name);
        int next = 0;
        for (const Value& at : places.Items()) {
            const ThingPlace thing = ReadThingPlace(at);
            const bool hangs = thing.m_fHeight.has_value();
            const std::string mesh = "Town/" + name + (kinds > 0 ? std::to_string(next++ % kinds) : "");
            // What hangs 5 above the land gets a sink of -5. It also loses its collider, since the
            // last argument of Building is false for it.
            const Site site{thing.m_vPlace, thing.m_fYaw, 1, hangs ? -*thing.m_fHeight : .03f};
            objects.Add(Building(mesh, site, arguments, !hangs));
        }
    }
    return objects;
}

// `Washing: [[3, 2, 3, 8]]`: on a line between two posts. In a battle it is taken in.
Value Washing(const Value& arguments) {
    constexpr float kTop = 2.1f;
    Value objects = Value::MakeList(arguments);
    for (const Value& line : arguments.Items()) {
        // x and z of the first post, then x and z of the second; post picks its pair by `at`, 0 or
        // 2.
        std::array<float, 4> ends{};
        detail::ReadNumbers(line, ends.data(), 4);
        // The paths of the cable below begin with this name, so the lines of one list are numbered
        // to keep them apart: Washing0, Washing1.
        const std::string name = "Washing" + std::to_string(objects.Items().size());
        // Builds a post with an empty object at its top for the cable to hold on to. `top` comes
        // in with what else belongs there: the rope for the first post, nothing for the second.
        const auto post = [&](const char* end, size_t at, Written top) {
            top.Set("name", "Top");
            top.Set("position", {0, kTop, 0});
            return Written{{"name", end},
                           {"position", {ends[at], 0, ends[at + 1]}},
                           {"Grounded", {}},
                           {"MeshRenderer", {{"Mesh", "Town/Post0"}}},
                           {"children", Written::List({std::move(top)})}};
        };
        const Written rope{{"name", "Rope"}, {"MeshRenderer", {{"Mesh", "Town/Rope1"}, {"GivesWay", true}}}};
        // The paths spell out the names given to posts, tops and rope. Renaming one of them means
        // changing its path too.
        objects.Add(WrittenAt(line, {{"name", name},
                                     {"CombatPassiveGo", {}},
                                     {"MatchConditionFinishPassiveGo", {{"Mode", "KillAll"}}},
                                     {"CableSimple",
                                      {{"StartPointGo", name + "/From/Top"},
                                       {"EndPointGo", name + "/To/Top"},
                                       {"CableMeshGo1", name + "/From/Top/Rope"},
                                       {"TensionFactor", 0.3f},
                                       {"RandomTension", false}}},
                                     {"children", Written::List({post("From", 0, {{"children", Written::List({rope})}}),
                                                                 post("To", 2, {})})}}));
    }
    return objects;
}

// Somebody who is moved by his own clips.
Value Figure(const Value& name, const Vec2& place, float yaw) {
    const ModelPtr model = Models::Find(name.Text());
    if (!model) name.Fail("there is no model '" + name.Text() + "'");
    // Told by the skeleton: a first bone named "Body" marks a beast, so the model needs at least
    // one bone. This goes before the test for a golem, and whoever is neither moves as a human.
    const bool isBeast = model->m_pBones[0].m_sName == "Body";
    const bool isGolem = name.Text().starts_with("Golem");
    return WrittenAt(name, {{"name", name},
                            {"position", {place.x, 0, place.y}},
                            {"rotation", {0, yaw, 0}},
                            {"ModelRenderer", {{"Model", name}}},
                            {"Animator",
                             {{"Machine", "Character"},
                              {"Clips", isBeast   ? "Horse"
                                        : isGolem ? "Golem"
                                                  : "Human"},
                              {"Stride", model->m_fStride}}},
                            {"Grounded", {}}});
}

// Figures that stand in a row and look to the left of it.
Value LineUp(const Value& arguments) {
    const Vec2 from = ReadPlace(arguments["From"]), to = ReadPlace(arguments["To"]);
    const std::vector<Value>& models = arguments["Models"].Items();
    const Vec2 along = to - from;
    Value objects = Value::MakeList(arguments);
    for (size_t i = 0; i < models.size(); ++i) {
        // Three models stand at 0, 0.5 and 1 of the way. A single one stands in the middle, which
        // also avoids dividing by zero.
        const float share = models.size() > 1 ? static_cast<float>(i) / static_cast<float>(models.size() - 1) : .5f;
        // The left of (x, z) is (-z, x): along (0, 1) they look towards (-1, 0), a yaw of -90.
        objects.Add(Figure(models[i], from + along * share, Yaw({-along.y, along.x})));
    }
    return objects;
}

// Everybody there is, in rows to the right of a place and behind it.
Value Everybody(const Value& arguments) {
    const Vec2 at = ReadPlace(arguments["At"]);
    // At least one column, because the count is divided by it.
    const int columns = std::max(1, arguments["Columns"].ToInt());
    const float apart = arguments["Apart"].ToFloat();
    Value objects = Value::MakeList(arguments);
    int count = 0;
    for (const std::string_view name : FigureNames()) {
        // With 5 columns and 2 apart, the eighth figure (count 7) has the step (2, 1) and stands 4
        // to the right and 2 further along z. All look towards minus z, so later rows are behind.
        const Vec2 step(count % columns, count / columns);
        objects.Add(Figure(Value::MakeText(std::string(name), arguments), at + step * apart, 180));
        ++count;
    }
    return objects;
}
}  // namespace

// These keys are what scenes write, so renaming one breaks the scenes that use it.
void RegisterSceneMakers() {
    SceneFiles::AddExpander("TownWall", TownWall);
    SceneFiles::AddExpander("Border", Border);
    SceneFiles::AddExpander("Houses", Houses);
    SceneFiles::AddExpander("Things", Things);
    SceneFiles::AddExpander("Washing", Washing);
    SceneFiles::AddExpander("LineUp", LineUp);
    SceneFiles::AddExpander("Everybody", Everybody);
}

}  // namespace brakken
