/*
 * Fills dropdowns for two teams from the game's tables and turns what is chosen into settings for
 * the next battle. The offers are built once and shared by both teams; a dropdown holds a position
 * in its offer, and static arrays remember these positions between panels. OnFirstFrame fills the
 * dropdowns, InitArgs lists the places and writes the labels. Browsing sets the scene at once,
 * while troops, gear, skills and counts are read in TakeOver when the panel closes, just before
 * the lobby is told to go on.
 */
#include "game/player/menus/LevelSelectPanel.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/bodies/characters/Skill.h"
#include "game/kinds/places/SceneData.h"
#include "game/player/menus/Lobby.h"
#include "game/player/ui/ListPanels.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>
#include <string_view>

namespace brakken {

namespace {

constexpr int kMostDifficult = 4;

// One kind of gear: how to find its items, where GameManager keeps the choice of each team, and
// its label for each team.
struct Gear {
    ERootItemType m_eRootItemType;
    EEquipType m_eEquipType;  // of what is worn
    std::array<EItemType GameManager::*, 2> m_pChoice;
    const std::string_view* m_sLabels;
};
using G = GameManager;
// The order matters: a row's number is also that of its dropdown in m_pItemTypes and, plus one, of
// its place in s_iRemembered. FindGear adds to rows 0 and 1 by number. There must be kGearCount
// rows.
constexpr Gear kGear[] = {
    {ERootItemType::Primary,
     EEquipType::None,
     {&G::m_eLevelSelectPrimaryItemTypeTeamA, &G::m_eLevelSelectPrimaryItemTypeTeamB},
     TextTable::RangedWeapons},
    {ERootItemType::Melee,
     EEquipType::None,
     {&G::m_eLevelSelectMeleeItemTypeTeamA, &G::m_eLevelSelectMeleeItemTypeTeamB},
     TextTable::MeleeWeapons},
    {ERootItemType::Shield,
     EEquipType::None,
     {&G::m_eLevelSelectShieldItemTypeTeamA, &G::m_eLevelSelectShieldItemTypeTeamB},
     TextTable::Shields},
    {ERootItemType::Equip,
     EEquipType::Head,
     {&G::m_eLevelSelectHeadItemTypeTeamA, &G::m_eLevelSelectHeadItemTypeTeamB},
     TextTable::Helmets},
    {ERootItemType::Equip,
     EEquipType::Arm,
     {&G::m_eLevelSelectArmItemTypeTeamA, &G::m_eLevelSelectArmItemTypeTeamB},
     TextTable::ArmGuards},
    {ERootItemType::Equip,
     EEquipType::Chest,
     {&G::m_eLevelSelectChestItemTypeTeamA, &G::m_eLevelSelectChestItemTypeTeamB},
     TextTable::ChestArmours},
    {ERootItemType::Equip,
     EEquipType::Foot,
     {&G::m_eLevelSelectFootItemTypeTeamA, &G::m_eLevelSelectFootItemTypeTeamB},
     TextTable::Shoes},
};

constexpr MagicType GameManager::*kMagics[][3] = {
    {&G::m_eLevelSelectTeamAMagicAA, &G::m_eLevelSelectTeamAMagicAB, &G::m_eLevelSelectTeamAMagicAC},
    {&G::m_eLevelSelectTeamBMagicAA, &G::m_eLevelSelectTeamBMagicAB, &G::m_eLevelSelectTeamBMagicAC}};

// What a dropdown offers after its first entry, which leaves the choice to the game.
template <class Type>
struct Offer {
    std::vector<std::string> m_sNames;
    std::vector<Type> m_eTypes;

    void Add(const std::string& name, Type type) {
        m_sNames.push_back(name);
        m_eTypes.push_back(type);
    }
    // Value 0 is the first entry, which stands for no choice; value 3 gives m_eTypes[2]. A value
    // past the end throws.
    Type At(int value) const { return value > 0 ? m_eTypes.at(static_cast<size_t>(value - 1)) : kNone<Type>; }
};

// Of troops with one name the first.
const Offer<ECharacterType>& Troops() {
    // Built at the first call and kept until the program ends. Fill relies on that, because the
    // dropdowns keep a reference to the offer.
    static const Offer<ECharacterType> offer = [] {
        Offer<ECharacterType> result;
        // Goes by the order of the enum, both ends included, so a troop added outside this range
        // isn't offered.
        for (int i = static_cast<int>(ECharacterType::EnglandKnight_Gray);
             i <= static_cast<int>(ECharacterType::GermanyCrossbowman_Purple); ++i) {
            const auto type = static_cast<ECharacterType>(i);
            const std::string& name = RecordOf(type).m_sName;
            // Records that share a name would look alike in the list; the one met first stays.
            if (!Contains(result.m_sNames, name)) result.Add(name, type);
        }
        return result;
    }();
    return offer;
}

std::array<Offer<EItemType>, std::size(kGear)> FindGear() {
    std::array<Offer<EItemType>, std::size(kGear)> result;
    const auto add = [&result](size_t gear, EItemType type) { result[gear].Add(RecordOf(type).m_sName, type); };
    for (int i = static_cast<int>(EItemType::AssassinArmor); i <= static_cast<int>(EItemType::SmallCrossbow_Red); ++i) {
        const auto type = static_cast<EItemType>(i);
        const ItemInitial& item = RecordOf(type);
        for (size_t gear = 0; gear < result.size(); ++gear) {
            // None accepts items of any equip type. A shield needs just the Shield root type, a
            // helmet the Equip root type and Head as well. The rows are tested one by one, so an
            // item can land in several.
            const bool fits =
                HasRootItemType(item.m_iRootItemType, kGear[gear].m_eRootItemType) &&
                (kGear[gear].m_eEquipType == EEquipType::None || kGear[gear].m_eEquipType == item.m_eEquipType);
            if (fits) add(gear, type);
        }
    }
    // Row 1 is melee and row 0 below is ranged weapons. These come after whatever the loop found,
    // so they stand last in their dropdowns.
    add(1, EItemType::GermanShepherdPaw);
    for (int i = static_cast<int>(EItemType::SkeletonMageStaff_Gray);
         i <= static_cast<int>(EItemType::ThreePhaseStaff_Red); ++i) {
        add(0, static_cast<EItemType>(i));
    }
    return result;
}

// All that have a name; the others are steps of a dance.
const Offer<MagicType>& Magics() {
    static const Offer<MagicType> offer = [] {
        Offer<MagicType> result;
        for (const MagicType family : AllSkills()) {
            const Magic* record = StaticInfo::Instance().m_pMagicInitialData.Find(family);
            if (record && !record->m_sName.empty()) result.Add(record->m_sName, family);
        }
        return result;
    }();
    return offer;
}

const Offer<EItemType>& GearOf(size_t gear) {
    // One table for all rows, so FindGear runs once and not for each row.
    static const auto offers = FindGear();
    return offers[gear];
}

OptionPicture PictureOf(ECharacterType type) {
    const CharacterInitial& record = RecordOf(type);
    // The picture goes by the asset type in the record and not by the type itself, so records can
    // share one.
    return {UIManager::Instance()->GetCharacterSprite(record.m_eAssetCharacterType), FrameColorOf(record.m_eGrade)};
}
OptionPicture PictureOf(EItemType type) {
    const ItemInitial& record = RecordOf(type);
    return {UIManager::Instance()->GetItemSprite(record.m_eAssetItemType), FrameColorOf(record.m_eGrade)};
}
OptionPicture PictureOf(MagicType type) {
    return {UIManager::Instance()->GetMagicSprite(type)};
}

template <class Type>
void Fill(Dropdown& dropdown, const Offer<Type>& offer, int& remembered) {
    // The names follow the dropdown's first entry, so value 1 is the first name. That is the shift
    // which At undoes.
    dropdown.AddOptions(offer.m_sNames);
    dropdown.ShowPictures([&offer](int value) { return value > 0 ? PictureOf(offer.At(value)) : OptionPicture{}; });
    // Set before the listener is added, so that restoring a choice isn't reported to it as a
    // change.
    dropdown.SetValue(remembered);
    dropdown.m_OnValueChanged.Add([&remembered](int value) { remembered = value; });
}

}  // namespace

void LevelSelectPanel::Choice::Describe(Fields& f) {
    f("Dropdown", &Choice::m_pDropdown);
    f("Text", &Choice::m_pText);
}

void LevelSelectPanel::Army::Describe(Fields& f) {
    f("CountText", &Army::m_pCountText);
    f("CountInputField", &Army::m_pCountInputField);
    f("CharacterType", &Army::m_pCharacterType);
    f("ItemTypes", &Army::m_pItemTypes);
    f("Magics", &Army::m_pMagics);
}

void LevelSelectPanel::Describe(Fields& f) {
    UIBase::Describe(f);
    f("SceneImage", &LevelSelectPanel::m_pSceneImage);
    f("NameText", &LevelSelectPanel::m_sNameText);
    f("LeftText", &LevelSelectPanel::m_pLeftText);
    f("RightText", &LevelSelectPanel::m_pRightText);
    f("PanelNameText", &LevelSelectPanel::m_pPanelNameText);
    f("AdUnLockLevelGo", &LevelSelectPanel::m_pAdUnLockLevelGo);
    f("AdUnLockLevelText", &LevelSelectPanel::m_pAdUnLockLevelText);
    f("ToggleGoList", &LevelSelectPanel::m_pToggleGoList);
    f("Teams", &LevelSelectPanel::m_pTeams);
    f("TankCountInputField", &LevelSelectPanel::m_pTankCountInputField);
    f("RoundEndTimeInputField", &LevelSelectPanel::m_pRoundEndTimeInputField);
    f("MoreArea", &LevelSelectPanel::m_pMoreArea);
    f("StartArea", &LevelSelectPanel::m_pStartArea);
}

void LevelSelectPanel::OnFirstFrame() {
    AdManager::Instance()->ShowFullScreenAd(FullScreenAdReason::LevelSelectPanel);
    // s_iRemembered holds two teams of eleven places: 0 for the troop, 1 to 7 for gear, 8 to 10
    // for skills. More teams, gear or skills in the panel's lists than that would reach past its
    // end.
    for (size_t team = 0; team < m_pTeams.size(); ++team) {
        Army& army = m_pTeams[team];
        Fill(*army.m_pCharacterType.m_pDropdown, Troops(), s_iRemembered[team][0]);
        for (size_t gear = 0; gear < army.m_pItemTypes.size(); ++gear) {
            Fill(*army.m_pItemTypes[gear].m_pDropdown, GearOf(gear), s_iRemembered[team][gear + 1]);
        }
        for (size_t i = 0; i < army.m_pMagics.size(); ++i) {
            Fill(*army.m_pMagics[i].m_pDropdown, Magics(), s_iRemembered[team][1 + kGearCount + i]);
        }
    }
    m_pToggleGoList.at(static_cast<size_t>(s_iDifficulty))->GetInParents<Toggle>()->SetOn(true);
}

void LevelSelectPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    UIManager::Instance()->ActiveLobbyPanel(false);
    Launch(FitScreen());
    ListLevels();
    WriteLabels();
    RefreshLevel();
}

// On narrow screens the flags would touch; wide ones are low, and their picture of the place needs the room.
Routine LevelSelectPanel::FitScreen() {
    constexpr float kWidest = 68, kApart = 8, kWide = 480;
    co_await NextFrame();  // until then nobody knows how much room there is
    Rectangle& last = *m_pStartArea->ParentRectangle();
    if (last.Size().x > kWide) {
        // The height is taken while the start area still has its old anchors, as the lines below
        // change its size.
        last.SetSizeDelta({last.SizeDelta().x, m_pStartArea->Size().y});
        // Side by side: 54 per cent of the width, a gap of 2, then 44.
        m_pMoreArea->SetAnchors({{0, 0}, {0.54f, 1}});
        m_pStartArea->SetAnchors({{0.56f, 0}, {1, 1}});
        for (Rectangle* area : {m_pMoreArea.Get(), m_pStartArea.Get()}) {
            area->SetSizeDelta(Vec2(0));
            area->SetAnchoredPosition(Vec2(0));
        }
    }
    for (const Ref<Object>& filled : m_pToggleGoList) {
        Rectangle& flag = Rectangle::Of(*filled->Parent());
        // With five flags on a width of 350, room is 70 and a flag gets 62; on 400 room is 80 and
        // the limit of 68 holds.
        const float room = flag.ParentRectangle()->Size().x / static_cast<float>(m_pToggleGoList.size());
        flag.SetSizeDelta({std::min(kWidest, room - kApart), flag.SizeDelta().y});
    }
}

// Open fields first, then what has walls, then chance.
void LevelSelectPanel::ListLevels() {
    m_pLevelSelectContainerList.clear();
    // One pass for each kind of ground gives the order; within a kind the order of the table
    // stays. Places on other ground are left out.
    for (const EBattleground ground : {EBattleground::Field, EBattleground::Siege}) {
        for (const SceneFacts& scene : AllSceneFacts()) {
            if (!scene.m_bIsOffered || scene.m_eGround != ground) continue;
            m_pLevelSelectContainerList.push_back({Picture(scene.m_sPicture), scene.m_sScene});
        }
    }
    // Added whatever the table holds, so the list is never empty after this and Browse doesn't
    // divide by 0.
    m_pLevelSelectContainerList.push_back({Picture("Cards"), ""});  // any of them
}

void LevelSelectPanel::WriteLabels() {
    m_pLeftText->SetText(TextTable::NextLevel);
    m_pRightText->SetText(TextTable::PreviousLevel);
    m_pPanelNameText->SetText(TextTable::LevelSelection);
    SetText(m_pAdUnLockLevelText, TextTable::Unlock);
    for (size_t team = 0; team < m_pTeams.size(); ++team) {
        const Army& army = m_pTeams[team];
        army.m_pCountText->SetText(TextTable::FighterCounts[team]);
        army.m_pCharacterType.m_pText->SetText(TextTable::TroopTypes[team]);
        for (size_t gear = 0; gear < army.m_pItemTypes.size(); ++gear) {
            army.m_pItemTypes[gear].m_pText->SetText(kGear[gear].m_sLabels[team]);
        }
        for (const Choice& magic : army.m_pMagics) magic.m_pText->SetText(TextTable::TeamSkills[team]);
    }
}

void LevelSelectPanel::Browse(int step) {
    const int count = static_cast<int>(m_pLevelSelectContainerList.size());
    // Adding count keeps the sum from going below 0, where % would give a negative index. Of 6
    // places, a step back from 0 gives (0 - 1 + 6) % 6 = 5, and a step on from 5 gives 0.
    m_iLevelIndex = (m_iLevelIndex + step + count) % count;
    RefreshLevel();
}

void LevelSelectPanel::RefreshLevel() {
    const LevelSelectContainer& level = m_pLevelSelectContainerList.at(static_cast<size_t>(m_iLevelIndex));
    m_pSceneImage->SetPicture(level.m_pSprite);
    // Each listed scene needs a name in this table, the last entry too, or at() throws.
    m_sNameText->SetText(SceneDataManager::Instance()->m_pSceneNameDict.at(level.m_sSceneName));
    GameManager::Instance->m_sSceneNameForShow = level.m_sSceneName;
    const LevelUnlocks& locks = PlayerProfile::Instance().m_pADLevelDict;
    const auto lock = locks.find(level.m_sSceneName);
    // A place that isn't in the table is open. With an unlock count of 3, it is locked at 2 and
    // open at 3.
    const bool isLocked = lock != locks.end() && lock->second.m_iADCurrentCount < lock->second.m_iADUnlockCount;
    m_pAdUnLockLevelGo->SetActive(isLocked);
}

void LevelSelectPanel::OnDifficultyChanage(Object* toggle) {
    // A toggle that is off changes nothing, so the degree stays that of the last one switched on.
    if (!toggle->GetComponent<Toggle>()->IsOn()) return;
    // A name such as Flag_3 gives 3. Without a number behind the first "_" this throws.
    s_iDifficulty = ParseInt(SplitBy(toggle->Name(), "_").at(1)).value();
    // The two add up to 6: degree 0 gives 5 to the player and 1 to the rival, degree 2 gives 3 to
    // each, degree 4 gives 1 and 5.
    StaticInfo::PlayerHPAdjustment = static_cast<float>(kMostDifficult + 1 - s_iDifficulty);
    StaticInfo::RivalHPAdjustment = static_cast<float>(s_iDifficulty + 1);
    for (size_t i = 0; i < m_pToggleGoList.size(); ++i) {
        m_pToggleGoList[i]->SetActive(s_iDifficulty >= static_cast<int>(i));
    }
}

void LevelSelectPanel::OnResetValue() {
    m_pTankCountInputField->SetText("");
    if (m_pRoundEndTimeInputField) m_pRoundEndTimeInputField->SetText(TextTable::DefaultSeconds);
    for (Army& army : m_pTeams) {
        army.m_pCountInputField->SetText("");
        army.m_pCharacterType.m_pDropdown->SetValue(0);
        for (Choice& gear : army.m_pItemTypes) gear.m_pDropdown->SetValue(0);
        for (Choice& magic : army.m_pMagics) magic.m_pDropdown->SetValue(0);
    }
}

void LevelSelectPanel::OnAdUnLockLevel() {
    AdManager::Instance()->ShowRewardedAdDelayed(1, AdRewardType::UnLockLevel);
}

void LevelSelectPanel::DisablePanel() {
    UIBase::DisablePanel();
    // Comes before Confirm, so that the game has the choices by the time the lobby goes on.
    TakeOver();
    GameManager& game = *GameManager::Instance;
    game.m_eMatchConditionFinish = game.m_eSubConditionFinish = EMatchConditionFinish::KillAll;
    Lobby::Instance()->Confirm();
}

// What is shown counts, also where it leaves the choice to the game.
void LevelSelectPanel::TakeOver() {
    GameManager& game = *GameManager::Instance;
    game.m_iLevelSelectTankCount = ParseInt(m_pTankCountInputField->GetText()).value_or(0);
    // Arrays by team. A count field without a number leaves the game's present count, whereas the
    // tank count above falls to 0.
    int* counts[] = {&game.m_iLevelSelectTeamACount, &game.m_iLevelSelectTeamBCount};
    ECharacterType* troops[] = {&game.m_eLevelSelectTeamACharacterType, &game.m_eLevelSelectTeamBCharacterType};
    for (size_t team = 0; team < m_pTeams.size(); ++team) {
        const Army& army = m_pTeams[team];
        *counts[team] = ParseInt(army.m_pCountInputField->GetText()).value_or(*counts[team]);
        *troops[team] = Troops().At(army.m_pCharacterType.m_pDropdown->Value());
        for (size_t gear = 0; gear < army.m_pItemTypes.size(); ++gear) {
            // The pointer to a member picks the field: gear 3 and team 1 write
            // m_eLevelSelectHeadItemTypeTeamB.
            game.*kGear[gear].m_pChoice[team] = GearOf(gear).At(army.m_pItemTypes[gear].m_pDropdown->Value());
        }
        for (size_t i = 0; i < army.m_pMagics.size(); ++i) {
            game.*kMagics[team][i] = Magics().At(army.m_pMagics[i].m_pDropdown->Value());
        }
    }
}

}  // namespace brakken
