// Plain records as JSON text and back. A record names its stored members once, in their order:
//
//     struct QuestPersist {
//         int m_iCount = 0;
//         float m_fCount = 0;
//         static void Members(auto& json) {
//             json("m_iCount", &QuestPersist::m_iCount);
//             json("m_fCount", &QuestPersist::m_fCount);
//         }
//     };
//
// Members may be numbers, flags, enumerations (stored as numbers), texts, vectors, lists, dictionaries (stored as the
// two lists m_Keys and m_Values), other records, and shared pointers to any of these.
#pragma once

#include "engine/math/Math.h"

#include <charconv>
#include <cmath>
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace brakken {

// The text is no JSON, or a member does not have the form that its record wants.
struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// One node of a parsed text.
struct JsonValue {
    enum class EKind { Null, Bool, Whole, Number, Text, List, Object };

    EKind m_eKind = EKind::Null;
    int64_t m_iWhole = 0;  // also of a flag
    double m_fNumber = 0;  // also of a whole number
    std::string m_sText;
    std::vector<JsonValue> m_pItems;  // of an object too, beside its names
    std::vector<std::string> m_pNames;

    static JsonValue Parse(std::string_view text);
    const JsonValue* Find(std::string_view name) const;
    void Expect(EKind kind) const;
};

namespace json {

template <class T>
concept Dictionary = requires {
    typename T::mapped_type;
};

template <class T>
inline constexpr bool IsList = false;
template <class T>
inline constexpr bool IsList<std::vector<T>> = true;
template <class T>
inline constexpr bool IsList<std::deque<T>> = true;

template <class T>
inline constexpr bool IsShared = false;
template <class T>
inline constexpr bool IsShared<std::shared_ptr<T>> = true;

template <class T>
inline constexpr bool IsVector = std::is_same_v<T, Vec3> || std::is_same_v<T, glm::ivec3>;

void WriteText(std::string& out, std::string_view text);

template <class T>
void Write(std::string& out, const T& value);

template <class T>
struct MemberWriter {
    std::string& m_sOut;
    const T& m_record;

    template <class M>
    void operator()(std::string_view name, M T::*member) {
        if (m_sOut.back() != '{') m_sOut += ',';
        m_sOut.append(1, '"').append(name).append("\":");
        Write(m_sOut, m_record.*member);
    }
};

template <class Range, class Pick>
void WriteList(std::string& out, const Range& range, const Pick& pick) {
    out += '[';
    for (const auto& item : range) {
        if (out.back() != '[') out += ',';
        Write(out, pick(item));
    }
    out += ']';
}

template <class T>
void Write(std::string& out, const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        out += value ? "true" : "false";
    } else if constexpr (std::is_enum_v<T>) {
        Write(out, static_cast<int64_t>(value));
    } else if constexpr (std::is_arithmetic_v<T>) {
        if constexpr (std::is_floating_point_v<T>) {
            // No number: the member reads back as its default instead of spoiling the whole text.
            if (!std::isfinite(value)) return void(out += "null");
        }
        char buffer[32];
        out.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr);
    } else if constexpr (std::is_same_v<T, std::string>) {
        WriteText(out, value);
    } else if constexpr (IsVector<T>) {
        out += "{\"x\":";
        Write(out, value.x);
        out += ",\"y\":";
        Write(out, value.y);
        out += ",\"z\":";
        Write(out, value.z);
        out += '}';
    } else if constexpr (IsShared<T>) {
        // What is missing is written empty, so that a record read back misses nothing.
        static const typename T::element_type nothing{};
        Write(out, value ? *value : nothing);
    } else if constexpr (IsList<T>) {
        WriteList(
            out, value, [](const auto& item) -> const auto& { return item; });
    } else if constexpr (Dictionary<T>) {
        out += "{\"m_Keys\":";
        WriteList(
            out, value, [](const auto& pair) -> const auto& { return pair.first; });
        out += ",\"m_Values\":";
        WriteList(
            out, value, [](const auto& pair) -> const auto& { return pair.second; });
        out += '}';
    } else {
        out += '{';
        MemberWriter<T> writer{out, value};
        T::Members(writer);
        out += '}';
    }
}

template <class T>
void Read(const JsonValue& json, T& value);

template <class T>
struct MemberReader {
    const JsonValue& m_json;
    T& m_record;

    template <class M>
    void operator()(std::string_view name, M T::*member) {
        if (const JsonValue* found = m_json.Find(name)) Read(*found, m_record.*member);
    }
};

template <class T>
void Read(const JsonValue& json, T& value) {
    using enum JsonValue::EKind;
    if (json.m_eKind == Null) return;
    if constexpr (std::is_same_v<T, bool>) {
        json.Expect(Bool);
        value = json.m_iWhole != 0;
    } else if constexpr (std::is_enum_v<T>) {
        std::underlying_type_t<T> number;
        Read(json, number);
        value = static_cast<T>(number);
    } else if constexpr (std::is_integral_v<T>) {
        json.Expect(Whole);
        if (!std::in_range<T>(json.m_iWhole)) throw JsonError("a number is out of its range");
        value = static_cast<T>(json.m_iWhole);
    } else if constexpr (std::is_floating_point_v<T>) {
        json.Expect(Number);
        value = static_cast<T>(json.m_fNumber);
    } else if constexpr (std::is_same_v<T, std::string>) {
        json.Expect(Text);
        value = json.m_sText;
    } else if constexpr (IsVector<T>) {
        json.Expect(Object);
        for (int i = 0; i < 3; ++i) {
            const JsonValue* number = json.Find(std::string_view("xyz").substr(static_cast<size_t>(i), 1));
            if (number) Read(*number, value[i]);
        }
    } else if constexpr (IsShared<T>) {
        value = std::make_shared<typename T::element_type>();
        Read(json, *value);
    } else if constexpr (IsList<T>) {
        json.Expect(List);
        value.clear();
        if constexpr (requires { value.reserve(0); }) value.reserve(json.m_pItems.size());
        for (const JsonValue& item : json.m_pItems) {
            typename T::value_type read{};
            Read(item, read);
            value.push_back(std::move(read));
        }
    } else if constexpr (Dictionary<T>) {
        json.Expect(Object);
        std::vector<typename T::key_type> keys;
        std::vector<typename T::mapped_type> values;
        if (const JsonValue* found = json.Find("m_Keys")) Read(*found, keys);
        if (const JsonValue* found = json.Find("m_Values")) Read(*found, values);
        if (keys.size() != values.size()) throw JsonError("a dictionary has keys without values");
        value.clear();
        for (size_t i = 0; i < keys.size(); ++i) {
            if (!value.emplace(keys[i], std::move(values[i])).second) throw JsonError("a dictionary repeats a key");
        }
    } else {
        json.Expect(Object);
        MemberReader<T> reader{json, value};
        T::Members(reader);
    }
}

}  // namespace json

template <class T>
std::string ToJson(const T& record) {
    std::string out;
    json::Write(out, record);
    return out;
}

// Members that the text lacks keep their defaults. Fails with a JsonError.
template <class T>
T FromJson(std::string_view text) {
    T record{};
    json::Read(JsonValue::Parse(text), record);
    return record;
}

}  // namespace brakken
