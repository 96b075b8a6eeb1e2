/*
 * Runs the HUD's own frame, from naming its parts to fading it in. OnCreate writes the labels and
 * puts the buttons in their places, and OnFirstFrame makes everything invisible. Update then waits
 * until there is a player in a started match; the frame that finds him only picks the buttons for
 * the scene and sets m_bInit. That flag is what Fade, called from LateUpdate, takes as its goal,
 * and later Updates read the stick and bring the player's state up to date.
 */
#include "game/player/ui/InGamePanel.h"

#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchPad.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/WhichScene.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/player/ui/HudPlaces.h"
#include "game/player/ui/UIManager.h"
#include "game/player/ui/WorldLabels.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"

namespace brakken {

namespace {

// Ties a name to the member that it fills. The pointer to member names a field without a panel, so
// one constant table can serve Describe, which has no object at hand.
struct ButtonField {
    std::string_view m_sName;
    Ref<SmartButton> InGamePanel::*m_pButton;
};
// A new button needs a line here as well as its field in the header, since Describe gets the
// single buttons from this table alone. The slots of the backpack are a list and are named there.
constexpr ButtonField kButtons[] = {
    {"ButtonA", &InGamePanel::m_pButtonA},
    {"ButtonB", &InGamePanel::m_pButtonB},
    {"ButtonC", &InGamePanel::m_pButtonC},
    {"ButtonD", &InGamePanel::m_pButtonD},
    {"ButtonE", &InGamePanel::m_pButtonE},
    {"ButtonF", &InGamePanel::m_pButtonF},
    {"ButtonG", &InGamePanel::m_pButtonG},
    {"ButtonH", &InGamePanel::m_pButtonH},
    {"ButtonI", &InGamePanel::m_pButtonI},
    {"ButtonJ", &InGamePanel::m_pButtonJ},
    {"ButtonK", &InGamePanel::m_pButtonK},
    {"ButtonL", &InGamePanel::m_pButtonL},
    {"ButtonM", &InGamePanel::m_pButtonM},
    {"ButtonN", &InGamePanel::m_pButtonN},
    {"ButtonO", &InGamePanel::m_pButtonO},
    {"ButtonP", &InGamePanel::m_pButtonP},
    {"ButtonQ", &InGamePanel::m_pButtonQ},
    {"ButtonR", &InGamePanel::m_pButtonR},
    {"ButtonAA", &InGamePanel::m_pButtonAA},
    {"ButtonAB", &InGamePanel::m_pButtonAB},
    {"ButtonAC", &InGamePanel::m_pButtonAC},
    {"ButtonAD", &InGamePanel::m_pButtonAD},
    {"ButtonAE", &InGamePanel::m_pButtonAE},
    {"ButtonAF", &InGamePanel::m_pButtonAF},
    {"ButtonAG", &InGamePanel::m_pButtonAG},
    {"ButtonAH", &InGamePanel::m_pButtonAH},
    {"CityInfoButton", &InGamePanel::m_pCityInfoButton},
    {"WorkTableButton", &InGamePanel::m_pWorkTableButton},
};

// m_sPart is a path below m_pRootContainer, with a slash between parent and child.
struct Label {
    std::string_view m_sPart, m_sText;
};
// The path must end at the object that has the Text itself: for "ButtonN" that is the button, for
// "CityInfoButton/Label" a child of it.
constexpr Label kLabels[] = {
    {"ButtonN", TextTable::Commands},
    {"ButtonO", TextTable::Backpack},
    {"ButtonQ", TextTable::Quests},
    {"ButtonR", TextTable::Leave},
    {"CityInfoButton/Label", TextTable::TownInfo},
    {"WorkTableButton/Label", TextTable::Build},
    {"ChallengeBossButton/Label", TextTable::ChallengeBoss},
    {"CustomInputReset", TextTable::ResetInput},
    {"CustomInputConfirm", TextTable::InputDone},
    {"CommandTakers/Taker_All", TextTable::Everyone},
    {"CommandTakers/Taker_Infantry", TextTable::Infantry},
    {"CommandTakers/Taker_Archer", TextTable::Archers},
    {"CommandTakers/Taker_Cavalry", TextTable::Cavalry},
    {"Commands/Command_Assault", TextTable::Assault},
    {"Commands/Command_FollowMe", TextTable::FollowMe},
    {"Commands/Command_Stand", TextTable::Stand},
    {"Commands/Command_StopAssault", TextTable::StopAttacking},
    {"Commands/Command_Square", TextTable::SquareFormation},
    {"Commands/Command_Line", TextTable::LineFormation},
    {"Commands/Command_VFormation", TextTable::VFormation},
    {"Commands/Command_Cure", TextTable::Cure},
    {"Commands/Command_Gather", TextTable::Gather},
    {"Commands/Command_CutTree", TextTable::CutTrees},
    {"Commands/Command_MineOre", TextTable::MineOre},
    {"Commands/Command_None", TextTable::Nothing},
};

}  // namespace

void InGamePanel::Describe(Fields& f) {
    using P = InGamePanel;
    for (const ButtonField& field : kButtons) f(field.m_sName, field.m_pButton);
    f("FixedJoystick", &P::m_pFixedJoystick);
    f("ButtonSlots", &P::m_pButtonSlotList);
    f("RootContainer", &P::m_pRootContainer);
    f("CharacterHeadUIRoot", &P::m_pCharacterHeadUIRoot);
    f("HealthBarImage", &P::m_pHealthBarImage);
    f("OverHealthBarImage1", &P::m_pOverHealthBarImage1);
    f("OverHealthBarImage2", &P::m_pOverHealthBarImage2);
    f("ManaBarImage", &P::m_pManaBarImage);
    f("HungerImage", &P::m_pHungerImage);
    f("ThirstImage", &P::m_pThirstImage);
    f("ReloadTickerImage", &P::m_pReloadTickerImage);
    f("PeriodText", &P::m_pPeriodText);
    f("HeadHitGo", &P::m_pHeadHitGo);
    f("NormalCrosshair", &P::m_pNormalCrosshair);
    f("AimCrosshair", &P::m_pAimCrosshair);
    f("MagicCDImages", &P::m_pMagicCDImageList);
    f("SilenceSprite", &P::m_pSilenceSprite);
    f("QuestGo", &P::m_pQuestGo);
    f("QuestText", &P::m_pQuestText);
    f("QuestMark", &P::m_pQuestMarkRectTransform);
    f("QuestMarkText", &P::m_pQuestMarkText);
    f("CustomInputScaleSlider", &P::m_pCustomInputScaleSlider);
    f("CustomInputResetButton", &P::m_pCustomInputResetButton);
    f("CustomInputConfirmButton", &P::m_pCustomInputConfirmButton);
    f("CommandRoot", &P::m_pCommandRoot);
    f("CommandTakerRoot", &P::m_pCommandTakerRoot);
}

void InGamePanel::OnCreate() {
    SingletonComponent::OnCreate();
    // A panel that isn't the instance stops here, so it neither takes its own places for the
    // defaults nor moves anything.
    if (!IsInstance()) return;
    constexpr size_t kSilencedButtons = 6;
    // Takes the first six skill buttons that exist. An empty one is passed over without being
    // counted, so with the second of eight missing the list holds the images of 1, 3, 4, 5, 6 and
    // 7: an index into it is not always the number of a skill.
    for (const SmartButton* button : MagicButtons()) {
        if (!button || m_pMagicImageList.size() == kSilencedButtons) continue;
        m_pMagicImageList.emplace_back(button->GetObject().GetComponent<Image>());
    }
    for (const Label& label : kLabels) {
        const Transform* part = m_pRootContainer->GetTransform().Find(label.m_sPart);
        // A path that leads nowhere is passed over, but a part that is found must have a Text.
        if (part) part->GetObject().GetComponent<Text>()->SetText(label.m_sText);
    }
    m_pHeadHitActionClock = std::make_unique<ActionClock<>>([this] { m_pHeadHitGo->SetActive(false); });
    // The defaults have to be taken first, while the parts still stand where the scene put them.
    // After Apply the player's own arrangement would be taken for the default.
    HudPlaces::Instance().CaptureDefault();
    HudPlaces::Instance().Apply();
}

void InGamePanel::OnFirstFrame() {
    m_bInit = false;
    // Fade writes the opacity only when it changes, so the starting value of 0 must be set here,
    // or the HUD would be seen in full until the match begins.
    Rectangle::Of(*m_pRootContainer).SetAppearance({.m_fOpacity = m_fOpacity});
    HudPlaces::m_bIsEditing = false;  // a battle may end before the player is done
    // ShowSceneButtons doesn't bring this one back; it can only hide it once more.
    if (m_pButtonR && GameManager::Instance->m_bCombat) m_pButtonR->GetObject().SetActive(false);
}

void InGamePanel::Update() {
    const Match* match = Match::Instance();
    Role* player = Player();
    if (!m_bInit) {
        // The player is tested first because match is read unchecked: this counts on there being a
        // match whenever Player() gives a role.
        if (!player || match->m_eMatchState != EMatchState::Start) return;
        ShowSceneButtons();
        m_bInit = true;
        return;
    }
    // These two run even when the player is gone; what follows the test needs his role.
    ReadMoveAxis();
    RefreshReloadTicker();
    if (!player) return;
    RefreshNeeds(*player);
    RefreshCoolDowns(*player);
    MarkHeldSlot(*player);
}

// The search for something to use takes the label off button K and writes it again within a frame.
void InGamePanel::LateUpdate() {
    // HideButtonK only lowers the flag, so the old text stays until this point and is wiped again
    // in each frame in which nothing is offered. A ShowButtonK later in the same frame raises the
    // flag in time and nothing is wiped.
    if (m_pButtonK && !m_bActiveButtonK) {
        m_pButtonK->GetText()->SetText("");
        m_pButtonK->GetText()->SetColor({});  // of its hand
    }
    Fade();
    GiveWayToOrders();
    PlaceLabels();
}

// It appears once the match has begun.
void InGamePanel::Fade() {
    constexpr float kSeconds = 0.25f;
    const float opacity = m_bInit ? 1 : 0;
    if (opacity == m_fOpacity) return;
    // A full change takes a quarter of a second: at 60 frames a second each step is about 0.067,
    // so some 15 frames. The step stops at the goal, which lets the exact comparison above end the
    // work.
    m_fOpacity = MoveTowards(m_fOpacity, opacity, FrameTime::m_fDeltaTime / kSeconds);
    Rectangle::Of(*m_pRootContainer).SetAppearance({.m_fOpacity = m_fOpacity});
}

// In a battle there is nothing to do for a town, and on the map nobody takes orders, strikes, rolls or jumps.
void InGamePanel::ShowSceneButtons() {
    const bool isCombat = GameManager::Instance->m_bCombat;
    const auto show = [](const Ref<SmartButton>& button, bool active) {
        if (button) button->GetObject().SetActive(active);
    };
    // Missing only on the map outside a battle.
    show(m_pButtonO, isCombat || !IsOnLargeMap());
    show(m_pCityInfoButton, !isCombat && GameManager::Instance->m_eTown != ETown::None);  // not every place is one
    show(m_pWorkTableButton, !isCombat && !IsOnLargeMap());
    show(m_pButtonQ, !isCombat);
    if (!IsOnLargeMap()) return;
    // This must come after the lines above, as it overrules them: the button for the town may just
    // have been switched on because a town is set.
    for (const Ref<SmartButton>& button : {m_pButtonA, m_pButtonC, m_pButtonD, m_pButtonE, m_pButtonF, m_pButtonH,
                                           m_pButtonN, m_pButtonR, m_pCityInfoButton}) {
        show(button, false);
    }
}

void InGamePanel::ShowSettingPanel() {
    UIManager::Instance()->ShowSurface(PanelType::SettingPanel);
}

}  // namespace brakken
