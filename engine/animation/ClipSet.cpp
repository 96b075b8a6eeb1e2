/*
 * Loads the clip sets of the asset folder on first use and tells which clip a figure plays for a
 * name. AllSets parses the YAML file and keeps the result, which Get, Names and the field reader
 * share. A set can start as a copy of one above it, then change its rig or single clips.
 */
#include "engine/animation/ClipSet.h"

#include "engine/scene/Templates.h"

namespace brakken {

namespace {

using Sets = std::map<std::string, ClipSet>;

// Sets are kept for each asset folder, so a change of folder reads the other file, while
// references into the earlier sets stay valid.
const Sets& AllSets() {
    static std::map<std::string, Sets> folders;
    const auto known = folders.find(AssetFolder());
    if (known != folders.end()) return known->second;
    Sets sets;
    const Value file = Value::Load(AssetFolder() + "/animators/ClipSets.yaml");
    for (const auto& [name, value] : file.Members()) {
        ClipSet set;
        if (const Value* like = value.Find("like")) {
            const auto parent = sets.find(like->Text());
            if (parent == sets.end()) like->Fail("there is no clip set '" + like->Text() + "' above");
            set = parent->second;
        }
        set.m_sName = name;
        if (const Value* rig = value.Find("rig")) set.m_pRig = &Rig::Get(rig->Text());
        if (!set.m_pRig) value.Fail("clip set '" + name + "' has no rig");
        for (const auto& [slot, clip] : value["clips"].Members()) {
            // Loads the clip now, so that a wrong name fails here and not while a figure plays.
            if (!FindClip(*set.m_pRig, clip.Text())) clip.Fail("there is no clip '" + clip.Text() + "'");
            set.m_pClips[slot] = clip.Text();
        }
        sets.emplace(name, std::move(set));
    }
    return folders[AssetFolder()] = std::move(sets);
}

}  // namespace

// A name that the set does not replace goes to the rig's clips unchanged.
const Clip* ClipSet::Find(const std::string& name) const {
    const auto found = m_pClips.find(name);
    return FindClip(*m_pRig, found == m_pClips.end() ? name : found->second);
}

const ClipSet& ClipSet::Get(const std::string& name) {
    const auto found = AllSets().find(name);
    if (found == AllSets().end()) throw ContentError("there is no clip set '" + name + "'");
    return found->second;
}

std::vector<std::string> ClipSet::Names() {
    std::vector<std::string> names;
    for (const auto& [name, set] : AllSets()) names.push_back(name);
    return names;
}

void FieldTraits<const ClipSet*>::Read(const ClipSet*& field, const Value& value, ContentReader&) {
    field = nullptr;
    if (value.Text().empty()) return;
    // Checked before Get, so that the failure is reported through the value that holds the name.
    if (!AllSets().contains(value.Text())) value.Fail("there is no clip set '" + value.Text() + "'");
    field = &ClipSet::Get(value.Text());
}

}  // namespace brakken
