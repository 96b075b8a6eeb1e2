// The scene between scenes: decides where to go and loads it.
#pragma once

#include "game/base/core/Singleton.h"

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

}  // namespace brakken
