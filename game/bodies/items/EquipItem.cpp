/*
 * Puts worn things on and takes them off. Equip adds what the record gives to the owner's stats,
 * enters the piece in its place on the body and hangs up its model; UnEquip undoes this through
 * the same helpers with the opposite sign. The two therefore have to come in pairs, with the same
 * record, or the owner's sums drift.
 */
#include "game/bodies/items/EquipItem.h"

#include "game/base/look/items/Items.h"
#include "game/bodies/characters/Role.h"

namespace brakken {

namespace {

// One row for each place on the body: what is worn there, and the share of blows that it lets through.
struct Place {
    // The fields are pointers to members, so that one table serves every character. The armour
    // pointer is null where the place shields nothing.
    EEquipType m_eType;
    Ref<Item> Character::*m_pWorn;
    float Character::*m_fArmor;
};
constexpr Place kPlaces[] = {
    {EEquipType::Head, &Character::m_pHeadEquip, &Character::m_fHeadArmor},
    {EEquipType::Arm, &Character::m_pArmEquip, &Character::m_fLimbArmor},
    {EEquipType::Chest, &Character::m_pChestEquip, &Character::m_fBodyArmor},
    {EEquipType::Foot, &Character::m_pFootEquip, nullptr},
    {EEquipType::Bag, &Character::m_pBagEquip, nullptr},
};

// What it does as long as it is worn, with sign 1 to put it on and -1 to take it off.
void ChangeAbilities(Role& owner, const ItemInitial& record, float sign) {
    owner.m_pCurrentData.m_fAttack += sign * record.m_fAttack;
    owner.m_fAdditionalSpeed += sign * record.m_fBoltFlySpeed;
    owner.m_fAdditionalReloadTime += sign * record.m_fReloadTime;
    // A shield's health is not passed on to the bearer.
    if (record.m_eEquipType != EEquipType::Shield) owner.m_fAdditionalHealth += sign * record.m_fHealth;
}

void ChangeProtection(Role& owner, const Place& place, const ItemInitial& record, float sign) {
    // Subtracted, because the field holds what gets through: from 1, a piece with 0.3 leaves 0.7,
    // and taking it off adds the 0.3 back.
    if (place.m_fArmor) owner.*place.m_fArmor -= sign * record.m_fArmor;
    if (place.m_eType == EEquipType::Head) owner.m_fAdditionalHeal += sign * record.m_fHealOrLossRate;
    if (place.m_eType == EEquipType::Foot) owner.m_pCurrentData.m_fJumpForce += sign * record.m_fJumpForce;
}

const Place* PlaceOf(EEquipType type) {
    for (const Place& place : kPlaces) {
        if (place.m_eType == type) return &place;
    }
    return nullptr;  // a shield: it protects by being hit
}

}  // namespace

// Asks whether the piece still stands in its place, so one merely carried changes nothing on the
// figure. It has to run before that place is cleared.
void EquipItem::Uncover(const Role& owner) const {
    ModelRenderer* figure = owner.m_pSkinnedMeshRenderer.Get();
    if (figure && owner.m_pHeadEquip == this) ShowOwnHeadgear(*figure, true);
    if (figure && owner.m_pBagEquip == this) ShowCape(*figure, true);
}

void EquipItem::Equip() {
    Role& owner = *m_pOwner;
    const EEquipType type = m_pInitialData->m_eEquipType;
    m_bWorn = true;
    ChangeAbilities(owner, *m_pInitialData, 1);
    if (const Place* place = PlaceOf(type)) {
        owner.*place->m_pWorn = this;
        ChangeProtection(owner, *place, *m_pInitialData, 1);
    }
    if (type == EEquipType::Shield) {
        HangOn(owner.m_pLeftHand.Get(), m_vPosOffset, HeldRotation());
    } else if (type == EEquipType::Bag) {
        HangOn(owner.m_pBackPack0.Get(), m_vPosOffset, HeldRotation());
        if (owner.m_pSkinnedMeshRenderer) ShowCape(*owner.m_pSkinnedMeshRenderer, false);
    } else if (type == EEquipType::Head && !owner.m_bAnimal) {
        HangOn(owner.m_pHeadAim.Get(), m_vPosOffset, HeldRotation());
        // A helmet that was in the hand still has the scale given to it there.
        GetTransform().SetLocalScale(Vec3(1));
        if (owner.m_pSkinnedMeshRenderer) ShowOwnHeadgear(*owner.m_pSkinnedMeshRenderer, false);
    } else {
        // Armour, boots, arm guards and whatever an animal wears on its head hang in the hidden
        // slot.
        HangOn(owner.m_pHiddenSlot.Get(), Vec3(0), kNoRotation);
    }
    const bool isOnBody = type == EEquipType::Bag || type == EEquipType::Head;
    if (isOnBody && m_pMeshRenderer) m_pMeshRenderer->m_pBearer = owner.m_pSkinnedMeshRenderer.Get();
    // What is worn can't be the item in hand as well.
    if (owner.m_pAcitveItem == this) owner.m_pAcitveItem.Clear();
}

void EquipItem::UnEquip() {
    Role& owner = *m_pOwner;
    m_bWorn = false;
    ChangeAbilities(owner, *m_pInitialData, -1);
    HangOn(owner.m_pHiddenSlot.Get(), Vec3(0), kNoRotation);
    Uncover(owner);
    const Place* place = PlaceOf(m_pInitialData->m_eEquipType);
    // Shields end here, having no place. So does a piece whose place names another one, which must
    // not be cleared.
    if (!place || !(owner.*place->m_pWorn == this)) return;
    (owner.*place->m_pWorn).Clear();
    ChangeProtection(owner, *place, *m_pInitialData, -1);
}

// Its slot may be empty by now: whoever throws worn armour away loses what it gave him.
void EquipItem::DetachFromOwner() {
    // Done for the dead too, for whom UnEquip is left out.
    if (m_pOwner) Uncover(*m_pOwner);
    // It needs the owner, so it comes before the base class cuts that link. The call is virtual: a
    // bag also takes its slots out of the backpack here.
    if (m_bWorn && m_pOwner && !m_pOwner->IsDie()) UnEquip();
    m_bWorn = false;
    Item::DetachFromOwner();
}

}  // namespace brakken
