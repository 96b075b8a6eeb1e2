/*
 * Turns a Written tree, built from nested braces, into Value nodes that all bear the place given,
 * except for ready Values, which keep their own.
 */
#include "engine/text/Written.h"

namespace brakken {

Written::Written(std::initializer_list<Member> members) : m_pParts(members) {}

Written::Written(float x, float y, float z) : Written(List({x, y, z})) {}

Written Written::List(std::initializer_list<Written> items) {
    Written list;
    list.m_eKind = Value::EKind::List;
    for (const Written& item : items) list.m_pParts.push_back({{}, item});
    return list;
}

// Only appends. When a name repeats, Value::Set in WrittenAt lets the last value win.
void Written::Set(std::string name, Written value) {
    m_pParts.push_back({std::move(name), std::move(value)});
}

Value WrittenAt(const Value& place, const Written& node) {
    switch (node.m_eKind) {
        case Value::EKind::Text:
            return Value::MakeText(node.m_sText, place);
        case Value::EKind::List: {
            Value list = Value::MakeList(place);
            for (const Written::Member& item : node.m_pParts) list.Add(WrittenAt(place, item.m_Value));
            return list;
        }
        case Value::EKind::Map: {
            Value map = Value::MakeMap(place);
            for (const auto& [name, value] : node.m_pParts) map.Set(name, WrittenAt(place, value));
            return map;
        }
        default:
            // Kind None marks a wrapped Value. A default Written is a Map instead and gives an
            // empty map.
            return node.m_Value;
    }
}

}  // namespace brakken
