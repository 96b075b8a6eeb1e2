// A scrolling list that has only the rows one can see. It asks its source for them while it scrolls, and uses each row
// again for another entry once it has left the view.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/ScrollView.h"

#include <vector>

namespace brakken {

class ListView;

// Base of the component on a row's template.
class ListRow : public Component {
public:
    static void Describe(Fields&) {}

private:
    friend class ListView;
    int m_iDataIndex = -1;
    const ListRow* m_pTemplate = nullptr;
};

struct ListSource {
    virtual ~ListSource() = default;
    virtual int GetNumberOfCells(ListView& list) = 0;
    virtual float GetCellViewSize(ListView& list, int dataIndex) = 0;
    // A row from TakeRow, filled for that entry. `cellIndex` counts the rows in view.
    virtual ListRow* GetCellView(ListView& list, int dataIndex, int cellIndex) = 0;
};

class ListView final : public ScrollView {
public:
    static void Describe(Fields& f);
    void Update() override;

    void SetSource(ListSource* source);  // which must outlive the list, or be taken away again

    // Asks for everything anew and stands at that share of its way (0 at the top).
    void ReloadData(float relativePosition = 0);
    void RefreshRows();  // asks for the rows in view again, where it stands
    // Its present place, for the next reload: position by size, 0 at the top.
    float RelativePosition() const {
        return ScrollPosition() > 0 && ScrollSize() > 0 ? ScrollPosition() / ScrollSize() : 0;
    }

    // A row that is not in use, or a new copy of the template: shown, and still with what it showed last.
    ListRow* TakeRow(ListRow& original);
    template <class T>
    T* TakeRow(T& original) {
        return static_cast<T*>(TakeRow(static_cast<ListRow&>(original)));
    }
    ListRow* FindRow(int dataIndex) const;  // if it is in view
    void ScrollTo(int dataIndex);           // to the top of the view, as far as it goes

private:
    void OnScrolled() override { ShowRows(); }
    void Prepare();
    void ShowRows();
    void Place(ListRow& row);

    ListSource* m_pSource = nullptr;
    Ref<Component> m_pOwner;  // of the source, to notice its end
    Vec4 m_vPadding{0};       // left, top, right, bottom
    float m_fSpacing = 0;
    std::vector<float> m_fTops;  // of each row and of the end, from the top of the content
    std::vector<Ref<ListRow>> m_pRows, m_pSpare;
    float m_fShownHeight = 0;
    bool m_bIsPrepared = false;
    bool m_bIsShowing = false;
};

}  // namespace brakken
