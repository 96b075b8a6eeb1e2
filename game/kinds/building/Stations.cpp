/*
 * Runs the work of crafting stations: queues of orders on a work table, and machines that place
 * their own orders as long as they have materials. m_fMakeTime is the one clock they share: it
 * says when the next thing is ready, or holds kIdle. WorkTable::Update hands out what is due, then
 * Compositor::Update tries to begin the next product, and Furnace::Update sets its light by the
 * result. Finished things go to a watching player's backpack or into the station's slots, which in
 * a Compositor also hold the materials.
 */
#include "game/kinds/building/Stations.h"

#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>
#include <ranges>

namespace brakken {

namespace {
void Tell(const Role& role, std::string_view text) {
    if (role.IsLocalPlayer()) News::Tell(text);
}
}  // namespace

void WorkTable::DoDeploy() {
    Build::DoDeploy();
    SetEnabled(true);
}

void WorkTable::BeWatched(StackList* backpack) {
    m_pWatcher = backpack;
    m_iWatchedFrame = FrameTime::m_iTimeframeCount;
}

// The frame before counts too, so it doesn't matter whether BeWatched or Update runs first.
// Watched last in frame 100, the table is still watched in 101 and no longer in 102. The watcher
// must therefore call in every frame.
bool WorkTable::IsWatched() const {
    return m_iWatchedFrame >= FrameTime::m_iTimeframeCount - 1;
}

// Searches from the back, and the pointer leads into the queue itself, so it should not be kept
// while the queue changes.
StackItem* WorkTable::CurrentOrder() {
    for (StackItem& order : std::views::reverse(m_pQueueItemList)) {
        if (!order.IsEmpty()) return &order;
    }
    return nullptr;
}

void WorkTable::Update() {
    Build::Update();
    if (!m_bIsDeployed) return;
    const bool isWatched = IsWatched();
    if (!isWatched && !IsDue()) return;
    StackItem* order = CurrentOrder();
    // With no order the clock must stand at kIdle, and kIdle must not count as due: the lines
    // below use order without asking for null.
    if (!order) m_fMakeTime = kIdle;
    if (!IsDue()) return;
    // An order at count 0 keeps its slot for one more make time. An order of 2 things at 5 seconds
    // hands out the second, waits another 5 seconds, and only then is its slot cleared.
    if (order->m_iCount > 0) return Finish(*order, isWatched);
    order->SetItemType(kNoItem);
    if (!CurrentOrder()) m_fMakeTime = kIdle;  // else the next one's first thing is ready at once
    if (isWatched) News::WorkGoesOn();
}

// Into the hands of whoever watches, or else its own slots. Where there is no room for it, it isn't ready yet.
void WorkTable::Finish(StackItem& order, bool isWatched) {
    const EItemType type = order.m_eItemType;
    if (isWatched && m_pWatcher && HasRoomFor(*m_pWatcher, type)) {
        AddToList(*m_pWatcher, type, 1);
    } else if (HasRoomFor(m_pStackItemList, type)) {
        Store(type);
    } else {
        // The clock is left alone, so the order stays due and is tried again in the next update.
        return;
    }
    --order.m_iCount;
    // Counted from now and not from when it was due, so time spent waiting for room is not made up
    // for.
    m_fMakeTime = FrameTime::m_fPlayedTime + order.m_pItemInitial->m_fMakeTime;
    if (isWatched) News::WorkGoesOn();
}

void WorkTable::DoInteract(Role& role) {
    Build::DoInteract(role);
    MoveAllToList(role, m_pStackItemList);
    if (role.IsLocalPlayer()) News::PlayerChanged();
}

void Campfire::Furnish(const ItemInitial& record, const ItemLook& look) {
    WorkTable::Furnish(record, look);
    AddFire(9);
}

void Furnace::Furnish(const ItemInitial& record, const ItemLook& look) {
    Compositor::Furnish(record, look);
    AddFire(5);
}

void Furnace::Update() {
    Compositor::Update();
    // Comes after the base update, which may have just cleared the last order or begun a new one.
    if (m_bIsDeployed) ShowLight(Burns());
}

bool Furnace::Burns() const {
    return m_bIsDeployed && !m_pQueueItemList.empty() && !IsAllEmpty(m_pQueueItemList);
}

// A type without a record leaves the former choice in force, so type and record keep matching.
void Compositor::SetProductType(EItemType type) {
    const ItemInitial* record = StaticInfo::Instance().m_pItemInitialData.Find(type);
    if (!record) return;
    m_eProductType = type;
    m_pProductInitial = record;
}

void Compositor::DoDeploy() {
    WorkTable::DoDeploy();
    // Cleared first, since SetProductType leaves the old record in place when it finds none for
    // the type.
    m_pProductInitial = nullptr;
    SetProductType(m_eProductType);
}

void Compositor::Update() {
    // Goes first, so that an order cleared in this update makes way for Begin at once.
    WorkTable::Update();
    if (m_bIsDeployed) Begin();
}

// Where materials leave no room for what is ready, it works on until they do.
bool Compositor::IsFree() const {
    if (m_pQueueItemList.empty()) return false;
    const StackItem& order = m_pQueueItemList.front();
    if (order.IsEmpty()) return true;
    // Say all slots are taken by materials and a product is due. Another one is then started on
    // top of it, which raises the order's count and uses up materials until a slot comes free. It
    // stops at the stack limit.
    return IsDue() && order.m_iCount > 0 && order.m_iCount < order.m_pItemInitial->m_iStackLimit &&
           !HasEmptySlot(m_pStackItemList) && !FindStackItem(m_pStackItemList, order.m_eItemType);
}

void Compositor::Begin() {
    // The null check has to stand first, because HasMaterials and TakeMaterials read the recipe
    // through this record.
    if (!m_pProductInitial || !IsFree() || !HasMaterials()) return;
    TakeMaterials();
    AddToList(m_pQueueItemList, m_eProductType, 1);
    m_fMakeTime = FrameTime::m_fPlayedTime + m_pProductInitial->m_fMakeTime;
    if (IsWatched()) News::WorkGoesOn();
}

bool Compositor::HasMaterials() const {
    const Recipe& recipe = m_pProductInitial->m_pFormulaItemTypeList;
    const auto count = [](const auto& stacks, EItemType type) {
        int sum = 0;
        for (const StackItem& stack : stacks) sum += stack.m_eItemType == type ? stack.m_iCount : 0;
        return sum;
    };
    // Both sides are summed by type: a recipe that lists 2 and 3 of the same material asks for 5.
    // An empty recipe is refused, as all_of would let it pass and the machine would make things
    // from nothing.
    return !recipe.empty() && std::ranges::all_of(recipe, [&](const StackItem& material) {
        return count(m_pStackItemList, material.m_eItemType) >= count(recipe, material.m_eItemType);
    });
}

// Call it only after HasMaterials, since a shortage goes unnoticed here. It takes from the last
// slots first: for 5, with 4 in the first slot and 3 in the last, it empties the last and leaves 2
// in the first.
void Compositor::TakeMaterials() {
    for (const StackItem& material : m_pProductInitial->m_pFormulaItemTypeList) {
        int left = material.m_iCount;
        for (StackItem& slot : std::views::reverse(m_pStackItemList)) {
            if (left == 0 || slot.m_eItemType != material.m_eItemType) continue;
            const int taken = std::min(left, slot.m_iCount);
            left -= taken;
            slot.m_iCount -= taken;
            slot.m_bEquip = false;
            if (slot.m_iCount == 0) slot.SetItemType(kNoItem);
        }
    }
}

namespace {
auto IsOpenFor(EItemType type) {
    return [type, limit = RecordOf(type).m_iStackLimit](const StackItem& slot) {
        return slot.m_eItemType == type && slot.m_iCount < limit;
    };
}
}  // namespace

// There stays room for its other materials and for what it makes of them: else it would stand still for good.
bool Compositor::TakesIn(EItemType type) const {
    if (!m_pProductInitial) return Build::TakesIn(type);
    const auto count = [this](EItemType kind) {
        return static_cast<int>(std::ranges::count(m_pStackItemList, kind, &StackItem::m_eItemType));
    };
    int kept = count(m_eProductType) == 0 ? 1 : 0;
    for (const StackItem& material : m_pProductInitial->m_pFormulaItemTypeList) {
        const EItemType other = material.m_eItemType;
        // Stacks needed, rounded up: 5 pieces at a limit of 4 make 1 + 4 / 4 = 2. If one such
        // stack is there already, one more empty slot is kept.
        const int stacks = 1 + (material.m_iCount - 1) / std::max(RecordOf(other).m_iStackLimit, 1);
        if (other != type) kept += std::max(stacks - count(other), 0);
    }
    // A new stack needs an empty slot beyond those kept, while a started stack of the same type
    // may be filled up at any time.
    return count(kNoItem) > kept || std::ranges::any_of(m_pStackItemList, IsOpenFor(type));
}

// An empty slot is for what has no stack yet.
void Compositor::Store(EItemType type) {
    const auto stack = std::ranges::find_if(m_pStackItemList, IsOpenFor(type));
    if (stack == m_pStackItemList.end()) return Build::Store(type);
    ++stack->m_iCount;
}

void Compositor::DoInteract(Role& role) {
    // Calls Build and not WorkTable, whose version would move out the materials along with the
    // product.
    Build::DoInteract(role);
    if (m_pProductInitial) {
        if (!HasMaterials()) Tell(role, TextTable::NoRawMaterial);
        MoveAllToList(role, m_pStackItemList, m_eProductType);
    } else {
        Tell(role, TextTable::NoProductType);
    }
    if (!role.IsLocalPlayer()) return;
    News::PlayerChanged();
    News::OffersTalk("Compositor");
}

}  // namespace brakken
