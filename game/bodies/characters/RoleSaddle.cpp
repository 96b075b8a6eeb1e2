// The player's blade from the saddle. His horse takes him past whom he means, an arm's length away, and a blow that he
// begins too early waits with a raised arm until he is there. Who holds the button and lets go in passing puts the
// weight of his horse behind it.
#include "game/base/core/GameManager.h"
#include "game/bodies/characters/Animal.h"
#include "game/bodies/characters/Duel.h"
#include "game/bodies/characters/Flat.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemClasses.h"

namespace brakken {

namespace {

Vec3 RightOf(const Vec3& way) {
    return {way.z, 0, -way.x};
}

}  // namespace

bool Role::StrikesFromSaddle() const {
    const Item* item = m_pAcitveItem.Get();
    return IsLocalPlayer() && !m_bIsAi && GameManager::Instance->m_bCombat && item &&
           HasRootItemType(item->m_pInitialData->m_iRootItemType, ERootItemType::Melee) &&
           dynamic_cast<const Animal*>(m_pDrivable.Get());
}

// Who stands where his horse is to go.
void Role::MeanFoeFromSaddle() {
    constexpr float kSees = 14, kStorey = 2.5f, kAside = 50;
    if (!StrikesFromSaddle()) return;
    Character* foe = FoeToward(*this, m_vWay != Vec3(0) ? m_vWay : ForwardCache(), kSees, kStorey, kAside);
    if (m_pLockCharacter != foe) SetLockCharacter(foe);
}

// On the side where he already is. Head on he would be under its hooves, out of the blade's way.
Vec3 Role::WayPastFoe(const Vec3& way) const {
    constexpr float kFrom = 10, kThere = 1.6f, kMeans = 25, kArm = 1.1f, kShaft = 0.95f;
    const Character* foe = m_pLockCharacter.Get();
    if (!foe || !StrikesFromSaddle()) return way;
    const Vec3 apart = Flat(foe->LocalPosCache() - LocalPosCache()), right = RightOf(Normalized(way));
    const float distance = glm::length(apart), aside = glm::dot(apart, right);
    if (distance > kFrom || distance < kThere || Angle(way, apart) > kMeans) return way;
    const float room = HoldsLongWeapon(*this) ? kShaft : kArm;
    return apart - right * (aside < -0.3f ? -room : room);
}

// He comes nearer to his foe, but is not there yet, nor in so many seconds.
bool Role::BidesHisTime(float earlier) const {
    constexpr float kSees = 7, kSlowest = 1.2f, kFalls = 0.1f, kArm = 1.55f, kShaft = 2.3f;  // the third in seconds
    const Character* foe = m_pLockCharacter.Get();
    if (!foe || foe->IsDie() || !StrikesFromSaddle()) return false;
    const auto velocityOf = [](const Character& one) {
        const Character* body = one.GetDrivableOrSelf();
        return body ? Flat(body->m_vMoveVelocity) : Vec3(0);
    };
    const Vec3 apart = Flat(foe->LocalPosCache() - LocalPosCache());
    const float distance = glm::length(apart);
    const float nears = glm::dot(velocityOf(*this) - velocityOf(*foe), Normalized(apart));
    return distance < kSees && nears > kSlowest &&
           distance - nears * (kFalls + earlier) > (HoldsLongWeapon(*this) ? kShaft : kArm);
}

// The arm comes down when he is there, unless a finger holds it back.
void Role::StrikeInPassing() {
    MeanFoeFromSaddle();
    if (m_eChargeState == EChargeState::Charging && !m_bPressA && !BidesHisTime()) m_pAcitveItem->OnChargeEnd();
}

}  // namespace brakken
