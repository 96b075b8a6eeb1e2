// What makers expand short notation to, told as one would write it:
//
//     WrittenAt(row, {{"name", "Ladder"}, {"position", {x, 0, z}}, {"MeshRenderer", {{"Mesh", path}}}})
#pragma once

#include "engine/text/Value.h"

#include <initializer_list>

namespace brakken {

class Written {
public:
    struct Member;

    Written() = default;  // nothing but its name
    Written(std::initializer_list<Member> members);
    Written(std::string text) : m_eKind(Value::EKind::Text), m_sText(std::move(text)) {}
    Written(std::string_view text) : Written(std::string(text)) {}
    Written(const char* text) : Written(std::string(text)) {}
    Written(float number) : Written(std::to_string(number)) {}
    Written(int number) : Written(std::to_string(number)) {}
    Written(bool is) : Written(is ? "true" : "false") {}
    Written(float x, float y, float z);
    Written(Value value) : m_eKind(Value::EKind::None), m_Value(std::move(value)) {}  // as it stands somewhere
    static Written List(std::initializer_list<Written> items);

    void Set(std::string name, Written value);

private:
    friend Value WrittenAt(const Value& place, const Written& node);
    Value::EKind m_eKind = Value::EKind::Map;
    std::string m_sText;
    std::vector<Member> m_pParts;  // without names in a list
    Value m_Value;
};

struct Written::Member {
    std::string m_sName;
    Written m_Value;
};

Value WrittenAt(const Value& place, const Written& node);  // faults in it are told with that place

}  // namespace brakken
