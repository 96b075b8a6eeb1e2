// Whoever has a buff shows it, until its time is up, he falls or he is gone.
#include "BattleField.h"
#include "game/base/core/Pools.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Buffs.h"
#include "game/kinds/skills/Auras.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/CharacterList.h"

namespace brakken {
namespace {

// One case of the test: a buff type and the function that puts such a buff on a bearer. A plain
// function pointer will do because the lambdas in the table capture nothing.
struct Kind {
    BuffType m_eType;
    BuffUnitBase& (*m_pPut)(Character& bearer, float seconds);
};

// Takes a buff of the wanted class from the pool and binds it to the bearer, passing on whatever
// further arguments that class needs. The base reference lets all classes share one signature.
template <class T, class... Arguments>
BuffUnitBase& Give(Character& bearer, float seconds, Arguments&&... arguments) {
    T& buff = *Pools::Take<T>(seconds);
    buff.CastDamage(bearer, std::forward<Arguments>(arguments)...);
    return buff;
}

constexpr Kind kKinds[] = {
    {BuffType::Heal, [](Character& c, float s) -> BuffUnitBase& { return Give<HealBuff>(c, s, 1, 1, 1, true); }},
    {BuffType::Poison, [](Character& c, float s) -> BuffUnitBase& { return Give<PoisonBuff>(c, s, true); }},
    {BuffType::Shield, [](Character& c, float s) -> BuffUnitBase& { return Give<ShieldBuff>(c, s, true); }},
    {BuffType::Celerity, [](Character& c, float s) -> BuffUnitBase& { return Give<CelerityBuff>(c, s); }},
    {BuffType::Assault, [](Character& c, float s) -> BuffUnitBase& { return Give<AssaultBuff>(c, s); }},
    {BuffType::Nothingness, [](Character& c, float s) -> BuffUnitBase& { return Give<Nothingness>(c, s); }},
    {BuffType::StunStar, [](Character& c, float s) -> BuffUnitBase& { return Give<StunStar>(c, s); }},
    {BuffType::Silence, [](Character& c, float s) -> BuffUnitBase& { return Give<SilenceBuff>(c, s); }},
    {BuffType::Blindness, [](Character& c, float s) -> BuffUnitBase& { return Give<BlindnessBuff>(c, s); }},
    {BuffType::TauntBuff, [](Character& c, float s) -> BuffUnitBase& { return Give<TauntBuff>(c, s, c); }},
    {BuffType::StrikeAuraBuff,
     [](Character& c, float s) -> BuffUnitBase& { return Give<StrikeAuraBuff>(c, s, 2, c, Give<Nothingness>(c, 60)); }},
};

class Buffs : public BattleField, public testing::WithParamInterface<Kind> {};

// Follows one buff through moving, riding, running out, the bearer's death and his removal. The
// order matters: the checks on foot and on horseback take 0.3 of the buff's 1.5 seconds, so it is
// still running during both.
TEST_P(Buffs, StayWithTheirBearer) {
    constexpr float kSeconds = 1.5f;
    const Kind& kind = GetParam();
    Role& bearer = Put(ECharacterType::FranceSwordman, Team::TeamA, {0, 0, 0});
    bearer.m_bIsVisable = true;
    Run(0.2f);

    const BuffUnitBase& buff = kind.m_pPut(bearer, kSeconds);
    EXPECT_TRUE(bearer.HasBuff(kind.m_eType));
    // Height is left out, since a buff may hang above its bearer; on the ground plane it has to be
    // within half a metre.
    const auto isWithHim = [&] {
        const Vec3 away = buff.GetTransform().Position() - bearer.m_pTransform->Position();
        return buff.m_bActiveGo && glm::length(Vec3(away.x, 0, away.z)) < 0.5f;
    };
    bearer.DrivableOrSelfSetPos({6, 0, 2});
    Run(0.1f);
    // Set again shortly before each check, so that the result does not hang on what the frames in
    // between made of his visibility.
    bearer.m_bIsVisable = true;
    Run(0.05f);
    EXPECT_TRUE(isWithHim());
    Role& horse = Put(ECharacterType::Horse, Team::TeamA, {6, 0, 3});
    dynamic_cast<IDrivable&>(horse).DriverEnter(bearer, true);
    horse.DrivableOrSelfSetPos({-5, 0, 9});
    Run(0.1f);
    bearer.m_bIsVisable = true;
    Run(0.05f);
    EXPECT_TRUE(isWithHim()) << "he rides";
    if (kind.m_eType != BuffType::StrikeAuraBuff) {  // that one lasts as long as its source is near
        // With the 0.3 seconds already gone this comes to 1.8, safely past the end of the buff.
        Run(kSeconds);
        EXPECT_FALSE(bearer.HasBuff(kind.m_eType));
        EXPECT_FALSE(buff.m_bActiveGo);
        // Sixty seconds, so that if it vanishes in the next tenth of a second, his fall is the
        // reason and not the time.
        kind.m_pPut(bearer, 60);
    }

    bearer.m_pCurrentData.m_fHealth = 0;
    Run(0.1f);
    EXPECT_FALSE(buff.m_bActiveGo) << "he fell";

    Role& other = Put(ECharacterType::FranceSwordman, Team::TeamA, {3, 0, 0});
    kind.m_pPut(other, 60);
    other.Collect();
    Run(0.1f);
    EXPECT_FALSE(buff.m_bActiveGo) << "he is gone";
    // Whoever is put in the same place next must not inherit the buff of the one who was
    // collected.
    Role& next = Put(ECharacterType::FranceSwordman, Team::TeamA, {3, 0, 0});
    EXPECT_FALSE(next.HasBuff(kind.m_eType));
    // Left running on purpose: TearDown then unloads a world in which a buff is still on its
    // bearer.
    kind.m_pPut(next, 60);  // and now the scene ends
}

// Each case is named after the number of its buff type. Names within a suite must differ, so a
// type may stand in the table only once.
INSTANTIATE_TEST_SUITE_P(All, Buffs, testing::ValuesIn(kKinds),
                         [](const auto& of) { return std::to_string(static_cast<int>(of.param.m_eType)); });

}  // namespace
}  // namespace brakken
