// Only the files of this folder that draw outlines and glyphs include this.
#pragma once

#include "engine/ui/Signs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace brakken {

FT_Library FreeTypeLibrary();

// Coordinates in 64ths of a pixel, y up.
Coverage FillOutline(FT_Outline& outline, Int2 size);

}  // namespace brakken
