/*
 * Reduces a mesh to a stock shape, the stretch that fits the shape to it and its mean colour. The
 * constructor measures the mesh, picks one of the shared shapes and sums what each colour slot
 * contributes. Of builds this once for a mesh and keeps it in the mesh's uploaded data. From there
 * Dress rewrites an instance so that it can be drawn with the shape, while Bake applies the same
 * stretch and colour to a copy of the shape's vertices.
 */
#include "engine/render/Speck.h"

#include "engine/render/DrawList.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
// Dress and Bake both darken the stem by this, so a drawn speck and a baked one agree.
constexpr float kStemShade = 0.5f;

struct SpeckRing {
    float m_fHeight, m_fWidth;
};

// Rings between two tips, one high and one unit wide. Slot 1 is a stem, so high.
MeshPtr MakeShape(int sides, float foot, std::initializer_list<SpeckRing> rings, float stem) {
    auto mesh = std::make_shared<Mesh>();
    const auto add = [&](const Vec3& place, const Vec3& normal, float shade, uint8_t slot = 0) {
        Vertex vertex;
        vertex.m_vPosition = place;
        vertex.SetNormal(glm::normalize(normal));
        vertex.SetShade(shade);
        vertex.m_iSlot = slot;
        mesh->m_pVertices.push_back(vertex);
        return static_cast<uint32_t>(mesh->m_pVertices.size() - 1);
    };
    // The lower tip has to be vertex 0, because corner() counts the rings from 1.
    const uint32_t below = add({0, foot, 0}, {0, -1, 0}, .7f);
    for (const SpeckRing& ring : rings) {
        for (int i = 0; i < sides; ++i) {
            const float angle = 2 * kPi * static_cast<float>(i) / static_cast<float>(sides);
            const Vec3 out(std::cos(angle), 0, std::sin(angle));
            // The higher a ring lies, the more its normals tilt upward and the lighter it is: at
            // height 0.5 the shade is 0.89.
            add(out * ring.m_fWidth + Vec3(0, ring.m_fHeight, 0), out + Vec3(0, ring.m_fHeight, 0),
                .78f + .22f * ring.m_fHeight);
        }
    }
    const uint32_t top = add({0, 1, 0}, {0, 1, 0}, 1);
    const auto corner = [&](uint32_t ring, int i) {
        // The remainder closes the ring: with 5 sides, i = 5 in ring 1 gives 1 + 5 + 0 = 6, that
        // ring's first corner.
        return 1 + ring * static_cast<uint32_t>(sides) + static_cast<uint32_t>(i % sides);
    };
    // Needs at least one ring, or the unsigned difference would wrap. With a single ring the loop
    // between rings is skipped and the two fans meet at it.
    const auto last = static_cast<uint32_t>(rings.size() - 1);
    for (int i = 0; i < sides; ++i) {
        mesh->m_pIndices.insert(mesh->m_pIndices.end(), {below, corner(0, i + 1), corner(0, i)});
        for (uint32_t ring = 0; ring < last; ++ring) {
            const uint32_t a = corner(ring, i), b = corner(ring, i + 1), c = corner(ring + 1, i + 1),
                           d = corner(ring + 1, i);
            mesh->m_pIndices.insert(mesh->m_pIndices.end(), {a, b, c, a, c, d});
        }
        mesh->m_pIndices.insert(mesh->m_pIndices.end(), {top, corner(last, i), corner(last, i + 1)});
    }
    // The stem is one triangle that stands on its point and widens to 0.28 at the height of the
    // stem. A braced list is evaluated from left to right, so its corners are added in that order.
    if (stem > 0) {
        const uint32_t ground = add({0, 0, 0}, {0, 1, -1}, 1, 1);
        mesh->m_pIndices.insert(mesh->m_pIndices.end(), {ground, add({-.14f, stem, 0}, {-1, 0, 0}, 1, 1),
                                                         add({.14f, stem, 0}, {1, 0, 0}, 1, 1)});
    }
    mesh->UpdateBounds();
    return mesh;
}

// The lowest byte is red, the highest alpha; a byte of 128 becomes about 0.5.
Color Unpacked(uint32_t color) {
    const auto part = [&](int shift) { return static_cast<float>(color >> shift & 255) / 255.0f; };
    return {part(0), part(8), part(16), part(24)};
}

Color Sum(const Color& a, const Color& b, float share) {
    return {a.r + b.r * share, a.g + b.g * share, a.b + b.b * share, a.a + b.a * share};
}
}  // namespace

Speck::Speck(const Mesh& mesh, bool isPlant) {
    // Built once and shared by every speck, which is why shapes can be told apart below by
    // comparing pointers.
    static const MeshPtr crown = MakeShape(5, .26f, {{.5f, 1}, {.8f, .74f}}, .42f),
                         cone = MakeShape(5, .12f, {{.2f, 1}}, .42f), palm = MakeShape(5, .88f, {{.8f, 1}}, .9f),
                         lump = MakeShape(5, 0, {{.02f, .9f}, {.9f, .85f}}, 0);
    static const MeshPtr plainCrown = MakeShape(4, .1f, {{.62f, 1}}, 0), plainCone = MakeShape(3, 0, {{.1f, 1}}, 0),
                         plainLump = MakeShape(4, 0, {{.3f, 1}}, 0);
    const Vec3 size = mesh.m_Bounds.Size(), foot = mesh.m_Bounds.Center() - Vec3(0, size.y / 2, 0);
    // Nobody sees a tree from below, where no snow lies.
    const auto isSeen = [isPlant](const Vertex& vertex) { return !isPlant || vertex.Normal().y > -.5f; };
    // At least 1, so that a mesh without a seen vertex doesn't divide by zero.
    const auto count = std::max(1.0f, static_cast<float>(std::ranges::count_if(mesh.m_pVertices, isSeen)));
    const float tree = (size.x + size.z) * .21f;  // half of its width
    float heights = 0;
    for (const Vertex& vertex : mesh.m_pVertices) heights += vertex.m_vPosition.y - foot.y;
    // True when the mean height of the vertices is above 80% of the whole: over 8 for a plant 10
    // high.
    const bool isPalm = heights > .8f * size.y * static_cast<float>(mesh.m_pVertices.size());  // all leaves are on top
    // For a plant 4 wide and 4 deep, tree is 1.68: below 2.94 high it is a lump, above 5.88 a
    // cone, between them a crown. The palm is tested before the cone, or a tall one would become a
    // cone.
    m_pShape = !isPlant || size.y < tree * 3.5f / 2 ? lump : isPalm ? palm : size.y > 3.5f * tree ? cone : crown;
    m_pPlain = m_pShape == cone ? plainCone : m_pShape == crown ? plainCrown : m_pShape == palm ? palm : plainLump;

    // As wide as its outline is on the whole: a bow is a thin thing, however far it bends.
    Vec2 outline(0);
    for (size_t i = 0; i + 2 < mesh.m_pIndices.size(); i += 3) {
        const auto at = [&](size_t corner) { return mesh.m_pVertices[mesh.m_pIndices[i + corner]].m_vPosition; };
        // The cross product is twice the triangle's area, and front and back both count, hence the
        // quarter. A closed box 2 wide and 3 high sums to 24 in z, which gives 6, its area seen
        // from the front.
        const Vec3 face = glm::cross(at(1) - at(0), at(2) - at(0));
        outline += glm::abs(Vec2(face.z, face.x)) * .25f;  // each half is seen from its side
    }
    for (const Vertex& vertex : mesh.m_pVertices) {
        if (!isSeen(vertex)) continue;
        // Already divided by the count, so Mean has only to add up.
        const float share = static_cast<float>(vertex.m_iShade) / 200.0f / count;
        // Slot colours differ between instances, so just their weight is kept; a vertex's own
        // colour can be summed now.
        if (vertex.m_iSlot < kColorSlots) {
            m_fShares[vertex.m_iSlot] += share;
        } else {
            const auto part = [&](int i) { return static_cast<float>(vertex.m_iColor[i]) / 255.0f; };
            m_Own = Sum(m_Own, {part(0), part(1), part(2), part(3)}, share);
        }
    }
    constexpr float kThinnest = .02f;
    // Area over twice the height is half the mean width: 6 / (2 * 3) = 1 for that box. The upper
    // limit includes kThinnest too, so it can't fall below the lower one for a flat thing. A
    // cone's outline is a triangle, so area over height is already half its base; its height can't
    // be 0, being more than 3.5 times tree.
    const Vec2 half = m_pShape == lump   ? glm::clamp(outline / (2 * std::max(size.y, kThinnest)), Vec2(kThinnest),
                                                      Vec2(size.x, size.z) * .5f + kThinnest)
                      : m_pShape == cone ? glm::min(outline / size.y, Vec2(tree))  // a bare one is all stem
                                         : Vec2(tree);
    m_Stretch = {{{half.x, 0, 0, foot.x}, {0, size.y, 0, foot.y}, {0, 0, half.y, foot.z}}};
}

const Speck& Speck::Of(const Mesh& mesh) {
    // Counts as a plant when its far mesh has a far mesh in turn.
    return Of(mesh, mesh.m_pFar && mesh.m_pFar->m_pFar);
}

const Speck& Speck::Of(const Mesh& mesh, bool isPlant) {
    if (!mesh.m_pUploaded) mesh.m_pUploaded = std::make_shared<UploadedMesh>();
    std::shared_ptr<const Speck>& kept = mesh.m_pUploaded->m_pSpeck;
    // The first call decides isPlant for this mesh; later calls get the same speck whatever they
    // pass.
    if (!kept) kept = std::make_shared<Speck>(mesh, isPlant);
    return *kept;
}

Color Speck::Mean(const Color (&slots)[kColorSlots]) const {
    Color mean = m_Own;
    for (int i = 0; i < kColorSlots; ++i) mean = Sum(mean, slots[i], m_fShares[i]);
    return mean;
}

void Speck::Dress(Instance& instance, float width) const {
    Color slots[kColorSlots];
    // All slots are read before two of them are overwritten. The shapes use slots 0 and 1, so the
    // others may keep their old colours.
    std::ranges::transform(instance.m_iColors, slots, Unpacked);
    const Color mean = Mean(slots);
    instance.m_iColors[0] = PackColor(mean);
    instance.m_iColors[1] = PackColor({mean.r * kStemShade, mean.g * kStemShade, mean.b * kStemShade, 0});
    Placement stretch = m_Stretch;
    stretch.m_vRows[0].x *= width;
    stretch.m_vRows[2].z *= width;
    // The stretch applies first, then the thing's own place. It is multiplied into the instance,
    // so a second call on the same one would stretch it again.
    instance.SetPlace(instance.Place() * stretch);
}

std::shared_ptr<Mesh> Speck::Bake() const {
    auto mesh = std::make_shared<Mesh>(*m_pShape);
    // The copy would otherwise share the uploaded data of the stock shape.
    mesh->m_pUploaded = nullptr;
    const Color mean = Mean({});
    for (Vertex& vertex : mesh->m_pVertices) {
        const float light = vertex.m_iSlot == 1 ? kStemShade : 1;
        vertex.m_vPosition = m_Stretch * vertex.m_vPosition;
        vertex.SetColor({mean.r * light, mean.g * light, mean.b * light, mean.a});
        // Marks the vertex as carrying its own colour, since no instance will supply one.
        vertex.m_iSlot = kOwnColor;
    }
    mesh->UpdateBounds();
    return mesh;
}

}  // namespace brakken
