// The end of a battle: won or lost. What an army battle has brought is settled at once and shown when this closes; a
// battle of the player's own leads back to the lobby.
#pragma once

#include "game/player/ui/StackUnitBase.h"
#include "game/player/ui/UIBase.h"
#include "game/tables/data/TownTypes.h"

#include <memory>

namespace brakken {

struct AudioClip;
class AudioSource;
struct SceneLoad;

class MatchSettlePanel : public UIBase {
public:
    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;  // the winning Team
    void OnClose() override;
    void DisablePanel() override;

private:
    void ShowWinner();
    void LoadNext(int scene);

    Team m_eTeam = Team::None;
    float m_fShownTime = 0;
    RewardList m_pRewardList;
    std::shared_ptr<SceneLoad> m_pLoadSceneOperation;  // waits until the player has seen it all

    Ref<Object> m_pVictoryGo, m_pDefeatGo;
    Ref<AudioSource> m_pAudioSource;
    std::shared_ptr<const AudioClip> m_pWinAudioClip, m_pLoseAudioClip;
};

}  // namespace brakken
