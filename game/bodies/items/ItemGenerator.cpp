/*
 * Lays items down at a spawner's places and remembers which of them must not come back. OnCreate
 * removes a spawner whose item is gone, or else turns its weights into the list that Generate
 * draws from. What was taken waits as keys in s_Taken, valid for one match, until a save moves
 * them to Preferences; IsGone looks in both. The distance checks hide or collect what lies far
 * from the player.
 */
#include "game/bodies/items/ItemGenerator.h"

#include "engine/platform/Preferences.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Pools.h"
#include "game/base/save/SaveHooks.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"

#include <set>
#include <stdexcept>

namespace brakken {

namespace {

// Picked up since the last save: if the game or the match ends before the next one, they lie there again.
std::set<std::string, std::less<>> s_Taken;
// The match that s_Taken belongs to. In another match its keys count for nothing.
Ref<Match> s_pTakenIn;

// Keys left over from an earlier match are dropped before the first new one goes in, or the next
// save would write them too.
void Take(std::string key) {
    if (s_pTakenIn != Match::Instance()) s_Taken.clear();
    s_pTakenIn = Match::Instance();
    s_Taken.insert(std::move(key));
}

}  // namespace

void ItemTable::Describe(Fields& f) {
    f("Items", &ItemTable::ItemWeights);
}

std::vector<EItemType> ItemTable::PickList(std::string_view name) {
    const Object* table = Templates::Find("ItemTable/" + std::string(name));
    const auto* weights = table ? table->GetComponent<ItemTable>() : nullptr;
    if (!weights) throw std::runtime_error("there is no item table " + std::string(name));
    // A copy, so that expanding it leaves the template's weights alone.
    std::vector<ItemWeight> entries = weights->ItemWeights;
    std::vector<EItemType> types;
    PrepareAndExpand(entries, types);
    return types;
}

void ItemGenerator::Describe(Fields& f) {
    UnitGenerator::Describe(f);
    f("Items", &ItemGenerator::m_pItemWeightList);
}

void ItemGenerator::OnCreate() {
    UnitGenerator::OnCreate();
    // The base class may already have ended this spawner.
    if (!IsAlive()) return;
    if (m_eCondition != GeneratorCondition::None && IsGone()) return World::Remove(&GetObject());
    BuildItemTypeList();
    // Spawners get 0 to 10 in turn: a counter of 25 gives 3.
    m_iVisiblePhase = FrameTime::m_iItemGeneratorIsVisableCheckOffsetCounter++ % 11;
}

bool ItemGenerator::IsGone() const {
    const std::string key = PrefsKey('I');
    return (s_pTakenIn == Match::Instance() && s_Taken.contains(key)) || Preferences::GetBool(key);
}

void ItemGenerator::BuildItemTypeList() {
    m_pItemTypeList.clear();
    PrepareAndExpand(m_pItemWeightList, m_pItemTypeList);
    // The weights are released once they are expanded, so a second call would find none.
    m_pItemWeightList = {};
}

void ItemGenerator::Generate() {
    const EItemType* type = Draw(m_pItemTypeList, m_pSingletonItemHashSet);
    // A table can hold kNoItem as an entry, and drawing it leaves the place empty this time.
    if (!type || *type == kNoItem) return;
    const Place& place = RandomPlace();
    Item& item = *Pools::Take<Item>(*type, 0);
    item.GetTransform().SetPose(place.m_vPosition + item.m_vGeneratorPosOffset, place.m_vRotation);
    item.Init(NextUnitId(), *type, nullptr, nullptr);
    if (item.HasMagazine()) item.m_pCurrentData.m_iMagAmmo = item.m_pInitialData->m_iMagAmmo;
    AddToGenerator(item);
    // Marked as soon as it is laid down, even if nobody picks it up. With BePickUpWriteToPrefs, a
    // thing left lying comes back.
    if (m_eCondition == GeneratorCondition::GenerateWriteToPrefs) Take(PrefsKey('I'));
}

void ItemGenerator::OnBePickUp() {
    if (m_eCondition == GeneratorCondition::BePickUpWriteToPrefs) Take(PrefsKey('I'));
}

// Squares are compared to save the root: 40 away gives 1600 of 2500 and is seen, 60 gives 3600 and
// is not. The clock restarts only while the place is seen, so a hidden one is looked at again on
// the next call and shows up without delay.
void ItemGenerator::IsVisableCheck() {
    constexpr float kSeenSqrDistance = 50 * 50;
    const Role* player = Player();
    if (!m_pVisableCheckClock.IsOver() || !player) return;
    m_bVisible = SqrLength(GetTransform().Position() - player->LocalPosCache()) <= kSeenSqrDistance;
    for (Unit* unit : m_pGeneratedHashSet) {
        if (auto* item = Object::As<Item>(unit)) item->Optimize(m_bVisible);
    }
    if (m_bVisible) m_pVisableCheckClock.Restart();
}

void ItemGenerator::DestoryCollectUnit() {
    constexpr float kNearSqrDistance = 30 * 30;
    const Role* player = Player();
    // Without a player everything counts as far away.
    const bool isNear = player && SqrLength(GetTransform().Position() - player->LocalPosCache()) <= kNearSqrDistance;
    if (!isNear) DistanceCollectUnit();
}

// Takes one item per call, the first. It leaves the spawner before it is collected, so that the
// spawner doesn't go on holding it.
void ItemGenerator::DistanceCollectUnit() {
    if (m_pGeneratedHashSet.empty()) return;
    auto* item = Object::As<Item>(m_pGeneratedHashSet[0]);
    if (!item) return;
    item->RemoveFromGenerator();
    item->Collect();
}

void RegisterItemGenerators() {
    RegisterComponent<ItemTable>("ItemTable");
    RegisterComponent<ItemGenerator>("ItemGenerator", kSpawnerOrder);
    RegisterComponent<ItemLadderGenerator>("ItemLadderGenerator", kSpawnerOrder);
    SaveHooks::BeforeSave([](PersistDataList&) {
        const Role* player = Player();  // what the fallen carries isn't saved
        // The keys stay in s_Taken when this returns early, and a later save in the same match can
        // still write them.
        if (s_pTakenIn != Match::Instance() || !player || player->IsDie()) return;
        for (const std::string& key : s_Taken) Preferences::SetBool(key, true);
        s_Taken.clear();
    });
    // A load goes back to what was saved, so things taken since then lie there again.
    SaveHooks::AfterLoad([](PersistDataList&) { s_Taken.clear(); });
}

}  // namespace brakken
