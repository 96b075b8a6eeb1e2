// Smooth random fields, the same on every machine: hills, colours of grass, lumps of leaves.
#pragma once

#include "engine/math/Math.h"

#include <vector>

namespace brakken {

float SmoothNoise(const Vec3& point);                    // 0 to 1, one lump a metre
float FractalNoise(const Vec3& point, int octaves = 4);  // with finer and finer lumps on it

std::vector<uint8_t> NoisePicture(int size);  // grey, its edges meet

// A generator of its own for each thing that is made, so that it comes out alike at each load.
class Dice {
public:
    explicit Dice(uint32_t seed = 1);
    uint32_t Next();
    float Unit() { return static_cast<float>(Next() >> 8) / 16777216.0f; }
    float Range(float from, float to) { return from + (to - from) * Unit(); }
    int Below(int count) { return static_cast<int>(Next() % static_cast<uint32_t>(count)); }

private:
    uint32_t m_iState;
};

}  // namespace brakken
