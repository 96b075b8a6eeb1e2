// Clips as they are written: keys, before they are made into poses.
#pragma once

#include "engine/animation/Clip.h"

#include <array>
#include <map>

namespace brakken {

class Value;

// What a key can set: turns of the bones, then what concerns the whole figure.
enum EChannel : size_t {
    kBody = kMaxBones,
    kShift,
    kRightAt,
    kLeftAt,
    kRightAlong,
    kLeftAlong,
    kRightElbow,
    kLeftElbow,
    kGap,
    kChannels
};

struct KeyPose {
    std::array<Vec3, kChannels> m_pValues{};  // authored terms
    uint64_t m_iSet = 0;                      // channels that are given, one bit each

    bool Has(size_t channel) const { return m_iSet >> channel & 1; }
    void Set(size_t channel, const Vec3& value) {
        m_pValues[channel] = value;
        m_iSet |= uint64_t(1) << channel;
    }
};

struct Steps {
    struct Leg {
        size_t m_iFoot;    // bone; the two above it are bent
        float m_fCarries;  // part of the cycle at which the body is above it
    };
    std::vector<Leg> m_pLegs;
    Vec3 m_vCovers{0};
    float m_fStand = 0.6f;
    float m_fLift = 0;
    float m_fHeel = 0, m_fToe = 0;  // degrees
};

struct ClipKeys {
    std::vector<std::pair<float, KeyPose>> m_pKeys;  // by seconds
    bool m_bLoops = false;
    Steps m_Steps;
};

KeyPose MirrorPose(const Rig& rig, const KeyPose& pose);
using NamedPoses = std::map<std::string, KeyPose, std::less<>>;
KeyPose ReadPose(const Rig& rig, const NamedPoses& poses, std::string_view text, const Value& place);

// Fills the frames of a clip whose other fields are set.
void BakeFrames(const Rig& rig, const ClipKeys& keys, Clip& clip);

}  // namespace brakken
