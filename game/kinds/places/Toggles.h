// One scene serves many modes, places and occasions: these components say when their object belongs in it. They decide
// once, before anything on the object or below it begins.
#pragma once

namespace brakken {

void RegisterToggles(int order);

}  // namespace brakken
