/*
 * Checks that bound calls keep copies of plain values but see changes behind pointers, and that a
 * replaced, cleared or never bound call can still be invoked. The list tests cover moving a tail
 * out of a vector, parsing enum names, adding without duplicates and shuffling.
 */
#include "game/tables/data/BoundCall.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/TownTypes.h"

#include <memory>

#include <gtest/gtest.h>

namespace brakken {
namespace {

TEST(BoundCall, KeepsValuesAndSeesObjects) {
    int value = 5, seen = 0;
    auto shared = std::make_shared<int>(1);
    BoundAction action;
    EXPECT_FALSE(action.IsSet());
    // The 5 is stored at binding, while the shared pointer still leads to the changed 10, so two
    // calls add 5 * 10 twice.
    action.Bind([&seen](int a, const std::shared_ptr<int>& b) { seen += a * *b; }, value, shared);
    value = 100;
    *shared = 10;
    action.Invoke();
    action.Invoke();
    EXPECT_EQ(seen, 100);

    action.Bind([&seen] { seen = -1; });  // replaces
    action.Invoke();
    EXPECT_EQ(seen, -1);
    action.Clear();
    action.Invoke();
    EXPECT_FALSE(action.IsSet());
}

TEST(BoundCall, LateArgumentsAreThoseOfTheCall) {
    std::vector<int> seen;
    LateBoundAction<int, bool> action;
    action.Bind([&seen](int a, bool b) { seen.push_back(b ? a : -a); });
    // Without SetArgs the arguments are 0 and false, which pushes 0; of the two SetArgs later on,
    // only the last counts.
    action.Invoke();
    action.SetArgs(5, true);
    action.SetArgs(7, false);
    action.Invoke();
    EXPECT_EQ(seen, (std::vector{0, -7}));
}

TEST(BoundCall, FunctionsAreEvaluatedAnew) {
    int coins = 5;
    const BoundFunc<bool> isRich([](const int* held, int wanted) { return *held >= wanted; }, &coins, 10);
    EXPECT_FALSE(isRich.Invoke());
    coins = 10;
    EXPECT_TRUE(isRich.Invoke());
    EXPECT_FALSE(BoundFunc<bool>().Invoke());
}

TEST(Lists, TailsMoveInTwoSteps) {
    std::vector<int> source{1, 2, 3, 4, 3}, target;
    // Fractions of an item are dropped: a tenth of five moves nothing and gives an unset action,
    // half of five moves two.
    EXPECT_FALSE(MoveTailItems(source, target, 0.1f).IsSet());
    const BoundAction remove = MoveTailItems(source, target, 0.5f);
    EXPECT_EQ(target, (std::vector{3, 4}));
    EXPECT_EQ(source.size(), 5u);
    remove.Invoke();
    EXPECT_EQ(source, (std::vector{1, 2, 3}));  // the first equal ones go
}

TEST(Lists, NamesAndUniqueEntries) {
    EXPECT_EQ(ParseEnumOrNone<ETown>("Town17"), ETown::Town17);
    EXPECT_EQ(ParseEnumOrNone<ETown>(""), ETown::None);
    EXPECT_THROW(ParseEnumOrNone<ETown>("town17"), std::invalid_argument);

    std::vector<int> list{1, 2};
    AddUnique(list, 2);
    AddUnique(list, 3);
    EXPECT_EQ(list, (std::vector{1, 2, 3}));

    std::vector<int> pair{1, 2};
    // Two entries must come out swapped, so a shuffle that may leave its list unchanged would fail
    // here.
    EXPECT_EQ(Shuffle(pair), (std::vector{2, 1}));
    std::vector<int> many{1, 2, 3, 4, 5, 6, 7};
    std::vector<int> shuffled = many;
    Shuffle(shuffled);
    EXPECT_TRUE(std::is_permutation(many.begin(), many.end(), shuffled.begin()));
}

}  // namespace
}  // namespace brakken
