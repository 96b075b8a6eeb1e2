#pragma once

namespace brakken {

void RegisterPlayPlaces();  // verbs and values for what one does in towns and
                            // woods

}  // namespace brakken
