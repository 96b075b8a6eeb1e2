/*
 * Keeps fights from crowding. IsBeset answers from a shared count of the foes close to each
 * character, renewed when it is 0.3 seconds old, so many askers cost one pass over the match.
 * IsOthersTurn keeps nothing and measures afresh whether enough mates are nearer to the player.
 * Both need a running match.
 */
#include "game/bodies/match/Throngs.h"

#include "game/base/core/FrameTime.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"

#include <algorithm>

namespace brakken {

namespace {

// Counted now and then, for everybody at once.
class Throngs {
public:
    bool Has(const Character& target) {
        constexpr float kSeconds = 0.3f;
        // The first test catches a clock that has been set back, which would otherwise leave an
        // old count in force for long.
        if (FrameTime::m_fTime < m_fCounted || FrameTime::m_fTime >= m_fCounted + kSeconds) Count();
        return std::ranges::binary_search(m_iBeset, target.m_iId);
    }

private:
    // Sorted from west to east, so that each one is compared with his neighbours only.
    void Count() {
        m_fCounted = FrameTime::m_fTime;
        m_People.clear();
        for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
            for (const Character* character : team) {
                m_People.push_back({character->LocalPosCache(), character->m_eTeam, character->m_iId, 0});
            }
        }
        std::ranges::sort(m_People, {}, [](const Person& person) { return person.m_vPlace.x; });
        for (auto one = m_People.begin(); one != m_People.end(); ++one) {
            for (auto other = one + 1; other != m_People.end(); ++other) {
                // All that follow lie at least as far east, so the row can end here: from 1.0 to
                // 3.7 is 2.7, beyond 2.6.
                if (other->m_vPlace.x - one->m_vPlace.x >= kNear) break;
                if (other->m_eTeam == one->m_eTeam) continue;
                if (SqrLength(other->m_vPlace - one->m_vPlace) >= kNear * kNear) continue;
                // Each pair is met once, so both sides are counted now.
                ++one->m_iFoes;
                ++other->m_iFoes;
            }
        }
        m_iBeset.clear();
        for (const Person& person : m_People) {
            if (person.m_iFoes >= kEnough) m_iBeset.push_back(person.m_iId);
        }
        // Has searches by halves and needs the ids in order.
        std::ranges::sort(m_iBeset);
    }

    struct Person {
        Vec3 m_vPlace;
        Team m_eTeam;
        int m_iId;
        int m_iFoes;
    };
    static constexpr float kNear = 2.6f;
    static constexpr int kEnough = 3;
    float m_fCounted = 0;
    std::vector<Person> m_People;
    std::vector<int> m_iBeset;  // ids, sorted
};

}  // namespace

bool IsBeset(const Character& target) {
    static Throngs throngs;
    return throngs.Has(target);
}

bool IsOthersTurn(const Character& attacker) {
    constexpr int kAtOnce = 2;
    const Match& match = *Match::Instance();
    const Role* player = match.m_pPlayer.Get();
    if (!player || player->m_eTeam == attacker.m_eTeam) return false;
    const auto sqrTo = [at = player->LocalPosCache()](const Character& foe) {
        return SqrLength(foe.LocalPosCache() - at);
    };
    const float own = sqrTo(attacker);
    int nearer = 0;
    for (const Character* mate : match.m_pAllCharacterDict[attacker.m_eTeam]) {
        // The comparison is strict, so the attacker never counts himself. With foes at 2, 3 and 5,
        // the one at 5 has two nearer and waits, while the one at 3 attacks.
        if (!mate->IsDie() && sqrTo(*mate) < own && ++nearer >= kAtOnce) return true;
    }
    return false;
}

}  // namespace brakken
