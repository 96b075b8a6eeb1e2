#pragma once

namespace brakken {

void RegisterQuests();

}  // namespace brakken
