// The land of a scene, from a few lines of its author: one rule of heights feeds picture, collider and navigation mesh.
//
//     - name: Land
//       layer: Ground
//       Landscape:
//         Size: [180, 180]
//         Climate: Meadow
//         Levels: [{At: [0, 4, -60], Radius: 30, Fade: 25}]
//         Paths: [{Points: [[0, -80], [4, 0], [0, 80]], Width: 2.5}]
#pragma once

#include "engine/physics/Surface.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

#include <memory>
#include <vector>

namespace brakken {

enum class EClimate { Meadow, Autumn, Winter, Desert, Steppe };
std::span<const EnumEntry> EnumEntriesOf(EClimate);

struct LandLevel {  // flat ground for a town or a camp
    Vec3 m_vAt{0};  // y is its height
    float m_fRadius = 20;
    float m_fFade = 15;  // until the land around takes over
    bool m_bBare = false;
    static void Describe(Fields& f);
};

struct LandPath {
    std::vector<Vec2> m_vPoints;
    float m_fWidth = 2.5f;
    bool m_bPaved = false;
    static void Describe(Fields& f);
};

struct LandField {  // where corn grows, in strips
    Vec2 m_vFrom{0}, m_vTo{0};
    Color m_Color = Hex(0xCDAA58);
    float m_fCrop = 1;  // its height against grass; 0 for ploughed earth
    static void Describe(Fields& f);
};

class Landscape : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnDestroy() override;

    float HeightRule(float x, float z) const;  // also far outside
    Color Paint(float x, float z) const;       // of the ground; alpha is bare earth
    const HeightGrid& Heights() const { return *m_pHeights; }

    Vec2 m_vSize{160, 160};  // around the object
    float m_fCell = 1;
    int m_iSeed = 1;
    EClimate m_eClimate = EClimate::Meadow;
    float m_fRelief = 2.2f;  // height of its waves
    float m_fRim = 14;       // of the hills that close it in
    std::vector<LandLevel> m_pLevels;
    std::vector<LandPath> m_pPaths;
    std::vector<LandField> m_pFields;
    float m_fWater = -1000;  // height of its lakes
    float m_fTrees = 1;      // 0 none, 1 groves at the edge, 3 a forest
    float m_fGrass = 3;      // tufts a square metre, where one can walk
    float m_fRocks = 1;

private:
    bool IsInside(float x, float z) const;
    float UpwardNormal(float x, float z) const;  // its y
    float Bareness(float x, float z) const;
    void CloseIn();
    void Show();
    void PlantTrees();
    void ScatterRocks();
    void PutUp(const std::string& plant, float x, float z, float yaw, float size, float trunk);

    std::shared_ptr<const HeightGrid> m_pHeights;
};

// Sets its object down on the land when the scene begins.
class Grounded : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    float m_fSink = 0;    // so deep
    float m_fLength = 0;  // along x, of what leans with the land
};

void RegisterLandComponents();

}  // namespace brakken
