#include "game/look/Look.h"

#include "engine/physics/Surface.h"
#include "game/look/Buildings.h"
#include "game/look/Figures.h"
#include "game/look/Landscape.h"
#include "game/look/Parts.h"
#include "game/look/Plants.h"

#include <map>
#include <string>

namespace brakken {

namespace {
// What bodies touch has the form of what is seen, without its finer details.
std::shared_ptr<const TriangleMesh> SolidOf(std::string_view name) {
    static std::map<std::string, std::shared_ptr<const TriangleMesh>, std::less<>> solids;
    if (const auto found = solids.find(name); found != solids.end()) return found->second;
    std::shared_ptr<const TriangleMesh> solid;
    if (const MeshPtr seen = Meshes::Find(name)) {
        const Mesh& mesh = seen->m_pFar ? *seen->m_pFar : *seen;
        std::vector<Vec3> points;
        for (const Vertex& vertex : mesh.m_pVertices) points.push_back(vertex.m_vPosition);
        solid = std::make_shared<TriangleMesh>(std::move(points), mesh.m_pIndices);
    }
    solids.emplace(name, solid);
    return solid;
}
}  // namespace

void RegisterLook() {
    RegisterParts();
    RegisterPlants();
    RegisterBuildings();
    RegisterFigures();
    RegisterLandComponents();
    RegisterSceneMakers();
    TriangleMesh::SetSource(SolidOf);
}

}  // namespace brakken
