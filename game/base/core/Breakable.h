// What blows and missiles wear down besides people: trees, ore, pots, walls. It stands on layer Prop or Build.
#pragma once

namespace brakken {

class Role;

class Breakable {
public:
    virtual ~Breakable() = default;
    virtual void BeHit(Role& attacker, float damage) = 0;
};

}  // namespace brakken
