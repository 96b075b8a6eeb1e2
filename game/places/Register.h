#pragma once

namespace brakken {

void RegisterPlaces();

}  // namespace brakken
