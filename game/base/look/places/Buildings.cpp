/*
 * Draws the buildings and props of the "Town/" meshes and makes them known to Meshes. A table ties
 * a name to its number of kinds and to a function that draws one kind with a Builder. The maker
 * set by RegisterBuildings splits a path into name and kind, finds the row and draws it twice from
 * the same seed, in full and plain. The plain mesh becomes the far one if it saves enough
 * triangles. Drawing functions may use the kind as an index without a check, because the maker
 * refuses kinds beyond the row's count.
 */
#include "game/base/look/places/Buildings.h"

#include "game/base/look/places/Builder.h"
#include "game/base/look/places/Hamlets.h"
#include "game/base/look/places/Landmarks.h"

#include <algorithm>
#include <string>
#include <utility>

namespace brakken {

using namespace palette;

namespace {
// Mixes the looks by taking remainders of the kind by different numbers. Walls repeat after 3 and
// shutters after 4, so the twelve kinds each get their own pair of the two.
void House(Builder& b, int kind, bool cellar) {
    constexpr Color kShutters[] = {Hex(0x4F6B62), Hex(0x8E4A36), Hex(0x52627A), Hex(0x7A6A3E)};
    constexpr Color kRoofs[] = {kRedRoof, kOrangeRoof, kRedRoof, kBlueRoof};
    constexpr Vec2 kSizes[] = {{6.2f, 7}, {5.6f, 7}, {6.4f, 7.6f}, {5.8f, 6.6f}, {6, 8}};
    Builder::HouseStyle style;
    style.m_Wall = kPlasters[kind % 3];
    style.m_Beam = kind % 5 == 2 ? kLightBeam : kBeam;
    // The added kind / 4 shifts the roofs by one after every four kinds, so they don't stay tied
    // to the shutters: kinds 0 and 4 share shutters, but take roofs 0 and 1.
    style.m_Roof = kRoofs[(kind + kind / 4) % 4];
    style.m_Shutter = kShutters[kind % 4];
    // Kinds 3, 7 and 11 have three floors, 4 and 10 one, the rest two.
    style.m_iFloors = kind % 4 == 3 ? 3 : kind % 6 == 4 ? 1 : 2;
    style.m_bStoneBelow = kind % 2 == 0;
    style.m_bFlowers = kind % 3 != 1;
    style.m_fLit = .3f;
    style.m_bCellar = cellar;
    const Vec2& size = kSizes[kind % 5];
    b.House(Mat4(1), size.x, size.y, style);
}

void Cottage(Builder& b, int kind) {
    constexpr Color kRoofs[] = {Hex(0xC3A25C), kRedRoof, kOrangeRoof, kBlueRoof};  // the first of straw
    Builder::HouseStyle style;
    style.m_Wall = kPlasters[(kind + 1) % 3];
    style.m_Beam = kind % 2 ? kBeam : kLightBeam;
    // Used without a remainder, so a fifth kind of Cottage in the table would need a fifth roof
    // here.
    style.m_Roof = kRoofs[kind];
    style.m_bFlowers = kind % 2 == 0;
    style.m_fLit = .4f;
    b.Cottage(Mat4(1), 6.6f, 6, style);
}

// Flat roofs and thick walls of the south.
void DesertHouse(Builder& b, int kind) {
    const Color walls[] = {Hex(0xDCC49A), Hex(0xCFB080), Hex(0xE3D2AE)};
    const Color& wall = walls[kind % 3];
    // Width follows the kind's parity; height goes with the wall colour, so kinds 1 and 4 are the
    // tall ones.
    const float width = 5.6f + static_cast<float>(kind % 2), depth = 6.5f, height = kind % 3 == 1 ? 5.4f : 3.2f;
    const float x = width / 2, z = depth / 2, top = .96f;  // it narrows upward
    b.Paint(wall, .03f).Box({0, height / 2, 0}, {x, height / 2, z}, Vec2(top), .72f, 1);
    b.Paint(Brighter(wall, .88f), .03f).Box({0, .25f, 0}, {x + .08f, .3f, z + .08f}, Vec2(.97f), .7f, 1);
    // Half the cellar's depth, as Box takes half sizes. The box reaches from -3.05 up to -.05,
    // exactly where the plinth above it begins.
    constexpr float kDeep = Builder::kCellar / 2;
    b.m_Sketch.Box({0, -.05f - kDeep, 0}, {x + .08f, kDeep, z + .08f}, Vec2(1), .7f, .7f);
    const Vec3 corners[] = {{-x, height, z}, {x, height, z}, {x, height, -z}, {-x, height, -z}};
    for (int i = 0; i < 4; ++i) {
        // Brings the corners in to .931 of the foot's size, a little inside the narrowed top of
        // the wall, so the merlons don't overhang.
        const Vec3 inset(top * .97f, 1, top * .97f);
        b.Merlons(corners[i] * inset, corners[(i + 1) % 4] * inset, .5f, .35f, .3f, wall, .5f);
    }
    b.Paint(kBeam);
    for (int i = 0; i < 12; ++i) {
        // Whole division on purpose: i / 2 gives six places across, and each place gets one beam
        // end at the back and one in front.
        const float across = glm::mix(-x * .84f, x * .84f, static_cast<float>(i / 2) / 5);
        b.m_Sketch.Box({across, height - .45f, i % 2 ? z : -z}, {.07f, .07f, .22f});
    }
    b.Doorway({-width * .18f, 0, z - .02f}, {0, 0, 1});
    Builder::Opening opening;
    opening.m_fWidth = .5f;
    opening.m_fHeight = .7f;
    for (float y = 1.9f; y < height; y += 2.4f) {
        // The wall's width at height y as a share of its foot, so that windows touch the leaning
        // wall: at 1.9 of 3.2 it is about .976. Low houses get one row of windows, tall ones a
        // second at 4.3.
        const float lean = 1 - (1 - top) * y / height;
        b.Window({width * .27f, y, z * lean}, {0, 0, 1}, opening);
        b.Window({-width * .2f, y, -z * lean}, {0, 0, -1}, opening);
        for (const float side : {-1.0f, 1.0f}) b.Window({side * x * lean, y, side * .9f}, {side, 0, 0}, opening);
    }
    // The patches come last, so leaving them out of the plain house doesn't shift the dice for
    // anything else.
    if (b.m_bPlain) return;
    for (int i = 0; i < 18; ++i) {  // where the plaster has come off
        // The order of these matters: lean needs y. The patches lie on the two side walls, away
        // from door and front windows.
        const float side = b.Below(2) ? 1.0f : -1.0f, y = b.Range(.6f, height - .7f), along = b.Range(-.4f, .4f),
                    lean = 1 - (1 - top) * y / height;
        b.Paint(Brighter(wall, .84f), .08f)
            .Box({side * x * lean, y, along * depth}, {.03f, b.Range(.05f, .09f), b.Range(.12f, .3f)});
    }
}

// A hall below a great dome, between four slender towers.
void Palace(Builder& b, int) {
    constexpr Color kSand = Hex(0xE0CCA2), kTile = Hex(0x3F8C8C), kShade = Hex(0x33282A);
    constexpr float kHalf = 11, kHeight = 9;
    b.Paint(Brighter(kSand, .9f), .02f).Box({0, .6f, 0}, {kHalf + 1.6f, .8f, kHalf + 1.6f}, Vec2(.98f), .7f, 1);
    b.Paint(kSand, .02f).Box({0, kHeight / 2, 0}, {kHalf, kHeight / 2, kHalf}, Vec2(.98f), .76f, 1);
    for (int side = 0; side < 4; ++side) {
        // The front is drawn four times, a quarter turn apart; inside, z is the way out of the
        // current side.
        b.m_Sketch.In(TurnY(static_cast<float>(side) * 90), [&] {
            b.Merlons({-kHalf, kHeight, kHalf - .5f}, {kHalf, kHeight, kHalf - .5f}, .8f, .8f, .4f, kSand, .6f);
            b.Paint(kTile, .05f).Box({0, kHeight - .7f, kHalf - .1f}, {kHalf * .97f, .28f, .1f});
            for (int i = -2; i <= 2; ++i) {  // arches, the one in the middle the gate
                // The side arches have a half width of 1 and end at 5.05, the gate 1.9 and 6.975.
                // At steps of 4.1 the gate's surround ends at 2.35 and its neighbour's begins at
                // 2.65, so they stay apart.
                const float half = i ? 1.0f : 1.9f, spring = i ? 3.8f : 4.6f, x = static_cast<float>(i) * 4.1f;
                const float top = spring + half * 1.25f, z = kHalf + .02f;
                b.Paint(Brighter(kSand, 1.07f), .03f).Box({x, (top + 1) / 2, z}, {half + .45f, top / 2, .1f});
                // Spans 1.3 up to the spring, starting just under the top of the base at 1.4. The
                // two patches above narrow in steps to a point, level with the front of this box.
                b.Paint(kShade).Box({x, (spring + 1.3f) / 2, z + .08f}, {half, (spring - 1.3f) / 2, .06f});
                b.m_Sketch.Patch({{x - half, spring, z + .14f},
                                  {x + half, spring, z + .14f},
                                  {x + half * .6f, spring + half * .8f, z + .14f},
                                  {x - half * .6f, spring + half * .8f, z + .14f}});
                b.m_Sketch.Patch({{x - half * .6f, spring + half * .8f, z + .14f},
                                  {x + half * .6f, spring + half * .8f, z + .14f},
                                  {x + .02f, top - .1f, z + .14f},
                                  {x - .02f, top - .1f, z + .14f}});
            }
        });
    }
    // Sizes are multiples of the radius, so the great dome and those of the towers share one
    // outline: a drum up to .4, the widest ring at .7, closed at 1.9. The golden tip has a fixed
    // length of 1.4 and starts at 1.85, inside the end of the tiles.
    const auto dome = [&](const Vec3& foot, float radius) {
        b.m_Sketch.In(At(foot), [&] {
            b.Paint(kSand, .02f)
                .Loft({{0, radius * .92f, radius * .92f, 0, 0, .8f}, {radius * .4f, radius * .92f, radius * .92f}}, 12);
            b.Paint(kTile, .04f)
                .Loft({{radius * .4f, radius * .98f, radius * .98f, 0, 0, .8f},
                       {radius * .7f, radius * 1.06f, radius * 1.06f},
                       {radius * 1.05f, radius * .98f, radius * .98f},
                       {radius * 1.4f, radius * .7f, radius * .7f},
                       {radius * 1.65f, radius * .34f, radius * .34f},
                       {radius * 1.9f, .05f, .05f}},
                      12);
            b.Paint(kGold).Loft({{radius * 1.85f, .12f, .12f}, {radius * 1.85f + 1.4f, .02f, .02f}}, 6);
            b.m_Sketch.Ball({0, radius * 1.85f + .5f, 0}, Vec3(.26f), 1);
        });
    };
    dome({0, kHeight, 0}, 6.2f);
    for (const float x : {-1.0f, 1.0f}) {
        for (const float z : {-1.0f, 1.0f}) {
            const Vec3 foot(x * (kHalf + .6f), 0, z * (kHalf + .6f));
            b.m_Sketch.In(At(foot), [&] {
                b.Paint(kSand, .02f)
                    .Loft({{-1, 1.9f, 1.9f, 0, 0, .7f},
                           {1, 1.6f, 1.6f},
                           {17, 1.2f, 1.2f},
                           {17.4f, 1.75f, 1.75f},
                           {18.2f, 1.75f, 1.75f}},
                          10);
                // A band around the shaft, which has narrowed to about 1.325 at this height, so
                // 1.36 stands out slightly. It needs no caps, as the shaft fills it.
                b.Paint(kTile, .05f).Loft({{12, 1.36f, 1.36f}, {12.6f, 1.36f, 1.36f}}, 10, ECaps::None);
            });
            // Outside the tower's frame, because dome moves to the foot by itself; inside it the
            // shift would count twice.
            dome(foot + Vec3(0, 18.2f, 0), 1.25f);
        }
    }
}

constexpr Color kTealRoof = Hex(0x4F8E8C);  // of Aragon

void Wall(Builder& b, int) {
    b.Wall(Vec3(0), {kWallPiece, 0, 0}, 6.2f, 1.9f, kStone);
}
// Same length, height, thickness and stone as Wall, so that either can fill the same place in a
// row.
void Breach(Builder& b, int) {
    b.Breach(kWallPiece, 6.2f, 1.9f, kStone);
}
// A gallery behind the wall, as high as its top, and the ramp that leads up to it.
void Rampart(Builder& b, int) {
    constexpr float kLong = 8, kTop = 5.86f, kInner = -2.5f, kRampWidth = 1.8f, kThick = .16f, kLanding = 1.8f;
    const float middle = kInner - kRampWidth / 2;
    // Splits the length into planks of about .4, at least one, and fits their width so that they
    // fill it exactly: 8 gives 20 planks. Their upper side lies at kTop.
    const auto planks = [&](float from, float to, float low, float high) {  // across, along x
        const int count = std::max(1, RoundToInt((to - from) / .4f));
        const float half = (to - from) / static_cast<float>(count) / 2;
        for (int i = 0; i < count; ++i) {
            b.Paint(kLightBeam, .1f)
                .Box({from + half * static_cast<float>(2 * i + 1), kTop - kThick / 2, (low + high) / 2},
                     {half, kThick / 2, (high - low) / 2});
        }
    };
    planks(0, kLong, kInner, -.75f);
    // The landing, beside the gallery from x -1.2 to .6; the ramp goes down from its end at .6.
    planks(-kLanding + .6f, .6f, kInner - kRampWidth, kInner);
    // The rise is .4 more than the height, so the ramp's foot ends below the ground and shows no
    // gap on uneven land. It falls 6.26 over a run of 8, about 38 degrees.
    const float run = kLong, rise = kTop + .4f, length = std::hypot(run, rise);
    b.m_Sketch.In(At(.6f + run / 2, kTop - rise / 2, middle) * TurnZ(-std::atan2(rise, run) * kRadToDeg), [&] {
        b.Paint(kLightBeam, .05f).Box({0, -kThick / 2, 0}, {length / 2, kThick / 2, kRampWidth / 2});
        // Here x runs along the ramp from its upper end. The plain one skips the loop altogether.
        for (float x = .4f - length / 2; x < length / 2 && !b.m_bPlain; x += .55f) {  // for the feet
            b.Paint(kBeam, .05f).Box({x, .015f, 0}, {.04f, .02f, kRampWidth / 2 - .05f});
        }
    });
    // The posts reach from 1.1 below ground to 5.76, which is inside the planks (5.7 to 5.86)
    // without coming through.
    for (const float x : {.1f, 2.7f, 5.3f, 7.9f})
        b.Paint(kBeam, .05f).Box({x, kTop / 2 - .6f, kInner + .1f}, {.11f, kTop / 2 + .5f, .11f});
    for (const float x : {-kLanding + .75f, .5f})
        b.Paint(kBeam, .05f).Box({x, kTop / 2 - .6f, kInner - kRampWidth + .1f}, {.11f, kTop / 2 + .5f, .11f});
}
void Tower(Builder& b, int kind) {
    // Odd kinds get a cone and are a little higher, even ones battlements; kinds 2 and 3 take the
    // teal roof. The style below is filled by position, so a new field in the middle of TowerStyle
    // would shift these values.
    const bool isRoofed = kind % 2 == 1;
    b.Tower(Vec3(0), {2.4f, isRoofed ? 9.8f : 9, kStone, kind > 1 ? kTealRoof : kBlueRoof, isRoofed, -1});
}
void Palisade(Builder& b, int) {
    constexpr int kPosts = 11;
    for (int i = 0; i < kPosts; ++i) {
        // The posts stand in the middle of equal steps, half a step from both ends, so pieces set
        // in a row keep their spacing across the joint.
        const float x = (static_cast<float>(i) + .5f) * kBorderPiece / kPosts, height = b.Range(2.7f, 3.1f),
                    radius = b.Range(.15f, .18f);
        b.m_Sketch.In(At(x, 0, b.Range(-.04f, .04f)), [&] {
            b.Paint(kLightBeam, .1f)
                .Loft({{-.5, radius, radius, 0, 0, .7},
                       {height, radius * .95f, radius * .95f},
                       {height + .35f, .02, .02}},
                      6);
        });
    }
    for (const float y : {.9f, 2.1f}) b.Beam({0, y, -.2f}, {kBorderPiece, y, -.2f}, .12f, kBeam);
}
// A screen on props that archers set up before them.
void Mantlet(Builder& b, int kind) {
    constexpr int kPlanks = 6;
    constexpr float kHalf = .8f, kLean = -12;
    // The turn leans the top back, toward -z: at a height of 1.05 the screen is about .22 behind
    // its foot. The props are drawn outside this frame, so that they start there and still end on
    // level ground.
    b.m_Sketch.In(At(0, 0, 0) * TurnX(kLean), [&] {
        for (int i = 0; i < kPlanks; ++i) {
            const float x = kHalf * ((static_cast<float>(i) + .5f) * 2 / kPlanks - 1), half = b.Range(.62f, .7f);
            b.Paint(kLightBeam, .12f).Box({x, half, 0}, {kHalf / kPlanks - .008f, half, .035f});
        }
        for (const float y : {.3f, 1.0f}) {
            b.Paint(kBeam, .05f).Box({0, y, -.07f}, {kHalf, .05f, .04f});
            b.Paint(Hex(0x6E747C), .05f).Box({0, y, .04f}, {kHalf + .01f, .028f, .008f});
        }
        // The painted band stands .009 out from the planks and lies between the two irons, so the
        // three don't overlap.
        b.Paint(kind ? Hex(0x3A5C93) : Hex(0xA63D30), .04f).Box({0, .65f, .038f}, {kHalf * .98f, .16f, .006f});
    });
    for (const float x : {-.55f, .55f}) b.Beam({x, 1.05f, -.24f}, {x, 0, -.75f}, .07f, kBeam);
}
void Bridge(Builder& b, int) {  // 12 long, over a ditch
    for (int i = 0; i < 30; ++i) {
        // The deck is a parabola, 0 at both ends and .5 in the middle. Thirty steps of .4 make up
        // the 12, with gaps of .03 between planks.
        const float z = -6 + (static_cast<float>(i) + .5f) * .4f, up = .5f * (1 - z * z / 36);
        b.Paint(kLightBeam, .1f).Box({0, up, z}, {1.7f, .06f, .185f});
    }
    for (const float x : {-1.65f, 1.65f}) {
        for (int i = 0; i <= 4; ++i) {
            const float z = -6 + static_cast<float>(i) * 3, up = .5f * (1 - z * z / 36);
            b.Paint(kBeam, .05f).Box({x, up - .4f, z}, {.09f, 1.5f, .09f});
            if (i < 4)
                b.Beam({x, up + 1, z}, {x, .5f * (1 - (z + 3) * (z + 3) / 36) + 1, z + 3}, .1f, kBeam, {1, 0, 0});
        }
    }
}
void Tent(Builder& b, int kind) {
    constexpr float kSkirt = 1.2f;  // down to the lower side of a slope
    const NationColors& dyes = kNations[kind % 5];
    std::vector<Ring> wall = {
        {-kSkirt, 2.0, 2.0, 0, 0, .7}, {0, 2.0, 2.0, 0, 0, .7}, {1.7, 1.75, 1.75}, {1.72, 1.95, 1.95, 0, 0, .85}};
    b.Paint(dyes.m_Second).Loft(wall, 10, ECaps::None, 1, 0);
    // The eave begins at 1.55, below the wall's top at 1.7, and so hangs over it.
    std::vector<Ring> roof = {{1.55, 2.0, 2.0, 0, 0, .85}, {1.72, 1.95, 1.95}, {3.3, .08, .08}};
    b.Paint(dyes.m_Main).Loft(roof, 10, ECaps::Both, 1, 0);
    // The opening is a dark patch just before the cloth: at 1.6 the wall's radius is about 1.76
    // and the patch lies at 1.80. The next one continues it down the skirt.
    b.Paint(Hex(0x2E2A2C)).Patch({{-.5, 0, 1.97}, {.5, 0, 1.97}, {.12, 1.6, 1.80}, {-.12, 1.6, 1.80}});
    b.m_Sketch.Patch({{-.5, -kSkirt, 1.97}, {.5, -kSkirt, 1.97}, {.5, 0, 1.97}, {-.5, 0, 1.97}});
    b.FlagPole({0, 3.1f, 0}, 1.5f, kind % 5);
}

// A town as the map of the war shows it: a model that people stand beside. From afar it is blocks and cones.
void MapTown(Builder& b, int kind) {
    // Five nations in three sizes: kind 7 is nation 2 in size 1. Size sets the radius (15, 19 or
    // 23), the corners, the keep's height and the number of houses.
    const int nation = kind % 5, size = kind / 5;
    constexpr float kScale = .15f;
    // Remembers which mesh is wanted, then makes the builder plain for both. From here on isFar
    // must be asked, as m_bPlain is true either way.
    const bool isFar = std::exchange(b.m_bPlain, true);  // nobody sees a shingle of two centimetres
    const auto tower = [&](const Vec3& at, float thick, float height, const Color& wall, const Color& top) {
        b.m_Sketch.In(At(at), [&] {
            b.Paint(wall).Loft({{-1, thick, thick, 0, 0, .8f}, {height, thick, thick}}, 6, ECaps::None);
            b.Paint(top).Loft({{height, thick * 1.4f, thick * 1.4f, 0, 0, .85f}, {height + thick * 2.3f, .05f, .05f}},
                              6, ECaps::None);
        });
    };
    const float radius = 15.0f + 4.0f * static_cast<float>(size);
    const Color stone = nation == 2 ? Hex(0xDCC49A) : kStone, roof = nation == 1   ? kBlueRoof
                                                                     : nation == 3 ? Hex(0x5C6B4E)
                                                                     : nation == 4 ? Hex(0x4E4A52)
                                                                                   : kRedRoof;
    // Inside this frame the measures are those of a real town; a wall of 6.2 comes out .93 high.
    b.m_Sketch.In(glm::scale(Mat4(1), Vec3(kScale)), [&] {
        b.Paint(Brighter(stone, .82f), .03f)
            .Loft({{-6, radius + 5, radius + 5, 0, 0, .7f}, {.2f, radius + 3, radius + 3}}, 16);
        const int corners = 6 + size;
        const auto corner = [&](int i) {
            // The half step puts a side, not a corner, across +z. That is the last side, from
            // corners - 1 to corners, and it takes the Gate, which is given no direction of its
            // own. The corner after the last equals the first, as the angle has gone once round.
            const float angle = (static_cast<float>(i) + .5f) * 6.28318f / static_cast<float>(corners);
            return Vec3(std::sin(angle) * radius, 0, std::cos(angle) * radius);
        };
        for (int i = 0; i < corners; ++i) {
            const Vec3 from = corner(i), to = corner(i + 1);
            if (isFar) {
                const float half = glm::length(to - from) / 2;
                b.m_Sketch.In(Along(to, from), [&] {
                    // Along starts at one end, so the box is moved by half its length. It reaches
                    // from -1 to 7, its foot hidden in the mound.
                    b.Paint(stone).Box({half, 3, 0}, {half, 4, .95f}, Vec2(1), .75f);
                });
                tower(from, 2.6f, 10.4f, stone, roof);
                continue;
            }
            if (i == corners - 1) {
                b.Gate((from + to) * .5f, stone, roof, nation);
            } else {
                b.Wall(to, from, 6.2f, 1.9f, stone);
            }
            b.Tower(from, {2.6f, 9.5f, stone, roof, true, -1});
        }
        // Set back from the middle, away from the gate side.
        const Vec3 keep(0, 0, -radius * .25f);
        const float keepHeight = 19 + 3.0f * static_cast<float>(size);
        if (isFar) {
            b.Paint(stone).Box(keep + Vec3(0, keepHeight / 2, 0), {5.5f, keepHeight / 2, 5.5f}, Vec2(.96f), .8f);
            for (const float x : {-5.3f, 5.3f}) {
                for (const float z : {-5.3f, 5.3f}) tower(keep + Vec3(x, 0, z), 1.35f, keepHeight + 3, stone, roof);
            }
        } else {
            b.Keep(keep, 11, keepHeight, stone, roof, nation);
        }
        Builder::HouseStyle style;
        for (int i = 0; i < 7 + 4 * size; ++i) {
            // Steps of 2.4 radians, about 137.5 degrees, spread the houses round the town without
            // lining them up; i % 3 puts them at .52, .60 or .68 of the radius.
            const float angle = static_cast<float>(i) * 2.4f,
                        away = radius * (.52f + .16f * static_cast<float>(i % 3) / 2);
            style.m_Wall = kPlasters[i % 3];
            style.m_Roof = i % 3 ? roof : kOrangeRoof;
            style.m_iFloors = 1 + i % 2;
            style.m_bDoor = false;
            const Vec3 at(std::sin(angle) * away, 0, std::cos(angle) * away);
            // Keeps houses out of the keep. In the smallest town house 1 stands at about (6.1,
            // -6.6), only 6.7 from the keep at (0, -3.75), and is left out, so fewer appear than
            // the loop counts.
            if (glm::length(at - keep) < 9.5f) continue;
            // 57.3 turns radians into degrees. The gable then looks outward from the middle of the
            // town.
            const Mat4 place = At(at) * TurnY(angle * 57.3f);
            if (!isFar) {
                b.House(place, 5.4f, 6, style);
                continue;
            }
            b.m_Sketch.In(place, [&] {
                const float eaves = 2.8f * static_cast<float>(style.m_iFloors);
                b.Paint(style.m_Wall).Box({0, eaves / 2, 0}, {2.7f, eaves / 2, 3}, Vec2(1), .8f);
                // Narrowed to .03 across but not along z, the box becomes a roof with its ridge
                // from front to back.
                b.Paint(style.m_Roof).Box({0, eaves + 1.8f, 0}, {3.2f, 1.8f, 3.4f}, {.03f, 1});
            });
        }
        b.FlagPole(keep + Vec3(0, keepHeight, 0), 16, nation);
    });
}

// One line of the table. Valid kinds run from 0 to m_iKinds - 1, and a drawing function must cope
// with all of them.
struct BuildingRow {
    std::string_view m_sName;
    int m_iKinds;
    void (*m_pDraw)(Builder& builder, int kind);
    bool m_bTwins = false;  // from afar all kinds are one
};
// Names must hold no digits, because the maker cuts the path at the first one, and must differ,
// because the search stops at the first match.
constexpr BuildingRow kBuildings[] = {
    {"House", 12, [](Builder& b, int kind) { House(b, kind, true); }},
    {"BridgeHouse", 12, [](Builder& b, int kind) { House(b, kind, false); }},
    {"Cottage", 4, Cottage},
    {"Door", 1, [](Builder& b, int) { b.Door(); }},
    {"DesertHouse", 6, DesertHouse},
    {"Church", 1, [](Builder& b, int) { b.Church(Mat4(1)); }},
    {"Keep", 5, [](Builder& b, int kind) { b.Keep(Vec3(0), 12, 17, kStone, kBlueRoof, kind); }},
    {"Palace", 1, Palace},
    {"Gate", 5, [](Builder& b, int kind) { b.Gate(Vec3(0), kStone, kind == 2 ? kTealRoof : kBlueRoof, kind); }},
    {"OpenGate", 5,
     [](Builder& b, int kind) { b.Gate(Vec3(0), kStone, kind == 2 ? kTealRoof : kBlueRoof, kind, true); }},
    {"Wall", 1, Wall},
    {"Breach", 1, Breach},
    {"Rampart", 1, Rampart},
    {"MapTown", 15, MapTown},
    {"Hamlet", 5 * kHamletKinds, DrawHamlet},
    {"Sails", 1, DrawSails},
    {"Tower", 4, Tower},
    {"Palisade", 1, Palisade},
    {"Mantlet", 2, Mantlet},
    {"Bridge", 1, Bridge},
    {"Hedge", 1, [](Builder& b, int) { b.Hedge(kBorderPiece); }},
    {"DryWall", 1, [](Builder& b, int) { b.DryWall(kBorderPiece); }},
    {"Fence", 1, [](Builder& b, int) { b.Fence(kBorderPiece); }},
    {"Haystack", 2, [](Builder& b, int kind) { b.Haystack(kind); }},
    {"Ruin", 3, [](Builder& b, int kind) { b.Ruin(kind); }},
    {"Tent", 5, Tent},
    {"Smithy", 1, [](Builder& b, int) { b.Smithy(Mat4(1)); }},
    {"Stall", 3,
     [](Builder& b, int kind) {
         constexpr Color kCloths[] = {Hex(0xA63D30), Hex(0x3A5C93), Hex(0x4C7866)};
         b.Stall(Mat4(1), kCloths[kind], Hex(0xE9DDC2), &Builder::Food);
     }},
    {"ArmsStall", 1, [](Builder& b, int) { b.Stall(Mat4(1), Hex(0x5B4A6E), Hex(0xCFC4AE), &Builder::Arms); }},
    {"Well", 1, [](Builder& b, int) { b.Well(Vec3(0)); }},
    {"Cart", 2, [](Builder& b, int kind) { b.Cart(Mat4(1), kind == 0); }},
    {"Barrel", 3, [](Builder& b, int) { b.Barrel(Vec3(0)); }, true},
    {"Crate", 6,
     [](Builder& b, int kind) {
         b.Crate(Mat4(1), {.34f, .17f, .27f}, kind);
     }},
    {"Sack", 3, [](Builder& b, int) { b.Sack(Vec3(0)); }, true},
    {"Logs", 1, [](Builder& b, int) { b.Logs(Mat4(1)); }},
    {"Grindstone", 1, [](Builder& b, int) { b.Grindstone(Mat4(1)); }},
    {"Trough", 1, [](Builder& b, int) { b.Trough(Mat4(1)); }},
    {"Lantern", 1,
     [](Builder& b, int) {
         b.Lantern(Vec3(0), {0, 0, 1});
     }},
    {"Sign", 3,
     [](Builder& b, int kind) {
         b.Sign(Vec3(0), {0, 0, 1}, kind);
     }},
    {"Bunting", 1,
     [](Builder& b, int) {
         b.Bunting({-4.3f, 0, 0}, {4.3f, 0, 0}, .75f);
     }},
    {"Banner", 5,
     [](Builder& b, int kind) {
         b.Banner(Vec3(0), {0, 0, 1}, 1.55f, 2.75f, kind);
     }},
    {"Flag", 5, [](Builder& b, int kind) { b.FlagPole(Vec3(0), 4.4f, kind); }},
    {"Tavern", 1, DrawTavern},
    {"Lighthouse", 1, DrawLighthouse},
    {"Colossus", 2, DrawColossus},
    {"StoneBridge", 1, DrawStoneBridge},
    {"Pier", 1, DrawPier},
    {"RottenPlanks", 1, DrawRottenPlanks},
    {"Boat", 3, DrawBoat},
    {"Raft", 1, DrawRaft},
    {"Bird", 4, DrawBird},
    {"Fowl", 4, DrawFowl},
    {"Nets", 1, DrawNets},
    {"Rope", 2, DrawRope},
    {"Post", 1, [](Builder& b, int) { b.Post(Vec3(0), 2.2f, .07f); }},
    {"Arcade", 1, DrawArcade},
    {"Column", 2, DrawColumn},
    {"Awning", 3, DrawAwning},
    {"MillWheel", 1, DrawMillWheel},
    {"Table", 1, DrawTable},
    {"Campfire", 1, DrawCampfire},
    {"Bed", 1, DrawBed},
    {"Stage", 1, DrawStage},
    {"TreeHouse", 2, DrawTreeHouse},
};

// Compares whole names, case included. The result points into the constant table and so stays
// valid; an unknown name gives null.
const BuildingRow* FindRow(std::string_view name) {
    const auto row = std::ranges::find(kBuildings, name, &BuildingRow::m_sName);
    return row == std::end(kBuildings) ? nullptr : row;
}

// The seed depends on the kind alone, 539 for kind 3, so a mesh comes out the same each time. Near
// and far start with the same dice and match until one of them draws a number more.
std::shared_ptr<Mesh> Draw(const BuildingRow& row, int kind, bool isPlain) {
    Builder builder(500 + static_cast<uint32_t>(kind) * 13, isPlain);
    row.m_pDraw(builder, kind);
    return builder.m_Sketch.Build();
}
}  // namespace

// An unknown name has 0 kinds. The name is expected without a number: "House", not "House3".
int BuildingKinds(std::string_view name) {
    const BuildingRow* row = FindRow(name);
    return row ? row->m_iKinds : 0;
}

// In the order of the table. The views point at its literals and outlive the call.
std::vector<std::string_view> BuildingNames() {
    std::vector<std::string_view> names;
    for (const BuildingRow& row : kBuildings) names.push_back(row.m_sName);
    return names;
}

void RegisterBuildings() {
    Meshes::AddMaker("Town/", [](std::string_view path) -> MeshPtr {
        const std::string_view name = path.substr(path.find('/') + 1);
        // "Town/House11" splits into "House" and 11. Without digits the position is npos, which
        // makes substr take the whole name, and the kind is 0.
        const size_t digits = name.find_first_of("0123456789");
        const BuildingRow* row = FindRow(name.substr(0, digits));
        if (!row) return nullptr;
        // Copied to a string, as atoi needs a closing zero that a view doesn't promise. It stops
        // at the first character that isn't a digit.
        const int kind = digits == std::string_view::npos ? 0 : std::atoi(std::string(name.substr(digits)).c_str());
        if (kind >= row->m_iKinds) return nullptr;
        const auto mesh = Draw(*row, kind, false);
        // Later kinds borrow the far mesh of kind 0, so many of them in the distance use a single
        // one. Kind 0 must go past this branch, or it would ask for itself.
        if (row->m_bTwins && kind > 0) {
            mesh->m_pFar = Meshes::Find("Town/" + std::string(row->m_sName) + "0")->m_pFar;
            return mesh;
        }
        const auto far = Draw(*row, kind, true);
        // The far mesh is kept if it has less than two thirds of the triangles: against 900, 599
        // will do and 600 won't.
        if (far->Triangles() * 3 < mesh->Triangles() * 2) mesh->m_pFar = far;
        return mesh;
    });
}

}  // namespace brakken
