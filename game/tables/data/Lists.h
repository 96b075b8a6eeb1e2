// Small operations on lists of anything.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Time.h"
#include "engine/text/EnumNames.h"
#include "game/tables/data/BoundCall.h"

#include <algorithm>
#include <random>
#include <stdexcept>
#include <string>
#include <vector>

namespace brakken {

bool Contains(const auto& list, const auto& item) {
    return std::ranges::find(list, item) != std::ranges::end(list);
}

template <class T>
void AddUnique(std::vector<T>& list, const T& item) {
    if (!Contains(list, item)) list.push_back(item);
}

template <class T>
void RemoveOne(std::vector<T>& list, const T& item) {
    const auto found = std::ranges::find(list, item);
    if (found != list.end()) list.erase(found);
}

// The value that scene objects and content name: None for an empty text; fails on an unknown name.
template <class E>
E ParseEnumOrNone(std::string_view name) {
    if (name.empty()) return kNone<E>;
    const auto value = ParseEnum<E>(name);
    if (!value) throw std::invalid_argument("unknown name: " + std::string(name));
    return *value;
}

// Swaps each entry with a random one. The last place is never drawn, so two entries always change places.
template <class T>
std::vector<T>& Shuffle(std::vector<T>& list) {
    if (list.size() < 2) return list;
    std::minstd_rand random(static_cast<uint32_t>(Time::DateTicks()));
    std::uniform_int_distribution<size_t> place(0, list.size() - 2);
    for (T& entry : list) std::swap(entry, list[place(random)]);
    return list;
}

// Copies the last part of `source`, last entry first, to `target`. The result takes that many entries of those values
// out of `source` when it is invoked; it is not set when nothing was copied. `source` must live until then.
template <class T>
BoundAction MoveTailItems(std::vector<T>& source, std::vector<T>& target, float fraction) {
    const auto count = static_cast<size_t>(Clamp01(fraction) * static_cast<float>(source.size()));
    if (count == 0) return {};
    std::vector<T> moved(source.rbegin(), source.rbegin() + static_cast<std::ptrdiff_t>(count));
    target.insert(target.end(), moved.begin(), moved.end());
    return MakeAction(
        [](std::vector<T>* from, const std::vector<T>& items) {
            for (const T& item : items) RemoveOne(*from, item);
        },
        &source, std::move(moved));
}

}  // namespace brakken
