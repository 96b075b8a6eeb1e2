/*
 * Turns the record into text and back. Reading decodes Base64 where needed, parses the JSON and
 * then repairs the result against the static tables, which must be filled by then. Unknown items
 * and characters are taken out and the rest is kept, while a wrong team or a missing player fails
 * the whole record.
 */
#include "game/base/save/SaveRecord.h"

#include "engine/platform/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

namespace {

void RestoreSlots(StackList& slots) {
    int index = 0;
    for (StackItem& slot : slots) {
        // The place isn't taken from the text but counted anew from the order in the list.
        slot.m_iIndex = index++;
        if (slot.IsEmpty()) {
            slot.m_iCount = 0;
            continue;
        }
        slot.m_pItemInitial = StaticInfo::Instance().m_pItemInitialData.Find(slot.m_eItemType);
        if (slot.m_pItemInitial) continue;
        Log::Error(Format("The saved game holds an unknown item: {0}", static_cast<int>(slot.m_eItemType)));
        // Emptied, not erased: with an unknown item in slot 1, the item in slot 2 keeps its place.
        slot = StackItem(slot.m_iIndex);
    }
}

void RestoreSlots(std::vector<SlotPersist>& slots) {
    for (SlotPersist& slot : slots) {
        if (slot.m_eItemType == kNoItem) {
            slot.m_iCount = 0;
            continue;
        }
        if (StaticInfo::Instance().m_pItemInitialData.Find(slot.m_eItemType)) continue;
        Log::Error(Format("The saved game holds an unknown item: {0}", static_cast<int>(slot.m_eItemType)));
        slot = {};
    }
}

bool IsKnown(ECharacterType type) {
    if (StaticInfo::Instance().m_pCharacterInitialData.Find(type)) return true;
    Log::Error(Format("The saved game holds an unknown character: {0}", static_cast<int>(type)));
    return false;
}

void RestoreTypes(std::vector<ECharacterType>& types) {
    std::erase_if(types, [](ECharacterType type) { return !IsKnown(type); });
}

// A team outside the range can't be dropped like an unknown item, so it fails the load, and
// PersistManager turns to its last good copy.
void ExpectTeam(Team team) {
    if (team < Team::None || team > Team::End) throw JsonError("there is no such team");
}

void RestoreCharacters(std::vector<std::shared_ptr<CharacterPersist>>& characters) {
    std::erase_if(characters, [](const std::shared_ptr<CharacterPersist>& character) {
        // The test for no type comes first, so such characters go without an entry in the log.
        return character->m_eCharacterType == kNoCharacter || !IsKnown(character->m_eCharacterType);
    });
    for (const auto& character : characters) {
        ExpectTeam(character->Tm);
        RestoreTypes(character->FlLi);
        RestoreSlots(character->m_pBackPackDataList);
    }
}

}  // namespace

std::string WriteSaveRecord(const PersistDataList& record, bool byteFormat) {
    std::string json = ToJson(record);
    return byteFormat ? ToBase64(json) : json;
}

PersistDataList ReadSaveRecord(std::string_view text) {
    std::string decoded;
    // JSON of a record begins with a brace, which Base64 never contains, so the first character
    // tells the two forms apart.
    if (!text.starts_with('{')) {
        std::optional<std::string> bytes = FromBase64(text);
        if (!bytes) throw JsonError("the text is neither JSON nor Base64");
        // The text is only a view, so the decoded bytes must live in a variable that outlasts the
        // parsing.
        text = decoded = std::move(*bytes);
    }
    auto record = FromJson<PersistDataList>(text);

    RestoreSlots(record.m_pDepositoryPersistList);
    RestoreSlots(record.m_pLostItemPersistList);
    RestoreCharacters(record.m_pCharacterPersistList);
    RestoreTypes(record.m_pHeroPersistList);
    RestoreTypes(record.m_pTakeFieldHeroPersistList);
    for (auto& [id, town] : record.m_pTownPersistDict) {
        ExpectTeam(town.Tm);
        RestoreTypes(town.FlLi);
        RestoreCharacters(town.CharacterPersistList);
    }
    for (auto& [id, place] : record.m_pBuildPersistDict) {
        for (DeployPersist& building : place.m_pDeployPersistList) {
            RestoreSlots(building.QueueItemList);
            RestoreSlots(building.StackItemList);
        }
    }
    const auto isPlayer = [](const auto& character) { return character->m_iId == 0; };
    // Checked after the repairs, because a player of unknown type has been dropped by then. The
    // error makes the caller treat the record as damaged.
    if (std::ranges::none_of(record.m_pCharacterPersistList, isPlayer)) throw JsonError("there is no player");
    return record;
}

}  // namespace brakken
