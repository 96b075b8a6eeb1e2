// Everything that comes and goes on the screen: panels, messages, the dialog, rising numbers; and the pictures of
// items, characters and skills. It lives as long as the game.
//
// Panels: UIManager.cpp. Messages, dialog, rising numbers: UIMessages.cpp. Pictures: UIPictures.cpp.
#pragma once

#include "engine/ui/Picture.h"
#include "game/base/core/Singleton.h"
#include "game/base/core/UnitPool.h"
#include "game/player/ui/PanelArgs.h"
#include "game/player/ui/PanelType.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemTypes.h"
#include "game/tables/data/MagicTypes.h"

#include <deque>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Dialog;
class FlowText;
class Rectangle;
class Text;
class UIBase;

class UIManager : public SingletonComponent<UIManager> {
public:
    static void Describe(Fields& f);
    void Update() override;
    void Init();  // once all tables are filled: the pictures

    // Panels. Each is made when it is first shown in a scene, and stays, with all it holds, until the scene ends.
    void ShowSurface(PanelType type, const PanelArgs& args = {});  // a shown one stays as it is
    void HideSurface(PanelType type);
    void DisplaySurface(PanelType type);     // shows it again as it was
    void CloseActiveUIBase(PanelType type);  // as its close button does
    void DisableAllUIBase();                 // at once
    void RefreshUIBase(PanelType type);      // if it is shown
    bool UIBaseIsActive(PanelType type) const;
    int ActiveUICount() const;
    template <class T>
    T* GetUIBase(PanelType type) const {
        return dynamic_cast<T*>(Find(type));
    }
    template <class T>
    T* GetActiveUIBase(PanelType type) const {
        return UIBaseIsActive(type) ? GetUIBase<T>(type) : nullptr;
    }
    PanelType GetEnterUIType(std::initializer_list<PanelType> candidates) const;  // the first that is shown

    Transform* GetUIRoot();
    bool BlockUI() const;  // whether the pointer is over the interface, not the world

    // What lies behind panels: hidden while they are open.
    void ActiveInGamePanel(bool active);
    void ActiveLobbyPanel(bool active);
    static inline Ref<Object> m_pLobbyButtons;  // the lobby's, while it is there
    void ActiveAllBGPanel(bool active);
    void ActiveInGamePanelAndMinimap(bool active);
    void ActiveCharacterHeadUIRoot(bool active, float delay);

    // One line of news; others wait behind it. `force` shows it at once.
    void ShowPopMessage(std::string_view text, float time = 2, bool force = false);
    void ShowPopMessageLoopHighlight(std::string_view text, float time);  // with a red letter running through it
    const Rectangle* PopMessage() const;                                  // none unless one is on the screen

    // Without `no` there is one button; without `yes` that button closes. Empty labels are the usual ones.
    void ShowDialog(std::string_view content, std::function<void()> yes, std::function<void()> no,
                    std::string_view yesText = {}, std::string_view noText = {});
    void AskInBetween(std::string_view content, std::function<void()> yes);  // a no leads back to an open question
    void HideDialog();
    bool DialogIsActive() const;

    // A text that rises from there, in units from the middle of the screen.
    void ShowFlowText(std::string_view text, float x, float y, float lifetime);
    void ShowBeHitFlowText(float damage);  // for the blows of the player

    // Pictures, by the type itself or by the one whose model it has.
    Picture GetItemSprite(EItemType type) const;
    Picture GetAssetItemSprite(EItemType type) const;
    Picture GetCharacterSprite(ECharacterType type) const;
    Picture GetAssetCharacterSprite(ECharacterType type) const;
    Picture GetMagicSprite(MagicType magic) const;  // of the skill's family; none for some
    Picture m_pCoinSprite, m_pEmptyHandSprite;

    MonoObjectPool<FlowText> m_pFlowTextPool{"UI/FlowText"};

private:
    UIBase* Find(PanelType type) const;
    void KeepMessagesInFront();
    void PutPopMessage(std::string_view text, float time);
    void WritePopMessage(std::string_view text);
    void RunPopMessages();
    void FadePopMessage();
    void PlacePopMessage(bool isNew);
    Routine HighlightRoutine(std::string text, float time);
    Routine ReadPanels();
    Routine SwitchHeadUIRoot(bool active, float delay);

    std::vector<Ref<UIBase>> m_pActiveUI;  // those that were opened
    Ref<Transform> m_pUIRoot;
    RoutineHandle m_pHeadUIRootRoutine;

    struct QueuedPopMessage {
        std::string m_sText;
        float m_fTime;
    };
    Ref<Object> m_pPopMessage;
    Ref<Text> m_pPopMessageText, m_pPopMessageShadowText;
    std::deque<QueuedPopMessage> m_pPopMessageQueue;
    bool m_bPopMessageShowing = false;
    float m_fPopMessageTime = 0;
    float m_fPopMessageRoom = 0;  // for which it was laid out

    Dialog& GetDialog();
    Ref<Dialog> m_pDialog;
    float m_fBeHitRandom = 0;  // hits in quick succession scatter their numbers ever wider
    float m_fBeHitTime = -9999;

    std::vector<Picture> m_pItemSpriteDict, m_pCharacterSpriteDict;
};

}  // namespace brakken
