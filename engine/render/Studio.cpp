/*
 * Draws a model by itself into a texture. Both entry points turn the bones into matrices, make a
 * list of placed meshes from them and pass it to Shoot with a frame, which becomes camera,
 * projection and light. A whole picture measures its frame from the vertices, while a close-up
 * sets it around one bone.
 */
#include "engine/render/Studio.h"

#include "engine/render/Painter.h"
#include "engine/render/Window.h"

#include <algorithm>
#include <cmath>

#include <glm/gtc/matrix_transform.hpp>

namespace brakken {

namespace {
constexpr float kFieldOfView = 23.5f;

struct Thing {
    const Mesh* m_pMesh;
    Instance m_Instance;
};

// What is to be in the picture, in the world.
struct Frame {
    Vec3 m_vMiddle;
    float m_fRadius;
};

void Shoot(const RenderTexture& target, const std::vector<Thing>& things, Frame frame, const Setting& setting) {
    // With a part of 0.6 and a radius of 1 the cut is 0.4: the radius shrinks to 0.6 and the
    // middle moves by 0.4 to the right and up, so the upper right corner stays where it was.
    const float cut = (1 - setting.m_fPart) * frame.m_fRadius;
    frame.m_fRadius -= cut;
    frame.m_vMiddle += Vec3(-cut, cut, 0);  // the painter looks back
    // The margin is a share of the full width on each side, so it has to stay below 0.5; 0.06
    // makes half the picture radius / 0.88.
    const float half = frame.m_fRadius / (1 - 2 * setting.m_fMargin);
    // From here half the picture's height fills half the field of view; about 4.8 times half.
    const float distance = half / std::tan(kFieldOfView * 0.5f * kDegToRad);
    const Vec3 toward = FromEuler({-setting.m_fTilt, 0, 0}) * Vec3(0, 0, 1);
    const Vec3 eye = frame.m_vMiddle + toward * distance;
    const Mat4 view = glm::lookAtLH(eye, frame.m_vMiddle, Vec3(0, 1, 0));
    const float aspect = static_cast<float>(target.Size().x) / static_cast<float>(std::max(1, target.Size().y));
    // Leaves room for four times half before and behind the middle, with the near plane kept in
    // front of the eye.
    const Mat4 projection = glm::perspectiveLH_NO(kFieldOfView * kDegToRad, aspect,
                                                  std::max(0.01f, distance - half * 4), distance + half * 4);
    static DrawList list;
    list.Begin(eye, Region::Of(projection * view), {});
    for (const Thing& thing : things) list.Add(*thing.m_pMesh, EShader::Lit, thing.m_Instance, 1);
    Light light = Light::Shelf();
    light.m_vToSun = glm::normalize(Vec3(-0.55f, 0.75f, 0.75f));  // over the painter's left shoulder
    light.m_fExposure *= setting.m_fExposure;
    Painter::DrawAlone(list, view, projection, light, target);
}

std::vector<Mat4> Bones(const Model& model, const Quat& turn) {
    std::vector<Mat4> bones;
    // Reads the parent's finished matrix, so parents must stand before their children in the list.
    // Roots take the turn, and it passes down to the rest.
    for (const ModelBone& bone : model.m_pBones) {
        const Mat4 local = glm::translate(Mat4(1), bone.m_vPosition) * glm::mat4_cast(bone.m_qRotation);
        bones.push_back((bone.m_iParent < 0 ? glm::mat4_cast(turn) : bones[static_cast<size_t>(bone.m_iParent)]) *
                        local);
    }
    return bones;
}

std::vector<Thing> Dress(const Model& model, const std::vector<Mat4>& bones) {
    std::vector<Thing> things;
    for (const ModelPart& part : model.m_pParts) {
        const Placement bone = Placement::Of(bones[static_cast<size_t>(part.m_iBone)]);
        Instance instance;
        instance.SetPlace(part.m_bFramed ? bone * part.m_Frame : bone);
        std::copy_n(part.m_iColors, kColorSlots, instance.m_iColors);
        // Holds a bare pointer, so the model has to outlive the things.
        things.push_back({part.m_pMesh.get(), instance});
    }
    return things;
}

// The smallest upright square around all corners, as the camera sees them from far away.
Frame FrameOf(const std::vector<Thing>& things, float tilt) {
    // Undoes the camera's tilt, so that x and y of the box are those of the picture. The centre is
    // turned back into the world at the end, and depth doesn't count for the radius.
    const Quat level = FromEuler({tilt, 0, 0});
    Box box;
    for (const Thing& thing : things) {
        const Placement place = thing.m_Instance.Place();
        for (const Vertex& vertex : thing.m_pMesh->m_pVertices) box.Add(level * (place * vertex.m_vPosition));
    }
    const Vec3 size = box.Size();
    return {glm::conjugate(level) * box.Center(), std::max(size.x, size.y) * 0.5f};
}

// How far up what hangs on a bone reaches from it.
float HeightOn(const Model& model, int bone) {
    // Measured in the bone's own space, whatever the pose. Parts on its child bones aren't
    // counted, and a bone with nothing above it gives 0.
    float height = 0;
    for (const ModelPart& part : model.m_pParts) {
        if (part.m_iBone != bone) continue;
        for (const Vertex& vertex : part.m_pMesh->m_pVertices) {
            height = std::max(height, (part.m_bFramed ? part.m_Frame * vertex.m_vPosition : vertex.m_vPosition).y);
        }
    }
    return height;
}
}  // namespace

void TakePicture(const RenderTexture& target, const Model& model, const Setting& setting) {
    if (!Window::IsOpen()) return;
    const std::vector<Thing> things = Dress(model, Bones(model, FromEuler(setting.m_vTurn)));
    Shoot(target, things, FrameOf(things, setting.m_fTilt), setting);
}

void TakeCloseUp(const RenderTexture& target, const Model& model, std::string_view bone, float radius,
                 const Setting& setting) {
    const int index = model.FindBone(bone);
    // A bone that the model doesn't have leaves the target untouched too.
    if (!Window::IsOpen() || index < 0) return;
    const std::vector<Mat4> bones = Bones(model, FromEuler(setting.m_vTurn));
    const Vec3 middle(bones[static_cast<size_t>(index)][3]);
    constexpr float kAbove = 1.6f, kWidest = 1.35f;  // of the radius
    // For a radius of 0.2, a height of 0.3 keeps 0.2, 0.4 gives 0.25, and from 0.432 on it stays
    // at 0.27.
    radius = std::clamp(HeightOn(model, index) / kAbove, radius, radius * kWidest);
    // The middle lies half a radius above the bone, so more is shown over it than under it. The
    // whole model is still listed; the frame alone narrows the view.
    Shoot(target, Dress(model, bones), {middle + Vec3(0, radius * 0.5f, 0), radius}, setting);
}

}  // namespace brakken
