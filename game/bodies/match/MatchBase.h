// Everything that lives in a match, by team and kind. Units enter and leave by themselves.
//
// The entries are plain pointers: they may outlive their unit (IsAlive tells), but not the match. Lists that a query
// returns belong to whoever asked.
#pragma once

#include "game/base/core/Lent.h"
#include "game/base/core/OrderedSet.h"
#include "game/base/core/UnitQueries.h"
#include "game/bodies/match/KeyTable.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemTypes.h"
#include "game/tables/data/MagicTypes.h"
#include "game/tables/data/PropTypes.h"
#include "game/tables/data/TownTypes.h"

#include <map>
#include <vector>

namespace brakken {

class AnimalDrivable;
class Character;
class Flag;
class HouseEntrance;
class Item;
class MountedWeapon;
class Prop;
class Role;
class Town;
class Vehicle;

template <class T>
using ByTeam = KeyTable<Team, 0, static_cast<int>(Team::End) - 1, T>;

class MatchBase : public UnitQueries {
public:
    // Of the same team, or of all others (on the large map: of those at war with it).
    Lent<Character*> RefreshUsableCharacterList(Team team, bool sameTeam, bool includeInvisible);
    Lent<Character*> RefreshUsableCharacterListSkipCloneSummon(Team team, bool sameTeam, bool includeInvisible);
    Lent<AnimalDrivable*> RefreshUsableAnimalDrivableList(Team team, bool sameTeam);
    Lent<MountedWeapon*> RefreshUsableMountedWeaponList(Team team, bool sameTeam);
    Lent<Vehicle*> RefreshUsableVehicleList(Team team, bool sameTeam, const Vehicle* except);
    Lent<Town*> RefreshUsableTownList(Team team, bool sameTeam);
    Lent<Town*> GetAllTownList();
    Lent<HouseEntrance*> RefreshUsableHouseEntranceList(ECharacterType ownerType, bool own);
    Lent<Unit*> RefreshMagicList(Team team, MagicType kind, bool sameTeam);

    // The first one, or none.
    Character* FindCharacter(int id) const;
    Character* FindCharacter(ECharacterType type) const;
    Character* FindCharacterByAssetType(ECharacterType type) const;
    Character* FindSpecialCharacter(SpecialCharacterKind kind) const;
    Role* FindRole(ECharacterType type) const;

    // Hides a character from the searches of all other teams, and shows it again.
    void InvisibleAddToOtherTeam(Character& character);
    void InvisibleRemoveFromOtherTeam(Character& character);

    // Remembered by the role until they die or it forgets them.
    Character* GetNearestCharacter(const Role& role, bool mate);
    Character* GetFarthestCharacter(Role& role, bool mate);
    Character* GetLookAtCharacter(Role& role, bool mate);       // at whom the role looks most closely
    Character* GetOtherLookAtCharacter(Role& role, bool mate);  // who looks most closely at the role
    Flag* GetNearestFlag(Role& role, bool mate);
    Unit* GetDestUnit(Role& role);

    static Character* GetLookAtCharacter(const Role& role, const std::vector<Character*>& characters);
    static Character* GetHealthRateMinCharacter(const Character& self, const std::vector<Character*>& characters);
    static Character* GetMightCharacter(const std::vector<Character*>& characters, const Character* except);

    ByTeam<std::vector<Character*>> m_pAllCharacterDict;
    ByTeam<OrderedSet<Character*>> m_pInvisibleCharacterDict;  // whom a team does not see
    ByTeam<std::vector<AnimalDrivable*>> m_pAllAnimalDrivableDict;
    ByTeam<std::vector<MountedWeapon*>> m_pAllMountedWeaponDict;
    ByTeam<std::vector<Vehicle*>> m_pAllVehicleDict;
    ByTeam<std::vector<Town*>> m_pAllTownDict;
    ByTeam<std::map<MagicType, std::vector<Unit*>>> m_pAllMagicDict;                // skills that stand in the world
    std::map<ECharacterType, std::vector<HouseEntrance*>> m_pAllHouseEntranceDict;  // by owner
    OrderedSet<Item*> m_pAllNoOwnerItemHashSet;
    OrderedSet<Prop*> m_pPushablePropHashSet;
    OrderedSet<Prop*> m_pRigidbodyPropHashSet;
};

}  // namespace brakken
