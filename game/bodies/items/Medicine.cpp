/*
 * Turns the use of a consumable into busy clocks, an animation and an effect on a patient.
 * OnChargeStart calls the virtual Heal, where each kind adds its own animation to the clocks of
 * Medicine::Heal; the effect itself waits for OnMedicineEvent. Both look up the patient through
 * the holder's m_pDesireInteractiveCharacter, which may be empty, and then the holder treats
 * himself. m_pOwner is used unchecked throughout, so an owner must be set before any of this runs.
 * RegisterMedicines ties the kinds to their item types and grips.
 */
#include "game/bodies/items/Medicine.h"

#include "game/base/core/Attention.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Talents.h"
#include "game/bodies/items/ItemKinds.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"

#include <algorithm>
#include <utility>

namespace brakken {

void Medicine::Describe(Fields& f) {
    Item::Describe(f);
    f("UseForSelfTime", &Medicine::m_fUseForSelfTime);
    f("UseForOtherTime", &Medicine::m_fUseForOtherTime);
}

void Medicine::OnChargeStart() {
    Item::OnChargeStart();
    // A virtual call: it reaches the Heal of the kind at hand, which then calls Medicine::Heal by
    // name.
    Heal();
}

// The holder is kept busy in either case, but the slot clock runs on whoever is treated: on the
// mate if there is one, else on the holder. The mate loses control as long as the holder does, so
// that neither walks off halfway.
void Medicine::Heal() {
    Role& owner = *m_pOwner;
    // In the air he is not stopped.
    if (owner.m_bIsGrounded) owner.StopForInteractive();
    if (Character* mate = owner.m_pDesireInteractiveCharacter.Get()) {
        owner.m_pLoseControlClock.Restart(m_fUseForOtherTime);
        mate->m_pLoseControlClock.Restart(m_fUseForOtherTime);
        mate->m_pInUseSlotUClock.Restart(m_fUseForOtherTime);
        mate->StopForInteractive();
    } else {
        owner.m_pLoseControlClock.Restart(m_fUseForSelfTime);
        owner.m_pInUseSlotUClock.Restart(m_fUseForSelfTime);
    }
}

void Medicine::StartUseTimers() {
    // Called by its full name to pass by the overrides: the clocks start, but no animation or
    // sound does.
    Medicine::Heal();
    Role& owner = *m_pOwner;
    // Marked as fired after the restart, so that their end sets nothing off. The clocks marked
    // here must be the same that Medicine::Heal has restarted; change one choice and the other has
    // to follow.
    owner.m_pLoseControlClock.m_bFired = true;
    Character* mate = owner.m_pDesireInteractiveCharacter.Get();
    (mate ? mate->m_pInUseSlotUClock : owner.m_pInUseSlotUClock).m_bFired = true;
    if (mate) mate->m_pLoseControlClock.m_bFired = true;
}

// Falls back on the holder whenever no mate is chosen, even if `onSelf` is false, so the result is
// always a character.
Character& Medicine::Patient(bool onSelf) const {
    Character* mate = onSelf ? nullptr : m_pOwner->m_pDesireInteractiveCharacter.Get();
    return mate ? *mate : *m_pOwner;
}

void Medicine::TakeNext(float seconds) const {
    // The clock is given the index of the stack, not this item.
    m_pOwner->m_pReloadSlotActionClock->Begin(seconds, 1, m_pStackItem->m_iIndex);
}

// The direction picks the clip. A speed of 0 leaves the pace of the animation alone; any other
// holds for 2.5 seconds. The sound plays only within a squared distance of 120 from the camera,
// about 11 units.
void Medicine::ShowUse(int direction, float speed) {
    constexpr float kSeconds = 2.5f, kHearingSqrDistance = 120;
    m_pOwner->SetAttackDirectionAnimator(direction);
    if (speed != 0) m_pOwner->m_pTemporaryAnimationSpeedClock.SetTemporary(kSeconds, speed);
    if (m_pOwner->m_fCameraSqrDistance < kHearingSqrDistance) PlayAudio(m_pSkillAAudioClipArray);
}

namespace {

// The animations of the clip set "Use", by direction.
enum EUse { kTreat = 2, kRead = 3, kTreatOther = 4, kEat = 5 };

// Other characters heal too, but only the player's own health is shown.
void ShowHealth(const Character& patient) {
    if (patient.IsLocalPlayer()) News::PlayerChanged(PlayerNews::Health);
}

class Bandage : public Medicine {
    void Heal() override {
        Medicine::Heal();
        ShowUse(kTreatOther);
    }
    void OnMedicineEvent(bool onSelf) override {
        Character& patient = Patient(onSelf);
        // The dead get nothing, and no next bandage is taken for them.
        if (patient.IsDie()) return;
        const ItemInitial& record = *m_pInitialData;
        float& health = patient.m_pCurrentData.m_fHealth;
        // The limit decides whether it heals, not how far. With a maximum of 100, a rate of 0.5
        // and 15 points of healing, 49 becomes 64, while 50 stays as it is. Bleeding stops in both
        // cases.
        if (health < patient.MaxHealth() * record.m_fSecondOrMaxHealRate) {
            health += record.m_fHealth + m_pOwner->MaxHeal();
        }
        patient.StopBleeding();
        ShowHealth(patient);
        TakeNext(0.5f);
    }
};

class Medkit : public Medicine {
    void Heal() override {
        Medicine::Heal();
        ShowUse(m_pOwner->m_pDesireInteractiveCharacter ? kTreatOther : kTreat);
    }
    void OnMedicineEvent(bool onSelf) override {
        Character& patient = Patient(onSelf);
        float& health = patient.m_pCurrentData.m_fHealth;
        // Here the record's health is a share of the maximum, not points, and it sets a level to
        // reach: with a maximum of 100, a share of 0.6 and a bonus of 10, health of 40 rises to
        // 70, while 85 stays 85.
        health = std::max(health, patient.MaxHealth() * m_pInitialData->m_fHealth + m_pOwner->MaxHeal());
        patient.StopBleeding();
        ShowHealth(patient);
        if (m_pOwner->m_bIsVisable) TakeNext(0.6f);
    }
};

// Heals a little now and then.
void HealSlowly(Character& patient, const ItemInitial& record, float each) {
    // All three values are overwritten, so a new dose takes the place of one still at work instead
    // of adding to it. Painkiller and syringe share them and replace each other too.
    patient.m_pHealOrInjuryClock.Restart(record.m_fSecondOrMaxHealRate);
    patient.m_iHealOrInjuryCout = record.m_iHealOrInjuryCout;
    patient.m_fHealOrInjury = each;
}

class PainKiller : public Medicine {
    void Heal() override {
        Medicine::Heal();
        ShowUse(m_pOwner->m_pDesireInteractiveCharacter ? kTreatOther : kRead);
    }
    void OnMedicineEvent(bool onSelf) override {
        // The holder's bonus is part of each portion here, so it counts as many times as the
        // record has portions.
        HealSlowly(Patient(onSelf), *m_pInitialData, m_pInitialData->m_fHealth + m_pOwner->MaxHeal());
        if (m_pOwner->m_bIsVisable) TakeNext(1.8f);
    }
};

class Syringe : public Medicine {
    void Heal() override {
        Medicine::Heal();
        ShowUse(m_pOwner->m_pDesireInteractiveCharacter ? kTreatOther : kTreat);
    }
    void OnMedicineEvent(bool onSelf) override {
        Character& patient = Patient(onSelf);
        if (patient.IsDie()) return;
        // Two effects from one record: m_fHealth comes in portions over time, m_fHealOrLossRate at
        // once. The holder's bonus is added only to the second, and the clamp keeps the sum within
        // the maximum.
        HealSlowly(patient, *m_pInitialData, m_pInitialData->m_fHealth);
        patient.m_pCurrentData.m_fHealth += m_pInitialData->m_fHealOrLossRate + m_pOwner->MaxHeal();
        patient.HealthClamp();
        if (patient.IsLocalPlayer()) News::Tell(TextTable::AdrenalineSideEffect);
        ShowHealth(patient);
        if (m_pOwner->m_bIsVisable) TakeNext(0.7f);
    }
};

class Food : public Medicine {
    void Heal() override {
        Medicine::Heal();
        ShowUse(kEat, 1);
    }
    void OnMedicineEvent(bool onSelf) override {
        Character& eater = Patient(onSelf);
        const bool eatsHimself = &eater == m_pOwner.Get();
        // Experience comes first, so that `before` already holds whatever a new level has done to
        // his health.
        if (const int exp = Experience(eatsHimself)) eater.LevelUp(exp);
        const float before = eater.m_pCurrentData.m_fHealth;  // beyond his maximum after a rich meal
        Strengthen(eater);
        // Undoes a clamp that would take health away: someone at 130 of 100 who eats a plain meal
        // is cut to 100 by Strengthen and gets his 130 back here.
        eater.m_pCurrentData.m_fHealth = std::max(eater.m_pCurrentData.m_fHealth, before);
        // Only the holder's own meal stills hunger and thirst; a mate who is fed gets the
        // experience and the buff.
        if (eatsHimself) {
            eater.m_pCurrentData.m_fHunger += m_pInitialData->m_fHunger;
            eater.m_pCurrentData.m_fThirst += m_pInitialData->m_fThirst;
        }
        ShowHealth(eater);
        if (m_pOwner->m_bIsVisable) TakeNext(1.8f);
    }

    // Flowers give a fifth of their price, mushrooms only when fed to another; otherwise what has
    // a formula gives a twentieth, and the rest nothing. A price of 100 gives 20 or 5. Fractions
    // are dropped, so a cooked dish at 19 gives 0 and LevelUp is not called.
    int Experience(bool onSelf) const {
        const ItemInitial& record = *m_pInitialData;
        const EItemType group = record.m_eSubTypeOrProduct;
        const auto price = static_cast<float>(record.m_iPrice);
        if (group == EItemType::FlowerSubType || (!onSelf && group == EItemType::MushroomSubType)) {
            return static_cast<int>(price * 0.2f);
        }
        return record.m_pFormulaItemTypeList.empty() ? 0 : static_cast<int>(price * 0.05f);
    }

    // The record's m_fHealth is the strength of whatever buff the food has: points of health, an
    // addition to stamina, or a share of the mana.
    void Strengthen(Character& eater) const {
        constexpr float kLong = 360, kShort = 120, kFastest = 3;
        const float strength = m_pInitialData->m_fHealth;
        CharacterData& data = eater.m_pCurrentData;
        switch (m_pInitialData->m_eBuffType) {
            case BuffType::Health:
                if (eater.IsDie()) return;
                data.m_fHealth += strength + m_pOwner->MaxHeal();
                return eater.HealthClamp();
            case BuffType::HealthOver:
                if (eater.IsDie()) return;
                data.m_fHealth =
                    std::min(data.m_fHealth + strength + m_pOwner->MaxHeal(), eater.MaxHealth() + strength);
                return;
            case BuffType::Stamina:
                // Adds to what an earlier meal still gives and starts the long time anew; armor
                // and attack below are set to the new strength instead.
                eater.m_pTemporaryStaminaClock.SetTemporary(kLong, eater.m_pTemporaryStaminaClock.Value() + strength);
                data.m_fStamina = eater.MaxStamina();
                return;
            case BuffType::Armor:
                return eater.m_pTemporaryArmorClock.SetTemporary(kShort, strength);
            case BuffType::Attack:
                return eater.m_pTemporaryAttackClock.SetTemporary(kShort, strength);
            case BuffType::Speed:
                eater.m_fTemporarySpeed += strength;
                // Speed adds up from meal to meal; for one who eats himself it ends at 3.
                if (&eater == m_pOwner.Get()) eater.m_fTemporarySpeed = std::min(eater.m_fTemporarySpeed, kFastest);
                return eater.m_pTemporarySpeedClock.Restart(kShort);
            case BuffType::Mana:
                // A strength of 0.25 gives a maximum of 80 another 20 mana, and never more than
                // the maximum.
                data.m_fMana = std::min(data.m_fMana + eater.MaxMana() * strength, eater.MaxMana());
                if (eater.IsLocalPlayer()) News::PlayerChanged(PlayerNews::Mana);
                return;
            default:
                return;
        }
    }
};

constexpr float kCalm = 12;  // seconds after the last blow

// He is told what keeps him awake.
bool FallsAsleep(const Role& player) {
    // A blow 5 seconds ago still counts as fighting, one 12 seconds ago no longer does. The fight
    // is named first if someone is talking as well.
    const bool isFighting = FrameTime::m_fTime - player.m_fBeAttackedTime < kCalm;
    if (!isFighting && Attention::m_bNarratIsFinish) return true;
    News::Tell(isFighting ? TextTable::NoTransmitInCombat : TextTable::NoTransmitWhileTalking, 2, true);
    return false;
}

// One dreams oneself to a town of one's own. The player's bag goes when he does: who is kept awake still has it.
class SleepBag : public Medicine {
    void Heal() override {
        Medicine::Heal();
        ShowUse(kRead, 4);
        if (m_pOwner->IsLocalPlayer()) News::PlayerNeedsView();
    }
    void OnMedicineEvent(bool) override {
        PersistManager& save = *PersistManager::Instance();
        const Match& match = *Match::Instance();
        // Built anew at each use, so that a town which has since changed hands does not linger in
        // the list.
        save.m_pTransmitScenePersistList.clear();
        for (const auto& [town, record] : save.m_pTownPersistDict) {
            if (record.Tm == match.m_ePlayerTeam) AddUnique(save.m_pTransmitScenePersistList, town);
        }
        if (m_pOwner->IsLocalPlayer() && FallsAsleep(*m_pOwner)) News::PlayerDreams();
    }
    bool IsUsedUp() const override { return !m_pOwner->IsLocalPlayer(); }
};

class TalentPointResetBook : public Medicine {
    void Heal() override {
        Medicine::Heal();
        ShowUse(kRead, 4);
    }
    void OnMedicineEvent(bool onSelf) override {
        // Found before CollectBeThrow takes the book away, since Patient goes through m_pOwner.
        Character& reader = Patient(onSelf);
        CollectBeThrow(1);  // before the game is saved
        if (!reader.m_pCharacterPersist) return;
        CharacterPersist& record = *reader.m_pCharacterPersist;
        // Has to run while the record still holds the points spent, because the loop below sets
        // them to 0.
        if (Role* role = Object::As<Role>(&reader)) ApplyTalents(*role, record, -1);
        // His maximum may have fallen with the talents.
        reader.HealthClamp();
        for (uint8_t* spent : {&record.HlSP, &record.SmSP, &record.MaSP, &record.SgSP, &record.AgSP, &record.ItSP,
                               &record.GgSP, &record.FtSP}) {
            // Each counter is emptied into the free points: with 2 free, 3 in HlSP and 5 in AgSP,
            // TaSP becomes 10 and both others 0.
            record.TaSP = static_cast<uint8_t>(record.TaSP + std::exchange(*spent, uint8_t{0}));
        }
        PersistManager::Instance()->SaveAll(true);
        Pools::Take<LevelUp>(4)->CastDamage(reader);
        if (reader.IsLocalPlayer()) News::PlayerChanged();
    }
    bool IsUsedUp() const override { return false; }  // it has gone already
};

}  // namespace

void RegisterMedicines() {
    using Type = EItemType;
    // All three share the clip set whose directions EUse lists.
    const Grip wrapped{"Use", "Unwrap"}, eaten{"Use", "Eat"}, read{"Use", "Page"};
    RegisterItemClass<Bandage>("Bandage", {Type::Bandage}, wrapped);
    RegisterItemClass<Medkit>("Medkit", {Type::Medkit}, wrapped);
    RegisterItemClass<PainKiller>("PainKiller", {Type::PainKiller}, wrapped);
    RegisterItemClass<Syringe>("Syringe", {Type::Syringe}, wrapped);
    RegisterItemClass<Food>("Food", {}, eaten);  // all that is eaten
    RegisterItemClass<SleepBag>("SleepBag", {Type::SleepBag}, wrapped);
    RegisterItemClass<TalentPointResetBook>("TalentPointResetBook", {Type::TalentPointResetBook}, read);
}

}  // namespace brakken
