// Whoever sleeps in it gets well again.
#include "game/base/core/News.h"
#include "game/base/look/items/ItemRecipes.h"
#include "game/bodies/characters/Role.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/building/Register.h"
#include "game/tables/data/ItemList.h"

namespace brakken {

namespace {

class Bed : public Build {
public:
    void DoInteract(Role& role) override {
        // The base reports the use first, then sleep is offered. For any role but the local player
        // both steps stay silent.
        Build::DoInteract(role);
        if (role.IsLocalPlayer()) News::OffersTalk("BedSleep");
    }
};

void DrawBed(Sketch& s) {
    using namespace palette;
    Legs(s.Paint(kDarkWood), .42f, .92f, .34f, .05f);
    // Boxes are given by centre and half size. The frame ends at .36 and the mattress begins at
    // .34, so no gap shows between them.
    s.Paint(kWood).ChamferedBox({0, .30f, 0}, {.46f, .06f, .98f}, .015f);
    s.ChamferedBox({0, .52f, -.98f}, {.48f, .40f, .04f}, .020f);
    s.ChamferedBox({0, .36f, .98f}, {.48f, .24f, .04f}, .020f);
    s.Paint(kLinen).ChamferedBox({0, .42f, 0}, {.43f, .08f, .92f}, .035f);
    s.ChamferedBox({0, .53f, -.72f}, {.30f, .06f, .16f}, .045f);
    // Wider than the mattress by .02 on each side and .04 higher, so it hangs over the edges. The
    // linen band below covers its upper end at z -.42.
    s.Paint(0x9A3A2E).ChamferedBox({0, .455f, .26f}, {.450f, .085f, .68f}, .040f);
    s.Paint(kLinen).ChamferedBox({0, .545f, -.36f}, {.44f, .012f, .09f}, .006f);
}

}  // namespace

void RegisterBed() {
    AddItemDrawing(EItemType::Bed, {DrawBed});
    RegisterBuild<Bed>("Bed", {EItemType::Bed});
}

}  // namespace brakken
