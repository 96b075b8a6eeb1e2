/*
 * Turns spent talent points into changes of a role's stats, and with a sign of -1 takes the same
 * amounts away again.
 */
#include "game/bodies/characters/Talents.h"

#include "game/bodies/characters/Role.h"

namespace brakken {

void ApplyTalents(Role& role, const CharacterPersist& spent, int sign) {
    constexpr float kHealth = 5, kMana = 15, kAgility = 0.035f, kSpeed = 0.05f;
    // These sums are cut to a byte and wrap: 250 and 10 points make 4, and taking the 10 away
    // again gives 250.
    const auto grow = [sign](int& value, uint8_t points) { value = static_cast<uint8_t>(value + sign * points); };
    const auto gain = [sign](uint8_t points) { return static_cast<float>(sign * points); };
    CharacterData& now = role.m_pCurrentData;
    grow(now.m_iIntellect, spent.ItSP);
    grow(now.m_iGlamour, spent.GgSP);
    grow(now.m_iFortune, spent.FtSP);
    now.m_fAttack += gain(spent.SgSP);
    now.m_fAgility += kAgility * gain(spent.AgSP);
    role.m_fAdditionalSpeed += kSpeed * gain(spent.AgSP);
    role.m_fAdditionalHealth += kHealth * gain(spent.HlSP);
    role.m_fAdditionalStamina += gain(spent.SmSP);
    role.m_fAdditionalMana += kMana * gain(spent.MaSP);
}

}  // namespace brakken
