/*
 * Tells whether at least three characters of other teams stand within 2.6 of somebody. One static
 * Throngs serves all who ask: it keeps the ids of the beset and recounts only when a question
 * finds the list 0.3 seconds old. Answers may therefore lag a little behind the field.
 */
#include "game/match/Throngs.h"

#include "game/characters/Character.h"
#include "game/core/FrameTime.h"
#include "game/match/Match.h"

#include <algorithm>

namespace brakken {

namespace {

// Counted now and then, for everybody at once.
class Throngs {
public:
    bool Has(const Character& target) {
        constexpr float kSeconds = 0.3f;
        // A clock that stands before the last count forces a new one too; otherwise the old ids
        // would hold until time caught up.
        if (FrameTime::m_fTime < m_fCounted || FrameTime::m_fTime >= m_fCounted + kSeconds) Count();
        return std::ranges::binary_search(m_iBeset, target.m_iId);
    }

private:
    void Count() {
        m_fCounted = FrameTime::m_fTime;
        m_iBeset.clear();
        const auto& teams = Match::Instance()->m_pAllCharacterDict;
        for (const auto& team : teams) {
            for (const Character* character : team) {
                if (FoesRound(*character) >= kEnough) m_iBeset.push_back(character->m_iId);
            }
        }
        // Has searches by halves, which needs the ids in order.
        std::ranges::sort(m_iBeset);
    }

    static int FoesRound(const Character& character) {
        constexpr float kSqrNear = 2.6f * 2.6f;
        int count = 0;
        for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
            // The first member speaks for the whole team, and the check for an empty one has to
            // come before front().
            if (team.empty() || team.front()->m_eTeam == character.m_eTeam) continue;
            for (const Character* foe : team) {
                count += SqrLength(foe->LocalPosCache() - character.LocalPosCache()) < kSqrNear;
            }
        }
        return count;
    }

    static constexpr int kEnough = 3;
    float m_fCounted = 0;
    std::vector<int> m_iBeset;  // ids, sorted
};

}  // namespace

bool IsBeset(const Character& target) {
    static Throngs throngs;
    return throngs.Has(target);
}

}  // namespace brakken
