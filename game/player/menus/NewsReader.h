// Shows on messages, dialog and HUD what the rules tell (game/base/core/News.h).
#pragma once

namespace brakken {

void ListenToNews();  // from now on; once

}  // namespace brakken
