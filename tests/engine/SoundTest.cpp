/*
 * Checks playback and synthesis by results that need no ear: whether a source counts as playing,
 * how long a clip is, and which frequency its samples carry. The playback test starts the sound
 * system, steps the world by fixed frames and finishes the system again at its end. The others
 * only parse a recipe and synthesize it, so they need neither a world nor a started system.
 */
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/Synthesizer.h"

#include <complex>

#include <gtest/gtest.h>

namespace brakken {
namespace {

// Without a device sounds are unheard, but they begin and end as they would.
TEST(Sound, SourcesPlayAsLongAsTheirClipsLast) {
    Time::UseFixedFrames();
    Sound::Start(true);
    RegisterSoundComponents();
    auto clip = std::make_shared<AudioClip>();
    // A tenth of a second, which is six frames of 1/60 s.
    clip->m_iLength = kSampleRate / 10;
    AudioSource* source = World::Create("Bell")->AddComponent<AudioSource>();
    source->m_pClip = clip;
    const auto wait = [](int frames) {
        for (int i = 0; i < frames; ++i) World::RunFrame(0);
    };
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    wait(4);
    // The first sound ends after frame 6. This one starts after frame 4 and lasts until frame 10,
    // so the source still plays at frame 8 and is silent at frame 12.
    source->PlayOneShot(clip);
    wait(4);
    EXPECT_TRUE(source->IsPlaying()) << "the second one still sounds";
    wait(4);
    EXPECT_FALSE(source->IsPlaying());

    source->m_bLoop = true;
    source->Play();
    // More than three lengths of the clip, so only the loop can keep it sounding.
    wait(20);
    EXPECT_TRUE(source->IsPlaying());
    source->GetObject().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    World::UnloadAll();
    wait(1);
    EXPECT_EQ(Sound::PlayingCount(), 0);
    Sound::Finish();
}

TEST(Sound, MusicLoopsInTime) {
    // At tempo 120 a beat lasts half a second. One beat, a rest of one and two more make 4 beats,
    // thus 2 seconds.
    const Value recipe = Value::Parse("{tempo: 120, voices: [{wave: pluck, score: 'A4/1 . C5/2'}]}", "test");
    EXPECT_NEAR(Synthesize(recipe, "Music/Test", 0).Length(), 2.0f, 0.001f);
    // Those that fall silent earlier cut nothing off.
    const Value uneven = Value::Parse("{tempo: 120, voices: [{score: 'A4/8'}, {score: 'C5/2'}]}", "test");
    EXPECT_NEAR(Synthesize(uneven, "Music/Test", 0).Length(), 4.0f, 0.001f);
    const Value wrong = Value::Parse("{tempo: 120, voices: [{score: 'H4'}]}", "test");
    EXPECT_THROW(Synthesize(wrong, "Music/Test", 0), ContentError);
}

// High ones too, whose loop has only a few samples.
TEST(Sound, StringsAreInTune) {
    for (const float pitch : {146.83f, 587.33f, 1318.51f}) {
        const std::string recipe = "[{wave: pluck, length: 0.5, from: " + std::to_string(pitch) + "}]";
        const AudioClip::Samples samples = Synthesize(Value::Parse(recipe, "test"), "Sound/Test", 0).m_pMake();
        // Correlates the samples with a turning unit vector, as one bin of a Fourier transform
        // does: what swings at this frequency adds up, the rest cancels out.
        const auto loudnessAt = [&](float frequency) {
            std::complex<float> sum = 0;
            for (size_t i = 0; i < samples.size(); ++i) {
                sum += static_cast<float>(samples[i]) *
                       std::polar(1.0f, 2 * kPi * frequency * static_cast<float>(i) / kSampleRate);
            }
            return std::abs(sum);
        };
        // The 48th root of two, a quarter of a semitone. A string further out of tune than about
        // half of that would be louder at one of the neighbours.
        constexpr float kEighthTone = 1.0145f;
        EXPECT_GT(loudnessAt(pitch), loudnessAt(pitch * kEighthTone));
        EXPECT_GT(loudnessAt(pitch), loudnessAt(pitch / kEighthTone));
    }
}

}  // namespace
}  // namespace brakken
