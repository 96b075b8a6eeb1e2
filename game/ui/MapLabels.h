// Names of towns and armies on the large map.
#pragma once

namespace brakken {

class Match;

// Toward the horizon they would lie over each other: of two in the same place only the nearer shows.
void ArrangeMapLabels(Match& match);

}  // namespace brakken
