// Where the game begins and comes back to: the player's figure before the town, and the way to everything else. It is
// there exactly while the lobby scene is.
#pragma once

#include "game/base/core/Clock.h"
#include "game/base/core/Singleton.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemTypes.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Text;
class ToggleGroup;
enum class AdRewardType : uint8_t;
struct StateMachine;

// A figure on show. Types given by name stay, the others may be replaced by LoadLobbyCharacter.
struct LobbyCharacter {
    static void Describe(Fields& f);

    ECharacterType m_eCharacterType = kNoCharacter;
    std::string m_sCharacterType;
    EItemType m_eItemType = kNoItem;
    std::string m_sItemType;
    Ref<Transform> m_pTransfrom;                                 // where it stands
    const StateMachine* m_pRuntimeAnimatorController = nullptr;  // instead of its own
};

class Lobby : public SingletonComponent<Lobby> {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnFirstFrame() override;

    void Confirm();  // starts playing; the game's mode and scene say where

    void ShowLevelSelectPanel();
    void ShowSettingPanel();
    void ShowTavernPanel();  // the party, and whoever would join it
    void ShowHeroPanel();
    void OnShowSlotMachinePanel();
    void ShowShopPanel();
    void ShowBlackSmith();
    void ShowDepositoryPanel();
    void ShowWorkTablePanel();
    void NotYetOpen();  // says so

    // Videos for a reward, and what the ad manager calls after one.
    void OnADCoin();
    void OnADNewItem();
    void OnADCharaceter();
    void OnADNewItemCallback();
    void OnADCharaceterCallback();

    void BugFix();         // brings the player's saved character back to where it can stand
    void DeleteArchive();  // after two questions

    // Called by toggles that are named after the values.
    void OnMatchConditionFinishChange(Object* toggle);
    void OnBuildLevelChange(Object* toggle);

    Ref<Object> m_pRootContainer;  // its buttons: hidden while panels are open

private:
    struct Label;
    static const Label kLabels[24];

    void LoadLobbyCharacter(ECharacterType type, bool loadAnimator);
    void PlayRewardedAd(std::string_view coolDownKey, AdRewardType reason);

    Ref<Object> m_pLobbyCharacterGo;  // the last figure
    Ref<Object> m_pLobbyADButtonGo;
    std::vector<LobbyCharacter> m_pLobbyCharacterList;
    Ref<ToggleGroup> m_pMatchConditionFinishToggleGroup;  // named after the modes
    Clock m_pConfirmClock{3};

    Ref<Text> m_pMatchText, m_pSkinText, m_pDepositoryText, m_pShopText, m_pTavernText, m_pWorkTableText, m_pADCoinText,
        m_pLevelSelectText, m_pBlackSmithText, m_pUpGradeText, m_pDeleteArchiveText, m_pBugFixText, m_pEscapeText,
        m_pEndlessParkourText, m_pChickenText, m_pTeamFightText, m_pCarryingGolemText, m_pMOBAText, m_pQuestText,
        m_pFlagText, m_pEndlessText, m_pBuildLevelEnterText, m_pBuildLevelBuildText, m_pVersionText;
};

}  // namespace brakken
