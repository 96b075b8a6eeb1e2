/*
 * Makes components of the view known by name and adds the computed lens pictures.
 */
#include "game/base/view/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/base/core/Pools.h"
#include "game/base/view/Ambience.h"
#include "game/base/view/CameraManager.h"
#include "game/base/view/Drift.h"
#include "game/base/view/LensEffect.h"
#include "game/base/view/LensPictures.h"
#include "game/base/view/SoundManager.h"

namespace brakken {

void RegisterView() {
    RegisterComponent<AttachToCamera>("AttachToCamera");
    RegisterComponent<SoundManager>("SoundManager");
    RegisterComponent<BGM>("BGM");
    RegisterComponent<Ambience>("Ambience");
    RegisterComponent<Drift>("Drift");
    // Registered as pooled, because PlayAt and PlaySoundAt take these units from Pools instead of
    // creating them.
    RegisterPooled<AudioSourcePoolUnit>("AudioSourcePoolUnit", "Audio/AudioSourcePoolUnit");
    RegisterComponent<AudioPool>("AudioPool");
    RegisterComponent<LensEffect>("LensEffect");
    // Under the names that AddLensPictures gives them, the pictures can be found from here on.
    AddLensPictures();
}

}  // namespace brakken
