// The player's blade from the saddle. His horse takes him past whom he means, an arm's length away, and a blow that he
// begins too early waits with a raised arm until he is there. Who holds the button and lets go in passing puts the
// weight of his horse behind it.
#include "game/base/core/GameManager.h"
#include "game/bodies/characters/Animal.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemClasses.h"

#include <limits>

namespace brakken {

namespace {

Vec3 Level(const Vec3& v) {
    return {v.x, 0, v.z};
}

Vec3 RightOf(const Vec3& way) {
    return {way.z, 0, -way.x};
}

bool ReachesFar(const Role& role) {
    const int trunks = role.m_pAcitveItem->m_pInitialData->m_iTrunkItemType;
    return HasTrunkItemType(trunks, ETrunkItemType::Spear) || HasTrunkItemType(trunks, ETrunkItemType::Pole);
}

}  // namespace

bool Role::StrikesFromSaddle() const {
    const Item* item = m_pAcitveItem.Get();
    return IsLocalPlayer() && !m_bIsAi && GameManager::Instance->m_bCombat && item &&
           HasRootItemType(item->m_pInitialData->m_iRootItemType, ERootItemType::Melee) &&
           dynamic_cast<const Animal*>(m_pDrivable.Get());
}

// Who is near, and rather where the horse is to go than behind. Whoever he rides at stays meant until another is much
// nearer.
void Role::MeanFoeFromSaddle() {
    constexpr float kSees = 14, kStorey = 2.5f, kStays = 0.6f, kAside = 50;
    if (!StrikesFromSaddle()) return;
    const Vec3 meant = m_vWay != Vec3(0) ? m_vWay : ForwardCache();
    Character* found = nullptr;
    float least = std::numeric_limits<float>::max();
    for (Character* foe : Match::Instance()->RefreshUsableCharacterList(m_eTeam, false, false)) {
        const Vec3 way = foe->LocalPosCache() - LocalPosCache();
        const float distance = glm::length(Level(way));
        if (foe->IsDie() || distance > kSees || std::abs(way.y) > kStorey) continue;
        const float effort =
            distance * (1 + Angle(meant, Level(way)) / kAside) * (m_pLockCharacter == foe ? kStays : 1);
        if (effort >= least) continue;
        least = effort;
        found = foe;
    }
    if (m_pLockCharacter != found) SetLockCharacter(found);
}

// On the side where he already is. Head on he would be under its hooves, out of the blade's way.
Vec3 Role::WayPastFoe(const Vec3& way) const {
    constexpr float kFrom = 10, kThere = 1.6f, kMeans = 25, kArm = 1.1f, kShaft = 0.95f;
    const Character* foe = m_pLockCharacter.Get();
    if (!foe || !StrikesFromSaddle()) return way;
    const Vec3 apart = Level(foe->LocalPosCache() - LocalPosCache()), right = RightOf(Normalized(way));
    const float distance = glm::length(apart), aside = glm::dot(apart, right);
    if (distance > kFrom || distance < kThere || Angle(way, apart) > kMeans) return way;
    const float room = ReachesFar(*this) ? kShaft : kArm;
    return apart - right * (aside < -0.3f ? -room : room);
}

// He comes nearer to his foe, but is not there yet, nor in so many seconds.
bool Role::BidesHisTime(float earlier) const {
    constexpr float kSees = 7, kSlowest = 1.2f, kFalls = 0.1f, kArm = 1.55f, kShaft = 2.3f;  // the third in seconds
    const Character* foe = m_pLockCharacter.Get();
    if (!foe || foe->IsDie() || !StrikesFromSaddle()) return false;
    const auto velocityOf = [](const Character& one) {
        const Character* body = const_cast<Character&>(one).GetDrivableOrSelf();
        return body ? Level(body->m_vMoveVelocity) : Vec3(0);
    };
    const Vec3 apart = Level(foe->LocalPosCache() - LocalPosCache());
    const float distance = glm::length(apart);
    const float nears = glm::dot(velocityOf(*this) - velocityOf(*foe), Normalized(apart));
    return distance < kSees && nears > kSlowest &&
           distance - nears * (kFalls + earlier) > (ReachesFar(*this) ? kShaft : kArm);
}

// The arm comes down when he is there, unless a finger holds it back.
void Role::StrikeInPassing() {
    MeanFoeFromSaddle();
    if (m_eChargeState == EChargeState::Charging && !m_bPressA && !BidesHisTime()) m_pAcitveItem->OnChargeEnd();
}

}  // namespace brakken
