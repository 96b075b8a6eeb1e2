// The land of a scene: its form and colours, what grows there, and what one sees around it.
#pragma once

#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"
#include "engine/scene/Land.h"
#include "game/look/Ground.h"

#include <string>
#include <string_view>

namespace brakken {

class Scenery;

struct LandscapePlan {
    std::string_view m_sName;
    Vec2 m_vFrom, m_vTo;  // where one can walk
    float (*m_pHeight)(float x, float z);
    Color (*m_pPaint)(float x, float z);  // of the ground; see GroundPaint
    void (*m_pDress)(Scenery& scenery);

    static const LandscapePlan* Find(std::string_view name);
};

class Landscape : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;

private:
    std::string m_sPlan;
};

// Puts things on a land. Whatever is near enough to be reached can be bumped into.
class Scenery {
public:
    Scenery(const LandscapePlan& plan, Transform& parent) : m_Plan(plan), m_pParent(&parent) {}

    Vec3 OnLand(float x, float z, float above = 0) const { return {x, m_Plan.m_pHeight(x, z) + above, z}; }
    bool IsWithinReach(float x, float z) const;

    void Tree(std::string_view kind, int form, float x, float z, float yaw, float size);
    void Rock(int form, float x, float z, float yaw, float size);
    void Mesh(std::string name, MeshPtr mesh);                               // drawn in place, not solid
    void Wall(const Vec3& from, const Vec3& to, float height, float thick);  // solid, not drawn

private:
    const LandscapePlan& m_Plan;
    Transform* m_pParent;
};

// Lets scenes write out the places of an army in one line: see Ranks.cpp.
void RegisterRanks();

}  // namespace brakken
