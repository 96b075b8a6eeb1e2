// A picture by name: a piece of the theme ("Card", "Pennon"), a sign ("Sword"), or one that somebody draws on first use
// ("Item/Broadsword"). Cheap to copy and to compare: keep them in tables, so that no text is looked up in a frame.
//
// A file assets/pictures/NAME.png wins over whoever draws pictures of that name.
#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/Atlas.h"

#include <functional>
#include <string>
#include <string_view>

namespace brakken {

struct Look;

class Picture {
public:
    Picture() = default;
    explicit Picture(std::string_view name);

    const std::string& Name() const;
    explicit operator bool() const { return m_iId != 0; }
    friend bool operator==(const Picture&, const Picture&) = default;

    // Draws the pictures whose names begin with `prefix`, over nothing, at the size that is wanted: see Painter::Draw.
    // False when there is no such picture.
    using Painter = std::function<bool(std::string_view name, const RenderTexture& target)>;
    static void AddPainter(std::string prefix, Painter painter);
    // A ready picture, top row first. Giving it again replaces it.
    static void Add(std::string_view name, Int2 size, std::vector<uint8_t> rgba);

    enum class EKind : uint8_t { None, Look, Shape, Sign, Painted };
    EKind Kind() const;
    const Look* GetLook() const;
    // Drawn once for each size, and few in a frame, so that a full panel opens at once: none says to ask again in the
    // next.
    const Spot* Paint(Int2 size) const;

private:
    int m_iId = 0;
};

template <>
struct FieldTraits<Picture> {
    static void Read(Picture& field, const Value& value, ContentReader&) {
        field = Picture(value.Text());
        if (field && field.Kind() == Picture::EKind::None) value.Fail("there is no picture '" + value.Text() + "'");
    }
    static void Copy(Picture& to, const Picture& from, const CopyMap&) { to = from; }
};

}  // namespace brakken
