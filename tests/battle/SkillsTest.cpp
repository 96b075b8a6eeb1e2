/*
 * Plays single skills on a small field and checks what becomes of the people around: healing
 * circles, clones, auras, guards, slowing fields, and heroes who cast by themselves. Each test
 * starts with a caster of TeamA at the origin who has had a moment to settle. Effects are either
 * taken from Pools and started with CastDamage, which tries the unit alone, or set off with
 * SpellMagic after LearnMagic, which goes the whole way of a cast. Time then passes through Run,
 * and the numbers are chosen so that each check falls clearly before or after a change.
 */
#include "BattleField.h"
#include "engine/render/Particles.h"
#include "game/base/core/Pools.h"
#include "game/bodies/characters/ItemUse.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/characters/Skills.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/kinds/skills/Auras.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/SkillList.h"

namespace brakken {
namespace {

class Skills : public BattleField {
protected:
    void SetUp() override {
        BattleField::SetUp();
        m_pCaster = &Put(ECharacterType::FranceSwordman, Team::TeamA, {0, 0, 0});
        Run(0.1f);
    }
    // Teaches nobody anything: it hands out a copy of the record, so a test can change its attack
    // or fill its list of units without touching the record itself.
    static Magic Learnt(MagicType type) { return RecordOf(type); }
    Role* m_pCaster = nullptr;
};

TEST_F(Skills, ACircleHealsMatesInsideUntilItsTimeIsUp) {
    Role& mate = Put(ECharacterType::FranceSwordman, Team::TeamA, {3, 0, 0});
    Role& far = Put(ECharacterType::FranceSwordman, Team::TeamA, {9, 0, 0});
    Role& enemy = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 3});
    for (Role* role : {&mate, &far, &enemy}) role->m_pCurrentData.m_fHealth = 1;
    const Magic magic = Learnt(MagicType::HealCircle);
    HealCircle& circle = *Pools::Take<HealCircle>(10);
    circle.CastDamage(*m_pCaster, magic);
    Run(1);
    // One second in, the mate has been healed exactly once. The far one is a friend but 9 m away;
    // the enemy stands as near as the mate but is of the other team.
    EXPECT_NEAR(mate.m_pCurrentData.m_fHealth, 1 + magic.m_fHeal, 1e-3f);
    EXPECT_EQ(far.m_pCurrentData.m_fHealth, 1);
    EXPECT_EQ(enemy.m_pCurrentData.m_fHealth, 1);
    // 10.1 seconds in all, just past the 10 for which the circle was taken. It must also be out of
    // the match's list by then.
    Run(9.1f);
    EXPECT_FALSE(circle.m_bActiveGo);
    EXPECT_TRUE(Match::Instance()->m_pAllMagicDict[Team::TeamA][magic.m_eMagic].empty());
}

// Agents keep their distance on the ground; whoever flies over somebody must not be drawn down to him.
TEST_F(Skills, ALeapGoesOverWhoeverStandsBelow) {
    Role& below = Put(ECharacterType::FranceArcher, Team::TeamB, {0, 0, 4}, 180);
    Run(0.1f);
    m_pCaster->m_bIsVisable = true;
    m_pCaster->m_fCameraSqrDistance = 100;  // there his agent had led him
    LearnMagic(*m_pCaster, Learnt(MagicType::EchoStomp));
    m_pCaster->SpellMagic(MagicType::EchoStomp);
    Run(0.5f);
    EXPECT_GT(m_pCaster->m_pTransform->Position().y, 2);
    Run(0.5f);
    // After one second he is beyond z 10, though somebody stood in his way at z 4.
    EXPECT_GT(m_pCaster->m_pTransform->Position().z, below.m_pTransform->Position().z + 6);
}

TEST_F(Skills, ClonesFillUpWhatIsMissingAndEndWithTheirLast) {
    Magic magic = Learnt(MagicType::Clone);
    Clone& first = *Pools::Take<Clone>(0);
    first.CastDamage(*m_pCaster, magic, 1);
    Clone& second = *Pools::Take<Clone>(0);
    // The number is how many there should be in all, not how many to add: one is there already, so
    // this makes two more. The third call finds all three present, makes nobody and ends at once.
    second.CastDamage(*m_pCaster, magic, 3);
    ASSERT_EQ(magic.m_pMagicUnitList.size(), 3u);
    Clone& none = *Pools::Take<Clone>(0);
    none.CastDamage(*m_pCaster, magic, 3);
    EXPECT_FALSE(none.m_bActiveGo);

    // The front of the list is the only clone of the first unit, so that unit ends with him, while
    // the second keeps its two.
    Object::As<Character>(magic.m_pMagicUnitList.front().Get())->m_pCurrentData.m_fHealth = 0;
    Run(0.1f);
    EXPECT_FALSE(first.m_bActiveGo);
    EXPECT_TRUE(second.m_bActiveGo);
    EXPECT_EQ(magic.m_pMagicUnitList.size(), 2u);

    Role& copy = *Object::As<Role>(magic.m_pMagicUnitList.back().Get());
    const Role* dog = ReplaceRole(copy, ECharacterType::GermanShepherd, Team::TeamA);
    EXPECT_EQ(dog->m_pCloneMother, m_pCaster) << "whom it goes on copying";
}

TEST_F(Skills, NobodyComesInThePlaceOfWhoIsADog) {
    auto& spawner = *World::Create("Spawner")->AddComponent<UnitGenerator>();
    Role& keeper = Put(ECharacterType::MedievalMonk, Team::None, {9, 0, 9});
    spawner.AddToGenerator(keeper);
    Role* dog = ReplaceRole(keeper, ECharacterType::GermanShepherd, Team::None);
    // The generator must know the dog in the keeper's stead: had it lost him it would send
    // somebody new, and had it kept both it would count one too many.
    EXPECT_TRUE(spawner.m_pGeneratedHashSet.contains(dog));
    EXPECT_EQ(spawner.m_pGeneratedHashSet.size(), 1u);
}

TEST_F(Skills, WhoeverComesWithAnAuraHasItFromTheBeginning) {
    // Set before the leader comes, since it is his coming that brings the aura. The caster, who
    // was there before, must get it as well.
    GameManager::Instance->m_eLevelSelectTeamAMagicAA = MagicType::StrikeAura;
    const Role& leader = Put(ECharacterType::FranceArcher, Team::TeamA, {5, 0, 0});
    Run(0.1f);
    for (const Role* near : {&leader, static_cast<const Role*>(m_pCaster)}) {
        // Exactly one aura's worth of attack, for the one who brings it as for his neighbour.
        EXPECT_FLOAT_EQ(near->m_pTemporaryAttackClock.Value(), RecordOf(MagicType::StrikeAura).m_fAttack);
    }
    ASSERT_EQ(World::FindAll<StrikeAura>(false).size(), 1u);
    EXPECT_TRUE(World::FindAll<StrikeAura>(false).front()->GetObject().GetInChildren<ParticleSystem>()->IsPlaying());
}

TEST_F(Skills, ThePlayersOwnAuraIsNotOneOfHisFoes) {
    Match::Instance()->m_ePlayerTeam = Team::None;  // as before he comes
    // The aura comes along while the character is being made, so by then it must already be known
    // that the player's team is TeamA.
    Match::Instance()->CreateCharacter({StaticInfo::PlayerId, ECharacterType::RogueGirl, Team::TeamA, {5, 0, 0}});
    ASSERT_EQ(World::FindAll<StrikeAura>(false).size(), 1u);
    EXPECT_FALSE(World::FindAll<StrikeAura>(false).front()->GetObject().GetInChildren<ParticleSystem>()->m_bFoe);
}

// Who dies in the frame in which another comes has an aura that may be the other's already.
TEST_F(Skills, NobodyTakesAnothersAuraAlong) {
    LearnMagic(*m_pCaster, RecordOf(MagicType::StrikeAura));
    Run(0.1f);
    m_pCaster->m_pCurrentData.m_fHealth = 0;
    // Run by hand, so that the aura ends while its dead owner is still in his place; the comer
    // below may then be given the very same unit.
    for (StrikeAura* aura : World::FindAll<StrikeAura>(false)) aura->Update();  // before his turn
    Role& comer = Put(ECharacterType::FranceArcher, Team::TeamA, {5, 0, 0});
    LearnMagic(comer, RecordOf(MagicType::StrikeAura));
    Run(0.1f);
    EXPECT_TRUE(comer.HasBuff(BuffType::StrikeAuraBuff));
    comer.Collect();
    Run(0.1f);
    // With both owners gone no aura may be left over.
    EXPECT_TRUE(World::FindAll<StrikeAura>(false).empty());
}

TEST_F(Skills, AGuardZapsTheNearestOnceASecond) {
    Role& enemy = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 4});
    Role& behind = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 5.5f});
    const float health = enemy.m_pCurrentData.m_fHealth;
    Magic magic = Learnt(MagicType::ElectronicGuard);
    // Weak on purpose, so that the enemy outlives both blows; only the copy is changed.
    magic.m_fAttack = 1;
    Pools::Take<ElectronicGuard>(35)->CastDamage(*m_pCaster, magic, {0, 0, 1});
    Run(0.9f);
    // The first blow is measured, not reckoned from the attack, so the check holds whatever is
    // taken off on the way. At 0.9 seconds there was one blow, at 1.9 there must have been two.
    const float once = health - enemy.m_pCurrentData.m_fHealth;
    EXPECT_GT(once, 0);
    Run(1);
    EXPECT_NEAR(health - enemy.m_pCurrentData.m_fHealth, 2 * once, 1e-3f);
    // He is only 1.5 m further off than the other, yet only the nearest is struck.
    EXPECT_EQ(behind.m_pCurrentData.m_fHealth, health);
}

TEST_F(Skills, WeaponsAreKnockedOutOfHandsButNoClawsOffPaws) {
    const struct {
        ECharacterType m_eType;
        bool m_bLosesIt;
    } cases[] = {{ECharacterType::FranceSwordman, true}, {ECharacterType::Chupacabra, false}};
    for (const auto& rival : cases) {
        Role& enemy = Put(rival.m_eType, Team::TeamB, {0, 0, 1.2f});
        Run(0.1f);
        // Kept here, because once it is knocked away the enemy's hand no longer leads to it.
        Item* item = enemy.m_pAcitveItem.Get();
        ASSERT_TRUE(item);
        // The caster may still remember the enemy of the last case, who has been collected;
        // cleared, he has to look for the new one.
        m_pCaster->m_pNearestRivalCharacter.Clear();
        FindSkill(MagicType::Disarm).m_pRelease(*m_pCaster);
        EXPECT_EQ(!item->m_pOwner, rival.m_bLosesIt);
        EXPECT_EQ(Match::Instance()->m_pAllNoOwnerItemHashSet.contains(item), rival.m_bLosesIt);
        enemy.Collect();
    }
}

TEST_F(Skills, AFieldSlowsEnemiesWhileTheyAreInside) {
    Role& enemy = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 4});
    const float speed = enemy.MaxSpeed();
    const Magic magic = Learnt(MagicType::DecelerationArea);
    Pools::Take<DecelerationArea>(16)->CastDamage(*m_pCaster, magic, {0, 0, 4}, kNoRotation);
    Run(2);
    EXPECT_LT(enemy.MaxSpeed(), speed);
    // Only 2 of the field's 16 seconds are over, so the speed comes back because he left and not
    // because the field ended.
    enemy.DrivableOrSelfSetPos({0, 0, 20});
    Run(0.1f);
    EXPECT_EQ(enemy.MaxSpeed(), speed);
}

TEST_F(Skills, ACastShowsItsSignAndItsMove) {
    LearnMagic(*m_pCaster, Learnt(MagicType::DashMove));
    m_pCaster->m_bIsVisable = true;
    m_pCaster->SpellMagic(MagicType::DashMove);
    // No time has run since the cast, so both the sign and the move must be made within
    // SpellMagic.
    const Object* windUp = World::Find("WindUp");
    ASSERT_TRUE(windUp);
    EXPECT_EQ(windUp->GetInChildren<ParticleSystem>()->m_Look.m_eSprite, ESprite::Chevron);
    EXPECT_TRUE(World::Find("DashMove"));
}

// Meditation holds the hands still.
TEST_F(Skills, ABlowGoesOnAfterMeditation) {
    LearnMagic(*m_pCaster, Learnt(MagicType::Meditate));
    m_pCaster->OnTouchDownA();
    m_pCaster->OnTouchUpA();
    Run(0.2f);
    // The blow must be under way when he begins to meditate, or the last check would pass without
    // showing anything.
    ASSERT_EQ(m_pCaster->CurrentState(kUpperBodyLayer), AnimatorAction::SkillA);
    m_pCaster->SpellMagic(MagicType::Meditate);
    Run(8);
    EXPECT_EQ(m_pCaster->CurrentState(kUpperBodyLayer), AnimatorAction::Idle);
}

TEST_F(Skills, HeroesUseTheirOwnInBattle) {
    int count = 0;
    for (const ECharacterType type : {ECharacterType::Hero9, ECharacterType::Hero22, ECharacterType::Hero25}) {
        Match::Instance()->CreateCharacter({NextUnitId(), type, Team::TeamA, {0, 0, 0}, kNoRotation});
        for (const float x : {-3.0f, 0.0f, 3.0f}) Put(ECharacterType::EnglandSwordman, Team::TeamB, {x, 0, 25}, 180);
        Character& hero = *Match::Instance()->m_pAllCharacterDict[Team::TeamA].back();
        // The first skill's m_fCD before the fight; any other value at the end shows that the hero
        // has cast it.
        const float ready = hero.m_pCurrentMagicDict.begin()->second->m_fCD;
        for (int i = 0; i < 40; ++i) {
            Run(1);
            // Healed each second, so that he lives through all 40; the three enemies are not.
            hero.m_pCurrentData.m_fHealth = hero.MaxHealth();
        }
        count += hero.m_pCurrentMagicDict.begin()->second->m_fCD != ready;
        for (const Team team : {Team::TeamA, Team::TeamB}) {
            // A copy is walked here, since Collect may change the list. Everybody goes, so that
            // the next hero is alone with his own three enemies.
            for (Character* one : std::vector(Match::Instance()->m_pAllCharacterDict[team])) one->Collect();
        }
        Run(0.2f);
    }
    EXPECT_EQ(count, 3);
}

TEST_F(Skills, AHealerHelpsTheWoundedBesideHim) {
    m_pCaster->m_pCurrentData.m_fHealth = 1;
    Match::Instance()->CreateCharacter({NextUnitId(), ECharacterType::Hero45, Team::TeamA, {2, 0, 0}, kNoRotation});
    const float perShot = Learnt(MagicType::TrackHeal).m_fAttack;
    Run(15);
    // A single shot within the 15 seconds is enough; for TrackHeal the attack in the record is
    // what a shot heals.
    EXPECT_GE(m_pCaster->m_pCurrentData.m_fHealth, 1 + perShot);
}

}  // namespace
}  // namespace brakken
