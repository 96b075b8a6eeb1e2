// Small components with which scenes are furnished.
#pragma once

#include "engine/render/Renderer.h"
#include "game/core/Singleton.h"

namespace brakken {

// Its object is there from a quality level on.
class QualityLevelActive : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnDestroy() override;
    int m_iQualityLevel = 0;
};

class WaterSetting : public SingletonComponent<WaterSetting> {
public:
    static void Describe(Fields& f);
    void SetQualityLevel(int level);

private:
    Ref<MeshRenderer> m_pMeshRenderer;
};

}  // namespace brakken
