// Brings the places of all widgets up to date, once a frame and only where something changed.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

class Canvas;
class Object;
class Rectangle;
class Transform;

class CanvasLayout {
public:
    static void Add(Rectangle& rectangle);
    static void Remove(Rectangle& rectangle);
    static void Add(Canvas& canvas);
    static void Remove(Canvas& canvas);

    static void Run();

private:
    static void FollowTransforms();
    static void Arrange(Canvas& canvas);
    static bool ArrangeBelow(Transform& transform, const Rectangle* own);
    static void ChangeCanvas(Object& object, Canvas* canvas);
};

}  // namespace brakken
