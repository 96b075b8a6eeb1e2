// Named layers of objects, and sets of them. The game names its layers once, before content is read.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace brakken {

inline constexpr int kLayerCount = 32;

struct LayerMask {
    uint32_t m_iBits = 0;
    bool Has(int layer) const { return m_iBits >> layer & 1; }
    friend bool operator==(const LayerMask&, const LayerMask&) = default;
};

void NameLayers(std::span<const std::string_view> names);  // objects begin on the first, "Default"
int FindLayer(std::string_view name);                      // -1 for an unknown one

}  // namespace brakken
