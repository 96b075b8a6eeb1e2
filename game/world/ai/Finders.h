// What trees look for. One finder serves the tasks that measure how far it is, go there and look at it:
//
//     RegisterTask<IsDistanceFrom<..., By<FindLeader>>>("IsDistanceFromLeader");
//     RegisterTask<Toward<MoveAction, By<FindLeader>>>("MoveToLeader");
//
// A finder is a plain function, or a struct with authored fields. Many keep their answer with the role for some frames,
// where all its tasks share it. `mate` chooses the own side, or else all others.
#pragma once

#include "engine/scene/Random.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemTypes.h"
#include "game/tables/data/MagicTypes.h"
#include "game/world/ai/Tasks.h"

namespace brakken {

class Character;
struct StackItem;

template <class T>
T* AnyOf(const std::vector<T*>& units) {
    return units.empty() ? nullptr : Random::OneOf(units);
}

// Whose blow is remembered.
enum class RelationType { None, Rival, Mate, All };
std::span<const EnumEntry> EnumEntriesOf(RelationType);

bool HasRoot(const StackItem& slot, ERootItemType type);  // of the backpack

Unit* FindNearestCharacter(Role& role, bool mate);
Unit* FindNearestCharacterAnew(Role& role, bool mate);  // whoever was remembered
Unit* FindFarthestCharacter(Role& role, bool mate);
Unit* FindOtherLookAtCharacter(Role& role, bool mate);  // who looks most closely at the role
Unit* FindWeakest(Role& role, bool mate);               // by its share of health
Unit* FindMight(Role& role, bool mate);
Unit* FindPlayer(Role& role, bool mate);
Unit* FindLeader(Role& role, bool mate);
Unit* FindQuestUnit(Role& role, bool mate);  // where the player's latest quest leads
Unit* FindDestUnit(Role& role, bool mate);
Unit* FindFlag(Role& role, bool mate);
Unit* FindTown(Role& role, bool mate);
Unit* FindNoise(Role& role, bool mate);
Unit* FindGrenade(Role& role, bool mate);
Unit* FindDefendUnit(Role& role, bool mate);
Unit* FindEmptyVehicle(Role& role, bool mate);
Unit* FindVehicle(Role& role, bool mate);
Unit* FindEmptyAnimalDrivable(Role& role, bool mate);
Unit* FindEmptyMountedWeapon(Role& role, bool mate);
Unit* FindCoverPoint(Role& role, bool mate);
Unit* FindFarthestCoverPoint(Role& role, bool mate);
Unit* FindCoverFromNearestCharacter(Role& role, bool mate);  // the cover farthest from him
Unit* FindAdvantagePoint(Role& role, bool mate);
Unit* FindRangeAdvantagePoint(Role& role, bool mate);
Unit* FindPhysicsPoint(Role& role, bool mate);
Unit* FindPrimaryAmmo(Role& role, bool mate);  // for what is in hand

template <Unit* (*Function)(Role&, bool)>
struct By {
    static void Describe(Fields&) {}
    Unit* operator()(Role& role, bool mate) const { return Function(role, mate); }
};

struct ByCharacterType {
    static void Describe(Fields& f);
    void Start(const Task& task);
    Unit* operator()(Role& role, bool mate) const;
    Shared<ECharacterType> m_CharacterType{kNoCharacter};
    ECharacterType m_eCharacterType = kNoCharacter;  // once the tree names one
};

// The nearest one with less than that share of his health. Mates who are being treated already are left out.
struct ByHealthRate {
    static void Describe(Fields& f);
    Unit* operator()(Role& role, bool mate) const;
    float m_fHealthRate = 0.5f;
};

struct ByHostility {
    static void Describe(Fields& f);
    Unit* operator()(Role& role, bool mate) const;
    RelationType m_eRelationType = RelationType::None;
};
struct ByMateHostility : ByHostility {  // that of the nearest mate
    static void Describe(Fields& f) { ByHostility::Describe(f); }
    Unit* operator()(Role& role, bool mate) const;
};

// Things without owner; None: of any type.
struct ByItemType {
    static void Describe(Fields& f);
    Unit* operator()(Role& role, bool mate) const;
    EItemType m_eItemType = kNoItem;
};
struct ByItemTypeFarthest : ByItemType {
    static void Describe(Fields& f) { ByItemType::Describe(f); }
    Unit* operator()(Role& role, bool mate) const;
};
struct ByRootItemType {
    static void Describe(Fields& f);
    Unit* operator()(Role& role, bool mate) const;
    ERootItemType m_eRootItemType = ERootItemType::None;
};

// Skills that stand in the world.
struct ByMagicType {
    static void Describe(Fields& f);
    Unit* operator()(Role& role, bool mate) const;
    MagicType m_eSkillGroup = kNoMagic;
};

// What another condition of the tree has found.
struct ByRef {
    static void Describe(Fields& f);
    Unit* operator()(Role& role, bool mate) const;
    Ref<BaseConditional> m_pBaseConditional;
};
struct ByRefCharacter : ByRef {
    static void Describe(Fields& f) { ByRef::Describe(f); }
    Unit* operator()(Role& role, bool mate) const;
};

Character* HostilityOf(const Character& character, RelationType relation);  // none when he is dead
bool IsWounded(const Character& character, float healthRate);

}  // namespace brakken
