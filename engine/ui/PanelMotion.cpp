/*
 * Plays the coming and going of a panel: Play sets the direction and length, Move counts m_fTime
 * up, and Show turns the time into an Appearance of the panel's Rectangle. Play hands the
 * component to KeepMoving, and Move answers false once the time has reached the length. A closed
 * panel stays faded out until OnDisabled puts it back at rest.
 */
#include "engine/ui/PanelMotion.h"

#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Operation.h"
#include "engine/ui/Rectangle.h"

namespace brakken {

namespace {

constexpr float kPennonDelay = 0.06f, kPennonTime = 0.16f;

struct Entrance {
    float m_fOpens, m_fCloses;  // seconds
};
// Indexed by EEntrance, so the order has to match.
constexpr Entrance kEntrances[] = {{0.14f, 0.1f}, {0.12f, 0.15f}, {0.35f, 0.1f}};

// Reaches the ground at 70 % of the time and springs up once by a tenth of the way.
float Fall(float t) {
    // The way grows with the square of the time: 0.25 at t = 0.35. After the landing u runs from 0
    // to 1, and the way dips to 0.9 at t = 0.85.
    if (t < 0.7f) return (t / 0.7f) * (t / 0.7f);
    const float u = (t - 0.7f) / 0.3f;
    return 1 - 0.4f * u * (1 - u);
}

}  // namespace

std::span<const EnumEntry> EnumEntriesOf(EEntrance) {
    static constexpr EnumEntry entries[] = {{0, "Card"}, {1, "Unfold"}, {2, "Fall"}};
    return entries;
}

void PanelMotion::Describe(Fields& f) {
    f("Entrance", &PanelMotion::m_eEntrance);
    f("Pennon", &PanelMotion::m_pPennon);
    f("PlaysAlone", &PanelMotion::m_bPlaysAlone);
}

void PanelMotion::OnEnabled() {  // else it stands at its place for one picture
    m_bIsInView = m_bPlaysAlone && GetObject().GetInParents<Canvas>() != nullptr;
    if (m_bIsInView) Play("Enable");
}

void PanelMotion::OnDisabled() {
    m_fTime = m_fLength = 0;
    m_bOpens = true;
    Show();
}

void PanelMotion::Update() {
    const bool isInView = GetObject().GetInParents<Canvas>() != nullptr;
    if (m_bPlaysAlone && isInView && !m_bIsInView) Play("Enable");
    m_bIsInView = isInView;
}

void PanelMotion::Play(std::string_view state) {
    const Entrance& entrance = kEntrances[static_cast<size_t>(m_eEntrance)];
    const bool opens = state != "Disable";
    if (!opens && !m_bOpens && IsPlaying()) return;  // impatient taps don't hold it up
    m_bOpens = opens;
    m_fTime = 0;
    m_fLength = m_bOpens ? entrance.m_fOpens : entrance.m_fCloses;
    // The pennon needs 0.06 + 0.16 = 0.22 seconds, longer than Card's 0.14; Fall keeps its 0.35.
    if (m_bOpens && m_pPennon) m_fLength = std::max(m_fLength, kPennonDelay + kPennonTime);
    Show();
    KeepMoving(*this);
}

bool PanelMotion::Move(float seconds) {
    m_fTime = std::min(m_fTime + seconds, m_fLength);
    Show();
    if (IsPlaying()) return true;
    if (!m_bOpens) Operation{"DisablePanel"}.Call({GetObject()});
    // Asked anew, as the operation may have called Play again. KeepMoving then found this still
    // listed, and false would drop it in mid-motion.
    return IsPlaying();
}

void PanelMotion::Show() {
    Rectangle* own = GetObject().GetComponent<Rectangle>();
    if (!own) return;
    Appearance appearance;
    const Entrance& entrance = kEntrances[static_cast<size_t>(m_eEntrance)];
    if (!m_bOpens) {
        appearance.m_fOpacity = 1 - Clamp01(m_fTime / entrance.m_fCloses);
    } else if (IsPlaying()) {
        const float t = Clamp01(m_fTime / entrance.m_fOpens), eased = EaseOut(t);
        switch (m_eEntrance) {
            case EEntrance::Card:
                appearance.m_vShift.y = -24 * (1 - eased);
                appearance.m_fOpacity = eased;
                break;
            case EEntrance::Unfold:
                appearance.m_vScale.x = std::max(eased, 0.01f);
                break;
            case EEntrance::Fall:
                appearance.m_vShift.y = 200 * (1 - Fall(t));
                break;
        }
    }
    own->SetAppearance(appearance);
    if (!m_pPennon) return;
    Appearance pennon;
    // Before the delay the share is negative and held at 0, so the pennon waits 30 units off.
    if (m_bOpens && IsPlaying())
        pennon.m_vShift.y = 30 * (1 - EaseOut(Clamp01((m_fTime - kPennonDelay) / kPennonTime)));
    m_pPennon->SetAppearance(pennon);
}

}  // namespace brakken
