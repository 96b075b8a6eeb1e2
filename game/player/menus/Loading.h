// The first scene: settings, consent, static tables, saved game.
#pragma once

#include "game/base/core/Singleton.h"

#include <functional>
#include <string>
#include <vector>

namespace brakken {

class Loading : public SingletonComponent<Loading> {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void LoadingComplete();  // all that the lobby needs, in its order
    void ShowProgress(bool shown);

    // Set before the scene loads, it takes the place of notices and lobby: for runs that begin elsewhere.
    static inline std::function<void()> m_pStartElsewhere;

private:
    std::vector<Ref<Object>> m_pProgress;  // what would peep out from behind the notices
};

// A word of advice on a loading screen. It changes once.
class Tips : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;

private:
    void Show(const std::vector<std::string_view>& tips);
    Routine Change(const std::vector<std::string_view>& tips);

    std::vector<std::string_view> m_sTipList, m_sTipGuideList;
    float m_fTime = 4;
    int m_iMatchCount = -1;  // whoever has played fewer matches gets those for beginners
};

}  // namespace brakken
