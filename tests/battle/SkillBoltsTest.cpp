// Whom skill bolts, flames and beams hurt, heal or carry, and what stops them.
#include "BattleField.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Skills.h"
#include "game/bodies/items/Item.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/combat/Streams.h"
#include "game/kinds/skills/Bolts.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StackLists.h"
#include "game/world/rounds/MatchSave.h"

#include <algorithm>

namespace brakken {
namespace {

// The caster of TeamA stands at the origin and the tests place their targets ahead of him, along
// z. Some shoot a bolt straight from its pool, others go through Cast, which runs the skill's own
// function and aims by m_vAIFocusPos; that has to be set before the cast.
class Bolts : public BattleField {
protected:
    void SetUp() override {
        BattleField::SetUp();
        m_pCaster = &Strong(Team::TeamA, {0, 0, 0});
        Run(0.1f);
    }
    // With 5000 health nobody here dies of a hit, and whoever still has exactly 5000 was not hurt.
    static Role& Strong(Team team, const Vec3& place, float yaw = 0) {
        Role& role = Put(ECharacterType::FranceArcher, team, place, yaw);
        role.m_fAdditionalHealth = role.m_pCurrentData.m_fHealth = 5000;
        return role;
    }
    // Learns the skill and calls its function directly, without SpellMagic or MagicCheck, so the
    // tests need not care for mana or cooldown. The release function is taken if there is one,
    // else the begin function; a family used here must have one of them.
    void Cast(MagicType family) const {
        const Magic& record = RecordOf(family);
        LearnMagic(*m_pCaster, record);
        m_pCaster->m_pCurrentMagic = m_pCaster->m_pCurrentMagicDict.at(family);
        m_pCaster->m_pInitialMagic = &record;
        const Skill& skill = FindSkill(family);
        (skill.m_pRelease ? skill.m_pRelease : skill.m_pBegin)(*m_pCaster);
    }
    static constexpr Vec3 kChest{0, 1.2f, 0.6f}, kAhead{0, 0, 1};
    Role* m_pCaster = nullptr;
};

TEST_F(Bolts, ABeamGoesThroughTwoAndEndsInTheThird) {
    // The second in the row is a mate, and he counts as one of the three: the beam hurts him too.
    Role* row[] = {&Strong(Team::TeamB, {0, 0, 3}), &Strong(Team::TeamA, {0, 0, 5}), &Strong(Team::TeamB, {0, 0, 7}),
                   &Strong(Team::TeamB, {0, 0, 9})};
    Run(0.1f);
    Beam& beam = *Pools::Take<Beam>(2);
    beam.Shot(*m_pCaster, kChest, kAhead);
    Run(1);
    for (int i = 0; i < 3; ++i) EXPECT_LT(HealthOf(*row[i]), 5000) << i;
    EXPECT_EQ(HealthOf(*row[3]), 5000);
    EXPECT_FALSE(beam.m_bActiveGo);
}

TEST_F(Bolts, FlamesBurnTheFirstAndMatesLess) {
    Role& foe = Strong(Team::TeamB, {0, 0, 3});
    Role& behind = Strong(Team::TeamB, {0, 0, 5});
    // The mate stands 20 m to the side, in a lane of his own, and the second flame is shot from
    // the same offset. So each flame has one person first in its way, and their losses can be
    // compared.
    Role& mate = Strong(Team::TeamA, {20, 0, 3});
    Run(0.1f);
    Pools::Take<FlameThrower>(2)->Shot(*m_pCaster, kChest, kAhead);
    Pools::Take<FlameThrower>(2)->Shot(*m_pCaster, kChest + Vec3(20, 0, 0), kAhead);
    Run(2);
    EXPECT_LT(HealthOf(foe), 5000);
    EXPECT_EQ(HealthOf(behind), 5000);
    EXPECT_LT(HealthOf(mate), 5000);
    EXPECT_GT(HealthOf(mate), HealthOf(foe));
}

TEST_F(Bolts, PoisonBitesOnceASecond) {
    Role& foe = Strong(Team::TeamB, {0, 0, 3});
    // The casts are 0.37 seconds apart and so fall at different fractions of a second. After each
    // one the count must stand at 10 again: a new cast neither adds to what is left nor loses a
    // bite.
    for (int i = 0; i < 5; ++i) {
        Run(0.37f);
        Pools::Take<PoisonBuff>(10)->CastDamage(foe, false);
        EXPECT_EQ(foe.m_iHealOrInjuryCout, 10);
    }
}

TEST_F(Bolts, AKnifeStunsAWholeRowAndHurtsNobody) {
    Role* row[] = {&Strong(Team::TeamB, {0, 0, 3}), &Strong(Team::TeamB, {0, 0, 5}), &Strong(Team::TeamB, {0, 0, 7})};
    Run(0.1f);
    // The aim is 20 m ahead at hip height, far behind the last of the row, so that all three stand
    // on the knife's way.
    m_pCaster->m_vAIFocusPos = m_pCaster->OffsetHipPos() + kAhead * 20.0f;
    Cast(MagicType::StunKnife);
    Run(1);
    for (const Role* foe : row) {
        EXPECT_TRUE(foe->HasBuff(BuffType::StunStar));
        EXPECT_EQ(HealthOf(*foe), 5000);
    }
}

TEST_F(Bolts, WhoWasADogHasAllHisThingsAgain) {
    const Role& foe = Strong(Team::TeamB, {0, 0, 5}, 180);
    // The id is copied now, because the spell puts another character in the foe's place.
    const int id = foe.m_iId;
    // Sorted, so that two packs compare equal whatever the order of their slots.
    const auto things = [](const Character& of) {
        std::vector<EItemType> types;
        for (const StackItem& stack : of.m_pBackPackDataList) types.push_back(stack.m_eItemType);
        std::ranges::sort(types);
        return types;
    };
    const std::vector<EItemType> before = things(foe);
    Run(0.1f);
    m_pCaster->m_vAIFocusPos = foe.OffsetHipPos();
    Cast(MagicType::DogMagic);
    Run(1);
    // Looked up anew at each use, since the dog and later the archer take turns in this list.
    const auto enemy = [] { return Match::Instance()->m_pAllCharacterDict[Team::TeamB].front(); };
    ASSERT_EQ(enemy()->m_eCharacterType, ECharacterType::GermanShepherd);
    auto& pack = enemy()->m_pBackPackDataList;
    // Two slots of the dog's pack trade their types, to show that the return does not hang on the
    // order. It takes at least three slots to do so.
    if (pack.size() > 2) std::swap(pack.front().m_eItemType, pack[2].m_eItemType);
    Run(16);
    ASSERT_EQ(enemy()->m_eCharacterType, ECharacterType::FranceArcher);
    EXPECT_EQ(enemy()->m_iId, id);
    EXPECT_EQ(things(*enemy()), before);
}

TEST_F(Bolts, WhatADogHasWonIsSaved) {
    const Role& foe = Strong(Team::TeamB, {0, 0, 5}, 180);
    // The record carries the foe's id, type and team and is the only one in the list, so what is
    // written at the end can be looked for in it.
    const auto record = std::make_shared<CharacterPersist>(foe.m_iId, foe.m_eCharacterType, Team::TeamB);
    PersistManager::Instance()->m_pCharacterPersistList = {record};
    // Copied before the cast, as the foe is no longer himself after it.
    const EItemType weapon = foe.m_pBackPackDataList.front().m_eItemType;
    Run(0.1f);
    m_pCaster->m_vAIFocusPos = foe.OffsetHipPos();
    Cast(MagicType::DogMagic);
    Run(1);
    Character& dog = *Match::Instance()->m_pAllCharacterDict[Team::TeamB].front();
    ASSERT_EQ(dog.m_eCharacterType, ECharacterType::GermanShepherd);
    // The dog's last slot now holds seven loaves, as if he had won them.
    StackItem& won = dog.m_pBackPackDataList.back();
    won.SetItemType(EItemType::Bread);
    won.m_iCount = 7;
    // The round ends while he is still a dog. The record must then hold both the weapon he had as
    // an archer and the bread he got as a dog.
    Match::Instance()->RoundEnd(Team::TeamB);
    WriteBackpacks(RolesOfRecord());
    for (const EItemType thing : {weapon, EItemType::Bread}) {
        EXPECT_TRUE(FindStackItem(record->m_pBackPackDataList, thing)) << EnumName(thing);
    }
}

TEST_F(Bolts, AHealingBallCuresAMateTwentyTimesAndTheGroundDoesNotStopIt) {
    Role& mate = Strong(Team::TeamA, {0, 0, 4});
    Run(0.1f);
    // Far below his 5000, so that there is room for all of the healing.
    mate.m_pCurrentData.m_fHealth = 1000;
    HealBall& ball = *Pools::Take<HealBall>(3.5f);
    ball.Shot(*m_pCaster, kChest, kAhead);
    ball.SetAttack(7);
    HealBall& lost = *Pools::Take<HealBall>(3.5f);
    // Shot straight down from a height of 1 m, away from everybody; that it is still active after
    // a second shows that the ground did not end it.
    lost.Shot(*m_pCaster, {9, 1, 0}, {0, -1, 0});
    Run(1);
    EXPECT_FALSE(ball.m_bActiveGo);
    EXPECT_TRUE(lost.m_bActiveGo);
    Run(6);
    // Twenty cures of 7 make 1140. The tolerance of 5 is less than one cure, so nineteen or
    // twenty-one would fail. The ball itself was gone after the first second; the cures go on
    // without it.
    EXPECT_NEAR(HealthOf(mate), 1000 + 20 * 7, 5);
    EXPECT_FALSE(mate.HasBuff(BuffType::Heal));
}

TEST_F(Bolts, ARopeDrawsTheCasterToWhomItHits) {
    const Role& mate = Strong(Team::TeamA, {0, 0, 9});
    Run(0.1f);
    m_pCaster->m_vAIFocusPos = mate.OffsetHipPos();
    Cast(MagicType::RopeBolt);
    Run(0.9f);
    // He began at z 0 and the mate stands at z 9, so he has come within 2 m of him.
    EXPECT_GT(m_pCaster->m_pTransform->Position().z, 7);
}

TEST_F(Bolts, WhomABombDragsAlongItBringsToItsCaster) {
    const Role& near = Strong(Team::TeamB, {0, 0, 2}, 180);
    // A little to the side, so that he is not exactly behind the near one. He starts about 6 m
    // from the caster and must end within 3.5.
    const Role& far = Strong(Team::TeamB, {0.7f, 0, 6}, 180);
    Run(0.1f);
    Cast(MagicType::AbsorbBomb);
    Run(3);
    for (const Role* foe : {&near, &far}) EXPECT_LT(glm::length(foe->m_pTransform->Position()), 3.5f);
}

TEST_F(Bolts, AWallOfIceGrowsOnTheGroundBehindAnEnemyAndStopsWhoWalksAndWhatFlies) {
    const Role& foe = Strong(Team::TeamB, {0, 0, 6});
    Run(0.1f);
    // A point just above the ground at the enemy's feet; the wall must still come up beyond him,
    // at more than z 6.
    m_pCaster->m_vAIFocusPos = m_pCaster->m_vLookAtPos = foe.m_pTransform->Position() + Vec3(0, 0.2f, 0);
    Cast(MagicType::IceWall);
    Run(0.5f);
    const Object* wall = World::Find("IceWall");
    ASSERT_TRUE(wall);
    const Vec3 place = wall->GetTransform().Position();
    EXPECT_GT(place.z, 6);
    EXPECT_EQ(HealthOf(foe), 5000);
    const Vec3 chest = place + Vec3(0, 1.2f, 0), away(0, 0, 2);
    // A line of 4 m at chest height, straight through the place of the wall, must meet an
    // obstacle.
    EXPECT_TRUE(Physics::Linecast(chest - away, chest + away, StaticInfo::ObstacleLayerMask));
}

TEST_F(Bolts, WhoFliesHangsInTheAirAndComesDownAgain) {
    const Magic& record = RecordOf(MagicType::Flight);
    LearnMagic(*m_pCaster, record);
    FindSkill(MagicType::Flight).m_pBegin(*m_pCaster);
    // The flight is read at three times: after 3 seconds he is up, after 13 he is still at the
    // same height, and after 25 he stands on the ground again.
    Run(3);
    const float height = m_pCaster->m_pTransform->Position().y;
    EXPECT_GT(height, 2);
    Run(10);
    EXPECT_NEAR(m_pCaster->m_pTransform->Position().y, height, 0.3f);
    Run(12);
    EXPECT_LT(m_pCaster->m_pTransform->Position().y, 0.3f);
}

TEST_F(Bolts, WhoIsShovedAsideIsNotDrivenOnFasterAndFaster) {
    Cast(MagicType::Propulsion);
    Run(0.3f);
    const Vec3 from = m_pCaster->LocalPosCache();
    // The shove comes from the side while Propulsion is still driving him. Were it added to his
    // speed frame after frame, he would be far beyond 50 m after 3 seconds.
    Shove(*m_pCaster, {10000, 0, 0});
    Run(3);
    EXPECT_LT(glm::distance(m_pCaster->LocalPosCache(), from), 50);
}

TEST_F(Bolts, NoSkillCarriesAnybodyIntoAHouse) {
    Object* house = World::Create("House");
    house->SetLayer(StaticInfo::BuildLayer);
    house->AddComponent<MeshCollider>()->SetMesh(TriangleMesh::Find("Town/House1"));
    // Puts the caster down ready for the next try. His destination is the same place, so that he
    // does not walk off by himself, and he aims at the middle of the house.
    const auto stand = [this](const Vec3& place, const Vec3& way) {
        m_pCaster->DrivableOrSelfSetPos(place);
        m_pCaster->SetForwardCache(way);
        m_pCaster->m_vAIDestination = place;
        m_pCaster->m_vAIFocusPos = m_pCaster->m_vLookAtPos = Vec3(0);
        Run(0.1f);
    };
    stand({0, 0, -9}, kAhead);
    Cast(MagicType::RopeBolt);  // at its foot
    Run(0.8f);
    EXPECT_LT(m_pCaster->LocalPosCache().z, -4.3f);
    // Seventy runs at the house, each from 9 m off towards its middle: i % 10 picks one of ten
    // directions from 135 to 180 degrees, and i / 10 one of seven shifts to the side, up to 0.6 m.
    // With i = 23 he goes at 135 + 3 * 5 = 150 degrees, shifted by 0.2 m.
    for (int i = 0; i < 70; ++i) {
        const Vec3 way = AngleAxis(static_cast<float>(135 + i % 10 * 5), StaticInfo::m_vUp) * kAhead;
        stand(way * -9.0f + Vec3(way.z, 0, -way.x) * (-0.1f * static_cast<float>(i / 10)), way);
        // Cast learns the skill each time, so what the last run learnt is forgotten first; before
        // the first run there is nothing to forget.
        if (i > 0) ForgetMagic(*m_pCaster, MagicType::Propulsion);
        Cast(MagicType::Propulsion);
        for (int frame = 0; frame < 240; ++frame) {  // he walks on, and now and then he doesn't
            if (frame % 8 < 6) m_pCaster->Move(m_pCaster->LocalPosCache() + way);
            Run(1 / 60.0f);
        }
        // The absolute values fold all four corners into one, so a single comparison covers the
        // whole ground within 3 m and 3.5 m of the middle.
        const Vec3 at = glm::abs(m_pCaster->LocalPosCache());
        EXPECT_FALSE(at.x < 3 && at.z < 3.5f) << i;
    }
}

TEST_F(Bolts, TheHookSetsNobodyDownInAWallThatHeHasBuilt) {
    Erect(EItemType::BrickWallHD1A1, {0, 0, 5}, kNoRotation, 0);
    m_pCaster->m_vAIFocusPos = {0, 1, 9};
    Run(0.1f);
    Cast(MagicType::RopeBolt);
    // Waits at most a second and stops in the first frame that finds him past z 1, so the check
    // reads where the hook has set him down, before he can move on. That must be between z 3.3 and
    // 4.3, short of the wall at z 5.
    for (int i = 0; i < 60 && m_pCaster->LocalPosCache().z < 1; ++i) Run(1 / 60.0f);
    EXPECT_NEAR(m_pCaster->LocalPosCache().z, 3.8f, 0.5f);
}

TEST_F(Bolts, AHorseLeftInTheAirComesDown) {
    m_pCaster->LoadDrive(ECharacterType::Horse);
    Run(1);
    const Character& horse = *m_pCaster->GetDrivableOrSelf();
    // While he rides, this gives the horse and not himself; the rest of the test would prove
    // nothing if he had not mounted.
    ASSERT_NE(&horse, m_pCaster);
    Cast(MagicType::Flight);
    Run(1.5f);
    EXPECT_GT(horse.m_pTransform->Position().y, 2);
    // He gets off in mid-air, and the horse must come down without a rider.
    m_pCaster->m_pDrivable->DriverExit(*m_pCaster);
    Run(3);
    EXPECT_LT(horse.m_pTransform->Position().y, 0.5f);
}

TEST_F(Bolts, NobodyLeapsOffTheWorld) {
    m_pCaster->DrivableOrSelfSetPos({0, 0, 95});
    m_pCaster->m_vAIDestination = {0, 0, 95};
    // The aim lies far beyond the edge at z 100, so each leap would carry him out if nothing held
    // him back.
    m_pCaster->m_vAIFocusPos = {0, 1, 300};
    // Nine seconds outlast the 2 + 3 * 1.1 = 5.3 seconds of this test.
    m_pCaster->m_pActiveCharacterControllerClock.Restart(9);
    Run(2);
    Cast(MagicType::PhantomStep);
    for (int leap = 0; leap < 3; ++leap) {
        Run(1.1f);
        EXPECT_LE(m_pCaster->LocalPosCache().z, 100.5f);
        EXPECT_GT(m_pCaster->LocalPosCache().y, -0.5f);
    }
}

TEST_F(Bolts, NoGateLeadsOutOfTheWorld) {
    m_pCaster->DrivableOrSelfSetPos({0, 0, 95});
    m_pCaster->m_vAIDestination = {0, 0, 95};
    // Both too far and too high: the gates must stay within z 100 and still stand near the ground.
    m_pCaster->m_vAIFocusPos = {0, 20, 300};
    Cast(MagicType::Portal);
    const auto& gates = Match::Instance()->m_pAllMagicDict[Team::TeamA][MagicType::Portal];
    ASSERT_EQ(gates.size(), 2u);
    for (const Unit* gate : gates) {
        EXPECT_LE(gate->m_pTransform->Position().z, 100);
        EXPECT_LT(gate->m_pTransform->Position().y, 1);
    }
}

TEST_F(Bolts, GatesCarryMatesAndNoEnemies) {
    m_pCaster->m_vAIFocusPos = {0, 0, 30};
    // Both wait 12 m to the side, so that neither is at a gate when it opens.
    Role& mate = Strong(Team::TeamA, {12, 0, 0});
    Role& foe = Strong(Team::TeamB, {-12, 0, 0});
    Cast(MagicType::Portal);
    // The caster leaves the gate, so that only the one under test stands there. Here as below the
    // destination is set along with the place, or the role might walk back to where he was
    // heading.
    m_pCaster->DrivableOrSelfSetPos({0, 0, -20});
    m_pCaster->m_vAIDestination = {0, 0, -20};
    foe.DrivableOrSelfSetPos({0, 0, 1.5f});
    foe.m_vAIDestination = {0, 0, 1.5f};
    Run(1);
    EXPECT_LT(foe.m_pTransform->Position().z, 5);
    // The mate steps to the same gate at which the foe has just stood for a second in vain, and
    // within 0.3 seconds he is near the other one at z 30.
    mate.DrivableOrSelfSetPos({0.5f, 0, 1});
    mate.m_vAIDestination = {0.5f, 0, 1};
    Run(0.3f);
    EXPECT_GT(mate.m_pTransform->Position().z, 20);
}

}  // namespace
}  // namespace brakken
