/*
 * Fills and changes slots and goods, using the static record that RecordOf gives for an item type.
 * A slot keeps a pointer to that record beside its type, so a type change goes through SetItemType
 * to keep both in step. Step parameters go in through AttachTo, which also keeps the item's count
 * of directions.
 */
#include "game/tables/data/ItemRecords.h"

#include "engine/scene/Random.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

StackItem::StackItem(int index, EItemType type, int count, int endure)
    : m_eItemType(type), m_iIndex(index), m_iCount(count), m_iEndure(endure) {
    if (type == kNoItem) return;
    m_pItemInitial = &RecordOf(type);
    // An endurance of 0 is replaced by the record's, so a worn-out item can't be built this way.
    if (m_iEndure == 0) m_iEndure = m_pItemInitial->m_iEndure;
}

void StackItem::SetItemType(EItemType type) {
    if (type == m_eItemType) return;
    m_eItemType = type;
    if (type != kNoItem) {
        m_pItemInitial = &RecordOf(type);
        return;
    }
    m_pItemInitial = nullptr;
    m_iCount = 0;
    m_iEndure = 0;
    m_bEquip = false;
    // Runs last, so the hook meets a slot that already reads as empty. The hook must be set before
    // a slot with a live item is emptied.
    if (Item* item = m_pItem.Get()) m_pPutAway(*item);
}

int StackItem::MaxEndure() const {
    return m_pItemInitial ? m_pItemInitial->m_iEndure : 0;
}

bool ItemInitial::TakesAmmunition() const {
    return m_eConsumeItemType != EItemType::None && m_eConsumeItemType != EItemType::End;
}

void ComplexParamDict::Add(MagicType group, std::shared_ptr<ComplexParam> param) {
    m_pParams.emplace_back(group, std::move(param));
}

ComplexParam* ComplexParamDict::Find(MagicType group) const {
    for (const auto& [key, param] : m_pParams) {
        // The first match wins: a second entry for the same step is never found.
        if (key == group) return param.get();
    }
    return nullptr;
}

void AttachTo(ItemInitial& item, MagicType group, std::shared_ptr<ComplexParam> param) {
    item.m_pComplexParamDict.Add(group, std::move(param));
    // Steps 0 to 7 count as directions: attaching 0, 3 and 8 adds 2.
    if (group >= kStepD && group < kStepE) ++item.m_iDirectionCount;
}

ShopItemData::ShopItemData(EItemType type, float rate, int maxCount, bool randomize)
    : m_eItemType(type), m_iMaxCount(maxCount), m_iCurrentCount(maxCount), m_fRate(rate) {
    // kUnlimited is negative, a marker and no upper bound for a draw.
    if (randomize && maxCount != kUnlimited) m_iCurrentCount = Random::Range(1, maxCount);
}

}  // namespace brakken
