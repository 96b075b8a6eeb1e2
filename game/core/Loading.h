// The first scene: settings, consent, static tables, saved game.
#pragma once

#include "game/core/Singleton.h"

#include <string>

namespace brakken {

class Loading : public SingletonComponent<Loading> {
public:
    void OnFirstFrame() override;
    void LoadingComplete();  // all that the lobby needs, in its order
};

}  // namespace brakken
