/*
 * Turns short lists of numbers in scenes into places. The length is checked before an entry is
 * read, so a wrong list fails with a message; yaw stays 0 and height empty when left out.
 */
#include "game/base/look/ThingPlace.h"

#include "engine/text/Value.h"

namespace brakken {

Vec2 ReadPlace(const Value& value) {
    if (value.Items().size() != 2) value.Fail("expected x and z");
    return {value.Items()[0].ToFloat(), value.Items()[1].ToFloat()};
}

ThingPlace ReadThingPlace(const Value& value) {
    const std::vector<Value>& numbers = value.Items();
    if (numbers.size() < 2 || numbers.size() > 4) value.Fail("expected x, z, yaw, height");
    ThingPlace thing{{numbers[0].ToFloat(), numbers[1].ToFloat()}, 0, {}};
    if (numbers.size() > 2) thing.m_fYaw = numbers[2].ToFloat();
    if (numbers.size() > 3) thing.m_fHeight = numbers[3].ToFloat();
    return thing;
}

}  // namespace brakken
