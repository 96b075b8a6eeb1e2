// Names and descriptions of the skills.
#pragma once

#include "game/tables/data/MagicTypes.h"
#include "game/tables/text/TextTable.h"

namespace brakken::TextTable {

// One skill's wording. The rows below are filled by position, so the order of these members is the
// order of the values in each row; moving a member would silently put texts in the wrong field.
struct SkillText {
    MagicType skill = MagicType::None;
    Text name;
    Text description;     // shown behind the name and a colon
    // Rows with three values take the name here. SummonRoshi gives a fourth, so its description is
    // introduced by 罗士, the creature, and not by 召唤罗士, the act of summoning. The default reads
    // name, so name must stay declared before this member.
    Text subject = name;  // stands for the name there
};

// Each row carries its own key, so its position need not follow the enum. Figures in the
// descriptions, such as 10 metres for FlashBack, 4.5 seconds for StunKnife or 20 seconds for
// SilenceSpell, are plain text and not taken from the skills' data. Whoever changes such a value
// has to correct the sentence here as well.
inline constexpr SkillText SkillTexts[] = {
    {MagicType::DashMove, "俯身突进", "迅速向前突进"},
    {MagicType::FlashBack, "时空逆转", "瞬移到后方10米的位置，并且根据上次被攻击的时间恢复生命值"},
    {MagicType::HealCircle, "治疗圈", "进入圈内每0.5秒回复16点生命值"},
    {MagicType::StunKnife, "晕眩匕首", "击中后晕眩对手4.5秒"},
    {MagicType::AbsorbBomb, "吸弹", "发射后然后收回，并且吸住附近的对手"},
    {MagicType::HealSelf, "自我恢复", "需要几秒的施法时间，之后恢复大量生命值"},
    {MagicType::ShieldingField, "符文盾墙", "升起一个盾墙，格挡绝大部分的伤害，并且触碰到盾墙会照成晕眩"},
    {MagicType::EchoStomp, "震地飞跃", "向前跳起后踩向地面，照成周围6米内对手50点伤害"},
    {MagicType::RopeBolt, "抓钩", "发射一条抓钩，击中目标后瞬间移动的目标位置"},
    {MagicType::SkillLandmine, "地雷", "埋下地雷，触碰后爆炸"},
    {MagicType::EnergyShield, "能量盾", "格挡绝大部分的伤害（不包括爆炸、特殊技能等照成的伤害"},
    {MagicType::Earthshatter, "毁灭地刺", "从地上刺出一道尖刺，照成50点伤害"},
    {MagicType::PoisonedDagger, "毒液", "发射出5道毒液，击中对手后降低移动速度，并且每秒造成伤害"},
    {MagicType::Pounce, "嗜血猛扑", "需要短暂的下蹲后扑向前方，击中后照成大量伤害并且吸取生命值"},
    {MagicType::SummonQuorel, "召唤葵岚", "召唤出葵岚"},
    {MagicType::SummonChupacabra, "召唤黑鼠", "召唤出可爱的小黑鼠"},
    {MagicType::SummonZombie, "召唤僵尸", "召唤出可爱的小僵尸"},
    {MagicType::SummonRoshi, "召唤罗士", "石头做成的战士，无比坚硬", "罗士"},
    {MagicType::CeleritySpell, "迅捷术", "增加大量移动速度和攻击速度"},
    {MagicType::AssaultBuff, "强击术", "大幅增加攻击速度,同时弹药增加一倍"},
    {MagicType::PushBomb, "推击弹", "击中后将对手推开一段距离"},
    {MagicType::Jet, "喷气背包", "使用后飞向天空"},
    {MagicType::Barrage, "追踪弹雨", "从背后发射出大量子弹，向朝向的方向发射"},
    {MagicType::Stealth, "隐身", "进入隐身，离对手太近，或者攻击、被攻击后显形"},
    {MagicType::SilenceSpell, "沉默", "沉默附近的对手20秒"},
    {MagicType::SelfExplosion, "自爆",
     "立刻爆炸，并且对四周的对手照成大量伤害,如果击杀了对手，则根据击杀数量恢复生命值"},
    {MagicType::Propulsion, "推进器", "朝前方迅速推进"},
    {MagicType::ShieldBolt, "圣盾术", "发射出一个护符，击中目标后给附近的队友增加护盾，短时间免疫所有伤害"},
    {MagicType::HealBall, "治疗术", "击中对手照成伤害，击中队友恢复生命值"},
    {MagicType::SupportTeleportation, "神圣支援", "传送到队友附近"},
    {MagicType::PinBall, "弹射球", "碰到墙上发射弹射，给对手造成伤害，同时恢复队友生命值"},
    {MagicType::Nothingness, "虚无", "无法被攻击也同时无法攻击对手"},
    {MagicType::Portal, "星际之门", "生成两个门，可以在两个门直接瞬移"},
    {MagicType::ElectronicGuard, "电子守卫", "发射守卫，对附近的敌人发射射线"},
    {MagicType::Flight, "飞行器", "飞向天空"},
    {MagicType::TimeBomb, "定时炸弹", "发射出炸弹，在一段时间后爆炸"},
    {MagicType::SkillFlashbang, "闪光弹", "抛出闪光弹，对5米内的敌人照成失明，如果背对效果减半，遮挡没有效果"},
    {MagicType::SlideShovel, "杀虎滑铲", "传说中可以杀死老虎的滑铲"},
    {MagicType::Clone, "影分身之术", "创造几个自己的分身，分身会和主体做相同的动作"},
    {MagicType::SkillMortar, "迫击炮", "缓慢朝天空发射一发炮弹，数秒后砸向地面，照成大面积巨额伤害"},
    {MagicType::Taunt, "嘲讽", "迫使周围的敌人攻击自己，同时短暂提高护甲"},
    {MagicType::DogMagic, "变狗术", "丢出一顶帽子，击中对手后使其变成狗，伤害不高，侮辱性极强"},
    {MagicType::IceWall, "冰墙", "投出一块冰块，击中地面后形成一面冰墙"},
    {MagicType::StrikeAura, "强击光环", "在光环范围内的队友持续获得攻击力增加效果"},
    {MagicType::MeteoriteFall, "流星雨", "从天而降大量密集的流星，会对一块区域持续造成伤害"},
    {MagicType::Meditate, "冥想", "在原地坐下进行冥想，之后恢复全部魔法值并且刷新所有技能CD时间"},
    {MagicType::DecelerationArea, "迟缓区域", "使一片区域内对手行动变得迟缓"},
    {MagicType::ThunderRolling, "天雷滚滚", "没有距离限制，同时对所有敌人造成雷击"},
    {MagicType::StealCoin, "顺手牵羊", "需要一定时间进行行动，如果成功可以偷走对手的金币"},
    {MagicType::RightKick, "踢击", "大概率可以踢倒对手"},
    {MagicType::TrackHeal, "追踪治疗", "对最近的队友发射治疗法球，治疗法球会回自动飞向队友给予治疗"},
    {MagicType::KnockDownStone, "巨石砸击", "抛出一个巨大的石头砸向对手"},
    {MagicType::SwordEnergyWave, "斩击波", "发射强大的剑气波，斩击成片的对手"},
    {MagicType::Plant, "种植", "可以和农作物交互"},
    {MagicType::CutWood, "伐木", "可以砍树"},
    {MagicType::Mining, "采矿", "可以采矿"},
    {MagicType::FasterAttack, "快速攻击", "攻击速度变得更快"},
    {MagicType::AmmoRecovery, "弹药回收", "每次枪械射击有一定概率回收弹药，弓箭类弹药无限"},
    {MagicType::BloodFrenzy, "血液狂热", "攻击对手恢复生命值"},
};

// These show the name of one skill and the description of another.
struct BorrowedSkillText {
    // All three have the same type, so the compiler does not notice swapped values: first the
    // skill shown, then the one lending its name, then the one lending its description.
    MagicType skill, nameOf, descriptionOf;
};
// The skills in the first column have no row in SkillTexts, while those in the other two columns
// do, so one further lookup finds the text. DeathSpin, for example, shows the name 俯身突进 from
// DashMove and the description 沉默附近的对手20秒 from SilenceSpell. Rewording or removing one of the
// lending rows therefore affects these skills too. A skill that gets its own row in SkillTexts
// should leave this table, so that it does not have two sources.
inline constexpr BorrowedSkillText BorrowedSkillTexts[] = {
    {MagicType::SummonHorse, MagicType::DashMove, MagicType::Stealth},
    {MagicType::LightningWhip, MagicType::DashMove, MagicType::Stealth},
    {MagicType::DeathSpin, MagicType::DashMove, MagicType::SilenceSpell},
    {MagicType::AbsorbShield, MagicType::DashMove, MagicType::SilenceSpell},
};

}  // namespace brakken::TextTable
