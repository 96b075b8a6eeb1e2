/*
 * Keeps the sign over a character up to date: name, health bar, foe mark and state. Init comes
 * first, since RefreshHealthBar, SetTeamColor and LargeMapName read the character it stores.
 * SetTeamColor colours the parts and makes the next RefreshHealthBar draw again, which in combat
 * chooses between bar and foe mark. ScaleBaseOnDistance sizes and places them for the camera and
 * then looks for walls in between.
 */
#include "game/ui/InfoUICharacter.h"

#include "engine/physics/Physics.h"
#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/campaign/Retinues.h"
#include "game/characters/Character.h"
#include "game/core/FrameTime.h"
#include "game/core/GameManager.h"
#include "game/data/StaticInfo.h"
#include "game/match/Match.h"
#include "game/view/CameraManager.h"

#include <algorithm>

namespace brakken {

namespace {
constexpr float kCombatScale = 0.5f;  // of bars
}  // namespace

void InfoUICharacter::Describe(Fields& f) {
    f("StatetInfo", &InfoUICharacter::m_State);
    f("HealthBarImage", &InfoUICharacter::m_pHealthBarImage);
    f("FoeMark", &InfoUICharacter::m_pFoeMark);
    f("NameText", &InfoUICharacter::m_pNameText);
}

void InfoUICharacter::Init(Character& character) {
    m_pCharacter = &character;
    m_pNameText->SetFontSize(12);
    // The image is only the filling, so its parent is hidden or scaled to take the whole bar
    // along.
    Object* bar = m_pHealthBarImage->GetObject().Parent();
    if (Character::IsLargeMap()) {
        bar->SetActive(false);
    } else if (GameManager::Instance->m_bCombat) {
        bar->GetTransform().SetLocalScale(Vec3(kCombatScale));
    }
}

// Bars of a whole army far away would grow into one.
void InfoUICharacter::ScaleBaseOnDistance(const Vec3& position) {
    constexpr float kFullSize = 12, kLeastScale = 0.3f;  // up to that distance
    constexpr float kDrop = 270;                         // 35 cm, seen from a metre
    m_State.ScaleBaseOnDistance(position);
    // Outside combat only the state sign follows the distance; the bar keeps the size that Init
    // left.
    if (!GameManager::Instance->m_bCombat || !CameraManager::Instance()) return;
    // At least a metre, so that the divisions below stay bounded when the camera is very close.
    const float distance = std::max(glm::distance(position, CameraManager::Instance()->PosCache()), 1.0f);
    // Full size up to 12 m, half at 24 m, and no less than 0.3, which is reached at 40 m. The bar
    // is halved again by kCombatScale.
    const float scale = std::clamp(kFullSize / distance, kLeastScale, 1.0f);
    Object* bar = m_pHealthBarImage->GetObject().Parent();
    // Without a name over them, they come down to the helmet.
    for (Object* sign : {bar, &m_pFoeMark->GetObject()}) {
        sign->GetTransform().SetLocalScale(Vec3(kCombatScale * scale));
        sign->GetComponent<Rectangle>()->SetAnchoredPosition({0, -kDrop / distance});
    }
    constexpr float kOverBar = -26;
    // The same drop as the bar's keeps the two apart by 26 units at any distance: at 10 m they
    // stand at -53 and -27.
    m_State.m_pStatetInfoGo->GetComponent<Rectangle>()->SetAnchoredPosition({0, kOverBar - kDrop / distance});
    HideBehindWalls(position);
}

// Looks now and then, each at a beat of his own.
void InfoUICharacter::HideBehindWalls(const Vec3& head) {
    static int s_iLooks = 0;
    if (FrameTime::m_fTime < m_fNextLook) return;
    // The counter is shared by all signs, so the waits spread from 0.25 to 0.35 seconds and the
    // linecasts of an army don't all fall into one frame.
    m_fNextLook = FrameTime::m_fTime + 0.25f + 0.01f * static_cast<float>(s_iLooks++ % 11);
    // Only ground and buildings hide a sign; other characters in between don't.
    const bool isHidden = static_cast<bool>(Physics::Linecast(CameraManager::Instance()->PosCache(), head,
                                                              StaticInfo::GroundLayerMask | StaticInfo::BuildLayerMask,
                                                              ETriggers::Ignore));
    GetObject().GetComponent<Rectangle>()->SetAppearance({.m_fOpacity = isHidden ? 0.0f : 1.0f});
}

void InfoUICharacter::RefreshHealthBar() {
    const float health = m_pCharacter->m_pCurrentData.m_fHealth;
    if (health == m_fShownHealth) return;
    m_fShownHealth = health;
    const float share = health / m_pCharacter->MaxHealth();
    m_pHealthBarImage->SetFillAmount(share);
    if (!GameManager::Instance->m_bCombat) return;
    // In combat an unhurt character has no bar. A foe at 100 of 100 wears the mark, at 80 the bar
    // instead; an unhurt friend shows neither.
    m_pHealthBarImage->GetObject().Parent()->SetActive(share < 1);
    m_pFoeMark->GetObject().SetActive(share >= 1 && m_pCharacter->m_eTeam != Match::Instance()->m_ePlayerTeam);
}

// In combat it is false only when state, mark and bar are all off, as with an unhurt friend who
// has no state to show.
bool InfoUICharacter::HasNews() const {
    return !GameManager::Instance->m_bCombat || m_State.m_eStatetInfo != ETownStateInfo::None ||
           m_pFoeMark->GetObject().IsActiveSelf() || m_pHealthBarImage->GetObject().Parent()->IsActiveSelf();
}

// In a battle bars say enough; copies and summoned beasts never have a name.
void InfoUICharacter::SetTeamColor(Team team) {
    const Color color = TeamColor(team);
    m_pHealthBarImage->SetColor(color);
    m_pFoeMark->SetColor(color);
    // Otherwise RefreshHealthBar would see the same health, return early and leave the mark as the
    // old team had it.
    m_fShownHealth = kUnknown;  // friends and foes are marked differently
    const bool isNameless = GameManager::Instance->m_bCombat || m_pCharacter->m_bIsClone || m_pCharacter->m_bIsSummon;
    m_pNameText->GetObject().SetActive(!isNameless);
    m_pNameText->SetColor(color);
}

void InfoUICharacter::SetCharacterName(const CharacterInitial& record) {
    // Compares the type and not the text. A name given by SetName or LargeMapName therefore stays
    // when the same type comes again.
    if (record.m_eCharacterType == m_eCharacterType) return;
    m_eCharacterType = record.m_eCharacterType;
    m_pNameText->SetText(record.m_sName);
}

const std::string& InfoUICharacter::Name() const {
    return m_pNameText->GetText();
}

void InfoUICharacter::SetName(const std::string& name) {
    m_pNameText->SetText(name);
}

void InfoUICharacter::LargeMapName() {
    // The record's name with the size of his army behind it, so a leader of 24 reads as his name
    // and 24.
    m_pNameText->SetText(Format("{0} {1}", m_pCharacter->m_pInitialData->m_sName, ArmySize(*m_pCharacter)));
}

}  // namespace brakken
