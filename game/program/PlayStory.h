#pragma once

namespace brakken {

// follow METRES [SECONDS]: walks where the quest mark leads, until that near. face: looks there. obey: taps what the
// guiding hand points at. Values: quest, quest.text, quest.distance, quest.place, talk.
void RegisterPlayStory();
void RegisterPlayQuests();

}  // namespace brakken
