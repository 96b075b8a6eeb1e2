// Triangles with colour slots and shade: what everything on the screen is made of. Sketch.h builds them.
#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Value;

// A colour written as 0xRRGGBB. Its alpha is the material: 0 matt, up to 0.85 metal, 1 glows.
constexpr Color Hex(uint32_t rgb, float material = 0) {
    const auto part = [&](int shift) { return static_cast<float>(rgb >> shift & 255) / 255.0f; };
    return {part(16), part(8), part(0), material};
}

inline constexpr int kColorSlots = 4;  // an instance brings this many colours
inline constexpr int kOwnColor = 4;    // the slot of corners that carry a colour themselves

struct Vertex {
    Vec3 m_vPosition{0};
    uint32_t m_iNormal = 0;  // three signed numbers of ten bits
    uint8_t m_iColor[4] = {255, 255, 255, 0};
    uint8_t m_iSlot = 0;
    uint8_t m_iShade = 200;  // 200 is full light
    uint16_t m_iUnused = 0;

    void SetNormal(const Vec3& normal);
    Vec3 Normal() const;
    void SetColor(const Color& color);
    void SetShade(float shade);
};

struct UploadedMesh;

struct Mesh {
    std::vector<Vertex> m_pVertices;
    std::vector<uint32_t> m_pIndices;  // counter-clockwise on the screen
    Box m_Bounds;
    std::shared_ptr<const Mesh> m_pFar;  // drawn from a distance in its place

    size_t Triangles() const { return m_pIndices.size() / 3; }
    void UpdateBounds();

    mutable std::shared_ptr<UploadedMesh> m_pUploaded;  // the renderer's own
};
using MeshPtr = std::shared_ptr<const Mesh>;

// Meshes by name, made on first use: "Plant/Oak0". Content and code share them.
struct Meshes {
    using Maker =
        std::function<MeshPtr(std::string_view name)>;  // gets the whole name; none when it knows no such thing
    static void AddMaker(std::string prefix, Maker maker);
    static void Add(std::string name, MeshPtr mesh);
    static MeshPtr Find(std::string_view name);   // from any thread; none when nobody makes it
    static void MakeAhead(const Value& objects);  // all that they name
};

}  // namespace brakken
