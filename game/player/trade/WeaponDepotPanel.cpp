/*
 * Lets the player leaf through weapon pictures and counts the videos watched for each weapon. The
 * shown picture's name gives the weapon, and the weapon its counter in the profile; RefreshWeapon
 * draws both after a change. ShowRewardAD only asks for a video, while CallBackRewardAD adds to
 * the counter and stores the whole dictionary.
 */
#include "game/player/trade/WeaponDepotPanel.h"

#include "engine/platform/Preferences.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "engine/ui/Text.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr int kVideosForWeapon = 3;

ADUnLock& CounterOf(EItemType weapon) {
    // try_emplace leaves an existing counter alone and gives a new weapon 3 videos to watch and 0
    // watched. The reference leads into the profile's dictionary, so raising the count changes the
    // profile.
    return PlayerProfile::Instance().m_pADWeaponDict.try_emplace(weapon, ADUnLock{kVideosForWeapon, 0}).first->second;
}

// Whatever the case of its letters.
EItemType WeaponOf(const Object& picture) {
    // "x_Broadsword" gives "Broadsword". Without an underscore find returns npos, and adding 1
    // wraps to 0, so the whole name is used.
    const std::string_view name = std::string_view(picture.Name()).substr(picture.Name().find('_') + 1);
    const auto isSame = [](char a, char b) { return std::tolower(a) == std::tolower(b); };
    for (const EnumEntry& entry : EnumEntriesOf(kNoItem)) {
        if (std::ranges::equal(entry.name, name, isSame)) return static_cast<EItemType>(entry.value);
    }
    return kNoItem;
}

}  // namespace

void WeaponDepotPanel::Describe(Fields& f) {
    UIBase::Describe(f);
    f("SelectedWeaponImageList", &WeaponDepotPanel::m_pSelectedWeaponImageList);
    f("TipsText", &WeaponDepotPanel::m_TipsText);
    f("LockStateText", &WeaponDepotPanel::m_pLockStateText);
    f("RewardADButton", &WeaponDepotPanel::m_pRewardADButton);
}

void WeaponDepotPanel::OnCreate() {
    UIBase::OnCreate();
    // A second panel removes itself and leaves the first in charge.
    if (s_pInstance) return World::RemoveNow(&GetObject());
    s_pInstance = this;
}

void WeaponDepotPanel::OnDestroy() {
    UIBase::OnDestroy();
    // The removed second one comes through here too and must not clear the first.
    if (s_pInstance == this) s_pInstance = nullptr;
}

void WeaponDepotPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    RefreshWeapon();
}

void WeaponDepotPanel::OnLeft() {
    // Stops at the first picture, as OnRight does at the last, with no way round.
    m_iSelectedIndex = std::max(m_iSelectedIndex - 1, 0);
    RefreshWeapon();
}

void WeaponDepotPanel::OnRight() {
    m_iSelectedIndex = std::min(m_iSelectedIndex + 1, static_cast<int>(m_pSelectedWeaponImageList.size()) - 1);
    RefreshWeapon();
}

EItemType WeaponDepotPanel::Selected() const {
    return WeaponOf(*m_pSelectedWeaponImageList.at(static_cast<size_t>(m_iSelectedIndex)));
}

void WeaponDepotPanel::RefreshWeapon() {
    for (size_t i = 0; i < m_pSelectedWeaponImageList.size(); ++i) {
        m_pSelectedWeaponImageList[i]->SetActive(static_cast<int>(i) == m_iSelectedIndex);
    }
    const ADUnLock& counter = CounterOf(Selected());
    const bool isLocked = counter.m_iADCurrentCount < counter.m_iADUnlockCount;
    if (isLocked) {
        m_TipsText->SetText(Format(TextTable::AdsUnlockWeapon, counter.m_iADUnlockCount, counter.m_iADCurrentCount));
    }
    m_pLockStateText->SetText(isLocked ? std::string_view() : TextTable::Unlocked);
    m_pRewardADButton->SetActive(isLocked);
}

void WeaponDepotPanel::ShowRewardAD() {
    AdManager::Instance()->ShowRewardedAdDelayed(1, AdRewardType::TrialCharacter);
}

void WeaponDepotPanel::CallBackRewardAD() {
    ADUnLock& counter = CounterOf(Selected());
    // A video beyond the needed number is neither counted nor saved: 2 of 3 becomes 3, and 3
    // stays.
    if (counter.m_iADCurrentCount < counter.m_iADUnlockCount) {
        ++counter.m_iADCurrentCount;
        Preferences::SetText(
            "ADWeapon",
            BinarySerializer::JoinBytes(BinarySerializer::ToBytes(PlayerProfile::Instance().m_pADWeaponDict), '_'));
    }
    RefreshWeapon();
}

}  // namespace brakken
