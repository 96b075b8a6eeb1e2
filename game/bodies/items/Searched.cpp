/*
 * Runs the player's search through a container and moves what he takes. At most one box is open,
 * held in s_pOpen with the time it was last kept. Open sets both, Keep renews the time, and GoOn,
 * called each frame, either advances the search by one step or closes the box. Take empties slots
 * into a backpack, and the two Fill methods stock the slots beforehand.
 */
#include "game/bodies/items/Searched.h"

#include "engine/scene/Random.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/match/Player.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>

namespace brakken {

namespace {

Ref<Unit> s_pOpen;
float s_fKeptTime = 0;

float SearchTime(const Searched& box, size_t slot) {
    constexpr float kAtOnce = 0.1f;
    const StackItem& stack = box.m_pStackItemList[slot];
    if (stack.IsEmpty() || box.IsFoundAtOnce()) return kAtOnce;
    const ItemInitial& record = *stack.m_pItemInitial;
    // Half the highest price already counts as dear, and the 1 guards the division against a
    // highest price of 0. Grade value 2 at a quarter of the highest price has a share of 0.5: 0.7
    // + 0.5 + 1 = 2.2 seconds, or 2.5 in the last slot.
    const float dear = static_cast<float>(std::max(StaticInfo::MaxItemPrice, 1)) * 0.5f,
                share = std::clamp(static_cast<float>(record.m_iPrice) / dear, 0.0f, 1.0f),
                atLast = slot + 1 == box.m_pStackItemList.size() ? 0.3f : 0;
    return static_cast<float>(record.m_eGrade) * 0.35f + atLast + 0.5f + 2 * share;
}

// Also renews the time while the player has no control, so that a box does not close under his
// hands. A box that no longer exists counts as left at once.
bool HasLeft() {
    constexpr float kPatience = 0.3f;  // looks may stray for a moment
    const Role* player = Player();
    if (player && player->LoseControl() && s_pOpen) s_fKeptTime = FrameTime::m_fTime;  // his hands are in it
    return !s_pOpen || FrameTime::m_fTime - s_fKeptTime >= kPatience;
}

bool Holds(const StackList& list, EItemType type) {
    return FindStackItem(list, type) != nullptr;
}

void Put(StackItem& slot, EItemType type, int count, int endure) {
    slot.m_iCount = count;
    slot.m_iEndure = endure;
    slot.SetItemType(type);
}

void Grow(StackList& list, size_t slots) {
    while (list.size() < slots) list.emplace_back(static_cast<int>(list.size()));
}

}  // namespace

void Searched::Open(Unit& box) {
    if (IsOpen(box)) return;
    // Listeners hear that the old box is closed before they hear of the new one.
    if (s_pOpen) News::PlayerSearches(nullptr);
    s_pOpen = &box;
    s_fKeptTime = FrameTime::m_fTime;
    News::PlayerSearches(&box);
}

void Searched::Keep(const Unit& box) {
    if (s_pOpen == &box) s_fKeptTime = FrameTime::m_fTime;
}

bool Searched::IsOpen(const Unit& box) {
    return s_pOpen == &box;
}

void Searched::GoOn() {
    if (!s_pOpen.Peek()) return;
    // Opened is used unchecked here, so whatever is passed to Open must be a Searched as well as a
    // Unit.
    if (!HasLeft()) return Opened()->SearchOn();
    s_pOpen.Clear();
    News::PlayerSearches(nullptr);
}

void Searched::SearchOn() {
    const int count = static_cast<int>(m_pStackItemList.size());
    m_fSearchTime -= FrameTime::m_fDeltaTime;
    // An index of -1 starts with the first slot whatever time is left; after that each slot waits
    // for its time to run out. With 3 slots the index goes -1, 0, 1, 2, 3, and at 3 all is found
    // and it stops.
    if (m_iSearchIndex >= count || (m_iSearchIndex >= 0 && m_fSearchTime > 0)) return;
    if (++m_iSearchIndex < count) m_fSearchTime = SearchTime(*this, static_cast<size_t>(m_iSearchIndex));
}

Searched* Searched::Opened() {
    return dynamic_cast<Searched*>(s_pOpen.Get());
}

void Searched::Take(Role& role, Searched& box, StackItem* stack) {
    bool isFull = false, hasTaken = false;
    // A stack goes over whole or stays whole. One that finds no room does not end the round, since
    // a later one may still fit.
    const auto take = [&](StackItem& slot) {
        if (slot.IsEmpty()) return;
        if (!HasRoomFor(role.m_pBackPackDataList, slot.m_eItemType, slot.m_iCount)) {
            isFull = true;
            return;
        }
        // The result is used unchecked, which relies on the test for room just above. The slot may
        // be emptied only after this has read it.
        StackItem& own = *AddToList(role.m_pBackPackDataList, slot.m_eItemType, slot.m_iCount, slot.m_iEndure);
        Put(slot, kNoItem, 0, 0);
        hasTaken = true;
        WearIfBetter(role, own);
    };
    if (stack) {
        take(*stack);
    } else {
        for (StackItem& slot : box.m_pStackItemList) take(slot);
    }
    if (hasTaken) {
        if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayPickUp(&role);
        box.OnTaken();
    }
    if (!role.IsLocalPlayer()) return;
    if (isFull) News::Tell(stack ? TextTable::BackpackFull : TextTable::NotEnoughSpace);
    News::PlayerChanged();
    // Asks for the open box again, because OnTaken may have changed what is open. The panel is
    // told even if nothing was taken.
    News::PlayerSearches(s_pOpen.Get());
}

void Searched::FillRandom(int slots, const std::vector<EItemType>& types) {
    Grow(m_pStackItemList, static_cast<size_t>(std::max(slots, 0)));
    size_t next = 0;
    for (int i = 0; i < slots && !types.empty(); ++i) {
        const EItemType type = Random::OneOf(types);
        // A miss uses up its draw: with 4 slots and the draws A, B, A and none, slots 0 and 1 are
        // filled and two stay empty.
        if (type == kNoItem || Holds(m_pStackItemList, type)) continue;
        const ItemInitial& record = RecordOf(type);
        Put(m_pStackItemList[next++], type, record.m_ustPickUpCount, record.m_iEndure);
    }
}

void Searched::FillFromList(const StackList& list, float chance) {
    m_iSearchIndex = -1;
    Grow(m_pStackItemList, list.size());
    size_t next = 0;
    for (size_t i = 0; i < list.size(); ++i) {
        const StackItem& source = list[i];
        if (source.IsEmpty()) continue;
        const ItemInitial& record = RecordOf(source.m_eItemType);
        // A plain copy keeps places and counts, gaps included. By chance, things move up to the
        // front and come in their usual pick-up count. Either way the endurance is the record's,
        // not the source's.
        if (chance < 0) {
            Put(m_pStackItemList[i], source.m_eItemType, source.m_iCount, record.m_iEndure);
        } else if (chance >= Random::Value() && !Holds(m_pStackItemList, source.m_eItemType)) {
            Put(m_pStackItemList[next++], source.m_eItemType, record.m_ustPickUpCount, record.m_iEndure);
        }
    }
}

}  // namespace brakken
