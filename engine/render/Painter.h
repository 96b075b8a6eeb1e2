// Draws what a camera sees with the graphics library. Does nothing without a window.
#pragma once

#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Rendering.h"
#include "engine/render/Sky.h"

namespace brakken {

struct Painter {
    static void Draw(const Camera& camera);
    static Rendering::Statistics Count(const Camera& camera);  // what it would take; needs no window
    // A list that was filled by hand, over nothing.
    static void DrawAlone(DrawList& list, const Mat4& view, const Mat4& projection, const Light& light,
                          const RenderTexture& target);
    static void Upload(const Mesh& mesh);
    static Rendering::Statistics& Statistics();
    static void Forget();  // before the drawing context goes
};

}  // namespace brakken
