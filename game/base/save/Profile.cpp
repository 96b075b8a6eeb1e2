/*
 * Keeps coins, army experience, match count and ad unlocks in memory and stores them under keys of
 * their own. Load fills the members, and the setters change member and key together.
 * PersistManager calls Load again after it has put back an older purse.
 */
#include "game/base/save/Profile.h"

#include "engine/platform/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/text/Format.h"
#include "game/base/save/PersistManager.h"

#include <algorithm>

namespace brakken {

namespace {

// Without a PersistManager the numbers are stored plainly.
bool IsByteFormat() {
    const PersistManager* persist = PersistManager::Instance();
    return persist && persist->m_bByteFormatSaveData;
}

// Takes either form: the format may have changed since the value was stored.
int LoadNumber(std::string_view key) {
    const std::string text = Preferences::GetText(key);
    // An empty text means the value was stored as an int. A text that can't be decoded or parsed
    // counts as 0.
    if (text.empty()) return Preferences::GetInt(key);
    return ParseInt(FromBase64(text).value_or("")).value_or(0);
}

void StoreNumber(std::string_view key, int value) {
    if (IsByteFormat()) {
        Preferences::SetText(key, ToBase64(std::to_string(value)));
    } else {
        Preferences::SetInt(key, value);
    }
}

WeaponUnlocks LoadWeapons() {
    const std::string text = Preferences::GetText("ADWeapon");
    if (text.empty()) return {};
    try {
        return BinarySerializer::FromBytes(BinarySerializer::SplitBytes(text, '_'));
    } catch (const std::runtime_error& error) {
        // One damaged entry costs the whole list, but loading goes on.
        Log::Error(std::string("Weapons unlocked by ads are forgotten: ") + error.what());
        return {};
    }
}

}  // namespace

void PlayerProfile::Load() {
    m_iLadderScore = Preferences::GetInt("LadderScore");
    m_iMatchCount = Preferences::GetInt("MatchCount");
    m_pADWeaponDict = LoadWeapons();
    m_iCoin = LoadNumber("Coin");
    m_iArmyExp = LoadNumber("ArmyExp");
    m_iPlayerId = 0;
}

void PlayerProfile::SetCoin(int coin) {
    // A price above the balance leaves 0: 30 coins less 50 are stored as 0, not -20.
    m_iCoin = std::max(coin, 0);
    StoreNumber("Coin", m_iCoin);
}

void PlayerProfile::SetArmyExp(int exp) {
    m_iArmyExp = exp;
    StoreNumber("ArmyExp", exp);
}

void PlayerProfile::AddMatchCount() {
    Preferences::SetInt("MatchCount", ++m_iMatchCount);
}

}  // namespace brakken
