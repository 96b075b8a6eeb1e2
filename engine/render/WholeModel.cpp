/*
 * Joins the parts of a model into one mesh whose vertices carry their final colour and, in the
 * slot, the number of their bone. WholeOf does this once for each living model, with a second join
 * of the far meshes attached as m_pFar.
 */
#include "engine/render/WholeModel.h"

#include <algorithm>
#include <cstring>
#include <unordered_map>

namespace brakken {

void AddPart(Mesh& whole, const ModelPart& part, const Mesh& mesh, int slot) {
    const auto first = static_cast<uint32_t>(whole.m_pVertices.size());
    const Placement& frame = part.m_Frame;
    // Takes a copy of each vertex, so the part's mesh, which others may share, stays as it is.
    for (Vertex vertex : mesh.m_pVertices) {
        if (part.m_bFramed) {
            const Vec3 normal = vertex.Normal();
            vertex.m_vPosition = frame * vertex.m_vPosition;
            // The rows without their offset turn the normal; a scaled frame changes its length, so
            // it is normalised again.
            vertex.SetNormal(
                Normalized(Vec3(glm::dot(Vec3(frame.m_vRows[0]), normal), glm::dot(Vec3(frame.m_vRows[1]), normal),
                                glm::dot(Vec3(frame.m_vRows[2]), normal))));
        }
        if (vertex.m_iSlot < kColorSlots) {
            // The colour has to be fetched before the slot is overwritten with the bone's.
            std::memcpy(vertex.m_iColor, &part.m_iColors[vertex.m_iSlot], sizeof vertex.m_iColor);
        }
        vertex.m_iSlot = static_cast<uint8_t>(slot);
        whole.m_pVertices.push_back(vertex);
    }
    // Index 2 of a part that follows 100 vertices becomes 102.
    for (const uint32_t index : mesh.m_pIndices) whole.m_pIndices.push_back(first + index);
}

namespace {
std::shared_ptr<Mesh> Join(const Model& model, bool isFar) {
    auto whole = std::make_shared<Mesh>();
    const auto meshOf = [isFar](const ModelPart& part) -> const Mesh& {
        // A part without a far mesh joins the far one with its near mesh.
        return isFar && part.m_pMesh->m_pFar ? *part.m_pMesh->m_pFar : *part.m_pMesh;
    };
    size_t vertices = 0, indices = 0;
    for (const ModelPart& part : model.m_pParts) {
        vertices += meshOf(part).m_pVertices.size();
        indices += meshOf(part).m_pIndices.size();
    }
    whole->m_pVertices.reserve(vertices);
    whole->m_pIndices.reserve(indices);
    for (const ModelPart& part : model.m_pParts) AddPart(*whole, part, meshOf(part), kOwnColor + part.m_iBone);
    // The bounds are the cube around the model's own ball, not measured from the vertices.
    whole->m_Bounds.Add(model.m_vMiddle - model.m_fRadius);
    whole->m_Bounds.Add(model.m_vMiddle + model.m_fRadius);
    return whole;
}
}  // namespace

const Mesh& WholeOf(const ModelPtr& model) {
    struct Known {
        std::weak_ptr<const Model> m_pModel;  // another may come to lie in its place
        MeshPtr m_pWhole;
    };
    static std::unordered_map<const Model*, Known> all;
    Known& known = all[model.get()];
    // A new entry holds an empty weak pointer, which counts as expired too.
    if (known.m_pModel.expired()) {
        // Drops the meshes of models that are gone. Its own entry is spared, so the reference to
        // it stays valid.
        std::erase_if(all, [&](const auto& one) { return one.first != model.get() && one.second.m_pModel.expired(); });
        const std::shared_ptr<Mesh> whole = Join(*model, false);
        whole->m_pFar = Join(*model, true);
        known = {model, whole};
    }
    return *known.m_pWhole;
}

}  // namespace brakken
