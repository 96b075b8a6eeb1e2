// Where meshes lie on the graphics card: many together, so that drawing one after the other binds nothing new.
#pragma once

#include "engine/render/Mesh.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>

namespace brakken {

// Which stretches of a row are free.
class Room {
public:
    explicit Room(uint32_t size) : m_pFree{{0, size}} {}
    std::optional<uint32_t> Take(uint32_t count);
    void GiveBack(uint32_t first, uint32_t count);

private:
    std::map<uint32_t, uint32_t> m_pFree;  // first and count, never side by side
};

class MeshPage {
public:
    MeshPage(uint32_t vertices, uint32_t indices);
    ~MeshPage();
    MeshPage(const MeshPage&) = delete;
    MeshPage& operator=(const MeshPage&) = delete;

    // A mesh's place; it is free again when that goes.
    struct Spot {
        ~Spot();
        std::shared_ptr<MeshPage> m_pPage;
        uint32_t m_iVertex = 0, m_iVertexCount = 0;
        uint32_t m_iIndex = 0, m_iIndexCount = 0;
    };
    static std::unique_ptr<const Spot> Place(const Mesh& mesh);
    static void ForgetAll();  // the drawing context goes: places on these pages are worth nothing

    uint32_t Array() const { return m_iArray; }
    bool HasShortIndices() const { return m_bShortIndices; }
    bool IsForgotten() const { return m_iArray == 0; }

private:
    bool Take(const Mesh& mesh, Spot& spot);
    void Fill(const Mesh& mesh, const Spot& spot) const;

    Room m_Vertices, m_Indices;
    bool m_bShortIndices;
    uint32_t m_iArray = 0, m_iBuffers[2] = {};  // names of the graphics library
};

}  // namespace brakken
