// Tasks that clear a backpack, and those that take something else in hand. All rest for a while after their work.
#include "engine/scene/Random.h"
#include "game/bodies/characters/ItemUse.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/ItemClasses.h"
#include "game/world/ai/Finders.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Tasks.h"

#include <algorithm>
#include <array>

namespace brakken {

namespace {

// Throwing away.

class BackPackDiscard : public RestingAction {
protected:
    BackPackDiscard() : RestingAction(2, 2) {}
    // Derived tasks steer the pass through Begin, IsFull and IsUnwanted. With nothing in hand it
    // fails and leaves the backpack alone; otherwise it succeeds, even if no slot was thrown away.
    bool Work() final {
        if (!m_pRole->m_pAcitveItem) return false;
        Begin();
        for (StackItem& slot : m_pRole->m_pBackPackDataList) {
            if (IsFull()) break;
            // What is in hand and what gives room is never thrown away.
            if (slot.IsEmpty() || slot.m_pItem == m_pRole->m_pAcitveItem || slot.m_pItemInitial->m_iSpace != 0)
                continue;
            // Asked last and at most once for a slot in a pass, because BackPackDestroy counts
            // what it keeps while it answers. Slots skipped above take no place in that count.
            if (!IsUnwanted(slot)) continue;
            slot.SetItemType(kNoItem);
            ++m_iDiscarded;
        }
        return true;
    }
    // Runs before the first slot is looked at. An override whose IsFull reads m_iDiscarded must
    // call this one, or the count of the last pass would stay.
    virtual void Begin() { m_iDiscarded = 0; }
    virtual bool IsFull() const { return false; }
    virtual bool IsUnwanted(const StackItem& slot) = 0;

    int m_iDiscarded = 0;
};

// At most one more than DestroyCount at a time.
class BackPackDiscardSome : public BackPackDiscard {
public:
    static void Describe(Fields& f) {
        BackPackDiscard::Describe(f);
        f("DestroyCount", &BackPackDiscardSome::m_iDestroyCount);
    }

protected:
    // Asked before a slot is looked at. With the default of 2 the counts 0, 1 and 2 let the pass
    // go on and 3 ends it; with -1 it ends before the first slot.
    bool IsFull() const override { return m_iDiscarded > m_iDestroyCount; }

private:
    int m_iDestroyCount = 2;
};

// Keeps a small kit: two medicines, a melee weapon, three others with what they shoot, and what is worn.
class BackPackDestroy : public BackPackDiscardSome {
    // The places in the kit are free again at the start of a pass, and the count restarts from the
    // front of the list.
    void Begin() override {
        BackPackDiscardSome::Begin();
        m_iMedicines = m_iMelee = m_iPrimaries = 0;
    }
    // Changes the counters, so the order of the list decides who stays: of five medicine slots the
    // first two are kept, and the third falls through to the later tests and goes unless one of
    // them spares it. Places count slots, not the pieces in them.
    bool IsUnwanted(const StackItem& slot) override {
        if (HasRoot(slot, ERootItemType::Medicine) && Keep(m_iMedicines, 2)) return false;
        if (HasRoot(slot, ERootItemType::Melee) && Keep(m_iMelee, 1)) return false;
        // Keep stands last, so a weapon with nothing to shoot takes none of the three places.
        if (HasRoot(slot, ERootItemType::Primary) && m_pRole->BackPackHaveConsumeItemType(*slot.m_pItemInitial) &&
            Keep(m_iPrimaries, 3)) {
            return false;
        }
        if (HasRoot(slot, ERootItemType::Ammo) && m_pRole->BackPackConsumeHaveOwnerItemType(*slot.m_pItemInitial)) {
            return false;
        }
        return !(HasRoot(slot, ERootItemType::Equip) && slot.m_bEquip);
    }
    static bool Keep(int& kept, int most) {
        if (kept == most) return false;
        ++kept;
        return true;
    }
    int m_iMedicines = 0, m_iMelee = 0, m_iPrimaries = 0;
};

class BackPackItemRootTypeInDestroy : public BackPackDiscardSome {
public:
    static void Describe(Fields& f) {
        BackPackDiscardSome::Describe(f);
        f("RootItemTypes", &BackPackItemRootTypeInDestroy::m_pRootItemTypeList);
    }
    bool IsUnwanted(const StackItem& slot) override {
        return HasAnyFlag(slot.m_pItemInitial->m_iRootItemType, RootItemTypeMask(m_pRootItemTypeList));
    }

private:
    std::vector<ERootItemType> m_pRootItemTypeList;
};

class BackPackRandomDestroy : public BackPackDiscard {
public:
    static void Describe(Fields& f) {
        BackPackDiscard::Describe(f);
        f("DestroyRate", &BackPackRandomDestroy::m_fDestroyRate);
    }
    // Drawn once per slot, with no limit on the count. At 0.5 about half of the slots that may go
    // are lost in a pass.
    bool IsUnwanted(const StackItem&) override { return m_fDestroyRate > Random::Value(); }

private:
    float m_fDestroyRate = 0.5f;
};

// Keeps the best of each kind.
class BackPackItemRootTypeGradeDestroy : public BackPackDiscard {
    static constexpr ERootItemType kRoots[] = {
        ERootItemType::Primary, ERootItemType::Secondary, ERootItemType::Melee, ERootItemType::Throw,
        ERootItemType::Shield,  ERootItemType::Medicine,  ERootItemType::Deploy};
    static constexpr int kRootCount = static_cast<int>(std::size(kRoots)), kNoKind = -1;

    // Its root type, or else the part of the body that it is worn on.
    static int KindOf(const StackItem& slot) {
        // The first match wins, so for an item with several root types the order of kRoots decides
        // its kind.
        for (int i = 0; i < kRootCount; ++i) {
            if (HasRoot(slot, kRoots[i])) return i;
        }
        const EEquipType part = slot.m_pItemInitial->m_eEquipType;
        const bool isWorn = !HasRoot(slot, ERootItemType::Ammo) && HasRoot(slot, ERootItemType::Equip) &&
                            part >= EEquipType::Head && part <= EEquipType::Shield;
        // Worn parts come after the seven root kinds, so that the two ranges do not overlap: a
        // part with the value 2 gets kind 7 + 2 = 9.
        return isWorn ? kRootCount + static_cast<int>(part) : kNoKind;
    }
    // The best grades are settled before the first discard and over all filled slots, the one in
    // hand included: if that is the best of its kind, the weaker ones in the backpack go.
    void Begin() override {
        m_pBest.fill(QualityGrade::None);
        for (const StackItem& slot : m_pRole->m_pBackPackDataList) {
            const int kind = slot.IsEmpty() ? kNoKind : KindOf(slot);
            if (kind == kNoKind) continue;
            QualityGrade& best = m_pBest[static_cast<size_t>(kind)];
            best = std::max(best, slot.m_pItemInitial->m_eGrade);
        }
    }
    // Strictly lower, so all that share the best grade stay. What has no kind, such as ammunition
    // with none of the roots above, is left alone.
    bool IsUnwanted(const StackItem& slot) override {
        const int kind = KindOf(slot);
        return kind != kNoKind && slot.m_pItemInitial->m_eGrade < m_pBest[static_cast<size_t>(kind)];
    }
    std::array<QualityGrade, kRootCount + static_cast<int>(EEquipType::Bag)> m_pBest{};
};

// Taking in hand.

class SwitchItem : public RestingAction {
public:
    SwitchItem() : RestingAction(1, 2) {}
    static void Describe(Fields& f) {
        RestingAction::Describe(f);
        f("RootItemType", &SwitchItem::m_eRootItemType);
    }
    bool Work() override {
        if (m_pRole->LoseControl()) return false;
        const StackItem* slot = Choose();
        if (!slot || m_pRole->LoseSwitch(-1)) return false;
        m_pRole->SynchronizeTriggerToOthers(AnimatorAction::Switch, kUpperBodyLayer, slot->m_iIndex);
        return true;
    }

protected:
    // The first that he may use.
    virtual const StackItem* Choose() {
        for (const StackItem& slot : m_pRole->m_pBackPackDataList) {
            if (IsOfKind(slot) && CanRoleUseItem(*slot.m_pItemInitial, *m_pRole, false)) return &slot;
        }
        return nullptr;
    }
    bool IsOfKind(const StackItem& slot) const { return slot.m_iCount > 0 && HasRoot(slot, m_eRootItemType); }
    // Without an item in hand no slot matches; otherwise a slot whose item is null could equal the
    // null one in hand.
    bool IsInHand(const StackItem& slot) const {
        return m_pRole->m_pAcitveItem && slot.m_pItem == m_pRole->m_pAcitveItem;
    }

private:
    ERootItemType m_eRootItemType = ERootItemType::None;
};

// Much that can be eaten only lends strength for a while.
bool CuresWounds(const ItemInitial& record) {
    const BuffType effect = record.m_eBuffType;
    return HasRootItemType(record.m_iRootItemType, ERootItemType::Medicine) &&
           (effect == BuffType::None || effect == BuffType::Health || effect == BuffType::HealthOver);
}

// What cures most.
const StackItem* FindRemedy(const Role& role) {
    const StackItem* found = nullptr;
    for (const StackItem& slot : role.m_pBackPackDataList) {
        if (slot.m_iCount <= 0 || !CuresWounds(*slot.m_pItemInitial)) continue;
        // Only a greater value replaces the find, so the first of equals wins: with 20, 50 and 50
        // it is the second slot. A remedy with 0 is still found if there is no better one.
        if (!found || slot.m_pItemInitial->m_fHealth > found->m_pItemInitial->m_fHealth) found = &slot;
    }
    return found;
}

bool HoldsRemedy(Role& role) {
    const Item* item = role.m_pAcitveItem.Get();
    return item && CuresWounds(*item->m_pInitialData);
}

// RootItemType has no say here, since FindRemedy does not look at it.
class SwitchItemRemedy : public SwitchItem {
    const StackItem* Choose() override { return FindRemedy(*m_pRole); }
};

// The last one that is better than what is in hand.
class SwitchItemGrade : public SwitchItem {
    const StackItem* Choose() override {
        const Item* held = m_pRole->m_pAcitveItem.Get();
        const QualityGrade grade = held ? held->m_pInitialData->m_eGrade : QualityGrade::None;
        const StackItem* found = nullptr;
        for (const StackItem& slot : m_pRole->m_pBackPackDataList) {
            // A match is compared with the held grade, not with the last find: with grade 1 in
            // hand and slots of 3 and then 2, the one of 2 is taken. With nothing in hand the bar
            // is None.
            if (!IsInHand(slot) && IsOfKind(slot) && slot.m_pItemInitial->m_eGrade > grade) found = &slot;
        }
        return found;
    }
};

class SwitchItemRandom : public SwitchItem {
    const StackItem* Choose() override {
        // The list outlives the run, so it must be cleared first: its pointers lead into the
        // backpack and may be stale by the next run.
        m_pSlots.clear();
        for (const StackItem& slot : m_pRole->m_pBackPackDataList) {
            if (!IsInHand(slot) && IsOfKind(slot)) m_pSlots.push_back(&slot);
        }
        if (m_pSlots.empty()) return nullptr;
        return Random::OneOf(m_pSlots);
    }
    std::vector<const StackItem*> m_pSlots;
};

}  // namespace

void RegisterBackpackTasks() {
    RegisterTask<BackPackDestroy>("BackPackDestroy");
    RegisterTask<BackPackItemRootTypeInDestroy>("BackPackItemRootTypeInDestroy");
    RegisterTask<BackPackItemRootTypeGradeDestroy>("BackPackItemRootTypeGradeDestroy");
    RegisterTask<BackPackRandomDestroy>("BackPackRandomDestroy");
    RegisterTask<SwitchItem>("SwitchItem");
    RegisterTask<SwitchItemGrade>("SwitchItemGrade");
    RegisterTask<SwitchItemRemedy>("SwitchItemRemedy");
    // The registered names are apart from the C++ names, so renaming a function leaves them as
    // they are.
    RegisterCondition<HoldsRemedy>("IsActiveItemRemedy");
    RegisterCondition<[](Role& role) { return FindRemedy(role) != nullptr; }>("HaveRemedy");
    RegisterTask<SwitchItemRandom>("SwitchItemRandom");
}

}  // namespace brakken
