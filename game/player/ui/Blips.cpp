/*
 * Places marks on the minimap by projecting a unit's world position through the minimap camera.
 * Moving marks store their unit in Setup, are placed at once, and then move again in Update only
 * on the frames IsDue allows. Text marks go through Move alone and so never turn, while character
 * marks also take their unit's heading. Flags are placed once through their anchors and have no
 * Update.
 */
#include "game/player/ui/Blips.h"

#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/look/TeamColor.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/match/Town.h"
#include "game/player/ui/Minimap.h"

namespace brakken {

namespace {

// From 0 to 1, from the lower left corner.
Vec2 OnMap(const Vec3& position) {
    return Vec2(MinimapCamera::Instance()->m_pCamera->WorldToViewport(position));
}

}  // namespace

void Blip::Describe(Fields& f) {
    f("Image", &Blip::m_pImage);
}

void Blip::OnCreate() {
    // Successive marks get offsets 0 to 15 and then 0 again, which spreads their projections over
    // 16 frames instead of having them all move in one.
    m_iFrameOffset = FrameTime::m_iBlipOffsetCounter++ % 16;
}

bool Blip::IsDue() const {
    return m_pUnit && FrameTime::m_iTimeframeCountRemainder16 == m_iFrameOffset;
}

void Blip::SetPos() {
    const Vec2 place = OnMap(m_pUnit->GetTransform().LocalPosition());
    Rectangle::Of(GetObject()).SetAnchors({place, place});
}

// Whoever is beyond the map stands at its edge.
void Blip::Move() {
    constexpr Vec2 kEdge{0.02f};
    // The result is a share of the canvas, kept within 0.02 and 0.98: a unit projected to (1.3,
    // 0.5) is drawn at (0.98, 0.5).
    const Vec2 place = glm::clamp(OnMap(m_pUnit->LocalPosCache()), kEdge, 1.0f - kEdge);
    Rectangle::Of(GetObject()).SetAnchoredPosition(place * MinimapUi::m_vCanvasSizeDelta);
}

void Blip::UpdatePos() {
    Move();
    const Vec3 ahead = MinimapCamera::Instance()->GetTransform().DirectionToLocal(m_pUnit->ForwardCache());
    // Zero degrees points up the map and positive angles turn left, hence the minus: a unit facing
    // map right, (1, 0), gives atan2(-1, 0), or -90 degrees.
    GetTransform().SetLocalEuler({0, 0, glm::degrees(std::atan2(-ahead.x, ahead.y))});
}

void Blip::SetTeamColor(Team team) {
    if (team == m_eColorTeam) return;
    m_eColorTeam = team;
    m_pImage->SetColor(TeamColor(team));
}

void CharacterBlip::Setup(Character& character) {
    // Comes before the early return, so that a character already shown still gets a new colour
    // when its team changes.
    SetTeamColor(character.m_eTeam);
    if (m_pUnit.Get() == &character) return;
    m_pUnit = &character;
    UpdatePos();
}

void CharacterBlip::Update() {
    if (IsDue()) UpdatePos();
}

void UnitTextBlip::Describe(Fields& f) {
    Blip::Describe(f);
    f("Text", &UnitTextBlip::m_pText);
}

void UnitTextBlip::Setup(Unit& unit, std::string_view text, const Color& color) {
    m_sName = text;
    m_pText->SetText(text);
    m_pUnit = &unit;
    if (color.a > 0) m_pText->SetColor(color);
    // Comes after the colour is set, so a town's team colour replaces the one passed in.
    Refresh();
}

// A town's in the colour of who holds it.
void UnitTextBlip::Refresh() {
    Move();
    if (const auto* town = dynamic_cast<const Town*>(m_pUnit.Get())) m_pText->SetColor(TeamColor(town->m_eTeam));
}

void UnitTextBlip::Update() {
    if (m_pUnit.Peek() && !m_pUnit) return GetObject().SetActive(false);  // what it names is gone
    if (IsDue()) Refresh();
}

void FlagBlip::Setup(Unit& unit) {
    m_pUnit = &unit;
    SetPos();
}

}  // namespace brakken
