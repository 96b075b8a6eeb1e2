// The pieces that figures and beasts are put together from. Each is a mesh: "Body/Arm", "Head/Kettle", "Guise/Antlers",
// "Beast/HorseNeck".
#pragma once

#include "engine/render/Sketch.h"

#include <span>
#include <string_view>

namespace brakken {

struct Part {
    std::string_view m_sName;
    void (*m_pDraw)(Sketch& sketch);
    float m_fCrease = 52;
};

std::span<const Part> PartsOfBody();    // slots: cloth, trim, metal
std::span<const Part> PartsOfHead();    // drawn for a head of plain size; heads are 1.17 times as large
std::span<const Part> PartsOfGuise();   // ears, masks and stranger heads, drawn like those
std::span<const Part> PartsOfBeasts();  // slots: coat, mane, hoof, muzzle

void HairCap(Sketch& sketch);  // what all hair has on top

void RegisterParts();
MeshPtr FindPart(std::string_view name);  // fails loudly for an unknown one: a name in code is wrong

}  // namespace brakken
