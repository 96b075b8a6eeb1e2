/*
 * Turns what a camera sees into OpenGL ES draw calls. `Look` settles light, shadow plan and draw
 * list; `Paint` sends meshes, instances and scene values to the card, then draws shadows, solid
 * surfaces, sky, see-through surfaces, sprites and ribbons in that order. The result lands in a
 * target, in the window, or in a picture that `Finish` copies there. The passes share the objects
 * in `s_Tools`, which `MakeTools` must have made before painting and `Painter::Forget` drops
 * together with the drawing context.
 */
#include "engine/render/Painter.h"

#include "engine/render/MapPictures.h"
#include "engine/render/Noise.h"
#include "engine/render/Shaders.h"
#include "engine/render/Window.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstddef>

#include <GLES3/gl3.h>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>

namespace brakken {

namespace {
constexpr int kTileSize = 2048;  // Shadow in the shaders softens edges by it

// The instances of a picture, as a texture: the one thing that vertices may read by number.
struct InstancePicture {
    uint32_t m_iTexture = 0;
    // Rows allocated, not rows in use; `SendInstances` makes a new texture when it needs more than
    // these.
    int m_iRows = 0;
};

// Everything on the graphics card that is not a mesh.
struct Tools {
    // `m_iScene` doubles as the sign that the tools exist: `MakeTools` does nothing while it is
    // not 0.
    uint32_t m_iScene = 0, m_iNoise = 0, m_iEmptyArray = 0;
    std::array<InstancePicture, 3> m_Instances;  // in turn, so that none is written to while it is still drawn from
    size_t m_iTurn = 0;
    uint32_t m_iSpriteArray = 0, m_iSprites = 0, m_iRibbonArray = 0, m_iRibbons = 0;
    uint32_t m_iShadowMap = 0, m_iShadowTarget = 0;
    // Tiles along one side, so 2 means four tiles in a square of 4096; 0 means that there is no
    // map yet.
    int m_iShadowTiles = 0;
    std::unique_ptr<RenderTexture> m_pPicture;  // drawn before effects or smooth edges can be added
    std::unique_ptr<RenderTexture> m_pCorners;  // how dark they are, half as large
};
Tools& s_Tools = *new Tools;  // outlives the drawing context at exit
Rendering::Statistics s_Statistics;

// While a buffer is bound, the graphics library reads these pointer arguments as byte offsets into
// it.
const void* Offset(size_t bytes) {
    return reinterpret_cast<const void*>(bytes);
}

void MakeNoise() {
    constexpr int kSize = 128;
    const std::vector<uint8_t> pixels = NoisePicture(kSize);
    glGenTextures(1, &s_Tools.m_iNoise);
    glBindTexture(GL_TEXTURE_2D, s_Tools.m_iNoise);
    // Rows of one-byte pixels are packed tightly, whereas the default alignment of 4 fits only
    // widths divisible by four. The wrap mode is left at its default, repeat, which suits a
    // picture whose edges meet.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, kSize, kSize, 0, GL_RED, GL_UNSIGNED_BYTE, pixels.data());
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
}

void MakeTools() {
    if (s_Tools.m_iScene) return;
    uint32_t buffers[3], arrays[3];
    glGenBuffers(3, buffers);
    glGenVertexArrays(3, arrays);
    s_Tools.m_iScene = buffers[0];
    s_Tools.m_iSprites = buffers[1];
    s_Tools.m_iRibbons = buffers[2];
    s_Tools.m_iEmptyArray = arrays[0];
    s_Tools.m_iSpriteArray = arrays[1];
    s_Tools.m_iRibbonArray = arrays[2];
    MakeNoise();

    glBindVertexArray(s_Tools.m_iSpriteArray);
    // The buffer has to be bound before the attribute calls: each of them records in the vertex
    // array whichever buffer is bound at that moment.
    glBindBuffer(GL_ARRAY_BUFFER, s_Tools.m_iSprites);
    // Four `Vec4` for each sprite, in the order in which `DrawSprites` writes them. The divisor of
    // 1 moves on once a sprite instead of once a vertex, so all six vertices of a sprite read the
    // same values.
    for (uint32_t i = 0; i < 4; ++i) {
        glEnableVertexAttribArray(i);
        glVertexAttribPointer(i, 4, GL_FLOAT, GL_FALSE, sizeof(Vec4) * 4, Offset(i * sizeof(Vec4)));
        glVertexAttribDivisor(i, 1);
    }
    glBindVertexArray(s_Tools.m_iRibbonArray);
    glBindBuffer(GL_ARRAY_BUFFER, s_Tools.m_iRibbons);
    glEnableVertexAttribArray(0);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(RibbonVertex), Offset(0));
    glEnableVertexAttribArray(1);
    // Four bytes, normalized: 255 arrives in the shader as 1.0.
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(RibbonVertex),
                          Offset(offsetof(RibbonVertex, m_iColor)));
}

// Keeps the map as long as the layout stays the same; going from two cascades to four changes
// nothing, going from one to two makes a new map. It leaves its own framebuffer bound, so the
// caller must bind the one it wants next.
void MakeShadowMap(int cascades) {
    const int tiles = cascades > 1 ? 2 : 1;
    if (s_Tools.m_iShadowTiles == tiles) return;
    // Storage from `glTexStorage2D` cannot be resized, so another layout needs a new texture. At
    // the first call both names are 0, which the delete calls ignore.
    glDeleteTextures(1, &s_Tools.m_iShadowMap);
    glDeleteFramebuffers(1, &s_Tools.m_iShadowTarget);
    s_Tools.m_iShadowTiles = tiles;
    glGenTextures(1, &s_Tools.m_iShadowMap);
    glBindTexture(GL_TEXTURE_2D, s_Tools.m_iShadowMap);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT16, kTileSize * tiles, kTileSize * tiles);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Reading this texture gives the result of a comparison instead of a depth: 1 where the depth
    // asked for is not behind the stored one. The linear filter may then blend neighbouring
    // results.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    glGenFramebuffers(1, &s_Tools.m_iShadowTarget);
    glBindFramebuffer(GL_FRAMEBUFFER, s_Tools.m_iShadowTarget);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, s_Tools.m_iShadowMap, 0);
    // There is no colour attachment, so colour output is switched off for this framebuffer.
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
}

// Where the cascades lie: squares ahead of the camera, each reaching further than the one before.
struct ShadowPlan {
    int m_iCount = 0;
    Mat4 m_Matrices[shaders::kMostCascades];
    Vec4 m_vTiles[shaders::kMostCascades];
    Region m_Regions[shaders::kMostCascades];
};

ShadowPlan PlanShadows(const Vec3& eye, const Vec3& forward, const Vec3& toSun, const RenderQuality& quality) {
    constexpr float kAhead = 0.62f, kDepth = 400;
    ShadowPlan plan;
    plan.m_iCount = std::min(quality.m_iCascades, shaders::kMostCascades);
    const Vec3 ahead = Normalized(Vec3(forward.x, 0, forward.z));
    for (int i = 0; i < plan.m_iCount; ++i) {
        // Half the width of the last is what it takes to reach the shadow distance; a single one stays crisp.
        const float last = quality.m_fShadowDistance * (plan.m_iCount == 1 ? 0.84f : 0.62f);
        // Counted back from the last, each cascade is 2.4 times narrower. With several cascades
        // and a distance of 100 the last has a half width of 62 and those before it 25.8, then
        // 10.8. As the centre lies 0.62 of a half width ahead, the last ends at 62 * 1.62, about
        // 100.
        const float half = last / std::pow(2.4f, static_cast<float>(plan.m_iCount - 1 - i));
        // A pure turn without any shift, so the grid to which the centre is rounded below stays
        // put while the camera moves. The small z in the up vector keeps it from being parallel to
        // a sun straight overhead, for which no turn could be worked out.
        const Mat4 turn = glm::lookAtLH(Vec3(0), -toSun, Vec3(0, 1, 0.01f));
        Vec3 center = Vec3(turn * Vec4(eye + ahead * half * kAhead, 1));
        const float texel = 2 * half / kTileSize;  // whole steps, so that edges do not crawl when the camera moves
        center.x = std::floor(center.x / texel) * texel;
        center.y = std::floor(center.y / texel) * texel;
        // The box reaches 200 before and 200 behind the centre along the light, so casters outside
        // the camera's view can still throw shadows into it.
        plan.m_Matrices[i] = glm::orthoLH_NO(center.x - half, center.x + half, center.y - half, center.y + half,
                                             center.z - kDepth / 2, center.z + kDepth / 2) *
                             turn;
        plan.m_Regions[i] = Region::Of(plan.m_Matrices[i]);
        const float size = plan.m_iCount > 1 ? 0.5f : 1.0f;
        // Fills the square row by row: cascade 1 goes to column 1 of row 0, cascade 2 to column 0
        // of row 1. The fourth number of a tile is a length, 0.02 plus 3.5 texels, given as a
        // share of the box's depth; with a half width of 64 a texel is 0.0625 and the length about
        // 0.24.
        const auto column = i % 2, row = i / 2;
        plan.m_vTiles[i] = Vec4(static_cast<float>(column) * size, static_cast<float>(row) * size, size,
                                (0.02f + 3.5f * texel) / kDepth);
    }
    return plan;
}

// Tells the graphics card where everything stands.
void SendInstances(std::span<const Placement> bones, std::span<Batch* const> batches) {
    constexpr size_t kWidth = shaders::kInstancesWidth, kMostRows = 2048;
    // Static, so that its memory is kept from one call to the next.
    static std::vector<Vec4> points;
    points.clear();
    const auto add = [](const auto& all) {
        const size_t start = points.size();
        const auto* first = reinterpret_cast<const Vec4*>(all.data());
        // Copies the raw bytes, so the elements must be a whole number of `Vec4` in size.
        points.insert(points.end(), first, first + all.size() * sizeof all[0] / sizeof(Vec4));
        return start;
    };
    add(bones);  // first, for models count from there
    for (Batch* batch : batches) {
        batch->m_iSeenAt = add(batch->m_pSeen);
        batch->m_iShadowsAt = add(batch->m_pShadows);
    }
    if (points.empty()) return;
    // Rounded up to whole rows, because the upload below reads full rows; the resize pads the last
    // one. 2048 is also the smallest limit on texture size that OpenGL ES 3.0 allows.
    const auto rows = static_cast<int>(std::min((points.size() + kWidth - 1) / kWidth, kMostRows));
    points.resize(static_cast<size_t>(rows) * kWidth);
    InstancePicture& picture =
        s_Tools.m_Instances[s_Tools.m_iTurn = (s_Tools.m_iTurn + 1) % s_Tools.m_Instances.size()];
    glActiveTexture(GL_TEXTURE0 + shaders::kInstancesUnit);
    if (picture.m_iRows < rows) {
        glDeleteTextures(1, &picture.m_iTexture);
        glGenTextures(1, &picture.m_iTexture);
        glBindTexture(GL_TEXTURE_2D, picture.m_iTexture);
        // Grows to the next power of two, 300 rows to 512, so that slowly rising numbers do not
        // make a new texture each time.
        picture.m_iRows = static_cast<int>(std::bit_ceil(static_cast<unsigned>(rows)));
        // The floats travel as bare 32-bit patterns. Integer textures cannot be filtered, so
        // without the two nearest filters below this one would count as incomplete.
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA32UI, static_cast<GLsizei>(kWidth), picture.m_iRows);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    } else {
        glBindTexture(GL_TEXTURE_2D, picture.m_iTexture);
    }
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, static_cast<GLsizei>(kWidth), rows, GL_RGBA_INTEGER, GL_UNSIGNED_INT,
                    points.data());
    // Back to unit 0, for texture calls elsewhere act on whichever unit is active. The instances
    // stay bound to their own unit for the draws that follow.
    glActiveTexture(GL_TEXTURE0);
}

// Draws one mesh after the other and binds only what differs.
class MeshBrush {
public:
    // The brush trusts its memory of what is bound. While one is in use nothing else may bind a
    // program or vertex array, which is why each pass starts with a fresh brush.
    void Use(const shaders::Program& program) {
        if (m_pProgram == &program) return;
        m_pProgram = &program;
        glUseProgram(program.m_iName);
    }

    // Needs `Use` before it and a mesh that `Painter::Upload` has placed. `first` is the start
    // that `SendInstances` noted; it travels as a uniform because OpenGL ES 3.0 has no draw call
    // with a first instance.
    void Draw(const Mesh& mesh, size_t first, size_t count) {
        const MeshPage::Spot& spot = *mesh.m_pUploaded->m_pSpot;
        if (m_iArray != spot.m_pPage->Array()) glBindVertexArray(m_iArray = spot.m_pPage->Array());
        glUniform1i(m_pProgram->m_iFirst, static_cast<GLint>(first));
        const bool isShort = spot.m_pPage->HasShortIndices();
        // The offset is in bytes: index 300 lies at 600 in a page with short indices and at 1200
        // in one with long ones.
        const size_t start = spot.m_iIndex * (isShort ? sizeof(uint16_t) : sizeof(uint32_t));
        glDrawElementsInstanced(GL_TRIANGLES, static_cast<GLsizei>(spot.m_iIndexCount),
                                isShort ? GL_UNSIGNED_SHORT : GL_UNSIGNED_INT, Offset(start),
                                static_cast<GLsizei>(count));
        ++s_Statistics.m_iDrawCalls;
        s_Statistics.m_iTriangles += mesh.Triangles() * count;
    }

private:
    const shaders::Program* m_pProgram = nullptr;
    uint32_t m_iArray = 0;
};

void DrawShadows(std::span<Batch* const> batches) {
    const int size = kTileSize * s_Tools.m_iShadowTiles;
    glBindFramebuffer(GL_FRAMEBUFFER, s_Tools.m_iShadowTarget);
    // One viewport spans all tiles, so a mesh is drawn once with the instances of all cascades
    // together.
    glViewport(0, 0, size, size);
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_POLYGON_OFFSET_FILL);
    // Pushes the stored depth a little away from the light, more on steep slopes, so that lit
    // surfaces do not shadow themselves. It is switched off again below, as it would shift later
    // passes too.
    glPolygonOffset(2, 4);
    MeshBrush brush;
    brush.Use(shaders::Pass(shaders::EPass::Shadow));
    for (const Batch* batch : batches) {
        if (!batch->m_pShadows.empty()) brush.Draw(*batch->m_pMesh, batch->m_iShadowsAt, batch->m_pShadows.size());
    }
    glDisable(GL_POLYGON_OFFSET_FILL);
}

// Draws either the solid or the see-through batches, in the order of the list. Batches with the
// same program and page cost least when they are neighbours, since the brush then binds nothing.
void DrawSurfaces(std::span<Batch* const> batches, bool seeThrough, int cascades, bool movingWater) {
    MeshBrush brush;
    for (const Batch* batch : batches) {
        if (batch->m_pSeen.empty() || batch->m_bSeeThrough != seeThrough) continue;
        const bool moves = movingWater && batch->m_eShader == EShader::Water;
        brush.Use(shaders::Surface(batch->m_eShader, cascades, batch->m_bFades, moves));
        brush.Draw(*batch->m_pMesh, batch->m_iSeenAt, batch->m_pSeen.size());
    }
}

// What one sees through: its depth first, so that its own inside and far side stay hidden.
void DrawSeeThrough(std::span<Batch* const> batches, int cascades, bool movingWater) {
    if (std::ranges::none_of(batches, [](const Batch* batch) { return batch->m_bSeeThrough; })) return;
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    DrawSurfaces(batches, true, cascades, movingWater);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    // The second round meets its own depth from the first. It passes only because `Paint` sets the
    // depth test to less or equal, and because both rounds use the same programs and so arrive at
    // the same depths.
    DrawSurfaces(batches, true, cascades, movingWater);
}

void DrawSprites(std::span<const Sprite> sprites) {
    if (sprites.empty()) return;
    std::vector<Vec4> data;
    data.reserve(sprites.size() * 4);
    for (const Sprite& s : sprites) {
        data.emplace_back(s.m_vPosition, s.m_vSize.x);
        data.emplace_back(s.m_vSize.y, s.m_fSeed, static_cast<float>(s.m_eKind), s.m_fTurn);
        data.emplace_back(s.m_Color.r, s.m_Color.g, s.m_Color.b, s.m_Color.a);
        // Two yes-or-no values in one number: foe adds 1 and flat adds 2, so 3 means both.
        data.emplace_back(s.m_vAxis, (s.m_bFoe ? 1.0f : 0.0f) + (s.m_bFlat ? 2.0f : 0.0f));
    }
    glUseProgram(shaders::Pass(shaders::EPass::Sprite).m_iName);
    glBindVertexArray(s_Tools.m_iSpriteArray);
    glBindBuffer(GL_ARRAY_BUFFER, s_Tools.m_iSprites);
    // Handing over the whole buffer anew lets the driver supply fresh memory instead of waiting
    // for draws that still read the old.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(data.size() * sizeof(Vec4)), data.data(), GL_STREAM_DRAW);
    glEnable(GL_POLYGON_OFFSET_FILL);
    // Pulls sprites slightly towards the viewer, so that one lying on a surface does not flicker
    // against it.
    glPolygonOffset(-1, -2);
    glDrawArraysInstanced(GL_TRIANGLES, 0, 6, static_cast<GLsizei>(sprites.size()));
    glDisable(GL_POLYGON_OFFSET_FILL);
    ++s_Statistics.m_iDrawCalls;
}

void DrawRibbons(std::span<const RibbonVertex> ribbons) {
    if (ribbons.empty()) return;
    glUseProgram(shaders::Pass(shaders::EPass::Ribbon).m_iName);
    glBindVertexArray(s_Tools.m_iRibbonArray);
    glBindBuffer(GL_ARRAY_BUFFER, s_Tools.m_iRibbons);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(ribbons.size_bytes()), ribbons.data(), GL_STREAM_DRAW);
    // The vertices are plain triangles, three after three, with no sharing between them.
    glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(ribbons.size()));
    ++s_Statistics.m_iDrawCalls;
}

// Packs everything into groups of four floats, with single values riding in the spare fourth
// places. Cascades and lamps that are not filled stay zero.
shaders::Scene DescribeScene(const DrawList& list, const Mat4& view, const Mat4& projection, const Light& light,
                             const ShadowPlan& plan) {
    shaders::Scene scene{};
    scene.m_ViewProjection = projection * view;
    std::copy_n(plan.m_Matrices, plan.m_iCount, scene.m_Shadows);
    std::copy_n(plan.m_vTiles, plan.m_iCount, scene.m_vTiles);
    scene.m_vEye = Vec4(list.Eye(), light.m_fExposure);
    scene.m_vToSun = Vec4(Normalized(light.m_vToSun), light.m_fFogFrom);
    scene.m_vSun = Vec4(light.m_vSun, light.m_fFogDensity);
    // Time is wrapped at 1000 seconds while still a double. A float just below 1000 has steps of
    // about 0.00006, but they would grow coarser the longer the program runs.
    scene.m_vSky = Vec4(light.m_vSky, static_cast<float>(std::fmod(Time::NowExact(), 1000.0)));
    // Lamps beyond the limit are dropped from the end of the list; the number that remains goes
    // along in `m_vGround`.
    const size_t lamps = std::min<size_t>(list.Lamps().size(), shaders::kMostLamps);
    scene.m_vGround = Vec4(light.m_vGround, static_cast<float>(lamps));
    // Horizon, zenith and earth are sent squared, 0.5 as 0.25, while sun, sky, ground and glow go
    // as they are.
    scene.m_vHorizon = Vec4(light.m_vHorizon * light.m_vHorizon, 0);
    scene.m_vZenith = Vec4(light.m_vZenith * light.m_vZenith, 0);
    scene.m_vGlow = Vec4(light.m_vGlow, 0);
    const Color& earth = Rendering::Earth();
    scene.m_vEarth = Vec4(earth.r * earth.r, earth.g * earth.g, earth.b * earth.b, 0);
    // The first two rows of the view matrix are the camera's right and up in world space; matrices
    // here are indexed column first.
    scene.m_vRight = Vec4(view[0][0], view[1][0], view[2][0], 0);
    scene.m_vUp = Vec4(view[0][1], view[1][1], view[2][1], list.m_fScatterEnd);
    for (size_t i = 0; i < lamps; ++i) {
        scene.m_vLamps[i] = Vec4(list.Lamps()[i].m_vPosition, list.Lamps()[i].m_fRange);
        scene.m_vLampColors[i] = Vec4(list.Lamps()[i].m_vColor, 0);
    }
    return scene;
}

// One triangle without any vertex data, so the program in use has to derive its corners from the
// vertex number. Program, target and depth state are the caller's to set.
void DrawFullScreen() {
    glBindVertexArray(s_Tools.m_iEmptyArray);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glBindVertexArray(0);
    ++s_Statistics.m_iDrawCalls;
}

struct Canvas {
    // 0 is the window itself.
    uint32_t m_iTarget = 0;
    Int2 m_vSize{0};
    bool m_bHasSky = true;
    bool m_bIsMap = false;
};

// Has to run before a batch is drawn: it gives the mesh its place on a page and the batch its
// starts in the instance texture.
void UploadAll(std::span<const Placement> bones, std::span<Batch* const> batches) {
    for (const Batch* batch : batches) Painter::Upload(*batch->m_pMesh);
    SendInstances(bones, batches);
}

// What is drawn a single time: a few meshes after the other, each forgotten at once. A whole land together would fill
// the graphics card.
void DrawInTurn(const DrawList& list, bool movingWater) {
    constexpr size_t kTogether = 64;
    // Takes 150 batches as 64, 64 and 22. The bones are sent again with each group, because each
    // group gets a new instance texture and the bones must stand at its start.
    for (std::span<Batch* const> batches = list.Batches(); !batches.empty();
         batches = batches.subspan(std::min(kTogether, batches.size()))) {
        const std::span<Batch* const> some = batches.first(std::min(kTogether, batches.size()));
        UploadAll(list.Bones(), some);
        DrawSurfaces(some, false, 0, movingWater);
        // Waits until the card has drawn the group. Only then may the places be given back, for
        // the next group's meshes can be written over them.
        glFinish();
        for (const Batch* batch : some) batch->m_pMesh->m_pUploaded->m_pSpot = nullptr;
    }
}

void Paint(DrawList& list, const Mat4& view, const Mat4& projection, const Light& light, const ShadowPlan& plan,
           const Canvas& canvas, const Color& background, const RenderQuality& quality) {
    // A map's batches are held back here and go through `DrawInTurn` instead, so that they are not
    // all uploaded at once.
    const std::span<Batch* const> batches = canvas.m_bIsMap ? std::span<Batch* const>() : list.Batches();
    UploadAll(list.Bones(), batches);
    const shaders::Scene scene = DescribeScene(list, view, projection, light, plan);
    glBindBuffer(GL_UNIFORM_BUFFER, s_Tools.m_iScene);
    glBufferData(GL_UNIFORM_BUFFER, sizeof scene, &scene, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, s_Tools.m_iScene);

    // Sets all the state it relies on instead of trusting what was left behind. Scissor and depth
    // mask matter even before the first draw, since clearing obeys both.
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_TRUE);
    // Shadows come before the canvas is bound, as they switch to a framebuffer and viewport of
    // their own. The map then goes to unit 1 and the noise to unit 0.
    if (plan.m_iCount > 0) {
        MakeShadowMap(plan.m_iCount);
        DrawShadows(batches);
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D, s_Tools.m_iShadowMap);
    }
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, s_Tools.m_iNoise);

    glBindFramebuffer(GL_FRAMEBUFFER, canvas.m_iTarget);
    glViewport(0, 0, canvas.m_vSize.x, canvas.m_vSize.y);
    glClearColor(background.r, background.g, background.b, background.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    DrawSurfaces(batches, false, plan.m_iCount, quality.m_bWater);
    if (canvas.m_bIsMap) DrawInTurn(list, quality.m_bWater);
    // A background with any alpha replaces the sky. The sky follows the solid surfaces, whose
    // depth is then known, and precedes whatever blends, which needs it behind.
    if (canvas.m_bHasSky && background.a == 0) {
        const uint32_t backdrop = shaders::Pass(shaders::EPass::Backdrop).m_iName;
        glUseProgram(backdrop);
        const Mat4 fromScreen = glm::inverse(scene.m_ViewProjection);
        glUniformMatrix4fv(glGetUniformLocation(backdrop, "uFromScreen"), 1, GL_FALSE, glm::value_ptr(fromScreen));
        DrawFullScreen();
    }
    glEnable(GL_BLEND);
    // Colours are expected already multiplied by their alpha; one with alpha 0 simply adds light.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    DrawSeeThrough(batches, plan.m_iCount, quality.m_bWater);
    // Sprites and ribbons are still hidden by what stands before them but leave no depth, so they
    // do not cut holes into each other. The mask is restored for the next clear.
    glDepthMask(GL_FALSE);
    DrawSprites(list.Sprites());
    DrawRibbons(list.Ribbons());
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glBindVertexArray(0);
}

// Finds out how much surfaces crowd around each point.
void ShadeCorners(const RenderTexture& picture, const Camera& camera) {
    auto& corners = s_Tools.m_pCorners;
    const Int2 size = picture.Size() / 2;
    if (!corners || corners->Size() != size) corners = std::make_unique<RenderTexture>(size);
    glBindFramebuffer(GL_FRAMEBUFFER, corners->Target());
    glViewport(0, 0, size.x, size.y);
    glActiveTexture(GL_TEXTURE2);
    glBindTexture(GL_TEXTURE_2D, picture.DepthTexture());
    const uint32_t program = shaders::Pass(shaders::EPass::Corners).m_iName;
    glUseProgram(program);
    // The share of the picture's height that a metre covers at a distance of one metre: 0.87 for a
    // view of 60 degrees. Divided by the aspect it is the share of the width.
    const float reach = 0.5f / std::tan(camera.m_fFieldOfView * 0.5f * kDegToRad);  // of a metre at a metre
    glUniform4f(glGetUniformLocation(program, "uLens"), camera.m_fNear, camera.m_fFar, reach / camera.Aspect(), reach);
    DrawFullScreen();
}

// Copies a finished picture into the window.
void Finish(const RenderTexture& picture, const Camera& camera) {
    // The samples must be merged before the textures are read below.
    picture.Resolve();
    glDisable(GL_DEPTH_TEST);
    // An orthographic view is left out, because `ShadeCorners` works out its lens from a field of
    // view.
    const bool hasCorners = picture.DepthTexture() && camera.m_fOrthographicSize == 0;
    if (hasCorners) ShadeCorners(picture, camera);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, picture.Size().x, picture.Size().y);
    glActiveTexture(GL_TEXTURE3);
    glBindTexture(GL_TEXTURE_2D, hasCorners ? s_Tools.m_pCorners->Texture() : 0);
    // Unit 2 held the depth for `ShadeCorners` and now takes the colours, so this has to come
    // after it.
    glActiveTexture(GL_TEXTURE2);
    glBindTexture(GL_TEXTURE_2D, picture.Texture());
    const uint32_t finish = shaders::Pass(shaders::EPass::Finish).m_iName;
    glUseProgram(finish);
    // Several samples have already smoothed the edges, so the step is 0; otherwise it is the size
    // of one pixel, such as 1/1920 across.
    const Vec2 pixel = picture.Samples() > 1 ? Vec2(0) : 1.0f / Vec2(picture.Size());
    glUniform2f(glGetUniformLocation(finish, "uPixel"), pixel.x, pixel.y);
    glUniform1f(glGetUniformLocation(finish, "uCornerShade"), hasCorners ? 1 : 0);
    DrawFullScreen();
    glActiveTexture(GL_TEXTURE0);
}
}  // namespace

Rendering::Statistics& Painter::Statistics() {
    return s_Statistics;
}

void Painter::Upload(const Mesh& mesh) {
    if (!Window::IsOpen()) return;
    if (!mesh.m_pUploaded) mesh.m_pUploaded = std::make_shared<UploadedMesh>();
    auto& spot = mesh.m_pUploaded->m_pSpot;
    // A mesh keeps its place from frame to frame and gets a new one only if it has none or its
    // page went with an earlier drawing context.
    if (!spot || spot->m_pPage->IsForgotten()) spot = MeshPage::Place(mesh);
}

namespace {
// What a camera sees, and in which light.
struct Sight {
    Light m_Light;
    Mat4 m_View, m_Projection;
    ShadowPlan m_Plan;
};

// `fadeStep`: how much of a change between near and far models this picture brings; 0 for all.
Sight Look(const Camera& camera, DrawList& list, float fadeStep) {
    const bool isMap = camera.m_fOrthographicSize > 0;
    const RenderQuality& quality = Rendering::Quality();
    Sight sight{isMap ? Light::Day() : Sky::CurrentLight(), camera.View(), camera.Projection(), {}};
    Light& light = sight.m_Light;
    if (!camera.m_bHasFog) light.m_fFogDensity = 0;
    const Transform& transform = camera.GetTransform();
    ShadowPlan& plan = sight.m_Plan;
    if (!isMap) plan = PlanShadows(transform.Position(), transform.Forward(), Normalized(light.m_vToSun), quality);
    list.Begin(transform.Position(), Region::Of(sight.m_Projection * sight.m_View),
               {plan.m_Regions, static_cast<size_t>(plan.m_iCount)}, camera.m_Layers.m_iBits);
    const float bias = camera.m_fDetailBias.value_or(quality.m_fDetailBias);
    // A narrow view brings things closer.
    constexpr float kUsualView = 0.466f;
    // A view of 50 degrees gives about 1 and one of 25 degrees about 2.1, so models keep their
    // detail about twice as far off.
    const float zoom = isMap ? 1 : kUsualView / std::tan(camera.m_fFieldOfView * 0.5f * kDegToRad);
    list.m_fFarFactor = bias / 0.3f * zoom * (isMap ? 1 : quality.m_fReach);
    list.m_fLargeDetail = quality.m_fLargeDetail;
    list.m_fSpecksFrom = quality.m_fSpecksFrom * zoom;
    list.m_bGrainyFades = quality.m_bGrainyFades;
    list.m_fPixelsPerMetre =
        isMap ? static_cast<float>(camera.m_pTarget ? camera.m_pTarget->Size().y : Window::Size().y) /
                    (2 * camera.m_fOrthographicSize)
              : 0;
    list.m_fScatterFactor =
        quality.m_fDetailBias / 0.3f * quality.m_fReach * quality.m_fReach;  // grass thins out first
    list.m_bFigureShadows = quality.m_bFigureShadows;
    list.m_fLeastShadow = quality.m_fLeastShadow;
    list.m_bSparing = quality.m_bSparing;
    list.m_fFadeStep = fadeStep;
    list.m_vToSun = Normalized(light.m_vToSun);
    list.m_bForceSimple = quality.m_bSimple;
    list.m_vSubject = camera.m_vSubject;
    list.CollectAll();
    list.Sort();
    return sight;
}
}  // namespace

// Works out what a picture would cost without drawing it. It has a list of its own, so counting
// leaves the one that `Draw` keeps between frames alone.
Rendering::Statistics Painter::Count(const Camera& camera) {
    static DrawList list;
    Look(camera, list, 0);
    constexpr int kBackdrop = 1;
    Rendering::Statistics sum{.m_iDrawCalls = kBackdrop + !list.Sprites().empty() + !list.Ribbons().empty()};
    for (const Batch* batch : list.Batches()) {
        const size_t passes = batch->m_bSeeThrough ? 2 : 1;  // its depth comes first
        if (!batch->m_pSeen.empty()) sum.m_iDrawCalls += static_cast<int>(passes);
        if (!batch->m_pShadows.empty()) ++sum.m_iDrawCalls;
        // A see-through mesh of 100 triangles, seen 10 times and casting 3 shadows, counts 100 *
        // (10 * 2 + 3) = 2300.
        sum.m_iTriangles += batch->m_pMesh->Triangles() * (batch->m_pSeen.size() * passes + batch->m_pShadows.size());
    }
    return sum;
}

void Painter::Draw(const Camera& camera) {
    if (!Window::IsOpen()) return;
    MakeTools();
    const bool isMap = camera.m_fOrthographicSize > 0;
    static DrawList shared;
    DrawList once;  // what is drawn a single time keeps no memory
    DrawList& list = isMap ? once : shared;
    constexpr float kChangeTime = 0.35f;
    // A change takes 0.35 seconds: a frame of 0.0167 seconds brings about 0.048 of it, and one
    // longer than the whole time finishes it. The lower limit keeps changes moving even when no
    // time has passed. Pictures for a target pass 0, as they may be drawn just once.
    const auto& [light, view, projection, plan] =
        Look(camera, list, camera.m_pTarget ? 0 : std::clamp(Time::UnscaledDelta() / kChangeTime, 0.01f, 1.0f));
    const RenderQuality& quality = Rendering::Quality();

    if (camera.m_pTarget) {
        // When this succeeds the target is already filled and nothing needs painting. Otherwise
        // the map is painted, resolved and then kept.
        if (isMap && MapPictures::Read(list, *camera.m_pTarget)) return;
        Paint(list, view, projection, light, plan, {camera.m_pTarget->Target(), camera.m_pTarget->Size(), true, isMap},
              camera.m_Background, quality);
        camera.m_pTarget->Resolve();
        if (!isMap) return;
        MapPictures::Keep(list, *camera.m_pTarget);
        return;
    }
    const Int2 size = Window::Size();
    if (!quality.m_bPostEffects) {
        return Paint(list, view, projection, light, plan, {0, size}, camera.m_Background, quality);
    }
    auto& picture = s_Tools.m_pPicture;
    const bool keepsDepth = picture && picture->DepthTexture() != 0;
    // Made anew when the window's size, the number of samples or the wish for depth has changed;
    // otherwise the same picture serves frame after frame.
    if (!picture || picture->Size() != size || picture->Samples() != quality.m_iSamples ||
        keepsDepth != quality.m_bDepth) {
        picture = std::make_unique<RenderTexture>(size, quality.m_iSamples, quality.m_bDepth);
    }
    Paint(list, view, projection, light, plan, {picture->Target(), size}, camera.m_Background, quality);
    Finish(*picture, camera);
}

// Paints a list that the caller has already filled, so `Look` takes no part. The empty plan means
// no shadows, and without sky the untouched parts stay transparent.
void Painter::DrawAlone(DrawList& list, const Mat4& view, const Mat4& projection, const Light& light,
                        const RenderTexture& target) {
    if (!Window::IsOpen()) return;
    MakeTools();
    list.Sort();
    Paint(list, view, projection, light, {}, {target.Target(), target.Size(), false}, Color{0, 0, 0, 0},
          RenderQuality::Of(4));
    target.Resolve();
}

void Painter::Forget() {
    shaders::Forget();
    MeshPage::ForgetAll();
    // Sets all names and sizes back to 0, so `MakeTools`, `MakeShadowMap` and `SendInstances`
    // build their objects anew at the next draw. Meshes follow by themselves, as `Upload` notices
    // that their pages are forgotten.
    s_Tools = Tools();
}

}  // namespace brakken
