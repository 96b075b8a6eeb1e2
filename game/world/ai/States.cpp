// Conditions on the role itself, on the match and on the game.
#include "engine/render/Sky.h"
#include "game/base/core/Attention.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/kinds/places/SceneData.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/SkillList.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Tasks.h"

#include <algorithm>

namespace brakken {

namespace {

// IsGame compares a tree's GameName with this letter by letter, so a change here switches branches
// on or off in the trees that name a game.
constexpr std::string_view kGameName = "Brakken";

class IsDriveVehicle : public BaseConditional {
public:
    static void Describe(Fields& f) { f("VehicleType", &IsDriveVehicle::m_eVehicleType); }
    // On foot the cast gives null, and so it does on a drivable that is no Vehicle. Both fail,
    // even when the wanted type is left at None.
    EStatus Update() override {
        const auto* vehicle = dynamic_cast<const Vehicle*>(m_pRole->m_pDrivable.Get());
        return Answer(vehicle && vehicle->m_pInitialData->m_eVehicleType == m_eVehicleType);
    }

private:
    VehicleType m_eVehicleType = VehicleType::None;
};

class IsCharacterType : public BaseConditional {
public:
    static void Describe(Fields& f) { f("CharacterType", &IsCharacterType::m_eCharacterType); }
    EStatus Update() override { return Answer(m_pRole->m_eCharacterType == m_eCharacterType); }

private:
    ECharacterType m_eCharacterType = kNoCharacter;
};

class IsTeam : public BaseConditional {
public:
    static void Describe(Fields& f) { f("Team", &IsTeam::m_eTeam); }
    EStatus Update() override { return Answer(m_pRole->m_eTeam == m_eTeam); }

private:
    Team m_eTeam = Team::None;
};

class IsBeAttacked : public BaseConditional {
public:
    static void Describe(Fields& f) { f("BeAttackedTime", &IsBeAttacked::m_BeAttackedTime); }
    // The shared value is copied here, so a change to it later has no effect until the next Wake.
    void Wake() override {
        BaseConditional::Wake();
        m_fBeAttackedTime = Read(m_BeAttackedTime);
    }
    // A hit at second 10 with a limit of 2 counts until just before second 12; at 12 exactly it is
    // over.
    EStatus Update() override { return Answer(FrameTime::m_fTime - m_pRole->m_fBeAttackedTime < m_fBeAttackedTime); }

private:
    Shared<float> m_BeAttackedTime{2.0f};
    float m_fBeAttackedTime = 2;
};

class IsBeBlockClock : public BaseConditional {
public:
    static void Describe(Fields& f) { f("TrueDone", &IsBeBlockClock::m_bTrueDone); }
    // TrueDone picks the side: false succeeds while the clock still runs, true once it is over.
    EStatus Update() override { return Answer(m_pRole->m_pBeBlockClock.IsOver() == m_bTrueDone); }

private:
    bool m_bTrueDone = false;
};

class IsHealthRateLess : public BaseConditional {
public:
    static void Describe(Fields& f) { f("HealthRate", &IsHealthRateLess::m_fHealthRate); }
    // Multiplies the maximum and does not divide by it, so a maximum of 0 does no harm. With a
    // rate of 0.5 and a maximum of 200, a health of 99 passes and 100 does not.
    EStatus Update() override {
        return Answer(m_pRole->m_pCurrentData.m_fHealth < m_fHealthRate * m_pRole->MaxHealth());
    }

private:
    float m_fHealthRate = 0.5f;
};

class IsManaRateLess : public BaseConditional {
public:
    static void Describe(Fields& f) { f("ManaRate", &IsManaRateLess::m_fManaRate); }
    // A role without mana, 0 of 0, fails here, since 0 is not less than 0.
    EStatus Update() override { return Answer(m_pRole->m_pCurrentData.m_fMana < m_fManaRate * m_pRole->MaxMana()); }

private:
    float m_fManaRate = 0.5f;
};

// The limits come from the base and keep their names in the tree: DistanceGreater and DistanceLess
// bound the AI level here. They are not squared.
class IsAILevel : public GreaterLessFloatConditional {
    EStatus Update() override { return Test(m_pRole->m_fAILevel); }
};

// Seconds by which the scene's round is longer than the match's.
class IsRoundEndTime : public GreaterLessFloatConditional {
    // With 300 in the scene and 180 in the match, 120 is tested. The difference is negative when
    // the match has the larger value, and again the limits are called DistanceGreater and
    // DistanceLess.
    EStatus Update() override {
        return Test(SceneData::Instance()->m_fRoundEndTime - Match::Instance()->m_fRoundEndTime);
    }
};

// Derives from Conditional and not from BaseConditional, as it asks nothing of a role. An empty
// list contains no number and so fails.
class IsSceneNumberName : public Conditional {
public:
    static void Describe(Fields& f) { f("SceneNumberNames", &IsSceneNumberName::m_pSceneNumberNameList); }
    EStatus Update() override {
        return Answer(Contains(m_pSceneNumberNameList, GameManager::Instance->m_iSceneNumberName));
    }

private:
    std::vector<int> m_pSceneNumberNameList;
};

class IsMatchConditionFinish : public Conditional {
public:
    static void Describe(Fields& f) { f("MatchConditionFinish", &IsMatchConditionFinish::m_eMatchConditionFinish); }
    // Tests for one value exactly. Left at None, it succeeds as long as the game manager has None
    // as well.
    EStatus Update() override {
        return Answer(GameManager::Instance->m_eMatchConditionFinish == m_eMatchConditionFinish);
    }

private:
    EMatchConditionFinish m_eMatchConditionFinish = EMatchConditionFinish::None;
};

// Switches off a branch that is meant for another game.
template <bool Wanted>
class IsGame : public Conditional {
public:
    static void Describe(Fields& f) {
        f("GameName", &IsGame::m_sGameName);
        f("RootTask", &IsGame::m_pRootTask);
    }
    // Decided once, as the name of the game cannot change while it runs. With GameName "Brakken",
    // IsGame<true> succeeds, while IsGame<false> fails and disables the root task it refers to.
    // Without such a reference only the condition itself fails.
    void Wake() override {
        m_eTaskStatus = Answer((m_sGameName == kGameName) == Wanted);
        if (m_eTaskStatus == EStatus::Failure && m_pRootTask) m_pRootTask->SetDisabled(true);
    }
    // Only repeats the answer from Wake, which therefore has to come first; until then the status
    // is Inactive.
    EStatus Update() override { return m_eTaskStatus; }

private:
    std::string m_sGameName;
    Ref<Task> m_pRootTask;
    EStatus m_eTaskStatus = EStatus::Inactive;
};

// Skills.

class MagicConditional : public BaseConditional {
public:
    // A derived class with fields of its own has to call this from its Describe, or SkillGroup is
    // lost to the tree.
    static void Describe(Fields& f) { f("SkillGroup", &MagicConditional::m_eSkillGroup); }

protected:
    MagicType m_eSkillGroup = MagicType::None;
};

class HaveMagic : public MagicConditional {
    // Leaves the judgement to the role's MagicCheck, while HaveMagicType looks only for an entry
    // in the dictionary.
    EStatus Update() override { return Answer(m_pRole->MagicCheck(m_eSkillGroup, false)); }
};

class HaveMagicType : public MagicConditional {
    // An entry is enough: its cooldown is not looked at, so a skill that cannot be cast yet counts
    // too.
    EStatus Update() override { return Answer(m_pRole->m_pCurrentMagicDict.contains(m_eSkillGroup)); }
};

class IsTeamHaveMagicType : public MagicConditional {
public:
    static void Describe(Fields& f) {
        MagicConditional::Describe(f);
        f("Mate", &IsTeamHaveMagicType::m_Mate);
    }
    void Wake() override {
        MagicConditional::Wake();
        m_bMate = Read(m_Mate);
    }
    // The list is fetched anew in each Update, so characters that come or go are noticed. One with
    // the skill is enough, whatever its cooldown; an empty list fails.
    EStatus Update() override {
        const auto characters = Match::Instance()->RefreshUsableCharacterList(m_pRole->m_eTeam, m_bMate, true);
        return Answer(std::ranges::any_of(characters, [this](const Character* character) {
            return character->m_pCurrentMagicDict.contains(m_eSkillGroup);
        }));
    }

private:
    Shared<bool> m_Mate{false};
    bool m_bMate = false;
};

// Of the player, whoever asks. Meditation does not count: it is what he does meanwhile.
bool IsAllMagicCD(Role&) {
    const Role* player = Player();
    // Needed before the search, because none_of is true for an empty dictionary: a player without
    // magic would otherwise pass for one whose skills are all cooling down.
    if (!player || !player->m_bHaveMagic) return false;
    return std::ranges::none_of(player->m_pCurrentMagicDict, [](const auto& entry) {
        // m_fCD is the moment at which the cooldown ends, not a length: 12 at second 10 is still
        // cooling, and so is 12 at second 12. One skill past that moment makes the whole answer
        // false, unless it is Meditate. A player who has nothing but Meditate therefore gets true.
        return entry.second->m_fCD < FrameTime::m_fTime && entry.second->m_eAssetMagicType != MagicType::Meditate;
    });
}

// False on foot as well, since the cast of a null pointer is null.
template <class T>
bool Drives(Role& role) {
    return dynamic_cast<T*>(role.m_pDrivable.Get());
}

// The match keeps the moment at which hyper time ends, so it is over as soon as the clock reaches
// that value.
bool IsHyperTime() {
    return Match::Instance()->m_fHyperTime > FrameTime::m_fTime;
}

// False for a role that is no clone or whose mother is gone.
bool IsCloneMotherPressA(Role& role) {
    const Character* mother = role.m_pCloneMother.Get();
    return mother && mother->m_bPressA;
}

// A soldier's finger is off the button before anybody could see it.
bool IsCloneMotherAttacking(Role& role) {
    const Character* mother = role.m_pCloneMother.Get();
    // For mothers led by the AI the charge state stands in for the button, and each state but End
    // counts as attacking. A mother led by a player gives false here; IsCloneMotherPressA reads
    // the button.
    return mother && mother->m_bIsAi && mother->m_eChargeState != EChargeState::End;
}

}  // namespace

// The names are those by which trees ask for a task. Conditions without fields are plain functions
// or lambdas given as template arguments; those that a tree can set are classes and go through
// RegisterTask.
void RegisterStateTasks() {
    RegisterCondition<[](Role& role) { return role.IsDie(); }>("IsDeath");
    RegisterCondition<[](Role& role) { return role.m_bIsCrouch; }>("IsCrouch");
    RegisterCondition<[](Role& role) { return bool(role.m_pDrivable); }>("IsDrive");
    RegisterCondition<Drives<AnimalDrivable>>("IsDriveAnimalDrivable");
    // True for whoever follows nobody, so a role that is all alone is a leader too.
    RegisterCondition<[](Role& role) { return !role.m_pLeaderCharacter; }>("IsLeader");
    RegisterCondition<[](Role& role) { return role.m_bIsAi; }>("IsAi");
    RegisterCondition<[](Role& role) { return role.IsLocalPlayer(); }>("IsLocalPlayer");
    RegisterCondition<[](Role& role) { return !role.IsLocalPlayer(); }>("IsNoLocalPlayer");
    RegisterCondition<[](Role& role) { return !role.IsMateAI(); }>("IsNoMateAI");
    RegisterCondition<[](Role& role) { return role.m_bHyper; }>("IsHyper");
    // Holds for the whole match, so the role is not looked at; IsHyper asks for the role's own
    // state, and the next one accepts either.
    RegisterCondition<[](Role&) { return IsHyperTime(); }>("IsHyperTime");
    RegisterCondition<[](Role& role) { return role.m_bHyper || IsHyperTime(); }>("IsHyperOrHyperTime");
    RegisterCondition<[](Role& role) { return role.m_bInJumpTrigger; }>("IsInJumpTrigger");
    RegisterCondition<[](Role& role) { return role.m_bInWaitTrigger; }>("IsInWaitTrigger");
    RegisterCondition<[](Role&) { return GameManager::Instance->m_bCombat; }>("IsCombat");
    // Compares addresses: it is true for the very role that is being talked to and for no other.
    RegisterCondition<[](Role& role) { return Attention::m_pTalkRole == &role; }>("IsTalkCharacter");
    RegisterCondition<[](Role& role) { return role.m_bIsInConsole; }>("IsInConsole");
    RegisterCondition<[](Role& role) { return role.m_bHearKnockDoor; }>("IsHearKnockDoor");
    RegisterCondition<[](Role& role) { return role.m_eStealthState == StealthState::None; }>("IsNoStealth");
    RegisterCondition<IsCloneMotherPressA>("IsCloneMotherPressA");
    RegisterCondition<IsCloneMotherAttacking>("IsCloneMotherAttacking");
    RegisterCondition<[](Role& role) { return role.m_bHaveMagic; }>("HaveAnyMagic");
    RegisterCondition<IsAllMagicCD>("IsAllMagicCD");
    // A scene may have no sky, which has to be tested first; without one it is never night.
    RegisterCondition<[](Role&) { return Sky::Current() && Sky::Current()->IsNight(); }>("IsNight");

    RegisterTask<IsDriveVehicle>("IsDriveVehicle");
    RegisterTask<IsCharacterType>("IsCharacterType");
    RegisterTask<IsTeam>("IsTeam");
    RegisterTask<IsBeAttacked>("IsBeAttacked");
    RegisterTask<IsBeBlockClock>("IsBeBlockClock");
    RegisterTask<IsHealthRateLess>("IsHealthRateLess");
    RegisterTask<IsManaRateLess>("IsManaRateLess");
    RegisterTask<IsAILevel>("IsAILevel");
    RegisterTask<IsRoundEndTime>("IsRoundEndTime");
    RegisterTask<IsSceneNumberName>("IsSceneNumberName");
    RegisterTask<IsMatchConditionFinish>("IsMatchConditionFinish");
    // One template under two names: the first succeeds in the game that is named, the second in
    // each other one.
    RegisterTask<IsGame<true>>("IsGameName");
    RegisterTask<IsGame<false>>("IsGameNameNo");
    RegisterTask<HaveMagic>("HaveMagic");
    RegisterTask<HaveMagicType>("HaveMagicType");
    RegisterTask<IsTeamHaveMagicType>("IsTeamHaveMagicType");

    // Rules of games that are not played here.
    RegisterCondition<[](Role&) { return false; }>("IsCoinEnough");
    // These answer true, so a sequence goes on past them, whereas IsCoinEnough above answers false
    // and stops it.
    for (const std::string_view name :
         {"IsUpToPar", "IsPlayerInput", "IsEggOwner", "IsInElectricZone", "IsRangeAdvantagePointNoInElectricZone",
          "IsFallenCount", "IsSafeAreaTime", "IsNextLevelPortalTime"}) {
        RegisterCondition<[](Role&) { return true; }>(name);
    }
}

}  // namespace brakken
