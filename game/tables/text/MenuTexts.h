// Labels and messages of the lobby and its panels.
#pragma once

#include "game/tables/text/TextTable.h"

namespace brakken::TextTable {

// The lobby
inline constexpr Text StartGame = "开始游戏";
inline constexpr Text Skins = "皮肤";
inline constexpr Text Depository = "仓库";
inline constexpr Text Shop = "商店";
inline constexpr Text WorkTable = "工作台";
inline constexpr Text CustomBattle = "自定义战斗";
inline constexpr Text Promote = "晋升";
inline constexpr Text FixStuckPlayer = "无法移动修复";
inline constexpr Text EscapeMode = "生存夺金";
inline constexpr Text EndlessCharge = "无尽冲锋";
inline constexpr Text ChickenMode = "吃鸡模式";
inline constexpr Text TeamFightMode = "击杀模式";
inline constexpr Text EscortMode = "护送模式";
// The mark 测试 tells players that the mode is a test; it is part of the label.
inline constexpr Text MobaMode = "MOBA模式(测试)";
inline constexpr Text StoryMode = "剧情模式";
inline constexpr Text FlagMode = "夺旗模式";
inline constexpr Text EndlessZombies = "尸潮一百";
inline constexpr Text Battle = "战斗";
inline constexpr Text NotYetOpen = "暂未开放";

// Custom battle: ours, the enemy's.
inline constexpr Text LevelSelection = "关卡选择";
inline constexpr Text NextLevel = "下一关";
inline constexpr Text PreviousLevel = "上一关";
inline constexpr Text Unlock = "解锁";
// In the pairs from here to TeamSkills, index 0 is our side and index 1 the enemy's. One index for
// the side therefore fits them all, and swapping a single pair would put its labels on the wrong
// side.
inline constexpr Text FighterCounts[] = {"我方人数", "敌方人数"};
inline constexpr Text TroopTypes[] = {"我方兵种", "敌方兵种"};
inline constexpr Text RangedWeapons[] = {"我方远程武器", "敌方远程武器"};
inline constexpr Text MeleeWeapons[] = {"我方近战武器", "敌方近战武器"};
inline constexpr Text Shields[] = {"我方盾牌", "敌方盾牌"};
inline constexpr Text Helmets[] = {"我方头盔", "敌方头盔"};
inline constexpr Text ArmGuards[] = {"我方护手", "敌方护手"};
inline constexpr Text ChestArmours[] = {"我方胸甲", "敌方胸甲"};
inline constexpr Text Shoes[] = {"我方鞋子", "敌方鞋子"};
inline constexpr Text TeamSkills[] = {"我方技能", "敌方技能"};
inline constexpr Text DefaultSeconds = "默认(秒)";

// Lists of characters. The sort button shows its mark and the current key.
inline constexpr Text SortMark = "⇅";
// Words for the key that the sort button shows beside SortMark. They are kept free of the mark, so
// the button's text has to be put together from both.
inline constexpr Text SortByTroop = "兵种";
inline constexpr Text SortByGrade = "品阶";
inline constexpr Text SortByNation = "国籍";
// Reads the same as AnyScene, but there it stands for a scene and here for an order of the list.
inline constexpr Text SortRandomly = "随机";
inline constexpr Text Arrange = "排列";
// The direction is a word separate from the key, so any key can be combined with either direction.
inline constexpr Text Ascending = "升序";
inline constexpr Text Descending = "降序";

// Characters
inline constexpr Text Disband = "解散";
inline constexpr Text ChangePost = "转岗";
inline constexpr Text PromoteAll = "全晋升";
inline constexpr Text ChangePostOfAll = "全转岗";
inline constexpr Text BuyFor = "{0}购买";   // price
// The price stands in front of the verb, as in BuyFor: 300 gives 300出售.
inline constexpr Text SellFor = "{0}出售";  // price
// The two leading blanks are part of the label and take the place where BuyFor has its price.
inline constexpr Text GainFree = "  获得";
inline constexpr Text Select = "选择";
inline constexpr Text Deselect = "取消选择";
// A state, whereas Select and Deselect name what a press of the button will do.
inline constexpr Text Selected = "已选择";
inline constexpr Text Substitute = "候补";
inline constexpr Text RemoveSubstitute = "移出候补";
inline constexpr Text Bought = "购买成功";
inline constexpr Text Sold = "出售成功";
inline constexpr Text NotEnoughCoins = "金币不足";
inline constexpr Text Promoted = "晋升成功";
inline constexpr Text NotEnoughExperience = "经验不足，需要战斗获得更多经验";
inline constexpr Text OnlyRecruitsChangePost = "只有新兵可以转岗";
// The argument is the later troop, not the present one, because a recruit stays a recruit until
// promoted. OnlyRecruitsChangePost is the matching refusal.
inline constexpr Text PostChanged = "转岗成功,晋升后将成为{0}";  // what the recruit becomes when promoted
inline constexpr Text Disbanded = "解散成功";
inline constexpr Text BecameSubstitute = "{0}成为候补";              // character
inline constexpr Text SubstituteRemoved = "{0}已经从候补队伍移除";   // character
// The limit comes in as an argument, so pass the same value that the check used.
inline constexpr Text TooManySubstitutes = "候补人数不能超过{0}人";  // most
inline constexpr Text WhichPartner = "哪位？";
inline constexpr Text CharacterIsDead = "该角色已死亡";
inline constexpr Text Garrison = "城士守军";
inline constexpr Text NotOnField = "未上场";
inline constexpr Text CannotStorePlayerOrHero = "无法存入玩家或者英雄";
inline constexpr Text SendToField = "上场";
inline constexpr Text Tavern = "酒馆";

// Backpack and talents
inline constexpr Text TalentPoints = "天赋点";
inline constexpr Text CharacterStatus = "人物属性";
inline constexpr Text PartnerBackpack = "伙伴背包";
// Health, full health, attack, speed, damage in percent at head, chest and limbs, level, experience.
inline constexpr Text BackpackStatus =
    "生命值{0}/{1}     攻击力{2}\n"
    "移速{3}                 头部伤害{4}%\n"
    "胸部伤害{5}%     四肢伤害{6}%\n"
    "等级{7}                       经验{8}\n";
// Eight pairs of talent and points.
inline constexpr Text TalentLine = "{0} {1}、{2} {3}、{4} {5}、{6} {7}、\n{8} {9}、{10} {11}、{12} {13}、{14} {15}、";
inline constexpr Text TalentsOnlyInGame = "进入游戏后才能分配天赋点";
inline constexpr Text Talents = "天赋";
// By talent, which is also the argument: vitality, strength, agility, stamina, mana, intellect, glamour, fortune.
inline constexpr Text TalentNames[] = {"生命力", "力量", "敏捷", "耐力", "集中力", "智力", "魅力", "运气"};
// Entries follow the order of TalentNames: index 2 with 敏捷 gives 敏捷: 提高攻击速度、移动速度. A talent added
// to one array needs an entry at the same index in the other, or later talents get the wrong
// explanation.
inline constexpr Text TalentPatterns[] = {"{0}: 增加生命值",
                                          "{0}: 增加攻击力",
                                          "{0}: 提高攻击速度、移动速度",
                                          "{0}: 增加耐力值、脱战后生命值恢复",
                                          "{0}: 增加魔法值、魔法伤害",
                                          "{0}: 增加队伍升级速度",
                                          "{0}: 增加最大拥有的部下数量、招募英雄的能力、交易能力",
                                          "{0}: 减少战斗后死亡的人数、影响物品掉落、士兵招募"};
// Health, full health, mana, full mana, attack, speed, damage factors at head, chest and limbs, level, experience,
// points left.
inline constexpr Text TalentStatus =
    "生命值{0}/{1}\n"
    "魔法值{2}/{3}\n"
    "攻击力{4}\n"
    "速度{5}\n"
    "头部伤害倍数{6}\n"
    "胸部伤害倍数{7}\n"
    "四肢伤害倍数{8}\n"
    "等级{9}\n"
    "经验{10}\n"
    "未分配的天赋点 {11}\n";
inline constexpr Text Skills = "技能";
// Tells that no points are left to spend; TalentsOnlyInGame covers the other obstacle, being
// outside a game.
inline constexpr Text NoTalentPoint = "没有可分配的天赋点";

// Items
inline constexpr Text Make = "制作";
inline constexpr Text Destroy = "摧毁";
inline constexpr Text Deposit = "存入";
inline constexpr Text Sell = "出售";
inline constexpr Text TakeOut = "取出";
inline constexpr Text UseItem = "使用";
// The price comes first, as in BuyFor and SellFor.
inline constexpr Text UpgradeFor = "{0}升级";  // price
// Starts with two line breaks, so it can be appended straight to a description and still stand
// apart as a paragraph, as AbilityRequirement does.
inline constexpr Text Materials = "\n\n合成材料：";
inline constexpr Text Upgraded = "升级成功";
inline constexpr Text SoldOut = "售罄";
inline constexpr Text NoSpace = "空间不足";
inline constexpr Text UseOnlyInGame = "进入游戏后使用";
inline constexpr Text ArrangeItems = "自动整理";
inline constexpr Text TapAnySlot = "点击任意格子";
inline constexpr Text SelectItemFirst = "先选中任意物品";
// Each item brings its own separator, so a list is made by simple appending: 木头 and 铁 give 木头、铁、
// with a mark left at the end.
inline constexpr Text ItemInList = "{0}、";  // item
inline constexpr Text Crate = "箱子";
inline constexpr Text RawMaterials = "原材料放置处";
inline constexpr Text Enlarge = "扩容";
// Only the price is an argument. The gain of 1 is written into this question and into
// DepositoryEnlarged, so a larger step needs both changed.
inline constexpr Text EnlargeDepository = "是否花费{0}金币\n永久增加仓库容积1";  // coins
inline constexpr Text DepositoryEnlarged = "已经增加仓库容积1";
inline constexpr Text Unlocked = "已解锁";
// The second number counts the videos already watched, not those remaining: 5 and 2 mean that
// three are still to be seen.
inline constexpr Text AdsUnlockWeapon = "观看{0}次视屏解锁该武器,已看{1}次视屏";  // needed, watched

// Crafting
inline constexpr Text MakingQueue = "制作队列";
inline constexpr Text SetProductType = "请设置成品的类型";
inline constexpr Text Made = "制作成功";
// Tells the player that the materials are lost as well, so it suits only a failure that uses them
// up. MissingMaterials is for the case where making cannot start.
inline constexpr Text MakingFailed = "制作失败，材料损毁";
inline constexpr Text QueueFull = "生产队列已经满了";
// One placeholder takes the whole list, so several materials must be joined before they are
// passed.
inline constexpr Text MissingMaterials = "缺少:{0}";  // materials
inline constexpr Text CanBeMade = "可以制作";
inline constexpr Text MaterialsNeeded = "需要材料";

// Shops and rewards
inline constexpr Text ShopWithPrices = "商店(当地物价{0}%)";  // percent
// Adds the mark for a local speciality behind the item's name, so the result is for display and no
// longer equals the plain name.
inline constexpr Text LocalProduct = "{0}(特产)";             // item
inline constexpr Text DailySign = "每日签到";
inline constexpr Text Sign = "签到";
// Takes the bare factor: 3 gives 3倍.
inline constexpr Text Times = "{0}倍";     // factor
inline constexpr Text Coins = "{0} 金币";  // coins
inline constexpr Text Loot = "战果";
inline constexpr Text Gained = "获得";
inline constexpr Text Click = "点击";
inline constexpr Text DrawForAd = "是否观看广告开始抽卡？";
// The no-break space keeps the prize on the same line as the congratulation; an ordinary blank
// would allow a line break between them.
inline constexpr Text PrizeWon = "恭喜获得\u00A0{0}";  // prize
inline constexpr Text NoPrize = "很遗憾没有抽中。";
inline constexpr Text TransmitWhere = "要传送到哪里？";
inline constexpr Text FarmersCaptured = "俘虏了{0}个农民";  // farmers

}  // namespace brakken::TextTable
