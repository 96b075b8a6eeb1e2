#pragma once

namespace brakken {

void RegisterTrade();

}  // namespace brakken
