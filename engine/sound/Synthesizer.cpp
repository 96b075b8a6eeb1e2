#include "engine/sound/Synthesizer.h"

#include "engine/platform/Parallel.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/text/Value.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <filesystem>
#include <map>
#include <random>
#include <sstream>

namespace brakken {

namespace {

enum class EWave { Sine, Triangle, Saw, Square, Noise, Pluck };

std::span<const EnumEntry> EnumEntriesOf(EWave) {
    static constexpr EnumEntry entries[] = {{0, "sine"},   {1, "triangle"}, {2, "saw"},
                                            {3, "square"}, {4, "noise"},    {5, "pluck"}};
    return entries;
}

struct Layer {
    EWave m_eWave = EWave::Sine;
    float m_fFrom = 440, m_fTo = 0;     // pitch at begin and end; `to` 0: the same
    float m_fLow = 20000, m_fHigh = 0;  // what a filter lets through
    float m_fAt = 0, m_fLength = 0.2f;
    float m_fAttack = 0.002f, m_fHold = 0;  // then it fades to the end
    float m_fFade = 2;                      // 1 evenly, more: quickly at first
    float m_fVolume = 0.5f;
    float m_fVibrato = 0;  // part of the pitch, five times a second
    std::string m_sScore;

    static void Describe(Fields& f) {
        f("wave", &Layer::m_eWave);
        f("from", &Layer::m_fFrom);
        f("to", &Layer::m_fTo);
        f("low", &Layer::m_fLow);
        f("high", &Layer::m_fHigh);
        f("at", &Layer::m_fAt);
        f("length", &Layer::m_fLength);
        f("attack", &Layer::m_fAttack);
        f("hold", &Layer::m_fHold);
        f("fade", &Layer::m_fFade);
        f("volume", &Layer::m_fVolume);
        f("vibrato", &Layer::m_fVibrato);
        f("score", &Layer::m_sScore);
    }
};

struct Reader : ContentReader {
    Object* FindObject(const Value& path) override { path.Fail("a sound has no objects"); }
};

using Samples = std::vector<float>;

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

// A string: noise that runs round a loop and loses its edge.
void AddPluck(Samples& out, const Layer& layer, size_t begin, size_t count, std::minstd_rand& random) {
    std::uniform_real_distribution<float> noise(-1, 1);
    std::vector<float> string(static_cast<size_t>(std::max(kSampleRate / layer.m_fFrom, 2.0f)));
    for (float& sample : string) sample = noise(random);
    for (size_t i = 0; i < count && begin + i < out.size(); ++i) {
        float& sample = string[i % string.size()];
        const float next = string[(i + 1) % string.size()];
        const float left = 1 - static_cast<float>(i) / static_cast<float>(count);
        out[begin + i] += sample * layer.m_fVolume * std::min(left * 8, 1.0f);
        sample = (sample + next) * 0.498f;
    }
}

size_t EndOf(const Layer& layer) {
    return static_cast<size_t>(layer.m_fAt * kSampleRate) + static_cast<size_t>(layer.m_fLength * kSampleRate);
}

void AddLayer(Samples& out, const Layer& layer, std::minstd_rand& random) {
    const auto begin = static_cast<size_t>(layer.m_fAt * kSampleRate);
    const size_t count = EndOf(layer) - begin;
    if (out.size() < begin + count) out.resize(begin + count);
    if (layer.m_eWave == EWave::Pluck) return AddPluck(out, layer, begin, count, random);

    std::uniform_real_distribution<float> noise(-1, 1);
    const float to = layer.m_fTo > 0 ? layer.m_fTo : layer.m_fFrom;
    const float low = 1 - std::exp(-2 * kPi * layer.m_fLow / kSampleRate);
    const float high = 1 - std::exp(-2 * kPi * layer.m_fHigh / kSampleRate);
    float phase = 0, smooth = 0, slow = 0;
    for (size_t i = 0; i < count; ++i) {
        const float time = static_cast<float>(i) / kSampleRate;
        const float part = time / layer.m_fLength;
        float pitch = layer.m_fFrom * std::pow(to / layer.m_fFrom, part);
        pitch *= 1 + layer.m_fVibrato * std::sin(time * 10 * kPi);
        phase += pitch / kSampleRate;
        phase -= std::floor(phase);
        const float raw = layer.m_eWave == EWave::Noise ? noise(random) : WaveAt(layer.m_eWave, phase);
        smooth += (raw - smooth) * low;
        slow += (smooth - slow) * high;
        const float fading = std::max(time - layer.m_fAttack - layer.m_fHold, 0.0f) /
                             std::max(layer.m_fLength - layer.m_fAttack - layer.m_fHold, 1e-3f);
        const float loudness = std::min(time / std::max(layer.m_fAttack, 1e-4f), 1.0f) *
                               std::pow(std::max(1 - fading, 0.0f), layer.m_fFade);
        out[begin + i] += (smooth - (layer.m_fHigh > 0 ? slow : 0)) * loudness * layer.m_fVolume;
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
    const int octave = at < note.size() ? note[at] - '0' : -1;
    if (octave < 0 || octave > 8) place.Fail("'" + note + "' has no octave");
    return 440 * std::pow(2.0f, static_cast<float>(step - 9 + (octave - 4) * 12) / 12);
}

// What sounds one after the other or together. Music is cut where its last beat ends, so that it loops in time.
struct Voice {
    std::vector<Layer> m_pLayers;
    size_t m_iEnd = 0;  // none for a plain sound
};

Voice ReadScore(Layer voice, float beat, const Value& place) {
    Voice result;
    std::istringstream score(voice.m_sScore);
    std::string word;
    float at = voice.m_fAt;
    float beats = 1;
    while (score >> word) {
        const size_t slash = word.find('/');
        if (slash != std::string::npos) beats = std::stof(word.substr(slash + 1));
        const float pitch = PitchOf(word.substr(0, slash), place);
        if (pitch > 0) {
            voice.m_fAt = at;
            voice.m_fFrom = pitch;
            voice.m_fLength = beats * beat * 1.05f;
            result.m_pLayers.push_back(voice);
        }
        at += beats * beat;
    }
    result.m_iEnd = static_cast<size_t>(at * kSampleRate);
    return result;
}

size_t LengthOf(const std::vector<Voice>& voices) {
    size_t length = 0, end = 0;
    for (const Voice& voice : voices) {
        for (const Layer& layer : voice.m_pLayers) length = std::max(length, EndOf(layer));
        end = std::max(end, voice.m_iEnd);
    }
    return end > 0 ? end : length;
}

AudioClip::Samples Play(const std::vector<Voice>& voices, std::minstd_rand random) {
    Samples samples;
    for (const Voice& voice : voices) {
        for (const Layer& layer : voice.m_pLayers) AddLayer(samples, layer, random);
    }
    samples.resize(LengthOf(voices));
    AudioClip::Samples result;
    result.reserve(samples.size());
    for (const float sample : samples) {
        result.push_back(static_cast<int16_t>(std::tanh(sample) * 32000));  // soft at the limit
    }
    return result;
}

struct Recipes {
    std::vector<Value> m_pFiles;  // keep the recipes alive
    std::map<std::string, std::pair<const Value*, int>, std::less<>> m_pByPath;
    std::map<std::string, std::shared_ptr<const AudioClip>, std::less<>> m_pMade;
};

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
        std::ranges::sort(paths);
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
    std::minstd_rand random(static_cast<unsigned>(std::hash<std::string_view>()(path) | 1));
    std::uniform_real_distribution<float> change(0.92f, 1.08f);
    Reader reader;
    std::vector<Voice> voices;
    const bool isMusic = recipe.Find("voices") != nullptr;
    const Value& layers = isMusic ? recipe["voices"] : recipe.IsList() ? recipe : recipe["layers"];
    const float beat = isMusic ? 60 / recipe["tempo"].ToFloat() : 0;
    for (const Value& entry : layers.Items()) {
        Layer layer;
        FieldsOf<Layer>().Read(&layer, entry, reader, "a sound");
        if (layer.m_fLength <= 0 || layer.m_fLength > 60) entry.Fail("a length is 0 to 60 seconds");
        if (isMusic) {
            voices.push_back(ReadScore(layer, beat, entry));
            continue;
        }
        if (variant > 0) {
            layer.m_fFrom *= change(random);
            layer.m_fLength *= change(random);
        }
        voices.push_back({{layer}});
    }
    AudioClip clip;
    clip.m_sPath = path;
    clip.m_iLength = LengthOf(voices);
    clip.m_pMake = [voices = std::move(voices), random] { return Play(voices, random); };
    return clip;
}

struct AudioClip::Making {
    Samples m_pSamples;
    std::atomic<bool> m_bIsDone = false;
};

const AudioClip::Samples* AudioClip::Find() const {
    if (!m_pMaking) {
        m_pMaking = std::make_shared<Making>();
        RunInBackground([making = m_pMaking, make = m_pMake] {
            if (make) making->m_pSamples = make();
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
    return recipes.m_pMade.emplace(path, clip).first->second;
}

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
            try {
                if (Synthesize(recipe, path, 0).m_iLength == 0) recipe.Fail(path + " is silent");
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
