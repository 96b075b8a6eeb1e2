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
class Rectangle;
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
    static int WithinPlayerCounts(int eachSide);  // who is more than that comes in later waves
    void LoadSettings();

    // The player's own places for the parts of the HUD.
    void CreateLayoutEntries();
    void LoadCustomLayout();
    void SaveCustomLayout();
    void CaptureDefaultLayout();
    void ApplyCustomLayout();
    void ResetLayout();
    static Rectangle* GetLayoutTarget(HudButtonId id);  // none where there is no HUD with this part

    void ApplyMute();
    void ApplyQualityLevel();  // after each change, and in each new scene

    static inline float m_fSensitivity = 40;
    static inline int m_iQualityLevel = 0;
    static inline bool m_bCustomInputEditing = false;

    Ref<Transform> m_pCustomInputSelected;
    std::map<HudButtonId, InputButtonData> m_pInputButtonDataDict;
    std::vector<Ref<QualityLevelActive>> m_pQualityLevelActiveList;
};

}  // namespace brakken
