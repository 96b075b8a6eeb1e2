#include "engine/text/Value.h"

#include <charconv>
#include <fstream>
#include <set>
#include <sstream>

#include <yaml-cpp/yaml.h>

namespace brakken {

namespace {
const std::string* KeepFileName(const std::string& file) {
    static std::set<std::string> names;
    return &*names.insert(file).first;
}

template <class T>
bool ReadNumber(const std::string& text, T& result) {
    const char* begin = text.data();
    const char* end = begin + text.size();
    if (begin != end && *begin == '+') ++begin;
    const auto [stop, error] = std::from_chars(begin, end, result);
    return error == std::errc() && stop == end;
}
}  // namespace

struct ValueReader {
    static Value Read(const YAML::Node& node, const std::string* file) {
        Value value;
        value.m_pFile = file;
        value.m_iLine = node.Mark().line + 1;
        switch (node.Type()) {
            case YAML::NodeType::Scalar:
                value.m_eKind = Value::EKind::Text;
                value.m_sText = node.Scalar();
                break;
            case YAML::NodeType::Sequence:
                value.m_eKind = Value::EKind::List;
                value.m_pItems.reserve(node.size());
                for (const auto& item : node) value.m_pItems.push_back(Read(item, file));
                break;
            case YAML::NodeType::Map:
                value.m_eKind = Value::EKind::Map;
                value.m_pMembers.reserve(node.size());
                for (const auto& member : node) {
                    std::string name = member.first.Scalar();
                    if (value.Find(name)) value.Fail("'" + name + "' stands here twice");
                    value.m_pMembers.emplace_back(std::move(name), Read(member.second, file));
                }
                break;
            default:
                break;
        }
        return value;
    }
};

Value Value::Parse(std::string_view yaml, const std::string& file) {
    const std::string* name = KeepFileName(file);
    try {
        return ValueReader::Read(YAML::Load(std::string(yaml)), name);
    } catch (const YAML::Exception& error) {
        throw ContentError(file + ":" + std::to_string(error.mark.line + 1) + ": " + error.msg);
    }
}

Value Value::Load(const std::string& path) {
    std::ifstream stream(path, std::ios::binary);
    if (!stream) throw ContentError(path + ": cannot be read");
    std::stringstream text;
    text << stream.rdbuf();
    return Parse(text.str(), path);
}

Value Value::MakeNode(EKind kind, const Value& place) {
    Value value;
    value.m_eKind = kind;
    value.m_pFile = place.m_pFile;
    value.m_iLine = place.m_iLine;
    return value;
}

Value Value::MakeText(std::string text, const Value& place) {
    Value value = MakeNode(EKind::Text, place);
    value.m_sText = std::move(text);
    return value;
}

void Value::Set(std::string name, Value value) {
    for (auto& [known, old] : m_pMembers) {
        if (known == name) {
            old = std::move(value);
            return;
        }
    }
    m_pMembers.emplace_back(std::move(name), std::move(value));
}

const Value* Value::Find(std::string_view name) const {
    for (const auto& [known, value] : m_pMembers) {
        if (known == name) return &value;
    }
    return nullptr;
}

const Value& Value::operator[](std::string_view name) const {
    static const Value none;
    const Value* found = Find(name);
    return found ? *found : none;
}

std::string Value::Place() const {
    return (m_pFile ? *m_pFile : "content") + ":" + std::to_string(m_iLine);
}

void Value::Fail(const std::string& message) const {
    throw ContentError(Place() + ": " + message);
}

int Value::ToInt() const {
    int result = 0;
    if (!IsText() || !ReadNumber(m_sText, result)) Fail("'" + m_sText + "' is no whole number");
    return result;
}

float Value::ToFloat() const {
    float result = 0;
    if (!IsText() || !ReadNumber(m_sText, result)) Fail("'" + m_sText + "' is no number");
    return result;
}

bool Value::ToBool() const {
    if (m_sText == "true") return true;
    if (m_sText != "false") Fail("'" + m_sText + "' is neither true nor false");
    return false;
}

}  // namespace brakken
