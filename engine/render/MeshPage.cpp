/*
 * Packs many meshes into a few large pairs of vertex and index buffers. Place looks for a page
 * with room for both, opens a new one when none has it, and copies the mesh in; the Spot it
 * returns gives its stretches back when it goes. Spots hold their page while the list of pages
 * doesn't, so a page ends with its last spot.
 */
#include "engine/render/MeshPage.h"

#include "engine/render/Window.h"

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <vector>

#include <GLES3/gl3.h>

namespace brakken {

namespace {
constexpr uint32_t kVerticesOfPage = 1 << 16;  // as many as short indices can tell apart
constexpr uint32_t kIndicesOfPage = kVerticesOfPage * 5 / 2;

std::vector<std::weak_ptr<MeshPage>>& Pages() {
    static std::vector<std::weak_ptr<MeshPage>> pages;
    return pages;
}

template <class Index>
void WriteIndices(const Mesh& mesh, const MeshPage::Spot& spot) {
    // A mesh counts from its own first vertex, so the place of that on the page is added: 5 in a
    // mesh at 1000 becomes 1005. The page's vertex array must be bound, for the binding of the
    // index buffer belongs to it.
    std::vector<Index> indices(mesh.m_pIndices.size());
    std::ranges::transform(mesh.m_pIndices, indices.begin(),
                           [&](uint32_t index) { return static_cast<Index>(spot.m_iVertex + index); });
    glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLintptr>(spot.m_iIndex * sizeof(Index)),
                    static_cast<GLsizeiptr>(indices.size() * sizeof(Index)), indices.data());
}
}  // namespace

std::optional<uint32_t> Room::Take(uint32_t count) {
    // The lowest stretch that is large enough. Taking 30 from 100 free ones at 0 returns 0 and
    // leaves 70 at 30.
    const auto found = std::ranges::find_if(m_pFree, [&](const auto& stretch) { return stretch.second >= count; });
    if (found == m_pFree.end()) return std::nullopt;
    const auto [first, size] = *found;
    m_pFree.erase(found);
    if (size > count) m_pFree.emplace(first + count, size - count);
    return first;
}

void Room::GiveBack(uint32_t first, uint32_t count) {
    // Joins the free stretches on either side, so that no two touch: 0 to 29 given back below a
    // free 30 to 99 makes one of 100. Otherwise the room would crumble into pieces too small for
    // large meshes.
    auto next = m_pFree.lower_bound(first);
    if (next != m_pFree.end() && next->first == first + count) {
        count += next->second;
        next = m_pFree.erase(next);
    }
    if (next != m_pFree.begin()) {
        const auto before = std::prev(next);
        if (before->first + before->second == first) {
            before->second += count;
            return;
        }
    }
    m_pFree.emplace_hint(next, first, count);
}

MeshPage::MeshPage(uint32_t vertices, uint32_t indices)
    : m_Vertices(vertices), m_Indices(indices), m_bShortIndices(vertices <= kVerticesOfPage) {
    glGenVertexArrays(1, &m_iArray);
    glGenBuffers(2, m_iBuffers);
    // Bound first, as it records the index buffer and the attributes set below.
    glBindVertexArray(m_iArray);
    glBindBuffer(GL_ARRAY_BUFFER, m_iBuffers[0]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices * sizeof(Vertex)), nullptr, GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_iBuffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices * (m_bShortIndices ? 2 : 4)), nullptr,
                 GL_STATIC_DRAW);
    const auto attribute = [](GLuint index, GLint count, GLenum type, GLboolean isShare, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, count, type, isShare, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, GL_FALSE, offsetof(Vertex, m_vPosition));
    // Ten bits each from the lowest up, as SetNormal packs them; this type demands four parts.
    attribute(1, 4, GL_INT_2_10_10_10_REV, GL_TRUE, offsetof(Vertex, m_iNormal));
    attribute(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, m_iColor));
    // Slot and shade in one, so they must stay neighbours in Vertex. They reach the shader as 0 to
    // 255, not as shares.
    attribute(3, 2, GL_UNSIGNED_BYTE, GL_FALSE, offsetof(Vertex, m_iSlot));
}

MeshPage::~MeshPage() {
    if (IsForgotten() || !Window::IsOpen()) return;
    glDeleteVertexArrays(1, &m_iArray);
    glDeleteBuffers(2, m_iBuffers);
}

MeshPage::Spot::~Spot() {
    if (!m_pPage) return;
    m_pPage->m_Vertices.GiveBack(m_iVertex, m_iVertexCount);
    m_pPage->m_Indices.GiveBack(m_iIndex, m_iIndexCount);
}

bool MeshPage::Take(const Mesh& mesh, Spot& spot) {
    const auto vertices = static_cast<uint32_t>(mesh.m_pVertices.size());
    const auto indices = static_cast<uint32_t>(mesh.m_pIndices.size());
    const auto vertex = m_Vertices.Take(vertices);
    if (!vertex) return false;
    const auto index = m_Indices.Take(indices);
    if (!index) {
        // Both or nothing: the spot isn't filled in yet, so nobody else would give these back.
        m_Vertices.GiveBack(*vertex, vertices);
        return false;
    }
    spot.m_iVertex = *vertex;
    spot.m_iVertexCount = vertices;
    spot.m_iIndex = *index;
    spot.m_iIndexCount = indices;
    return true;
}

void MeshPage::Fill(const Mesh& mesh, const Spot& spot) const {
    glBindVertexArray(m_iArray);
    glBindBuffer(GL_ARRAY_BUFFER, m_iBuffers[0]);
    glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(spot.m_iVertex * sizeof(Vertex)),
                    static_cast<GLsizeiptr>(mesh.m_pVertices.size() * sizeof(Vertex)), mesh.m_pVertices.data());
    m_bShortIndices ? WriteIndices<uint16_t>(mesh, spot) : WriteIndices<uint32_t>(mesh, spot);
}

std::unique_ptr<const MeshPage::Spot> MeshPage::Place(const Mesh& mesh) {
    auto spot = std::make_unique<Spot>();
    std::erase_if(Pages(), [](const auto& page) { return page.expired(); });
    for (const auto& known : Pages()) {
        const std::shared_ptr<MeshPage> page = known.lock();
        if (page->Take(mesh, *spot)) {
            spot->m_pPage = page;
            break;
        }
    }
    if (!spot->m_pPage) {  // what is larger than a page has one of its own
        spot->m_pPage =
            std::make_shared<MeshPage>(std::max(kVerticesOfPage, static_cast<uint32_t>(mesh.m_pVertices.size())),
                                       std::max(kIndicesOfPage, static_cast<uint32_t>(mesh.m_pIndices.size())));
        Pages().push_back(spot->m_pPage);
        // Fits, as the new page is at least as large as the mesh. For 70000 vertices it has
        // exactly that many and four-byte indices.
        spot->m_pPage->Take(mesh, *spot);
    }
    spot->m_pPage->Fill(mesh, *spot);
    return spot;
}

void MeshPage::ForgetAll() {
    for (const auto& known : Pages()) {
        // Keeps the destructor from deleting anything later. Spots still held keep their page
        // alive, but their meshes have to be placed anew before they can be drawn.
        if (const std::shared_ptr<MeshPage> page = known.lock()) page->m_iArray = 0;
    }
    Pages().clear();
}

}  // namespace brakken
