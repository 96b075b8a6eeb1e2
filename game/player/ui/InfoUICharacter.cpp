#include "game/player/ui/InfoUICharacter.h"

#include "engine/physics/Physics.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/base/look/TeamColor.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StaticInfo.h"
#include "game/world/campaign/Retinues.h"

#include <algorithm>
#include <utility>

namespace brakken {

namespace {

constexpr float kCombatScale = 0.5f;  // of bars

}  // namespace

void InfoUICharacter::Describe(Fields& f) {
    f("StatetInfo", &InfoUICharacter::m_State);
    f("HealthBarImage", &InfoUICharacter::m_pHealthBarImage);
    f("NameText", &InfoUICharacter::m_pNameText);
}

void InfoUICharacter::Init(Character& character) {
    m_pCharacter = &character;
    m_pRectTransform = GetObject().GetComponent<Rectangle>();
    m_pNameText->SetFontSize(12);
    Object* bar = m_pHealthBarImage->GetObject().Parent();
    if (IsOnLargeMap()) {
        bar->SetActive(false);
    } else if (GameManager::Instance->m_bCombat) {
        bar->GetTransform().SetLocalScale(Vec3(kCombatScale));
    }
    m_pNameText->GetObject().SetActive(!GameManager::Instance->m_bCombat);  // there bars say enough
    Registry::Enter(*this);
}

// Friends and foes are marked differently, and many types share a body.
void InfoUICharacter::BeginLife() {
    m_pLife = m_pCharacter.Get();
    m_eShownTeam = m_pCharacter->m_eTeam;
    const Color color = TeamColor(m_eShownTeam);
    m_pHealthBarImage->SetColor(color);
    m_pNameText->SetColor(color);
    m_iShownArmy = -1;
    m_fShownHealth = kUnknown;
}

bool InfoUICharacter::IsWanted() const {
    const Character* character = m_pCharacter.Get();
    const Match* match = Match::Instance();
    if (World::FramesInScene() < 2) return false;  // the view isn't yet where he is
    if (!character || !match || !character->m_bActiveGo || !character->m_bIsVisable || character->IsDie()) return false;
    return IsOnLargeMap() || (GameManager::Instance->m_bCombat && match->m_eMatchState == EMatchState::Start &&
                              !character->IsLocalPlayer());
}

void InfoUICharacter::Follow() {
    const bool isShown = IsWanted() && FindPlace();
    if (GetObject().IsActiveSelf() != isShown) GetObject().SetActive(isShown);
}

void InfoUICharacter::Refresh() {
    const Character& character = *m_pCharacter;
    if (!m_pLife || character.m_eTeam != m_eShownTeam) BeginLife();
    m_State.Set(character.m_eStatetInfo);
    if (IsOnLargeMap()) RefreshName();
    RefreshHealthBar();
}

// False when he is out of the picture.
bool InfoUICharacter::FindPlace() {
    constexpr float kHigh = 0.9f;   // over what others look at
    constexpr float kWide = 0.55f;  // of the picture: half of it, and half a label
    constexpr Vec2 kBelow{0, -98};  // the player's own stands at his feet: what he seeks is marked over his head
    const Character& character = *m_pCharacter;
    const bool isBelow = character.IsLocalPlayer();
    const Vec3 head = character.LocalPosCache() + Vec3(0, isBelow ? 0 : character.m_fFocusOffset + kHigh, 0);
    const Vec3 seen = CameraManager::Instance()->m_pMainCamera->WorldToViewport(head);
    const Vec2 place = Vec2(seen) - 0.5f;
    const ModelRenderer* figure = character.m_pSkinnedMeshRenderer.Get();
    const bool isInPicture = seen.z > 0 && std::abs(place.x) < kWide && std::abs(place.y) < kWide;
    if (!isInPicture || (!isBelow && figure && figure->GaveWay())) return false;
    Refresh();
    m_pRectTransform->SetAnchoredPosition(place * CameraManager::m_vCanvasSizeDelta + (isBelow ? kBelow : Vec2(0)));
    ScaleBaseOnDistance(head);
    return true;
}

// Bars of a whole army far away would grow into one.
void InfoUICharacter::ScaleBaseOnDistance(const Vec3& position) {
    constexpr float kFullSize = 12, kLeastScale = 0.3f;  // up to that distance
    constexpr float kDrop = 270;                         // 35 cm, seen from a metre
    m_State.ScaleBaseOnDistance(position);
    if (!GameManager::Instance->m_bCombat || !CameraManager::Instance()) return;
    const float distance = std::max(glm::distance(position, CameraManager::Instance()->PosCache()), 1.0f);
    const float scale = std::clamp(kFullSize / distance, kLeastScale, 1.0f);
    Object* bar = m_pHealthBarImage->GetObject().Parent();
    bar->GetTransform().SetLocalScale(Vec3(kCombatScale * scale));
    // Without a name over it, it comes down to the helmet.
    bar->GetComponent<Rectangle>()->SetAnchoredPosition({0, -kDrop / distance});
    constexpr float kOverBar = -26;
    m_State.m_pStatetInfoGo->GetComponent<Rectangle>()->SetAnchoredPosition({0, kOverBar - kDrop / distance});
    HideBehindWalls(position);
}

// Looks now and then, each at a beat of his own.
void InfoUICharacter::HideBehindWalls(const Vec3& head) {
    static int s_iLooks = 0;
    if (FrameTime::m_fTime < m_fNextLook) return;
    m_fNextLook = FrameTime::m_fTime + 0.25f + 0.01f * static_cast<float>(s_iLooks++ % 11);
    const bool isHidden = static_cast<bool>(Physics::Linecast(CameraManager::Instance()->PosCache(), head,
                                                              StaticInfo::GroundLayerMask | StaticInfo::BuildLayerMask,
                                                              ETriggers::Ignore));
    m_pRectTransform->SetAppearance({.m_fOpacity = isHidden ? 0.0f : 1.0f});
}

void InfoUICharacter::RefreshHealthBar() {
    const float health = m_pCharacter->m_pCurrentData.m_fHealth;
    if (health == m_fShownHealth) return;
    m_fShownHealth = health;
    m_pHealthBarImage->SetFillAmount(health / m_pCharacter->MaxHealth());
}

const std::string& InfoUICharacter::Name() const {
    return m_pNameText->GetText();
}

// With the size of his army.
void InfoUICharacter::RefreshName() {
    const int army = ArmySize(*m_pCharacter);
    if (std::exchange(m_iShownArmy, army) == army) return;
    m_pNameText->SetText(Format("{0} {1}", m_pCharacter->m_pInitialData->m_sName, army));
}

}  // namespace brakken
