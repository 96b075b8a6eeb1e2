// A movement, read from its keys and kept as finished poses.
#pragma once

#include "engine/animation/Rig.h"

#include <string>
#include <vector>

namespace brakken {

struct ClipEvent {
    float m_fAt;  // part of the clip, 0 to 1
    int m_iValue;
};

struct Clip {
    static constexpr float kFramesPerSecond = 30;

    std::string m_sName;
    float m_fLength = 0;  // seconds
    float m_fPace = 1;    // the value of its state's speed parameter at which it runs as written
    bool m_bLoops = false;
    bool m_bGrounded = true;  // the lowest part of the body touches the ground
    bool m_bSpins = false;    // turns go past half a circle
    bool m_bWalks = false;    // the legs join only while the figure stands still
    BoneMask m_iBones = 0;    // those it moves
    Vec3 m_vCovers{0};        // the ground that a cycle's steps cover
    int m_iFrames = 0;
    std::vector<Quat> m_pTurns;        // all bones of the first frame, then of the second ...
    std::vector<Vec3> m_pShifts;       // of bone 0, from its place at rest
    std::vector<ClipEvent> m_pEvents;  // in order
};

// assets/clips/RIG/NAME.yaml, read once; none when there is no such file. Fails with a ContentError.
//
//     cycle: 1.1          # repeats; keys stand at parts of this many seconds
//     mirrored: true      # the second half is the mirror image of the first
//     keys:
//       0: Hips 0/6, Chest 3/-10, AL 22/0/8
//       0.25: stand, TL 2, SL 4
//     events: {0.3: 4}
//
// `like: OTHER` takes another clip with other events, pace or length in use, `mirrors: OTHER` its mirror image.
// Without `cycle` the clip plays once, its keys stand at seconds, and the last one ends it. A key is a list of turns
// "bone x/y/z" (x first: lean forward, swing a hanging limb back); a pose of Poses.yaml may come first, else all bones
// that are not named are as in `stand`; "+x/y/z" adds to it. Beside bones:
//     Body     turns the whole body about the hips        Shift    moves it, in cm
//     RightAt, LeftAt      puts that hand there, in cm from the ground below the figure
//     RightAlong, LeftAlong    where the thing in that hand points
//     Gap      puts the left hand this far up the shaft in the right one
//     RightElbow, LeftElbow    where the elbow points
//
// `walks: true` leaves the legs of a blow with the whole body to walking, while the figure walks.
//
// Legs that walk need no keys: feet stand still on the ground while the body passes over them.
//     steps:
//       covers: 0/0/120             # cm of a cycle
//       feet: {FootL: 0.25, FootR: 0.75}    # when the body is above them
//       stand: 0.6                  # share of the cycle that each of them stands
//       lift: 10                    # cm
//       heel: 30                    # its angle when the foot leaves the ground
//       toe: 15                     # and the toe's when it lands
const Clip* FindClip(const Rig& rig, const std::string& name);

}  // namespace brakken
