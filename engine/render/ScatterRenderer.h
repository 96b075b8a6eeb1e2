// Many small things that never move, such as grass: kept in squares, of which only the near ones are drawn.
#pragma once

#include "engine/render/Renderer.h"

#include <functional>
#include <map>
#include <memory>
#include <utility>
#include <vector>

namespace brakken {

struct Instance;

class ScatterRenderer : public Renderer {
public:
    ScatterRenderer() { m_bCastsShadows = false; }
    void Collect(DrawList& list) override;

    float m_fSpecksDistance = 1e9f;  // from here on the far meshes of far meshes are drawn
    float m_fPlantSize = 1;          // of trees: on weak phones small ones lose their details sooner

    void Add(const MeshPtr& mesh, const Mat4& place, const MeshColors& colors);
    void Clear() { m_pSquares.clear(); }

    // For lands too large to be covered at once: `fill` adds what lies in a square when it first comes near.
    using Filler = std::function<void(const Vec2& from, const Vec2& to)>;
    void FillOnSight(const Vec2& from, const Vec2& to, Filler fill);

private:
    void FillAround(const Vec3& eye, float reach);
    void CollectOne(DrawList& list, const Mesh& mesh, const Instance& instance, uint32_t seenBy, float far) const;

    Filler m_pFill;
    Vec2 m_vUnfilledFrom{0};
    Int2 m_vUnfilledCount{0};
    std::vector<bool> m_bFilled;

    struct Square;
    std::map<std::pair<int, int>, std::shared_ptr<Square>> m_pSquares;
};

}  // namespace brakken
