// Three reels: three of a kind in the middle line are the player's. Free, but only every eight hours of play.
#pragma once

#include "game/kinds/places/SceneHelpers.h"
#include "game/player/ui/StackUnitBase.h"
#include "game/player/ui/UIBase.h"

#include <memory>
#include <vector>

namespace brakken {

class AudioSource;
class Button;
class Image;
class Rectangle;
class Text;
struct AudioClip;

class ReelItem : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void SetData(const StackUnitBase& entry);
    void PlayWinEffect(float seconds) { m_pFlashBeatEffect->Play(seconds); }

    const StackUnitBase& Entry() const { return *m_pStackUnitBase; }

private:
    Ref<Image> m_pIcon;
    Ref<FlashBeatEffect> m_pFlashBeatEffect;
    std::unique_ptr<StackUnitBase> m_pStackUnitBase;
};

// A strip of cells that turns downwards without end. The second of the three rows in view is the one that counts.
class Reel : public Component {
public:
    static void Describe(Fields& f);
    void Update() override;

    void Fill(const RewardList& entries, const Object& cell);
    void Spin();
    void StopWithResult(int index);  // two more turns, ever slower, and that cell stands in the middle
    bool IsSpinning() const { return m_bSpinning; }
    const StackUnitBase& GetMiddleResult() const;
    void PlayMiddleItemEffect();
    int GetIndexByPayload(const StackUnitBase& entry) const;  // the first with the same; 0 when there is none
    int Count() const { return static_cast<int>(m_pReelItemList.size()); }
    const StackUnitBase& At(int index) const { return m_pReelItemList.at(static_cast<size_t>(index))->Entry(); }

private:
    ReelItem& Middle() const;
    void Lower(float way);
    void StandStill();

    std::vector<Ref<ReelItem>> m_pReelItemList;
    float m_fSpinSpeed = 3000;
    float m_fStopDuration = 1.5f;
    bool m_bSpinning = false, m_bStopping = false;
    float m_fStopElapsed = 0, m_fStopDistance = 0, m_fStopMoved = 0;
};

class SlotMachine : public UIBase {
public:
    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;
    void DisablePanel() override;
    void OnSpin();

private:
    void FillRewardPool();
    const StackUnitBase* DrawPrize();
    std::vector<int> ChooseCells(const StackUnitBase* prize) const;
    Routine SpinRoutine(std::vector<int> cells);
    Routine ShakeRoutine(float duration);
    Routine WinEffectRoutine(bool play, float delay);
    void SettleResult();

    std::vector<Ref<Reel>> m_pReelArray;
    Ref<Button> m_pSpinButton;
    std::vector<Ref<Object>> m_pWinObjectArray;
    Ref<Rectangle> m_pMachineBody;
    Ref<Text> m_pClickText;
    Ref<AudioSource> m_pLoopAudioSource, m_pOneShotAudioSource, m_pWinAudioSource;
    std::shared_ptr<const AudioClip> m_pStartAudioClip, m_pLoopAudioClip, m_pEndAudioClip;

    RewardList m_pRewardPool;
    float m_fPrizeChance = 0.5f;  // that the next turn wins for certain
    RoutineHandle m_pWinEffectRoutine;
};

}  // namespace brakken
