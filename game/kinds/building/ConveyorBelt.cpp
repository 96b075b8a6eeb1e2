/*
 * Moves things from a building at one end to a building at the other. Each load has a time that
 * counts down from kWay at the entry to 0 at the exit, and the list holds the one farthest ahead
 * first. Each Update carries and delivers what is on the belt; when the belt is due, it also looks
 * for missing neighbours and, if there is room, takes one piece from the source. A riding thing
 * has its collider and body off, so whatever takes it off the belt must call SetLoose again.
 */
#include "game/kinds/building/ConveyorBelt.h"

#include "engine/physics/Body.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Pools.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/kinds/building/BuildGrid.h"
#include "game/tables/data/SaveRecords.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr float kWay = 8;    // seconds from end to end
constexpr float kApart = 2;  // seconds between two things
constexpr float kReach = 2;  // from an end to a building
constexpr float kSeen = 40;  // metres; farther away things lie where they were last shown
constexpr int kSlowly = 16;  // frames between two looks at what is far away

// What rides on a belt is moved by it alone; one picks it up standing beside it.
void SetLoose(Item& item, bool loose) {
    item.SetEnabledCollider(loose);
    if (Body* body = item.m_pRigidbody.Get()) body->SetEnabled(loose);
}

}  // namespace

void ConveyorBelt::Furnish(const ItemInitial& record, const ItemLook& look) {
    constexpr float kTop = 0.49f, kHalf = 1;
    Build::Furnish(record, look);
    m_bInteractable = false;
    m_pAnchorList = {{0, kTop, -kHalf}, {0, kTop, kHalf}};  // things come in here, and go out there
}

// What is on its way waits in the queue of the saved belt.
void ConveyorBelt::WriteTo(DeployPersist& stored) const {
    Build::WriteTo(stored);
    stored.QueueItemList.clear();
    // Only the order is kept, not the times: loads at 1, 5 and 7 come back from DoDeploy at 0, 2
    // and 4.
    for (const Load& load : m_pConveyItemList) {
        if (const Item* item = load.m_pItem.Get()) stored.QueueItemList.push_back({item->m_eItemType, 1, 0, false});
    }
}

void ConveyorBelt::DoDeploy() {
    Build::DoDeploy();
    // Gives the belt its own frame among kSlowly, so that distant belts needn't all be shown in
    // the same one.
    m_iPhase = NextFrameSlot(kSlowly);
    SetEnabled(true);
    float time = 0;
    for (const StackItem& slot : std::exchange(m_pQueueItemList, {})) {
        if (slot.IsEmpty()) continue;
        PutNew(slot.m_eItemType, time);
        time += kApart;
    }
}

void ConveyorBelt::OnPush() {
    // Each forgets the belt first: it can't be taken off any more.
    for (const Load& load : std::exchange(m_pConveyItemList, {})) {
        Item* item = load.m_pItem.Get();
        if (!item) continue;
        item->m_pConveyorBelt.Clear();
        SetLoose(*item, true);
        item->Collect();
    }
    m_pSourceBuild.Clear();
    m_pTargetBuild.Clear();
    Build::OnPush();
}

// Both OfferUse and Use choose through this, so that the thing offered is the one used. Null on an
// empty belt.
Item* ConveyorBelt::NearestLoad(const Role& user) const {
    Item* best = nullptr;
    for (const Load& load : m_pConveyItemList) {
        Item* item = load.m_pItem.Get();
        const auto distance = [&user](const Item& thing) {
            return SqrLength(thing.LocalPosCache() - user.LocalPosCache());
        };
        if (item && (!best || distance(*item) < distance(*best))) best = item;
    }
    return best;
}

std::optional<UseOffer> ConveyorBelt::OfferUse(const Role& user) {
    if (!m_bIsDeployed) return Build::OfferUse(user);
    Item* item = NearestLoad(user);
    return item ? item->OfferUse(user) : std::nullopt;
}

void ConveyorBelt::Use(Role& user) {
    if (!m_bIsDeployed) return Build::Use(user);
    if (Item* item = NearestLoad(user)) item->Use(user);
}

void ConveyorBelt::Update() {
    Build::Update();
    if (!m_bIsDeployed) return;
    if (!m_pConveyItemList.empty()) {
        Carry();
        Deliver();
    }
    if (!IsDue()) return;
    // Set before the checks below, so a belt without source or room tries again after a full
    // interval and not in the next frame.
    m_fMakeTime = FrameTime::m_fPlayedTime + m_pInitialData->m_fMakeTime;
    // Each search leaves out the building at the other end, or a short gap could make one building
    // both source and target. The exit is searched only once there is a source.
    if (!m_pSourceBuild) m_pSourceBuild = FindBuild(Anchor(0), m_pTargetBuild.Get());
    if (!m_pSourceBuild) return;
    if (HasRoom()) TakeIn();
    if (!m_pTargetBuild) m_pTargetBuild = FindBuild(Anchor(1), m_pSourceBuild.Get());
}

Build* ConveyorBelt::FindBuild(const Vec3& end, const Build* except) const {
    return BuildGrid::Nearest(end, kReach, [&](const Build& other) {
        // A building without stack slots is passed over; slots that are merely empty still count.
        return &other != this && &other != except && !other.m_pStackItemList.empty();
    });
}

bool ConveyorBelt::HasRoom() const {
    constexpr size_t kMost = 4;
    // A fifth thing fits only once the fourth has left the entry: with loads at 0, 2, 4 and 6
    // there is no room until the last drops below 6.
    return m_pConveyItemList.size() < kMost ||
           (m_pConveyItemList.size() == kMost && m_pConveyItemList.back().m_fTime < kWay - kApart);
}

void ConveyorBelt::Put(Item& item, float time) {
    item.m_pConveyorBelt = this;
    SetLoose(item, false);
    m_pConveyItemList.push_back({&item, time});
}

void ConveyorBelt::PutNew(EItemType type, float time) {
    Item& item = *Pools::Take<Item>(type, 0);
    // Placed at the entry at once, as the next Show may be several frames away.
    item.GetTransform().SetLocalPose(Anchor(0), kNoRotation);
    item.Init(NextUnitId(), type, nullptr, nullptr);
    Put(item, time);
}

// Takes a thing off before its way ends. The thing's own m_pConveyorBelt is left as it is.
void ConveyorBelt::RemoveItem(Item& item) {
    SetLoose(item, true);
    std::erase_if(m_pConveyItemList, [&item](const Load& load) { return load.m_pItem.Peek() == &item; });
}

void ConveyorBelt::Carry() {
    for (size_t i = 0; i < m_pConveyItemList.size(); ++i) {
        float& time = m_pConveyItemList[i].m_fTime;
        // The one ahead has already moved in this frame. If it waits at 0, the next stops at about
        // 2, and so the queue backs up. A time stops falling once it is below 0, which is the sign
        // Deliver looks for.
        const bool isFree = i == 0 || time - kApart >= m_pConveyItemList[i - 1].m_fTime;
        if (time >= 0 && isFree) time -= FrameTime::m_fDeltaTime;
    }
    CameraManager* camera = CameraManager::Instance();
    const bool isSeen = camera && SqrLength(camera->PosCache() - Foot()) < kSeen * kSeen;
    // The times run on in each frame; far away only the visible positions lag behind.
    if (isSeen || FrameTime::m_iTimeframeCount % kSlowly == m_iPhase) Show();
}

void ConveyorBelt::Show() {
    const Vec3 from = Anchor(0), to = Anchor(1);
    for (const Load& load : m_pConveyItemList) {
        Item* item = load.m_pItem.Get();
        if (!item) continue;
        // Time 8 gives the entry, 4 the middle, 0 the exit; a load waiting slightly below 0 is
        // held at the exit.
        item->GetTransform().SetLocalPosition(Lerp(to, from, std::max(load.m_fTime, 0.0f) / kWay));
        item->LocalPosCache();  // where whoever looks for things finds it
    }
}

void ConveyorBelt::Deliver() {
    Build* target = m_pTargetBuild.Get();
    if (!target) return;
    auto* next = Object::As<ConveyorBelt>(target);
    // Runs backwards, so that erasing doesn't shift loads still to be looked at. What the target
    // refuses stays and holds up those behind it.
    for (size_t i = m_pConveyItemList.size(); i-- > 0;) {
        if (m_pConveyItemList[i].m_fTime >= 0) continue;
        Item* item = m_pConveyItemList[i].m_pItem.Get();
        if (!item) {
            m_pConveyItemList.erase(m_pConveyItemList.begin() + static_cast<std::ptrdiff_t>(i));
        } else if (next ? next->HasRoom() : target->TakesIn(item->m_eItemType)) {
            m_pConveyItemList.erase(m_pConveyItemList.begin() + static_cast<std::ptrdiff_t>(i));
            item->m_pConveyorBelt.Clear();
            if (next) {
                // The same item rides on, starting at the entry of the next belt; in another
                // building it becomes a count in a stack and the item itself is collected.
                next->Put(*item, kWay);
            } else {
                target->Store(item->m_eItemType);
                SetLoose(*item, true);
                item->Collect();
            }
        }
    }
}

// One of the first thing in the source that isn't needed there.
void ConveyorBelt::TakeIn() {
    const Build& source = *m_pSourceBuild.Get();
    const ItemInitial* product = StaticInfo::Instance().m_pItemInitialData.Find(source.m_eProductType);
    for (StackItem& slot : m_pSourceBuild->m_pStackItemList) {
        if (slot.IsEmpty() || slot.m_iCount <= 0) continue;
        // Ingredients of what the source makes stay there, or the belt would drain its supplies.
        // If its product has no record, nothing is held back.
        if (product && FindStackItem(product->m_pFormulaItemTypeList, slot.m_eItemType)) continue;
        // Kept aside, because taking the last piece clears the slot's type.
        const EItemType type = slot.m_eItemType;
        if (--slot.m_iCount == 0) slot.SetItemType(kNoItem);
        return PutNew(type, kWay);
    }
}

}  // namespace brakken
