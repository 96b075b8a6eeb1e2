// The land of a scene as its author wrote it, and what follows from that: heights, climates, colours, and where
// hamlets, trees and rocks stand. It knows no scene, so that workers can reckon it out before its scene begins.
#pragma once

#include "engine/physics/Surface.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Fields.h"

#include <array>
#include <memory>
#include <span>
#include <string>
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

struct LandWater {  // a river along its points; a lake or a sea where it is wide
    std::vector<Vec2> m_vPoints;
    float m_fWidth = 9;
    static void Describe(Fields& f);
};

struct LandRidge {  // mountains along their points
    std::vector<Vec2> m_vPoints;
    float m_fWidth = 64;  // from foot to foot
    float m_fHeight = 36;
    static void Describe(Fields& f);
};

struct LandWood {
    Vec2 m_vAt{0};
    float m_fRadius = 40;
    static void Describe(Fields& f);
};

struct LandCountry {  // has its climate wherever one of its points is the nearest
    EClimate m_eClimate = EClimate::Meadow;
    std::vector<Vec2> m_vPoints;
    static void Describe(Fields& f);
};

// What lies near a place: lists by square, so that no metre of a large land asks for all of it.
class LandLists {
public:
    void Start(const Vec2& from, const Vec2& to);
    void Add(uint32_t index, const Vec2& low, const Vec2& high);
    std::span<const uint32_t> Near(float x, float z) const;

private:
    static constexpr float kSquare = 16;
    Vec2 m_vFrom{0};
    Int2 m_vSquares{0};
    std::vector<std::vector<uint32_t>> m_Lists;
};

struct LandStretch {  // of a path, a river or a ridge
    Vec2 m_vFrom, m_vAlong;
    float m_fHalf;  // of its width
    float m_fHeight;
    float Distance(const Vec2& point) const;
};
struct LandStretches {
    std::vector<LandStretch> m_All;
    LandLists m_Lists;
    void Add(const std::vector<Vec2>& points, float width, float height, float reach);
};

struct ClimateRow {
    Color m_Grass[3];  // by the moisture of the place
    Color m_Cliff, m_Earth, m_Cloud;
    const char* m_sTrees[4];  // drawn from at random
    float m_fGrass;
    const char* m_sRock = "Rock";
};
const ClimateRow& LookOf(EClimate climate);

inline constexpr float kShore = .4f;      // above the water: below it nothing grows
inline constexpr float kFarAround = 440;  // beyond the edge, where the last hills end

struct Land {
    static void Describe(Fields& f);
    void Reckon(const Vec2& middle);  // everything below, once the author's part is read

    float HeightRule(float x, float z) const;  // also far outside
    float HeightAt(float x, float z) const;    // of the finished ground, by the rule beyond its edge
    Color Paint(float x, float z) const;       // of the ground; alpha is bare earth
    float GrassAt(float x, float z) const;     // its share
    EClimate ClimateAt(float x, float z) const;
    bool IsAtWater(float x, float z) const;  // within a few steps
    bool IsInside(float x, float z) const;
    bool IsFine(const Vec2& from, const Vec2& to) const;  // with roads, rivers or fields

    // The author's part.
    Vec2 m_vSize{160, 160};  // around its middle
    float m_fCell = 1;
    int m_iSeed = 1;
    int m_iColors = 0;  // seed of the grass colours; 0: that of the land
    EClimate m_eClimate = EClimate::Meadow;
    float m_fRelief = 2.2f;  // height of its waves
    float m_fRim = 14;       // of the hills that close it in
    std::vector<LandLevel> m_pLevels;
    std::vector<LandPath> m_pPaths;
    std::vector<LandField> m_pFields;
    std::vector<LandWater> m_pWaters;
    std::vector<LandRidge> m_pRidges;
    std::vector<LandWood> m_pWoods;         // with any, trees keep to them
    std::vector<LandCountry> m_pCountries;  // with any, they bring the climate
    float m_fBase = 0;                      // height of the plain
    float m_fPlantSize = 1;
    float m_fWater = -1000;  // height of its lakes
    float m_fTrees = 1;      // 0 none, 1 groves at the edge, 3 a forest
    float m_fGrass = 3;      // tufts a square metre, where one can walk
    float m_fRocks = 1;
    float m_fHamlets = 0;  // metres of road from one model of a hamlet to the next; 0 for none

    // What follows.
    struct Hamlet {
        Vec3 m_vFoot;
        float m_fYaw;
        int m_iKind;  // climate times kHamletKinds
    };
    struct Plant {  // and rocks
        std::string m_sName;
        Vec3 m_vFoot;
        float m_fYaw, m_fSize, m_fTrunk;
    };
    Vec2 m_vMiddle{0};
    std::shared_ptr<const HeightGrid> m_pHeights;
    std::vector<Hamlet> m_Hamlets;
    std::vector<Plant> m_Plants;

private:
    using Climates = std::array<float, 5>;  // the share of each
    Climates ClimatesAt(float x, float z) const;
    Climates ClimateRule(float x, float z) const;
    void MakeClimates();
    void MakeLists();
    float UpwardNormal(float x, float z) const;  // its y
    float Bareness(float x, float z) const;
    bool IsOnLevel(float x, float z) const;
    bool IsCliff(float x, float z) const;
    void Settle();
    void PlantTrees();
    void ScatterRocks();
    void Plan(const std::string& plant, float x, float z, float yaw, float size, float trunk);

    LandLists m_LevelLists, m_FieldLists, m_WoodLists, m_HamletLists;
    LandStretches m_Paths, m_Waters, m_Ridges;
    std::vector<Climates> m_Climates;  // every few metres
    Vec2 m_vClimateFrom{0};
    int m_iClimateSide = 0;
};

}  // namespace brakken
