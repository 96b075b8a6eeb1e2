// Short sounds of the interface and of what roles do, and a scene's music.
#pragma once

#include "engine/sound/AudioSource.h"
#include "game/base/core/Singleton.h"
#include "game/base/core/Unit.h"

namespace brakken {

class SoundManager : public SingletonComponent<SoundManager> {
public:
    void OnCreate() override;

    void PlayClick() { PlayAtVolume("Sound/Click", 0.25f); }
    void PlayPurchase() { PlayAtVolume("Sound/Purchase", 1); }
    void PlaySell() { PlayAtVolume("Sound/Sell", 1); }
    void PlayQuestComplete() { PlayAtVolume("Sound/QuestComplete", 1); }
    void PlayAnswer(bool isRight) { PlayAtVolume(isRight ? "Sound/RightAnswer" : "Sound/WrongAnswer", 1); }
    void PlayDeploy() { PlayAtVolume("Sound/Deploy", 1); }
    void PlayCook();
    void PlaySwitchPrimary() { PlayAtVolume("Sound/SwitchPrimary", 1); }
    void PlaySwitchSecondary() { PlayAtVolume("Sound/SwitchSecondary", 1); }
    void PlaySwitchMelee() { PlayAtVolume("Sound/SwitchMelee", 1); }

    // At the place of whoever does it; of nobody everywhere alike.
    void PlayPickUp(const Unit* who = nullptr);
    void PlayKnockDoor(const Unit* who = nullptr);
    void PlayBlacksmith(const Unit* who = nullptr);
    void PlayChop(const Unit* who = nullptr);

    static inline bool m_bMuteSound = false;  // acts through the volume of the listener

private:
    void PlayAtVolume(std::string_view clip, float volume);
    void PlayAt(std::string_view clip, const Unit* who, float spatialBlend);

    Ref<AudioSource> m_pAudioSource;
};

class BGM : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;

private:
    Ref<AudioSource> m_pAudioSource;
    std::shared_ptr<const AudioClip> m_pAudioClipNormal, m_pAudioClipCombat;
};

// A source for sounds at a place, taken from a pool.
class AudioSourcePoolUnit : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    Ref<AudioSource> m_pAudioSource;
};

void PlaySoundAt(std::string_view name, const Vec3& place);  // one of its variants

// Plays one of its clips whenever it appears.
class AudioPool : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void OnEnabled() override;
    Ref<AudioSource> m_pAudioSource;
    std::vector<std::shared_ptr<const AudioClip>> m_pAudioClipArray;
};

}  // namespace brakken
