// What every item looks like. All grades of a family share one look: the grade colours one small thing on it.
#pragma once

#include "engine/render/Renderer.h"
#include "game/tables/data/ItemTypes.h"

#include <vector>

namespace brakken {

// Things stand upright: weapons with the hand at the origin and the tip up, shields with the face forward, worn things
// as they sit on the bone that they hang on, all others on the ground.
struct ItemLook {
    MeshPtr m_pMesh;  // none for what has no record; that of a limb is for its picture only
    MeshColors m_Colors{};
    Box m_Blade;                  // of weapons: what strikes
    std::vector<Vec3> m_vPoints;  // of bows: ends and middle of the string; of crossbows: where the bolt leaves; of
                                  // building pieces: where neighbours join
};

inline constexpr size_t kGradeSlot = 3;  // of the colours

// By the type whose model an item has (ItemInitial::m_eAssetItemType); made on first use.
const ItemLook& FindItemLook(EItemType type);

// A helmet takes the place of whatever the figure has on its head; its own comes back afterwards.
void ShowOwnHeadgear(ModelRenderer& figure, bool show);
void ShowCape(ModelRenderer& figure, bool show);  // it would hang out through a bag

}  // namespace brakken
