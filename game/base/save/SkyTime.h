#pragma once

namespace brakken {

void RestoreSkyTime();  // the day and hour at which the game was saved; it goes
                        // on in the next scene

}  // namespace brakken
