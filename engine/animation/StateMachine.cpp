/*
 * Reads a state machine from its YAML file and keeps one shared copy for each path. MachineReader
 * turns names into indices as it goes, so whatever is named must be read before what names it:
 * parameters before layers, and a layer's states before its triggers and rules. Clips and bone
 * groups stay names until For resolves them against one clip set and stores the result. Parameters
 * are found by name hash through a small open-addressed table, which AddParameter fills and
 * FindParameter searches with the same steps.
 */
#include "engine/animation/StateMachine.h"

#include "engine/animation/NameHash.h"
#include "engine/scene/Templates.h"

#include <algorithm>
#include <memory>

namespace brakken {

namespace {

// The shift keeps the top 8 bits of the product, 0 to 255, which matches the 256 places of
// m_pLookUp; one cannot change without the other. The cast makes the multiplication wrap as
// unsigned instead of overflowing.
constexpr size_t Slot(int nameHash) {
    return static_cast<uint32_t>(nameHash) * 2654435769u >> 24;
}

}  // namespace

// Fills a machine that nobody else uses yet. Problems are reported through Fail on the value
// concerned, so the message can belong to its place in the file.
struct MachineReader {
    StateMachine& m_Machine;

    void Read(const Value& file) {
        Expect(file, {"floats", "bools", "eased", "moves", "layers"});
        for (const auto& [name, value] : file["floats"].Members()) {
            // The name is 0 only for now: AddParameter puts the hash in.
            AddParameter(name, {StateMachine::EParameter::Float, 0, value.ToFloat()}, value);
        }
        for (const auto& [name, value] : file["bools"].Members()) {
            AddParameter(name, {StateMachine::EParameter::Bool, 0, value.ToBool() ? 1.0f : 0.0f}, value);
        }
        for (const Value& name : file["eased"].Items()) {
            // Eased parameters and moves are looked up before the layers add their triggers, so
            // they can name only floats and bools.
            m_Machine.m_pEased.push_back(static_cast<size_t>(Parameter(name)));
            m_Machine.m_pParameters[m_Machine.m_pEased.back()].m_bEased = true;
        }
        const auto& moves = file["moves"].Items();
        // Entries after the second are not read, and a missing one leaves its index at -1.
        for (size_t i = 0; i < std::min<size_t>(moves.size(), 2); ++i) m_Machine.m_iMoves[i] = Parameter(moves[i]);
        for (const Value& layer : file["layers"].Items()) m_Machine.m_pLayers.push_back(ReadLayer(layer));
        if (m_Machine.m_pLayers.empty()) file.Fail("a state machine has layers");
    }

private:
    // Stops a misspelt field from being passed over in silence. A field that is missing is no
    // error here.
    static void Expect(const Value& value, std::initializer_list<std::string_view> names) {
        for (const auto& [name, member] : value.Members()) {
            if (std::ranges::find(names, name) == names.end()) member.Fail("unknown field '" + name + "'");
        }
    }

    void AddParameter(const std::string& name, StateMachine::Parameter parameter, const Value& place) {
        parameter.m_iName = NameHash(name);
        // Compares hashes, so two different names with the same hash are refused as well; later
        // look-ups could not tell them apart.
        if (m_Machine.FindParameter(parameter.m_iName) >= 0) place.Fail("there are two parameters '" + name + "'");
        size_t slot = Slot(parameter.m_iName);
        while (m_Machine.m_pLookUp[slot]) slot = (slot + 1) % m_Machine.m_pLookUp.size();
        m_Machine.m_pParameters.push_back(parameter);
        m_Machine.m_pParameterNames.push_back(name);
        // Holds the index plus one, because 0 marks a free slot: the first parameter is stored as
        // 1.
        m_Machine.m_pLookUp[slot] = static_cast<int16_t>(m_Machine.m_pParameters.size());
        // Allows 128 parameters in 256 slots. The free half keeps the chains short and makes sure
        // that a search for an unknown name meets an empty slot and ends.
        if (m_Machine.m_pParameters.size() > m_Machine.m_pLookUp.size() / 2) place.Fail("too many parameters");
    }

    int Parameter(const Value& name) const {
        const int found = m_Machine.FindParameter(NameHash(name.Text()));
        if (found < 0) name.Fail("there is no parameter '" + name.Text() + "'");
        return found;
    }

    static int FindState(const StateMachine::Layer& layer, const std::string& name, const Value& place) {
        const int found = layer.Find(NameHash(name));
        if (found < 0) place.Fail("layer " + layer.m_sName + " has no state '" + name + "'");
        return found;
    }

    // States and actions share one list and one set of names. All of them are added before rest,
    // then, triggers and rules are resolved, so these can point to states that come later in the
    // file.
    StateMachine::Layer ReadLayer(const Value& value) {
        Expect(value, {"name", "weight", "bones", "standing", "rest", "states", "actions", "triggers", "while"});
        StateMachine::Layer layer;
        layer.m_sName = value["name"].Text();
        if (const Value* weight = value.Find("weight")) layer.m_fWeight = weight->ToFloat();
        layer.m_sBones = value["bones"].Text();
        layer.m_sStanding = value["standing"].Text();
        for (const auto& [name, state] : value["states"].Members()) AddState(layer, name, state);
        // Everything from this index on is an action, which is how the loop below finds those that
        // need a following state.
        const size_t lasting = layer.m_pStates.size();
        for (const auto& [name, state] : value["actions"].Members()) AddState(layer, name, state);
        layer.m_iRest = FindState(layer, value["rest"].Text(), value);
        for (size_t i = lasting; i < layer.m_pStates.size(); ++i) {
            const Value& then = value["actions"][layer.m_pStates[i].m_sName]["then"];
            // An action without "then" goes back to the rest state; lasting states keep -1 and
            // stay.
            layer.m_pStates[i].m_iThen = then.IsNone() ? layer.m_iRest : FindState(layer, then.Text(), then);
        }
        for (const Value& trigger : value["triggers"].Items()) AddTrigger(layer, trigger);
        for (const Value& rule : value["while"].Items()) {
            Expect(rule, {"is", "isNot", "play", "waits"});
            const Value* is = rule.Find("is");
            // If a rule has both "is" and "isNot", "is" counts and the other is not read.
            const Value& flag = is ? *is : rule["isNot"];
            const Value* waits = rule.Find("waits");
            layer.m_pWhiles.push_back({Parameter(flag), is != nullptr, FindState(layer, rule["play"].Text(), rule),
                                       waits && waits->ToBool()});
        }
        return layer;
    }

    void AddState(StateMachine::Layer& layer, const std::string& name, const Value& value) {
        // AddTrigger splits at the first "To", so a state called "GoToBed" would be cut in the
        // wrong place.
        if (name.find("To") != std::string::npos) value.Fail("'To' parts the two states in a trigger's name");
        if (layer.Find(NameHash(name)) >= 0) value.Fail("there are two states '" + name + "'");
        Expect(value, {"clip", "choose", "blend", "of", "speed", "speedBy", "stepsBy", "fade", "then", "keeps"});
        StateMachine::State state;
        state.m_sName = name;
        state.m_iName = NameHash(name);
        state.m_Motion = ReadMotion(value);
        state.m_sKeeps = value["keeps"].Text();
        if (const Value* speed = value.Find("speed")) state.m_fSpeed = speed->ToFloat();
        if (const Value* by = value.Find("speedBy")) state.m_iSpeedBy = Parameter(*by);
        if (const Value* by = value.Find("stepsBy")) state.m_iStepsBy = Parameter(*by);
        if (const Value* fade = value.Find("fade")) state.m_fFade = fade->ToFloat();
        layer.m_pStates.push_back(std::move(state));
    }

    // "IdleToSkillA", "AnyStateToBeHit": from which state to which.
    void AddTrigger(StateMachine::Layer& layer, const Value& value) {
        const std::string& name = value.Text();
        // For "IdleToSkillA" this finds 4: the first four letters give "Idle", and the text from 4
        // + 2 on gives "SkillA".
        const size_t to = name.find("To");
        if (to == std::string::npos) value.Fail("a trigger is named after two states: 'IdleToJump'");
        const std::string from = name.substr(0, to);
        StateMachine::Trigger trigger;
        trigger.m_iFrom = from == "AnyState" ? -1 : FindState(layer, from, value);
        trigger.m_iTo = FindState(layer, name.substr(to + 2), value);
        // The whole name becomes a parameter of the machine, not of the layer, so two layers
        // cannot both have a trigger of the same name.
        AddParameter(name, {StateMachine::EParameter::Trigger, 0}, value);
        trigger.m_iParameter = m_Machine.FindParameter(NameHash(name));
        layer.m_pTriggers.push_back(trigger);
    }

    // A clip used by several states is listed once, and they share its index. For fills its clips
    // in the same order, so the index holds for each clip set.
    int ClipIndex(const std::string& name) {
        std::vector<std::string>& names = m_Machine.m_pClipNames;
        const auto found = std::ranges::find(names, name);
        if (found != names.end()) return static_cast<int>(found - names.begin());
        names.push_back(name);
        return static_cast<int>(names.size()) - 1;
    }

    // A single parameter leaves the second index at -1.
    std::array<int, 2> ReadBy(const Value& value) const {
        if (value.IsText()) return {Parameter(value), -1};
        if (value.Items().size() != 2) value.Fail("expected one or two parameters");
        return {Parameter(value.Items()[0]), Parameter(value.Items()[1])};
    }

    // Calls itself for the parts, so a mixture can hold further mixtures. A part may be just a
    // clip's name; if several kinds are given, "clip" goes before "choose" and "choose" before
    // "blend".
    Motion ReadMotion(const Value& value) {
        Motion motion;
        if (value.IsText() || value.Find("clip")) {
            motion.m_eKind = Motion::EKind::Clip;
            motion.m_iClip = ClipIndex(value.IsText() ? value.Text() : value["clip"].Text());
        } else if (const Value* choose = value.Find("choose")) {
            motion.m_eKind = Motion::EKind::Choose;
            motion.m_iBy = ReadBy(*choose);
        } else if (const Value* blend = value.Find("blend")) {
            motion.m_eKind = Motion::EKind::Blend;
            motion.m_iBy = ReadBy(*blend);
        }
        if (motion.m_eKind == Motion::EKind::None || motion.m_eKind == Motion::EKind::Clip) return motion;
        for (const auto& [place, part] : value["of"].Members()) {
            // The key is the part's place; only x and y of the triple are kept, for the two
            // parameters.
            motion.m_pPlaces.emplace_back(ReadTriple(place, part));
            motion.m_pParts.push_back(ReadMotion(part));
        }
        if (motion.m_pParts.empty()) value.Fail("there is nothing to choose from");
        for (const Vec2& from : motion.m_pPlaces) {
            for (const Vec2& to : motion.m_pPlaces) {
                const Vec2 way = to - from;
                const float square = glm::dot(way, way);
                // A flat table, row "from" and column "to", so the pair is at from * count + to.
                // From place 0 to place 4 the slope is 4 / 16 = 0.25: times the distance from the
                // first place it gives 0 there and 1 at the other. Equal places, including a place
                // with itself, get 0 instead of a division by zero.
                motion.m_pSlopes.push_back(square > 0 ? way / square : Vec2(0));
            }
        }
        return motion;
    }
};

int StateMachine::Layer::Find(int nameHash) const {
    for (size_t i = 0; i < m_pStates.size(); ++i) {
        if (m_pStates[i].m_iName == nameHash) return static_cast<int>(i);
    }
    return -1;
}

int StateMachine::FindParameter(int nameHash) const {
    // Walks on from the hash's own slot until one is empty. This works because parameters are
    // never taken out, which would leave gaps in a chain.
    for (size_t slot = Slot(nameHash); m_pLookUp[slot]; slot = (slot + 1) % m_pLookUp.size()) {
        const int index = m_pLookUp[slot] - 1;
        if (m_pParameters[static_cast<size_t>(index)].m_iName == nameHash) return index;
    }
    return -1;
}

// The address of the clip set is the key, so a set has to stay where it is while the machine is
// used. References handed out stay valid when more bindings are added, as a map does not move its
// entries.
const StateMachine::Binding& StateMachine::For(const ClipSet& clips) const {
    const auto known = m_pBindings.find(&clips);
    if (known != m_pBindings.end()) return known->second;
    Binding binding;
    for (const std::string& name : m_pClipNames) binding.m_pClips.push_back(clips.Find(name));
    for (const Layer& layer : m_pLayers) {
        // A layer without a group gets all 32 bits, not an empty mask.
        binding.m_pBones.push_back(layer.m_sBones.empty() ? ~BoneMask(0) : clips.m_pRig->Group(layer.m_sBones));
        binding.m_pStanding.push_back(clips.m_pRig->Group(layer.m_sStanding));
    }
    // Needs at least one layer, which Read has made sure of.
    for (const State& state : m_pLayers.front().m_pStates) {
        binding.m_pKept.push_back(clips.m_pRig->Group(state.m_sKeeps));
    }
    return m_pBindings.emplace(&clips, std::move(binding)).first->second;
}

const StateMachine& StateMachine::Get(const std::string& name) {
    static std::map<std::string, std::unique_ptr<const StateMachine>> machines;
    const std::string path = AssetFolder() + "/animators/" + name + ".yaml";
    std::unique_ptr<const StateMachine>& machine = machines[path];
    if (!machine) {
        auto made = std::make_unique<StateMachine>();
        made->m_sName = name;
        MachineReader{*made}.Read(Value::Load(path));
        // Stored only after reading has succeeded: after a failure the entry is still empty, and
        // the next call tries again.
        machine = std::move(made);
    }
    return *machine;
}

void FieldTraits<const StateMachine*>::Read(const StateMachine*& field, const Value& value, ContentReader&) {
    // Empty text means no machine; anything else loads it now, so a faulty machine file shows up
    // when the field is read.
    field = value.Text().empty() ? nullptr : &StateMachine::Get(value.Text());
}

}  // namespace brakken
