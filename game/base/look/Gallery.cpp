/*
 * Sets out the things of one sort in a grid and flies a camera over them. A Shelf chooses its sort
 * once, in OnCreate, and passes its things one by one through Next, which gives them the free
 * place after the last one, so the running count decides the layout. GalleryView works each frame
 * on its own transform: it first turns the view, then moves along the turned view, and at last
 * keeps it above the ground. RegisterGallery makes both known by name, along with the operation
 * that brings the hidden widgets back.
 */
#include "game/base/look/Gallery.h"

#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "engine/render/Rendering.h"
#include "engine/scene/World.h"
#include "engine/ui/Operation.h"
#include "engine/ui/TouchPad.h"
#include "game/base/look/items/Items.h"
#include "game/base/look/land/Landscape.h"
#include "game/base/look/land/Plants.h"
#include "game/base/look/places/Buildings.h"
#include "game/base/services/Settings.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <set>

namespace brakken {

namespace {

// All things of one sort in rows, from the object's place to the right and away.
class Shelf : public Component {
public:
    enum class ESort { Items, Buildings, Plants };

    static void Describe(Fields& f) {
        f("Show", &Shelf::m_eSort);
        f("Columns", &Shelf::m_iColumns);
        f("Apart", &Shelf::m_fApart);
    }

    void OnCreate() override {
        switch (m_eSort) {
            case ESort::Items:
                ShowItems();
                break;
            case ESort::Buildings:
                for (const std::string_view name : BuildingNames()) ShowMesh("Town/", name, BuildingKinds(name));
                break;
            case ESort::Plants:
                for (const std::string_view name : PlantNames()) ShowMesh("Plant/", name, PlantKinds(name));
                break;
        }
    }

private:
    // Takes the next free place of the grid and hands back an object there that has no mesh yet.
    // Places are counted row by row: with 16 columns and 2 apart, the eighteenth thing (count 17)
    // comes to row 1, column 1, at (2, 0, 2) from the shelf. The columns have to be above zero,
    // since they divide the count.
    Object& Next(std::string_view name) {
        const int row = m_iCount / m_iColumns, column = m_iCount % m_iColumns;
        const Vec3 place(static_cast<float>(column) * m_fApart, 0, static_cast<float>(row) * m_fApart);
        ++m_iCount;
        Object& object = *World::Create(std::string(name), &GetTransform());
        object.GetTransform().SetLocalPosition(place);
        object.AddComponent<Grounded>();
        return object;
    }

    void ShowMesh(const std::string& prefix, std::string_view name, int kinds) {
        // Meshes are numbered from 0, so a name with two kinds gives two objects side by side;
        // with no kinds nothing is shown and no place is used up.
        for (int i = 0; i < kinds; ++i) {
            Object& object = Next(name);
            object.GetTransform().SetLocalRotation(FromEuler({0, 180, 0}));
            object.AddComponent<MeshRenderer>()->m_pMesh = Meshes::Find(prefix + std::string(name) + std::to_string(i));
        }
    }

    // On barrels, one of each family.
    void ShowItems() {
        constexpr float kTop = 0.7f;
        const MeshPtr barrel = Meshes::Find("Town/Barrel0");
        std::set<EItemType> shown;
        for (const ItemInitial& record : StaticInfo::Instance().m_pItemInitialData) {
            // Several records can share one type; insert tells whether it is new, so the first
            // record stands for all of them.
            if (!shown.insert(record.m_eAssetItemType).second) continue;
            const ItemLook& look = FindItemLook(record.m_eAssetItemType);
            // Left before Next is called, so that a type without a mesh leaves no gap in the rows.
            if (!look.m_pMesh) continue;
            Object& object = Next(EnumName(record.m_eAssetItemType));
            object.AddComponent<MeshRenderer>()->m_pMesh = barrel;
            Object& item = *World::Create("Item", &object.GetTransform());
            // Lifts what reaches below its own origin: with a lowest point of -0.3 the item goes
            // to 1.0 and its foot rests at 0.7. A mesh that begins above its origin isn't pulled
            // down.
            const float foot = std::max(0.0f, -look.m_pMesh->m_Bounds.m_vMin.y);
            item.GetTransform().SetLocalPosition({0, kTop + foot, 0});
            item.GetTransform().SetLocalRotation(FromEuler({0, 180, 0}));
            MeshRenderer& renderer = *item.AddComponent<MeshRenderer>();
            renderer.m_pMesh = look.m_pMesh;
            renderer.m_Colors = look.m_Colors;
        }
    }

    // Found through the type of its argument although it is defined inside the class. The numbers
    // have to follow the order of ESort.
    friend std::span<const EnumEntry> EnumEntriesOf(ESort) {
        static constexpr EnumEntry entries[] = {{0, "Items"}, {1, "Buildings"}, {2, "Plants"}};
        return entries;
    }

    ESort m_eSort = ESort::Items;
    int m_iColumns = 16;
    float m_fApart = 2;
    // Goes on through all calls of Next; it isn't among the described fields, so scenes can't set
    // it.
    int m_iCount = 0;
};

// The camera flies where the stick or W, A, S, D lead and looks where the finger drags; Space and C change its height.
class GalleryView : public Component {
public:
    static void Describe(Fields& f) {
        f("Stick", &GalleryView::m_pStick);
        f("Widgets", &GalleryView::m_pWidgets);
    }

    void LateUpdate() override {
        constexpr float kSpeed = 9, kSteepest = 85, kLowest = 0.4f;
        if (Input::WasBackPressed() && m_pWidgets) m_pWidgets->SetActive(false);  // they cover their button
        Transform& view = GetTransform();
        Vec3 angles = view.Euler();
        // Brings a pitch of 350 to -10; otherwise the clamp below would take a slight look upwards
        // for one past the limit and throw it to 85.
        if (angles.x > 180) angles.x -= 360;
        if (TouchPad* pad = TouchPad::Instance()) {
            angles.y += pad->HorizontalValue() * GameSettings::m_fSensitivity;
            angles.x =
                std::clamp(angles.x - pad->VerticalValue() * GameSettings::m_fSensitivity, -kSteepest, kSteepest);
        }
        view.SetEuler(angles);
        Vec3 way(0);
        // The whole rotation counts, pitch too: whoever looks down and pushes ahead sinks. Without
        // a stick the way stays zero and only the height keys work.
        if (m_pStick) way = view.Rotation() * Vec3(m_pStick->Horizontal(), 0, m_pStick->Vertical());
        // Added after the turn, so it goes straight up or down wherever the view looks; both keys
        // together cancel out.
        way.y += (Input::IsKeyDown("Space") ? 1.0f : 0.0f) - (Input::IsKeyDown("C") ? 1.0f : 0.0f);
        Vec3 place = view.Position() + way * (kSpeed * Time::Delta());
        // The height is read at the new place, so the camera climbs with a slope it flies into and
        // stays 0.4 above it.
        if (const HeightGrid* ground = Rendering::Ground())
            place.y = std::max(place.y, ground->Height(place.x, place.z) + kLowest);
        view.SetPosition(place);
    }

    void ShowWidgets() {
        if (m_pWidgets) m_pWidgets->SetActive(true);
    }

private:
    Ref<Joystick> m_pStick;
    Ref<Object> m_pWidgets;
};

}  // namespace

void RegisterGallery() {
    RegisterComponent<Shelf>("Shelf", -55);  // on the land, before its things are set down
    RegisterComponent<GalleryView>("GalleryView");
    RegisterOperation("ShowWidgets", &GalleryView::ShowWidgets);
}

}  // namespace brakken
