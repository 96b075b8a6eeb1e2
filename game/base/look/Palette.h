// The colours of the world: few, and chosen to go together. The second number is the material (see Hex).
#pragma once

#include "engine/render/Mesh.h"

namespace brakken::palette {

inline constexpr Color kSkins[] = {Hex(0xE8B58F), Hex(0xD69A70), Hex(0xC68558), Hex(0xA0663F), Hex(0x74462C)};
inline constexpr Color kHairs[] = {Hex(0x33241C), Hex(0x5A3A24), Hex(0x8A5A2E),
                                   Hex(0xC08F45), Hex(0x8E3F22), Hex(0xB9B2A6)};
inline constexpr Color kEye = Hex(0x2A1E1C);
inline constexpr Color kEyeGlint = Hex(0xF6EEE2);

inline constexpr Color kSteel = Hex(0xAEB4BA, 0.62f);
inline constexpr Color kDarkSteel = Hex(0x6E747C, 0.55f);
inline constexpr Color kIron = Hex(0x5A5C62, 0.45f);
inline constexpr Color kMail = Hex(0x868B93, 0.32f);
inline constexpr Color kBrass = Hex(0xD9A441, 0.60f);
inline constexpr Color kGold = Hex(0xF0BE4A, 0.62f);

inline constexpr Color kWood = Hex(0x8A5E38);
inline constexpr Color kDarkWood = Hex(0x5C3D26);
inline constexpr Color kLightWood = Hex(0xB98A55);
inline constexpr Color kLeather = Hex(0x7A4B2C);
inline constexpr Color kDarkLeather = Hex(0x4A3022);
inline constexpr Color kLinen = Hex(0xE6D9BC);
inline constexpr Color kFur = Hex(0x6B5140);
inline constexpr Color kCord = Hex(0xD8C9A4);
inline constexpr Color kBlack = Hex(0x2B2A30);

// Gray, White, Green, Blue, Purple, Red, Yellow.
inline constexpr Color kGrades[] = {Hex(0x9A9A96), Hex(0xF2EEE2), Hex(0x58B04A), Hex(0x3F86DB),
                                    Hex(0x9A55D0), Hex(0xD8433A), Hex(0xF5C22E)};

struct NationColors {
    Color m_Main, m_Second, m_Dark, m_Trim;
};
inline constexpr NationColors kNations[] = {
    {Hex(0xA63D30), Hex(0xE6DCC6), Hex(0x64291F), Hex(0xC99A45)},  // England
    {Hex(0x3A5C93), Hex(0xDDB352), Hex(0x253A5E), Hex(0xE6DCC6)},  // France
    {Hex(0xD39B3C), Hex(0x8E3A2C), Hex(0x7A4A28), Hex(0xE6DCC6)},  // Aragon
    {Hex(0x4C7866), Hex(0xCDBB92), Hex(0x2F4A40), Hex(0x8A5A2E)},  // Viking
    {Hex(0xE2D9C6), Hex(0x302E33), Hex(0x57525A), Hex(0x8C8F96)},  // Germany
};

// Ours and theirs in battle, against grass, sand and stone: the dyes of France and England, a little fresher.
inline constexpr Color kSides[] = {Hex(0x3D6594), Hex(0x9E392C)};

// Land and buildings.
inline constexpr Color kGrass[] = {Hex(0x6F8749), Hex(0x8B9A50), Hex(0xA9A85C)};
inline constexpr Color kRock = Hex(0x97918A);
inline constexpr Color kDarkRock = Hex(0x7C7772);
inline constexpr Color kMoss = Hex(0x73894A);
inline constexpr Color kLeaves[] = {Hex(0x6F8A40), Hex(0x8F9F4A), Hex(0x52724A), Hex(0xC08A3A)};
inline constexpr Color kPine = Hex(0x41664A);
inline constexpr Color kBark = Hex(0x6B4E38);
inline constexpr Color kStone = Hex(0xC7B698);
inline constexpr Color kDarkStone = Hex(0x9C8F7C);
inline constexpr Color kPlasters[] = {Hex(0xDCCDB0), Hex(0xCFB48C), Hex(0xC9CDBB)};
inline constexpr Color kBeam = Hex(0x5E412C);
inline constexpr Color kLightBeam = Hex(0x7B5738);
inline constexpr Color kRedRoof = Hex(0xA9563C);
inline constexpr Color kOrangeRoof = Hex(0xB9793F);
inline constexpr Color kBlueRoof = Hex(0x5E6E82);
inline constexpr Color kDoor = Hex(0x6E4A30);
inline constexpr Color kGlass = Hex(0x3C4A58, 0.35f);
inline constexpr Color kLitWindow = Hex(0xFFA04C, 1);
inline constexpr Color kDarkIron = Hex(0x3A3432, 0.3f);

// A colour brighter or darker; its material stays.
constexpr Color Brighter(const Color& c, float factor) {
    return {c.r * factor, c.g * factor, c.b * factor, c.a};
}

}  // namespace brakken::palette
