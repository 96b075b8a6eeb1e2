#include "game/catalogs/Catalogs.h"
#include "game/data/StaticInfo.h"
#include "game/look/Figures.h"
#include "game/look/Parts.h"

#include <set>

#include <gtest/gtest.h>

using namespace brakken;

namespace {

TEST(FiguresTest, EveryCharacterHasAModel) {
    RegisterParts();
    RegisterFigures();
    const auto& characters = StaticInfo::Instance().m_pCharacterInitialData;
    if (characters.size() == 0) FillCatalogs();
    std::set<std::string_view> wanted;
    for (const auto& record : characters) wanted.insert(EnumName(record.m_eAssetCharacterType));
    EXPECT_GT(wanted.size(), 100u);
    for (const std::string_view name : wanted) EXPECT_TRUE(Models::Find(name)) << name;
}

}  // namespace
