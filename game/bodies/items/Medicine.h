// What is used up one by one: bandages, food, a sleeping bag. Using it is an attack: the animation of the blow shows
// it, and its marked frame does it, to the holder or to the mate whom he has chosen.
#pragma once

#include "game/bodies/items/Item.h"

namespace brakken {

class Character;

class Medicine : public Item {
public:
    static void Describe(Fields& f);
    void OnChargeStart() override;

    virtual void StartUseTimers();  // the same as Heal, but nothing happens at their end
    virtual void Heal();            // holder and patient are busy
    virtual void OnMedicineEvent(bool /*onSelf*/) {}
    virtual bool IsUsedUp() const { return true; }  // asked after the event

    float m_fUseForSelfTime = 1.4f;
    float m_fUseForOtherTime = 1.4f;

protected:
    Character& Patient(bool onSelf) const;
    void TakeNext(float seconds) const;            // of the same stack, into the hand
    void ShowUse(int direction, float speed = 0);  // and let it be heard
};

void RegisterMedicines();

}  // namespace brakken
