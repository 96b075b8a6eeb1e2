/*
 * Draws small pictures of items and characters from their models whenever a Picture asks for a
 * name with a known prefix. RegisterPortraits ties each prefix to a paint function, which gets the
 * rest of the name and returns false if it finds nothing to draw. For items, the record decides
 * the pose through StandOf, the look supplies mesh and colours, and ExposureFor brightens dark
 * ones before the picture is taken. Characters need only their model.
 */
#include "game/player/ui/Portraits.h"

#include "engine/render/Sketch.h"
#include "engine/render/Studio.h"
#include "engine/ui/Picture.h"
#include "game/base/look/items/Items.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <cmath>

#include <glm/gtc/matrix_transform.hpp>

namespace brakken {

namespace {

// Weapons lie with the tip to the upper right and are thickened, so that one can tell them apart when they are small.
struct Stand {
    Vec3 m_vTurn{0, -28, 0};
    float m_fLean = 0;  // degrees, clockwise
    float m_fThickness = 1;
    // Share of the item's length that the picture shows; 1 is the whole of it.
    float m_fPart = 1;
};

// Without a record, or for items that are neither weapon nor shield, the default pose is used.
Stand StandOf(const ItemInitial* record, const Mesh& mesh) {
    constexpr int kWeapons = StaticInfo::PrimarySecondaryMeleeThrowMask;
    constexpr float kSword = 1;  // metre; a spear in the same picture would be a thread
    // Never below 1, so a dagger is treated like a sword of one metre and keeps the full basic
    // thickening.
    const float length = std::max(mesh.m_Bounds.Size().y / kSword, 1.0f);
    if (record && HasAnyFlag(record->m_iRootItemType, kWeapons)) {
        // Of a spear one sees the head and a piece of the shaft.
        constexpr float kLong = 1.45f, kLeast = 0.58f;
        constexpr int kWhole = TrunkItemTypeMask({ETrunkItemType::Bow, ETrunkItemType::Sword});
        const bool isWhole = HasAnyFlag(record->m_iTrunkItemType, kWhole);
        // A spear of 2 m shows 1.45 / 2 = 0.725 of itself. At 3 m the quotient would be 0.48, so
        // the lower limit of 0.58 holds. Up to 1.45 m everything is shown.
        const float part = isWhole ? 1 : std::clamp(kLong / length, kLeast, 1.0f);
        // Thickness follows the length in view, so that long and short weapons look equally
        // sturdy: 1.7 for a sword of 1 m, 1.7 * 2 * 0.725 = 2.47 for the spear of 2 m.
        return {{0, 20, 0}, 45, 1.7f * length * part, part};
    }
    if (record && HasRootItemType(record->m_iRootItemType, ERootItemType::Shield)) return {{0, -12, 0}};
    return {};
}

// Bows are made without their string, which moves.
void AddString(Model& model, const Vec3& from, const Vec3& to, const Mat4& frame) {
    // Made at the first bow and shared by all later ones; only the matrix differs.
    static const MeshPtr line = MakeMesh([](Sketch& s) { s.Paint(0xE8E0CE).Box(Vec3(0), Vec3(1)); });
    const Mat4 place = glm::translate(frame, (from + to) * 0.5f);
    // The box is stretched along y and not turned, so both ends have to lie above each other in
    // the bow's own space. Ends 1.2 apart give a half length of 0.6.
    const Vec3 half(0.004f, glm::distance(from, to) * 0.5f, 0.004f);
    model.m_pParts.emplace_back(line, 0, MeshColors{}, glm::scale(place, half));
}

// Black iron and coal would be lost on a dark slot.
float ExposureFor(const ItemLook& look) {
    constexpr float kDark = 0.36f, kMost = 3;
    const Mesh& mesh = *look.m_pMesh;
    const auto part = [](uint8_t value) { return static_cast<float>(value) / 255.0f; };
    float light = 0, area = 0;
    for (size_t i = 0; i + 2 < mesh.m_pIndices.size(); i += 3) {
        const Vertex& a = mesh.m_pVertices[mesh.m_pIndices[i]];
        const Vec3 ab = mesh.m_pVertices[mesh.m_pIndices[i + 1]].m_vPosition - a.m_vPosition,
                   ac = mesh.m_pVertices[mesh.m_pIndices[i + 2]].m_vPosition - a.m_vPosition;
        // One colour stands for the whole triangle, that of its first corner: either from the
        // look's slots or, if the slot number is beyond them, from the vertex itself.
        const Color color = a.m_iSlot < kColorSlots ? look.m_Colors[a.m_iSlot]
                                                    : Color{part(a.m_iColor[0]), part(a.m_iColor[1]),
                                                            part(a.m_iColor[2]), part(a.m_iColor[3])};
        // This is twice the area of the triangle. The factor does no harm, since it is in both
        // sums and cancels out in the quotient.
        const float size = glm::length(glm::cross(ab, ac));
        // Alpha below 0.9 is read as a degree of metal: 0.8 takes away 40 percent of the
        // brightness. From 0.9 on the surface counts as not metallic.
        const float metal = color.a < 0.9f ? color.a : 0;  // it shines here and there, and is dark beside
        light += size * (color.r * 0.3f + color.g * 0.59f + color.b * 0.11f) * (1 - metal * 0.5f);
        area += size;
    }
    // The square of 0.36 over the mean brightness: 0.24 gives 1.5 squared, 2.25, while 0.18 would
    // give 4 and is held at 3. Bright items stay at 1 and are never darkened. The tiny lower bound
    // avoids a division by zero for pure black, and a mesh without area ends at 1.
    return std::clamp(std::pow(kDark * area / std::max(light, 1e-6f), 2.0f), 1.0f, kMost);
}

bool PaintItem(std::string_view name, const RenderTexture& target) {
    const auto type = ParseEnum<EItemType>(name);
    if (!type) return false;
    const ItemLook& look = FindItemLook(*type);
    if (!look.m_pMesh) return false;
    const ItemInitial* record = StaticInfo::Instance().m_pItemInitialData.Find(*type);
    const Stand stand = StandOf(record, *look.m_pMesh);
    const bool isBow = record && HasTrunkItemType(record->m_iTrunkItemType, ETrunkItemType::Bow);
    Mat4 frame = glm::rotate(Mat4(1), stand.m_fLean * kDegToRad, Vec3(0, 0, 1));
    if (isBow) frame = glm::rotate(frame, kPi / 2, Vec3(0, 1, 0));  // seen from the side
    // glm multiplies from the right, so a vertex is scaled first, then turned, then leaned. That
    // way the thickening acts across the item's own length, whatever its pose.
    frame = glm::scale(frame, Vec3(stand.m_fThickness, 1, stand.m_fThickness));
    Model model;
    model.m_pBones.push_back({"Item"});
    model.m_pParts.emplace_back(look.m_pMesh, 0, look.m_Colors, frame);
    // The first and last points of the look are taken as the ends of the string, so a bow needs
    // points in its look. With the same frame the string leans and thickens along with the bow.
    if (isBow) AddString(model, look.m_vPoints.front(), look.m_vPoints.back(), frame);
    TakePicture(target, model, {.m_vTurn = stand.m_vTurn, .m_fExposure = ExposureFor(look), .m_fPart = stand.m_fPart});
    return true;
}

bool PaintCharacter(std::string_view name, const RenderTexture& target) {
    const ModelPtr model = Models::Find(name);
    if (!model) return false;
    // A model with a bone HandL counts as a person and gets a close-up of the head; any other is
    // shown whole.
    const bool isPerson = model->FindBone("HandL") >= 0;
    if (isPerson) TakeCloseUp(target, *model, "Head", 0.3f, {.m_vTurn = {0, -20, 0}});
    if (!isPerson) TakePicture(target, *model, {.m_vTurn = {0, -55, 0}});
    return true;
}

}  // namespace

void RegisterPortraits() {
    const auto add = [](std::string_view prefix, bool (*paint)(std::string_view, const RenderTexture&)) {
        // The painter outlives this call and keeps only a view of the prefix, which is why
        // prefixes have to be literals. Of Item/Broadsword it passes on Broadsword.
        Picture::AddPainter(std::string(prefix), [=](std::string_view name, const RenderTexture& target) {
            return paint(name.substr(prefix.size()), target);
        });
    };
    add("Item/", PaintItem);
    add("Character/", PaintCharacter);
}

}  // namespace brakken
