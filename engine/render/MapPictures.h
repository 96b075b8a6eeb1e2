// Pictures of whole lands take long to draw and hardly ever change: they are kept on the disk.
#pragma once

#include <string>

namespace brakken {

class DrawList;
class RenderTexture;

struct MapPictures {
    static void SetFolder(std::string folder);
    // Both know a picture by all that is to be seen on it.
    static bool Read(const DrawList& list, const RenderTexture& into);
    static void Keep(const DrawList& list, const RenderTexture& picture);
};

}  // namespace brakken
