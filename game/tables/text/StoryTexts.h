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
inline constexpr Text CollectProgress = "收集{0}/{1}个{2}";  // held, needed, item
inline constexpr Text Deliver = "交付";
inline constexpr Text MakeAndDeliver = "在工作台制作，并且交付";
inline constexpr Text DeliverProgress = "{0}/{1}个{2}";  // held, needed, item
inline constexpr Text RewardUnlocks = "奖励解锁";
inline constexpr Text FreeDraw = "恭喜获得免费抽卡机会一次！";
inline constexpr Text MainQuests = "主线任务";
inline constexpr Text FactoryQuests = "工厂任务";
inline constexpr Text ConditionsNotMet = " (条件不满足)";
inline constexpr Text Abandon = "放弃";
inline constexpr Text Track = "跟踪";
inline constexpr Text MainQuestStays = "主线任务无法放弃";

// Talks
inline constexpr Text JoinedTeam = "{0}加入了队伍";             // character
inline constexpr Text LeftTeam = "{0}离开了队伍";               // character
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
