// Whoever has a machine in his bags is shown how to put it down, and where.
#pragma once

namespace brakken {

class Transform;
enum class EItemType;

bool Carries(EItemType family);
Transform* HowToPlace(EItemType family);  // out of the backpack, into the hand, onto the ground
bool MayStandHere();                      // what he holds

}  // namespace brakken
