// Points that keep producing units while the player is near.
#pragma once

#include "engine/scene/Random.h"
#include "engine/text/EnumNames.h"
#include "game/base/core/OrderedSet.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/UnitIds.h"

#include <vector>

namespace brakken {

// When a spawner is missing in later visits of its scene.
enum class GeneratorCondition : uint8_t {
    None,
    GenerateWriteToPrefs,  // for good, once it has produced
    BePickUpWriteToPrefs,  // for good, once its item was picked up
    Kill,                  // for a time, after the death of its character
    KillWriteToPrefs,      // for good
    InTeam                 // while its character is in the player's team
};
std::span<const EnumEntry> EnumEntriesOf(GeneratorCondition);

inline constexpr int kSpawnerOrder = 50;  // of their components: what they look for is there by then

class UnitGenerator : public Point {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnFirstFrame() override;
    void Update() override;

    virtual void Generate() {}  // one unit, now
    void AddToGenerator(Unit& unit);
    virtual void OnBePickUp() {}  // somebody takes what it has made

    // Where a spawner remembers that it is not to come back; `kind` is "C" for characters and "I" for items.
    std::string PrefsKey(char kind) const;

    OrderedSet<Unit*> m_pGeneratedHashSet;  // attached to it still
    float m_fGenerateTime = 0;              // when the next one may come
    int m_iOrderIndex = 0;
    bool m_bInActiveRange = false;
    int m_iGenerateCount = 0;
    bool m_bVisible = true;

    // Authored.
    float m_fFirstGenerateTime = 0;
    bool m_bFirstGenerateRandom = false;
    float m_fMaxGenerateTime = 8;
    float m_fMimGenerateTime = 0;
    float m_fMaxDestoryTime = -1;  // its own lifetime; unlimited up to 0
    int m_iMaxGenerateCount = -1;  // -1: unlimited
    float m_fActiveDistance = -1;  // of the player; up to 0: always. Squared once it lives
    bool m_bOrderedArrange = false;
    bool m_bWaitBeforeCollected = true;
    bool m_bSingleton = false;  // each type once a match, among all spawners of this kind
    GeneratorCondition m_eCondition = GeneratorCondition::None;
    float m_fConditionData = 0;  // for Kill: seconds
    bool m_bAutoRotate = false;
    float m_fRandomDestory = -1;  // chance to be missing; below 0: never

protected:
    virtual void DistanceCollectUnit() {}  // the player is far away
    virtual void DestoryCollectUnit() {}   // its lifetime is over
    virtual void IsVisableCheck() {}
    virtual void GenerateTick();

    struct Place {
        Vec3 m_vPosition;
        Quat m_vRotation;
    };
    const Place& RandomPlace() const;
    size_t PlaceCount() const { return m_pSpawnPlaces.size(); }

    // The next of the list, or a random one; none of an empty list. With m_bSingleton, none that was taken before.
    template <class T>
    const T* Draw(const std::vector<T>& types, OrderedSet<T>& taken) {
        if (types.empty()) return nullptr;
        const int count = static_cast<int>(types.size());
        const int index = m_bOrderedArrange ? m_iOrderIndex % count : Random::Range(0, count);
        if (m_bOrderedArrange) m_iOrderIndex = NextCyclicIndex(index, count);
        const T& type = types[static_cast<size_t>(index)];
        return m_bSingleton && !taken.insert(type) ? nullptr : &type;
    }

    // Copies an asset to one of its places; none where there is no such asset.
    Object* PlaceCopy(const std::string& path) const;
    template <class T>
    T* PlaceCopy(const std::string& path) {
        Object* copy = PlaceCopy(path);
        T* unit = copy ? copy->GetComponent<T>() : nullptr;
        if (unit) AddToGenerator(*unit);
        return unit;
    }

    int m_iVisiblePhase = 0;

private:
    bool IsPlayerNear() const;

    std::vector<Place> m_pSpawnPlaces;
    Vec3 m_vGeneratorPos{0};
    int m_iDistancePhase = 0;
};

// Leaves the spawner that has made it, which may then produce again.
void LeaveGenerator(Unit& unit);

}  // namespace brakken
