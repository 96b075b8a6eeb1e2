/*
 * Rates soldiers by the fourth root of their might and adds the ratings up for a group. The
 * character records must be filled before either function is called.
 */
#include "game/tables/data/Strength.h"

#include "game/tables/data/CharacterList.h"
#include "game/tables/data/StaticInfo.h"

#include <cmath>

namespace brakken {

// A might of 16 gives 2 and one of 256 gives 4. None is answered first, without asking for a
// record.
float StrengthOf(ECharacterType soldier) {
    return soldier == ECharacterType::None ? 0 : std::pow(RecordOf(soldier).m_fMight, 0.25f);
}

float StrengthOf(const std::vector<ECharacterType>& soldiers) {
    float strength = 0;
    for (const ECharacterType soldier : soldiers) strength += StrengthOf(soldier);
    return strength;
}

}  // namespace brakken
