/*
 * Draws named signs as coverage, one byte a pixel, from path data on a square grid. DrawSign
 * splits a name such as "Sword.Dot" at the dot, finds the rows of the sign and has DrawParts lay
 * them one after the other onto a shared buffer. For each row an Outline turns the text into
 * curves, which FreeType fills, or strokes first, in a buffer of their own that is then blended
 * into the shared one.
 */
#include "engine/ui/Signs.h"

#include "engine/ui/FreeType.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <span>

namespace brakken {

namespace {

// Side of the square that the paths are drawn on, with y down. Turned parts may start beyond it: a
// sword tip at (12, -3) comes to about (22.6, 1.4) by a turn of 45 degrees.
constexpr float kGrid = 24;

// One stroke or filled outline, as path data. A negative stroke cuts a gap into what was drawn before.
struct Part {
    // Rows of one sign have to stand next to each other, as FindParts takes a single unbroken run.
    std::string_view m_sSign;
    std::string_view m_sPath;
    float m_fStroke = 0;  // 0 fills
    float m_fTurn = 0;    // degrees, clockwise about the middle
};

// Rows are painted from first to last. In the cannon, the barrel is filled, a stroke of -1.6 on a
// circle of radius 4.6 clears a band from 3.8 to 5.4, and the wheel of radius 3.8 then fills the
// middle, which leaves a gap around it.
constexpr Part kParts[] = {
    // Held items.
    {"Sword", "M12-1.5 14.2 2V14.2H9.8V2ZM6.6 15h10.8v2.3H6.6zM11 18h2v4h-2z", 0, 45},
    {"Sword", "M10.2 23.6a1.8 1.8 0 1 0 3.6 0a1.8 1.8 0 1 0 -3.6 0Z", 0, 45},
    {"Axe", "M11-0.5h2.2V24H11zM10 1.2 5.2-0.2 1.2 5.6 5.2 11.6L10 9.6zM14.2 3.4 17 4.4v3L14.2 8.4z", 0, 45},
    {"Hammer", "M5 0h14v7.6H5zM11 8.8h2.2V24H11z", 0, 45},
    {"Spear", "M12-3 15.4 3.6 12 8 8.6 3.6ZM11 9.4h2V26h-2z", 0, 45},
    {"Bow", "M3 5.5C13 5.2 18.8 11 18.5 21", 2.5f},
    {"Bow", "M3 5.5 18.5 21", 1},
    {"Bow", "M1.6 22.4 19 5", 2},
    {"Bow", "M23.4 .6 21.8 7.2 16.8 2.2Z"},
    {"Crossbow", "M2.4 8.4C4.4 4 8 2.4 12 2.4S19.6 4 21.6 8.4", 2.4f, 45},
    {"Crossbow", "M2.4 8.4 12 13.4 21.6 8.4", 1, 45},
    {"Crossbow", "M11 -1.5h2V25h-2zM14.4 16.6h2.4v2.2h-2.4z", 0, 45},
    {"Staff", "M11 9.6h2V26h-2zM9.4 3.4a2.6 2.6 0 1 0 5.2 0a2.6 2.6 0 1 0 -5.2 0Z", 0, 45},
    {"Staff", "M6.4 3.4A5.6 5.6 0 0 0 9.4 8.4M17.6 3.4A5.6 5.6 0 0 1 14.6 8.4", 1.9f, 45},
    {"Shield", "M12 1.6 20.6 4v7.4c0 5-3.4 8.6-8.6 11-5.2-2.4-8.6-6-8.6-11V4Z"},
    {"Pick",
     "M11 6.4h2.2V25H11zM1.2 7.6C5.4 0.6 18.6 0.6 22.8 7.6 18.4 4.9 15.4 4.9 13.4 4.9H10.6C8.6 4.9 5.6"
     " 4.9 1.2 7.6Z",
     0, 45},
    {"Throw", "M13.6 7a4 4 0 1 0 8 0a4 4 0 1 0 -8 0Z"},
    {"Throw",
     "M2.6 20.5C2.9 19.1 3.3 17.8 3.7 16.7M4.7 14.5C5.3 13.1 6 12 6.8 11.1M8.5 9.4C9.5 8.7 10.5 8.1 11.6"
     " 7.6",
     2.4f},
    {"Cannon", "M1.8 12.4 17.8 2.6 21.8 9.4 6.2 18.6Z"},
    {"Cannon", "M8.4 17.2a4.6 4.6 0 1 0 9.2 0a4.6 4.6 0 1 0 -9.2 0Z", -1.6f},
    {"Cannon", "M9.2 17.2a3.8 3.8 0 1 0 7.6 0a3.8 3.8 0 1 0 -7.6 0Z"},
    {"Hand",
     "M6.2 11.6V5.4a1.5 1.5 0 0 1 3 0V10h0.9V3.2a1.5 1.5 0 0 1 3 0V10h0.9V4.4a1.5 1.5 0 0 1 3 0V11h0.9"
     "V7.2a1.5 1.5 0 0 1 3 0V15c0 4.6-2.8 7.4-7 7.4-3.4 0-5.2-1.4-6.8-4.2L3 12.8c-0.9-1.7 1.1-3 2.3-1.7Z"},
    // Moves.
    {"Roll", "M19.8 12A7.8 7.8 0 1 1 15.6 5.1", 2.6f},
    {"Roll", "M13.6 1.2 20.4 5.6 13.8 9.6ZM9.1 12a2.9 2.9 0 1 0 5.8 0a2.9 2.9 0 1 0 -5.8 0Z"},
    {"Jump", "M12 2.2 19.6 10.6H15V16.4H9V10.6H4.4ZM4.4 18.8h15.2v2.6H4.4z"},
    {"Crouch", "M12 16.6 4.4 8.2H9V2.4h6v5.8h4.6ZM4.4 18.8h15.2v2.6H4.4z"},
    {"Eye",
     "M1 12C4.5 6.6 8 4.8 12 4.8S19.5 6.6 23 12C19.5 17.4 16 19.2 12 19.2S4.5 17.4 1 12ZM12 7.3a4.7 4.7 0"
     " 1 0 0 9.4a4.7 4.7 0 1 0 0-9.4ZM9.5 12a2.5 2.5 0 1 0 5 0a2.5 2.5 0 1 0 -5 0Z"},
    {"Horse",
     "M8.2 22 8.6 17.6 11.4 13.4 8.6 13 5.4 15.6 2.6 13.6 3.2 11 8.4 5.6 9.2 1.8 12 4C17.8 5 20.8 10"
     " 20.8 22ZM9.6 7.4a1.1 1.1 0 1 0 0 2.2a1.1 1.1 0 1 0 0-2.2Z"},
    {"Runner",
     "M12.2 3.8a2.8 2.8 0 1 0 5.6 0a2.8 2.8 0 1 0 -5.6 0ZM8 7.4 14.4 7.2 17 11 21 11.2V13.8L15.6 13.6"
     " 14 11.8 12.4 15 16.2 18V23.2H13.4V19.4L8.6 16 7 19.6H1.6V16.8H5.2L8.8 9.8 6 11.6V14.6H3.4V10Z"},
    // Places.
    {"Backpack", "M8.6 5V3.6A2 2 0 0 1 10.6 1.6h2.8a2 2 0 0 1 2 2V5", 2},
    {"Backpack",
     "M9.6 5h4.8a5.4 5.4 0 0 1 5.4 5.4V22.4H4.2V10.4A5.4 5.4 0 0 1 9.6 5ZM7.4 12.8V19.6H16.6V12.8ZM9"
     " 14.4H15V18H9ZM8 8.4V10H16V8.4ZM1 13h1.9v7.4H1zM21.1 13H23v7.4h-1.9z"},
    {"Quests", "M3.6 1.6h2.4v21H3.6zM7.2 2.8H21.4L17.4 8.6 21.4 14.4H7.2Z"},
    {"Party", "M5 7.2a4 4 0 1 0 8 0a4 4 0 1 0 -8 0ZM1.6 20.6C1.6 15.4 4.4 12.6 9 12.6S16.4 15.4 16.4 20.6Z"},
    {"Party", "M14.6 3.6a3.6 3.6 0 1 1 0.6 7.2M17 12.6c3.6 0.4 5.6 3 5.6 8h-4.2", 1.9f},
    {"Horn", "M13.4 6.6C13.4 13.2 9.6 17.6 2.2 18.4L3 21.8C15 21.8 21.8 14.8 21.8 6.6ZM12.2 1.8H23V5H12.2Z"},
    {"House",
     "M12 1.6 22.4 10.4 20.8 12.2 12 4.8 3.2 12.2 1.6 10.4ZM4.8 12.8 12 6.8 19.2 12.8V22H4.8ZM9.8 14.4"
     "V22h4.4V14.4Z"},
    {"Tower", "M3 3h3.6v2.6h3.6V3h3.6v2.6h3.6V3H21v7l-2 2v10h-4.6v-5a2.4 2.4 0 0 0-4.8 0v5H5V12l-2-2Z"},
    {"Leave", "M3 2h10.4v3.2H6.2v13.6h7.2V22H3zM15.4 6 22 12 15.4 18V13.8H9V10.2h6.4Z"},
    {"Teleport", "M4 22V11a8 8 0 0 1 16 0v11h-3V11a5 5 0 0 0-10 0v11ZM12 9.6 15.6 14H13.2v8H10.8V14H8.4Z"},
    {"Helmet", "M4 22V11a8 8 0 0 1 16 0v11h-5.4l-1.4-6.4V10.6h4V8.4H6.8v2.2h4v5L9.4 22Z"},
    {"Tag", "M2 2h10.4L22.4 12 12 22.4 2 12.4ZM7 4.8a2.2 2.2 0 1 0 0 4.4a2.2 2.2 0 1 0 0-4.4Z"},
    {"Chest",
     "M3 10.4V7.4A4.4 4.4 0 0 1 7.4 3h9.2A4.4 4.4 0 0 1 21 7.4v3h-6.6V9H9.6v1.4ZM3 12h6.6v2.6h4.8V12H21"
     "v8.6H3Z"},
    {"Anvil",
     "M7.4 4H22v3.2c-3.4 0-5.4 1.8-5.4 4.6 0 1.8 1.2 3 3 3.4V18H8.4v-2.8c2-0.6 3-1.8 3-3.6H9.6C5.2 11.6"
     " 2.4 9.4 2 5.6h5.4ZM6.8 19.4h14.4V22H6.8z"},
    {"Cards", "M2.2 7.8 7.4 4.6v12.2L4.8 18.2ZM8.8 3h6.4v17H8.8zM16.6 4.6l5.2 3.2-2.6 10.4-2.6-1.4z"},
    {"Settings",
     "M10.2 0.9h3.6l0.5 3 2.1 0.9 2.5-1.8 2.5 2.5-1.7 2.5 0.9 2.1 3 0.5v3.6l-3 0.5-0.9 2.1 1.7"
     " 2.5-2.5 2.5-2.5-1.8-2.1 0.9-0.5 3h-3.6l-0.5-3-2.1-0.9-2.5 1.8-2.5-2.5 1.8-2.5-0.9-2.1-3-0.5v-3.6l3-0.5"
     " 0.9-2.1L2.6 5.5l2.5-2.5 2.5 1.8 2.1-0.9ZM12 8.1a3.9 3.9 0 1 0 0 7.8a3.9 3.9 0 1 0 0-7.8Z"},
    // States.
    {"Alert", "M9.8 2h4.4l-0.8 13h-2.8zM9.6 19.6a2.4 2.4 0 1 0 4.8 0a2.4 2.4 0 1 0 -4.8 0Z"},
    {"Locked",
     "M2 2h6.6v2.8H4.8v3.8H2zM15.4 2H22v6.6h-2.8V4.8h-3.8zM2 15.4h2.8v3.8h3.8V22H2zM19.2 15.4H22V22"
     "h-6.6v-2.8h3.8zM9 12a3 3 0 1 0 6 0a3 3 0 1 0 -6 0Z"},
    {"Swords", "M11.96-3 13.896-0.008V16.536H15.92V18.648H13.016V23.928H10.904V18.648H8V16.536H10.024V-0.008Z", 0, 45},
    {"Swords",
     "M11.96-3 13.896-0.008V8.616H10.024V-0.008ZM10.024 15.304H13.896V16.536H15.92V18.648H13.016V23.928"
     "H10.904V18.648H8V16.536H10.024Z",
     0, -45},
    {"Skull",
     "M12 1.8c5.6 0 9.4 3.8 9.4 9 0 3.2-1.4 5.6-3.6 7v4.4H6.2v-4.4c-2.2-1.4-3.6-3.8-3.6-7 0-5.2 3.8-9"
     " 9.4-9ZM8 9.2a2.4 2.4 0 1 0 0 4.8a2.4 2.4 0 1 0 0-4.8ZM16 9.2a2.4 2.4 0 1 0 0 4.8a2.4 2.4 0 1 0 0-4.8Z"},
    {"Silenced", "M2.4 11.8C6.4 6.4 9.4 7 12 8.6 14.6 7 17.6 6.4 21.6 11.8 17.4 18.4 6.6 18.4 2.4 11.8Z"},
    {"Silenced", "M3.6 20.4 20.4 3.6", -5.4f},
    {"Silenced", "M3.6 20.4 20.4 3.6", 2.4f},
    {"PointingHand",
     "M8 13V3.2a1.7 1.7 0 0 1 3.4 0V9.8h0.9V8.6a1.5 1.5 0 0 1 3 0V10.4h0.9V9.4a1.4 1.4 0 0 1 2.8"
     " 0V11h0.8V10.6a1.3 1.3 0 0 1 2.6 0V15.4c0 4.4-3 7-7.2 7-3.2 0-5.2-1.2-6.8-4L4 13.8c-0.9-1.7 1.1-2.9 2.3-1.6Z"},
    {"Crosshair", "M12 4.2V7.8M12 16.2V19.8M4.2 12H7.8M16.2 12H19.8", 1},
    {"Crosshair", "M11.2 12a0.8 0.8 0 1 0 1.6 0a0.8 0.8 0 1 0 -1.6 0Z"},
    {"Aim", "M12 2.6V9.4M12 14.6V21.4M2.6 12H9.4M14.6 12H21.4", 0.9f},
    {"Aim", "M11.3 12a0.7 0.7 0 1 0 1.4 0a0.7 0.7 0 1 0 -1.4 0Z"},
    {"Arrow", "M12 2 20 22 12 17.4 4 22Z"},
    // Values.
    {"CoinMark", "M12 1.6a10.4 10.4 0 1 0 0 20.8a10.4 10.4 0 1 0 0-20.8ZM8.4 6.6h7.2v10.8L12 14.4l-3.6 3Z"},
    {"Ad", "M2 4.4h20v15.2H2ZM9.4 8v8l6.8-4Z"},
    {"CoinOrAd",
     "M0.4 12a5 5 0 1 0 10 0a5 5 0 1 0 -10 0ZM3.8 9.6h3.2v5L5.4 13.2 3.8 14.6ZM12.4 7.6h11.2v8.8H12.4"
     "ZM16.4 9.7v4.6l4-2.3Z"},
    {"Bun", "M4 13.6h16c-0.6 4.2-3 7-6 8.4H10c-3-1.4-5.4-4.2-6-8.4ZM5 12c0-4.6 2.6-8 7-8s7 3.4 7 8Z"},
    {"Cup", "M4 3h16l-1.6 9.4a6.4 6.4 0 0 1-4.8 5V19.4h3.6V22H6.8v-2.6h3.6v-2a6.4 6.4 0 0 1-4.8-5Z"},
    // Controls.
    {"Cross", "M5.2 3 12 9.8 18.8 3 21 5.2 14.2 12 21 18.8 18.8 21 12 14.2 5.2 21 3 18.8 9.8 12 3 5.2Z"},
    {"Left", "M15.8 3 18.2 5.4 11.6 12 18.2 18.6 15.8 21 6.8 12Z"},
    {"Right", "M8.2 3 5.8 5.4 12.4 12 5.8 18.6 8.2 21 17.2 12Z"},
    {"Up", "M3 15.8 5.4 18.2 12 11.6 18.6 18.2 21 15.8 12 6.8Z"},
    {"Down", "M3 8.2 5.4 5.8 12 12.4 18.6 5.8 21 8.2 12 17.2Z"},
    {"Plus", "M10.4 3.4h3.2v7h7v3.2h-7v7h-3.2v-7h-7v-3.2h7z"},
    {"Minus", "M3.4 10.4h17.2v3.2H3.4z"},
    {"Tick", "M2.8 12.6 5.2 10.2 9.8 14.8 19 5.6 21.4 8 9.8 19.6Z"},
    // Skills.
    {"Dash", "M10.4 4 22 12 10.4 20V15.2H6.6V8.8H10.4ZM2 8.8h2.8v6.4H2z"},
    {"Wave",
     "M17.6 1.6C24 8.6 24 15.4 17.6 22.4 19.6 15.4 19.6 8.6 17.6 1.6ZM11.2 4.4c5 5 5 10.2 0 15.2 1.4-5"
     " 1.4-10.2 0-15.2ZM5.2 7c3.4 3.4 3.4 6.6 0 10 0.9-3.4 0.9-6.6 0-10Z"},
    {"Meteor",
     "M1.8 16.4a5.8 5.8 0 1 0 11.6 0a5.8 5.8 0 1 0 -11.6 0ZM11.8 8.4 20.4 1 16 9.2ZM15.6 12.2 23 7.6"
     " 17.4 15.2ZM7 8.6 11.4 1.6 9.8 8.8Z"},
    {"Heal", "M9 2.4h6V9h6.6v6H15v6.6H9V15H2.4V9H9z"},
    {"Guard", "M1.6 12a10.4 10.4 0 1 0 20.8 0a10.4 10.4 0 1 0 -20.8 0Z", 2},
    {"Guard", "M12 5.6 17.2 7.1V11.6c0 3-2 5.2-5.2 6.6-3.2-1.4-5.2-3.6-5.2-6.6V7.1Z"},
    {"Bolt", "M14.6 1 4.4 13.4H11L8.6 23 19.6 9.8H12.8Z"},
    {"Paw",
     "M2.4 10a2.4 2.4 0 1 0 4.8 0a2.4 2.4 0 1 0 -4.8 0ZM7 5a2.6 2.6 0 1 0 5.2 0a2.6 2.6 0 1 0 -5.2 0ZM13.4"
     " 5.6a2.5 2.5 0 1 0 5 0a2.5 2.5 0 1 0 -5 0ZM17.6 11.4a2.3 2.3 0 1 0 4.6 0a2.3 2.3 0 1 0 -4.6 0ZM12 10.4c3.6 0"
     " 6.6 4.2 6.6 7.6 0 2.6-2.2 3.8-4 3.2-1.6-.6-3.6-.6-5.2 0-1.8.6-4-.6-4-3.2 0-3.4 3-7.6 6.6-7.6Z"},
    {"Wing",
     "M2 4.4C8.6 4.4 12 6 14.6 9.6 16 7.2 18.6 5.4 22.4 5.4 21.4 14 17.6 19.6 10.2 19.6 8.6 19.6 7.4 19.4"
     " 6.4 19L10 16.2C7.2 16 5.4 14.8 4.4 13L9 12.4C5.4 11 2.8 8.6 2 4.4Z"},
    {"Hourglass",
     "M4.6 1.6h14.8v2.6H4.6zM4.6 19.8h14.8v2.6H4.6zM6.4 5.7H17.6C17.6 9 15.2 10.4 13.4 12 15.2 13.6"
     " 17.6 15 17.6 18.3H6.4C6.4 15 8.8 13.6 10.6 12 8.8 10.4 6.4 9 6.4 5.7Z"},
    {"Clone", "M4 6a3.8 3.8 0 1 0 7.6 0a3.8 3.8 0 1 0 -7.6 0ZM1 18.4C1 13.8 3.4 11.2 7.8 11.2S14.6 13.8 14.6 18.4Z"},
    {"Clone", "M11.8 9.4a4 4 0 1 0 8 0a4 4 0 1 0 -8 0ZM8.6 22.4C8.6 17.4 11.2 14.8 15.8 14.8S23 17.4 23 22.4Z", -3},
    {"Clone", "M11.8 9.4a4 4 0 1 0 8 0a4 4 0 1 0 -8 0ZM8.6 22.4C8.6 17.4 11.2 14.8 15.8 14.8S23 17.4 23 22.4Z"},
    {"Mask",
     "M2 4.4 12 1.6 22 4.4V11c0 5.4-4 9.2-10 11.6C6 20.2 2 16.4 2 11ZM6 8.4 10.8 10.8V8.2ZM18 8.4 13.2"
     " 10.8V8.2ZM7 15.4H17L15.6 18H8.4Z"},
};

// Path data as a list of cubic curves, in pixels with y up.
class Outline {
public:
    Outline(std::string_view path, float turn, float scale, float margin, float height)
        : m_vTurn(std::cos(turn * kDegToRad), std::sin(turn * kDegToRad)),
          m_fScale(scale),
          m_fMargin(margin),
          m_fHeight(height) {
        Read(path);
        // A path of open lines has no Z at its end, so its last contour is recorded here.
        EndContour();
    }

    // The result only points into the vectors of this object: it is good as long as the Outline
    // lives, and moving it moves the stored points. Counts and indices are shorts, which limits a
    // path to 32767 points.
    FT_Outline Get() {
        FT_Outline outline{};
        outline.n_contours = static_cast<short>(m_iEnds.size());
        outline.n_points = static_cast<short>(m_vPoints.size());
        outline.points = m_vPoints.data();
        outline.tags = m_iTags.data();
        outline.contours = m_iEnds.data();
        // By the even-odd rule an inner contour is a hole whichever way it runs. Parts that
        // overlap and should both stay solid need rows of their own.
        outline.flags = FT_OUTLINE_EVEN_ODD_FILL;
        return outline;
    }

private:
    // A letter sets the command, and numbers without a new letter repeat it: "M3 5.5 18.5 21"
    // moves to (3, 5.5), then draws a line to (18.5, 21).
    void Read(std::string_view text) {
        char command = 0;
        while (!text.empty()) {
            const char next = text.front();
            if (next == ' ') {
                text.remove_prefix(1);
                continue;
            }
            if (std::isalpha(static_cast<unsigned char>(next))) {
                command = next;
                text.remove_prefix(1);
                if (command == 'Z' || command == 'z') EndContour();
                continue;
            }
            Step(command, text);
            if (command == 'M') command = 'L';  // further pairs are lines
        }
    }

    // Reads as far as a number can go, so "12-1.5" gives 12 and then -1.5. Only spaces are
    // skipped: a comma gives 0 and drops the rest. The flags of an arc need spaces, too, as "10"
    // would be ten.
    static float Number(std::string_view& text) {
        while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
        float value = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        text.remove_prefix(static_cast<size_t>(end - text.data()));
        if (error != std::errc()) text = {};
        return value;
    }

    void Step(char command, std::string_view& text) {
        const bool relative = std::islower(static_cast<unsigned char>(command));
        // Small letters count from the current point. It is taken once, before the numbers are
        // read, so all three points of a curve are relative to its start.
        const Vec2 from = relative ? m_vAt : Vec2(0);
        const auto point = [&] {
            // x has a statement of its own, since the order in which arguments are evaluated is
            // not fixed and y could be read first.
            const float x = Number(text);
            return from + Vec2(x, Number(text));
        };
        switch (std::toupper(command)) {
            case 'M': {
                EndContour();
                m_vAt = m_vStart = point();
                Add(m_vAt, FT_CURVE_TAG_ON);
                break;
            }
            case 'L':
                LineTo(point());
                break;
            case 'H':
                LineTo({from.x + Number(text), m_vAt.y});
                break;
            case 'V':
                LineTo({m_vAt.x, from.y + Number(text)});
                break;
            case 'C': {
                const Vec2 a = point(), b = point();
                CurveTo(a, b, point());
                break;
            }
            case 'S': {
                // The first handle mirrors the last one about the current point, which keeps the
                // curve smooth: at (12, 4.8) with the last handle at (8, 4.8) it is (16, 4.8).
                const Vec2 a = 2.0f * m_vAt - m_vHandle, b = point();
                CurveTo(a, b, point());
                break;
            }
            case 'A': {
                const float radius = Number(text);
                // The second radius and the tilt are read but dropped, so arcs are those of
                // circles, not of ellipses.
                Number(text);
                Number(text);
                const bool large = Number(text) != 0, clockwise = Number(text) != 0;
                ArcTo(radius, large, clockwise, point());
                break;
            }
            default:
                // An unknown command, or a number before the first one or after a Z: the rest is
                // dropped, or Read would never get on.
                text = {};
        }
    }

    void LineTo(const Vec2& to) {
        Add(to, FT_CURVE_TAG_ON);
        // With the handle on the point itself, an S right after a line has its first handle there,
        // too.
        m_vAt = m_vHandle = to;
    }
    void CurveTo(const Vec2& a, const Vec2& b, const Vec2& to) {
        Add(a, FT_CURVE_TAG_CUBIC);
        Add(b, FT_CURVE_TAG_CUBIC);
        Add(to, FT_CURVE_TAG_ON);
        m_vHandle = b;
        m_vAt = to;
    }
    // Finds the center on the line that halves the chord, then lays cubic curves along the circle.
    // With radius 8 from (4, 11) to (20, 11), half the chord is 8 and the center (12, 11).
    // Clockwise from angle pi to 0, the sweep of -pi becomes pi, and two curves pass over the top
    // at (12, 3).
    void ArcTo(float radius, bool large, bool clockwise, const Vec2& to) {
        const Vec2 half = (to - m_vAt) * 0.5f;
        const float length = glm::length(half);
        // An equal start and end would divide by zero below, so a full circle has to be given as
        // two halves.
        if (length < 1e-4f) return;
        // A radius too small for the chord grows to half of it, or the root would be of a negative
        // number.
        radius = std::max(radius, length);
        const float side = std::sqrt(radius * radius - length * length) * (large == clockwise ? -1.0f : 1.0f);
        const Vec2 center = m_vAt + half + Vec2(-half.y, half.x) / length * side;
        float from = std::atan2(m_vAt.y - center.y, m_vAt.x - center.x);
        float sweep = std::atan2(to.y - center.y, to.x - center.x) - from;
        // With y down, growing angles go clockwise; a full turn is added where the sign of the
        // sweep does not fit the flag.
        if (clockwise && sweep <= 0) sweep += 2 * kPi;
        if (!clockwise && sweep >= 0) sweep -= 2 * kPi;
        // A quarter circle a curve at most; the 0.01 keeps a half circle at two when rounding
        // makes it slightly more than pi.
        const int pieces = static_cast<int>(std::ceil(std::abs(sweep) / (kPi / 2) - 0.01f));
        const float step = sweep / static_cast<float>(pieces), handle = 4.0f / 3 * std::tan(step / 4) * radius;
        for (int i = 0; i < pieces; ++i, from += step) {
            const Vec2 a(std::cos(from), std::sin(from)), b(std::cos(from + step), std::sin(from + step));
            // The handles follow the tangents at both ends. Their length has the sign of the step,
            // so the same sums serve both directions.
            CurveTo(center + a * radius + Vec2(-a.y, a.x) * handle, center + b * radius - Vec2(-b.y, b.x) * handle,
                    center + b * radius);
        }
    }

    // Turns the point about the middle of the grid and stores it in 64ths of a pixel with y up, as
    // FreeType wants it. At scale 2, margin 2 and height 52, an unturned (12, 2) becomes (26, 46),
    // stored as (1664, 2944).
    void Add(const Vec2& point, int tag) {
        const Vec2 p = point - kGrid / 2;
        const Vec2 turned = Vec2(p.x * m_vTurn.x - p.y * m_vTurn.y, p.x * m_vTurn.y + p.y * m_vTurn.x) + kGrid / 2;
        m_vPoints.push_back({std::lround((m_fMargin + turned.x * m_fScale) * 64),
                             std::lround((m_fHeight - m_fMargin - turned.y * m_fScale) * 64)});
        m_iTags.push_back(static_cast<char>(tag));
    }
    // Records the last point as the end, but just once: a Z and the M behind it both call this
    // with no new point between. Relative commands after a Z count from the start again.
    void EndContour() {
        const auto last = static_cast<short>(m_vPoints.size() - 1);
        if (!m_vPoints.empty() && (m_iEnds.empty() || m_iEnds.back() != last)) m_iEnds.push_back(last);
        m_vAt = m_vStart;
    }

    Vec2 m_vTurn;
    float m_fScale, m_fMargin, m_fHeight;
    Vec2 m_vAt{0}, m_vHandle{0}, m_vStart{0};
    std::vector<FT_Vector> m_vPoints;
    std::vector<char> m_iTags;
    std::vector<short> m_iEnds;
};

// Traces the outline with a pen and fills the border of that trace. The contours count as open, so
// a line is not joined back to its start.
Coverage Stroke(FT_Outline& outline, float width, Int2 size) {
    FT_Stroker stroker = nullptr;
    FT_Stroker_New(FreeTypeLibrary(), &stroker);
    // FreeType takes the radius in 64ths of a pixel, so half the width times 64. The miter limit
    // is 4 in 16.16 fixed point.
    FT_Stroker_Set(stroker, std::lround(width * 32), FT_STROKER_LINECAP_BUTT, FT_STROKER_LINEJOIN_MITER_FIXED, 4 << 16);
    FT_Stroker_ParseOutline(stroker, &outline, true);
    FT_UInt points = 0, contours = 0;
    FT_Stroker_GetCounts(stroker, &points, &contours);
    FT_Outline stroked{};
    FT_Outline_New(FreeTypeLibrary(), points, static_cast<FT_Int>(contours), &stroked);
    // The new outline comes with its counts set to the full room, and the export appends behind
    // them, so they have to start from zero.
    stroked.n_points = stroked.n_contours = 0;
    FT_Stroker_Export(stroker, &stroked);
    FT_Stroker_Done(stroker);
    Coverage result = FillOutline(stroked, size);
    FT_Outline_Done(FreeTypeLibrary(), &stroked);
    return result;
}

// For an unknown name both ends of the run are the end of the table, and the span is empty.
std::span<const Part> FindParts(std::string_view name) {
    const auto* first =
        std::find_if(std::begin(kParts), std::end(kParts), [&](const Part& p) { return p.m_sSign == name; });
    const auto* last = std::find_if(first, std::end(kParts), [&](const Part& p) { return p.m_sSign != name; });
    return {first, last};
}

// Where a sign stands on the grid when a mark shares it: scale and shift.
struct Stand {
    float m_fScale = 1;
    Vec2 m_vShift{0};
};

void DrawParts(std::span<const Part> parts, const Stand& stand, int size, int margin, Coverage& to) {
    const float scale = static_cast<float>(size) / kGrid;
    // The shift moves within the margin; outlines are turned about the middle of the grid before.
    for (const Part& part : parts) {
        Outline outline(part.m_sPath, part.m_fTurn, scale * stand.m_fScale, static_cast<float>(margin),
                        static_cast<float>(to.m_vSize.y));
        FT_Outline curves = outline.Get();
        // Scaling starts at the upper left corner, so half of the free room brings a smaller sign
        // to the middle. At size 48 and scale 0.8 that is 4.8 pixels; a shift of -2.4 units, 4.8
        // pixels as well, takes it back to the corner.
        const float rest = static_cast<float>(size) * (1 - stand.m_fScale) / 2;
        FT_Outline_Translate(&curves, std::lround((rest + stand.m_vShift.x * scale) * 64),
                             std::lround((-rest - stand.m_vShift.y * scale) * 64));
        const float width = std::abs(part.m_fStroke) * scale * stand.m_fScale;
        const Coverage drawn = width > 0 ? Stroke(curves, width, to.m_vSize) : FillOutline(curves, to.m_vSize);
        for (size_t i = 0; i < drawn.m_pPixels.size(); ++i) {
            uint8_t& pixel = to.m_pPixels[i];
            const uint8_t covered = drawn.m_pPixels[i];
            // A cut keeps the uncovered share of the pixel. Otherwise the uncovered shares are
            // multiplied: 128 over 128 gives 255 - 127 * 127 / 255 = 192, so soft edges add up
            // without passing 255.
            pixel = part.m_fStroke < 0 ? static_cast<uint8_t>(pixel * (255 - covered) / 255)
                                       : static_cast<uint8_t>(255 - (255 - pixel) * (255 - covered) / 255);
        }
    }
}

// Lies in the lower right, from 15.4 to 22.6 both ways, over the corner of a sign that is drawn at
// 0.8 and ends at 19.2.
constexpr Part kDot[] = {{"", "M15.4 19a3.6 3.6 0 1 0 7.2 0a3.6 3.6 0 1 0 -7.2 0Z"}};
constexpr Part kRing[] = {{"", "M1.4 12a10.6 10.6 0 1 0 21.2 0a10.6 10.6 0 1 0 -21.2 0Z", 1.9f}};

}  // namespace

Coverage FillOutline(FT_Outline& outline, Int2 size) {
    // FreeType draws onto the buffer without clearing it, so it has to start as zeros.
    Coverage result{size, std::vector<uint8_t>(static_cast<size_t>(size.x * size.y))};
    FT_Bitmap bitmap{};
    bitmap.rows = static_cast<unsigned>(size.y);
    bitmap.width = static_cast<unsigned>(size.x);
    // A positive pitch puts the top row first in memory.
    bitmap.pitch = size.x;
    bitmap.buffer = result.m_pPixels.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Get_Bitmap(FreeTypeLibrary(), &outline, &bitmap);
    return result;
}

// Worth asking before DrawSign, which reports nothing: there an unknown sign comes out blank, and
// an unknown mark gives the plain sign.
bool IsSign(std::string_view name) {
    const size_t dot = name.find('.');
    const std::string_view mark = dot == std::string_view::npos ? "" : name.substr(dot + 1);
    return !FindParts(name.substr(0, dot)).empty() &&
           (mark.empty() || mark == "Dot" || mark == "Ring" || mark == "Twice");
}

Coverage DrawSign(std::string_view name, int size, int margin) {
    // The margin is added around the size, as room for strokes and tips that reach past the grid.
    const Int2 whole(size + 2 * margin);
    Coverage result{whole, std::vector<uint8_t>(static_cast<size_t>(whole.x * whole.y))};
    const size_t dot = name.find('.');
    const std::span<const Part> parts = FindParts(name.substr(0, dot));
    const std::string_view mark = dot == std::string_view::npos ? "" : name.substr(dot + 1);
    if (mark == "Dot") {
        DrawParts(parts, {0.8f, {-2.4f, -2.4f}}, size, margin, result);
        DrawParts(kDot, {}, size, margin, result);
    } else if (mark == "Ring") {
        DrawParts(parts, {0.62f}, size, margin, result);
        DrawParts(kRing, {}, size, margin, result);
    } else if (mark == "Twice") {
        // At 0.62 a copy is about 14.9 units wide; the shifts put one at 0.2 to 15 and the other
        // at 9 to 23.8 across, so both stay on the grid and overlap. Cuts of the second copy go
        // into the first, too.
        DrawParts(parts, {0.62f, {-4.4f, -4.2f}}, size, margin, result);
        DrawParts(parts, {0.62f, {4.4f, 4.2f}}, size, margin, result);
    } else {
        DrawParts(parts, {}, size, margin, result);
    }
    return result;
}

}  // namespace brakken
