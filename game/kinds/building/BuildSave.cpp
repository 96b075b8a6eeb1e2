// What stands in a town is saved with it, and stands there again when the player comes back.
#include "engine/platform/Log.h"
#include "engine/platform/Parallel.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Pools.h"
#include "game/base/core/Registry.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/SaveHooks.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/building/Register.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"

namespace brakken {

namespace {

// Set by LoadBuild even if the town has nothing saved yet, so that the first buildings there are
// saved too.
Ref<Match> s_pLoadedMatch;  // only there all buildings of the town are known
ETown s_eLoadedTown{};      // the next one is chosen before this one is left

void Copy(const StackList& live, std::vector<SlotPersist>& stored) {
    stored.clear();
    for (const StackItem& slot : live) {
        stored.push_back({slot.m_eItemType, slot.m_iCount, slot.m_iEndure, slot.m_bEquip});
    }
}

// Replaces the town's saved list with what stands now. It leaves the record untouched in a match
// that LoadBuild hasn't run for, since the buildings there would overwrite those of the loaded
// town.
void WriteBuildings(PersistDataList& record) {
    constexpr size_t kBatch = 64;
    if (!s_pLoadedMatch || s_pLoadedMatch != Match::Instance()) return;
    const Role* player = Player();
    if (!player || player->IsDie()) return;  // what the fallen has taken out of them isn't saved
    auto& stored = record.m_pBuildPersistDict[static_cast<int>(s_eLoadedTown)].m_pDeployPersistList;
    const std::vector<Build*>& live = All<Build>();
    // Sized beforehand, so that each building writes to an element of its own and the list doesn't
    // grow during the parallel loop. For the same reason WriteTo must not change anything that
    // buildings share.
    stored.resize(live.size());
    ParallelFor(live.size(), kBatch, [&](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) live[i]->WriteTo(stored[i]);
    });
}

}  // namespace

// Entries are reused from the last save, so each field is set here, and the lists are cleared
// before they are filled.
void Build::WriteTo(DeployPersist& stored) const {
    stored.Id = m_iId;
    stored.ItemType = m_eItemType;
    stored.ProductType = m_eProductType;
    stored.Pos = Foot();
    stored.Rot = ToEuler(Stance());
    stored.MakeTime = m_fMakeTime;
    Copy(m_pQueueItemList, stored.QueueItemList);
    Copy(m_pStackItemList, stored.StackItemList);
}

void LoadBuild() {
    s_pLoadedMatch = Match::Instance();
    s_eLoadedTown = GameManager::Instance->m_eTown;
    const auto& places = PersistManager::Instance()->m_pBuildPersistDict;
    const auto place = places.find(static_cast<int>(s_eLoadedTown));
    if (place == places.end()) return;
    for (const DeployPersist& entry : place->second.m_pDeployPersistList) {
        // An entry whose type isn't in the tables, or whose item turns out not to be a Build, is
        // logged and skipped; the rest of the town still loads.
        const bool isKnown = StaticInfo::Instance().m_pItemInitialData.Find(entry.ItemType);
        Item* item = isKnown ? Pools::Take<Item>(entry.ItemType, 0) : nullptr;
        Build* build = item ? Object::As<Build>(item) : nullptr;
        if (!build) {
            if (item) item->Collect();
            Log::Error("The saved game holds an unknown building: " + std::to_string(static_cast<int>(entry.ItemType)));
            continue;
        }
        // The order matters: BuildInit fills the queue before DoDeploy, where a belt turns its
        // queue into riding things. The saved Id isn't taken over; the building gets a new one.
        build->GetTransform().SetLocalPose(entry.Pos, FromEuler(entry.Rot));
        build->Init(NextUnitId(), entry.ItemType, nullptr, nullptr);
        build->BuildInit(&entry.QueueItemList, &entry.StackItemList, entry.MakeTime, entry.ProductType);
        build->DoDeploy();
    }
}

// Searches from the back, so of several lanterns the last in the list wins; null if there is none.
const Build* FindHome() {
    const auto isLantern = [](const Build* build) { return build->Is(EItemType::Lantern); };
    const auto& all = All<Build>();
    const auto last = std::find_if(all.rbegin(), all.rend(), isLantern);
    return last == all.rend() ? nullptr : *last;
}

void RegisterBuildSave() {
    SaveHooks::BeforeSave(WriteBuildings);
}

}  // namespace brakken
