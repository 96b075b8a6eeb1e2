// The picture of each frame: what it costs, how good it is, and who draws over it.
#pragma once

#include "engine/render/Mesh.h"

#include <functional>

namespace brakken {

class HeightGrid;

// What a quality level means. Levels above 4 and below -2 are like these.
struct RenderQuality {
    float m_fDetailBias = 0.3f;
    float m_fReach = 1;           // of details and grass, against what the scenes say
    float m_fLargeDetail = 2.5f;  // how many times farther than others large things may keep their details
    float m_fSpecksFrom = 1e9f;   // metres from which trees are only specks
    int m_iSamples = 1;
    float m_fShadowDistance = 50;
    int m_iCascades = 1;  // 0: no shadows but the soft discs under figures
    bool m_bFigureShadows = false;
    float m_fLeastShadow = 0;     // radius of the smallest thing that throws one; below it lies a soft disc
    bool m_bSparing = false;      // for weak phones: plainer wherever one hardly sees it
    bool m_bPostEffects = false;  // the picture is finished as a whole: edges, colours, darker corners
    bool m_bDepth = false;        // the picture's depth is kept, for soft shade in corners
    bool m_bWater = false;        // moving, mirroring water
    bool m_bGrainyFades = false;  // who gives way loses pixels: half the work of seeing through him
    bool m_bSimple = false;       // plain light for everything

    static RenderQuality Of(int level);
};

struct Rendering {
    static void SetQuality(int level);  // from the next frame on
    static const RenderQuality& Quality();

    // Called after the 3D picture with the window bound, in the order of adding: the interface draws there.
    static void DrawOver(std::function<void()> work);

    // The ground of the scene: soft shadows and particles lie on it. `earth` is its colour where no grass grows.
    static void SetGround(std::shared_ptr<const HeightGrid> ground, const Color& earth = Hex(0x9E805C));
    static const HeightGrid* Ground();             // none where there is only built ground
    static float GroundHeight(const Vec3& place);  // its own height where there is none
    static const Color& Earth();

    // Uploads a mesh before it is needed, so that nothing halts in the middle of a fight.
    static void Prepare(const Mesh& mesh);

    struct Statistics {
        int m_iDrawCalls = 0;
        size_t m_iTriangles = 0;
    };
    static const Statistics& LastFrame();
};

void RegisterRenderComponents();
void StartRendering();  // hooks cameras and drawing into the frame

}  // namespace brakken
