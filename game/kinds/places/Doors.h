// Doors that people push open. Far from the player a door is only a picture; near him a body on a hinge takes its
// place.
#pragma once

#include "game/base/core/Unit.h"

#include <vector>

namespace brakken {

class Body;

// What lies behind a closed door or box is not shown.
class OcclusionPortal : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override { Show(); }
    void SetOpen(bool open);
    bool IsOpen() const { return m_bOpen; }

private:
    void Show() const;
    std::vector<Ref<Object>> m_pHidden;
    bool m_bOpen = false;
};

// The door as one pushes it: a copy of the tag's object.
class DoorUnit : public Component {
public:
    void OnCreate() override;
    void Update() override;
    void SetActiveDoorUnit(bool active);  // hidden, it closes
    bool IsOpen() const;                  // so wide that one sees it

    Ref<Body> m_pRigidbody;
    Quat m_vQuaternionCache = kNoRotation;  // closed
    bool m_bActiveGO = true;

private:
    bool m_bCreaked = false;
};

class DoorTag : public Unit {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void SetActiveGO(bool active);

    Ref<DoorUnit> m_pDoorUnit;
    float m_fActiveDistance = 3;  // squared once it lives
    bool m_bActiveGO = true;

private:
    std::vector<Ref<OcclusionPortal>> m_pOcclusionPortalArray;
    std::vector<Ref<Object>> m_pDoorPartArray;
};

// Two leaves, or one, that open a portal.
class DoorsPortal : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void Update() override;
    void SetOpenOcclusionPortal(bool open);

private:
    bool Swings(Transform* door, const Vec3& closed) const;

    Ref<OcclusionPortal> m_pOcclusionPortal;
    Ref<Transform> m_pDoorMain, m_pDoorOther;
    Vec3 m_vDoorMainForward{0}, m_vDoorOtherForward{0};  // closed
    bool m_bOpenOcclusionPortal = false;
};

class BoxPortal : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnEnabled() override { SetOpen(true); }
    void OnDisabled() override { SetOpen(false); }

private:
    void SetOpen(bool open);
    std::vector<Ref<OcclusionPortal>> m_pOcclusionPortalArray;
    std::vector<int> m_pOpenIndexArray;
};

void RegisterDoors();
void TickDoors();  // every sixth frame

}  // namespace brakken
