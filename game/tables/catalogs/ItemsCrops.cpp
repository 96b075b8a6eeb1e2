// What grows in the fields: seed, sprout, growing and ripe plant of each crop. Each stage names the next as its
// product.
#include "engine/text/Format.h"
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/ItemList.h"

namespace brakken {

namespace {

using enum EItemType;

struct Crop {
    // What the ripe plant yields. Its name and price come from its own record, so the crops must
    // be in the item list before AddCrops runs.
    EItemType type;
    int seedPrice;
    float seedHealth;
    bool isTree = false;
};

// In the order of the stages' types.
constexpr Crop kCrops[] = {
    {Apple, 1, 10, true}, {Banana, 5, 14, true},  {Cabbage, 10, 19},      {Capsicm, 15, 27},
    {Carrot, 20, 38},     {Corn, 25, 41},         {Cucumber, 30, 46},     {EggPlant, 35, 53},
    {Garlic, 40, 61},     {Ginger, 45, 68},       {Kiwi, 2, 12, true},    {Mango, 6, 16, true},
    {Onion, 11, 21},      {Orange, 16, 28, true}, {Plum, 21, 39, true},   {Pomegranate, 26, 42, true},
    {Potato, 31, 47},     {Pumpkin, 36, 54},      {Quince, 41, 62, true}, {Beetroot, 46, 69},
    {Spinatch, 3, 13},    {Tomato, 7, 17},        {Watermelon, 12, 22},   {Flour, 17, 29},
    {Zucchini, 22, 40},
};

// Adds the row's index to the first type of a stage: index 2 with AppleSeed gives the third seed
// type, which belongs to Cabbage. All four stages must therefore keep the order of kCrops.
EItemType StageOf(EItemType firstOfStage, size_t crop) {
    return static_cast<EItemType>(static_cast<int>(firstOfStage) + static_cast<int>(crop));
}

// Sets the values that plants have in common; callers overwrite what differs, as the seeds do with
// price, health and stack limit.
ItemInitial MakePlant(EItemType type, std::string_view name) {
    ItemInitial item = SingleItem(type, name);
    item.m_iRootItemType = ClassBit(ERootItemType::Deploy);
    item.m_iPrice = 50;
    item.m_fHealth = 30;
    item.m_iStackLimit = 10;
    return item;
}

// The plant that yields Flour is called by another word than its product, so the record's name
// does not serve here.
std::string_view WordFor(EItemType crop) {
    if (crop == Flour) return "小麦";
    return RecordOf(crop).m_sName;
}

int PriceOf(EItemType crop) {
    return RecordOf(crop).m_iPrice;
}

// Trees take twice as long to grow. The younger the plant, the more the crop's price counts.
float GrowTime(const Crop& crop, float priceShare) {
    // For a price of 100 the shares 1, 0.5 and 0.25 give 160, 110 and 85. A tree doubles the whole
    // sum, the fixed 60 included, so its seed takes 320.
    const float time = static_cast<float>(PriceOf(crop.type)) * priceShare + 60;
    return crop.isTree ? time + time : time;
}

std::string PlantName(const Crop& crop) {
    return Format(crop.isTree ? "{0}树" : "{0}", WordFor(crop.type));
}

}  // namespace

// Runs one pass per stage, so items are added stage by stage and not crop by crop. A stage points
// to the next by type alone, which is why the next item may be added later.
void AddCrops() {
    for (size_t i = 0; i < std::size(kCrops); ++i) {
        const Crop& crop = kCrops[i];
        ItemInitial seed = MakePlant(StageOf(AppleSeed, i), Format("{0}种子", WordFor(crop.type)));
        seed.m_eAssetItemType = Seed;
        seed.m_iPrice = crop.seedPrice;
        seed.m_fHealth = crop.seedHealth;
        seed.m_iStackLimit = 99;
        seed.m_fMakeTime = GrowTime(crop, 1);
        seed.m_eSubTypeOrProduct = StageOf(AppleSprout, i);
        seed.m_sDescription = "种到土里，一阵子便可以长出树";
        seed.m_pFormulaItemTypeList = {{BronzeBullion, 10}, {IronBullion, 10}};
        AddItem(std::move(seed));
    }
    for (size_t i = 0; i < std::size(kCrops); ++i) {
        ItemInitial sprout = MakePlant(StageOf(AppleSprout, i), Format("{0}幼苗", WordFor(kCrops[i].type)));
        sprout.m_fMakeTime = GrowTime(kCrops[i], 0.5f);
        sprout.m_eSubTypeOrProduct = StageOf(AppleGrowth, i);
        AddItem(std::move(sprout));
    }
    for (size_t i = 0; i < std::size(kCrops); ++i) {
        ItemInitial growing = MakePlant(StageOf(AppleGrowth, i), PlantName(kCrops[i]));
        growing.m_fMakeTime = GrowTime(kCrops[i], 0.25f);
        growing.m_eSubTypeOrProduct = StageOf(AppleMaturity, i);
        AddItem(std::move(growing));
    }
    for (size_t i = 0; i < std::size(kCrops); ++i) {
        const Crop& crop = kCrops[i];
        const int price = PriceOf(crop.type);
        ItemInitial ripe = MakePlant(StageOf(AppleMaturity, i), PlantName(crop));
        // With a crop price of 100 a tree gets (100 + 60) * 10 = 1600 and another plant 100 * 5 +
        // 60 = 560.
        ripe.m_fHealth = static_cast<float>(crop.isTree ? (price + 60) * 10 : price * 5 + 60);
        ripe.m_iSpace = crop.isTree ? 10 : 1;
        // The chain closes with the crop itself instead of a further stage. No growing time is set
        // here.
        ripe.m_eSubTypeOrProduct = crop.type;
        AddItem(std::move(ripe));
    }

    ItemInitial wilted = MakePlant(Wilt, "枯萎的植物");
    wilted.m_iPrice = 1;
    wilted.m_iStackLimit = 999;
    AddItem(std::move(wilted));
}

}  // namespace brakken
