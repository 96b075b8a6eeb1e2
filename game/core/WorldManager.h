// The scene between scenes: decides where to go and loads it.
#pragma once

#include "game/core/Singleton.h"

#include <string>
#include <vector>

namespace brakken {

class Text;

class WorldManager : public SingletonComponent<WorldManager> {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;

private:
    Routine AsyncLoadScene();
    int PickRandomScene();

    std::vector<std::string> m_pSceneNameList;
    float m_fListDelay = 0;
    float m_fActivateDelay = 0;
    Ref<Text> m_pWaintingText;
};

// The number between the first "_" of a scene's name and the next; -1 for a name without one.
int SceneNumberOf(std::string_view name);

}  // namespace brakken
