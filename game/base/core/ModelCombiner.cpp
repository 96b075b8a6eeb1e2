/*
 * Builds one model from several by matching bone names. The skeleton's objects become the bones,
 * the sources' parts are hung on them, meshes are merged if wanted, and bones without use are
 * dropped before a new renderer takes the model. The bones must be there before the parts, which
 * look them up, and dropping comes last because it renumbers what the parts point to.
 */
#include "game/base/core/ModelCombiner.h"

#include "engine/platform/Log.h"
#include "engine/render/WholeModel.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <map>

namespace brakken {

namespace {

// Adds all below `top`, but not `top` itself. A bone is added before its children, so a parent's
// index is always lower than theirs; KeepUsedBones relies on this.
void AddBones(const Transform& top, int parent, std::vector<ModelBone>& bones) {
    for (const Transform* child : top.Children()) {
        const int index = static_cast<int>(bones.size());
        bones.push_back({child->GetObject().Name(), parent, child->LocalPosition(), child->LocalRotation()});
        AddBones(*child, index, bones);
    }
}

// Without the bones that carry nothing.
void KeepUsedBones(Model& model) {
    // A part keeps its bone and all bones above it, since a bone's place is relative to its
    // parent. Every part must have a bone here; Combine has already left out the others.
    std::vector<bool> isUsed(model.m_pBones.size());
    for (const ModelPart& part : model.m_pParts) {
        for (int bone = part.m_iBone; bone >= 0; bone = model.m_pBones[static_cast<size_t>(bone)].m_iParent) {
            isUsed[static_cast<size_t>(bone)] = true;
        }
    }
    std::vector<int> newIndex(model.m_pBones.size(), -1);
    std::vector<ModelBone> kept;
    for (size_t i = 0; i < isUsed.size(); ++i) {
        if (!isUsed[i]) continue;
        newIndex[i] = static_cast<int>(kept.size());
        ModelBone& bone = kept.emplace_back(std::move(model.m_pBones[i]));
        // The parent came earlier in the list and has its new index by now. If of bones 0 to 3
        // only 1 and its child 3 are used, they become 0 and 1, and the child's parent changes
        // from 1 to 0.
        if (bone.m_iParent >= 0) bone.m_iParent = newIndex[static_cast<size_t>(bone.m_iParent)];
    }
    model.m_pBones = std::move(kept);
    for (ModelPart& part : model.m_pParts) part.m_iBone = newIndex[static_cast<size_t>(part.m_iBone)];
}

// One part for each bone.
std::vector<ModelPart> Merged(const std::vector<ModelPart>& parts) {
    struct Meshes {
        std::shared_ptr<Mesh> m_pNear = std::make_shared<Mesh>(), m_pFar = std::make_shared<Mesh>();
    };
    std::map<int, Meshes> byBone;
    for (const ModelPart& part : parts) {
        const Meshes& meshes = byBone[part.m_iBone];
        AddPart(*meshes.m_pNear, part, *part.m_pMesh);
        // A part without a far mesh lends its near one, or it would be missing from the merged far
        // mesh.
        AddPart(*meshes.m_pFar, part, part.m_pMesh->m_pFar ? *part.m_pMesh->m_pFar : *part.m_pMesh);
    }
    std::vector<ModelPart> merged;
    for (const auto& [bone, meshes] : byBone) {
        // Bounds can be taken only now that all parts of the bone are in.
        meshes.m_pNear->UpdateBounds();
        meshes.m_pFar->UpdateBounds();
        meshes.m_pNear->m_pFar = meshes.m_pFar;
        merged.emplace_back(meshes.m_pNear, bone, MeshColors());
    }
    return merged;
}

}  // namespace

void SkinnedMeshCombiner::Combine(Object& skeleton, std::span<const Ref<ModelRenderer>> sources, bool mergeIntoOne) {
    auto whole = std::make_shared<Model>();
    whole->m_pBones.push_back({skeleton.Name()});  // what hangs on no joint moves with the whole
    AddBones(skeleton.GetTransform(), -1, whole->m_pBones);
    for (const Ref<ModelRenderer>& source : sources) {
        const Model* model = source ? source->GetModel().get() : nullptr;
        if (!model) continue;
        // The largest radius among the sources, even if all parts of that source are left out
        // below.
        whole->m_fRadius = std::max(whole->m_fRadius, model->m_fRadius);
        for (ModelPart part : model->m_pParts) {
            // A part's index counts in its own model's bones; the name carries it over to the
            // skeleton's.
            part.m_iBone = whole->FindBone(model->m_pBones[static_cast<size_t>(part.m_iBone)].m_sName);
            if (part.m_iBone >= 0) whole->m_pParts.push_back(std::move(part));
        }
    }
    if (mergeIntoOne) whole->m_pParts = Merged(whole->m_pParts);
    KeepUsedBones(*whole);

    // The sources have been read by now, so the renderer that goes may have been one of them.
    if (ModelRenderer* old = skeleton.GetComponent<ModelRenderer>()) World::RemoveNow(old);
    skeleton.AddComponent<ModelRenderer>()->SetModel(std::move(whole));
    Log::Info(std::string("combine ") + (mergeIntoOne ? "True" : "False"));
}

void TestCombineSkin::Describe(Fields& f) {
    f("Skeleton", &TestCombineSkin::m_pSkeleton);
    f("SkinnedMeshRendererArray", &TestCombineSkin::m_pSkinnedMeshRendererArray);
}

// The skeleton must be set. The sources' objects may go only after Combine, which reads their
// models.
void TestCombineSkin::OnFirstFrame() {
    SkinnedMeshCombiner::Combine(*m_pSkeleton, m_pSkinnedMeshRendererArray, true);
    for (const Ref<ModelRenderer>& part : m_pSkinnedMeshRendererArray) {
        if (part) World::RemoveNow(&part->GetObject());
    }
}

void RegisterModelCombiner() {
    RegisterComponent<TestCombineSkin>("TestCombineSkin");
}

}  // namespace brakken
