/*
 * Follows the chain of factory quests from its first entry along each "next" and checks that what
 * a quest asks for can be had with the recipes unlocked before it. Craftsman holds those recipes
 * and searches backwards from a wanted item through its materials and the stations that make it.
 * The test teaches him a quest's unlocks only after that quest has been checked, so the order of
 * the chain is what is really tested.
 */
#include "engine/scene/Templates.h"
#include "engine/text/Value.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/NamedCalls.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <set>

#include <gtest/gtest.h>

namespace brakken {
namespace {

const ItemInitial& RecordOfType(EItemType type) {
    return RecordOf(type);
}

// What a player can come by who has learnt these recipes: found, bought, made by hand, by a smith or at a station that
// he can build himself.
class Craftsman {
public:
    void Learn(EItemType type) { m_Learnt.insert(type); }

    // An item can be had if it is found, or if it has a recipe, a maker and materials that can all
    // be had in turn. An empty recipe counts as no recipe.
    bool CanGet(EItemType type) {
        if (IsFound(type)) return true;
        // m_Asked holds the items on the current path of the search. If A needs B and B needs A,
        // the inner question about A fails here instead of recursing without end.
        if (!m_Asked.insert(type).second) return false;
        const Recipe& recipe = RecordOfType(type).m_pFormulaItemTypeList;
        const bool can =
            !recipe.empty() && IsMadeSomewhere(type) &&
            std::ranges::all_of(recipe, [this](const StackItem& material) { return CanGet(material.m_eItemType); });
        // Taken out again so that only the current path blocks an item; another material may ask
        // for the same one later.
        m_Asked.erase(type);
        return can;
    }

private:
    static bool IsFound(EItemType type) {
        return std::ranges::any_of(StaticInfo::Instance().m_pPropInitialData,
                                   [type](const PropInitialData& prop) { return Lists(prop.m_pItemTypeList, type); });
    }
    bool IsMadeSomewhere(EItemType type) {
        using enum EItemType;
        if (m_Learnt.contains(type)) return true;
        const auto& smith = RecordOf(ECharacterType::Blacksmith0);
        if (Lists(smith.m_pWorkTableItemTypeList, type)) return true;
        for (const EItemType station : {Workbench_Gray, ConstructionMachine_Gray, AssemblyMachine_Gray, Furnace_Gray}) {
            // A station counts only if it can be had itself, which goes through the same guard
            // against circles.
            if (Lists(RecordOfType(station).m_pWorkTableItemTypeList, type) && CanGet(station)) return true;
        }
        return false;
    }
    static bool Lists(const std::vector<EItemType>& goods, EItemType type) {
        return std::ranges::find(goods, type) != goods.end();
    }

    std::set<EItemType> m_Learnt, m_Asked;
};

// Each asks for what can be had by then.
TEST(FactoryQuests, CanBeFinishedOneAfterTheOther) {
    if (StaticInfo::Instance().m_pItemInitialData.size() == 0) FillCatalogs();
    SetAssetFolder("assets");
    const Value quests = Value::Load("assets/quests/Factory.yaml");
    Craftsman player;
    player.Learn(EItemType::Workbench_Gray);
    std::string next = "FactoryQuest1";
    int count = 0;
    for (; !next.empty() && !quests[next]["conditions"].IsNone(); ++count) {
        const Value& quest = quests[next];
        // Only the first condition of a quest is looked at.
        Words words(quest["conditions"].Items().front().Text(), ' ');
        if (words.Take() == "DeliverItems") {
            for (const StackItem& stack : words.Read<std::vector<StackItem>>()) {
                EXPECT_TRUE(player.CanGet(stack.m_eItemType)) << next << ": " << EnumName(stack.m_eItemType);
            }
        } else {
            const auto type = words.Read<EItemType>();
            EXPECT_TRUE(player.CanGet(type)) << next << ": " << EnumName(type);
        }
        if (!quest["unlocks"].IsNone()) {
            for (const EItemType recipe : Words(quest["unlocks"].Text(), ' ').Read<std::vector<EItemType>>()) {
                player.Learn(recipe);
            }
        }
        next = quest["next"].IsNone() ? "" : quest["next"].Text();
    }
    EXPECT_EQ(count, 37);
    // The loop ended with a name still in hand, so it stopped because this quest has no
    // conditions.
    EXPECT_EQ(next, "FactoryQuest26");
}

}  // namespace
}  // namespace brakken
