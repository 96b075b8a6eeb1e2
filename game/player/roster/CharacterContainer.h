// A list of people with soldiers in it, who can be sorted. The saved list itself is sorted, so the order stays.
#pragma once

#include "game/player/roster/PeopleList.h"

#include <functional>
#include <vector>

namespace brakken {

class CharacterContainer : public PeopleList {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void InitArgs(const PanelArgs& args) override;

    void OnTroopSort();
    void OnGradeSort();
    void OnNationalitySort();
    void OnRandomSort();

    // After the list of soldiers has changed.
    void Rebuild();

protected:
    virtual std::vector<ECharacterType>& Soldiers() const = 0;
    virtual void RebuildDataList() = 0;  // the rows, from what is saved

private:
    void Sort(std::string_view key, const std::function<int(ECharacterType)>& keyOf);

    static inline int m_iSortDirection = -1;  // of the next sort, in whichever list

    Ref<Text> m_pTroopSortText, m_pGradeSortText, m_pNationalitySortText, m_pRandomSortText;
};

}  // namespace brakken
