// Clothes on the one body: what a figure wears, and the model that comes of it.
#pragma once

#include "engine/render/Renderer.h"
#include "engine/render/Sketch.h"
#include "game/base/look/Palette.h"
#include "game/base/look/figures/Skeleton.h"

#include <optional>
#include <span>
#include <string_view>
#include <vector>

namespace brakken {

enum class EHem { None, Short, Long, Robe };
enum class ENation { England, France, Aragon, Viking, Germany };
enum class ETroop { Sword, Spear, Bow, Knight };

// Written from the head down: Peasant(0x7A8A62).Hair(2).OnHead("Head/StrawHat", kStraw).
struct Outfit {
    std::string_view m_sFace = "Head/Face";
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
    std::string_view m_sThigh = "Thigh", m_sShin = "Shin";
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
        return Wear(part, bones::kHead, {a, b, c});
    }
    Outfit& OnShoulders(std::string_view part, const Color& a, const Color& b) {
        return Wear(part, bones::kArmL, {a, b}).Wear(part, bones::kArmR, {a, b});
    }

    Outfit& Skin(int tone);
    Outfit& Hair(int color, std::string_view style = "Head/HairShort");  // an empty style: hidden or bald
    Outfit& Beard(std::string_view style = "Head/BeardFull");            // in the colour of the hair
    Outfit& Top(const Color& color);                                     // with its skirt
    Outfit& Sleeves(const Color& color, const Color& cuff);
    Outfit& Legs(const Color& legs, const Color& boots);
    Outfit& Gown(const Color& skirt, const Color& bodice);  // down to the ground
    Outfit& Robe(const Color& cloth, const Color& trim);    // the same with wide sleeves, all of one cloth
    Outfit& Plate(const Color& metal, const Color& rim);    // from the neck to the feet
    Outfit& Cape(const Color& cloth, const Color& trim) { return Wear("Body/Cape", bones::kCloak, {cloth, trim}); }
    Outfit& Belt(const Color& belt, const Color& buckle = palette::kBrass);
    Outfit& Hem(EHem hem, const Color& trim);
    Outfit& Size(float scale);
};

Outfit Soldier(ENation nation, ETroop troop);

std::span<const std::string_view> Headgear();    // parts that a helmet takes the place of
std::span<const std::string_view> Hairstyles();  // those that it presses flat

ModelPtr Sew(const Outfit& outfit);

}  // namespace brakken
