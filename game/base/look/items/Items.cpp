/*
 * Makes the look of an item from the first recipe that knows its type, and changes what figures
 * wear on head and back. FindItemLook asks MakeLook once for each type and keeps the answer, so
 * AddItemDrawing has to run before the first lookup of its type. The shapes at the top are shared
 * by the recipes. ShowOwnHeadgear swaps whole models, while ShowCape switches a bone.
 */
#include "game/base/look/items/Items.h"

#include "engine/scene/Object.h"
#include "engine/scene/Transform.h"
#include "game/base/look/figures/Outfit.h"
#include "game/base/look/figures/Parts.h"
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

#include <algorithm>
#include <map>
#include <set>

namespace brakken {

// Draws in the slot the caller has chosen, whereas Shaft picks kGrip itself. With y 1 and
// halfHeight .01 the band runs from .99 to 1.01.
void Collar(Sketch& s, float y, float radius, float halfHeight) {
    s.Loft({{y - halfHeight, radius, radius}, {y + halfHeight, radius, radius}}, 6);
}

void Shaft(Sketch& s, float from, float to, float radius) {
    s.Slot(kGrip).Loft({{from, radius, radius, 0, 0, .85f}, {to, radius, radius}}, 6);
}

void Frond(Sketch& s, const Mat4& frame, float length, float half) {
    s.In(frame, [&] {
        s.Plate({{0, 0},
                 {half, length * .35f},
                 {half * .8f, length * .7f},
                 {0, length},
                 {-half * .8f, length * .7f},
                 {-half, length * .35f}},
                .010f, .002f, .5f, {0, length * .45f});
    });
}

void Placed(Sketch& s, const Mat4& frame, const std::function<void()>& draw) {
    const SketchMark start = s.Here();
    draw();
    // Warps only the points added since the mark, so draw works in unmoved coordinates and earlier
    // shapes stay where they are.
    s.Warp([&](const Vec3& p) { return Vec3(frame * Vec4(p, 1)); }, start);
}

void Colored(Sketch& s, std::initializer_list<Color> colors, const std::function<void()>& draw) {
    const SketchMark start = s.Here();
    draw();
    for (size_t i = start.m_iFace; i < s.Faces().size(); ++i) {
        Sketch::Face& face = s.Faces()[i];
        // Slots without a colour of their own stay as they are, and the index below stays in
        // range. Two colours replace kMetal and kGrip, while kTrim and kGrade remain slots.
        if (face.m_iSlot >= static_cast<int>(colors.size())) continue;
        face.m_Color = colors.begin()[face.m_iSlot];
        face.m_iSlot = kOwnColor;
    }
}

void Legs(Sketch& s, float x, float z, float height, float half) {
    // Boxes are centred at half the height, so the legs stand on y = 0 and end at height.
    for (const float i : {-1.0f, 1.0f})
        for (const float k : {-1.0f, 1.0f})
            s.Box({i * x, height / 2, k * z}, {half, height / 2, half}, Vec2(1), .75f, 1);
}

namespace {

// A static inside the function exists as soon as it is asked for, so other files may add drawings
// while the program starts up.
std::map<EItemType, ItemDrawing>& AddedDrawings() {
    static std::map<EItemType, ItemDrawing> drawings;
    return drawings;
}

std::optional<ItemDrawing> DrawAdded(EItemType type) {
    const auto found = AddedDrawings().find(type);
    return found == AddedDrawings().end() ? std::nullopt : std::optional(found->second);
}

// The order decides: an added drawing counts only if no recipe before it knows the type.
constexpr ItemRecipe kRecipes[] = {DrawBladed, DrawHafted,   DrawRanged, DrawShield,  DrawWorn,  DrawFood, DrawMeal,
                                   DrawPlant,  DrawMaterial, DrawThing,  DrawMachine, DrawPiece, DrawAdded};

ItemLook MakeLook(EItemType type) {
    if (type == kMachineGun) return {Meshes::Find("Machine/MachineGun"), {}, {}, {}};
    if (type == kMortar) return {Meshes::Find("Machine/Mortar"), {}, {}, {}};
    for (const ItemRecipe& recipe : kRecipes) {
        std::optional<ItemDrawing> drawing = recipe(type);
        if (!drawing) continue;
        const auto draw = [&](Sketch& s) {
            s.Crease(drawing->m_fCrease);
            drawing->m_pDraw(s);
        };
        const MeshPtr mesh = MakeMesh(draw, drawing->m_bTall);
        for (Vec3& point : drawing->m_vPoints) point = FromSketch(point);
        Box blade;
        // A drawing without a blade leaves this box empty. Converted corners may trade places, so
        // the box is grown around both.
        if (drawing->m_Blade.m_vMax.y > drawing->m_Blade.m_vMin.y) {
            blade.Add(FromSketch(drawing->m_Blade.m_vMin));
            blade.Add(FromSketch(drawing->m_Blade.m_vMax));
        }
        return {mesh, drawing->m_Colors, blade, std::move(drawing->m_vPoints)};
    }
    return {};
}

}  // namespace

namespace {

std::set<MeshPtr> MeshesOf(std::span<const std::string_view> parts) {
    std::set<MeshPtr> found;
    for (const std::string_view name : parts) found.insert(FindPart(std::string(name)));
    return found;
}

// As he is below a helmet of his own choice.
ModelPtr Bareheaded(const Model& figure) {
    constexpr Vec3 kFlat{.93f, .97f, .93f};
    constexpr std::string_view kUp[] = {"Head/HairBun", "Guise/Ponytail", "Guise/TwinTails"};
    static const std::set<MeshPtr> headgear = MeshesOf(Headgear()), hair = MeshesOf(Hairstyles()), up = MeshesOf(kUp);
    static const MeshPtr loose = FindPart("Head/HairLong");
    // Works on a copy, since other figures may share the model. Parts are matched by mesh pointer,
    // not by name.
    auto model = std::make_shared<Model>(figure);
    std::erase_if(model->m_pParts, [](const ModelPart& part) { return headgear.contains(part.m_pMesh); });
    for (ModelPart& part : model->m_pParts) {
        if (!hair.contains(part.m_pMesh)) continue;
        if (up.contains(part.m_pMesh)) part.m_pMesh = loose;  // the brim would cut through it
        part.m_Frame = part.m_Frame * Placement::Of(Sized(kFlat));
        part.m_bFramed = true;
    }
    return model;
}

}  // namespace

void ShowOwnHeadgear(ModelRenderer& figure, bool show) {
    // Both maps keep their models alive, and figures of one model share one bareheaded copy.
    static std::map<ModelPtr, ModelPtr> bare, whole;  // each the other's way back
    const ModelPtr& now = figure.GetModel();
    if (show) {
        if (const auto found = whole.find(now); found != whole.end()) figure.SetModel(found->second);
        return;
    }
    // A figure already bare is left alone; otherwise its bare model would be stripped again and
    // the way back would lead to that.
    if (!now || whole.contains(now)) return;
    ModelPtr& without = bare[now];
    if (!without) {
        without = Bareheaded(*now);
        whole[without] = now;
    }
    figure.SetModel(without);
}

void ShowCape(ModelRenderer& figure, bool show) {
    static const MeshPtr cape = FindPart("Body/Cape");
    const Transform* cloak = figure.Bone("Cloak");  // also of wings and quivers, which stay
    const auto isCape = [](const ModelPart& part) { return part.m_pMesh == cape; };
    // Switches off the whole bone, with all that hangs on it, but only if the model has a cape.
    // Figures without this bone are skipped.
    if (cloak) cloak->GetObject().SetActive(show || std::ranges::none_of(figure.GetModel()->m_pParts, isCape));
}

void AddItemDrawing(EItemType type, ItemDrawing drawing) {
    AddedDrawings().insert_or_assign(type, std::move(drawing));
}

// Map entries do not move, so the reference stays valid as more looks are added. An empty look for
// an unknown type is kept too.
const ItemLook& FindItemLook(EItemType type) {
    static std::map<EItemType, ItemLook> looks;
    const auto found = looks.find(type);
    return found != looks.end() ? found->second : looks.emplace(type, MakeLook(type)).first->second;
}

}  // namespace brakken
