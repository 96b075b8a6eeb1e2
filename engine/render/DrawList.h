// What one camera sees in one frame, culled and grouped so that each mesh is drawn once. Calls no graphics library.
#pragma once

#include "engine/render/MeshPage.h"
#include "engine/render/Placement.h"
#include "engine/render/Renderer.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace brakken {

// An appearance of a mesh, as the vertex shader reads it: five points of a picture, four numbers each.
struct Instance {
    Vec4 m_vRows[3];  // a matrix without its last row
    uint32_t m_iColors[kColorSlots];
    uint32_t m_iTint = ~0u;           // red, green, blue, opacity
    uint8_t m_iFade = 0;              // how much of it is seen, and which part; 0 for all (see Fade)
    uint8_t m_iCascade = 0;           // of a shadow
    uint8_t m_iTiling[2] = {16, 16};  // 16 is the pattern's own size
    uint32_t m_iBones = 0;            // of a model: the number of its first one, counted from 1
    uint32_t m_iUnused = 0;

    void SetPlace(const Placement& place) { std::copy_n(place.m_vRows, 3, m_vRows); }
    Placement Place() const { return {{m_vRows[0], m_vRows[1], m_vRows[2]}}; }
};

// Two versions of a thing change into each other through a fine pattern: each pixel shows one of them.
struct Fade {
    static uint8_t Near(float far) { return static_cast<uint8_t>(126 - far * 125); }
    static uint8_t Far(float far) { return static_cast<uint8_t>(128 + Near(far)); }
};

// A convex part of space: what a camera or a shadow map covers.
struct Region {
    Vec4 m_vPlanes[6];  // inward normal and distance
    static Region Of(const Mat4& viewProjection);
    bool Touches(const Vec3& center, float radius) const;
    bool Touches(const Box& box) const;
};

enum class ESprite : uint8_t {
    Puff,  // smoke, dust: takes the light of the scene
    Glow,
    Streak,  // along its axis, fading backwards
    Disc,    // lies on the ground
    Spark,
    Ring,  // lies on the ground
    Line,  // along its axis

    // Signs: one plain shape each, crisp, with a dark rim, of foes a red one. They stand upright.
    Cross,
    Chevron,
    Crescent,
    Shard,
    Flame,
    Star,
    Drop,
    Heater,
    Claw,
    Spiral,
    Bolt,
    Coin,
    Flake,
    Mute,
    Call,
    Paw,
    Glass,
    Head,
    Petals,
    Sword
};

// A flat picture without a mesh: smoke, light, the soft shadow under a figure.
struct Sprite {
    Vec3 m_vPosition;
    Vec2 m_vSize;  // half width and height
    Color m_Color;
    ESprite m_eKind;
    float m_fTurn = 0;  // radians
    Vec3 m_vAxis{0};    // of streaks and lines; slope of the ground for discs
    float m_fSeed = 0;
    bool m_bFlat = false;  // a sign on the ground
    bool m_bFoe = false;

    bool IsSign() const { return m_eKind > ESprite::Line; }
    bool LiesOnGround() const { return m_bFlat || m_eKind == ESprite::Disc || m_eKind == ESprite::Ring; }
};

// A corner of trails and lines; colours are multiplied by their opacity.
struct RibbonVertex {
    Vec3 m_vPosition;
    uint32_t m_iColor;
};

struct Lamp {
    Vec3 m_vPosition;
    float m_fRange;
    Vec3 m_vColor;
};

std::vector<Drawable*>& AllDrawables();  // those in effect

struct Batch {
    const Mesh* m_pMesh;
    EShader m_eShader;
    bool m_bSeeThrough;
    bool m_bFades;     // some of what is seen lacks pixels
    float m_fNearest;  // squared distance
    std::vector<Instance> m_pSeen;
    std::vector<Instance> m_pShadows;
    size_t m_iSeenAt, m_iShadowsAt;  // on the graphics card
};

class Speck;

class DrawList {
public:
    // `shadows` are the regions of the shadow map's cascades, the nearest first.
    void Begin(const Vec3& eye, const Region& view, std::span<const Region> shadows, uint32_t layers = ~0u);
    void CollectAll();  // from every renderer in effect

    const Vec3& Eye() const { return m_vEye; }
    float m_fFarFactor = 1;        // stretches the distances at which far models take over
    float m_fLargeDetail = 2.5f;   // of things as large as houses, times that of others
    float m_fSpecksFrom = 1e9f;    // metres from which trees are only specks; small things are from a third of it
    bool m_bGrainyFades = false;   // opacity is a pattern of pixels
    float m_fPixelsPerMetre = 0;   // of a map, where size decides instead of distance; 0 for other pictures
    float m_fScatterFactor = 1;    // and those within which grass is drawn
    float m_fScatterEnd = 0;       // where the last of it has shrunk to nothing
    float m_fFadeStep = 0;         // how much of a change between near and far models this picture brings; 0 for all
    bool m_bFigureShadows = true;  // in the shadow map; they always have a soft disc
    float m_fLeastShadow = 0;      // radius of the smallest thing in it; below others lies a soft disc
    bool m_bSparing = false;       // plainer shadows, plants and far houses
    Vec3 m_vToSun{0, 1, 0};
    bool m_bForceSimple = false;
    std::optional<Vec3> m_vSubject;  // to be kept in sight

    // How much of the far model shows at a distance, when it takes over at another: `share` moves there frame by frame.
    float FarShare(float& share, bool wasSeen, float distance, float from) const;

    // Bit 0: the camera sees the ball. Bits 1 and up: it throws a shadow into that cascade.
    uint32_t See(const Vec3& center, float radius, bool castsShadows) const;
    uint32_t See(const Box& box, bool castsShadows) const;

    bool Sees(const Box& box) const { return m_View.Touches(box); }

    // What a map shows of a mesh: no more detail than it has pixels for.
    const Mesh& ForMap(const Mesh& whole, float radius) const;

    // How much is to be seen of a thing, whose box may be turned: little in front of the lens or of the subject, 1
    // elsewhere. The subject himself never goes wholly.
    float OpacityOf(const Vec3& center, const Vec3& half, const Placement& turned = {}) const;
    // Whether a figure stands in front of the lens or of those who fight, or less than `room` metres beside that.
    bool Hides(const Vec3& center, float halfHeight, float radius, float room) const;
    bool IsSubject(const Vec3& center) const;
    // The same of something that hangs flat over people's heads: gone once the camera looks down on it.
    float OpacityOfCloth(const Vec3& center, float radius) const;

    void Add(const Mesh& mesh, EShader shader, const Instance& instance, uint32_t seenBy);
    // The same with the near version, the far one or something between (0 to 1); shadows always take the far one.
    // Its shadow is there whatever its opacity.
    void AddByDistance(const Mesh& mesh, float far, EShader shader, const Instance& instance, uint32_t seenBy,
                       float opacity = 1);
    void AddSpeck(const Mesh& mesh, EShader shader, Instance instance, uint32_t seenBy);  // all that is left of it
    void AddMany(const Mesh& mesh, EShader shader, std::span<const Instance> instances, uint32_t seenBy);
    // Those in view that stand so many metres away.
    void AddBetween(const Mesh& mesh, EShader shader, std::span<const Instance> instances, float from, float to);
    // Lays something flat on the ground below; none when that is too far down.
    Sprite* AddOnGround(const Vec3& feet, float radius, const Color& color, ESprite kind);
    // The soft dark disc where something touches the ground.
    void AddFootShadow(const Vec3& feet, float radius);
    // The same for a figure: drawn out along the light where it throws no other shadow.
    void AddFigureShadow(const Vec3& feet, float radius);
    void AddSprite(const Sprite& sprite) { m_pSprites.push_back(sprite); }
    void AddRibbon(const RibbonVertex& a, const RibbonVertex& b, const RibbonVertex& c) {
        m_pRibbons.insert(m_pRibbons.end(), {a, b, c});
    }
    void AddLamp(const Lamp& lamp) { m_pLamps.push_back(lamp); }

    // Of a model that is drawn as one: what its instances keep as m_iBones.
    uint32_t AddBones(std::span<const Placement> bones);
    std::span<const Placement> Bones() const { return m_pBones; }

    // Puts batches, sprites and lamps into drawing order.
    void Sort();
    std::span<Batch* const> Batches() const { return m_pOrder; }
    std::span<const Sprite> Sprites() const { return m_pSprites; }
    std::span<const RibbonVertex> Ribbons() const { return m_pRibbons; }
    std::span<const Lamp> Lamps() const { return m_pLamps; }
    size_t InstanceCount() const;

private:
    Batch& BatchOf(const Mesh& mesh, EShader shader, bool seeThrough);

    Vec3 m_vEye{0};
    Region m_View{};
    std::vector<Region> m_pShadowRegions;
    uint32_t m_iLayers = ~0u;
    uint32_t m_iStamp = 0;
    std::vector<std::unique_ptr<Batch>> m_pPool;
    size_t m_iUsed = 0;
    std::vector<Batch*> m_pOrder;
    std::vector<Placement> m_pBones;
    std::vector<Sprite> m_pSprites;
    std::vector<RibbonVertex> m_pRibbons;
    std::vector<Lamp> m_pLamps;
};

// What the renderer keeps with a mesh.
struct UploadedMesh {
    static constexpr size_t kKinds = static_cast<size_t>(EShader::Count) * 2;
    uint32_t m_iStamps[kKinds] = {};
    Batch* m_pBatches[kKinds] = {};
    std::unique_ptr<const MeshPage::Spot> m_pSpot;  // none until drawn
    std::shared_ptr<const Speck> m_pSpeck;
    static constexpr int kCoarseLevels = 4;
    std::shared_ptr<const Mesh> m_pCoarse[kCoarseLevels];
};

}  // namespace brakken
