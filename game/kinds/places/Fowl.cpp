// `Fowl: {Count: 5, Radius: 4}` in a scene: hens that peck about a yard and run from whoever comes near. With `Doves`
// they rise, circle and settle again. Where people fight there are none.
#include "engine/physics/Physics.h"
#include "engine/physics/Surface.h"
#include "engine/render/Camera.h"
#include "engine/render/Noise.h"
#include "engine/render/Renderer.h"
#include "engine/render/Rendering.h"
#include "engine/render/Sky.h"
#include "engine/render/Window.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/places/Register.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace brakken {

namespace {

// The flock shares one time in the air, m_fInAir: while it lasts all fly, and afterwards each bird
// comes down by its own m_fUp and walks again. Hens never get such time, so they only walk.
class Fowl : public Component {
public:
    static void Describe(Fields& f) {
        f("Doves", &Fowl::m_bDoves);
        f("Count", &Fowl::m_iCount);
        f("Radius", &Fowl::m_fRadius);
    }
    void OnFirstFrame() override;
    void Update() override;

private:
    struct Bird {
        // Just one of the two is shown at a time; hens have no m_pFlies.
        Ref<Object> m_pStands, m_pFlies;
        Vec2 m_vPlace{0}, m_vGoal{0};  // from the middle
        // The phase is a clock with a random start, which keeps hops, pecks and wingbeats of the
        // birds out of step.
        float m_fYaw = 0, m_fRest = 0, m_fPhase = 0;
        float m_fUp = 0;  // 0 on the ground, 1 on the wing
        bool m_bFlees = false;
    };

    void Roost();
    Vec2 FreePlace(const Vec2& from, float most);
    void Walk(Bird& bird, const Vec2& player);
    void Fly(Bird& bird);
    void Call(const char* sound);

    std::vector<Bird> m_pBirds;
    Ref<AudioSource> m_pVoice;
    Dice m_Dice{1};  // the game's own luck doesn't depend on them
    bool m_bDoves = false, m_bAwake = true;
    int m_iCount = 4;
    float m_fRadius = 4;
    float m_fInAir = 0;  // seconds that they stay up
};

void Fowl::OnFirstFrame() {
    // Without birds Update returns at once, so nothing else has to ask for this.
    if (!Window::IsOpen() || (Match::Instance() && GameManager::Instance->m_bCombat)) return;
    const Vec3 middle = GetTransform().Position();
    // Seeded from the place, so a yard that stays put gets the same birds each time.
    m_Dice = Dice(static_cast<uint32_t>(std::abs(middle.x * 31 + middle.z * 7)) + 3);
    m_pVoice = GetObject().AddComponent<AudioSource>();
    for (int i = 0; i < m_iCount; ++i) {
        const auto show = [&](const std::string& mesh) {
            Object* object = World::Create("Bird", &GetTransform());
            auto* renderer = object->AddComponent<MeshRenderer>();
            renderer->m_pMesh = Meshes::Find(mesh);
            renderer->m_bGivesWay = true;  // one that rises hung as a large thing before the lens
            return object;
        };
        Bird bird;
        // Five hens take the meshes 2, 1, 0, 1, 0.
        bird.m_pStands = show(m_bDoves ? "Town/Fowl3" : "Town/Fowl" + std::to_string(i == 0 ? 2 : i % 2));  // one cock
        if (m_bDoves) {
            bird.m_pFlies = show("Town/Bird3");
            bird.m_pFlies->SetActive(false);
        }
        // Spread evenly round the middle and facing outwards: four birds look to 0, 90, 180 and
        // 270 degrees.
        bird.m_fYaw = static_cast<float>(i) * 360 / static_cast<float>(m_iCount);
        const float angle = glm::radians(bird.m_fYaw);
        bird.m_vPlace = Vec2(std::sin(angle), std::cos(angle)) * 0.7f;
        // Chosen before the bird joins the list, so it is compared only with the goals of those
        // before it.
        bird.m_vGoal = FreePlace(bird.m_vPlace, m_fRadius);
        bird.m_fPhase = m_Dice.Range(0, 9);
        m_pBirds.push_back(bird);
    }
    Roost();
}

void Fowl::Update() {
    constexpr float kSeen = 50, kShy = 3.4f, kLeast = 7, kMost = 12;
    const Role* player = Player();
    const Camera* camera = Camera::Main();
    if (m_pBirds.empty() || (!player && !camera)) return;
    const Vec3 way = (player ? player->LocalPosCache() : camera->GetTransform().Position()) - GetTransform().Position();
    const Vec2 from(way.x, way.z);
    // Whether they are awake is decided only out here, every frame. Someone who stays near sees no
    // change at dusk or dawn.
    if (glm::length(from) > kSeen) return Roost();
    if (!m_bAwake) return;
    if (m_bDoves) {
        const bool isNear = std::ranges::any_of(m_pBirds, [&](const Bird& bird) {
            // A flying bird counts as being at the middle, so the flock stays up while someone
            // stands there, whatever the rings are.
            return glm::distance(bird.m_fUp > 0 ? Vec2(0) : bird.m_vPlace, from) < kShy;
        });
        if (isNear && m_fInAir <= 0) Call("Sound/Flutter");
        // Time runs down only when nobody is near. Until then it is drawn anew each frame and the
        // greatest kept, so it climbs from at least 7 towards 12 seconds.
        m_fInAir = isNear ? std::max(m_fInAir, m_Dice.Range(kLeast, kMost)) : m_fInAir - FrameTime::m_fDeltaTime;
    }
    for (Bird& bird : m_pBirds) {
        bird.m_fPhase += FrameTime::m_fDeltaTime;
        // A bird still in the air when the time is up goes on flying until it has landed.
        if (m_fInAir > 0 || bird.m_fUp > 0) {
            Fly(bird);
        } else {
            Walk(bird, from);
        }
    }
}

// At night they are gone; nobody sees them leave or come.
void Fowl::Roost() {
    const bool isAwake = Sky::Daylight() > 0;
    for (Bird& bird : m_pBirds) {
        bird.m_pStands->SetActive(isAwake);
        if (bird.m_pFlies) bird.m_pFlies->SetActive(false);
        bird.m_fUp = 0;
    }
    m_bAwake = isAwake;
    m_fInAir = 0;
}

// Not behind a wall or a stall, nor where another one goes.
Vec2 Fowl::FreePlace(const Vec2& from, float most) {
    constexpr float kBreast = 0.25f;
    const float body = m_bDoves ? 0.2f : 0.65f;  // metres
    const Vec3 middle = GetTransform().Position();
    const auto at = [&](const Vec2& place) {
        const Vec3 spot = middle + Vec3(place.x, 0, place.y);
        return Vec3(spot.x, Rendering::GroundHeight(spot) + kBreast, spot.z);
    };
    for (int tries = 0; tries < 8; ++tries) {
        // The root spreads the places evenly over the circle instead of crowding its middle; the
        // lower bound keeps them at least 0.14 of the reach away.
        const float angle = m_Dice.Range(0, 2 * kPi), away = most * std::sqrt(m_Dice.Range(0.02f, 1));
        const Vec2 place = from + Vec2(std::sin(angle), std::cos(angle)) * away;
        const auto isMeant = [&](const Bird& bird) { return glm::distance(bird.m_vGoal, place) < body; };
        // Goals are compared, not places. A walking bird's own old goal is among them, so it
        // really moves on.
        if (std::ranges::any_of(m_pBirds, isMeant)) continue;
        const LayerMask walls = StaticInfo::ObstacleLayerMask | StaticInfo::BuildLayerMask;
        if (glm::length(place) < m_fRadius * 1.6f && !Physics::Linecast(at(from), at(place), walls)) return place;
    }
    // After eight misses the start itself is returned, unchecked.
    return from;
}

void Fowl::Walk(Bird& bird, const Vec2& player) {
    constexpr float kShy = 2.4f, kStroll = 0.55f, kRun = 3.4f, kStep = 1.5f, kTurn = 420, kPeck = 50;
    const Vec2 away = bird.m_vPlace - player;
    // A bird that already flees is not startled again, so it clucks once for each flight. Doves
    // take to the air instead.
    if (!m_bDoves && !bird.m_bFlees && glm::length(away) < kShy) {
        // The small addition keeps the direction defined when player and bird are on the same
        // spot.
        const Vec2 wanted = bird.m_vPlace + glm::normalize(away + Vec2(0.01f)) * 2.5f;
        // A flight that would lead too far out turns to the middle: with radius 4 the limit is 6
        // metres.
        bird.m_vGoal = FreePlace(glm::length(wanted) < m_fRadius * 1.5f ? wanted : Vec2(0), kStep);
        bird.m_bFlees = true;
        bird.m_fRest = 0;
        Call("Sound/Cluck");
    }
    const Vec2 way = bird.m_vGoal - bird.m_vPlace;
    const float left = glm::length(way), step = (bird.m_bFlees ? kRun : kStroll) * FrameTime::m_fDeltaTime;
    float pitch = 0, hop = 0;
    // Keeps the bird from stepping past its goal, and the division below from a length of zero.
    if (left > step) {
        bird.m_vPlace += way / left * step;
        const float yaw = std::atan2(way.x, way.y) * kRadToDeg;
        // Turns the shorter way, 20 degrees from 350 to 10, and no faster than kTurn allows.
        const float turn = std::remainder(yaw - bird.m_fYaw, 360.0f), most = kTurn * FrameTime::m_fDeltaTime;
        bird.m_fYaw += std::clamp(turn, -most, most);
        hop = std::abs(std::sin(bird.m_fPhase * (bird.m_bFlees ? 16.0f : 8.0f))) * 0.03f;
        // Drawn on every step, so the last draw is the rest it takes on arrival.
        bird.m_fRest = m_Dice.Range(1.2f, 5);
    } else if ((bird.m_fRest -= FrameTime::m_fDeltaTime) > 0) {
        bird.m_bFlees = false;
        // Two sines of unlike pace make the pecking irregular; where their product is below 0.1
        // the head stays up.
        pitch = kPeck * glm::smoothstep(0.1f, 0.8f, std::sin(bird.m_fPhase * 5) * std::sin(bird.m_fPhase * 1.3f));
    } else {
        bird.m_vGoal = FreePlace(bird.m_vPlace, kStep);
        bird.m_fRest = m_Dice.Range(1, 3);
    }
    Vec3 place = GetTransform().Position() + Vec3(bird.m_vPlace.x, 0, bird.m_vPlace.y);
    place.y = Rendering::GroundHeight(place) + hop;
    bird.m_pStands->GetTransform().SetPose(place, FromEuler({pitch, bird.m_fYaw, 0}));
}

// Round the middle, each on its own ring; it comes down on another spot than it left.
void Fowl::Fly(Bird& bird) {
    constexpr float kClimb = 2.2f, kPace = 6, kHigh = 4.5f, kFlaps = 15;
    const bool rises = m_fInAir > 0;
    // At full height the landing spot has no weight in the mix below, so it can change every frame
    // unseen. The last one drawn is where the bird comes down.
    if (rises && bird.m_fUp >= 1) bird.m_vPlace = bird.m_vGoal = FreePlace(Vec2(0), m_fRadius);
    bird.m_fUp = MoveTowards(bird.m_fUp, rises ? 1.0f : 0.0f, FrameTime::m_fDeltaTime / kClimb);
    // Yaw doesn't change in flight, so each bird keeps its ring. Dividing by the ring gives all
    // the same pace in metres: on a ring of 10 that is 0.6 radians a second.
    const float ring = m_fRadius + 3 + std::fmod(bird.m_fYaw, 7.0f), angle = bird.m_fPhase * kPace / ring;
    const float share = glm::smoothstep(0.0f, 1.0f, bird.m_fUp);
    const Vec2 flat = glm::mix(bird.m_vPlace, Vec2(std::sin(angle), std::cos(angle)) * ring, share);
    Vec3 place = GetTransform().Position() + Vec3(flat.x, 0, flat.y);
    place.y = Rendering::GroundHeight(place) + share * (kHigh + std::sin(bird.m_fPhase));
    Transform& wings = bird.m_pFlies->GetTransform();
    // The heading comes from the way since the last pose, so it must be read before the new one is
    // set. A bird that hardly moves keeps its yaw.
    const Vec3 way = place - wings.Position();
    const float yaw = glm::length(Vec2(way.x, way.z)) > 0.001f ? std::atan2(way.x, way.z) * kRadToDeg : bird.m_fYaw;
    wings.SetPose(place, FromEuler({0, yaw, 0}));
    // The beat is only a change of width, between 0.4 and 1.
    wings.SetLocalScale({0.7f + 0.3f * std::sin(bird.m_fPhase * kFlaps), 1, 1});
    // At 0 the mix has brought it down on m_vPlace, where Walk takes over without a jump.
    const bool isUp = bird.m_fUp > 0;
    bird.m_pFlies->SetActive(isUp);
    bird.m_pStands->SetActive(!isUp);
}

void Fowl::Call(const char* sound) {
    const auto clips = FindAudioClips(sound);
    // A sound without clips stays silent.
    if (!clips.empty())
        m_pVoice->PlayOneShot(clips[static_cast<size_t>(m_Dice.Below(static_cast<int>(clips.size())))], 0.5f);
}

}  // namespace

void RegisterFowl() {
    RegisterComponent<Fowl>("Fowl");
}

}  // namespace brakken
