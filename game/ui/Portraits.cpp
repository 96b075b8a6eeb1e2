/*
 * Paints pictures of items and characters from their models when a picture's name begins with
 * "Item/" or "Character/". RegisterPortraits adds one painter for each prefix; it cuts the prefix
 * off and passes the rest of the name on. A painter returns false, before it draws, if the name
 * leads to no model.
 */
#include "game/ui/Portraits.h"

#include "engine/render/Studio.h"
#include "engine/ui/Picture.h"
#include "game/data/ItemClasses.h"
#include "game/data/StaticInfo.h"
#include "game/look/Items.h"

#include <glm/gtc/matrix_transform.hpp>

namespace brakken {

namespace {

// Weapons lie with the tip to the upper right and are thickened, so that one can tell them apart when they are small.
struct Stand {
    Vec3 m_vTurn;
    float m_fLean = 0;  // degrees, clockwise
    float m_fThickness = 1;
};

Stand StandOf(const ItemInitial* record) {
    constexpr int kWeapons = StaticInfo::PrimarySecondaryMeleeThrowMask;
    // Weapons are asked for first, so a record that is both weapon and shield stands as a weapon.
    if (record && HasAnyFlag(record->m_iRootItemType, kWeapons)) return {{0, 20, 0}, 45, 1.7f};
    if (record && HasRootItemType(record->m_iRootItemType, ERootItemType::Shield)) return {{0, 200, 0}};
    return {{0, 152, 0}};
}

bool PaintItem(std::string_view name, const RenderTexture& target) {
    const auto type = ParseEnum<EItemType>(name);
    if (!type) return false;
    const ItemLook& look = FindItemLook(*type);
    if (!look.m_pMesh) return false;
    const Stand stand = StandOf(StaticInfo::Instance().m_pItemInitialData.Find(*type));
    // Negative, because a positive turn about z runs counterclockwise while the lean is clockwise.
    const Mat4 lean = glm::rotate(Mat4(1), -stand.m_fLean * kDegToRad, Vec3(0, 0, 1));
    Model model;
    model.m_pBones.push_back({"Item"});
    // The scale stands to the right of the lean and so acts first, along the item's own x and z;
    // its length along y stays.
    model.m_pParts.emplace_back(look.m_pMesh, 0, look.m_Colors,
                                glm::scale(lean, Vec3(stand.m_fThickness, 1, stand.m_fThickness)));
    TakePicture(target, model, {}, {.m_vTurn = stand.m_vTurn});
    return true;
}

bool PaintCharacter(std::string_view name, const RenderTexture& target) {
    const ModelPtr model = Models::Find(name);
    if (!model) return false;
    TakeCloseUp(target, *model, {}, "Head", 0.3f, {.m_vTurn = {0, 160, 0}});
    return true;
}

}  // namespace

void RegisterPortraits() {
    const auto add = [](std::string_view prefix, bool (*paint)(std::string_view, const RenderTexture&)) {
        Picture::AddPainter(std::string(prefix), [=](std::string_view name, const RenderTexture& target) {
            // The prefix is kept as a view, so it must outlive the painter, as the literals below
            // do.
            return paint(name.substr(prefix.size()), target);
        });
    };
    add("Item/", PaintItem);
    add("Character/", PaintCharacter);
}

}  // namespace brakken
