#pragma once

namespace brakken {

void RegisterCoreComponents();

}  // namespace brakken
