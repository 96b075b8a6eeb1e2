// What classes of items use to furnish their templates.
#pragma once

#include "game/bodies/items/Item.h"

#include <string_view>

namespace brakken {

AudioClips FindClips(std::string_view name);  // all variants of a sound
Transform& AddPoint(Object& item, const char* name, const Vec3& position, const Vec3& forward = {0, 0, 1});
inline constexpr float kSlung = 30;  // degrees that things on the back lean aside

}  // namespace brakken
