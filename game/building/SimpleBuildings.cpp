/*
 * Behaviour of the plain buildings: how some snap to the ground when placed, and what opens when
 * the player uses them. Each use runs the shared Build step first, then adds its own: a tear-down
 * question, a talk, panels or a container. The lantern also owns a light that follows its state,
 * made dark, lit on deployment and put out on a push.
 */
#include "game/building/SimpleBuildings.h"

#include "engine/physics/Physics.h"
#include "engine/render/Sky.h"
#include "engine/scene/World.h"
#include "game/building/StationPanels.h"
#include "game/core/News.h"
#include "game/data/StaticInfo.h"
#include "game/look/Items.h"
#include "game/save/PersistManager.h"
#include "game/talk/DialogueManager.h"
#include "game/ui/UIManager.h"

#include <cmath>

namespace brakken {

// Drops the fractions of x and z towards zero, so 3.7 becomes 3 and -3.7 becomes -3. The ray
// starts 1.5 above the given height and reaches 1.5 below it; where it hits nothing, y stays as it
// was.
void AlignToGrid(Vec3& position) {
    constexpr float kStep = 1.5f;  // of the ground, from one whole metre to the next
    position.x = std::trunc(position.x);
    position.z = std::trunc(position.z);
    const RayHit ground =
        Physics::Raycast(position + Vec3(0, kStep, 0), StaticInfo::m_vDown, 2 * kStep,
                         StaticInfo::GroundPropLayerMask | StaticInfo::BuildLayerMask, ETriggers::Ignore);
    if (ground) position.y = ground.m_vPoint.y;
}

// Floors lie on the grass, not in it; the feet of a foundation find the ground by themselves.
void BuildingBlock::Align(Vec3& position, Quat&) const {
    constexpr float kHighest = 0.25f;
    AlignToGrid(position);
    // Added after the snapping, which may overwrite y. A depth of 0.1 lifts it by 0.1, a depth of
    // 0.6 only by 0.25.
    position.y += std::min(m_fDepth, kHighest);
}

void BuildingBlock::DoInteract(Role& role) {
    Build::DoInteract(role);
    AskToTearDown();
}

void Lantern::Furnish(const ItemInitial& record, const ItemLook& look) {
    Build::Furnish(record, look);
    Object& light = *World::CreateTemplate("Light", &GetTransform());
    light.GetTransform().SetLocalPosition(m_vMiddle);
    PointLight& lamp = *light.AddComponent<PointLight>();
    lamp.m_Color = Hex(0xFFA552);
    lamp.m_fIntensity = 1.8f;
    lamp.m_fRange = 7;
    // Dark until DoDeploy, so a lantern that is still being placed sheds no light.
    light.SetActive(false);
    m_pLight = &light;
}

void Lantern::DoDeploy() {
    Build::DoDeploy();
    // The light exists only once Furnish has run, hence the test here and in OnPush.
    if (m_pLight) m_pLight->SetActive(true);
}

void Lantern::OnPush() {
    Build::OnPush();
    if (m_pLight) m_pLight->SetActive(false);
}

void Lantern::DoInteract(Role& role) {
    Build::DoInteract(role);
    AskToTearDown();
}

void Bed::DoInteract(Role& role) {
    Build::DoInteract(role);
    if (DialogueManager* talks = DialogueManager::Instance()) talks->ShowTalk(nullptr, "BedSleep");
}

void Console::DoInteract(Role& role) {
    Build::DoInteract(role);
    PersistManager& record = *PersistManager::Instance();
    UIManager* ui = UIManager::Instance();
    // Both panels get pointers to the saved lists themselves, not copies, so these lists have to
    // outlive their use by the panels.
    ui->ShowSurface(PanelType::DeployArmyPanel, {&record.FindCurrentTownPersist().FlLi});
    ui->ShowSurface(PanelType::PartnerPanel, {&record.m_pCharacterPersistList});
}

void Crate::DoInteract(Role& role) {
    Build::DoInteract(role);
    ShowContainer(*this);
}

}  // namespace brakken
