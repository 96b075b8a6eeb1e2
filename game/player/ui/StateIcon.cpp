/*
 * Shows one picture for a town state and scales it against the camera's distance. Set remembers
 * the state and changes the object only when the state differs; ScaleBaseOnDistance relies on that
 * state to skip a hidden sign.
 */
#include "game/player/ui/StateIcon.h"

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "game/base/view/CameraManager.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

void StateIcon::Describe(Fields& f) {
    f("Go", &StateIcon::m_pStatetInfoGo);
    f("Image", &StateIcon::m_pStatetInfoImage);
}

void StateIcon::Set(ETownStateInfo state) {
    // Indexed by the value of the state, so the order must follow the enumerators of
    // ETownStateInfo.
    static const Picture signs[] = {Picture(),         Picture("Alert"), Picture("Locked"),
                                    Picture("Swords"), Picture("Hand"),  Picture("Hammer")};
    if (state == m_eStatetInfo) return;
    m_eStatetInfo = state;
    if (!m_pStatetInfoGo) return;
    m_pStatetInfoGo->SetActive(state != ETownStateInfo::None);
    if (state != ETownStateInfo::None) m_pStatetInfoImage->SetPicture(signs[static_cast<size_t>(state)]);
}

void StateIcon::ScaleBaseOnDistance(const Vec3& position) const {
    CameraManager* camera = CameraManager::Instance();
    if (m_eStatetInfo == ETownStateInfo::None || !m_pStatetInfoGo || !camera) return;
    // Twice the distance halves the scale; the floor of 0.1 prevents a division by zero.
    const float distance = std::max(glm::distance(position, camera->PosCache()), 0.1f);
    m_pStatetInfoGo->GetTransform().SetLocalScale(Vec3(StaticInfo::StatetInfoImageDistance / distance));
}

}  // namespace brakken
