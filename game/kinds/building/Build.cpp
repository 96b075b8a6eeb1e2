/*
 * Lets a thing be carried as an item, shows it as a green plan while somebody holds it, and makes
 * it stand in the world. Furnish prepares the copy with anchors and sleeping colliders. OutSlot
 * and Update keep the plan where its owner looks; OnChargeStart checks the spot, then BuildInit
 * sets times and slots and DoDeploy puts it up, in this order. m_bIsDeployed parts the two lives,
 * and use, hits, colliders and updates depend on it. OnPush takes back what DoDeploy did, so that
 * the object can be carried again.
 */
#include "game/kinds/building/Build.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Surface.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sky.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/core/Registry.h"
#include "game/base/look/items/Items.h"
#include "game/base/save/PersistManager.h"
#include "game/base/view/Ambience.h"
#include "game/base/view/CameraManager.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/building/BuildGrid.h"
#include "game/kinds/building/Placement.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

namespace {

constexpr float kReachBack = 2;
constexpr float kFarthestDue = 300;
constexpr float kVisible = 250;

void Empty(StackList& slots) {
    // The slots themselves stay; only what lies in them goes.
    for (StackItem& slot : slots) slot.SetItemType(kNoItem);
}

// With stored slots their number counts and `space` is ignored. Empty ones are kept, so that each
// stack returns to its old index: a seed, nothing and a can make three slots with the middle one
// empty.
void Fill(StackList& slots, const std::vector<SlotPersist>* stored, int space) {
    slots.clear();
    if (!stored) {
        for (int i = 0; i < space; ++i) slots.emplace_back(i);
        return;
    }
    for (const SlotPersist& stack : *stored) {
        StackItem& slot = slots.emplace_back(static_cast<int>(slots.size()));
        if (stack.m_eItemType == kNoItem) continue;
        slot.SetItemType(stack.m_eItemType);
        // Count and endurance are written after SetItemType, so that the stored values have the
        // last word.
        slot.m_iCount = stack.m_iCount;
        slot.m_iEndure = stack.m_iEndure;
    }
}

}  // namespace

void Build::Describe(Fields& f) {
    Item::Describe(f);
    f("SqrRadius", &Build::m_fSqrRadius);
    f("Interactable", &Build::m_bInteractable);
    f("Anchors", &Build::m_pAnchorList);
    f("Middle", &Build::m_vMiddle);
    f("Depth", &Build::m_fDepth);
    f("Colliders", &Build::m_pColliderArray);
    f("Light", &Build::m_pLight);
}

void Build::Furnish(const ItemInitial& record, const ItemLook& look) {
    // Must come first: the lines below use m_pMeshRenderer without asking whether it is there.
    Item::Furnish(record, look);
    if (!look.m_pMesh) return;
    const Box& bounds = look.m_pMesh->m_Bounds;
    m_pAnchorList = look.m_vPoints;
    m_vMiddle = bounds.Center();
    m_fDepth = -bounds.m_vMin.y;
    // Half the diagonal of the footprint plus 1, not yet squared in spite of the name: 3 by 4
    // gives 3.5. OnNewInstance squares it.
    m_fSqrRadius = glm::length(Vec2(bounds.Size().x, bounds.Size().z)) / 2 + 1;
    m_pMeshRenderer->m_bIsFigure = false;
    m_pMeshRenderer->m_fVisibleDistance = kVisible;
    AddColliders(look);
    // They wake in DoDeploy; until then the thing has only the collider of an item.
    for (const Ref<Collider>& collider : m_pColliderArray) collider->SetEnabled(false);
}

void Build::AddColliders(const ItemLook& look) {
    auto* mesh = GetObject().AddComponent<MeshCollider>();
    mesh->SetMesh(TriangleMesh::Of(look.m_pMesh));
    m_pColliderArray.emplace_back(mesh);
}

void Build::AddLight(float range) {
    Object& light = *World::CreateTemplate("Light", &GetTransform());
    // Twice the height of the middle, which is the top of a model that stands on its origin: a
    // middle at 0.5 puts the light at 1. m_vMiddle must be set by Furnish before.
    light.GetTransform().SetLocalPosition(m_vMiddle + Vec3(0, m_vMiddle.y, 0));
    PointLight& flame = *light.AddComponent<PointLight>();
    flame.m_Color = Hex(0xFFA552);
    flame.m_fIntensity = 1.8f;
    flame.m_fRange = range;
    light.SetActive(false);
    m_pLight = &light;
}

void Build::AddFire(float range) {
    AddLight(range);
    // Hangs on the light's object, so that it is switched on and off together with the light.
    auto* crackle = m_pLight->AddComponent<Ambience>();
    crackle->m_sClip = "Sound/Crackle";
    crackle->m_vEvery = {0.7f, 1.3f};
}

void Build::ShowLight(bool on) {
    // Acts only on a change, so it may be called again and again with the same state.
    if (m_pLight && m_pLight->IsActiveSelf() != on) m_pLight->SetActive(on);
}

void Build::OnNewInstance() {
    Item::OnNewInstance();
    // May happen only once to an instance: 3.5 becomes 12.25, and a second time would make it 150.
    m_fSqrRadius *= m_fSqrRadius;
}

void Build::OnPush() {
    Item::OnPush();
    // One that was only carried never entered the registry or the grid, so it has nothing to
    // leave. The slots below are emptied in either case.
    if (m_bIsDeployed) {
        m_bIsDeployed = false;
        Registry::Leave(*this);
        BuildGrid::Leave(*this);
        for (const Ref<Collider>& collider : m_pColliderArray) collider->SetEnabled(false);
        if (Body* body = m_pRigidbody.Get()) body->SetEnabled(true);
        if (m_pLight) m_pLight->SetActive(false);
    }
    Empty(m_pQueueItemList);
    Empty(m_pStackItemList);
}

void Build::OnDestroy() {
    // For one destroyed while it stands. After OnPush the flag is down, so the grid isn't left
    // twice.
    if (m_bIsDeployed) BuildGrid::Leave(*this);
}

void Build::Update() {
    if (m_bIsDeployed) return;
    if (const Role* owner = m_pOwner.Get()) {
        ShowPlace(*owner);
    } else {
        Item::Update();
    }
}

// It leaves the hand at once: one looks at the place for it, not at the thing.
void Build::OutSlot() {
    Item::OutSlot();
    // Without a parent the local pose is the pose in the world; ShowPlace sets it and DoDeploy
    // keeps it as the place where the build stands.
    GetTransform().SetParent(nullptr);
    GetTransform().SetLocalScale(Vec3(1));
    SetEnabledCollider(false);
    if (m_pMeshRenderer) m_pMeshRenderer->m_pBearer.Clear();  // with his back to a wall he isn't seen, but the place is
    // An owner is a precondition here, as the pointer isn't tested.
    ShowPlace(*m_pOwner);
    if (m_pOwner->IsLocalPlayer()) News::PlayerNeedsView();
}

namespace {

// The player sees past his own head: there his line of sight begins beside it.
Vec3 BeginOfSight(const Role& builder) {
    const Vec3 head = builder.OffsetHeadPos();
    CameraManager* camera = CameraManager::Instance();
    if (!builder.IsLocalPlayer() || !camera) return head;
    const Vec3& eye = camera->PosCache();
    const Vec3 ahead = Normalized(builder.m_vLookAtPos - eye);
    // Starts at the point of the line of sight nearest to the head, so what lies between camera
    // and player doesn't count. With the head 3 ahead of the camera and 0.5 aside it begins 3
    // along the line; a head behind the camera gives the camera's own place.
    return eye + ahead * std::max(glm::dot(head - eye, ahead), 0.0f);
}

}  // namespace

// Green, as long as it doesn't stand there yet.
void Build::ShowPlace(const Role& owner) {
    constexpr Color kPlanned{0.45f, 1, 0.45f, 0.8f};
    // The tint says nothing about whether the spot will do; DeployConditionCheck decides that.
    const BuildSpot place = FindSpot(*this, BeginOfSight(owner), owner.m_vLookAtPos);
    GetTransform().SetLocalPose(place.m_vPosition, place.m_qRotation);
    MeshRenderer* renderer = m_pMeshRenderer.Get();
    if (!renderer) return;
    renderer->m_pMaterial = Material::Find("Lit");
    renderer->m_Tint = kPlanned;
}

void Build::ShowSolid() {
    MeshRenderer* renderer = m_pMeshRenderer.Get();
    if (!renderer) return;
    renderer->m_bGivesWay = true;  // one sees the player in his house
    renderer->m_pMaterial = Material::Find("Lit");
    renderer->m_Tint = Color(1);
}

void Build::DetachFromOwner() {
    Item::DetachFromOwner();
    ShowSolid();
    GetTransform().SetLocalScale(Vec3(m_fHeldScale));
}

// What lies about to be picked up is as small as it is carried.
void Build::PlaceInWorld() {
    Item::PlaceInWorld();
    ShowSolid();
    GetTransform().SetLocalScale(Vec3(m_fHeldScale));
}

void Build::SetEnabledCollider(bool enabled) {
    // The item's collider and those of the build exclude each other, and the flag picks which may
    // be on. Whoever changes m_bIsDeployed has to call this before, to put out the old set, and
    // again after.
    Item::SetEnabledCollider(enabled && !m_bIsDeployed);
    for (const Ref<Collider>& collider : m_pColliderArray) collider->SetEnabled(enabled && m_bIsDeployed);
}

bool Build::DeployConditionCheck() const {
    const std::string_view reason = WhyNotHere();
    // An empty reason means that it can stand here. Others than the local player are refused
    // without a word.
    if (!reason.empty() && m_pOwner && m_pOwner->IsLocalPlayer()) News::Tell(reason);
    return reason.empty();
}

// Of several the next one stays in hand, so that a wall is built in one go. What a clone holds is not there twice.
void Build::OnChargeStart() {
    Role* owner = m_pOwner.Get();
    if (!owner || owner->m_bIsClone || !DeployConditionCheck()) return;
    if (SoundManager* sounds = SoundManager::Instance(); sounds && owner->IsLocalPlayer()) sounds->PlayDeploy();
    const float makeTime = FrameTime::m_fPlayedTime + m_pInitialData->m_fMakeTime;
    // With three in the stack, two remain and this object stays in hand as the plan, while Erect
    // puts a fresh one in the same pose. The last one becomes the build itself, and DoDeploy takes
    // it off the stack.
    if (m_pStackItem && m_pStackItem->m_iCount > 1) {
        --m_pStackItem->m_iCount;
        if (owner->IsLocalPlayer()) News::PlayerSlotChanged(*m_pStackItem);
        const Transform& place = GetTransform();
        return MakeRoom(Erect(m_eItemType, place.LocalPosition(), place.LocalRotation(), makeTime));
    }
    BuildInit(nullptr, nullptr, makeTime, kNoItem);
    DoDeploy();
    MakeRoom(*this);
}

Build& Erect(EItemType type, const Vec3& position, const Quat& rotation, float makeTime) {
    Build* build = Object::As<Build>(Pools::Take<Item>(type, 0));
    if (!build) throw std::runtime_error(std::string(EnumName(type)) + " can't be built");
    // The pose must be set before DoDeploy, which copies it. No owner is given, and neither the
    // spot nor any material is checked: that is up to the caller.
    build->GetTransform().SetLocalPose(position, rotation);
    build->Init(NextUnitId(), type, nullptr, nullptr);
    build->BuildInit(nullptr, nullptr, makeTime, kNoItem);
    build->DoDeploy();
    return *build;
}

void Build::BuildInit(const std::vector<SlotPersist>* queue, const std::vector<SlotPersist>* stacks, float makeTime,
                      EItemType product) {
    Fill(m_pQueueItemList, queue, m_pInitialData->m_iSpace);
    if (m_pInitialData->m_iSpace != 0) Fill(m_pStackItemList, stacks, m_pInitialData->m_iSpace);
    const float now = FrameTime::m_fPlayedTime;
    m_fMakeTime = makeTime;
    if (const ItemInitial* record = StaticInfo::Instance().m_pItemInitialData.Find(product)) {
        // With a product, waiting never takes longer than making one: at time 100, a due time of
        // 500 and a product that takes 60 give 160. Without one, a due time more than 300 ahead is
        // cut to one second from now, so 1000 becomes 101.
        m_fMakeTime = std::min(m_fMakeTime, now + record->m_fMakeTime);
    } else if (m_fMakeTime > now + kFarthestDue) {
        m_fMakeTime = now + 1;
    }
    m_eProductType = product;
}

void Build::DoDeploy() {
    // A second call changes nothing.
    if (m_bIsDeployed) return;
    Role* owner = m_pOwner.Get();
    // The owner is read before this, since the news at the end still needs him once the thing has
    // left his hand.
    if (owner) DetachAndDecrease(1);
    SetEnabledCollider(false);
    m_bIsDeployed = true;
    ShowSolid();
    // Being carried or lying about leaves it at m_fHeldScale; what stands has its full size.
    GetTransform().SetLocalScale(Vec3(1));
    m_vFoot = GetTransform().LocalPosition();
    m_qStand = GetTransform().LocalRotation();
    m_vLocalPosCache = m_vFoot;
    if (Body* body = m_pRigidbody.Get()) body->SetEnabled(false);  // it stands still from now on
    if (m_pLight) m_pLight->SetActive(true);
    GetObject().SetLayer(StaticInfo::PropLayer);
    SetEnabledCollider(true);
    Match::Instance()->m_pAllNoOwnerItemHashSet.erase(this);
    Registry::Enter(*this);
    BuildGrid::Enter(*this);
    // A standing build gets no more updates through this component.
    SetEnabled(false);
    // Builds from Erect have no owner and end here; the rest is for the player who placed this one
    // with his own hands.
    if (!owner || !owner->IsLocalPlayer()) return;
    if (owner->m_bAim) owner->SwitchCMV(true);
    News::PlayerChanged();
    News::PlayerChanged(PlayerNews::Hand);  // it is empty
    if (!GameManager::Instance->m_bCombat) PersistManager::Instance()->SaveAll(false);
}

bool Build::IsSolid() const {
    // One collider that is no trigger is enough; with none at all it isn't solid.
    return std::ranges::any_of(m_pColliderArray, [](const Ref<Collider>& part) { return !part->IsTrigger(); });
}

bool Build::IsDue() const {
    // kIdle marks a build that waits for nothing, so it is ruled out before the times are
    // compared.
    return m_bIsDeployed && m_fMakeTime != kIdle && m_fMakeTime <= FrameTime::m_fPlayedTime;
}

void Build::ReplaceBy(EItemType type, float makeTime) {
    // The new one is put up first, while this one still holds its place and turn; Collect gives
    // this one up.
    Erect(type, m_vFoot, m_qStand, makeTime);
    Collect();
}

std::optional<UseOffer> Build::OfferUse(const Role& user) {
    if (!m_bIsDeployed) return Item::OfferUse(user);
    if (!m_bInteractable) return std::nullopt;
    return UseOffer{Format(TextTable::Use, m_pInitialData->m_sName)};
}

void Build::Use(Role& user) {
    if (m_bIsDeployed) {
        DoInteract(user);
    } else {
        Item::Use(user);
    }
}

void Build::DoInteract(Role& user) {
    if (user.IsLocalPlayer()) News::PlayerUses(*this);
}

bool Build::TakesIn(EItemType type) const {
    return HasRoomFor(m_pStackItemList, type);
}

void Build::Store(EItemType type) {
    // The result is dropped, so TakesIn should be asked first.
    AddToList(m_pStackItemList, type, 1);
}

void Build::AskToTearDown() {
    News::Ask(
        TextTable::Demolish,
        [build = LivingRef<Build>(this)] {
            // The build may be gone by the time the player answers; then only the question is
            // closed.
            if (build) build->Collect();
            News::EndQuestion();
        },
        [] { News::EndQuestion(); });
}

void Build::BeHit(Role& attacker, float damage) {
    if (!m_bIsDeployed) return;
    if (attacker.IsLocalPlayer()) {
        m_fBeAttackedTime = FrameTime::m_fTime;
        News::PlayerWearsDown(*this);
        News::PlayerHits(damage);
    }
    m_pCurrentData.m_fHealth -= damage;
    if (m_pCurrentData.m_fHealth <= 0) BuildDestroy(attacker);
}

void Build::BuildDestroy(Role& attacker) {
    // Squares are compared, so the 2 is added to the squared radius: with 12.25 an attacker counts
    // as near up to about 3.77 from its foot, the root of 14.25.
    const bool isNear = SqrLength(attacker.LocalPosCache() - m_vFoot) - m_fSqrRadius < kReachBack;
    if (!m_pInitialData->m_pFormulaItemTypeList.empty() && isNear) AddBackPack(attacker);
    Collect();
}

// What finds no room is lost.
void Build::AddBackPack(Role& role) const {
    std::vector<StackItem> gained;
    bool isFull = false;
    for (const StackItem& material : m_pInitialData->m_pFormulaItemTypeList) {
        if (material.IsEmpty()) continue;
        const EItemType type = material.m_eItemType;
        const ItemInitial& record = RecordOf(type);
        const int count = record.m_ustPickUpCount;
        // One material without room doesn't stop the others: the loop goes on, and the player is
        // told once at the end.
        if (!HasRoomFor(role.m_pBackPackDataList, type, count)) {
            isFull = true;
            continue;
        }
        // Can be dereferenced because HasRoomFor has just said yes to the same type and count.
        StackItem& stack = *AddToList(role.m_pBackPackDataList, type, count);
        gained.emplace_back(type, count);
        WearIfBetter(role, stack);
    }
    // Other roles get the material too, but no news of it.
    if (!role.IsLocalPlayer()) return;
    News::PlayerGains(gained, true);
    if (isFull) News::Tell(TextTable::BackpackFull);
    News::PlayerChanged();
}

}  // namespace brakken
