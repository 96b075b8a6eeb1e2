// Sounds by path. They are synthesised from tables: see Synthesizer.h.
#pragma once

#include "engine/scene/Fields.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

inline constexpr int kSampleRate = 22050;

// Its length is known at once. What it sounds like is worked out on a worker thread when somebody is to hear it.
struct AudioClip {
    using Samples = std::vector<int16_t>;  // one channel

    std::string m_sPath;
    size_t m_iLength = 0;    // samples
    bool m_bVaries = false;  // no two of its kind sound quite alike
    std::function<Samples()> m_pMake;

    float Length() const { return static_cast<float>(m_iLength) / kSampleRate; }
    const Samples* Find() const;                // none while they are being made, which begins with the first question
    void Forget() const { m_pMaking.reset(); }  // they are made again for whoever asks again

private:
    struct Making;
    mutable std::shared_ptr<Making> m_pMaking;
};

// Made on first use and kept; none for an unknown path.
std::shared_ptr<const AudioClip> FindAudioClip(std::string_view path);
// That one, or else its variants "PATH0", "PATH1" and so on, as many as there are.
std::vector<std::shared_ptr<const AudioClip>> FindAudioClips(const std::string& path);
std::vector<std::string> CheckSounds(const std::string& file);  // what is wrong in a table of sounds

// A clip as an authored field is its path.
template <>
struct FieldTraits<std::shared_ptr<const AudioClip>> {
    static void Read(std::shared_ptr<const AudioClip>& field, const Value& value, ContentReader&) {
        field = FindAudioClip(value.Text());
        if (!field && !value.Text().empty()) value.Fail("there is no sound '" + value.Text() + "'");
    }
    static void Copy(std::shared_ptr<const AudioClip>& to, const std::shared_ptr<const AudioClip>& from,
                     const CopyMap&) {
        to = from;
    }
};

}  // namespace brakken
