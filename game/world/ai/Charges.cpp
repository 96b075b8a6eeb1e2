// Fighting from the saddle: past the rival at an arm's length, and the blow begun in time. Blades fight another rider
// side by side until one of them falls.
#include "engine/navigation/Navigation.h"
#include "game/base/core/FrameTime.h"
#include "game/bodies/characters/Flat.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemClasses.h"
#include "game/world/ai/Finders.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Steering.h"

#include <cmath>

namespace brakken {

namespace {

Character* NearestRival(Role& role) {
    return Match::Instance()->GetNearestCharacter(role, false);
}

Vec3 VelocityOf(Character& character) {
    const Character* body = character.GetDrivableOrSelf();
    return body ? body->m_vMoveVelocity : Vec3(0);
}

// Which reaches farther, and has no room right before him.
bool HoldsLongWeapon(const Role& role) {
    constexpr int kLong = TrunkItemTypeMask({ETrunkItemType::Spear, ETrunkItemType::Pole});
    const Item* item = role.m_pAcitveItem.Get();
    return item && HasAnyFlag(item->m_pInitialData->m_iTrunkItemType, kLong);
}

// The nearest one is beside the saddle when the blade comes down; a long weapon is lowered at who is still ahead. Two
// riders who press against each other are there already.
bool IsNearestInPassing(Role& role) {
    constexpr float kBladeFalls = 0.45f;  // seconds after the button
    Character* rival = NearestRival(role);
    if (!rival || !role.m_pAcitveItem) return false;
    const Vec3 way = rival->LocalPosCache() - role.LocalPosCache();
    const auto isWithin = [&role](const Vec3& place, float aside, float behind, float ahead) {
        const Vec3 seen = glm::conjugate(role.LocalQuaternionCache()) * place;
        return std::fabs(seen.x) < aside && seen.z > behind && seen.z < ahead;
    };
    const Vec3 then = way + (VelocityOf(*rival) - VelocityOf(role)) * kBladeFalls;
    if (rival->m_pDrivable && isWithin(way, 2.1f, -0.9f, 0.9f)) return true;
    if (HoldsLongWeapon(role)) return isWithin(then, 1.2f, 0, 3);
    if (rival->m_pDrivable) return isWithin(then, 2.1f, -0.9f, 1.5f);
    return isWithin(then, 1.5f, -0.7f, 0.7f);
}

bool IsNearestMounted(Role& role) {
    const Character* rival = NearestRival(role);
    return rival && rival->m_pDrivable;
}

// Beyond the nearest one, at an arm's length; with a short weapon to another rider's side. A horse can't reach who is
// inside the circle of its turn: it goes on until there is room for another charge.
class MoveToPassNearest : public Toward<MoveAction, By<FindNearestCharacter>, true> {
public:
    void SetDestination() override {
        Unit* unit = m_pDestinationUnit.Get();
        const auto* rival = unit ? Object::As<Character>(unit) : nullptr;
        const Character* body = m_pRole->GetDrivableOrSelf();
        if (!rival || !body) return;
        const Vec3 from = m_pRole->LocalPosCache(), way = Flat(rival->LocalPosCache() - from);
        const float distance = glm::length(way);
        if (rival->m_pDrivable && distance < kAtHim && !HoldsLongWeapon(*m_pRole)) {
            m_fAwayUntil = 0;
            return MoveTo(Beside(*rival, way));
        }
        if (m_fAwayUntil > FrameTime::m_fTime && distance < kRoom) return MoveTo(m_vAway);
        m_fAwayUntil = 0;
        const float speed = body->m_pCurrentData.m_fSpeed;
        const float circle = 2 * speed / glm::radians(std::max(body->m_pInitialData->m_fAngleSpeed, 1.0f));
        const bool isInside = distance < circle && Angle(m_pRole->ForwardCache(), way) > kAhead;
        if (isInside && Leave(way)) return MoveTo(m_vAway);
        MoveTo(Past(*rival, way));
    }

private:
    static constexpr float kRoom = 10, kAtHim = 6, kAhead = 50;

    Vec3 Beside(const Character& rival, const Vec3& way) const {
        constexpr float kMan = 1.1f, kHorse = 1.5f;
        const Vec3 ahead = Normalized(way), right(ahead.z, 0, -ahead.x);
        // His right hand holds the weapon: that side costs less.
        const float side = glm::dot(m_pRole->ForwardCache(), right) > 0.1f ? 1.0f : -1.0f;
        return rival.LocalPosCache() + right * (side * (rival.m_pDrivable ? kHorse : kMan));
    }

    Vec3 Past(const Character& rival, const Vec3& way) const {
        const Vec3 ahead = Normalized(way), beside = Beside(rival, way);
        for (const float beyond : {8.0f, 3.0f}) {
            if (Navigation::IsOpen(beside, beside + ahead * beyond)) return beside + ahead * beyond;
        }
        return rival.LocalPosCache();
    }

    // Where the way is free, as straight on as possible.
    bool Leave(const Vec3& toRival) {
        constexpr float kFar = 10, kSeconds = 3, kToRival = 40;
        const Vec3 from = m_pRole->LocalPosCache();
        for (const float angle : {0.0f, 30.0f, -30.0f, 60.0f, -60.0f, 90.0f, -90.0f, 130.0f, -130.0f, 180.0f}) {
            const Vec3 way = AngleAxis(angle, {0, 1, 0}) * Flat(m_pRole->ForwardCache()) * kFar;
            if (Angle(way, toRival) < kToRival) continue;
            if (!Navigation::IsOpen(from, from + way)) continue;
            m_vAway = from + way;
            m_fAwayUntil = FrameTime::m_fTime + kSeconds;
            return true;
        }
        return false;
    }

    Vec3 m_vAway{0};
    float m_fAwayUntil = 0;
};

}  // namespace

void RegisterChargeTasks() {
    RegisterCondition<IsNearestInPassing>("IsNearestInPassing");
    RegisterCondition<IsNearestMounted>("IsNearestMounted");
    RegisterTask<MoveToPassNearest>("MoveToPassNearest");
}

}  // namespace brakken
