/*
 * Keeps what the frames share: the settings of the quality level, the ground of the scene and the
 * work to be done over the picture. StartRendering hooks two steps into the world's stages, one
 * for the camera brains and one for DrawFrame, which renders the cameras and then runs the added
 * work. SetQuality and SetGround replace what others read through Quality, Ground and Earth, so a
 * pointer from Ground is sure to hold only until the next SetGround.
 */
#include "engine/render/Rendering.h"

#include "engine/physics/Surface.h"
#include "engine/render/LandRenderer.h"
#include "engine/render/Painter.h"
#include "engine/render/Particles.h"
#include "engine/render/ScatterRenderer.h"
#include "engine/render/Shaders.h"
#include "engine/render/VirtualCamera.h"
#include "engine/render/Window.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"

#include <algorithm>

namespace brakken {

namespace {
RenderQuality s_Quality = RenderQuality::Of(0);
// Work is only ever added, so what it captures must live as long as frames are drawn.
std::vector<std::function<void()>> s_pOver;
std::shared_ptr<const HeightGrid> s_pGround;
Color s_Earth = Hex(0x9E805C);

void DrawFrame() {
    if (!Window::IsPictureWanted()) return;
    // Comes after the early return: while no picture is wanted, LastFrame keeps the counts of the
    // last one drawn.
    Painter::Statistics() = {};
    const std::vector<Camera*> cameras = AllCameras();
    for (Camera* camera : cameras) {
        // Cameras with a target go first, so that the main picture can show what they drew in this
        // same frame.
        if (camera->m_pTarget) camera->Render();
    }
    if (Camera* main = Camera::Main(); main && main->IsInEffect()) main->Render();
    // Without a camera there are only words and signs: on the way between scenes.
    if (cameras.empty()) shaders::MakeOneAhead(s_Quality);
    for (const auto& work : s_pOver) Guard("Drawing over the picture", work);
}
}  // namespace

RenderQuality RenderQuality::Of(int level) {
    // Level 7 becomes 4 and -5 becomes -2. Each setting below has its own threshold: level 3 has
    // water and two cascades up to 100 m, but depth and four samples need level 4.
    level = std::clamp(level, -2, 4);
    RenderQuality quality;
    quality.m_fDetailBias = level == 4 ? 0.5f : level < 0 ? 0.2f : 0.3f;
    if (level < 2) {
        quality.m_fReach = 0.76f;
        quality.m_fLargeDetail = 1.5f;
        quality.m_fSpecksFrom = 120;
        quality.m_fLeastShadow = 0.9f;
        quality.m_bSparing = true;
    }
    quality.m_bGrainyFades = level < 2;
    quality.m_iSamples = level == 4 ? 4 : 1;
    quality.m_fShadowDistance = level == 4 ? 150 : level == 3 ? 100 : 50;
    quality.m_iCascades = level == 4 ? 4 : level == 3 ? 2 : level < 0 ? 0 : 1;
    quality.m_bFigureShadows = quality.m_bPostEffects = level >= 2;
    quality.m_bDepth = level == 4;
    quality.m_bWater = level >= 3;
    quality.m_bSimple = level <= -2;
    return quality;
}

void Rendering::SetQuality(int level) {
    s_Quality = RenderQuality::Of(level);
}
const RenderQuality& Rendering::Quality() {
    return s_Quality;
}
void Rendering::DrawOver(std::function<void()> work) {
    s_pOver.push_back(std::move(work));
}
void Rendering::SetGround(std::shared_ptr<const HeightGrid> ground, const Color& earth) {
    // Null is allowed: GroundHeight then gives back the height it was asked with, while the
    // earth's colour is set all the same.
    s_pGround = std::move(ground);
    s_Earth = earth;
}
const HeightGrid* Rendering::Ground() {
    return s_pGround.get();
}
float Rendering::GroundHeight(const Vec3& place) {
    return s_pGround ? s_pGround->Height(place.x, place.z) : place.y;
}
const Color& Rendering::Earth() {
    return s_Earth;
}
void Rendering::Prepare(const Mesh& mesh) {
    Painter::Upload(mesh);
    // Goes one version down; the far version's own m_pFar isn't uploaded by this call.
    if (mesh.m_pFar) Painter::Upload(*mesh.m_pFar);
}
const Rendering::Statistics& Rendering::LastFrame() {
    return Painter::Statistics();
}

void RegisterRenderComponents() {
    RegisterComponent<MeshRenderer>("MeshRenderer");
    RegisterComponent<ModelRenderer>("ModelRenderer");
    RegisterComponent<ScatterRenderer>("ScatterRenderer");
    RegisterComponent<LandRenderer>("LandRenderer");
    RegisterComponent<Camera>("Camera");
    RegisterComponent<Sky>("Sky");
    RegisterComponent<PointLight>("PointLight");
    RegisterComponent<ParticleSystem>("ParticleSystem");
    RegisterComponent<TrailRenderer>("TrailRenderer");
    RegisterComponent<LineRenderer>("LineRenderer");
    RegisterComponent<GroundRing>("GroundRing");
    RegisterComponent<VirtualCamera>("VirtualCamera");
    RegisterComponent<OrbitBody>("OrbitBody");
    RegisterComponent<ThirdPersonBody>("ThirdPersonBody");
    RegisterComponent<FramingBody>("FramingBody");
    RegisterComponent<CameraBrain>("CameraBrain");
    SceneFiles::AddPreparation([](const std::string&, const Value& objects) { Meshes::MakeAhead(objects); });
}

void StartRendering() {
    World::AddToStage(EStage::Camera, StepCameraBrains);
    World::AddToStage(EStage::Draw, DrawFrame);
}

}  // namespace brakken
