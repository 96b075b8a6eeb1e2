// The HUD: the player's buttons, what he sees of his state, and his orders to his people.
//
// InGamePanel.cpp has the frame, HudInput.cpp the buttons, HudInfo.cpp what is shown, HudCommands.cpp the orders,
// HudLayout.cpp how players arrange it.
#pragma once

#include "engine/ui/Button.h"
#include "game/base/core/ActionClock.h"
#include "game/base/core/Singleton.h"
#include "game/tables/data/ItemTypes.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Character;
class Image;
class Item;
class Joystick;
class Rectangle;
class Role;
class Sky;
class Slider;
struct StackItem;
class Text;

class InGamePanel : public SingletonComponent<InGamePanel> {
public:
    static constexpr int kMagicButtonCount = 8;

    static void Describe(Fields& f);
    void OnCreate() override;
    void OnFirstFrame() override;
    void Update() override;
    void LateUpdate() override;

    // The buttons act on this role from now on; each call adds to the earlier ones.
    void SetInPutListener(Role& role);
    void RemoveAllInPutListener();

    // Shows what has changed with the player. Cheap when nothing has.
    void RefreshInfo();
    void RefreshInfoHealth();
    void RefreshInfoSlot(const StackItem* stack, int index);  // none: there is no such slot
    void RefreshMagicSprite(const Character& character);

    void ShowHandSigns(const Item* item);  // what there is to press and see with this in hand, or with nothing
    void ShowPeriod(const Sky& sky);
    void SetActiveNormalCrosshair(bool active);
    void SetActiveAimCrosshair(bool active);
    void SetActiveButtonB(bool active);
    void SetActiveButtonC(bool active);
    void SetActiveButtonH(bool active);
    void SetActiveQuestMark(bool active);
    void SetActiveQuestTextGo(bool active);

    // What button K would do now.
    void ShowButtonK(std::string_view text, QualityGrade grade = QualityGrade::White);
    void HideButtonK() { m_bActiveButtonK = false; }
    bool IsButtonKShown() const { return m_bActiveButtonK; }

    // Orders: first who, then what.
    void OnCommandTakerButton(Object* button);  // named "x_Infantry"
    void OnCommandButton(Object* button);       // named "x_Assault", with the order's label on it
    void ShowCommandTakers();                   // and hides them again
    void ShowCommands(bool shown);

    // Players may arrange the buttons anew: a pressed one is chosen, drags move it, a slider sizes it.
    void StartCustomInput();
    void OnCustomInputScaleChanged(float value);
    void OnCustomInputResetButton();
    void OnCustomInputConfirmButton();

    void ShowSettingPanel();

    bool m_bInit = false;  // has seen the player in a started match
    Vec2 m_vAxis{0};

    Ref<Joystick> m_pFixedJoystick;
    Ref<SmartButton> m_pButtonA, m_pButtonB, m_pButtonC, m_pButtonD, m_pButtonE, m_pButtonF, m_pButtonG, m_pButtonH,
        m_pButtonI, m_pButtonJ, m_pButtonK, m_pButtonL, m_pButtonM, m_pButtonN, m_pButtonO, m_pButtonP, m_pButtonQ,
        m_pButtonR;
    Ref<SmartButton> m_pButtonAA, m_pButtonAB, m_pButtonAC, m_pButtonAD, m_pButtonAE, m_pButtonAF, m_pButtonAG,
        m_pButtonAH;                                  // skills
    std::vector<Ref<SmartButton>> m_pButtonSlotList;  // Z, Y, X and so on: the first slots of the backpack
    Ref<SmartButton> m_pCityInfoButton, m_pWorkTableButton;

    Ref<Object> m_pRootContainer;  // all that is hidden behind panels
    Ref<Transform> m_pCharacterHeadUIRoot;
    Ref<Image> m_pHealthBarImage, m_pOverHealthBarImage1, m_pOverHealthBarImage2, m_pManaBarImage;
    Ref<Text> m_pPeriodText;
    Ref<Object> m_pHeadHitGo;  // shown for a moment when the player hits a head
    std::unique_ptr<ActionClock<>> m_pHeadHitActionClock;

    // Whoever silences the player puts this on all of these; RefreshMagicSprite brings the skills' own signs back.
    std::vector<Ref<Image>> m_pMagicImageList;
    Picture m_pSilenceSprite;

    Ref<Object> m_pQuestGo;
    Ref<Text> m_pQuestText, m_pQuestMarkText;
    Ref<Rectangle> m_pQuestMarkRectTransform;

private:
    friend class HudLayoutEditor;
    void ShowSceneButtons();
    void Fade();
    void GiveWayToOrders();
    void ShowEditorButtons(bool active);
    void PlaceScaleSlider();
    void ReadMoveAxis();
    void RefreshReloadTicker();
    void RefreshNeeds(const Role& player);
    void RefreshCoolDowns(const Role& player);
    void MarkHeldSlot(const Role& player);
    std::array<SmartButton*, kMagicButtonCount> MagicButtons() const;

    Ref<Object> m_pNormalCrosshair, m_pAimCrosshair;
    Ref<Image> m_pReloadTickerImage, m_pHungerImage, m_pThirstImage;
    std::vector<Ref<Image>> m_pMagicCDImageList;  // over the skill buttons
    bool m_bActiveButtonK = false;
    float m_fOpacity = 0;  // of all but the names in the world

    Ref<Slider> m_pCustomInputScaleSlider;
    Ref<Object> m_pCustomInputResetButton, m_pCustomInputConfirmButton;

    Ref<Object> m_pCommandRoot, m_pCommandTakerRoot;
    bool m_bGivesWay = false;  // some buttons are hidden below orders
};

}  // namespace brakken
