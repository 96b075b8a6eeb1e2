/*
 * Sets the look of a button and the colour of its words from one flag, and leaves the button
 * enabled.
 */
#include "game/player/ui/Means.h"

#include "engine/scene/Object.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"

namespace brakken {

void ShowMeans(const Object& button, Text& words, bool isEnough) {
    static const Picture gold("Gold"), paper("Paper");
    button.GetComponent<Button>()->SetLook(isEnough ? gold : paper);
    // The theme must have a colour of this name, as the result is dereferenced at once.
    words.SetColor(isEnough ? Theme::kInk : *FindThemeColor("Cannot"));
}

}  // namespace brakken
