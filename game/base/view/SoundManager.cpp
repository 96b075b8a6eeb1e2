/*
 * Plays short sounds in two ways: PlayAtVolume uses the manager's own source, while PlayAt and
 * PlaySoundAt take a source from the pool and put it where the sound belongs. BGM starts a scene's
 * music, and AudioPool sounds when it is enabled.
 */
#include "game/base/view/SoundManager.h"

#include "engine/scene/Random.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Pools.h"
#include "game/base/view/CameraManager.h"

namespace brakken {

void SoundManager::OnCreate() {
    SingletonComponent::OnCreate();
    // Any other instance stays without a source, and PlayAtVolume is then silent.
    if (IsInstance()) m_pAudioSource = GetObject().GetComponent<AudioSource>();
}

void SoundManager::PlayAtVolume(std::string_view clip, float volume) {
    if (!m_pAudioSource) return;
    // The source is shared, so each call sets the volume, or a purchase after a click would keep
    // the click's 0.25.
    m_pAudioSource->m_fVolume = volume;
    m_pAudioSource->PlayOneShot(FindAudioClip(clip));
}

// The higher the blend, the more the place counts; PlaySoundAt uses 1. Without anybody the sound
// comes from the manager's own source.
void SoundManager::PlayAt(std::string_view clip, const Unit* who, float spatialBlend) {
    if (!who) return PlayAtVolume(clip, 1);
    AudioSourcePoolUnit* unit = Pools::Take<AudioSourcePoolUnit>(2);
    unit->GetTransform().SetPosition(who->LocalPosCache());
    unit->m_pAudioSource->m_fSpatialBlend = spatialBlend;
    unit->m_pAudioSource->PlayOneShot(FindAudioClip(clip));
}

void SoundManager::PlayCook() {
    PlayAtVolume("Sound/Cook" + std::to_string(Random::Range(0, 4)), 1);
}
void SoundManager::PlayBlacksmith(const Unit* who) {
    PlayAt("Sound/Blacksmith" + std::to_string(Random::Range(0, 5)), who, 0.3f);
}
void SoundManager::PlayChop(const Unit* who) {
    PlayAt("Sound/Chop" + std::to_string(Random::Range(0, 5)), who, 0.2f);
}

void SoundManager::PlayPickUp(const Unit* who) {
    constexpr float kHeard = 10;  // metres
    CameraManager* camera = CameraManager::Instance();
    // Measured from the camera, not from the player. Without a person or a camera there is no
    // distance to judge by, and it plays.
    const bool isHeard = !who || !camera || glm::distance(who->LocalPosCache(), camera->PosCache()) < kHeard;
    if (isHeard) PlayAt("Sound/PickUp", who, 0.8f);
}
void SoundManager::PlayKnockDoor(const Unit* who) {
    PlayAt("Sound/KnockDoor", who, 0.9f);
}

void PlaySoundAt(std::string_view name, const Vec3& place) {
    constexpr float kLongest = 4;
    const auto clips = FindAudioClips("Sound/" + std::string(name));
    // Must come before the choice below, which needs at least one clip. A scene without a
    // SoundManager stays silent here, too.
    if (clips.empty() || !SoundManager::Instance()) return;
    AudioSourcePoolUnit& source = *Pools::Take<AudioSourcePoolUnit>(kLongest);
    source.GetTransform().SetPosition(place);
    source.m_pAudioSource->m_fSpatialBlend = 1;
    source.m_pAudioSource->m_pClip = Random::OneOf(clips);
    source.m_pAudioSource->Play();
}

void BGM::Describe(Fields& f) {
    f("AudioSource", &BGM::m_pAudioSource);
    f("AudioClipNormal", &BGM::m_pAudioClipNormal);
    f("AudioClipCombat", &BGM::m_pAudioClipCombat);
}

void BGM::OnFirstFrame() {
    if (!m_pAudioSource) m_pAudioSource = GetObject().GetComponent<AudioSource>();
    // Chosen once, on the first frame; a later change of m_bCombat doesn't switch the music.
    m_pAudioSource->m_pClip = GameManager::Instance->m_bCombat ? m_pAudioClipCombat : m_pAudioClipNormal;
    m_pAudioSource->Play();
}

void AudioSourcePoolUnit::Describe(Fields& f) {
    f("AudioSource", &AudioSourcePoolUnit::m_pAudioSource);
}

void AudioPool::Describe(Fields& f) {
    f("AudioSource", &AudioPool::m_pAudioSource);
    f("AudioClipArray", &AudioPool::m_pAudioClipArray);
}

void AudioPool::OnEnabled() {
    // One without clips or a source appears in silence.
    if (m_pAudioClipArray.empty() || !m_pAudioSource) return;
    m_pAudioSource->PlayOneShot(Random::OneOf(m_pAudioClipArray));
}

}  // namespace brakken
