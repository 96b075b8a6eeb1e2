// Pictures of single things over nothing: icons of items, portraits of people.
#pragma once

#include "engine/render/Camera.h"

namespace brakken {

// How a thing stands before the camera: turned, and filling the picture up to a margin.
struct Setting {
    Vec3 m_vTurn{0, -32, 0};  // degrees
    float m_fTilt = 12;       // the camera looks down by so many
    float m_fMargin = 0.06f;  // of the picture's width
    float m_fExposure = 1;
    float m_fPart = 1;  // less than 1: only the upper right of it, larger
};

// These do nothing without a window.
void TakePicture(const RenderTexture& target, const Model& model, const Setting& setting = {});
// Only what lies within a ball around a bone, such as the head. High headgear makes it larger.
void TakeCloseUp(const RenderTexture& target, const Model& model, std::string_view bone, float radius,
                 const Setting& setting = {});

}  // namespace brakken
