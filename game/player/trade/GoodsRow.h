// A row of goods, framed while the panel beside the list tells about it.
#pragma once

#include "game/player/ui/ListPanels.h"

namespace brakken {

class ItemDetailSubPanel;

class GoodsRow : public IndexGradeActiveItemRowView {
public:
    static void Describe(Fields& f);
    void Update() override;

protected:
    Ref<ItemDetailSubPanel> m_pItemDetailSubPanel;

private:
    Ref<Object> m_pSelectedImageGo;
};

}  // namespace brakken
