#include "game/core/Register.h"

#include "game/core/AssetPathTool.h"
#include "game/core/GameManager.h"
#include "game/core/Language.h"
#include "game/core/ModelCombiner.h"
#include "game/core/WorldManager.h"
#include "game/services/Diagnostics.h"

namespace brakken {

void RegisterCoreComponents() {
    // Others rely on the first two already in their creation steps.
    RegisterComponent<GameManager>("GameManager", -1000);
    RegisterComponent<AssetPathTool>("AssetPathTool", -900);
    RegisterComponent<DontDestroy>("DontDestroy", -1);
    RegisterComponent<WorldManager>("WorldManager");
    RegisterDiagnostics();
    RegisterLanguageComponents();
    RegisterModelCombiner();
}

}  // namespace brakken
