// Makes sounds from tables (assets/sounds/*.yaml):
//
//     Sound/Click:                                    # the path it answers to
//       - {wave: square, from: 900, to: 600, length: 0.05, volume: 0.4}
//     Sound/Chop:
//       variants: 5                                   # Sound/Chop0 to Sound/Chop4, each a little different
//       layers:
//         - {wave: noise, length: 0.12, low: 900, volume: 0.9}
//         - {wave: sine, from: 160, to: 80, length: 0.15, at: 0.01}
//     Music/Normal:                                   # a loop; `tail: 1` instead ends it and lets it ring for a second
//       tempo: 92
//       room: 0.5                                     # how much comes back from walls
//       voices:
//         - {wave: triangle, attack: 0.02, volume: 0.3, score: "A4/2 C5 [E5 .]x2 D5/4"}   # note/beats, "." rests
//
// What is struck rings as it is built: `bar` (steel, wood), `bell` or `skin`, for `length` until it can't be heard.
// What has a mouth or a hollow body has formants: {wave: saw, from: 180, formants: [700, 1200, 2500]} says "ah", and
// noise through them knocks, smacks or swishes. Gravel, sparks and shards are many of one: {times: 12, over: 0.3}.
// Phones play nothing below 400 Hz: whatever matters needs something above.
#pragma once

#include "engine/sound/AudioClip.h"

namespace brakken {

class Value;

// Fails with a ContentError.
AudioClip Synthesize(const Value& recipe, std::string_view path, int variant);

}  // namespace brakken
