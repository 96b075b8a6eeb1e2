/*
 * Turns a chosen unit into the place a role walks to or looks at. Start picks the unit, leaves a
 * callback with the role and draws the angles of the run; the callback leads to SetDestination,
 * which works out the place from where the unit and the role are at that moment. The period of the
 * run only settles when the task gives its answer.
 */
#include "game/world/ai/Steering.h"

#include "engine/scene/Random.h"
#include "game/bodies/characters/Role.h"

namespace brakken {

// The numbers have to match the order of the enumerators in FocusPart. The argument only selects
// this overload.
std::span<const EnumEntry> EnumEntriesOf(FocusPart) {
    static constexpr EnumEntry entries[] = {{0, "Head"}, {1, "Hip"}, {2, "SelfHead"}};
    return entries;
}

void SteerAction::Describe(Fields& f) {
    f("Mate", &SteerAction::m_Mate);
    f.Embed(&SteerAction::m_Run);
}

void SteerAction::Wake() {
    BaseAction::Wake();
    m_bMate = Read(m_Mate);
    m_Run.Wake(*this);
}

void SteerAction::Start() {
    // Has to come before SelectUnit: a call of Failure in there ends the run, and a later Begin
    // would start it again.
    m_Run.Begin();
    if (Unit* unit = SelectUnit()) m_pDestinationUnit = unit;
    // The role may keep this longer than the task lives, so it holds a Ref and does nothing once
    // the task is gone.
    Current() = [task = Ref<SteerAction>(this)] {
        if (SteerAction* living = task.Get()) living->SetDestination();
    };
    // Drawn once a start, so that the role keeps one course through the run and does not tremble.
    if (!m_bFixAngle) DrawAngles();
}

void SteerAction::Failure() {
    m_eResult = EStatus::Failure;
    m_Run.EndNow();
}

void MoveAction::Describe(Fields& f) {
    SteerAction::Describe(f);
    f("Angle", &MoveAction::m_Angle);
    f("ShakeAngle", &MoveAction::m_ShakeAngle);
}

void MoveAction::Wake() {
    SteerAction::Wake();
    m_fAngle = Read(m_Angle);
    m_fShakeAngle = Read(m_ShakeAngle);
    m_bFixAngle = m_fAngle == 0 && m_fShakeAngle == 0;
}

std::function<void()>& MoveAction::Current() {
    return m_pRole->m_pCalculateMovePos;
}

void MoveAction::DrawAngles() {
    // About the vertical axis: an angle of 180 with a shake of 10 gives something from 170 to 190.
    m_vFinalQuaternion = AngleAxis(m_fAngle + Random::Range(-m_fShakeAngle, m_fShakeAngle), {0, 1, 0});
}

void MoveAction::MoveTo(const Vec3& place) {
    const Vec3 from = m_pRole->LocalPosCache();
    // Turns the way and not the place, so the distance stays: for a role at the origin and a unit
    // at (0, 0, 5), 180 degrees give (0, 0, -5).
    m_pRole->m_vAIDestination = m_bFixAngle ? place : from + m_vFinalQuaternion * (place - from);
}

void MoveAction::SetDestination() {
    const Unit* unit = m_pDestinationUnit.Get();
    // After a failure the role keeps the destination it had.
    if (unit && m_eResult != EStatus::Failure) MoveTo(PlaceOf(*unit));
}

void FocusAction::Describe(Fields& f) {
    SteerAction::Describe(f);
    f("AngleX", &FocusAction::m_fAngleX);
    f("AngleY", &FocusAction::m_fAngleY);
    f("ShakeAngleX", &FocusAction::m_fShakeAngleX);
    f("ShakeAngleY", &FocusAction::m_fShakeAngleY);
    f("FocusPart", &FocusAction::m_eFocusPart);
}

void FocusAction::Wake() {
    SteerAction::Wake();
    m_bFixAngle = m_fAngleX == 0 && m_fAngleY == 0 && m_fShakeAngleX == 0 && m_fShakeAngleY == 0;
}

std::function<void()>& FocusAction::Current() {
    return m_pRole->m_pCalculateFocusPos;
}

// X turns sideways about the vertical axis. Y stays a bare number, because its axis, the role's
// left, turns with the role and is known only when Turned is called.
void FocusAction::DrawAngles() {
    m_fFinalAngleY = m_fAngleY + Random::Range(-m_fShakeAngleY, m_fShakeAngleY);
    m_vFinalXQuaternion = AngleAxis(m_fAngleX + Random::Range(-m_fShakeAngleX, m_fShakeAngleX), {0, 1, 0});
}

// First to the side, then up or down about the role's left.
Vec3 FocusAction::Turned(const Vec3& direction) const {
    if (m_bFixAngle) return direction;
    const Vec3 left = m_pRole->LocalQuaternionCache() * Vec3(-1, 0, 0);
    return AngleAxis(m_fFinalAngleY, left) * (m_vFinalXQuaternion * direction);
}

float FocusAction::AimHeight(const Unit& target) const {
    return m_eFocusPart == FocusPart::Head ? target.HeadHeight() : target.HipHeight();
}

void FocusAction::SetDestination() {
    const Unit* unit = m_pDestinationUnit.Get();
    if (!unit) return;
    const Vec3& from = m_pRole->LocalPosCache();
    // The step forward keeps the point off the role even when both stand on the same spot. The
    // height is added after turning, so the angles do not alter it.
    m_pRole->m_vAIFocusPos = from + Turned(unit->LocalPosCache() - from) + m_pRole->ForwardCache();
    m_pRole->m_vAIFocusPos.y += AimHeight(*unit);
}

void FocusQuiet::SetDestination() {
    const Unit* unit = m_pDestinationUnit.Get();
    if (!unit) return;
    const Vec3& from = m_pRole->LocalPosCache();
    const bool isOwnHeight = m_eFocusPart == FocusPart::SelfHead;
    // Head and Hip make no difference here: both use the unit's own focus offset.
    const float height = isOwnHeight ? m_pRole->HeadHeight() : unit->m_fFocusOffset;
    m_pRole->m_vAIFocusPos = from + Turned(unit->QuietPosCache() - from) + Vec3(0, height, 0);
}

}  // namespace brakken
