// Everybody in the game by the name of his model: "Male0", "Guard4", "HorseGray". Each is told from his neighbours by
// outline and colour.
#pragma once

#include "game/base/look/figures/Outfit.h"

#include <span>
#include <string_view>

namespace brakken {

struct CharacterInitial;

struct FigureRow {
    std::string_view m_sName;
    Outfit (*m_pDress)();
};
std::span<const FigureRow> Townsfolk();
std::span<const FigureRow> Fighters();
std::span<const FigureRow> Strangers();

void RegisterFigures();
std::vector<std::string_view> FigureNames();

// In battle everybody wears his side's colour over his coat: any side fields any nation.
enum class ESide { None, Ours, Theirs };

// How somebody looks: soldiers of the nations wear their dyes, and the marks of their grade.
ModelPtr FindFigure(const CharacterInitial& record, bool leads = false, int variety = 0, ESide side = ESide::None);
void Dress(ModelRenderer& figure, const CharacterInitial& record, bool leads = false, int variety = 0,
           ESide side = ESide::None);

}  // namespace brakken
