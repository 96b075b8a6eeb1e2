// Lists of people, with one of them in full beside it. What can be done with him is up to the panel: its operations are
// called by the buttons of the details.
#pragma once

#include "game/player/ui/ListPanels.h"
#include "game/player/ui/StackUnitBase.h"

#include <initializer_list>
#include <string_view>
#include <vector>

namespace brakken {

class CoinTypeImage;
class Text;

class PersonRow : public IndexGradeActiveCharacterRowView {
public:
    static void Describe(Fields& f);
    void OnClick();

    void ShowPerson(int index, ECharacterType type);
    void ShowState(std::string_view state);                   // where he is
    void ShowPrice(RewardKind kind, std::string_view price);  // None: he is the player's already
private:
    Ref<Text> m_pNameText, m_pStateText, m_pPriceText;
    Ref<Object> m_pCoinGo;
    Ref<CoinTypeImage> m_pCoinTypeImage;
};

// One person in full. Opens beside the list, and closes at a second tap on the same row.
class CharacterDetailSubPanel : public IndexGradeCharacterCellView {
public:
    enum EAction {  // in the order in which the layout names the buttons
        kBuyOrSale,
        kUpGrade,
        kSameTypeUpGrade,
        kChangeTo,
        kSameTypeChangeTo,
        kDisband,
        kTakeFieldHero,
        kSelectHero
    };

    static void Describe(Fields& f);
    void OnCreate() override;

    void Toggle(int index, ECharacterType type);
    void ShowCharacterInfo(int index, ECharacterType type);
    void ShowPrice(RewardKind kind, std::string_view price);
    void ShowActions(std::initializer_list<EAction> actions);  // and no others
    void SetLabel(EAction action, std::string_view label);
    void ShowMeansFor(EAction action, bool isEnough);
    void Hide();
    bool IsShown() const;

private:
    Ref<Text> m_pNameText, m_pDescriptionText, m_pTotalPriceText;
    Ref<CoinTypeImage> m_pCoinTypeImage;
    std::vector<Ref<Object>> m_pActions;
};

class PeopleList : public ScrollViewUIBase {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void RefreshUI() override;  // the list where it stands, the coins, and who is shown in full
    ListRow* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

    virtual void OnPerson(int index);  // a row was tapped: shows him in full

protected:
    virtual std::string_view Title() const = 0;
    virtual ECharacterType PersonAt(int index) const = 0;
    virtual int CountOfPeople() const = 0;
    virtual void FillRow(PersonRow& /*row*/, int /*index*/) {}
    virtual void RefreshDetail() {}  // price and buttons of the one shown

    // Who is shown in full; -1 for nobody.
    int ShownIndex() const;
    CharacterDetailSubPanel& Detail() const { return *m_pCharacterDetailSubPanel; }

private:
    Ref<CharacterDetailSubPanel> m_pCharacterDetailSubPanel;
    Ref<Text> m_pCoinText, m_pTitleNameText;
};

}  // namespace brakken
