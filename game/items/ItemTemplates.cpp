// What items are copied from: the look of a type, its colliders and sounds, and what its component needs to work.
#include "engine/animation/ClipSet.h"
#include "engine/animation/Solvers.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "game/combat/BoltWeapon.h"
#include "game/combat/GunWeapon.h"
#include "game/combat/MeleeWeapon.h"
#include "game/combat/Shield.h"
#include "game/combat/ThrowItem.h"
#include "game/data/ItemClasses.h"
#include "game/data/StaticInfo.h"
#include "game/items/ItemKinds.h"
#include "game/items/Register.h"
#include "game/look/Items.h"
#include "game/look/Skeleton.h"

#include <algorithm>
#include <iterator>

namespace brakken {

namespace {

AudioClips FindClips(std::string_view name) {
    return FindAudioClips("Sound/" + std::string(name));
}

constexpr float kSlung = 30;  // degrees that things on the back lean aside

// The z axis of the new child points along `forward`. By default it isn't turned at all; Aim and
// Muzzle pass {0, 1, 0}, so that their forward runs up the item's y axis.
Transform& AddPoint(Object& item, const char* name, const Vec3& position, const Vec3& forward = {0, 0, 1}) {
    Transform& point = World::CreateTemplate(name, &item.GetTransform())->GetTransform();
    point.SetLocalPose(position, FromToRotation({0, 0, 1}, forward));
    return point;
}

// Needs a mesh, which MakeItem checks before it calls.
void AddBody(Object& object, Item& item, const ItemLook& look) {
    constexpr float kThinnest = 0.04f;
    constexpr float kVisible = 90;
    auto* renderer = object.AddComponent<MeshRenderer>();
    renderer->m_bIsFigure = true;  // its shadow comes and goes with that of whoever carries it
    renderer->m_pMesh = look.m_pMesh;
    renderer->m_Colors = look.m_Colors;
    renderer->m_fVisibleDistance = kVisible;
    renderer->m_bGivesWay = true;
    item.m_pMeshRenderer = renderer;

    const Box& bounds = look.m_pMesh->m_Bounds;
    auto* collider = object.AddComponent<BoxCollider>();
    // No side of the box gets thinner than 4 cm: a sheet of 0.5 by 0.01 by 0.5 collides as 0.5 by
    // 0.04 by 0.5.
    collider->SetBox(bounds.Center(), glm::max(bounds.Size(), Vec3(kThinnest)));
    item.m_pCollider = collider;
    // Lifts the item by what reaches below its origin: with a lowest point of -0.3 the offset is
    // 0.3, and the underside comes to lie at the height asked for.
    item.m_vGeneratorPosOffset = {0, -bounds.m_vMin.y, 0};

    item.m_pRigidbody = object.AddComponent<Body>();
    // Kinematic bodies aren't moved by gravity or blows, so a copy stays where it is put until
    // this is switched off.
    item.m_pRigidbody->SetKinematic(true);
}

// Has to run before the steps for single kinds in MakeItem: several of them replace the offsets
// set here with their own.
void AddGrip(Object& object, Item& item, const Grip& grip) {
    item.m_eAimType = grip.m_eAim;
    item.m_bFullBodyAnimation = grip.m_bFullBody;
    item.m_bStrafe = grip.m_bStrafe;
    item.m_bLeft = grip.m_bLeft;
    item.m_vRotOffset = {0, grip.m_fTurn, 0};
    item.m_vBackRotOffset = {0, 0, kSlung};
    // Zero stands for no left hand, so a grip exactly at the origin can't be asked for.
    if (grip.m_fLeftHand != 0) item.m_pLeftIkPos = &AddPoint(object, "LeftHand", {0, grip.m_fLeftHand, 0});
    if (!grip.m_sClips.empty()) item.m_pAnimatorOverrideController = &ClipSet::Get(std::string(grip.m_sClips));
    item.m_pSkillAAudioClipArray = FindClips(grip.m_sBlow);
    item.m_pChargeStartAudioClipArray = FindClips(grip.m_sDraw);
    item.m_pReloadAudioClipArray = FindClips(grip.m_sReload);
    // One blow may still ring while the next begins.
    for (int i = 0; i < 2; ++i) item.m_pAudioSourceList.emplace_back(object.AddComponent<AudioSource>());
}

// What strikes is the blade; of limbs, whatever the move names, and a fist unless it does.
void Sharpen(Object& object, MeleeWeapon& weapon, const ItemLook& look) {
    constexpr float kFist = 0.15f, kThinnest = 0.05f;
    // A blade box without height counts as no blade. Then the strike starts at the item's origin
    // with the size of a fist, and no trail is made.
    const bool hasBlade = look.m_Blade.m_vMax.y > look.m_Blade.m_vMin.y;
    const Vec3 middle = hasBlade ? look.m_Blade.Center() : Vec3(0);
    weapon.m_pCastStart = &AddPoint(object, "CastStart", middle);
    // Half sizes, as the factor shows: a blade 0.04 thick gives 0.02, which is raised to 0.05 so
    // that a thin edge still hits.
    weapon.m_vPhysicalSize = hasBlade ? glm::max(look.m_Blade.Size() * 0.5f, Vec3(kThinnest)) : Vec3(kFist);
    weapon.m_pAim = &AddPoint(object, "Aim", middle, {0, 1, 0});
    if (hasBlade) {
        auto* trail = object.AddComponent<TrailRenderer>();
        // The trail covers the upper two fifths of the blade. With a blade from 0.1 to 1.1 it
        // reaches from 0.7 to the tip at 1.1.
        trail->m_vFrom = {middle.x, Lerp(look.m_Blade.m_vMin.y, look.m_Blade.m_vMax.y, 0.6f), middle.z};
        trail->m_vTo = {middle.x, look.m_Blade.m_vMax.y, middle.z};
        trail->m_fTime = 0.12f;
        trail->m_Color = {1, 0.97f, 0.88f, 0.3f};
        trail->SetEnabled(false);
        weapon.m_pWeaponTrail = trail;
    }
    if (weapon.m_eItemType == EItemType::Broadsword) weapon.m_iPenetrateCount = 2;
}

void StringBow(Object& object, Bow& bow, const ItemLook& look) {
    constexpr Color kCord{0.85f, 0.80f, 0.68f, 1};
    constexpr float kThickness = 0.008f;
    // The points come in the order top, centre, bottom. They are read without a check, so
    // RequirePoints must have asked for three before.
    bow.m_pStringAnchor0 = &AddPoint(object, "StringTop", look.m_vPoints[0]);
    bow.m_pStringCenter = &AddPoint(object, "StringCenter", look.m_vPoints[1]);
    bow.m_pStringAnchor1 = &AddPoint(object, "StringBottom", look.m_vPoints[2]);
    auto* line = object.AddComponent<LineRenderer>();
    line->m_fWidth = kThickness;
    line->m_Color = line->m_EndColor = kCord;
    line->m_vPoints = look.m_vPoints;
    line->SetEnabled(false);
    bow.m_pLineRenderer = line;
    const float depth = look.m_pMesh->m_Bounds.m_vMax.z;
    // Set back by as far as the mesh reaches forward: a bow with its front at 0.2 is moved by
    // -0.2, which brings that front to z 0.
    bow.m_vPosOffset = {0, 0, -depth};
    bow.m_vBackRotOffset = {kSlung, 90, 0};  // flat on the back
}

void Load(Object& object, GunWeapon& gun, const ItemInitial& record, const ItemLook& look) {
    gun.m_eBulletType = BulletType::Arrow;
    gun.m_pBulletSpawnPoint = &AddPoint(object, "Muzzle", look.m_vPoints[0], {0, 1, 0});
    // Aiming and shooting share one point, so the line of aim starts where the bolt does.
    gun.m_pAim = gun.m_pBulletSpawnPoint;
    gun.m_vBackRotOffset = {0, 180, kSlung};
    // The kick peaks after 15% of the rest and has died down at its end: a rest of 1 puts the keys
    // at 0, 0.15 and 1. The floor of 0.2 keeps the three keys apart even when the frequency is
    // zero.
    const float rest = std::max(record.m_fFrequency, 0.2f);
    object.AddComponent<Recoil>()->m_Weight.m_pKeys = {{0, 0}, {rest * 0.15f, 1}, {rest, 0}};
}

// Shields are drawn for the forearm, and hang on the hand.
void Strap(Shield& shield) {
    const auto& bones = HumanBones();
    const ModelBone &hand = bones[bones::kHandL], &item = bones[bones::kItemL], &arm = bones[bones::kShieldL];
    // Brings the item bone into the space of the hand's parent, in which the shield bone is taken
    // to be given too. `back` leads from there into the item bone's own space, so hanging on the
    // item bone with these offsets gives the pose of the shield bone on the forearm.
    const Vec3 grip = hand.m_vPosition + hand.m_qRotation * item.m_vPosition;
    const Quat back = glm::inverse(hand.m_qRotation * item.m_qRotation);
    shield.m_vPosOffset = back * (arm.m_vPosition - grip);
    shield.m_vRotOffset = ToEuler(back * arm.m_qRotation);
    shield.m_pBeBlockAudioClipArray = FindClips("HitShield");  // on the boards, or on the boss and rim
    std::ranges::copy(FindClips("Clash"), std::back_inserter(shield.m_pBeBlockAudioClipArray));
}

// Bags stand on the ground in their pictures, the flap forward.
void Shoulder(Item& bag) {
    constexpr float kBelowPlace = 0.24f;
    bag.m_vPosOffset = {0, -kBelowPlace, 0};
    bag.m_vRotOffset = {0, 180, 0};
}

// Whatever is no weapon stays upright in the hand, and small enough to look over.
void Carry(Item& item, const ItemLook& look) {
    constexpr float kLargest = 0.5f;
    const Box& bounds = look.m_pMesh->m_Bounds;
    const Vec3 size = bounds.Size();
    // Only ever shrinks: a longest side of 1 gives 0.5, one of 0.3 stays at 1.
    item.m_fHeldScale = std::min(1.0f, kLargest / std::max({size.x, size.y, size.z}));
    item.m_vRotOffset = {-90, 0, 0};
    Vec3 grip = bounds.Center();
    // The hand holds it near the back: at a depth of 0.5 the grip lies 0.2 behind the centre, 0.05
    // before the back face. A lantern is held by its top instead.
    grip.z -= size.z * 0.4f;
    if (item.m_eItemType == EItemType::Lantern) grip = {grip.x, bounds.m_vMax.y, bounds.Center().z};
    // The grip point, scaled and turned as the item will be, is taken away again, so that it falls
    // on the hand. Scale and rotation must therefore be set before this line.
    item.m_vPosOffset = FromEuler(item.m_vRotOffset) * (grip * -item.m_fHeldScale);
}

// A band of light behind the player's throws.
void Trail(Object& object, ThrowItem& item) {
    item.m_pTrailRenderer = object.AddComponent<TrailRenderer>();
    item.m_pTrailRenderer->m_fWidth = 0.05f;
    item.m_pTrailRenderer->SetEnabled(false);
}

// Where its string is tied, or where bolts leave it.
void RequirePoints(const ItemLook& look, size_t count, EItemType type) {
    // Guards StringBow and Load, which index the points and, for a bow, read the mesh without
    // asking.
    if (!look.m_pMesh || look.m_vPoints.size() < count) {
        throw std::runtime_error("nobody has drawn " + std::string(EnumName(type)) + " as what it is");
    }
}

// Some models have no item of their own: all seeds look like one.
const ItemInitial* RecordOf(EItemType model) {
    // The type's own record comes first; failing that, the first record in the table that has this
    // model lends its data. Null when nobody uses it.
    const auto& records = StaticInfo::Instance().m_pItemInitialData;
    if (const ItemInitial* record = records.Find(model)) return record;
    const auto wearer = std::ranges::find(records, model, &ItemInitial::m_eAssetItemType);
    return wearer == records.end() ? nullptr : &*wearer;
}

Object* MakeItem(std::string_view path) {
    // Only what follows the last slash counts. Without a slash rfind gives npos, and adding one
    // wraps to 0, so the whole path is taken as the name.
    const auto type = ParseEnum<EItemType>(path.substr(path.rfind('/') + 1));
    const ItemInitial* record = type ? RecordOf(*type) : nullptr;
    if (!record) return nullptr;
    const ItemLook& look = FindItemLook(*type);
    const Grip& grip = GripOf(*record);

    Object* object = World::CreateTemplate(std::string(EnumName(*type)));
    object->SetLayer(StaticInfo::ItemLayer);
    const ComponentType* component = FindComponentType(ItemClassOf(*record));
    // A class name that isn't registered falls back to a plain Item. Whatever is registered under
    // such a name has to derive from Item, as the result is used unchecked.
    Item& item = *Object::As<Item>(object->AddComponent(component ? *component : TypeOf<Item>()));
    item.m_eItemType = *type;
    // Hand weapons get no renderer, collider or body here, though they do get a grip and a place
    // to strike from.
    if (look.m_pMesh && !dynamic_cast<HandWeapon*>(&item)) AddBody(*object, item, look);
    AddGrip(*object, item, grip);
    // These tests don't exclude one another: a component that passes several gets all of those
    // steps, in this order.
    if (auto* melee = dynamic_cast<MeleeWeapon*>(&item)) Sharpen(*object, *melee, look);
    if (auto* bow = dynamic_cast<Bow*>(&item)) {
        RequirePoints(look, 3, *type);
        StringBow(*object, *bow, look);
    }
    if (auto* gun = dynamic_cast<GunWeapon*>(&item)) {
        RequirePoints(look, 1, *type);
        Load(*object, *gun, *record, look);
    }
    if (auto* shield = dynamic_cast<Shield*>(&item)) Strap(*shield);
    if (auto* thrown = dynamic_cast<ThrowItem*>(&item)) Trail(*object, *thrown);
    if (record->m_eEquipType == EEquipType::Bag) Shoulder(item);
    constexpr int kWeapons = RootItemTypeMask({ERootItemType::Primary, ERootItemType::Melee, ERootItemType::Throw,
                                               ERootItemType::Equip, ERootItemType::Shield});
    // Carry comes last and overwrites position and turn, so the root types with a grip of their
    // own are kept from it.
    if (look.m_pMesh && !HasAnyFlag(record->m_iRootItemType, kWeapons)) Carry(item, look);
    return object;
}

}  // namespace

void RegisterItemTemplates() {
    // MakeItem reads only the end of the path, so both prefixes lead to the same copies.
    for (const char* prefix : {"Item/", "Brakken/Item/"}) Templates::AddMaker(prefix, MakeItem);
}

}  // namespace brakken
