/*
 * Turns rocks, leaves, clouds, carpentry and cloth into points and faces of the builder's one
 * Sketch. A piece usually sets a colour through Paint and then adds its shapes, often inside a
 * local frame such as the one Facing gives. A SketchMark taken beforehand limits later shading,
 * warping or removal to the new part. Chance comes from the shared m_Dice, so one draw more or
 * less changes what is drawn afterwards. With m_bPlain set, beams, windows and shingles take a
 * cheaper shape.
 */
#include "game/base/look/places/Builder.h"

#include <algorithm>
#include <cmath>

namespace brakken {

// For an out of (0, 0, 1) the x axis comes to (1, 0, 0), so the frame is a mere shift to the
// place. Out must be level and of length 1: a vertical one leaves nothing to normalize, and its
// length goes into the z axis as it is.
Mat4 Facing(const Vec3& place, const Vec3& out) {
    return {Vec4(glm::normalize(glm::cross(Vec3(0, 1, 0), out)), 0), {0, 1, 0, 0}, Vec4(out, 0), Vec4(place, 1)};
}

// The two points must differ. They should also lie at one height, since y stays upright while x
// follows the slope, which would shear the frame.
Mat4 Along(const Vec3& from, const Vec3& to) {
    const Vec3 x = glm::normalize(to - from);
    return {Vec4(x, 0), {0, 1, 0, 0}, Vec4(glm::cross(x, Vec3(0, 1, 0)), 0), Vec4(from, 1)};
}

// Takes three numbers from m_Dice. With an amount of .05 the brightness runs from .95 to 1.05,
// while red and blue shift by at most .006 on their own, a faint change of hue.
Color Builder::Jitter(const Color& color, float amount) {
    const float light = 1 + Range(-amount, amount), warm = Range(-amount, amount) * .12f,
                cold = Range(-amount, amount) * .12f;
    return {Clamp01(color.r * light + warm), Clamp01(color.g * light), Clamp01(color.b * light + cold), color.a};
}

void Builder::Rock(const Vec3& place, const Vec3& radii, const Color& color, float mossy, int detail,
                   const Color& moss) {
    // Eight planes, each a normal with its distance from the middle. The range of y favours upward
    // normals, so the top is cut more than the foot.
    Vec4 cuts[8];
    for (Vec4& cut : cuts) {
        const float x = Range(-1, 1), y = Range(-.6f, 1), z = Range(-1, 1);
        cut = Vec4(glm::normalize(Vec3(x, y, z)), Range(.66f, .86f));
    }
    const SketchMark start = m_Sketch.Here();
    m_Sketch.Paint(color).Flat();
    m_Sketch.In(At(place) * TurnY(Range(0, 360)), [&] {
        m_Sketch.Ball(Vec3(0), radii, detail, [&](const Vec3& p) {
            // The point is pushed out to 1.12 and then set back onto a plane it lies beyond:
            // straight along a normal with distance .7, it is over by .42 and lands at .7. Points
            // beyond the same plane end up flat in it.
            Vec3 q = p * 1.12f;
            for (const Vec4& cut : cuts) {
                const float over = glm::dot(q, Vec3(cut)) - cut.w;
                if (over > 0) q -= Vec3(cut) * over;
            }
            return q;
        });
    });
    m_Sketch.Flat(false);
    // The shade is .82 at this height; one radius higher, .82 + .25 = 1.07 is capped at 1.
    const float foot = m_Sketch.Frame()[3].y + place.y;
    m_Sketch.Shade([&](const Vec3& p) { return std::clamp(.82f + .25f * (p.y - foot) / radii.y, .55f, 1.0f); }, start);
    for (size_t i = start.m_iFace; i < m_Sketch.Faces().size(); ++i) {
        Sketch::Face& face = m_Sketch.Faces()[i];
        // Above .72 a face is tilted less than about 44 degrees from level. The dice are rolled
        // for such faces alone, so mossy is a share of them and not of the whole rock.
        const bool looksUp = glm::normalize(m_Sketch.NormalOf(face)).y > .72f;
        face.m_Color = looksUp && m_Dice.Unit() < mossy ? Jitter(moss, .06f) : Jitter(color, .05f);
    }
}

void Builder::Leaves(const Vec3& place, const Vec3& radii, const Color& color, const Crown& crown, int detail) {
    const SketchMark start = m_Sketch.Here();
    // One number for all three coordinates moves the clump to another spot in the noise, so that
    // clumps of equal radii get different lumps.
    const Vec3 lumps(Range(0, 50));
    m_Sketch.Paint(color).Flat();
    m_Sketch.Ball(place, radii, detail,
                  [&](const Vec3& p) { return p * (.82f + .36f * SmoothNoise(p * 2.1f + lumps)); });
    m_Sketch.Flat(false);
    // Dark below and inside, bright on top and outside.
    m_Sketch.Shade(
        [&](const Vec3& p) {
            // Measured from the whole crown and not from this clump, so that many clumps shade as
            // one tree: one height above the middle gives .60 + .34 + .20, capped at 1.10, and one
            // height below gives .46.
            const float up = (p.y - crown.m_vMiddle.y) / crown.m_fHeight,
                        out = glm::length(p - crown.m_vMiddle) / crown.m_fHeight;
            return std::clamp(.60f + .34f * up + .20f * out, .42f, 1.10f);
        },
        start);
    for (size_t i = start.m_iFace; i < m_Sketch.Faces().size(); ++i) m_Sketch.Faces()[i].m_Color = Jitter(color, .045f);
}

// A star: its tips hang, its gaps are dark.
void Builder::Needles(float y, float radius, float tall, float turn) {
    // Tips and gaps alternate, so nine points make 18 corners, 20 degrees apart. The indices count
    // on the order of adding: apex, ring, then the point below.
    const int points = m_Sketch.IsFar() ? 5 : 9, corners = points * 2;
    const int apex = m_Sketch.Add({0, y + tall, 0}, 1.05f), first = apex + 1, below = first + corners;
    for (int i = 0; i < corners; ++i) {
        const bool isGap = i & 1;
        const float angle = static_cast<float>(i) / static_cast<float>(points) * kPi + turn,
                    reach = radius * (isGap ? .72f : Range(.95f, 1.1f));
        m_Sketch.Add({std::cos(angle) * reach, y + (isGap ? .10f : -.22f), std::sin(angle) * reach},
                     isGap ? .62f : .86f);
    }
    // This point lies higher than the ring, so the underside is hollow. The two triangles below
    // wind opposite ways, one looking out and up, the other down.
    m_Sketch.Add({0, y + .35f, 0}, .40f);
    for (int i = 0; i < corners; ++i) {
        const int next = (i + 1) % corners;
        m_Sketch.Triangle(apex, first + next, first + i);
        m_Sketch.Triangle(below, first + i, first + next);
    }
}

void Builder::Cloud(const Vec3& middle, float size, const Color& color, int detail) {
    m_Sketch.Crease(80);
    for (int i = 0; i < 9; ++i) {
        // Runs from -1 to 1 over the nine balls; the radius falls from about 15 in the middle to 6
        // at the ends, before chance and size.
        const float u = static_cast<float>(i) / 4 - 1;
        const Vec3 place = middle + Vec3(u * 46 * size, Range(-2, 3), Range(-8, 8));
        const float radius = (15 - 9 * u * u + Range(-2, 2)) * size;
        // Marked anew for each ball, or the warp would squash the earlier ones again.
        const SketchMark start = m_Sketch.Here();
        m_Sketch.Paint(color).Ball(place, Vec3(1.25f, .8f, 1.25f) * radius, detail);
        const float floor = middle.y - 2;  // clouds are flat below
        // What hangs under the floor keeps 12 percent of its depth: 10 below becomes 1.2 below.
        // The shade comes afterwards and so sees the flattened heights.
        m_Sketch.Warp([&](const Vec3& p) { return p.y < floor ? Vec3(p.x, floor + (p.y - floor) * .12f, p.z) : p; },
                      start);
        m_Sketch.Shade([&](const Vec3& p) { return std::clamp(.90f + .022f * (p.y - middle.y), .80f, 1.22f); }, start);
    }
}

void Builder::Board(const Vec3& middle, const Vec3& halfX, const Vec3& halfY, const Color& color) {
    m_Sketch.Paint(color).Patch(
        {middle - halfX - halfY, middle + halfX - halfY, middle + halfX + halfY, middle - halfX + halfY});
}

void Builder::Beam(const Vec3& from, const Vec3& to, float thick, const Color& color, const Vec3& out) {
    const float length = glm::length(to - from);
    // The ends must differ and the beam must not run along out, or a zero vector is normalized. z
    // is out without its part along the beam, so a slanting beam still turns a side that way.
    const Vec3 y = (to - from) / length, x = glm::normalize(glm::cross(y, out)), z = glm::cross(x, y),
               middle = (from + to) * .5f;
    // The board lies just inside where the front of the full beam would be. Both ways jitter the
    // colour once, which keeps the dice in step.
    if (m_bPlain) return Board(middle + z * (thick * .35f), x * (thick / 2), y * (length / 2), Jitter(color, .08f));
    m_Sketch.In({Vec4(x, 0), Vec4(y, 0), Vec4(z, 0), Vec4(middle, 1)}, [&] {
        Paint(color, .08f).Box(Vec3(0), {thick / 2, length / 2, thick / 2});
    });
}

void Builder::Shingles(const std::array<Vec3, 4>& c, const Color& color, int rows, int columns, float thick) {
    const Vec3 up = glm::normalize(glm::cross(c[1] - c[0], c[3] - c[0]));
    for (int row = 0; row < rows; ++row) {
        const float low = static_cast<float>(row) / static_cast<float>(rows);
        // Reaches a quarter row under the next one: of four rows, the first covers 0 to .3125 and
        // the second begins at .25.
        const float high = std::min(1.0f, (static_cast<float>(row) + 1.25f) / static_cast<float>(rows));
        const bool isOdd = row & 1;
        for (int i = 0; i < columns + isOdd; ++i) {
            // Odd rows shift by half a tile and have one more, cut off at both ends. With four
            // columns their first runs from 0 to .125 and their last from .875 to 1.
            const float first = static_cast<float>(i) - (isOdd ? .5f : 0);
            const float left = std::max(0.0f, first / static_cast<float>(columns));
            const float right = std::min(1.0f, (first + 1) / static_cast<float>(columns));
            // Leaves out slivers at the ends. The limit is a share of the whole width, so with
            // more than 50 columns even full tiles would fall under it.
            if (right - left < .02f) continue;
            const float lift = thick * Range(.85f, 1.25f),
                        edge = std::max(0.0f, low + Range(-.03f, .03f) / static_cast<float>(rows));
            const float shade = glm::mix(.90f, 1.03f, low);
            const auto at = [&](float u, float v, float h) {
                return glm::mix(glm::mix(c[0], c[1], u), glm::mix(c[3], c[2], u), v) + up * h;
            };
            Paint(color, m_Dice.Unit() < .12f ? .16f : .06f);
            // The lower edge is lifted fully and the upper one by .15 of that, so a tile leans
            // over the top of the row beneath.
            const int a = m_Sketch.Add(at(left, edge, lift), shade);
            m_Sketch.Add(at(right, edge, lift), shade);
            m_Sketch.Add(at(right, high, lift * .15f), shade * .86f);
            m_Sketch.Add(at(left, high, lift * .15f), shade * .86f);
            m_Sketch.Quad(a, a + 1, a + 2, a + 3);
            if (m_bPlain) continue;
            // The dark front edge that closes the gap under the lifted tile, begun slightly inside
            // the slope.
            m_Sketch.Patch({at(left, edge, -.01f), at(right, edge, -.01f), at(right, edge, lift), at(left, edge, lift)},
                           .6f);
        }
    }
}

// Must run while the frame is still set, since it reads the z axis from it. Erasing moves later
// faces down, so a mark taken after start no longer fits.
void Builder::DropBacks(const SketchMark& start) {
    const Vec3 out(m_Sketch.Frame()[2]);
    std::vector<Sketch::Face>& faces = m_Sketch.Faces();
    const auto isBack = [&](const Sketch::Face& face) {
        const Vec3 normal = m_Sketch.NormalOf(face);
        // Compares without dividing by the lengths: faces within about 8 degrees of straight back
        // go, and one without area stays, as 0 < 0 is false.
        return glm::dot(normal, out) < -.99f * glm::length(normal) * glm::length(out);
    };
    faces.erase(std::remove_if(faces.begin() + static_cast<std::ptrdiff_t>(start.m_iFace), faces.end(), isBack),
                faces.end());
}

void Builder::Window(const Vec3& middle, const Vec3& out, const Opening& o) {
    const float w = o.m_fWidth / 2, h = o.m_fHeight / 2;
    const Color pane = o.m_bLit ? palette::kLitWindow : palette::kGlass;
    // Two boards at different depths, so that pane and frame don't share a plane. No dice are used
    // here, unlike shutters and flowers below.
    if (m_bPlain) {
        const Vec3 x = glm::normalize(glm::cross(Vec3(0, 1, 0), out)), y(0, 1, 0);
        Board(middle + out * .06f, x * (w + .09f), y * (h + .09f), o.m_Frame);
        return Board(middle + out * .08f, x * w, y * h, pane);
    }
    m_Sketch.In(Facing(middle, out), [&] {
        constexpr float kRail = .045f;
        const SketchMark start = m_Sketch.Here();
        Board({0, 0, .03f}, {w, 0, 0}, {0, h, 0}, pane);
        // The y of 0 stands for the upright bar, the other for the crossbar a little above the
        // middle.
        for (const float y : {0.0f, h * .24f})
            Board({0, y, .052f}, {y == 0 ? .018f : w, 0, 0}, {0, y == 0 ? h : .018f, 0}, o.m_Frame);
        Paint(o.m_Frame);
        for (const float k : {-1.0f, 1.0f}) {
            m_Sketch.Box({k * w, 0, .03f}, {kRail, h + kRail, .05f});
            m_Sketch.Box({0, k * h, .03f}, {w + kRail, kRail, .05f});
        }
        m_Sketch.Box({0, -h - .07f, .07}, {w + .12f, .035, .08});
        if (o.m_bShutters) {
            for (const float k : {-1.0f, 1.0f}) {
                // With the default width w is .31, so a shutter spans .38 to .69 from the middle,
                // clear of the rail.
                const float x = k * (w * 1.5f + .07f);
                Paint(o.m_Shutter, .05f).Box({x, 0, .05}, {w / 2, h + .02f, .022});
                Paint(palette::Brighter(o.m_Shutter, .75f));
                for (const float y : {h * .56f, -h * .56f}) m_Sketch.Box({x, y, .075}, {w / 2, .03, .012});
            }
        }
        DropBacks(start);
        // The flower box comes after DropBacks and keeps its back, as it stands off the wall.
        if (!o.m_bFlowers) return;
        Paint(palette::kLightBeam).Box({0, -h - .16f, .17}, {w + .05f, .08, .09});
        for (int i = 0; i < 6; ++i) {
            const float x = glm::mix(-w, w, (static_cast<float>(i) + .5f) / 6), y = Range(0, .04f),
                        z = Range(-.04f, .05f);
            Paint(i % 2 ? Hex(0xC9503F) : Hex(0xE8C35A)).Box({x, -h - .04f + y, .17f + z}, Vec3(.045f));
        }
        Paint(palette::kLeaves[0]).Box({0, -h - .08f, .16}, {w, .035, .07});
    });
}

void Builder::Doorway(const Vec3& threshold, const Vec3& out, float width, float height) {
    m_Sketch.In(Facing(threshold, out), [&] {
        const float w = width / 2, h = height / 2;
        // Four planks, each .016 narrower than its quarter of the width, which leaves dark joints.
        for (int i = 0; i < 4; ++i) {
            Paint(palette::kDoor, .08f)
                .Box({-w + width * (static_cast<float>(i) + .5f) / 4, h, 0}, {width / 8 - .008f, h, .05f}, Vec2(1),
                     .75f, 1);
        }
        Paint(palette::kBeam);
        for (const float k : {-1.0f, 1.0f})
            m_Sketch.Box({k * (w + .07f), h, .03f}, {.08f, h + .05f, .09f}, Vec2(1), .75f, 1);
        m_Sketch.Box({0, height + .08f, .03f}, {w + .18f, .09f, .10f});
        Paint(palette::kDarkIron);
        for (const float y : {.25f, .75f})
            m_Sketch.Box({-width * .1f, height * y, .055f}, {width * .36f, .035f, .012f});
        Paint(palette::kDarkStone).Box({0, .02f, .25f}, {w + .2f, .09f, .25f});
    });
}

void Builder::FlagPole(const Vec3& foot, float height, int nation) {
    Paint(palette::kLightBeam).Box(foot + Vec3(0, height / 2, 0), {.045f, height / 2, .045f});
    Paint(palette::kBrass).Box(foot + Vec3(0, height + .05f, 0), Vec3(.08f));
    constexpr int kPieces = 6;
    constexpr float kLength = 1.9f, kHeight = .95f;
    const float wind = Range(0, 6);
    // The cloth's 21 points must directly follow this index, three to a column from top to bottom.
    const int first = static_cast<int>(m_Sketch.Here().m_iPoint);
    for (int i = 0; i <= kPieces; ++i) {
        const float t = static_cast<float>(i) / kPieces, wave = t * 5.5f + wind;
        for (int k = 0; k < 3; ++k) {
            const float y = height - .12f - .10f * t - kHeight * (1 - .25f * t) * static_cast<float>(k) / 2;
            // The swing grows with t, so the cloth is still at the pole and moves most at its free
            // end.
            m_Sketch.Add(foot + Vec3(.04f + kLength * t, y, .22f * std::sin(wave) * t), .86f + .16f * std::cos(wave));
        }
    }
    for (int i = 0; i < kPieces; ++i) {
        for (int k = 0; k < 2; ++k) {
            const int a = first + i * 3 + k;
            Paint(k ? palette::kNations[nation].m_Second : palette::kNations[nation].m_Main);
            m_Sketch.Quad(a + 1, a + 4, a + 3, a);
        }
    }
}

void Builder::Banner(const Vec3& top, const Vec3& out, float width, float height, int nation) {
    const Color &main = palette::kNations[nation].m_Main, &second = palette::kNations[nation].m_Second;
    m_Sketch.In(Facing(top, out), [&] {
        Paint(palette::kLightBeam).Box({0, .03f, .06f}, {width / 2 + .12f, .045f, .045f});
        // Outlines are shares of width and height, with y running down from 0 to -1. A higher
        // layer lies .01 further out, so that a figure doesn't flicker against the cloth.
        const auto cloth = [&](const std::vector<Vec2>& outline, const Color& color, float layer) {
            std::vector<Vec3> points;
            for (const Vec2& p : outline) points.emplace_back(p.x * width, p.y * height, .09f + layer * .01f);
            Paint(color).Patch(points, .95f);
        };
        constexpr float kEnd = -.80f;  // where the point begins
        cloth({{-.5, kEnd}, {0, -1}, {.5, kEnd}, {.5, 0}, {-.5, 0}}, main, 0);
        switch (nation) {
            case 0:  // quarters
                cloth({{0, -.42}, {.5, -.42}, {.5, 0}, {0, 0}}, second, 1);
                cloth({{-.5, kEnd}, {0, -1}, {0, -.42}, {-.5, -.42}}, second, 1);
                break;
            case 1:  // lozenges
                for (const Vec2& c :
                     {Vec2(-.24, -.20), Vec2(.24, -.20), Vec2(0, -.45), Vec2(-.24, -.68), Vec2(.24, -.68)}) {
                    cloth({{c.x, c.y - .095f}, {c.x + .10f, c.y}, {c.x, c.y + .095f}, {c.x - .10f, c.y}}, second, 1);
                }
                break;
            case 2:  // pales
                for (const float x : {-.36f, -.12f, .12f, .36f}) {
                    // Follows the slanting lower edge, so the pales end with the cloth: at .5 it
                    // gives -.8, which is kEnd, and at 0 it gives -1.
                    const auto end = [](float at) { return -1 + .4f * std::fabs(at); };
                    cloth({{x - .06f, end(x - .06f)}, {x + .06f, end(x + .06f)}, {x + .06f, 0}, {x - .06f, 0}}, second,
                          1);
                }
                break;
            case 3:  // chevrons
                for (const float y : {-.16f, -.52f}) {
                    cloth({{-.5, y - .22f}, {0, y}, {0, y + .13f}, {-.5, y - .09f}}, second, 1);
                    cloth({{0, y}, {.5, y - .22f}, {.5, y - .09f}, {0, y + .13f}}, second, 1);
                }
                break;
            default:  // a cross
                cloth({{-.09, -.96}, {.09, -.96}, {.09, 0}, {-.09, 0}}, second, 1);
                // Layer 2, since this arm crosses the one in layer 1.
                cloth({{-.5, -.46}, {.5, -.46}, {.5, -.33}, {-.5, -.33}}, second, 2);
        }
    });
}

void Builder::Bunting(const Vec3& from, const Vec3& to, float sag) {
    constexpr int kFlags = 16;
    constexpr Color kColors[] = {Hex(0xA63D30), Hex(0xE6DCC6), Hex(0xC99A45), Hex(0x4C7866)};
    const auto at = [&](int i) {
        const float t = static_cast<float>(i) / kFlags;
        // A parabola that is 0 at both ends and the full sag halfway; a quarter along it hangs .75
        // of it.
        return glm::mix(from, to, t) - Vec3(0, sag * 4 * t * (1 - t), 0);
    };
    for (int i = 0; i < kFlags; ++i) {
        const Vec3 a = at(i), b = at(i + 1);
        // Beam's default out is the z axis, so a string must not run straight along z.
        Beam(a, b, .014f, palette::kCord);
        const Vec3 tip = (a + b) * .5f - Vec3(0, .42f, Range(-.06f, .06f));
        Paint(kColors[i % 4]).Patch({glm::mix(a, b, .12f), tip, glm::mix(a, b, .88f)}, .95f);
    }
}

}  // namespace brakken
