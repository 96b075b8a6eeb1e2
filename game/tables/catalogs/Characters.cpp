/*
 * Fills the table of characters and offers the families the parts they build from.
 * FillCharacterCatalog calls the families in turn; a record mostly starts from Person or
 * Townsperson, is changed where it differs, and goes to AddCharacter, which stores it in
 * StaticInfo under its own type. The skill table has to be filled earlier, as DescribeSkills reads
 * it.
 */
#include "game/tables/catalogs/Characters.h"

#include "game/tables/catalogs/CharactersBuild.h"
#include "game/tables/catalogs/CharactersTalk.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

using C = ECharacterType;
using M = MagicType;

// clang-format off
constexpr MagicType kSkillsInTurn[] = {
    M::HealCircle, M::StunKnife, M::EchoStomp, M::DashMove, M::FlashBack, M::EnergyShield, M::Earthshatter, M::Jet,
    M::Barrage, M::ShieldingField, M::SummonChupacabra, M::CeleritySpell, M::PoisonedDagger, M::AssaultBuff,
    M::PushBomb, M::AbsorbBomb, M::HealSelf, M::RopeBolt, M::SkillLandmine, M::SilenceSpell, M::SelfExplosion,
    M::Propulsion, M::ShieldBolt, M::PinBall, M::Nothingness, M::Portal, M::ElectronicGuard, M::Flight, M::TimeBomb,
    M::Stealth, M::Pounce, M::SupportTeleportation, M::SkillFlashbang, M::Clone, M::SkillMortar, M::SlideShovel,
    M::Taunt, M::DogMagic, M::IceWall, M::StrikeAura, M::MeteoriteFall, M::Meditate, M::DecelerationArea,
    M::ThunderRolling, M::StealCoin, M::RightKick, M::TrackHeal, M::KnockDownStone, M::SwordEnergyWave,
    M::FasterAttack, M::BloodFrenzy,
};
// clang-format on

void AddVillagers() {
    // Covers the types from Child0 to Monk2, both included. They must be numbered without gaps,
    // and a type put between them becomes a villager as well.
    for (int i = 0; i <= static_cast<int>(C::Monk2) - static_cast<int>(C::Child0); ++i) {
        const C type = Numbered(C::Child0, i);
        CharacterInitial villager = Person(type, type, "村民");
        villager.m_eGrade = QualityGrade::Gray;
        villager.m_pTalkList = Talks().villager;
        villager.m_pItemXList = {EItemType::VillagerHand};
        villager.m_iPrice = 10;
        villager.m_fMight = 0.5f;
        villager.m_iExp = 1;
        AddCharacter(std::move(villager));
    }
}

// Models that others borrow; nobody meets these types themselves.
void AddModels(C first, C last) {
    // The last type is included, which is why NinjaA, passed as both ends, gives one record.
    for (C type = first; type <= last; type = Numbered(type, 1)) {
        CharacterInitial model;
        model.m_eCharacterType = model.m_eAssetCharacterType = type;
        model.m_fAgility = 1;
        AddCharacter(std::move(model));
    }
}

}  // namespace

void FillCharacterCatalog() {
    AddCraftsmen();
    AddWeaponDealers();
    AddFoodDealers();
    AddCook();
    AddOfficials();
    AddSpecialCharacters();
    AddTravellersAndLords();
    AddVillagers();
    AddModels(C::Barbarian0, C::Lord4);
    AddModels(C::ArcherTeamA, C::KnightPlateRed);
    AddHeroes();
    AddTroops();
    AddHorses();
    AddBeasts();
    AddModels(C::NinjaA, C::NinjaA);
    AddModels(C::Merchant0, C::Merchant0);
    AddModels(C::Witch0, C::Witch0);
}

std::span<const MagicType> SkillsInTurn() {
    return kSkillsInTurn;
}

void AddCharacter(CharacterInitial record) {
    // The key is copied out ahead of the move, so it doesn't depend on the order in which the
    // arguments of Add are evaluated.
    const C type = record.m_eCharacterType;
    StaticInfo::Instance().m_pCharacterInitialData.Add(type, std::move(record));
}

CharacterInitial Person(ECharacterType type, ECharacterType model, std::string_view name) {
    // Callers overwrite what differs afterwards, as AddGolem does when it raises health from 50 to
    // 20000.
    CharacterInitial record;
    record.m_eCharacterType = type;
    record.m_eAssetCharacterType = model;
    record.m_sName = name;
    record.m_fSpeed = 3;
    record.m_iBackPackCount = 8;
    record.m_fMana = 100;
    record.m_fHealth = 50;
    record.m_fAgility = 1;
    record.m_fAcceleration = 7;
    record.m_fRadius = 0.4f;
    record.m_fHeight = 1.6f;
    record.m_fAngleSpeed = 360;
    record.m_fJumpForce = 23000;
    record.m_byPriority = 50;
    return record;
}

CharacterInitial Townsperson(ECharacterType type, ECharacterType model, std::string_view name, float height) {
    CharacterInitial record = Person(type, model, name);
    record.m_fHeight = height;
    record.m_pItemXList = {EItemType::VillagerHand};
    record.m_iPrice = 400;
    return record;
}

std::string DescribeSkills(const CharacterInitial& record) {
    std::string text;
    // Follows the order of the record's skill list, which must be set before the call. No skills
    // give an empty text; two give two lines, the second ending in a newline too.
    for (MagicType skill : record.m_pMagicList) {
        text += RecordOf(skill).m_sDescription + "\n";
    }
    return text;
}

// Writes ten fields, four of which Person has set already: health, agility, mana and speed. Call
// it after Person, and make single changes after it.
void SetStrengths(CharacterInitial& record, const Strengths& strengths) {
    record.m_fHealth = strengths.health;
    record.m_fAgility = strengths.agility;
    record.m_iIntellect = strengths.intellect;
    record.m_iFortune = strengths.fortune;
    record.m_fKnockdownRate = strengths.knockdownRate;
    record.m_fStiffRate = strengths.stiffRate;
    record.m_fStamina = strengths.stamina;
    record.m_fMana = strengths.mana;
    record.m_fAttack = strengths.attack;
    record.m_fSpeed = strengths.speed;
}

}  // namespace brakken
