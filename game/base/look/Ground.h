// The visible skin of the land, and what grows and lies on it.
#pragma once

#include "engine/physics/Surface.h"
#include "engine/render/Renderer.h"

namespace brakken {

// Colour of the grass at a place; alpha says how bare the earth is there (from 0.5 on it shows).
using GroundPaint = std::function<Color(float x, float z)>;

using HeightRule = std::function<float(float x, float z)>;

// Whether a part of the land has anything small on it; without, every second corner does.
using IsFine = std::function<bool(const Vec2& from, const Vec2& to)>;

// Too large to be covered with all that is small: it comes where somebody comes near.
bool IsLarge(const HeightGrid& land);

// Objects below `parent` that show a land, in squares that get coarser with the distance.
void ShowLand(const HeightGrid& land, const GroundPaint& paint, Transform& parent, const IsFine& isFine = nullptr);
// Hills far around it, that nobody can reach: a coarse grid with a hole.
void ShowSurroundings(const HeightGrid& land, const HeightRule& height, const GroundPaint& paint, float reach,
                      Transform& parent);
void ShowWater(float height, const Vec2& from, const Vec2& to, Transform& parent);
void ShowMountains(float distance, Transform& parent);
void ShowClouds(const Color& color, Transform& parent);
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
