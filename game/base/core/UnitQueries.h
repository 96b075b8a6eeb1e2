// Who is near, far or within reach: searches over lists and sets of units.
//
// "Quiet" forms read the candidates' positions as they were last asked for, which is enough for a crowd; the others
// read them anew and leave out the asking unit. Of equal ones the first wins. Units that no longer exist are never
// found.
//
// Cached forms keep the answer in a slot of the caller (a Ref or LivingRef); those with a time ask again once the
// answer is `interval` seconds old.
#pragma once

#include "game/base/core/FrameTime.h"
#include "game/base/core/Geometry.h"
#include "game/base/core/Unit.h"

#include <limits>
#include <type_traits>
#include <vector>

namespace brakken {

struct UnitQueries {
    static auto* GetNearestUnit(const Unit& from, const auto& units) {
        return Best(units, [&, at = from.LocalPosCache()](const Unit& unit) {
            return &unit == &from ? kNever : SqrDistance(unit.LocalPosCache(), at);
        });
    }
    static auto* GetNearestQuietUnit(const Unit& from, const auto& units) {
        return GetNearestQuietPos(from.LocalPosCache(), units);
    }
    static auto* GetNearestPos(const Vec3& from, const auto& units) {
        return Best(units, [&](const Unit& unit) { return SqrDistance(unit.LocalPosCache(), from); });
    }
    static auto* GetNearestQuietPos(const Vec3& from, const auto& units) {
        return Best(units, [&](const Unit& unit) { return SqrDistance(unit.QuietPosCache(), from); });
    }
    static Transform* GetNearestQuietTransform(const Unit& from, const auto& transforms) {
        return Best(transforms,
                    [at = from.LocalPosCache()](const Transform& place) { return SqrDistance(place.Position(), at); });
    }
    static auto* GetFarthestUnit(const Unit& from, const auto& units) {
        return Best(units, [&, at = from.LocalPosCache()](const Unit& unit) {
            return &unit == &from ? kNever : -SqrDistance(unit.LocalPosCache(), at);
        });
    }
    static auto* GetFarthestQuietUnit(const Unit& from, const auto& units) {
        return Best(units,
                    [at = from.LocalPosCache()](const Unit& unit) { return -SqrDistance(unit.QuietPosCache(), at); });
    }

    // Strictly within the radius, in the order of the candidates; `result` is emptied first.
    template <class T>
    static void GetRangeUnit(const Unit& from, const auto& units, float radius, std::vector<T*>& result) {
        GetSqrRangeUnit(from, units, radius * radius, result);
    }
    template <class T>
    static void GetSqrRangeUnit(const Unit& from, const auto& units, float sqrRadius, std::vector<T*>& result) {
        InRange(units, result, [&, at = from.LocalPosCache()](const Unit& unit) {
            return &unit != &from && SqrDistance(unit.LocalPosCache(), at) < sqrRadius;
        });
    }
    template <class T>
    static void GetRangeUnit(const Vec3& from, const auto& units, float radius, std::vector<T*>& result) {
        InRange(units, result,
                [&](const Unit& unit) { return SqrDistance(unit.LocalPosCache(), from) < radius * radius; });
    }
    template <class T>
    static void GetRangeQuietUnit(const Unit& from, const auto& units, float radius, std::vector<T*>& result) {
        InRange(units, result, [&, at = from.LocalPosCache()](const Unit& unit) {
            return SqrDistance(unit.QuietPosCache(), at) < radius * radius;
        });
    }

    static auto* GetNearestUnitCache(const Unit& from, const auto& units, auto& slot) {
        return Cached(slot, [&] { return GetNearestUnit(from, units); });
    }
    static auto* GetNearestUnitCache(const Unit& from, const auto& units, auto& slot, float& time, float interval) {
        return Cached(slot, time, interval, [&] { return GetNearestUnit(from, units); });
    }
    static auto* GetNearestQuietUnitCache(const Unit& from, const auto& units, auto& slot) {
        return Cached(slot, [&] { return GetNearestQuietUnit(from, units); });
    }
    static auto* GetNearestQuietUnitCache(const Unit& from, const auto& units, auto& slot, float& time,
                                          float interval) {
        return Cached(slot, time, interval, [&] { return GetNearestQuietUnit(from, units); });
    }
    static auto* GetFarthestUnitCache(const Unit& from, const auto& units, auto& slot) {
        return Cached(slot, [&] { return GetFarthestUnit(from, units); });
    }
    static auto* GetFarthestUnitCache(const Unit& from, const auto& units, auto& slot, float& time, float interval) {
        return Cached(slot, time, interval, [&] { return GetFarthestUnit(from, units); });
    }
    static auto* GetFarthestQuietUnitCache(const Unit& from, const auto& units, auto& slot) {
        return Cached(slot, [&] { return GetFarthestQuietUnit(from, units); });
    }
    static auto* GetFarthestQuietUnitCache(const Unit& from, const auto& units, auto& slot, float& time,
                                           float interval) {
        return Cached(slot, time, interval, [&] { return GetFarthestQuietUnit(from, units); });
    }

    // Whether it is time to search again; then the slot is emptied and the time set.
    static bool NearestQuietUnitCacheOvertime(auto& slot, float& time, float interval) {
        if (slot && time > FrameTime::m_fTime - interval) return false;
        time = FrameTime::m_fTime;
        slot.Clear();
        return true;
    }

protected:
    static constexpr float kNever = std::numeric_limits<float>::infinity();

    // The candidate of the lowest value, or none.
    template <class Units, class Value>
    static auto Best(const Units& units, const Value& value) {
        std::remove_cvref_t<decltype(*units.begin())> best = nullptr;
        float lowest = kNever;
        for (const auto& unit : units) {
            if (!unit->IsAlive()) continue;
            const float found = value(*unit);
            if (found < lowest) {
                lowest = found;
                best = unit;
            }
        }
        return best;
    }

private:
    template <class T, class Test>
    static void InRange(const auto& units, std::vector<T*>& result, const Test& test) {
        result.clear();
        for (T* unit : units) {
            if (unit->IsAlive() && test(*unit)) result.push_back(unit);
        }
    }

    template <class Slot, class Search>
    static auto Cached(Slot& slot, const Search& search) -> decltype(search()) {
        if (auto* known = slot.Get()) return known;
        auto* found = search();
        if (found) slot = Slot(found);
        return found;
    }
    template <class Slot, class Search>
    static auto Cached(Slot& slot, float& time, float interval, const Search& search) -> decltype(search()) {
        if (auto* known = slot.Get(); known && time > FrameTime::m_fTime - interval) return known;
        auto* found = search();
        if (found) time = FrameTime::m_fTime;
        slot = Slot(found);
        return found;
    }
};

}  // namespace brakken
