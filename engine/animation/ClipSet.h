// Which clips a figure plays: those of its rig, changed by what it holds.
#pragma once

#include "engine/animation/Clip.h"
#include "engine/scene/Fields.h"

#include <map>
#include <string>

namespace brakken {

struct ClipSet {
    std::string m_sName;
    const Rig* m_pRig = nullptr;
    std::map<std::string, std::string> m_pClips;  // name in the state machine -> name of the clip to play instead

    const Clip* Find(const std::string& name) const;  // none when the rig has no such clip

    // From assets/animators/ClipSets.yaml. Fails with a ContentError.
    static const ClipSet& Get(const std::string& name);
    static std::vector<std::string> Names();
};

// In content a clip set is given by its name.
template <>
struct FieldTraits<const ClipSet*> {
    static void Read(const ClipSet*& field, const Value& value, ContentReader&);
    static void Copy(const ClipSet*& to, const ClipSet* const& from, const CopyMap&) { to = from; }
};

}  // namespace brakken
