// Of InGamePanel: orders to the soldiers of a team.
#include "engine/text/Format.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchPad.h"
#include "game/characters/Role.h"
#include "game/core/GameManager.h"
#include "game/data/StaticInfo.h"
#include "game/items/Item.h"
#include "game/match/Match.h"
#include "game/text/GameTexts.h"
#include "game/text/HudTexts.h"
#include "game/ui/HudRoom.h"
#include "game/ui/InGamePanel.h"
#include "game/ui/UIManager.h"

#include <algorithm>

namespace brakken {

namespace {

// Joins kinds into one mask. It relies on each kind having a bit of its own, as m_iCommand holds
// several orders at once.
constexpr int Bits(std::initializer_list<CommandKind> kinds) {
    int bits = 0;
    for (const CommandKind kind : kinds) bits |= static_cast<int>(kind);
    return bits;
}
constexpr int kFormations = Bits({CommandKind::Square, CommandKind::Line, CommandKind::VFormation});
// Where and how to stand or walk. These shut each other out, as none of them keeps another in
// kOrders.
constexpr int kWays = kFormations | Bits({CommandKind::FollowMe, CommandKind::Stand});
constexpr float kThreeLines = 700;  // units that a screen needs for them
constexpr int kHoldFire = Bits({CommandKind::StopAssault});

// An order ends all earlier ones but those that go with it.
struct Order {
    CommandKind m_eKind;
    int m_iKept;
};
// The second value is the mask of earlier orders that survive. Square followed by StopAssault
// leaves both, and Assault after that wipes both out. The sequence matters: Assault and then Cure
// leaves the two together, while Cure and then Assault leaves Assault alone. A new kind needs a
// row here, or WithOrder ignores it.
constexpr Order kOrders[] = {
    {CommandKind::Assault, 0},
    {CommandKind::FollowMe, kHoldFire},
    {CommandKind::Stand, kHoldFire},
    {CommandKind::Gather, 0},
    {CommandKind::StopAssault, kWays | Bits({CommandKind::Gather})},
    {CommandKind::Cure, kWays | Bits({CommandKind::Assault})},
    {CommandKind::CutTree, 0},
    {CommandKind::MineOre, 0},
    {CommandKind::Square, kHoldFire},
    {CommandKind::Line, kHoldFire},
    {CommandKind::VFormation, kHoldFire},
};

// A kind without a row leaves the bits as they were. None is such a kind, which KindOfButton gives
// for a name it can't read.
int WithOrder(int bits, CommandKind kind) {
    const auto order = std::ranges::find(kOrders, kind, &Order::m_eKind);
    return order == std::end(kOrders) ? bits : (bits & order->m_iKept) | static_cast<int>(kind);
}

// Whatever isn't one of the three kinds is spoken to as everyone, just as OnCommand then calls the
// whole team.
std::string_view TakerText(SpecialCharacterKind taker) {
    switch (taker) {
        case SpecialCharacterKind::Infantry:
            return TextTable::InfantryOrdered;
        case SpecialCharacterKind::Cavalry:
            return TextTable::CavalryOrdered;
        case SpecialCharacterKind::Archer:
            return TextTable::ArchersOrdered;
        default:
            return TextTable::EveryoneOrdered;
    }
}

// Heroes count by what they do just now.
bool Takes(const Character& character, SpecialCharacterKind taker) {
    const SpecialCharacterKind kind = character.m_pInitialData->m_eSpecialCharacter;
    // Soldiers belong to their kind by their record, whatever they hold or ride; the tests below
    // are for heroes.
    if (kind == taker) return true;
    if (kind != SpecialCharacterKind::Hero) return false;
    if (taker == SpecialCharacterKind::Cavalry) return static_cast<bool>(character.m_pDrivable);
    if (taker != SpecialCharacterKind::Archer) return true;
    const Item* item = character.m_pAcitveItem.Get();
    // Among archers a hero counts only on foot and with a throwing or shooting item active. Empty
    // hands don't do, and in the saddle he goes with the cavalry.
    return !character.m_pDrivable && item && HasAnyFlag(item->m_iRootItemType, StaticInfo::PrimaryThrowMask);
}

// "x_Assault"
template <class Kind>
Kind KindOfButton(const Object& button) {
    // "x_Infantry" is split into "x" and "Infantry", and the second word is looked up in the enum.
    // No underscore, or a word that the enum lacks, gives None.
    const auto words = SplitBy(button.Name(), "_");
    const auto kind = words.size() > 1 ? ParseEnum<Kind>(words[1]) : std::nullopt;
    return kind.value_or(Kind::None);
}

}  // namespace

// Signs that shine through orders can't be told from them.
void InGamePanel::GiveWayToOrders() {
    const Object* orders = nullptr;
    for (const Ref<Object>& root : {m_pCommandTakerRoot, m_pCommandRoot}) {
        if (root->IsActiveSelf()) orders = root.Get();
    }
    // The flag remembers that buttons may be faded. So the first call after the orders have closed
    // still runs and makes them visible again, and later calls stop here.
    if (!orders && !m_bGivesWay) return;
    m_bGivesWay = orders;
    std::vector<SmartButton*> buttons;
    m_pRootContainer->GetAllInChildren(buttons, false);
    for (const SmartButton* button : buttons) {
        Rectangle& place = button->GetRectangle();
        const bool isCovered = orders && Overlap(place, *orders->GetComponent<Rectangle>());
        // Only the opacity changes; whether a button is active stays with the code that switches
        // it.
        place.SetAppearance({.m_fOpacity = isCovered ? 0.0f : 1.0f});
    }
}

void InGamePanel::ShowCommandTakers() {
    // One button opens and closes: if either step is on the screen, both go away, and the next
    // press begins again with who is meant.
    const bool isOpen = m_pCommandTakerRoot->IsActiveSelf() || m_pCommandRoot->IsActiveSelf();
    m_pCommandTakerRoot->SetActive(!isOpen);
    m_pCommandRoot->SetActive(false);
}

void InGamePanel::OnCommandTakerButton(Object* button) {
    OnCommandTaker(KindOfButton<SpecialCharacterKind>(*button), Match::Instance()->m_ePlayerTeam);
}

void InGamePanel::OnCommandTaker(SpecialCharacterKind kind, Team team) {
    // Kept before the team is looked at, because OnCommand reads it for the computer's teams too.
    // What follows concerns only the player's screen.
    m_eCommandTaker = kind;
    if (team != Match::Instance()->m_ePlayerTeam) return;
    m_pCommandTakerRoot->SetActive(false);
    // On lower ones they would reach down to the buttons that one fights with.
    m_pCommandRoot->GetComponent<LayoutGroup>()->SetPerLine(Canvas::ScreenSize().y < kThreeLines ? 6 : 4);
    m_pCommandRoot->SetActive(true);
    // They answer at once, whatever news there was before.
    UIManager::Instance()->ShowPopMessage(Format(TakerText(kind), TextTable::AwaitOrders), 2, true);
}

void InGamePanel::OnCommandButton(Object* button) {
    // The words on the button become the name of the order in the message; a button without a text
    // gives an empty one.
    const Text* label = button->GetInChildren<Text>();
    OnCommand(KindOfButton<CommandKind>(*button), Match::Instance()->m_ePlayerTeam,
              label ? std::string_view(label->GetText()) : std::string_view());
}

void InGamePanel::OnCommand(CommandKind kind, Team team, std::string_view label) {
    Match& match = *Match::Instance();
    const SpecialCharacterKind taker = m_eCommandTaker;
    // Any other taker, None included, means the whole team.
    const bool isOneKind = taker == SpecialCharacterKind::Infantry || taker == SpecialCharacterKind::Archer ||
                           taker == SpecialCharacterKind::Cavalry;
    std::vector<Character*> takers;
    if (isOneKind) {
        for (Character* character : match.m_pAllCharacterDict[team]) {
            if (Takes(*character, taker)) takers.push_back(character);
        }
    } else {
        takers = match.RefreshUsableCharacterList(team, true, false);
    }

    // All are then as the first one is.
    const int bits = takers.empty() ? 0 : WithOrder(takers.front()->m_iCommand, kind);
    for (Character* character : takers) character->m_iCommand = bits;
    // The order is still stored; the refusal only changes what the player reads.
    const bool isRefused = kind == CommandKind::CutTree && GameManager::Instance->m_bCombat;
    if (isRefused) UIManager::Instance()->ShowPopMessage(TextTable::NobodyCutsTreesInCombat, 2, true);

    auto& ids = match.m_pCommandTakerIdDict[team];
    ids.clear();
    // Has to come before the next line, which moves the list away. The ids hold only the takers of
    // the team's latest order, while the lists are kept for each kind, so an earlier order of
    // another kind keeps its own.
    for (const Character* character : takers) ids.insert(character->m_iId);
    match.m_pCommandTakerDict[team][kind] = std::move(takers);

    if (team != match.m_ePlayerTeam) return;
    m_pCommandRoot->SetActive(false);
    // After a refusal this message doesn't push itself forward, or it would take the place of the
    // one that explains it.
    UIManager::Instance()->ShowPopMessage(Format(TakerText(taker), label), 2, !isRefused);
}

}  // namespace brakken
