// Whether the player has what a button asks for.
#pragma once

namespace brakken {

class Object;
class Text;

// Gold leads on. What he can't have yet is paper with red words; a tap still tells what is missing.
void ShowMeans(const Object& button, Text& words, bool isEnough);

}  // namespace brakken
