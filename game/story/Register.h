#pragma once

namespace brakken {

void RegisterStoryComponents();

}  // namespace brakken
