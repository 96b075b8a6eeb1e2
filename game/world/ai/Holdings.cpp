// Conditions on what somebody holds and carries.
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Shield.h"
#include "game/kinds/combat/BoltWeapon.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/world/ai/Finders.h"
#include "game/world/ai/Register.h"

#include <algorithm>

namespace brakken {

namespace {

// Answers questions about hands and backpacks: which item is held, whether ammunition or mana is
// left, what the slots contain. Plain functions of a role are registered as conditions, while
// questions with authored fields are classes whose Update uses the same helpers. Held is the way
// to the item in hand and gives null for empty hands, so callers must settle what those mean, and
// their answers differ. Lists of root or trunk types are folded into bit masks in Wake, before
// Update tests them.
const Item* Held(const Character& character) {
    return character.m_pAcitveItem.Get();
}

// The const is cast away for Object::As alone; the item is not changed here.
bool IsBow(const Item& item) {
    return Object::As<BoltWeapon>(const_cast<Item*>(&item)) != nullptr;
}

bool IsStaff(const Item& item) {
    return HasTrunkItemType(item.m_pInitialData->m_iTrunkItemType, ETrunkItemType::Staff);
}

// Looks in the owner's backpack for what the item consumes. The cast is unchecked, so the owner
// must really be a Role.
bool HasAmmo(const Character& owner, const Item& item) {
    return static_cast<const Role&>(owner).BackPackHaveConsumeItemType(*item.m_pInitialData);
}

// Ammunition.

bool IsMagAmmoUseUp(Role& role) {
    // What counts as used up depends on the weapon. A bow asks the backpack, a staff is short as
    // soon as mana is below its initial value, 99 of 100 for instance, and the rest go by their
    // magazine. Empty hands are not short of anything.
    const Item* item = Held(role);
    if (!item) return false;
    if (IsBow(*item)) return !HasAmmo(role, *item);
    if (IsStaff(*item)) return role.m_pCurrentData.m_fMana < role.m_pInitialData->m_fMana;
    return item->m_pCurrentData.m_iMagAmmo <= 0;
}

bool IsBackPackAmmoUseUp(Role& role) {
    const Item* item = Held(role);
    // A staff never counts here, since it is measured by mana, and neither do empty hands.
    return item && !IsStaff(*item) && !HasAmmo(role, *item);
}

bool IsTotalAmmoUseUp(Role& role) {
    // The order matters: the first test is false for empty hands, which makes it right to follow
    // Held without another check.
    return IsBackPackAmmoUseUp(role) && Held(role)->m_pCurrentData.m_iMagAmmo <= 0;
}

// Adds up the slots that hold what the weapon consumes, so 30 in one and 20 in another meet a
// total of 50. A weapon whose total is zero counts as full even with nothing in the backpack.
bool IsBackPackAmmoFull(Role& role) {
    const Item* item = Held(role);
    if (!item) return false;
    int count = 0;
    for (const StackItem& slot : role.m_pBackPackDataList) {
        // An empty slot must be ruled out before its item data is read.
        if (!slot.IsEmpty() && slot.m_pItemInitial->m_eAssetItemType == item->m_pInitialData->m_eConsumeItemType) {
            count += slot.m_iCount;
        }
    }
    return count >= item->m_pInitialData->m_iTotalAmmo;
}

bool IsManaUseUp(Role& role) {
    const Item* item = Held(role);
    // With a staff in hand the bound is the staff's own m_fMana, otherwise 10. Mana of 8 is enough
    // for a staff with 5, but is used up for somebody with a sword or with empty hands.
    return role.m_pCurrentData.m_fMana < (item && IsStaff(*item) ? item->m_pInitialData->m_fMana : 10);
}

// False when there is no mother or her hands are empty; otherwise true while her item has reload
// time left.
bool IsCloneMotherReload(Role& role) {
    const Character* mother = role.m_pCloneMother.Get();
    const Item* item = mother ? Held(*mother) : nullptr;
    return item && item->m_pCurrentData.m_fReloadTime > 0;
}

class IsRivalAmmoUseUp : public BaseConditional {
public:
    static void Describe(Fields& f) { f("Mate", &IsRivalAmmoUseUp::m_bMate); }
    // Nobody found is a failure, but somebody with empty hands is a success, as he has nothing to
    // shoot with. A staff is never used up here, whatever its owner's mana, unlike in
    // IsMagAmmoUseUp.
    EStatus Update() override {
        // The finder returns a Unit, and the unchecked cast relies on it being a character.
        const auto* other = static_cast<Character*>(FindNearestCharacter(*m_pRole, m_bMate));
        if (!other) return EStatus::Failure;
        const Item* item = Held(*other);
        if (!item) return EStatus::Success;
        if (IsBow(*item)) return Answer(!HasAmmo(*other, *item));
        return Answer(!IsStaff(*item) && item->m_pCurrentData.m_iMagAmmo <= 0);
    }

private:
    bool m_bMate = false;
};

// The kind of what is in hand. Empty hands are of the root type None, where a condition may ask for it.

bool IsActiveItemNoHaveDamage(Role& role) {
    // Harmless are empty hands and items with none of the primary, secondary, melee or throw bits.
    const Item* item = Held(role);
    return !item || !HasAnyFlag(item->m_iRootItemType, StaticInfo::PrimarySecondaryMeleeThrowMask);
}

class IsActiveItemRootType : public BaseConditional {
public:
    static void Describe(Fields& f) { f("RootItemType", &IsActiveItemRootType::m_eRootItemType); }
    EStatus Update() override {
        const Item* item = Held(*m_pRole);
        // None is settled apart from the flags: it matches empty hands and never an item, while
        // any other type needs an item that carries it.
        const bool wantsNone = m_eRootItemType == ERootItemType::None;
        if (!item) return Answer(wantsNone);
        return Answer(!wantsNone && HasRootItemType(item->m_iRootItemType, m_eRootItemType));
    }

private:
    ERootItemType m_eRootItemType = ERootItemType::None;
};

class IsActiveItemRootTypeIn : public BaseConditional {
public:
    static void Describe(Fields& f) { f("RootItemTypes", &IsActiveItemRootTypeIn::m_pRootItemTypeList); }
    // The list is read here once. Changing it later has no effect on Update until the next Wake.
    void Wake() override {
        BaseConditional::Wake();
        m_iRootItemMask = RootItemTypeMask(m_pRootItemTypeList);
    }
    EStatus Update() override {
        const Item* item = Held(*m_pRole);
        // One common bit is enough. Empty hands fail, whatever the list holds.
        return Answer(item && HasAnyFlag(item->m_iRootItemType, m_iRootItemMask));
    }

private:
    std::vector<ERootItemType> m_pRootItemTypeList;
    int m_iRootItemMask = 0;
};

// Serves the conditions for one type and for a list alike: one type becomes a mask with ClassBit,
// a list becomes one in Wake. An item passes when it shares any bit with the mask.
bool HoldsTrunk(const Role& role, int mask) {
    const Item* item = Held(role);
    return item && HasAnyFlag(item->m_pInitialData->m_iTrunkItemType, mask);
}

// With the type as a template argument this remains a plain function of a role, as
// RegisterCondition takes it, and needs no authored field.
template <ETrunkItemType Type>
bool IsActiveItem(Role& role) {
    return HoldsTrunk(role, ClassBit(Type));
}

class IsActiveItemTrunkType : public BaseConditional {
public:
    static void Describe(Fields& f) { f("TrunkItemType", &IsActiveItemTrunkType::m_eTrunkItemType); }
    EStatus Update() override { return Answer(HoldsTrunk(*m_pRole, ClassBit(m_eTrunkItemType))); }

private:
    ETrunkItemType m_eTrunkItemType = ETrunkItemType::None;
};

class IsActiveItemTrunkTypeIn : public BaseConditional {
public:
    static void Describe(Fields& f) { f("TrunkItemTypes", &IsActiveItemTrunkTypeIn::m_pTrunkItemTypeList); }
    void Wake() override {
        BaseConditional::Wake();
        m_iTrunkItemMask = TrunkItemTypeMask(m_pTrunkItemTypeList);
    }
    EStatus Update() override { return Answer(HoldsTrunk(*m_pRole, m_iTrunkItemMask)); }

private:
    std::vector<ETrunkItemType> m_pTrunkItemTypeList;
    int m_iTrunkItemMask = 0;
};

// This and AssetType are two readings of an item's type, one from the item itself and one from its
// initial data. IsActiveItemOf takes either as its argument, so the search through the list is
// written once.
EItemType OwnType(const Item& item) {
    return item.m_eItemType;
}
EItemType AssetType(const Item& item) {
    return item.m_pInitialData->m_eAssetItemType;
}

template <EItemType (*TypeOf)(const Item&)>
class IsActiveItemOf : public BaseConditional {
public:
    static void Describe(Fields& f) { f("ItemTypes", &IsActiveItemOf::m_pItemTypeList); }
    EStatus Update() override { return Holds(*m_pRole); }

protected:
    // Takes the character as a parameter, so that a derived class can ask about somebody other
    // than the role.
    EStatus Holds(const Character& character) const {
        const Item* item = Held(character);
        return Answer(item && Contains(m_pItemTypeList, TypeOf(*item)));
    }

private:
    std::vector<EItemType> m_pItemTypeList;
};

class IsRefActiveAssetItemTypeIn : public IsActiveItemOf<AssetType> {
public:
    static void Describe(Fields& f) {
        IsActiveItemOf::Describe(f);
        f.Embed(&IsRefActiveAssetItemTypeIn::m_Find);
    }
    // Uses the list and test of the base, but on the character the reference leads to. If there is
    // none, it fails.
    EStatus Update() override {
        const auto* other = static_cast<Character*>(m_Find(*m_pRole, false));
        return other ? Holds(*other) : EStatus::Failure;
    }

private:
    ByRefCharacter m_Find;
};

// The same of somebody else.
template <class Finder>
class IsOtherItem : public BaseConditional {
public:
    static void Describe(Fields& f) {
        f("RootItemTypes", &IsOtherItem::m_pRootItemTypeList);
        f("Mate", &IsOtherItem::m_bMate);
        f.Embed(&IsOtherItem::m_Find);
    }
    void Wake() override {
        BaseConditional::Wake();
        m_iRootItemMask = RootItemTypeMask(m_pRootItemTypeList);
        // Kept apart from the mask, because empty hands offer no item whose flags could be tested.
        m_bWantsNone = Contains(m_pRootItemTypeList, ERootItemType::None);
    }
    EStatus Update() override {
        const auto* other = static_cast<Character*>(m_Find(*m_pRole, m_bMate));
        if (!other) return EStatus::Failure;
        const Item* item = Held(*other);
        // A list of None and one other type thus accepts both empty hands and an item of that
        // type.
        return Answer(item ? HasAnyFlag(item->m_iRootItemType, m_iRootItemMask) : m_bWantsNone);
    }

protected:
    // Open to IsOtherItemOfOne, which overwrites it with its single type.
    std::vector<ERootItemType> m_pRootItemTypeList;

private:
    Finder m_Find;
    int m_iRootItemMask = 0;
    bool m_bWantsNone = false;
    bool m_bMate = false;
};

// With one type in place of a list.
template <class Finder>
class IsOtherItemOfOne : public IsOtherItem<Finder> {
public:
    static void Describe(Fields& f) {
        IsOtherItem<Finder>::Describe(f);
        f("RootItemType", &IsOtherItemOfOne::m_eRootItemType);
    }
    void Wake() override {
        // Must be filled before the base wakes, since that is where the mask and m_bWantsNone are
        // made from it. The "this->" is needed because the base depends on a template parameter.
        this->m_pRootItemTypeList = {m_eRootItemType};
        IsOtherItem<Finder>::Wake();
    }

private:
    ERootItemType m_eRootItemType = ERootItemType::None;
};

// The backpack.

bool IsBackPackHaveSpaceSlot(Role& role) {
    // A backpack without any slots has no free one either, so the answer is false.
    return std::ranges::any_of(role.m_pBackPackDataList, &StackItem::IsEmpty);
}

class IsBackPackSpaceCount : public GreaterLessSelfIntConditional {
    EStatus Update() override {
        // Counts slots, not items. The count comes back in a wider type and is narrowed to the int
        // that Test compares.
        return Test(static_cast<int>(std::ranges::count_if(m_pRole->m_pBackPackDataList, &StackItem::IsEmpty)));
    }
};

class IsRootItemTypeCount : public GreaterLessSelfIntConditional {
public:
    static void Describe(Fields& f) {
        GreaterLessSelfIntConditional::Describe(f);
        f("RootItemType", &IsRootItemTypeCount::m_eRootItemType);
    }
    EStatus Update() override { return Test(m_pRole->BackPackHaveRootItemTypeCount(m_eRootItemType)); }

private:
    ERootItemType m_eRootItemType = ERootItemType::None;
};

// One class for two opposite questions: Wanted says which outcome of the search is a success. A
// backpack without slots therefore succeeds when Wanted is false.
template <bool Wanted>
class HasRootItem : public BaseConditional {
public:
    static void Describe(Fields& f) { f("RootItemType", &HasRootItem::m_eRootItemType); }
    EStatus Update() override {
        const auto isOfType = [this](const StackItem& slot) { return HasRoot(slot, m_eRootItemType); };
        return Answer(std::ranges::any_of(m_pRole->m_pBackPackDataList, isOfType) == Wanted);
    }

private:
    ERootItemType m_eRootItemType = ERootItemType::None;
};

// Nothing in the backpack is of use in a fight.
bool IsRootItemTypeCountNoHaveDamage(Role& role) {
    return std::ranges::none_of(role.m_pBackPackDataList, [&role](const StackItem& slot) {
        if (slot.IsEmpty()) return false;
        const int roots = slot.m_pItemInitial->m_iRootItemType;
        // A primary or secondary weapon is of use when the backpack has its ammunition. The return
        // ends the matter for such an item, so its melee or throw bits are not looked at.
        if (HasAnyFlag(roots, StaticInfo::PrimarySecondaryMask)) {
            return role.BackPackHaveConsumeItemType(*slot.m_pItemInitial);
        }
        return HasAnyFlag(roots, StaticInfo::MeleeThrowMask);
    });
}

class IsRefBackPackSubTypeCount : public GreaterLessSelfIntConditional {
public:
    static void Describe(Fields& f) {
        GreaterLessSelfIntConditional::Describe(f);
        f("RootItemType", &IsRefBackPackSubTypeCount::m_eRootItemType);
        f.Embed(&IsRefBackPackSubTypeCount::m_Find);
    }
    // Counts pieces, not slots: stacks of 5 and 3 of the wanted type give 8. Failing to find
    // anybody is a failure, not a count of zero.
    EStatus Update() override {
        const auto* other = static_cast<Character*>(m_Find(*m_pRole, false));
        if (!other) return EStatus::Failure;
        int count = 0;
        for (const StackItem& slot : other->m_pBackPackDataList) {
            if (HasRoot(slot, m_eRootItemType)) count += slot.m_iCount;
        }
        return Test(count);
    }

private:
    ByRefCharacter m_Find;
    ERootItemType m_eRootItemType = ERootItemType::None;
};

class IsActiveItemMountDeployed : public BaseConditional {
public:
    static void Describe(Fields& f) {
        BaseConditional::Describe(f);
        f("MountedDeployType", &IsActiveItemMountDeployed::m_eMountedDeployType);
    }

private:
    EStatus Update() override {
        // The item is passed on as it stands, null for empty hands included, and IsMountDeployed
        // decides.
        const bool isSo = MountedWeapon::IsMountDeployed(m_pRole->m_pAcitveItem.Get(), m_eMountedDeployType);
        return isSo ? EStatus::Success : EStatus::Failure;
    }
    MountedDeployType m_eMountedDeployType = MountedDeployType::Equip;
};

}  // namespace

void RegisterHoldingTasks() {
    using Nearest = By<FindNearestCharacter>;
    using LookingAt = By<FindOtherLookAtCharacter>;

    RegisterCondition<IsMagAmmoUseUp>("IsMagAmmoUseUp");
    RegisterCondition<IsBackPackAmmoUseUp>("IsBackPackAmmoUseUp");
    RegisterCondition<IsTotalAmmoUseUp>("IsTotalAmmoUseUp");
    RegisterCondition<IsBackPackAmmoFull>("IsBackPackAmmoFull");
    RegisterCondition<IsManaUseUp>("IsManaUseUp");
    RegisterCondition<IsCloneMotherReload>("IsCloneMotherReload");
    RegisterTask<IsRivalAmmoUseUp>("IsRivalAmmoUseUp");

    // A lambda can be a template argument because it captures nothing; it must get what it needs
    // from the role.
    RegisterCondition<[](Role& role) { return !role.m_pAcitveItem; }>("IsActiveItemEmpty");
    // The bool() is needed for a plain yes or no: without it the lambda would return the reference
    // to the shield.
    RegisterCondition<[](Role& role) { return bool(role.m_pAcitveShield); }>("IsHaveActiveShield");
    RegisterCondition<IsActiveItemNoHaveDamage>("IsActiveItemNoHaveDamage");
    RegisterCondition<IsActiveItem<ETrunkItemType::Sniper>>("IsActiveItemSniper");
    RegisterCondition<IsActiveItem<ETrunkItemType::Shotgun>>("IsActiveItemShotgun");
    RegisterCondition<IsActiveItem<ETrunkItemType::Mounted>>("IsActiveItemMounted");
    RegisterCondition<IsActiveItem<ETrunkItemType::Heal>>("IsActiveItemHeal");
    RegisterCondition<IsActiveItem<ETrunkItemType::Staff>>("IsActiveItemStaff");
    RegisterTask<IsActiveItemMountDeployed>("IsActiveItemMountDeployed");
    RegisterTask<IsActiveItemRootType>("IsActiveItemRootType");
    RegisterTask<IsActiveItemRootTypeIn>("IsActiveItemRootTypeIn");
    RegisterTask<IsActiveItemTrunkType>("IsActiveItemTrunkType");
    RegisterTask<IsActiveItemTrunkTypeIn>("IsActiveItemTrunkTypeIn");
    RegisterTask<IsActiveItemOf<OwnType>>("IsActiveItemTypeIn");
    RegisterTask<IsActiveItemOf<AssetType>>("IsActiveAssetItemTypeIn");
    RegisterTask<IsRefActiveAssetItemTypeIn>("IsRefActiveAssetItemTypeIn");
    // The variants differ in who is asked and in whether one type or a list is authored. Another
    // finder can be put in without a new class, as long as what it returns is a Character.
    RegisterTask<IsOtherItemOfOne<Nearest>>("IsNearestActiveItemRootType");
    RegisterTask<IsOtherItem<Nearest>>("IsNearestActiveItemRootTypeIn");
    RegisterTask<IsOtherItemOfOne<LookingAt>>("IsOtherLookAtActiveItemRootType");
    RegisterTask<IsOtherItem<LookingAt>>("IsOtherLookAtActiveItemRootTypeIn");
    RegisterTask<IsOtherItem<ByRefCharacter>>("IsRefActiveItemRootTypeIn");

    RegisterCondition<IsBackPackHaveSpaceSlot>("IsBackPackHaveSpaceSlot");
    RegisterCondition<IsRootItemTypeCountNoHaveDamage>("IsRootItemTypeCountNoHaveDamage");
    RegisterTask<IsBackPackSpaceCount>("IsBackPackSpaceCount");
    RegisterTask<IsRootItemTypeCount>("IsRootItemTypeCount");
    RegisterTask<HasRootItem<true>>("IsRootItemTypeCountNoZero");
    RegisterTask<HasRootItem<false>>("IsRootItemTypeCountIsZero");
    RegisterTask<IsRefBackPackSubTypeCount>("IsRefBackPackSubTypeCount");

    for (const std::string_view name : {"IsNearestItemNoPicked", "IsNearestItemRootTypeNoInElectricZone"}) {
        RegisterCondition<[](Role&) { return true; }>(name);  // nothing speaks against any item
    }
}

}  // namespace brakken
