// Where everything that comes and goes in a match is taken from; after its time it goes back by itself.
//
//     Pools::Take<EchoStomp>(10)->CastDamage(role, magic);   // for ten seconds
//     Pools::Take<ParticlePoolUnit>("DashMove", 1);          // a component with many looks: which one
//     Pools::TakeHidden<Character>(type, 0);                 // a reused one stays hidden, to be placed first
//
// A pool is made when it is first asked for. What lies elsewhere than in Projectile/ says so once, where it is
// registered: RegisterPooled<Explosion>("Explosion", "Explosion/Explosion").
#pragma once

#include "engine/scene/ComponentType.h"
#include "game/base/core/UnitPool.h"

#include <map>
#include <string>
#include <string_view>

namespace brakken {

enum class ECharacterType;
enum class EItemType;

class Pools {
public:
    template <class T>
    static T* Take(float lifetime) {
        return Own<T>().Pop(lifetime);
    }
    template <class T>
    static T* TakeHidden(float lifetime) {
        return Own<T>().PopInactive(lifetime);
    }
    // By a name in Projectile/, a whole path, or the type of a person or thing.
    template <class T, class Asset>
    static T* Take(const Asset& asset, float lifetime) {
        return Of<T>(PathOf(asset)).Pop(lifetime);
    }
    template <class T, class Asset>
    static T* TakeHidden(const Asset& asset, float lifetime) {
        return Of<T>(PathOf(asset)).PopInactive(lifetime);
    }

    static std::string PathOf(std::string_view name);
    // Types that look alike share a model, and so a pool. They fail for a type without record.
    static std::string PathOf(ECharacterType type);
    static std::string PathOf(EItemType type);

    template <class T>
    static inline std::string s_sAsset;  // empty: named as the component

private:
    template <class T>
    using Base = std::conditional_t<std::is_base_of_v<PoolUnitBase, T>, PoolUnitBase, PoolMonoBase>;

    template <class T>
    static Pool<Base<T>, T>& Of(const std::string& path) {
        static std::map<std::string, Pool<Base<T>, T>> pools;  // where they are made they stay: units hold on to them
        return pools.try_emplace(path, path).first->second;
    }
    template <class T>
    static Pool<Base<T>, T>& Own() {
        static auto& pool = Of<T>(PathOf(s_sAsset<T>.empty() ? TypeOf<T>().m_sName : s_sAsset<T>));
        return pool;
    }
};

template <class T>
void RegisterPooled(std::string_view name, std::string_view asset) {
    RegisterComponent<T>(name);
    Pools::s_sAsset<T> = asset;
}

}  // namespace brakken
