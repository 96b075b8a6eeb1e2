// One node of an authored file: a text, a list or a map, with the place where it stands.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace brakken {

// What is wrong in content: "assets/scenes/Lobby.yaml:12: unknown field 'OpenAngel' of Door".
struct ContentError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Value {
public:
    enum class EKind { None, Text, List, Map };

    EKind Kind() const { return m_eKind; }
    bool IsNone() const { return m_eKind == EKind::None; }
    bool IsText() const { return m_eKind == EKind::Text; }
    bool IsList() const { return m_eKind == EKind::List; }
    bool IsMap() const { return m_eKind == EKind::Map; }

    const std::string& Text() const { return m_sText; }  // empty unless a text
    const std::vector<Value>& Items() const { return m_pItems; }
    const std::vector<std::pair<std::string, Value>>& Members() const { return m_pMembers; }
    const Value* Find(std::string_view name) const;
    const Value& operator[](std::string_view name) const;  // a none value when absent

    // These fail with a ContentError that names the place.
    int ToInt() const;
    float ToFloat() const;
    bool ToBool() const;

    std::string Place() const;  // "file:line"
    [[noreturn]] void Fail(const std::string& message) const;

    // Yaml text; `file` is what errors name. Fails with a ContentError.
    static Value Parse(std::string_view yaml, const std::string& file);
    static Value Load(const std::string& path);

    // For makers that expand short notation.
    static Value MakeText(std::string text, const Value& place);
    static Value MakeMap(const Value& place) { return MakeNode(EKind::Map, place); }
    static Value MakeList(const Value& place) { return MakeNode(EKind::List, place); }
    void Set(std::string name, Value value);
    void Add(Value value) { m_pItems.push_back(std::move(value)); }
    std::vector<Value>& Items() { return m_pItems; }
    Value* Find(std::string_view name) { return const_cast<Value*>(std::as_const(*this).Find(name)); }

private:
    friend struct ValueReader;
    static Value MakeNode(EKind kind, const Value& place);

    EKind m_eKind = EKind::None;
    int m_iLine = 0;
    const std::string* m_pFile = nullptr;  // kept for the life of the program
    std::string m_sText;
    std::vector<Value> m_pItems;
    std::vector<std::pair<std::string, Value>> m_pMembers;
};

}  // namespace brakken
