// The bones that all figures share, and those of four-legged beasts. Clips move them by these names.
#pragma once

#include "engine/render/Renderer.h"

#include <span>
#include <string_view>

namespace brakken {

namespace bones {
enum EHuman {
    kHips,
    kSpine,
    kChest,
    kHead,
    kCloak,
    kArmL,
    kForearmL,
    kHandL,
    kArmR,
    kForearmR,
    kHandR,
    kThighL,
    kShinL,
    kFootL,
    kThighR,
    kShinR,
    kFootR,
    kHemL,
    kHemR,  // the halves of a tunic's skirt: each turns with its thigh
    kItemL,
    kItemR,
    kShieldL,  // where held things hang; a weapon's y axis points forward
    kBoneCount
};

enum EBeast {
    kBody,
    kNeck,
    kMuzzle,
    kTail,
    kForeL,
    kForeShinL,
    kForeHoofL,
    kForeR,
    kForeShinR,
    kForeHoofR,
    kHindL,
    kHindShinL,
    kHindHoofL,
    kHindR,
    kHindShinR,
    kHindHoofR,
    kBeastBoneCount
};

}  // namespace bones

inline constexpr std::string_view kSkirtBone = "Skirt";  // of long robes, which have one bone more

const std::vector<ModelBone>& HumanBones();
const std::vector<ModelBone>& HorseBones();
const std::vector<ModelBone>& DogBones();
const std::vector<ModelBone>& CrocodileBones();

// Angles of a pose are written x, y, z in degrees, as one reads them in a sketch of the figure (x to its left): a bone
// turns by x, then z, then y.
Quat PoseRotation(const Vec3& degrees);

}  // namespace brakken
