/*
 * Turns whole-number places into repeatable pseudo-random values and blends them into smooth
 * fields. `SmoothNoise` and `NoisePicture` ease between hashed neighbours; layers of finer lumps
 * are then summed, each at half the weight of the one before. `Dice` stands apart, a small
 * generator with its own state.
 */
#include "engine/render/Noise.h"

#include "engine/math/Four.h"

#include <algorithm>

namespace brakken {

namespace {
float Hash(int x, int y, int z) {
    // Unsigned sums wrap by rule, for negative coordinates too. `SmoothNoise` repeats these
    // factors and must change along with them.
    uint32_t h = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u +
                 static_cast<uint32_t>(z) * 2147483647u * 3u;
    h = (h ^ (h >> 13)) * 1274126177u;
    h ^= h >> 16;
    return static_cast<float>(h & 0xffffff) / 16777215.0f;
}
}  // namespace

// The eight corners of a cube, four at once; to the last bit what `Hash` and `mix` give one after the other.
float SmoothNoise(const Vec3& point) {
    using Corners = uint32_t __attribute__((vector_size(16)));
    using Signed = int32_t __attribute__((vector_size(16)));
    constexpr uint32_t kX = 374761393u, kY = 668265263u, kZ = 2147483647u * 3u;
    const auto floor = [](float value) {
        // The cast cuts towards zero, so negative fractions need one less: -0.5 gives 0, then -1,
        // while -2.0 stays -2.
        const int whole = static_cast<int>(value);
        return whole - (value < static_cast<float>(whole));
    };
    const auto hash = [](Corners h) {
        h = (h ^ (h >> 13)) * 1274126177u;
        h ^= h >> 16;
        return __builtin_convertvector((Signed)(h & 0xffffff), Four) / 16777215.0f;
    };
    const glm::ivec3 i(floor(point.x), floor(point.y), floor(point.z));
    Vec3 t = point - Vec3(i);
    t = t * t * (3.0f - 2.0f * t);
    const uint32_t first =
        static_cast<uint32_t>(i.x) * kX + static_cast<uint32_t>(i.y) * kY + static_cast<uint32_t>(i.z) * kZ;
    // A step along an axis just adds its factor before the scrambling. Lanes 0 to 3 are (y, z) =
    // (0,0), (1,0), (0,1), (1,1), the order in which the last line mixes them.
    const Corners corners = first + Corners{0, kY, kZ, kY + kZ};
    const Four sides = hash(corners) * (1 - t.x) + hash(corners + kX) * t.x;
    return glm::mix(glm::mix(sides[0], sides[1], t.y), glm::mix(sides[2], sides[3], t.y), t.z);
}

float FractalNoise(const Vec3& point, int octaves) {
    Vec3 p = point;
    float weight = 0.5f, sum = 0, whole = 0;
    for (int i = 0; i < octaves; ++i) {
        sum += weight * SmoothNoise(p);
        whole += weight;
        weight *= 0.5f;
        p = p * 2.03f + Vec3(7.1f, 3.3f, 1.7f);
    }
    // Four weights add up to 0.9375; dividing by the sum restores the range 0 to 1. It takes at
    // least one octave.
    return sum / whole;
}

std::vector<uint8_t> NoisePicture(int size) {
    std::vector<uint8_t> pixels(static_cast<size_t>(size) * static_cast<size_t>(size));
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            float weight = 0.5f, sum = 0, whole = 0;
            for (int octave = 0; octave < 4; ++octave) {
                const int period = 8 << octave;
                float u = static_cast<float>(x * period) / static_cast<float>(size);
                float v = static_cast<float>(y * period) / static_cast<float>(size);
                const int i = static_cast<int>(u), j = static_cast<int>(v);
                u -= static_cast<float>(i);
                v -= static_cast<float>(j);
                u = u * u * (3 - 2 * u);
                v = v * v * (3 - 2 * v);
                // The remainder makes the last cell blend into the first, so the edges meet. The
                // octave as third coordinate gives each layer its own values.
                const auto at = [&](int a, int b) { return Hash((i + a) % period, (j + b) % period, octave); };
                sum += weight * glm::mix(glm::mix(at(0, 0), at(1, 0), u), glm::mix(at(0, 1), at(1, 1), u), v);
                whole += weight;
                weight *= 0.5f;
            }
            // Stretches the contrast around the middle: 0.75 becomes 0.875 and is stored as 223.
            const float grey = std::clamp((sum / whole - 0.5f) * 1.5f + 0.5f, 0.0f, 1.0f);
            pixels[static_cast<size_t>(y * size + x)] = static_cast<uint8_t>(grey * 255);
        }
    }
    return pixels;
}

// The added number keeps seed 0 from giving state 0, which the shifts in `Next` could never leave.
Dice::Dice(uint32_t seed) : m_iState(seed * 2654435761u + 12345) {
    Next();
    Next();
}

uint32_t Dice::Next() {
    m_iState ^= m_iState << 13;
    m_iState ^= m_iState >> 17;
    m_iState ^= m_iState << 5;
    return m_iState;
}

}  // namespace brakken
