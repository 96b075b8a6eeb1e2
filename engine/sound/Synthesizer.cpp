/*
 * Turns sound recipes into samples of 16 bits, in two stages. Synthesize reads a recipe into a
 * flat list of layers, draws the chance that shapes them and knows the length of the clip, but
 * makes no samples. Play does that later, when AudioClip::Find is first asked: it adds the layers
 * into one buffer, folds a loop's overhang back, adds the room and limits the result.
 * FindAudioClip keeps what Synthesize made by path, in the tables that AllRecipes fills from the
 * sounds folder at first use. Those tables have no lock, so the look-ups belong to one thread at a
 * time.
 */
#include "engine/sound/Synthesizer.h"

#include "engine/platform/Parallel.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/text/Value.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <filesystem>
#include <map>
#include <random>
#include <sstream>
#include <utility>

namespace brakken {

namespace {

// The order counts: AddLayer takes everything from Bar on for a struck body, and EnumEntriesOf
// repeats the positions as numbers.
enum class EWave { Sine, Triangle, Saw, Square, Noise, Pluck, Bar, Bell, Skin };

std::span<const EnumEntry> EnumEntriesOf(EWave) {
    static constexpr EnumEntry entries[] = {{0, "sine"},  {1, "triangle"}, {2, "saw"},  {3, "square"}, {4, "noise"},
                                            {5, "pluck"}, {6, "bar"},      {7, "bell"}, {8, "skin"}};
    return entries;
}

// One source of sound within a recipe. In music it is a voice instead, from which ReadScore copies
// a layer for each note that sounds.
struct Layer {
    EWave m_eWave = EWave::Sine;
    float m_fFrom = 440, m_fTo = 0;        // pitch at begin and end; `to` 0: the same
    float m_fLow = 20000, m_fHigh = 0;     // what a filter lets through
    std::vector<float> m_pFormants;        // pitches at which a mouth or a hollow body resounds, the strongest first,
    float m_fNarrow = 8;                   // and how narrow they are
    float m_fDamp = 0.7f, m_fSoft = 0.5f;  // of struck bodies: how much sooner overtones end, and how much weaker
    float m_fAt = 0, m_fLength = 0.2f;
    float m_fAttack = 0.002f, m_fHold = 0;  // then it fades to the end
    float m_fFade = 2;                      // 1 evenly, more: quickly at first
    float m_fVolume = 0.5f;
    float m_fVibrato = 0;  // part of the pitch, five times a second
    float m_fRough = 0;    // how unsteady it is
    int m_iTimes = 1;      // so many,
    float m_fOver = 0;     // anywhere within that many seconds
    float m_fRing = 0;     // of a score: seconds for which a note sounds on
    std::string m_sScore;

    static void Describe(Fields& f) {
        f("wave", &Layer::m_eWave);
        f("from", &Layer::m_fFrom);
        f("to", &Layer::m_fTo);
        f("low", &Layer::m_fLow);
        f("high", &Layer::m_fHigh);
        f("formants", &Layer::m_pFormants);
        f("narrow", &Layer::m_fNarrow);
        f("damp", &Layer::m_fDamp);
        f("soft", &Layer::m_fSoft);
        f("at", &Layer::m_fAt);
        f("length", &Layer::m_fLength);
        f("attack", &Layer::m_fAttack);
        f("hold", &Layer::m_fHold);
        f("fade", &Layer::m_fFade);
        f("volume", &Layer::m_fVolume);
        f("vibrato", &Layer::m_fVibrato);
        f("rough", &Layer::m_fRough);
        f("times", &Layer::m_iTimes);
        f("over", &Layer::m_fOver);
        f("ring", &Layer::m_fRing);
        f("score", &Layer::m_sScore);
    }

    // Moves the pitches and filters by one ratio, so the character stays: 900 to 600 Hz by 1.1
    // becomes 990 to 660. A zero stays zero, so `to` and `high` keep their meaning of "none".
    void Shift(float fFactor) {
        m_fFrom *= fFactor;
        m_fTo *= fFactor;
        m_fLow *= fFactor;
        m_fHigh *= fFactor;
        for (float& formant : m_pFormants) formant *= fFactor;
    }
};

struct Reader : ContentReader {
    Object* FindObject(const Value& path) override { path.Fail("a sound has no objects"); }
};

using Samples = std::vector<float>;

// Moves the shared generator on, so an added, dropped or reordered call changes whatever is drawn
// after it.
float Between(std::minstd_rand& random, float from, float to) {
    return std::uniform_real_distribution<float>(from, to)(random);
}

// Expects a phase from 0 up to 1 and answers -1 to 1. The triangle starts at its top: 1 at phase
// 0, 0 at 0.25, -1 at 0.5. Noise has no phase and is drawn in AddLayer.
float WaveAt(EWave wave, float phase) {
    switch (wave) {
        case EWave::Triangle:
            return 4 * std::abs(phase - 0.5f) - 1;
        case EWave::Saw:
            return 2 * phase - 1;
        case EWave::Square:
            return phase < 0.5f ? 1.0f : -1.0f;
        default:
            return std::sin(phase * 2 * kPi);
    }
}

// A string: a kink that runs round a loop and loses its edge.
void AddPluck(Samples& out, const Layer& layer, size_t begin, size_t count, std::minstd_rand& random) {
    constexpr float kWhere = 0.11f, kNail = 0.45f, kRing = 3;  // of its length; noise; seconds, at 220 Hz
    const float period = kSampleRate / layer.m_fFrom, turn = 2 * kPi / period;
    // Each time round it loses so much, most of it by mixing neighbours, which takes its edge.
    const float loss = 6.9f / (kRing * std::sqrt(220 * layer.m_fFrom));
    // `mix` is the share of the neighbour, solved from mix * (1 - mix) = mixed. Above 0.25 that
    // has no real root; the limit gives an even mix of one half.
    const float mixed = std::min(loss / (1 - std::cos(turn)), 0.25f), mix = (1 - std::sqrt(1 - 4 * mixed)) / 2;
    // Makes up for what the mixing takes from the base pitch beyond the wanted loss. It must stay
    // below 1: a steady part passes the mixing whole, and the loop would never let go of it.
    const float keep = std::min((1 - loss) / std::sqrt(1 - 2 * mixed * (1 - std::cos(turn))), 0.9995f);
    // The loop has whole samples; an all-pass filter delays by what is left of the period.
    const float wanted = period - std::atan2(mix * std::sin(turn), 1 - mix + mix * std::cos(turn)) / turn;
    // Taking off 0.3 first leaves the all-pass 0.3 to 1.3 samples to delay: a wanted 100.2 gives
    // 99 and 1.2, a wanted 100.5 gives 100 and 0.5. Only the lower limit of 2 can break that
    // range.
    const auto size = static_cast<size_t>(std::max(wanted - 0.3f, 2.0f));
    const float left = wanted - static_cast<float>(size);
    const float pass = std::sin((1 - left) * turn / 2) / std::sin((1 + left) * turn / 2);

    Samples string(size);
    const float kink = Between(random, -1, 1) < 0 ? -1.5f : 1.5f;
    float mean = 0;
    for (size_t i = 0; i < size; ++i) {
        const bool isKink = static_cast<float>(i) < kWhere * static_cast<float>(size);
        string[i] = (isKink ? kink : 0) + Between(random, -kNail, kNail);
        mean += string[i] / static_cast<float>(size);
    }
    // Takes out the steady offset, which the mixing would not wear down.
    for (float& sample : string) sample -= mean;
    float before = 0, mixedBefore = 0, passed = 0;
    for (size_t i = 0, at = 0; i < count; ++i, at = at + 1 < size ? at + 1 : 0) {
        float& sample = string[at];
        const float end = 1 - static_cast<float>(i) / static_cast<float>(count);
        // The last eighth fades to nothing, so that a string cut short doesn't click.
        out[begin + i] += sample * layer.m_fVolume * std::min(end * 8, 1.0f);
        const float dull = sample + (before - sample) * mix;
        before = sample;
        passed = mixedBefore + (dull - passed) * pass;
        mixedBefore = dull;
        // Written back after it was heard, so the duller sample is heard one round later.
        sample = passed * keep;
    }
}

// How the overtones of a struck body lie above its lowest; a bell hums below its note.
std::span<const float> OvertonesOf(EWave wave) {
    static constexpr float bar[] = {1, 2.756f, 5.404f, 8.933f, 13.34f, 18.64f};
    static constexpr float bell[] = {0.5f, 1, 1.19f, 1.5f, 2, 2.51f, 2.66f, 3.01f, 4.1f, 5.4f};
    static constexpr float skin[] = {1, 1.594f, 2.136f, 2.296f, 2.653f, 2.918f, 3.5f};
    if (wave == EWave::Bar) return bar;
    if (wave == EWave::Bell) return bell;
    return skin;
}

// Each overtone by itself, as two that beat against each other: no body is quite even.
void AddStruck(Samples& out, const Layer& layer, size_t begin, size_t count, std::minstd_rand& random) {
    for (const float overtone : OvertonesOf(layer.m_eWave)) {
        // An overtone at 2.756 with a damp of 0.7 lasts 0.49 of the length, and with a soft of 0.5
        // has 0.6 of the volume before chance takes its part.
        const float ends = layer.m_fLength * std::pow(overtone, -layer.m_fDamp);  // 60 dB softer then
        const float volume = layer.m_fVolume * std::pow(overtone, -layer.m_fSoft) * Between(random, 0.5f, 1);
        // One lies a little below and one a little above. Around 440 Hz they are at most 3.5 Hz
        // apart, which is heard as a slow swell.
        for (const float beats : {Between(random, 0.996f, 1), Between(random, 1, 1.004f)}) {
            const float turn = 2 * kPi * layer.m_fFrom * overtone * beats / kSampleRate;
            // Too near half the sample rate, beyond which a pitch would fold back down as a false
            // one.
            if (turn > 0.9f * kPi) continue;
            const float keep = std::exp(-6.9f / (ends * kSampleRate));
            // Each sample follows from the two before it, which gives a fading sine without
            // calling sin in the loop. It starts at sin(turn) after a 0, and the halved volume
            // lets both of the pair add up to the whole.
            const float next = 2 * keep * std::cos(turn), last = keep * keep;
            float before = 0, now = volume / 2 * std::sin(turn);
            for (size_t i = 0; i < count; ++i) {
                out[begin + i] += now;
                before = std::exchange(now, next * now - last * before);
            }
        }
    }
}

// Lets through what lies near one pitch.
struct Resonance {
    Resonance(const Layer& layer, size_t index) {
        const float pitch = layer.m_pFormants[index], width = pitch / layer.m_fNarrow;
        // A formant at 700 Hz with a narrow of 8 is 87.5 Hz wide. The limit of 0.45 keeps the
        // pitch below half the sample rate.
        const float turn = 2 * kPi * std::min(pitch / kSampleRate, 0.45f), keep = std::exp(-kPi * width / kSampleRate);
        m_fNext = 2 * keep * std::cos(turn);
        m_fLast = keep * keep;
        // The first factors bring the gain at the pitch itself to 1, however narrow it is. The
        // last halves it with each index: 1, 1/2, 1/4, which is why the strongest formant has to
        // come first.
        m_fGain =
            (1 - keep) * std::sqrt(1 - 2 * keep * std::cos(2 * turn) + keep * keep) / static_cast<float>(1 << index);
        if (layer.m_eWave == EWave::Noise) m_fGain *= std::sqrt(kSampleRate / (kPi * width));  // as loud as before
    }
    float Pass(float sample) {
        // The new value is worked out from both old ones before exchange moves them along.
        m_fBefore = std::exchange(m_fNow, sample * m_fGain + m_fNext * m_fNow - m_fLast * m_fBefore);
        return m_fNow;
    }
    float m_fNext, m_fLast, m_fGain, m_fNow = 0, m_fBefore = 0;
};

// Cuts both parts to whole samples separately, so that AddLayer gets the same count wherever a
// layer begins. Synthesize takes the clip's length from here before any sample exists.
size_t EndOf(const Layer& layer) {
    return static_cast<size_t>(layer.m_fAt * kSampleRate) + static_cast<size_t>(layer.m_fLength * kSampleRate);
}

// Adds to what is already there and only ever lengthens the buffer, so layers may overlap and come
// in any order of time.
void AddLayer(Samples& out, const Layer& layer, std::minstd_rand& random) {
    const auto begin = static_cast<size_t>(layer.m_fAt * kSampleRate);
    const size_t count = EndOf(layer) - begin;
    if (out.size() < begin + count) out.resize(begin + count);
    // Strings and struck bodies fade by themselves; glide, filters, formants, vibrato, roughness,
    // attack, hold and fade don't reach them.
    if (layer.m_eWave == EWave::Pluck) return AddPluck(out, layer, begin, count, random);
    if (layer.m_eWave >= EWave::Bar) return AddStruck(out, layer, begin, count, random);

    std::vector<Resonance> resonances;
    for (size_t i = 0; i < layer.m_pFormants.size(); ++i) resonances.emplace_back(layer, i);
    std::uniform_real_distribution<float> noise(-1, 1);
    const float to = layer.m_fTo > 0 ? layer.m_fTo : layer.m_fFrom;
    // The share of the way a smoothed value moves towards its input with each sample: near 1 for a
    // high limit, 0 for a limit of 0.
    const float low = 1 - std::exp(-2 * kPi * layer.m_fLow / kSampleRate);
    const float high = 1 - std::exp(-2 * kPi * layer.m_fHigh / kSampleRate);
    float phase = 0, smooth = 0, slow = 0, unrest = 0;
    for (size_t i = 0; i < count; ++i) {
        const float time = static_cast<float>(i) / kSampleRate;
        const float part = time / layer.m_fLength;
        // Noise smoothed this much keeps little of its strength; the factor 20 brings its usual
        // swing back to about 0.75. Drawn only for rough layers, so the others use up no chance
        // for it.
        if (layer.m_fRough > 0) unrest += (noise(random) * 20 - unrest) * 0.0085f;  // some thirty times a second
        // Glides by equal ratios, as the ear hears pitch: half way from 900 to 600 Hz it is at
        // 735, not 750.
        float pitch = to == layer.m_fFrom ? to : layer.m_fFrom * std::pow(to / layer.m_fFrom, part);
        if (layer.m_fVibrato > 0) pitch *= 1 + layer.m_fVibrato * std::sin(time * 10 * kPi);
        pitch *= 1 + 0.1f * layer.m_fRough * unrest;
        // Added up step by step, because the pitch changes: working the phase out from the time
        // would make it jump. Only the fraction is kept, as WaveAt needs, and it stays precise in
        // a long sound.
        phase += pitch / kSampleRate;
        phase -= std::floor(phase);
        const float raw = layer.m_eWave == EWave::Noise ? noise(random) : WaveAt(layer.m_eWave, phase);
        smooth += (raw - smooth) * low;
        slow += (smooth - slow) * high;
        // What is left after taking the slow part away lies above `high`.
        float sample = smooth - (layer.m_fHigh > 0 ? slow : 0);
        if (!resonances.empty()) {
            const float source = std::exchange(sample, 0.0f);
            // The formants hear the same source side by side. One after the other they would leave
            // almost nothing.
            for (Resonance& resonance : resonances) sample += resonance.Pass(source);
        }
        // 0 until attack and hold are over, then up to 1 at the end. With a length of 0.2 and an
        // attack of 0.002, time 0.101 gives 0.5, and a fade of 2 makes that a loudness of 0.25.
        // The lower limit avoids a division by zero when attack and hold fill the length.
        const float fading = std::max(time - layer.m_fAttack - layer.m_fHold, 0.0f) /
                             std::max(layer.m_fLength - layer.m_fAttack - layer.m_fHold, 1e-3f);
        const float loudness = std::min(time / std::max(layer.m_fAttack, 1e-4f), 1.0f) *
                               std::pow(std::max(1 - fading, 0.0f), layer.m_fFade) *
                               std::max(1 + layer.m_fRough * unrest, 0.0f);
        out[begin + i] += sample * loudness * layer.m_fVolume;
    }
}

// "C#5/2": its pitch; 0 for a rest.
float PitchOf(const std::string& note, const Value& place) {
    if (note == ".") return 0;
    static constexpr int kSteps[] = {9, 11, 0, 2, 4, 5, 7};  // A to G above C
    if (note.size() < 2 || note[0] < 'A' || note[0] > 'G') place.Fail("'" + note + "' is no note");
    int step = kSteps[note[0] - 'A'];
    size_t at = 1;
    if (note[at] == '#') ++step, ++at;
    if (note[at] == 'b') --step, ++at;
    // "C#" ends here; reading one past the end of a string above gives a zero character, and the
    // -1 makes it fail below.
    const int octave = at < note.size() ? note[at] - '0' : -1;
    if (octave < 0 || octave > 8) place.Fail("'" + note + "' has no octave");
    return 440 * std::pow(2.0f, static_cast<float>(step - 9 + (octave - 4) * 12) / 12);
}

// What Play needs and nothing else: it holds no reference to the table it was read from. The
// length is in samples.
struct Recipe {
    std::vector<Layer> m_pLayers;
    size_t m_iLength = 0;
    bool m_bLoops = false;  // what sounds on beyond its end is heard at its beginning
    float m_fRoom = 0;
};

// "[C4 E4]x3" as "C4 E4 C4 E4 C4 E4", also within another.
std::string Unfold(std::string score, const Value& place) {
    for (size_t end = score.find(']'); end != std::string::npos; end = score.find(']')) {
        // The first ']' and the nearest '[' before it enclose no other brackets, so the innermost
        // pair goes first and each round removes one pair. "[C4 [E4 G4]x2]x2" first becomes "[C4
        // E4 G4 E4 G4 ]x2".
        const size_t begin = score.rfind('[', end);
        if (begin == std::string::npos || end + 2 >= score.size() || score[end + 1] != 'x') {
            place.Fail("what repeats is written [C4 E4]x3");
        }
        std::string repeated;
        // The count is a single digit; 0 drops the passage. The space keeps the last note of one
        // copy apart from the first of the next.
        for (int i = score[end + 2] - '0'; i > 0; --i) repeated += score.substr(begin + 1, end - begin - 1) + ' ';
        score.replace(begin, end + 3 - begin, repeated);
    }
    return score;
}

// Answers where its last beat ends. No player is quite even: a little late, a little softer.
float ReadScore(Layer voice, float beat, const Value& place, std::minstd_rand& random, std::vector<Layer>& layers) {
    constexpr float kLate = 0.012f, kSofter = 0.72f;
    std::istringstream score(Unfold(voice.m_sScore, place));
    std::string word;
    const float volume = voice.m_fVolume;
    float at = voice.m_fAt;
    // Holds until another "/" changes it: "A4/2 C5 [E5 .]x2 D5/4" lasts 2 + 2 + 4 * 2 + 4 = 16
    // beats.
    float beats = 1;
    while (score >> word) {
        const size_t slash = word.find('/');
        if (slash != std::string::npos) beats = std::stof(word.substr(slash + 1));
        const float pitch = PitchOf(word.substr(0, slash), place);
        if (pitch > 0) {
            // The delay goes into the note and not into `at`, so it doesn't add up and the voices
            // stay together.
            voice.m_fAt = at + Between(random, 0, kLate);
            voice.m_fFrom = pitch;
            // A little longer than its beats, so that it runs into the next note.
            voice.m_fLength = beats * beat * 1.05f + voice.m_fRing;
            voice.m_fVolume = volume * Between(random, kSofter, 1);
            layers.push_back(voice);
        }
        at += beats * beat;
    }
    return at;
}

// What walls send back, again and again and ever duller. A loop was heard before it begins.
void AddRoom(Samples& samples, const Recipe& recipe) {
    // All are primes, so echoes of different ways seldom fall together, which would sound like a
    // pipe.
    constexpr std::array<size_t, 8> kWays{601, 677, 751, 829, 911, 997, 1087, 1181};  // in samples
    constexpr size_t kSilent = 2 * kSampleRate;                                       // after that
    constexpr float kBack = 0.8f, kDull = 0.45f;
    const size_t before = recipe.m_bLoops ? std::min(samples.size(), kSilent) : 0;
    // Kept apart from the samples until the end, so that each way hears the dry sound and not the
    // echoes of the others.
    Samples room(samples.size());
    for (const size_t way : kWays) {
        Samples walls(way);
        size_t at = 0;
        float dull = 0;
        // Answers what was sent `way` samples ago and stores the new sample with a duller, softer
        // copy of it. A lone 1 comes back as 1 after 601 samples and as 0.8 * 0.55 = 0.44 after
        // 1202. kBack has to stay below 1 for echoes to die away.
        const auto send = [&](float sample) {
            const float back = walls[at];
            dull = back + (dull - back) * kDull;
            walls[at] = sample + dull * kBack;
            if (++at == way) at = 0;
            return back;
        };
        // Only fills the walls with the end of the loop; the answers are dropped. Without it the
        // echoes would break off at every return to the beginning.
        for (size_t i = samples.size() - before; i < samples.size(); ++i) send(samples[i]);
        for (size_t i = 0; i < samples.size(); ++i) room[i] += send(samples[i]);
    }
    for (size_t i = 0; i < samples.size(); ++i) samples[i] += room[i] * recipe.m_fRoom / kWays.size();
}

// Takes the generator by value, so the same recipe gives the same samples however often it is
// played.
AudioClip::Samples Play(const Recipe& recipe, std::minstd_rand random) {
    Samples samples;
    for (const Layer& layer : recipe.m_pLayers) AddLayer(samples, layer, random);
    if (recipe.m_bLoops) {
        // Has to come before the resize, which cuts off the overhang. In a loop of 1000 samples,
        // sample 1003 is added to sample 3.
        for (size_t i = recipe.m_iLength; i < samples.size(); ++i) samples[i % recipe.m_iLength] += samples[i];
    }
    samples.resize(recipe.m_iLength);
    if (recipe.m_fRoom > 0) AddRoom(samples, recipe);
    AudioClip::Samples result;
    result.reserve(samples.size());
    for (const float sample : samples) {
        // tanh stays within -1 and 1, so the result fits 16 bits however many layers add up. A
        // sample of 1 becomes about 24370.
        result.push_back(static_cast<int16_t>(std::tanh(sample) * 32000));  // soft at the limit
    }
    return result;
}

// m_pByPath points into m_pFiles, whose values must therefore stay where they are. m_pMade also
// holds nulls, for paths that gave no clip.
struct Recipes {
    std::vector<Value> m_pFiles;  // keep the recipes alive
    std::map<std::string, std::pair<const Value*, int>, std::less<>> m_pByPath;
    std::map<std::string, std::shared_ptr<const AudioClip>, std::less<>> m_pMade;
};

// A recipe with variants answers only to its numbered paths, and the number goes on to Synthesize.
// Of two recipes for one path, the one added later stays.
void AddRecipes(const Value& file, Recipes& recipes) {
    for (const auto& [path, recipe] : file.Members()) {
        const int variants = recipe.Find("variants") ? recipe["variants"].ToInt() : 0;
        if (variants == 0) recipes.m_pByPath[path] = {&recipe, 0};
        for (int i = 0; i < variants; ++i) recipes.m_pByPath[path + std::to_string(i)] = {&recipe, i};
    }
}

Recipes& AllRecipes() {
    static Recipes* recipes = [] {
        auto* read = new Recipes;
        const std::string folder = AssetFolder() + "/sounds";
        if (!std::filesystem::exists(folder)) return read;
        std::vector<std::string> paths;
        for (const auto& entry : std::filesystem::directory_iterator(folder)) paths.push_back(entry.path().string());
        // A directory comes in no fixed order; sorted, the same file wins each time when two name
        // the same path.
        std::ranges::sort(paths);
        // m_pByPath keeps pointers into these values, so the vector must not move them as it
        // grows.
        read->m_pFiles.reserve(paths.size());
        for (const std::string& path : paths) {
            Guard("sounds", [&] { AddRecipes(read->m_pFiles.emplace_back(Value::Load(path)), *read); });
        }
        return read;
    }();
    return *recipes;
}

}  // namespace

AudioClip Synthesize(const Value& recipe, std::string_view path, int variant) {
    // Seeded by the path alone, so a sound stays the same when others are added, and variants
    // differ by their numbers. The last bit keeps the seed from being 0.
    std::minstd_rand random(static_cast<unsigned>(std::hash<std::string_view>()(path) | 1));
    Reader reader;
    Recipe read;
    const bool isMusic = recipe.Find("voices") != nullptr;
    // A recipe has one of three shapes: a table with voices, a bare list of layers, or a table
    // with layers.
    const Value& layers = isMusic ? recipe["voices"] : recipe.IsList() ? recipe : recipe["layers"];
    const float beat = isMusic ? 60 / recipe["tempo"].ToFloat() : 0;
    const float tail = isMusic && recipe.Find("tail") ? recipe["tail"].ToFloat() : 0;
    float end = 0;
    for (const Value& entry : layers.Items()) {
        Layer layer;
        FieldsOf<Layer>().Read(&layer, entry, reader, "a sound");
        if (layer.m_fLength <= 0 || layer.m_fLength > 60) entry.Fail("a length is 0 to 60 seconds");
        if (isMusic) {
            end = std::max(end, ReadScore(layer, beat, entry, random, read.m_pLayers));
            continue;
        }
        // Variant 0 keeps the pitches and length as written; the others move both by up to 8
        // percent, each by a draw of its own.
        if (variant > 0) {
            layer.Shift(Between(random, 0.92f, 1.08f));
            layer.m_fLength *= Between(random, 0.92f, 1.08f);
        }
        for (int i = 0; i < layer.m_iTimes; ++i) {
            Layer& one = read.m_pLayers.emplace_back(layer);
            // A single one stays exactly as written; only a crowd is scattered.
            if (layer.m_iTimes == 1) break;
            const float late = Between(random, 0, 1);
            one.m_fAt += late * layer.m_fOver;
            // Later ones are softer: at the very end of `over`, 0.4 of what chance gave.
            one.m_fVolume *= Between(random, 0.2f, 1) * (1 - late * 0.6f);
            one.Shift(Between(random, 0.75f, 1.3f));
        }
    }
    for (const Layer& layer : read.m_pLayers) read.m_iLength = std::max(read.m_iLength, EndOf(layer));
    // The score decides here, not the last sound: notes that ring beyond it are folded back in a
    // loop, or cut off after the tail.
    if (isMusic) read.m_iLength = static_cast<size_t>((end + tail) * kSampleRate);
    read.m_bLoops = isMusic && tail == 0;
    if (!recipe.IsList() && recipe.Find("room")) read.m_fRoom = recipe["room"].ToFloat();
    AudioClip clip;
    clip.m_sPath = path;
    clip.m_iLength = read.m_iLength;
    clip.m_bVaries = !recipe.IsList() && recipe.Find("variants");
    // Carries its own recipe and the generator as the reading left it, so it can run later and in
    // another thread.
    clip.m_pMake = [read = std::move(read), random] { return Play(read, random); };
    return clip;
}

// Shared by the clip and the job in the background. The samples may be read only once the flag is
// set.
struct AudioClip::Making {
    Samples m_pSamples;
    std::atomic<bool> m_bIsDone = false;
};

// The first call starts the work and, like later ones, answers null until it is done, so callers
// ask again. A clip without m_pMake ends up with empty samples.
const AudioClip::Samples* AudioClip::Find() const {
    if (!m_pMaking) {
        m_pMaking = std::make_shared<Making>();
        // The job holds its own share of the result and its own copy of the function, so the clip
        // may go away meanwhile.
        RunInBackground([making = m_pMaking, make = m_pMake] {
            if (make) making->m_pSamples = make();
            // Must come last: whoever sees the flag also sees the finished samples.
            making->m_bIsDone = true;
        });
    }
    return m_pMaking->m_bIsDone ? &m_pMaking->m_pSamples : nullptr;
}

std::shared_ptr<const AudioClip> FindAudioClip(std::string_view path) {
    Recipes& recipes = AllRecipes();
    const auto made = recipes.m_pMade.find(path);
    if (made != recipes.m_pMade.end()) return made->second;
    std::shared_ptr<const AudioClip> clip;
    if (const auto found = recipes.m_pByPath.find(path); found != recipes.m_pByPath.end()) {
        Guard("sound", [&] {
            clip = std::make_shared<const AudioClip>(Synthesize(*found->second.first, path, found->second.second));
        });
    }
    // A null is kept as well, so an unknown or failing path is not tried again at each call.
    return recipes.m_pMade.emplace(path, clip).first->second;
}

// A path of its own comes first; otherwise numbers are tried from 0 to the first gap. "Sound/Chop"
// with five variants gives Chop0 to Chop4 and stops at Chop5.
std::vector<std::shared_ptr<const AudioClip>> FindAudioClips(const std::string& path) {
    if (auto clip = FindAudioClip(path)) return {std::move(clip)};
    std::vector<std::shared_ptr<const AudioClip>> variants;
    while (auto clip = FindAudioClip(path + std::to_string(variants.size()))) variants.push_back(std::move(clip));
    return variants;
}

std::vector<std::string> CheckSounds(const std::string& file) {
    std::vector<std::string> errors;
    try {
        const Value sounds = Value::Load(file);
        for (const auto& [path, recipe] : sounds.Members()) {
            // Caught for each sound, so that one error doesn't hide those after it.
            try {
                if (Synthesize(recipe, path, 0).m_iLength == 0) recipe.Fail(path + " is silent");
                // Without variants one clip is expected. A recipe with five finds only one if
                // another sound has the bare path, and six if another is called by the next
                // number.
                const int variants = recipe.Find("variants") ? recipe["variants"].ToInt() : 1;
                const bool isAlone = std::ssize(FindAudioClips(path)) == variants;
                if (!isAlone) recipe.Fail("another sound is called " + path + " too");
            } catch (const std::exception& error) {
                errors.push_back(error.what());
            }
        }
    } catch (const std::exception& error) {
        errors.push_back(error.what());
    }
    return errors;
}

}  // namespace brakken
