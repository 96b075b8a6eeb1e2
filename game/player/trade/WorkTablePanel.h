// What can be made: at a station, by a craftsman, or by hand. Making takes the materials from the backpack beside it.
// For a station that works on its own the panel sets what it makes.
#pragma once

#include "game/player/trade/GoodsRow.h"
#include "game/player/trade/StackItemContainer.h"

#include <functional>
#include <string>
#include <vector>

namespace brakken {

class ItemDetailSubPanel;
class Unit;
class WorkTablePanel;

// A building that makes things, as far as its panel needs to know.
struct WorkStation {
    Ref<Unit> m_pBuild;                                // the panel closes when it is gone
    EItemType m_eItemType = kNoItem;                   // which station it is
    StackList* m_pQueueItemList = nullptr;             // what it is to make
    StackList* m_pStackItemList = nullptr;             // its materials, where it works on its own
    std::function<void(float)> m_pSetMakeTime;         // when the next one is due, in played time
    std::function<void(EItemType)> m_pSetProductType;  // where it works on its own
    // Told in each frame in which he looks at the queue, with his backpack. Answers what it makes now, and when that
    // is due.
    std::function<std::pair<StackItem*, float>(StackList*)> m_pWatch{};

    explicit operator bool() const { return static_cast<bool>(m_pBuild); }
};

// One material and how many of it.
class WorkTableCell : public Component {
public:
    static void Describe(Fields& f);
    void SetInfo(const StackItem* material);  // none hides it

private:
    Ref<Text> m_pCountText;
    Ref<Image> m_pIconImage, m_pIconBGImage, m_pGradeImage;
    EItemType m_eShownType = kNoItem;
};
void ShowMaterials(const Recipe& materials, const std::vector<Ref<WorkTableCell>>& cells);

class WorkTableRow : public GoodsRow {
public:
    static void Describe(Fields& f);
    void SetInfo(int index, EItemType product, bool canMake, WorkTablePanel& panel);
    void OnClick();

private:
    Ref<Text> m_pNameText, m_pWorkText;
    std::vector<Ref<WorkTableCell>> m_pWorkTableCellList;
    Ref<WorkTablePanel> m_pWorkTablePanel;
};

// A slot of the queue; that which is being made shows the seconds left.
class MakeStackItemCell : public StackItemCell {
public:
    static void Describe(Fields& f);
    void Update() override;

private:
    Ref<Text> m_pMakeTimeText;
    int m_iShownSeconds = -1;
};

class WorkTableQueueItemContainer : public StackItemContainer {
public:
    void InitArgs(const PanelArgs& args) override;
    void OnEnabled() override { m_bActive = true; }
    void OnDisabled() override { m_bActive = false; }
    void OnCellClicked(int, StackItem&) override {}

    Ref<Unit> m_pBuild;  // whose queue it is

    // Of the station that it shows.
    static constexpr float kIdle = -9999;
    static inline bool m_bActive = false;
    static inline StackItem* m_pCurrentQueueStackItem = nullptr;
    static inline float m_fMakeTime = kIdle;
};

class WorkTablePanel : public ScrollViewUIBase {
public:
    // Without a station it is done by hand. `withLearnt`: also what the player has learnt to make.
    static void ShowWorkTablePanel(const std::vector<EItemType>& products, const WorkStation& station = {},
                                   bool withLearnt = true, bool setsProduct = false);

    static void ShowPlayersRecipes();  // by hand, whoever is with him

    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;  // these four
    void Update() override;
    void RefreshUI() override;
    void DisablePanel() override;
    ListRow* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

    bool CanMake(EItemType product) const;  // a machine may wait for its materials
    void OnMake(const ItemInitial& product);

    Ref<ItemDetailSubPanel> m_pItemDetailSubPanel;
    Ref<WorkTableQueueItemContainer> m_pWorkTableQueueItemContainer;

private:
    struct RecipeFlag {
        EItemType m_eItemType;
        bool m_bCanMake;
    };
    void RebuildRecipeList();
    void AddLearnt();
    void SetProduct(const ItemInitial& product);
    bool HasRoomAfter(const std::vector<struct MaterialShare>& plan, const ItemInitial& product) const;
    void Finish(const ItemInitial& product);

    std::vector<RecipeFlag> m_pWorkTableItemTypeList;
    std::vector<EItemType> m_pRecipeItemTypeList;
    WorkStation m_Station;
    bool m_bHasStation = false;
    bool m_bContainPersist = true;
    bool m_bForCompositor = false;
    Ref<Text> m_pTitleNameText, m_pQueueTitleText, m_pCoinText;
    Ref<Object> m_pQueueGo;
};

}  // namespace brakken
