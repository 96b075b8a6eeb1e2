/*
 * Fills all catalogs once and then follows the references between their records: from items to
 * ingredients, skills and driven characters, from characters to goods and armies, and from armies,
 * props and towns to what they list. A type that is named but has no record fails the test, and
 * the message tells who named it. The tests share the filled tables and only read them, except for
 * the last, which fills them again to measure the time.
 */
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <ctime>

#include <gtest/gtest.h>

namespace brakken {
namespace {

// The tables belong to the StaticInfo singleton and outlive the suite, so Init at the end keeps
// these records from reaching suites that run later in the same process. All checks are EXPECTs,
// so one run reports every broken reference a test meets.
class Catalogs : public testing::Test {
protected:
    static void SetUpTestSuite() { FillCatalogs(); }
    static void TearDownTestSuite() { StaticInfo::Instance().Init(); }

    // Whoever is named as `by` must have a record; None names nobody.
    template <class Table, class Key>
    static void ExpectRecord(const Table& table, Key type, const std::string& by) {
        // End is not excused as None is, so a field that uses End as its empty value must be
        // tested by the caller first.
        EXPECT_TRUE(type == Key::None || table.Find(type)) << EnumName(type) << ", named by " << by;
    }
    // All types from the first on have records, but for some families.
    template <class Table, class Key>
    static void ExpectAll(const Table& table, Key first, std::initializer_list<Key> butFor) {
        for (const EnumEntry& entry : EnumEntriesOf(first)) {
            const auto type = static_cast<Key>(entry.value);
            // The exceptions are compared by base type, so naming EItemType::Seed excuses each
            // type whose base is Seed, whatever its grade.
            if (type < first || type == Key::End || std::ranges::count(butFor, GetBaseType(type)) > 0) continue;
            EXPECT_TRUE(table.Find(type)) << entry.name << " has no record";
        }
    }
    void ExpectItems(const std::vector<EItemType>& types, const std::string& by) const {
        for (EItemType type : types) ExpectRecord(m_info.m_pItemInitialData, type, by);
    }
    void ExpectItems(const std::vector<ItemWeight>& weights, const std::string& by) const {
        for (const ItemWeight& weight : weights) ExpectRecord(m_info.m_pItemInitialData, weight.m_eItemType, by);
    }
    void ExpectSkills(const std::vector<MagicType>& types, const std::string& by) const {
        for (MagicType type : types) ExpectRecord(m_info.m_pMagicInitialData, type, by);
    }

    const StaticInfo& m_info = StaticInfo::Instance();
};

TEST_F(Catalogs, AreComplete) {
    // Of the weapons that saves of old may name most are gone.
    ExpectAll(m_info.m_pItemInitialData, EItemType::AmmoArrow, {EItemType::Seed, EItemType::Console});
    ExpectAll(m_info.m_pMagicInitialData, MagicType::HealCircle_Gray, {MagicType::Summon, MagicType::Disarm});
    ExpectAll(m_info.m_pCharacterInitialData, ECharacterType::Horse, {});
    ExpectAll(m_info.m_pTownInitialData, ETown::Town0, {});
}

TEST_F(Catalogs, WhatItemsNameExists) {
    for (const ItemInitial& item : m_info.m_pItemInitialData) {
        const std::string name(EnumName(item.m_eItemType));
        for (const StackItem& part : item.m_pFormulaItemTypeList) {
            ExpectRecord(m_info.m_pItemInitialData, part.m_eItemType, name);
            EXPECT_GT(part.m_iCount, 0) << name;
        }
        ExpectItems(item.m_pWorkTableItemTypeList, name);
        ExpectRecord(m_info.m_pItemInitialData, item.m_eSubTypeOrProduct, name);
        // End stands for no consumed item here, and ExpectRecord would report it as a missing
        // record.
        if (item.m_eConsumeItemType != EItemType::End) {
            ExpectRecord(m_info.m_pItemInitialData, item.m_eConsumeItemType, name);
        }
        ExpectRecord(m_info.m_pCharacterInitialData, item.m_eDriveCharacterType, name);
        ExpectSkills(item.m_pMagicList, name);
    }
}

TEST_F(Catalogs, WhatCharactersNameExists) {
    using C = CharacterInitial;
    for (const C& character : m_info.m_pCharacterInitialData) {
        const std::string name(EnumName(character.m_eCharacterType));
        // These lists have one type, so pointers to members let a single loop check them; a new
        // list of item types has to be added here to be covered.
        for (auto list : {&C::m_pItemZList, &C::m_pItemYList, &C::m_pItemXList, &C::m_pItemWList, &C::m_pItemVList,
                          &C::m_pItemUList, &C::m_pItemTList, &C::m_pItemSList, &C::m_pItemRList, &C::m_pItemQList,
                          &C::m_pItemPList, &C::m_pItemOList, &C::m_pItemKList, &C::m_pDropItemTypeList,
                          &C::m_pWorkTableItemTypeList}) {
            ExpectItems(character.*list, name);
        }
        ExpectItems(character.m_pItemWeightList, name);
        // The list of goods is a pointer and is null for characters who sell nothing.
        if (character.m_pShopItemDataList) {
            for (const auto& good : *character.m_pShopItemDataList) {
                ExpectRecord(m_info.m_pItemInitialData, good->m_eItemType, name);
            }
        }
        ExpectSkills(character.m_pMagicList, name);
        ExpectRecord(m_info.m_pArmyInitialData, character.m_eArmyType, name);
    }
}

TEST_F(Catalogs, WhatTheWorldNamesExists) {
    for (const ArmyComposition& army : m_info.m_pArmyInitialData) {
        for (const CharacterWeight& weight : army.m_pCharacterWeightList) {
            ExpectRecord(m_info.m_pCharacterInitialData, weight.m_eCharacterType, "an army");
        }
        ExpectItems(army.m_pItemWeightList, "an army");
    }
    for (const PropInitialData& prop : m_info.m_pPropInitialData) ExpectItems(prop.m_pItemWeightList, "a prop");
    for (const TownInitial& town : m_info.m_pTownInitialData) {
        ExpectRecord(m_info.m_pArmyInitialData, town.m_eArmyType, town.m_sName);
        for (int i = 0; i < kItemTypeCount; ++i) {
            const auto type = static_cast<EItemType>(i);
            // Each item number is probed, and only those whose look-up gives something other than
            // zero count as named by the town.
            if (town.m_pSaleRateDict.Find(type) != 0) ExpectRecord(m_info.m_pItemInitialData, type, town.m_sName);
        }
    }
}

TEST_F(Catalogs, FillFast) {
#ifdef __SANITIZE_ADDRESS__
    GTEST_SKIP() << "measured without sanitizers";
#endif
    // The start value is one second of processor time, far above the limit, so the first faster
    // run replaces it. Taking the best of five keeps a single slow run from failing the test.
    std::clock_t best = CLOCKS_PER_SEC;  // time of this process alone, whatever else the machine does
    for (int run = 0; run < 5; ++run) {
        const std::clock_t start = std::clock();
        FillCatalogs();
        best = std::min(best, std::clock() - start);
    }
    // Multiplying before the division keeps whole milliseconds: with 1000000 clocks a second,
    // 14999 clocks give 14 and pass, while 15000 give 15 and fail.
    EXPECT_LT(best * 1000 / CLOCKS_PER_SEC, 15) << "milliseconds";
}

}  // namespace
}  // namespace brakken
