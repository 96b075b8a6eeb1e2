#pragma once

namespace brakken {

// follow METRES [SECONDS]: walks where the quest mark leads, until that near. Values: quest, quest.text,
// quest.distance, talk.
void RegisterPlayStory();

}  // namespace brakken
