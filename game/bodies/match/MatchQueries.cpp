// Searches that a role makes for itself, and those that compare characters.
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/base/core/Sight.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Flag.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemClasses.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace brakken {

namespace {

// Compared with squared lengths: a vector shorter than about 0.00001 counts as zero.
constexpr float kSqrSame = 9.99999944e-11f;

bool LooksNowhere(const Character& character) {
    return SqrLength(character.m_vLookAtPos) < kSqrSame;
}

// What the role remembers while it lives, else what the search finds.
template <class Search>
Character* Remembered(LivingRef<Character>& slot, const Search& search) {
    // A remembered character is kept even when a better one turns up, until he dies or the slot is
    // cleared. A search that finds nobody is not stored, so it runs again at the next call.
    Character* known = slot.Get();
    if (known && !known->IsDie()) return known;
    Character* found = search();
    if (found) slot = found;
    return found;
}

// With a bow or crossbow, on a wall or wherever he has been told to stay.
bool ShootsFromHisPost(const Role& role) {
    const Item* item = role.m_pAcitveItem.Get();
    return role.m_bIsAi && role.IsCommand(CommandKind::Stand) && !role.m_pDrivable && item &&
           HasRootItemType(item->m_iRootItemType, ERootItemType::Primary);
}

// Of those in reach, who often stand below his wall, the nearest whom an arrow can hit.
Character* NearestInShot(const Role& role, const std::vector<Character*>& others) {
    // Reach is compared squared, 45 * 45 = 2025, which saves the roots. At most 12 candidates go
    // on to IsInShot, however big the crowd.
    constexpr float kReach = 45;
    constexpr size_t kMostLooks = 12;
    std::vector<std::pair<float, Character*>> near;
    for (Character* other : others) {
        const float sqr = SqrDistance(other->LocalPosCache(), role.LocalPosCache());
        if (sqr < kReach * kReach) near.emplace_back(sqr, other);
    }
    // Pairs sort by distance first, so cutting the tail drops the farthest, and the first hit
    // below is also the nearest. The cut must come after the sort.
    std::ranges::sort(near);
    if (near.size() > kMostLooks) near.resize(kMostLooks);
    const auto target = std::ranges::find_if(near, [&](const auto& one) { return IsInShot(role, *one.second); });
    return target == near.end() ? nullptr : target->second;
}

}  // namespace

// The role is const, yet its memory is written: the slots are mutable. The choice made here is
// kept by Remembered, so the test for a clear shot runs only when a new target is sought.
Character* MatchBase::GetNearestCharacter(const Role& role, bool mate) {
    constexpr float kInReach = 3;
    const GameManager* game = GameManager::Instance;
    const bool isFight = !mate && game && game->m_bCombat;
    return Remembered(mate ? role.m_pNearestMateCharacter : role.m_pNearestRivalCharacter, [&] {
        const auto others = RefreshUsableCharacterList(role.m_eTeam, mate, false);
        const auto sqrTo = [&, at = role.LocalPosCache()](const Character& other) {
            // He is in his own team's list, so without this he would be his own nearest mate at
            // distance 0.
            return other.m_iId == role.m_iId ? kNever : SqrDistance(other.LocalPosCache(), at);
        };
        Character* nearest = Best(others, sqrTo);
        // The plain nearest stands unless an archer at his post has nobody within 3. With the
        // nearest at 4, 16 is not below 9, so he looks for one he can hit, and falls back to the
        // nearest if there is none.
        if (!isFight || !nearest || sqrTo(*nearest) < kInReach * kInReach || !ShootsFromHisPost(role)) return nearest;
        Character* target = NearestInShot(role, others);
        return target ? target : nearest;
    });
}

Character* MatchBase::GetFarthestCharacter(Role& role, bool mate) {
    return Remembered(mate ? role.m_pFarthestMateCharacter : role.m_pFarthestRivalCharacter, [&] {
        return Best(RefreshUsableCharacterList(role.m_eTeam, mate, false),
                    [&, at = role.LocalPosCache()](const Character& other) {
                        // The distance is negated because Best favours the low score: of 5 and 20
                        // away, -400 beats -25.
                        return other.m_iId == role.m_iId ? kNever : -SqrDistance(other.LocalPosCache(), at);
                    });
    });
}

Character* MatchBase::GetLookAtCharacter(Role& role, bool mate) {
    return Remembered(mate ? role.m_pLookAtMateCharacter : role.m_pLookAtRivalCharacter, [&] {
        const Vec3 eye = EyeOf(role);
        return Best(RefreshUsableCharacterList(role.m_eTeam, mate, false), [&](const Character& other) {
            // Both directions start at the role's eye, so the score is how far the other lies off
            // his line of sight, whatever the distance.
            return other.m_iId == role.m_iId ? kNever : Angle(role.m_vLookAtPos - eye, EyeOf(other) - eye);
        });
    });
}

Character* MatchBase::GetOtherLookAtCharacter(Role& role, bool mate) {
    return Remembered(mate ? role.m_pOtherMateLookAtCharacter : role.m_pOtherRivalLookAtCharacter, [&] {
        const Vec3 eye = EyeOf(role);
        return Best(RefreshUsableCharacterList(role.m_eTeam, mate, false), [&](const Character& other) {
            // One whose look-at point is still zero looks in no known direction, so an angle from
            // it would mean nothing.
            if (other.m_iId == role.m_iId || LooksNowhere(other)) return kNever;
            return Angle(eye - EyeOf(other), other.m_vLookAtPos - EyeOf(other));
        });
    });
}

// Unlike the overload with mate, this remembers nothing and searches only the list it is given.
Character* MatchBase::GetLookAtCharacter(const Role& role, const std::vector<Character*>& characters) {
    const Vec3 eye = EyeOf(role);
    return Best(characters, [&](const Character& other) {
        if (other.m_iId == role.m_iId || LooksNowhere(other)) return kNever;
        return Angle(role.m_vLookAtPos - eye, EyeOf(other) - eye);
    });
}

Flag* MatchBase::GetNearestFlag(Role& role, bool mate) {
    Ref<Flag>& slot = mate ? role.m_pNearestMateFlag : role.m_pNearestRivalFlag;
    if (Flag* known = slot.Get()) return known;
    Flag* found = Best(All<Flag>(), [&, at = role.LocalPosCache()](const Flag& flag) {
        // Flags of any other team count as rival ones. The slot is checked only for a flag that
        // still exists, since flags have no death to ask about.
        return (flag.m_eTeam == role.m_eTeam) == mate ? SqrDistance(flag.QuietPosCache(), at) : kNever;
    });
    if (found) slot = found;
    return found;
}

Unit* MatchBase::GetDestUnit(Role& role) {
    if (Unit* destination = role.m_pAiDestUnit.Get()) return destination;
    // The fallback goes through the remembered rival and fills that slot too.
    return GetNearestCharacter(role, false);
}

Character* MatchBase::GetHealthRateMinCharacter(const Character& self, const std::vector<Character*>& characters) {
    return Best(characters, [&](const Character& other) {
        const float rate = other.m_pCurrentData.m_fHealth / other.MaxHealth();
        // Health is compared as a share: 30 of 120 gives 0.25 and goes before 50 of 100. Written
        // as !(rate < 1), the test passes over the unhurt and also a rate that is not a number, as
        // from 0 / 0.
        return &other == &self || !(rate < 1) ? kNever : rate;
    });
}

// Might is negated so that the strongest gets the lowest score.
Character* MatchBase::GetMightCharacter(const std::vector<Character*>& characters, const Character* except) {
    return Best(characters,
                [&](const Character& other) { return &other == except ? kNever : -other.m_pInitialData->m_fMight; });
}

}  // namespace brakken
