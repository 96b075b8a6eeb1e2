// From clips to bones.
#include "engine/animation/Animator.h"
#include "engine/animation/Mix.h"
#include "engine/animation/Ragdoll.h"
#include "engine/animation/Solvers.h"
#include "engine/math/Four.h"
#include "engine/platform/Ahead.h"
#include "engine/platform/Parallel.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

// A sum of turns that cancel out has no direction to keep, so below a length of about 0.0001 it
// becomes no rotation instead of a division by zero.
Four Normalize(const Four& turn) {
    const Four squares = turn * turn;
    const float square = (squares[3] + squares[0]) + (squares[1] + squares[2]);
    return square > 1e-8f ? turn * (1 / std::sqrt(square)) : Four{0, 0, 0, 1};
}

}  // namespace

// Adds a layer to the pose, for the bones that are its own.
void Animator::AddLayer(size_t index, float still, Pose& pose) const {
    const Layer& layer = m_pLayers[index];
    // Layers are added from the lowest up, and each one moves the pose from what those below it
    // left towards its own clips by its weight.
    if (layer.m_fWeight <= 0) return;
    const ClipMix mix = MixOf(index);
    const Clip* heaviest = mix.Heaviest();
    if (!heaviest) return;

    const size_t bones = m_pBones.size();
    // Bones that the state of layer 0 keeps for itself are taken from all higher layers; layer 0
    // itself gives up none.
    const BoneMask kept = index ? m_pBinding->m_pKept[static_cast<size_t>(m_pLayers[0].m_iState)] : 0;
    const BoneMask walking = heaviest->m_bWalks ? m_pBinding->m_pStanding[index] : 0;
    // The masks come from the heaviest clip alone, even where lighter clips in the mix have other
    // bones. Own bones get the full weight of the layer, standing ones that weight times still.
    const BoneMask own = m_pBinding->m_pBones[index] & heaviest->m_iBones & ~kept & ~walking;
    const BoneMask standing = still > 0 ? m_pBinding->m_pStanding[index] & heaviest->m_iBones & ~own : 0;
    // Bone 0 is mixed even if the layer does not own it, because turning the trunk below needs the
    // hips of this clip.
    const BoneMask needed = own | standing | 1;
    std::array<Four, kMaxBones> turns;
    turns.fill(Four{});
    Vec3 shift(0);
    float ground = 0;
    // A state of negative speed reads its clip from the end: 0.25 becomes 0.75.
    const float at = StateOf(index).m_fSpeed < 0 ? 1 - layer.m_fAt : layer.m_fAt;
    for (size_t part = 0; part < mix.m_iCount; ++part) {
        const Clip& clip = *mix.m_pParts[part].m_pClip;
        const float share = mix.m_pParts[part].m_fShare;
        const float place = at * static_cast<float>(clip.m_iFrames - 1);
        // The clamp keeps frame + 1 within the clip, which needs at least two frames. With 31
        // frames, an at of 1 gives place 30, frame 29 and later 1, which is exactly the last
        // frame.
        const auto frame = std::min(static_cast<size_t>(place), static_cast<size_t>(clip.m_iFrames - 2));
        const float later = place - static_cast<float>(frame);
        // Turns are stored frame after frame with one entry a bone, so the same bone in the next
        // frame lies bones entries further on.
        const Quat* from = &clip.m_pTurns[frame * bones];
        const Quat* to = from + bones;
        for (size_t i = 0; i < bones; ++i) {
            if (!(needed >> i & 1)) continue;
            Four turn = Load(from[i]) * (1 - later) + Load(to[i]) * later;
            // A turn and its negative are the same; mixed, only those of one side meet halfway.
            if (clip.m_bSpins && from[i].w < 0) turn = -turn;
            turns[i] += turn * share;
        }
        shift += (clip.m_pShifts[frame] * (1 - later) + clip.m_pShifts[frame + 1] * later) * share;
        ground += clip.m_bGrounded ? share : 0;
    }

    shift *= m_fSize;
    for (size_t i = 0; i < bones; ++i) {
        // With a layer weight of 0.8 and still at 0.5, an own bone moves by 0.8 and a standing one
        // by 0.4; bones in neither mask stay as lower layers left them.
        const float weight = own >> i & 1 ? layer.m_fWeight : standing >> i & 1 ? layer.m_fWeight * still : 0;
        if (weight <= 0) continue;
        if (i == 0) {
            pose.m_vShift += (shift - pose.m_vShift) * weight;
            pose.m_fGround += (ground - pose.m_fGround) * weight;
        }
        Four turn = Normalize(turns[i]);
        // A trunk on legs that do something else keeps facing where its clip wants it: blows go straight ahead.
        if (i > 0 && pose.m_pRig->m_pBones[i].m_iParent == 0 && (own & 1) == 0 && (own >> i & 1)) {
            // Takes back the hips turn of the lower layers and puts that of this clip in its
            // place. If the legs turn the hips by 30 degrees and the clip leaves them straight,
            // the trunk gets -30 and faces ahead again.
            turn = Turned(Turned(Load(glm::conjugate(pose.m_pTurns[0])), Normalize(turns[0])), turn);
            if (turn[3] < 0) turn = -turn;
        }
        // Below full weight this is a straight mix of two unit turns, which is shorter than a unit
        // and has to be normalized again.
        if (weight < 1) turn = Normalize(turn * weight + Load(pose.m_pTurns[i]) * (1 - weight));
        Store(pose.m_pTurns[i], turn);
    }
}

void Animator::MixClips(float seconds, Pose& pose) {
    pose.m_pRig = m_pClips->m_pRig;
    pose.m_pRest = m_pRest;
    pose.m_vShift = Vec3(0);
    pose.m_fGround = 0;
    // A bone that no layer touches has no rotation before the fade.
    std::fill_n(pose.m_pTurns.begin(), m_pBones.size(), kNoRotation);

    // What stands still may put its legs into what the upper layers do.
    const bool isOnFoot = m_pLayers[0].m_iState == m_pMachine->m_pLayers[0].m_iRest;
    float still = isOnFoot ? 1 : 0;
    // Eight times the eased movement is taken off: 0.1 leaves 0.2, and from 0.125 on nothing is
    // left. A value below zero counts as none in AddLayer.
    for (const int moves : m_pMachine->m_iMoves) still -= std::abs(EasedValue(moves)) * 8;
    for (size_t i = 0; i < m_pLayers.size(); ++i) AddLayer(i, i ? still : 0, pose);

    if (m_fStride < 1 && isOnFoot) {
        // Bone 0 is left out, so a short stride straightens the legs towards no rotation without
        // turning the whole figure.
        const BoneMask legs = pose.m_pRig->Group("Legs") & ~BoneMask(1);
        for (size_t i = 0; i < m_pBones.size(); ++i) {
            if (legs >> i & 1) pose.m_pTurns[i] = Slerp(kNoRotation, pose.m_pTurns[i], m_fStride);
        }
    }
    // The fade changes turns and shift, so it has to come before Place and before the places are
    // read to find the ground.
    FadeInto(pose, seconds);
    pose.Place();
    if (pose.m_fGround > 0) {
        float lowest = 1e9f;
        for (const Rig::GroundPoint& point : pose.m_pRig->m_pGroundPoints) {
            const auto bone = static_cast<size_t>(point.m_iBone);
            const Vec3 offset = pose.m_pModelTurns[bone] * point.m_vPoint * m_fSize;
            lowest = std::min(lowest, pose.m_pPlaces[bone].y + offset.y);
        }
        // Brings the lowest ground point to height 0 of the model, upwards or downwards: at -0.06
        // the lift is 0.06 with full grounding and 0.03 with half. Without ground points, lowest
        // would still be 1e9.
        const float lift = pose.m_pRig->m_pGroundPoints.empty() ? 0 : -lowest * pose.m_fGround;
        // The shift and the finished places move together, so that both describe the same pose.
        // FadeInto has stored the shift before this, so the lift is worked out afresh each frame
        // and not faded twice.
        pose.m_vShift.y += lift;
        for (size_t i = 0; i < m_pBones.size(); ++i) pose.m_pPlaces[i].y += lift;
    }
}

void Animator::Solve(Pose& pose) {
    if (m_pSolvers.empty()) return;
    const auto& components = GetObject().Components();
    // Listeners hear of the mixed pose before any solver changes it, so what they set on a solver
    // counts in the same frame.
    for (size_t i = 0; i < components.size(); ++i) {
        if (components[i].get() == this || !components[i]->IsInEffect()) continue;
        if (auto* listener = Object::As<AnimationListener>(components[i].get())) listener->OnPosed(*this);
    }
    for (size_t i = 0; i < m_pSolvers.size(); ++i) m_pSolvers[i]->Solve(*this, pose);
}

// Writes only to the animator itself, so the parallel pass may call it; telling the Transforms is
// left to ShowBones, which has to follow.
void Animator::Keep(const Pose& pose) {
    std::copy_n(pose.m_pTurns.begin(), m_pTurns.size(), m_pTurns.begin());
    m_vPlace = m_pRest[0] + pose.m_vShift;
}

void Animator::ShowBones() {
    for (Transform* top : m_pTops) top->TurnsWritten();
    if (m_pBones[0]) m_pBones[0]->SetLocalPosition(m_vPlace);
}

bool Animator::HoldsPose() const {
    // One solver that holds is enough to skip mixing and solving altogether. A fresh animator has
    // shown nothing yet and must be posed once first.
    return !m_bFresh && std::ranges::any_of(m_pSolvers, &PoseSolver::HoldsPose);
}

// After a change of state the bones approach the new pose, and meet it when the fade is over.
void Animator::FadeInto(Pose& pose, float seconds) {
    std::array<float, kMaxBones> steps;
    bool fades = m_fComing > 0;
    // Each step is the share of the way still left, which makes the approach even: with 0.4 s left
    // and frames of 0.1 s, the steps are 1/4, 1/3, 1/2 and 1.
    steps.fill(fades ? std::min(seconds / m_fComing, 1.0f) : 1);
    m_fComing = std::max(m_fComing - seconds, 0.0f);
    for (size_t i = 0; i < m_pLayers.size(); ++i) {
        float& left = m_pLayers[i].m_fFadeLeft;
        if (left <= 0) continue;
        const float step = std::min(seconds / left, 1.0f);
        left -= seconds;
        // A fade of layer 0 takes in every bone; that of a higher layer only those it may move.
        const BoneMask bones = i ? m_pBinding->m_pBones[i] | m_pBinding->m_pStanding[i] : ~BoneMask(0);
        for (size_t k = 0; k < m_pBones.size(); ++k) {
            // Where fades overlap, the slowest decides.
            if (bones >> k & 1) steps[k] = std::min(steps[k], step);
        }
        fades = true;
    }
    if (fades && !m_bFresh) {
        for (size_t i = 0; i < m_pBones.size(); ++i) {
            if (steps[i] >= 1) continue;
            Quat& turn = pose.m_pTurns[i];
            Store(turn, Normalize(Load(m_pShown[i]) * (1 - steps[i]) + Load(turn) * steps[i]));
        }
        // Shift and grounding belong to the hips and so follow the step of bone 0.
        pose.m_vShift = m_vShownShift + (pose.m_vShift - m_vShownShift) * steps[0];
        pose.m_fGround = m_fShownGround + (pose.m_fGround - m_fShownGround) * steps[0];
    }
    // Kept even when nothing fades, so that a new fade starts from the last mixed pose, also in
    // the middle of another one. What solvers do afterwards is not in it.
    std::copy_n(pose.m_pTurns.begin(), m_pBones.size(), m_pShown.begin());
    m_vShownShift = pose.m_vShift;
    m_fShownGround = pose.m_fGround;
    m_bFresh = false;
}

void Animator::BlendFrom(const Pose& pose, float seconds) {
    if (m_pLayers.empty()) return;
    // Passes the given pose off as the one last shown and lets a fade of layer 0 lead away from
    // it. Grounding starts at 0, because that pose is to be met as it is, without a lift.
    std::copy_n(pose.m_pTurns.begin(), m_pBones.size(), m_pShown.begin());
    m_vShownShift = pose.m_vShift;
    m_fShownGround = 0;
    m_bFresh = false;
    m_pLayers[0].m_fFadeLeft = seconds;
}

void Animator::ComeFrom(const Vec3& place, const Quat& rotation, float seconds) {
    if (m_bFresh || m_pBones.empty()) return;
    const Transform& model = GetTransform();
    const Quat back = glm::conjugate(model.Rotation());
    // The model has already moved; place and rotation are where it was. The hips are rewritten as
    // seen from the new place, and the other bones follow them. After a move from x = 0 to x = 2
    // without turns, the shift begins 2 lower in x and fades to nothing.
    const Vec3 shown = place + rotation * (m_pRest[0] + m_vShownShift);
    m_vShownShift = back * (shown - model.Position()) - m_pRest[0];
    const Quat turn = back * rotation * m_pShown[0];
    m_pShown[0] = turn.w < 0 ? -turn : turn;  // the short way
    m_fComing = seconds;
}

std::vector<Animator*>& Animator::AnimatorsInEffect() {
    static std::vector<Animator*> all;
    return all;
}

void Animator::Run(float seconds) {
    StepGuarded(seconds);
    // Asked after the step, since that may end the effect or change what holds the pose.
    if (!IsInEffect() || !HasPose() || HoldsPose()) return;
    Pose pose;
    MixClips(seconds, pose);
    SolveGuarded(pose);
    Keep(pose);
    ShowBones();
}

// What game code throws at one figure leaves the others going.
void Animator::StepGuarded(float seconds) {
    Guard(*this, [&] { Step(seconds); });
}
void Animator::SolveGuarded(Pose& pose) {
    Guard(*this, [&] { Solve(pose); });
}

void Animator::FetchParts() const {
    FetchAhead(std::span(m_pLayers));
    FetchAhead(std::span(m_fParameters));
}

void StepAnimators() {
    std::vector<Animator*>& all = Animator::AnimatorsInEffect();
    const size_t count = all.size();  // those that begin meanwhile wait for the next frame
    const auto secondsOf = [](const Animator& a) { return a.m_bUnscaledTime ? Time::UnscaledDelta() : Time::Delta(); };
    for (size_t i = 0; i < count; ++i) {
        // The animator is fetched two places ahead, so that it is at hand when FetchParts reads
        // its vectors one step later.
        if (i + 2 < count && all[i + 2]) FetchAhead(all[i + 2]);
        if (i + 1 < count && all[i + 1]) all[i + 1]->FetchParts();
        if (all[i]) all[i]->StepGuarded(secondsOf(*all[i]));
    }
    // Solvers may ask and change anything: they come afterwards, one figure after the other.
    struct Figure {
        enum { Rests, IsPosed, AwaitsSolvers } m_eState;
        Pose m_Pose;
    };
    // Kept between frames and never made smaller, so it grows only when there are more figures
    // than before.
    static std::vector<Figure> figures;
    if (figures.size() < count) figures.resize(count);
    constexpr size_t kBatch = 150;
    ParallelFor(count, kBatch, [&](size_t begin, size_t end) {
        Pose scratch;
        for (size_t i = begin; i < end; ++i) {
            Animator* animator = all[i];
            Figure& figure = figures[i];
            figure.m_eState = Figure::Rests;
            if (!animator || !animator->HasPose() || animator->HoldsPose()) continue;
            figure.m_eState = animator->m_pSolvers.empty() ? Figure::IsPosed : Figure::AwaitsSolvers;
            // Without solvers a pose is done with after Keep, so one scratch pose serves the whole
            // batch. With solvers it has to last until the pass after this one.
            Pose& pose = figure.m_eState == Figure::IsPosed ? scratch : figure.m_Pose;
            animator->MixClips(secondsOf(*animator), pose);
            if (figure.m_eState == Figure::IsPosed) animator->Keep(pose);
        }
    });
    for (size_t i = 0; i < count; ++i) {
        Animator* animator = all[i];  // solvers may end its effect, which takes it from the list
        // Asked again, because the solvers of an earlier figure may have changed this one.
        if (!animator || !animator->HasPose() || figures[i].m_eState == Figure::Rests) continue;
        if (figures[i].m_eState == Figure::AwaitsSolvers) {
            animator->SolveGuarded(figures[i].m_Pose);
            animator->Keep(figures[i].m_Pose);
        }
        animator->ShowBones();
    }
    // Empty places are removed only now: doing it earlier would shift the animators against their
    // figures.
    std::erase(all, nullptr);
}

void StartAnimation() {
    World::AddToStage(EStage::Animation, StepAnimators);
}

void RegisterAnimationComponents() {
    RegisterComponent<Animator>("Animator");
    RegisterComponent<AimSolver>("AimSolver");
    RegisterComponent<BodySolver>("BodySolver");
    RegisterComponent<FootGrounder>("FootGrounder");
    RegisterComponent<Ragdoll>("Ragdoll");
    RegisterComponent<Recoil>("Recoil");
    RegisterComponent<SpringBone>("SpringBone");
}

}  // namespace brakken
