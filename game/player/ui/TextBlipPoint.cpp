/*
 * Writes a point's name on the map on the first frame, in Chinese if that is the current language
 * and otherwise from the EN field, and then removes itself. Without a map it just goes.
 */
#include "game/player/ui/TextBlipPoint.h"

#include "engine/scene/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/Rectangle.h"
#include "game/player/ui/Minimap.h"
#include "game/tables/text/TextTable.h"

namespace brakken {

void TextBlipPoint::Describe(Fields& f) {
    Point::Describe(f);
    f("CN", &TextBlipPoint::m_CN);
    f("EN", &TextBlipPoint::m_EN);
}

// The name keeps its place when the point is gone.
void TextBlipPoint::OnFirstFrame() {
    if (MinimapUi* map = MinimapUi::Instance()) {
        UnitTextBlip& blip = *map->CreateUnitTextBlip();
        blip.Setup(*this, TextTable::CurrentLanguage == ELanguage::Chinese ? m_CN : m_EN, {0, 0, 0, 0});
        blip.SetPos();
        Rectangle::Of(blip.GetObject()).SetAnchoredPosition({0, 0});
        // The blip must let go of this point before the point is removed.
        blip.m_pUnit.Clear();
    }
    World::Remove(this);
}

}  // namespace brakken
