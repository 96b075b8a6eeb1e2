// Of InGamePanel: what it shows of the player. Widgets draw themselves anew only when a value really changes.
#include "engine/render/Sky.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/WhichScene.h"
#include "game/base/view/LensEffect.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Medicine.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

// A bar at zero or below is switched off altogether instead of being drawn empty.
void ShowIfFilled(Image& bar, float amount) {
    bar.GetObject().SetActive(amount > 0);
    bar.SetFillAmount(amount);
}

// Adds up all stacks of one kind: slots with 30 and 12 rounds give 42. Empty slots are passed over
// before their item data is read.
int CountOf(const StackList& slots, EItemType assetType) {
    int count = 0;
    for (const StackItem& slot : slots) {
        if (!slot.IsEmpty() && slot.m_pItemInitial->m_eAssetItemType == assetType) count += slot.m_iCount;
    }
    return count;
}

// What stands on a slot: rounds of a gun, or how many there are.
std::string CountText(const StackItem& stack) {
    // What shoots arrows gets no text. Other guns show loaded and spare rounds, such as "7/42",
    // with 0 loaded as long as the stack has no item made from it; the spare ones are counted in
    // the player's backpack, so there must be a player. Anything else shows its count, but a
    // single one shows none.
    const EItemType ammunition = stack.m_pItemInitial->m_eConsumeItemType;
    if (ammunition == EItemType::AmmoArrow) return {};
    if (ammunition != EItemType::None) {
        const int loaded = stack.m_pItem ? stack.m_pItem->m_pCurrentData.m_iMagAmmo : 0;
        return Format("{0}/{1}", loaded, CountOf(Player()->m_pBackPackDataList, ammunition));
    }
    return stack.m_iCount == 1 ? std::string() : std::to_string(stack.m_iCount);
}

Color ColorOfGrade(QualityGrade grade) {
    switch (grade) {
        case QualityGrade::Green:
            return {0, 1, 0, 1};
        case QualityGrade::Blue:
            return {0, 0, 1, 1};
        case QualityGrade::Purple:
            return StaticInfo::PurpleColor;
        case QualityGrade::Red:
            return {1, 0, 0, 1};
        case QualityGrade::Yellow:
            return {1, 235 / 255.0f, 4 / 255.0f, 1};
        default:
            return {1, 1, 1, 1};
    }
}

// What the player has on the screen with a thing in hand: the first line that fits.
struct HandSigns {
    ERootItemType m_eRoot;
    bool m_bCrosshair;
    bool m_bButtonC;
    bool m_bButtonH;
};
// The order matters for a thing with several root types: one that is both Primary and Melee gets
// the crosshair, as Primary stands first. None of the lines fits a thing with other types, and its
// signs stay as they were.
constexpr HandSigns kHandSigns[] = {
    {ERootItemType::Primary, true, true, true},   {ERootItemType::Secondary, true, true, true},
    {ERootItemType::Melee, false, true, false},   {ERootItemType::Throw, true, true, true},
    {ERootItemType::Shield, false, false, false}, {ERootItemType::Medicine, true, false, false},
    {ERootItemType::Deploy, true, true, true},
};

}  // namespace

void InGamePanel::RefreshInfo() {
    const Role* player = Player();
    if (!player) return;
    RefreshInfoHealth();
    const StackList& backpack = player->m_pBackPackDataList;
    // Button and backpack entry share one index. Buttons beyond the end of the backpack get null,
    // which hides them together with their frames.
    for (size_t i = 0; i < m_pButtonSlotList.size(); ++i) {
        RefreshInfoSlot(i < backpack.size() ? &backpack[i] : nullptr, static_cast<int>(i));
    }
    UIManager::Instance()->RefreshUIBase(PanelType::BackPackPanel);
    // The cast gives null for a player on foot and also for one on something that is no Vehicle:
    // both still have their hands free for a shield.
    const bool hasHands = !IsOnLargeMap() && !dynamic_cast<const Vehicle*>(player->m_pDrivable.Get());
    SetActiveButtonB(hasHands && player->m_pAcitveShield);
    RefreshMagicSprite(*player);
}

void InGamePanel::RefreshInfoHealth() {
    const Role* player = Player();
    if (!player) return;
    // Inside a vehicle the bars show the health of the vehicle, not that of the player.
    float current = player->m_pCurrentData.m_fHealth, most = player->MaxHealth();
    if (const auto* vehicle = dynamic_cast<const Vehicle*>(player->m_pDrivable.Get())) {
        current = vehicle->m_pCurrentData.m_fHealth;
        most = vehicle->m_pInitialData->m_fHealth;
    }
    m_pHealthBarImage->SetFillAmount(current / most);
    // Health above the maximum goes to two further bars. With a maximum of 100, a health of 150
    // fills the first by half. At 350 the first is full, and the second shows (350 - 200) / 200 =
    // 0.75. At 100 or less both are hidden.
    ShowIfFilled(*m_pOverHealthBarImage1, Clamp01((current - most) / most));
    ShowIfFilled(*m_pOverHealthBarImage2, std::max((current - 2 * most) / (2 * most), 0.0f));
}

void InGamePanel::RefreshInfoSlot(const StackItem* stack, int index) {
    if (index < 0 || index >= static_cast<int>(m_pButtonSlotList.size())) return;
    SmartButton& button = *m_pButtonSlotList[static_cast<size_t>(index)];
    Object& object = button.GetObject();
    // The parent is the frame of the slot: it stays for an empty stack, when just the button in it
    // is hidden, and goes when there is no stack at all.
    object.Parent()->SetActive(stack);
    const bool isShown = stack && !stack->IsEmpty() && stack->m_iCount > 0;
    object.SetActive(isShown);
    if (!isShown) return;
    button.SetInteractable(!IsOnLargeMap() || !IsBuilding(*stack->m_pItemInitial));  // nobody builds there

    const EItemType model = stack->m_pItemInitial->m_eAssetItemType;
    // The picture is looked up and set only when the kind of item differs from the one that this
    // button showed last.
    if (button.m_eAssetItemTypeCache != static_cast<int>(model)) {
        button.m_eAssetItemTypeCache = static_cast<int>(model);
        object.GetComponent<Image>()->SetPicture(UIManager::Instance()->GetItemSprite(model));
    }
    // Equipment shows where it is worn, other things how many there are.
    const EEquipType place = stack->m_pItemInitial->m_eEquipType;
    const bool isWorn = place != EEquipType::None && stack->m_bEquip;
    // Each slot button needs a child named "EquipMark" with a Text on it.
    Object& mark = object.GetTransform().Find("EquipMark")->GetObject();
    mark.SetActive(isWorn);
    // The names begin with the first real place, so the place with value 1 reads entry 0. None
    // never gets here, as isWorn rules it out.
    if (isWorn) mark.GetComponent<Text>()->SetText(TextTable::EquipSlotNames[static_cast<size_t>(place) - 1]);
    button.GetText()->SetText(place == EEquipType::None ? CountText(*stack) : std::string());
}

void InGamePanel::MarkHeldSlot(const Role& player) {
    const Item* item = player.m_pAcitveItem.Get();
    // With empty hands, or with a thing that belongs to no stack, this is -1. No slot has that
    // index, so all of them lose their mark.
    const int held = item && item->m_pStackItem ? item->m_pStackItem->m_iIndex : -1;
    for (size_t i = 0; i < m_pButtonSlotList.size(); ++i) {
        m_pButtonSlotList[i]->SetSelected(static_cast<int>(i) == held);
    }
}

void InGamePanel::RefreshMagicSprite(const Character& character) {
    if (IsOnLargeMap()) return;
    // Skills are first sorted by their button, then the buttons are gone through. That way a
    // button whose skill is gone is found too and hidden. Skills with an index outside the range
    // have no button and are left out; if two had the same index, the later one in the dictionary
    // would win.
    std::array<const Magic*, kMagicButtonCount> skills{};
    for (const auto& [type, magic] : character.m_pCurrentMagicDict) {
        if (magic->m_iIndex >= 0 && magic->m_iIndex < kMagicButtonCount) {
            skills[static_cast<size_t>(magic->m_iIndex)] = magic;
        }
    }
    const auto buttons = MagicButtons();
    for (size_t i = 0; i < buttons.size(); ++i) {
        if (!buttons[i]) continue;
        // Auras and passive skills can't be pressed, so their buttons are hidden like those
        // without a skill.
        buttons[i]->GetObject().SetActive(skills[i] && !skills[i]->m_bAuraOrPassive);
        if (!skills[i]) continue;
        Image& sign = *buttons[i]->GetObject().GetComponent<Image>();
        // Silence changes only the signs listed in m_pMagicImageList; other skills keep their own
        // picture.
        const bool isSilenced = character.HasBuff(BuffType::Silence) && Contains(m_pMagicImageList, &sign);
        sign.SetPicture(isSilenced ? m_pSilenceSprite : UIManager::Instance()->GetMagicSprite(skills[i]->m_eMagic));
    }
}

std::array<SmartButton*, InGamePanel::kMagicButtonCount> InGamePanel::MagicButtons() const {
    // The order is that of the skills' m_iIndex: 0 is AA, 7 is AH. Entries may be null, and
    // callers have to check.
    return {m_pButtonAA.Get(), m_pButtonAB.Get(), m_pButtonAC.Get(), m_pButtonAD.Get(),
            m_pButtonAE.Get(), m_pButtonAF.Get(), m_pButtonAG.Get(), m_pButtonAH.Get()};
}

// Skills that work by themselves never cool down: their times are endless.
void InGamePanel::RefreshCoolDowns(const Role& player) {
    for (const auto& [type, magic] : player.m_pCurrentMagicDict) {
        // The limit here is the number of cooldown images, which needn't be that of the buttons.
        if (magic->m_iIndex < 0 || magic->m_iIndex >= static_cast<int>(m_pMagicCDImageList.size())) continue;
        const float length = RecordOf(magic->m_eMagic).m_fCD;
        // The skill's m_fCD is the moment when it is ready again, the record's is the length of
        // the wait. Ready at 12, now 9 and a length of 6 give 0.5. Once the moment has passed the
        // share is negative and the bar is hidden; endless times give no finite number and count
        // as 0.
        const float left = (magic->m_fCD - FrameTime::m_fTime) / length;
        ShowIfFilled(*m_pMagicCDImageList[static_cast<size_t>(magic->m_iIndex)], std::isfinite(left) ? left : 0);
    }
}

void InGamePanel::RefreshReloadTicker() {
    const Role* player = Player();
    const Item* item = player ? player->m_pAcitveItem.Get() : nullptr;
    float share = 0;
    // Things that are neither primary nor secondary weapons keep a share of 0, which hides the
    // ticker. So does having no player or nothing in hand.
    if (item && HasAnyFlag(item->m_iRootItemType, StaticInfo::PrimarySecondaryMask)) {
        share = item->m_pCurrentData.m_fReloadTime / player->MaxReloadTime();
    }
    // A tiny rest of reload time counts as done, so that no sliver of the ring remains.
    const bool isReloading = share > 0.001f;
    m_pReloadTickerImage->GetObject().SetActive(isReloading);
    if (isReloading) m_pReloadTickerImage->SetFillAmount(share);
}

void InGamePanel::RefreshNeeds(const Role& player) {
    const auto show = [](Image* bar, float value, float most) {
        if (!bar) return;
        bar->GetObject().Parent()->SetActive(most > 0);                         // most people never hunger
        // Rounded up to whole hundredths: 41.2 of 100 shows as 0.42. As it goes up and not down,
        // the bar is empty only when nothing is left.
        if (most > 0) bar->SetFillAmount(std::ceil(value / most * 100) / 100);  // in steps: drawn anew now and then
    };
    const CharacterData& data = player.m_pCurrentData;
    const CharacterInitial& initial = *player.m_pInitialData;
    show(m_pHungerImage.Get(), data.m_fHunger, initial.m_fHunger);
    show(m_pThirstImage.Get(), data.m_fThirst, initial.m_fThirst);
    // Those who never hunger have a maximum of 0 and their hunger may be 0 as well, so the maximum
    // is asked first. Thirst has no such effect here.
    const bool starves = initial.m_fHunger > 0 && data.m_fHunger <= 0;
    if (LensEffect* lens = LensEffect::Instance(); lens && starves) lens->PlayBlood(1);
}

void InGamePanel::ShowButtonK(std::string_view text, QualityGrade grade) {
    if (!m_pButtonK) return;
    // Here the button is only marked as wanted and given its text and color; it isn't switched on.
    m_bActiveButtonK = true;
    m_pButtonK->GetText()->SetText(text);
    m_pButtonK->GetText()->SetColor(ColorOfGrade(grade));
}

void InGamePanel::ShowHandSigns(const Item* item) {
    if (IsOnLargeMap()) {  // leaders of armies aren't struck down there, nor houses built: one only eats and sleeps
        // The cast of null gives null: with empty hands A and F disappear on the large map.
        // Elsewhere empty hands change nothing, as the check for null below returns.
        const bool isUsed = dynamic_cast<const Medicine*>(item);
        for (const auto& button : {m_pButtonA, m_pButtonF}) button->GetObject().SetActive(isUsed);
        return;
    }
    if (!item) return;
    for (const HandSigns& signs : kHandSigns) {
        if (!HasRootItemType(item->m_iRootItemType, signs.m_eRoot)) continue;
        // A change of the thing in hand ends looking along the old one, so the aiming crosshair
        // goes whatever the new one is.
        SetActiveAimCrosshair(false);
        SetActiveNormalCrosshair(signs.m_bCrosshair);
        const bool isVehicles = dynamic_cast<const Turret*>(item);  // it is neither folded up nor looked along
        // A mounted weapon that is fixed in its place loses button C but keeps H, while a turret
        // loses both.
        const bool staysThere = MountedWeapon::IsMountDeployed(item, MountedDeployType::Fixed);
        SetActiveButtonC(signs.m_bButtonC && !isVehicles && !staysThere);
        SetActiveButtonH(signs.m_bButtonH && !isVehicles);
        return;
    }
}

void InGamePanel::ShowPeriod(const Sky& sky) {
    // The line breaks right behind this character. Its size is counted in bytes, so adding it
    // keeps the character whole. A date without it stays in one line.
    constexpr std::string_view kYear = "年";
    // Months have 28 days and m_iDay counts from 0 within the year: day 30 becomes month 2, day 3.
    std::string date = Format(TextTable::Date, sky.m_iYear, sky.m_iDay / 28 + 1, sky.m_iDay % 28 + 1,
                              TextTable::SeasonNames[sky.Season()]);
    // In one line it would be wider than the map above.
    if (const size_t year = date.find(kYear); year != date.npos) date.insert(year + kYear.size(), "\n");
    m_pPeriodText->SetText(date);
    m_pPeriodText->GetObject().SetActive(true);
}

void InGamePanel::SetActiveNormalCrosshair(bool active) {
    m_pNormalCrosshair->SetActive(active);
}
void InGamePanel::SetActiveAimCrosshair(bool active) {
    m_pAimCrosshair->SetActive(active);
}
void InGamePanel::SetActiveButtonB(bool active) {
    // This button may be missing from a panel; C and H below have to be there.
    if (m_pButtonB) m_pButtonB->GetObject().SetActive(active);
}
void InGamePanel::SetActiveButtonC(bool active) {
    m_pButtonC->GetObject().SetActive(active);
}
void InGamePanel::SetActiveButtonH(bool active) {
    m_pButtonH->GetObject().SetActive(active);
}
void InGamePanel::SetActiveQuestMark(bool active) {
    m_pQuestMarkRectTransform->GetObject().SetActive(active);
}
void InGamePanel::SetActiveQuestTextGo(bool active) {
    m_pQuestGo->SetActive(active);
}

}  // namespace brakken
