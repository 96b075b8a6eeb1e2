// The match: one in each scene with characters. It fills the scene by the game's mode, runs the round until one side is
// beaten, and is where everybody finds everybody else.
//
// MatchSetup.cpp fills the scene, MatchRound.cpp has the frame and the end, MatchIncome.cpp the months of the large
// map, MatchOrders.cpp the orders to soldiers, MatchServices.cpp what others ask for.
#pragma once

#include "game/base/core/ActionClock.h"
#include "game/base/core/Singleton.h"
#include "game/bodies/characters/Spawn.h"
#include "game/bodies/match/MatchBase.h"
#include "game/tables/data/MatchTypes.h"
#include "game/tables/data/QuestTypes.h"
#include "game/tables/data/SaveRecords.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace brakken {

class MovePoint;
class QuestClickListener;
class TeamPoint;
struct ArmyDeployRequest;
enum class CommandKind;

class Match : public SingletonComponent<Match>, public MatchBase {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnFirstFrame() override;
    void Update() override;
    void OnDestroy() override;

    // The round.
    void RoundEnd(Team winner);   // None: nobody
    Routine Mute(float seconds);  // switches all sound off and on again

    // Takes a character of this type from its pool and puts it into play.
    Character* CreateCharacter(const Spawn& spawn);

    void LeavePlay(Character& character);  // no list knows him any more

    // Orders to the soldiers of a team: first who, then what. The player's buttons give them, and the trees of leaders.
    void CallMen(SpecialCharacterKind takers, Team team);
    void OrderMen(CommandKind order, Team team, std::string_view label = {});

    // The player.
    void SetSelectedRole(Role& role);  // input, camera and sky follow this role
    void RemoveSelectedRole();
    void FollowTransOffset();  // the height that the camera looks at
    void ReviveAll();          // the player comes back
    void Revive(int id, ECharacterType type, Team team, const Quat& rotation);
    int CountFighters(Team team) const;  // on the field, and those who are still to come
    bool IsInside(Team team) const;      // of a town that is stormed
    bool GoesOnWithoutPlayer() const;    // he has fallen, his men fight on
    bool HasPlayer() const;              // alive, or fallen and soon back
    int MaxIntellectInTeam() const;
    int MaxFortuneInTeam() const;
    int MaxGlamourInTeam() const;

    // Spreads the thinking of all who think every `period` frames.
    static int AddAITickOffset(int period);

    Team m_ePlayerTeam = Team::None;
    LivingRef<Role> m_pPlayer;  // none as soon as his body is gone
    EMatchState m_eMatchState = EMatchState::None;
    Team m_eWinner = Team::None;  // once the round has ended
    float m_fRoundStartTime = 0;
    float m_fRoundEndTime = 0;  // length of a round
    float m_fFPS = 60;          // effects become simpler when it falls
    float m_fHyperTime = 0;     // until then all villagers hurry

    // What the scene is made of, for whoever looks for it. All enter by themselves; plain lists of a kind are in the
    // registry (Registry.h).
    ByTeam<std::vector<TeamPoint*>> m_pAllTeamPointDict;
    std::map<ECharacterType, MovePoint*> m_pAllMovePointDict;
    std::vector<MovePoint*> m_pNotUsedMovePointList;
    OrderedSet<ECharacterType> m_pAllHouseOwnerHashSet;
    std::vector<Unit*> m_pAllDefendUnitList;
    std::vector<Unit*> m_pAllDestroyUnitList;

    // Quests.
    std::map<EQuestType, std::vector<Unit*>> m_pAllQuestCompletePosDict;
    std::map<EQuestType, std::vector<Ref<Object>>> m_pAllQuestActiveObjectDict;
    std::map<EQuestType, QuestClickListener*> m_pUIClickQuestListenerDict;

    // What happens in it.
    ActionClocks m_Clocks;
    OrderedSet<Unit*> m_pAllDamageUnitHashSet;          // live grenades, thrown axes and the like
    std::map<Prop*, float> m_pPropRefreshIntervalDict;  // destroyed ones, by the played time of their return
    ByTeam<std::map<CommandKind, std::vector<Character*>>> m_pCommandTakerDict;
    ByTeam<OrderedSet<int>> m_pCommandTakerIdDict;
    std::vector<ECharacterType> m_pTeamADeathList, m_pTeamBDeathList;
    std::vector<EItemType> m_pRecoverItemList;  // what the player has shot, thrown and set up

private:
    struct Side {
        Team m_eTeam;
        Team m_ePoints = Team::None;  // whose points it appears at
        int m_iPointIndex = -1;
        std::vector<ECharacterType> m_pReserveList{};  // they come in waves,
        std::vector<ECharacterType> m_pArriving{};     // and those of a wave one after the other
    };

    static bool IsLargeMap();

    // Set-up, by the game's mode.
    void MatchReady();
    void SetUpCustomBattle();
    void SetUpLargeMap();
    void SetUpPeace();
    void SetUpSiege();
    void SetUpFieldBattle();
    void GuardWalls();
    void SpawnArmy(Side& side, const ArmyDeployRequest& army);
    void SpawnTeamList(Side& side, std::vector<ECharacterType> fighters);
    void SpawnWave(Side& side);
    void SpawnOne(Side& side, ECharacterType type);
    const TeamPoint& SpawnSaved(Side& side, const std::shared_ptr<CharacterPersist>& record, Team team);
    const TeamPoint& NextPoint(Side& side);
    Character* CreateSaved(const std::shared_ptr<CharacterPersist>& record, Team team, const Vec3& position,
                           const Quat& rotation);

    Routine NetworkError(float seconds);
    Routine Cheer(LivingRef<Character> winner);

    // Each frame.
    void RoundCheck();
    void OnBeaten(Team loser, Team winner);
    void Reinforce(Side& side, size_t alive, std::string_view message);
    void ShowCalendar();
    void SaveNowAndThen();
    void SettleIncome();

    Side m_SideA{Team::TeamA}, m_SideB{Team::TeamB};
    int m_iShownSkyDay = -1;
    SpecialCharacterKind m_eCommandTaker = SpecialCharacterKind::None;  // one for all teams
    Ref<Role> m_pFallenPlayer;                                          // his role, even when it lies in its pool
    Vec3 m_vFallenPos{0};
    Quat m_qFallenRot = kNoRotation;
};

}  // namespace brakken
