// The authored fields of a type, named once:
//
//     void Door::Describe(Fields& f) {
//         Unit::Describe(f);
//         f("OpenAngle", &Door::m_fOpenAngle);
//     }
//
// Content is read, checked and copied by this list. Fields may be numbers, texts, flags, enumerations with names,
// vectors, colours, rotations (Euler degrees), layer masks, references to objects and components (paths of names),
// vectors of all these, and structs with a Describe of their own.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Ref.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Value.h"

#include <functional>
#include <map>
#include <string>
#include <type_traits>
#include <vector>

namespace brakken {

class Object;
class Transform;

// What reading a field needs beside its value: references are resolved when all objects of the file exist.
class ContentReader {
public:
    virtual ~ContentReader() = default;
    virtual Object* FindObject(const Value& path) = 0;  // fails with a ContentError
    virtual Living* FindNamed(const Value& name) { name.Fail("nothing here goes by a name"); }
    void Later(std::function<void()> task) { m_pLater.push_back(std::move(task)); }
    void Finish() {
        for (size_t i = 0; i < m_pLater.size(); ++i) m_pLater[i]();
        m_pLater.clear();
    }

private:
    std::vector<std::function<void()>> m_pLater;
};

// Where the things of an original went in its copy; what is not in it stays as it is.
using CopyMap = std::map<const Living*, Living*>;

template <class T>
struct FieldTraits;

struct Field {
    std::string m_sName;
    std::function<void(void* owner, const Value& value, ContentReader& reader)> m_pRead;
    std::function<void(void* to, const void* from, const CopyMap& map)> m_pCopy;
};

template <class T>
const class Fields& FieldsOf();

class Fields {
public:
    template <class C, class M>
    void operator()(std::string_view name, M C::*member) {
        // Owners are passed as Described* where they are one, as plain addresses otherwise.
        const auto owner = [](void* p) -> C* {
            if constexpr (std::is_base_of_v<Described, C>) {
                return static_cast<C*>(static_cast<Described*>(p));
            } else {
                return static_cast<C*>(p);
            }
        };
        m_pFields.push_back({std::string(name),
                             [member, owner](void* p, const Value& value, ContentReader& reader) {
                                 FieldTraits<M>::Read(owner(p)->*member, value, reader);
                             },
                             [member, owner](void* to, const void* from, const CopyMap& map) {
                                 FieldTraits<M>::Copy(owner(to)->*member, owner(const_cast<void*>(from))->*member, map);
                             }});
    }

    // The fields of a member, authored as if they were the owner's own.
    template <class C, class M>
    void Embed(M C::*member) {
        static_assert(std::is_base_of_v<Described, C> && !std::is_base_of_v<Described, M>);
        const auto part = [member](void* p) -> void* {
            return &(static_cast<C*>(static_cast<Described*>(p))->*member);
        };
        for (const Field& field : FieldsOf<M>().All()) {
            m_pFields.push_back({field.m_sName,
                                 [part, read = field.m_pRead](void* p, const Value& value, ContentReader& reader) {
                                     read(part(p), value, reader);
                                 },
                                 [part, copy = field.m_pCopy](void* to, const void* from, const CopyMap& map) {
                                     copy(part(to), part(const_cast<void*>(from)), map);
                                 }});
        }
    }

    const Field* Find(std::string_view name) const {
        for (const Field& field : m_pFields) {
            if (field.m_sName == name) return &field;
        }
        return nullptr;
    }
    const std::vector<Field>& All() const { return m_pFields; }

    // Reads a map of fields; `kind` is named in errors. `owner` is a Described* or the address of a plain struct.
    void Read(void* owner, const Value& map, ContentReader& reader, std::string_view kind) const {
        if (map.IsNone()) return;
        if (!map.IsMap()) map.Fail("expected fields of " + std::string(kind));
        for (const auto& [name, value] : map.Members()) {
            const Field* field = Find(name);
            if (!field) value.Fail("unknown field '" + name + "' of " + std::string(kind));
            field->m_pRead(owner, value, reader);
        }
    }
    void Copy(void* to, const void* from, const CopyMap& map) const {
        for (const Field& field : m_pFields) field.m_pCopy(to, from, map);
    }

private:
    std::vector<Field> m_pFields;
};

template <class T>
concept HasDescribe = requires(Fields& f) {
    T::Describe(f);
};

template <class T>
const Fields& FieldsOf() {
    static const Fields fields = [] {
        Fields f;
        T::Describe(f);
        return f;
    }();
    return fields;
}

namespace detail {
void ReadNumbers(const Value& value, float* result, int count);  // a list of numbers
void ReadColor(const Value& value, Color& color);                // "#RRGGBB", "#RRGGBBAA" or a list
void ReadLayerMask(const Value& value, LayerMask& mask);         // a list of layer names

// What a reference of type T means by an object. Object is a parameter so that only users need its header.
template <class T, class O>
T* Pick(O* object) {
    if constexpr (std::is_same_v<T, O>) {
        return object;
    } else if constexpr (std::is_same_v<T, Transform>) {
        return &object->GetTransform();
    } else {
        return object->template GetComponent<T>();
    }
}
}  // namespace detail

template <class T>
struct FieldTraits {
    static void Read(T& field, const Value& value, ContentReader& reader) {
        if constexpr (std::is_same_v<T, bool>) {
            field = value.ToBool();
        } else if constexpr (std::is_enum_v<T>) {
            const auto found = ParseEnum<T>(value.Text());
            if (!found) value.Fail("unknown value '" + value.Text() + "'");
            field = *found;
        } else if constexpr (std::is_integral_v<T>) {
            field = static_cast<T>(value.ToInt());
        } else if constexpr (std::is_floating_point_v<T>) {
            field = static_cast<T>(value.ToFloat());
        } else if constexpr (std::is_same_v<T, std::string>) {
            if (!value.IsText() && !value.IsNone()) value.Fail("expected a text");
            field = value.Text();
        } else if constexpr (std::is_same_v<T, Vec2> || std::is_same_v<T, Vec3> || std::is_same_v<T, Vec4>) {
            detail::ReadNumbers(value, &field[0], T::length());
        } else if constexpr (std::is_same_v<T, Quat>) {
            Vec3 euler(0);
            detail::ReadNumbers(value, &euler[0], 3);
            field = FromEuler(euler);
        } else if constexpr (std::is_same_v<T, Color>) {
            detail::ReadColor(value, field);
        } else if constexpr (std::is_same_v<T, LayerMask>) {
            detail::ReadLayerMask(value, field);
        } else {
            static_assert(HasDescribe<T>, "a field of this type needs FieldTraits or a Describe function");
            FieldsOf<T>().Read(&field, value, reader, "this entry");
        }
    }
    static void Copy(T& to, const T& from, const CopyMap& map) {
        if constexpr (HasDescribe<T>) {
            FieldsOf<T>().Copy(&to, &from, map);
        } else {
            to = from;
        }
    }
};

template <class T>
struct FieldTraits<std::vector<T>> {
    static void Read(std::vector<T>& field, const Value& value, ContentReader& reader) {
        if (!value.IsList() && !value.IsNone()) value.Fail("expected a list");
        field.clear();
        field.resize(value.Items().size());  // its entries keep their places for references that are resolved later
        for (size_t i = 0; i < field.size(); ++i) FieldTraits<T>::Read(field[i], value.Items()[i], reader);
    }
    static void Copy(std::vector<T>& to, const std::vector<T>& from, const CopyMap& map) {
        to.resize(from.size());
        for (size_t i = 0; i < from.size(); ++i) FieldTraits<T>::Copy(to[i], from[i], map);
    }
};

// A reference to an object, a transform or a component is the path of the object that holds it.
template <class T>
struct FieldTraits<Ref<T>> {
    static void Read(Ref<T>& field, const Value& value, ContentReader& reader) {
        if (value.IsNone() || value.Text().empty()) return field.Clear();
        reader.Later([&field, value, &reader] {
            T* found;
            if constexpr (requires { typename T::NamedInContent; }) {
                found = dynamic_cast<T*>(reader.FindNamed(value));
            } else {
                found = detail::Pick<T>(reader.FindObject(value));
            }
            if (!found) value.Fail("'" + value.Text() + "' is not of the wanted type");
            field = found;
        });
    }
    static void Copy(Ref<T>& to, const Ref<T>& from, const CopyMap& map) {
        to = from;
        T* original = from.Get();
        if (!original) return;
        const auto found = map.find(dynamic_cast<const Living*>(original));
        if (found != map.end()) to = dynamic_cast<T*>(found->second);
    }
};

}  // namespace brakken
