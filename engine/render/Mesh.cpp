/*
 * Packs the fields of corners into bytes and keeps the meshes known by name. Find gives a known
 * mesh or has the makers build it, once even when several threads ask, because the map holds
 * futures on which the others wait. Makers are read without the lock, so AddMaker has to be done
 * before threads call Find.
 */
#include "engine/render/Mesh.h"

#include "engine/platform/Parallel.h"
#include "engine/text/Value.h"

#include <algorithm>
#include <cmath>
#include <future>
#include <map>
#include <mutex>
#include <set>

namespace brakken {

namespace {
constexpr float kFullShade = 200;

struct Library {
    std::mutex m_Lock;  // workers make what a scene to come will ask for
    std::map<std::string, std::shared_future<MeshPtr>, std::less<>> m_pMeshes;
    std::vector<std::pair<std::string, Meshes::Maker>> m_pMakers;

    // Makers are tried in the order they were added; one whose prefix fits but who returns none
    // lets the next try.
    MeshPtr Make(std::string_view name) const {
        MeshPtr mesh;
        for (size_t i = 0; i < m_pMakers.size() && !mesh; ++i) {
            if (name.starts_with(m_pMakers[i].first)) mesh = m_pMakers[i].second(name);
        }
        return mesh;
    }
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
        // -1 becomes -511 and is stored as 513, its lowest ten bits; Normal() takes 1024 from what
        // is above 511 to get it back. The top two bits stay 0.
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
    // 1 gives 200, and everything from 1.275 on ends at 255.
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
    std::promise<MeshPtr> made;
    made.set_value(std::move(mesh));
    const std::lock_guard lock(GetLibrary().m_Lock);
    GetLibrary().m_pMeshes[std::move(name)] = made.get_future().share();
}

MeshPtr Meshes::Find(std::string_view name) {
    Library& library = GetLibrary();
    std::unique_lock lock(library.m_Lock);
    if (const auto known = library.m_pMeshes.find(name); known != library.m_pMeshes.end()) {
        // A copy, since Add may replace the entry once the lock is open.
        const std::shared_future<MeshPtr> mesh = known->second;
        lock.unlock();
        return mesh.get();  // another thread may still be at it
    }
    std::packaged_task<MeshPtr()> make([&] { return library.Make(name); });
    const std::shared_future<MeshPtr> mesh = make.get_future().share();
    library.m_pMeshes.emplace(name, mesh);
    // Open before the maker runs, so that it can ask Find for other meshes; asking for its own
    // name would wait forever. The result stays in the map, even none, so the makers aren't asked
    // for it again.
    lock.unlock();
    make();
    return mesh.get();
}

namespace {
void ListMeshes(const Value& node, std::set<std::string, std::less<>>& names) {
    for (const Value& item : node.Items()) ListMeshes(item, names);
    for (const auto& [name, value] : node.Members()) {
        if (name == "Mesh" && value.IsText()) names.insert(value.Text());
        ListMeshes(value, names);
    }
}
}  // namespace

void Meshes::MakeAhead(const Value& objects) {
    // A set, so a mesh named by many objects is asked for once.
    std::set<std::string, std::less<>> names;
    ListMeshes(objects, names);
    const std::vector<std::string> all(names.begin(), names.end());
    ParallelFor(all.size(), 1, [&all](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) Find(all[i]);
    });
}

}  // namespace brakken
