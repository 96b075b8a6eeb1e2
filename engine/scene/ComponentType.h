// What the engine knows of a component type: its name in content, its fields, which steps it overrides.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>

namespace brakken {

enum class EStep : uint8_t { Early, Update, Late, Physics, Contacts, Count };

struct ComponentType {
    std::string m_sName;
    int m_iId = 0;
    int m_iOrder = 0;  // creation and first-frame steps of one load run in this order, lower first
    std::unique_ptr<Component> (*m_pMake)() = nullptr;
    Fields m_Fields;
    uint8_t m_iSteps = 0;  // one bit for each overridden EStep
    bool m_bFirstFrame = false;

    bool Has(EStep step) const { return m_iSteps >> static_cast<int>(step) & 1; }
};

const ComponentType* FindComponentType(std::string_view name);

namespace detail {
ComponentType& NewComponentType(const char* symbol);
void NameComponentType(ComponentType& type, std::string_view name);

template <class T>
ComponentType& TypeRecord() {
    static ComponentType& type = [&]() -> ComponentType& {
        ComponentType& record = NewComponentType(typeid(T).name());
        record.m_pMake = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
        T::Describe(record.m_Fields);
        const auto note = [&record](bool overridden, EStep step) {
            if (overridden) record.m_iSteps = static_cast<uint8_t>(record.m_iSteps | 1 << static_cast<int>(step));
        };
        using Step = void (Component::*)();
        note(!std::is_same_v<decltype(&T::EarlyUpdate), Step>, EStep::Early);
        note(!std::is_same_v<decltype(&T::Update), Step>, EStep::Update);
        note(!std::is_same_v<decltype(&T::LateUpdate), Step>, EStep::Late);
        note(!std::is_same_v<decltype(&T::PhysicsUpdate), Step>, EStep::Physics);
        using Hear = void (Component::*)(const Contact&);
        note(!std::is_same_v<decltype(&T::OnContactBegin), Hear>, EStep::Contacts);
        note(!std::is_same_v<decltype(&T::OnContactStay), Hear>, EStep::Contacts);
        note(!std::is_same_v<decltype(&T::OnTriggerEnter), Hear>, EStep::Contacts);
        note(!std::is_same_v<decltype(&T::OnTriggerStay), Hear>, EStep::Contacts);
        note(!std::is_same_v<decltype(&T::OnTriggerLeave), Hear>, EStep::Contacts);
        record.m_bFirstFrame = !std::is_same_v<decltype(&T::OnFirstFrame), Step>;
        return record;
    }();
    return type;
}
}  // namespace detail

template <class T>
const ComponentType& TypeOf() {
    return detail::TypeRecord<T>();
}

// Makes a type known to content. Each folder registers its own in one explicit list.
template <class T>
void RegisterComponent(std::string_view name, int order = 0) {
    ComponentType& type = detail::TypeRecord<T>();
    type.m_iOrder = order;
    detail::NameComponentType(type, name);
}

}  // namespace brakken
