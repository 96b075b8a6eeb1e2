/*
 * Makes and frees the pictures that can be drawn into. With several samples, drawing goes to
 * m_iSampledTarget, and Resolve copies the result into the textures behind m_iTarget; with one
 * sample m_iTarget is drawn into directly. Resolve must therefore come before ReadPixels or any
 * use of the texture of a sampled picture.
 */
#include "engine/platform/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Window.h"

#include <algorithm>
#include <bit>
#include <utility>

#include <GLES3/gl3.h>

namespace brakken {

namespace {
uint32_t MakeTexture(GLenum format, Int2 size, GLint filter, bool isScaled = false) {
    uint32_t texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    // One level for each halving down to a single pixel: a longer side of 1024 gives 11.
    const int levels = isScaled ? std::bit_width(static_cast<unsigned>(std::max(size.x, size.y))) : 1;
    glTexStorage2D(GL_TEXTURE_2D, levels, format, size.x, size.y);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, isScaled ? GL_LINEAR_MIPMAP_LINEAR : filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return texture;
}

void AddBuffer(uint32_t buffer, GLenum attachment, GLenum format, Int2 size, int samples) {
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    // Asking for 0 samples gives ordinary storage. The buffer is attached to whichever framebuffer
    // is bound, so the caller binds first.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, format, size.x, size.y);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
}
}  // namespace

RenderTexture::RenderTexture(Int2 size, int samples, bool keepsDepth, bool isScaled)
    : m_vSize(size), m_iSamples(samples), m_bIsScaled(isScaled) {
    if (!Window::IsOpen()) return;
    glGenFramebuffers(1, &m_iTarget);
    glBindFramebuffer(GL_FRAMEBUFFER, m_iTarget);
    m_iTexture = MakeTexture(GL_RGBA8, size, GL_LINEAR, isScaled);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_iTexture, 0);
    if (keepsDepth) {
        m_iDepthTexture = MakeTexture(GL_DEPTH_COMPONENT24, size, GL_NEAREST);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, m_iDepthTexture, 0);
    }
    uint32_t buffers[2];
    glGenRenderbuffers(2, buffers);
    m_iDepth = buffers[0];
    m_iSampledColor = buffers[1];
    if (samples > 1) {
        glGenFramebuffers(1, &m_iSampledTarget);
        glBindFramebuffer(GL_FRAMEBUFFER, m_iSampledTarget);
        AddBuffer(m_iSampledColor, GL_COLOR_ATTACHMENT0, GL_RGBA8, size, samples);
    }
    // Depth goes to the framebuffer bound last. A single-sample picture that keeps its depth
    // already has a texture there and needs no buffer.
    if (samples > 1 || !keepsDepth) AddBuffer(m_iDepth, GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24, size, samples);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        Log::Error("A picture of " + std::to_string(size.x) + " x " + std::to_string(size.y) + " cannot be drawn into");
    }
}

RenderTexture::~RenderTexture() {
    // Deleting needs the drawing context, which is gone once the window is closed.
    if (!m_iTexture || !Window::IsOpen()) return;
    const uint32_t textures[] = {m_iTexture, m_iDepthTexture};  // 0 is left alone
    glDeleteTextures(2, textures);
    glDeleteFramebuffers(1, &m_iTarget);
    Finish();
}

// Frees what only drawing needs and keeps the texture. Setting the names to 0 lets the destructor
// call this again, and makes Resolve skip the copy from then on.
void RenderTexture::Finish() {
    if (!m_iTexture) return;
    const uint32_t buffers[] = {std::exchange(m_iDepth, 0), std::exchange(m_iSampledColor, 0)};
    glDeleteRenderbuffers(2, buffers);
    const uint32_t target = std::exchange(m_iSampledTarget, 0);
    glDeleteFramebuffers(1, &target);
}

void RenderTexture::Resolve() const {
    if (m_iSampledTarget) CopySamples();
    // After the copy, because the smaller levels are made from the texture's largest one.
    Refresh();
}

void RenderTexture::Refresh() const {
    if (!m_bIsScaled || !m_iTexture) return;
    glBindTexture(GL_TEXTURE_2D, m_iTexture);
    glGenerateMipmap(GL_TEXTURE_2D);
}

void RenderTexture::CopySamples() const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_iSampledTarget);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_iTarget);
    const GLbitfield parts = GL_COLOR_BUFFER_BIT | (m_iDepthTexture ? GL_DEPTH_BUFFER_BIT : 0);
    // Copying samples down needs equal rectangles, and copying depth needs GL_NEAREST and the same
    // depth format on both sides; that is why both use GL_DEPTH_COMPONENT24.
    glBlitFramebuffer(0, 0, m_vSize.x, m_vSize.y, 0, 0, m_vSize.x, m_vSize.y, parts, GL_NEAREST);
}

std::vector<uint8_t> RenderTexture::ReadPixels() const {
    if (!m_iTexture) return {};
    return ReadFramebuffer(m_iTarget, m_vSize);
}

}  // namespace brakken
