// What the player gets for a video that was watched to its end.
#include "engine/platform/Preferences.h"
#include "engine/text/Format.h"
#include "game/characters/Role.h"
#include "game/core/FrameTime.h"
#include "game/core/GameManager.h"
#include "game/core/News.h"
#include "game/data/Lists.h"
#include "game/data/StackLists.h"
#include "game/data/StaticInfo.h"
#include "game/items/Item.h"
#include "game/match/Match.h"
#include "game/match/Player.h"
#include "game/menus/LevelSelectPanel.h"
#include "game/menus/Lobby.h"
#include "game/roster/HeroPanel.h"
#include "game/save/CoolDowns.h"
#include "game/save/NewGame.h"
#include "game/save/PersistManager.h"
#include "game/save/Profile.h"
#include "game/services/Ads.h"
#include "game/services/AdsBridge.h"
#include "game/services/Analytics.h"
#include "game/talk/DialogueManager.h"
#include "game/talk/RecruitOffer.h"
#include "game/talk/TalkPanel.h"
#include "game/text/GameTexts.h"
#include "game/text/MenuTexts.h"
#include "game/trade/ShopPanel.h"
#include "game/trade/WeaponDepotPanel.h"
#include "game/ui/UIManager.h"

namespace brakken {

namespace {

constexpr int kCoins = 500;
// The banner's delay is 60 longer than the time without ads, so that time has run out before the
// banner is due.
constexpr float kNoAdTime = 500, kBannerAfterNoAd = 560;

void ShowMessage(std::string_view text) {
    News::Tell(text);
}

void RefreshHud() {
    News::PlayerChanged();
}

void GiveCoins() {
    SetCoolDown("CoinTime", AdManager::kCoolDown);
    PlayerProfile::Instance().AddCoins(kCoins);
    ShowMessage(TextTable::CoinsRewarded);
}

// The wait begins before the player is looked for, so it also runs when there is no match or no
// player to heal; the message comes only after a real refill.
void Heal() {
    SetCoolDown("ADHealth", AdManager::kCoolDown);
    const Match* match = Match::Instance();
    Character* player = match ? match->FindCharacter(StaticInfo::PlayerId) : nullptr;
    if (!player) return;
    player->m_pCurrentData.SetHealth(player->MaxHealth());
    RefreshHud();
    ShowMessage(TextTable::HealthRefilled);
}

// Sets the health to the given value instead of adding to it. The dead stay dead, and zero or less
// changes nothing.
void GiveLastBreath(float health) {
    Role* player = Player();
    if (!player || player->IsDie() || health <= 0) return;
    player->m_pCurrentData.SetHealth(health);
    RefreshHud();
}

// For the level on show; false when its panel was closed meanwhile.
bool CountForLevel() {
    auto* panel = UIManager::Instance()->GetActiveUIBase<LevelSelectPanel>(PanelType::LevelSelectPanel);
    if (!panel) return false;
    panel->m_pAdUnLockLevelGo->SetActive(false);
    // A reference, so the count below goes up in the profile itself and not in a copy.
    LevelUnlocks& levels = PlayerProfile::Instance().m_pADLevelDict;
    const auto level = levels.find(GameManager::Instance->m_sSceneNameForShow);
    // Counting stops at the number the level needs: at 2 of 3 one more is counted and stored, at 3
    // of 3 nothing changes. A level without an entry is left alone too.
    if (level != levels.end() && level->second.m_iADCurrentCount < level->second.m_iADUnlockCount) {
        ++level->second.m_iADCurrentCount;
        // The whole table is stored after each counted video, not just this level, so progress
        // towards a level outlasts the session.
        Preferences::SetText("UnLockLevel", BinarySerializer::JoinBytes(BinarySerializer::ToBytes(levels), '='));
    }
    return true;
}

// Whom the talk offered, for nothing; of soldiers twice as many. The talk is over with it.
void HireWatched(AdRewardType kind) {
    // The action below is called by name alone, so the free offer and its count must stand here
    // before it runs.
    RecruitOffer::m_bIsFree = true;
    // An offer of 5 soldiers becomes 10; a hero's count stays as it was.
    if (kind != AdRewardType::HeroRecruit) RecruitOffer::m_iCount *= 2;
    const std::string action(EnumName(kind));
    auto* talk = UIManager::Instance()->GetActiveUIBase<TalkPanel>(PanelType::TalkPanel);
    // The hero's action is called "Recruit", while the other two go by the names of their enum
    // values, so renaming those would call another action. Without an open talk the action is
    // called directly; otherwise the panel is hidden first and its End gets the name.
    if (!talk) return DialogueManager::CallBackAction(kind == AdRewardType::HeroRecruit ? "Recruit" : action);
    UIManager::Instance()->HideSurface(PanelType::TalkPanel);
    talk->End(kind == AdRewardType::HeroRecruit ? "Recruit" : action);
}

void GiveWeapon(Role& player) {
    // Drawn before the check, because room is asked for this very type. Without room nothing is
    // added, and the player is told why.
    const EItemType weapon = DrawMeleeWeapon();
    if (!HasRoomFor(player.m_pBackPackDataList, weapon)) return News::Tell(TextTable::NotEnoughSpace);
    AddToList(player.m_pBackPackDataList, weapon, 1);
    News::Tell(Format(TextTable::PrizeWon, RecordOf(weapon).m_sName));
    News::PlayerChanged();
}

void RefillSlotMachine() {
    // The time stands both in memory and in the preferences, so both are cleared; otherwise the
    // stored one would outlive the reward.
    FrameTime::m_fSlotMachineCDTime = 0;
    Preferences::Delete("SlotMachineCDTime");
}

}  // namespace

// Pays out what m_eRewardType names, reports it and then sets it to None, so that a second call
// finds nothing to give.
void AdManager::DispatchReward() {
    switch (m_eRewardType) {
        case AdRewardType::TrialCharacter:
            SetCoolDown("TrialCharacterTime", kCoolDown);
            if (Lobby* lobby = Lobby::Instance()) lobby->OnADCharaceterCallback();
            if (WeaponDepotPanel* depot = WeaponDepotPanel::Instance(); depot && depot->IsActiveGO()) {
                depot->CallBackRewardAD();  // its button asks for the same reward
            }
            break;
        case AdRewardType::NewItem:
            SetCoolDown("NewItemTime", kCoolDown);
            // The routine waits before it acts, so the end of this function has already cleared
            // the reward type by then. That is why the routine sets it again for itself.
            Launch(ReloadDefaultItemsDelayed());
            break;
        case AdRewardType::UnLockLevel:
            // Without the panel this leaves at once: nothing is reported, and m_eRewardType keeps
            // its value.
            if (!CountForLevel()) return;
            break;
        case AdRewardType::Coin:
            GiveCoins();
            break;
        case AdRewardType::GetHero:
            // Without a chosen hero nobody is added, but the reward is still reported and cleared
            // below.
            if (m_eRewardHero == ECharacterType::None) break;
            AddUnique(PersistManager::Instance()->m_pHeroPersistList, m_eRewardHero);
            // Written out before the panel hears of it, so the hero is already stored when the
            // panel reacts.
            PersistManager::Instance()->WriteToPrefs();
            if (auto* heroes = UIManager::Instance()->GetActiveUIBase<HeroPanel>(PanelType::HeroPanel)) {
                heroes->BuyHeroCallBack();
            }
            Analytics::SendEvent(EnumName(m_eRewardHero));
            // Cleared so that the next reward of this kind needs a newly chosen hero.
            m_eRewardHero = ECharacterType::None;
            break;
        case AdRewardType::DoubleDailySign:
            // Set before the panel closes, so whatever runs on closing already finds the 2.
            m_iDoubleDailySign = 2;
            UIManager::Instance()->CloseActiveUIBase(PanelType::DailySignPanel);
            break;
        case AdRewardType::ADHealth:
            Heal();
            break;
        case AdRewardType::HealthLifeTime:
            GiveLastBreath(m_fHealthLifeTime);
            break;
        case AdRewardType::RewardedNoAd:
            // A point in time, not a length: granted 120 seconds after the start, it ends at 620.
            // It counts real time, which the time scale does not touch.
            m_fRewardedNoAdTime = FrameTime::m_fRealtimeSinceStartup + kNoAdTime;
            AdSdkBridge::Instance().HideBanners();
            ShowBannerDelayed(kBannerAfterNoAd);
            break;
        case AdRewardType::ReviveAll:
            if (Match* match = Match::Instance()) match->ReviveAll();
            // Outside the check for a match, so time runs at its normal rate and the question ends
            // even when there is nobody to revive.
            Time::SetScale(1);
            News::EndQuestion();
            break;
        case AdRewardType::ADRefreshImmediately:
            ResetShopRefreshTimes();
            break;
        case AdRewardType::HeroRecruit:
        case AdRewardType::BulkRecruit:
        case AdRewardType::MercenaryRecruit:
            HireWatched(m_eRewardType);
            break;
        case AdRewardType::SlotMachineCDTime:
            RefillSlotMachine();
            break;
        default:
            break;
    }
    // The name is taken from the type, so this has to come before the type is cleared. Kinds
    // without a case of their own get here too.
    Analytics::SendEvent(EnumName(m_eRewardType));
    m_eRewardType = AdRewardType::None;
}

// Gives new equipment in one of three ways: the default set where the match ends by killing all,
// one drawn weapon for the backpack in other matches, and the lobby's own handling where there is
// no match.
Routine AdManager::ReloadDefaultItemsDelayed() {
    co_await Seconds(0.1f);
    m_eRewardType = AdRewardType::NewItem;  // the character's equipment asks for it
    if (Match* match = Match::Instance()) {
        Role* player = match->m_pPlayer.Get();
        const bool isArmedForBattle = GameManager::Instance->m_eMatchConditionFinish == EMatchConditionFinish::KillAll;
        if (player && isArmedForBattle) {
            // The item in use is put away while it still exists; after that everything is unloaded
            // before the defaults are loaded, so old and new things do not mix.
            if (player->m_pAcitveItem) player->m_pAcitveItem->SetToInactive();
            player->UnLoadAllItem();
            player->LoadAllDefaultItem();
            RefreshHud();
        } else if (player) {
            GiveWeapon(*player);  // elsewhere his things are his own
        }
    } else if (Lobby* lobby = Lobby::Instance()) {
        lobby->OnADNewItemCallback();
    }
    // Taken back once the equipment has been loaded, so that a later loading does not pass for
    // this reward.
    m_eRewardType = AdRewardType::None;
}

}  // namespace brakken
