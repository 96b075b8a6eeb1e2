/*
 * Runs the buildings that make things over time, and the stages of plants. A producer waits in
 * Update until it is due, then Produce leads to Make, which sets the next due time and puts one
 * item on the building's own stacks, where it stays until DoInteract moves it to a role. The
 * product record has to be set by DoDeploy before that. Seedlings have no stock: when due they
 * give way to their next stage, and a bearing plant gives way to a wilted one once its health is
 * spent.
 */
#include "game/kinds/building/Producers.h"

#include "engine/physics/Collider.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Registry.h"
#include "game/base/look/items/Items.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/kinds/building/BuildGrid.h"
#include "game/kinds/building/SimpleBuildings.h"
#include "game/kinds/places/Prop.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <cmath>

namespace brakken {

namespace {

// One walks through a plant, and still finds the smallest.
Collider& SurroundSoftly(Object& plant, const ItemLook& look) {
    constexpr float kLeast = 0.5f;
    // No side is under half a unit: a sprout 0.2 high gets a box 0.5 high with its middle at 0.25,
    // so it still begins at the foot.
    const Vec3 size = glm::max(look.m_pMesh->m_Bounds.Size(), Vec3(kLeast));
    auto& box = *plant.AddComponent<BoxCollider>();
    box.SetBox({0, size.y / 2, 0}, size);
    box.SetTrigger(true);
    return box;
}

}  // namespace

void Producer::DoDeploy() {
    Build::DoDeploy();
    SetEnabled(true);
    m_pProductInitial = &RecordOf(m_pInitialData->m_eSubTypeOrProduct);
}

void Producer::Update() {
    Build::Update();
    if (IsDue()) Produce();
}

void Producer::Produce() {
    Make();
}

void Producer::Make() {
    // Counted from this frame, not from when it was due: due at 10, noticed at 10.2, with a make
    // time of 5, the next comes at 15.2. Missed time is not caught up.
    m_fMakeTime = FrameTime::m_fPlayedTime + m_pProductInitial->m_fMakeTime;
    AddToList(m_pStackItemList, m_pProductInitial->m_eItemType, 1);
}

std::string Producer::TimeLeft(float seconds) const {
    return Format(TextTable::ProductNotReady, std::round(seconds * 10) / 10);
}

void Producer::DoInteract(Role& role) {
    Build::DoInteract(role);
    // Asked before the move, since afterwards empty stacks would no longer tell whether there had
    // been anything to take.
    if (role.IsLocalPlayer() && IsAllEmpty(m_pStackItemList)) {
        News::Tell(TimeLeft(std::max(m_fMakeTime - FrameTime::m_fPlayedTime, 0.0f)));
    }
    MoveAllToList(role, m_pStackItemList);
    if (role.IsLocalPlayer()) News::PlayerChanged();
}

std::string_view MiningMachine::WhyNotHere() const {
    constexpr float kApart = 3;
    EItemType ore{};
    if (!FindQuarry(ore)) return TextTable::NoOreNearby;
    const auto isMiner = [](const Build& other) { return dynamic_cast<const MiningMachine*>(&other) != nullptr; };
    return BuildGrid::Nearest(GetTransform().LocalPosition(), kApart, isMiner) ? TextTable::MiningMachineNearby
                                                                               : std::string_view();
}

bool MiningMachine::FindQuarry(EItemType& ore) const {
    using enum EItemType;
    constexpr EItemType kOres[] = {BronzeMineral, IronMineral,    TitaniumMineral, SilverMineral,
                                   GoldMineral,   ThoriumMineral, KryptonMineral};
    constexpr float kReach = 2;
    const Vec3 place = GetTransform().LocalPosition();
    // Distances are compared squared, so the start is 4 and a quarry exactly 2 away still counts.
    // If none is near, ore stays as the caller set it, and Produce relies on that for its stone.
    float lowest = kReach * kReach;
    bool found = false;
    for (const Prop* prop : All<Prop>()) {
        // The quarry kinds must follow each other in the same order as kOres: two after
        // BronzeQuarry gives index 2, TitaniumMineral. Other props fall outside the range.
        const int kind = static_cast<int>(prop->m_ePropType) - static_cast<int>(EPropType::BronzeQuarry);
        if (kind < 0 || kind >= static_cast<int>(std::size(kOres))) continue;
        const float distance = SqrLength(prop->QuietPosCache() - place);
        if (distance > lowest) continue;
        lowest = distance;
        ore = kOres[kind];
        found = true;
    }
    return found;
}

// Without its ore it digs stone.
void MiningMachine::Produce() {
    // The search waits for the first product and is marked done even if it finds nothing, so it
    // runs once, not for every item.
    if (!m_bQuarryFound) {
        m_bQuarryFound = true;
        EItemType ore = EItemType::Stone;
        FindQuarry(ore);
        m_pProductInitial = &RecordOf(ore);
    }
    Make();
}

void MiningMachine::OnPush() {
    Producer::OnPush();
    // The next Produce searches again, around wherever the machine stands then.
    m_bQuarryFound = false;
}

void FarmCrop::AddColliders(const ItemLook& look) {
    m_bInteractable = false;  // there is nothing to reap yet
    m_pColliderArray.emplace_back(&SurroundSoftly(GetObject(), look));
}

std::string_view FarmCrop::WhyNotHere() const {
    // Seedlings and bearing plants keep the place; a wilted one is neither and does not block it.
    constexpr float kApart = 0.7071f;
    const auto isPlant = [](const Build& other) {
        return dynamic_cast<const FarmCrop*>(&other) || dynamic_cast<const FarmCropMaturity*>(&other);
    };
    return BuildGrid::Nearest(GetTransform().LocalPosition(), kApart, isPlant) ? TextTable::PlantGrowsHere
                                                                               : std::string_view();
}

void FarmCrop::Align(Vec3& position, Quat& rotation) const {
    AlignToGrid(position);
    rotation = kNoRotation;
}

void FarmCrop::DoDeploy() {
    Build::DoDeploy();
    SetEnabled(true);
}

void FarmCrop::Update() {
    Build::Update();
    if (!IsDue()) return;
    // The next stage gets its due time from its own record: at 100 with a make time of 60 it is
    // handed 160.
    const EItemType next = m_pInitialData->m_eSubTypeOrProduct;
    ReplaceBy(next, FrameTime::m_fPlayedTime + RecordOf(next).m_fMakeTime);
}

void FarmCropMaturity::AddColliders(const ItemLook& look) {
    m_pColliderArray.emplace_back(&SurroundSoftly(GetObject(), look));
}

// Each fruit costs it strength.
void FarmCropMaturity::Produce() {
    Make();
    const float effort = m_pProductInitial->m_fMakeTime;
    // A make time of 30 costs 3 health, so from 10 it goes 7, 4, 1, -2 and the fourth fruit ends
    // it. At exactly 0 it still lives.
    m_pCurrentData.m_fHealth -= 0.1f * effort;
    if (m_pCurrentData.m_fHealth < 0) ReplaceBy(EItemType::Wilt, FrameTime::m_fPlayedTime + effort);
}

std::string FarmCropMaturity::TimeLeft(float seconds) const {
    return Format(TextTable::CropNotRipe, seconds);
}

// Its trunk stops one.
void FarmTree::AddColliders(const ItemLook& look) {
    constexpr float kTrunk = 0.3f, kHeight = 2;
    FarmCropMaturity::AddColliders(look);
    auto* trunk = GetObject().AddComponent<BoxCollider>();
    trunk->SetBox({0, kHeight / 2, 0}, {kTrunk, kHeight, kTrunk});
    m_pColliderArray.emplace_back(trunk);
}

void Wilt::AddColliders(const ItemLook& look) {
    m_pColliderArray.emplace_back(&SurroundSoftly(GetObject(), look));
}

void Wilt::DoInteract(Role& role) {
    Build::DoInteract(role);
    Collect();
}

}  // namespace brakken
