#pragma once

namespace brakken {

void RegisterRoster();

}  // namespace brakken
