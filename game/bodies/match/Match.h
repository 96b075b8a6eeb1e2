// The match: one in each scene with characters, where everybody finds everybody else. What goes on in it, from the
// first spawn to the end, is the round's: game/world/rounds/Round.h.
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
enum class CommandKind;

class Match : public SingletonComponent<Match>, public MatchBase {
public:
    static void Describe(Fields& f);
    void OnCreate() override;

    // For the round to say.
    virtual void RoundEnd(Team /*winner*/) {}  // None: nobody
    virtual void Revive(int /*id*/, ECharacterType, Team, const Quat& /*rotation*/) {}

    // Takes a character of this type from its pool and puts it into play.
    Character* CreateCharacter(const Spawn& spawn);

    void LeavePlay(Character& character);  // no list knows him any more
    Routine Mute(float seconds);           // switches all sound off and on again

    // The player.
    void SetSelectedRole(Role& role);  // input, camera and sky follow this role
    virtual void RemoveSelectedRole();
    void FollowTransOffset();  // the height that the camera looks at
    bool HasPlayer() const;    // alive, or fallen and soon back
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

protected:
    Ref<Role> m_pFallenPlayer;  // his role, even when it lies in its pool
    Vec3 m_vFallenPos{0};
    Quat m_qFallenRot = kNoRotation;
    int m_iFallenSlot = -1;  // of what he held
};

}  // namespace brakken
