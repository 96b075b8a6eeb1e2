/*
 * Reads the field values that take more than a plain conversion: number lists, colours and layer
 * masks. Layer names share one list, and a name's position there is its bit in a mask. NameLayers
 * therefore has to run before content that uses those layers is read.
 */
#include "engine/scene/Fields.h"

#include <charconv>

namespace brakken {

namespace {
std::vector<std::string>& LayerNames() {
    static std::vector<std::string> names{"Default"};
    return names;
}
}  // namespace

// Replaces the whole list, "Default" included.
void NameLayers(std::span<const std::string_view> names) {
    LayerNames().assign(names.begin(), names.end());
}

int FindLayer(std::string_view name) {
    const std::vector<std::string>& names = LayerNames();
    for (size_t i = 0; i < names.size(); ++i) {
        if (names[i] == name) return static_cast<int>(i);
    }
    return -1;
}

namespace detail {

void ReadNumbers(const Value& value, float* result, int count) {
    if (static_cast<int>(value.Items().size()) != count) value.Fail("expected " + std::to_string(count) + " numbers");
    for (int i = 0; i < count; ++i) result[i] = value.Items()[static_cast<size_t>(i)].ToFloat();
}

void ReadColor(const Value& value, Color& color) {
    if (value.IsList()) {
        color = Color{};
        // Three numbers leave alpha as Color{} has it; any other length is checked against four.
        return ReadNumbers(value, &color.r, value.Items().size() == 3 ? 3 : 4);
    }
    std::string_view digits = value.Text();
    uint32_t bits = 0;
    if (digits.starts_with('#')) digits.remove_prefix(1);
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), bits, 16);
    if (error != std::errc() || end != digits.data() + digits.size() || (digits.size() != 6 && digits.size() != 8)) {
        value.Fail("'" + value.Text() + "' is no colour");
    }
    // Six digits get full alpha: ff8000 becomes ff8000ff, which gives red 1, green 128/255, blue 0
    // and alpha 1.
    if (digits.size() == 6) bits = bits << 8 | 0xff;
    const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255.0f; };
    color = {part(24), part(16), part(8), part(0)};
}

void ReadLayerMask(const Value& value, LayerMask& mask) {
    mask = {};
    const auto add = [&mask](const Value& name) {
        const int layer = FindLayer(name.Text());
        if (layer < 0) name.Fail("unknown layer '" + name.Text() + "'");
        // The layer at position 3 adds the bit 8.
        mask.m_iBits |= 1u << layer;
    };
    if (value.IsText()) return add(value);
    for (const Value& name : value.Items()) add(name);
}

}  // namespace detail
}  // namespace brakken
