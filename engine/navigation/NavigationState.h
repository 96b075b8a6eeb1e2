// What Navigation keeps. Only its own files include this.
#pragma once

#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavTile.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Ref.h"

#include <deque>
#include <map>

class dtNavMesh;
class dtNavMeshQuery;
class dtQueryFilter;

namespace brakken {

// There are two, for people and for vehicles. What they share (layers, folder, steps, obstacles, links, agents) stands
// in the first.
struct Navigation::State {
    State();

    LayerMask m_iLayers;
    NavGrid m_Grid;
    dtNavMesh* m_pMesh = nullptr;
    dtNavMeshQuery* m_pQuery;              // answers at once
    dtNavMeshQuery* m_pPlanner;            // searches on from frame to frame
    dtQueryFilter* m_pFilter;              // every way, with its price
    dtQueryFilter* m_pNoLadders;           // for those who don't climb
    dtQueryFilter* m_pNoLinks;             // for those who stay on the ground
    std::vector<uint64_t> m_iStamps;       // of what each tile was built from
    std::vector<uint64_t> m_iFirstStamps;  // when the scene began
    uint64_t m_iStamp = 0;                 // of the whole

    int m_iChanges = 0;  // counts tiles put in, and meshes read
    int m_iBuild = 0;    // counts meshes: results for an older one are dropped
    bool m_bIslandsKnown = false;
    bool m_bWanted = false;  // that for vehicles: one is there
    bool m_bWhole = false;   // nobody goes anywhere before
    struct Change {
        double m_fFirst, m_fLast;
    };
    std::map<size_t, Change> m_Changed;  // by tile
    int m_iRunning = 0;                  // tiles being built in the background
    std::string m_sCacheFolder;

    std::vector<NavObstacle*> m_pObstacles;
    std::vector<NavLink*> m_pLinks;
    std::vector<NavAgent*> m_pAgents;

    int m_iSearchSteps = 100;
    std::deque<Ref<NavAgent>> m_pWaiting;  // for a path; the first is being searched
    bool m_bSearching = false;
    unsigned m_iSearchEnd = 0;  // polygon and point that are searched
    Vec3 m_vSearchEnd{0};

    NavTileInput Gather(int x, int z) const;
    void Place(int x, int z, const std::vector<unsigned char>& data);
    void MarkChanged(const Box& box);
    bool IsUpToDate() const { return m_Changed.empty() && m_iRunning == 0; }
    void LeaveOutIslands();
    bool LoadMesh(uint64_t stamp);
    void SaveMesh(uint64_t stamp) const;
};

}  // namespace brakken
