// Makes sounds from tables (assets/sounds/*.yaml):
//
//     Sound/Click:                                    # the path it answers to
//       - {wave: square, from: 900, to: 600, length: 0.05, volume: 0.4}
//     Sound/Chop:
//       variants: 5                                   # Sound/Chop0 to Sound/Chop4, each a little different
//       layers:
//         - {wave: noise, length: 0.12, low: 900, volume: 0.9}
//         - {wave: sine, from: 160, to: 80, length: 0.15, at: 0.01}
//     Music/Normal:
//       tempo: 92
//       voices:
//         - {wave: triangle, attack: 0.02, volume: 0.3, score: "A4/2 C5 E5 . D5/4"}   # note/beats, "." rests
#pragma once

#include "engine/sound/AudioClip.h"

namespace brakken {

class Value;

// Fails with a ContentError.
AudioClip Synthesize(const Value& recipe, std::string_view path, int variant);

}  // namespace brakken
