// The saved game as text: plain JSON in old installations, Base64 of it in all others.
#pragma once

#include "game/data/SaveRecords.h"

#include <string>
#include <string_view>

namespace brakken {

std::string WriteSaveRecord(const PersistDataList& record, bool byteFormat);

// Fails with a JsonError when the text is damaged.
PersistDataList ReadSaveRecord(std::string_view text, bool byteFormat);

}  // namespace brakken
