// Messages and labels of quests, talks and towns.
#pragma once

#include "game/tables/text/TextTable.h"

namespace brakken::TextTable {

// Quests
inline constexpr Text WaitingForReport = "{0} (等待交付)";   // quest text
inline constexpr Text QuestAdded = "\"{0}\"已加入任务日志";  // quest
inline constexpr Text QuestCompleted = "{0}任务完成";        // quest
inline constexpr Text CoinsGained = "获得金币{0}";           // coins
inline constexpr Text QuestLogFull = "接受失败，任务日志已满";
inline constexpr Text CoinsSoFar = "{0}\n现有{1}金币";       // what to earn, what he has
inline constexpr Text CollectProgress = "收集{0}/{1}个{2}";  // held, needed, item
inline constexpr Text Deliver = "交付";
inline constexpr Text MakeAndDeliver = "在工作台制作，并且交付";
inline constexpr Text EarnByTrade = "通过贸易，赚到{0}金币";
inline constexpr Text TradeMeanwhile = "工作台正在赶工，先去做笔买卖";
inline constexpr Text DeliverProgress = "{0}/{1}个{2}";  // held, needed, item
inline constexpr Text RewardUnlocks = "奖励解锁";
inline constexpr Text FreeDraw = "恭喜获得免费抽卡机会一次！";
inline constexpr Text MainQuests = "主线任务";
inline constexpr Text FactoryQuests = "工厂任务";
inline constexpr Text ConditionsNotMet = " (条件不满足)";
inline constexpr Text Abandon = "放弃";
inline constexpr Text Track = "跟踪";
inline constexpr Text MainQuestStays = "主线任务无法放弃";

// What the first foes teach
inline constexpr Text StrikeLesson = "敌人就在跟前，点剑出手";
inline constexpr Text ShootLesson = "按住弓瞄准，松手放箭";
inline constexpr Text DrawLesson = "敌人到了跟前，换上近战武器";
inline constexpr Text BlockLesson = "敌人抬手时，按住盾牌挡住";
inline constexpr Text RollLesson = "敌人抬手时，点圆箭头翻滚躲开";

// Talks
inline constexpr Text JoinedTeam = "{0}加入了队伍";  // character
inline constexpr Text LeftTeam = "{0}离开了队伍";    // character
inline constexpr Text RecruitsOnTheWay = "上一批新兵还没到";
inline constexpr Text VillagersJoined = "{0}个村民加入了队伍";  // villagers
inline constexpr Text MostHeroes = "最多只能拥有{0}个英雄";     // heroes
inline constexpr Text TalkWord = " {0} ";                       // price or name
inline constexpr Text AdRewardTimes = "观看广告{0}倍获得";      // factor
inline constexpr Text AdRewardAtOnce = "观看广告直接获得";
inline constexpr Text WrongAnswer = "你失去10点光辉";

// Owners of a town, from TeamA (the player) to TeamF.
inline constexpr Text TownOwners[] = {"你", "英格兰王国", "法兰西王国", "阿拉贡王国", "维京帝国", "德意志共和国"};
// Name, population, owner, army, food, weapons.
inline constexpr Text TownInfoText =
    "城市名称:{0}     人口:{1}    拥有者:{2}     军队人数:{3}     工业力:不详     农业力:不详\n"
    "生产食物：{4}\n"
    "生产武器：{5}";

}  // namespace brakken::TextTable
