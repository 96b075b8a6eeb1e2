// The signs of the interface: solid one-colour outlines on a grid of 24.
//
// A name may carry a mark that tells relatives apart: "Bolt.Dot", "Bolt.Ring", "Bolt.Twice".
#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace brakken {

// How much of each pixel is covered, top row first.
struct Coverage {
    Int2 m_vSize{0};
    std::vector<uint8_t> m_pPixels;
};

bool IsSign(std::string_view name);

// `size` pixels for the grid, with `margin` pixels around it: tips may reach over its edge.
Coverage DrawSign(std::string_view name, int size, int margin);

}  // namespace brakken
