// The notices of the start and of the settings, and the dialogs that help to find a fault on a player's phone.
#pragma once

#include "game/tables/text/TextTable.h"

namespace brakken::TextTable {

inline constexpr Text GameTitle = "Brakken";

// The title of the game. The outside services named here are those that the game really contacts.
inline constexpr Text PrivacyNotice =
    "\n\n\n\n"
    "1.保护用户隐私是我们的一项基本政策，我们不会泄露您的个人信息。\n"
    "2.游戏会在需要时申请以下权限：\n"
    "位置信息：用于提供与地区相关的内容；\n"
    "电话信息：用于识别设备，保证游戏正常运行；\n"
    "已安装应用列表：用于避免向您推荐已安装的应用；\n"
    "读写剪贴板：用于复制客服联系方式。\n"
    "3.我们只收集实现功能所必需的信息。\n"
    "第三方服务：当前版本没有接入第三方统计或者广告服务，不会向第三方提供任何信息。\n"
    "4.您可以阅读完整版<color=#00C6FF>《{0}隐私政策》</color>"
    "了解我们申请使用相关权限的情况，以及对您的个人隐私保护政策。）";

inline constexpr Text PermissionNotice =
    "\n\n\n\n"
    "为确保您的游戏体验，我们将在您使用我们的服务过程中申请以下权限\n"
    "届时您可以选择同意或者拒绝开启相关权限，若是拒绝则会影响部分功能:\n"
    "设备权限\n"
    "用于收集当前设备号等数据，提高您的账号安全，防止账号被恶意篡改盗号\n"
    "位置权限\n"
    "提高广告质量\n"
    "存储权限\n"
    "保存图片并体验游戏分享等功能\n"
    "识别设备并保证游戏正常运行";

inline constexpr Text HealthNotice =
    "健康游戏忠告\n"
    "抵制不良游戏，拒绝盗版游戏。\r"
    "注意自我保护，谨防受骗上当。\r\n"
    "适度游戏益脑，沉迷游戏伤身。\r"
    "合理安排时间，享受健康生活。";

// Maker, contact. Appended to the health notice on weekend nights.
inline constexpr Text PiracyNotice =
    "\n本游戏由{0}制作。"
    "如果您玩到的版本在隐私政策中显示其他公司、完全没有广告或者金币无限，请向我们举报：{1}";

inline constexpr Text AgeNotice =
    "适龄提示:\r\n"
    "1)本游戏是一款动作类游戏，适用于年满12周岁及以上的用户，建议未成年人在家长监护下使用游戏产品。\r\n"
    "2)本游戏涉及的情节、环境、场景均为虚构，不会与现实生活相混淆\r\n"
    "3)根据国家相关要求，游戏中有用户实名认证系统，未通过实名认证的用户不可进入游戏;"
    "认证为未成年人的用户除周五、周六、周日及法定节假日每日20时至21时外其他时间均不可进入游戏。";

// When the game starts on a damaged save.
inline constexpr Text SaveRestored = "存档已损坏，已恢复到上一次正常启动时的进度";
inline constexpr Text SavingFails = "游戏进度无法保存：存储空间已满或无法写入";
inline constexpr Text SaveLost = "存档已损坏且无法恢复，游戏将重新开始";

// On the game's own ads.
inline constexpr Text AdForHero = "{0}等你来抽卡";
inline constexpr Text SkipAd = "跳过 {0}";  // seconds left
inline constexpr Text CloseAd = "关闭";

inline constexpr Text ResetAccountId = "账号id重置";

// The folder of the exported save as the store's sandbox names it, and as the phone names it.
inline constexpr Text SendSaveFolder =
    "请将这个目录的文件发送给开发者\n {0}\n\n"
    "如果您没有使用商店的沙盒启动游戏，请使用以下目录:\n{1}";
inline constexpr Text PhoneStorage = "手机存储";
inline constexpr Text SaveExportFile = "存档文件发给开发者.txt";
inline constexpr Text CrashLogFile = "闪退日志最好也发送给开发者.txt";

}  // namespace brakken::TextTable
