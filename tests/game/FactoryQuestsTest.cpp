#include "engine/scene/Templates.h"
#include "engine/text/Value.h"
#include "game/player/trade/Crafting.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/NamedCalls.h"
#include "game/tables/data/PropTable.h"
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

    bool CanGet(EItemType type) {
        if (QuarryOf(type) != EPropType::None) return true;
        if (!m_Asked.insert(type).second) return false;
        const Recipe& recipe = RecordOfType(type).m_pFormulaItemTypeList;
        const bool can =
            !recipe.empty() && IsMadeSomewhere(type) &&
            std::ranges::all_of(recipe, [this](const StackItem& material) { return CanGet(material.m_eItemType); });
        m_Asked.erase(type);
        return can;
    }

private:
    bool IsMadeSomewhere(EItemType type) {
        using enum EItemType;
        if (m_Learnt.contains(type)) return true;
        const auto& smith = RecordOf(ECharacterType::Blacksmith0);
        if (Lists(smith.m_pWorkTableItemTypeList, type)) return true;
        for (const EItemType station : {Workbench_Gray, ConstructionMachine_Gray, AssemblyMachine_Gray, Furnace_Gray}) {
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
    EXPECT_EQ(next, "FactoryQuest26");
}

// What is missing, the earliest step, and what has to be fetched.
TEST(FactoryQuests, ThePlanKnowsTheNextStep) {
    using enum EItemType;
    if (StaticInfo::Instance().m_pItemInitialData.size() == 0) FillCatalogs();
    struct Case {
        StackList hand, elsewhere;
        std::string missing, next;
        std::vector<EItemType> fetched;
    };
    // What is to be delivered is no material: of three rods one becomes a screw only when two are left.
    const Case cases[] = {
        {{}, {}, "BronzeMineral*21", "", {}},
        {{{BronzeMineral, 30}}, {}, "", "BronzeBullion*7", {}},
        {{{BronzeBullion, 4}}, {{CopperRod, 1}}, "BronzeMineral*6", "CopperRod*4", {CopperRod}},
        {{{CopperRod, 2}}, {{BronzeMineral, 15}}, "", "", {BronzeMineral}},
        {{{CopperRod, 5}, {Screw, 2}}, {}, "", "", {}},
        {{{CopperRod, 6}}, {}, "BronzeMineral*3", "Screw*1", {}},
    };
    const auto show = [](const Recipe& things) {
        std::string text;
        for (const StackItem& one : things) {
            text +=
                (text.empty() ? "" : " ") + std::string(EnumName(one.m_eItemType)) + "*" + std::to_string(one.m_iCount);
        }
        return text;
    };
    for (const Case& c : cases) {
        MakingPlan plan(c.hand, c.elsewhere);
        plan.Want(CopperRod, 5);
        plan.Want(Screw, 2);
        const std::string shown = "case " + std::to_string(&c - cases);
        const StackItem next = plan.Next();
        EXPECT_EQ(show(plan.m_pMissing), c.missing) << shown;
        EXPECT_EQ(next.IsEmpty() ? "" : show({next}), c.next) << shown;
        EXPECT_EQ(plan.m_pElsewhere, c.fetched) << shown;
        EXPECT_EQ(plan.HowMany(Screw), next.m_eItemType == Screw ? next.m_iCount : 0) << shown;
        EXPECT_FALSE(plan.HowMany(Wire)) << shown;
    }
}

}  // namespace
}  // namespace brakken
