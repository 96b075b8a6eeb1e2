// What lives for the whole run: the hand-over between scenes and the game's mode. The frame's time is FrameTime's.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "game/base/core/FrameTime.h"
#include "game/tables/data/BoundCall.h"
#include "game/tables/data/CharacterRecords.h"
#include "game/tables/data/ItemTypes.h"
#include "game/tables/data/MagicTypes.h"
#include "game/tables/data/MatchTypes.h"
#include "game/tables/data/TownTypes.h"

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <unordered_set>

namespace brakken {

class Clock;
struct ArmyDeployRequest;
struct SceneLoad;

class GameManager : public Component, public FrameTime {
public:
    static inline GameManager* Instance = nullptr;

    GameManager();
    ~GameManager() override;
    void OnCreate() override;
    void EarlyUpdate() override;
    void Update() override;
    void OnDestroy() override;

    void Init() {}

    struct Fight {
        bool m_bSiege = false;
        bool m_bBandit = false;          // against robbers and other bands of no country
        bool m_bPlayerBeAttack = false;  // he didn't want it
    };
    // Stores where to go and loads the scene that leads there. An empty name stands for the large map.
    static void LoadScene(const std::string& sceneName, ETown town = ETown::None,
                          const std::optional<Fight>& fight = {});
    static void LoadSceneAndSave(const std::string& sceneName, ETown town = ETown::None,
                                 const std::optional<Fight>& fight = {});
    static void SetSceneData(const std::string& sceneName, ETown town);
    void GameStart();
    static const std::string& CurrentTownName();

    Routine ReloadWorld();
    Routine ReloadWorld(float fDelay, std::function<void()> pAction);

    void SetPaused(bool paused);  // the window is hidden or shown again

    // As chosen in the lobby: no part of the player's story.
    bool IsCustomBattle() const { return m_eMatchConditionFinish == EMatchConditionFinish::KillAll; }

    Ref<Object> m_pLobby;                                             // as long as it is there
    std::unordered_map<int, MatchSettleData> m_pMatchSettleDataDict;  // by unit
    std::unordered_map<int, float> m_pGenerateIdTimeDict;             // spawner to the time of its next respawn
    std::shared_ptr<ArmyDeployRequest> m_pCombatDataA, m_pCombatDataB;
    bool m_bHasPlayer = true;  // else trees lead everybody
    bool m_bCombat = false;
    bool m_bSiege = false;
    int m_iChallengeTower = -1;
    bool m_bBandit = false;
    bool m_bPlayerBeAttack = false;
    bool m_bChallengeBoss = false;
    bool m_bChallengeBossTemp = false;  // for the next match
    BoundAction m_pDefendingSoldiersRemoveAction;
    ETown m_eTown = ETown::None;
    float m_fIncomeExpenditureDate = 0;
    int m_iSceneNumberName = 0;  // 3 the large map, 4 the shelter
    std::string m_sSceneName;
    std::string m_sPreSceneName;
    bool m_bFromTransmitTower = false;
    std::string m_sSceneNameForShow;  // chosen in the level list; empty: at random
    float m_fCameraX = 0, m_fCameraY = 0;
    bool m_bHaveGameController = false;
    bool m_bVirtualCursorLock = true;
    std::unordered_set<std::string> m_pPlayedSceneNameHashSet;

    // A custom battle as chosen in the lobby; -1 and None: not chosen.
    int m_iLevelSelectTeamACount = -1, m_iLevelSelectTeamBCount = -1;
    ECharacterType m_eLevelSelectTeamACharacterType = kNoCharacter;
    ECharacterType m_eLevelSelectTeamBCharacterType = kNoCharacter;
    int m_iLevelSelectTankCount = -1, m_iLevelSelectHorseCount = -1;
    int m_iLevelSelectItemGeneratorCount = -1, m_iLevelSelectFlagCount = -1;
    int m_iRoundEndTime = -1;
    EItemType m_eLevelSelectPrimaryItemTypeTeamA = kNoItem, m_eLevelSelectPrimaryItemTypeTeamB = kNoItem;
    EItemType m_eLevelSelectMeleeItemTypeTeamA = kNoItem, m_eLevelSelectMeleeItemTypeTeamB = kNoItem;
    EItemType m_eLevelSelectShieldItemTypeTeamA = kNoItem, m_eLevelSelectShieldItemTypeTeamB = kNoItem;
    EItemType m_eLevelSelectHeadItemTypeTeamA = kNoItem, m_eLevelSelectHeadItemTypeTeamB = kNoItem;
    EItemType m_eLevelSelectArmItemTypeTeamA = kNoItem, m_eLevelSelectArmItemTypeTeamB = kNoItem;
    EItemType m_eLevelSelectChestItemTypeTeamA = kNoItem, m_eLevelSelectChestItemTypeTeamB = kNoItem;
    EItemType m_eLevelSelectFootItemTypeTeamA = kNoItem, m_eLevelSelectFootItemTypeTeamB = kNoItem;
    MagicType m_eLevelSelectTeamAMagicAA = kNoMagic, m_eLevelSelectTeamAMagicAB = kNoMagic,
              m_eLevelSelectTeamAMagicAC = kNoMagic;
    MagicType m_eLevelSelectTeamBMagicAA = kNoMagic, m_eLevelSelectTeamBMagicAB = kNoMagic,
              m_eLevelSelectTeamBMagicAC = kNoMagic;

    EMatchConditionFinish m_eMatchConditionFinish = EMatchConditionFinish::None;
    EMatchConditionFinish m_eSubConditionFinish = EMatchConditionFinish::None;  // KillAll wherever armies meet
    EBuildLevel m_eBuildLevel = EBuildLevel::None;

    std::unique_ptr<Clock> m_pPointSaveClock, m_pAutoSaveClock;
    std::shared_ptr<SceneLoad> m_pWorldLoadOperation;
    float m_fLeftStickHorizontal = 0, m_fLeftStickVertical = 0;

private:
    void ReadFrame();
};

}  // namespace brakken
