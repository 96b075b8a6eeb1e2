// Staffs hurt nobody by touch: at the moment of the blow they shoot, for mana. They also lend their bearer skills.
#pragma once

#include "game/kinds/combat/MeleeWeapon.h"

namespace brakken {

class StaffWeapon : public MeleeWeapon {
public:
    void LateUpdate() override { UpdateForceStep(); }
    void OnSwitch(bool inHand) override;
    void DetachFromOwner() override;
    void OnAim() override;
    void OnChargeStart() override;
    void OnChargeEnd() override { Item::OnChargeEnd(); }  // it is heard when it shoots
    void OnDamage() override;
    void OnSwing() override {}
    float Attack() const override;

private:
    void Lend();
    void TakeBack();

    std::vector<MagicType> m_pLentMagicList;  // families that are gone with it
};

}  // namespace brakken
