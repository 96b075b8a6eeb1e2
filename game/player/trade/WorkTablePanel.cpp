/*
 * Lists what can be made, at a station or from the player's own recipes, and carries out the
 * making. RebuildRecipeList joins the products given with the learnt ones and marks those that the
 * chosen backpack has materials for. A tap on a row opens its details; OnMake checks materials and
 * room, takes the materials and hands over to Finish, which fills the station's queue or the
 * backpack. Update copies the station's current order and time into static fields from which the
 * queue's cells count down. With m_bForCompositor set, OnMake only sets the machine's product.
 */
#include "game/player/trade/WorkTablePanel.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/scene/Random.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/view/SoundManager.h"
#include "game/player/trade/Crafting.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/Trader.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>
#include <tuple>

namespace brakken {

namespace {

constexpr Color kNeedMaterialColor{0.275f, 0.275f, 0.275f, 1}, kCanMakeColor{0, 1, 0, 1};

// What a station can learn to make. A workbench learns everything.
using enum EItemType;
// A learnt recipe on a station's list appears there even when the panel was opened without learnt
// recipes.
struct Lessons {
    EItemType m_eStation;
    std::vector<EItemType> m_pItemTypes;
};
const std::vector<Lessons>& AllLessons() {
    static const std::vector<Lessons> lessons{
        {Furnace,
         {BronzeBullion, IronBullion, TitaniumBullion, SilverBullion, GoldBullion, ThoriumBullion, KryptonBullion}},
        {AssemblyMachine,
         {AdaptiveFrame, BigFan, CableWindingMachine, CircuitBoard, Concrete, Frame, Grinder, HardDiskDrive,
          IntelligentDivider, ReinforcedCopperSheet, ReinforcedFrame, Stator, Rotor}},
        {ConstructionMachine,
         {CopperSheet, Frame, HighSpeedCable, IronSheet, PowerCable, ReinforcedCopperSheet, Screw, SilverBeam,
          SilverPipe, Rotor, Wire, Leaf, Grass}},
    };
    return lessons;
}

bool IsBuildingPiece(EItemType type) {
    const EItemType base = GetBaseType(type);
    // Relies on the order of EItemType: a building piece has to stand between these two entries to
    // count as one.
    return base >= AdvancedWoodWall1A1 && base <= WoodWindow2A2;
}

// Three planks and one rope read "Plank x3、Rope": a count of 1 is left out, and the mark stands
// only between names.
std::string NamesOf(const Recipe& recipe) {
    std::string names;
    for (const StackItem& entry : recipe) {
        if (!names.empty()) names += "、";
        names += RecordOf(entry.m_eItemType).m_sName;
        if (entry.m_iCount != 1) names += Format(" x{0}", entry.m_iCount);
    }
    return names;
}

}  // namespace

void WorkTableCell::Describe(Fields& f) {
    f("CountText", &WorkTableCell::m_pCountText);
    f("IconImage", &WorkTableCell::m_pIconImage);
    f("IconBGImage", &WorkTableCell::m_pIconBGImage);
    f("GradeImage", &WorkTableCell::m_pGradeImage);
}

void WorkTableCell::SetInfo(const StackItem* material) {
    GetObject().SetActive(material != nullptr);
    if (!material) return;
    m_pCountText->SetText(material->m_iCount == 1 ? std::string() : std::to_string(material->m_iCount));
    // The count comes before this test, since the same material can be needed in another amount.
    // The pictures depend on the type alone and stay.
    if (material->m_eItemType == m_eShownType) return;
    m_eShownType = material->m_eItemType;
    const ItemInitial& record = RecordOf(m_eShownType);
    m_pGradeImage->SetColor(FrameColorOf(record.m_eGrade));
    m_pIconImage->SetPicture(UIManager::Instance()->GetItemSprite(record.m_eAssetItemType));
}

void ShowMaterials(const Recipe& materials, const std::vector<Ref<WorkTableCell>>& cells) {
    // Cells left over get null and hide; materials beyond the last cell are not shown.
    for (size_t i = 0; i < cells.size(); ++i) cells[i]->SetInfo(i < materials.size() ? &materials[i] : nullptr);
}

void WorkTableRow::Describe(Fields& f) {
    GoodsRow::Describe(f);
    f("NameText", &WorkTableRow::m_pNameText);
    f("WorkText", &WorkTableRow::m_pWorkText);
    f("WorkTableCellList", &WorkTableRow::m_pWorkTableCellList);
}

void WorkTableRow::SetInfo(int index, EItemType product, bool canMake, WorkTablePanel& panel) {
    m_iCellIndex = index;
    m_pWorkTablePanel = &panel;
    m_pItemDetailSubPanel = panel.m_pItemDetailSubPanel;
    SetActiveGO(true);
    // Rows are reused while scrolling and filled again on a refresh, so name, pictures and
    // materials are set only for another product. Whether it can be made changes with the backpack
    // and is set each time.
    const bool isOther = !m_pItemInitial || m_pItemInitial->m_eItemType != product;
    m_pItemInitial = &RecordOf(product);
    if (isOther) {
        ShowMaterials(MaterialsToShow(m_pItemInitial->m_pFormulaItemTypeList), m_pWorkTableCellList);
        SetGrade(m_pItemInitial->m_eGrade);
        m_pNameText->SetText(m_pItemInitial->m_sName);
        SetIconImageInfo();
    }
    m_pWorkText->SetText(canMake ? TextTable::CanBeMade : TextTable::MaterialsNeeded);
    m_pWorkText->SetColor(canMake ? kCanMakeColor : kNeedMaterialColor);
}

void WorkTableRow::OnClick() {
    m_pItemDetailSubPanel->SetInfo(m_iCellIndex, *m_pWorkTablePanel, *m_pItemInitial);
}

void MakeStackItemCell::Describe(Fields& f) {
    StackItemCell::Describe(f);
    f("MakeTimeText", &MakeStackItemCell::m_pMakeTimeText);
}

// The static slot and time come from WorkTablePanel::Update. The time is a moment on the clock of
// played time: ready at 130 and now at 117.5 leaves 12.5, shown as 12. Below one second it shows
// nothing.
void MakeStackItemCell::Update() {
    using Queue = WorkTableQueueItemContainer;
    const bool isCurrent = m_pSlot && m_pSlot == Queue::m_pCurrentQueueStackItem;
    const bool isMade = isCurrent && m_pSlot->m_iCount > 0 && Queue::m_fMakeTime != Queue::kIdle;
    // One that waits for room in the backpack is ready and has no time left.
    const int seconds = isMade ? std::max(static_cast<int>(Queue::m_fMakeTime - FrameTime::m_fPlayedTime), 0) : 0;
    // Touches the text only when the whole second has changed.
    if (seconds == m_iShownSeconds) return;
    m_iShownSeconds = seconds;
    m_pMakeTimeText->GetObject().SetActive(seconds != 0);
    m_pMakeTimeText->SetText(std::to_string(seconds));
}

// It is a part of the panel, so it neither covers the world nor ends a trade.
void WorkTableQueueItemContainer::InitArgs(const PanelArgs& args) {
    m_pStackItemList = args.Get<StackList*>(0);
    // Asks m_pBuild first, so the queue of a building that has gone is not read.
    SetScrollSource([this] { return m_pBuild && m_pStackItemList ? m_pStackItemList->size() : 0; }, kCellsPerRow);
    RefreshUI();
}

void WorkTablePanel::ShowWorkTablePanel(const std::vector<EItemType>& products, const WorkStation& station,
                                        bool withLearnt, bool setsProduct) {
    // Copies its arguments, as Trader may keep the callback and run it again for each choice, long
    // after this call. isStation tells a station that went from a panel that never had one.
    const auto open = [=, isStation = static_cast<bool>(station)] {
        if (isStation && !station) return;  // it went while the player chose
        UIManager::Instance()->ShowSurface(PanelType::WorkTablePanel, {products, station, withLearnt, setsProduct});
    };
    // Setting a product takes nothing from a backpack, so no mate is asked for.
    setsProduct ? Trader::BeginAlone(open) : Trader::Begin(open);
}

void WorkTablePanel::ShowPlayersRecipes() {
    Trader::BeginAlone([] {
        // Without a station, what is made goes straight to the backpack.
        UIManager::Instance()->ShowSurface(PanelType::WorkTablePanel,
                                           {PersistManager::Instance()->m_pFormulaPersistList});
    });
}

void WorkTablePanel::Describe(Fields& f) {
    ScrollViewUIBase::Describe(f);
    f("ItemDetailSubPanel", &WorkTablePanel::m_pItemDetailSubPanel);
    f("WorkTableQueueItemContainer", &WorkTablePanel::m_pWorkTableQueueItemContainer);
    f("TitleNameText", &WorkTablePanel::m_pTitleNameText);
    f("QueueGo", &WorkTablePanel::m_pQueueGo);
    f("QueueTitleText", &WorkTablePanel::m_pQueueTitleText);
    f("CoinText", &WorkTablePanel::m_pCoinText);
}

void WorkTablePanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    m_pRecipeItemTypeList = args.Get<std::vector<EItemType>>(0);
    m_Station = args.Get<WorkStation>(1);
    // Kept apart from m_Station, which no longer tests true once the building is gone; Update
    // needs both to notice that.
    m_bHasStation = static_cast<bool>(m_Station);
    m_bContainPersist = args.Get<bool>(2, true);
    m_bForCompositor = args.Get<bool>(3);
    SetText(m_pTitleNameText, m_bForCompositor ? TextTable::SetProductType : TextTable::WorkTable);
    SetText(m_pQueueTitleText, TextTable::MakingQueue);
    m_pItemDetailSubPanel->GetObject().SetActive(false);

    WorkTableQueueItemContainer& queue = *m_pWorkTableQueueItemContainer;
    // Set before the queue's InitArgs, which already counts its slots through it.
    queue.m_pBuild = m_Station.m_pBuild;
    m_pQueueGo->SetActive(m_bHasStation);
    queue.InitArgs({m_Station.m_pQueueItemList});

    RebuildRecipeList();
    SetScrollData(m_pWorkTableItemTypeList, 1);
    m_pScroller->ReloadData();  // from its top, where what can be made stands
    UIManager::Instance()->ActiveAllBGPanel(false);
    RefreshUI();
}

void WorkTablePanel::Update() {
    if (m_bHasStation && m_Station && m_Station.m_pBuild->GetObject().IsActive()) {
        using Queue = WorkTableQueueItemContainer;
        if (Queue::m_bActive && m_Station.m_pWatch) {
            std::tie(Queue::m_pCurrentQueueStackItem, Queue::m_fMakeTime) =
                m_Station.m_pWatch(Trader::GetSelectedPartnerBackPack());
        }
        return;
    }
    if (!m_bHasStation) return;
    // The building is gone or switched off. Cleared before anything closes, so this part runs
    // once; Trader::Reset also comes before the closing, or Trader::Return would show the chooser
    // again.
    m_bHasStation = false;
    m_Station = {};
    Trader::Reset();  // nothing to come back to
    UIManager::Instance()->CloseActiveUIBase(PanelType::BackPackPanel);
    OnClose();
}

void WorkTablePanel::RefreshUI() {
    RebuildRecipeList();
    SetText(m_pCoinText, std::to_string(PlayerProfile::Instance().GetCoin()));
    m_pScroller->ReloadData(m_pScroller->RelativePosition());
    if (m_bHasStation) m_pWorkTableQueueItemContainer->RefreshUI();
    m_pItemDetailSubPanel->ShowMeansToMake();
}

bool WorkTablePanel::CanMake(EItemType product) const {
    // A product that is not on the list cannot be made; a machine's product can be chosen without
    // any materials.
    const auto entry = std::ranges::find(m_pWorkTableItemTypeList, product, &RecipeFlag::m_eItemType);
    return m_bForCompositor || (entry != m_pWorkTableItemTypeList.end() && entry->m_bCanMake);
}

ListRow* WorkTablePanel::GetCellView(ListView& list, int dataIndex, int) {
    auto* row = static_cast<WorkTableRow*>(list.TakeRow(*m_pScrollerCellView));
    const RecipeFlag& entry = m_pWorkTableItemTypeList[static_cast<size_t>(dataIndex)];
    row->SetInfo(dataIndex, entry.m_eItemType, entry.m_bCanMake, *this);
    return row;
}

void WorkTablePanel::DisablePanel() {
    ScrollViewUIBase::DisablePanel();
    ShowWorldBehindPanels();
}

void WorkTablePanel::AddLearnt() {
    const auto& learnt = PersistManager::Instance()->m_pFormulaPersistList;
    const EItemType station = m_bHasStation ? GetBaseType(m_Station.m_eItemType) : None;
    const auto lessons = std::ranges::find(AllLessons(), station, &Lessons::m_eStation);
    const auto add = [this](EItemType type) {
        // A learnt product that the station offers anyway must not stand there twice.
        if (std::ranges::find(m_pWorkTableItemTypeList, type, &RecipeFlag::m_eItemType) ==
            m_pWorkTableItemTypeList.end()) {
            m_pWorkTableItemTypeList.push_back({type, false});
        }
    };
    for (const EItemType type : learnt) {
        const bool isTaught = lessons != AllLessons().end() && Contains(lessons->m_pItemTypes, type);
        // What the station teaches is added in any case. Other learnt recipes need
        // m_bContainPersist, and building pieces among them also a workbench.
        if (isTaught || (m_bContainPersist && (station == Workbench || !IsBuildingPiece(type)))) add(type);
    }
}

// What can be made comes first, unless a product is chosen for good.
void WorkTablePanel::RebuildRecipeList() {
    m_pWorkTableItemTypeList.clear();
    for (const EItemType type : m_pRecipeItemTypeList) m_pWorkTableItemTypeList.push_back({type, false});
    AddLearnt();
    const StackList* backpack = Trader::GetSelectedPartnerBackPack();
    // With no backpack the marks stay false.
    if (!backpack) return;
    const MaterialStock stock(*backpack);
    for (RecipeFlag& entry : m_pWorkTableItemTypeList) {
        // An empty recipe would lack nothing, so it is ruled out by itself.
        const Recipe& recipe = RecordOf(entry.m_eItemType).m_pFormulaItemTypeList;
        entry.m_bCanMake = !recipe.empty() && stock.Suffices(recipe);
    }
    if (m_bForCompositor) return;
    const auto others = std::stable_partition(m_pWorkTableItemTypeList.begin(), m_pWorkTableItemTypeList.end(),
                                              std::mem_fn(&RecipeFlag::m_bCanMake));
    // The partition keeps the order in both parts, and only the first is turned round: of A, B, C,
    // D with B and D possible it makes B, D, A, C and then D, B, A, C.
    std::reverse(m_pWorkTableItemTypeList.begin(), others);
}

void WorkTablePanel::OnMake(const ItemInitial& product) {
    if (m_bForCompositor) return SetProduct(product);
    StackList* backpack = Trader::GetSelectedPartnerBackPack();
    const Recipe& recipe = product.m_pFormulaItemTypeList;
    if (!backpack || recipe.empty()) return;
    const Recipe missing = MaterialStock(*backpack).Missing(recipe);
    if (!missing.empty()) {
        News::Tell(Format(TextTable::MissingMaterials, NamesOf(missing)), 2, true);
        return m_pItemDetailSubPanel->GetObject().SetActive(false);
    }

    // Nothing is taken before all of it can be, and the product has a place.
    const std::vector<MaterialShare> plan = PlanMaterials(*backpack, recipe);
    for (const MaterialShare& share : plan) {
        const StackItem& slot = (*backpack)[share.m_iSlot];
        // A material may be a worn bag whose room is still in use; one such slot stops the making
        // before anything was taken.
        if (CanLeave(*backpack, slot)) continue;
        auto* panel = UIManager::Instance()->GetActiveUIBase<StackItemContainer>(PanelType::BackPackPanel);
        return panel ? panel->RefuseFullBag(slot) : News::Tell(TextTable::SlotIsTaken);
    }
    // At a station the product goes to the queue, so room in the backpack matters only without
    // one.
    if (!m_bHasStation && !HasRoomAfter(plan, product)) return News::Tell(TextTable::NotEnoughSpace);
    if (SoundManager* sounds = SoundManager::Instance()) {
        const bool isFood = HasRootItemType(product.m_iRootItemType, ERootItemType::Cargo);
        isFood ? sounds->PlayCook() : sounds->PlayBlacksmith();
    }
    for (const MaterialShare& share : plan) Remove(*backpack, (*backpack)[share.m_iSlot], share.m_iCount);
    Finish(product);
    UIManager::Instance()->RefreshUIBase(PanelType::BackPackPanel);
    RefreshUI();
    PersistManager::Instance()->SaveAll(true);
}

// Plays the plan through on a copy, because slots that the materials free can take the product.
// OnMake has made sure that there is a backpack.
bool WorkTablePanel::HasRoomAfter(const std::vector<MaterialShare>& plan, const ItemInitial& product) const {
    const StackList& backpack = *Trader::GetSelectedPartnerBackPack();
    StackList left;
    CopyStackItems(backpack, left);
    size_t lostSlots = 0;
    for (const MaterialShare& share : plan) {
        StackItem& slot = left[share.m_iSlot];
        if (backpack[share.m_iSlot].m_bEquip) lostSlots += static_cast<size_t>(slot.m_pItemInitial->m_iSpace);
        slot.m_iCount -= share.m_iCount;
        if (slot.m_iCount <= 0) slot.SetItemType(None);
    }
    // Worn bags that are used up take their slots from the end: 20 slots less a bag of 4 leave 16.
    // The minimum keeps the unsigned size from going below zero.
    left.resize(left.size() - std::min(lostSlots, left.size()));
    return HasRoomFor(left, product.m_eItemType, product.m_ustPickUpCount);
}

void WorkTablePanel::Finish(const ItemInitial& product) {
    // The materials are already gone at this point. A rate of 15 fails on draws from 0 to 14, and
    // a rate of 0 does not fail.
    if (Random::Range(0, 100) < product.m_byMakeFailureRate) return News::Tell(TextTable::MakingFailed);
    if (!m_bHasStation) {
        News::Tell(TextTable::Made);
        Receive(*Trader::GetSelectedPartnerBackPack(), product.m_eItemType, product.m_ustPickUpCount, 0,
                Trader::Owner());
        return;
    }
    StackList& queue = *m_Station.m_pQueueItemList;
    if (!HasRoomFor(queue, product.m_eItemType, product.m_ustPickUpCount)) return News::Tell(TextTable::QueueFull);
    AddToList(queue, product.m_eItemType, product.m_ustPickUpCount);
    // A moment, not a length: 30 seconds begun at 500 end at 530.
    m_Station.m_pSetMakeTime(FrameTime::m_fPlayedTime + product.m_fMakeTime);
}

void WorkTablePanel::SetProduct(const ItemInitial& product) {
    // ShowWorkTable gives this callback only to a Compositor.
    if (m_Station.m_pSetProductType) {
        m_Station.m_pSetProductType(product.m_eItemType);
        // The slots are emptied but not removed, so the queue keeps its length.
        for (StackItem& slot : *m_Station.m_pQueueItemList) slot.SetItemType(None);
        // Missing raw material only brings a message; the product is set all the same.
        if (IsAllEmpty(*m_Station.m_pStackItemList)) News::Tell(TextTable::NoRawMaterial);
    }
    UIManager::Instance()->CloseActiveUIBase(PanelType::BackPackPanel);
    OnClose();
}

}  // namespace brakken
