// The skeleton that clips are written for: names, parents and rest places of its bones.
#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace brakken {

class Transform;
class Value;

inline constexpr size_t kMaxBones = 32;
using BoneMask = uint32_t;  // one bit a bone

struct Rig {
    struct Bone {
        std::string m_sName;
        std::string m_sShort;  // as clips may call it
        int m_iParent = -1;    // parents come first; bone 0 carries the body
        int m_iMirror = 0;     // the same bone of the other side, or itself
        Vec3 m_vOffset{0};     // from the parent, at rest
        // Skirts follow the leg beside them: this share of its turn about each axis.
        int m_iFollows = -1;
        Vec3 m_vShare{0};
    };
    // Whatever can touch the ground; after posing, the lowest of them does.
    struct GroundPoint {
        int m_iBone;
        Vec3 m_vPoint;
    };
    std::string m_sName;
    std::vector<Bone> m_pBones;
    std::vector<GroundPoint> m_pGroundPoints;
    std::vector<std::pair<std::string, BoneMask>> m_pGroups;
    Vec3 m_vGrip{0};  // where a hand holds a thing; the thing's length runs along the hand's z

    int Find(std::string_view bone) const;  // -1 for none
    BoneMask Group(std::string_view name) const;

    // From assets/clips/NAME/Rig.yaml. Fails with a ContentError.
    static const Rig& Get(const std::string& name);
};

// Makes the bones as objects below `model`, at rest, in the order of the rig.
std::vector<Transform*> BuildBones(const Rig& rig, Transform& model);

// Authored notation: lengths in cm, +x is the figure's left; "12", "12/0/5". Rigs and clips are read in these terms and
// turned into the engine's axes when they are finished.
Vec3 ReadTriple(std::string_view text, const Value& place);
inline Vec3 Mirrored(const Vec3& point) {
    return {-point.x, point.y, point.z};
}
inline Quat Mirrored(const Quat& turn) {
    return {turn.w, turn.x, -turn.y, -turn.z};
}

}  // namespace brakken
