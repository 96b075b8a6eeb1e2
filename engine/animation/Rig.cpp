/*
 * Reads a rig from its Rig.yaml, keeps it for later calls and builds its bones as scene objects.
 * Get calls ReadRig the first time a rig is asked for; that reads the bones first, because
 * mirrors, ground points and groups refer to them by name. In the finished list each parent stands
 * before its children, which BuildBones and the posing code rely on. Errors are reported through
 * the value in which they were found.
 */
#include "engine/animation/Rig.h"

#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/text/Value.h"

#include <charconv>
#include <cmath>
#include <map>
#include <memory>

namespace brakken {

int Rig::Find(std::string_view bone) const {
    for (size_t i = 0; i < m_pBones.size(); ++i) {
        // The first bone that fits by either name wins. During reading only the bones read so far
        // can be found.
        if (m_pBones[i].m_sName == bone || m_pBones[i].m_sShort == bone) return static_cast<int>(i);
    }
    return -1;
}

BoneMask Rig::Group(std::string_view name) const {
    for (const auto& [group, mask] : m_pGroups) {
        if (group == name) return mask;
    }
    return 0;
}

Vec3 ReadTriple(std::string_view text, const Value& place) {
    // Axes that are not given stay 0: "0/-9" becomes 0, -9, 0, and an empty text all zeros.
    Vec3 result(0);
    std::string_view rest = text;
    for (int axis = 0; axis < 3 && !rest.empty(); ++axis) {
        // from_chars does not accept a leading plus, so it is skipped.
        const char* part = rest.data() + (rest.front() == '+' ? 1 : 0);
        const char* stop = rest.data() + std::min(rest.find('/'), rest.size());
        const auto [end, error] = std::from_chars(part, stop, result[axis]);
        if (error != std::errc() || end != stop || !std::isfinite(result[axis])) break;
        // Takes the number away together with its slash. A bad number leaves the loop before this
        // and a fourth one is never reached, so either leaves text over and fails below.
        rest.remove_prefix(std::min(static_cast<size_t>(stop - rest.data()) + 1, rest.size()));
    }
    if (!rest.empty()) place.Fail("'" + std::string(text) + "' is not x, x/y or x/y/z");
    return result;
}

namespace {

int FindBone(const Rig& rig, std::string_view name, const Value& place) {
    const int found = rig.Find(name);
    if (found < 0) place.Fail("there is no bone '" + std::string(name) + "'");
    return found;
}

// "FootL 0/-9/15"
std::pair<int, Vec3> ReadBoneAndTriple(const Rig& rig, const Value& value) {
    const std::string_view text = value.Text();
    // Without a blank the whole text is the name, and the triple is zero.
    const size_t blank = std::min(text.find(' '), text.size());
    return {FindBone(rig, text.substr(0, blank), value),
            ReadTriple(text.substr(std::min(blank + 1, text.size())), value)};
}

Rig::Bone ReadBone(const Rig& rig, const std::string& name, const Value& value) {
    Rig::Bone bone;
    bone.m_sName = bone.m_sShort = name;
    for (const auto& [key, field] : value.Members()) {
        if (key == "in") {
            // The bone itself is not in the rig yet, so it can hang only on one that stands above
            // it in the file.
            bone.m_iParent = FindBone(rig, field.Text(), field);
        } else if (key == "at") {
            // The file counts in hundredths of the unit used here: 9 becomes 0.09.
            bone.m_vOffset = Mirrored(ReadTriple(field.Text(), field)) * 0.01f;
        } else if (key == "follows") {
            std::tie(bone.m_iFollows, bone.m_vShare) = ReadBoneAndTriple(rig, field);
        } else if (key == "short") {
            bone.m_sShort = field.Text();
        } else {
            field.Fail("unknown field '" + key + "' of a bone");
        }
    }
    // Only the first bone may be without a parent, so every rig has exactly one root.
    if (!rig.m_pBones.empty() && bone.m_iParent < 0) value.Fail("bone '" + name + "' hangs on nothing");
    return bone;
}

Rig ReadRig(const std::string& name) {
    const Value file = Value::Load(AssetFolder() + "/clips/" + name + "/Rig.yaml");
    Rig rig;
    rig.m_sName = name;
    for (const auto& [bone, value] : file["bones"].Members()) rig.m_pBones.push_back(ReadBone(rig, bone, value));
    if (rig.m_pBones.empty() || rig.m_pBones.size() > kMaxBones) file.Fail("a rig has 1 to 32 bones");
    for (size_t i = 0; i < rig.m_pBones.size(); ++i) {
        std::string other = rig.m_pBones[i].m_sName;
        // "FootL" looks for "FootR" and the other way round. A bone that finds no partner is its
        // own mirror.
        if (other.back() == 'L' || other.back() == 'R') other.back() = other.back() == 'L' ? 'R' : 'L';
        const int found = rig.Find(other);
        rig.m_pBones[i].m_iMirror = found < 0 ? static_cast<int>(i) : found;
    }
    for (const Value& value : file["ground"].Items()) {
        const auto [bone, point] = ReadBoneAndTriple(rig, value);
        rig.m_pGroundPoints.push_back({bone, Mirrored(point) * 0.01f});
    }
    for (const auto& [group, bones] : file["groups"].Members()) {
        BoneMask mask = 0;
        for (const Value& bone : bones.Items()) mask |= BoneMask(1) << FindBone(rig, bone.Text(), bone);
        rig.m_pGroups.emplace_back(group, mask);
    }
    if (const Value* grip = file.Find("grip")) rig.m_vGrip = Mirrored(ReadTriple(grip->Text(), *grip)) * 0.01f;
    return rig;
}

}  // namespace

const Rig& Rig::Get(const std::string& name) {
    static std::map<std::string, std::unique_ptr<const Rig>> rigs;
    // The folder is part of the key, so a rig of the same name in another folder is read anew. The
    // pointers keep references valid while the map grows, and a read that throws leaves an empty
    // entry, to be tried again.
    std::unique_ptr<const Rig>& rig = rigs[AssetFolder() + "/" + name];
    if (!rig) rig = std::make_unique<const Rig>(ReadRig(name));
    return *rig;
}

std::vector<Transform*> BuildBones(const Rig& rig, Transform& model) {
    std::vector<Transform*> bones;
    const bool asTemplate = World::IsTemplate(model.GetObject());
    for (const Rig::Bone& bone : rig.m_pBones) {
        // The parent has already been built, as it comes earlier in the list. The result has the
        // order of m_pBones, so one index serves both.
        Transform* parent = bone.m_iParent < 0 ? &model : bones[static_cast<size_t>(bone.m_iParent)];
        Object* object = asTemplate ? World::CreateTemplate(bone.m_sName, parent) : World::Create(bone.m_sName, parent);
        object->GetTransform().SetLocalPosition(bone.m_vOffset);
        bones.push_back(&object->GetTransform());
    }
    return bones;
}

}  // namespace brakken
