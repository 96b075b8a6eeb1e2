// The window with its drawing context. Everything that draws needs it open first.
#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <string>
#include <vector>

namespace brakken {

struct WindowSettings {
    Int2 m_vSize{1280, 720};
    bool m_bOffscreen = false;  // a hidden surface: no display needed
};

struct Window {
    // False, with a logged reason, where nothing can be drawn; the game then goes on without pictures.
    static bool Open(const WindowSettings& settings);
    static void Close();
    static bool IsOpen();
    static Int2 Size();  // in pixels
    static bool IsFullScreen();
    static void SetFullScreen(bool fullScreen);
    // Unless shown, the old picture stays. False when a picture of it was wanted and could not be kept.
    static bool Present(bool isShown);
    static std::string GraphicsName();  // of what draws; empty without a window

    // The frame that is drawn next goes into this file. Runs that nobody watches draw such frames only.
    static void KeepNextPicture(std::string path);
    static void DrawOnlyKeptPictures();
    static bool IsPictureWanted();

    // The picture drawn last: RGBA, top row first. Read it before Present.
    static std::vector<uint8_t> ReadPixels();
    static bool SavePng(const std::string& path);
};

// The picture in a framebuffer of the graphics library, top row first.
std::vector<uint8_t> ReadFramebuffer(uint32_t framebuffer, Int2 size);
bool WritePng(const std::string& path, Int2 size, const uint8_t* rgba);

}  // namespace brakken
