// What panels give for a video that was watched to its end.
#include "engine/platform/Preferences.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/CoolDowns.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/base/services/Analytics.h"
#include "game/player/menus/LevelSelectPanel.h"
#include "game/player/menus/Lobby.h"
#include "game/player/menus/Register.h"
#include "game/player/roster/HeroPanel.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/RecruitOffer.h"
#include "game/player/talk/TalkPanel.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/trade/WeaponDepotPanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/Lists.h"

#include <utility>

namespace brakken {

namespace {

// Yields the panel when it is active; callers test the pointer, since a video may end after its
// panel has been left.
template <class T>
T* Open(PanelType panel) {
    return UIManager::Instance()->GetActiveUIBase<T>(panel);
}

// The cool-down starts whether or not a screen is there to hear of the reward. Lobby and depot are
// then told independently, the depot just while it is active.
void GiveTrial() {
    SetCoolDown("TrialCharacterTime", AdManager::kCoolDown);
    if (Lobby* lobby = Lobby::Instance()) lobby->OnADCharaceterCallback();
    if (WeaponDepotPanel* depot = WeaponDepotPanel::Instance(); depot && depot->IsActiveGO()) {
        depot->CallBackRewardAD();  // its button asks for the same reward
    }
}

void HideNewItemButton() {
    if (Lobby* lobby = Lobby::Instance()) lobby->OnADNewItemCallback();
}

// For the level on show.
void CountForLevel() {
    auto* panel = Open<LevelSelectPanel>(PanelType::LevelSelectPanel);
    // Without the panel there is no level to count for, so the reward is handed to KeepReward and
    // no count changes.
    if (!panel) return AdManager::Instance()->KeepReward();
    panel->m_pAdUnLockLevelGo->SetActive(false);
    LevelUnlocks& levels = PlayerProfile::Instance().m_pADLevelDict;
    const auto level = levels.find(GameManager::Instance->m_sSceneNameForShow);
    // A level that is not in the list, or has reached its count, ends it here, before anything is
    // written. With an unlock count of 3 the current count goes 0, 1, 2, 3, and a fourth video
    // neither raises nor saves it.
    if (level == levels.end() || level->second.m_iADCurrentCount >= level->second.m_iADUnlockCount) return;
    ++level->second.m_iADCurrentCount;
    // The whole dictionary goes under one key, so the other levels' counts are written again along
    // with this one.
    Preferences::SetText("UnLockLevel", BinarySerializer::JoinBytes(BinarySerializer::ToBytes(levels), '='));
}

void GiveHero() {
    // Taking the hero also resets the field to kNoCharacter, so the same request cannot pay twice.
    const ECharacterType hero = std::exchange(AdManager::Instance()->m_eRewardHero, kNoCharacter);
    if (hero == kNoCharacter) return;
    // AddUnique keeps a hero who is already owned from standing in the list twice. The list is
    // written before the panel hears of it.
    AddUnique(PersistManager::Instance()->m_pHeroPersistList, hero);
    PersistManager::Instance()->WriteToPrefs();
    if (auto* heroes = Open<HeroPanel>(PanelType::HeroPanel)) heroes->BuyHeroCallBack();
    Analytics::SendEvent(EnumName(hero));
}

void DoubleGift() {
    // The factor is set before the panel closes, so whatever closing sets off already finds 2.
    AdManager::Instance()->m_iDoubleDailySign = 2;
    UIManager::Instance()->CloseActiveUIBase(PanelType::DailySignPanel);
}

// Whom the talk offered, for nothing. The talk is over with it.
void Hire(std::string_view action) {
    // The flag is set ahead of both ways out. With a talk panel its surface is hidden and the
    // action goes to End; without one the action goes straight to the DialogueManager.
    RecruitOffer::m_bIsFree = true;
    auto* talk = Open<TalkPanel>(PanelType::TalkPanel);
    if (!talk) return DialogueManager::CallBackAction(action);
    UIManager::Instance()->HideSurface(PanelType::TalkPanel);
    talk->End(std::string(action));
}
void HireHero() {
    Hire("Recruit");
}
// Of soldiers twice as many.
void HireMany() {
    // Doubled before Hire passes the action on, so 5 soldiers become 10. The action is the name of
    // the current reward type, which lets one function serve two kinds of recruiting.
    RecruitOffer::m_iCount *= 2;
    Hire(EnumName(AdManager::Instance()->m_eRewardType));
}

void RefillSlotMachine() {
    // SlotMachine::OnSpin compares this time with the played time, so 0 lets the next turn
    // through. The stored value goes too.
    FrameTime::m_fSlotMachineCDTime = 0;
    Preferences::Delete("SlotMachineCDTime");
}

}  // namespace

// RegisterMenuComponents calls this. A new reward type for a panel needs its line here, tying it
// to a function without arguments.
void RegisterPanelRewards() {
    RegisterReward(AdRewardType::TrialCharacter, GiveTrial);
    RegisterReward(AdRewardType::NewItem, HideNewItemButton);
    RegisterReward(AdRewardType::UnLockLevel, CountForLevel);
    RegisterReward(AdRewardType::GetHero, GiveHero);
    RegisterReward(AdRewardType::DoubleDailySign, DoubleGift);
    RegisterReward(AdRewardType::ADRefreshImmediately, ResetShopRefreshTimes);
    RegisterReward(AdRewardType::HeroRecruit, HireHero);
    RegisterReward(AdRewardType::BulkRecruit, HireMany);
    RegisterReward(AdRewardType::MercenaryRecruit, HireMany);
    RegisterReward(AdRewardType::SlotMachineCDTime, RefillSlotMachine);
}

}  // namespace brakken
