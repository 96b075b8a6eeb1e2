// While the player is elsewhere no time passes on the map of the war. What lords have begun there is decided as he
// leaves; else no siege near him would ever end, for he seldom stays for as long as one takes.
#include "game/base/core/Geometry.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/SaveHooks.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Town.h"
#include "game/world/campaign/Register.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

namespace brakken {

namespace {

void Decide(ActionClockBase* clock) {
    if (!clock || clock->IsOver()) return;
    clock->Reset();
    clock->Invoke();
}

bool IsAt(const Character& lord, ETown town) {
    constexpr float kReach = 12;
    const auto towns = Match::Instance()->GetAllTownList();
    const auto place = std::ranges::find(towns, town, &Town::m_eTown);
    return place != towns.end() && SqrDistance((*place)->QuietPosCache(), lord.LocalPosCache()) < kReach * kReach;
}

// What he would have heard on the map he hears when he comes back to it.
class Tidings : public NewsListener {
public:
    bool m_bNotes = false;

private:
    void Tell(std::string_view text, float, bool) override {
        if (m_bNotes) m_pHeard.emplace_back(text);
    }
    void MatchBegins() override {
        if (!IsOnLargeMap()) return;
        for (const std::string& text : std::exchange(m_pHeard, {})) News::Tell(text);
    }
    std::vector<std::string> m_pHeard;
};

// Whoever besieges the town that he goes to gives way to him.
void SettleWhatIsUnderWay(Tidings& tidings, ETown goal) {
    if (!IsOnLargeMap() || !Match::Instance()) return;
    std::vector<LivingRef<Character>> lords;
    for (const std::vector<Character*>& team : Match::Instance()->m_pAllCharacterDict) {
        lords.insert(lords.end(), team.begin(), team.end());
    }
    tidings.m_bNotes = true;
    for (const LivingRef<Character>& lord : lords) {
        if (!lord.Get()) continue;
        Decide(lord->m_pCombatActionClock.get());
        if (lord.Get() && !IsAt(*lord.Get(), goal)) Decide(lord->m_pSiegeActionClock.get());
    }
    tidings.m_bNotes = false;
}

}  // namespace

void RegisterUnderWay() {
    static Tidings tidings;
    SaveHooks::BeforeLeaving([](ETown goal) { SettleWhatIsUnderWay(tidings, goal); });
}

}  // namespace brakken
