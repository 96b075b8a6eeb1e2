/*
 * Shows the player, his partners and his soldiers in one list and carries out what can be done
 * with them. RebuildDataList copies the saved characters and then the army into rows, so a
 * soldier's row leads back to his army entry once IndexOffset() is subtracted. The button
 * operations change the save data, not the rows, and normally end in Finish, which hides the
 * details, rebuilds the rows and saves. Which buttons are offered, and what a tap does, depends on
 * whether the tavern or the garrison panel is open.
 */
#include "game/player/roster/PartnerPanel.h"

#include "engine/text/Format.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/match/Player.h"
#include "game/player/roster/DeployArmyPanel.h"
#include "game/player/roster/Soldiers.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"
#include "game/tables/text/HudTexts.h"
#include "game/tables/text/MenuTexts.h"
#include "game/world/rounds/MatchSave.h"

#include <algorithm>

namespace brakken {

namespace {

bool IsHero(ECharacterType type) {
    return RecordOf(type).m_eSpecialCharacter == SpecialCharacterKind::Hero;
}

// The fraction is cut off, not rounded: a price of 99 gives 29.7, so 29 coins.
int Pay(ECharacterType type) {
    return static_cast<int>(static_cast<float>(RecordOf(type).m_iPrice) * 0.3f);
}

// Whoever can't pay gets told.
bool PayExperience(int cost) {
    PlayerProfile& profile = PlayerProfile::Instance();
    if (profile.m_iArmyExp < cost) {
        News::Tell(TextTable::NotEnoughExperience);
        return false;
    }
    profile.SetArmyExp(profile.m_iArmyExp - cost);
    return true;
}

// In a match he leaves at once.
void Dismiss(int id) {
    PersistManager& persist = *PersistManager::Instance();
    // The role goes first, while the record with his id still exists. If no role is found, only
    // the record is removed.
    if (Role* role = FindSavedRole(id)) LeaveForGood(*role);
    persist.RemoveCharacterPersist(id);
}

bool IsOpen(PanelType type) {
    return UIManager::Instance()->UIBaseIsActive(type);
}

}  // namespace

void PartnerPanel::ShowPartnerPanel() {
    UIManager::Instance()->ShowSurface(PanelType::PartnerPanel);
}

std::string_view PartnerPanel::Title() const {
    return TextTable::Team;
}

// The list is handed over before the base class starts. The background panels hidden here come
// back in OnClose, so the two must stay paired.
void PartnerPanel::InitArgs(const PanelArgs& args) {
    SetScrollData(m_pPartnerDataList, 1);
    UIManager::Instance()->ActiveAllBGPanel(false);
    CharacterContainer::InitArgs(args);
}

void PartnerPanel::OnClose() {
    CharacterContainer::OnClose();
    UIManager& ui = *UIManager::Instance();
    ui.ActiveAllBGPanel(true);
    ui.CloseActiveUIBase(PanelType::TavernPanel);
    ui.CloseActiveUIBase(PanelType::DeployArmyPanel);
}

// The army hangs on the first saved character, and at(0) throws when there is none. This is a
// reference into the save itself, so writing through it changes the saved army directly.
std::vector<ECharacterType>& PartnerPanel::Soldiers() const {
    return PersistManager::Instance()->m_pCharacterPersistList.at(0)->FlLi;
}

// Soldiers must come last and in the order of Soldiers(): OnDisband and ChosenSoldier turn row
// numbers into army positions by subtraction alone.
void PartnerPanel::RebuildDataList() {
    m_pPartnerDataList.clear();
    for (const auto& character : PersistManager::Instance()->m_pCharacterPersistList) {
        if (IsPlayerOrMateId(character->m_iId)) {
            m_pPartnerDataList.push_back({character->m_iId, character->m_eCharacterType});
        }
    }
    for (const ECharacterType soldier : Soldiers()) m_pPartnerDataList.push_back({PartnerData::kSoldier, soldier});
    if (Role* player = Player()) player->SetMight(player->m_pCharacterPersist.get());  // by it lords attack or flee
}

// With the player and two partners this gives 3, so row 5 is Soldiers()[2].
int PartnerPanel::IndexOffset() const {
    const auto isNoSoldier = [](const PartnerData& person) { return person.m_iId != PartnerData::kSoldier; };
    return static_cast<int>(std::ranges::count_if(m_pPartnerDataList, isNoSoldier));
}

void PartnerPanel::FillRow(PersonRow& row, int index) {
    const int id = At(index).m_iId;
    row.GetObject().SetName(id == PartnerData::kSoldier ? "Soldier" : "Partner");  // quests point at them
    const auto saved = id == PartnerData::kSoldier ? nullptr : PersistManager::Instance()->FindCharacterPersist(id);
    row.ShowState(saved && saved->Hidden ? TextTable::NotOnField : TextTable::Text());
}

void PartnerPanel::OnPerson(int index) {
    if (!IsOpen(PanelType::DeployArmyPanel)) return CharacterContainer::OnPerson(index);
    if (At(index).m_iId != PartnerData::kSoldier) return News::Tell(TextTable::CannotStorePlayerOrHero);
    MoveToGarrison(index);
}

// A click takes one of his type; which one makes no difference.
void PartnerPanel::MoveToGarrison(int index) {
    // A copy of the type, since erase makes the iterator useless before push_back needs the value.
    const ECharacterType type = At(index).m_eCharacterType;
    std::vector<ECharacterType>& army = Soldiers();
    const auto found = std::ranges::find(army, type);
    if (found == army.end()) return;
    army.erase(found);
    PersistManager::Instance()->FindCurrentTownPersist().FlLi.push_back(type);
    Rebuild();
    auto* garrison = UIManager::Instance()->GetActiveUIBase<DeployArmyPanel>(PanelType::DeployArmyPanel);
    if (garrison) garrison->Rebuild();
}

// Somebody must be shown, since At(-1) throws; PeopleList calls this only then. The order of the
// cases matters: the player comes first and gets no buttons, and with the tavern open a partner
// can be sold even if he is a hero, who could otherwise only be disbanded.
void PartnerPanel::RefreshDetail() {
    using D = CharacterDetailSubPanel;
    const int index = ShownIndex();
    const PartnerData& person = At(index);
    const bool isSoldier = person.m_iId == PartnerData::kSoldier;
    Detail().ShowPrice(RewardKind::Coin, Format(TextTable::SellFor, Pay(person.m_eCharacterType)));
    if (index == 0) {
        Detail().ShowActions({});
    } else if (isSoldier && !IsHero(person.m_eCharacterType)) {
        const ECharacterType next = HigherGradeCharacter(person.m_eCharacterType);
        Detail().ShowActions({D::kUpGrade, D::kSameTypeUpGrade, D::kChangeTo, D::kSameTypeChangeTo});
        // Getting the same type back counts as no way up, whatever the experience.
        const bool canRise = next != person.m_eCharacterType;
        Detail().ShowMeansFor(D::kUpGrade, canRise && PlayerProfile::Instance().m_iArmyExp >= RecordOf(next).m_iExp);
    } else if (!isSoldier && IsOpen(PanelType::TavernPanel)) {
        Detail().ShowActions({D::kBuyOrSale});
    } else if (IsHero(person.m_eCharacterType)) {
        Detail().ShowActions({D::kDisband});
    } else {
        Detail().ShowActions({});
    }
}

// What has changed is on screen and on disk at once.
void PartnerPanel::Finish(std::string_view message) {
    if (!message.empty()) News::Tell(message);
    // Hidden before the rebuild, since rows may have shifted: with row 4 removed, the kept index 4
    // would show the next person.
    Detail().Hide();
    Rebuild();
    UIManager::Instance()->RefreshUIBase(PanelType::TavernPanel);  // each partner makes the next one dearer
    PersistManager::Instance()->SaveAll(true);
}

void PartnerPanel::OnBuyOrSale() {
    const int index = ShownIndex();
    // Index -1 is nobody and 0 is the player; neither can be sold.
    if (!IsInventoryUsable() || index <= 0 || At(index).m_iId == PartnerData::kSoldier) return;
    const PartnerData sold = At(index);
    PlayerProfile& profile = PlayerProfile::Instance();
    profile.AddCoins(Pay(sold.m_eCharacterType));
    Dismiss(sold.m_iId);
    if (SoundManager* sounds = SoundManager::Instance()) sounds->PlaySell();
    Finish(TextTable::Sold);
}

void PartnerPanel::OnDisband() {
    const int index = ShownIndex();
    if (!IsInventoryUsable() || index <= 0) return;
    if (At(index).m_iId == PartnerData::kSoldier) {
        Soldiers().erase(Soldiers().begin() + (index - IndexOffset()));
    } else {
        Dismiss(At(index).m_iId);
    }
    Finish(TextTable::Disbanded);
}

// The entry of the army that is shown in full; none for others, and while nothing can be done.
ECharacterType* PartnerPanel::ChosenSoldier() {
    // Nobody shown gives -1 minus the offset, which is negative like the rows of partners, so one
    // test covers both. The pointer leads into the army and holds only until that vector grows or
    // shrinks.
    const int soldier = ShownIndex() - IndexOffset();
    return IsInventoryUsable() && soldier >= 0 ? &Soldiers().at(static_cast<size_t>(soldier)) : nullptr;
}

void PartnerPanel::OnUpGrade() {
    ECharacterType* soldier = ChosenSoldier();
    if (!soldier) return;
    const ECharacterType next = HigherGradeCharacter(*soldier);
    if (!PayExperience(RecordOf(next).m_iExp)) return;
    // Compared now, since the next line overwrites the old type.
    const bool isHigher = RecordOf(*soldier).m_eGrade != RecordOf(next).m_eGrade;
    *soldier = next;
    Finish(isHigher ? TextTable::Promoted : TextTable::Text());
}

// As many as there is experience for.
void PartnerPanel::OnSameTypeUpGrade() {
    const ECharacterType* chosen = ChosenSoldier();
    if (!chosen) return;
    // Copies, because chosen points at an entry that the loop itself changes.
    const ECharacterType type = *chosen, next = HigherGradeCharacter(type);
    for (ECharacterType& soldier : Soldiers()) {
        if (soldier != type) continue;
        // With 250 experience and a cost of 100, the first two rise and the third ends the loop
        // with 50 left. Those already promoted are saved, and the details stay open.
        if (!PayExperience(RecordOf(next).m_iExp)) {
            Rebuild();
            return PersistManager::Instance()->SaveAll(true);
        }
        soldier = next;
    }
    Finish(RecordOf(type).m_eGrade != RecordOf(next).m_eGrade ? TextTable::Promoted : TextTable::Text());
}

void PartnerPanel::OnChangeTo() {
    ECharacterType* soldier = ChosenSoldier();
    if (!soldier) return;
    if (RecordOf(*soldier).m_eGrade != QualityGrade::Gray) return News::Tell(TextTable::OnlyRecruitsChangePost);
    *soldier = NextPost(*soldier);
    Finish(Format(TextTable::PostChanged, RecordOf(HigherGradeCharacter(*soldier)).m_sName));
}

void PartnerPanel::OnSameTypeChangeTo() {
    const ECharacterType* chosen = ChosenSoldier();
    if (!chosen) return;
    // A copy, because replace takes the old value by reference: given *chosen, it would compare
    // with the new type once that entry is changed, and miss the soldiers after it.
    const ECharacterType type = *chosen;
    if (RecordOf(type).m_eGrade != QualityGrade::Gray) return News::Tell(TextTable::OnlyRecruitsChangePost);
    const ECharacterType next = NextPost(type);
    std::ranges::replace(Soldiers(), type, next);
    Finish(Format(TextTable::PostChanged, RecordOf(HigherGradeCharacter(next)).m_sName));
}

}  // namespace brakken
