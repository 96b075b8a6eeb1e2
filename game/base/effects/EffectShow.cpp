// Effects on show, one after another in a row: `make: {Effects: {From: [-9, 0], To: [9, 0], Names: [Blood,
// HealCircle]}}`.
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Window.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/text/Written.h"
#include "game/base/effects/EffectLooks.h"
#include "game/base/look/ThingPlace.h"
#include "game/tables/data/Lists.h"

#include <algorithm>

namespace brakken {

namespace {

// Plays an effect again and again.
class EffectShow : public Component {
public:
    static void Describe(Fields& f) { f("Effect", &EffectShow::m_sEffect); }

    void OnCreate() override {
        // The name has to be in m_sEffect before this runs, and an unknown one throws.
        const EffectLook* look = FindEffectLook(m_sEffect);
        if (!look) throw std::runtime_error("there is no effect " + m_sEffect);
        // The effect's own length is held between 0.5 and 6, and then 1 is added as a pause. A
        // length of 0.2 thus repeats every 1.5, one of 2 every 3, and one of 10 every 7.
        m_fSeconds = std::max(std::min(look->m_fSeconds, 6.0f), 0.5f) + 1;
        if (!look->m_sMesh.empty()) GetObject().AddComponent<MeshRenderer>()->m_pMesh = Meshes::Find(look->m_sMesh);
        // The systems are kept so that Update can start them anew; the mesh is added once and
        // simply stays.
        for (ParticleSystem* system : AddEffectParts(GetObject(), *look, false)) m_pSystems.emplace_back(system);
    }

    void Update() override {
        // m_fNext starts at 0, so the first Update plays at once and later ones wait out
        // m_fSeconds.
        if (Time::Now() < m_fNext) return;
        m_fNext = Time::Now() + m_fSeconds;
        for (const Ref<ParticleSystem>& system : m_pSystems) system->Play();
    }

    std::string m_sEffect;

private:
    std::vector<Ref<ParticleSystem>> m_pSystems;
    float m_fSeconds = 0, m_fNext = 0;
};

// Where an effect is at its best between a fighter on the left and his foe on the right, and when.
struct EffectPose {
    // Equal places mean that the effect stands still; EffectStage::Go tells flying effects by the
    // difference.
    Vec3 m_vFrom, m_vTo;
    // Time from the start until the picture is due. Go divides by it, so it must not be 0.
    float m_fMoment;
};

// The fighters stand on the x axis at -1.7 and 1.7, and each shape is put where it belongs between
// them. A few shapes also look at size, mesh or sign, because the same shape may surround the
// fighter, hit the foe or fill the middle.
EffectPose PoseOf(const EffectLook& look) {
    constexpr float kLeft = -1.7f, kRight = 1.7f;
    const auto at = [](float x, float y, float moment) { return EffectPose{{x, y, 0}, {x, y, 0}, moment}; };
    switch (look.m_eShape) {
        case EEffectShape::Missile:
        case EEffectShape::Rocket:
        case EEffectShape::Ball:
            // The only shapes that move: from x -1.2 to 0.55 within 0.35, which is a speed of 5.
            return {{kLeft + 0.5f, 1.2f, 0}, {0.55f, 1.25f, 0}, 0.35f};
        case EEffectShape::Drops:
        case EEffectShape::Splinters:
        case EEffectShape::Dust:
            return at(kRight - 0.35f, 1.2f, 0.12f);
        case EEffectShape::Blast:
            return at(0.4f, 0.8f, 0.24f);
        case EEffectShape::Wave:
            // A wave larger than 2 spreads from the fighter on the left, a smaller one sits at the
            // foe's feet.
            return at(look.m_fSize > 2 ? kLeft : kRight, 0.1f, 0.24f);
        case EEffectShape::Smoke:
            return at(kLeft, 0.9f, 0.5f);
        case EEffectShape::Area:
            return at(look.m_fSize > 2 ? 0 : kLeft, 0.1f, 1.3f);
        case EEffectShape::Stars:
            return at(kRight, 1.95f, 0.5f);
        case EEffectShape::Aura:
            return at(look.m_eSign == ESprite::Drop ? kRight : kLeft, look.m_sMesh.empty() ? 0.5f : 1.1f, 1);
        case EEffectShape::Ward:
            return look.m_sMesh.empty() ? at(kLeft, 1, 0.6f) : at(0, 0.9f, 0.6f);
        case EEffectShape::Thing:
        case EEffectShape::Wall:
            // The fangs begin at the fighter, since their mesh runs some ten metres ahead of its
            // origin. The other meshes stand in the middle, and only the shield is lifted off the
            // ground.
            return at(look.m_sMesh == "Missile/Fangs" ? kLeft : 0, look.m_sMesh == "Missile/Shield" ? 1.1f : 0.05f,
                      0.9f);
        case EEffectShape::Pull:
            return at(look.m_fSize > 1.9f ? 0.3f : kLeft, 1, 0.7f);
        case EEffectShape::Column:
            return at(0, 0.1f, 0.5f);
        case EEffectShape::Dash:
            return at(kLeft - 0.2f, 0.95f, 0.2f);
        case EEffectShape::Slash:
            return at(kRight - 0.7f, 1.2f, 0.08f);
        case EEffectShape::Fall:
            return at(kRight, 0, 0.06f);
        case EEffectShape::Muzzle:
            return at(kLeft + 0.9f, 1.3f, 0.04f);
        case EEffectShape::Jet:
            return at(kLeft - 0.3f, 1.1f, 0.5f);
        default:
            return at(kLeft + 0.5f, 1.2f, 0.9f);
    }
}

// Used twice: such an effect is turned the other way round, and the camera goes close to it.
bool IsThrownBack(EEffectShape shape) {
    return shape == EEffectShape::Drops || shape == EEffectShape::Dust || shape == EEffectShape::Splinters;
}

// Shows all effects, one after another, each between two fighters; keeps a picture of each, if told where.
class EffectStage : public Component {
public:
    static void Describe(Fields& f) {
        f("Effects", &EffectStage::m_sEffects);
        f("Pictures", &EffectStage::m_sPictures);
        f("Foe", &EffectStage::m_bFoe);
    }

    void Update() override {
        // One effect at a time: while one is shown, Go alone runs. The next begins in the Update
        // after Go has let go of m_pShown.
        if (m_pShown) return Go();
        // An empty list stands for every look that can be seen, in the order of AllEffectLooks. It
        // is filled here once and then worked through like a written one.
        if (m_sEffects.empty()) {
            for (const EffectLook& look : AllEffectLooks()) {
                if (look.m_eShape != EEffectShape::Unseen) m_sEffects.emplace_back(look.m_sName);
            }
        }
        if (m_iNext >= m_sEffects.size()) return;
        const std::string& name = m_sEffects[m_iNext++];
        const EffectLook* look = FindEffectLook(name);
        if (!look) throw std::runtime_error("there is no effect " + name);
        m_Pose = PoseOf(*look);
        m_fStart = Time::Now();
        m_pShown = World::Create(name);
        m_pShown->GetTransform().SetPosition(m_Pose.m_vFrom);
        m_pShown->GetTransform().SetEuler({0, IsThrownBack(look->m_eShape) ? -90.0f : 90.0f, 0});
        // EffectShow reads its effect's name in OnCreate, so the component is added while the
        // object is off and the name is set before it is switched on.
        m_pShown->SetActive(false);
        m_pShown->AddComponent<EffectShow>()->m_sEffect = name;
        m_pShown->SetActive(true);
        SetEffectSide(*m_pShown, m_bFoe);
        Look(*look);
    }

private:
    // Over the fighter's shoulder, as near as the effect allows.
    void Look(const EffectLook& look) const {
        using enum EEffectShape;
        const EEffectShape shape = look.m_eShape;
        // The order of the lines below matters, as later ones overrule earlier ones. A Fall is
        // tall and first gets 7.5, then 10; a missile thinner than 0.05 first gets 3.8, then 2.4
        // as a small thing.
        const bool isWide = (shape == Area || shape == Wave) && look.m_fSize > 2;
        const bool isTall = shape == Thing || shape == Fall;
        const bool isSmall = IsThrownBack(shape) || shape == Muzzle || (shape == Missile && look.m_fSize < 0.05f);
        float distance = 5.2f;
        // Effects that end near the left fighter, beyond x -1, pull the view over to -0.9; wide
        // ones keep it near the middle.
        Vec3 middle{!isWide && m_Pose.m_vTo.x < -1 ? -0.9f : 0.1f, 0.9f, 0};
        if (shape == Ball || shape == Missile) distance = 3.8f, middle.y = 1.1f;
        // An area of size 3 is seen from 5 + 4.8 = 9.8 away.
        if (isWide) distance = 5 + look.m_fSize * 1.6f;
        if (isTall) distance = 7.5f, middle = {0.1f, 1.3f, 0};
        if (shape == Fall) distance = 10, middle.y = 2.2f;
        if (isSmall) distance = 2.4f, middle = m_Pose.m_vTo;
        // Points from the middle of the view to the camera. It has length 1, so distance is the
        // true distance, and looking along -back puts the middle in the centre of the picture.
        const Vec3 back = Normalized(Vec3(-0.62f, 0.34f, -0.72f));
        Transform& camera = Camera::Main()->GetTransform();
        camera.SetPosition(middle + back * distance);
        camera.SetRotation(LookRotation(-back));
    }

    void Go() {
        // 0 at the start and 1 when the picture is due. A missile after 0.175 has a share of 0.5
        // and is at x -0.325.
        const float share = (Time::Now() - m_fStart) / m_Pose.m_fMoment;
        m_pShown->GetTransform().SetPosition(Lerp(m_Pose.m_vFrom, m_Pose.m_vTo, share));
        const bool isOnItsWay = !m_sPictures.empty() && m_Pose.m_vFrom != m_Pose.m_vTo;
        if (isOnItsWay) Window::KeepNextPicture(m_sPictures + "/_.png");  // what it leaves behind has to be seen
        // The object outlives the request for its picture by one Update, so that it is still there
        // when the picture is taken. This test comes first, as share stays above 1 and would
        // otherwise ask again.
        if (m_bKept) {
            m_bKept = false;
            World::Remove(m_pShown.Get());
            m_pShown = nullptr;
        } else if (share >= 1) {
            m_bKept = true;
            if (!m_sPictures.empty()) Window::KeepNextPicture(m_sPictures + "/" + m_pShown->Name() + ".png");
        }
    }

    std::vector<std::string> m_sEffects;
    std::string m_sPictures;
    bool m_bFoe = false;
    size_t m_iNext = 0;
    Ref<Object> m_pShown;
    EffectPose m_Pose{};
    float m_fStart = 0;
    bool m_bKept = false;
};

Value Effects(const Value& arguments) {
    constexpr float kHeight = 1;
    const Vec2 from = ReadPlace(arguments["From"]), to = ReadPlace(arguments["To"]);
    const std::vector<Value>& names = arguments["Names"].Items();
    Value objects = Value::MakeList(arguments);
    for (size_t i = 0; i < names.size(); ++i) {
        // Three names get the shares 0, 0.5 and 1, so a row from -9 to 9 has them at -9, 0 and 9.
        // A single name goes to the middle, which also avoids dividing by 0.
        const float share = names.size() > 1 ? static_cast<float>(i) / static_cast<float>(names.size() - 1) : 0.5f;
        const Vec2 place = from + (to - from) * share;
        const EffectLook* look = FindEffectLook(names[i].Text());
        if (!look) names[i].Fail("there is no effect '" + names[i].Text() + "'");
        using enum EEffectShape;
        constexpr EEffectShape kLow[] = {Area, Wave, Column, Thing, Fall};
        // Shapes that belong on the ground are set just above it, the others at 1.
        const float height = Contains(kLow, look->m_eShape) ? 0.1f : kHeight;
        // The row is laid out on the ground, so the second number of a place becomes z. The keys
        // EffectShow and Effect must match the registered component and its described field.
        objects.Add(WrittenAt(
            arguments,
            {{"name", names[i]}, {"position", {place.x, height, place.y}}, {"EffectShow", {{"Effect", names[i]}}}}));
    }
    return objects;
}

}  // namespace

void RegisterEffectShow() {
    RegisterComponent<EffectShow>("EffectShow");
    RegisterComponent<EffectStage>("EffectStage");
    SceneFiles::AddExpander("Effects", Effects);
}

}  // namespace brakken
