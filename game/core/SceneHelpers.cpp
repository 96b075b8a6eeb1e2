/*
 * Keeps the quality-dependent objects listed in GameSettings for as long as they live, and swaps
 * the water's material by quality level.
 */
#include "game/core/SceneHelpers.h"

#include "game/core/Settings.h"

namespace brakken {

void QualityLevelActive::Describe(Fields& f) {
    f("QualityLevel", &QualityLevelActive::m_iQualityLevel);
}

void QualityLevelActive::OnCreate() {
    GameSettings::Instance().m_pQualityLevelActiveList.emplace_back(this);
}

void QualityLevelActive::OnDestroy() {
    // Drops entries whose object is already gone along with this one.
    std::erase_if(GameSettings::Instance().m_pQualityLevelActiveList,
                  [this](const Ref<QualityLevelActive>& entry) { return !entry || entry.Peek() == this; });
}

void WaterSetting::Describe(Fields& f) {
    f("MeshRenderer", &WaterSetting::m_pMeshRenderer);
}

void WaterSetting::SetQualityLevel(int level) {
    // Level 3 gets "Water", level 2 still "Lit".
    if (m_pMeshRenderer) m_pMeshRenderer->m_pMaterial = Material::Find(level > 2 ? "Water" : "Lit");
}

}  // namespace brakken
