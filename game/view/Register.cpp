/*
 * Registers component types of the view by name, one of them as pooled, and adds the lens
 * pictures.
 */
#include "game/view/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/core/Pools.h"
#include "game/view/Ambience.h"
#include "game/view/CameraManager.h"
#include "game/view/Drift.h"
#include "game/view/LensEffect.h"
#include "game/view/LensPictures.h"
#include "game/view/SoundManager.h"

namespace brakken {

// The names are plain strings and don't follow when a class is renamed, so whatever refers to them
// keeps working only while they stay as they are.
void RegisterView() {
    RegisterComponent<AttachToCamera>("AttachToCamera");
    RegisterComponent<SoundManager>("SoundManager");
    RegisterComponent<BGM>("BGM");
    RegisterComponent<Ambience>("Ambience");
    RegisterComponent<Drift>("Drift");
    RegisterPooled<AudioSourcePoolUnit>("AudioSourcePoolUnit", "Audio/AudioSourcePoolUnit");
    RegisterComponent<AudioPool>("AudioPool");
    RegisterComponent<LensEffect>("LensEffect");
    AddLensPictures();
}

}  // namespace brakken
