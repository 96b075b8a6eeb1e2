// Makes finished poses out of keys: eased angles, hands that reach, skirts that follow the legs. All in authored terms,
// where +x is the figure's left; only the last step turns the result into the engine's axes.
#include "engine/animation/ClipKeys.h"
#include "engine/math/Curve.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

// Turns about y first, then z, then x. An x of 90 takes a hanging limb from (0, -1, 0) to (0, 0,
// -1), straight back.
Quat TurnOf(const Vec3& degrees) {
    const Vec3 a = degrees * kDegToRad;
    return glm::angleAxis(a.x, Vec3(1, 0, 0)) * glm::angleAxis(a.z, Vec3(0, 0, 1)) * glm::angleAxis(a.y, Vec3(0, 1, 0));
}

// Axes of a limb whose length runs down -y, with z as near as possible to `front`.
Quat LimbTurn(const Vec3& direction, const Vec3& front) {
    const Vec3 y = -direction;
    // x stands across limb and front, which leaves z as the part of front square to the limb. When
    // front runs along the limb the product is zero, and a world axis not close to the limb steps
    // in.
    Vec3 x = Normalized(glm::cross(y, front));
    if (x == Vec3(0)) x = Normalized(glm::cross(y, std::abs(y.z) < 0.9f ? Vec3(0, 0, 1) : Vec3(0, 1, 0)));
    return glm::quat_cast(Mat3(x, y, glm::cross(x, y)));
}

// Axes of a hand that holds a shaft: z along it, fingers as the forearm points as far as that goes.
Quat GripTurn(const Vec3& along, const Quat& forearm) {
    Vec3 x = Normalized(glm::cross(forearm * Vec3(0, 1, 0), along));
    if (x == Vec3(0)) x = forearm * Vec3(1, 0, 0);
    return glm::quat_cast(Mat3(x, glm::cross(along, x), along));
}

// The keys as curves over time, one for each number that a key can set.
class KeyCurves {
public:
    // Fills four curves for each channel that some key sets: three numbers and a weight. A key
    // where the channel is open takes its numbers from the nearest key that has them, so that the
    // value does not swing toward 0 while the weight fades.
    KeyCurves(const Rig& rig, const ClipKeys& keys) {
        for (size_t channel = 0; channel < kChannels; ++channel) {
            const auto given = [&](size_t i) { return keys.m_pKeys[i].second.Has(channel); };
            std::vector<size_t> sources;
            for (size_t i = 0; i < keys.m_pKeys.size(); ++i) {
                m_iUsed |= uint64_t(given(i)) << channel;
                // Turns that a key leaves out are 0. A hand that a key leaves alone stays aimed where it last was, and
                // an arm whose hand is put somewhere keeps its own turns out of the way.
                const bool isOpen = channel > kShift ? !given(i) : IsReaching(rig, channel, keys.m_pKeys[i].second);
                if (!isOpen) sources.push_back(i);
            }
            if (!Uses(channel)) continue;
            for (Curve& curve : m_pCurves[channel]) {
                curve.m_eEnds = keys.m_bLoops ? ECurveEnds::Cyclic : ECurveEnds::Eased;
            }
            for (size_t i = 0; i < keys.m_pKeys.size(); ++i) {
                const auto distance = [i](size_t other) { return std::max(other, i) - std::min(other, i); };
                // Nearness counts in keys, not seconds, and the earlier one wins a tie: with
                // sources 0 and 2, key 1 copies key 0. Without sources each key keeps its own
                // numbers.
                const auto nearest = std::ranges::min_element(sources, {}, distance);
                const size_t source = nearest == sources.end() ? i : *nearest;
                const auto& [time, pose] = keys.m_pKeys[i];
                const Vec3& value = keys.m_pKeys[source].second.m_pValues[channel];
                for (int part = 0; part < 3; ++part) m_pCurves[channel][part].m_pKeys.emplace_back(time, value[part]);
                // 1 where the key names the channel and 0 where not; between two such keys a hand
                // passes from its goal back to the keyed arm.
                m_pCurves[channel][3].m_pKeys.emplace_back(time, pose.Has(channel) ? 1 : 0);
            }
        }
    }
    bool Uses(size_t channel) const { return m_iUsed >> channel & 1; }
    Vec3 At(size_t channel, float time) const {
        const auto& curves = m_pCurves[channel];
        return {curves[0].Evaluate(time), curves[1].Evaluate(time), curves[2].Evaluate(time)};
    }
    float Weight(size_t channel, float time) const { return m_pCurves[channel][3].Evaluate(time); }

private:
    static bool IsReaching(const Rig& rig, size_t channel, const KeyPose& pose) {
        if (channel >= rig.m_pBones.size()) return false;
        const auto isIn = [&](std::string_view arm) {
            const auto first = static_cast<size_t>(rig.Find(arm));  // -1 is beyond all bones
            return channel >= first && channel < first + 3;
        };
        if (pose.Has(kRightAt) && isIn("ArmR")) return true;
        return (pose.Has(kLeftAt) || pose.Has(kGap)) && isIn("ArmL");
    }

    std::array<std::array<Curve, 4>, kChannels> m_pCurves;
    uint64_t m_iUsed = 0;
};

// A pose in the making. Code around it changes m_pTurns and m_vShift; places and world turns
// follow when Stand runs again, and until then they show the old pose.
struct Figure {
    const Rig& m_Rig;
    std::array<Quat, kMaxBones> m_pTurns;  // against the parent
    std::array<Quat, kMaxBones> m_pWorldTurns;
    std::array<Vec3, kMaxBones> m_pPlaces;
    Vec3 m_vShift{0};

    explicit Figure(const Rig& rig) : m_Rig(rig) {}

    void Stand() {
        for (size_t i = 0; i < m_Rig.m_pBones.size(); ++i) {
            const Rig::Bone& bone = m_Rig.m_pBones[i];
            const Vec3 offset = Mirrored(bone.m_vOffset);
            if (bone.m_iParent < 0) {
                m_pPlaces[i] = offset + m_vShift;
                m_pWorldTurns[i] = m_pTurns[i];
                continue;
            }
            // Parents must come before their children in the rig, for their results are read here.
            const auto parent = static_cast<size_t>(bone.m_iParent);
            m_pPlaces[i] = m_pPlaces[parent] + m_pWorldTurns[parent] * offset;
            m_pWorldTurns[i] = m_pWorldTurns[parent] * m_pTurns[i];
        }
    }

    float LowestPoint() const {
        float lowest = 1e9f;
        for (const Rig::GroundPoint& point : m_Rig.m_pGroundPoints) {
            const auto bone = static_cast<size_t>(point.m_iBone);
            lowest = std::min(lowest, (m_pPlaces[bone] + m_pWorldTurns[bone] * Mirrored(point.m_vPoint)).y);
        }
        return m_Rig.m_pGroundPoints.empty() ? 0 : lowest;
    }
};

struct HandGoal {
    Vec3 m_vAt{0};
    Vec3 m_vAlong{0};  // none: the hand keeps its own turn
    Vec3 m_vElbow{0};
    float m_fWeight = 0;
};

// Bends one arm so that its grip comes to the goal, then mixes the result into the turns by
// weight. It needs places from Stand, and arm, forearm and hand in a row in the rig. Places are
// not updated, so both hands are solved from the same stance.
void Reach(Figure& figure, std::string_view side, const HandGoal& goal) {
    const int found = figure.m_Rig.Find("Arm" + std::string(side));
    if (found < 0 || goal.m_fWeight <= 0) return;
    const auto arm = static_cast<size_t>(found), forearm = arm + 1, hand = arm + 2;
    const float upper = glm::length(figure.m_Rig.m_pBones[forearm].m_vOffset);
    const float lower = glm::length(figure.m_Rig.m_pBones[hand].m_vOffset);
    const Vec3 grip = Mirrored(figure.m_Rig.m_vGrip), shoulder = figure.m_pPlaces[arm];

    Quat armTurn = kNoRotation, forearmTurn = kNoRotation;
    Quat handTurn = LimbTurn(Normalized(goal.m_vAt - shoulder), Vec3(0, 0, 1));
    // The wrist's place depends on how the hand is turned, which depends on the forearm.
    for (int round = 0; round < 4; ++round) {
        const Vec3 wrist = goal.m_vAt - handTurn * grip;
        const Vec3 way = Normalized(wrist - shoulder);
        // Kept just short of a stretched arm, so the elbow retains a side to bend to, and off
        // zero, by which the next line divides.
        const float reach = std::clamp(glm::length(wrist - shoulder), 0.08f, upper + lower - 0.004f);
        // Law of cosines: how far along the way to the wrist the elbow stands. With both bones 0.3
        // and a reach of 0.4 that is 0.2, and the elbow lies 0.224 to the side.
        const float along = (upper * upper - lower * lower + reach * reach) / (2 * reach);
        const Vec3 out = Normalized(goal.m_vElbow - way * glm::dot(goal.m_vElbow, way));
        const Vec3 elbow = shoulder + way * along + out * std::sqrt(std::max(0.0f, upper * upper - along * along));
        const Vec3 down = Normalized(elbow - shoulder), on = Normalized(shoulder + way * reach - elbow);
        armTurn = LimbTurn(down, on);
        // With these fronts both limbs get the same x axis, so the elbow bends as a hinge.
        forearmTurn = LimbTurn(on, -down);
        handTurn =
            goal.m_vAlong == Vec3(0) ? forearmTurn * figure.m_pTurns[hand] : GripTurn(goal.m_vAlong, forearmTurn);
    }
    const auto parent = static_cast<size_t>(figure.m_Rig.m_pBones[arm].m_iParent);
    const Quat solved[] = {glm::conjugate(figure.m_pWorldTurns[parent]) * armTurn,
                           glm::conjugate(armTurn) * forearmTurn, glm::conjugate(forearmTurn) * handTurn};
    for (size_t i = 0; i < 3; ++i) {
        figure.m_pTurns[arm + i] = glm::slerp(figure.m_pTurns[arm + i], solved[i], std::min(goal.m_fWeight, 1.0f));
    }
}

void ReachWithHands(Figure& figure, const KeyCurves& curves, float time, bool grounded) {
    if (!curves.Uses(kRightAt) && !curves.Uses(kLeftAt) && !curves.Uses(kGap)) return;
    figure.Stand();
    // Goals count from the ground, which for a grounded clip is the lowest point of this pose
    // rather than height 0.
    const Vec3 ground(0, grounded ? figure.LowestPoint() : 0, 0);
    const auto goal = [&](size_t at, size_t along, size_t elbow, const Vec3& usualElbow) {
        HandGoal result;
        result.m_vElbow = curves.Uses(elbow) ? curves.At(elbow, time) : usualElbow;
        if (!curves.Uses(at)) return result;
        result.m_vAt = curves.At(at, time) * 0.01f + ground;
        if (curves.Uses(along)) result.m_vAlong = Normalized(curves.At(along, time));
        result.m_fWeight = curves.Weight(at, time);
        return result;
    };
    const HandGoal right = goal(kRightAt, kRightAlong, kRightElbow, {-0.8f, -0.5f, -0.6f});
    HandGoal left = goal(kLeftAt, kLeftAlong, kLeftElbow, {0.7f, -0.8f, 0});
    if (const float onShaft = curves.Uses(kGap) ? curves.Weight(kGap, time) : 0; onShaft > 0) {
        const Vec3 at = right.m_vAt + right.m_vAlong * (curves.At(kGap, time).x * 0.01f);
        // Passing from a goal of its own to the shaft, with both weights at 0.5, the left hand
        // aims halfway and keeps a total weight of 1. A Gap alone gives a share of 1.
        const float share = onShaft / (onShaft + left.m_fWeight);
        left.m_vAt += (at - left.m_vAt) * share;
        left.m_vAlong = Normalized(left.m_vAlong + (right.m_vAlong - left.m_vAlong) * share);
        left.m_fWeight = std::min(onShaft + left.m_fWeight, 1.0f);
    }
    Reach(figure, "R", right);
    Reach(figure, "L", left);
}

// One leg at that part of the cycle.
void Step(Figure& figure, const Steps& steps, const Steps::Leg& leg, float at) {
    constexpr float kLanded = 0.15f, kRolls = 0.55f;  // shares of the time that a foot stands
    const std::vector<Rig::Bone>& bones = figure.m_Rig.m_pBones;
    const auto above = [&](size_t bone) { return static_cast<size_t>(bones[bone].m_iParent); };
    const size_t foot = leg.m_iFoot, shin = above(foot), thigh = above(shin), body = above(thigh);

    // The body is above the foot in the middle of its stand. With m_fCarries 0.25 and m_fStand 0.6
    // the foot lands at -0.05, that is 0.95 of the cycle, and at 0.25 the part is 0.3.
    float part = at - leg.m_fCarries + steps.m_fStand / 2;  // since it landed
    part -= std::floor(part);
    float along, height = 0, tilt = 0;  // share of the way; heel up
    if (part < steps.m_fStand) {
        // Falls as fast as the cycle runs, from 0.3 to -0.3 for a stand of 0.6, which cancels the
        // body's way and holds the foot still.
        along = steps.m_fStand / 2 - part;
        const float stood = part / steps.m_fStand;
        if (stood < kLanded) tilt = -steps.m_fToe * (1 - stood / kLanded);
        if (stood > kRolls) tilt = steps.m_fHeel * std::pow((stood - kRolls) / (1 - kRolls), 2.0f);
    } else {
        // Leaves and meets the ground as fast as that passes.
        const float t = (part - steps.m_fStand) / (1 - steps.m_fStand), smooth = glm::smoothstep(0.0f, 1.0f, t);
        // At both ends smoothstep is flat and the second term alone sets the pace: m_fStand - 1
        // over a swing of 1 - m_fStand is -1, the pace of the standing foot, so there is no jerk.
        const float slope = steps.m_fStand - 1;
        along = steps.m_fStand * (smooth - 0.5f) + slope * t * (1 - t) * (1 - 2 * t);
        height = steps.m_fLift * std::pow(std::sin(std::pow(t, 0.65f) * kPi), 1.7f);
        tilt = Lerp(steps.m_fHeel, -steps.m_fToe, smooth);
    }

    Vec3 front = figure.m_pWorldTurns[body] * Vec3(0, 0, 1);
    front = Normalized(Vec3(front.x, 0, front.z));
    const Quat facing = glm::angleAxis(std::atan2(front.x, front.z), Vec3(0, 1, 0));
    Vec3 touches(0);  // toe or heel, whichever is down
    for (const Rig::GroundPoint& point : figure.m_Rig.m_pGroundPoints) {
        if (static_cast<size_t>(point.m_iBone) != foot) continue;
        const Vec3 place = Mirrored(point.m_vPoint);
        // Keeps the foremost point when the heel is up and the rearmost otherwise.
        if (touches == Vec3(0) || (tilt > 0) == (place.z > touches.z)) touches = place;
    }
    const Vec3 upper = Mirrored(bones[shin].m_vOffset), lower = Mirrored(bones[foot].m_vOffset);
    const Vec3 hangs = Mirrored(bones[thigh].m_vOffset) + upper + lower;
    const Vec3 stands = figure.m_pPlaces[body] + facing * hangs + steps.m_vCovers * along;
    const Quat footTurn = facing * TurnOf({tilt, 0, 0});
    // Where the ankle goes: the touching point stays put while the foot tilts around it. Without
    // tilt the last two terms cancel and the ankle stands its own height above the sole.
    const Vec3 goal = Vec3(stands.x, height - touches.y, stands.z) + facing * touches - footTurn * touches;

    const float a = glm::length(upper), b = glm::length(lower);
    const Vec3 joint = figure.m_pPlaces[thigh], way = Normalized(goal - joint);
    const float reach = std::min(glm::length(goal - joint), a + b - 0.002f);
    const float before = (a * a - b * b + reach * reach) / (2 * reach);
    const Vec3 out = Normalized(front - way * glm::dot(front, way));
    const Vec3 knee = joint + way * before + out * std::sqrt(std::max(0.0f, a * a - before * before));
    const Vec3 down(0, -1, 0);
    // A bone's offset may lean forward or back at rest; this turns it onto -y, which LimbTurn
    // takes for the limb's length.
    const auto straight = [](const Vec3& bone) { return glm::angleAxis(std::atan2(bone.z, -bone.y), Vec3(1, 0, 0)); };
    const Quat thighTurn = LimbTurn(Normalized(knee - joint), front) * straight(upper);
    const Quat shinTurn = LimbTurn(Normalized(joint + way * reach - knee), front) * straight(lower);
    figure.m_pTurns[thigh] = glm::conjugate(figure.m_pWorldTurns[body]) * thighTurn;
    figure.m_pTurns[shin] = glm::conjugate(thighTurn) * shinTurn;
    figure.m_pTurns[foot] = glm::conjugate(shinTurn) * footTurn;

    const Vec3 swung = figure.m_pTurns[thigh] * down;
    // The thigh's swing as angles that TurnOf understands, without twist. A bone with a share of
    // 0.5 goes 15 degrees when the thigh goes 30, and this replaces the turn that BakeFrames gave
    // it.
    const Vec3 degrees =
        Vec3(std::atan2(-swung.z, -swung.y), 0, std::asin(std::clamp(swung.x, -1.0f, 1.0f))) * kRadToDeg;
    for (size_t i = 0; i < bones.size(); ++i) {
        if (bones[i].m_iFollows == static_cast<int>(thigh)) figure.m_pTurns[i] = TurnOf(degrees * bones[i].m_vShare);
    }
}

}  // namespace

// Samples the curves frame by frame and stores each finished pose. The order within a frame
// matters: keyed turns come first, then legs, which need the body's place, then hands, whose
// ground is measured on the pose with its legs already bent.
void BakeFrames(const Rig& rig, const ClipKeys& keys, Clip& clip) {
    const KeyCurves curves(rig, keys);
    const size_t bones = rig.m_pBones.size();
    clip.m_bLoops = keys.m_bLoops;
    // Both ends get a frame: 0.5 seconds make 15 steps and 16 frames. There are at least two,
    // since the time below is divided by one less.
    clip.m_iFrames = std::max(2, static_cast<int>(std::ceil(clip.m_fLength * Clip::kFramesPerSecond)) + 1);
    clip.m_pTurns.reserve(static_cast<size_t>(clip.m_iFrames) * bones);
    Figure figure(rig);
    for (int frame = 0; frame < clip.m_iFrames; ++frame) {
        float time = clip.m_fLength * static_cast<float>(frame) / static_cast<float>(clip.m_iFrames - 1);
        // A cycle's first key may stand later than its start.
        if (keys.m_bLoops && time < keys.m_pKeys.front().first) time += clip.m_fLength;
        for (size_t i = 0; i < bones; ++i) {
            const Rig::Bone& bone = rig.m_pBones[i];
            const bool follows = bone.m_iFollows >= 0 && !curves.Uses(i);
            figure.m_pTurns[i] = TurnOf(follows ? curves.At(static_cast<size_t>(bone.m_iFollows), time) * bone.m_vShare
                                                : curves.At(i, time));
        }
        // Multiplied from the left, so the whole body turns after the hips have taken their own
        // turn.
        figure.m_pTurns[0] = TurnOf(curves.At(kBody, time)) * figure.m_pTurns[0];
        figure.m_vShift = curves.At(kShift, time) * 0.01f;
        if (!keys.m_Steps.m_pLegs.empty()) figure.Stand();
        for (const Steps::Leg& leg : keys.m_Steps.m_pLegs) Step(figure, keys.m_Steps, leg, time / clip.m_fLength);
        ReachWithHands(figure, curves, time, clip.m_bGrounded);
        for (size_t i = 0; i < bones; ++i) {
            Quat turn = Mirrored(figure.m_pTurns[i]);
            const Quat* before = frame ? &clip.m_pTurns[clip.m_pTurns.size() - bones] : &kNoRotation;
            if (glm::dot(turn, *before) < 0) turn = -turn;  // neighbours are on one side, so that they mix straight
            // Signs run on from frame to frame, so a negative w means more than half a circle away
            // from no rotation: at 200 degrees it is cos 100, about -0.17.
            clip.m_bSpins = clip.m_bSpins || turn.w < 0;
            clip.m_pTurns.push_back(turn);
        }
        clip.m_pShifts.push_back(Mirrored(figure.m_vShift));
    }
}

}  // namespace brakken
