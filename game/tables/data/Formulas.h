// How values grow from level to level, and other number rules. Single precision, in the order written here: what the
// player reads depends on it. Level 1 is the base value; level 0 lies below it.
#pragma once

#include "game/tables/data/ItemRecords.h"

#include <cstdint>

namespace brakken {

constexpr float ScaleUpBySquare(float value, int level, float rate) {
    return value * rate * rate * static_cast<float>(level - 1) + value;
}
constexpr float ScaleDownBySquare(float value, int level, float rate) {
    return value - value * rate * rate * static_cast<float>(level - 1);
}
// Grows from level 0, so the base is raised too.
constexpr float ScaleByFifth(float value, int level) {
    return value * 0.2f * static_cast<float>(level) + value;
}
constexpr float ScaleByQuarter(float value, int level) {
    return value * 0.5f * 0.5f * static_cast<float>(level - 1) + value;
}
constexpr float AddFivePercentPerLevel(float value, int level) {
    return static_cast<float>(level - 1) * 0.05f + value;
}
constexpr float AddHalfPerLevel(float value, int level) {
    return static_cast<float>(level - 1) * 0.5f + value;
}
int ScaleIntBySquare(int value, int level, float rate);
constexpr int ScaleIntByHalf(int value, int level) {
    return value + static_cast<int>(static_cast<float>(value) * 0.5f * static_cast<float>(level - 1));
}
constexpr int ScalePriceByLevel(int value, int level) {
    if (level == 0) return static_cast<int>(static_cast<float>(value) * 0.5f);
    return value + static_cast<int>(static_cast<float>(value) * 0.25f) * (level - 1);
}
constexpr int MultiplyByLevel(int value, int level) {
    return level == 0 ? static_cast<int>(static_cast<float>(value) * 0.5f) : value * level;
}

constexpr int QuarterSquared(float value) {
    return static_cast<int>(value * 0.25f * (value * 0.25f));
}
// The price of armour; of things without armour, by `other`.
int PriceBase(float armor, float unused, float other);

float AverageRandom(float min, float max, int draws);
int ShopTierStep(int value);
// How hard a blow pushes the body that it kills.
float DeathPushForce(int layer, float attack);
float AverageAnimationSpeed(const ItemInitial& item);

}  // namespace brakken
