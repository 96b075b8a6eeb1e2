/*
 * Reads the player's settings from the preferences and applies them to sound, rendering, physics
 * and the HUD. The layout goes through a table with one entry for each HudButtonId: loading fills
 * it, and the other layout functions copy between it and the live parts that GetLayoutTarget
 * finds, passing over parts that are not there. Loading moves nothing on the screen;
 * ApplyCustomLayout does. CaptureDefaultLayout has to run after loading, which empties the
 * entries, and before the custom layout is applied, or ResetLayout would bring back the player's
 * own places.
 */
#include "game/services/Settings.h"

#include "engine/physics/Physics.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Rendering.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioSource.h"
#include "engine/text/DeclaredNames.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TouchPad.h"
#include "game/data/StaticInfo.h"
#include "game/places/SceneData.h"
#include "game/places/SceneHelpers.h"
#include "game/ui/InGamePanel.h"
#include "game/ui/TakeFieldHeroGroup.h"
#include "game/view/SoundManager.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr int kLeastFighters = 50, kMostFighters = 1000;  // of each side

// From HudButtonId::A on.
constexpr Ref<SmartButton> InGamePanel::*kButtons[] = {
    &InGamePanel::m_pButtonA,       &InGamePanel::m_pButtonB,  &InGamePanel::m_pButtonC,
    &InGamePanel::m_pButtonD,       &InGamePanel::m_pButtonE,  &InGamePanel::m_pButtonF,
    &InGamePanel::m_pButtonG,       &InGamePanel::m_pButtonH,  &InGamePanel::m_pButtonI,
    &InGamePanel::m_pButtonJ,       &InGamePanel::m_pButtonK,  &InGamePanel::m_pButtonL,
    &InGamePanel::m_pButtonM,       &InGamePanel::m_pButtonN,  &InGamePanel::m_pButtonO,
    &InGamePanel::m_pButtonP,       &InGamePanel::m_pButtonQ,  &InGamePanel::m_pButtonR,
    &InGamePanel::m_pButtonAA,      &InGamePanel::m_pButtonAB, &InGamePanel::m_pButtonAC,
    &InGamePanel::m_pButtonAD,      &InGamePanel::m_pButtonAE, &InGamePanel::m_pButtonAF,
    &InGamePanel::m_pButtonAG,      &InGamePanel::m_pButtonAH, &InGamePanel::m_pWorkTableButton,
    &InGamePanel::m_pCityInfoButton};

// "CIButtonAAX", "CIFixedJoystickS": x, y and scale of a part of the HUD.
std::string LayoutKey(HudButtonId id, char what) {
    std::string key = id == HudButtonId::FixedJoystick ? "CI" : "CIButton";
    return key.append(EnumName(id)) += what;
}

void HideBlocks(std::vector<PhysicsBlock>& blocks) {
    for (PhysicsBlock& block : blocks) {
        block.m_bActive = false;
        // A block without check points is made inactive like the others, but its objects stay as
        // they are.
        if (block.m_pCheckPointArray.empty()) continue;
        for (const Ref<Object>& object : block.m_pDisableObjectArray) {
            if (object) object->SetActive(false);
        }
    }
}

}  // namespace

std::span<const EnumEntry> EnumEntriesOf(HudButtonId) {
    // End is no part of the HUD and stays out. A part added behind the last one named here needs
    // this range widened, or it has no entry.
    return DeclaredEntries<HudButtonId, HudButtonId::FixedJoystick, HudButtonId::TakeFieldHeroButton_4>();
}

// 20 becomes 50 and 5000 becomes 1000, so a stored number out of range does no harm.
int GameSettings::WithinPlayerCounts(int eachSide) {
    return std::clamp(eachSide, kLeastFighters, kMostFighters);
}

void GameSettings::LoadSettings() {
    m_fSensitivity = Preferences::GetFloat("SensitivityX", 40);
    m_iQualityLevel = Preferences::GetInt("QualityLevel");
    // Has to come before the stored layout is read, which only walks entries that exist. The other
    // way round it would wipe what was just read.
    CreateLayoutEntries();
    LoadCustomLayout();
    StaticInfo::MaxPlayerCount = WithinPlayerCounts(Preferences::GetInt("MaxPlayerCount"));
}

// The result belongs to the live HUD and is looked up anew for each use; callers must expect null.
Rectangle* GameSettings::GetLayoutTarget(HudButtonId id) {
    const InGamePanel* panel = InGamePanel::Instance();
    if (!panel) return nullptr;
    if (id == HudButtonId::FixedJoystick) return &panel->m_pFixedJoystick->GetRectangle();
    if (id >= HudButtonId::TakeFieldHeroButton_0) {
        const TakeFieldHeroGroup* calls = TakeFieldHeroGroup::Instance();
        const auto call = static_cast<size_t>(id) - static_cast<size_t>(HudButtonId::TakeFieldHeroButton_0);
        // The group's list can be shorter than the enum: TakeFieldHeroButton_3 needs at least four
        // buttons in it.
        if (!calls || call >= calls->m_pTakeFieldHeroSmartButtonList.size()) return nullptr;
        return &calls->m_pTakeFieldHeroSmartButtonList[call]->GetRectangle();
    }
    // A gives 0, AA gives 18 and CityInfo 27, so kButtons must keep the order of the enum. The
    // joystick was dealt with above, so the subtraction cannot fall below zero.
    const auto index = static_cast<size_t>(id) - static_cast<size_t>(HudButtonId::A);
    const SmartButton* button = index < std::size(kButtons) ? (panel->*kButtons[index]).Get() : nullptr;
    return button ? &button->GetRectangle() : nullptr;
}

void GameSettings::CreateLayoutEntries() {
    for (int id = 0; id < static_cast<int>(HudButtonId::End); ++id) {
        // Replaces entries that exist already, with their captured default places.
        m_pInputButtonDataDict[static_cast<HudButtonId>(id)] = {};
    }
}

void GameSettings::LoadCustomLayout() {
    for (auto& [id, data] : m_pInputButtonDataDict) {
        // X stands for all three keys, as they are saved together. Without it m_vCustomPos stays
        // empty, and ApplyCustomLayout leaves the part where it is.
        if (!Preferences::Has(LayoutKey(id, 'X'))) continue;
        data.m_vCustomPos = {Preferences::GetFloat(LayoutKey(id, 'X')), Preferences::GetFloat(LayoutKey(id, 'Y'))};
        data.m_fCustomScale = Preferences::GetFloat(LayoutKey(id, 'S'), 1);
    }
}

void GameSettings::SaveCustomLayout() {
    for (auto& [id, data] : m_pInputButtonDataDict) {
        const Rectangle* part = GetLayoutTarget(id);
        // A part that is not on the HUD now keeps what was stored for it earlier.
        if (!part) continue;
        data.m_vCustomPos = part->AnchoredPosition();
        // One axis is enough, since the layout is applied with the same scale on all three.
        data.m_fCustomScale = part->GetTransform().LocalScale().x;
        Preferences::SetFloat(LayoutKey(id, 'X'), data.m_vCustomPos->x);
        Preferences::SetFloat(LayoutKey(id, 'Y'), data.m_vCustomPos->y);
        Preferences::SetFloat(LayoutKey(id, 'S'), data.m_fCustomScale);
    }
}

void GameSettings::CaptureDefaultLayout() {
    for (auto& [id, data] : m_pInputButtonDataDict) {
        // Only the place is kept; ResetLayout takes 1 as the default scale.
        if (const Rectangle* part = GetLayoutTarget(id)) data.m_vDefaultPos = part->AnchoredPosition();
    }
}

void GameSettings::ApplyCustomLayout() {
    for (const auto& [id, data] : m_pInputButtonDataDict) {
        Rectangle* part = data.m_vCustomPos ? GetLayoutTarget(id) : nullptr;
        if (!part) continue;
        part->SetAnchoredPosition(*data.m_vCustomPos);
        part->GetTransform().SetLocalScale(Vec3(data.m_fCustomScale));
    }
}

// Moves the live parts only. The custom places stay in the table and in the preferences until
// SaveCustomLayout overwrites them with what is on the screen.
void GameSettings::ResetLayout() {
    for (const auto& [id, data] : m_pInputButtonDataDict) {
        Rectangle* part = GetLayoutTarget(id);
        if (!part) continue;
        part->SetAnchoredPosition(data.m_vDefaultPos);
        part->GetTransform().SetLocalScale(Vec3(1));
    }
}

void GameSettings::ApplyMute() {
    Sound::SetVolume(SoundManager::m_bMuteSound ? 0 : 1);
}

void GameSettings::ApplyQualityLevel() {
    Rendering::SetQuality(m_iQualityLevel);
    // Only levels below zero are plain; from 0 up the rates and steps are the same, and physics
    // runs 50 steps a second instead of about 33.
    const bool isPlain = m_iQualityLevel < 0;
    Time::SetTargetRate(isPlain ? 30 : 60);
    Time::SetLongestFrame(isPlain ? 2 / 3.0f : 1 / 3.0f);
    Time::SetPhysicsStep(isPlain ? 0.03f : 0.02f);
    Physics::SetSolverIterations(isPlain ? 1 : 6);
    for (const Ref<QualityLevelActive>& object : m_pQualityLevelActiveList) {
        // An object marked 2 shows at levels 2 and 3 and is hidden at 1. Each call decides anew,
        // so raising the level brings objects back.
        if (object) object->GetObject().SetActive(object->m_iQualityLevel <= m_iQualityLevel);
    }
    if (WaterSetting* water = WaterSetting::Instance()) water->SetQualityLevel(m_iQualityLevel);
    if (SceneData* scene = SceneData::Instance()) {
        HideBlocks(scene->m_pPhysicsBlockList);
        HideBlocks(scene->m_pLightBlockList);
    }
}

}  // namespace brakken
