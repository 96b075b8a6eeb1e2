/*
 * Describes one stack of a reward: coins, items or a character, with a count and a weight. The
 * kind decides which of the other fields mean anything, and each method branches on it. For items
 * and characters the type is kept together with a pointer to its table record, which supplies name
 * and picture; the setters are where both change together. A kind without a valid record yields an
 * empty icon and name.
 */
#include "game/player/ui/StackUnitBase.h"

#include "engine/text/Format.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"

namespace brakken {

// Coins have neither type nor record, so just count and weight are set, along with an icon scale
// of their own.
StackUnitBase::StackUnitBase(int coins, float weight)
    : m_fIconScale(0.4f), m_eKind(RewardKind::Coin), m_fWeight(weight), m_iCount(coins) {}

StackUnitBase::StackUnitBase(EItemType type, int count, float weight)
    : m_eKind(RewardKind::Item), m_fWeight(weight), m_iCount(count) {
    // Goes through the setter so that the record is looked up along with the type.
    SetItemType(type);
}

StackUnitBase::StackUnitBase(ECharacterType type, int count, float weight)
    : m_eKind(RewardKind::Character), m_fWeight(weight), m_iCount(count) {
    SetCharacterType(type);
}

void StackUnitBase::SetItemType(EItemType type) {
    // Spares the lookup when nothing changes; the record already fits the type.
    if (type == m_eItemType) return;
    m_eItemType = type;
    // The empty type has no record and must not reach RecordOf. The pointer does not own the
    // record, which has to outlive this object.
    m_pItemInitial = type == kNoItem ? nullptr : &RecordOf(type);
}

void StackUnitBase::SetCharacterType(ECharacterType type) {
    if (type == m_eCharacterType) return;
    m_eCharacterType = type;
    m_pCharacterInitial = type == kNoCharacter ? nullptr : &RecordOf(type);
}

// Coins are the same only with equal counts, so 50 and 100 differ. For items and characters the
// type alone decides: 2 and 5 of one item are the same. Weight is never compared, and a kind
// outside these three equals nothing, not even itself.
bool StackUnitBase::SameAs(const StackUnitBase* other) const {
    if (!other || other->m_eKind != m_eKind) return false;
    switch (m_eKind) {
        case RewardKind::Coin:
            return other->m_iCount == m_iCount;
        case RewardKind::Item:
            return other->m_eItemType == m_eItemType;
        case RewardKind::Character:
            return other->m_eCharacterType == m_eCharacterType;
        default:
            return false;
    }
}

bool StackUnitBase::AllSame(const StackUnitBase* a, const StackUnitBase* b, const StackUnitBase* c) {
    // Two comparisons are enough, since b and c that both match a also match each other. SameAs
    // copes with a null b or c, so only a is tested here.
    return a && a->SameAs(b) && a->SameAs(c);
}

Picture StackUnitBase::GetIcon() const {
    // Fetched before the kind is known, so even a stack without an icon needs a UIManager to
    // exist.
    const UIManager& ui = *UIManager::Instance();
    if (m_eKind == RewardKind::Coin) return ui.m_pCoinSprite;
    // The picture goes by the asset type in the record, not by the item's own type, so several
    // items can share one picture.
    if (m_eKind == RewardKind::Item && m_pItemInitial) return ui.GetItemSprite(m_pItemInitial->m_eAssetItemType);
    if (m_eKind == RewardKind::Character && m_pCharacterInitial) {
        return ui.GetCharacterSprite(m_pCharacterInitial->m_eAssetCharacterType);
    }
    return {};
}

std::string StackUnitBase::GetDisplayName() const {
    // Only coins carry their number in the name; for items and characters the count has to be
    // shown separately.
    if (m_eKind == RewardKind::Coin) return Format(TextTable::Coins, m_iCount);
    if (m_eKind == RewardKind::Item && m_pItemInitial) return m_pItemInitial->m_sName;
    if (m_eKind == RewardKind::Character && m_pCharacterInitial) return m_pCharacterInitial->m_sName;
    return {};
}

std::string StackUnitBase::ToString() const {
    switch (m_eKind) {
        case RewardKind::Coin:
            return Format("[StackUnitBase] Type:Coin  Count:{0}  Weight:{1}", m_iCount, m_fWeight);
        case RewardKind::Item:
            return Format("[StackUnitBase] Type:Item  ItemType:{0}  Count:{1}  Weight:{2}", EnumName(m_eItemType),
                          m_iCount, m_fWeight);
        case RewardKind::Character:
            return Format("[StackUnitBase] Type:Character  CharacterType:{0}  Count:{1}  Weight:{2}",
                          EnumName(m_eCharacterType), m_iCount, m_fWeight);
        default:
            return "[StackUnitBase] Type:None";
    }
}

}  // namespace brakken
