/*
 * Reads YAML into a tree of Value nodes that remember their file and line, and converts their
 * texts to numbers and flags on demand. Parse and Load run a ValueReader, which pulls one library
 * event at a time and builds nodes recursively; an anchored node is kept so that a later alias
 * gets a copy of it. Scalars stay text until ToInt, ToFloat or ToBool is called, so a wrong number
 * is reported only then, with the place of its node.
 */
#include "engine/text/Value.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fstream>
#include <map>
#include <mutex>
#include <set>
#include <sstream>

#include <yaml.h>

namespace brakken {

namespace {
// Gives one lasting string per file name, so that nodes can share a bare pointer to it. A set
// doesn't move its elements when it grows, and nothing is ever erased from this one.
const std::string* KeepFileName(const std::string& file) {
    static std::mutex lock;  // workers read, too
    static std::set<std::string> names;
    const std::lock_guard guard(lock);
    return &*names.insert(file).first;
}

template <class T>
bool ReadNumber(const std::string& text, T& result) {
    const char* begin = text.data();
    const char* end = begin + text.size();
    // from_chars takes a minus sign but no plus sign.
    if (begin != end && *begin == '+') ++begin;
    const auto [stop, error] = std::from_chars(begin, end, result);
    // The whole text must be used up: "12px" stops at the p and fails, and so does an empty text.
    return error == std::errc() && stop == end;
}
}  // namespace

// Reads what the library tells of a text, event by event.
struct ValueReader {
    // The parser keeps a pointer to the bytes instead of a copy, so `yaml` must outlive the
    // reader.
    ValueReader(std::string_view yaml, const std::string* file) : m_sYaml(yaml), m_pFile(file) {
        yaml_parser_initialize(&m_Parser);
        yaml_parser_set_input_string(&m_Parser, reinterpret_cast<const unsigned char*>(yaml.data()), yaml.size());
    }
    ~ValueReader() {
        yaml_event_delete(&m_Event);
        yaml_parser_delete(&m_Parser);
    }
    // A copy would free the same parser and event twice.
    ValueReader(const ValueReader&) = delete;
    ValueReader& operator=(const ValueReader&) = delete;

    Value ReadAll() {
        Next();  // the stream
        Next();
        // A stream that ends without a document, such as an empty file, gives a none value and no
        // error.
        if (m_Event.type == YAML_STREAM_END_EVENT) return Value::MakeNode(Value::EKind::None, Here());
        // Steps from the start of the document to the first event of its root node, where Read
        // expects to begin.
        Next();
        return Read();
    }

private:
    void Next() {
        // Frees the data of the previous event: whatever is needed from it must be copied before
        // this call.
        yaml_event_delete(&m_Event);
        if (yaml_parser_parse(&m_Parser, &m_Event)) return;
        // The destructor deletes the event once more, so it must be left empty.
        m_Event = {};
        size_t line = m_Parser.problem_mark.line;
        if (m_Parser.error == YAML_READER_ERROR) {  // what is no text has only a place among the bytes
            const std::string_view before = m_sYaml.substr(0, m_Parser.problem_offset);
            line = static_cast<size_t>(std::ranges::count(before, '\n'));
        }
        throw ContentError(*m_pFile + ":" + std::to_string(line + 1) + ": " +
                           (m_Parser.problem ? m_Parser.problem : "this can't be read"));
    }

    Value Here() const {
        Value place;
        place.m_pFile = m_pFile;
        // The library counts lines from 0.
        place.m_iLine = static_cast<int>(m_Event.start_mark.line) + 1;
        return place;
    }

    static std::string Text(const yaml_char_t* text) { return text ? reinterpret_cast<const char*>(text) : ""; }

    // By which others call this node again.
    std::string Anchor() const {
        switch (m_Event.type) {
            case YAML_SCALAR_EVENT:
                return Text(m_Event.data.scalar.anchor);
            case YAML_SEQUENCE_START_EVENT:
                return Text(m_Event.data.sequence_start.anchor);
            case YAML_MAPPING_START_EVENT:
                return Text(m_Event.data.mapping_start.anchor);
            default:
                return "";
        }
    }

    // The node that begins with the current event.
    Value Read() {
        // Read ends on the last event of its node: the scalar or alias itself, or the end of the
        // list or map. The caller has to call Next to go on.
        Value value = Here();
        const std::string anchor = Anchor();
        if (m_Event.type == YAML_ALIAS_EVENT) {
            const auto known = m_pAnchors.find(Text(m_Event.data.alias.anchor));
            if (known == m_pAnchors.end()) value.Fail("nothing before it is called so");
            // The copy keeps the place of the anchored node, not that of the alias.
            return known->second;
        }
        if (m_Event.type == YAML_SCALAR_EVENT) {
            const auto& scalar = m_Event.data.scalar;
            const std::string text(reinterpret_cast<const char*>(scalar.value), scalar.length);
            // Only an unquoted empty text, ~ or null leaves the node none; a quoted "null" is a
            // text.
            if (scalar.style != YAML_PLAIN_SCALAR_STYLE || (!text.empty() && text != "~" && text != "null")) {
                value.m_eKind = Value::EKind::Text;
                value.m_sText = text;
            }
        } else if (m_Event.type == YAML_SEQUENCE_START_EVENT) {
            value.m_eKind = Value::EKind::List;
            for (Next(); m_Event.type != YAML_SEQUENCE_END_EVENT; Next()) value.m_pItems.push_back(Read());
        } else {
            value.m_eKind = Value::EKind::Map;
            for (Next(); m_Event.type != YAML_MAPPING_END_EVENT; Next()) {
                const Value name = Read();
                if (!name.IsText()) name.Fail("expected a name");
                // Told with the line where the map begins.
                if (value.Find(name.Text())) value.Fail("'" + name.Text() + "' stands here twice");
                Next();
                value.m_pMembers.emplace_back(name.Text(), Read());
            }
        }
        // Stored only when complete, so an alias inside its own node isn't found. An anchor used
        // again replaces the earlier one for the aliases that follow.
        if (!anchor.empty()) m_pAnchors[anchor] = value;
        return value;
    }

    std::string_view m_sYaml;
    const std::string* m_pFile;
    yaml_parser_t m_Parser{};
    yaml_event_t m_Event{};
    std::map<std::string, Value> m_pAnchors;
};

Value Value::Parse(std::string_view yaml, const std::string& file) {
    return ValueReader(yaml, KeepFileName(file)).ReadAll();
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

// Replaces the value of a known name where it stands, else appends. Names so stay unique and in
// the order of their first use.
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
    // Shared by all misses, so value["a"]["b"] works even when "a" is absent. It has no file: its
    // Place is "content:0".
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
    // "12.5" fails, because reading stops at the point.
    if (!IsText() || !ReadNumber(m_sText, result)) Fail("'" + m_sText + "' is no whole number");
    return result;
}

float Value::ToFloat() const {
    float result = 0;
    // from_chars also accepts "inf" and "nan", which the last check refuses.
    if (!IsText() || !ReadNumber(m_sText, result) || !std::isfinite(result)) Fail("'" + m_sText + "' is no number");
    return result;
}

bool Value::ToBool() const {
    // The kind needs no check: lists and maps have an empty text and fail below. Other spellings
    // such as "True" or "yes" fail, too.
    if (m_sText == "true") return true;
    if (m_sText != "false") Fail("'" + m_sText + "' is neither true nor false");
    return false;
}

}  // namespace brakken
