// Boxes, chests and bags whose things the player finds one after another, as long as he stands before them. The better
// a thing, the longer he has to dig for it.
#pragma once

#include "game/base/core/Unit.h"
#include "game/tables/data/ItemRecords.h"

namespace brakken {

class Role;

class Searched {
public:
    virtual ~Searched() = default;
    virtual bool IsFoundAtOnce() const { return false; }
    virtual void OnTaken() {}  // something; it may be empty now

    // The player reaches for it: opens the panel, or keeps it open.
    static void Open(Unit& box);
    static void Keep(const Unit& box);
    static bool IsOpen(const Unit& box);
    static void GoOn();  // each frame: he finds the next thing, or has left

    // Out of the open one into his backpack: one stack, or all that finds room. What finds none stays.
    static void Take(Role& role, Searched& box, StackItem* stack);
    static Searched* Opened();

    // As many filled slots as there are different things in the list, and no more than `slots`.
    void FillRandom(int slots, const std::vector<EItemType>& types);
    // A chance below 0 copies slot by slot; else each thing is there with that chance, and once.
    void FillFromList(const StackList& list, float chance);

    StackList m_pStackItemList;
    int m_iSearchIndex = -1;  // the slot that he searches; those before it are found

private:
    void SearchOn();
    float m_fSearchTime = 0;  // left until he finds it; stands still while he is away
};

}  // namespace brakken
