// The visible skin of the land, and what grows and lies on it.
#pragma once

#include "engine/physics/Surface.h"
#include "engine/render/LandRenderer.h"

#include <vector>

namespace brakken {

struct Land;

// Colour of the grass at a place; alpha says how bare the earth is there (from 0.5 on it shows).
using GroundPaint = std::function<Color(float x, float z)>;

// Too large to be covered with all that is small: it comes where somebody comes near.
bool IsLarge(const HeightGrid& land);

// What one sees of a land, in squares that get coarser with the distance, and far around it. Workers make it.
struct LandLook {
    std::vector<LandRenderer::Square> m_pGround, m_pSurroundings;
    std::vector<MeshPtr> m_pClouds;
    MeshPtr m_pMountains;
};
LandLook MakeLandLook(const Land& land);

void ShowLand(LandLook&& look, Transform& parent, Transform& sky);
void ShowWater(float height, const Vec2& from, const Vec2& to, Transform& parent);
class CloudLight : public Component {
public:
    void Update() override;
};

// How much of the grass grows at a place.
using GrassShare = std::function<float(float x, float z)>;

// Tufts and flowers where the ground is green, `perSquareMetre` within a box.
void GrowGrass(const HeightGrid& land, const GroundPaint& paint, const Vec2& from, const Vec2& to, float perSquareMetre,
               Transform& parent, float height = 1, const GrassShare& share = nullptr);

}  // namespace brakken
