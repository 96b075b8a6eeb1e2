// The saved game as text: Base64 of JSON, or plain JSON in old installations.
#pragma once

#include "game/tables/data/SaveRecords.h"

#include <string>
#include <string_view>

namespace brakken {

std::string WriteSaveRecord(const PersistDataList& record, bool byteFormat);

// Takes either form. Fails with a JsonError when the text is damaged. Slots get their places and static records again;
// characters without a type are dropped, and what this game knows no record of is taken out and logged.
PersistDataList ReadSaveRecord(std::string_view text);

}  // namespace brakken
