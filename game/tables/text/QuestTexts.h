// Titles and hints of the quests.
#pragma once

#include "game/tables/text/TextTable.h"

namespace brakken::TextTable {

struct QuestText {
    Text title;
    Text hint = "";
};

// From MainQuest0 to MainQuest20, its steps included.
inline constexpr QuestText MainQuestTexts[] = {
    {"等待任务"},
    {"摇杆向上跑动，冲向对手"},
    {"摇杆向下停下"},
    {"击败土匪"},
    {"进入城市和村长商量对策"},
    {"离开村子,寻找土匪"},
    {"村民晋升,为战斗做准备"},
    {"击杀附近的土匪"},
    {"向村长汇报战果"},
    {"和商人对话"},
    {"在商人那购买货物", "物价率低的地方买入，物价率高的地方卖出，特产性价比更高"},
    {"离开当前城市"},
    {"进入其他城市，抛售货物", "同一个城市购买然后出售会亏本，需要买到货物后去其他城市抛售"},
    {"抛售货物", "物价率低的地方买入，物价率高的地方卖出，特产性价比更高"},
    {"在征兵处招募村民"},
    {"在旅馆休息,恢复生命值"},
    {"招募雇佣军"},
    {"招募英雄", "如果没有遇到英雄，可以多去几个城市"},
    {"通过贸易，赚到5000金币", "物价率低的地方买入，物价率高的地方卖出，特产买入更便宜"},
    {"在武器贩子那购买武器", "部分城市工业程度低，可能没有武器出售，可以多去几个城市看看"},
    {"交给英雄一把武器", "需要是已经成为队友的英雄才能给他武器"},
    {"击败大地图上的一群农民"},
    {"分配天赋点"},
    {"在铁匠那合成武器"},
    {"袭击大地图上的商队,阻止他们卖武器给土匪"},
};

// Factory quests: gather, place, deliver, and the last, which is still to come.
inline constexpr Text CollectItemQuest = "收集{0}";              // item
inline constexpr Text PlaceBuildingQuest = "建造，并且安放{0}";  // Gray building
inline constexpr Text DeliverItemsQuest = "制作并且交付物品";
inline constexpr QuestText UnfinishedQuest = {"研发中", "还在开发中，小伙伴们耐心等待。"};

}  // namespace brakken::TextTable
