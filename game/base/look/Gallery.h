// Everything there is, side by side, and a view that flies over it: the scene Gallery.
#pragma once

namespace brakken {

void RegisterGallery();

}  // namespace brakken
