// Clothes on the one body: what a figure wears, and the model that comes of it.
#pragma once

#include "engine/render/Renderer.h"
#include "engine/render/Shape.h"
#include "game/look/Palette.h"
#include "game/look/Skeleton.h"

#include <optional>
#include <string_view>
#include <vector>

namespace brakken {

enum class EHem { None, Short, Long, Robe };
enum class ENation { England, France, Aragon, Viking, Germany };
enum class ETroop { Sword, Spear, Bow, Knight };

struct Outfit {
    Color m_Skin = palette::kSkins[0];
    Color m_Hair = palette::kHairs[0];
    float m_fScale = 1;

    std::string_view m_sChest = "ChestPlain";
    Color m_Top = Hex(0x7A8A62), m_Second = palette::kLinen;
    std::optional<Color> m_Belly;  // the top's colour unless set
    std::string_view m_sArm = "Arm", m_sForearm = "Forearm";
    Color m_Sleeve = palette::kLinen, m_Cuff = palette::kLinen;
    std::optional<Color> m_Glove;  // bare hands unless set
    Color m_Belt = palette::kLeather, m_Buckle = palette::kBrass;

    EHem m_eHem = EHem::Short;
    std::optional<Color> m_HemL, m_HemR;
    Color m_Trim = palette::kLinen;
    std::string_view m_sThigh = "Thigh";
    Color m_Legs = Hex(0x6B5A48), m_Boots = palette::kDarkLeather;
    std::optional<Color> m_Greave;

    struct Worn {
        std::string_view m_sPart;  // "Head/Kettle"
        int m_iBone;
        MeshColors m_Colors;
        Mat4 m_Frame;  // in the sketch's axes
    };
    std::vector<Worn> m_pWorn;

    Outfit& Wear(std::string_view part, int bone, const MeshColors& colors, const Mat4& frame = Mat4(1)) {
        m_pWorn.push_back({part, bone, colors, frame});
        return *this;
    }
    Outfit& OnHead(std::string_view part, const Color& a, const Color& b = {}, const Color& c = {}) {
        return Wear(part, kHead, {a, b, c});
    }
    Outfit& OnShoulders(std::string_view part, const Color& a, const Color& b) {
        return Wear(part, kArmL, {a, b}).Wear(part, kArmR, {a, b});
    }
    void SetTop(const Color& color) { m_Top = color, m_HemL = m_HemR = m_Belly = color; }
};

// Soldiers in their nation's dyes. Richer with the grade: 1 wool and a sash, 2 coat and helmet, 3 to 5 plate, plume,
// cape and more trim.
Outfit Soldier(ENation nation, ETroop troop, int grade = 2);

// `extra` adds to what is worn, such as weapons for a picture.
ModelPtr Sew(const Outfit& outfit);

// A weapon or shield as a worn thing, for pictures and statues; in the game they are objects of their own.
void HoldForShow(Outfit& outfit, ENation nation, ETroop troop);

}  // namespace brakken
