// Carries things from one building to the next: out of whatever stands at its begin, into whatever stands at its end.
#pragma once

#include "game/kinds/building/Build.h"

namespace brakken {

class ConveyorBelt : public Build {
public:
    void Furnish(const ItemInitial& record, const ItemLook& look) override;
    void WriteTo(DeployPersist& stored) const override;
    void DoDeploy() override;
    void Update() override;
    void OnPush() override;
    std::optional<UseOffer> OfferUse(const Role& user) override;  // what is on it can be taken
    void Use(Role& user) override;

    void RemoveItem(Item& item) override;

private:
    struct Load {
        LivingRef<Item> m_pItem;
        float m_fTime = 0;  // until it is at the end
    };

    Item* NearestLoad(const Role& user) const;
    bool HasRoom() const;
    void Put(Item& item, float time);
    void PutNew(EItemType type, float time);
    void Carry();
    void Show();
    void Deliver();
    void TakeIn();
    Build* FindBuild(const Vec3& end, const Build* except) const;

    std::vector<Load> m_pConveyItemList;  // the oldest first
    LivingRef<Build> m_pSourceBuild, m_pTargetBuild;
    int m_iPhase = 0;
};

}  // namespace brakken
