// Turns widgets into few draw calls. A canvas is put together anew only when something on it changed.
#pragma once

#include "engine/math/Math.h"
#include "engine/ui/Brush.h"
#include "engine/ui/Graphic.h"

#include <span>
#include <vector>

namespace brakken {

class Canvas;
class Object;
class Rectangle;
class Transform;

class CanvasDrawing {
public:
    static bool RefreshScreen();  // true when its size has changed
    static void Compose(std::span<Canvas* const> canvases);
    static void DrawAll();

    static Canvas* CanvasAbove(const Canvas& canvas);  // that it is drawn on, or none
    // What lies under a point, the foremost first.
    static void FindAt(const Vec2& pixel, std::vector<Object*>& objects);
    // The nearest thing to press that stands before all that lies under the point, for fingers that miss a small one.
    static Object* FindBeside(const Vec2& pixel);

private:
    struct Surroundings;
    struct Plane;
    struct Near;
    static Plane& PlaneOf(Canvas& canvas);
    static void ComposeCanvas(Canvas& canvas);
    static void Visit(Transform& transform, Surroundings around, Plane& plane);
    static void Emit(Graphic& graphic, const Surroundings& around, const Rectangle& rectangle, Plane& plane);
    static Area PixelsOf(const Rectangle& rectangle, const Surroundings& around);
    static void FindOn(Canvas& canvas, const Vec2& pixel, std::vector<Object*>& objects);
    static bool FindBesideOn(Canvas& canvas, const Vec2& pixel, Near& nearest);
    static void DrawCanvas(Canvas& canvas);
};

}  // namespace brakken
