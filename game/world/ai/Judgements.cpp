// Conditions on what others do and how they are.
#include "engine/navigation/Navigation.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Geometry.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Throngs.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/world/ai/Finders.h"
#include "game/world/ai/Register.h"

namespace brakken {

namespace {

// What somebody found is asked about. Fields of the question and of the finder stand side by side.
template <class Finder, class Question>
class IsSomebody : public MateBaseConditional {
public:
    static void Describe(Fields& f) {
        MateBaseConditional::Describe(f);
        f.Embed(&IsSomebody::m_Find);
        f.Embed(&IsSomebody::m_Question);
    }
    void Wake() override {
        MateBaseConditional::Wake();
        // Decided while compiling: a question with a Wake of its own is given this task to read
        // shared values from, and the others need not declare an empty one.
        if constexpr (requires { m_Question.Wake(*this); }) m_Question.Wake(*this);
    }
    EStatus Update() override {
        // The unchecked cast requires a finder that returns characters. When it finds nobody the
        // question is not asked, and the answer is a failure.
        const auto* other = static_cast<Character*>(m_Find(*m_pRole, m_bMate));
        return Answer(other && m_Question(*other));
    }

private:
    Finder m_Find;
    Question m_Question;
};

// He has begun a blow, holds it back or lets it loose.
struct Attacks {
    static void Describe(Fields&) {}
    bool operator()(const Character& other) const { return other.m_eChargeState != EChargeState::End; }
};

struct Wounded {
    static void Describe(Fields& f) { f("HealthRate", &Wounded::m_fHealthRate); }
    bool operator()(const Character& other) const { return IsWounded(other, m_fHealthRate); }
    float m_fHealthRate = 0.5f;
};

struct BeAttacked {
    static void Describe(Fields& f) { f("BeAttackedTime", &BeAttacked::m_BeAttackedTime); }
    // The shared value is read at Wake, so a change during the run of the tree shows after the
    // next one.
    void Wake(const Task& task) { m_fBeAttackedTime = task.Read(m_BeAttackedTime); }
    bool operator()(const Character& other) const {
        // With a time of 2, somebody struck at 10 still counts at 11.5 but no longer at 12, as the
        // comparison is strict.
        return FrameTime::m_fTime - other.m_fBeAttackedTime < m_fBeAttackedTime;
    }
    Shared<float> m_BeAttackedTime{2.0f};
    float m_fBeAttackedTime = 2;
};

struct OfTeam {
    static void Describe(Fields& f) { f("Team", &OfTeam::m_eTeam); }
    // The team is the authored one, not the role's, so this can ask about either side.
    bool operator()(const Character& other) const { return other.m_eTeam == m_eTeam; }
    Team m_eTeam = Team::None;
};

struct Beset {
    static void Describe(Fields&) {}
    bool operator()(const Character& other) const { return IsBeset(other); }
};

struct InVehicle {
    static void Describe(Fields&) {}
    // The cast gives null for somebody on foot as well as for a drivable of another kind, and both
    // mean no.
    bool operator()(const Character& other) const { return dynamic_cast<const Vehicle*>(other.m_pDrivable.Get()); }
};

// The weapon in hand reaches the nearest one.
class IsNearestInAttackRange : public MateBaseConditional {
public:
    static void Describe(Fields& f) {
        MateBaseConditional::Describe(f);
        f("SqrOffset", &IsNearestInAttackRange::m_fSqrOffset);
    }
    EStatus Update() override {
        Character* other = Match::Instance()->GetNearestCharacter(*m_pRole, m_bMate);
        // Stored before the checks, so that Found gives the nearest one even when he is out of
        // reach or the role's hands are empty.
        m_pOtherCharacter = other;
        const Item* item = m_pRole->m_pAcitveItem.Get();
        if (!other || !item) return EStatus::Failure;
        // The allowance comes off the squared distance, so it is worth little far away. At 10 the
        // square is 100: with a squared range of 99 a man on the ground is out of reach, while one
        // who rides counts as 98 and is within it. At that distance it makes up for about 0.1.
        const float higher = other->m_pDrivable ? 2.0f : other->m_bIsGrounded ? 0.0f : 1.0f;
        return Answer(SqrDistance(m_pRole->LocalPosCache(), other->LocalPosCache()) - higher <
                      item->m_pInitialData->m_fSqrRange + m_fSqrOffset);
    }

private:
    Unit* Found() const override { return m_pOtherCharacter.Get(); }
    LivingRef<Character> m_pOtherCharacter;
    float m_fSqrOffset = 0;
};

// An army, or else a town, that is weaker than so many times the own one.
class IsRefMightLessSelf : public BaseConditional {
public:
    static void Describe(Fields& f) {
        f("BaseConditional", &IsRefMightLessSelf::m_pBaseConditional);
        f("SelfMultiple", &IsRefMightLessSelf::m_fSelfMultiple);
    }
    // Weaker means strictly below the own might times the multiple: with 50 and a multiple of 2,
    // an army of 90 passes and one of 100 does not.
    EStatus Update() override {
        if (!m_pBaseConditional) return EStatus::Failure;
        const float own = m_pRole->m_pCurrentData.m_fMight * m_fSelfMultiple;
        // The result is tried as a character first and as a town second. If it is neither, or the
        // town has no persistent data, the answer is a failure.
        if (const auto* other = m_pBaseConditional->GetResult<Character>()) {
            return Answer(other->m_pCurrentData.m_fMight < own);
        }
        const auto* town = m_pBaseConditional->GetResult<Town>();
        return Answer(town && town->m_pTownPersist && town->m_pTownPersist->m_fMight < own);
    }

private:
    Ref<BaseConditional> m_pBaseConditional;
    float m_fSelfMultiple = 1;
};

class IsRefTownTeam : public BaseConditional {
public:
    static void Describe(Fields& f) {
        f("BaseConditional", &IsRefTownTeam::m_pBaseConditional);
        f("Team", &IsRefTownTeam::m_eTeam);
    }
    EStatus Update() override {
        // A reference left unset and a result that is not a town both end as null here, and so as
        // a failure.
        const auto* town = m_pBaseConditional ? m_pBaseConditional->GetResult<Town>() : nullptr;
        return Answer(town && town->m_eTeam == m_eTeam);
    }

private:
    Ref<BaseConditional> m_pBaseConditional;
    Team m_eTeam = Team::None;
};

class IsRivalCount : public GreaterLessSelfIntConditional {
    EStatus Update() override {
        // The list is asked for with mate false, so it holds the other side. Its size is unsigned
        // and is cast to the int that Test compares.
        return Test(
            static_cast<int>(Match::Instance()->RefreshUsableCharacterList(m_pRole->m_eTeam, false, false).size()));
    }
};

template <class Finder>
class IsHave : public BaseConditional {
public:
    static void Describe(Fields& f) { f.Embed(&IsHave::m_Find); }
    // The pointer itself is the answer: anything found is a success. The finder is always asked
    // with mate false, even ByMateHostility, which goes by the nearest mate on its own account.
    EStatus Update() override { return Answer(m_Find(*m_pRole, false)); }

private:
    Finder m_Find;
};

// Somebody is wounded. While the role remembers whom to heal, it need not look.
class IsHaveHealthRateLess : public MateBaseConditional {
public:
    static void Describe(Fields& f) {
        MateBaseConditional::Describe(f);
        f("HealthRate", &IsHaveHealthRateLess::m_fHealthRate);
    }
    EStatus Update() override {
        if (m_pRole->m_pHealthRateCharacter) return EStatus::Success;
        for (Character* other : Match::Instance()->RefreshUsableCharacterList(m_pRole->m_eTeam, m_bMate, false)) {
            // Among mates the role itself is passed over, as is anybody whose m_pInUseSlotUClock
            // still runs. Rivals are not sifted this way.
            if (m_bMate && (other == m_pRole || !other->m_pInUseSlotUClock.IsOver())) continue;
            if (!IsWounded(*other, m_fHealthRate)) continue;
            // The first wounded one in the list is taken, which need not be the nearest or the
            // weakest.
            m_pOtherCharacter = other;
            return EStatus::Success;
        }
        return EStatus::Failure;
    }

private:
    Unit* Found() const override { return m_pOtherCharacter.Get(); }
    LivingRef<Character> m_pOtherCharacter;
    float m_fHealthRate = 0.5f;
};

// The share of health left, 0.25 for 50 of 200. The maximum must be above zero.
float HealthRate(const Character& character) {
    return character.m_pCurrentData.m_fHealth / character.MaxHealth();
}

bool IsHealthGreaterDestCharacter(Role& role) {
    // The destination may be a thing or a place, so the cast is a checked one, and anything but a
    // role means no.
    const auto* other = dynamic_cast<const Role*>(role.m_pAiDestUnit.Get());
    // Shares are compared, not points: another with 90 of 300 has 0.3 and is worse off than a role
    // with 40 of 100, which has 0.4.
    return other && HealthRate(*other) < HealthRate(role);
}

}  // namespace

void RegisterJudgementTasks() {
    using Nearest = By<FindNearestCharacter>;
    // Finder and question are combined freely here. A new question needs a struct with Describe
    // and a call operator on a character; Wake is optional.
    RegisterTask<IsSomebody<Nearest, Attacks>>("IsNearestChargeStateDamage");
    RegisterTask<IsSomebody<Nearest, Wounded>>("IsNearestHealthRateLess");
    RegisterTask<IsSomebody<Nearest, InVehicle>>("IsNearestInVehicle");
    RegisterTask<IsSomebody<Nearest, Beset>>("IsNearestBeset");
    RegisterTask<IsSomebody<ByRefCharacter, Attacks>>("IsRefChargeStateDamage");
    RegisterTask<IsSomebody<ByRefCharacter, Wounded>>("IsRefHealthRateLess");
    RegisterTask<IsSomebody<ByRefCharacter, BeAttacked>>("IsRefBeAttacked");
    RegisterTask<IsSomebody<ByRefCharacter, OfTeam>>("IsRefTeam");
    RegisterTask<IsNearestInAttackRange>("IsNearestInAttackRange");
    RegisterTask<IsRefMightLessSelf>("IsRefMightLessSelf");
    RegisterTask<IsRefTownTeam>("IsRefTownTeam");
    RegisterTask<IsRivalCount>("IsRivalCount");
    RegisterTask<IsHave<By<FindQuestUnit>>>("IsHavePlayerQuestUnit");
    RegisterTask<IsHave<ByHostility>>("IsHaveHostility");
    RegisterTask<IsHave<ByMateHostility>>("IsMateHaveHostility");
    RegisterTask<IsHaveHealthRateLess>("IsHaveHealthRateLess");

    RegisterCondition<[](Role& role) {
        return Match::Instance()->RefreshUsableCharacterList(role.m_eTeam, false, false).empty();
    }>("IsRivalClear");
    RegisterCondition<[](Role& role) { return bool(role.m_pLeaderCharacter); }>("IsHaveLeader");
    // This and the lambdas after it that concern the nearest one ask the match directly instead of
    // using a finder. The match may know nobody, so the null check has to stay in front.
    RegisterCondition<[](Role& role) {
        const Character* nearest = Match::Instance()->GetNearestCharacter(role, false);
        return nearest && nearest->IsLocalPlayer();
    }>("IsNearestLocalPlayer");
    RegisterCondition<[](Role& role) {  // his last blow was caught
        const Character* nearest = Match::Instance()->GetNearestCharacter(role, false);
        return nearest && !nearest->m_pBeBlockClock.IsOver();
    }>("IsNearestBlocked");
    RegisterCondition<[](Role& role) {
        const Character* nearest = Match::Instance()->GetNearestCharacter(role, false);
        return nearest && Navigation::IsOpen(role.LocalPosCache(), nearest->LocalPosCache());
    }>("IsWayToNearestOpen");
    RegisterCondition<[](Role& role) {
        const Character* nearest = Match::Instance()->GetNearestCharacter(role, false);
        // The order of the tests matters: IsOthersTurn is asked only once the nearest one is known
        // to be the local player.
        return nearest && nearest->IsLocalPlayer() && IsOthersTurn(role);
    }>("IsOthersTurn");
    RegisterCondition<IsHealthGreaterDestCharacter>("IsHealthGreaterDestCharacter");
    // The role has no name because it has no say: the list belongs to the match, and the answer is
    // the same for everybody.
    RegisterCondition<[](Role&) { return !Match::Instance()->m_pAllDefendUnitList.empty(); }>("IsHaveDefendUnit");
    RegisterCondition<[](Role&) { return false; }>("IsMateProtected");
    RegisterCondition<[](Role&) { return true; }>("IsHaveFallen");
}

}  // namespace brakken
