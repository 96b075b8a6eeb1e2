// What props give: into the backpack, onto the ground, or to be searched for.
#include "engine/scene/Random.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/kinds/places/Prop.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"
#include "game/tables/text/GameTexts.h"

#include <cmath>

namespace brakken {

EItemType Prop::Draw() const {
    const std::vector<EItemType>& types = m_pPropInitial->m_pItemTypeList;
    return types.empty() ? kNoItem : Random::OneOf(types);
}

// The last blow opens a deposit's heart; a tree gives less and less.
int Prop::YieldCount() {
    constexpr int kHeart = 10;
    const int count = m_pPropInitial->m_ustItemCount;
    switch (m_pPropInitial->m_eInteractType) {
        case EPropInteractType::Mining:
            return m_fHealth < 0 ? kHeart * count : count;
        case EPropInteractType::Logging:
            m_fHealth = std::max(m_fHealth, 0.0f);
            return static_cast<int>(
                std::nearbyint(static_cast<float>(count) * m_fHealth / m_pPropInitial->m_fMaxHealth));
        default:
            return count;
    }
}

void Prop::AddBackPack(Role& role) {
    enum class EOutcome { Nothing, Gift, Full } outcome = EOutcome::Nothing;
    std::vector<StackItem> gained;
    for (int left = YieldCount(); left > 0; --left) {
        const EItemType type = Draw();
        if (type == kNoItem) continue;
        const ItemInitial& record = RecordOf(type);
        StackItem* stack = AddToList(role.m_pBackPackDataList, type, record.m_ustPickUpCount, record.m_iEndure);
        outcome = stack ? EOutcome::Gift : EOutcome::Full;
        if (!stack) continue;
        gained.emplace_back(type, record.m_ustPickUpCount);
        WearIfBetter(role, *stack);
    }
    if (!role.IsLocalPlayer()) return;
    const EPropInteractType kind = m_pPropInitial->m_eInteractType;
    const bool isByBlows = kind == EPropInteractType::Mining || kind == EPropInteractType::Logging;
    if (outcome == EOutcome::Full) {
        News::Tell(TextTable::BackpackFull);
    } else if (outcome == EOutcome::Gift) {
        if (SoundManager* sounds = SoundManager::Instance(); sounds && !isByBlows) sounds->PlayPickUp(&role);
        News::PlayerGains(gained);
    } else if (kind != EPropInteractType::Logging) {
        News::Tell(TextTable::NothingFound, 0.3f);
    }
    News::PlayerChanged();
}

void Prop::DropItems() {
    const Quat rotation = GetTransform().LocalRotation();
    for (int i = 0; i < m_pPropInitial->m_ustItemCount; ++i) {
        const EItemType type = Draw();
        if (type == kNoItem) continue;
        const Vec2 aside = i == 0 ? Vec2(0) : Random::InsideUnitCircle();
        Item& item = *Pools::Take<Item>(type, 0);
        item.GetTransform().SetPose(LocalPosCache() + Vec3(aside.x, 0, aside.y) + item.m_vGeneratorPosOffset, rotation);
        item.Init(NextUnitId(), type, nullptr, nullptr);
        item.m_eCollectState = ECollectState::Inactive;
        item.m_fDestoryTime = FrameTime::m_fTime + StaticInfo::ItemDestoryTime;
        item.SetEnabled(true);
    }
}

void Prop::InitSearch() {
    if (m_bSearchInitialized) return;
    m_bSearchInitialized = true;
    const int slots = m_pPropInitial->m_ustItemCount, last = Random::Range(0, slots);
    for (int i = 0; i < slots; ++i) {
        StackItem& slot = m_pStackItemList.emplace_back(i);
        const EItemType type = i <= last ? Draw() : kNoItem;
        if (type == kNoItem) continue;
        const ItemInitial& record = RecordOf(type);
        slot = StackItem(i, type, record.m_ustPickUpCount, record.m_iEndure);
    }
}

void Prop::OnTaken() {
    if (IsAllEmpty(m_pStackItemList)) PropDestroy(nullptr);
}

}  // namespace brakken
