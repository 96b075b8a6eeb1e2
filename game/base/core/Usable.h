// Everything that button K can use: items, mounts, wounded mates, doors, chests, stations, people to talk to.
//
// Whoever looks at a usable thing uses it. Beside him, he needs no look: for that its kind tells how to find the
// nearest.
#pragma once

#include "game/tables/data/ItemTypes.h"

#include <optional>
#include <string>

namespace brakken {

class Role;

struct UseOffer {
    std::string m_sText;  // on the player's button; without one the thing can be used, but the button doesn't say so
    QualityGrade m_eGrade = QualityGrade::White;  // colours the text
};

// What hands do at the marked frame of a movement.
enum class EWork { Take, Chop, Dig, Gather };

class Usable {
public:
    virtual ~Usable() = default;

    // None when `user` can do nothing with it now. Asked in each frame in which the player could.
    virtual std::optional<UseOffer> OfferUse(const Role& user) = 0;
    virtual void Use(Role& user) = 0;
    // The movement that Use began has come so far.
    virtual void BeWorkedOn(Role& /*user*/, EWork) {}
};

// Kinds of things that are found nearby. The player uses the first that offers something, an AI one of each.
enum class Nearby { Talk, MapPlace, Building, Item, Mount, Prop, Seat, Count };

using FindNearby = Usable* (*)(Role& user);  // the nearest within reach, or none
void RegisterNearby(Nearby kind, FindNearby find);
Usable* NearestOf(Nearby kind, Role& user);

}  // namespace brakken
