// What goes on in a match: it fills the scene by the game's mode, has soldiers come and take orders, and ends when one
// side is beaten.
//
// RoundSetup.cpp fills the scene, RoundOrders.cpp has the orders, Round.cpp the frame, the end, and the player's
// return.
#pragma once

#include "game/bodies/match/Match.h"

#include <memory>
#include <string_view>
#include <vector>

namespace brakken {

struct ArmyDeployRequest;

class Round : public Match {
public:
    static Round* Instance() { return dynamic_cast<Round*>(Match::Instance()); }

    void OnCreate() override;
    void OnFirstFrame() override;
    void Update() override;
    void OnDestroy() override;
    void RoundEnd(Team winner) override;
    void RemoveSelectedRole() override;
    Routine DelayRoundEnd(Team winner, float seconds);

    // Orders to the soldiers of a team: first who, then what. The player's buttons give them, and the trees of leaders.
    void CallMen(SpecialCharacterKind takers, Team team);
    void OrderMen(CommandKind order, Team team, std::string_view label = {});

    void ReviveAll();  // the player comes back
    void Revive(int id, ECharacterType type, Team team, const Quat& rotation) override;
    void PlayerTeamMagAmmoRecover();  // each gets as many rounds as he has loaded
    static void MagAmmoRecover(Role& role);
    static Routine KillCharacterDelay(LivingRef<Character> character, float seconds);
    int CountFighters(Team team) const;  // on the field, and those who are still to come

private:
    struct Side {
        Team m_eTeam;
        Team m_ePoints = Team::None;  // whose points it appears at
        int m_iPointIndex = -1;
        std::vector<ECharacterType> m_pReserveList{};  // they come in waves,
        std::vector<ECharacterType> m_pArriving{};     // and those of a wave one after the other
    };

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

    // Each frame.
    void RoundCheck();
    void OnBeaten(Team loser, Team winner);
    void Reinforce(Side& side, size_t alive, std::string_view message);
    void ShowCalendar();
    void SaveNowAndThen();

    Side m_SideA{Team::TeamA}, m_SideB{Team::TeamB};
    StackList m_pFallenBackpack;  // what the player fell with
    int m_iShownSkyDay = -1;
    SpecialCharacterKind m_eCommandTaker = SpecialCharacterKind::None;  // one for all teams
};

}  // namespace brakken
