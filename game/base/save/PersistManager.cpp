/*
 * Keeps the live record of the saved game in step with its text in the preferences. Init loads
 * that text or begins a new game, then lets the hooks read the record. A text that reads well is
 * kept as the last good copy along with the purse; one that doesn't is set aside and replaced by
 * that copy. On saving, a running match first puts its changes into the record, the hooks add
 * theirs, and WriteToPrefs hands over a copy. The lookups work on the same live lists.
 */
#include "game/base/save/PersistManager.h"

#include "engine/physics/Collider.h"
#include "engine/platform/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Sky.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "game/base/core/Clock.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/NewGame.h"
#include "game/base/save/Profile.h"
#include "game/base/save/SaveHooks.h"
#include "game/base/save/SaveRecord.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/NoticeTexts.h"

#include <algorithm>
#include <limits>

namespace brakken {

namespace {

constexpr std::string_view kRecord = "SaveDataBrakken";
constexpr std::string_view kLastGoodRecord = "SaveDataBrakkenLastGood";  // as it was last loaded
constexpr std::string_view kDamagedRecord = "SaveDataBrakkenDamaged";    // put aside, for whoever can mend it
constexpr std::string_view kByteFormat = "ByteFormatSaveData";

constexpr EItemType kKnownRecipes[] = {EItemType::Workbench_Gray, EItemType::LogFloor1A1_Gray,
                                       EItemType::AdvancedWoodWallDoor1A1_Gray, EItemType::LogWall1A3_Gray};

// The record behind a key; none when it can't be read.
std::optional<PersistDataList> ReadStored(std::string_view key) {
    // An unreadable text becomes an empty result here, so that LoadSaveData can fall back on the
    // last good copy instead of ending the game.
    try {
        return ReadSaveRecord(Preferences::GetText(key));
    } catch (const JsonError& error) {
        Log::Error("The saved game in " + std::string(key) + " can't be read: " + error.what());
        return std::nullopt;
    }
}

// Coins and goods belong together: what was bought since would be gone with its price.
constexpr const char* kPurse[] = {"Coin", "ArmyExp"};

// The profile stores its numbers either as Base64 text or as a plain int. The text is tried first,
// and an empty one means the value is an int, so the copy has the same form as its source.
void CopyValue(const std::string& from, const std::string& to) {
    const std::string text = Preferences::GetText(from);
    if (text.empty()) return Preferences::SetInt(to, Preferences::GetInt(from));
    Preferences::SetText(to, text);
}

}  // namespace

void PersistManager::Init() {
    Friction::Of("PhysicsMaterial/GroudFriction").m_fGrip = 0.6f;
    if (!LoadSaveData()) CreateSaveData();
    // Added after loading as well, so a saved game that lacks one of these recipes gets it, and
    // one that has it gets no double.
    for (const EItemType recipe : kKnownRecipes) AddUnique(m_pFormulaPersistList, recipe);
    // The hooks must come after the record is filled, as they read from it whether it was loaded
    // or newly made.
    SaveHooks::Read(*this);
    if (m_eLoadResult != ELoadResult::Good) Launch(TellOfDamage());
    Launch(TellOfFailure());
}

// Once: he may make room, or stop before he has played for nothing.
Routine PersistManager::TellOfFailure() {
    while (!Preferences::Fails() || !(IsInLobby() || m_pWriteMatch)) co_await Seconds(1);
    News::Ask(TextTable::SavingFails, nullptr, nullptr);
}

// Launched for Restored and Lost alone. Lost means that LoadSaveData returned false, so by now a
// new game has taken the place of the old one.
Routine PersistManager::TellOfDamage() {
    while (!IsInLobby()) co_await NextFrame();
    const bool isRestored = m_eLoadResult == ELoadResult::Restored;
    News::Ask(isRestored ? TextTable::SaveRestored : TextTable::SaveLost, nullptr, nullptr);
}

bool PersistManager::HasSaveData() {
    return Preferences::Has(kRecord);
}

bool PersistManager::LoadSaveData() {
    std::string text = Preferences::GetText(kRecord);
    const bool isSpoilt = Preferences::Has(kLastGoodRecord);  // also when the game ended right after the damage
    // With neither a record nor a last good copy there is nothing to mend: the new game will be
    // written as Base64. An empty record beside a last good copy goes on to the restoring below.
    if (text.empty() && !isSpoilt) {
        Preferences::SetBool(kByteFormat, true);
        m_bByteFormatSaveData = true;
        if (Preferences::WasDamaged()) m_eLoadResult = ELoadResult::Lost;
        return false;
    }
    std::optional<PersistDataList> record = ReadStored(kRecord);
    if (record) {
        // Copied only after the text has been read without error, so a damaged text can't replace
        // the good one. The purse is copied at the same moment, to match it.
        Preferences::SetText(kLastGoodRecord, std::move(text));
        for (const std::string key : kPurse) CopyValue(key, key + "LastGood");
    } else {
        Preferences::SetText(kDamagedRecord, std::move(text));
        record = ReadStored(kLastGoodRecord);
        m_eLoadResult = record ? ELoadResult::Restored : ELoadResult::Lost;
        if (!record) {
            // Both texts are unreadable. Without the key HasSaveData answers no until the new game
            // is written.
            Preferences::Delete(kRecord);
            return false;
        }
        // The good text goes back under the main key, so the next start finds it there.
        Preferences::SetText(kRecord, Preferences::GetText(kLastGoodRecord));
        for (const std::string key : kPurse) {
            // Without a purse copy the present coins stay as they are.
            if (Preferences::Has(key + "LastGood")) CopyValue(key + "LastGood", key);
        }
        // The profile holds the purse in memory. Unless it reads the restored keys, its next
        // AddCoins would count from the old sum and store that.
        PlayerProfile::Instance().Load();
    }
    // Assigns the record part alone; the load result and the format flag, set above, must survive.
    static_cast<PersistDataList&>(*this) = std::move(*record);
    return true;
}

void PersistManager::CreateSaveData() {
    static_cast<PersistDataList&>(*this) = {};
    FillNewGame(*this);
}

void PersistManager::SaveAll(bool showMessage, bool isLast) {
    GameManager& game = *GameManager::Instance;
    if (game.IsCustomBattle()) return;
    const bool isSaved = !Preferences::Fails();
    if (!m_pWriteMatch) {
        WriteToPrefs();
        return News::Tell(isSaved ? TextTable::Saved : TextTable::SavingFails);
    }
    // When the match refuses, nothing is written and the clocks below run on.
    if (!m_pWriteMatch(*this, isLast)) return;
    // After the match and before WriteToPrefs, which copies the record: what a hook changed later
    // would miss this save.
    SaveHooks::Write(*this);
    game.m_pPointSaveClock->Restart();
    game.m_pAutoSaveClock->Restart();
    WriteToPrefs();
    if (showMessage) News::Tell(isSaved ? TextTable::GameSaved : TextTable::SavingFails);
}

void PersistManager::WriteToPrefs() {
    // Where there is no game manager or no sky, the values stored by an earlier save stay.
    if (const GameManager* game = GameManager::Instance) {
        Preferences::SetFloat("IncomeExpenditureDate", game->m_fIncomeExpenditureDate);
    }
    if (const Sky* sky = Sky::Current()) {
        Preferences::SetInt("DogYear", sky->m_iYear);
        Preferences::SetInt("DogDay", sky->m_iDay);
        Preferences::SetInt("DogHour", sky->Hour());
        Preferences::SetInt("DogMinute", sky->Minute());
        Preferences::SetInt("DogSecond", sky->Second());
    }
    Preferences::SetFloat("PlayedTime", FrameTime::m_fPlayedTime);
    // The fraction is cut off: 12.9 seconds are stored as 12.
    Preferences::SetInt("SlotMachineCDTime", static_cast<int>(FrameTime::m_fSlotMachineCDTime));
    // The game goes on at once; what is written is a copy. It goes only here, before the next one: memory that another
    // thread gives back would have to be fetched anew each time.
    static std::shared_ptr<const PersistDataList> written;
    written.reset();
    auto record = std::make_shared<PersistDataList>(*this);
    // Copying the record copies only the pointers to its characters. Each gets a copy of its own,
    // here and in the towns, or the game would go on changing characters while they are being
    // written.
    for (auto& character : record->m_pCharacterPersistList) character = std::make_shared<CharacterPersist>(*character);
    for (auto& [id, town] : record->m_pTownPersistDict) {
        for (auto& character : town.CharacterPersistList) character = std::make_shared<CharacterPersist>(*character);
    }
    written = record;
    // The function holds its own share of the copy, so the reset at the next save can't take it
    // away from a write that still runs.
    Preferences::SetText(kRecord, [record = written, byteFormat = m_bByteFormatSaveData] {
        return WriteSaveRecord(*record, byteFormat);
    });
}

// Exports what was last stored, so changes made in the live record since then are not in it.
std::string PersistManager::ExportSaveData() const {
    std::string saved = Preferences::GetText(kRecord);
    if (saved.empty()) return WriteSaveRecord(*this, true);  // never saved yet: as it stands
    return m_bByteFormatSaveData ? saved : ToBase64(saved);
}

std::shared_ptr<CharacterPersist> PersistManager::FindCharacterPersist(int id) const {
    const auto found = std::ranges::find(m_pCharacterPersistList, id, &CharacterPersist::m_iId);
    return found == m_pCharacterPersistList.end() ? nullptr : *found;
}

void PersistManager::RemoveCharacterPersist(int id) {
    const auto hasId = [id](const auto& character) { return character->m_iId == id; };
    // Searches from the back. A reverse iterator's base lies one place behind its element, hence
    // the step before base(): for a match at index 1 of 3 it yields index 1. An unknown id leaves
    // the list alone.
    const auto last = std::find_if(m_pCharacterPersistList.rbegin(), m_pCharacterPersistList.rend(), hasId);
    if (last != m_pCharacterPersistList.rend()) m_pCharacterPersistList.erase(std::next(last).base());
}

// New ids count downwards: with 0, -1 and -2 in the list, none of them a reserve, the next is -3.
int PersistManager::GeneratorMateId() const {
    int lowest = std::numeric_limits<int>::max();
    for (const auto& character : m_pCharacterPersistList) {
        if (!IsReserveId(character->m_iId)) lowest = std::min(lowest, character->m_iId);
    }
    return lowest - 1;
}

int PersistManager::MateCount(bool includeHidden) const {
    return static_cast<int>(std::ranges::count_if(m_pCharacterPersistList, [includeHidden](const auto& character) {
        return IsMateId(character->m_iId) && (includeHidden || !character->Hidden);
    }));
}

// Hidden mates count too, and so does the player, which is why PlayerNotHaveMate compares with 1.
int PersistManager::GetMateAIAndPlayerCount() const {
    return static_cast<int>(std::ranges::count_if(
        m_pCharacterPersistList, [](const auto& character) { return IsPlayerOrMateId(character->m_iId); }));
}

TownPersist& PersistManager::FindCurrentTownPersist() {
    return FindTownPersist(GameManager::Instance->m_eTown);
}

TownPersist& PersistManager::FindTownPersist(ETown town) {
    const int id = static_cast<int>(town);
    const auto found = m_pTownPersistDict.find(id);
    if (found != m_pTownPersistDict.end()) return found->second;
    // Even a mere lookup adds the town to the record, and from then on it is saved.
    return m_pTownPersistDict.emplace(id, TownPersist(StaticInfo::Instance().m_pTownInitialData[town])).first->second;
}

// Compares with the type as raised so far, so one pass climbs several grades if they stand in the
// list in rising order.
ECharacterType PersistManager::FindMaxGradeCharacterType(ECharacterType type) const {
    for (const ECharacterType hero : m_pHeroPersistList) {
        if (hero == HigherGradeCharacter(type)) type = hero;
    }
    return type;
}

ECharacterType PersistManager::FindMinGradeCharacterType(ECharacterType type) const {
    for (const ECharacterType hero : m_pHeroPersistList) {
        if (hero == LowerGradeCharacter(type)) type = hero;
    }
    return type;
}

ECharacterType PersistManager::SelectedHero() const {
    if (m_pCharacterPersistList.empty()) return ECharacterType::LostPerson;
    const ECharacterType type = m_pCharacterPersistList.front()->m_eCharacterType;
    return type == ECharacterType::None ? ECharacterType::LostPerson : FindMaxGradeCharacterType(type);
}

// Needs a list that isn't empty, unlike SelectedHero, which answers LostPerson then.
void PersistManager::SetSelectedHero(ECharacterType type) {
    m_pCharacterPersistList.front()->m_eCharacterType =
        type == ECharacterType::None ? ECharacterType::LostPerson : type;
}

}  // namespace brakken
