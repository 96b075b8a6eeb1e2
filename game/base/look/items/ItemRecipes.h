// How the tables of item looks are read: each recipe knows some types and draws them.
#pragma once

#include "engine/render/Sketch.h"
#include "game/base/look/Palette.h"
#include "game/base/look/items/Items.h"

#include <functional>
#include <optional>
#include <span>

namespace brakken {

// Slots of weapons and shields; other things bring colours of their own, but for that of the grade.
enum EItemSlot { kMetal, kGrip, kTrim, kGrade };
inline constexpr MeshColors kGradeOnly = {Color{}, Color{}, Color{}, palette::kGrades[1]};

struct ItemDrawing {
    std::function<void(Sketch&)> m_pDraw;
    MeshColors m_Colors = kGradeOnly;
    Box m_Blade{};
    std::vector<Vec3> m_vPoints{};
    float m_fCrease = 40;
    bool m_bTall = false;  // a plant that is seen from afar
};
using ItemRecipe = std::optional<ItemDrawing> (*)(EItemType type);

std::optional<ItemDrawing> DrawBladed(EItemType type);  // swords, sabres, knives
std::optional<ItemDrawing> DrawHafted(EItemType type);  // axes, hammers, maces, spears, tools
std::optional<ItemDrawing> DrawRanged(EItemType type);  // bows, crossbows, arrows, staves
std::optional<ItemDrawing> DrawShield(EItemType type);
std::optional<ItemDrawing> DrawWorn(EItemType type);  // helmets, armour, boots, arm guards, bags, bells
std::optional<ItemDrawing> DrawFood(EItemType type);  // fruit and vegetables
std::optional<ItemDrawing> DrawMeal(EItemType type);
std::optional<ItemDrawing> DrawPlant(EItemType type);     // mushrooms, flowers, crops in all stages
std::optional<ItemDrawing> DrawMaterial(EItemType type);  // ores, bars, gems
std::optional<ItemDrawing> DrawThing(EItemType type);     // of houses and workshops
std::optional<ItemDrawing> DrawMachine(EItemType type);   // machine parts and stations
std::optional<ItemDrawing> DrawPiece(EItemType type);     // building pieces

// For a thing that stands with all that it is in a file of its own.
void AddItemDrawing(EItemType type, ItemDrawing drawing);

template <class Row>
const Row* FindRow(std::span<const Row> rows, EItemType type) {
    for (const Row& row : rows) {
        if (row.m_eType == type) return &row;
    }
    return nullptr;
}

// Shapes that many things share.
void Collar(Sketch& s, float y, float radius, float halfHeight);
void Shaft(Sketch& s, float from, float to, float radius);
void Legs(Sketch& s, float x, float z, float height, float half = .045f);  // four, under a box of this half size
void Frond(Sketch& s, const Mat4& frame, float length, float half);        // a leaf or petal along y
// Moves what `draw` draws as a whole: for drawings that ask where their points lie.
void Placed(Sketch& s, const Mat4& frame, const std::function<void()>& draw);
// Colours of its own in place of slots 0, 1 and so on, for what `draw` draws.
void Colored(Sketch& s, std::initializer_list<Color> colors, const std::function<void()>& draw);

}  // namespace brakken
