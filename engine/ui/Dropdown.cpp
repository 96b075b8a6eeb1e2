#include "engine/ui/Dropdown.h"

#include "engine/scene/Object.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"

#include <algorithm>

namespace brakken {

void Dropdown::Describe(Fields& f) {
    Plate::Describe(f);
    f("Options", &Dropdown::m_sOptions);
    f("Value", &Dropdown::m_iValue);
    f("Caption", &Dropdown::m_pCaption);
    f("OnChange", &Dropdown::m_OnChangeCall);
}

void Dropdown::OnCreate() {
    Plate::OnCreate();
    if (!m_pCaption) m_pCaption = GetObject().GetInChildren<Text>();
    if (!m_sOptions.empty()) ShowCaption();
}

void Dropdown::OnDisabled() {
    World::Remove(m_pList.Get());
    Plate::OnDisabled();
}

void Dropdown::AddOptions(const std::vector<std::string>& options) {
    m_sOptions.insert(m_sOptions.end(), options.begin(), options.end());
    ShowCaption();
}

void Dropdown::SetValue(int value) {
    value = std::max(std::min(value, static_cast<int>(m_sOptions.size()) - 1), 0);
    const bool changed = value != m_iValue;
    m_iValue = value;
    ShowCaption();
    if (!changed) return;
    m_OnValueChanged.Fire(value);
    if (m_OnChangeCall) m_OnChangeCall.Call({GetObject(), static_cast<float>(value)});
}

void Dropdown::ShowCaption() {
    const auto index = static_cast<size_t>(m_iValue);
    SetCaption(index < m_sOptions.size() ? m_sOptions[index] : "");
    // The first option stands for nothing chosen.
    if (m_pCaption) m_pCaption->SetColor(index == 0 ? Theme::kUnset : Theme::kInk);
}

std::string_view Dropdown::Caption() const {
    return m_pCaption ? std::string_view(m_pCaption->GetText()) : "";
}
void Dropdown::SetCaption(std::string_view caption) {
    if (m_pCaption) m_pCaption->SetText(caption);
}

void Dropdown::OnRelease(const Touch& touch) {
    if (!TakeTap(touch) || m_pList) return;
    const Object* original = Templates::Find("UI/DropdownList");
    Canvas* canvas = GetCanvas();
    if (!original || !canvas) return;
    while (Canvas* above =
               canvas->GetObject().Parent() ? canvas->GetObject().Parent()->GetInParents<Canvas>() : nullptr) {
        canvas = above;
    }
    m_pList = World::Copy(*original, &canvas->GetTransform());
    m_pList->GetComponent<DropdownList>()->Open(*this);
}

void DropdownList::Describe(Fields& f) {
    f("List", &DropdownList::m_pList);
    f("Row", &DropdownList::m_pRow);
}

void DropdownList::Open(Dropdown& dropdown) {
    m_pDropdown = &dropdown;
    m_pRow->GetObject().SetActive(false);
    m_pList->SetSource(this);
    m_pList->ReloadData();
    m_pList->ScrollTo(dropdown.Value() - 2);
}

void DropdownList::Choose(Object* row) {
    const int index = row->GetInParents<ListRow>()->DataIndex();
    Close();
    if (m_pDropdown) m_pDropdown->SetValue(index);
}

void DropdownList::Close() {
    World::Remove(&GetObject());
}

int DropdownList::GetNumberOfCells(ListView&) {
    return static_cast<int>(m_pDropdown->Options().size());
}
float DropdownList::GetCellViewSize(ListView&, int) {
    return m_pRow->GetObject().GetComponent<Rectangle>()->Size().y;
}

ListRow* DropdownList::GetCellView(ListView& list, int dataIndex, int) {
    ListRow* row = list.TakeRow(*m_pRow);
    row->GetObject().GetInChildren<Text>()->SetText(m_pDropdown->Options()[static_cast<size_t>(dataIndex)]);
    row->GetObject().GetInChildren<Plate>()->SetSelected(dataIndex == m_pDropdown->Value());
    return row;
}

}  // namespace brakken
