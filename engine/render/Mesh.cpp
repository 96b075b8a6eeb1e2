#include "engine/render/Mesh.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace brakken {

namespace {
constexpr float kFullShade = 200;

struct Library {
    std::map<std::string, MeshPtr, std::less<>> m_pMeshes;
    std::vector<std::pair<std::string, Meshes::Maker>> m_pMakers;
};

Library& GetLibrary() {
    static Library library;
    return library;
}

uint8_t ToByte(float value) {
    return static_cast<uint8_t>(std::lround(Clamp01(value) * 255));
}
}  // namespace

void Vertex::SetNormal(const Vec3& normal) {
    m_iNormal = 0;
    for (int i = 0; i < 3; ++i) {
        const long part = std::lround(std::clamp(normal[i], -1.0f, 1.0f) * 511);
        m_iNormal |= (static_cast<uint32_t>(part) & 1023u) << (10 * i);
    }
}

Vec3 Vertex::Normal() const {
    Vec3 normal;
    for (int i = 0; i < 3; ++i) {
        const int part = static_cast<int>(m_iNormal >> (10 * i) & 1023u);
        normal[i] = static_cast<float>(part > 511 ? part - 1024 : part) / 511.0f;
    }
    return normal;
}

void Vertex::SetColor(const Color& color) {
    const float parts[4] = {color.r, color.g, color.b, color.a};
    for (int i = 0; i < 4; ++i) m_iColor[i] = ToByte(parts[i]);
}

void Vertex::SetShade(float shade) {
    m_iShade = static_cast<uint8_t>(std::lround(std::clamp(shade * kFullShade, 0.0f, 255.0f)));
}

void Mesh::UpdateBounds() {
    m_Bounds = Box();
    for (const Vertex& vertex : m_pVertices) m_Bounds.Add(vertex.m_vPosition);
}

void Meshes::AddMaker(std::string prefix, Maker maker) {
    GetLibrary().m_pMakers.emplace_back(std::move(prefix), std::move(maker));
}

void Meshes::Add(std::string name, MeshPtr mesh) {
    GetLibrary().m_pMeshes[std::move(name)] = std::move(mesh);
}

MeshPtr Meshes::Find(std::string_view name) {
    Library& library = GetLibrary();
    if (const auto found = library.m_pMeshes.find(name); found != library.m_pMeshes.end()) return found->second;
    MeshPtr mesh;
    for (size_t i = 0; i < library.m_pMakers.size() && !mesh; ++i) {
        if (name.starts_with(library.m_pMakers[i].first)) mesh = library.m_pMakers[i].second(name);
    }
    library.m_pMeshes.emplace(name, mesh);
    return mesh;
}

}  // namespace brakken
