// Verbs and values of play scripts about what can be driven and served.
#pragma once

namespace brakken {

void RegisterPlayMachines();

}  // namespace brakken
