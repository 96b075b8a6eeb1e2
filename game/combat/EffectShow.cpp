// Effects on show, one after another in a row: `make: {Effects: {From: [-9, 0], To: [9, 0], Names: [Blood,
// HealCircle]}}`.
#include "engine/render/Renderer.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "game/combat/EffectLooks.h"
#include "game/combat/Register.h"

#include <algorithm>

namespace brakken {

namespace {

// Plays an effect again and again.
class EffectShow : public Component {
public:
    static void Describe(Fields& f) { f("Effect", &EffectShow::m_sEffect); }

    // Builds everything once, so that Update only has to replay it: the mesh, if the look names
    // one, on this object itself, and for each layer from ParticlesOf a child with its own
    // particle system. A name that FindEffectLook doesn't know throws.
    void OnCreate() override {
        const EffectLook* look = FindEffectLook(m_sEffect);
        if (!look) throw std::runtime_error("there is no effect " + m_sEffect);
        // The time from one play to the next: at least half a second for new particles to come,
        // and a second of rest. A look of 0.2 seconds is played every 1.5 seconds, one of 3 every
        // 4.
        m_fSeconds = std::max(look->m_fSeconds, 0.5f) + 1;
        if (!look->m_sMesh.empty()) GetObject().AddComponent<MeshRenderer>()->m_pMesh = Meshes::Find(look->m_sMesh);
        for (const ParticleLook& particles : ParticlesOf(*look)) {
            Object* part = World::Create("Particles", &GetTransform());
            part->GetTransform().SetLocalPosition(Vec3(0));
            m_pSystems.emplace_back(part->AddComponent<ParticleSystem>());
            m_pSystems.back()->m_Look = particles;
        }
    }

    void Update() override {
        if (Time::Now() < m_fNext) return;
        // Counted from now and not from the old m_fNext, so a long frame delays the next play
        // instead of causing several in a row.
        m_fNext = Time::Now() + m_fSeconds;
        for (const Ref<ParticleSystem>& system : m_pSystems) system->Play();
    }

private:
    std::string m_sEffect;
    std::vector<Ref<ParticleSystem>> m_pSystems;
    float m_fSeconds = 0, m_fNext = 0;
};

// Turns one Effects entry into a list of objects in the order of Names, spaced evenly from From to
// To. Both are points on the ground: their second number becomes z.
Value Effects(const Value& arguments) {
    constexpr float kHeight = 1;
    Vec2 from(0), to(0);
    detail::ReadNumbers(arguments["From"], &from[0], 2);
    detail::ReadNumbers(arguments["To"], &to[0], 2);
    const std::vector<Value>& names = arguments["Names"].Items();
    Value objects = Value::MakeList(arguments);
    for (size_t i = 0; i < names.size(); ++i) {
        // Three names get 0, 0.5 and 1, so from -9 to 9 they stand at -9, 0 and 9. A single name
        // would divide by zero and takes the middle.
        const float share = names.size() > 1 ? static_cast<float>(i) / static_cast<float>(names.size() - 1) : 0.5f;
        const Vec2 place = from + (to - from) * share;
        const EffectLook* look = FindEffectLook(names[i].Text());
        if (!look) names[i].Fail("there is no effect '" + names[i].Text() + "'");
        // An area draws its ring on the ground, so it stands just above it; the others play a
        // metre up.
        const float height = look->m_eShape == EEffectShape::Area ? 0.1f : kHeight;
        Value position = Value::MakeList(arguments), show = Value::MakeMap(arguments);
        for (const float number : {place.x, height, place.y}) {
            position.Add(Value::MakeText(std::to_string(number), arguments));
        }
        show.Set("Effect", names[i]);
        Value object = Value::MakeMap(arguments);
        object.Set("name", names[i]);
        object.Set("position", std::move(position));
        object.Set("EffectShow", std::move(show));
        objects.Add(std::move(object));
    }
    return objects;
}

}  // namespace

void RegisterEffectShow() {
    RegisterComponent<EffectShow>("EffectShow");
    SceneFiles::AddExpander("Effects", Effects);
}

}  // namespace brakken
