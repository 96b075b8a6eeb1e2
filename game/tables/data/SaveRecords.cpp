/*
 * Builds the starting state of characters and towns from their static records, which must be
 * filled first, and keeps wars as bits.
 */
#include "game/tables/data/SaveRecords.h"

#include "game/tables/data/StaticInfo.h"

namespace brakken {

CharacterPersist::CharacterPersist(int id, ECharacterType type, Team team)
    : m_iId(id), m_eCharacterType(type), Tm(team) {
    const CharacterInitial& initial = RecordOf(type);
    Hl = initial.m_fHealth;
    Sm = initial.m_fStamina;
    Ma = initial.m_fMana;
}

TownPersist::TownPersist(const TownInitial& town)
    : Tm(town.m_eTeam), Pop(town.m_iPopulation), HlRa(town.m_fHealthRate) {
    const ArmyComposition& army = StaticInfo::Instance().m_pArmyInitialData[town.m_eArmyType];
    // One in a hundred of the population, cut down to a whole number: 250 people give 2.
    FlLi = RandomPick(army.m_pCharacterTypeList, static_cast<int>(static_cast<float>(town.m_iPopulation) * 0.01f));
}

void CountryPersist::SetAtWar(Team team, bool atWar) {
    // A team of value 2 owns bit 4, so its number must stay below 31.
    const int bit = 1 << static_cast<int>(team);
    m_iAtWarTeam = atWar ? m_iAtWarTeam | bit : m_iAtWarTeam & ~bit;
}

bool CountryPersist::IsAtWar(Team team) const {
    return m_iAtWarTeam >> static_cast<int>(team) & 1;
}

}  // namespace brakken
