#include "game/core/Register.h"

#include "game/core/AssetPathTool.h"
#include "game/core/CameraManager.h"
#include "game/core/Diagnostics.h"
#include "game/core/GameManager.h"
#include "game/core/Language.h"
#include "game/core/ModelCombiner.h"
#include "game/core/SceneData.h"
#include "game/core/SceneHelpers.h"
#include "game/core/SoundManager.h"
#include "game/core/WorldManager.h"

namespace brakken {

void RegisterCoreComponents() {
    // Others rely on the first two already in their creation steps.
    RegisterComponent<GameManager>("GameManager", -1000);
    RegisterComponent<AssetPathTool>("AssetPathTool", -900);
    RegisterComponent<DontDestroy>("DontDestroy", -1);
    RegisterComponent<SceneData>("SceneData");
    RegisterComponent<SceneDataManager>("SceneDataManager");
    RegisterComponent<WorldManager>("WorldManager");
    RegisterComponent<CameraManager>("CameraManager");
    RegisterComponent<AttachToCamera>("AttachToCamera");
    RegisterComponent<SoundManager>("SoundManager");
    RegisterComponent<BGM>("BGM");
    RegisterComponent<AudioSourcePoolUnit>("AudioSourcePoolUnit");
    RegisterComponent<AudioPool>("AudioPool");
    RegisterSceneHelpers();
    RegisterDiagnostics();
    RegisterLanguageComponents();
    RegisterModelCombiner();
}

}  // namespace brakken
