#pragma once

namespace brakken {

void RegisterMatchComponents();

}  // namespace brakken
