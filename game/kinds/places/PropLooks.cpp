#include "game/kinds/places/PropLooks.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/render/Rendering.h"
#include "engine/scene/Contact.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/view/SoundManager.h"
#include "game/kinds/places/Prop.h"
#include "game/kinds/places/SceneData.h"
#include "game/kinds/places/SceneHelpers.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/WorldRecords.h"

#include <algorithm>
#include <string>
#include <utility>

namespace brakken {

namespace {

using enum EPropType;

// What flies off, and what one hears.
struct Manner {
    EPropType m_eFirst, m_eLast;
    std::string_view m_sName;  // part of the type's; empty for all of the range
    std::string_view m_sHit, m_sBreak;
    Color m_Chips;
    float m_fHeight;  // at which it is struck
};
constexpr Manner kManners[] = {
    {Tree0, Tree4, "", "Chop", "TreeCrack", Hex(0xDDBB86), 1},
    {BronzeQuarry, KryptonQuarry, "", "Pick", "RockFall", Hex(0xA8A096), 0.8f},
    {Lamp_01A_LOD2, Street_Lantern_1A1, "", "Clash", "GlassBreak", Hex(0xFFE9B0), 1.4f},
    {Gravestone_1A1, Gravestone_1A3, "", "Pick", "RockFall", Hex(0xB9B4AC), 0.6f},
    {TavernCenter_Pumpkin_1A1, BridgeVillage_Pottery_1A2, "Pumpkin", "Rustle", "Rustle", Hex(0x7C9C4C), 0.2f},
    {TavernCenter_Pumpkin_1A1, BridgeVillage_Pottery_1A2, "Pottery", "PotBreak", "PotBreak", Hex(0xB9653A), 0.3f},
};

const Manner& MannerOf(EPropType type) {
    const auto* found = std::ranges::find_if(kManners, [type](const Manner& row) {
        return type >= row.m_eFirst && type <= row.m_eLast && EnumName(type).find(row.m_sName) != std::string::npos;
    });
    return found == std::end(kManners) ? kManners[0] : *found;
}

bool IsTree(EPropType type) {
    return type >= Tree0 && type <= Tree4;
}

MeshPtr LookOf(EPropType type, std::string_view state) {
    return Meshes::Find("Prop/" + std::string(EnumName(type)) + std::string(state));
}

void Scatter(const Vec3& place, const Vec3& toward, const Color& color, int count, float size) {
    constexpr float kSeconds = 1.2f;
    Object* object = World::Create("Chips");
    object->GetTransform().SetPose(place, FromToRotation({0, 1, 0}, Normalized(toward + Vec3(0, 1, 0))));
    object->AddComponent<TimeDestroy>()->m_fCollectTime = FrameTime::m_fTime + kSeconds;
    ParticleLook look;
    look.m_eSprite = ESprite::Spark;
    look.m_iBurst = count;
    look.m_fRate = 0;
    look.m_fDuration = 0.1f;
    look.m_vLife = {0.4f, 0.8f};
    look.m_vSpeed = {1.5f, 4};
    look.m_fSpread = 50;
    look.m_fRise = -9.8f;
    look.m_vSize = Vec2(0.5f, 1) * size;
    look.m_Color = look.m_EndColor = {color.r, color.g, color.b, 1};
    look.m_fSpin = 400;
    ParticleLook dust = look;
    dust.m_eSprite = ESprite::Puff;
    dust.m_iBurst = count / 3;
    dust.m_vLife = {0.5f, 1};
    dust.m_vSpeed = {0.3f, 1};
    dust.m_fSpread = 120;
    dust.m_fRise = 0;
    dust.m_vSize = Vec2(2, 4) * size;
    dust.m_fGrowth = 2.5f;
    dust.m_Color = {color.r, color.g, color.b, 0.45f};
    dust.m_EndColor = {color.r, color.g, color.b, 0};
    for (const ParticleLook& part : {look, dust}) {
        auto* particles = World::Create("Part", &object->GetTransform())->AddComponent<ParticleSystem>();
        particles->m_Look = part;
        particles->Play();
    }
}

Object* Lay(const MeshPtr& mesh, const Vec3& place, const Quat& rotation, const Prop& prop) {
    if (!mesh) return nullptr;
    Object* object = World::Create("Remains");
    object->GetTransform().SetPose(place, rotation);
    object->GetTransform().SetLocalScale(prop.GetTransform().LocalScale());
    object->AddComponent<MeshRenderer>()->m_pMesh = mesh;
    return object;
}

// Falls like a body, until it has come to rest; then it lies as it is drawn: a log, or a post beside its stump.
class FallenProp : public Component {
public:
    void Update() override {
        if (m_bIsTree) WatchTop();
        if (FrameTime::m_fTime < m_fCollectTime) return;
        if (m_pRest) LieDown();
        World::Remove(&GetObject());
    }
    void OnContactBegin(const Contact& contact) override {
        if (!m_bIsTree) Land(contact.m_vPoint);
    }

    float m_fCollectTime = 0;
    float m_fHeight = 0;  // of a tree
    bool m_bIsTree = false;
    MeshPtr m_pRest;  // lies along x
    Vec3 m_vFoot{0};  // where it stood

private:
    // Its foot never leaves the ground.
    void WatchTop() {
        constexpr float kLow = 0.3f;
        const Vec3 up = GetTransform().Rotation() * Vec3(0, 1, 0);
        if (up.y < kLow) Land(GetTransform().Position() + up * (m_fHeight * 0.7f));
    }
    void Land(const Vec3& place) {
        if (std::exchange(m_bLanded, true)) return;
        PlaySoundAt(m_bIsTree ? "TreeFall" : "RockFall", place);
        Scatter(place, {0, 1, 0}, Hex(0xC2AE8C), m_bIsTree ? 24 : 8, m_bIsTree ? 0.2f : 0.08f);
    }
    void LieDown() {
        const Transform& transform = GetTransform();
        const Vec3 up = transform.Rotation() * Vec3(0, 1, 0);
        Vec3 place = m_vFoot;
        if (m_bIsTree) place = transform.Position() + up * m_pRest->m_Bounds.m_vMax.x * transform.LocalScale().x;
        place.y = Rendering::GroundHeight(place);
        Object* rest = World::Create("Remains");
        rest->GetTransform().SetPose(place, FromToRotation({1, 0, 0}, Normalized(Vec3(up.x, 0, up.z))));
        rest->GetTransform().SetLocalScale(transform.LocalScale());
        rest->AddComponent<MeshRenderer>()->m_pMesh = m_pRest;
    }
    bool m_bLanded = false;
};

}  // namespace

void ShowPropHit(const Prop& prop, const Vec3& attacker) {
    if (prop.m_ePropType == None) return;
    const Manner& manner = MannerOf(prop.m_ePropType);
    const Vec3 toward = Normalized(attacker - prop.LocalPosCache());
    const Vec3 place = prop.LocalPosCache() + Vec3(0, manner.m_fHeight, 0) + toward * 0.4f;
    Scatter(place, toward, manner.m_Chips, 9, 0.05f);
    PlaySoundAt(manner.m_sHit, place);
}

void ShowPropBreak(const Prop& prop) {
    if (prop.m_ePropType == None) return;
    const Manner& manner = MannerOf(prop.m_ePropType);
    const Vec3 place = prop.LocalPosCache() + Vec3(0, manner.m_fHeight, 0);
    Scatter(place, {0, 1, 0}, manner.m_Chips, 22, 0.09f);
    PlaySoundAt(manner.m_sBreak, place);
}

void ThrowProp(const Prop& prop, const Vec3& attacker) {
    constexpr float kLies = 8, kUsualForce = 500, kTopples = 0.7f, kManHigh = 1.8f;
    const auto* renderer = prop.GetObject().GetComponent<MeshRenderer>();
    if (!renderer || !renderer->m_pMesh) return;
    const bool isTree = IsTree(prop.m_ePropType);
    const Vec3 away = prop.LocalPosCache() - attacker, way = Normalized(Vec3(away.x, 0, away.z));
    SceneData* scene = SceneData::Instance();
    Object* copy = World::Create("Falls", scene ? &scene->GetTransform() : nullptr);
    copy->SetLayer(StaticInfo::ObstacleLayer);
    copy->GetTransform().SetPose(prop.GetTransform().Position() + Vec3(0, 0.1f, 0), prop.GetTransform().Rotation());
    copy->GetTransform().SetLocalScale(prop.GetTransform().LocalScale());
    auto* look = copy->AddComponent<MeshRenderer>();
    look->m_pMesh = renderer->m_pMesh;
    look->m_Colors = renderer->m_Colors;

    const Box& bounds = renderer->m_pMesh->m_Bounds;
    const Vec3 size = bounds.Size();
    const bool isLamppost = !isTree && size.y > kManHigh;
    if (isTree || isLamppost) {  // crown and arms give way: no wall beside it holds it up
        const float radius = std::min(size.x, size.z) * (isTree ? 0.12f : 0.3f);
        copy->AddComponent<CapsuleCollider>()->SetCapsule({0, size.y * 0.5f, 0}, radius, size.y);
    } else {
        copy->AddComponent<BoxCollider>()->SetBox(bounds.Center(), size * 0.9f);
    }
    auto* body = copy->AddComponent<Body>();
    const PropInitialData& record = *prop.m_pPropInitial;
    if (record.m_byMass != 0) body->SetMass(record.m_byMass);
    const float force = record.m_ustForce == 0 ? kUsualForce : static_cast<float>(record.m_ustForce);
    body->AddForce(way * force);
    // Whatever stands high falls over from its foot.
    body->SetAngularVelocity(glm::cross(Vec3(0, 1, 0), way) * kTopples);

    auto* fallen = copy->AddComponent<FallenProp>();
    fallen->m_fCollectTime = FrameTime::m_fTime + kLies;
    fallen->m_fHeight = size.y * copy->GetTransform().LocalScale().y;
    fallen->m_bIsTree = isTree;
    fallen->m_pRest = LookOf(prop.m_ePropType, isTree ? "Log" : "Broken");
    fallen->m_vFoot = prop.LocalPosCache();
}

Object* LeaveRemains(const Prop& prop) {
    const EPropType type = prop.m_ePropType;
    const Transform& transform = prop.GetTransform();
    if (prop.m_pPropInitial->m_eInteractType == EPropInteractType::Pushable) {  // its own shards, which roll on
        auto* renderer = prop.GetObject().GetComponent<MeshRenderer>();
        const MeshPtr shards = LookOf(type, "Broken");
        if (renderer && shards) renderer->m_pMesh = shards;
        return nullptr;
    }
    return Lay(LookOf(type, IsTree(type) ? "Stump" : "Broken"), transform.Position(), transform.Rotation(), prop);
}

void RegisterPropLooks() {
    RegisterComponent<FallenProp>("FallenProp");
}

}  // namespace brakken
