/*
 * A row asks at each Update whether the detail panel shows its record, so no click has to clear
 * the frames of others.
 */
#include "game/player/trade/GoodsRow.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "game/player/trade/ItemDetailSubPanel.h"

namespace brakken {

void GoodsRow::Describe(Fields& f) {
    IndexGradeActiveItemRowView::Describe(f);
    f("SelectedImageGo", &GoodsRow::m_pSelectedImageGo);
}

void GoodsRow::Update() {
    m_pSelectedImageGo->SetActive(m_pItemDetailSubPanel && m_pItemDetailSubPanel->Shows(*m_pItemInitial));
}

}  // namespace brakken
