// Besiegers go up the ladders at the walls, a few at a time, as long as somebody holds the wall there.
#pragma once

#include "game/base/core/Unit.h"
#include "game/tables/data/TownTypes.h"

#include <map>
#include <vector>

namespace brakken {

class Character;
class Role;
class StormPoint;

class LadderStorm : public Component {
public:
    void Update() override;

    Team m_eInside = Team::None;  // who holds the town

private:
    using People = std::vector<Character*>;
    using Party = std::vector<LivingRef<Role>>;

    const People& Defenders() const;
    const People& Besiegers() const;
    bool IsHeld(const StormPoint& ladder) const;
    bool IsOnHisWay(Role& man, const StormPoint& ladder) const;
    void Send(const StormPoint& ladder, Party& party) const;

    std::map<const StormPoint*, Party> m_pParties;
    bool m_bHasBegun = false;
};

}  // namespace brakken
