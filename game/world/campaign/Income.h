#pragma once

namespace brakken {

void SettleIncome();  // of the month that is over

}  // namespace brakken
