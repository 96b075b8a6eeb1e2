#pragma once

namespace brakken {

void RegisterDriving();
void RegisterMounting();

}  // namespace brakken
