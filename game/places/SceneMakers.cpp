/*
 * Reads a place from a list of exactly two numbers, x first, then z.
 */
#include "game/places/SceneMakers.h"

#include "engine/text/Value.h"

namespace brakken {

Vec2 ReadPlace(const Value& value) {
    if (value.Items().size() != 2) value.Fail("expected x and z");
    return {value.Items()[0].ToFloat(), value.Items()[1].ToFloat()};
}

}  // namespace brakken
