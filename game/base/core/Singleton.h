// Components of which one lives at a time, and plain managers that live as long as the game.
#pragma once

#include "engine/scene/World.h"

namespace brakken {

// The first of its kind; a second one removes its whole object at once.
template <class T>
class SingletonComponent : public Component {
public:
    static T* Instance() { return s_pInstance; }

    void OnCreate() override {
        if (s_pInstance) return World::RemoveNow(&GetObject());
        s_pInstance = static_cast<T*>(this);
    }
    void OnDestroy() override {
        if (IsInstance()) s_pInstance = nullptr;
    }

protected:
    // Types that extend the creation step go on only if this holds.
    bool IsInstance() const { return s_pInstance == this; }

private:
    static inline T* s_pInstance = nullptr;
};

template <class T>
class Singleton {
public:
    static T& Instance() {
        static T* instance = new T;  // never released: others may use it until the very end
        return *instance;
    }
};

// Keeps its object across scene loads.
class DontDestroy : public Component {
public:
    void OnCreate() override { World::KeepAcrossScenes(GetObject()); }
};

}  // namespace brakken
