// Chooses one of several texts from a list that opens over everything else.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Picture.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Image;

// What stands beside the text of an option, on a ground in that colour.
struct OptionPicture {
    Picture m_Picture;
    Color m_Ground{0, 0, 0, 0};
};

class Dropdown final : public Plate {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnDisabled() override;
    void OnRelease(const Touch& touch) override;

    const std::vector<std::string>& Options() const { return m_sOptions; }
    void AddOptions(const std::vector<std::string>& options);  // after those of the layout
    void RenameOption(size_t index, std::string_view text) { m_sOptions.at(index) = text; }  // the caption stays

    // Asked for the options that come into view; the template of the list needs a place for them.
    using FindPicture = std::function<OptionPicture(int option)>;
    void ShowPictures(FindPicture find) { m_pFindPicture = std::move(find); }
    OptionPicture PictureOf(int option) const { return m_pFindPicture ? m_pFindPicture(option) : OptionPicture{}; }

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
    std::string m_sList = "UI/DropdownList";
    Ref<Object> m_pList;  // while it is open
    FindPicture m_pFindPicture;
};

// One option in a row of the list, which may have several.
class DropdownOption final : public Component {
public:
    static void Describe(Fields& f);
    void Show(const Dropdown& dropdown, int option);
    int Option() const { return m_iOption; }

private:
    int m_iOption = -1;
    Ref<Text> m_pText;
    Ref<Object> m_pContainer;  // of the picture; hidden where an option has none
    Ref<Object> m_pSelected;   // shown on the one in force, unless its own plate has an outline
    Ref<Image> m_pGround, m_pImage;
};

// On the template that a dropdown copies to the top of its canvas.
class DropdownList final : public Component, public ListSource {
public:
    static void Describe(Fields& f);
    void Open(Dropdown& dropdown);
    void Choose(Object* option);
    void Close();

    int GetNumberOfCells(ListView& list) override;
    float GetCellViewSize(ListView& list, int dataIndex) override;
    ListRow* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

private:
    int RowOf(int option) const;
    int FirstIn(int row) const;

    Ref<Dropdown> m_pDropdown;
    Ref<ListView> m_pList;
    Ref<ListRow> m_pRow;
    int m_iPerRow = 1;
    bool m_bFirstAlone = false;  // the first option has a row of its own
};

}  // namespace brakken
