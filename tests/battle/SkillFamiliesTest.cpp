// Everybody who learns a skill gets what its record promises, of the lowest grade as of the highest.
#include "BattleField.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "game/base/core/FrameTime.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/characters/Skills.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/SkillList.h"

#include <algorithm>

namespace brakken {
namespace {

// One who casts, a mate at his side and a foe before him. All that happens to them is kept at its largest.
struct Stage {
    Role* m_pMe = nullptr;
    Role* m_pMate = nullptr;
    // Can become empty while the skill is at work, as when another character takes the foe's
    // place; Look asks before each use.
    LivingRef<Role> m_pFoe;
    Magic* m_pMagic = nullptr;
    // Where both stood before the cast; all ways and pushes are measured from here.
    Vec3 m_vMyPlace{0}, m_vFoePlace{0};
    float m_fMyHealth = 0, m_fMateHealth = 0, m_fFoeHealth = 0;
    std::map<BuffType, float> m_fMine, m_fMates, m_fFoes;  // seconds of each buff
    float m_fLost = 0, m_fPushed = 0;                      // by the foe
    float m_fHealed = 0, m_fMateHealed = 0, m_fWent = 0, m_fRose = 0;
    float m_fSlowed = 0;     // seconds in which the caster was
    float m_fUntouched = 0;  // and in which nothing could hurt him
    float m_fHidden = 0;
    size_t m_iCalled = 0;
    int m_iDogs = 0;
    std::string m_sSign;  // of what it leaves in the world
    bool m_bShown = false;
    bool m_bHeard = false;
    int m_iLooks = 0;

    // To what it leaves in the world; steps and blows don't count.
    void Listen() {
        for (const AudioSource* source : World::FindAll<AudioSource>(false)) {
            // A source counts if it belongs to a pooled unit that is neither a person nor an item.
            // Without such a unit above it the pointer is null and the source is passed over.
            PoolUnitBase* unit = source->GetObject().GetInParents<PoolUnitBase>();
            m_bHeard |= unit && !Object::As<Character>(unit) && !Object::As<Item>(unit) && source->IsPlaying();
        }
    }

    // To be called once after each frame, with the length of that frame. It adds up seconds for
    // buffs and states and keeps the largest value of what can rise and fall again, so an effect
    // that is over before the end still counts.
    void Look(float seconds) {
        // Goes through the buffs by number up to DecelerationAreaBuff; one with a higher number
        // would not be seen.
        for (int i = 0; i < static_cast<int>(BuffType::DecelerationAreaBuff) + 1; ++i) {
            const auto buff = static_cast<BuffType>(i);
            if (m_pMe->HasBuff(buff)) m_fMine[buff] += seconds;
            if (m_pMate->HasBuff(buff)) m_fMates[buff] += seconds;
            if (m_pFoe && m_pFoe->HasBuff(buff)) m_fFoes[buff] += seconds;
        }
        if (m_pFoe) {
            m_fLost = std::max(m_fLost, m_fFoeHealth - m_pFoe->m_pCurrentData.m_fHealth);
            m_fPushed = std::max(m_fPushed, glm::length(m_pFoe->m_pTransform->Position() - m_vFoePlace));
        }
        m_fHealed = std::max(m_fHealed, m_pMe->m_pCurrentData.m_fHealth - m_fMyHealth);
        m_fMateHealed = std::max(m_fMateHealed, m_pMate->m_pCurrentData.m_fHealth - m_fMateHealth);
        m_bShown |= World::Find(m_sSign) != nullptr;
        // Listening walks over all sound sources, so it is done at every sixth look only, and no
        // more once something was heard.
        if (!m_bHeard && ++m_iLooks % 6 == 0) Listen();
        const Vec3 way = m_pMe->m_pTransform->Position() - m_vMyPlace;
        // Only the way along the ground; the height is kept apart in m_fRose, so that a leap on
        // the spot is no distance.
        m_fWent = std::max(m_fWent, glm::length(Vec3(way.x, 0, way.z)));
        m_fRose = std::max(m_fRose, way.y);
        if (m_pMe->m_fTemporarySpeed < 0 && !m_pMe->m_pTemporarySpeedClock.IsOver()) m_fSlowed += seconds;
        if (!m_pMe->m_pInvincibleClock.IsOver()) m_fUntouched += seconds;
        if (m_pMe->m_eStealthState != StealthState::None) m_fHidden += seconds;
        m_iCalled = std::max(m_iCalled, m_pMagic->m_pMagicUnitList.size());
        // Counted afresh at each look, unlike the largest values above: what remains is the number
        // of dogs in the last frame.
        m_iDogs = 0;
        for (const Character* enemy : Match::Instance()->m_pAllCharacterDict[Team::TeamB]) {
            m_iDogs += enemy->m_eCharacterType == ECharacterType::GermanShepherd;
        }
    }
};

// One row of the table below: where the foe stands, how long to watch, and how to read the effect
// off the stage. The effect is a plain function pointer, so a lambda in the table cannot capture
// anything.
struct Promise {
    MagicType m_eFamily;
    float m_fFoeAt;                          // metres ahead
    float m_fSeconds;                        // to look on
    float (*m_pEffect)(const Stage& stage);  // more than nothing
    bool m_bGrows = false;                   // with the grade
};

using S = Stage;
using M = MagicType;
float Lost(const S& s) {
    return s.m_fLost;
}
float Went(const S& s) {
    return s.m_fWent;
}
float Rose(const S& s) {
    return s.m_fRose;
}
float Shown(const S& s) {
    return s.m_bShown;
}
float Called(const S& s) {
    return static_cast<float>(s.m_iCalled);
}
// Seconds for which the foe had this buff, 0 if he never had it. The stage is const, so the map is
// searched and not indexed; the two below do the same for the mate and the caster.
template <BuffType Buff>
float OnFoe(const S& s) {
    const auto found = s.m_fFoes.find(Buff);
    return found == s.m_fFoes.end() ? 0 : found->second;
}
template <BuffType Buff>
float OnMate(const S& s) {
    const auto found = s.m_fMates.find(Buff);
    return found == s.m_fMates.end() ? 0 : found->second;
}
template <BuffType Buff>
float OnMe(const S& s) {
    const auto found = s.m_fMine.find(Buff);
    return found == s.m_fMine.end() ? 0 : found->second;
}

// The first row reads: with the foe 20 m away, HealCircle is watched for 4 seconds, must heal the
// mate, and must heal more at the highest grade than at the lowest. Some rows join two conditions:
// FlashBack's healing counts only if he also went more than 8 m, PushBomb's damage only if the foe
// was pushed more than 1 m. Others take off what is there without the skill, as Meditate does with
// the 10 mana that Cast gives on top of the cost.
constexpr Promise kPromises[] = {
    {M::HealCircle, 20, 4, [](const S& s) { return s.m_fMateHealed; }, true},
    {M::StunKnife, 6, 4, OnFoe<BuffType::StunStar>},
    {M::EchoStomp, 12, 4, Lost, true},
    {M::DashMove, 20, 2, Went},
    {M::FlashBack, 20, 3, [](const S& s) { return s.m_fWent > 8 ? s.m_fHealed : 0; }, true},
    {M::EnergyShield, 20, 20, [](const S& s) { return s.m_fSlowed; }, true},
    {M::Earthshatter, 6, 4, Lost},
    {M::Jet, 20, 8, Rose},
    {M::Barrage, 8, 6, Lost},
    {M::ShieldingField, 4, 4, OnFoe<BuffType::StunStar>},
    {M::SummonChupacabra, 20, 4, Called},
    {M::CeleritySpell, 20, 5, OnMate<BuffType::Celerity>},
    {M::PoisonedDagger, 6, 4, OnFoe<BuffType::Poison>},
    {M::AssaultBuff, 20, 4, OnMe<BuffType::Assault>},
    {M::PushBomb, 8, 4, [](const S& s) { return s.m_fPushed > 1 ? s.m_fLost : 0; }, true},
    {M::AbsorbBomb, 6, 5, [](const S& s) { return s.m_fPushed; }},
    {M::HealSelf, 20, 8, [](const S& s) { return s.m_fHealed; }, true},
    {M::RopeBolt, 8, 4, Went},
    {M::SkillLandmine, 2, 4, Lost},
    {M::SilenceSpell, 4, 4, OnFoe<BuffType::Silence>},
    {M::SelfExplosion, 3, 4, [](const S& s) { return s.m_pMe->m_pCurrentData.m_fHealth < 5 ? s.m_fLost : 0; }},
    {M::Propulsion, 30, 3, Went},
    {M::ShieldBolt, 5, 4, OnMate<BuffType::Shield>},
    {M::PinBall, 6, 4, Lost},
    {M::Nothingness, 6, 4, [](const S& s) { return s.m_fUntouched; }},
    {M::Portal, 20, 4, [](const S& s) { return s.m_iCalled == 2 ? 1.0f : 0; }},
    {M::ElectronicGuard, 8, 5, Lost, true},
    {M::Flight, 20, 4, Rose},
    {M::TimeBomb, 8, 7, Lost, true},
    {M::Stealth, 20, 4, [](const S& s) { return s.m_fHidden; }},
    {M::Pounce, 5, 4, Lost, true},
    {M::SupportTeleportation, 20, 3, Went},
    {M::SkillFlashbang, 10, 6, OnFoe<BuffType::Blindness>},
    {M::Clone, 20, 5, Called, true},
    {M::SkillMortar, 41, 14, Lost, true},
    {M::SlideShovel, 4, 4, Lost},
    {M::Taunt, 4, 4, OnFoe<BuffType::TauntBuff>},
    {M::DogMagic, 6, 4, [](const S& s) { return static_cast<float>(s.m_iDogs); }},
    {M::IceWall, 20, 4, Shown},
    {M::StrikeAura, 20, 2, [](const S& s) { return s.m_pMate->m_pTemporaryAttackClock.Value(); }, true},
    {M::MeteoriteFall, 3, 10, Shown},
    {M::Meditate, 20, 8, [](const S& s) { return s.m_pMe->m_pCurrentData.m_fMana - 10; }},
    {M::DecelerationArea, 6, 4, OnFoe<BuffType::DecelerationAreaBuff>},
    {M::ThunderRolling, 30, 6, Lost},
    {M::StealCoin, 1.5f, 5, Shown},
    {M::RightKick, 1.2f, 3, Lost},
    {M::TrackHeal, 20, 6, [](const S& s) { return s.m_fMateHealed; }, true},
    {M::KnockDownStone, 6, 4, Lost, true},
    {M::SwordEnergyWave, 8, 4, Lost, true},
    {M::FasterAttack, 20, 1, [](const S& s) { return s.m_pMe->m_pTemporaryAnimationSpeedClock.Value() - 1; }, true},
    {M::BloodFrenzy, 20, 1, [](const S& s) { return s.m_pMe->MaxSuckBlood(); }, true},
};

// Runs the same test for each row of the table. Cast plays one whole scene and gives back its
// effect, UseOften wears the pools down in between, and ClearField puts what lies about back into
// them. Each leaves the field empty for the next, since all of them run in one world.
class SkillFamilies : public BattleField, public testing::WithParamInterface<Promise> {
protected:
    // The same thing out of the same pools, again and again.
    static void UseOften(const Promise& promise) {
        // Compares function pointers, so it holds for rows that name Called itself, such as Clone;
        // Portal counts its units in a lambda of its own and gets the full thousand.
        const bool calls = promise.m_pEffect == Called;
        const int times = calls ? 100 : 1000;  // people take their time to come
        Role& me = Put(ECharacterType::FranceSwordman, Team::TeamA, {0, 0, 0});
        Role& foe = Put(ECharacterType::FranceArcher, Team::TeamB, {0, 0, 4}, 180);
        const Magic& record = RecordOf(promise.m_eFamily);
        LearnMagic(me, record);
        const Skill& skill = FindSkill(promise.m_eFamily);
        // An aura or passive skill is learnt but never cast, so for it the loop does not run at
        // all.
        for (int i = 0; i < times && !record.m_bAuraOrPassive; ++i) {
            me.m_pCurrentMagic = me.m_pCurrentMagicDict.at(promise.m_eFamily);
            me.m_pInitialMagic = &record;
            // Filled up before each use, so that neither of them dies of what has gathered.
            me.m_pCurrentData.m_fHealth = foe.m_pCurrentData.m_fHealth = 60;
            if (skill.m_pBegin) skill.m_pBegin(me);
            if (skill.m_pRelease) skill.m_pRelease(me);
            // After each ten uses, at i = 9, 19 and so on: up to ten are out at once, and then
            // they go back to be taken again.
            if (i % 10 == 9) ClearField();
        }
        ClearField();
        me.Collect();
        foe.Collect();
        Run(0.2f);
    }

    // Puts back into the pools whatever the skills have left, but spares items and the people of
    // the test.
    static void ClearField() {
        World::RunFrame(0);
        for (PoolUnitBase* unit : World::FindAll<PoolUnitBase>()) {
            auto* person = Object::As<Character>(unit);
            // Clones and summoned ones are people too, and the next line passes over people; so
            // they are sent off here.
            if (person && (person->m_bIsClone || person->m_bIsSummon)) person->Collect();
            if (unit->m_bActiveGo && !person && !Object::As<Item>(unit)) unit->Collect();
        }
        World::RunFrame(0);
    }

    static float Cast(const Promise& promise, MagicType grade) {
        constexpr float kMate = 2.5f;
        // The same seed each time, so that the first and the last cast at the lowest grade can be
        // compared.
        Random::Seed(7);
        Stage stage;
        stage.m_pMe = &Put(ECharacterType::FranceSwordman, Team::TeamA, {0, 0, 0});
        stage.m_pMate = &Put(ECharacterType::FranceSwordman, Team::TeamA, {kMate, 0, 0});
        Role& foe = Put(ECharacterType::FranceArcher, Team::TeamB, {0, 0, promise.m_fFoeAt}, 180);
        stage.m_pFoe = &foe;
        Run(1);
        Role& me = *stage.m_pMe;
        const Magic& record = RecordOf(grade);
        me.m_bIsVisable = foe.m_bIsVisable = true;
        EXPECT_TRUE(LearnMagic(me, record));
        // Looked up by family and not by grade: whatever the grade, the skill is kept under its
        // family.
        stage.m_pMagic = me.m_pCurrentMagicDict.at(promise.m_eFamily);
        stage.m_pMagic->m_fCD = 0;
        me.m_pTemporaryManaClock.SetTemporary(999, 500);  // a strong one: some cost more than a soldier has
        // What the spell costs and 10 more.
        me.m_pCurrentData.m_fMana = record.m_fMana + 10;
        me.m_fBeAttackedTime = FrameTime::m_fTime;
        // Caster and mate start nearly dead, so that healing has room to show.
        me.m_pCurrentData.m_fHealth = stage.m_fMyHealth = 1;
        stage.m_pMate->m_pCurrentData.m_fHealth = stage.m_fMateHealth = 10;
        foe.m_fAdditionalHealth = 5000;
        // Enough for the strongest skill to show its full damage before he could die.
        foe.m_pCurrentData.m_fHealth = stage.m_fFoeHealth = 5000;
        // What the skill leaves is found by an object named like the family; for MeteoriteFall the
        // name of its bolt is looked for.
        stage.m_sSign = promise.m_eFamily == M::MeteoriteFall ? "MeteoriteFallBolt" : EnumName(promise.m_eFamily);
        stage.m_vMyPlace = me.m_pTransform->Position();
        stage.m_vFoePlace = foe.m_pTransform->Position();
        // A wall of ice is aimed at the ground where the foe stands, everything else at his hips.
        me.m_vAIFocusPos = promise.m_eFamily == MagicType::IceWall ? foe.LocalPosCache() : foe.OffsetHipPos();
        Run(0.5f);
        if (!record.m_bAuraOrPassive) {
            // The check must allow the cast before it and refuse it right after, though nothing
            // has run in between. Auras and passive skills work from the moment they are learnt
            // and skip this.
            EXPECT_TRUE(me.MagicCheck(grade, false));
            me.SpellMagic(grade);
            EXPECT_FALSE(me.MagicCheck(grade, false));  // it has to cool down
        }
        for (int frame = 0; frame < static_cast<int>(promise.m_fSeconds * 60); ++frame) {
            // The square of 5 m. Written again before each frame, so that it holds whatever the
            // frame before has set.
            me.m_fCameraSqrDistance = foe.m_fCameraSqrDistance = 25;
            World::RunFrame(0);
            stage.Look(1 / 60.0f);
        }
        // Read before anybody is collected, because some effects ask the caster or the mate
        // directly and not the values kept by the stage.
        const float effect = promise.m_pEffect(stage);
        EXPECT_TRUE(stage.m_bHeard || record.m_bAuraOrPassive || promise.m_eFamily == M::MeteoriteFall)
            << "nobody hears it";  // of meteors one hears where they strike, with eyes on them
        ClearField();
        for (const Team team : {Team::TeamA, Team::TeamB}) {
            // Walks over a copy, so that the loop holds even if Collect takes people out of the
            // list.
            for (Character* person : std::vector(Match::Instance()->m_pAllCharacterDict[team])) person->Collect();
        }
        Run(0.2f);
        return effect;
    }
};

// Casts at the lowest grade, 0, and the highest, 6; then, after many uses, at the lowest again, to
// see that used units come out of the pools like new ones.
TEST_P(SkillFamilies, KeepTheirPromise) {
    const Promise& promise = GetParam();
    const float lowest = Cast(promise, MagicOfLevel(promise.m_eFamily, 0));
    const float highest = Cast(promise, MagicOfLevel(promise.m_eFamily, 6));
    EXPECT_GT(lowest, 0);
    // A skill that doesn't grow has only to do something at the highest grade.
    EXPECT_GT(highest, promise.m_bGrows ? lowest : 0);
    UseOften(promise);
    const float again = Cast(promise, MagicOfLevel(promise.m_eFamily, 0));
    // If the lowest gave 40, a growing skill must give 38 to 42 again; for the others the
    // tolerance is the value itself, so 0 to 80 would pass.
    EXPECT_NEAR(again, lowest, promise.m_bGrows ? 0.05f * lowest : lowest) << "after a thousand uses";
}

// The tests are named after their families. Test names must differ, so a family can stand in the
// table only once.
INSTANTIATE_TEST_SUITE_P(All, SkillFamilies, testing::ValuesIn(kPromises),
                         [](const auto& of) { return std::string(EnumName(of.param.m_eFamily)); });

}  // namespace
}  // namespace brakken
