/*
 * Checks the figures that characters are drawn with, using the full character catalog. Both tests
 * register parts and figures first, then look models up by name or through FindFigure, which picks
 * the look for a character's record.
 */
#include "game/base/look/Palette.h"
#include "game/base/look/figures/Figures.h"
#include "game/base/look/figures/Parts.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <set>

#include <gtest/gtest.h>

using namespace brakken;

namespace {

TEST(FiguresTest, EveryCharacterHasAModel) {
    RegisterParts();
    RegisterFigures();
    const auto& characters = StaticInfo::Instance().m_pCharacterInitialData;
    // The reference is taken before the table may be filled, and reads the filled table
    // afterwards.
    if (characters.size() == 0) FillCatalogs();
    std::set<std::string_view> wanted;
    for (const auto& record : characters) wanted.insert(EnumName(record.m_eAssetCharacterType));
    // Keeps the loop below from passing on an almost empty table.
    EXPECT_GT(wanted.size(), 100u);
    for (const std::string_view name : wanted) EXPECT_TRUE(Models::Find(name)) << name;
}

TEST(FiguresTest, SoldiersOfANationWearItsDyesAndTheirGrade) {
    RegisterParts();
    RegisterFigures();
    const auto& characters = StaticInfo::Instance().m_pCharacterInitialData;
    if (characters.size() == 0) FillCatalogs();
    const auto look = [&](ECharacterType type) { return FindFigure(characters[type]); };
    const auto wears = [&](ECharacterType type, const Color& dye) {
        // A part counts as dyed by its first colour alone, compared in packed form.
        return std::ranges::any_of(look(type)->m_pParts,
                                   [&](const ModelPart& part) { return part.m_iColors[0] == PackColor(dye); });
    };
    // Two nations send soldiers of the same model.
    EXPECT_EQ(characters[ECharacterType::EnglandBowKnight].m_eAssetCharacterType,
              characters[ECharacterType::GermanyBowKnight_Green].m_eAssetCharacterType);
    EXPECT_TRUE(wears(ECharacterType::EnglandBowKnight, palette::kNations[0].m_Main));
    EXPECT_TRUE(wears(ECharacterType::GermanyBowKnight_Green, palette::kNations[4].m_Main));
    // A higher grade has to show as more parts, not just as other colours.
    EXPECT_GT(look(ECharacterType::EnglandKnight_Purple)->m_pParts.size(),
              look(ECharacterType::EnglandKnight_Green)->m_pParts.size());
    // Compares pointers: asking twice must give the very same figure, not an equal copy.
    EXPECT_EQ(look(ECharacterType::EnglandKnight_Blue), look(ECharacterType::EnglandKnight_Blue));
    EXPECT_EQ(look(ECharacterType::LostPerson), Models::Find("Male0"));  // no nation's soldier
}

}  // namespace
