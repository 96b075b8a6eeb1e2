#pragma once

namespace brakken {

void RegisterTalk();

}  // namespace brakken
