#pragma once

namespace brakken {

void RegisterDriving();

}  // namespace brakken
