/*
 * Changes an object's layer, activity and components, and passes on to World whatever reaches
 * beyond the object itself. The flags are written first, then World is told, so that it works from
 * the new state. Components send their switching and their routines the same way.
 */
#include "engine/scene/Object.h"

#include "engine/scene/World.h"

namespace brakken {

Object::Object(std::string name, Scene& scene) : m_pScene(&scene), m_Transform(*this), m_sName(std::move(name)) {}

Object::~Object() = default;

Object* Object::Parent() const {
    Transform* parent = m_Transform.Parent();
    return parent ? &parent->GetObject() : nullptr;
}

void Object::SetLayer(int layer, bool withChildren) {
    if (m_iLayer != layer) m_Transform.Touch();  // colliders take it in like a move
    m_iLayer = layer;
    if (!withChildren) return;
    // Children are visited even when this object's layer stays the same, for theirs may differ.
    for (Transform* child : m_Transform.Children()) child->GetObject().SetLayer(layer, true);
}

void Object::SetActive(bool active) {
    if (m_bActiveSelf == active || m_bRemoved) return;
    m_bActiveSelf = active;
    Object* self = this;
    World::ApplyActivity({&self, 1});
}

Component* Object::AddComponent(const ComponentType& type) {
    Component* component = World::NewComponent(*this, type);
    // On an inactive object the component is only made and stored; OnCreate does not run here.
    if (m_bActive) {
        Guard(*component, [&] {
            // Set before the call, so the component already counts as created while OnCreate runs.
            component->m_bCreated = true;
            component->OnCreate();
        });
        World::RefreshEffect(*component);
    }
    return component;
}

Transform& Component::GetTransform() const {
    return m_pOwner->GetTransform();
}

void Component::SetEnabled(bool enabled) {
    m_bEnabled = enabled;
    World::RefreshEffect(*this);
}

RoutineHandle Component::Launch(Routine routine) {
    return RoutineHandle(World::LaunchRoutine(*m_pOwner, std::move(routine)));
}

}  // namespace brakken
