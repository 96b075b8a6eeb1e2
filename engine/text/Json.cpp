/*
 * Parses JSON into a tree of JsonValue and writes texts in their quoted form. Parse hands the text
 * to the library's event parser, and TreeBuilder turns its events into nodes: the innermost open
 * list or object takes in the next node, and closing it gives that role back to its parent. Faults
 * in the text are thrown as JsonError, straight through the library.
 */
#include "engine/text/Json.h"

#include <nlohmann/json.hpp>

namespace brakken {

namespace {

// Builds the tree while the library reads: its own tree would take many times the memory.
struct TreeBuilder {
    JsonValue m_root;
    // Pointers into the parents' vectors. They stay valid because a parent gets no new item before
    // its open child is closed.
    std::vector<JsonValue*> m_pOpen;

    JsonValue& Add(JsonValue::EKind kind) {
        JsonValue& value = m_pOpen.empty() ? m_root : m_pOpen.back()->m_pItems.emplace_back();
        value.m_eKind = kind;
        return value;
    }
    bool AddNumber(JsonValue::EKind kind, int64_t whole, double number) {
        JsonValue& value = Add(kind);
        value.m_iWhole = whole;
        value.m_fNumber = number;
        return true;
    }
    bool Open(JsonValue::EKind kind) {
        // 100 lists and objects may be open at once, the next one fails. This also bounds the
        // recursion of code that walks the tree.
        if (m_pOpen.size() >= 100) throw JsonError("the text is nested too deeply");
        m_pOpen.push_back(&Add(kind));
        return true;
    }
    bool Close() {
        m_pOpen.pop_back();
        return true;
    }

    // What the library calls.
    bool null() { return AddNumber(JsonValue::EKind::Null, 0, 0); }
    bool boolean(bool value) { return AddNumber(JsonValue::EKind::Bool, value, value); }
    bool number_integer(int64_t value) { return AddNumber(JsonValue::EKind::Whole, value, static_cast<double>(value)); }
    bool number_unsigned(uint64_t value) {
        // 9223372036854775808 no longer fits int64_t: it becomes a Number, which Expect(Whole)
        // refuses.
        if (value > static_cast<uint64_t>(INT64_MAX)) return number_float(static_cast<double>(value), {});
        return number_integer(static_cast<int64_t>(value));
    }
    bool number_float(double value, const std::string&) { return AddNumber(JsonValue::EKind::Number, 0, value); }
    bool string(std::string& value) {
        Add(JsonValue::EKind::Text).m_sText = std::move(value);
        return true;
    }
    bool binary(std::vector<uint8_t>&) { return false; }
    bool start_object(size_t) { return Open(JsonValue::EKind::Object); }
    bool end_object() { return Close(); }
    bool start_array(size_t) { return Open(JsonValue::EKind::List); }
    bool end_array() { return Close(); }
    bool key(std::string& name) {
        // The name comes before its value, so m_pNames[i] belongs to m_pItems[i].
        m_pOpen.back()->m_pNames.push_back(std::move(name));
        return true;
    }
    // Throws instead of returning false, so Parse has no result to check.
    bool parse_error(size_t, const std::string&, const std::exception& error) { throw JsonError(error.what()); }
};

}  // namespace

JsonValue JsonValue::Parse(std::string_view text) {
    TreeBuilder builder;
    nlohmann::json::sax_parse(text, &builder);
    return std::move(builder.m_root);
}

const JsonValue* JsonValue::Find(std::string_view name) const {
    for (size_t i = 0; i < m_pNames.size(); ++i) {
        if (m_pNames[i] == name) return &m_pItems[i];
    }
    return nullptr;
}

void JsonValue::Expect(EKind kind) const {
    // A whole number passes as a number, but not the reverse: 3 suits a float, 3.0 does not suit
    // an int.
    if (m_eKind == kind || (kind == EKind::Number && m_eKind == EKind::Whole)) return;
    // In the order of EKind, whose values are the indices.
    static constexpr const char* kNames[] = {"null",   "a flag", "a whole number", "a number",
                                             "a text", "a list", "an object"};
    throw JsonError(std::string("expected ") + kNames[static_cast<int>(kind)] + ", found " +
                    kNames[static_cast<int>(m_eKind)]);
}

void json::WriteText(std::string& out, std::string_view text) {
    out += '"';
    for (const char c : text) {
        if (c == '"' || c == '\\') {
            out += '\\';
            out += c;
        } else if (static_cast<unsigned char>(c) < 0x20) {
            static constexpr char kDigits[] = "0123456789abcdef";
            out += "\\u00";
            out += kDigits[c >> 4];
            out += kDigits[c & 15];
        } else {
            out += c;
        }
    }
    out += '"';
}

}  // namespace brakken
