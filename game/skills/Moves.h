#pragma once

namespace brakken {

void RegisterMoves();

}  // namespace brakken
