/*
 * Finds a rig's clips by name and builds each from its YAML file when it is first asked for.
 * FindClip keeps the results and calls ReadClip, which either reads keys and bakes them into
 * frames or takes over the frames of another clip through FindClip. ReadPose turns the text of a
 * key into channel values, using the named poses that PosesOf loads once for a rig. BakeFrames
 * must run last, when the clip's other fields are set.
 */
#include "engine/animation/ClipKeys.h"
#include "engine/scene/Templates.h"
#include "engine/text/Value.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <memory>

namespace brakken {

namespace {

constexpr std::pair<std::string_view, size_t> kExtraChannels[] = {
    {"Body", kBody},
    {"Shift", kShift},
    {"RightAt", kRightAt},
    {"LeftAt", kLeftAt},
    {"RightAlong", kRightAlong},
    {"LeftAlong", kLeftAlong},
    {"RightElbow", kRightElbow},
    {"LeftElbow", kLeftElbow},
    {"Gap", kGap},
};

std::string_view Trimmed(std::string_view text) {
    while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
    while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
    return text;
}

// The figure's channels are searched first, so a bone called Body or Gap could not be reached by
// its name. A bone's index is its channel, since bones are numbered below kBody.
size_t FindChannel(const Rig& rig, std::string_view name, const Value& place) {
    for (const auto& [extra, channel] : kExtraChannels) {
        if (extra == name) return channel;
    }
    const int bone = rig.Find(name);
    if (bone < 0) place.Fail("there is no bone or pose '" + std::string(name) + "'");
    return static_cast<size_t>(bone);
}

// A pose may build on those read before it: it enters the map only once it is read, so it cannot
// name itself. A rig without the file gets an empty map, which is kept too. The key is the rig's
// address, so a rig must stay where it is.
const NamedPoses& PosesOf(const Rig& rig) {
    static std::map<const Rig*, NamedPoses> all;
    const auto known = all.find(&rig);
    if (known != all.end()) return known->second;
    NamedPoses poses;
    const std::string path = AssetFolder() + "/clips/" + rig.m_sName + "/Poses.yaml";
    if (std::filesystem::exists(path)) {
        const Value file = Value::Load(path);
        for (const auto& [name, pose] : file.Members()) poses[name] = ReadPose(rig, poses, pose.Text(), pose);
    }
    return all[&rig] = std::move(poses);
}

ClipKeys ReadKeys(const Rig& rig, const Value& file, Clip& clip) {
    const Value& list = file["keys"];
    if (!list.IsMap() || list.Members().empty()) file.Fail("a clip has keys");
    ClipKeys keys;
    const Value* cycle = file.Find("cycle");
    keys.m_bLoops = cycle != nullptr;
    clip.m_fLength = cycle ? cycle->ToFloat() : 0;
    if (cycle && clip.m_fLength <= 0) cycle->Fail("a cycle lasts longer than 0 seconds");
    for (const auto& [time, pose] : list.Members()) {
        // In a cycle, keys are written as parts of it, otherwise in seconds: with a cycle of 1.2,
        // a key at 0.25 stands at 0.3 seconds.
        const float seconds = Value::MakeText(time, pose).ToFloat() * (cycle ? clip.m_fLength : 1);
        if (seconds < 0 || (!keys.m_pKeys.empty() && seconds <= keys.m_pKeys.back().first)) {
            pose.Fail("keys stand in the order of their times");
        }
        keys.m_pKeys.emplace_back(seconds, ReadPose(rig, PosesOf(rig), pose.Text(), pose));
    }
    if (!cycle) {
        clip.m_fLength = keys.m_pKeys.back().first;
        return keys;
    }
    if (const Value* mirrored = file.Find("mirrored"); mirrored && mirrored->ToBool()) {
        const size_t half = keys.m_pKeys.size();
        if (keys.m_pKeys.back().first >= clip.m_fLength / 2) mirrored->Fail("its keys belong to the first half");
        // The second half repeats the first with its sides exchanged: in a cycle of 1.2 seconds,
        // keys at 0 and 0.3 gain copies at 0.6 and 0.9. The count is taken beforehand because the
        // list grows in the loop.
        for (size_t i = 0; i < half; ++i) {
            const auto& [time, pose] = keys.m_pKeys[i];
            keys.m_pKeys.emplace_back(time + clip.m_fLength / 2, MirrorPose(rig, pose));
        }
    }
    // The first key comes again one cycle later, so that the stretch after the last key leads back
    // to the start.
    keys.m_pKeys.emplace_back(clip.m_fLength + keys.m_pKeys.front().first, keys.m_pKeys.front().second);
    return keys;
}

Steps ReadSteps(const Rig& rig, const Value& value) {
    Steps steps;
    for (const auto& [field, part] : value.Members()) {
        if (field == "covers") {
            steps.m_vCovers = ReadTriple(part.Text(), part) * 0.01f;
        } else if (field == "feet") {
            for (const auto& [name, carries] : part.Members()) {
                const int foot = rig.Find(name);
                if (foot < 0) carries.Fail("there is no bone '" + name + "'");
                steps.m_pLegs.push_back({static_cast<size_t>(foot), carries.ToFloat()});
            }
        } else if (field == "stand") {
            steps.m_fStand = part.ToFloat();
            if (steps.m_fStand <= 0 || steps.m_fStand >= 1) part.Fail("a foot stands for a part of the cycle");
        } else if (field == "lift") {
            steps.m_fLift = part.ToFloat() * 0.01f;
        } else if (field == "heel") {
            steps.m_fHeel = part.ToFloat();
        } else if (field == "toe") {
            steps.m_fToe = part.ToFloat();
        } else {
            part.Fail("unknown field '" + field + "' of steps");
        }
    }
    return steps;
}

void MirrorFrames(const Rig& rig, const Clip& original, Clip& clip) {
    const size_t bones = rig.m_pBones.size();
    for (size_t i = 0; i < clip.m_pTurns.size(); ++i) {
        // Turns lie frame after frame, one for each bone. With 20 bones, turn 45 is bone 5 of
        // frame 2; if its mirror bone is 8, the value comes from turn 48. It must come from the
        // original, as the clip is overwritten on the way.
        const auto other = static_cast<size_t>(rig.m_pBones[i % bones].m_iMirror);
        clip.m_pTurns[i] = Mirrored(original.m_pTurns[i - i % bones + other]);
    }
    for (Vec3& shift : clip.m_pShifts) shift = Mirrored(shift);
    clip.m_vCovers = Mirrored(original.m_vCovers);
}

std::unique_ptr<const Clip> ReadClip(const Rig& rig, const std::string& name, const std::string& path) {
    const Value file = Value::Load(path);
    auto clip = std::make_unique<Clip>();
    clip->m_sName = name;
    clip->m_iBones = static_cast<BoneMask>((uint64_t(1) << rig.m_pBones.size()) - 1);
    ClipKeys keys;
    const Value* mirrored = file.Find("mirrors");
    if (const Value* other = mirrored ? mirrored : file.Find("like")) {
        const Clip* original = FindClip(rig, other->Text());
        if (!original) other->Fail("there is no clip '" + other->Text() + "'");
        *clip = *original;
        // The copy brought the other clip's name along. On this path keys stays empty, so nothing
        // is baked later and the copied frames remain.
        clip->m_sName = name;
        if (mirrored) MirrorFrames(rig, *original, *clip);
    } else {
        keys = ReadKeys(rig, file, *clip);
    }
    for (const auto& [field, value] : file.Members()) {
        if (field == "keys" || field == "cycle" || field == "mirrored" || field == "mirrors" || field == "like") {
        } else if (field == "pace") {
            clip->m_fPace = value.ToFloat();
        } else if (field == "grounded") {
            clip->m_bGrounded = value.ToBool();
        } else if (field == "walks") {
            clip->m_bWalks = value.ToBool();
        } else if (field == "moves") {
            clip->m_iBones = rig.Group(value.Text());
            if (!clip->m_iBones) value.Fail("the rig has no group '" + value.Text() + "'");
        } else if (field == "steps") {
            keys.m_Steps = ReadSteps(rig, value);
            clip->m_vCovers = Mirrored(keys.m_Steps.m_vCovers);
        } else if (field == "events") {
            // Events given here replace those taken over from another clip; without this field,
            // the earlier ones stay.
            clip->m_pEvents.clear();
        } else {
            value.Fail("unknown field '" + field + "' of a clip");
        }
    }
    if (clip->m_fLength <= 0 || clip->m_fPace <= 0) file.Fail("a clip lasts longer than 0 seconds");
    for (const auto& [time, number] : file["events"].Members()) {
        // Events are written in seconds even for a cycle, and kept as parts of the length: 0.6 in
        // a clip of 1.5 seconds becomes 0.4. Two may share a moment.
        const float at = Value::MakeText(time, number).ToFloat() / clip->m_fLength;
        if (at < 0 || at > 1 || (!clip->m_pEvents.empty() && at < clip->m_pEvents.back().m_fAt)) {
            number.Fail("events stand in the order of their times, within the clip");
        }
        clip->m_pEvents.push_back({at, number.ToInt()});
    }
    if (!keys.m_pKeys.empty()) BakeFrames(rig, keys, *clip);
    return clip;
}

}  // namespace

// Channels that are not given stay so. A turn of (10, 20, 30) becomes (10, -20, -30) on the mirror
// bone, while the gap keeps its value.
KeyPose MirrorPose(const Rig& rig, const KeyPose& pose) {
    KeyPose result;
    for (size_t i = 0; i < kChannels; ++i) {
        if (!pose.Has(i)) continue;
        size_t other = i;
        if (i < rig.m_pBones.size()) other = static_cast<size_t>(rig.m_pBones[i].m_iMirror);
        if (i >= kRightAt && i <= kLeftElbow) other = i ^ 1;  // right and left stand in pairs
        const Vec3& value = pose.m_pValues[i];
        const bool isTurn = i <= kBody;
        result.Set(other, isTurn ? Vec3(value.x, -value.y, -value.z) : i == kGap ? value : Mirrored(value));
    }
    return result;
}
// Flipping the lowest bit swaps a pair only if its right channel is even: 34 and 35 exchange, but
// 35 would not become 36.
static_assert(kRightAt % 2 == 0 && kLeftAt == kRightAt + 1 && kRightElbow % 2 == 0);

// Items apply from left to right, on top of the pose "stand" if there is one. A named pose
// replaces all that came before it, so single channels belong after it. "Body 0 10 0, Body +5 0 0"
// ends with Body at (5, 10, 0).
KeyPose ReadPose(const Rig& rig, const NamedPoses& poses, std::string_view text, const Value& place) {
    const auto stand = poses.find("stand");
    KeyPose pose = stand == poses.end() ? KeyPose() : stand->second;
    while (!text.empty()) {
        const size_t comma = std::min(text.find(','), text.size());
        std::string_view item = Trimmed(text.substr(0, comma));
        text.remove_prefix(std::min(comma + 1, text.size()));
        if (item.empty()) continue;

        const bool mirror = item.starts_with("mirror ");
        if (const auto named = poses.find(mirror ? item.substr(7) : item); named != poses.end()) {
            pose = mirror ? MirrorPose(rig, named->second) : named->second;
            continue;
        }
        const size_t blank = std::min(item.find(' '), item.size());
        const size_t channel = FindChannel(rig, item.substr(0, blank), place);
        const std::string_view numbers = Trimmed(item.substr(blank));
        if (numbers.empty()) place.Fail("'" + std::string(item) + "' names no angle");
        const Vec3 value = ReadTriple(numbers, place);
        // A plus before the first number adds all three to what the pose has so far, which is 0
        // for a channel not given yet.
        pose.Set(channel, numbers.front() == '+' ? pose.m_pValues[channel] + value : value);
    }
    return pose;
}

// A clip without a file is kept as null, so the disk is not asked again. The entry is made after
// ReadClip, which may itself add clips here.
const Clip* FindClip(const Rig& rig, const std::string& name) {
    static std::map<std::pair<const Rig*, std::string>, std::unique_ptr<const Clip>> clips;
    const auto known = clips.find({&rig, name});
    if (known != clips.end()) return known->second.get();
    const std::string path = AssetFolder() + "/clips/" + rig.m_sName + "/" + name + ".yaml";
    std::unique_ptr<const Clip> clip;
    if (std::filesystem::exists(path)) clip = ReadClip(rig, name, path);
    return clips.emplace(std::pair(&rig, name), std::move(clip)).first->second.get();
}

}  // namespace brakken
