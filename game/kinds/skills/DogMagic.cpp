// A hat that turns whomever it meets into a dog, for a while.
#include "engine/scene/World.h"
#include "game/base/effects/EffectLooks.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/ItemUse.h"
#include "game/bodies/characters/Role.h"
#include "game/kinds/skills/Bolts.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"

#include <algorithm>

namespace brakken {

namespace {

// Also the mark by which End finds and clears the slot again.
constexpr EItemType kPaw = EItemType::GermanShepherdPaw;

void Puff(const Role& role) {
    if (role.m_bIsVisable) Pools::Take<ParticlePoolUnit>("Smoke", 2)->GetTransform().SetPosition(role.OffsetHipPos());
}

// What lies in the first slot makes room for the paw, and comes back later.
struct Aside {
    // Holds just the fields of a StackItem that Lay exchanges. The defaults describe an empty
    // slot, so {kPaw, 1} is one paw, not equipped.
    EItemType m_eItemType = EItemType::None;
    int m_iCount = 0, m_iEndure = 0;
    bool m_bEquip = false;
};

// Swaps a slot's content and returns the old one: Bewitch keeps that for later, End puts it back
// with the same call. The old values are copied first, and the type is set before the rest, so
// that whatever SetItemType does to the other fields is overwritten.
Aside Lay(StackItem& stack, const Aside& thing) {
    const Aside before{stack.m_eItemType, stack.m_iCount, stack.m_iEndure, stack.m_bEquip};
    stack.SetItemType(thing.m_eItemType);
    stack.m_iCount = thing.m_iCount;
    stack.m_iEndure = thing.m_iEndure;
    stack.m_bEquip = thing.m_bEquip;
    return before;
}

// What he was, and becomes again. Who dies as a dog has only his things again.
class DogMagicBuff : public BuffUnitBase {
public:
    // The dog is the role that ReplaceRole returned, while type and team are those of the man
    // before him.
    void CastDamage(Role& dog, ECharacterType type, Team team, const Aside& aside) {
        Begin(dog, BuffType::DogMagicBuff, EAnchor::Feet);
        m_pDog = &dog;
        m_eFormerType = type;
        m_eFormerTeam = team;
        m_Aside = aside;
        Puff(dog);
    }

    void Update() override {
        if (!m_pDog) return Collect();
        if (TimeLeft() <= 0 || m_pDog->IsDie()) End();
    }

    bool IsOn(const Role& role) const { return m_pDog == &role; }

    // Needs a living dog, which Update and EndDogMagic make sure of. The former type, team and
    // thing are read after Collect, so returning to the pool must not clear them.
    void End() {
        Role& dog = *m_pDog.Get();
        Collect();
        auto& backpack = dog.m_pBackPackDataList;
        for (StackItem& stack : backpack) {
            if (stack.m_eItemType == kPaw) stack.SetItemType(EItemType::None);
        }
        // Into the first slot, unless the dog has put something else there.
        const auto free = std::ranges::find(backpack, EItemType::None, &StackItem::m_eItemType);
        // The paw's slot was just emptied, so normally the thing returns there. With no empty slot
        // it is not put back.
        if (free != backpack.end()) Lay(*free, m_Aside);
        if (dog.IsDie()) return;
        Puff(dog);
        // Stays last: the backpack has to be in order before the body is exchanged, and the dog
        // must not be used afterwards.
        ReplaceRole(dog, m_eFormerType, m_eFormerTeam);
    }

private:
    LivingRef<Role> m_pDog;
    ECharacterType m_eFormerType{};
    Team m_eFormerTeam = Team::None;
    Aside m_Aside;
};

class DogMagicBolt : public Bolt {
public:
    DogMagicBolt() : Bolt(20) {}

protected:
    // An enemy who is turned doesn't stop the hat, so it can bewitch several in one flight; mates
    // are passed as well. Blocks open to the caster's team let it through. By default, firm
    // ground, vehicles, props and other people's items swallow it without an impact effect.
    void OnImpact() override {
        if (IsOwn(m_vRaycastHit)) return;
        switch (WhatIsAt(m_vRaycastHit)) {
            case EMet::Person:
                if (Character* enemy = EnemyAt(m_vRaycastHit, m_pCaster.Get())) Bewitch(*enemy);
                return;
            case EMet::Block:
                if (IsBlockedAt(m_vRaycastHit, m_eCasterTeam)) Burst();
                return;
            case EMet::Nothing:
                return;
            default:
                return Collect();
        }
    }

private:
    // Only a Role can become a dog. The check for the buff also turns away the fresh dog, should
    // the hat, still flying, meet him again.
    static void Bewitch(Character& enemy) {
        constexpr float kSeconds = 16;
        if (!Object::As<Role>(&enemy)) return;
        auto& role = static_cast<Role&>(enemy);
        if (role.IsDie() || role.m_bAnimal || role.HasBuff(BuffType::DogMagicBuff)) return;
        // Copied now, because ReplaceRole puts another role in this one's place.
        const ECharacterType type = role.m_eCharacterType;
        const Team team = role.m_eTeam;
        // front() below must not be called on an empty list.
        if (role.m_pBackPackDataList.empty()) return;
        const Aside aside = Lay(role.m_pBackPackDataList.front(), {kPaw, 1});
        if (Role* dog = ReplaceRole(role, ECharacterType::GermanShepherd, team)) {
            Pools::Take<DogMagicBuff>(kSeconds)->CastDamage(*dog, type, team, aside);
        }
    }
};

}  // namespace

// For ending the spell early. The quick buff check spares the search through the world for
// ordinary roles. Since Bewitch refuses a second spell, the first match is the only one, and the
// loop is left at once because End collects the buff. A living role has been replaced afterwards,
// so callers must not go on using it.
void EndDogMagic(const Role& role) {
    if (!role.HasBuff(BuffType::DogMagicBuff)) return;
    for (DogMagicBuff* buff : World::FindAll<DogMagicBuff>(false)) {
        if (buff->IsOn(role)) return buff->End();
    }
}

void RegisterDogMagic() {
    RegisterEffect<DogMagicBolt>(
        {"DogMagicBolt", EEffectShape::Ball, ESprite::Paw, tint::kHinder, 0.28f, 4, "Hat", "Missile/Hat"});
    // Needs no look of its own: the smoke at both changes comes from Puff.
    RegisterEffect<DogMagicBuff>({"DogMagicBuff"});
    RegisterSkill({MagicType::DogMagic, nullptr, [](Role& r) { Shoot<DogMagicBolt>(r, 3.5f, r.OffsetHipPos()); }});
}

}  // namespace brakken
