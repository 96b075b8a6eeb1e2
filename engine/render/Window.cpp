/*
 * Holds one SDL window and its OpenGL ES context in file-wide state that the static functions
 * share. Open builds both and falls back through Close when a step fails. After a frame is drawn,
 * Present first saves it if a path is waiting, then swaps. Saving goes from the framebuffer
 * through a row flip into libpng.
 */
#include "engine/render/Window.h"

#include "engine/platform/Log.h"
#include "engine/render/Painter.h"

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <utility>

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>
#include <png.h>

namespace brakken {

namespace {
SDL_Window* s_pWindow = nullptr;
SDL_GLContext s_pContext = nullptr;
// Path for the next Present; empty means that no picture is wanted.
std::string s_sNextPicture;
bool s_bOnlyKept = false;

// Reads SDL's error before Close, whose own SDL calls could replace it.
bool Refuse(const char* what) {
    Log::Error(std::string("No picture: ") + what + " (" + SDL_GetError() + ")");
    Window::Close();
    return false;
}
}  // namespace

bool Window::Open(const WindowSettings& settings) {
    // SDL chooses its video driver while starting up, so the hint has to come first.
    if (settings.m_bOffscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return Refuse("there is no display");
    // The attributes shape the window's pixel format as well as the context, so they are set
    // before either is made.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    s_pWindow =
        SDL_CreateWindow("Brakken", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, settings.m_vSize.x,
                         settings.m_vSize.y, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!s_pWindow) return Refuse("the window could not be opened");
    s_pContext = SDL_GL_CreateContext(s_pWindow);
    if (!s_pContext) return Refuse("there is no OpenGL ES 3");
    SDL_GL_SetSwapInterval(settings.m_bOffscreen ? 0 : 1);
    return true;
}

// Also ends a half-finished Open, hence the checks. Painter lets go while the context still
// exists, and the context goes before its window.
void Window::Close() {
    if (s_pContext) Painter::Forget();
    if (s_pContext) SDL_GL_DeleteContext(s_pContext);
    if (s_pWindow) SDL_DestroyWindow(s_pWindow);
    s_pContext = nullptr;
    s_pWindow = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::IsOpen() {
    return s_pContext != nullptr;
}

Int2 Window::Size() {
    Int2 size(1280, 720);
    if (s_pWindow) SDL_GL_GetDrawableSize(s_pWindow, &size.x, &size.y);
    return size;
}

bool Window::IsFullScreen() {
    // The desktop kind of full screen contains this bit too, so one test covers both.
    return s_pWindow && (SDL_GetWindowFlags(s_pWindow) & SDL_WINDOW_FULLSCREEN) != 0;
}

void Window::SetFullScreen(bool fullScreen) {
    if (s_pWindow) SDL_SetWindowFullscreen(s_pWindow, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

void Window::KeepNextPicture(std::string path) {
    s_sNextPicture = std::move(path);
}
void Window::DrawOnlyKeptPictures() {
    s_bOnlyKept = true;
}
bool Window::IsPictureWanted() {
    return IsOpen() && (!s_bOnlyKept || !s_sNextPicture.empty());
}

bool Window::Present(bool isShown) {
    // The path is taken out before saving, so a failed picture is not tried again next frame.
    // Saving precedes the swap, after which the back buffer's content is undefined.
    const bool isKept = s_sNextPicture.empty() || SavePng(std::exchange(s_sNextPicture, {}));
    if (s_pWindow && isShown) SDL_GL_SwapWindow(s_pWindow);
    return isKept;
}

std::string Window::GraphicsName() {
    return IsOpen() ? reinterpret_cast<const char*>(glGetString(GL_RENDERER)) : "";
}

std::vector<uint8_t> Window::ReadPixels() {
    if (!IsOpen()) return {};
    std::vector<uint8_t> pixels = ReadFramebuffer(0, Size());
    // Alpha is every fourth byte: 3, 7, 11 and so on. Blending may leave any value there, which
    // would make the PNG see-through.
    for (size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 255;
    return pixels;
}

std::vector<uint8_t> ReadFramebuffer(uint32_t framebuffer, Int2 size) {
    const size_t row = static_cast<size_t>(size.x) * 4, rows = static_cast<size_t>(size.y);
    std::vector<uint8_t> upsideDown(row * rows), pixels(upsideDown.size());
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
    for (size_t y = 0; y < rows; ++y) {
        // OpenGL delivers the bottom row first. Of three rows, y = 0 takes row 2 and y = 2 takes
        // row 0.
        std::copy_n(upsideDown.data() + (rows - 1 - y) * row, row, pixels.data() + y * row);
    }
    return pixels;
}

bool Window::SavePng(const std::string& path) {
    const std::vector<uint8_t> pixels = ReadPixels();
    return !pixels.empty() && WritePng(path, Size(), pixels.data());
}

// Expects size.x * size.y * 4 bytes without gaps between rows.
bool WritePng(const std::string& path, Int2 size, const uint8_t* rgba) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(size.x);
    image.height = static_cast<png_uint_32>(size.y);
    image.format = PNG_FORMAT_RGBA;
    // Not by its name: what can't be written would be deleted, even a device.
    std::FILE* file = std::fopen(path.c_str(), "wb");
    const bool isWritten = file && png_image_write_to_stdio(&image, file, 0, rgba, 0, nullptr);
    // fclose comes first in the test so that the file is closed even after a failed write. Its
    // result counts because buffered bytes may only reach the disk there.
    if (file && std::fclose(file) == 0 && isWritten) return true;
    Log::Error("The picture " + path + " could not be written: " + std::strerror(errno));
    return false;
}

}  // namespace brakken
