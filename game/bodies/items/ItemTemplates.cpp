// What items are copied from: the look of a type, its colliders and sounds, and what its component needs to work.
#include "game/bodies/items/ItemTemplates.h"

#include "engine/animation/ClipSet.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "game/base/look/items/Items.h"
#include "game/bodies/items/BagItem.h"
#include "game/bodies/items/ItemKinds.h"
#include "game/bodies/items/Register.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <stdexcept>

namespace brakken {

AudioClips FindClips(std::string_view name) {
    return FindAudioClips("Sound/" + std::string(name));
}

// The point hangs under the item as a child object, so `position` is in the item's own space. Its
// z axis is turned to `forward`; the default {0, 0, 1} leaves it unturned.
Transform& AddPoint(Object& item, const char* name, const Vec3& position, const Vec3& forward) {
    Transform& point = World::CreateTemplate(name, &item.GetTransform())->GetTransform();
    point.SetLocalPose(position, FromToRotation({0, 0, 1}, forward));
    return point;
}

namespace {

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
    // A flat model would get a collider with next to no depth: one of 0.5 x 0.01 x 0.3 gets a box
    // of 0.5 x 0.04 x 0.3. Only the collider grows, not the mesh.
    collider->SetBox(bounds.Center(), glm::max(bounds.Size(), Vec3(kThinnest)));
    item.m_pCollider = collider;
    // Lifts the item by what reaches below its origin, so that its lowest point rests on the
    // ground: a lowest y of -0.3 gives an offset of +0.3.
    item.m_vGeneratorPosOffset = {0, -bounds.m_vMin.y, 0};

    item.m_pRigidbody = object.AddComponent<Body>();
    // The body is moved by its transform alone until it is let go, as ProjectileItem::Launch does
    // when it switches this off.
    item.m_pRigidbody->SetKinematic(true);
}

void AddGrip(Object& object, Item& item, const Grip& grip) {
    item.m_eAimType = grip.m_eAim;
    item.m_bFullBodyAnimation = grip.m_bFullBody;
    item.m_bStrafe = grip.m_bStrafe;
    item.m_bLeft = grip.m_bLeft;
    item.m_vRotOffset = {0, grip.m_fTurn, 0};
    item.m_vBackRotOffset = {0, 0, kSlung};
    // A height of 0 stands for no place for the left hand: no point is made and m_pLeftIkPos stays
    // unset.
    if (grip.m_fLeftHand != 0) item.m_pLeftIkPos = &AddPoint(object, "LeftHand", {0, grip.m_fLeftHand, 0});
    if (!grip.m_sClips.empty()) item.m_pAnimatorOverrideController = &ClipSet::Get(std::string(grip.m_sClips));
    item.m_pSkillAAudioClipArray = FindClips(grip.m_sBlow);
    item.m_pChargeStartAudioClipArray = FindClips(grip.m_sDraw);
    item.m_pReloadAudioClipArray = FindClips(grip.m_sReload);
    // One blow may still ring while the next begins.
    for (int i = 0; i < 2; ++i) item.m_pAudioSourceList.emplace_back(object.AddComponent<AudioSource>());
}

// Some models have no item of their own: all seeds look like one.
const ItemInitial* RecordOfModel(EItemType model) {
    // A record of the type itself goes first. Only without one is the first record taken that
    // names the type as its model; null if there is none either.
    const auto& records = StaticInfo::Instance().m_pItemInitialData;
    if (const ItemInitial* record = records.Find(model)) return record;
    const auto wearer = std::ranges::find(records, model, &ItemInitial::m_eAssetItemType);
    return wearer == records.end() ? nullptr : &*wearer;
}

// Only what follows the last slash counts: "Item/Broadsword" gives "Broadsword", and a path
// without a slash is taken whole, since npos + 1 is 0. A name that is no item type, or a type
// without a record, gives null; a record whose component is not registered throws.
Object* MakeItem(std::string_view path) {
    const auto type = ParseEnum<EItemType>(path.substr(path.rfind('/') + 1));
    const ItemInitial* record = type ? RecordOfModel(*type) : nullptr;
    if (!record) return nullptr;
    const std::string_view name = ItemClassOf(*record);
    const ComponentType* component = FindComponentType(name);
    if (!component) {
        throw std::runtime_error(std::string(EnumName(*type)) + ": there is no component " + std::string(name));
    }
    Object* object = World::CreateTemplate(std::string(EnumName(*type)));
    object->SetLayer(StaticInfo::ItemLayer);
    // The result is used unchecked, so each component that ItemClassOf names must be derived from
    // Item.
    Item& item = *Object::As<Item>(object->AddComponent(*component));
    // Has to be set before Furnish, because Carry asks for the type.
    item.m_eItemType = *type;
    // The grip comes before Furnish, which may replace what it sets: Carry and BagItem::Furnish
    // both write their own m_vRotOffset.
    AddGrip(*object, item, GripOf(*record));
    item.Furnish(*record, FindItemLook(*type));
    return object;
}

// Whatever is no weapon stays upright in the hand, and small enough to look over.
void Carry(Item& item, const ItemLook& look) {
    constexpr float kLargest = 0.5f;
    const Box& bounds = look.m_pMesh->m_Bounds;
    const Vec3 size = bounds.Size();
    // Shrinks by the longest side and never enlarges: a thing 1.25 long is held at 0.4 of its
    // size, one 0.3 long stays at 1.
    item.m_fHeldScale = std::min(1.0f, kLargest / std::max({size.x, size.y, size.z}));
    item.m_vRotOffset = {-90, 0, 0};
    Vec3 grip = bounds.Center();
    // Held near its lower end, as the turn above makes the model's z point up. With a length of
    // 0.5 the grip lies 0.2 below the centre, 0.05 above the end.
    grip.z -= size.z * 0.4f;
    // A lantern hangs from the middle of its side of greatest y instead.
    if (item.m_eItemType == EItemType::Lantern) grip = {grip.x, bounds.m_vMax.y, bounds.Center().z};
    // Scaled, turned and negated, so that the grip point itself comes to lie at the origin of the
    // hand.
    item.m_vPosOffset = FromEuler(item.m_vRotOffset) * (grip * -item.m_fHeldScale);
}

}  // namespace

void Item::Furnish(const ItemInitial& record, const ItemLook& look) {
    constexpr int kWeapons = RootItemTypeMask({ERootItemType::Primary, ERootItemType::Melee, ERootItemType::Throw,
                                               ERootItemType::Equip, ERootItemType::Shield});
    // Without a mesh there are no bounds to measure: such an item gets no renderer, collider or
    // body, and its users must expect these to be unset.
    if (!look.m_pMesh) return;
    AddBody(GetObject(), *this, look);
    if (!HasAnyFlag(record.m_iRootItemType, kWeapons)) Carry(*this, look);
}

// Bags stand on the ground in their pictures, the flap forward.
void BagItem::Furnish(const ItemInitial& record, const ItemLook& look) {
    constexpr float kBelowPlace = 0.24f;
    // The base goes first, because it may set both offsets by way of Carry; the lines below
    // replace them.
    EquipItem::Furnish(record, look);
    m_vPosOffset = {0, -kBelowPlace, 0};
    m_vRotOffset = {0, 180, 0};
}

void RegisterItemTemplates() {
    // Both prefixes share one maker, since MakeItem drops all before the last slash.
    for (const char* prefix : {"Item/", "Brakken/Item/"}) Templates::AddMaker(prefix, MakeItem);
}

}  // namespace brakken
