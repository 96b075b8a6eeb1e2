// Labels and messages of the HUD, the settings, the dialogs and the loading screen.
#pragma once

#include "game/tables/text/TextTable.h"

namespace brakken::TextTable {

// The yes/no dialog
inline constexpr Text Confirm = "确定";
// The bare answers, where Confirm is the word for agreeing to something announced.
inline constexpr Text Yes = "是";
inline constexpr Text No = "否";

// Buttons of the HUD
inline constexpr Text ResetInput = "恢复默认";
inline constexpr Text InputDone = "设置完成";
inline constexpr Text Backpack = "背包";
// Inside this namespace the name hides the type Team that the town records use. Code here that
// means the type has to write brakken::Team.
inline constexpr Text Team = "队伍";
inline constexpr Text Quests = "任务";
inline constexpr Text Commands = "命令";
inline constexpr Text TownInfo = "城市信息";
inline constexpr Text Build = "建造";
inline constexpr Text ChallengeBoss = "挑战Boss";
// The 500 is fixed in the label and again in CoinsRewarded, so the two must be changed together.
inline constexpr Text CoinsForAd = "金币500";

// Equipment slots: head, arm, chest, foot, shield, bag.
inline constexpr Text EquipSlotNames[] = {"头", "手", "胸", "脚", "盾", "背"};

// Messages
inline constexpr Text Thirsty = "口渴中，移动速度减半";
// The penalties of hunger and thirst are described in words only; a change to either effect needs
// a new sentence.
inline constexpr Text Hungry = "饥饿中，生命值持续降低";
inline constexpr Text NoTransmitInCombat = "战斗中无法进行传送";
inline constexpr Text NoTransmitWhileTalking = "对话中无法进行传送";
inline constexpr Text NoBackpackWhileAiming = "瞄准状态无法打开背包";
inline constexpr Text NobodyCutsTreesInCombat = "战斗状态没有人去砍树";
inline constexpr Text EveryoneOrdered = "所有人{0}";  // order
// The group is fixed and only the order is inserted: 冲锋 gives 步兵冲锋.
inline constexpr Text InfantryOrdered = "步兵{0}";    // order
inline constexpr Text CavalryOrdered = "骑兵{0}";     // order
inline constexpr Text ArchersOrdered = "弓箭手{0}";   // order
inline constexpr Text AwaitOrders = "听令";
inline constexpr Text AttackTown = "是否进攻 {0}？";  // town
inline constexpr Text GarrisonSalliesOut = "守军选择出城迎击！";
inline constexpr Text NearbyArmiesJoin = "附近的军队也加入了战场";

// Settings
inline constexpr Text MostFighters = "最大人数";
inline constexpr Text TapToEnter = "点击输入";
inline constexpr Text Sensitivity = "灵敏度";
inline constexpr Text Quality = "画质";
inline constexpr Text Recommended = "推荐";
inline constexpr Text CustomInput = "自定义按键";
inline constexpr Text SpecialThanks = "特别感谢";
inline constexpr Text BackToLobby = "返回大厅";
inline constexpr Text SaveGame = "保存游戏";
inline constexpr Text DeleteSave = "删除存档";
inline constexpr Text SoundOn = "打开声音";
inline constexpr Text SoundOff = "关闭声音";
inline constexpr Text FullScreen = "全屏";
inline constexpr Text Window = "窗口";
inline constexpr Text SaveOnlyInGame = "开始游戏后才可保存游戏";
inline constexpr Text CustomInputOnlyInGame = "开始游戏后才可自定义按键";
// First of two questions. DeleteSaveForGood begins with 再次确认, "confirm once more", so it makes
// sense only after this one was answered with yes.
inline constexpr Text DeleteSaveNow = "是否删除存档，重新开始游戏？";
inline constexpr Text DeleteSaveForGood =
    "再次确认，删除后无法恢复存档，所有您之前在这个游戏内留下的痕迹都不再存在，是否确认删除？";

// Tips[] while loading
inline constexpr Text LoadingTips[] = {
    "小提示：视角水平朝前即可奔跑",       "按住攻击键后可以蓄力，同时调整攻击方向",
    "小提示：长矛在超近距离无法造成伤害", "小提示：不同摇杆方向会影响劈砍动作",
    "小提示：近距离时弹着点在准心偏左",   "小提示：骑士可以利用马的速度打出高伤害",
    "小提示：右上角的设置内可以调整画质", "小提示：如果按键位置不适应，可以在设置内调整"};
// The same sentence as LoadingTips[2], held apart so that it can be named without relying on an
// index. Edit both to keep them alike.
inline constexpr Text BeginnersTip = "小提示：长矛在超近距离无法造成伤害";

}  // namespace brakken::TextTable
