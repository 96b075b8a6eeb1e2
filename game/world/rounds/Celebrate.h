// The victor shows his joy for some seconds while the lobby loads.
#pragma once

#include "engine/scene/Component.h"
#include "game/base/core/Clock.h"

#include <memory>

namespace brakken {

struct SceneLoad;

class Celebrate : public Component {
public:
    void OnCreate() override;
    void OnFirstFrame() override;
    void Update() override;

private:
    std::shared_ptr<SceneLoad> m_pLobbyLoad;
    Clock m_pLobbyClock{8};
};

}  // namespace brakken
