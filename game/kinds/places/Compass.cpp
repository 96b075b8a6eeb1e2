// Leads the player who holds it to the nearest deposit of one ore: the better the compass, the rarer the ore.
#include "game/base/core/News.h"
#include "game/base/core/Registry.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemKinds.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/places/Prop.h"
#include "game/kinds/places/Register.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>
#include <utility>

namespace brakken {

namespace {

// Taking it out only sets a flag; the search runs in the next Update of the local player's own
// compass, and the find is then reported every frame.
class Compass : public Item {
public:
    void OutSlot() override {
        Item::OutSlot();
        m_bSeeks = true;
    }
    void Update() override {
        Item::Update();
        if (!m_pOwner || !m_pOwner->IsLocalPlayer()) return;
        // The flag is cleared before the search, so there is one search for each taking out, even
        // when it finds nothing.
        if (std::exchange(m_bSeeks, false)) Seek();
        if (m_pTarget) News::PlayerSeeks(*m_pTarget);
    }
    void OnPush() override {
        Item::OnPush();
        // Without a target Update reports nothing until OutSlot asks for a new search.
        m_pTarget.Clear();
    }

private:
    void Seek() {
        // Grades below Gray count as Gray, so the sum below can't fall before BronzeQuarry.
        const int rank = std::max(static_cast<int>(m_pInitialData->m_eGrade), static_cast<int>(QualityGrade::Gray));
        // Needs the ores to follow BronzeQuarry in the order of the grades: two grades above Gray
        // seeks the type two after BronzeQuarry.
        const auto ore = static_cast<EPropType>(static_cast<int>(EPropType::BronzeQuarry) + rank -
                                                static_cast<int>(QualityGrade::Gray));
        std::vector<Prop*> deposits = All<Prop>();
        std::erase_if(deposits, [ore](const Prop* prop) { return prop->m_ePropType != ore; });
        m_pTarget = Match::GetNearestQuietUnit(*m_pOwner, deposits);
        if (!m_pTarget) News::Tell(TextTable::NoSuchResource);
    }

    Ref<Prop> m_pTarget;
    bool m_bSeeks = false;  // was just taken into the hand
};

}  // namespace

void RegisterCompass() {
    RegisterItemClass<Compass>("Compass", {EItemType::Compass});
}

}  // namespace brakken
