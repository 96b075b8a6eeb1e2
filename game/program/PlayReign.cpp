#include "engine/platform/Log.h"
#include "engine/text/Format.h"
#include "engine/ui/Hands.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/player/ui/UIManager.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"
#include "game/tables/data/Strength.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

namespace brakken {

namespace {

using Words = PlayScript::Words;

// reign TOWNS SECONDS [aloud]: from the map of the war on he storms one town after the other until he holds so many.
// When none is weak enough he fetches men from his own. In fights and talks he does as the newcomer of `live`.
class Reign {
public:
    bool operator()(const Words& words, float seconds) {
        if (seconds == 0) *this = {};
        const int towns = CountTowns();
        if (words.size() > 2 && FrameTime::m_fPlayedTime > m_fTold + kTells) Tell(towns);
        if (static_cast<float>(towns) >= PlayScript::Number(words, 0, 1) && IsOnLargeMap()) return true;
        if (seconds > PlayScript::Number(words, 1, 600)) throw std::runtime_error(Format("he holds {0} towns", towns));
        if (seconds > 0 && Hands::AreBusy()) return false;
        const Match* match = Match::Instance();
        const UIManager& ui = *UIManager::Instance();
        const bool isAtPeace = match && match->m_eMatchState == EMatchState::Start && !GameManager::Instance->m_bCombat;
        m_bIsHeldUp = m_bIsHeldUp && ui.UIBaseIsActive(PanelType::TalkPanel);
        if (isAtPeace && !IsOnLargeMap() && !m_bIsHeldUp) {
            VisitTown(seconds);
            return false;
        }
        const bool isOver = match && match->m_eMatchState == EMatchState::RoundEnd;
        if (GameManager::Instance->m_bCombat || isOver) m_fFought = seconds;  // not when he comes out of a town
        if (isAtPeace && seconds > m_fFought + kPromotes && !ui.DialogIsActive() && ui.ActiveUICount() == 0) {
            m_iErrand = 0;
            March();
        } else {
            PlayScript::Do({"live", "FactoryQuest26", "1000000"}, seconds);
        }
        return false;
    }

private:
    static constexpr float kTells = 300, kPromotes = 1;  // seconds; then his party is open

    static int CountTowns() {
        const auto& towns = PersistManager::Instance()->m_pTownPersistDict;
        return static_cast<int>(
            std::ranges::count(towns, Team::TeamA, [](const auto& entry) { return entry.second.Tm; }));
    }

    void Tell(int towns) {
        m_fTold = FrameTime::m_fPlayedTime;
        Log::ShowInfo(true);
        Log::Info(Format("minute {0:F0}: {1} towns, {2} men, {3} coins", m_fTold / 60, towns,
                         PersistManager::Instance()->FindPlayerPersist()->FlLi.size(),
                         PlayerProfile::Instance().GetCoin()));
        Log::ShowInfo(false);
    }

    // Some of his garrison come along, and new ones are ordered. A foreign town he leaves at once.
    void VisitTown(float seconds) {
        static const std::vector<std::string> kErrands{"meet",     "K",        "带兵出城",  "TalkPanel", "meet",
                                                       "K",        "带兵出城", "TalkPanel", "meet",      "K",
                                                       "就地征兵", "付钱征兵", "TalkPanel", "离开",      "是"};
        constexpr float kPause = 1.2f, kPatience = 8;
        if (seconds < m_fNextErrand) return;
        const bool isOwn = PersistManager::Instance()->FindCurrentTownPersist().Tm == Team::TeamA;
        if (!isOwn) m_iErrand = std::max(m_iErrand, kErrands.size() - 2);
        if (Hands::Find("Close")) {  // whatever he was at when he began
            Hands::Tap("Close");
            return;
        }
        const std::string& errand = kErrands[m_iErrand];
        const bool isDone = errand == "meet" ? PlayScript::Do({"meet", "ArmyPersonnel"}, 0) : Hands::Tap(errand);
        if (!isDone && seconds < m_fNextErrand + kPatience) return;
        m_bIsHeldUp = !isDone;
        m_fNextErrand = seconds + kPause;
        m_iErrand = (m_iErrand + 1) % kErrands.size();
    }

    void March() {
        const Town* goal = Choose();
        if (!goal) return;
        const Vec3 gate = goal->QuietPosCache(), here = Player()->LocalPosCache();
        if (std::hypot(gate.x - here.x, gate.z - here.z) > 1.5f) {
            PlayScript::Do({"go", FormatNumber(gate.x), FormatNumber(gate.z)}, 0);
            return;
        }
        const bool isOwn = goal->m_eTeam == Team::TeamA;
        m_fVisited[goal->m_eTown] = FrameTime::m_fPlayedTime;
        Hands::Tap(isOwn ? "EnterCityButton" : "CombatButton");
    }

    static bool IsTooStrong(const Town& town) {
        constexpr float kToStormWalls = 1.2f;
        const float ours = StrengthOf(PersistManager::Instance()->FindPlayerPersist()->FlLi);
        return ours < kToStormWalls * StrengthOf(town.m_pTownPersist->FlLi);
    }

    // The nearest that he can take; else one of his own. Not where he has just been: a lord may have come to its help.
    const Town* Choose() const {
        constexpr float kVisits = 240;
        const Town* nearest = nullptr;
        float least = 1e9f;
        for (const bool own : {false, true}) {
            for (const Town* town : Match::Instance()->GetAllTownList()) {
                if ((town->m_eTeam == Team::TeamA) != own) continue;
                const auto visited = m_fVisited.find(town->m_eTown);
                if (visited != m_fVisited.end() && FrameTime::m_fPlayedTime < visited->second + kVisits) continue;
                if (!own && IsTooStrong(*town)) continue;
                const float distance = SqrDistance(town->QuietPosCache(), Player()->LocalPosCache());
                if (distance < least) least = distance, nearest = town;
            }
            if (nearest) return nearest;
        }
        return nearest;
    }

    std::map<ETown, float> m_fVisited;
    float m_fTold = 0, m_fFought = 0, m_fNextErrand = 0;
    size_t m_iErrand = 0;
    bool m_bIsHeldUp = false;  // somebody else talks to him
};

}  // namespace

void RegisterPlayReign() {
    PlayScript::AddVerb("reign", Reign());
}

}  // namespace brakken
