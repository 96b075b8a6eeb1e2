#include "game/bodies/match/Throngs.h"

#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

namespace {

// Counted now and then, for everybody at once.
class Throngs {
public:
    bool Has(const Character& target) {
        constexpr float kSeconds = 0.3f;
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
                if (other->m_vPlace.x - one->m_vPlace.x >= kNear) break;
                if (other->m_eTeam == one->m_eTeam) continue;
                if (SqrLength(other->m_vPlace - one->m_vPlace) >= kNear * kNear) continue;
                ++one->m_iFoes;
                ++other->m_iFoes;
            }
        }
        m_iBeset.clear();
        const Role* player = Match::Instance()->m_pPlayer.Get();
        for (const Person& person : m_People) {
            const bool isPlayers =
                player && player->m_pLockCharacter && player->m_pLockCharacter->m_iId == person.m_iId;
            if (person.m_iFoes >= (isPlayers ? kWithPlayer : kEnough)) m_iBeset.push_back(person.m_iId);
        }
        std::ranges::sort(m_iBeset);
    }

    struct Person {
        Vec3 m_vPlace;
        Team m_eTeam;
        int m_iId;
        int m_iFoes;
    };
    static constexpr float kNear = 2.6f;
    static constexpr int kEnough = 3, kWithPlayer = 2;  // his own foe is his, with one who helps
    float m_fCounted = 0;
    std::vector<Person> m_People;
    std::vector<int> m_iBeset;  // ids, sorted
};

}  // namespace

bool IsBeset(const Character& target) {
    static Throngs throngs;
    return throngs.Has(target);
}

// Whether he has struck or shot a moment ago.
static bool Fights(const Role& player) {
    constexpr float kMoment = 8;
    static float s_fStruck = -kMoment;
    if (player.m_eChargeState != EChargeState::End) s_fStruck = FrameTime::m_fTime;
    return FrameTime::m_fTime >= s_fStruck && FrameTime::m_fTime < s_fStruck + kMoment;
}

bool SeeksPlayer(const Character& foe) {
    const GameManager& game = *GameManager::Instance;
    const bool isCustom = game.m_eMatchConditionFinish == EMatchConditionFinish::KillAll;
    if (isCustom || game.m_bSiege || !game.m_pCombatDataB || foe.m_iId != game.m_pCombatDataB->m_iId) return false;
    const Role* player = Match::Instance()->m_pPlayer.Get();
    return player && !player->IsDie() && player->m_eTeam != foe.m_eTeam && IsWanderer(*foe.m_pInitialData);
}

bool IsLeftToPlayer(const Character& foe, const Character& mate) {
    constexpr float kInNeed = 0.35f, kPatience = 150;  // seconds of battle: then they make an end of it
    const Match& match = *Match::Instance();
    if (!SeeksPlayer(foe) || FrameTime::m_fTime > match.m_fRoundStartTime + kPatience) return false;
    const Role& player = *match.m_pPlayer.Get();
    const bool isInNeed = player.m_pCurrentData.m_fHealth < kInNeed * player.MaxHealth();
    const bool isFirstBattle = PlayerProfile::Instance().m_iMatchCount == 0;  // he may not know yet how to strike
    return mate.m_eTeam == player.m_eTeam && !(isInNeed && (Fights(player) || isFirstBattle));
}

void LoseHeart(const Character& captain) {
    constexpr float kSeconds = 90, kOpen = 2;  // blows hurt them twice as much
    for (Character* mate : Match::Instance()->m_pAllCharacterDict[captain.m_eTeam]) {
        mate->m_pTemporaryArmorClock.SetTemporary(kSeconds, kOpen);
    }
}

// Bandits without their captain dare nothing against the player any more.
static bool HasLostCaptain(const Character& foe) {
    const GameManager& game = *GameManager::Instance;
    const ArmyDeployRequest* band = game.m_pCombatDataB.get();
    const bool isCustom = game.m_eMatchConditionFinish == EMatchConditionFinish::KillAll;
    if (isCustom || game.m_bSiege || !band || band->m_eCharacterType == kNoCharacter) return false;
    return IsWanderer(RecordOf(band->m_eCharacterType)) &&
           std::ranges::none_of(Match::Instance()->m_pAllCharacterDict[foe.m_eTeam],
                                [band](const Character* mate) { return mate->m_iId == band->m_iId; });
}

bool IsOthersTurn(const Character& attacker) {
    constexpr int kAtOnce = 2;
    const Match& match = *Match::Instance();
    const Role* player = match.m_pPlayer.Get();
    if (!player || player->m_eTeam == attacker.m_eTeam || SeeksPlayer(attacker)) return false;
    if (HasLostCaptain(attacker)) return true;
    const auto sqrTo = [at = player->LocalPosCache()](const Character& foe) {
        return SqrLength(foe.LocalPosCache() - at);
    };
    const float own = sqrTo(attacker);
    int nearer = 0;
    for (const Character* mate : match.m_pAllCharacterDict[attacker.m_eTeam]) {
        if (!mate->IsDie() && sqrTo(*mate) < own && ++nearer >= kAtOnce) return true;
    }
    return false;
}

}  // namespace brakken
