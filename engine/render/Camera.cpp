/*
 * Keeps the list of enabled cameras and turns a camera's place and settings into matrices,
 * viewport points and rays. Both projections are left-handed with clip depth from -1 to 1, and the
 * unprojecting code relies on that range. Nothing is cached but the last main camera.
 */
#include "engine/render/Camera.h"

#include "engine/render/Painter.h"
#include "engine/render/Window.h"
#include "engine/scene/Transform.h"

#include <algorithm>

#include <glm/gtc/matrix_transform.hpp>

namespace brakken {

namespace {
std::vector<Camera*> s_pCameras;
Ref<Camera> s_pMain;
}  // namespace

const std::vector<Camera*>& AllCameras() {
    return s_pCameras;
}

void Camera::Describe(Fields& f) {
    f("FieldOfView", &Camera::m_fFieldOfView);
    f("Near", &Camera::m_fNear);
    f("Far", &Camera::m_fFar);
    f("OrthographicSize", &Camera::m_fOrthographicSize);
    f("Layers", &Camera::m_Layers);
    f("Background", &Camera::m_Background);
    f("HasFog", &Camera::m_bHasFog);
}

void Camera::OnEnabled() {
    s_pCameras.push_back(this);
}
void Camera::OnDisabled() {
    std::erase(s_pCameras, this);
}

// The first enabled camera without a target wins, in the order of enabling. s_pMain remembers it
// for the time when none is left in the list.
Camera* Camera::Main() {
    for (Camera* camera : s_pCameras) {
        if (camera->m_pTarget) continue;
        s_pMain = camera;
        return camera;
    }
    return s_pMain.Get();
}

void Camera::Render() {
    Painter::Draw(*this);
}

Mat4 Camera::View() const {
    const Transform& transform = GetTransform();
    // The inverse of the placement: first the move to the origin, then the opposite turn. The
    // conjugate is the inverse only of a unit quaternion; scale plays no part.
    const Mat4 turn = glm::mat4_cast(glm::conjugate(transform.Rotation()));
    return turn * glm::translate(Mat4(1), -transform.Position());
}

float Camera::Aspect() const {
    const Vec2 size(m_pTarget ? m_pTarget->Size() : Window::Size());
    return size.x / std::max(size.y, 1.0f);
}

Mat4 Camera::Projection() const {
    if (m_fOrthographicSize > 0) {
        const float height = m_fOrthographicSize, width = height * Aspect();
        return glm::orthoLH_NO(-width, width, -height, height, m_fNear, m_fFar);
    }
    return glm::perspectiveLH_NO(m_fFieldOfView * kDegToRad, Aspect(), m_fNear, m_fFar);
}

Vec3 Camera::WorldToViewport(const Vec3& point) const {
    const Vec4 seen = View() * Vec4(point, 1);
    const Vec4 projected = Projection() * seen;
    // Avoids division by zero level with the camera. With w = 2 and x = 1 the result is 0.5 * 0.5
    // + 0.5 = 0.75.
    const float divisor = std::fabs(projected.w) > 1e-6f ? projected.w : 1e-6f;
    return {projected.x / divisor * 0.5f + 0.5f, projected.y / divisor * 0.5f + 0.5f, seen.z};
}

ViewRay Camera::ViewportRay(const Vec2& point) const {
    const Mat4 inverse = glm::inverse(Projection() * View());
    const auto unproject = [&](float depth) {
        const Vec4 p = inverse * Vec4(point * 2.0f - 1.0f, depth, 1);
        return Vec3(p) / p.w;
    };
    // Depth -1 is the near plane: the ray begins there, not at the camera.
    const Vec3 near = unproject(-1);
    return {near, Normalized(unproject(1) - near)};
}

}  // namespace brakken
