/*
 * Logs an argument that can't be read as the type asked for; it only reports, and Get then returns
 * its fallback.
 */
#include "game/player/ui/PanelArgs.h"

#include "engine/platform/Calls.h"
#include "engine/platform/Log.h"

namespace brakken {

void PanelArgs::Complain(size_t index, const std::type_info& wanted) const {
    // The index must be in range, which Get has checked before it calls.
    Log::Error("a panel's argument " + std::to_string(index) + " is a " + ReadableName(m_pValues[index].type().name()) +
               ", not a " + ReadableName(wanted.name()) + ", at " + Calls::Here().Place("game/player/ui/PanelArgs."));
}

}  // namespace brakken
