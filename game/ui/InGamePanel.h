// The HUD: the player's buttons, what he sees of his state, and his orders to his people.
//
// InGamePanel.cpp has the frame, HudInput.cpp the buttons, HudInfo.cpp what is shown, HudCommands.cpp the orders.
#pragma once

#include "game/characters/Actions.h"
#include "game/core/ActionClock.h"
#include "game/core/Singleton.h"
#include "game/data/CharacterTypes.h"
#include "game/data/ItemTypes.h"
#include "game/data/TownTypes.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Canvas;
class Character;
class Image;
class Joystick;
class Rectangle;
class Role;
class SmartButton;
struct StackItem;
class Text;

class InGamePanel : public SingletonComponent<InGamePanel> {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnFirstFrame() override;
    void Update() override;

    // The buttons act on this role from now on; each call adds to the earlier ones.
    void SetInPutListener(Role& role);
    void RemoveAllInPutListener();

    // Shows what has changed with the player. Cheap when nothing has.
    void RefreshInfo();
    void RefreshInfoHealth();
    void RefreshInfoSlot(const StackItem* stack, int index);  // none: an empty place
    void RefreshMagicSprite(Character& character);
    void ShowSilence();  // on the skill buttons, until they are refreshed

    void SetActiveNormalCrosshair(bool active);
    void SetActiveAimCrosshair(bool active);
    void SetActiveButtonB(bool active);
    void SetActiveButtonC(bool active);
    void SetActiveButtonH(bool active);
    void SetActiveQuestMark(bool active);
    void SetActiveQuestTextGo(bool active);
    void SetActiveButtonEnterCity(bool active);
    void SetActiveCombatButton(bool active);
    void ShowHeadHit();  // for 2 seconds

    // What button K would do now.
    void ShowButtonK(std::string_view text, QualityGrade grade = QualityGrade::White);
    void HideButtonK();
    bool IsButtonKShown() const;

    // Orders: first who, then what. Leaders of the computer's side use the same two.
    void OnCommandTaker(SpecialCharacterKind kind, Team team);
    void OnCommand(CommandKind kind, Team team, std::string_view label);
    void OnCommandTakerButton(Object* button);  // named "x_Infantry"
    void OnCommandButton(Object* button);       // named "x_Assault"
    void ShowCommandTakers();

    // Buttons that open panels or lead elsewhere.
    void ShowBackPackPanel();
    void ShowSettingPanel();
    void ShowNotOpenYet();
    void ShowLeave();

    bool m_bInit = false;  // has seen the player in a started match
    Vec2 m_vAxis{0};

    Ref<Joystick> m_pFixedJoystick;
    Ref<SmartButton> m_pButtonA, m_pButtonB, m_pButtonC, m_pButtonD, m_pButtonE, m_pButtonF, m_pButtonG, m_pButtonH,
        m_pButtonI, m_pButtonJ, m_pButtonK, m_pButtonL, m_pButtonM, m_pButtonN, m_pButtonO, m_pButtonP, m_pButtonQ,
        m_pButtonR;
    Ref<SmartButton> m_pButtonAA, m_pButtonAB, m_pButtonAC, m_pButtonAD, m_pButtonAE, m_pButtonAF, m_pButtonAG,
        m_pButtonAH;                                  // skills
    std::vector<Ref<SmartButton>> m_pButtonSlotList;  // Z, Y, X and so on: the first places of the backpack
    Ref<SmartButton> m_pLargeMapBackPackPanelButton, m_pEnterCityButton, m_pCombatButton, m_pCityInfoButton,
        m_pPartnerButton, m_pWorkTableButton;
    Ref<Object> m_pCustomInputResetButton, m_pCustomInputConfirmButton;  // of the layout editor

    Ref<Canvas> m_pCanvas;
    Ref<Object> m_pRootContainer;  // all that is hidden behind panels
    Ref<Transform> m_pCharacterHeadUIRoot;
    Ref<Image> m_pHealthBarImage, m_pOverHealthBarImage1, m_pOverHealthBarImage2, m_pManaBarImage;
    Ref<Text> m_pPeriodText;

    Ref<Object> m_pQuestGo;
    Ref<Text> m_pQuestText, m_pQuestMarkText;
    Ref<Rectangle> m_pQuestMarkRectTransform;

private:
    void ReadMoveAxis();
    void RefreshReloadTicker();
    void RefreshNeeds();
    void RefreshCoolDowns();
    void ShowTownButtons();

    Ref<Object> m_pNormalCrosshair, m_pAimCrosshair;
    Ref<Object> m_pHeadHitGo;
    std::unique_ptr<ActionClock<>> m_pHeadHitActionClock;
    Ref<Image> m_pReloadTickerImage, m_pHungerImage, m_pThirstImage;
    Ref<Text> m_pButtonKText;
    std::vector<Ref<Image>> m_pMagicCDImageList;  // over the skill buttons

    Ref<Object> m_pCommandRoot, m_pCommandTakerRoot;
    SpecialCharacterKind m_eCommandTaker = SpecialCharacterKind::None;  // one for all teams
};

}  // namespace brakken
