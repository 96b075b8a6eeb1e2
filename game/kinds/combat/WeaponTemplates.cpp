// Which weapons are driven by what, how they are held, and what each kind needs to work.
#include "engine/animation/Solvers.h"
#include "engine/render/Particles.h"
#include "engine/scene/Object.h"
#include "game/base/look/items/Items.h"
#include "game/bodies/items/ItemKinds.h"
#include "game/bodies/items/ItemTemplates.h"
#include "game/bodies/items/Shield.h"
#include "game/kinds/combat/BoltWeapon.h"
#include "game/kinds/combat/GunWeapon.h"
#include "game/kinds/combat/MeleeWeapon.h"
#include "game/kinds/combat/Register.h"
#include "game/kinds/combat/ThrowItem.h"
#include "game/tables/data/ItemList.h"

#include <algorithm>
#include <stdexcept>

namespace brakken {

// Ties item types to the class that drives them and, where one is given, to the grip they are held
// with. A class may be entered several times with different grips, as the monsters' limbs are.
void AddWeaponKinds() {
    using enum EItemType;
    constexpr auto kItem = AimType::Item, kCharacter = AimType::Character;
    // Shared by several entries below; a change here reaches both dagger classes or both kinds of
    // thrown weapon.
    const Grip dagger{"Dagger", "Thrust", {}, {}, kItem}, thrown{"Throw", "Throw", {}, {}, kCharacter, false, true};
    AddItemClass("Dagger", {SmallArmySword, BanditKnife}, dagger);
    AddItemClass("ProtectiveDagger", {EItemType::ProtectiveDagger}, dagger);
    AddItemClass("SuckBloodSword", {IronShortSword});
    AddItemClass("SmallSteelHammer", {SmallSteelHammer});
    AddItemClass("Sword", {BigStick});
    AddItemClass("Spear", {FarmFork, YanyueKnife, WoodenStick},
                 Grip{"Spear", "Thrust", {}, {}, kItem, false, false, false, 180, 0.45f});
    AddItemClass("ComplexMeleeWeapon", {DemonSword},
                 Grip{"GreatSword", "SwingTwoHands", {}, {}, AimType::None, true, false, false, 180, -0.14f});

    // One class drives all four beasts, but each has a stance of its own and so needs its own
    // entry.
    AddItemClass("ComplexMonsterHand", {GolemRockRuneHand}, Grip{"Golem", "SwingTwoHands", {}, {}, {}, true});
    AddItemClass("ComplexMonsterHand", {ChupacabraPaw}, Grip{"Chupacabra", "Bite", {}, {}, {}, true});
    AddItemClass("ComplexMonsterHand", {GermanShepherdPaw}, Grip{"Dog", "Bite", {}, {}, {}, true});
    AddItemClass("ComplexMonsterHand", {CrocodilePaw}, Grip{"Crocodile", "Bite", {}, {}, {}, true});
    AddItemClass("SimpleMonsterHand", {VillagerHand}, Grip{"Fists", "Punch", {}, {}, {}, true});

    AddItemClass("ThrowItem", {ThrowingAxe}, thrown);
    AddItemClass("Javelin", {EItemType::Javelin}, thrown);
    // Bow and Crossbow list no items here, only their grips.
    AddItemClass("Bow", {}, Grip{"Bow", "BowShot", "BowDraw", {}, kCharacter, false, true, true});
    AddItemClass("Crossbow", {},
                 Grip{"Crossbow", "CrossbowShot", {}, "CrossbowReload", kItem, false, true, false, -67, 0.32f});
}

// What strikes is the blade; of limbs, whatever the move names, and a fist unless it does.
void MeleeWeapon::Sharpen(const ItemLook& look) {
    constexpr float kFist = 0.2f, kThinnest = 0.05f;
    Object& object = GetObject();
    // A look without a blade has no height here and is treated as a fist round the object's
    // origin.
    const bool hasBlade = look.m_Blade.m_vMax.y > look.m_Blade.m_vMin.y;
    const Vec3 middle = hasBlade ? look.m_Blade.Center() : Vec3(0);
    m_pCastStart = &AddPoint(object, "CastStart", middle);
    // Half the size, as measured from the middle, and no side thinner than 0.05: a blade of 0.06
    // by 0.9 by 0.02 becomes 0.05, 0.45, 0.05. Without that floor a thin blade could slip past
    // what it strikes.
    m_vPhysicalSize = hasBlade ? glm::max(look.m_Blade.Size() * 0.5f, Vec3(kThinnest)) : Vec3(kFist);
    m_pAim = &AddPoint(object, "Aim", middle, {0, 1, 0});
    if (hasBlade) {
        auto* trail = object.AddComponent<TrailRenderer>();
        // The trail spans the upper two fifths of the blade: from 0.8 to 1.2 on one that reaches
        // from 0.2 to 1.2.
        trail->m_vFrom = {middle.x, Lerp(look.m_Blade.m_vMin.y, look.m_Blade.m_vMax.y, 0.6f), middle.z};
        trail->m_vTo = {middle.x, look.m_Blade.m_vMax.y, middle.z};
        trail->m_fTime = 0.12f;
        trail->m_Color = {1, 0.97f, 0.88f, 0.3f};
        trail->SetEnabled(false);
        m_pWeaponTrail = trail;
    }
    if (m_eItemType == EItemType::Broadsword) m_iPenetrateCount = 2;
}

void MeleeWeapon::Furnish(const ItemInitial& record, const ItemLook& look) {
    Item::Furnish(record, look);
    Sharpen(look);
}

// Unlike MeleeWeapon it leaves out Item::Furnish and the record, and adds only what strikes.
void HandWeapon::Furnish(const ItemInitial&, const ItemLook& look) {
    Sharpen(look);
}

// Where its string is tied, or where bolts leave it.
static void RequirePoints(const ItemLook& look, size_t count, EItemType type) {
    // Guards the callers, which read the points by index and, for the bow, the mesh's bounds
    // without asking again.
    if (look.m_pMesh && look.m_vPoints.size() >= count) return;
    throw std::runtime_error("nobody has drawn " + std::string(EnumName(type)) + " as what it is");
}

void Bow::Furnish(const ItemInitial& record, const ItemLook& look) {
    // Top, centre and bottom of the string, in this order.
    RequirePoints(look, 3, m_eItemType);
    constexpr Color kCord{0.85f, 0.80f, 0.68f, 1};
    constexpr float kThickness = 0.008f;
    BoltWeapon::Furnish(record, look);
    Object& object = GetObject();
    m_pStringAnchor0 = &AddPoint(object, "StringTop", look.m_vPoints[0]);
    m_pStringCenter = &AddPoint(object, "StringCenter", look.m_vPoints[1]);
    m_pStringAnchor1 = &AddPoint(object, "StringBottom", look.m_vPoints[2]);
    auto* line = object.AddComponent<LineRenderer>();
    line->m_fWidth = kThickness;
    line->m_Color = line->m_EndColor = kCord;
    // Starts as a straight line between the two ends; the centre point isn't part of it yet.
    line->m_vPoints = {look.m_vPoints[0], look.m_vPoints[2]};
    // The points are in the bow's own space, so the string moves along with it.
    line->m_bInWorld = false;
    line->m_bGivesWay = true;
    m_pLineRenderer = line;
    const float depth = look.m_pMesh->m_Bounds.m_vMax.z;
    // Shifts the bow by its reach along z, so that its foremost edge, not its origin, comes to lie
    // at the hold.
    m_vPosOffset = {0, 0, -depth};
    m_vBackRotOffset = {kSlung, 90, 0};  // flat on the back, and in its middle
    // Turns the mesh's centre as the bow is turned and takes it away, which leaves the centre at
    // the origin of the back. It needs m_vBackRotOffset, so that is set first.
    m_vBackPosOffset = FromEuler(m_vBackRotOffset) * -look.m_pMesh->m_Bounds.Center();
}

void GunWeapon::Furnish(const ItemInitial& record, const ItemLook& look) {
    RequirePoints(look, 1, m_eItemType);
    Item::Furnish(record, look);
    m_eBulletType = BulletType::Arrow;
    m_pBulletSpawnPoint = &AddPoint(GetObject(), "Muzzle", look.m_vPoints[0], {0, 1, 0});
    // Aim and muzzle are the same point, so the gun aims from where its bolts leave.
    m_pAim = m_pBulletSpawnPoint;
    m_vBackRotOffset = {0, 180, kSlung};
    // The kick peaks after 15 percent of the time between shots and is gone at its end: for one
    // second at 0.15 and 1. The floor of 0.2 keeps the three keys apart when the record says 0.
    const float rest = std::max(record.m_fFrequency, 0.2f);
    GetObject().AddComponent<Recoil>()->m_Weight.m_pKeys = {{0, 0}, {rest * 0.15f, 1}, {rest, 0}};
}

// A band of light behind the player's throws.
void ThrowItem::Furnish(const ItemInitial& record, const ItemLook& look) {
    Item::Furnish(record, look);
    m_pTrailRenderer = GetObject().AddComponent<TrailRenderer>();
    m_pTrailRenderer->m_fWidth = 0.05f;
    // Off while it lies or is carried: OnDamage turns it on for the local player's throws, and
    // Land turns it off again.
    m_pTrailRenderer->SetEnabled(false);
}

}  // namespace brakken
