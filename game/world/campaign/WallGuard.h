// Whoever holds a town lets the besiegers come: his men stand in their ranks, before the gate and behind each breach,
// until somebody is near them. His archers stand where they see far, and stay there. Each place has its standard; who
// loses it falls back to the next one, the last of them before the keep.
#pragma once

#include "engine/scene/Component.h"
#include "game/tables/data/TownTypes.h"

#include <map>
#include <set>
#include <vector>

namespace brakken {

class Character;
class Flag;

class WallGuard : public Component {
public:
    void Update() override;

    // The next for him to take or to hold; none: there is none.
    Flag* PlaceToFightFor(const Character& one) const;

    Team m_eInside = Team::None;

private:
    using People = std::vector<Character*>;

    void Begin();
    void ManPosts();
    void ManGuns() const;
    void SendLordToKeep();
    void LetGo(const People& defenders);
    void Return(Character& defender);
    void Arrive(const People& defenders);
    void TakeStock(const People& defenders);
    bool IsFree(const Flag& place) const;  // of besiegers
    void TakeBack(const People& defenders);
    bool IsLost(const Flag& place, const People& holders, size_t most) const;
    int DeepestLost() const;
    void Cheer(const Flag& taken) const;
    void GiveUp(Flag& lost, const People& holders);
    void SendBack(Character& defender, Flag& place);
    Flag* NextAfter(const Flag& lost) const;
    Flag* NearestTo(const Character& defender) const;
    People Defenders() const;
    const People& Besiegers() const;
    bool HasPlayerOrdered() const;

    std::set<int> m_iAtPosts;               // ids
    std::set<int> m_iReturning;             // to where they stood, ids
    std::map<int, Flag*> m_pPlaceOf;        // of whom, by id
    std::map<const Flag*, size_t> m_iMost;  // have ever held it
    float m_fGivesUpAt = -1;
    bool m_bHasOrdered = false, m_bAllAreOut = false;
};

}  // namespace brakken
