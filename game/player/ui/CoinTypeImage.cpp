/*
 * Swaps the picture and size of a price sign to suit the kind of reward. OnCreate must run before
 * SetBaseType, since every size is worked out from the one it stores.
 */
#include "game/player/ui/CoinTypeImage.h"

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"

namespace brakken {

void CoinTypeImage::Describe(Fields& f) {
    f("CoinSprite", &CoinTypeImage::m_pCoinSprite);
    f("ADSprite", &CoinTypeImage::m_pADSprite);
    f("SlotMachineSprite", &CoinTypeImage::m_pSlotMachineSprite);
    f("CoinOrADSprite", &CoinTypeImage::m_pCoinOrADSprite);
}

void CoinTypeImage::OnCreate() {
    m_vBaseSize = GetObject().GetComponent<Rectangle>()->SizeDelta();
}

void CoinTypeImage::SetBaseType(RewardKind kind) {
    // The stored kind starts as None, so asking for None first leaves the picture and size as they
    // were laid out.
    if (kind == m_eBaseType) return;
    m_eBaseType = kind;
    const Picture& picture = kind == RewardKind::AD            ? m_pADSprite
                             : kind == RewardKind::CoinOrAD    ? m_pCoinOrADSprite
                             : kind == RewardKind::SlotMachine ? m_pSlotMachineSprite
                                                               : m_pCoinSprite;
    GetObject().GetComponent<Image>()->SetPicture(picture);
    const Vec2 scale = kind == RewardKind::CoinOrAD ? Vec2(2.5f, 2) : Vec2(1);
    // Scaling the stored size, not the current one, keeps changes from adding up: 40 by 40 becomes
    // 100 by 80 for CoinOrAD and returns to 40 by 40 for the other kinds.
    GetObject().GetComponent<Rectangle>()->SetSizeDelta(m_vBaseSize * scale);
}

}  // namespace brakken
