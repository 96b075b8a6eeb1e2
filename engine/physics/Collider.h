// What can be touched and hit on an object: simple forms, meshes and the ground.
//
// A collider belongs to the nearest Body above it, or stands still without one; it may be moved all the same. A trigger
// holds nothing up: it only tells what is inside it, and is hit by rays unless they ignore triggers.
#pragma once

#include "engine/physics/Solid.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "engine/text/EnumNames.h"

#include <memory>
#include <string>

class btCollisionObject;
class btCollisionShape;
struct btDbvtNode;

namespace brakken {

class Body;
class BodyColliders;
class Object;

// How a surface rubs and bounces, shared by all colliders that name it: "PhysicsMaterial/PlayerFriction".
struct Friction {
    float m_fGrip = 0.6f;
    float m_fBounce = 0;
    bool m_bCarries = true;  // two that do not only push each other aside: nobody stands on the other's head
    static Friction& Of(std::string_view name);  // made on first use; a change counts for everybody at once
};

class Collider : public Component, MoveWatcher {
public:
    ~Collider() override;

    Body* GetBody() const { return m_pBody; }  // none when it stands still; known while the collider is in effect
    Object& TopObject() const;                 // the topmost parent: the character, vehicle or item that was hit

    bool IsTrigger() const { return m_bTrigger; }
    void SetTrigger(bool trigger);
    void SetFriction(std::string_view name);
    const Friction& GetFriction() const { return *m_pFriction; }

    bool Contains(const Vec3& point) const;
    const Box& Bounds() const;         // in the world
    const Solid& PlacedSolid() const;  // in the world

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Fields& fields);

protected:
    virtual Solid Place() const = 0;  // the form where its object stands
    void Reshape();                   // after a change of the form
    Convex Frame(const Vec3& center) const;

private:
    friend class Physics;
    friend class Body;
    void OnMoved() override;

    bool m_bTrigger = false;
    std::string m_sFriction;

    // Kept by Physics.
    Solid m_Solid;
    Body* m_pBody = nullptr;
    BodyColliders* m_pParts = nullptr;
    const Friction* m_pFriction = &Friction::Of("");
    Transform* m_pTop = nullptr;  // with the depth below it: tells whether it hangs where it hung
    int m_iDepth = 0;
    int m_iLayer = 0;
    uint32_t m_iNumber = 0;  // in the order in which they came: makes results repeatable
    btDbvtNode* m_pLeaf = nullptr;
    Convex m_InBody;                           // where its form is built into the body
    btCollisionObject* m_pStanding = nullptr;  // only of colliders without body
    btCollisionShape* m_pForm = nullptr;       // of that
    bool m_bPresent = false;                   // known to the queries
    bool m_bIsCarried = false;                 // by a figure
    bool m_bWaits = false;                     // to be made until something free comes near
    bool m_bStale = false;                     // has to be made anew before the next step
    int64_t m_iHeard = 0;                      // the last step in which somebody wanted to know what touches it
};

class BoxCollider final : public Collider {
public:
    const Vec3& Center() const { return m_vCenter; }
    const Vec3& Size() const { return m_vSize; }
    void SetBox(const Vec3& center, const Vec3& size);
    static void Describe(Fields& fields);

private:
    Solid Place() const override;
    Vec3 m_vCenter{0};
    Vec3 m_vSize{1};
};

class SphereCollider final : public Collider {
public:
    const Vec3& Center() const { return m_vCenter; }
    float Radius() const { return m_fRadius; }
    void SetSphere(const Vec3& center, float radius);
    static void Describe(Fields& fields);

private:
    Solid Place() const override;
    Vec3 m_vCenter{0};
    float m_fRadius = 0.5f;
};

enum class EAxis { X, Y, Z };
std::span<const EnumEntry> EnumEntriesOf(EAxis);

class CapsuleCollider final : public Collider {
public:
    const Vec3& Center() const { return m_vCenter; }
    float Radius() const { return m_fRadius; }
    float Height() const { return m_fHeight; }  // with both round ends; at least twice the radius counts
    EAxis Axis() const { return m_eAxis; }
    void SetCapsule(const Vec3& center, float radius, float height, EAxis axis = EAxis::Y);
    static void Describe(Fields& fields);

private:
    Solid Place() const override;
    Vec3 m_vCenter{0};
    float m_fRadius = 0.5f;
    float m_fHeight = 2;
    EAxis m_eAxis = EAxis::Y;
};

// A mesh. On a body that falls it has to be convex, and counts as such.
class MeshCollider final : public Collider {
public:
    const std::shared_ptr<const TriangleMesh>& Mesh() const { return m_pMesh; }
    void SetMesh(std::shared_ptr<const TriangleMesh> mesh, bool convex = false);
    static void Describe(Fields& fields);

private:
    Solid Place() const override;
    std::shared_ptr<const TriangleMesh> m_pMesh;
    bool m_bConvex = false;
};

class GroundCollider final : public Collider {
public:
    const std::shared_ptr<const HeightGrid>& Heights() const { return m_pHeights; }
    void SetHeights(std::shared_ptr<const HeightGrid> heights);
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Fields& fields);

private:
    Solid Place() const override;
    std::shared_ptr<const HeightGrid> m_pHeights;
};

// Gathers the colliders of head, trunk and limbs below its object, as long as their layers touch nothing. One box
// around them all keeps a crowd cheap: the parts are posed and tested only behind it.
class BodyColliders final : public Component, MoveWatcher {
public:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Physics;
    void OnMoved() override;
    std::vector<Collider*> m_pParts;
    btDbvtNode* m_pLeaf = nullptr;
    std::vector<Box> m_Boxes;      // one for each part, side by side for quick tests
    Transform* m_pCore = nullptr;  // carries them all
    Vec3 m_vCore{0};               // where it is within the figure
    Box m_Whole;                   // holds them in any pose
    bool m_bPosed = false;
    float m_fReach = 0;  // from the core, in any pose
};

}  // namespace brakken
