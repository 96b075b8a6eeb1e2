// Programs for the graphics card, compiled on first use.
#pragma once

#include "engine/render/Renderer.h"

#include <cstdint>
#include <string>

namespace brakken {
struct RenderQuality;
}

namespace brakken::shaders {

inline constexpr int kMostCascades = 4;
inline constexpr int kMostLamps = 4;

// What all programs read, once a picture. Laid out as std140 wants it.
struct Scene {
    Mat4 m_ViewProjection;
    Mat4 m_Shadows[kMostCascades];  // from the world to a cascade, -1 to 1
    Vec4 m_vTiles[kMostCascades];   // its place in the shadow map: corner, size, depth bias
    Vec4 m_vEye;                    // exposure
    Vec4 m_vToSun;                  // distance at which the haze begins
    Vec4 m_vSun;                    // density of the haze
    Vec4 m_vSky;                    // seconds
    Vec4 m_vGround;                 // number of lamps
    Vec4 m_vHorizon, m_vZenith, m_vGlow, m_vEarth;
    Vec4 m_vRight;              // of the camera
    Vec4 m_vUp;                 // of the camera; where grass ends
    Vec4 m_vLamps[kMostLamps];  // position, range
    Vec4 m_vLampColors[kMostLamps];
};

enum class EPass { Backdrop, Shadow, Sprite, Ribbon, Corners, Finish };

struct Program {
    uint32_t m_iName = 0;
    int m_iFirst = -1;  // where it wants to be told at which point the instances begin
};

inline constexpr int kInstancesUnit = 4;      // of the texture that holds them
inline constexpr int kInstancesWidth = 2048;  // points in a row of it

const Program& Surface(EShader shader, int cascades, bool fades, bool movingWater);
const Program& Pass(EPass pass);
// The next that a scene may come to need: each takes longer than a frame, and nothing should halt in a fight.
void MakeOneAhead(const RenderQuality& quality);
void Forget();

// A program from whole sources; what is wrong with them is logged.
uint32_t Build(const std::string& vertex, const std::string& fragment);

}  // namespace brakken::shaders
