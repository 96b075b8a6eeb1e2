// Ores, bars and gems.
#include "engine/render/Noise.h"
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

#include <cmath>

namespace brakken {

namespace {

using enum EItemType;
using namespace palette;

// One metal gives two items from one row: DrawMaterial hands m_Color to Bars for the bar and
// m_Vein to Ore for the ore.
struct MetalRow {
    EItemType m_eBar, m_eOre;
    Color m_Color;
    Color m_Vein;  // in the ore
};
constexpr MetalRow kMetals[] = {
    {BronzeBullion, BronzeMineral, Hex(0xB8733F, .6f), Hex(0xC0723A, .4f)},
    {IronBullion, IronMineral, Hex(0x8E9498, .6f), Hex(0x8A6458, .3f)},
    {TitaniumBullion, TitaniumMineral, Hex(0x86AACC, .55f), Hex(0x9FC0D8, .5f)},
    {SilverBullion, SilverMineral, Hex(0xDCE2E6, .65f), Hex(0xE8EEF2, .6f)},
    {GoldBullion, GoldMineral, Hex(0xE8B440, .65f), Hex(0xF0C44A, .6f)},
    {ThoriumBullion, ThoriumMineral, Hex(0x7FA860, .6f), Hex(0x9AE85A, .95f)},
    {KryptonBullion, KryptonMineral, Hex(0x9A7AB8, .6f), Hex(0xC87AF0, .95f)},
};

void Bars(Sketch& s, const Color& color) {
    // The box reaches from 0 to .074 in height, so the third place, at .075, rests the top bar on
    // the lower two. It alone is turned and keeps the full colour, which sets it apart from the
    // darker pair.
    const Vec3 places[] = {{-.085f, 0, .01f}, {.085f, 0, -.01f}, {0, .075f, 0}};
    for (int i = 0; i < 3; ++i) {
        s.In(At(places[i]) * TurnY(i == 2 ? 12.0f : 0.0f), [&] {
            s.Paint(Brighter(color, i == 2 ? 1.0f : .90f))
                .ChamferedBox({0, .037f, 0}, {.076f, .037f, .165f}, .008f, {.74f, .90f});
        });
    }
}

void Ore(Sketch& s, const Color& vein) {
    // The constant seed gives the same rock on each draw. Brightness and surface bumps take their
    // numbers from this one sequence, so adding or reordering a stone reshapes those after it.
    Dice dice(3);
    const Vec4 stones[] = {{-.04f, .085f, 0, .115f}, {.10f, .055f, .06f, .075f}, {.06f, .050f, -.09f, .062f}};
    for (const Vec4& stone : stones) {
        s.Paint(Brighter(kDarkRock, dice.Range(.9f, 1.1f))).Flat();
        s.Ball(Vec3(stone), Vec3(stone.w * 1.15f, stone.w * .86f, stone.w), 1,
               [&](const Vec3& p) { return p * dice.Range(.82f, 1.08f); });
        s.Flat(false);
    }
    s.Paint(vein);
    for (const Vec4& q : {Vec4(-.03f, .16f, .03f, 0), Vec4(-.12f, .12f, .04f, 42), Vec4(.035f, .11f, .085f, -30),
                          Vec4(.12f, .10f, .08f, -24), Vec4(-.07f, .08f, .10f, 20)}) {
        // q.w is a lean in degrees: 42 turns the crystal 42 about z and 21 about x. The fabs keeps
        // the x lean in one direction for either sign.
        s.Flat().In(At(Vec3(q)) * TurnZ(q.w) * TurnX(std::fabs(q.w) * .5f), [&] {
            s.Loft({{-.035f, .026f, .026f}, {.035f, .030f, .030f}, {.070f, .004f, .004f}}, 5);
        });
        s.Flat(false);
    }
}

enum class ECut { Brilliant, Step, Drop, Spire };
struct GemRow {
    EItemType m_eType;
    ECut m_eCut;
    Color m_Color;
};
constexpr GemRow kGems[] = {
    {Diamond, ECut::Brilliant, Hex(0xD8ECF4, .75f)}, {Emerald, ECut::Step, Hex(0x2E9A5A, .7f)},
    {Aquamarine, ECut::Drop, Hex(0x5AC0D0, .7f)},    {Amethyst, ECut::Spire, Hex(0x9A5AC8, .7f)},
    {Ruby, ECut::Brilliant, Hex(0xC42E3E, .7f)},     {Topaz, ECut::Step, Hex(0xE8A838, .7f)},
};

void Gem(Sketch& s, const GemRow& row) {
    s.Paint(row.m_Color).Flat();
    switch (row.m_eCut) {
        case ECut::Brilliant:
            // The point of the cut lies at -.11, so lifting by .11 brings it down to the ground.
            s.In(At(0, .11f, 0) * TurnX(14), [&] {
                s.Loft({{-.11f, .004f, .004f}, {.035f, .125f, .125f, 0, 0, .95f}, {.075f, .078f, .078f}}, 8);
            });
            break;
        case ECut::Step:
            s.In(At(0, .075f, 0) * TurnX(-58), [&] {
                s.Loft({{-.045f, .060f, .085f, 0, 0, .85f},
                        {0, .095f, .125f},
                        {.030f, .078f, .106f},
                        {.050f, .050f, .078f}},
                       8, ECaps::Both, .62f);
            });
            break;
        case ECut::Drop:
            s.Loft({{0, .020f, .018f, 0, 0, .85f},
                    {.045f, .080f, .060f},
                    {.095f, .095f, .070f},
                    {.150f, .055f, .042f},
                    {.215f, .004f, .004f}},
                   8);
            break;
        case ECut::Spire:
            for (const Vec4& q : {Vec4(0, 0, 0, 1), Vec4(.055f, 0, .03f, .66f), Vec4(-.055f, 0, .02f, .74f),
                                  Vec4(.01f, 0, -.055f, .55f)}) {
                // Tilt follows from the offset: x = .055 gives 20.9 degrees, while the crystal at
                // the origin stays upright. q.w is its scale.
                s.In(At(Vec3(q)) * TurnZ(-q.x * 380) * TurnX(q.z * 380) * Sized(q.w), [&] {
                    s.Loft({{0, .036f, .036f, 0, 0, .8f}, {.15f, .042f, .042f}, {.225f, .003f, .003f}}, 6);
                });
            }
            break;
    }
    // Flat shading stays on in the sketch until it is switched off, so it is reset for whatever is
    // drawn next.
    s.Flat(false);
}

// What stands for any vegetable, any fruit and so on in recipes.
constexpr std::pair<EItemType, EItemType> kExamples[] = {
    {VegetableSubType, Cabbage}, {FruitSubType, Apple},          {MeatSubType, Dragonmeat},
    {FlowerSubType, Myosotis},   {MushroomSubType, RedMushroom}, {GemSubType, Aquamarine},
};

}  // namespace

// Tries bars and ores, then gems, then the general types, and returns nullopt for a type found in
// none of them.
std::optional<ItemDrawing> DrawMaterial(EItemType type) {
    for (const MetalRow& row : kMetals) {
        // The drawing runs after this function has returned. The captured reference stays valid
        // because kMetals has static storage; a local table would dangle.
        if (type == row.m_eBar) return ItemDrawing{[&row](Sketch& s) { Bars(s, row.m_Color); }};
        if (type == row.m_eOre) return ItemDrawing{[&row](Sketch& s) { Ore(s, row.m_Vein); }};
    }
    if (const auto* row = FindRow<GemRow>(kGems, type)) return ItemDrawing{[row](Sketch& s) { Gem(s, *row); }};
    for (const auto& [any, example] : kExamples) {
        if (type != any) continue;
        // The first recipe that knows the example wins. DrawMaterial is in its own list so that
        // GemSubType can reach the Aquamarine row. The recursion ends there, as no example is
        // itself a general type; keep it so when adding pairs.
        for (const ItemRecipe recipe : {DrawFood, DrawMeal, DrawPlant, DrawMaterial}) {
            if (auto drawing = recipe(example)) return drawing;
        }
    }
    return std::nullopt;
}

}  // namespace brakken
