/*
 * Builds the land of a scene when it begins: heights, colliders, unseen edges, hamlets, plants
 * and, with an open window, the look of it all. A worker may have reckoned land and look
 * beforehand and left them under the scene's name; OnCreate takes them from there or reckons them
 * itself. It then sets water level and ground before anything else, since paving and objects set
 * down on the land read them later. Colliders are made without a window too, meshes are not. Small
 * lands give each plant its own object, large ones let many share one.
 */
#include "game/base/look/land/Landscape.h"

#include "engine/physics/Collider.h"
#include "engine/render/Rendering.h"
#include "engine/render/ScatterRenderer.h"
#include "engine/render/Sketch.h"
#include "engine/render/Window.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "game/base/look/land/Ground.h"
#include "game/base/look/land/Paving.h"
#include "game/base/look/places/Hamlets.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <optional>
#include <set>

namespace brakken {

namespace {

struct KnownLand {
    std::shared_ptr<const Land> m_pLand;
    // Empty when no window was open on the worker, and in what Take puts back; OnCreate then makes
    // the look itself.
    std::optional<LandLook> m_Look;
};

// Lands by the names of their scenes: what workers have reckoned out for the scene to come, and large ones, which are
// left and entered again and again.
struct Lands {
    static inline std::mutex s_Lock;
    static inline std::map<std::string, KnownLand, std::less<>> s_pKnown;

    // Goes by the name alone. Whether middle and seed still fit is looked at in Take.
    static std::shared_ptr<const Land> Find(const std::string& scene) {
        const std::lock_guard guard(s_Lock);
        const auto known = s_pKnown.find(scene);
        return known == s_pKnown.end() ? nullptr : known->second.m_pLand;
    }
    static std::shared_ptr<const Land> Reckon(Land written, const Vec2& middle) {
        written.Reckon(middle);
        return std::make_shared<Land>(std::move(written));
    }
    static void Keep(const std::string& scene, KnownLand land) {
        const std::lock_guard guard(s_Lock);
        s_pKnown[scene] = std::move(land);
    }
    // Moves the entry out and leaves a null land behind, so the look goes on without a copy.
    // Whoever takes the same scene again finds null and reckons anew, unless the land was large
    // and was put back.
    static KnownLand Take(const std::string& scene, const Land& written, const Vec2& middle) {
        KnownLand taken;
        {
            // Held for the move alone: reckoning under it would keep other threads waiting, and
            // Keep locks the same mutex, which a thread may not lock twice.
            const std::lock_guard guard(s_Lock);
            taken = std::move(s_pKnown[scene]);
        }
        // The worker's middle comes from the written position, this one from the transform. If
        // they or the seeds differ, the look goes together with the land it was made from.
        if (!taken.m_pLand || taken.m_pLand->m_vMiddle != middle || taken.m_pLand->m_iSeed != written.m_iSeed)
            taken = {Reckon(written, middle), {}};
        // Only the land is put back, as the look is about to be used up by Show.
        if (IsLarge(*taken.m_pLand->m_pHeights)) Keep(scene, {taken.m_pLand, {}});
        return taken;
    }
};

std::string MeshOf(const Land::Plant& plant) {
    return "Plant/" + plant.m_sName;
}
std::string MeshOf(const Land::Hamlet& hamlet) {
    return "Town/Hamlet" + std::to_string(hamlet.m_iKind);
}

// The names go through a set, so a thousand plants of one kind ask for their mesh once.
void MakeMeshes(const Land& land) {
    std::set<std::string> names;
    for (const Land::Plant& plant : land.m_Plants) names.insert(MeshOf(plant));
    for (const Land::Hamlet& hamlet : land.m_Hamlets) names.insert(MeshOf(hamlet));
    for (const std::string& name : names) Meshes::Find(name);
}

// Before a scene begins, on a worker.
void ReckonAhead(const std::string& scene, const Value& objects) {
    // The land is read outside the world, so a field that refers to an object can't be resolved
    // and fails the reading.
    struct Reader : ContentReader {
        Object* FindObject(const Value& path) override { path.Fail("land refers to nothing"); }
    } reader;
    for (const Value& object : objects.Items()) {
        const Value &written = object["Landscape"], &position = object["position"];
        if (!written.IsMap()) continue;
        KnownLand known{Lands::Find(scene), {}};
        if (!known.m_pLand) {
            Land land;
            FieldsOf<Land>().Read(&land, written, reader, "Landscape");
            // Without a written position the land lies around the origin. The height is dropped,
            // as Reckon takes x and z.
            Vec3 middle(0);
            if (!position.IsNone()) detail::ReadNumbers(position, &middle[0], 3);
            known.m_pLand = Lands::Reckon(std::move(land), {middle.x, middle.z});
        }
        // Without a window nothing is drawn, so neither look nor meshes are made. A land already
        // known gets a new look here, since Take keeps none for it.
        if (Window::IsOpen()) {
            known.m_Look = MakeLandLook(*known.m_pLand);
            MakeMeshes(*known.m_pLand);
        }
        Lands::Keep(scene, std::move(known));
    }
}

}  // namespace

void Landscape::Describe(Fields& f) {
    f.Embed(&Landscape::m_Written);
}

// The caller gets no share in the land: the pointer is good while something else, such as the
// component, holds it.
const Land* Landscape::Current() {
    const Landscape* current = s_pCurrent.Get();
    return current ? current->m_pLand.get() : nullptr;
}

void Landscape::OnCreate() {
    const Vec3& middle = GetTransform().Position();
    KnownLand known = Lands::Take(World::ActiveScene().Name(), m_Written, {middle.x, middle.z});
    m_pLand = known.m_pLand;
    s_pCurrent = this;
    s_fWaterLevel = m_pLand->m_fWater;
    Rendering::SetGround(m_pLand->m_pHeights, LookOf(m_pLand->m_eClimate).m_Earth);
    Object& ground = *World::Create("Ground", &GetTransform());  // the heights know their place in the world
    ground.GetTransform().SetPose(Vec3(0), kNoRotation);
    ground.SetLayer(GetObject().Layer());
    ground.AddComponent<GroundCollider>()->SetHeights(m_pLand->m_pHeights);
    CloseIn();
    PutUpHamlets();
    for (const Land::Plant& plant : m_pLand->m_Plants) PutUp(plant);
    WakeTrunks();
    if (Window::IsOpen()) Show(known.m_Look ? std::move(*known.m_Look) : MakeLandLook(*m_pLand));
}

// Nobody walks off the ground. What blocks the edges is unseen and lies on no layer that rays or ways ask for. It
// begins where the ways end: who came there by his way has to be before it when his body takes over.
void Landscape::CloseIn() {
    constexpr float kHeight = 200, kThick = 4;
    Object& edges = *World::Create("Edges", &GetTransform());
    // The boxes are 4 thick, so their middles lie 2 beyond the edge and their inner faces right on
    // it: a land 180 wide has them at 92, reaching from 90 to 94.
    const Vec2 &size = m_pLand->m_vSize, half = size * .5f + kThick * .5f;
    for (const float side : {-1.0f, 1.0f}) {
        edges.AddComponent<BoxCollider>()->SetBox({side * half.x, 0, 0}, {kThick, kHeight, size.y});
        edges.AddComponent<BoxCollider>()->SetBox({0, 0, side * half.y}, {size.x, kHeight, kThick});
    }
}

void Landscape::OnDestroy() {
    // Only if the ground is still this one: another land may have set its own by now, and that has
    // to stay.
    if (m_pLand && Rendering::Ground() == &Heights()) Rendering::SetGround(nullptr);
}

void Landscape::Show(LandLook&& look) {
    const std::shared_ptr<const Land> land = m_pLand;  // grass that grows on sight asks for it, too
    const HeightGrid& heights = Heights();
    Transform& parent = World::Create("Look", &GetTransform())->GetTransform();
    parent.SetPose(Vec3(0), kNoRotation);  // all that follows knows its place in the world
    const GroundPaint paint = [land](float x, float z) { return land->Paint(x, z); };
    Transform& sky = World::Create("Distance", &GetTransform())->GetTransform();
    // With a base above zero the distance moves to the land's own place and up by the base;
    // otherwise it stays at the origin.
    sky.SetPose(land->m_fBase > 0 ? GetTransform().Position() + Vec3(0, land->m_fBase, 0) : Vec3(0), kNoRotation);
    ShowLand(std::move(look), parent, sky);
    const Vec2 from = heights.Corner(), to = from + land->m_vSize;
    // A product, so a 0 from either the land or its climate leaves it without grass.
    const float grass = land->m_fGrass * LookOf(land->m_eClimate).m_fGrass;
    const GrassShare share = [land](float x, float z) { return land->GrassAt(x, z); };
    if (grass > 0) GrowGrass(heights, paint, from, to, grass, parent, 1, land->m_pCountries.empty() ? nullptr : share);
    constexpr float kCorn = 7;  // stalks a square metre
    for (const LandField& field : land->m_pFields) {
        if (field.m_fCrop > 0) GrowGrass(heights, paint, field.m_vFrom, field.m_vTo, kCorn, parent, field.m_fCrop);
    }
    // A very low level stands for no water at all, so -999 and anything below it shows none.
    if (land->m_fWater > -999) {
        const float around = land->m_pWaters.empty() ? 60 : kFarAround;
        ShowWater(land->m_fWater, from - around, to + around, parent);
    }
    for (const LandPath& path : land->m_pPaths) {
        if (!path.m_bPaved) continue;
        std::vector<Vec3> line;
        // The height is left at 0 because PaveStreet asks the ground for it.
        for (const Vec2& point : path.m_vPoints) line.emplace_back(point.x, 0, point.y);
        PaveStreet(line, path.m_fWidth * .5f, parent);
    }
}

void Landscape::PutUpHamlets() {
    if (m_pLand->m_Hamlets.empty()) return;
    Object& walls = *World::Create("Hamlets", &GetTransform());
    walls.GetTransform().SetPose(Vec3(0), kNoRotation);
    walls.SetLayer(std::max(0, FindLayer("Obstacle")));
    ScatterRenderer* houses = nullptr;
    for (const Land::Hamlet& hamlet : m_pLand->m_Hamlets) {
        const Vec3& foot = hamlet.m_vFoot;
        // Comes before the question about the window: houses block the way even where nothing is
        // drawn.
        walls.AddComponent<CapsuleCollider>()->SetCapsule(foot + Vec3(0, 1, 0), kHamletRadius * .85f, 5);
        if (!Window::IsOpen()) continue;
        // One renderer serves all houses. It is made at the first of them, so there is none
        // without a window.
        if (!houses) {
            houses = walls.AddComponent<ScatterRenderer>();
            houses->m_bGivesWay = houses->m_bCastsShadows = true;
            houses->m_fFarDistance = 32;
        }
        const Quat facing = FromEuler({0, hamlet.m_fYaw, 0});
        houses->Add(Meshes::Find(MeshOf(hamlet)), At(foot) * glm::mat4_cast(facing), {});
        // Only the last kind of each round goes on to get sails: were there 4 kinds, 3 and 7 would
        // have them.
        if (hamlet.m_iKind % kHamletKinds != kHamletKinds - 1) continue;
        Object& sails = *World::Create("Sails", &GetTransform());
        // The offset is turned with the house, so the sails stay before its front whatever its
        // yaw.
        sails.GetTransform().SetPose(foot + facing * Vec3(0, kSailsHeight, kSailsAhead), facing);
        auto& cloth = *sails.AddComponent<MeshRenderer>();
        cloth.m_pMesh = Meshes::Find("Town/Sails0");
        cloth.m_bGivesWay = true;
        // Has to follow SetPose, which gives the rotation that is read here.
        sails.AddComponent<MillSails>()->m_Facing = sails.GetTransform().LocalRotation();
    }
}

void Landscape::PutUp(const Land::Plant& plant) {
    // Plants beyond the edges are there to be looked at: they get no collider, and without a
    // window nothing at all.
    const bool isReachable = m_pLand->IsInside(plant.m_vFoot.x, plant.m_vFoot.z);
    if (!isReachable && !Window::IsOpen()) return;
    const float trunk = isReachable ? plant.m_fTrunk : 0;
    if (IsLarge(Heights())) return Scatter(plant, trunk);
    Object& object = *World::Create(plant.m_sName, &GetTransform());
    object.GetTransform().SetPose(plant.m_vFoot, FromEuler({0, plant.m_fYaw, 0}));
    object.GetTransform().SetLocalScale(Vec3(plant.m_fSize));
    if (trunk > 0) {
        object.SetLayer(std::max(0, FindLayer("Obstacle")));
        object.AddComponent<CapsuleCollider>()->SetCapsule({0, 1.5f, 0}, trunk, 3.2f);
    }
    if (!Window::IsOpen()) return;
    MeshRenderer& renderer = *object.AddComponent<MeshRenderer>();
    renderer.m_pMesh = Meshes::Find(MeshOf(plant));
    renderer.m_fDiscRadius = plant.m_fTrunk > 0 ? 2.4f : .9f;
    renderer.m_bGivesWay = true;
}

// They stand in the way from the moment when all know their places.
void Landscape::WakeTrunks() {
    // Null on small lands and where no plant has a trunk. Called for each full object and once
    // more at the end of OnCreate, or the last one would sleep on.
    if (m_pTrunks) m_pTrunks->SetActive(true);
}

// Tens of thousands: many trunks share an object, and what is seen of them is kept in squares.
void Landscape::Scatter(const Land::Plant& plant, float trunk) {
    const Vec3& foot = plant.m_vFoot;
    const float size = plant.m_fSize;
    if (trunk > 0) {
        constexpr int kTogether = 64;
        // The count before this trunk decides: 130 trunks make three objects, of 64, 64 and 2. The
        // full one is woken before the pointer moves on, and the new one sleeps while it is
        // filled.
        if (m_iTrunks++ % kTogether == 0) {
            WakeTrunks();
            m_pTrunks = World::Create("Trunks", &GetTransform());
            m_pTrunks->SetActive(false);
            m_pTrunks->GetTransform().SetPose(Vec3(0), kNoRotation);
            m_pTrunks->SetLayer(std::max(0, FindLayer("Obstacle")));
        }
        // The shared object has no scale of its own, so the size goes into the numbers: at size 2
        // the capsule's middle lies 3 above the foot and its height is 6.4.
        m_pTrunks->AddComponent<CapsuleCollider>()->SetCapsule(foot + Vec3(0, 1.5f, 0) * size, trunk * size,
                                                               3.2f * size);
    }
    if (!Window::IsOpen()) return;
    const float disc = trunk > 0 ? 2.4f : .9f;
    // Land throws no shadow: that of trees on a ridge would fall through it, far into the plain.
    constexpr float kHigh = 4;
    const bool throwsShadow = foot.y < m_pLand->m_fBase + kHigh;
    // A reference into the map: a new key gives null, and the renderer made below is stored
    // through it. Two discs and two kinds of shadow make four renderers at most.
    ScatterRenderer*& scattered = m_pScattered[{disc, throwsShadow}];
    if (!scattered) {
        Object& object = *World::Create("Plants", &GetTransform());
        object.GetTransform().SetPose(Vec3(0), kNoRotation);
        scattered = object.AddComponent<ScatterRenderer>();
        scattered->m_bCastsShadows = throwsShadow;
        scattered->m_bGivesWay = true;
        scattered->m_fDiscRadius = disc;
        scattered->m_fPlantSize = m_pLand->m_fPlantSize;
    }
    scattered->Add(Meshes::Find(MeshOf(plant)),
                   At(foot) * glm::mat4_cast(FromEuler({0, plant.m_fYaw, 0})) * Sized(size), {});
}

void Grounded::Describe(Fields& f) {
    f("Sink", &Grounded::m_fSink);
    f("Length", &Grounded::m_fLength);
    f("Dry", &Grounded::m_bDry);
}

// Reads the ground that the land has set; without one the object stays where it was written.
void Grounded::OnCreate() {
    const HeightGrid* ground = Rendering::Ground();
    if (!ground) return;
    Vec3 place = GetTransform().Position();
    const float land = ground->Height(place.x, place.z);
    // Asked before the object is moved. Where the land lies less than kShore above the water, the
    // object is switched off instead.
    if (m_bDry && land < Landscape::WaterLevel() + kShore) return GetObject().SetActive(false);
    place.y = land - m_fSink;
    GetTransform().SetPosition(place);
    // This also keeps the division below from a length of zero.
    if (m_fLength == 0) return;
    const Quat& turn = GetTransform().Rotation();
    const Vec3 end = place + turn * Vec3(m_fLength, 0, 0);
    // The sink is in both heights and cancels out. With a length of 4 and land 1 higher at the far
    // end, the object tilts by atan(.25), about 14 degrees, around its own z, so that its x axis
    // follows the land.
    const float rise = ground->Height(end.x, end.z) - m_fSink - place.y;
    GetTransform().SetRotation(turn * glm::angleAxis(std::atan(rise / m_fLength), Vec3(0, 0, 1)));
}

void RegisterLandComponents() {
    // The land is there before anything is set down on it, and everything stands before others ask for its place.
    RegisterComponent<Landscape>("Landscape", -60);
    // Its OnCreate reads the ground and the water level that Landscape sets, so its number has to
    // stay the higher one.
    RegisterComponent<Grounded>("Grounded", -50);
    RegisterComponent<MillSails>("MillSails");
    RegisterComponent<CloudLight>("CloudLight");
    SceneFiles::AddPreparation(ReckonAhead);
}

}  // namespace brakken
