/*
 * Scrolls a list of 1000 numbers through a view 200 units high and checks which rows exist. The
 * list asks Numbers for count, sizes and rows; Numbers takes a row made from the template and
 * writes its index into it, so Shown can read off what is in view. SetSource has to come before
 * ReloadData.
 */
#include "engine/ui/ListView.h"
#include "engine/ui/Text.h"
#include "tests/engine/InterfaceFixture.h"

namespace brakken {
namespace {

class Numbers : public Component, public ListSource {
public:
    static void Describe(Fields& f) { f("Row", &Numbers::m_pRow); }
    int GetNumberOfCells(ListView&) override { return m_iCount; }
    float GetCellViewSize(ListView&, int) override { return 40; }
    ListRow* GetCellView(ListView& list, int dataIndex, int) override {
        ++m_iFilled;
        ListRow* row = list.TakeRow(*m_pRow);
        row->GetObject().GetComponent<Text>()->SetText(std::to_string(dataIndex));
        return row;
    }
    Ref<ListRow> m_pRow;
    int m_iCount = 1000;
    int m_iFilled = 0;
};

class ListViewTest : public InterfaceFixture {
protected:
    void SetUp() override {
        RegisterComponent<Numbers>("Numbers");
        Build(R"(
- name: Panel
  Numbers: {Row: Panel/List/Content/Row}
  children:
  - name: List
    Rectangle: {Size: [300, 200]}
    ListView:
    children:
    - name: Content
      Rectangle: {At: FillTop}
      LayoutGroup: {Spacing: 10, Padding: [5, 20, 5, 20]}
      children: [{name: Row, Rectangle: {At: FillTop, Size: [0, 40]}, ListRow: , Text: }]
)");
        m_pNumbers = Get<Numbers>("Panel");
        m_pList = Get<ListView>("Panel/List");
        m_pNumbers->m_pRow->GetObject().SetActive(false);
        m_pList->SetSource(m_pNumbers);
        m_pList->ReloadData();
    }
    std::string Shown() const {
        std::string result;
        for (int i = 0; i < m_pNumbers->m_iCount; ++i) {
            if (const ListRow* row = m_pList->FindRow(i))
                result += row->GetObject().GetComponent<Text>()->GetText() + ' ';
        }
        return result;
    }
    Numbers* m_pNumbers = nullptr;
    ListView* m_pList = nullptr;
};

TEST_F(ListViewTest, HasOnlyTheRowsInViewAndUsesThemAgain) {
    // Row i starts at 20 + 50 * i: padding, then 40 of height and 10 of spacing. Row 3 starts at
    // 170, inside the view, and row 4 at 220, below it.
    EXPECT_EQ(Shown(), "0 1 2 3 ");
    // The content less the view; the - 10 is there because no spacing follows the last row.
    EXPECT_EQ(m_pList->ScrollSize(), 20 + 1000 * 50 - 10 + 20 - 200);
    for (int i = 0; i < 500; ++i) m_pList->ScrollBy(37);
    // Scrolled by 18500, the view ends at 18700: row 369 ends at 18510 and row 373 starts at
    // 18670.
    EXPECT_EQ(Shown(), "369 370 371 372 373 ");
    const size_t withTemplate = World::FindAll<ListRow>().size();
    EXPECT_LE(withTemplate, 7u);
    EXPECT_LE(m_pNumbers->m_iFilled, 4 + 370);  // each new row is filled once

    const Transform& row = m_pList->FindRow(370)->GetTransform();
    // Measured upward from the middle of the view: 100 + 18500 - 18520 puts the top of row 370 at
    // 80.
    const float top = 100 + m_pList->ScrollPosition() - (20 + 370 * 50);
    EXPECT_NEAR(row.Position().y, top, 0.01f);
    EXPECT_EQ(m_pList->FindRow(370)->GetObject().GetComponent<Rectangle>()->Size(), Vec2(290, 40));
}

TEST_F(ListViewTest, ReloadsAtTheSameRelativePosition) {
    m_pList->SetVerticalPosition(0.5f);
    const float before = m_pList->ScrollPosition();
    m_pList->ReloadData(m_pList->RelativePosition());
    EXPECT_NEAR(m_pList->ScrollPosition(), before, 0.5f);
    m_pNumbers->m_iCount = 2;
    m_pList->ReloadData(m_pList->RelativePosition());
    // Two rows need 130 units of 200, so there is nothing to scroll and the position counts as 1.
    EXPECT_EQ(Shown(), "0 1 ");
    EXPECT_EQ(m_pList->VerticalPosition(), 1);
    m_pNumbers->m_iCount = 0;
    m_pList->ReloadData();
    EXPECT_EQ(Shown(), "");
    m_pNumbers->m_iCount = 3;
    m_pList->ReloadData(1);
    EXPECT_EQ(Shown(), "0 1 2 ");
}

TEST_F(ListViewTest, AHiddenPanelComesBackWithItsRows) {
    m_pList->SetScrollPosition(1000);
    m_pNumbers->GetObject().SetActive(false);
    Frame();
    m_pNumbers->GetObject().SetActive(true);
    Frame();
    // The view shows 1000 to 1200, from row 19, which ends at 1010, to row 23, which starts at
    // 1170.
    EXPECT_EQ(Shown(), "19 20 21 22 23 ");
}

}  // namespace
}  // namespace brakken
