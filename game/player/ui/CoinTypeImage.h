// The sign before a price: coins, an ad, or either.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"
#include "engine/ui/Picture.h"
#include "game/player/ui/StackUnitBase.h"

namespace brakken {

class CoinTypeImage : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void SetBaseType(RewardKind kind);

private:
    Picture m_pCoinSprite, m_pADSprite, m_pSlotMachineSprite, m_pCoinOrADSprite;
    Vec2 m_vBaseSize{0};
    RewardKind m_eBaseType = RewardKind::None;
};

}  // namespace brakken
