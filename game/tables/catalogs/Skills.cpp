// All that is known of the skills but what they do: that stands in game/kinds/skills.
#include "game/tables/catalogs/WorldCatalogs.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <string_view>

namespace brakken {

namespace {

using M = MagicType;
using A = SkillVAnimation;

// The value of the White grade; each grade above adds or takes the square of `rate`.
struct Graded {
    // Not explicit, so a row may write a bare number: .cd = 9 becomes {9, 0}, a value that does
    // not change with the grade, while {1.5f, 0.25f} does. A field that a row leaves out becomes
    // {0, 0}.
    constexpr Graded(float white = 0, float perGrade = 0) : value(white), rate(perGrade) {}
    float value, rate;
};

// For what gets better by growing: attack, heal, duration and the attack rate of a Motion. Units
// go through ScaleIntBySquare instead, as they are counted in whole numbers.
float Rise(const Graded& graded, int level) {
    return ScaleUpBySquare(graded.value, level, graded.rate);
}
// For what gets better by shrinking, the cool-down and the mana cost. The same Graded would grow
// if it were handed to Rise, since the direction is not stored in it.
float Sink(const Graded& graded, int level) {
    return ScaleDownBySquare(graded.value, level, graded.rate);
}

// The numbers of a skill that depend on its grade, and two flags that do not. Whatever a row
// leaves out is zero or false, so a row without mana costs none. Nothing in the type says which
// way a value scales: FillMagicCatalog picks Rise or Sink field by field, and a new field needs
// that choice made there.
struct Balance {
    Graded cd{};    // a third of the seconds that pass in the game
    Graded mana{};  // sinks with the grade like the cool-down; all others rise
    // Units are written as a float like the rest but cut to an int before scaling, so a fraction
    // here would be lost. A White value of 0 means that the skill has no units at all.
    Graded attack{}, heal{}, duration{}, units{};
    // Becomes m_bInfantryOnly.
    bool onFoot = false;
    // Becomes m_bAuraOrPassive. It does not touch the cool-down: Plant is passive and has a cd of
    // 9, while FasterAttack is passive and has kNever.
    bool passive = false;
};

// How a cast locks and moves the caster and shapes its hit.
struct Push {
    // Not sorted and not checked. The delays of KangarooJump run 0.1, 0.5, 1.1, 0.5, 1.1, 0.5, so
    // the order of the pushes is that of the row and must not be rebuilt from the delays.
    float delay;
    Vec3 force;  // none: there is no such push
    // The size of a force goes with its type. The rows that set Velocity use 3600, while those
    // left at None have parts between 15000 and 70000, so changing the type alone would change the
    // push greatly.
    ForceType type = ForceType::None;
};
// Settings that MakeMotion turns into a ComplexParam. A row names only what differs from these
// defaults: FlashBack sets an attack rate and a knockdown of 2 and so keeps lock 0, body control 4
// and speed 1. Even a Motion with nothing set yields a ComplexParam, which is not the same as a
// row with no Motion.
struct Motion {
    float lock = 0;         // seconds without control
    float bodyControl = 4;  // seconds in which the physics body leads
    float speed = 1;        // of the animation
    // The one value here that follows the grade. Pounce, with {4, 0.5f}, is the only row that
    // makes use of it; the others give a bare number, which holds for all grades.
    Graded attackRate = 1;
    float knockdown = 1;
    // Set together with size in the rows that use it: Pounce with the hip, SlideShovel with the
    // left foot, RightKick with the right foot. Elsewhere the part stays None and the size zero.
    BodyPart part = BodyPart::None;
    Vec3 size{0};
    // Places that a row does not fill have a zero force and are passed over by MakeMotion.
    // KangarooJump fills all six, so a longer series needs a larger array.
    Push pushes[6]{};
};

// One skill as it is written down, before it is spread over the grades. Rows use designated
// initializers, which C++ accepts only in the order of declaration, so moving a field here means
// reordering it in the rows as well.
struct SkillRow {
    MagicType skill;
    std::string_view sign;  // on its button, one of engine/ui/Signs.cpp
    // The text is fixed wording and is not worked out from the balance. EchoStomp speaks of 50
    // points of damage and has attack {50, 0.5f}: changing the one leaves the other as it was, and
    // all grades show the same sentence. The steps and jumps at the end of the table have neither
    // name nor text.
    std::string_view name{}, text{};
    // Must stay below name, because members are initialized in order and this default reads it.
    // SummonRoshi gives its own, so its description begins with a shorter word than the name on
    // the skill.
    std::string_view subject = name;  // stands before the text, with a colon
    // Values may be shared between skills: StunKnife, PushBomb and PinBall use one animation
    // between them, and SkillMortar casts with that of HealSelf. A change to such an animation
    // shows in all skills that name it.
    SkillVAnimation cast = A::None;
    Balance balance{};
    // Barrage and Jet, for example, have none, and their m_pComplexParam is left as a new Magic
    // has it.
    std::optional<Motion> motion{};  // without one the caster is left alone
};

// Cool-down of passive skills that have no use for one. FillMagicCatalog still multiplies it by 3,
// which goes past the largest float and gives infinity; that compares greater than any finite
// time, but arithmetic such as infinity minus infinity gives NaN.
constexpr float kNever = std::numeric_limits<float>::max();

// One row for each skill, from which FillMagicCatalog makes seven entries. The key comes from the
// skill and the level alone, so a second row for the same skill would produce the same seven keys
// again. The order of the rows decides only the order in which entries are added.
constexpr SkillRow kSkills[] = {
    {.skill = M::DashMove,
     .sign = "Dash",
     .name = "俯身突进",
     .text = "迅速向前突进",
     .cast = A::DashMove,
     .balance = {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
     .motion = Motion{.lock = 0.2f, .bodyControl = 2, .pushes = {{0, {0, 0, 3600}, ForceType::Velocity}}}},
    {.skill = M::FlashBack,
     .sign = "Hourglass",
     .name = "时空逆转",
     .text = "瞬移到后方10米的位置，并且根据上次被攻击的时间恢复生命值",
     .cast = A::FlashBack,
     .balance = {.cd = 9, .mana = 60, .heal = {50, 0.5f}},
     .motion = Motion{.attackRate = 2, .knockdown = 2}},
    {.skill = M::HealCircle,
     .sign = "Heal.Ring",
     .name = "治疗圈",
     .text = "进入圈内每0.5秒回复16点生命值",
     .cast = A::HealCircle,
     .balance = {.cd = 15, .mana = 60, .heal = {3.2f, 0.5f}},
     .motion = Motion{.lock = 1.5f}},
    {.skill = M::StunKnife,
     .sign = "Sword.Dot",
     .name = "晕眩匕首",
     .text = "击中后晕眩对手4.5秒",
     .cast = A::StunKnife_PushBomb_PinBall,
     .balance = {.cd = {9, 0.25f}, .mana = 30},
     .motion = Motion{.lock = 0.5f}},
    {.skill = M::AbsorbBomb,
     .sign = "Throw.Ring",
     .name = "吸弹",
     .text = "发射后然后收回，并且吸住附近的对手",
     .cast = A::EnergyShield_RopeBolt_AbsorbBomb,
     .balance = {.cd = {10, 0.25f}, .mana = 40},
     .motion = Motion{.lock = 0.5f}},
    {.skill = M::HealSelf,
     .sign = "Heal",
     .name = "自我恢复",
     .text = "需要几秒的施法时间，之后恢复大量生命值",
     .cast = A::HealSelf,
     .balance = {.cd = 9, .mana = 60, .heal = {20, 0.5f}},
     .motion = Motion{.lock = 5}},
    {.skill = M::ShieldingField,
     .sign = "Guard.Twice",
     .name = "符文盾墙",
     .text = "升起一个盾墙，格挡绝大部分的伤害，并且触碰到盾墙会照成晕眩",
     .cast = A::ShieldingField,
     .balance = {.cd = 10, .mana = {30, 0.25f}}},
    {.skill = M::EchoStomp,
     .sign = "Wave",
     .name = "震地飞跃",
     .text = "向前跳起后踩向地面，照成周围6米内对手50点伤害",
     .cast = A::EchoStomp,
     .balance = {.cd = 6, .mana = 60, .attack = {50, 0.5f}, .onFoot = true},
     .motion = Motion{.lock = 1,
                      .bodyControl = 8,
                      .knockdown = 2,
                      .pushes = {{0.1f, {0, 30000, 50000}}, {0.5f, {0, -40000, 0}}}}},
    {.skill = M::RopeBolt,
     .sign = "Throw",
     .name = "抓钩",
     .text = "发射一条抓钩，击中目标后瞬间移动的目标位置",
     .cast = A::EnergyShield_RopeBolt_AbsorbBomb,
     .balance = {.cd = 9, .mana = 20, .duration = {2, 0.5f}},
     .motion = Motion{.lock = 0.5f}},
    {.skill = M::SkillLandmine,
     .sign = "Alert.Ring",
     .name = "地雷",
     .text = "埋下地雷，触碰后爆炸",
     .cast = A::Earthshatter_SkillLandmine_SilenceSpell,
     .balance = {.cd = 9, .mana = 60, .attack = 150, .units = {5, 0.5f}},
     .motion = Motion{.lock = 0.5f}},
    {.skill = M::EnergyShield,
     .sign = "Guard",
     .name = "能量盾",
     .text = "格挡绝大部分的伤害（不包括爆炸、特殊技能等照成的伤害",
     .cast = A::EnergyShield_RopeBolt_AbsorbBomb,
     .balance = {.cd = 9, .mana = 40, .duration = {6, 0.5f}},
     .motion = Motion{.lock = 0.5f}},
    {.skill = M::Earthshatter,
     .sign = "Wave.Dot",
     .name = "毁灭地刺",
     .text = "从地上刺出一道尖刺，照成50点伤害",
     .cast = A::Earthshatter_SkillLandmine_SilenceSpell,
     .balance = {.cd = 10, .mana = 50, .attack = {25, 0.5f}},
     .motion = Motion{.lock = 0.5f}},
    {.skill = M::PoisonedDagger,
     .sign = "Sword.Twice",
     .name = "毒液",
     .text = "发射出5道毒液，击中对手后降低移动速度，并且每秒造成伤害",
     .cast = A::PoisonedDagger,
     .balance = {.cd = 1, .mana = {30, 0.25f}},
     .motion = Motion{.lock = 0.3f, .speed = 3}},
    {.skill = M::Pounce,
     .sign = "Paw.Dot",
     .name = "嗜血猛扑",
     .text = "需要短暂的下蹲后扑向前方，击中后照成大量伤害并且吸取生命值",
     .cast = A::Pounce,
     .balance = {.cd = 9, .mana = 20, .onFoot = true},
     .motion = Motion{.lock = 2,
                      .bodyControl = 5,
                      .attackRate = {4, 0.5f},
                      .knockdown = 2,
                      .part = BodyPart::Hip,
                      .size = {0.56f, 0.84f, 0.56f},
                      .pushes = {{0.5f, {0, 15000, 50000}}}}},
    {.skill = M::SummonQuorel,
     .sign = "Paw",
     .name = "召唤葵岚",
     .text = "召唤出葵岚",
     .cast = A::Summon,
     .balance = {.cd = 20, .mana = 60, .units = {3, 0.5f}},
     .motion = Motion{.lock = 2}},
    {.skill = M::SummonChupacabra,
     .sign = "Paw",
     .name = "召唤黑鼠",
     .text = "召唤出可爱的小黑鼠",
     .cast = A::Summon,
     .balance = {.cd = 5, .mana = 30, .units = {10, 0.5f}},
     .motion = Motion{.lock = 2}},
    {.skill = M::SummonZombie,
     .sign = "Paw",
     .name = "召唤僵尸",
     .text = "召唤出可爱的小僵尸",
     .cast = A::Summon,
     .balance = {.cd = 20, .mana = 60, .units = {3, 0.5f}},
     .motion = Motion{.lock = 2}},
    {.skill = M::SummonRoshi,
     .sign = "Paw",
     .name = "召唤罗士",
     .text = "石头做成的战士，无比坚硬",
     .subject = "罗士",
     .cast = A::Summon,
     .balance = {.cd = 30, .mana = 100, .units = {1, 0.75f}},
     .motion = Motion{.lock = 2}},
    {.skill = M::CeleritySpell,
     .sign = "Wing",
     .name = "迅捷术",
     .text = "增加大量移动速度和攻击速度",
     .cast = A::CeleritySpell,
     .balance = {.cd = 10, .mana = {60, 0.25f}},
     .motion = Motion{.lock = 2.2f}},
    {.skill = M::AssaultBuff,
     .sign = "Swords",
     .name = "强击术",
     .text = "大幅增加攻击速度,同时弹药增加一倍",
     .cast = A::AssaultBuff_Clone,
     .balance = {.cd = {10, 0.25f}, .mana = {20, 0.25f}},
     .motion = Motion{.lock = 1.5f}},
    {.skill = M::PushBomb,
     .sign = "Meteor.Dot",
     .name = "推击弹",
     .text = "击中后将对手推开一段距离",
     .cast = A::StunKnife_PushBomb_PinBall,
     .balance = {.cd = 9, .mana = 50, .attack = {120, 0.5f}},
     .motion = Motion{.lock = 0.5f}},
    {.skill = M::Jet,
     .sign = "Wing.Dot",
     .name = "喷气背包",
     .text = "使用后飞向天空",
     .cast = A::Jet,
     .balance = {.cd = 14, .mana = {50, 0.25f}}},
    {.skill = M::Barrage,
     .sign = "Meteor.Twice",
     .name = "追踪弹雨",
     .text = "从背后发射出大量子弹，向朝向的方向发射",
     .cast = A::None,
     .balance = {.cd = 20, .mana = {100, 0.25f}}},
    {.skill = M::Stealth,
     .sign = "Mask.Ring",
     .name = "隐身",
     .text = "进入隐身，离对手太近，或者攻击、被攻击后显形",
     .cast = A::Stealth,
     .balance = {.cd = {9, 0.25f}, .mana = {30, 0.25f}}},
    {.skill = M::SilenceSpell,
     .sign = "Silenced",
     .name = "沉默",
     .text = "沉默附近的对手20秒",
     .cast = A::Earthshatter_SkillLandmine_SilenceSpell,
     .balance = {.cd = 9, .mana = {30, 0.25f}}},
    {.skill = M::SelfExplosion,
     .sign = "Meteor.Ring",
     .name = "自爆",
     .text = "立刻爆炸，并且对四周的对手照成大量伤害,如果击杀了对手，则根据击杀数量恢复生命值",
     .cast = A::SelfExplosion,
     .balance = {.cd = 30, .mana = {60, 0.25f}, .attack = 300, .onFoot = true}},
    {.skill = M::Propulsion,
     .sign = "Dash.Twice",
     .name = "推进器",
     .text = "朝前方迅速推进",
     .cast = A::None,
     .balance = {.cd = 9, .mana = {20, 0.25f}}},
    {.skill = M::ShieldBolt,
     .sign = "Guard.Dot",
     .name = "圣盾术",
     .text = "发射出一个护符，击中目标后给附近的队友增加护盾，短时间免疫所有伤害",
     .cast = A::ShieldBolt_HealBall_SkillFlashbang,
     .balance = {.cd = 8, .mana = {30, 0.25f}}},
    {.skill = M::HealBall,
     .sign = "Heal.Dot",
     .name = "治疗术",
     .text = "击中对手照成伤害，击中队友恢复生命值",
     .cast = A::ShieldBolt_HealBall_SkillFlashbang,
     .balance = {.cd = {8, 0.25f}, .mana = {16, 0.25f}}},
    {.skill = M::SupportTeleportation,
     .sign = "Wing.Twice",
     .name = "神圣支援",
     .text = "传送到队友附近",
     .cast = A::SupportTeleportation,
     .balance = {.cd = {9, 0.25f}, .mana = {20, 0.25f}}},
    {.skill = M::PinBall,
     .sign = "Throw.Dot",
     .name = "弹射球",
     .text = "碰到墙上发射弹射，给对手造成伤害，同时恢复队友生命值",
     .cast = A::StunKnife_PushBomb_PinBall,
     .balance = {.cd = 9, .mana = {60, 0.25f}, .attack = 20, .heal = 2},
     .motion = Motion{.lock = 1}},
    {.skill = M::Nothingness,
     .sign = "Mask.Twice",
     .name = "虚无",
     .text = "无法被攻击也同时无法攻击对手",
     .cast = A::Nothingness,
     .balance = {.cd = {9, 0.25f}, .mana = 10},
     .motion = Motion{.speed = 0.75f}},
    {.skill = M::Portal,
     .sign = "Teleport",
     .name = "星际之门",
     .text = "生成两个门，可以在两个门直接瞬移",
     .cast = A::Portal,
     .balance = {.cd = {9, 0.25f}, .mana = 20, .units = 10},
     .motion = Motion{.lock = 2.5f}},
    {.skill = M::ElectronicGuard,
     .sign = "Bolt.Ring",
     .name = "电子守卫",
     .text = "发射守卫，对附近的敌人发射射线",
     .cast = A::ElectronicGuard,
     .balance = {.cd = 9, .mana = 50, .attack = {8, 0.5f}, .units = 3},
     .motion = Motion{.lock = 1}},
    {.skill = M::Flight,
     .sign = "Wing.Ring",
     .name = "飞行器",
     .text = "飞向天空",
     .cast = A::None,
     .balance = {.cd = 29, .mana = {20, 0.25f}},
     .motion = Motion{.speed = 0.5f}},
    {.skill = M::TimeBomb,
     .sign = "Hourglass.Dot",
     .name = "定时炸弹",
     .text = "发射出炸弹，在一段时间后爆炸",
     .cast = A::TimeBomb,
     .balance = {.cd = 9, .mana = 80, .attack = {42.5f, 0.25f}}},
    {.skill = M::SkillFlashbang,
     .sign = "Eye.Dot",
     .name = "闪光弹",
     .text = "抛出闪光弹，对5米内的敌人照成失明，如果背对效果减半，遮挡没有效果",
     .cast = A::ShieldBolt_HealBall_SkillFlashbang,
     .balance = {.cd = 9, .mana = {20, 0.25f}, .attack = 5},
     .motion = Motion{.speed = 2}},
    {.skill = M::SlideShovel,
     .sign = "Dash.Dot",
     .name = "杀虎滑铲",
     .text = "传说中可以杀死老虎的滑铲",
     .cast = A::SlideShovel,
     .balance = {.cd = 9, .mana = {20, 0.25f}, .onFoot = true},
     .motion = Motion{.lock = 1,
                      .bodyControl = 5,
                      .attackRate = 0.1f,
                      .knockdown = 100,
                      .part = BodyPart::LeftFoot,
                      .size = {0.5f, 0.5f, 0.5f},
                      .pushes = {{0.1f, {0, 0, 50000}}}}},
    {.skill = M::Clone,
     .sign = "Clone",
     .name = "影分身之术",
     .text = "创造几个自己的分身，分身会和主体做相同的动作",
     .cast = A::AssaultBuff_Clone,
     .balance = {.cd = 40, .mana = 100, .units = {5, 0.5f}},
     .motion = Motion{.lock = 2}},
    {.skill = M::SkillMortar,
     .sign = "Crouch.Ring",
     .name = "迫击炮",
     .text = "缓慢朝天空发射一发炮弹，数秒后砸向地面，照成大面积巨额伤害",
     .cast = A::HealSelf,
     .balance = {.cd = {5, 0.25f}, .mana = 15, .attack = {600, 0.25f}},
     .motion = Motion{.lock = 4}},
    {.skill = M::Taunt,
     .sign = "Mask",
     .name = "嘲讽",
     .text = "迫使周围的敌人攻击自己，同时短暂提高护甲",
     .cast = A::CeleritySpell,
     .balance = {.cd = {9, 0.25f}, .mana = {40, 0.25f}},
     .motion = Motion{.lock = 0.1f, .speed = 2}},
    {.skill = M::DogMagic,
     .sign = "Mask.Dot",
     .name = "变狗术",
     .text = "丢出一顶帽子，击中对手后使其变成狗，伤害不高，侮辱性极强",
     .cast = A::PoisonedDagger,
     .balance = {.cd = 9, .mana = {60, 0.25f}},
     .motion = Motion{.lock = 0.1f}},
    {.skill = M::IceWall,
     .sign = "House",
     .name = "冰墙",
     .text = "投出一块冰块，击中地面后形成一面冰墙",
     .cast = A::ShieldBolt_HealBall_SkillFlashbang,
     .balance = {.cd = {35, 0.25f}, .mana = 10}},
    {.skill = M::StrikeAura,
     .sign = "Swords.Ring",
     .name = "强击光环",
     .text = "在光环范围内的队友持续获得攻击力增加效果",
     .cast = A::None,
     .balance = {.cd = 9, .attack = {1.2f, 0.5f}, .passive = true}},
    {.skill = M::MeteoriteFall,
     .sign = "Meteor",
     .name = "流星雨",
     .text = "从天而降大量密集的流星，会对一块区域持续造成伤害",
     .cast = A::Nothingness,
     .balance = {.cd = 32, .mana = 100, .attack = {100, 0.5f}, .heal = 12},
     .motion = Motion{.lock = 2, .speed = 2}},
    {.skill = M::Meditate,
     .sign = "Eye.Ring",
     .name = "冥想",
     .text = "在原地坐下进行冥想，之后恢复全部魔法值并且刷新所有技能CD时间",
     .cast = A::Meditate,
     .balance = {.cd = {60, 0.25f}},
     .motion = Motion{.lock = 3.5f, .speed = 0.01f}},
    {.skill = M::DecelerationArea,
     .sign = "Hourglass.Ring",
     .name = "迟缓区域",
     .text = "使一片区域内对手行动变得迟缓",
     .cast = A::ElectronicGuard,
     .balance = {.cd = 18, .mana = {40, 0.25f}},
     .motion = Motion{.lock = 0.5f}},
    {.skill = M::ThunderRolling,
     .sign = "Bolt",
     .name = "天雷滚滚",
     .text = "没有距离限制，同时对所有敌人造成雷击",
     .cast = A::CeleritySpell,
     .balance = {.cd = {36, 0.25f}, .mana = 70, .attack = 15},
     .motion = Motion{.lock = 4, .speed = 0.8f}},
    {.skill = M::StealCoin,
     .sign = "CoinMark",
     .name = "顺手牵羊",
     .text = "需要一定时间进行行动，如果成功可以偷走对手的金币",
     .cast = A::StealCoin,
     .balance = {.cd = 9, .mana = 30},
     .motion = Motion{.lock = 3.5f}},
    {.skill = M::RightKick,
     .sign = "Runner",
     .name = "踢击",
     .text = "大概率可以踢倒对手",
     .cast = A::RightKick,
     .balance = {.cd = {9, 0.25f}, .onFoot = true},
     .motion = Motion{.lock = 1.1f,
                      .attackRate = 0.3f,
                      .knockdown = 5,
                      .part = BodyPart::RightFoot,
                      .size = {0.15f, 0.2f, 0.1f}}},
    {.skill = M::TrackHeal,
     .sign = "Heal.Twice",
     .name = "追踪治疗",
     .text = "对最近的队友发射治疗法球，治疗法球会回自动飞向队友给予治疗",
     .cast = A::Stealth,
     .balance = {.cd = 3, .mana = 10, .attack = {10, 0.5f}},
     .motion = Motion{.lock = 2, .speed = 0.8f}},
    {.skill = M::KnockDownStone,
     .sign = "Throw.Twice",
     .name = "巨石砸击",
     .text = "抛出一个巨大的石头砸向对手",
     .cast = A::ElectronicGuard,
     .balance = {.cd = 20, .mana = {50, 0.25f}, .attack = {70, 0.5f}},
     .motion = Motion{.lock = 0.5f}},
    {.skill = M::SwordEnergyWave,
     .sign = "Wave.Twice",
     .name = "斩击波",
     .text = "发射强大的剑气波，斩击成片的对手",
     .cast = A::EnergyShield_RopeBolt_AbsorbBomb,
     .balance = {.cd = 30, .mana = 100, .attack = {80, 0.5f}},
     .motion = Motion{.lock = 0.5f}},
    {.skill = M::SummonHorse,
     .sign = "Paw",
     .name = "俯身突进",
     .text = "进入隐身，离对手太近，或者攻击、被攻击后显形",
     .subject = "隐身",
     .cast = A::None,
     .balance = {.cd = {9, 0.25f}}},
    {.skill = M::LightningWhip,
     .sign = "Bolt.Dot",
     .name = "俯身突进",
     .text = "进入隐身，离对手太近，或者攻击、被攻击后显形",
     .subject = "隐身",
     .cast = A::None,
     .balance = {.cd = {9, 0.25f}}},
    {.skill = M::DeathSpin,
     .sign = "Wave.Ring",
     .name = "俯身突进",
     .text = "沉默附近的对手20秒",
     .subject = "沉默",
     .cast = A::None,
     .balance = {.cd = {9, 0.25f}}},
    {.skill = M::AbsorbShield,
     .sign = "Guard.Ring",
     .name = "俯身突进",
     .text = "沉默附近的对手20秒",
     .subject = "沉默",
     .cast = A::None,
     .balance = {.cd = {9, 0.25f}}},
    {.skill = M::PhantomStep,
     .sign = "Dash.Ring",
     .cast = A::None,
     .balance = {.cd = {1.5f, 0.25f}, .mana = {10, 0.25f}, .onFoot = true},
     .motion = Motion{.lock = 3}},
    {.skill = M::KangarooJump,
     .sign = "Jump.Twice",
     .cast = A::None,
     .balance = {.cd = {3, 0.25f}, .mana = 10, .onFoot = true},
     .motion = Motion{.lock = 4,
                      .bodyControl = 24,
                      .pushes = {{0.1f, {0, 50000, 25000}},
                                 {0.5f, {0, -70000, 0}},
                                 {1.1f, {25000, 50000, 25000}},
                                 {0.5f, {0, -70000, 0}},
                                 {1.1f, {-40000, 50000, 25000}},
                                 {0.5f, {0, -70000, 0}}}}},
    {.skill = M::SwallowReturn,
     .sign = "Sword.Ring",
     .cast = A::None,
     .balance = {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
     .motion = Motion{.lock = 0.2f, .bodyControl = 2, .pushes = {{0, {0, 0, 3600}, ForceType::Velocity}}}},
    {.skill = M::JumpForward,
     .sign = "Jump",
     .cast = A::None,
     .balance = {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
     .motion =
         Motion{.lock = 0.3f, .bodyControl = 2, .pushes = {{0, {0, 36000, 36000}}, {0.125f, {0, -36000, 36000}}}}},
    {.skill = M::JumpForwardLeft,
     .sign = "Jump.Dot",
     .cast = A::None,
     .balance = {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
     .motion = Motion{.lock = 0.3f,
                      .bodyControl = 2,
                      .pushes = {{0, {-36000, 36000, 36000}}, {0.125f, {-36000, -36000, 36000}}}}},
    {.skill = M::JumpForwardRight,
     .sign = "Jump.Ring",
     .cast = A::None,
     .balance = {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
     .motion =
         Motion{
             .lock = 0.3f, .bodyControl = 2, .pushes = {{0, {36000, 36000, 36000}}, {0.125f, {36000, -36000, 36000}}}}},
    {.skill = M::JumpBack,
     .sign = "Down",
     .cast = A::None,
     .balance = {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
     .motion =
         Motion{.lock = 0.3f, .bodyControl = 2, .pushes = {{0, {0, 36000, -36000}}, {0.125f, {0, -36000, -36000}}}}},
    {.skill = M::JumpLeft,
     .sign = "Left",
     .cast = A::None,
     .balance = {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
     .motion =
         Motion{.lock = 0.3f, .bodyControl = 2, .pushes = {{0, {-36000, 36000, 0}}, {0.125f, {-36000, -36000, 0}}}}},
    {.skill = M::JumpRight,
     .sign = "Right",
     .cast = A::None,
     .balance = {.cd = {1.5f, 0.25f}, .mana = {20, 0.25f}, .onFoot = true},
     .motion =
         Motion{.lock = 0.3f, .bodyControl = 2, .pushes = {{0, {36000, 36000, 0}}, {0.125f, {36000, -36000, 0}}}}},
    {.skill = M::Plant,
     .sign = "Crouch",
     .name = "种植",
     .text = "可以和农作物交互",
     .cast = A::None,
     .balance = {.cd = 9, .passive = true}},
    {.skill = M::CutWood,
     .sign = "Axe",
     .name = "伐木",
     .text = "可以砍树",
     .cast = A::None,
     .balance = {.cd = 9, .passive = true}},
    {.skill = M::Mining,
     .sign = "Pick",
     .name = "采矿",
     .text = "可以采矿",
     .cast = A::None,
     .balance = {.cd = 9, .passive = true}},
    {.skill = M::FasterAttack,
     .sign = "Bolt.Twice",
     .name = "快速攻击",
     .text = "攻击速度变得更快",
     .cast = A::None,
     .balance = {.cd = kNever, .attack = {1.3f, 0.1f}, .passive = true}},
    {.skill = M::AmmoRecovery,
     .sign = "Bow",
     .name = "弹药回收",
     .text = "每次枪械射击有一定概率回收弹药，弓箭类弹药无限",
     .cast = A::None,
     .balance = {.cd = kNever, .attack = {0.5f, 0.25f}, .passive = true}},
    {.skill = M::BloodFrenzy,
     .sign = "Skull",
     .name = "血液狂热",
     .text = "攻击对手恢复生命值",
     .cast = A::None,
     .balance = {.cd = kNever, .attack = {0.1f, 0.1f}, .passive = true}},
};

// Makes a new ComplexParam for one skill at one grade. Of all its fields only the attack rate
// depends on the level, so the objects made for the seven grades of a skill are otherwise alike.
// The result is shared as const: whoever holds it through the Magic cannot adjust it, and a
// different value has to come from the table.
std::shared_ptr<const ComplexParam> MakeMotion(const Motion& motion, int level) {
    auto param = std::make_shared<ComplexParam>();
    param->m_fLoseControlTime = motion.lock;
    param->m_fActiveCharacterControllerTime = motion.bodyControl;
    param->m_fAnimationSpeed = motion.speed;
    param->m_fAttackRate = Rise(motion.attackRate, level);
    param->m_fKnockdownRate = motion.knockdown;
    param->m_eBodyPart = motion.part;
    param->m_vPhysicalSize = motion.size;
    // Skips empty places and does not stop at them, so a gap between two pushes does no harm and
    // the rest keep their order. DashMove, with one push given, ends up with a list of one and not
    // six.
    for (const Push& push : motion.pushes) {
        // The braces fill the list's element by position: delay, force, type. A push with a delay
        // and a type but no force is dropped here.
        if (push.force != Vec3(0)) param->m_pForceParamList.push_back({push.delay, push.force, push.type});
    }
    return param;
}

}  // namespace

// Spreads kSkills over the grades and adds the results to the skill table in StaticInfo. Each pass
// scales the balance, builds the motion if the row has one, joins the description and moves the
// finished Magic into the table. AddStaves reads descriptions from this same table, so this has to
// run first.
void FillMagicCatalog() {
    auto& table = StaticInfo::Instance().m_pMagicInitialData;
    for (const SkillRow& row : kSkills) {
        const Balance& balance = row.balance;
        // Levels 0 to 6, with 0 the White grade, whose values stand in the table as written.
        for (int level = 0; level < 7; ++level) {
            // Made anew for each grade, as it is moved away at the end of the pass. This also
            // keeps a description or motion from passing on to a later row that has none.
            Magic magic;
            // The entry's own id and its table key are the same value. It is kept in a variable of
            // its own so that the call to Add does not read it from a Magic that is being moved
            // from in the same argument list.
            const auto key = magic.m_eMagic = MagicOfLevel(row.skill, level);
            // Takes the skill without its level, so the seven grades share one asset type while
            // their keys come from MagicOfLevel.
            magic.m_eAssetMagicType = row.skill;
            magic.m_eSkillVAnimation = row.cast;
            // The table holds a third of the real time. DashMove at White has 1.5 and so waits 4.5
            // seconds; StealCoin has a bare 9 and waits 27 at any grade. The scaling comes before
            // the multiplication, so the rate belongs to the smaller number.
            magic.m_fCD = Sink(balance.cd, level) * 3;
            magic.m_sName = row.name;
            magic.m_sSign = row.sign;
            magic.m_fMana = Sink(balance.mana, level);
            // Whoever may call units may call one, whatever the grade.
            const int units = ScaleIntBySquare(static_cast<int>(balance.units.value), level, balance.units.rate);
            // The test looks at the White value and not at the scaled one. So a skill such as
            // SummonRoshi, with {1, 0.75f}, has at least 1 at each level, while one that names no
            // units gets 0 and is not raised to 1.
            magic.m_iMaxUnitCount = balance.units.value > 0 ? std::max(units, 1) : 0;
            // Called once for each level, so no two grades share a ComplexParam.
            if (row.motion) magic.m_pComplexParam = MakeMotion(*row.motion, level);
            magic.m_fAttack = Rise(balance.attack, level);
            magic.m_fHeal = Rise(balance.heal, level);
            magic.m_fDuration = Rise(balance.duration, level);
            // Jumps and steps go without words.
            if (!row.text.empty()) magic.m_sDescription = std::string(row.subject).append("：").append(row.text);
            magic.m_bInfantryOnly = balance.onFoot;
            magic.m_bAuraOrPassive = balance.passive;
            // Last, because the Magic is given away here; a field set after this line would not
            // reach the table.
            table.Add(key, std::move(magic));
        }
    }
}

}  // namespace brakken
