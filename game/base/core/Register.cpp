/*
 * Enters the core components under the names given here, some with a number for their order, and
 * calls the registration of diagnostics, language and model combining.
 */
#include "game/base/core/Register.h"

#include "game/base/core/AssetPathTool.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Language.h"
#include "game/base/core/ModelCombiner.h"
#include "game/base/core/WorldManager.h"
#include "game/base/services/Diagnostics.h"

namespace brakken {

void RegisterCoreComponents() {
    // Others rely on the first two already in their creation steps.
    RegisterComponent<GameManager>("GameManager", -1000);
    // Has to stay below the numbers of components that ask for asset paths as they are created.
    RegisterComponent<AssetPathTool>("AssetPathTool", -900);
    RegisterComponent<DontDestroy>("DontDestroy", -1);
    RegisterComponent<WorldManager>("WorldManager");
    RegisterDiagnostics();
    RegisterLanguageComponents();
    RegisterModelCombiner();
}

}  // namespace brakken
