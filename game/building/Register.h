#pragma once

namespace brakken {

void RegisterBuilding();

}  // namespace brakken
