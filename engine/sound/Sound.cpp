// Hands the nearest sounds to the device. Time is kept here, so that what is unheard ends all the same.
#include "engine/platform/Log.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"

#include <algorithm>
#include <random>
#include <unordered_map>

#define AL_ALEXT_PROTOTYPES  // filters
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/efx.h>

namespace brakken {

namespace {

constexpr size_t kVoices = 32;
constexpr float kNear = 6, kFar = 80;  // metres at which a sound begins to fade, and is gone
constexpr float kCrowd = 1.4f;         // when all together are louder, each is softer
constexpr float kWidth = 0.4f;         // how far aside sounds come from: at 1 the other ear would hear nothing

// One sound under way or waiting to begin. An entry keeps its time whether or not it holds a
// voice, and Hear removes it once it is over or its source is gone.
struct Playing {
    Ref<AudioSource> m_pSource;
    std::shared_ptr<const AudioClip> m_pClip;
    double m_fBegin = 0;  // in real seconds
    // Fixed when the sound begins. The volume of the source is multiplied in anew each frame, so
    // changing that one affects what already sounds.
    float m_fVolume = 1;
    float m_fPitch = 1;
    bool m_bIsOwnClip = false;
    bool m_bLoop = false;
    // Index into m_pVoices and m_pIsVoiceTaken, -1 while it has none.
    int m_iVoice = -1;
    float m_fLoudness = 0;
    float m_fDistance = 0;

    // A clip of 3 s at pitch 2 is over 1.5 s after its beginning. A loop is not over until m_bLoop
    // is cleared, and a sound whose beginning lies ahead is not over either.
    bool IsOver(double now) const {
        return !m_bLoop && now > m_fBegin + static_cast<double>(m_pClip->Length() / Pitch());
    }
    // The floor of 0.01 keeps the division in IsOver finite when a source has pitch 0.
    float Pitch() const { return m_fPitch * (m_pSource ? std::max(m_pSource->m_fPitch, 0.01f) : 1); }
};

struct State {
    ALCdevice* m_pDevice = nullptr;
    ALCcontext* m_pContext = nullptr;
    std::vector<Playing> m_pPlaying;
    // Entry i of m_pIsVoiceTaken tells whether voice i is in use. Both stay empty without a
    // device.
    std::vector<ALuint> m_pVoices;
    std::vector<bool> m_pIsVoiceTaken;
    // The shared pointer beside each buffer keeps the clip alive, so its address, which is the
    // key, cannot pass to another clip.
    std::unordered_map<const AudioClip*, std::pair<std::shared_ptr<const AudioClip>, ALuint>> m_pBuffers;
    Ref<AudioListener> m_pListener;
    float m_fVolume = 1;
    float m_fShare = 1;    // of its loudness that each has in the crowd
    ALuint m_iFilter = 0;  // none where the device has none
};

State& Get() {
    // Not deleted, so sources that are disabled while the program ends still find it.
    static State* state = new State;
    return *state;
}

// None while the clip is still being made.
ALuint BufferOf(const std::shared_ptr<const AudioClip>& clip) {
    const auto found = Get().m_pBuffers.find(clip.get());
    if (found != Get().m_pBuffers.end()) return found->second.second;
    const AudioClip::Samples* samples = clip->Find();
    // Nothing is stored here, so the next frame asks again.
    if (!samples) return 0;
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, AL_FORMAT_MONO16, samples->data(), static_cast<ALsizei>(samples->size() * sizeof(int16_t)),
                 kSampleRate);
    clip->Forget();  // the device has its own
    Get().m_pBuffers[clip.get()] = {clip, buffer};
    return buffer;
}

// Does nothing for a sound without voice, so callers need not check. The voice has to stop first:
// OpenAL refuses to change the buffer of one that plays.
void FreeVoice(Playing& playing) {
    if (playing.m_iVoice < 0) return;
    const auto voice = static_cast<size_t>(playing.m_iVoice);
    alSourceStop(Get().m_pVoices[voice]);
    alSourcei(Get().m_pVoices[voice], AL_BUFFER, 0);
    Get().m_pIsVoiceTaken[voice] = false;
    playing.m_iVoice = -1;
}

// The air takes the edge off what is far away.
void Dull(ALuint voice, const Playing& playing) {
    const ALuint filter = Get().m_iFilter;
    if (filter == 0) return;
    // Full treble up to 6 m, then falling with the root of the distance: at 24 m it is sqrt(6 /
    // 24) = 0.5. A spatial blend of 0 leaves the treble whole.
    const float reach = std::sqrt(kNear / std::max(playing.m_fDistance, kNear));
    alFilterf(filter, AL_LOWPASS_GAINHF, 1 + (reach - 1) * playing.m_pSource->m_fSpatialBlend);
    alSourcei(voice, AL_DIRECT_FILTER, static_cast<ALint>(filter));  // which copies it
}

// Leaves m_iVoice at -1 if the clip is not made yet or no voice is free. Hear then tries again in
// the next frame.
void TakeVoice(Playing& playing, double now) {
    State& state = Get();
    const ALuint buffer = BufferOf(playing.m_pClip);
    if (buffer == 0) return;
    const auto free = std::ranges::find(state.m_pIsVoiceTaken, false);
    if (free == state.m_pIsVoiceTaken.end()) return;
    *free = true;
    playing.m_iVoice = static_cast<int>(free - state.m_pIsVoiceTaken.begin());
    const ALuint voice = state.m_pVoices[static_cast<size_t>(playing.m_iVoice)];
    alSourcei(voice, AL_BUFFER, static_cast<ALint>(buffer));
    alSourcei(voice, AL_LOOPING, playing.m_bLoop);
    Dull(voice, playing);
    const auto late = static_cast<float>(now - playing.m_fBegin);
    // A sound that gets its voice late joins where it would be by now: a loop of 2 s that began 5
    // s ago starts 1 s in. The lower bound avoids a remainder by zero for an empty clip.
    if (late > 0.05f) alSourcef(voice, AL_SEC_OFFSET, std::fmod(late, std::max(playing.m_pClip->Length(), 0.01f)));
    alSourcePlay(voice);
}

void Place(const Playing& playing, const Vec3& ear, const Quat& facing) {
    const ALuint voice = Get().m_pVoices[static_cast<size_t>(playing.m_iVoice)];
    // The device places sounds right-handed, around an ear at the origin that looks along -z.
    const Vec3 direction = Normalized(glm::conjugate(facing) * (playing.m_pSource->GetTransform().Position() - ear));
    const float aside = direction.x * playing.m_pSource->m_fSpatialBlend * kWidth;
    // The second part makes the position a unit vector: fully to the side, aside is 0.4 and the
    // depth about 0.92.
    alSource3f(voice, AL_POSITION, aside, 0, -std::sqrt(1 - aside * aside));
    alSourcef(voice, AL_GAIN, playing.m_fLoudness * Get().m_fShare);
    alSourcef(voice, AL_PITCH, playing.Pitch());
}

// Runs once a frame in the draw stage. It first works out loudness and drops what is over, which
// also happens without a device, then shares out the voices.
void Hear() {
    State& state = Get();
    const double now = Time::RealSinceStart();
    Vec3 ear(0);
    Quat facing = kNoRotation;
    if (state.m_pListener) {
        ear = state.m_pListener->GetTransform().Position();
        facing = state.m_pListener->GetTransform().Rotation();
    }
    for (size_t i = 0; i < state.m_pPlaying.size();) {
        Playing& playing = state.m_pPlaying[i];
        if (playing.m_pSource && !playing.IsOver(now)) {
            const AudioSource& source = *playing.m_pSource;
            const float distance = playing.m_fDistance = glm::length(source.GetTransform().Position() - ear);
            const float fade = std::clamp((kFar - distance) / (kFar - kNear), 0.0f, 1.0f);
            // At 12 m this is 6 / 12 times a fade of 68 / 74, about 0.46. The fade brings it to
            // exactly 0 at 80 m, which the quotient alone would not reach.
            const float reach = kNear / std::max(distance, kNear) * fade;
            // Blend 0 gives a factor of 1 at any distance, blend 1 gives reach. Without a listener
            // everything is at 0 but still runs out in time.
            playing.m_fLoudness = playing.m_fVolume * source.m_fVolume * state.m_fVolume *
                                  (1 + (reach - 1) * source.m_fSpatialBlend) * (state.m_pListener ? 1.0f : 0.0f);
            ++i;
            continue;
        }
        // The voice goes back before the entry is overwritten, since its index is kept nowhere
        // else. The last entry moves into the gap, so i stays and that one is looked at next.
        if (state.m_pContext) FreeVoice(playing);
        playing = std::move(state.m_pPlaying.back());
        state.m_pPlaying.pop_back();
    }
    if (!state.m_pContext) return;

    // The loudest have the voices.
    std::vector<Playing*> order;
    // These pointers hold because m_pPlaying does not change for the rest of the call.
    for (Playing& playing : state.m_pPlaying) {
        if (now >= playing.m_fBegin) order.push_back(&playing);
    }
    const size_t heard = std::min(order.size(), kVoices);
    std::partial_sort(order.begin(), order.begin() + static_cast<std::ptrdiff_t>(heard), order.end(),
                      [](const Playing* a, const Playing* b) { return a->m_fLoudness > b->m_fLoudness; });
    // Freed before any voice is taken below. At most 32 sounds can then hold one, so each of the
    // loudest finds a voice.
    for (size_t i = heard; i < order.size(); ++i) FreeVoice(*order[i]);

    // Louder than loud would be cut off; and the music gives way to blows.
    float together = 0;
    for (size_t i = 0; i < heard; ++i) together += order[i]->m_fLoudness * order[i]->m_fLoudness;
    // Four sounds of loudness 1.4 make sqrt(4 * 1.96) = 2.8 together, so each gets 1.4 / 2.8 =
    // 0.5. The share drops at once but rises by 2 a second, here back to 1 in a quarter of a
    // second.
    state.m_fShare =
        std::min(state.m_fShare + 2 * Time::UnscaledDelta(), kCrowd / std::max(std::sqrt(together), kCrowd));
    for (size_t i = 0; i < heard; ++i) {
        Playing& playing = *order[i];
        // Too soft to hear, so it gives up its voice but keeps its time, and takes one again when
        // it gets louder.
        if (playing.m_fLoudness < 0.002f) {
            FreeVoice(playing);
            continue;
        }
        if (playing.m_iVoice < 0) TakeVoice(playing, now);
        if (playing.m_iVoice >= 0) Place(playing, ear, facing);
    }
}

}  // namespace

void AudioSource::Describe(Fields& f) {
    f("Clip", &AudioSource::m_pClip);
    f("Volume", &AudioSource::m_fVolume);
    f("SpatialBlend", &AudioSource::m_fSpatialBlend);
    f("Pitch", &AudioSource::m_fPitch);
    f("Loop", &AudioSource::m_bLoop);
    f("PlayOnEnable", &AudioSource::m_bPlayOnEnable);
}

void AudioSource::OnEnabled() {
    if (m_bPlayOnEnable) Play();
}

void AudioSource::OnDisabled() {
    Stop();
}

// Adds an entry and leaves the device alone; Hear finds a voice for it later. Without a clip, or
// while the source is not in effect, nothing begins.
void AudioSource::Begin(const std::shared_ptr<const AudioClip>& clip, float fVolume, float fDelay, bool isOwnClip) {
    if (!clip || !IsInEffect()) return;
    const double begin = Time::RealSinceStart() + static_cast<double>(fDelay);
    constexpr double kAtOnce = 0.03;  // twice the same would only be louder
    for (const Playing& playing : Get().m_pPlaying) {
        const bool isSame = playing.m_pSource == this && playing.m_pClip == clip;
        // Compares beginnings, so the same clip may still be queued with a delay of more than 0.03
        // s between the two.
        if (isSame && std::abs(begin - playing.m_fBegin) < kAtOnce) return;
    }
    float pitch = 1;
    if (clip->m_bVaries) {
        static std::minstd_rand random;  // its own: nobody fights differently because of it
        pitch = std::uniform_real_distribution<float>(0.94f, 1.06f)(random);
        fVolume *= std::uniform_real_distribution<float>(0.75f, 1)(random);
    }
    // Looping is copied here: a later change of m_bLoop counts from the next Play. One-shots do
    // not loop.
    Get().m_pPlaying.push_back({this, clip, begin, fVolume, pitch, isOwnClip, isOwnClip && m_bLoop});
}

void AudioSource::Play() {
    PlayDelayed(0);
}

// Ends its own clip if that still plays or waits, and leaves one-shots alone.
void AudioSource::PlayDelayed(float fSeconds) {
    for (Playing& playing : Get().m_pPlaying) {
        if (playing.m_pSource != this || !playing.m_bIsOwnClip) continue;
        playing.m_bLoop = false;  // over with the next frame
        // A beginning so far back makes IsOver true at once. It also keeps the old entry from
        // counting as a duplicate in Begin, so Play twice in a frame starts afresh.
        playing.m_fBegin = -1e9;
    }
    Begin(m_pClip, 1, fSeconds, true);
}

void AudioSource::PlayOneShot(const std::shared_ptr<const AudioClip>& clip, float fVolume) {
    Begin(clip, fVolume, 0, false);
}

// Unlike Play, this ends one-shots too. The entries are marked here and removed by the next Hear,
// which also frees their voices.
void AudioSource::Stop() {
    for (Playing& playing : Get().m_pPlaying) {
        if (playing.m_pSource != this) continue;
        playing.m_bLoop = false;
        playing.m_fBegin = -1e9;
    }
}

// Sounds waiting for their delay count as playing; stopped ones do not, even before Hear has
// removed them.
bool AudioSource::IsPlaying() const {
    const double now = Time::RealSinceStart();
    return std::ranges::any_of(Get().m_pPlaying, [&](const Playing& playing) {
        return playing.m_pSource.Get() == this && !playing.IsOver(now);
    });
}

void AudioListener::OnEnabled() {
    Get().m_pListener = this;
}
void AudioListener::OnDisabled() {
    // An older listener that goes away must not silence the one that has replaced it.
    if (Get().m_pListener == this) Get().m_pListener.Clear();
}

void Sound::Start(bool silent) {
    State& state = Get();
    // Added before the check for silence, because Hear must clear away finished sounds even when
    // nobody hears them.
    World::AddToStage(EStage::Draw, Hear);
    if (silent) return;
    state.m_pDevice = alcOpenDevice(nullptr);
    state.m_pContext = state.m_pDevice ? alcCreateContext(state.m_pDevice, nullptr) : nullptr;
    if (!state.m_pContext) {
        Log::Warning("There is no sound device: the game goes on in silence");
        return;
    }
    alcMakeContextCurrent(state.m_pContext);
    // Hear has already worked distance into the gain, so the device must not weaken sounds a
    // second time.
    alDistanceModel(AL_NONE);
    alListenerf(AL_GAIN, 1.5f);
    state.m_pVoices.resize(kVoices);
    state.m_pIsVoiceTaken.resize(kVoices);
    alGenSources(static_cast<ALsizei>(kVoices), state.m_pVoices.data());
    // Without the extension m_iFilter stays 0 and Dull does nothing.
    if (!alcIsExtensionPresent(state.m_pDevice, "ALC_EXT_EFX")) return;
    alGenFilters(1, &state.m_iFilter);
    alFilteri(state.m_iFilter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
}

// The order matters: OpenAL does not delete a buffer that a source still uses, and the context has
// to go before its device is closed.
void Sound::Finish() {
    State& state = Get();
    state.m_pPlaying.clear();
    if (state.m_pContext) {
        alDeleteSources(static_cast<ALsizei>(state.m_pVoices.size()), state.m_pVoices.data());
        for (auto& [clip, buffer] : state.m_pBuffers) alDeleteBuffers(1, &buffer.second);
        if (state.m_iFilter != 0) alDeleteFilters(1, &state.m_iFilter);
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(state.m_pContext);
    }
    if (state.m_pDevice) alcCloseDevice(state.m_pDevice);
    // Back to the defaults, with volume 1 and no listener. Without a context, Hear touches no
    // voices.
    state = State();
}

void Sound::SetVolume(float fVolume) {
    Get().m_fVolume = fVolume;
}
// Counts entries, so unheard and delayed sounds are included, and stopped ones until the next
// Hear.
int Sound::PlayingCount() {
    return static_cast<int>(Get().m_pPlaying.size());
}

void RegisterSoundComponents() {
    RegisterComponent<AudioSource>("AudioSource");
    RegisterComponent<AudioListener>("AudioListener");
}

}  // namespace brakken
