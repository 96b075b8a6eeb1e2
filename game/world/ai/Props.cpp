// Tasks around props: trees to cut, quarries to dig, things to gather or to break.
#include "game/base/core/Geometry.h"
#include "game/base/core/Registry.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/places/Prop.h"
#include "game/tables/data/WorldRecords.h"
#include "game/world/ai/Finders.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Steering.h"

#include <algorithm>

namespace brakken {

namespace {

// The half second counts for a finder and not for the game: two tasks asking for the same kind
// each keep their own prop and their own time.
constexpr float kSeconds = 0.5f;  // for which a task remembers what it found

// Compares enum values, so Tree0 to Tree4 have to stay in one unbroken row: a type inserted
// between them would count as a tree.
bool IsTree(EPropType type) {
    return type >= EPropType::Tree0 && type <= EPropType::Tree4;
}
// Rests on the order of EPropType in the same way, from BronzeQuarry to KryptonQuarry with both
// ends included.
bool IsQuarry(EPropType type) {
    return type >= EPropType::BronzeQuarry && type <= EPropType::KryptonQuarry;
}
bool IsNeither(EPropType type) {
    return !IsTree(type) && !IsQuarry(type);
}

// Goes through all props on each call. The projection hands isWanted the type alone, and a plain
// function pointer lets the same predicate serve as the template argument of ByKind.
Lent<Prop*> PropsOf(bool (*isWanted)(EPropType)) {
    Lent<Prop*> found;
    std::ranges::copy_if(All<Prop>(), std::back_inserter(found), isWanted, &Prop::m_ePropType);
    return found;
}

// The nearest one, known to each task for itself.
class PropFinder {
protected:
    // listProps is a callable and not a finished list, so the props are gathered only when the
    // remembered one is not to be used any more. The remembered one may be null.
    Prop* Nearest(const Role& role, const auto& listProps) const {
        if (!Match::NearestQuietUnitCacheOvertime(m_pProp, m_fTime, kSeconds)) return m_pProp.Get();
        return Match::GetNearestQuietUnitCache(role, listProps(), m_pProp);
    }

private:
    // Mutable since Nearest is const and yet hands both to Match.
    mutable Ref<Prop> m_pProp;
    mutable float m_fTime = 0;
};

// The kind is fixed by the template argument, so a tree has no field to set. The bool is the place
// where Toward passes its mate flag, which means nothing for props.
template <bool (*IsWanted)(EPropType)>
struct ByKind : PropFinder {
    static void Describe(Fields&) {}
    Prop* operator()(Role& role, bool) const {
        return Nearest(role, [] { return PropsOf(IsWanted); });
    }
};

struct ByPropType : PropFinder {  // None: of any type
    static void Describe(Fields& f) { f("PropType", &ByPropType::m_ePropType); }
    Prop* operator()(Role& role, bool) const {
        return Nearest(role, [this] { return RefreshPropList(m_ePropType); });
    }
    EPropType m_ePropType = EPropType::None;
};

// Stays in squares, for comparison with squared limits. With a squared distance of 9 and an
// m_fSqrRadius of 4 it gives 5; inside the radius it is 0 and never negative.
float SqrDistanceTo(const Role& role, const Prop& prop) {  // to where one has arrived
    return std::max(0.0f, SqrDistance(role.LocalPosCache(), prop.LocalPosCache()) - prop.m_fSqrRadius);
}

// An interact time of 0 still counts as gatherable, a negative one does not, nor does a prop
// without initial data.
bool CanGather(const Prop& prop) {
    return prop.m_pPropInitial && prop.m_pPropInitial->m_fInteractTime >= 0;
}

// Asks for the nearest one, and remembers it for tasks that go there.
template <class Base, class Finder>
class PropConditional : public Base {
public:
    static void Describe(Fields& f) {
        Base::Describe(f);
        f.Embed(&PropConditional::m_Find);
    }
    // Final, so that a derived condition supplies nothing but Holds. The prop is stored before it
    // is judged: after a Failure it can still be the one that did not pass, and it is null when
    // none was found.
    EStatus Update() final {
        Prop* prop = m_Find(*this->m_pRole, false);
        m_pProp = prop;
        return Answer(prop && Holds(*prop));
    }

protected:
    virtual bool Holds(const Prop& prop) const = 0;

private:
    Unit* Found() const final { return m_pProp.Get(); }
    Finder m_Find;
    Ref<Prop> m_pProp;
};

// The base squares its limits in Wake, which is why a squared distance goes into Test: a limit of
// 6 in the tree is compared as 36.
template <class Finder>
class IsDistanceFromProp : public PropConditional<GreaterLessSqrFloatConditional, Finder> {
    bool Holds(const Prop& prop) const override {
        return this->Test(SqrDistanceTo(*this->m_pRole, prop)) == EStatus::Success;
    }
};

class IsNearestPropInAttackRange : public PropConditional<BaseConditional, ByPropType> {
public:
    static void Describe(Fields& f) {
        PropConditional::Describe(f);
        f("SqrOffset", &IsNearestPropInAttackRange::m_fSqrOffset);
    }

private:
    // Without an active item the answer is Failure. The offset is added to the squared range: for
    // a squared range of 9 and the offset of 2, a remainder of 10 passes and 11 does not.
    bool Holds(const Prop& prop) const override {
        const Item* item = m_pRole->m_pAcitveItem.Get();
        return item && SqrDistanceTo(*m_pRole, prop) < item->m_pInitialData->m_fSqrRange + m_fSqrOffset;
    }
    float m_fSqrOffset = 2;
};

// Judges the nearest prop alone. When that is a tree the answer is Failure, even if something to
// gather stands right behind it.
class IsNearestPropGather : public PropConditional<BaseConditional, ByPropType> {
    bool Holds(const Prop& prop) const override { return IsNeither(prop.m_ePropType) && CanGather(prop); }
};

class IsRefPropGather : public BaseConditional {
public:
    static void Describe(Fields& f) { f("BaseConditional", &IsRefPropGather::m_pBaseConditional); }
    // Does no search of its own but takes what the other condition holds, so that one has to have
    // run before. Without a reference or a prop it fails.
    EStatus Update() override {
        const Prop* prop = m_pBaseConditional ? m_pBaseConditional->GetResult<Prop>() : nullptr;
        return Answer(prop && CanGather(*prop));
    }

private:
    Ref<BaseConditional> m_pBaseConditional;
};

class IsPropNearerThanFromNoOwnerItem : public BaseConditional {
    // The order of the tests decides the odd cases: with no ownerless items it succeeds even
    // without a prop, then a missing prop fails, then a missing item succeeds. Equal distances
    // fail, and no radius is taken off on either side.
    EStatus Update() override {
        if (Match::Instance()->m_pAllNoOwnerItemHashSet.empty()) return EStatus::Success;
        const Prop* prop = m_FindProp(*m_pRole, false);
        if (!prop) return EStatus::Failure;
        const Unit* item = ByItemType()(*m_pRole, false);
        const Vec3& from = m_pRole->LocalPosCache();
        return Answer(!item || SqrDistance(prop->LocalPosCache(), from) < SqrDistance(item->LocalPosCache(), from));
    }
    ByKind<IsNeither> m_FindProp;
};

// The same one until it is gone.
class MoveToRandomMineOre : public MoveQuiet {
public:
    // Chosen here and not at each start, so that repeated runs lead to the same quarry while it
    // exists.
    void Wake() override {
        MoveQuiet::Wake();
        m_pProp = AnyOf(PropsOf(IsQuarry));
    }
    Unit* SelectUnit() override {
        Prop* prop = m_pProp.Get();
        if (!prop) m_pProp = AnyOf(PropsOf(IsQuarry));
        m_eResult = Answer(prop);
        return prop;
    }

private:
    Ref<Prop> m_pProp;
};

}  // namespace

// ByPropType brings a PropType field for the tree to set, ByKind does not. Toward is used without
// FailsWithout, so MoveToProp and FocusToProp end in Success even when no prop was found.
void RegisterPropTasks() {
    RegisterTask<IsDistanceFromProp<ByPropType>>("IsDistanceFromProp");
    RegisterTask<IsDistanceFromProp<ByKind<IsTree>>>("IsDistanceFromCutTree");
    RegisterTask<IsDistanceFromProp<ByKind<IsQuarry>>>("IsDistanceFromMineOre");
    RegisterTask<IsNearestPropInAttackRange>("IsNearestPropInAttackRange");
    RegisterTask<IsNearestPropGather>("IsNearestPropGather");
    RegisterTask<IsRefPropGather>("IsRefPropGather");
    RegisterTask<IsPropNearerThanFromNoOwnerItem>("IsPropNearerThanFromNoOwnerItem");
    RegisterTask<Toward<MoveQuiet, ByPropType>>("MoveToProp");
    RegisterTask<Toward<FocusQuiet, ByPropType>>("FocusToProp");
    RegisterTask<MoveToRandomMineOre>("MoveToRandomMineOre");
}

}  // namespace brakken
