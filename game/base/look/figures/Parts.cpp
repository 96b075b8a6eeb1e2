/*
 * Makes meshes on demand from the tables of parts. RegisterParts gives Meshes one maker for each
 * prefix, which strips the prefix, looks up the rest on its shelf and draws it. It has to run
 * before FindPart is asked for these parts.
 */
#include "game/base/look/figures/Parts.h"

#include <stdexcept>
#include <string>

namespace brakken {

namespace {
constexpr float kHeadSize = 1.17f;

struct PartShelf {
    std::string_view m_sPrefix;
    std::span<const Part> (*m_pParts)();
    float m_fSize;
};
constexpr PartShelf kShelves[] = {{"Body/", PartsOfBody, 1},
                                  {"Head/", PartsOfHead, kHeadSize},
                                  {"Guise/", PartsOfGuise, kHeadSize},
                                  {"Beast/", PartsOfBeasts, 1}};

MeshPtr MakePart(const PartShelf& shelf, std::string_view name) {
    for (const Part& part : shelf.m_pParts()) {
        if (part.m_sName != name) continue;
        return MakeMesh([&](Sketch& sketch) {
            sketch.Crease(part.m_fCrease);
            part.m_pDraw(sketch);
            // Scaling comes after drawing, so head parts keep their plain numbers: a height of .20
            // ends up at .234.
            if (shelf.m_fSize != 1) sketch.Warp([&](const Vec3& p) { return p * shelf.m_fSize; });
        });
    }
    return nullptr;
}
}  // namespace

void RegisterParts() {
    for (const PartShelf& shelf : kShelves) {
        // The maker keeps a reference to its shelf, which stays valid because kShelves lives as
        // long as the program.
        Meshes::AddMaker(std::string(shelf.m_sPrefix), [&shelf](std::string_view name) {
            return MakePart(shelf, name.substr(shelf.m_sPrefix.size()));
        });
    }
}

MeshPtr FindPart(std::string_view name) {
    MeshPtr part = Meshes::Find(name);
    if (!part) throw std::logic_error("there is no part " + std::string(name));
    return part;
}

}  // namespace brakken
