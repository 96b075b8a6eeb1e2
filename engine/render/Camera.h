// Cameras, and pictures that they draw into instead of the window.
#pragma once

#include "engine/render/Renderer.h"

#include <optional>

namespace brakken {

struct ViewRay {
    Vec3 m_vOrigin{0};
    Vec3 m_vDirection{0, 0, 1};
};

// A picture on the graphics card. Without a window it has a size and nothing else.
class RenderTexture {
public:
    // `isScaled`: it may be shown much smaller than it is.
    explicit RenderTexture(Int2 size, int samples = 1, bool keepsDepth = false, bool isScaled = false);
    ~RenderTexture();
    RenderTexture(const RenderTexture&) = delete;
    RenderTexture& operator=(const RenderTexture&) = delete;

    const Int2& Size() const { return m_vSize; }
    int Samples() const { return m_iSamples; }
    uint32_t Texture() const { return m_iTexture; }            // for whoever draws it; its first row is the lowest
    uint32_t DepthTexture() const { return m_iDepthTexture; }  // 0 unless it is kept
    uint32_t Target() const { return m_iSamples > 1 ? m_iSampledTarget : m_iTarget; }
    void Resolve() const;                     // after drawing, before use
    void Refresh() const;                     // after it was written to in another way
    void Finish();                            // nobody will draw into it again: only the picture itself is kept
    std::vector<uint8_t> ReadPixels() const;  // RGBA, top row first

private:
    void CopySamples() const;

    Int2 m_vSize;
    int m_iSamples;
    bool m_bIsScaled;
    uint32_t m_iTexture = 0, m_iDepthTexture = 0, m_iDepth = 0, m_iTarget = 0;
    uint32_t m_iSampledColor = 0, m_iSampledTarget = 0;
};

class Camera : public Component {
public:
    static void Describe(Fields& f);
    void OnEnabled() override;
    void OnDisabled() override;

    float m_fFieldOfView = 50;  // upright, degrees
    float m_fNear = 0.15f;
    float m_fFar = 1500;
    float m_fOrthographicSize = 0;  // half the height of an orthographic view; 0 for perspective
    LayerMask m_Layers{~0u};
    Color m_Background{0, 0, 0, 0};  // shown in place of the sky when its alpha is above 0
    bool m_bHasFog = true;
    std::optional<float> m_fDetailBias;        // in place of that of the quality level
    std::shared_ptr<RenderTexture> m_pTarget;  // none: the window
    std::optional<Vec3> m_vSubject;            // people and trees that hide it are seen through

    // The enabled camera that draws into the window; the last one, if it was switched off.
    static Camera* Main();

    void Render();  // now, whether enabled or not

    Mat4 View() const;
    Mat4 Projection() const;
    float Aspect() const;  // width by height of what it draws into

    // x and y from 0 to 1 from the lower left corner, z the depth in metres. Behind the camera, x and y come mirrored.
    Vec3 WorldToViewport(const Vec3& point) const;
    ViewRay ViewportRay(const Vec2& point) const;
};

// Cameras in effect.
const std::vector<Camera*>& AllCameras();

}  // namespace brakken
