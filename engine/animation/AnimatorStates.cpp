// States, triggers, time and events.
#include "engine/animation/Animator.h"
#include "engine/animation/Mix.h"
#include "engine/platform/Log.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

// What game code throws ends its own call only: the state machine goes on.
template <class F>
void Tell(const Animator& animator, const F& call) {
    try {
        call();
    } catch (const std::exception& error) {
        Log::Error(Whose(animator), error);
    }
}

// Share of each part of a mixture: falls off toward every other part's place.
void WeighParts(const Motion& motion, const Vec2& at, std::array<float, ClipMix::kMost>& weights) {
    float sum = 0;
    const size_t count = std::min(motion.m_pParts.size(), ClipMix::kMost);
    for (size_t i = 0; i < count; ++i) {
        float weight = 1;
        const Vec2 way = at - motion.m_pPlaces[i];
        const Vec2* slopes = &motion.m_pSlopes[i * motion.m_pParts.size()];
        // The strictest neighbour decides: a way of (0.25, 0) against a slope of (1, 0) leaves
        // 0.75, and no neighbour can raise it above 1.
        for (size_t k = 0; k < count && weight > 0; ++k) weight = std::min(weight, 1 - glm::dot(way, slopes[k]));
        weights[i] = std::max(weight, 0.0f);
        sum += weights[i];
    }
    // Here all weights are 0; the first part takes over and the division stays defined.
    if (sum <= 0) weights[0] = sum = 1;
    for (size_t i = 0; i < count; ++i) weights[i] /= sum;
}

}  // namespace

// Walks the tree of motions down to its clips and gives each its share of the mixture. Shares
// multiply on the way: half of a part that has 0.6 counts 0.3. A clip that the binding lacks adds
// nothing.
void Animator::AddParts(const Motion& motion, float weight, ClipMix& mix) const {
    const auto value = [&](int part) {
        const int index = motion.m_iBy[static_cast<size_t>(part)];
        return index < 0 ? 0 : m_fParameters[static_cast<size_t>(index)];
    };
    switch (motion.m_eKind) {
        case Motion::EKind::None:
            return;
        case Motion::EKind::Clip: {
            const Clip* clip = m_pBinding->m_pClips[static_cast<size_t>(motion.m_iClip)];
            if (clip) mix.Add(*clip, weight);
            return;
        }
        case Motion::EKind::Choose: {
            const auto distance = [wanted = Vec2(value(0), value(1))](const Vec2& place) {
                return glm::dot(place - wanted, place - wanted);
            };
            const auto nearest = std::ranges::min_element(motion.m_pPlaces, {}, distance) - motion.m_pPlaces.begin();
            // Nested choices become digits of base 64, with 1 added so that 0 means nothing was
            // chosen: part 2 and within it part 0 give 3 * 64 + 1 = 193. Advance compares this
            // number to see a new choice.
            mix.m_iChosen = mix.m_iChosen * 64 + static_cast<int>(nearest) + 1;
            return AddParts(motion.m_pParts[static_cast<size_t>(nearest)], weight, mix);
        }
        case Motion::EKind::Blend: {
            std::array<float, ClipMix::kMost> weights;
            WeighParts(motion, {EasedValue(motion.m_iBy[0]), EasedValue(motion.m_iBy[1])}, weights);
            for (size_t i = 0; i < std::min(motion.m_pParts.size(), ClipMix::kMost); ++i) {
                if (weights[i] > 0.001f) AddParts(motion.m_pParts[i], weight * weights[i], mix);
            }
            return;
        }
    }
}

ClipMix Animator::MixOf(size_t layer) const {
    ClipMix mix;
    if (m_pBinding) AddParts(StateOf(layer).m_Motion, 1, mix);
    return mix;
}

// Passes a second; negative when a parameter runs it backwards.
float Animator::RateOf(const StateMachine::State& state, const ClipMix& mix) const {
    if (state.m_iStepsBy >= 0 && mix.m_fStepShare > 0.01f) {
        // Feet stay where they stand, as far as that looks natural.
        constexpr float kSlowest = 0.4f, kFastest = 1.6f;
        const float usual = mix.m_fStepShare / mix.m_fStepLength;
        const float speed = m_fParameters[static_cast<size_t>(state.m_iStepsBy)];
        const float covers = std::max(glm::length(mix.m_vCovers) * m_fSize, 0.01f);
        // At a speed of 1.5, steps that cover 1.2 and a usual rate of 1 this gives 1.25 passes a
        // second; a speed of 3 would want 2.5 and is held at 1.6.
        return std::clamp(speed / covers, kSlowest * usual, kFastest * usual);
    }
    const bool scaled = state.m_iSpeedBy >= 0;
    const float length = scaled ? mix.m_fPacedLength : mix.m_fLength;
    // The sign of m_fSpeed is dropped here and read again in Advance, where it silences events; a
    // negative rate comes from the parameter.
    const float speed = std::abs(state.m_fSpeed) * (scaled ? m_fParameters[static_cast<size_t>(state.m_iSpeedBy)] : 1);
    return length > 0 ? speed / length : 0;
}

int Animator::State(int layer) const {
    const auto i = static_cast<size_t>(layer);
    return i < m_pLayers.size() ? StateOf(i).m_iName : 0;
}

Animator::Current Animator::CurrentState(int index) const {
    const auto i = static_cast<size_t>(index);
    if (i >= m_pLayers.size()) return {};
    const ClipMix mix = MixOf(i);
    const float rate = std::abs(RateOf(StateOf(i), mix));
    const Layer& layer = m_pLayers[i];
    // Two full passes and a quarter read as 2.25. A rate of 0.5 makes a pass of 2 seconds; at a
    // rate of 0 the mixture's own length is reported.
    return {StateOf(i).m_iName, static_cast<float>(layer.m_iPass) + layer.m_fAt, rate > 0 ? 1 / rate : mix.m_fLength};
}

bool Animator::IsBlending(int layer) const {
    const auto i = static_cast<size_t>(layer);
    return i < m_pLayers.size() && m_pLayers[i].m_fFadeLeft > 0;
}

void Animator::Play(int state, int index, float normalizedTime) {
    const auto i = static_cast<size_t>(index);
    const int found = i < m_pLayers.size() ? m_pMachine->m_pLayers[i].Find(state) : -1;
    if (found >= 0) Enter(i, found, normalizedTime);
}

void Animator::Attach(int layer, int state, std::unique_ptr<StateReceiver> receiver) {
    m_pAttached.push_back({layer, state, std::move(receiver)});
}

void Animator::Enter(size_t index, int state, float normalizedTime) {
    const int old = StateOf(index).m_iName;
    // False when an OnExit receiver changed the state before the last one was announced; that
    // state gets no OnExit, as it had no OnEnter.
    const bool leaves = m_pLayers[index].m_bEntered;
    Layer& layer = m_pLayers[index];
    layer.m_iState = state;
    layer.m_bEntered = false;
    layer.m_iPass = static_cast<int>(std::floor(normalizedTime));
    layer.m_fAt = normalizedTime - std::floor(normalizedTime);
    // Makes Advance treat this as a start, so that an event right at the starting place still
    // comes.
    layer.m_pEventClip = nullptr;
    layer.m_fFadeLeft = StateOf(index).m_fFade;
    layer.m_iShown = 0;
    const uint32_t entry = ++layer.m_iEntry;
    const int now = StateOf(index).m_iName;
    // A receiver may change the state again, which then is told of, not this one.
    const auto tell = [&](int name, auto call) {
        for (size_t i = 0; i < m_pAttached.size(); ++i) {
            if (m_pAttached[i].m_iLayer != static_cast<int>(index) || m_pAttached[i].m_iState != name) continue;
            StateReceiver& receiver = *m_pAttached[i].m_pReceiver;
            Tell(*this, [&] { call(receiver); });
            // The call may have swapped the machine or entered another state, so the layer is
            // looked up anew and its count compared.
            if (m_pLayers.size() <= index || m_pLayers[index].m_iEntry != entry) return false;
        }
        return true;
    };
    if (leaves && !tell(old, [&](StateReceiver& r) { r.OnExit(*this, static_cast<int>(index)); })) return;
    // Set before the calls, so that a change made inside OnEnter sends OnExit for this state
    // first.
    m_pLayers[index].m_bEntered = true;
    tell(now, [&](StateReceiver& r) { r.OnEnter(*this, static_cast<int>(index)); });
}

// Follows one trigger or flag; true when the state changed.
bool Animator::ChangeState(size_t index) {
    const StateMachine::Layer& machine = m_pMachine->m_pLayers[index];
    const int current = m_pLayers[index].m_iState;
    const bool acts = StateOf(index).m_iThen >= 0;
    const StateMachine::While* holds = nullptr;
    bool heldHere = false;
    // The first rule whose parameter matches wins. heldHere notes whether some rule, matching or
    // not, belongs to the current state.
    for (const StateMachine::While& rule : machine.m_pWhiles) {
        heldHere = heldHere || rule.m_iState == current;
        if (!holds && (m_fParameters[static_cast<size_t>(rule.m_iParameter)] != 0) == rule.m_bIs) holds = &rule;
    }
    // A waiting rule gives way while the current state leads on to another by itself.
    const bool forced = holds && !(holds->m_bWaits && acts);
    for (const StateMachine::Trigger& trigger : machine.m_pTriggers) {
        if (!m_bTriggered) break;
        float& set = m_fParameters[static_cast<size_t>(trigger.m_iParameter)];
        if (set == 0 || (trigger.m_iFrom >= 0 && trigger.m_iFrom != current)) continue;
        // Used up before Enter, whose receivers may set it again or replace the parameters. Under
        // a forcing rule it is used up too, without effect.
        set = 0;
        if (forced) continue;
        Enter(index, trigger.m_iTo, 0);
        return true;
    }
    // A forcing rule stays in or moves to its own state. Without one, a state that belongs to a
    // rule falls back to rest: current 3, held by a parameter that has turned 0, goes to m_iRest.
    // A state that no rule names stays.
    if (forced ? holds->m_iState == current : !heldHere || current == machine.m_iRest) return false;
    Enter(index, forced ? holds->m_iState : machine.m_iRest, 0);
    return true;
}

void Animator::SendEvent(int value) {
    const auto& components = GetObject().Components();
    for (size_t i = 0; i < components.size(); ++i) {
        if (!components[i]->IsInEffect()) continue;
        if (auto* listener = Object::As<AnimationListener>(components[i].get())) {
            Tell(*this, [&] { listener->OnClipEvent(value); });
        }
    }
}

// Goes from event to event, for each of them may hold the clip or change the state.
void Animator::Advance(size_t index, float seconds) {
    const uint32_t entry = m_pLayers[index].m_iEntry;
    // The limit ends a frame that is far longer than its clip: an eventless loop of 0.01 seconds
    // gets through about 1 second, and the rest is dropped.
    for (int steps = 0; steps < 100; ++steps) {
        Layer& layer = m_pLayers[index];
        const StateMachine::State& state = StateOf(index);
        const ClipMix mix = MixOf(index);
        const Clip* clip = mix.Heaviest();
        if (!clip) {
            if (state.m_iThen >= 0) Enter(index, state.m_iThen, 0);
            return;
        }
        if (layer.m_iShown != mix.m_iChosen) {
            if (layer.m_iShown) layer.m_fFadeLeft = state.m_fFade;
            layer.m_iShown = mix.m_iChosen;
        }
        const float rate = RateOf(state, mix);
        if (rate < 0) {
            // Backwards there are no events and no passes: from 0.1, at a rate of -1 for 0.3
            // seconds, the place wraps to 0.8.
            const float at = layer.m_fAt + rate * seconds;
            layer.m_fAt = at - std::floor(at);
            return;
        }
        if (layer.m_pEventClip != clip) {
            const bool isStart = !layer.m_pEventClip;
            layer.m_pEventClip = clip;
            layer.m_iNextEvent = 0;
            // At a start an event at the very place is still due. When another clip becomes the
            // heaviest midway it counts as past, so that the same moment does not speak twice.
            while (layer.m_iNextEvent < clip->m_pEvents.size() &&
                   (isStart ? clip->m_pEvents[layer.m_iNextEvent].m_fAt < layer.m_fAt
                            : clip->m_pEvents[layer.m_iNextEvent].m_fAt <= layer.m_fAt)) {
                ++layer.m_iNextEvent;
            }
        }
        if (rate == 0) return;
        const bool speaks = state.m_fSpeed > 0 && layer.m_iNextEvent < clip->m_pEvents.size();
        const float next = speaks ? clip->m_pEvents[layer.m_iNextEvent].m_fAt : 1;
        const float needed = (next - layer.m_fAt) / rate;
        if (needed > seconds) {
            layer.m_fAt += rate * seconds;
            return;
        }
        seconds -= std::max(needed, 0.0f);
        layer.m_fAt = std::max(next, layer.m_fAt);
        if (speaks) {
            SendEvent(clip->m_pEvents[layer.m_iNextEvent++].m_iValue);
            // Disabling the animator in a handler raises the count as well, and so ends the walk
            // here.
            if (m_pLayers.size() <= index || m_pLayers[index].m_iEntry != entry) return;
            continue;
        }
        // Time left over in this frame is not passed on to the next state.
        if (state.m_iThen >= 0) return Enter(index, state.m_iThen, 0);
        // A clip that plays once stays at 1 and comes back to this point in later frames.
        if (!clip->m_bLoops) return;
        layer.m_fAt = 0;
        ++layer.m_iPass;
        layer.m_iNextEvent = 0;
    }
}

void Animator::Step(float seconds) {
    if (!m_pBinding) return;
    const auto isSet = [&](const StateMachine::Parameter& parameter) {
        return parameter.m_eKind == StateMachine::EParameter::Trigger &&
               m_fParameters[static_cast<size_t>(&parameter - m_pMachine->m_pParameters.data())] != 0;
    };
    m_bTriggered = m_bTriggered && std::ranges::any_of(m_pMachine->m_pParameters, isSet);
    for (const size_t i : m_pMachine->m_pEased) {
        // At 60 frames a second a fifth of the gap closes each frame, 12 / 60; the cap stops
        // overshoot once a frame lasts longer than 1/12 second.
        m_fEased[i] += (m_fParameters[i] - m_fEased[i]) * (m_bFresh ? 1 : std::min(1.0f, seconds * 12));
    }
    for (size_t i = 0; i < m_pLayers.size() && IsInEffect(); ++i) {
        // Bounds rules that would send a layer around in circles within one frame.
        constexpr int kMostChanges = 4;
        const auto change = [&] {
            for (int n = 0; n < kMostChanges && i < m_pLayers.size() && ChangeState(i); ++n) {
            }
        };
        change();
        if (i >= m_pLayers.size() || !IsInEffect()) return;
        const uint32_t entry = m_pLayers[i].m_iEntry;
        Advance(i, seconds);
        if (i >= m_pLayers.size() || !IsInEffect()) return;
        // The clip's end or an event changed the state, so flags and triggers get their say in
        // this same frame, without more time passing.
        if (m_pLayers[i].m_iEntry != entry) change();
    }
}

}  // namespace brakken
