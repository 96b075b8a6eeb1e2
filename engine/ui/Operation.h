// Operations of components that layouts call by name:
//
//     RegisterOperation("OnArrangement", &StackItemContainer::OnArrangement);
//     Button: {OnClick: OnArrangement}                                          # in a layout
//
// It is the one of the nearest component at or above the widget that has an operation of this name; else that of any
// active component, such as the lobby. It may take nothing, the widget's object, or the widget's new value.
#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

#include <functional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>

namespace brakken {

// What happened, for operations that want to know.
struct Occasion {
    Object& m_Widget;
    float m_fValue = 0;  // of a slider, the index of a dropdown, 1 for a toggle that is on
    std::string_view m_sText = {};
};

struct Operation {
    std::string m_sName;
    explicit operator bool() const { return !m_sName.empty(); }
    void Call(const Occasion& occasion) const;
};

namespace detail {
// False when the component has no such operation.
using Caller = std::function<bool(Component& component, const Occasion& occasion)>;
void AddOperation(std::string_view name, Caller caller);
bool IsOperation(std::string_view name);
}  // namespace detail

template <class C, class... Argument>
void RegisterOperation(std::string_view name, void (C::*operation)(Argument...)) {
    static_assert(sizeof...(Argument) <= 1);
    detail::AddOperation(name, [operation](Component& component, const Occasion& occasion) {
        C* target = Object::As<C>(&component);
        if (!target) return false;
        if constexpr (sizeof...(Argument) == 0) {
            (target->*operation)();
        } else {
            using Wanted = std::tuple_element_t<0, std::tuple<std::remove_cvref_t<Argument>...>>;
            if constexpr (std::is_same_v<Wanted, Object*>) {
                (target->*operation)(&occasion.m_Widget);
            } else if constexpr (std::is_same_v<Wanted, bool>) {
                (target->*operation)(occasion.m_fValue != 0);
            } else if constexpr (std::is_arithmetic_v<Wanted>) {
                (target->*operation)(static_cast<Wanted>(occasion.m_fValue));
            } else {
                (target->*operation)(Wanted(occasion.m_sText));
            }
        }
        return true;
    });
}

template <>
struct FieldTraits<Operation> {
    static void Read(Operation& field, const Value& value, ContentReader&) {
        field.m_sName = value.Text();
        if (field && !detail::IsOperation(field.m_sName)) value.Fail("there is no operation '" + field.m_sName + "'");
    }
    static void Copy(Operation& to, const Operation& from, const CopyMap&) { to = from; }
};

}  // namespace brakken
