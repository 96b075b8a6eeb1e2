// What in towns and woods answers to hands and blows: trees to fell, ore to mine, pumpkins to gather, lamps and
// gravestones to knock over, pots that roll, chests to search. Its record says how. The object is named after its
// type: "Tree2#5".
#pragma once

#include "game/base/core/Breakable.h"
#include "game/base/core/Lent.h"
#include "game/base/core/Unit.h"
#include "game/base/core/Usable.h"
#include "game/bodies/items/Searched.h"
#include "game/tables/data/PropTypes.h"

namespace brakken {

class Body;
struct PropInitialData;

class Prop : public Unit, public Usable, public Breakable, public Searched {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void OnDestroy() override;

    std::optional<UseOffer> OfferUse(const Role& user) override;
    void Use(Role& user) override;
    void BeWorkedOn(Role& user, EWork work) override;
    void BeHit(Role& attacker, float damage) override;

    void PropDestroy(Role* attacker);
    void Revive();                      // stands again
    bool AddRigidbody(Role* attacker);  // falls, flies or rolls; false: nobody sees it
    void AddBackPack(Role& role);       // gives what it yields
    void DropItems();
    bool IsContainer() const;   // to be searched, not taken away
    virtual void InitSearch();  // what is in it is drawn when somebody looks
    void OnTaken() override;

    // A pot that the player has run into rolls until it lies still.
    bool IsSettled() const;
    void Settle();

    EPropType m_ePropType = EPropType::None;
    const PropInitialData* m_pPropInitial = nullptr;
    float m_fHealth = 1;
    float m_fSqrRadius = 4;           // within it one has arrived, and pushes
    float m_fBeAttackedTime = -9999;  // by the player

protected:
    virtual const PropInitialData& FindRecord();  // by its name
    std::string ReturnKey() const;                // remembers, also across restarts, when it comes back
    bool IsListed() const;                        // whether trees find it: not what only falls over

private:
    bool IsAbsent() const;
    bool IsAway();  // until it comes back
    void Vanish();
    void Loosen();
    int YieldCount();
    EItemType Draw() const;
    void ShowRemains();
    void Explode(Role& attacker) const;

    Ref<Body> m_pRigidbody;  // while it is loose
    Ref<Object> m_pRemains;  // until it stands again
    bool m_bSearchInitialized = false;
};

// Has to be destroyed, or defended, to win.
class DestroyProp : public Prop {
public:
    void OnFirstFrame() override;
    void OnDisabled() override;
};

class DefendProp : public Prop {
public:
    void OnFirstFrame() override;
    void Update() override;
    void OnDisabled() override;
    bool IsDie() const override { return m_fHealth <= 0; }
    void BeHit(Role& attacker, float damage) override;
};

Lent<Prop*> RefreshPropList(EPropType type);  // those in the scene; None: all

void RegisterPropComponents();
void TickProps();  // pushes, settles and brings back

}  // namespace brakken
