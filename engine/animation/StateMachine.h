// What a figure can do and how it gets from one thing to another; shared by all figures that use it.
#pragma once

#include "engine/animation/ClipSet.h"

#include <array>
#include <map>
#include <string>
#include <vector>

namespace brakken {

// What a state shows: one clip, one of several by a parameter's value, or a mixture by one or two parameters.
struct Motion {
    enum class EKind : uint8_t { None, Clip, Choose, Blend };
    EKind m_eKind = EKind::None;
    int m_iClip = -1;                  // index into the machine's clip names
    std::array<int, 2> m_iBy{-1, -1};  // parameters
    std::vector<Vec2> m_pPlaces;       // of the parts, in terms of these parameters
    std::vector<Motion> m_pParts;
    std::vector<Vec2> m_pSlopes;  // for each pair of places: how a part's share falls off toward another
};

struct StateMachine {
    enum class EParameter : uint8_t { Float, Bool, Trigger };
    struct Parameter {
        EParameter m_eKind;
        int m_iName;
        float m_fDefault = 0;
        bool m_bEased = false;
    };
    struct State {
        std::string m_sName;
        int m_iName = 0;
        Motion m_Motion;
        float m_fSpeed = 1;     // negative: backwards
        int m_iSpeedBy = -1;    // parameter that scales it
        int m_iStepsBy = -1;    // parameter with the speed over ground, m/s, that its steps keep up with
        float m_fFade = 0.12f;  // seconds until only this state shows
        int m_iThen = -1;       // the state after its end; -1: it stays
        std::string m_sKeeps;   // group that the layers above leave alone meanwhile, such as legs in the saddle
    };
    struct Trigger {
        int m_iParameter;
        int m_iFrom;  // -1: any state
        int m_iTo;
    };
    // While a flag is (not) set, its state plays.
    struct While {
        int m_iParameter;
        bool m_bIs;
        int m_iState;
        bool m_bWaits;  // for an action's end
    };
    struct Layer {
        std::string m_sName;
        float m_fWeight = 1;
        std::string m_sBones;     // group of the rig; all when empty
        std::string m_sStanding;  // group that joins while the figure stands still in the first layer's rest state
        int m_iRest = 0;
        std::vector<State> m_pStates;
        std::vector<Trigger> m_pTriggers;
        std::vector<While> m_pWhiles;

        int Find(int nameHash) const;  // -1 for none
    };
    // The machine's clips and bones in the terms of one clip set.
    struct Binding {
        std::vector<const Clip*> m_pClips;
        std::vector<BoneMask> m_pBones;  // of each layer
        std::vector<BoneMask> m_pStanding;
        std::vector<BoneMask> m_pKept;  // by each state of the first layer
    };

    std::string m_sName;
    std::vector<Parameter> m_pParameters;
    std::vector<std::string> m_pParameterNames;
    std::vector<size_t> m_pEased;  // parameters whose changes mixtures follow gently
    std::vector<std::string> m_pClipNames;
    std::vector<Layer> m_pLayers;
    std::array<int, 2> m_iMoves{-1, -1};  // parameters that are 0 while the figure stands still

    int FindParameter(int nameHash) const;  // -1 for none
    const Binding& For(const ClipSet& clips) const;

    // From assets/animators/NAME.yaml. Fails with a ContentError.
    static const StateMachine& Get(const std::string& name);

private:
    friend struct MachineReader;
    std::array<int16_t, 256> m_pLookUp{};  // parameters by hash
    mutable std::map<const ClipSet*, Binding> m_pBindings;
};

template <>
struct FieldTraits<const StateMachine*> {
    static void Read(const StateMachine*& field, const Value& value, ContentReader&);
    static void Copy(const StateMachine*& to, const StateMachine* const& from, const CopyMap&) { to = from; }
};

}  // namespace brakken
