// Where the parts of the HUD stand: by themselves, and as the player has arranged them for his thumbs.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Ref.h"
#include "engine/text/EnumNames.h"
#include "game/base/core/Singleton.h"

#include <map>
#include <optional>

namespace brakken {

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

class HudPlaces : public Singleton<HudPlaces> {
public:
    void Load();  // the player's own places
    void Save();
    void CaptureDefault();
    void Apply();
    void Reset();
    static Rectangle* PartOf(HudButtonId id);  // none where there is no HUD with this part
    static bool IsPart(const Rectangle& place);

    static inline bool m_bIsEditing = false;
    Ref<Transform> m_pSelected;
    std::map<HudButtonId, InputButtonData> m_pInputButtonDataDict;
};

}  // namespace brakken
