// What Physics keeps. Only its own files include this.
#pragma once

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

#include <array>
#include <memory>
#include <vector>

class btDiscreteDynamicsWorld;
struct btDbvt;

namespace brakken {

// Two colliders that touch. Solid pairs come from the simulation, the others from triggers.
struct Touching {
    Collider* m_pFirst = nullptr;  // the one that came first
    Collider* m_pSecond = nullptr;
    uint32_t m_iFirst = 0, m_iSecond = 0;  // their numbers
    Body* m_pFirstBody = nullptr;
    Body* m_pSecondBody = nullptr;
    bool m_bTrigger = false;
    Vec3 m_vPoint{0};
    Vec3 m_vNormal{0};  // from the second to the first

    Touching Turned() const {
        return {m_pSecond,    m_pFirst,   m_iSecond, m_iFirst,  m_pSecondBody,
                m_pFirstBody, m_bTrigger, m_vPoint,  -m_vNormal};
    }
};

struct Physics::State {
    State();
    enum ETree : uint8_t { kStill, kMoving, kParts, kTrees };
    std::array<btDbvt*, kTrees> m_pTrees{};
    std::vector<BodyColliders*> m_pParts, m_pChangedParts;
    std::vector<Collider*> m_pCarried;
    uint32_t m_iLastNumber = 0;

    std::array<uint32_t, kLayerCount> m_iTouches;  // for each layer those it touches
    std::array<int, kLayerCount> m_iMoving{};      // how many colliders of each layer have a body
    uint32_t m_iMovingLayers = 0;
    uint32_t m_iSilentLayers = 0;  // those that touch nothing

    std::vector<std::function<void(const Collider&, const Box&)>> m_pStandingListeners;

    btDiscreteDynamicsWorld* m_pWorld = nullptr;
    float m_fGravity = 9.81f;
    std::vector<Body*> m_pBodies;  // those that take part in the simulation
    std::vector<Body*> m_pStaleBodies;
    std::vector<Collider*> m_pStaleSolids;
    std::vector<Wheel*> m_pWheels;
    std::vector<GroundCollider*> m_pGrounds;
    int64_t m_iStep = 0;
    int m_iWaiting = 0;  // colliders that stand where nothing free has come yet
    void LetWait(Collider& collider, bool waits);
    void MakeWaiting();
    std::vector<Collider*> m_pHeard;  // those of which somebody wants to know what touches them
    std::vector<Touching> m_Touching, m_LastTouching;
};

}  // namespace brakken
