// What the match's pools copy: each effect is put together from its look, and its component is told of the parts that
// it asks for.
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "game/base/effects/EffectLooks.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/kinds/combat/Projectiles.h"

namespace brakken {

namespace {

// References of an effect to its own parts; "." is the whole.
class PartsReader : public ContentReader {
public:
    // Keeps only a reference to the top object, so the reader must not outlive the template that
    // is being built.
    explicit PartsReader(Object& top) : m_Top(top) {}
    Object* FindObject(const Value& path) override {
        // Answered before the search below, which looks for a part by its name and would not serve
        // for the root itself.
        if (path.Text() == ".") return &m_Top;
        Transform* part = m_Top.GetTransform().Find(path.Text());
        // Names written with Give must therefore belong to parts that exist by the time Build
        // reads the text.
        if (!part) path.Fail("there is no part '" + path.Text() + "'");
        return &part->GetObject();
    }

private:
    Object& m_Top;
};

// "[Sound/HitFlesh0, Sound/HitFlesh1]", as many as there are.
std::string ClipsOf(std::string_view name) {
    // Two clips A and B give "[A, B]"; a name without clips gives "[]", still a list.
    std::string list;
    for (const auto& clip : FindAudioClips("Sound/" + std::string(name))) {
        list += (list.empty() ? "" : ", ") + clip->m_sPath;
    }
    return "[" + list + "]";
}

// Each Add step does two things: it puts parts on the template, and it writes a "field: value"
// line into m_sParts for whatever the component type declares. Build turns that text into
// references at the very end. m_sParts is never cleared, so one builder serves for one template.
class EffectBuilder {
public:
    // Look and type are held by reference and have to outlive the builder; the template itself is
    // made here, under the name of the look.
    EffectBuilder(const EffectLook& look, const ComponentType& type)
        : m_Look(look), m_Type(type), m_Top(*World::CreateTemplate(std::string(look.m_sName))) {}

    Object* Build() {
        Component* unit = m_Top.AddComponent(m_Type);
        AddMesh();
        AddParticles();
        AddSound();
        AddTouch();
        // Has to follow all the Add steps, because the references are looked up among the parts
        // that are there by now. That is also why a step may name a part before it has been made.
        PartsReader reader(m_Top);
        m_Type.m_Fields.Read(static_cast<Described*>(unit), Value::Parse(m_sParts, m_Look.m_sName.data()), reader,
                             m_Type.m_sName);
        reader.Finish();
        return &m_Top;
    }

private:
    // Gives the component a part, if it asks for such a one.
    bool Give(const std::string& field, const std::string& value) {
        // The answer matters to the callers: false means that the component knows no such field,
        // the text stays as it was, and the effect may have to run that part by itself. For a
        // field "Body" and the value "." the line added is "Body: .".
        if (!m_Type.m_Fields.Find(field)) return false;
        m_sParts += field + ": " + value + "\n";
        return true;
    }

    template <class T>
    T* Add(const char* name) {
        // The part hangs under the top object, and its name must be the one that the caller wrote
        // into the parts, as with "Block".
        return World::CreateTemplate(name, &m_Top.GetTransform())->AddComponent<T>();
    }

    void AddMesh() {
        constexpr float kVisible = 120;
        // A component may hold one trail or a list of them, so both fields are tried, and either
        // is pointed at the whole effect.
        if (m_Look.m_eShape == EEffectShape::Missile || m_Look.m_eShape == EEffectShape::Rocket) {
            Give("TrailRenderer", ".");
            Give("TrailRendererArray", "[.]");
        }
        // Stands after the trail fields, for a missile without a mesh still needs those.
        if (m_Look.m_sMesh.empty()) return;
        auto* renderer = m_Top.AddComponent<MeshRenderer>();
        renderer->m_pMesh = Meshes::Find(m_Look.m_sMesh);
        renderer->m_fVisibleDistance = kVisible;
        Give("MeshRenderer", ".");
    }

    // Near the camera all of them play, further away the first.
    void AddParticles() {
        const std::vector<ParticleSystem*> systems = AddEffectParts(m_Top, m_Look, true);
        // The text below names Particles0 outright, so there must be at least one system.
        if (systems.empty()) return;
        std::string all;
        for (const ParticleSystem* system : systems) all += (all.empty() ? "" : ", ") + system->GetObject().Name();
        // With the parts Particles0 and Particles1 the first entry lists both, up to a distance of
        // 30 (30 * 30 = 900), and the second only Particles0, up to 100 (100 * 100 = 1e4).
        const bool isGroup = Give(
            "Particles", "[{Systems: [" + all + "], SqrDistance: 900}, {Systems: [Particles0], SqrDistance: 1e4}]");
        // Debris is tried only where there is no ParticleSystem field.
        const bool isOne = Give("ParticleSystem", "Particles0") || Give("Debris", "Particles0");
        // A component with this field needs a look of two systems or more. The result is not kept:
        // a Hole alone does not stop the systems from starting by themselves.
        Give("Hole", "Particles1");
        // Once the component has taken the particles over, it decides when they play; else they
        // start whenever the effect is switched on.
        for (ParticleSystem* system : systems) system->m_bPlayOnEnable = !isGroup && !isOne;
    }

    void AddSound() {
        const bool asks = Give("AudioSource", ".");
        if (!asks && m_Look.m_sSound.empty()) return;
        auto* source = m_Top.AddComponent<AudioSource>();
        Give("BulletImpactAudioClipArray", ClipsOf("ArrowHit"));
        Give("MeleeImpactAudioClipArray", ClipsOf("HitFlesh"));
        // The first list that is taken ends the search, so ExplosionSounds goes before
        // AudioClipArray. The component then has the clips, and the source is given none here.
        if (m_Look.m_sSound.empty() || Give("ExplosionSounds", ClipsOf(m_Look.m_sSound)) ||
            Give("AudioClipArray", ClipsOf(m_Look.m_sSound))) {
            return;
        }
        const auto clips = FindAudioClips("Sound/" + std::string(m_Look.m_sSound));
        // A sound of several clips is played by its first one; if none is found, the source keeps
        // no clip from here.
        if (!clips.empty()) source->m_pClip = clips.front();
        // A component that asked for the source starts it itself.
        source->m_bPlayOnEnable = !asks;
    }

    // What stops missiles, rolls and zaps.
    void AddTouch() {
        // The block is a part of its own, so that it can have another layer and another collider
        // than the whole.
        if (Give("BulletBlock", "Block")) {
            Object& block = Add<BulletBlock>("Block")->GetObject();
            block.SetLayer(FindLayer("BulletBlock"));
            if (m_Look.m_eShape == EEffectShape::Area) {
                // One less than the look's size: a size of 6 makes a sphere of radius 5. The size
                // of such an area has to be above 1.
                block.AddComponent<SphereCollider>()->SetSphere(Vec3(0), m_Look.m_fSize - 1);
            } else {
                block.AddComponent<BoxCollider>()->SetBox(Vec3(0), {1.3f, 1.9f, 0.2f});
            }
        }
        if (m_Look.m_eShape == EEffectShape::Wall) {
            // The collider is taken from the bounds of the mesh, so a look of this shape has to
            // name one.
            const Box& bounds = Meshes::Find(m_Look.m_sMesh)->m_Bounds;
            m_Top.SetLayer(FindLayer("Obstacle"));  // people look for a way round
            m_Top.AddComponent<BoxCollider>()->SetBox(bounds.Center(), bounds.Size());
        }
        if (Give("Body", ".")) {
            m_Top.AddComponent<Body>();
            m_Top.AddComponent<SphereCollider>()->SetSphere(Vec3(0), m_Look.m_fSize);
        }
        if (Give("Line", ".")) {
            auto* line = m_Top.AddComponent<LineRenderer>();
            line->m_fWidth = 0.05f;
            line->m_Color = line->m_EndColor = Hex(m_Look.m_iColor, 1);
            // Off until the component that asked for it switches it on.
            line->SetEnabled(false);
        }
    }

    const EffectLook& m_Look;
    const ComponentType& m_Type;
    Object& m_Top;
    std::string m_sParts;
};

// Only what follows the last slash counts: "Impact/Hole" looks for "Hole". Without a slash, rfind
// gives npos, adding 1 wraps it to 0, and the whole path is the name. Null comes back if there is
// no such look or no type for its component.
Object* MakeEffect(std::string_view path) {
    const EffectLook* look = FindEffectLook(path.substr(path.rfind('/') + 1));
    if (!look) return nullptr;
    // A look that names no component uses the type of its own name, as IceWallBolt does; IceWall
    // names PoolUnitBase instead.
    const ComponentType* type = FindComponentType(look->m_sComponent.empty() ? look->m_sName : look->m_sComponent);
    return type ? EffectBuilder(*look, *type).Build() : nullptr;
}

}  // namespace

void RegisterEffectTemplates() {
    // One maker serves all folders, since it drops the folder from the path.
    for (const char* folder :
         {"Common/", "Impact/", "Explosion/", "Casing/", "Audio/", "Projectile/", "Brakken/Projectile/"}) {
        Templates::AddMaker(folder, MakeEffect);
    }
}

}  // namespace brakken
