// Moves a figure: plays clips by a state machine and poses the bones below its object, each frame, seen or not.
//
//     m_pAnimator->SetFloat(NameHash("MovementZ"), 1);
//     m_pAnimator->SetTrigger(NameHash("IdleToSkillA"));
//
// A trigger acts in the animation stage of its frame. The new state is current at once, only its looks blend in: the
// old state is left, then the new one is entered. Clip events come in order, once a pass, also when a long frame passes
// several of them or the clip's end, and before the state is left.
#pragma once

#include "engine/animation/StateMachine.h"
#include "engine/scene/Component.h"

#include <memory>
#include <span>

namespace brakken {

class Animator;
class PoseSolver;
struct ClipMix;
struct Pose;

// Attached to a state, told when it is entered and when it is left.
class StateReceiver {
public:
    virtual ~StateReceiver() = default;
    virtual void OnEnter(Animator&, int /*layer*/) {}
    virtual void OnExit(Animator&, int /*layer*/) {}
};

// For components on the animator's own object; disabled ones hear nothing.
class AnimationListener {
public:
    virtual ~AnimationListener() = default;
    virtual void OnClipEvent(int /*value*/) {}
    virtual void OnPosed(Animator&) {}  // the clips are done, and there are solvers that come next
};

class Animator : public Component {
public:
    static void Describe(Fields& f);
    Animator();
    ~Animator() override;

    // Parameters, by NameHash; a name that the machine does not know is ignored.
    void SetFloat(int name, float value) { SetParameter(name, value); }
    float GetFloat(int name) const;
    void SetBool(int name, bool value) { SetParameter(name, value ? 1.0f : 0.0f); }
    bool GetBool(int name) const { return GetFloat(name) != 0; }
    void SetTrigger(int name) { SetParameter(name, 1); }  // stays set until it is used or reset
    void ResetTrigger(int name) { SetParameter(name, 0); }
    std::span<const std::string> ParameterNames() const;

    // States.
    int State(int layer) const;  // NameHash of the current one
    struct Current {
        int m_iName = 0;              // NameHash
        float m_fNormalizedTime = 0;  // 1 after the first pass
        float m_fLength = 0;          // seconds of one pass at the present speed
    };
    Current CurrentState(int layer) const;
    bool IsBlending(int layer) const;  // the state before still shows
    void Play(int state, int layer = 0, float normalizedTime = 0);
    void SetLayerWeight(int layer, float weight);
    void Attach(int layer, int state, std::unique_ptr<StateReceiver> receiver);

    // What is played. Another clip set or machine returns all states and parameters to their beginnings.
    const ClipSet* Clips() const { return m_pClips; }
    void SetClips(const ClipSet* clips) { Use(m_pMachine, clips); }
    void SetMachine(const StateMachine* machine) { Use(machine, m_pClips); }
    bool m_bUnscaledTime = false;  // goes on while the game stands still
    float m_fStride = 1;           // below 1 for long robes, which hide the legs and leave them little room

    // Bones in the order of the rig; none where the figure lacks one.
    std::span<Transform* const> Bones() const { return m_pBones; }
    void FindBones();                                                       // again, after the figure was rebuilt
    void BlendFrom(const Pose& pose, float seconds);                        // the next poses come out of this one
    void ComeFrom(const Vec3& place, const Quat& rotation, float seconds);  // seen to get from there to where he is now
    void AddSolver(PoseSolver* solver);
    void RemoveSolver(PoseSolver* solver);

    // States, events and pose of so many seconds; the animation stage does this for all animators.
    void Run(float seconds);

    void OnCreate() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroy() override;

private:
    friend void StepAnimators();
    struct Layer {
        int m_iState = 0;
        uint32_t m_iEntry = 0;   // counts up at each change of state
        bool m_bEntered = true;  // its receivers know
        int m_iPass = 0;
        float m_fAt = 0;  // part of this pass
        const Clip* m_pEventClip = nullptr;
        size_t m_iNextEvent = 0;
        float m_fWeight = 1;
        float m_fFadeLeft = 0;
        int m_iShown = 0;  // which parts of its motion were chosen last
    };
    struct Attached {
        int m_iLayer;
        int m_iState;
        std::unique_ptr<StateReceiver> m_pReceiver;
    };

    static std::vector<Animator*>& AnimatorsInEffect();
    void SetParameter(int name, float value);
    void Use(const StateMachine* machine, const ClipSet* clips);
    void Restart();
    const StateMachine::State& StateOf(size_t layer) const;
    void AddParts(const Motion& motion, float weight, ClipMix& mix) const;
    ClipMix MixOf(size_t layer) const;
    float EasedValue(int parameter) const;
    float RateOf(const StateMachine::State& state, const ClipMix& mix) const;  // passes a second

    void Step(float seconds);
    void StepGuarded(float seconds);
    bool ChangeState(size_t layer);
    void Enter(size_t layer, int state, float normalizedTime);
    void Advance(size_t layer, float seconds);
    void SendEvent(int value);

    // The pose in three steps. The first touches nothing but this animator: several threads do it for a crowd.
    bool HasPose() const { return m_pBinding && !m_pBones.empty(); }
    bool HoldsPose() const;
    void MixClips(float seconds, Pose& pose);
    void Solve(Pose& pose);
    void SolveGuarded(Pose& pose);
    void Keep(const Pose& pose);
    void ShowBones();
    void FetchParts() const;
    void AddLayer(size_t layer, float still, Pose& pose) const;
    void FadeInto(Pose& pose, float seconds);

    const StateMachine* m_pMachine = nullptr;
    const ClipSet* m_pClips = nullptr;
    const StateMachine::Binding* m_pBinding = nullptr;
    std::vector<float> m_fParameters;
    std::vector<float> m_fEased;
    bool m_bTriggered = false;  // some trigger may be set
    std::vector<Layer> m_pLayers;
    std::vector<Attached> m_pAttached;
    std::vector<PoseSolver*> m_pSolvers;

    void LeaveBones();
    std::vector<Transform*> m_pBones;
    std::vector<Transform*> m_pTops;  // those that hang on none of the others
    std::vector<Quat> m_pTurns;       // of the bones, which find them here
    std::vector<Vec3> m_pRest;
    float m_fSize = 1;  // against the rig
    std::vector<Quat> m_pShown;
    Vec3 m_vPlace{0};  // of bone 0
    Vec3 m_vShownShift{0};
    float m_fShownGround = 0;
    float m_fComing = 0;   // seconds until he is seen where he is
    bool m_bFresh = true;  // nothing to blend from
};

void RegisterAnimationComponents();
void StartAnimation();  // hooks StepAnimators into the frame
void StepAnimators();

}  // namespace brakken
