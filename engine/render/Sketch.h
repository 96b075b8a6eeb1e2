// A pen for meshes: stacked rings, boxes, tubes, plates and balls with few, well-chosen colours.
//
//     MeshPtr sword = MakeMesh([](Sketch& s) {
//         s.Loft({{.07f, .046f, .013f}, {.66f, .038f, .011f}, {.82f, .002f, .002f}}, 4);
//         s.Slot(2).Box({0, .055f, 0}, {.115f, .019f, .021f});
//     });
//
// Shapes are drawn as one sketches a figure from its own view: y up, z forward, x to the figure's LEFT. Build turns
// them into the engine's axes; FromSketch does so for the frames in which they are placed.
#pragma once

#include "engine/render/Mesh.h"

#include <initializer_list>
#include <span>

namespace brakken {

// Frames of a sketch, combined with *: At(0, .25f, -.13f) * TurnX(-70).
Mat4 At(const Vec3& position);
inline Mat4 At(float x, float y, float z) {
    return At(Vec3(x, y, z));
}
Mat4 TurnX(float degrees);
Mat4 TurnY(float degrees);
Mat4 TurnZ(float degrees);
Mat4 Sized(const Vec3& factors);
inline Mat4 Sized(float factor) {
    return Sized(Vec3(factor));
}

inline Vec3 FromSketch(const Vec3& point) {
    return {-point.x, point.y, point.z};
}
Mat4 FromSketch(const Mat4& frame);

// A level of a loft: a rounded outline around the upright axis.
struct Ring {
    float m_fY;
    float m_fHalfWidth;
    float m_fHalfDepth;
    float m_fX = 0;  // of its middle
    float m_fZ = 0;
    float m_fShade = 1;
    int m_iSlot = -1;  // colour of the band above it; -1 keeps the current one
};

enum class ECaps { None, Bottom, Top, Both };

// Where a drawing stood: what came after it can be changed.
struct SketchMark {
    size_t m_iPoint = 0, m_iFace = 0;
};

class Sketch {
public:
    struct Point {
        Vec3 m_vPosition;
        float m_fShade;
    };
    struct Face {
        int m_iCorners[3];
        int m_iSlot;
        Color m_Color;
        bool m_bFlat;
    };
    using PointRule = std::function<Vec3(const Vec3&)>;
    using ShadeRule = std::function<float(const Vec3&)>;

    // A far sketch comes out with fewer sides from the same calls.
    explicit Sketch(bool isFar = false) : m_bFar(isFar) {}
    bool IsFar() const { return m_bFar; }

    // Colour of what follows: a slot, or a colour of its own.
    Sketch& Slot(int slot);
    Sketch& Paint(const Color& color);
    Sketch& Paint(uint32_t rgb, float material = 0) { return Paint(Hex(rgb, material)); }
    // Facets keep their own normals, as on rocks and leaves.
    Sketch& Flat(bool flat = true);
    // Neighbouring faces within this angle share a normal.
    Sketch& Crease(float degrees);

    // Draws what `draw` draws in a frame of its own.
    template <class F>
    void In(const Mat4& frame, F&& draw) {
        const Mat4 outer = m_Frame;
        m_Frame = outer * frame;
        draw();
        m_Frame = outer;
    }
    const Mat4& Frame() const { return m_Frame; }

    // Rings joined along y. A point of a ring is (±|cos|^roundness, ±|sin|^roundness): 1 is round, 0.8 squarish. With
    // phase 0.5 a flat side faces forward.
    void Loft(std::vector<Ring> rings, int sides, ECaps caps = ECaps::Both, float roundness = 1, float phase = 0.5f);
    // Round rings from pairs of height and radius.
    void Lathe(std::initializer_list<Vec2> profile, int sides, ECaps caps = ECaps::Both);
    // `top` stretches the upper face; the shades are those of the lower and upper corners.
    void Box(const Vec3& center, const Vec3& half, const Vec2& top = Vec2(1), float shadeBelow = 1,
             float shadeAbove = 1);
    void ChamferedBox(const Vec3& center, const Vec3& half, float chamfer, const Vec2& top = Vec2(1));
    // A plate in the xy plane, thinned from `thickness` to `edge` at its outline, the bevel reaching `inset` of the way
    // to `center`.
    void Plate(const std::vector<Vec2>& outline, float thickness, float edge, float inset, const Vec2& center = Vec2(0),
               float shade = 1);
    void Tube(const std::vector<Vec3>& points, const std::vector<float>& radii, int sides, bool capped = true);
    // Geodesic ball of 20, 80 or 320 triangles for detail 0, 1, 2; the rules get points of the unit ball.
    void Ball(const Vec3& center, const Vec3& radii, int detail, const PointRule& warp = nullptr,
              const ShadeRule& shade = nullptr);
    // A flat convex patch of any outline.
    void Patch(const std::vector<Vec3>& outline, float shade = 1);
    // An oval facing forward, such as an eye.
    void Oval(const Vec3& center, const Vec2& half, int corners);

    // By hand: corners counter-clockwise seen from outside.
    int Add(const Vec3& point, float shade = 1);
    void Triangle(int a, int b, int c);
    void Quad(int a, int b, int c, int d);

    // Changes to what was drawn since a mark.
    using Mark = SketchMark;
    Mark Here() const { return {m_pPoints.size(), m_pFaces.size()}; }
    void Warp(const PointRule& rule, Mark from = {});              // moves the points, in the outermost frame
    void Shade(const ShadeRule& rule, Mark from = {});             // multiplies their shade
    void Cut(const Vec3& normal, float distance, Mark from = {});  // splits faces along a plane
    // Gives faces the slot that the rule names for their middle; -1 leaves them.
    void PaintFaces(const std::function<int(const Vec3&)>& slotAt, Mark from = {});
    void TurnOutward(const Vec3& center, Mark from = {});  // for convex pieces drawn in any order
    void DropFaces(const std::function<bool(const Vec3&)>& isGone, Mark from = {});
    Vec3 MiddleOf(const Face& face) const;
    Vec3 NormalOf(const Face& face) const;
    std::vector<Point>& Points() { return m_pPoints; }
    std::vector<Face>& Faces() { return m_pFaces; }

    // `softness` bends normals away from `center`, as in tree crowns.
    std::shared_ptr<Mesh> Build(float softness = 0, const Vec3& center = Vec3(0)) const;

private:
    std::vector<Point> m_pPoints;
    std::vector<Face> m_pFaces;
    Mat4 m_Frame{1};
    int m_iSlot = 0;
    Color m_Color;
    float m_fCrease = 52;
    bool m_bFlat = false;
    bool m_bFar = false;
};

// Draws a sketch twice, near and far. Plants keep their form for longer than other things of their size.
MeshPtr MakeMesh(const std::function<void(Sketch&)>& draw, bool isPlant = false);

}  // namespace brakken
