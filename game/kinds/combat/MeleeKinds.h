// Kinds of melee weapons: how they choose the direction of a swing, and what a hit does besides the wound.
#pragma once

#include "game/kinds/combat/MeleeWeapon.h"

namespace brakken {

class Sword : public MeleeWeapon {
public:
    void OnChargeStart() override;
};

class Spear : public MeleeWeapon {
public:
    void OnChargeStart() override;
};

class Katana : public MeleeWeapon {
public:
    void OnChargeStart() override;
};

class Cudgel : public MeleeWeapon {
public:
    void OnChargeStart() override;
};

class SlashWeapon : public MeleeWeapon {
public:
    void OnChargeStart() override;
};

class Dagger : public Sword {  // drains mana
public:
    void HitAdditionalAffect(Character& target, float damage) override;
};

class ProtectiveDagger : public Dagger {  // and pushes away
public:
    void HitAdditionalAffect(Character& target, float damage) override;
};

class SuckBloodSword : public Sword {  // heals its owner
public:
    void HitAdditionalAffect(Character& target, float damage) override;
};

class SmallSteelHammer : public Sword {  // stuns now and then
public:
    void HitAdditionalAffect(Character& target, float damage) override;
};

class SimpleMonsterHand : public HandWeapon {  // fists and a foot
public:
    void Furnish(const ItemInitial& record, const ItemLook& look) override;
    void OnChargeStart() override;
};

class GolemStoneHand : public SimpleMonsterHand {  // stuns now and then
public:
    void HitAdditionalAffect(Character& target, float damage) override;
};

class ComplexMonsterHand : public HandWeapon {
public:
    void LateUpdate() override { SweepSeveral(); }
    void OnChargeStart() override { StartSeveral(); }
};

class ZombieHand : public HandWeapon {
public:
    void OnChargeStart() override;
};

}  // namespace brakken
