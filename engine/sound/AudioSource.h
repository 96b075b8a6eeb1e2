// Sources of sound in the scene, and the ear that hears them.
#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/AudioClip.h"

#include <memory>
#include <vector>

namespace brakken {

class AudioSource : public Component {
public:
    static void Describe(Fields& f);
    void OnEnabled() override;
    void OnDisabled() override;

    void Play();  // its own clip, from the beginning
    void PlayDelayed(float fSeconds);
    // Overlaps what is playing, and follows the volume of this source while it sounds.
    void PlayOneShot(const std::shared_ptr<const AudioClip>& clip, float fVolume = 1);
    void Stop();
    // True while something of this source sounds or would sound: also without device and with too many voices.
    bool IsPlaying() const;

    std::shared_ptr<const AudioClip> m_pClip;
    float m_fVolume = 1;
    float m_fSpatialBlend = 1;  // 0: everywhere the same, 1: from its place
    float m_fPitch = 1;
    bool m_bLoop = false;
    bool m_bPlayOnEnable = false;

private:
    friend struct Sound;
    void Begin(const std::shared_ptr<const AudioClip>& clip, float fVolume, float fDelay, bool isOwnClip);
};

// Where the sounds are heard; the last one enabled counts.
class AudioListener : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;
};

struct Sound {
    // Opens the device; without one all goes on unheard. `silent` does not even try.
    static void Start(bool silent);
    static void Finish();
    static void SetVolume(float fVolume);  // of everything
    static int PlayingCount();
};

void RegisterSoundComponents();

}  // namespace brakken
