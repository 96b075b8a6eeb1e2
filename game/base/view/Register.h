#pragma once

namespace brakken {

void RegisterView();

}  // namespace brakken
