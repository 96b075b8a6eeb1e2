// Bases of panels with a list, and of the rows and cells in it. Rows are used again while the list scrolls, so all of
// these touch their widgets only when something has changed.
//
//     SetScrollData(m_pGoods, 1);      // in InitArgs
//     m_pScroller->ReloadData(m_pScroller->RelativePosition());
//
// and GetCellView takes a row, fills it for that index, and returns it.
#pragma once

#include "engine/ui/ListView.h"
#include "game/player/ui/UIBase.h"
#include "game/tables/data/CharacterRecords.h"
#include "game/tables/data/ItemRecords.h"

#include <functional>

namespace brakken {

class Image;

class ScrollViewUIBase : public UIBase, public ListSource {
public:
    static void Describe(Fields& f);
    void OnCreate() override;

    int GetNumberOfCells(ListView& list) override;
    float GetCellViewSize(ListView& list, int dataIndex) override;
    ListRow* GetCellView(ListView&, int /*dataIndex*/, int /*cellIndex*/) override { return nullptr; }

protected:
    // The list stays the caller's and must outlive the panel, or be replaced.
    template <class Collection>
    void SetScrollData(const Collection& collection, int cellsPerRow) {
        SetScrollSource([&collection] { return collection.size(); }, cellsPerRow);
    }
    template <class Collection>
    void SetScrollData(const Collection&& collection, int cellsPerRow) = delete;
    void SetScrollSource(std::function<size_t()> count, int cellsPerRow);  // for lists that may end or be exchanged

    Ref<ListView> m_pScroller;
    Ref<ListRow> m_pScrollerCellView;  // what rows are copied from
    int m_iNumberOfCellsPerRow = 1;

private:
    std::function<size_t()> m_pDataCollection;  // how many there are
    float m_fCellViewSize = 0;
};

class IndexActiveRowView : public ListRow {
public:
    void SetActiveGO(bool active);
    int m_iCellIndex = 0;
};

Color FrameColorOf(QualityGrade grade);

// An icon in a frame of its grade's colour.
class GradeView {
public:
    void SetGrade(QualityGrade grade);
    QualityGrade Grade() const { return m_eGrade; }
    void SetActiveGradeImageGO(bool active);

    Ref<Image> m_pGradeImage, m_pBackGroundImage, m_pIconImage;

private:
    QualityGrade m_eGrade = QualityGrade::None;
};

class IndexGradeActiveRowView : public IndexActiveRowView, public GradeView {
public:
    static void Describe(Fields& f);
};

class IndexGradeCellView : public Component, public GradeView {
public:
    static void Describe(Fields& f);
    int m_iCellIndex = 0;
};

// A row or cell that shows an item: set the record, then its icon. Whoever writes the name notes whose it is.
template <class View>
class ItemView : public View {
public:
    void SetIconImageInfo();
    const ItemInitial* m_pItemInitial = nullptr;
    EItemType m_eNameItemType = kNoItem, m_eIconItemType = kNoItem;
};
using IndexGradeActiveItemRowView = ItemView<IndexGradeActiveRowView>;
using IndexGradeItemCellView = ItemView<IndexGradeCellView>;

template <class View>
class CharacterView : public View {
public:
    void SetIconImageInfo();
    const CharacterInitial* m_pCharacterInitial = nullptr;
    ECharacterType m_eNameCharacterType = kNoCharacter, m_eIconCharacterType = kNoCharacter;
};
using IndexGradeActiveCharacterRowView = CharacterView<IndexGradeActiveRowView>;
using IndexGradeCharacterCellView = CharacterView<IndexGradeCellView>;

// A cell that shows a slot of a backpack or box.
class IndexGradeStackItemCellView : public IndexGradeCellView {
public:
    void SetIconImageInfo();
    const StackItem* m_pStackItem = nullptr;
    EItemType m_eNameItemType = kNoItem, m_eIconItemType = kNoItem;
};

}  // namespace brakken
