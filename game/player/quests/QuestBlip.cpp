// The place of the quest on the map, or the edge beyond which it lies.
#include "engine/render/Camera.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Rectangle.h"
#include "game/base/core/Unit.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/quests/Register.h"
#include "game/player/ui/Minimap.h"

namespace brakken {

namespace {

class QuestBlip : public Component {
public:
    static void Describe(Fields& f) { f("Sign", &QuestBlip::m_pSign); }

    void Update() override {
        QuestManager* quests = QuestManager::Instance();
        const Quest* quest = quests ? quests->GetCurrentQuest() : nullptr;
        const Unit* target = quest ? quest->GetTargetUnit() : nullptr;
        const MinimapCamera* map = MinimapCamera::Instance();
        // Stands before the early return, so that the sign also goes out when the quest, its
        // target or the map is missing.
        m_pSign->SetActive(target && map);
        if (!target || !map) return;
        constexpr Vec2 kEdge{0.04f, 0.03f};
        const Vec2 place(map->m_pCamera->WorldToViewport(target->m_pTransform->Position()));
        // Keeps the sign within 0.04 to 0.88 across and 0.03 to 0.91 up. A target at 1.3 across is
        // shown at 0.88, which is the edge beyond which it lies.
        const Vec2 shown = glm::clamp(place, kEdge, Vec2(1) - 3.0f * kEdge);
        constexpr Vec2 kAboveName{0, 8};
        const MinimapUi* large = MinimapUi::Instance();
        auto& rectangle = Rectangle::Of(GetObject());
        // Both anchors are the same point, so the rectangle is pinned there and not stretched; the
        // offset below counts from it.
        rectangle.SetAnchors({shown, shown});
        rectangle.SetAnchoredPosition(large && large->IsOpen() ? kAboveName : Vec2(0));
    }

private:
    Ref<Object> m_pSign;
};

}  // namespace

void RegisterQuestBlip() {
    RegisterComponent<QuestBlip>("QuestBlip");
}

}  // namespace brakken
