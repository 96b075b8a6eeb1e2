/*
 * Draws 120 snippets for 2.6 seconds without storing any: place, turn and colour follow from a
 * snippet's index and m_fAge. OnEnabled starts the age at 0 and joins KeepMoving; Move adds the
 * time, asks for a new drawing and returns false at the end.
 */
#include "game/player/menus/Confetti.h"

#include <cmath>
#include <cstdint>

namespace brakken {

namespace {

constexpr int kSnippets = 120;
constexpr float kSeconds = 2.6f;
constexpr Color kCloth[] = {
    {0.95f, 0.74f, 0.34f, 1}, {0.25f, 0.47f, 0.34f, 1}, {0.71f, 0.25f, 0.18f, 1}, {0.97f, 0.95f, 0.90f, 1}};

// 0 to 1, always the same for a snippet and a property.
float Chance(int snippet, int property) {
    // Properties must stay below 31, or a snippet would share numbers with the next one. The
    // product wraps, as unsigned numbers may.
    auto mixed = static_cast<uint32_t>(snippet * 31 + property) * 2654435761u;
    mixed ^= mixed >> 15;
    mixed *= 2246822519u;
    // The upper 24 bits fit a float exactly, so the result stays below 1.
    return static_cast<float>(mixed >> 8) / static_cast<float>(1u << 24);
}

}  // namespace

void Confetti::OnEnabled() {
    Graphic::OnEnabled();
    m_fAge = 0;
    KeepMoving(*this);
}

bool Confetti::Move(float seconds) {
    m_fAge += seconds;
    MarkDrawing();
    return m_fAge < kSeconds;
}

// They are thrown up from the lower edge, and air slows them until they sink at a steady pace.
void Confetti::Draw(Brush& brush, const Ground&) {
    constexpr float kDrag = 2.2f, kSink = 190;
    if (m_fAge >= kSeconds) return;
    const Vec2 size = brush.Whole().Size();
    // The way covered at a starting speed of 1 under drag; it levels off at 1 / 2.2, about 0.45.
    const float flown = (1 - std::exp(-kDrag * m_fAge)) / kDrag;
    for (int i = 0; i < kSnippets; ++i) {
        const float sideways = (Chance(i, 0) - 0.5f) * size.x * 1.9f, upwards = size.y * (1.2f + 1.6f * Chance(i, 1)),
                    sways = 14 * std::sin(m_fAge * (3 + 3 * Chance(i, 2)) + 6 * Chance(i, 3));
        // y grows downwards. The sinking part starts at nothing and nears 190 a second.
        const Vec2 place(size.x * (0.35f + 0.3f * Chance(i, 4)) + sideways * flown + sways,
                         size.y - upwards * flown + kSink * (m_fAge - flown));
        const float turned = std::abs(std::cos(m_fAge * (4 + 5 * Chance(i, 5)) + 6 * Chance(i, 6)));
        // Height swings between 2 and 20 as the snippet turns, so it never vanishes.
        const Vec2 half(6 + 4 * Chance(i, 7), 1 + 9 * turned);
        Color color = kCloth[i % 4];
        // Fades over the last half second: at 2.35 it is half clear.
        color.a = std::min((kSeconds - m_fAge) * 2, 1.0f);
        brush.Fill({place - half, place + half}, color);
    }
}

}  // namespace brakken
