// A box that lies about with things in it. Coming near opens it; once it is empty, it is gone.
#pragma once

#include "game/bodies/items/Item.h"
#include "game/bodies/items/Searched.h"

namespace brakken {

class TreasureBox : public Item, public Searched {
public:
    void OnCreate() override;
    void Update() override;
    void OnNewInstance() override;
    void OnPop() override;
    void OnPush() override;

    std::optional<UseOffer> OfferUse(const Role& user) override;
    void Use(Role&) override {}

    void CheckCollect();
    void OnTaken() override { CheckCollect(); }
    void FillRandom(int id, int slots, const std::vector<EItemType>& types, const Vec3& position);
    void FillFromList(int id, const StackList& list, const Vec3& position, float chance);

private:
    void Appear();
    void PutDown(int id, const Vec3& position);
};

// These only lie, are carried and sold, or belong to others by their kind.
class Strongbox : public Item {};
class Key : public Item {};
class Book : public Item {};
class Instrument : public Item {};
class AmmoBox : public Item {};
class Bell : public Item {};  // carried along, it calls its animal in each place

void RegisterBoxes();

}  // namespace brakken
