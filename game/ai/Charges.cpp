// Fighting from the saddle: past the rival at an arm's length, and the blow begun in time.
#include "game/ai/Finders.h"
#include "game/ai/Register.h"
#include "game/ai/Steering.h"
#include "game/characters/Role.h"
#include "game/data/StaticInfo.h"
#include "game/items/Item.h"
#include "game/match/Match.h"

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

// The nearest one will be beside the saddle when the blade comes down; a long weapon is lowered at who is still ahead.
bool IsNearestInPassing(Role& role) {
    constexpr float kBladeFalls = 0.45f;  // seconds after the button
    Character* rival = NearestRival(role);
    const Item* item = role.m_pAcitveItem.Get();
    if (!rival || !item) return false;
    const Vec3 way =
        rival->LocalPosCache() - role.LocalPosCache() + (VelocityOf(*rival) - VelocityOf(role)) * kBladeFalls;
    const Vec3 seen = glm::conjugate(role.LocalQuaternionCache()) * way;
    const bool isLong = HasTrunkItemType(item->m_pInitialData->m_iTrunkItemType, ETrunkItemType::Spear) ||
                        HasTrunkItemType(item->m_pInitialData->m_iTrunkItemType, ETrunkItemType::Pole);
    if (isLong) return std::fabs(seen.x) < 1.2f && seen.z > 0 && seen.z < 3;
    return std::fabs(seen.x) < 1.8f && seen.z > -0.7f && seen.z < 1.4f;
}

// Beyond the nearest one, on the side that is nearer.
class MoveToPassNearest : public Toward<MoveAction, By<FindNearestCharacter>, true> {
public:
    void Start() override {
        Toward::Start();
        const Unit* rival = m_pDestinationUnit.Get();
        if (!rival) return;
        Vec3 way = rival->LocalPosCache() - m_pRole->LocalPosCache();
        way.y = 0;
        way = Normalized(way);
        const Vec3 right(way.z, 0, -way.x);
        const Vec3 forward = m_pRole->ForwardCache();
        // His right hand holds the weapon: that side costs less.
        const float side = glm::dot(forward, right) > 0.1f ? 1.0f : -1.0f;
        m_vOffset = way * kBeyond + right * (side * kAside);
    }

protected:
    Vec3 PlaceOf(const Unit& unit) const override { return unit.LocalPosCache() + m_vOffset; }

private:
    static constexpr float kBeyond = 8, kAside = 1.1f;
    Vec3 m_vOffset{0};
};

}  // namespace

void RegisterChargeTasks() {
    RegisterCondition<IsNearestInPassing>("IsNearestInPassing");
    RegisterTask<MoveToPassNearest>("MoveToPassNearest");
}

}  // namespace brakken
