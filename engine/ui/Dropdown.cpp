/*
 * Shows the chosen option as a caption and lets another be picked from a list. A tap copies the
 * list's template under the outermost canvas and opens it; the list view then gets its number of
 * rows and each row from DropdownList, whose options fill themselves from the dropdown. Choosing
 * closes the list and hands the option's number to SetValue, which updates the caption and raises
 * the events on a change.
 */
#include "engine/ui/Dropdown.h"

#include "engine/scene/Object.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"

#include <algorithm>

namespace brakken {

namespace {

std::vector<DropdownOption*> OptionsIn(const ListRow& row) {
    std::vector<DropdownOption*> options;
    row.GetObject().GetAllInChildren(options);
    return options;
}

}  // namespace

void Dropdown::Describe(Fields& f) {
    Plate::Describe(f);
    f("Options", &Dropdown::m_sOptions);
    f("Value", &Dropdown::m_iValue);
    f("Caption", &Dropdown::m_pCaption);
    f("OnChange", &Dropdown::m_OnChangeCall);
    f("List", &Dropdown::m_sList);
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
    // The cast keeps the size minus one signed: with no options the upper limit is -1, and the
    // outer max makes it 0. With three options, 7 becomes 2 and -4 becomes 0.
    value = std::max(std::min(value, static_cast<int>(m_sOptions.size()) - 1), 0);
    const bool changed = value != m_iValue;
    // Stored before the events, so that listeners reading Value() get the new one. The caption is
    // set even without a change, which ends a text put there by SetCaption.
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
    const Object* original = Templates::Find(m_sList);
    Canvas* canvas = GetCanvas();
    if (!original || !canvas) return;
    // Each search starts at the parent, so the canvas just found is not met again.
    while (Canvas* above =
               canvas->GetObject().Parent() ? canvas->GetObject().Parent()->GetInParents<Canvas>() : nullptr) {
        canvas = above;
    }
    m_pList = World::Copy(*original, &canvas->GetTransform());
    m_pList->GetComponent<DropdownList>()->Open(*this);
}

void DropdownOption::Describe(Fields& f) {
    f("Text", &DropdownOption::m_pText);
    f("Container", &DropdownOption::m_pContainer);
    f("Selected", &DropdownOption::m_pSelected);
    f("Ground", &DropdownOption::m_pGround);
    f("Image", &DropdownOption::m_pImage);
}

void DropdownOption::Show(const Dropdown& dropdown, int option) {
    m_iOption = option;
    const bool exists = option >= 0 && option < static_cast<int>(dropdown.Options().size());
    GetObject().SetActive(exists);
    if (!exists) return;
    m_pText->SetText(dropdown.Options()[static_cast<size_t>(option)]);
    const bool isChosen = option == dropdown.Value();
    if (m_pSelected) {
        m_pSelected->SetActive(isChosen);
    } else {
        GetObject().GetComponent<Plate>()->SetSelected(isChosen);
    }
    if (!m_pImage) return;
    const OptionPicture picture = dropdown.PictureOf(option);
    m_pContainer->SetActive(static_cast<bool>(picture.m_Picture));
    m_pImage->SetPicture(picture.m_Picture);
    m_pGround->GetObject().SetActive(picture.m_Ground.a > 0);
    m_pGround->SetColor(picture.m_Ground);
}

void DropdownList::Describe(Fields& f) {
    f("List", &DropdownList::m_pList);
    f("Row", &DropdownList::m_pRow);
    f("FirstAlone", &DropdownList::m_bFirstAlone);
}

void DropdownList::Open(Dropdown& dropdown) {
    constexpr int kRowsAbove = 2;
    // The view's callbacks read the dropdown and divide by m_iPerRow, so both are set before
    // ReloadData. The template row must hold at least one option.
    m_pDropdown = &dropdown;
    m_iPerRow = static_cast<int>(OptionsIn(*m_pRow).size());
    m_pRow->GetObject().SetActive(false);
    m_pList->SetSource(this);
    m_pList->ReloadData();
    // Two rows stay in view above the chosen one: a value in row 5 scrolls to row 3, rows 0 to 2
    // need no scrolling.
    if (const int row = RowOf(dropdown.Value()) - kRowsAbove; row > 0) m_pList->ScrollTo(row);
}

int DropdownList::RowOf(int option) const {
    // With the first option alone, the others are pushed on until option 1 begins row 1. At three
    // per row, option 0 gives 2 / 3 = 0, option 1 gives 3 / 3 = 1 and option 4 gives 6 / 3 = 2.
    return (option + (m_bFirstAlone ? m_iPerRow - 1 : 0)) / m_iPerRow;
}
int DropdownList::FirstIn(int row) const {
    // The reverse of RowOf: in the same example row 1 begins with 3 - 2 = 1 and row 2 with 4,
    // while row 0 would give -2 and is held at 0.
    return std::max(row * m_iPerRow - (m_bFirstAlone ? m_iPerRow - 1 : 0), 0);
}

void DropdownList::Choose(Object* option) {
    const int index = option->GetComponent<DropdownOption>()->Option();
    Close();
    if (m_pDropdown) m_pDropdown->SetValue(index);
}

void DropdownList::Close() {
    World::Remove(&GetObject());
}

int DropdownList::GetNumberOfCells(ListView&) {
    return RowOf(static_cast<int>(m_pDropdown->Options().size()) - 1) + 1;
}
float DropdownList::GetCellViewSize(ListView&, int) {
    return m_pRow->GetObject().GetComponent<Rectangle>()->Size().y;
}

ListRow* DropdownList::GetCellView(ListView& list, int dataIndex, int) {
    ListRow* row = list.TakeRow(*m_pRow);
    int option = FirstIn(dataIndex);
    // Cells beyond the row's last option get -1 and hide themselves: with the first alone, row 0
    // shows option 0 and nothing else.
    const int last = FirstIn(dataIndex + 1) - 1;
    for (DropdownOption* cell : OptionsIn(*row)) cell->Show(*m_pDropdown, option <= last ? option++ : -1);
    return row;
}

}  // namespace brakken
