// Makes one figure of several models that share a skeleton, so that it draws as one.
#pragma once

#include "engine/render/Renderer.h"

namespace brakken {

struct SkinnedMeshCombiner {
    // The skeleton's object gets a renderer with all parts, in place of one it has. Parts hang on its bones by name;
    // those whose bone it does not have are left out. Merged into one, everything on a bone becomes a single mesh that
    // carries its colours itself. The sources stay as they are.
    static void Combine(Object& skeleton, std::span<const Ref<ModelRenderer>> sources, bool mergeIntoOne);
};

// Combines the parts of its scene once, then removes them.
class TestCombineSkin : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;

private:
    Ref<Object> m_pSkeleton;
    std::vector<Ref<ModelRenderer>> m_pSkinnedMeshRendererArray;
};

void RegisterModelCombiner();

}  // namespace brakken
