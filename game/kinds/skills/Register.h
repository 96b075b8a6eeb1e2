#pragma once

namespace brakken {

void RegisterSkills();

}  // namespace brakken
