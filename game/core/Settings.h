// The player's settings, and what the quality level means for the engine.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Ref.h"
#include "engine/text/EnumNames.h"
#include "game/core/Singleton.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace brakken {

class QualityLevelActive;
class Transform;

// The movable parts of the HUD. Their names stand in stored keys.
enum class HudButtonId {
    // clang-format off
    FixedJoystick,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R,
    AA, AB, AC, AD, AE, AF, AG, AH,
    WorkTable, CityInfo,
    TakeFieldHeroButton_0, TakeFieldHeroButton_1, TakeFieldHeroButton_2, TakeFieldHeroButton_3, TakeFieldHeroButton_4,
    End
    // clang-format on
};
std::span<const EnumEntry> EnumEntriesOf(HudButtonId);

struct InputButtonData {
    Vec2 m_vDefaultPos{0};
    std::optional<Vec2> m_vCustomPos;
    float m_fCustomScale = 1;
};

class GameSettings : public Singleton<GameSettings> {
public:
    void LoadSettings();

    // The player's own places for the parts of the HUD.
    void CreateLayoutEntries();
    void LoadCustomLayout();
    void SaveCustomLayout();
    void CaptureDefaultLayout();
    void ApplyCustomLayout();
    void ResetLayout();
    static std::string GetLayoutKeyX(HudButtonId id);
    static std::string GetLayoutKeyY(HudButtonId id);
    static std::string GetLayoutKeyScale(HudButtonId id);

    void ApplyMute();
    void ApplyQualityLevel();
    void SetScreenEffectFeatureActive(bool active);
    void SetWaterFeatureActive(bool active);
    void SetCharacterSimpleShader(bool simple);
    void SetCharacterShadows(bool on);

    static inline float m_fSensitivity = 40;
    static inline int m_iQualityLevel = 0;
    static inline bool m_bCustomInputEditing = false;

    Ref<Transform> m_pCustomInputSelected;
    std::map<HudButtonId, InputButtonData> m_pInputButtonDataDict;
    bool m_bScreenEffectFeatureActive = false;
    bool m_bWaterFeatureActive = false;
    std::vector<Ref<QualityLevelActive>> m_pQualityLevelActiveList;
};

}  // namespace brakken
