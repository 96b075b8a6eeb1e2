/*
 * Runs a pooled box of fifteen item slots from its creation to its return to the pool.
 * OnNewInstance and OnPop both enter it among the match's ownerless items, and OnPush takes it out
 * again. The two fill methods load the slots first and then set the id and place. OfferUse opens
 * the box for the local player; OnTaken leads to CheckCollect, which collects the box when its
 * slots are empty, while Update collects it once its time has passed.
 */
#include "game/bodies/items/TreasureBox.h"

#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Pools.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemKinds.h"
#include "game/bodies/items/ProjectileItem.h"
#include "game/bodies/match/Match.h"
#include "game/tables/catalogs/ItemCatalog.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void TreasureBox::OnCreate() {
    constexpr int kSlots = 15;
    PoolUnitBase::OnCreate();
    // The slots are made once for each body, with indexes 0 to 14. OnPush only empties them, so a
    // reused box keeps the same fifteen.
    for (int i = 0; i < kSlots; ++i) m_pStackItemList.emplace_back(i);
    m_pInitialData = &ItemCatalog::Instance().m_pBlankItemInitial;
}

void TreasureBox::Update() {
    if (m_fCollectTime < FrameTime::m_fTime) Collect();
}

void TreasureBox::Appear() {
    m_eCollectState = ECollectState::Active;
    Match::Instance()->m_pAllNoOwnerItemHashSet.insert(this);
}

void TreasureBox::OnNewInstance() {
    Appear();
}

void TreasureBox::OnPop() {
    Appear();
}

void TreasureBox::OnPush() {
    // The match may be null here, so it is tested first; Appear needs one to exist.
    if (Match* match = Match::Instance()) match->m_pAllNoOwnerItemHashSet.erase(this);
    for (StackItem& slot : m_pStackItemList) slot.SetItemType(EItemType::None);  // the next one has its own
    m_iSearchIndex = -1;
}

// Others get no offer. For the local player the call itself opens the box, so merely asking has an
// effect, and Use is left with nothing to do.
std::optional<UseOffer> TreasureBox::OfferUse(const Role& user) {
    if (!user.IsLocalPlayer()) return std::nullopt;
    Open(*this);
    Keep(*this);
    return UseOffer{};
}

void TreasureBox::CheckCollect() {
    if (IsAllEmpty(m_pStackItemList)) Collect();
}

void TreasureBox::PutDown(int id, const Vec3& position) {
    m_iId = id;
    m_eCollectState = ECollectState::Active;
    GetTransform().SetPosition(position);
    LocalPosCache();
}

// The base is named because this method hides the one it calls in Searched; the same goes for
// FillFromList.
void TreasureBox::FillRandom(int id, int slots, const std::vector<EItemType>& types, const Vec3& position) {
    Searched::FillRandom(slots, types);
    PutDown(id, position);
}

void TreasureBox::FillFromList(int id, const StackList& list, const Vec3& position, float chance) {
    Searched::FillFromList(list, chance);
    PutDown(id, position);
}

namespace {

Object* MakeTreasureBox(std::string_view) {
    Object* object = World::CreateTemplate("TreasureBox");
    object->SetLayer(StaticInfo::ItemLayer);
    auto* look = object->AddComponent<MeshRenderer>();
    look->m_pMesh = Meshes::Find("Chest/Closed");
    // The collider is sized by the bounds of the mesh, so the mesh has to be set before this.
    object->AddComponent<BoxCollider>()->SetBox(look->m_pMesh->m_Bounds.Center(), look->m_pMesh->m_Bounds.Size());
    object->AddComponent<TreasureBox>();
    return object;
}

}  // namespace

void RegisterBoxes() {
    using enum EItemType;
    // The pool entry and the maker below share one path; change both together.
    RegisterPooled<TreasureBox>("TreasureBox", "Common/TreasureBox");
    Templates::AddMaker("Common/TreasureBox", MakeTreasureBox);
    RegisterComponent<Strongbox>("Strongbox");
    RegisterComponent<Key>("Key");
    RegisterComponent<Book>("Book");
    RegisterComponent<Instrument>("Instrument");
    RegisterComponent<AmmoBox>("AmmoBox");
    RegisterComponent<ProjectileItem>("ProjectileItem");
    RegisterComponent<CaptureBall>("CaptureBall");
    // One class serves all eight bells, so the item types are listed for it.
    RegisterItemClass<Bell>("Bell", {BellHorse, BellHorseBlack, BellHorseGray, BellHorseGrizzle, BellHorsePalomino,
                                     BellHorseWhite, BellGermanShepherd, BellCrocodile});
}

}  // namespace brakken
