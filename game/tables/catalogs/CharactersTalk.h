// What characters say when the player talks to them, and what it depends on.
#pragma once

#include "game/tables/data/CharacterRecords.h"

namespace brakken {

using TalkListRef = std::shared_ptr<const TalkList>;

// Who says what, the first option that fits.
struct CharacterTalks {
    // Shared by whole families.
    TalkListRef villager, recruit, weaponDealer, foodDealer, caravan, farmer, bandit, lord;
    // Of one character each.
    TalkListRef blacksmith, landlord, medievalMonk, cooker, priest, villageChief, armyPersonnel;
};
const CharacterTalks& Talks();
TalkListRef HeroTalks(int glamour);

}  // namespace brakken
