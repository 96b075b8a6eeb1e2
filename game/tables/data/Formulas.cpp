/*
 * Computes level growth, prices, averages and the push on a killed body. The functions keep no
 * state and do not call one another, but two draw from Random, so equal arguments can give
 * different results.
 */
#include "game/tables/data/Formulas.h"

#include "engine/math/Math.h"
#include "engine/scene/Random.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

int ScaleIntBySquare(int value, int level, float rate) {
    // One level's step is rounded before it is multiplied, which keeps levels evenly spaced: 11 at
    // rate 0.5 steps by 2.75, rounded to 3, so level 3 gives 17 and level 0 gives 8.
    return value + RoundToInt(static_cast<float>(value) * rate * rate) * (level - 1);
}

int PriceBase(float armor, float /*unused*/, float other) {
    // The price grows with the fourth power: armour 1 gives base 2 and a price of 500 * 16 = 8000.
    const float base = armor != 0 ? armor + 1 : other;
    return static_cast<int>(500 * (base * base * base * base));
}

float AverageRandom(float min, float max, int draws) {
    float sum = 0;
    for (int i = 0; i < draws; ++i) sum += Random::Range(min, max);
    // Needs at least one draw. More draws gather the results around the middle of the range.
    return sum / static_cast<float>(draws);
}

int ShopTierStep(int value) {
    for (int step : {2430, 810, 270, 90, 30, 10}) {
        // The comparison is strict, so a value on a step falls to the one below: 90 gives 30, 91
        // gives 90, and 10 gives 0.
        if (value > step) return step;
    }
    return 0;
}

float DeathPushForce(int layer, float attack) {
    const float part = StaticInfo::HeadLayerMask.Has(layer) ? 30.0f : 25.0f;
    // Attacks below 40 count as 40, so the weakest push is 0.9 * 40 * 25 = 900.
    return Random::Range(0.9f, 1.2f) * std::max(attack, 40.0f) * part;
}

float AverageAnimationSpeed(const ItemInitial& item) {
    // Keeps the division below from running with a count of zero.
    if (item.m_pComplexParamDict.IsEmpty()) return 0;
    float sum = 0;
    int count = 0;
    for (const auto& [group, param] : item.m_pComplexParamDict) {
        sum += param->m_fAnimationSpeed;
        ++count;
    }
    return sum / static_cast<float>(count);
}

}  // namespace brakken
