// Where characters can walk, and the ways between places.
//
// The mesh is built when a scene with a NavMesh is loaded, from all colliders that stand still on its layers, and kept
// in a file by what went in. When such colliders come, go or move later on, the mesh around them follows within a
// moment. As soon as an agent as wide as a vehicle appears, there is a second mesh that leaves out narrow places.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

#include <string>
#include <vector>

namespace brakken {

class NavAgent;
class NavLink;
class NavObstacle;
struct NavConnection;
struct Probe;
struct Solid;

// A way found at once. The object may be used again and again.
struct NavPath {
    std::vector<Vec3> m_vCorners;  // with both ends
    bool m_bReachesEnd = false;    // else it ends as near as one can get
    float Length() const;
};

class Navigation {
public:
    // The nearest walkable point; none within the reach gives false.
    static bool NearestPoint(const Vec3& point, float reach, Vec3& nearest);
    static bool NearestPoint(const Vec3& point, Vec3& nearest) { return NearestPoint(point, 1e5f, nearest); }
    // Without jumps. False when one of the ends is nowhere near the mesh.
    static bool FindPath(const Vec3& from, const Vec3& to, NavPath& path);
    static bool IsOpen(const Vec3& from, const Vec3& to);  // one gets there straight on

    // How much all agents together may search in a frame; the rest waits for the next. A short way takes about 5 steps,
    // one across a large map 125.
    static void SetSearchSteps(int steps);

    // Built meshes are kept there; nowhere unless set.
    static void SetCacheFolder(std::string folder);
    static void ReadAhead(const std::string& scene);  // from any thread, before it begins
    static bool IsUpToDate();                         // false while parts are being built anew

private:
    friend class NavAgent;
    friend class NavLink;
    friend class NavMesh;
    friend class NavObstacle;
    friend void StartNavigation();
    struct State;
    static State& Get(bool wide = false);

    static void Build(LayerMask layers, float cell);
    static bool LayOut(State& s);  // an empty mesh as wide as the land; false where there is none
    static void BuildMesh(State& s);
    static void BuildAside(State& s);  // ready some moments later, without holding up a frame
    static void Clear();
    static void MarkChanged(const Box& box);
    static void RebuildChanged(State& s);
    static Probe GroundRay(const Vec3& onMesh);
    static unsigned FindPolygon(const State& s, const Vec3& point, float reach, Vec3& nearest);
    static void Plan(State& s);
    static void KeepApart(float seconds);
    static void RunAgents();
};

// Stands in a scene whose ground is to be walked on.
class NavMesh final : public Component {
public:
    void SetLayers(LayerMask layers) { m_iLayers = layers; }
    void Build();  // from what stands there now; a loaded scene does it by itself
    void OnDestroy() override;
    static void Describe(Fields& fields);

private:
    LayerMask m_iLayers;   // whose colliders are walked on and bar the way
    float m_fCell = 0.2f;  // coarser ones shut doors, but a land without any is ready sooner
};

// A box in which nobody walks, without being solid.
class NavObstacle final : public Component {
public:
    void SetBox(const Vec3& center, const Vec3& size);
    void OnEnabled() override;
    void OnDisabled() override;
    void Update() override;
    static void Describe(Fields& fields);

private:
    friend class Navigation;
    Solid Place() const;
    void MarkChanged();
    Vec3 m_vCenter{0};
    Vec3 m_vSize{1};
    Box m_Marked;  // where it bars the way now
    uint32_t m_iSeen = 0;
};

// A way that the mesh does not show: a jump, a ladder, a plank. Its area says how it is taken; that of ladders is
// kNavLadder (NavTile.h).
class NavLink final : public Component {
public:
    void Set(const Vec3& start, const Vec3& end, int area, bool bothWays = true);
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Fields& fields);

private:
    friend class Navigation;
    NavConnection Place() const;
    void MarkChanged();
    Vec3 m_vStart{0};  // from the object, along its axes
    Vec3 m_vEnd{0};
    int m_iArea = 0;
    bool m_bBothWays = true;
};

void RegisterNavigationComponents();
void StartNavigation();  // after StartPhysics

}  // namespace brakken
