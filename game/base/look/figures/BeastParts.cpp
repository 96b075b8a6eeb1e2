/*
 * Shapes the body parts of horses, dogs, crocodiles and golems out of numbers. Each function draws
 * one part into the Sketch it is given: In places what is drawn inside it, Slot chooses the
 * material for what follows, and Loft, Tube, Box and Ball add the shapes. The slot stays set until
 * the next call, so the order of the lines matters. Forward is plus z and up is plus y. The table
 * at the end lists the functions by name, and PartsOfBeasts hands it out.
 */
#include "engine/render/Noise.h"
#include "game/base/look/figures/Parts.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
// Darker towards the belly, from `low` over `height`.
void ShadeBelly(Sketch& s, float dark, float low, float height) {
    // Brightness is `dark` up to `low` and full from low + height on. For the horse's body (.62,
    // -.34, .45), a point at -.115 is half way and gets .81. The clamp keeps points outside the
    // range from going darker or brighter.
    s.Shade([=](const Vec3& p) { return glm::mix(dark, 1.0f, Clamp01((p.y - low) / height)); });
}

void HorseNeck(Sketch& s) {
    // Leans the neck forward together with its mane, so the ridge below is given in the upright
    // neck's own axes.
    s.In(TurnX(16), [&] {
        s.Loft({{-.18, .165, .28, 0, -.04, .9},
                {.10, .140, .230, 0, -.01},
                {.38, .112, .172},
                {.61, .094, .130, 0, .01},
                {.70, .05, .07, 0, .01}},
               8, ECaps::Both, .95f);
        // The mane: a ridge along the back of the neck.
        constexpr Vec2 kRidge[] = {{-.06, -.28}, {.14, -.235}, {.36, -.185}, {.56, -.150}, {.72, -.07}};
        constexpr float kHalf = .040f;
        s.Slot(1);
        // Number of the first point added below; the faces name their points by it, so it has to
        // be taken before the first Add.
        const int first = static_cast<int>(s.Here().m_iPoint);
        // Three points for each place of the ridge: left, crest, right. The crest lies .115
        // further back than the sides, which sink into the neck so that no gap shows.
        for (const Vec2& p : kRidge) {
            s.Add({-kHalf, p.x, p.y + .06f}, .8f);
            s.Add({0, p.x + .02f, p.y - .055f});
            s.Add({kHalf, p.x, p.y + .06f}, .8f);
        }
        for (int i = 0; i < 4; ++i) {
            // Row i begins at a and the next row at a + 3. Five rows make four bands, each with a
            // left and a right face.
            const int a = first + i * 3;
            s.Quad(a, a + 1, a + 4, a + 3);
            s.Quad(a + 1, a + 2, a + 5, a + 4);
        }
        // Closes both ends of the ridge. The corners run in opposite order, so that the one faces
        // down and the other up.
        s.Triangle(first, first + 2, first + 1);
        s.Triangle(first + 12, first + 13, first + 14);
    });
}

// Shared by the head and the bridle, so a change here moves both and the straps stay on the head.
// It is worked out once, at the first call.
const Mat4& HorseHeadFrame() {
    // Read from the right: the head is turned until it points forward and down, then lifted, then
    // enlarged, the lift included.
    static const Mat4 frame = Sized(1.12f) * At(0, .02f, 0) * TurnX(122);
    return frame;
}

void HorseHead(Sketch& s) {
    s.In(HorseHeadFrame(), [&] {
        s.Loft({{-.10, .07, .08},
                {0, .092, .128, 0, -.005},
                {.14, .088, .118, 0, -.005},
                {.33, .060, .078, 0, .012, 1, 3},
                {.45, .064, .074, 0, .010, .95, 3},
                {.50, .04, .048, 0, .005, .9, 3}},
               8, ECaps::Both, .9f);
        s.Slot(1);
        for (const float k : {-1.0f, 1.0f}) s.Box({k * .090f, .10, -.052}, {.008, .024, .016});  // eyes
    });
    // Back to the first material after the eyes. The ears are drawn outside the head's frame, so
    // they are neither turned nor enlarged with it.
    s.Slot(0);
    for (const float k : {-1.0f, 1.0f}) {
        // k is the side, and it turns the lean round as well, so that both ears lean outwards.
        s.In(At(k * .055f, .10, -.03) * TurnZ(k * -14) * TurnX(-8), [&] {
            s.Loft({{-.02, .030, .022}, {.06, .032, .020}, {.15, .004, .004}}, 5);
        });
    }
    s.Slot(1).In(At(0, .105, .045) * TurnX(118), [&] {
        s.Loft({{-.09, .035, .03}, {.04, .045, .022}, {.15, .01, .008}}, 5);
    });  // forelock
}

// Strips of cloth laid over a horse's back, between two places along it.
void BackCloth(Sketch& s, float from, float to, float width, float height) {
    constexpr int kCorners = 7;
    const int first = static_cast<int>(s.Here().m_iPoint);
    for (const float z : {from, to}) {
        for (int i = 0; i < kCorners; ++i) {
            // From -1.75 to 1.75 radians, a little more than a quarter turn each way, so the edges
            // hang just below the middle. With width .305 and height .335 the top is at .32 and
            // the edges are at -.075.
            const float angle = (static_cast<float>(i) / (kCorners - 1) * 2 - 1) * 1.75f;
            s.Add({std::sin(angle) * width, std::cos(angle) * height - .015f, z},
                  glm::mix(.85f, 1.0f, std::cos(angle) * .5f + .5f));
        }
    }
    // Corner i of the first arc lies opposite corner i of the second, kCorners further on. Calls
    // give the rear place first; the other way round the faces would turn inwards.
    for (int i = 0; i < kCorners - 1; ++i)
        s.Quad(first + i, first + kCorners + i, first + kCorners + i + 1, first + i + 1);
}

// Cloth over the whole horse down to the knee, folded, with a narrow trim.
void Trapper(Sketch& s) {
    // A cross-section of the cloth at one place along the horse: how wide and high it arches over
    // the back, and how far it hangs below m_fMiddle.
    struct Station {
        float m_fZ, m_fHalfWidth, m_fHeight, m_fHang, m_fMiddle;
    };
    constexpr Station kStations[] = {{-.87, .16, .20, .60, .06},    {-.76, .240, .30, .68, .04},
                                     {-.60, .285, .325, .70, .02},  {-.40, .300, .325, .68, -.01},
                                     {-.18, .292, .325, .66, -.02}, {.04, .292, .328, .64, -.02},
                                     {.26, .296, .342, .66, -.005}, {.46, .280, .345, .68, .02},
                                     {.62, .225, .31, .66, .05},    {.77, .09, .17, .52, .08}};
    // Shares of the hang from the hem upwards. The narrow step from 1 to .86 is the trim.
    constexpr float kHang[] = {1, .86, .40};
    // Three corners hang on each side and five lie over the back.
    constexpr int kCorners = 11;
    const int first = static_cast<int>(s.Here().m_iPoint);
    for (int k = 0; k < 10; ++k) {
        const Station& at = kStations[k];
        // Every second section is pushed out, which makes the folds.
        const bool out = k & 1;
        for (int i = 0; i < kCorners; ++i) {
            // Steps to the nearer hem: 0 at both ends, 5 at the top. Below 3 the corner belongs to
            // the hanging part.
            const int fromEdge = std::min(i, kCorners - 1 - i);
            Vec2 p;
            if (fromEdge >= 3) {
                // The five corners over the back, i from 3 to 7, spread from -1.25 to 1.25
                // radians.
                const float angle = static_cast<float>(i - 5) / 2 * 1.25f;
                p = {std::sin(angle) * at.m_fHalfWidth, std::cos(angle) * at.m_fHeight + at.m_fMiddle};
            } else {
                // Folds deepen towards the hem, as the push is scaled by the hang. At the hem the
                // second section stands .240 + .069 = .309 out and at -.62, while the third stands
                // .285 + .013 = .298 out and at -.68.
                const float hang = kHang[fromEdge], fold = out ? .034f : -.022f;
                p = {(i < kCorners / 2 ? -1.0f : 1.0f) * (at.m_fHalfWidth + (.035f + fold) * hang),
                     at.m_fMiddle - at.m_fHang * hang + (out ? .02f : 0)};
            }
            // Darker towards the hem and again in the sections that are drawn in, so the folds
            // show even in flat light.
            s.Add(Vec3(p, at.m_fZ), glm::mix(.74f, 1.0f, Clamp01((p.y + .55f) / .7f)) * (out ? 1.0f : .86f));
        }
    }
    // Ten sections have nine bands between them. The first and last face of a band lie along the
    // hems and take the material of the trim.
    for (int k = 0; k < 9; ++k) {
        for (int i = 0; i < kCorners - 1; ++i) {
            const int a = first + k * kCorners + i;
            s.Slot(i == 0 || i == kCorners - 2 ? 1 : 0);
            s.Quad(a, a + kCorners, a + kCorners + 1, a + 1);
        }
    }
}

void DogHead(Sketch& s) {
    // One scale for skull and ears; only the skull is also turned to point forward, so the ears
    // are placed in the upright frame.
    s.In(Sized(1.28f), [&] {
        s.In(TurnX(96), [&] {
            s.Loft({{-.06, .05, .05},
                    {0, .075, .072},
                    {.06, .068, .062, 0, 0, 1, 2},
                    {.11, .038, .038, 0, .014, 1, 2},
                    {.20, .032, .030, 0, .018, 1, 1},
                    {.215, .018, .018, 0, .010, 1, 1}},
                   8, ECaps::Both, .9f);
            s.Slot(3);
            for (const float k : {-1.0f, 1.0f}) s.Box({k * .040f, .075, -.042}, {.010, .012, .008});
        });
        s.Slot(1);
        for (const float k : {-1.0f, 1.0f}) {
            s.In(At(k * .045f, .055, -.02) * TurnZ(k * -10), [&] {
                s.Loft({{-.01, .030, .014}, {.10, .004, .004}}, 4);
            });
        }
    });
}

// A ball that a chisel has cut by seven planes.
void Chiselled(Sketch& s, const Vec3& center, const Vec3& radii, uint32_t seed, int detail = 1) {
    // The same seed gives the same stone each time. Each call in this file has a seed of its own,
    // so that no two stones are cut alike.
    Dice dice(seed);
    Vec4 cuts[7];
    for (Vec4& cut : cuts) {
        // Drawn one after another into names, because the order in which the arguments of a call
        // are worked out isn't fixed and the stone could then differ between compilers.
        const float x = dice.Range(-1, 1), y = dice.Range(-1, 1), z = dice.Range(-1, 1);
        // A plane: its direction in x, y, z and its distance from the middle in w. The smaller the
        // distance, the larger the flat face it leaves.
        cut = Vec4(glm::normalize(Vec3(x, y, z)), dice.Range(.72f, .88f));
    }
    s.Flat().Ball(
        center, radii, detail,
        [&](const Vec3& p) {
            // First the ball is swollen towards a cube: a power below 1 raises small coordinates
            // more than large ones, so the diagonals move out furthest. The power is taken of the
            // absolute values and the sign put back, since a negative base would give no number.
            Vec3 q = p * 1.1f;
            q = glm::sign(q) * glm::pow(glm::abs(q), Vec3(.82f));
            for (const Vec4& cut : cuts) {
                // How far the point lies beyond the plane. One at 1.05 with the plane at .80 is
                // pulled back by .25 along the plane's direction; points on the near side stay.
                const float over = glm::dot(q, Vec3(cut)) - cut.w;
                if (over > 0) q -= Vec3(cut) * over;
            }
            return q;
        },
        [](const Vec3& p) { return .78f + .22f * p.y; });
    // Put back, so that what is drawn after the stone isn't flat too.
    s.Flat(false);
}

void GolemChest(Sketch& s) {
    Chiselled(s, {0, .10, 0}, {.30, .22, .20}, 3);
    s.Slot(1);
    for (const float k : {-1.0f, 0.0f, 1.0f}) {
        // Three strokes fan out: the middle one upright and a little higher, the outer ones
        // leaning away from it.
        s.In(At(k * .07f, k == 0 ? .13f : .11f, .165f) * TurnZ(k * -30), [&] { s.Box({0, 0, 0}, {.013, .06, .03}); });
    }
    // A thin cap of moss, with less detail than the stone and set into its top on one side.
    Chiselled(s.Slot(2), {-.14, .26, -.02}, {.13, .05, .11}, 9, 0);
}

void HorseBody(Sketch& s) {
    // Lays the loft along z. The turn makes its own z point down, so a negative offset such as
    // -.13 at the rear raises that section.
    s.In(TurnX(90), [&] {
        s.Loft({{-.78, .09, .10, 0, -.13, .9},
                {-.70, .20, .22, 0, -.07},
                {-.46, .272, .305, 0, -.02},
                {-.12, .262, .295, 0, .03},
                {.18, .272, .318, 0, .025},
                {.44, .250, .325, 0, -.02},
                {.62, .175, .255, 0, -.07},
                {.72, .07, .12, 0, -.10}},
               10, ECaps::Both, .95f, 0);
    });
    // Outside the turn, so that the limits are heights of the upright body.
    ShadeBelly(s, .62f, -.34f, .45f);
}

void HorseTail(Sketch& s) {
    // Each point of the path has its radius at the same position in the second list, so both need
    // the same length.
    s.Slot(1).Tube({{0, .02, .05}, {0, .02, -.07}, {0, -.14, -.17}, {0, -.44, -.20}, {0, -.72, -.14}},
                   {.035, .06, .085, .085, .01}, 6);
}

void HorseArm(Sketch& s) {
    // Legs are drawn downwards from their joint at zero and reach a little above it, here by .12,
    // so that they overlap with the part they hang from.
    s.Loft({{-.45, .0661, .0732, 0, 0, .9},
            {-.34, .0732, .0850, 0, 0, .95},
            {-.10, .1038, .1475},
            {.12, .0885, .1770, 0, -.01}},
           7);
}

void HorseShin(Sketch& s) {
    s.Loft({{-.40, .0543, .0614, 0, 0, .85, 1},
            {-.30, .0496, .0543, 0, 0, .9, 1},
            {-.14, .0543, .0590, 0, 0, .95, 0},
            {.01, .0708, .0779, 0, 0, 1, 0},
            {.05, .0413, .0472, 0, 0, 1, 0}},
           7);
}

void HorseHoof(Sketch& s) {
    s.Loft({{-.155, .0944, .1086, 0, .038, .85, 2},
            {-.085, .0732, .0826, 0, .022, 1, 2},
            {-.083, .0779, .0873, 0, .014, .9, 1},
            {.02, .0566, .0637, 0, 0, 1, 1}},
           8);
}

void HorseThigh(Sketch& s) {
    s.Loft({{-.50, .0590, .0708, 0, -.092, .9},
            {-.40, .0649, .0885, 0, -.075, .95},
            {-.20, .1038, .1593, 0, -.005},
            {.02, .1239, .2301, 0, .015},
            {.16, .0590, .1298, 0, .01}},
           7);
}

void HorseGaskin(Sketch& s) {
    s.Loft({{-.43, .0543, .0614, 0, .03, .85, 1},
            {-.33, .0496, .0555, 0, .02, .9, 1},
            {-.14, .0555, .0614, 0, .004, .95, 0},
            {.01, .0684, .0826, 0, -.004, 1, 0},
            {.05, .0413, .0531, 0, -.01, 1, 0}},
           7);
}

void SaddleCloth(Sketch& s) {  // girth, cloth, trim
    BackCloth(s.Slot(1), -.30f, .24f, .305f, .335f);
    // The trims lie .005 outside the cloth, so that the two surfaces don't flicker into each
    // other. They cover its edges: this one runs from .205 to .245 over the front edge at .24.
    BackCloth(s.Slot(2), .205f, .245f, .310f, .340f);
    // Still in the slot of the front trim.
    BackCloth(s, -.305f, -.265f, .310f, .340f);
    for (const float k : {-1.0f, 1.0f}) {
        s.Slot(0).Box({k * .300f, -.01, .17}, {.012, .17, .03});
        s.Slot(2).Box({k * .315f, -.19, .17}, {.035, .014, .05});
    }
}

void Saddle(Sketch& s) {
    // As in the body, negative offsets lift. The seat's top comes to .33 + .055 + .025 = .41,
    // while the rear rises to .485 and the front to .475.
    s.In(At(0, .025, 0) * TurnX(90), [&] {
        s.Loft({{-.24, .12, .03, 0, -.36},
                {-.19, .15, .10, 0, -.36},
                {-.12, .14, .055, 0, -.33},
                {.08, .13, .05, 0, -.33},
                {.13, .11, .09, 0, -.36},
                {.17, .06, .03, 0, -.38}},
               7, ECaps::Both, .9f);
    });
}

void Bridle(Sketch& s) {
    s.In(HorseHeadFrame(), [&] {
        // A strap is an open ring just outside the head: at .05 the head is about .0906 to the
        // side and the strap .096. Changing the sections of HorseHead means changing these as
        // well.
        s.Loft({{.05, .096, .128, 0, -.005}, {.075, .0946, .1254, 0, -.005}}, 8, ECaps::None, .9f);
        s.Loft({{.30, .069, .088, 0, .01}, {.325, .068, .0862, 0, .01}}, 8, ECaps::None, .9f);
    });
}

void DogBody(Sketch& s) {
    s.In(TurnX(90), [&] {
        s.Loft({{-.31, .0392, .0504, 0, -.03},
                {-.22, .0952, .1064, 0, -.01},
                {0, .0952, .1064},
                {.16, .1176, .1512, 0, .01},
                {.28, .0672, .0952, 0, -.01}},
               8, ECaps::Both, .95f);
    });
    // Splits the faces along the height where the colour changes, so that the border runs
    // straight. Without it, faces across the border would be painted whole and leave a jagged
    // edge. Both lines have to name the same height.
    s.Cut({0, 1, 0}, .015f);
    s.PaintFaces([](const Vec3& p) { return p.y > .015f ? 1 : 0; });
    ShadeBelly(s, .7f, -.13f, .15f);
}

void DogNeck(Sketch& s) {
    s.In(TurnX(20), [&] { s.Loft({{-.06, .09, .12}, {.10, .0816, .0936}, {.21, .06, .066}}, 7); });
}

void DogTail(Sketch& s) {
    s.Tube({{0, 0, .02}, {0, -.02, -.09}, {0, -.12, -.18}, {0, -.22, -.20}}, {.018, .032, .034, .004}, 5);
}

void DogLeg(Sketch& s) {
    s.Loft({{-.18, .0312, .0390}, {-.05, .0468, .0715}, {.05, .0390, .0650}}, 6);
}

void DogShin(Sketch& s) {
    s.Loft({{-.18, .0270, .0297}, {.02, .0324, .0405}}, 6);
}

void DogPaw(Sketch& s) {
    s.Loft({{-.030, .0375, .0525, 0, .014}, {0, .0325, .0400, 0, .006}, {.02, .0250, .0250}}, 6);
}

void Spines(Sketch& s) {  // along the back of a dog
    for (int i = 0; i < 6; ++i) {
        // Six spines from .20 at the front to -.225 at the rear; the first and the last are
        // shorter, so the row tapers off.
        const float z = .20f - static_cast<float>(i) * .085f, tall = i == 0 || i == 5 ? .07f : .11f;
        s.In(At(0, .095f, z) * TurnX(-28), [&] { s.Loft({{-.02, .014, .026}, {tall, .002, .002}}, 4); });
    }
}

void CrocBody(Sketch& s) {
    s.In(TurnX(90), [&] {
        s.Loft({{-.62, .15, .12}, {-.35, .27, .18}, {.05, .30, .20}, {.38, .25, .17}, {.60, .15, .13}}, 10, ECaps::Both,
               .9f, 0);
    });
    // Cut and paint share the height, as with the dog, but here the back keeps slot 0 and the
    // belly gets 1.
    s.Cut({0, 1, 0}, -.05f);
    s.PaintFaces([](const Vec3& p) { return p.y > -.05f ? 0 : 1; });
    // Two rows of seven plates along the back, from .42 to -.42.
    for (const float x : {-.09f, .09f}) {
        for (int i = 0; i < 7; ++i)
            s.In(At(x, .165f, .42f - static_cast<float>(i) * .14f), [&] {
                s.Loft({{-.03, .026, .045}, {.05, .003, .010, 0, -.02}}, 4);
            });
    }
}

void CrocHead(Sketch& s) {
    s.In(TurnX(90), [&] {
        s.Loft({{-.12, .13, .12},
                {.05, .165, .115},
                {.22, .115, .075, 0, .01},
                {.55, .078, .050, 0, .016},
                {.66, .070, .045, 0, .01},
                {.69, .03, .02, 0, .01}},
               8, ECaps::Both, .85f);
    });
    s.Cut({0, 1, 0}, -.03f);
    s.PaintFaces([](const Vec3& p) { return p.y > -.03f ? 0 : 1; });
    for (const float k : {-1.0f, 1.0f}) {
        // The slot is set for each side anew: lid, eye and teeth differ, and the teeth of the
        // first side leave theirs behind.
        s.Slot(0).Ball({k * .085f, .105, .06}, {.042, .045, .050}, 1);
        s.Slot(3).Box({k * .120f, .112, .072}, {.010, .016, .014});
        s.Slot(2);
        for (int i = 0; i < 5; ++i) {
            const float z = .26f + static_cast<float>(i) * .085f;
            // The row draws in from .100 to .076 as the snout narrows. The thin end is the lower
            // one, so the teeth point down.
            s.In(At(k * (.100f - static_cast<float>(i) * .006f), -.030f, z), [&] {
                s.Loft({{-.040, .002, .002}, {.012, .012, .012}}, 4);
            });
        }
    }
}

void CrocTail(Sketch& s) {
    s.Tube({{0, .0, .08}, {0, -.02, -.30}, {0, -.10, -.75}, {0, -.20, -1.15}, {0, -.26, -1.45}},
           {.135, .125, .085, .045, .008}, 7);
    for (int i = 0; i < 7; ++i) {
        // Runs from 0 to 1, and the plates follow the drooping tail: the last one sits at height
        // -.18 and z -1.22 and is only .045 tall instead of .075.
        const float t = static_cast<float>(i) / 6;
        s.In(At(0, .10f - .28f * t, -.12f - t * 1.1f), [&] {
            s.Loft({{-.03, .014, .050}, {.075f - .03f * t, .003, .010, 0, -.03}}, 4);
        });
    }
}

void CrocLeg(Sketch& s) {
    s.Loft({{-.20, .052, .056}, {-.06, .078, .092}, {.05, .060, .075}}, 6);
}

void CrocShin(Sketch& s) {
    s.Loft({{-.17, .040, .044}, {.02, .055, .060}}, 6);
}

void CrocFoot(Sketch& s) {
    s.Loft({{-.045, .075, .090, 0, .04}, {.0, .050, .060, 0, .01}, {.02, .038, .038}}, 6);
    s.Slot(2);
    // Claws are turned slightly past level, so that they point forward and a little down.
    for (const float x : {-.045f, 0.0f, .045f})
        s.In(At(x, -.03, .125) * TurnX(100), [&] { s.Loft({{-.01, .013, .010}, {.05, .002, .002}}, 4); });
}

void GolemHips(Sketch& s) {
    Chiselled(s, {0, .02, 0}, {.20, .13, .15}, 4);
}

void GolemHead(Sketch& s) {
    Chiselled(s, {0, .10, .03}, {.13, .12, .12}, 5);
    s.Slot(1);
    // The eyes glow in the slot of the runes and reach just out of the face; moving the head stone
    // forward would bury them.
    for (const float x : {-.045f, .045f}) s.Box({x, .10, .135}, {.022, .010, .02});
    Chiselled(s.Slot(2), {.02, .205, 0}, {.09, .03, .08}, 12, 0);
}

void GolemShoulder(Sketch& s) {
    Chiselled(s, {0, -.02, 0}, {.16, .15, .15}, 6);
    Chiselled(s.Slot(2), {0, .11, 0}, {.10, .035, .09}, 13, 0);
}

void GolemArm(Sketch& s) {
    Chiselled(s, {0, -.15, 0}, {.10, .15, .10}, 7);
}

void GolemFist(Sketch& s) {
    Chiselled(s, {0, -.08, .01}, {.145, .15, .145}, 8);
    s.Slot(1).Box({0, -.08, .135}, {.05, .012, .02});
}

void GolemThigh(Sketch& s) {
    Chiselled(s, {0, -.16, 0}, {.13, .19, .13}, 10);
}

void GolemFoot(Sketch& s) {
    Chiselled(s, {0, -.02, .03}, {.14, .09, .18}, 11);
}

// Parts by name. A new function has to be entered here to be handed out. The remarks between the
// groups give the materials in the order of the slots, from 0. Entries without a third number
// leave it to the default of Part.
constexpr Part kBeastParts[] = {
    {"HorseBody", HorseBody, 60},
    {"HorseNeck", HorseNeck, 60},
    {"HorseHead", HorseHead, 60},
    {"HorseTail", HorseTail, 60},
    {"HorseArm", HorseArm},
    {"HorseShin", HorseShin},
    {"HorseHoof", HorseHoof},
    {"HorseThigh", HorseThigh},
    {"HorseGaskin", HorseGaskin},
    {"SaddleCloth", SaddleCloth, 70},
    {"Saddle", Saddle, 70},
    {"Bridle", Bridle},
    {"Trapper", Trapper, 75},
    {"DogBody", DogBody, 60},
    {"DogNeck", DogNeck},
    {"DogHead", DogHead},
    {"DogTail", DogTail},
    {"DogLeg", DogLeg},
    {"DogShin", DogShin},
    {"DogPaw", DogPaw},
    {"Spines", Spines},
    // Hide, belly, teeth, eyes.
    {"CrocBody", CrocBody, 50},
    {"CrocHead", CrocHead, 50},
    {"CrocTail", CrocTail, 50},
    {"CrocLeg", CrocLeg},
    {"CrocShin", CrocShin},
    {"CrocFoot", CrocFoot},
    // Stone, runes, moss.
    {"GolemChest", GolemChest},
    {"GolemHips", GolemHips},
    {"GolemHead", GolemHead},
    {"GolemShoulder", GolemShoulder},
    {"GolemArm", GolemArm},
    {"GolemFist", GolemFist},
    {"GolemThigh", GolemThigh},
    {"GolemFoot", GolemFoot},
};
}  // namespace

// The span refers to a table that lasts as long as the program, so callers may keep it.
std::span<const Part> PartsOfBeasts() {
    return kBeastParts;
}

}  // namespace brakken
