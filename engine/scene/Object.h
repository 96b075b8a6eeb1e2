// A thing in a scene: a name, a place in the tree, and components.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Transform.h"

#include <memory>
#include <string>
#include <vector>

namespace brakken {

class Scene;

class alignas(64) Object final : public Living {
public:
    explicit Object(std::string name, Scene& scene);
    ~Object() override;

    const std::string& Name() const { return m_sName; }  // names can carry data: keep them at run time
    void SetName(std::string name) { m_sName = std::move(name); }
    Transform& GetTransform() { return m_Transform; }
    const Transform& GetTransform() const { return m_Transform; }
    Scene& GetScene() const { return *m_pScene; }
    Object* Parent() const;

    int Layer() const { return m_iLayer; }
    void SetLayer(int layer, bool withChildren = false);

    bool IsActiveSelf() const { return m_bActiveSelf; }
    bool IsActive() const { return m_bActive; }  // with all parents
    void SetActive(bool active);

    // Adding runs the creation step at once when the object is active.
    template <class T>
    T* AddComponent() {
        return static_cast<T*>(AddComponent(TypeOf<T>()));
    }
    Component* AddComponent(const ComponentType& type);

    // Look-ups find derived types and interfaces too, in sibling order with parents first, inactive ones included
    // unless said otherwise.
    template <class T>
    T* GetComponent() const {
        for (const auto& component : m_pComponents) {
            if (T* found = As<T>(component.get())) return found;
        }
        return nullptr;
    }
    template <class T>
    void GetComponents(std::vector<T*>& result) const {
        for (const auto& component : m_pComponents) {
            if (T* found = As<T>(component.get())) result.push_back(found);
        }
    }
    template <class T>
    T* GetInParents() const {
        for (const Object* object = this; object; object = object->Parent()) {
            if (T* found = object->GetComponent<T>()) return found;
        }
        return nullptr;
    }
    template <class T>
    T* GetInChildren(bool includeInactive = true) const {
        if (!includeInactive && !m_bActive) return nullptr;
        if (T* found = GetComponent<T>()) return found;
        for (Transform* child : m_Transform.Children()) {
            if (T* found = child->GetObject().GetInChildren<T>(includeInactive)) return found;
        }
        return nullptr;
    }
    template <class T>
    void GetAllInChildren(std::vector<T*>& result, bool includeInactive = true) const {
        if (!includeInactive && !m_bActive) return;
        GetComponents(result);
        for (Transform* child : m_Transform.Children()) child->GetObject().GetAllInChildren(result, includeInactive);
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return m_pComponents; }

    // A component as another of its types, or none. The first question for a pair of types is answered slowly, then
    // kept: ask on the main thread only.
    template <class T>
    static T* As(Component* component);

private:
    friend class World;
    friend class SceneBuilder;

    // With what every Living has these fill 64 bytes, so that the transform begins the next ones.
    Scene* m_pScene;
    std::vector<std::unique_ptr<Component>> m_pComponents;
    size_t m_iSceneIndex = 0;
    int m_iLayer = 0;
    bool m_bActiveSelf = true;
    bool m_bActive = false;
    bool m_bRemoved = false;
    Transform m_Transform;
    std::string m_sName;
};

template <class T>
T* Object::As(Component* component) {
    if constexpr (std::is_same_v<T, Component>) {
        return component;
    } else {
        if (!component->IsAlive()) return nullptr;
        constexpr int kUnknown = 1 << 30, kNever = kUnknown + 1;
        static std::vector<int> offsets;
        const auto id = static_cast<size_t>(component->Type().m_iId);
        if (id >= offsets.size()) offsets.resize(id + 1, kUnknown);
        if (offsets[id] == kUnknown) {
            T* found = dynamic_cast<T*>(component);
            offsets[id] =
                found ? static_cast<int>(reinterpret_cast<char*>(found) - reinterpret_cast<char*>(component)) : kNever;
        }
        return offsets[id] == kNever ? nullptr : reinterpret_cast<T*>(reinterpret_cast<char*>(component) + offsets[id]);
    }
}

}  // namespace brakken
