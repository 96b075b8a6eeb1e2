/*
 * Sets an animator up, returns it to its beginnings and keeps its parameters, layer weights and
 * solvers. Use binds a machine to a clip set, has Restart put the layers at rest and calls
 * FindBones when the rig differs. FindBones ties the rig's bones to transforms below the object,
 * whose rotations then live in m_pTurns until LeaveBones lets go. Parameters are looked up by name
 * but stored by the machine's index, so the value vectors must keep the machine's sizes.
 */
#include "engine/animation/Animator.h"

#include "engine/animation/Mix.h"
#include "engine/animation/Pose.h"
#include "engine/scene/Object.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace brakken {

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::Describe(Fields& f) {
    f("Machine", &Animator::m_pMachine);
    f("Clips", &Animator::m_pClips);
    f("Stride", &Animator::m_fStride);
    f("UnscaledTime", &Animator::m_bUnscaledTime);
}

void Animator::OnCreate() {
    Use(m_pMachine, m_pClips);
    // Use was given the clip set already in place and so found the same rig, which makes it skip
    // this search.
    FindBones();
}

void Animator::OnEnabled() {
    Restart();
    std::ranges::fill(m_fEased, 0.0f);
    for (size_t i = 0; i < m_fParameters.size(); ++i) {
        if (m_pMachine->m_pParameters[i].m_eKind == StateMachine::EParameter::Trigger) m_fParameters[i] = 0;
    }
    m_bFresh = true;
    AnimatorsInEffect().push_back(this);
}

void Animator::OnDisabled() {
    for (Layer& layer : m_pLayers) ++layer.m_iEntry;  // ends a step that is still running
    std::vector<Animator*>& all = AnimatorsInEffect();
    *std::ranges::find(all, this) = nullptr;  // its place is taken back after the walk over the list
}

// Bones are found by their names, wherever they hang below this object.
void Animator::FindBones() {
    // Bone 0 goes back to its rest before the rest is read again below; a shifted place would
    // otherwise become the new rest and change m_fSize.
    if (!m_pBones.empty() && m_pBones[0]) m_pBones[0]->SetLocalPosition(m_pRest[0]);
    LeaveBones();
    m_pRest.clear();
    m_bFresh = true;
    if (!m_pClips) return;
    const Rig& rig = *m_pClips->m_pRig;
    m_pBones.resize(rig.m_pBones.size());
    const std::function<void(Transform&)> visit = [&](Transform& transform) {
        for (Transform* child : transform.Children()) {
            for (size_t i = 0; i < m_pBones.size(); ++i) {
                if (!m_pBones[i] && child->GetObject().Name() == rig.m_pBones[i].m_sName) m_pBones[i] = child;
            }
            visit(*child);
        }
    };
    visit(GetTransform());
    // Sized before addresses into it are handed out, since a later resize could move the rotations
    // away from the bones that refer to them.
    m_pTurns.resize(m_pBones.size());
    for (size_t i = 0; i < m_pBones.size(); ++i) {
        if (Transform* bone = m_pBones[i]) {
            bone->KeepTurnIn(&m_pTurns[i]);
            const auto carries = [bone](const Transform* top) { return bone->IsBelow(*top); };
            if (std::ranges::none_of(m_pTops, carries)) m_pTops.push_back(bone);
        }
        m_pRest.push_back(m_pBones[i] ? m_pBones[i]->LocalPosition() : rig.m_pBones[i].m_vOffset);
    }
    // Bone 0 at a height of 0.9 against 1.0 in the rig gives 0.9. Without bones, or without height
    // in the rig, it is 1.
    m_fSize = m_pRest.empty() || rig.m_pBones[0].m_vOffset.y == 0 ? 1 : m_pRest[0].y / rig.m_pBones[0].m_vOffset.y;
    m_pShown.assign(m_pBones.size(), kNoRotation);
}

void Animator::LeaveBones() {
    for (size_t i = 0; i < m_pBones.size(); ++i) {
        Transform* bone = m_pBones[i];
        // Another animator may have taken the bone over since; then its rotation lives elsewhere
        // and is left alone.
        if (bone && &bone->LocalRotation() == &m_pTurns[i]) bone->KeepTurnIn(nullptr);
    }
    m_pBones.clear();
    m_pTops.clear();
}

void Animator::OnDestroy() {
    LeaveBones();
}

void Animator::Use(const StateMachine* machine, const ClipSet* clips) {
    // The old machine is still in place here, because Enter and StateOf read it while receivers
    // hear of the change. Without a machine there are no layers.
    for (size_t i = 0; i < m_pLayers.size(); ++i) {
        const int rest = m_pMachine->m_pLayers[i].m_iRest;
        if (m_pLayers[i].m_iState != rest) Enter(i, rest, 0);
    }
    const bool sameRig = m_pClips && clips && m_pClips->m_pRig == clips->m_pRig;
    m_pMachine = machine;
    m_pClips = clips;
    m_pBinding = machine && clips ? &machine->For(*clips) : nullptr;
    Restart();
    for (size_t i = 0; i < m_fParameters.size(); ++i) m_fParameters[i] = machine->m_pParameters[i].m_fDefault;
    if (!sameRig) FindBones();
}

// All layers at rest, without telling anybody; parameters stay.
void Animator::Restart() {
    const size_t layers = m_pMachine ? m_pMachine->m_pLayers.size() : 0;
    // Weights set by SetLayerWeight outlast a restart as long as the number of layers stays the
    // same.
    const bool isNew = m_pLayers.size() != layers;
    m_pLayers.resize(layers);
    m_fParameters.resize(m_pMachine ? m_pMachine->m_pParameters.size() : 0);
    m_fEased.resize(m_fParameters.size());
    for (size_t i = 0; i < m_pLayers.size(); ++i) {
        const StateMachine::Layer& from = m_pMachine->m_pLayers[i];
        Layer& layer = m_pLayers[i];
        // The count goes on instead of starting at 0, so that an Advance or Enter further up the
        // call stack notices that its state is gone.
        const uint32_t entry = layer.m_iEntry + 1;
        const float weight = isNew ? from.m_fWeight : layer.m_fWeight;
        layer = Layer();
        layer.m_bEntered = true;
        layer.m_iEntry = entry;
        layer.m_fWeight = weight;
        layer.m_iState = from.m_iRest;
        layer.m_fFadeLeft = StateOf(i).m_fFade;
    }
    // No two figures breathe or march in step.
    static float s_fPhase = 0;
    const Clip* clip = layers && m_pBinding ? MixOf(0).Heaviest() : nullptr;
    // The phase is shared by all animators: 0.618, then 0.236, then 0.854 and so on, which spreads
    // figures over the loop.
    if (clip && clip->m_bLoops) m_pLayers[0].m_fAt = s_fPhase = std::fmod(s_fPhase + 0.618f, 1.0f);
}

void Animator::SetParameter(int name, float value) {
    const int index = m_pMachine ? m_pMachine->FindParameter(name) : -1;
    if (index < 0) return;
    const auto parameter = static_cast<size_t>(index);
    m_fParameters[parameter] = value;
    // A reset raises this too; it is a hint that Step checks against the values.
    m_bTriggered |= m_pMachine->m_pParameters[parameter].m_eKind == StateMachine::EParameter::Trigger;
}

float Animator::GetFloat(int name) const {
    const int index = m_pMachine ? m_pMachine->FindParameter(name) : -1;
    return index < 0 ? 0 : m_fParameters[static_cast<size_t>(index)];
}

std::span<const std::string> Animator::ParameterNames() const {
    return m_pMachine ? std::span<const std::string>(m_pMachine->m_pParameterNames) : std::span<const std::string>();
}

const StateMachine::State& Animator::StateOf(size_t layer) const {
    return m_pMachine->m_pLayers[layer].m_pStates[static_cast<size_t>(m_pLayers[layer].m_iState)];
}

float Animator::EasedValue(int parameter) const {
    if (parameter < 0) return 0;
    const auto index = static_cast<size_t>(parameter);
    return m_pMachine->m_pParameters[index].m_bEased ? m_fEased[index] : m_fParameters[index];
}

void Animator::SetLayerWeight(int layer, float weight) {
    const auto i = static_cast<size_t>(layer);
    if (i >= m_pLayers.size() || m_pLayers[i].m_fWeight == weight) return;
    m_pLayers[i].m_fWeight = weight;
    // A running fade is lengthened but not cut short: 0.1 left and a fade of 0.3 give 0.3.
    m_pLayers[i].m_fFadeLeft = std::max(m_pLayers[i].m_fFadeLeft, StateOf(i).m_fFade);
}

void Animator::AddSolver(PoseSolver* solver) {
    if (std::ranges::find(m_pSolvers, solver) != m_pSolvers.end()) return;
    const auto before = [](const PoseSolver* a, const PoseSolver* b) { return a->Order() < b->Order(); };
    // Solvers of equal order stay in the order in which they were added.
    m_pSolvers.insert(std::ranges::upper_bound(m_pSolvers, solver, before), solver);
}

void Animator::RemoveSolver(PoseSolver* solver) {
    std::erase(m_pSolvers, solver);
}

}  // namespace brakken
