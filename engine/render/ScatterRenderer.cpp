/*
 * Draws many copies of a few meshes, such as grass and trees, by sorting them into squares of 16 m
 * and mostly choosing the detail for a whole square at once. Add puts an instance into the square
 * below its position, and FillAround asks the filler to supply squares as they come into reach.
 * Collect measures the distance to each square, drops what is too far or unseen and leaves the
 * rest to the square's own methods. Near things that give way go one by one through CollectOne
 * instead. In seenBy, bit 0 stands for the picture and the other bits for shadows.
 */
#include "engine/render/ScatterRenderer.h"

#include "engine/render/Coarse.h"
#include "engine/render/DrawList.h"
#include "engine/render/Speck.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

// Whether the shadow of a far tree is as good as its speck's: bare trees and palms have a shape.
bool HasSolidCrown(const Mesh& farTree) {
    constexpr size_t kLeafy = 200, kCone = 12;  // triangles
    // A far tree of 150 triangles whose speck has 20 fails both tests; with 250 triangles, or a
    // speck of 8, it passes. True also promises that m_pFar isn't null, and callers rely on that.
    return farTree.m_pFar && (farTree.Triangles() > kLeafy || farTree.m_pFar->Triangles() < kCone);
}

}  // namespace

// 16 m wide; its instances are ready to be copied.
struct ScatterRenderer::Square {
    static constexpr float kSize = 16;
    struct Kind {
        MeshPtr m_pMesh;
        std::vector<Instance> m_pInstances;

        // The first instance's scale stands for the whole kind. There must be one: Add keeps to
        // this by adding an instance right after making a kind.
        float Radius() const {
            return glm::length(m_pMesh->m_Bounds.Size()) * 0.5f * m_pInstances.front().Place().LargestScale();
        }
    };
    Box m_Bounds;
    std::vector<Kind> m_pKinds;

    // Trees far away are specks; even farther plain ones; and then every second stands for two, or one for four or
    // eight.
    enum EWood { Specks, Plain, Sparse, Sparser, Sparsest, WoodCount };
    struct Shape {
        const Mesh* m_pMesh;
        std::vector<Instance> m_pInstances;
    };
    std::vector<Shape> m_pWoods[WoodCount];  // made on first sight
    const std::vector<Shape>& Wood(EWood wood);

    // The first kind speaks for the whole square: a wood has a far version, and that one has a
    // speck.
    bool IsWood() const {
        const MeshPtr& far = m_pKinds.front().m_pMesh->m_pFar;
        return far && far->m_pFar;
    }
    void AddForMap(DrawList& list, EShader shader) const;
    void AddGrass(DrawList& list, float far, float visible) const;
    void AddWood(DrawList& list, EShader shader, float distance, float specks, uint32_t seenBy);
    void AddFar(DrawList& list, EShader shader, float distance, float far, float specks, float detail,
                uint32_t seenBy) const;
    void AddTrees(DrawList& list, EShader shader, float distance, float far, uint32_t seenBy) const;
};

// A list is made once and kept, so it holds the trees that the square had at that moment.
const std::vector<ScatterRenderer::Square::Shape>& ScatterRenderer::Square::Wood(EWood wood) {
    std::vector<Shape>& shapes = m_pWoods[wood];
    if (!shapes.empty()) return shapes;
    constexpr struct {
        size_t m_iStep;
        float m_fWidth;  // they overlap
    } kWoods[WoodCount] = {{1, 1}, {1, 1}, {2, 1.3f}, {4, 1.6f}, {8, 2.2f}};
    const auto [step, width] = kWoods[wood];
    // Counts on from kind to kind, so that thinning doesn't begin anew with each: of three trees
    // and then two, step 2 keeps numbers 0, 2 and 4.
    size_t next = 0;
    for (const Kind& kind : m_pKinds) {
        const Speck& speck = Speck::Of(kind.m_pMesh->m_pFar ? *kind.m_pMesh->m_pFar : *kind.m_pMesh, true);
        const Mesh* mesh = &speck.Shape(wood != Specks);
        // Kinds whose specks have the same shape share one entry, and so one call of AddMany.
        auto shape = std::ranges::find(shapes, mesh, &Shape::m_pMesh);
        if (shape == shapes.end()) shape = shapes.insert(shapes.end(), {mesh, {}});
        for (const Instance& tree : kind.m_pInstances) {
            if (next++ % step != 0) continue;
            // Dress changes a copy, so the square's own instances stay as they are for nearer
            // views. The greater width fills the gaps of the trees left out.
            speck.Dress(shape->m_pInstances.emplace_back(tree), width);
        }
    }
    return shapes;
}

void ScatterRenderer::Square::AddForMap(DrawList& list, EShader shader) const {
    for (const Kind& kind : m_pKinds) {
        // The 1 at the end means the picture alone: a map gets no shadows from here.
        list.AddMany(list.ForMap(*kind.m_pMesh, kind.Radius()), shader, kind.m_pInstances, 1);
    }
}

void ScatterRenderer::Square::AddGrass(DrawList& list, float far, float visible) const {
    for (const Kind& kind : m_pKinds) {
        // With far at 40 and visible at 60, the mesh covers 0 to 40 m and its far version 40 to 60
        // m. A kind without a far version keeps its mesh all the way.
        const float change = kind.m_pMesh->m_pFar ? far : visible;
        list.AddBetween(*kind.m_pMesh, EShader::Plant, kind.m_pInstances, 0, change);
        // Also keeps null from the next line: without a far version, the two are equal.
        if (change == visible) continue;
        list.AddBetween(*kind.m_pMesh->m_pFar, EShader::Plant, kind.m_pInstances, change, visible);
    }
}

void ScatterRenderer::Square::AddWood(DrawList& list, EShader shader, float distance, float specks, uint32_t seenBy) {
    constexpr float kFrom[] = {0, 2.2f, 3.8f, 6, 9};  // times the distance of specks
    static_assert(std::size(kFrom) == WoodCount);
    // Goes from the sparsest down to the first whose distance is reached. With specks at 100 m, a
    // square at 400 m is short of 900 and 600 but past 380, so it gets Sparse.
    int wood = WoodCount - 1;
    while (wood > 0 && distance < specks * kFrom[wood]) --wood;
    const auto add = [&](EWood which, uint32_t seen) {
        // Leaves before Wood is called, so a list that nobody sees isn't built.
        if (!seen) return;
        for (const Shape& shape : Wood(which)) list.AddMany(*shape.m_pMesh, shader, shape.m_pInstances, seen);
    };
    add(static_cast<EWood>(wood), seenBy & 1);
    // Shadows take all trees in their plain shape at whatever distance, so they don't change when
    // the picture's wood thins out.
    add(Plain, seenBy & ~1u);
}

void ScatterRenderer::Square::AddFar(DrawList& list, EShader shader, float distance, float far, float specks,
                                     float detail, uint32_t seenBy) const {
    for (const Kind& kind : m_pKinds) {
        const Mesh* mesh = kind.m_pMesh.get();
        // Each distance passed leads one version down, as long as there is one. With 18 and 60, a
        // square at 40 m takes the first far version and one at 70 m the second.
        for (const float from : {far, specks}) {
            if (distance > from && mesh->m_pFar) mesh = mesh->m_pFar.get();
        }
        // The distance is counted in radii, so large things keep their details longer: 60 m is 20
        // for a radius of 3 m, but only 10 for 6 m.
        mesh = &CoarseAt(*mesh, distance / (kind.Radius() * detail));
        list.AddMany(*mesh, shader, kind.m_pInstances, seenBy);
    }
}

void ScatterRenderer::Square::AddTrees(DrawList& list, EShader shader, float distance, float far,
                                       uint32_t seenBy) const {
    for (const Kind& kind : m_pKinds) {
        const Mesh* mesh = distance > far ? kind.m_pMesh->m_pFar.get() : kind.m_pMesh.get();
        if (seenBy & 1) list.AddMany(*mesh, shader, kind.m_pInstances, 1);
        // Only the shadows change to the simpler version; the picture has had its mesh in the line
        // above.
        if (list.m_bSparing && HasSolidCrown(*mesh)) mesh = mesh->m_pFar.get();
        if (seenBy & ~1u) list.AddMany(*mesh, shader, kind.m_pInstances, seenBy & ~1u);
    }
}

void ScatterRenderer::Add(const MeshPtr& mesh, const Mat4& place, const MeshColors& colors) {
    const Vec3 position(place[3]);
    // Rounds down rather than towards zero: x = -1 belongs to cell -1, or the cells beside zero
    // would run together.
    const Int2 cell(std::floor(position.x / Square::kSize), std::floor(position.z / Square::kSize));
    std::shared_ptr<Square>& square = m_pSquares[{cell.x, cell.y}];
    if (!square) square = std::make_shared<Square>();
    auto& kinds = square->m_pKinds;
    auto kind = std::ranges::find(kinds, mesh, &Square::Kind::m_pMesh);
    if (kind == kinds.end()) kind = kinds.insert(kinds.end(), {mesh, {}});
    Instance instance;
    instance.SetPlace(Placement::Of(place));
    std::ranges::transform(colors, instance.m_iColors, PackColor);
    kind->m_pInstances.push_back(instance);
    // The whole diagonal, not half of it, because position is the mesh's origin and needn't be its
    // middle. However it is turned, the mesh stays within this as long as its origin lies in its
    // bounds.
    const Vec3 reach(glm::length(mesh->m_Bounds.Size()) * instance.Place().LargestScale());
    square->m_Bounds.Add(position - reach);
    square->m_Bounds.Add(position + reach);
}

void ScatterRenderer::FillOnSight(const Vec2& from, const Vec2& to, Filler fill) {
    m_vUnfilledFrom = from;
    // Rounded up: 100 m need 7 squares, and the last one reaches past `to`, up to 112 m.
    m_vUnfilledCount = Int2(glm::ceil((to - from) / Square::kSize));
    m_bFilled.assign(static_cast<size_t>(m_vUnfilledCount.x) * static_cast<size_t>(m_vUnfilledCount.y), false);
    m_pFill = std::move(fill);
}

void ScatterRenderer::FillAround(const Vec3& eye, float reach) {
    const Vec2 middle = Vec2(eye.x, eye.z) - m_vUnfilledFrom;
    // Clamped to the area on both sides; if the eye is too far outside it, first lies beyond last
    // and the loops do nothing.
    const Int2 first = glm::max(Int2(glm::floor((middle - reach) / Square::kSize)), Int2(0));
    const Int2 last = glm::min(Int2(glm::floor((middle + reach) / Square::kSize)), m_vUnfilledCount - 1);
    for (int z = first.y; z <= last.y; ++z) {
        for (int x = first.x; x <= last.x; ++x) {
            const auto index = static_cast<size_t>(z * m_vUnfilledCount.x + x);
            if (m_bFilled[index]) continue;
            // Marked before the call, so a square is asked for once, even if the filler fails.
            m_bFilled[index] = true;
            const Vec2 corner = m_vUnfilledFrom + Vec2(x, z) * Square::kSize;
            m_pFill(corner, corner + Square::kSize);
        }
    }
}

void ScatterRenderer::Collect(DrawList& list) {
    constexpr float kNearby = 2.5f;    // times the distance of far versions
    constexpr float kTufts = 2.2f;     // the same of grass, of which each tuft has its own
    constexpr float kInWoods = 0.72f;  // models of woods have more trees in sight than real ones
    const float visible = m_fVisibleDistance * list.m_fScatterFactor;
    const EShader shader = m_pMaterial->m_eShader;
    const bool isGrass = shader == EShader::Plant, isForMap = list.m_fPixelsPerMetre > 0;
    // Stands before the loop over the squares, so what a filler adds now can be seen in this same
    // frame. Drawing a map fills nothing.
    if (m_pFill && !isForMap) FillAround(list.Eye(), visible);
    if (isGrass) list.m_fScatterEnd = std::max(list.m_fScatterEnd, visible);
    const float small = list.m_bSparing ? m_fPlantSize : 1, far = m_fFarDistance * list.m_fFarFactor * small;
    constexpr float kTenPixels = 400;  // metres from which a tree of full size is no higher
    // The nearest limit wins. For a plant size of 0.5 on a weak phone, with m_fSpecksDistance 500,
    // m_fSpecksFrom 120 and a factor of 1, these are 500, 200 and 120 * 0.72 * 0.5, so specks
    // begin at 43.2 m.
    const float specks =
        std::min(std::min(m_fSpecksDistance, m_bGivesWay ? kTenPixels * m_fPlantSize : 1e9f) * list.m_fFarFactor,
                 m_bGivesWay ? list.m_fSpecksFrom * (small < 1 ? kInWoods * small : 1) : m_fSpecksDistance);
    constexpr float kHamlets = 0.7f;  // hundreds are in sight: too much detail for weak phones
    const float detail = list.m_fFarFactor * (list.m_bSparing && m_bGivesWay ? kHamlets : 1);
    constexpr float kSoftShadows = 23;  // metres up to which one sees them from above
    const float nearby = std::max(far * kNearby, m_fDiscRadius > 0 ? kSoftShadows : 0);
    for (const auto& [cell, square] : m_pSquares) {
        const Vec3 center = square->m_Bounds.Center();
        const float radius = glm::length(square->m_Bounds.Size()) * 0.5f;
        // Measured to the ball around the square, so it is negative while the eye is inside.
        const float distance = glm::length(center - list.Eye()) - radius;
        if (distance > visible) continue;
        const uint32_t seenBy = list.See(square->m_Bounds, m_bCastsShadows);
        if (!seenBy) continue;
        if (isForMap) {
            square->AddForMap(list, shader);
        } else if (isGrass) {
            square->AddGrass(list, far * kTufts, visible);
        } else if (m_bGivesWay && distance < nearby) {
            for (const Square::Kind& kind : square->m_pKinds) {
                for (const Instance& instance : kind.m_pInstances)
                    CollectOne(list, *kind.m_pMesh, instance, seenBy, far);
            }
        } else if (!m_bGivesWay || !square->IsWood()) {
            // Takes whatever doesn't give way, and squares whose first kind lacks a speck; the two
            // branches below count on far versions.
            square->AddFar(list, shader, distance, far, specks, detail, seenBy);
        } else if (distance > specks) {
            square->AddWood(list, shader, distance, specks, seenBy);
        } else {
            square->AddTrees(list, shader, distance, far, seenBy);
        }
    }
}

// What may stand before the one whom the camera follows.
void ScatterRenderer::CollectOne(DrawList& list, const Mesh& mesh, const Instance& instance, uint32_t seenBy,
                                 float far) const {
    constexpr float kChange = 4;  // metres over which the far version takes over
    const Placement place = instance.Place();
    const float scale = place.LargestScale();
    const Vec3 center = place * mesh.m_Bounds.Center(), half = mesh.m_Bounds.Size() * 0.5f * scale;
    // Narrows the square's answer to this one instance. The radius also covers the soft disc,
    // which may be in sight when the mesh isn't.
    seenBy &= list.See(center, std::max(glm::length(half), m_fDiscRadius * scale * 2), m_bCastsShadows);
    if (!seenBy) return;
    if (m_fDiscRadius > 0 && seenBy & 1) list.AddFootShadow(place * Vec3(0), m_fDiscRadius * scale);
    // Counted from far on, so it is negative while the near version stands alone. With far at 18
    // m, the far version's share is 0 at 18 m, a half at 20 m and 1 from 22 m.
    const float distance = glm::length(center - list.Eye()) - far;
    constexpr float kNearShadow = 2;  // times the distance of far versions
    if (list.m_bSparing && distance > far * kNearShadow && mesh.m_pFar && HasSolidCrown(*mesh.m_pFar)) {
        if (seenBy & ~1u) list.AddSpeck(mesh, m_pMaterial->m_eShader, instance, seenBy & ~1u);
        // The speck has thrown the shadow, so only the picture is left for the call below.
        seenBy &= 1;
    }
    list.AddByDistance(mesh, Clamp01(distance / kChange), m_pMaterial->m_eShader, instance, seenBy,
                       list.OpacityOf(center, half * kRound, place));
}

}  // namespace brakken
