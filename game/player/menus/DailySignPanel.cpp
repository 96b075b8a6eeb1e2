/*
 * Keeps a gift calendar in the preferences and shows it as rows of cells. Each day has one entry,
 * which holds its date until the gift is taken and a fixed mark afterwards. Opening the panel
 * writes the calendar if there is none, then hides the panel again when no entry has today's date.
 * The cells read the same entries for their marks. The gift is handed over on closing, and its
 * entry changes after that has worked.
 */
#include "game/player/menus/DailySignPanel.h"

#include "engine/platform/Preferences.h"
#include "engine/scene/Time.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/player/trade/Goods.h"
#include "game/player/trade/Trader.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/MenuTexts.h"

#include <chrono>

namespace brakken {

namespace {

// Fourteen cells at seven to a row make two rows. Gifts() has to list at least kDays entries,
// because OnClose looks the gift up by day.
constexpr int kDays = 14, kCellsPerRow = 7;
constexpr std::string_view kSigned = "Signed";

RewardList Gifts() {
    const auto coins = [](int count) { return StackUnitBase(count, 1); };
    const auto item = [](EItemType type) { return StackUnitBase(type, 1, 1); };
    const auto hero = [](ECharacterType type) { return StackUnitBase(type, 1, 1); };
    return {item(EItemType::ProtectiveDagger),
            coins(5000),
            hero(ECharacterType::Celeste),
            item(EItemType::VikingAxe),
            coins(10000),
            item(EItemType::Sledgehammer),
            item(EItemType::SavageMace_Green),
            coins(20000),
            item(EItemType::ForestShield_Green),
            item(EItemType::InfantryHelmet_Blue),
            item(EItemType::SavageTwoHandedSword_Green),
            item(EItemType::LucerneHalberd_Purple),
            hero(ECharacterType::VampireGirl),
            item(EItemType::LongMace)};
}

// "2026/1/31", so many days from now.
std::string DateText(int later = 0) {
    using namespace std::chrono;
    // Ticks are taken as tenths of a microsecond since the first day of year 1, ten million to the
    // second.
    const auto now = sys_days(year(1) / 1 / 1) + duration<int64_t, std::ratio<1, 10'000'000>>(Time::DateTicks());
    // Rounding down drops the time of day, so that two calls on one day give the same text. With
    // later = 1, 2026/1/31 becomes 2026/2/1.
    const year_month_day date(floor<days>(now) + days(later));
    return Format("{0}/{1}/{2}", static_cast<int>(date.year()), static_cast<unsigned>(date.month()),
                  static_cast<unsigned>(date.day()));
}

// A day's entry holds its date, and later that its gift was taken.
std::string KeyOf(int day) {
    return "DailySign" + std::to_string(day);
}
std::string EntryOf(int day) {
    return Preferences::GetText(KeyOf(day));
}

void BeginCalendar() {
    // The last day is written last, so an entry there means that the whole calendar was written.
    // It stays filled when its gift is taken, which keeps the calendar from starting again.
    if (!EntryOf(kDays).empty()) return;
    // Begun on 2026/1/31, day 1 holds that date, day 2 holds 2026/2/1 and day 14 holds 2026/2/13.
    for (int day = 1; day <= kDays; ++day) Preferences::SetText(KeyOf(day), DateText(day - 1));
}

// 0 when there is no gift today.
int Today() {
    const std::string date = DateText();
    for (int day = 1; day <= kDays; ++day) {
        if (EntryOf(day) == date) return day;
    }
    // Also reached once today's gift was taken, since its entry then holds the mark and matches no
    // date.
    return 0;
}

// All of it or nothing.
bool Give(const StackUnitBase& gift, int times) {
    // A hero is added once, whatever times says.
    if (gift.m_eKind == RewardKind::Character) {
        AddUnique(PersistManager::Instance()->m_pHeroPersistList, gift.m_eCharacterType);
    } else if (gift.m_eKind == RewardKind::Coin) {
        PlayerProfile::Instance().AddCoins(gift.m_iCount * times);
    } else {
        StackList* backpack = Trader::GetSelectedPartnerBackPack();
        if (!backpack) return false;
        // Filled on a copy: if the first of two items fits and the second doesn't, the real
        // backpack is unchanged.
        StackList filled = *backpack;
        for (int i = 0; i < times; ++i) {
            if (!Receive(filled, gift.m_eItemType, gift.m_iCount, 0, Trader::Owner())) return false;
        }
        *backpack = filled;
    }
    return true;
}

}  // namespace

void DailySignCell::Describe(Fields& f) {
    IndexGradeCellView::Describe(f);
    f("NameText", &DailySignCell::m_pNameText);
    f("DayText", &DailySignCell::m_pDayText);
    f("Container", &DailySignCell::m_pContainer);
    f("BackGroundGo", &DailySignCell::m_pBackGroundGo);
    f("SelectedImageGo", &DailySignCell::m_pSelectedImageGo);
    f("SignedTextGo", &DailySignCell::m_pSignedTextGo);
}

// A cell without an entry loses its background too; an entry with a count of 0 keeps the
// background but shows no content.
void DailySignCell::SetInfo(int index, const StackUnitBase* entry) {
    m_iCellIndex = index;
    const bool hasContent = entry && entry->m_iCount > 0;
    m_pBackGroundGo->SetActive(entry != nullptr);
    m_pContainer->SetActive(hasContent);
    // hasContent is tested first, since entry may be null here. Coins have no grade.
    SetGrade(!hasContent                               ? QualityGrade::None
             : entry->m_eKind == RewardKind::Character ? entry->m_pCharacterInitial->m_eGrade
             : entry->m_eKind == RewardKind::Item      ? entry->m_pItemInitial->m_eGrade
                                                       : QualityGrade::None);
    SetActiveGradeImageGO(Grade() != QualityGrade::None);
    if (!hasContent) return;
    m_pDayText->SetText(std::to_string(index + 1));
    m_pNameText->SetText(entry->GetDisplayName());
    m_pIconImage->SetPicture(entry->GetIcon());
    m_pIconImage->GetTransform().SetLocalScale(Vec3(entry->m_fIconScale));
    // An entry is either a date or the mark, so at most one of the two signs shows. A missed or
    // coming day has neither.
    const std::string stored = EntryOf(index + 1);
    m_pSelectedImageGo->SetActive(stored == DateText());
    m_pSignedTextGo->SetActive(stored == kSigned);
}

void DailySignRow::Describe(Fields& f) {
    f("DailySignCellArray", &DailySignRow::m_pDailySignCellArray);
}

void DailySignRow::SetInfo(int firstIndex, const RewardList& list) {
    SetActiveGO(true);
    for (size_t i = 0; i < m_pDailySignCellArray.size(); ++i) {
        // The second row gets firstIndex 7 and covers 7 to 13, days 8 to 14. Cells past the end of
        // the list get null.
        const size_t index = static_cast<size_t>(firstIndex) + i;
        m_pDailySignCellArray[i]->SetInfo(static_cast<int>(index), index < list.size() ? &list[index] : nullptr);
    }
}

void DailySignPanel::Describe(Fields& f) {
    ScrollViewUIBase::Describe(f);
    f("TitleNameText", &DailySignPanel::m_pTitleNameText);
    f("ConfirmText", &DailySignPanel::m_pConfirmText);
    f("DoubleDailySignText", &DailySignPanel::m_pDoubleDailySignText);
}

void DailySignPanel::OnCreate() {
    ScrollViewUIBase::OnCreate();
    SetText(m_pTitleNameText, TextTable::DailySign);
    SetText(m_pConfirmText, TextTable::Sign);
    SetText(m_pDoubleDailySignText, Format(TextTable::Times, 2));
}

void DailySignPanel::InitArgs(const PanelArgs& args) {
    // Must come before Today(), which would find nothing on the first visit.
    BeginCalendar();
    if (Today() == 0) return UIManager::Instance()->HideSurface(m_eUIType);
    UIBase::InitArgs(args);
    m_pStackUnitBaseList = Gifts();
    SetScrollData(m_pStackUnitBaseList, kCellsPerRow);
    m_pScroller->ReloadData(m_pScroller->RelativePosition());
    UIManager::Instance()->ActiveLobbyPanel(false);
}

ListRow* DailySignPanel::GetCellView(ListView& list, int dataIndex, int) {
    auto* row = static_cast<DailySignRow*>(list.TakeRow(*m_pScrollerCellView));
    row->SetInfo(dataIndex * m_iNumberOfCellsPerRow, m_pStackUnitBaseList);
    return row;
}

void DailySignPanel::OnClose() {
    ScrollViewUIBase::OnClose();
    UIManager::Instance()->ActiveLobbyPanel(true);
    // Asked anew, so the day at closing counts, not the day at opening.
    const int day = Today();
    if (day == 0) return;
    int& doubling = AdManager::Instance()->m_iDoubleDailySign;
    const StackUnitBase& gift = m_pStackUnitBaseList.at(static_cast<size_t>(day - 1));
    // 0 and 1 both give the gift once; 2 turns 5000 coins into 10000.
    const int times = std::max(doubling, 1);
    if (!Give(gift, times)) return News::Tell(TextTable::NotEnoughSpace);  // it waits, as does its doubling
    doubling = 1;
    // Written after the gift is given: had it come first, a full backpack would cost the player
    // the gift.
    Preferences::SetText(KeyOf(day), std::string(kSigned));
    PersistManager::Instance()->WriteToPrefs();
}

void DailySignPanel::OnDoubleDailySign() {
    AdManager::Instance()->ShowRewardedAdDelayed(1, AdRewardType::DoubleDailySign);
}

}  // namespace brakken
