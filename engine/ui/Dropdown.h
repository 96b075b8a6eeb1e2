// Chooses one of several texts from a list that opens over everything else.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ListView.h"

#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Dropdown final : public Plate {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnDisabled() override;
    void OnRelease(const Touch& touch) override;

    const std::vector<std::string>& Options() const { return m_sOptions; }
    void AddOptions(const std::vector<std::string>& options);  // after those of the layout
    void RenameOption(size_t index, std::string_view text) { m_sOptions.at(index) = text; }  // the caption stays

    int Value() const { return m_iValue; }
    void SetValue(int value);  // the caption follows; a change raises the event
    std::string_view Caption() const;
    void SetCaption(std::string_view caption);  // until the next change of the value
    UiEvent<int> m_OnValueChanged;

private:
    void ShowCaption();

    std::vector<std::string> m_sOptions;
    int m_iValue = 0;
    Ref<Text> m_pCaption;
    Operation m_OnChangeCall;
    Ref<Object> m_pList;  // while it is open
};

// On the template "UI/DropdownList", which a dropdown copies to the top of its canvas.
class DropdownList final : public Component, public ListSource {
public:
    static void Describe(Fields& f);
    void Open(Dropdown& dropdown);
    void Choose(Object* row);
    void Close();

    int GetNumberOfCells(ListView& list) override;
    float GetCellViewSize(ListView& list, int dataIndex) override;
    ListRow* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

private:
    Ref<Dropdown> m_pDropdown;
    Ref<ListView> m_pList;
    Ref<ListRow> m_pRow;
};

}  // namespace brakken
