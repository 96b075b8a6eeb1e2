// Sets up a battle of the player's own: where, how hard, how many on each side, of which troop and with what gear.
// Closing it starts the battle.
#pragma once

#include "engine/ui/Picture.h"
#include "game/player/ui/UIBase.h"

#include <array>
#include <string>
#include <vector>

namespace brakken {

class Dropdown;
class Image;
class InputField;
class Rectangle;
class Text;

struct LevelSelectContainer {
    Picture m_pSprite;
    std::string m_sSceneName;
};

class LevelSelectPanel : public UIBase {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void InitArgs(const PanelArgs& args) override;
    void DisablePanel() override;

    void OnLeft() { Browse(-1); }
    void OnRight() { Browse(1); }
    void OnDifficultyChanage(Object* toggle);  // its name ends in "_" and the degree, from 0
    void OnResetValue();
    void OnAdUnLockLevel();

    Ref<Object> m_pAdUnLockLevelGo;

private:
    static constexpr int kGearCount = 7, kMagicCount = 3;
    struct Choice {
        static void Describe(Fields& f);
        Ref<Dropdown> m_pDropdown;
        Ref<Text> m_pText;
    };
    struct Army {
        static void Describe(Fields& f);
        Ref<Text> m_pCountText;
        Ref<InputField> m_pCountInputField;
        Choice m_pCharacterType;
        std::vector<Choice> m_pItemTypes;  // in the order of the game's table of gear
        std::vector<Choice> m_pMagics;
    };
    // Choices last until the game ends: 0 is the troop, then the gear and the skills.
    using Remembered = std::array<int, 1 + kGearCount + kMagicCount>;
    static inline std::array<Remembered, 2> s_iRemembered{};
    static inline int s_iDifficulty = 2;  // a beginner's: he can take three times as much as his men

    Routine FitScreen();
    void ListLevels();
    void Browse(int step);
    void RefreshLevel();
    void WriteLabels();
    void TakeOver();

    std::vector<LevelSelectContainer> m_pLevelSelectContainerList;
    int m_iLevelIndex = 0;
    Ref<Image> m_pSceneImage;
    Ref<Text> m_sNameText;
    Ref<Text> m_pLeftText, m_pRightText, m_pPanelNameText, m_pAdUnLockLevelText;
    std::vector<Ref<Object>> m_pToggleGoList;  // shown up to the chosen degree
    std::vector<Army> m_pTeams;                // ours, the enemy's
    Ref<InputField> m_pTankCountInputField;    // of both sides together
    Ref<InputField> m_pRoundEndTimeInputField;
    Ref<Rectangle> m_pMoreArea, m_pStartArea;
};

}  // namespace brakken
