// What the match, the characters, weapons, orders, items and props say to the player.
#pragma once

#include "game/tables/text/TextTable.h"

namespace brakken::TextTable {

// Names by grade: Gray, White, Green, Blue, Purple, Red, Yellow. Any other level takes the White pattern.
inline constexpr Text QualityGradePatterns[] = {"粗糙的{0}", "{0}",       "优秀的{0}", "精良的{0}",
                                                "史诗的{0}", "传说的{0}", "神之{0}"};
// Same grade order as QualityGradePatterns, but index 1 is not the bare name here: at White, 弓箭手
// reads 熟练弓箭手, whereas a White item keeps its name unchanged.
inline constexpr Text RankGradePatterns[] = {"{0}新兵", "熟练{0}", "资深{0}", "精英{0}", "贵族{0}", "皇家{0}", "神{0}"};
// Index 1 is the bare {0}, so at White a name gets no extra word. The index is the grade, so an
// entry put in the middle would shift the wording of the grades after it.
inline constexpr Text PhysiqueGradePatterns[] = {"虚弱的{0}", "{0}",       "健康的{0}", "雄壮的{0}",
                                                 "霸主的{0}", "传说的{0}", "神之{0}"};
// Repeats the wording of RankGradePatterns[0] as a constant of its own, so both have to be edited
// if recruits are to read alike.
inline constexpr Text RecruitPattern = "{0}新兵";

// Words for item classes, by ETrunkItemType; empty for classes that nobody needs to read about.
inline constexpr Text TrunkItemTypeWords[] = {"",   "狙击枪", "霰弹枪",   "副武器",  "部署武器", "治疗武器", "弩",
                                              "矛", "斧",     "长柄",     "锤",      "匕首",     "剑",       "法杖",
                                              "弓", "盾",     "巨盾",     "轻甲",    "中甲",     "重甲",     "双手武器",
                                              "",   "",       "步兵专用", "骑兵专用"};
// Points of stamina, mana, intellect, glamour, fortune.
inline constexpr Text AbilityRequirement =
    "\n\n必须的能力值\n耐力^{0}^、集中力^{1}^、\n智力^{2}^、魅力^{3}^、运气^{4}^";

// Abilities
inline constexpr Text Stamina = "耐力";
// The ability is called 集中力 here, in AbilityRequirement and in TalentNames, but NotEnoughMana and
// TalentStatus say 魔法, so a search for one word does not find the other.
inline constexpr Text Mana = "集中力";
inline constexpr Text Intellect = "智力";
inline constexpr Text Glamour = "魅力";
// The five ability words are also written out in AbilityRequirement and TalentNames. Renaming an
// ability here leaves those two untouched, so they must be changed along with it.
inline constexpr Text Fortune = "运气";

// Equipping
inline constexpr Text ItemNeedsAbility = "{0}至少需要{1}{2}才能使用";  // item, ability, points
inline constexpr Text TwoHandedWithShield = "无法同时使用双手武器和盾牌";
// The refusals for riders each name their own cause and take no argument. WeaponWhileRiding is the
// general one, which speaks only of the current weapon.
inline constexpr Text LargeShieldWhileRiding = "骑马时无法使用巨盾";
inline constexpr Text WeaponWhileRiding = "无法在骑马时使用当前武器";
inline constexpr Text CrossbowWhileRiding = "骑马时无法使用弩";
inline constexpr Text StaffWhileRiding = "骑马时无法使用法杖";
inline constexpr Text MagicWhileRiding = "骑马时无法使用这个魔法";
inline constexpr Text MiningWhileRiding = "骑马时无法挖矿";
inline constexpr Text Equip = "装备";
inline constexpr Text Unequip = "卸下";
// The item leads the sentence: 长弓 gives 长弓装备成功.
inline constexpr Text Equipped = "{0}装备成功";  // item
inline constexpr Text SlotIsTaken = "背包格子内存在物品";

// The program
inline constexpr Text Quit = "是否退出？";
inline constexpr Text AdCoolingDown = "{0}秒后可重新观看";  // seconds
inline constexpr Text HealthRefilled = "生命值恢复全满";
// The amount is part of the text, as it is in CoinsForAd. A different reward needs both edited,
// since neither has a placeholder to carry it.
inline constexpr Text CoinsRewarded = "获得金币500";
inline constexpr Text AdIsComing = "该死的广告又来了，为了我们不倒闭，感谢您的忍耐";
inline constexpr Text GameSaved = "游戏进度已保存";
inline constexpr Text Saved = "已保存";
inline constexpr Text NoSavingAsDog = "队伍中有人变成了狗，暂时无法存档";
inline constexpr Text PrivacyPolicy = "隐私协议";
// The middle argument pads the seconds to two digits. Four minutes and 7 seconds take 4, "0" and 7
// and read 4:07; with 12 seconds it has to be empty, or the text would read 4:012.
inline constexpr Text AdFreeTimeLeft = "剩余时间{0}:{1}{2}";  // minutes, "0" before seconds below 10, seconds
inline constexpr Text DesktopStore = "桌面版本";
inline constexpr Text WaitingForPlayers = "等待其他玩家...";
inline constexpr Text PlayerGroup = "玩家群";
inline constexpr Text UpdateNeeded = "客户端版本过低，请重新下载";
inline constexpr Text WatchAdToTheEnd = "完全播放完后,等待几秒关闭才能获得奖励";

inline constexpr Text AnyScene = "随机";  // all others name themselves: SceneData in assets/scenes

// The match
inline constexpr Text ChallengeTower = "挑战之塔";
inline constexpr Text EnterChallengeTower = "是否进入挑战之塔？";
inline constexpr Text OurReinforcements = "我方援军已经到达";
inline constexpr Text EnemyReinforcements = "敌方援军已经到达";
// Counted from 0 for spring. An entry can serve as the last argument of Date.
inline constexpr Text SeasonNames[] = {"春天", "夏天", "秋天", "冬天"};
// Years are before Christ, so a later year has the smaller number. Arguments 200, 3, 5 and 春天 give
// 公元前200年3月5日春天.
inline constexpr Text Date = "公元前{0}年{1}月{2}日{3}";                 // year, month, day, season
// The wording already says which sum is income and which is expense, so pay belongs here as a
// positive amount.
inline constexpr Text MonthlyAccounts = "本月税收为{0}，军饷开销为{1}";  // taxes, pay
inline constexpr Text RecruitmentFinished = "{0}的士兵招募完成";         // town
inline constexpr Text SoldiersCanBePromoted = "你有士兵可以晋升了";
inline constexpr Text ReviveForAd = "观看广告可以复活 , 是否观看？";
inline constexpr Text NoNetwork = "没有网络，防沉迷初始化失败";
inline constexpr Text TownUnderSiege = "你的城市{0}招到围攻";                // town
// The two counts are easy to swap: the defenders who failed come first, the attackers second.
inline constexpr Text TownLost = "你的城市{0}失守，{1}名守军没能挡住{2}人";  // town, soldiers, foes
// The argument is a number, not the name of the beaten enemy: three kills read 击败 3.
inline constexpr Text EnemyDefeated = "击败 {0}";                            // kills in a row
inline constexpr Text LevelReached = "已升级到LV{0}";

// Prompts of the interaction button
inline constexpr Text Use = "使用{0}";     // thing
inline constexpr Text TalkTo = "对话{0}";  // person
inline constexpr Text PickUp = "捡起{0}";  // thing
// Unlike Use, TalkTo, PickUp and Heal, this prompt and Mount have no placeholder, so they cannot
// name their target.
inline constexpr Text Collect = "收集";
inline constexpr Text Heal = "治疗{0}";  // person
inline constexpr Text Mount = "骑上";

// Actions
inline constexpr Text NotEnoughMana = "魔法不足";
inline constexpr Text NotEnoughStamina = "耐力不足";
inline constexpr Text Silenced = "被沉默";
inline constexpr Text CannotOwnMore = "无法拥有更多";
inline constexpr Text CoolingDown = "冷却中{0}秒";  // seconds
inline constexpr Text TooFar = "距离太远";
inline constexpr Text NotAttackedNoRecovery = "未被攻击，无恢复效果";
inline constexpr Text NoMateInRange = "{0}米内没有队友";               // metres
// The limit is an argument here and in NoMateInRange, so the sentence stays right when a range
// changes, provided the caller passes the range it tested.
inline constexpr Text ActionFailedTooFar = "距离超过{0}米，行动失败";  // metres
inline constexpr Text PickedUp = "已拾取{0}";                          // item
inline constexpr Text PickUpFailed = "拾取失败";
inline constexpr Text BackpackFull = "背包已满，拾取失败";
inline constexpr Text NotEnoughSpace = "背包空间不足";
inline constexpr Text CoinsStolen = "你偷到了{0}个金币";  // coins
// Counterpart of CoinsStolen: that one addresses the thief, this one the person who was robbed.
inline constexpr Text CoinsLost = "你被偷走了{0}个金币";  // coins
inline constexpr Text NoAmmunition = "没有{0}";           // ammunition
// Names no ammunition, unlike NoAmmunition, which needs the kind as its argument.
inline constexpr Text AmmunitionUsedUp = "弹药耗尽";
inline constexpr Text SufferedFrom = "受到{0}";  // skill

// Orders
inline constexpr Text Stand = "站住";
// The order words are short verbs that can stand directly behind a group. 冲锋 put into
// EveryoneOrdered reads 所有人冲锋, so a longer phrase here would also have to fit there.
inline constexpr Text FollowMe = "跟着我";
inline constexpr Text Assault = "冲锋";
inline constexpr Text StopAttacking = "停止攻击";
inline constexpr Text Gather = "捡起";
inline constexpr Text Cure = "治疗";
inline constexpr Text CutTrees = "砍树";
inline constexpr Text MineOre = "挖矿";
inline constexpr Text SquareFormation = "方阵";
inline constexpr Text LineFormation = "横阵";
inline constexpr Text VFormation = "V形阵";
inline constexpr Text Nothing = "没事";
// The words for the groups are repeated inside EveryoneOrdered, CavalryOrdered, InfantryOrdered
// and ArchersOrdered, not inserted into them. Renaming a group means editing its pattern too.
inline constexpr Text Everyone = "所有人";
inline constexpr Text Cavalry = "骑兵";
inline constexpr Text Infantry = "步兵";
inline constexpr Text Archers = "弓箭手";

// Props and buildings
inline constexpr Text Demolish = "是否拆除？";
inline constexpr Text LieDown = "躺下";
inline constexpr Text SitDown = "坐下";
inline constexpr Text NoSuchResource = "当前区域没有这种资源";
inline constexpr Text NoRawMaterial = "您还没有放入原材料";
inline constexpr Text NoProductType = "您还没有设置产品类型";
inline constexpr Text PlantGrowsHere = "已经有其他植物种在这里了";
inline constexpr Text Knock = "敲门";
inline constexpr Text LostItems = "遗失物";
inline constexpr Text MiningMachineNearby = "附近已经安放了其他的采矿机";
inline constexpr Text NoOreNearby = "附近没有矿点";
inline constexpr Text CropNotRipe = "还需要{0:F1}秒才成熟";     // seconds
inline constexpr Text ProductNotReady = "还需要{0}秒才能生成";  // seconds
inline constexpr Text NothingFound = "没有发现任何东西";
inline constexpr Text ExperienceGained = "获得{0}点经验";  // points
inline constexpr Text AdrenalineSideEffect = "肾上腺素副作用，生命值开始减少";
inline constexpr Text Leave = "离开";
inline constexpr Text LeaveNow = "是否离开？";
// The quotation marks around the quest belong to the pattern, so the title is passed without any.
inline constexpr Text QuestNeeded = "需要完成任务\"{0}\"后开启";  // quest

}  // namespace brakken::TextTable
