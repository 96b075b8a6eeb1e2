// What characters are copied from: a root that stays put, and below it the model, which moves, with its bones.
#include "engine/animation/Animator.h"
#include "engine/animation/Ragdoll.h"
#include "engine/animation/Solvers.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/CharacterAnimation.h"
#include "game/bodies/characters/Register.h"
#include "game/bodies/characters/Role.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

namespace {

// Component and clips by the beginning of the model's name; the first row that fits.
struct Kind {
    std::string_view m_sPrefix;
    const char* m_sComponent;
    const char* m_sClips = "Human";
};
// HorseWhiteHumanoid also begins with Horse, so its row has to come first, or that model would get
// the Horse component and horse clips. Rows that name no clips move with the Human set.
constexpr Kind kKinds[] = {
    {"HorseWhiteHumanoid", "Villager"},
    {"Horse", "Horse", "Horse"},
    {"GermanShepherd", "AnimalDrivable", "Dog"},
    {"Crocodile", "AnimalDrivable", "Crocodile"},
    {"Chupacabra", "Animal", "Chupacabra"},
    {"GolemRockRune", "Role", "Golem"},
    {"Child", "VillagerChild"},
    {"Blacksmith", "VillagerSpecial"},
    {"Cooker", "VillagerSpecial"},
    {"MedievalMonk", "VillagerSpecial"},
    {"Merchant", "VillagerSpecial"},
    {"Priest", "VillagerSpecial"},
    {"Witch", "VillagerSpecial"},
    {"", "Villager"},
};

// Parts of the names of women's and children's models: their voices are higher.
constexpr std::string_view kHighVoices[] = {"Female", "Girl",    "Child", "Witch", "Emma", "Celeste",
                                            "Grace",  "Kitsune", "Ryu",   "SUN",   "Chen"};

// What of a body can be hit, on the layers of team A. Limbs reach from their bone to the next.
struct Limb {
    std::string_view m_sBone, m_sTo;
    float m_fRadius;
    int m_iLayer = StaticInfo::LimbTeamALayer;
};
// Men and beasts share this table, since AddColliders skips a row when the model lacks either of
// its bones. Radii are in the rig's measure.
constexpr Limb kLimbs[] = {
    {"ArmL", "ForearmL", 0.075f},
    {"ForearmL", "HandL", 0.07f},
    {"ArmR", "ForearmR", 0.075f},
    {"ForearmR", "HandR", 0.07f},
    {"ThighL", "ShinL", 0.10f},
    {"ShinL", "FootL", 0.09f},
    {"ThighR", "ShinR", 0.10f},
    {"ShinR", "FootR", 0.09f},

    {"Neck", "Head", 0.17f, StaticInfo::SpineTeamALayer},
    {"ForeL", "ForeShinL", 0.10f},
    {"ForeShinL", "ForeHoofL", 0.07f},
    {"ForeR", "ForeShinR", 0.10f},
    {"ForeShinR", "ForeHoofR", 0.07f},
    {"HindL", "HindShinL", 0.13f},
    {"HindShinL", "HindHoofL", 0.07f},
    {"HindR", "HindShinR", 0.13f},
    {"HindShinR", "HindHoofR", 0.07f},
};

// A box in the space of its bone. Center and size are in the rig's measure until AddColliders
// scales them.
struct Trunk {
    std::string_view m_sBone;
    Vec3 m_vCenter, m_vSize;
    int m_iLayer = StaticInfo::SpineTeamALayer;
};
constexpr Trunk kHumanTrunk[] = {
    {"Hips", {0, -0.06f, 0}, {0.32f, 0.40f, 0.25f}},  // with what is between the thighs
    {"Chest", {0, 0.06f, 0}, {0.40f, 0.38f, 0.28f}},
    {"Head", {0, 0.16f, 0.015f}, {0.26f, 0.34f, 0.30f}, StaticInfo::HeadTeamALayer},
};
// Of a horse; smaller beasts are as long and high as their bones lie apart.
constexpr Trunk kBeastTrunk[] = {
    {"Body", {0, 0, -0.04f}, {0.48f, 0.56f, 1.40f}},
    {"Head", {0, -0.04f, 0.17f}, {0.20f, 0.26f, 0.52f}, StaticInfo::HeadTeamALayer},
};

// Makes one template. The constructor creates root, model and character and measures the model
// against the rig of its clips, then Build hangs everything else on them. Constants for places and
// colliders are written for the rig and multiplied by m_fSize, so one set of numbers fits models
// of different heights.
class Builder {
public:
    // The component that the row names has to be registered and derive from Role, and the model
    // needs the first bone of the clips' rig, because the results of these lookups are used
    // without a check.
    Builder(const std::string& name, const Kind& kind, ModelPtr look)
        : m_Root(*World::CreateTemplate(name)),
          m_Model(*World::CreateTemplate("Model", &m_Root.GetTransform())),
          m_Character(*Object::As<Role>(m_Root.AddComponent(*FindComponentType(kind.m_sComponent)))),
          m_Clips(ClipSet::Get(kind.m_sClips)) {
        m_pRenderer = m_Model.AddComponent<ModelRenderer>();
        m_pRenderer->SetModel(std::move(look));
        const Rig::Bone& carrier = m_Clips.m_pRig->m_pBones.front();
        m_pCarrier = m_pRenderer->Bone(carrier.m_sName);
        // Compares how high the carrying bone lies in the model and in the rig. With 0.9 here and
        // 1.0 in the rig the size is 0.9, and a thigh's radius of 0.10 becomes 0.09. The rig's
        // height must not be zero.
        m_fSize = m_pCarrier->LocalPosition().y / carrier.m_vOffset.y;
        // The rig of the clips decides this, not the model's name or component. Find answers with
        // a negative index when there is no such bone.
        m_bHuman = m_Clips.m_pRig->Find("Hips") >= 0;
    }

    // Each step writes pointers to what it adds into m_Character, where the rest of the game finds
    // them. To be called once per Builder, as a second call would add every component again.
    Object* Build() {
        m_Character.m_pModel = &m_Model.GetTransform();
        m_Character.m_pSkinnedMeshRenderer = m_pRenderer;
        m_Character.m_pBehaviourTree = m_Root.AddComponent<BehaviorTree>();
        AddMotion();
        AddPlaces();
        AddColliders();
        AddSolvers();
        AddSounds();
        // The cast asks for the component's real class, so anything derived from AnimalDrivable
        // gets a saddle too.
        if (auto* mount = dynamic_cast<AnimalDrivable*>(&m_Character)) Saddle(*mount);
        return &m_Root;
    }

private:
    Transform* Bone(std::string_view name) const { return m_pRenderer->Bone(name); }

    // The first of these bones that there is.
    Transform* FirstOf(std::initializer_list<std::string_view> names) const {
        for (const std::string_view name : names) {
            if (Transform* bone = Bone(name)) return bone;
        }
        // Falling back to the carrier keeps the answer from being null, which is why callers
        // dereference it at once.
        return m_pCarrier;
    }

    Transform* AddPlace(const char* name, Transform& on, const Vec3& position) const {
        Transform& place = World::CreateTemplate(name, &on)->GetTransform();
        // Relative to the object it hangs on. At a size of 0.9 the human back slot, 0.19 behind
        // the chest, ends up 0.171 behind it.
        place.SetLocalPosition(position * m_fSize);
        return &place;
    }

    void AddMotion() {
        auto* animator = m_Model.AddComponent<Animator>();
        animator->SetMachine(&StateMachine::Get("Character"));
        animator->SetClips(&m_Clips);
        animator->m_fStride = m_pRenderer->GetModel()->m_fStride;
        m_Character.m_pAnimator = animator;
        // The receiver sits on the model beside the animator, while the character sits on the
        // root, so it needs this pointer to reach him.
        auto* receiver = m_Model.AddComponent<EventReceiver>();
        receiver->m_pCharacter = &m_Character;
        m_Character.m_pEventReceiver = receiver;

        m_Model.SetLayer(StaticInfo::WholeBodyALayer);
        m_Character.m_pNavMeshAgent = m_Model.AddComponent<NavAgent>();
        m_Character.m_pNavMeshAgent->SetTurnsObject(false);
        m_Character.m_pCharacterController = m_Model.AddComponent<Body>();
        // Forces do not move a kinematic body, so whatever moves the character has to do it by
        // code.
        m_Character.m_pCharacterController->SetKinematic(true);
        m_Character.m_pCapsuleCollider = m_Model.AddComponent<CapsuleCollider>();
        // A trigger reports overlaps without blocking. The shapes that stand for parts of the body
        // are those of AddColliders.
        m_Character.m_pCapsuleCollider->SetTrigger(true);
    }

    // Where things hang, and what others look and aim at.
    void AddPlaces() {
        Transform& head = *FirstOf({"Head"});
        m_Character.m_pHip = m_pCarrier;
        m_Character.m_pHead = &head;
        m_Character.m_pHeadAim = AddPlace("HeadAim", head, Vec3(0));
        // A beast's mouth lies below and well ahead of its head bone, at the end of the muzzle.
        m_Character.m_pMouthSlot = AddPlace("Mouth", head, m_bHuman ? Vec3(0, 0.08f, 0.14f) : Vec3(0, -0.10f, 0.42f));
        // Beasts without item bones hold things at the fore hooves, and models with neither at the
        // carrier.
        m_Character.m_pRightHand = FirstOf({"ItemR", "ForeHoofR"});
        m_Character.m_pLeftHand = FirstOf({"ItemL", "ForeHoofL"});
        // An inactive place for things that he has but does not show. Beasts also use it as their
        // back slot, so that pointer is set for them as well.
        Transform* hidden = AddPlace("Hidden", m_Model.GetTransform(), Vec3(0));
        hidden->GetObject().SetActive(false);
        m_Character.m_pHiddenSlot = hidden;
        m_Character.m_pBackPack0 = m_bHuman ? AddPlace("Back", *FirstOf({"Chest"}), {0, 0.05f, -0.19f}) : hidden;
        if (m_bHuman) AddArrow();
        // Bones that the model lacks are left out, so the number of chain slots differs between
        // models, and a beast may have Body where a man has Chest.
        for (const char* bone : {"Head", "Neck", "Chest", "Body", "Tail"}) {
            if (Transform* link = Bone(bone)) m_Character.m_pChainSlot.emplace_back(link);
        }
    }

    // On the string of a bow, while he draws it.
    void AddArrow() {
        Object* arrow = World::CreateTemplate("Arrow", &m_Model.GetTransform());
        arrow->SetActive(false);
        arrow->AddComponent<MeshRenderer>()->m_pMesh = Meshes::Find("Missile/Arrow");
        m_Character.m_pArrowModel = arrow;
    }

    void AddCollider(Collider& collider, int layer) {
        // The layer belongs to the bone's object, not to the collider, so two colliders on one
        // bone would share the last layer given. No bone begins two of the rows that apply to one
        // model. BeHit later chooses the armor by this layer.
        collider.GetObject().SetLayer(layer);
        m_Character.m_pBodyColliders.emplace_back(&collider);
    }

    void AddColliders() {
        for (const Limb& limb : kLimbs) {
            Transform *from = Bone(limb.m_sBone), *to = Bone(limb.m_sTo);
            if (!from || !to) continue;
            // The local position is the way from one bone to the next only if the second hangs
            // directly on the first, so a new row must name parent and child.
            const Vec3 way = to->LocalPosition();
            const float radius = limb.m_fRadius * m_fSize;
            auto* capsule = from->GetObject().AddComponent<CapsuleCollider>();
            // The height includes both round ends, whose centers thus lie on the joints. A shin
            // 0.40 long with a radius of 0.09 gets a height of 0.58.
            capsule->SetCapsule(way * 0.5f, radius, glm::length(way) + 2 * radius);
            AddCollider(*capsule, limb.m_iLayer);
        }
        for (const Trunk& part : m_bHuman ? std::span<const Trunk>(kHumanTrunk) : std::span<const Trunk>(kBeastTrunk)) {
            Transform* bone = Bone(part.m_sBone);
            if (!bone) continue;
            auto* box = bone->GetObject().AddComponent<BoxCollider>();
            Vec3 size = part.m_vSize * m_fSize;
            // A beast's trunk is as long as its neck and tail bones lie apart. With the neck at
            // 0.6 and the tail at -0.5 that makes 1.1. These are the model's own measures, so
            // m_fSize is not applied again. Both bones have to exist here.
            if (bone == m_pCarrier && !m_bHuman)
                size.z = Bone("Neck")->LocalPosition().z - Bone("Tail")->LocalPosition().z;
            box->SetBox(part.m_vCenter * m_fSize, size);
            AddCollider(*box, part.m_iLayer);
        }
        m_Model.AddComponent<BodyColliders>();
    }

    template <class T>
    T* AddSolver(Object& to) {
        T* solver = to.AddComponent<T>();
        // Solvers start switched off, and whoever needs one has to enable it.
        solver->SetEnabled(false);
        return solver;
    }

    void AddSolvers() {
        const LayerMask ground = StaticInfo::GroundLayerMask | LayersOf("Obstacle", "Build");
        Object* body = World::CreateTemplate("Ragdoll", &m_Model.GetTransform());
        body->SetActive(false);
        m_Character.m_pRagdoll = body->AddComponent<Ragdoll>();
        m_Character.m_pRagdoll->m_Ground = ground;
        // Beasts get a ragdoll but none of the solvers below, so code that uses those must reckon
        // with characters who have none.
        if (!m_bHuman) return;
        m_Character.m_pFullBodyIK = AddSolver<BodySolver>(m_Model);
        m_Character.m_pAimSolver = AddSolver<AimSolver>(m_Model);
        m_Character.m_pFootGrounder = AddSolver<FootGrounder>(m_Model);
        m_Character.m_pFootGrounder->m_Ground = ground;
        m_Character.m_pSpringBone = AddSolver<SpringBone>(m_Model);  // his rank may give him a cape
    }

    void AddSounds() {
        m_Character.m_pAudioSource = m_Model.AddComponent<AudioSource>();
        m_Character.m_pFootstepAudioSource = m_Model.AddComponent<AudioSource>();
        m_Character.m_pFootstepAudioSource->m_fVolume = 0.5f;
        m_Character.m_pFootStepAudioClipArray = FindAudioClips(m_bHuman ? "Sound/Footstep" : "Sound/Hoof");
        // Sets are told apart by address, which needs Get to give the same object for the same
        // name. Other beasts get no dying voice here.
        if (&m_Clips == &ClipSet::Get("Horse")) m_Character.m_pDieAudioClipArray = FindAudioClips("Sound/Neigh");
        if (!m_bHuman) return;
        // The part may stand anywhere in the template's name, and case counts: a name with Female
        // in it fits, one with female does not.
        const bool isHigh = std::ranges::any_of(
            kHighVoices, [&](std::string_view part) { return m_Root.Name().find(part) != std::string::npos; });
        m_Character.m_pHurtAudioClipArray = FindAudioClips(isHigh ? "Sound/HurtWoman" : "Sound/Hurt");
        m_Character.m_pDieAudioClipArray = FindAudioClips(isHigh ? "Sound/DieWoman" : "Sound/Die");
    }

    // A rider stands 69 cm below the back that he sits on, whatever its size.
    void Saddle(AnimalDrivable& mount) const {
        constexpr float kBack = 0.28f, kLegs = 0.69f;
        // AddPlace multiplies by m_fSize and the model's scale comes on top, so the legs are
        // divided by both to stay 69 cm. At size 2 and scale 1 they are 0.345, the place is at
        // -0.065, and scaled it lies at -0.13, which is 0.56 of back less 0.69.
        const float legs = kLegs / (m_fSize * m_pRenderer->GetModel()->m_fScale);
        mount.m_pRidePos = AddPlace("Saddle", *m_pCarrier, {0, kBack - legs, -0.04f});
    }

    // Members are initialized in the order of this list. The model is created under m_Root and the
    // character added to it, so m_Root has to stay first.
    Object& m_Root;
    Object& m_Model;
    Role& m_Character;
    const ClipSet& m_Clips;
    ModelRenderer* m_pRenderer;
    Transform* m_pCarrier;  // the bone that carries all others
    float m_fSize;          // against the rig
    bool m_bHuman;
};

Object* MakeCharacter(std::string_view path) {
    // Without a slash rfind gives npos, and adding one wraps to 0, so the whole path is the name.
    const std::string name(path.substr(path.rfind('/') + 1));
    ModelPtr look = Models::Find(name);
    if (!look) return nullptr;
    const Kind& kind = *std::ranges::find_if(kKinds, [&](const Kind& row) { return name.starts_with(row.m_sPrefix); });
    return Builder(name, kind, std::move(look)).Build();
}

}  // namespace

void RegisterCharacterTemplates() {
    // Both folders lead to the same maker, which looks at the last part of the path alone.
    for (const char* prefix : {"Character/", "Brakken/Character/"}) Templates::AddMaker(prefix, MakeCharacter);
}

}  // namespace brakken
