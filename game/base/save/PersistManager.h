// The saved game: its live record, loading and saving.
#pragma once

#include "game/base/core/Singleton.h"
#include "game/tables/data/SaveRecords.h"

#include <memory>
#include <string>

namespace brakken {

// Its record is the state of the game: whoever needs a list, a town or a character changes it in place.
class PersistManager : public SingletonComponent<PersistManager>, public PersistDataList {
public:
    // Loads the saved game or begins a new one. Needs the filled static tables.
    void Init();
    static bool HasSaveData();
    bool LoadSaveData();    // false: there is none
    void CreateSaveData();  // fills the empty record with a new game

    // Takes over what the match has changed, then writes. Does nothing where saving makes no sense.
    // The last time in a place is never refused.
    void SaveAll(bool showMessage, bool isLast = false);
    // Of the match that runs: takes over what it has changed. False: not now.
    static inline bool (*m_pWriteMatch)(PersistDataList&, bool isLast) = nullptr;
    // Writes the record as it stands.
    void WriteToPrefs();
    std::string ExportSaveData() const;  // as it is stored, always in Base64

    std::shared_ptr<CharacterPersist> FindCharacterPersist(int id) const;
    std::shared_ptr<CharacterPersist> FindPlayerPersist() const { return FindCharacterPersist(0); }
    void RemoveCharacterPersist(const CharacterPersist& record) { RemoveCharacterPersist(record.m_iId); }
    void RemoveCharacterPersist(int id);  // the last one with it
    int GeneratorMateId() const;
    int MateCount(bool includeHidden) const;
    int GetMateAIAndPlayerCount() const;
    bool PlayerNotHaveMate() const { return GetMateAIAndPlayerCount() == 1; }

    // Makes the town's record from the catalog when there is none yet.
    TownPersist& FindCurrentTownPersist();
    TownPersist& FindTownPersist(ETown town);

    // The best and the plainest form in which the player owns this hero.
    ECharacterType FindMaxGradeCharacterType(ECharacterType type) const;
    ECharacterType FindMinGradeCharacterType(ECharacterType type) const;
    ECharacterType SelectedHero() const;
    void SetSelectedHero(ECharacterType type);

    // What became of an unreadable record; the player is told.
    enum class ELoadResult { Good, Restored, Lost };
    ELoadResult m_eLoadResult = ELoadResult::Good;

    bool m_bByteFormatSaveData = false;

private:
    Routine TellOfDamage();
    Routine TellOfFailure();
};

}  // namespace brakken
