// Pools of things that come and go: each serves one asset path and makes a new thing only when none is free.
#pragma once

#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/Lists.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

namespace brakken {

template <class Base, class T>
class Pool {
public:
    Pool() = default;
    explicit Pool(std::string assetPath) : m_sAssetPath(std::move(assetPath)) {}

    // Goes back after that time. Who has an Update of its own sees to that itself, and may be taken with 0.
    T* Pop(float lifetime) { return Take(lifetime, true); }
    // A reused one stays hidden, to be placed first.
    T* PopInactive(float lifetime) { return Take(lifetime, false); }

    void Push(Base& unit) {
        if (!Contains(m_pFreeStack, &unit)) {
            m_pFreeStack.emplace_back(&unit);
            ++unit.m_iLife;
        }
        unit.OnPush();
    }

    // Removes the free ones with their objects.
    void Clear() {
        for (const Ref<Base>& unit : m_pFreeStack) {
            if (unit) World::Remove(&unit->GetObject());
        }
        m_pFreeStack.clear();
    }

    size_t FreeCount() const { return m_pFreeStack.size(); }

private:
    T* Take(float lifetime, bool activate) {
        Base* unit = nullptr;
        while (!unit && !m_pFreeStack.empty()) {
            unit = m_pFreeStack.back().Get();  // none when its scene has ended since
            m_pFreeStack.pop_back();
        }
        if (unit) {
            if (activate) unit->m_pObject->SetActive(true);
            unit->OnPop();
        } else {
            const Object* original = Templates::Find(m_sAssetPath);
            if (!original) throw std::runtime_error("there is no template " + m_sAssetPath);
            Object* object = World::Copy(*original);
            unit = object->GetComponent<T>();
            if (!unit) throw std::runtime_error(m_sAssetPath + " is of another kind");
            unit->m_pCollectHandler = [this](Base& collected) { Push(collected); };
            unit->OnNewInstance();
        }
        unit->m_bActiveGo = true;
        unit->m_fCollectTime = FrameTime::m_fTime + lifetime;
        return static_cast<T*>(unit);
    }

    std::string m_sAssetPath;
    std::vector<Ref<Base>> m_pFreeStack;
};

template <class T>
using UnitPool = Pool<PoolUnitBase, T>;
template <class T>
using MonoObjectPool = Pool<PoolMonoBase, T>;

}  // namespace brakken
