/*
 * Turns an item in the hand into a thrown charge with a fuse. OnDamage throws it and starts the
 * clock, Update waits for that clock only while m_bThrown is set, and Burst borrows an Explosion
 * for the damage before the grenade is collected. OnPush undoes the thrown state, so the same
 * object can serve again as a plain item.
 */
#include "game/kinds/combat/Grenade.h"

#include "engine/physics/Body.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/Explosions.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void Grenade::Describe(Fields& f) {
    Item::Describe(f);
    f("ExplosionRadius", &Grenade::m_fExplosionRadius);
}

float Grenade::Attack() const {
    // The previous owner is asked, since a grenade in flight is in nobody's hand. His attack is
    // added as it stands at the burst, not at the throw.
    const Role* thrower = m_pPreOwner.Get();
    return m_pInitialData->m_fAttack + (thrower ? thrower->m_pCurrentData.m_fAttack : 0);
}

void Grenade::ResetCurrentData() {
    Item::ResetCurrentData();
    // The grenade counts as its own single round.
    m_pCurrentData.m_iMagAmmo = 1;
    m_eAmmoPenetrationGrade = m_pInitialData->m_eGrade;
}

void Grenade::OnChargeStart() {
    constexpr int kThrow = 5;
    m_pOwner->SetAttackDirectionAnimator(kThrow);
    Item::OnChargeStart();
}

void Grenade::OnDamage() {
    constexpr float kBeforeHand = 0.3f, kNextInHand = 0.8f;
    Role& owner = *m_pOwner;
    // Slot, owner and aim are read before InViewBeThrow takes the item from him, as they are
    // needed below.
    const int slot = m_pStackItem->m_iIndex;
    const bool isMine = owner.IsLocalPlayer();
    const Vec3 from = GetTransform().Position() + owner.ForwardCache() * kBeforeHand;
    const Vec3 way = Normalized(owner.m_vLookAtPos - from);
    InViewBeThrow(Vec3(0), 1);
    m_bThrown = true;
    GetObject().SetLayer(StaticInfo::ObstacleLayer);
    GetTransform().SetPosition(from);
    if (Body* body = m_pRigidbody.Get()) body->SetVelocity(way * m_pCurrentData.m_fBoltFlySpeed);
    Optimize(true);
    // The clock that spaces the uses of other items is the fuse here, so m_fFrequency is the time
    // until the burst.
    m_pFrequencyClock.Restart(m_pInitialData->m_fFrequency);  // its fuse
    Match& match = *Match::Instance();
    // The match holds a bare pointer from now on, which OnPush must take out again.
    match.m_pAllDamageUnitHashSet.insert(this);
    match.m_pAllNoOwnerItemHashSet.erase(this);  // nobody picks up a lit one
    if (!owner.IsDie()) owner.m_pReloadSlotActionClock->Begin(kNextInHand, 1, slot);
    if (isMine) News::PlayerChanged();
}

void Grenade::Update() {
    // A thrown one skips the item's own update altogether.
    if (!m_bThrown) return Item::Update();
    if (m_pFrequencyClock.CheckFire()) Burst();
}

// By then nobody may be there to whom it belongs: then it only goes out.
void Grenade::Burst() {
    const Vec3 place = GetTransform().Position();
    if (Role* thrower = m_pPreOwner.Get()) {
        Explosion* blast = Pools::Take<Explosion>(3);
        blast->GetTransform().SetPosition(place);
        blast->CastDamage(*thrower, place, Attack(), m_fExplosionRadius, m_eAmmoPenetrationGrade);
    }
    Collect();
}

void Grenade::OnPush() {
    // Here the match may be gone already, so it is asked for first. Without the erase it would
    // keep a grenade that lies in the pool.
    if (Match* match = Match::Instance()) match->m_pAllDamageUnitHashSet.erase(this);
    m_bThrown = false;
    Item::OnPush();  // back on the layer of things
}

}  // namespace brakken
