// Short motions of widgets: pressed buttons, panels that open. They run in unscaled time.
#pragma once

namespace brakken {

class Component;

struct Moving {
    virtual ~Moving() = default;
    virtual bool Move(float seconds) = 0;  // false when it has come to rest
};

// Moves a component once a frame, before the layout, until it rests or its object is hidden.
void KeepMoving(Component& component);
void MoveAll();

// From 0 to 1, quick at first.
inline float EaseOut(float t) {
    return 1 - (1 - t) * (1 - t) * (1 - t);
}

}  // namespace brakken
