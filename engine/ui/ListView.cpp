/*
 * Keeps rows only for the entries in view. ReloadData measures all entries into m_fTops, and
 * ShowRows searches there for those in view, puts rows that left aside as spare and asks the
 * source for the missing ones, which it gets by TakeRow. Scrolling, a new height and RefreshRows
 * all end in ShowRows. SetSource alone loads nothing; a reload has to follow.
 */
#include "engine/ui/ListView.h"

#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>

namespace brakken {

void ListView::Describe(Fields& f) {
    ScrollView::Describe(f);
    f("Padding", &ListView::m_vPadding);
    f("Spacing", &ListView::m_fSpacing);
}

// Rows hang on a content as high as all of them. An authored one may carry a layout group around the template row: its
// padding and spacing hold, but once there is a source the list itself places the rows.
void ListView::Prepare() {
    m_bIsPrepared = true;
    Rectangle* content = Content();
    // The content may be the template row itself, which cannot hold the other rows, so a new one
    // is made.
    if (!content || content->GetObject().GetComponent<ListRow>()) {
        Object* object = World::Create("Content", &GetTransform());
        object->GetTransform().SetSiblingIndex(0);
        content = object->AddComponent<Rectangle>();
    }
    if (LayoutGroup* group = content->GetObject().GetComponent<LayoutGroup>()) {
        m_vPadding = group->Padding();
        m_fSpacing = group->Spacing();
        group->SetEnabled(false);
    }
    content->SetAnchors({{0, 1}, {1, 1}});
    content->SetPivot({0.5f, 1});
    content->SetSizeDelta({0, 0});
    content->SetAnchoredPosition({0, 0});
    SetContent(content);
}

void ListView::Update() {
    if (GetObject().GetComponent<Rectangle>()->Size().y != m_fShownHeight) ShowRows();
}

void ListView::SetSource(ListSource* source) {
    if (!m_bIsPrepared) Prepare();
    m_pSource = source;
    // Null for a source that is not a component; its end cannot be noticed.
    m_pOwner = dynamic_cast<Component*>(source);
}

void ListView::ReloadData(float relativePosition) {
    if (!m_bIsPrepared) Prepare();
    m_fTops.clear();
    float top = m_vPadding.y;
    const int count = m_pSource ? m_pSource->GetNumberOfCells(*this) : 0;
    for (int i = 0; i < count; ++i) {
        m_fTops.push_back(top);
        top += m_pSource->GetCellViewSize(*this, i) + m_fSpacing;
    }
    // The extra entry gives the last row an end like the others. With padding 10 above and below,
    // spacing 5 and heights 40 and 60, the tops are 10, 55 and 120, and the content is 125 high.
    m_fTops.push_back(top);
    const float height = count > 0 ? top - m_fSpacing + m_vPadding.w : 0;
    Content()->SetSizeDelta({Content()->SizeDelta().x, height});
    SetScrollPosition(relativePosition * ScrollSize());
    RefreshRows();
}

void ListView::RefreshRows() {
    for (const Ref<ListRow>& row : m_pRows) {
        // No entry has this index, so ShowRows puts the row aside and asks for it again.
        if (row) row->m_iDataIndex = -1;
    }
    ShowRows();
}

void ListView::ShowRows() {
    // A source that is a component counts until it ends; without an owner the plain pointer is
    // used.
    const bool hasSource = m_pSource && (m_pOwner || !m_pOwner.Peek());
    if (!hasSource || m_fTops.empty() || m_bIsShowing) return;
    m_bIsShowing = true;  // sources may ask for a reload while they fill a row
    m_fShownHeight = GetObject().GetComponent<Rectangle>()->Size().y;
    const float from = ScrollPosition(), to = from + m_fShownHeight;
    const auto begin = m_fTops.begin(), end = m_fTops.end() - 1;
    // The last row that starts at or above the upper edge. With tops 10 and 55 and a view from 30
    // to 55, first is 0 and last is 1: a row starting right at the lower edge stays out.
    const int first = std::max(static_cast<int>(std::upper_bound(begin, end, from) - begin) - 1, 0);
    const int last = static_cast<int>(std::lower_bound(begin, end, to) - begin);  // the first one below the view

    std::vector<Ref<ListRow>> kept;
    for (const Ref<ListRow>& row : m_pRows) {
        if (!row) continue;
        // Rows are set aside before new ones are asked for, so that TakeRow can use them in the
        // same run.
        const bool stays = row->m_iDataIndex >= first && row->m_iDataIndex < last;
        (stays ? kept : m_pSpare).push_back(row);
    }
    m_pRows = std::move(kept);
    for (int i = first; i < last; ++i) {
        if (FindRow(i)) continue;
        ListRow* row = nullptr;
        Guard("list row", [&] { row = m_pSource->GetCellView(*this, i, i - first); });
        // An entry without a row leaves its place empty and is asked for again the next time.
        if (!row) continue;
        // Place reads this index, so it comes first.
        row->m_iDataIndex = i;
        Place(*row);
        m_pRows.emplace_back(row);
    }
    std::erase_if(m_pSpare, [](const Ref<ListRow>& row) { return !row; });
    // Hidden only now, so a row used again at once is not switched off in between.
    for (const Ref<ListRow>& row : m_pSpare) row->GetObject().SetActive(false);
    m_bIsShowing = false;
}

void ListView::Place(ListRow& row) {
    Object& object = row.GetObject();
    if (object.Parent() != &Content()->GetObject()) object.GetTransform().SetParent(&Content()->GetTransform(), false);
    Rectangle* rectangle = object.GetComponent<Rectangle>();
    const auto index = static_cast<size_t>(row.m_iDataIndex);
    const float top = m_fTops[index], height = m_fTops[index + 1] - top - m_fSpacing;
    rectangle->SetAnchors({{0, 1}, {1, 1}});
    rectangle->SetPivot({0.5f, 1});
    // With 20 on the left and 10 on the right the row is 30 narrower than the content and moves 5
    // to the right.
    rectangle->SetSizeDelta({-m_vPadding.x - m_vPadding.z, height});
    rectangle->SetAnchoredPosition({(m_vPadding.x - m_vPadding.z) / 2, -top});
}

ListRow* ListView::TakeRow(ListRow& original) {
    // Only a copy of the same template will do, so one list can mix several kinds of rows.
    const auto spare =
        std::ranges::find_if(m_pSpare, [&](const Ref<ListRow>& row) { return row && row->m_pTemplate == &original; });
    ListRow* row = nullptr;
    if (spare != m_pSpare.end()) {
        row = spare->Get();
        m_pSpare.erase(spare);
    } else {
        Object* copy = World::Copy(original.GetObject(), &Content()->GetTransform());
        row = copy->GetComponent<ListRow>();
        row->m_pTemplate = &original;
    }
    row->GetObject().SetActive(true);  // its creation step runs before it is filled
    return row;
}

ListRow* ListView::FindRow(int dataIndex) const {
    const auto found =
        std::ranges::find_if(m_pRows, [&](const Ref<ListRow>& row) { return row && row->m_iDataIndex == dataIndex; });
    return found == m_pRows.end() ? nullptr : found->Get();
}

void ListView::ScrollTo(int dataIndex) {
    const auto index = static_cast<size_t>(std::max(dataIndex, 0));
    // The last of the tops is the end and not a row. An index past the rows, or an empty list,
    // changes nothing.
    if (index + 1 < m_fTops.size()) SetScrollPosition(m_fTops[index]);
}

}  // namespace brakken
