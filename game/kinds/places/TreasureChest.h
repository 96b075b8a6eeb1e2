// Chests for the curious. What is in one stays there until somebody takes it; an empty one is filled again after a
// day.
#pragma once

#include "game/kinds/places/Prop.h"
#include "game/tables/data/WorldRecords.h"

namespace brakken {

class Written;

class TreasureChest : public Prop {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void Update() override;
    std::optional<UseOffer> OfferUse(const Role& user) override;
    void Use(Role& user) override;
    void BeHit(Role&, float) override {}  // iron bands
    void InitSearch() override;
    void OnTaken() override {}

    void WriteToPrefs() const;  // what is left in it

protected:
    const PropInitialData& FindRecord() override { return m_Record; }

private:
    std::string ContentKey() const;

    std::string m_sTable = "Chest";
    int m_iSlots = 6;
    PropInitialData m_Record;
    Ref<Transform> m_pLid;
    float m_fLid = 0;       // 1: wide open
    bool m_bKnown = false;  // what is in it
};

class CoinChest : public TreasureChest {};

// As a scene writes one that stands at `path` there.
Written WrittenChest(const std::string& path, std::string_view table);

void RegisterChests();

}  // namespace brakken
