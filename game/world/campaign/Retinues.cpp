/*
 * Lets up to four figures walk with each leader near the camera whose army is large enough.
 * LateUpdate first takes the mark from all groups, gives it back to those whose leader still
 * qualifies, and dismisses the others. Choose settles number and looks when the leader or the size
 * of his army has changed, while Lead moves the figures every frame. Figures that aren't needed
 * are switched off and wait in m_pIdle, where Take looks before it makes a new one.
 */
#include "game/world/campaign/Retinues.h"

#include "engine/animation/Animator.h"
#include "engine/animation/ClipSet.h"
#include "engine/animation/StateMachine.h"
#include "engine/physics/Surface.h"
#include "engine/render/Renderer.h"
#include "engine/render/Rendering.h"
#include "engine/render/Window.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "game/base/core/Attention.h"
#include "game/base/look/figures/Figures.h"
#include "game/base/look/land/Landscape.h"
#include "game/base/save/PersistManager.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/characters/CharacterAnimation.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace brakken {

namespace {
// Has to rise, since the number of bounds reached is the number of followers: an army of 30
// reaches 8 and 25 and gets two.
constexpr std::array<int, 4> kArmies{8, 25, 70, 150};  // with so many one more walks behind him
// In the leader's own frame, x to his side and negative z behind him. Each bound in kArmies needs
// a place here, because followers use their index for it.
constexpr std::array<Vec3, 4> kPlaces{{{-0.95f, 0, -0.5f}, {1, 0, -0.6f}, {-1.7f, 0, -1.2f}, {1.75f, 0, -1.3f}}};

// Wanderers take their army from the tables. Null sends ArmySize and PeopleOf on to the saved list
// of the leader's men.
const ArmyComposition* UnlistedArmy(const Character& leader) {
    if (!IsWanderer(*leader.m_pInitialData)) return nullptr;
    return StaticInfo::Instance().m_pArmyInitialData.Find(leader.m_pInitialData->m_eArmyType);
}

const std::vector<ECharacterType>& PeopleOf(const Character& leader) {
    // Static because a reference to it is returned, which must outlive the call.
    static const std::vector<ECharacterType> nobody;
    if (const ArmyComposition* army = UnlistedArmy(leader)) return army->m_pCharacterTypeList;
    return leader.m_pCharacterPersist ? leader.m_pCharacterPersist->FlLi : nobody;
}

// Nobody walks between the player and the camera, which looks down on them along `view`.
Vec3 BesidePlayer(const Vec3& place, const Vec3& view) {
    constexpr float kAside = 0.9f;
    const Vec3 right(view.z, 0, -view.x);
    // Splits the place into how far it lies to the side and how far towards the camera. Only one
    // who is nearer to the camera and less than 0.9 aside is moved, and only sideways, to the side
    // he is already on. With a view along z, (-0.5, 0, -1) becomes (-0.9, 0, -1).
    const float aside = glm::dot(place, right), nearer = -glm::dot(place, view);
    if (nearer <= 0 || std::abs(aside) >= kAside) return place;
    return place + right * (std::copysign(kAside, aside) - aside);
}
}  // namespace

int ArmySize(const Character& leader) {
    if (const ArmyComposition* army = UnlistedArmy(leader)) {
        return GradeMultiple(leader.m_pInitialData->m_eGrade, army->m_ustCharacterCount);
    }
    const int followers = leader.m_pCharacterPersist ? static_cast<int>(leader.m_pCharacterPersist->FlLi.size()) : 0;
    // The player's mates raise the number but aren't among PeopleOf, so they add followers without
    // lending them their looks.
    return followers + (leader.IsLocalPlayer() ? PersistManager::Instance()->MateCount(true) : 0);
}

void Retinues::LateUpdate() {
    constexpr float kFarthestSqr = 45 * 45;
    const Match* match = Match::Instance();
    if (!match || !Window::IsOpen()) return;
    for (auto& [leader, group] : m_pGroups) group.m_bIsSeen = false;
    for (const auto& team : match->m_pAllCharacterDict) {
        for (const Character* leader : team) {
            const ModelRenderer* look = leader->m_pSkinnedMeshRenderer.Get();
            if (leader->m_fCameraSqrDistance > kFarthestSqr || !look || !look->IsEnabled() || leader->IsDie()) continue;
            const int army = ArmySize(*leader);
            if (army < kArmies[0] || Attention::m_pTalkRole) continue;  // who talks stands alone
            Group& group = m_pGroups[leader];
            group.m_bIsSeen = true;
            // The groups are kept by pointer, so the id is compared as well, in case the same
            // object now stands for somebody else.
            if (group.m_iArmy != army || group.m_iLeader != leader->m_iId) Choose(group, *leader, army);
            Lead(group, *leader);
        }
    }
    for (auto& [leader, group] : m_pGroups) {
        if (!group.m_bIsSeen) Dismiss(group);
    }
    // Only after Dismiss has taken the figures back; erasing a group that still had them would
    // leave them standing, lost to m_pIdle.
    std::erase_if(m_pGroups, [](const auto& entry) { return !entry.second.m_bIsSeen; });
}

void Retinues::Choose(Group& group, const Character& leader, int army) {
    const auto count = static_cast<size_t>(std::ranges::count_if(kArmies, [army](int size) { return army >= size; }));
    const std::vector<ECharacterType>& people = PeopleOf(leader);
    // Has to be worked out before the next two lines overwrite what it compares.
    const bool isNew = group.m_iArmy < 0 || group.m_iLeader != leader.m_iId;
    group.m_iArmy = army;
    group.m_iLeader = leader.m_iId;
    const size_t wanted = people.empty() ? 0 : count;
    while (group.m_pFollowers.size() > wanted) {
        group.m_pFollowers.back().m_pObject->SetActive(false);
        m_pIdle.push_back(group.m_pFollowers.back());
        group.m_pFollowers.pop_back();
    }
    while (group.m_pFollowers.size() < wanted) group.m_pFollowers.push_back(Take());
    for (size_t i = 0; i < wanted; ++i) {  // of each part of his army one
        // Steps evenly through the list: of ten people and three followers, numbers 0, 3 and 6 are
        // shown.
        const ECharacterType type = people[i * people.size() / wanted];
        const CharacterInitial* record = StaticInfo::Instance().m_pCharacterInitialData.Find(type);
        if (record) Dress(*group.m_pFollowers[i].m_pLook, *record, false, static_cast<int>(i) + 1);
        group.m_pFollowers[i].m_pAnimator->FindBones();
        Transform& place = group.m_pFollowers[i].m_pObject->GetTransform();
        // When a group merely grows, nobody is moved here, so those who already walk don't jump. A
        // newcomer starts from where he was, and Lead fetches him.
        if (isNew)
            place.SetPose(leader.LocalPosCache() + leader.LocalQuaternionCache() * kPlaces[i],
                          leader.LocalQuaternionCache());
    }
}

// They keep their places loosely.
void Retinues::Lead(Group& group, const Character& leader) const {
    constexpr float kCatchUp = 2.2f, kFastest = 3.2f, kStands = 0.25f, kTurn = 7, kBridge = 0.4f, kLost = 8,
                    kWades = 0.6f;
    const Vec3& middle = leader.LocalPosCache();
    const Quat& facing = leader.LocalQuaternionCache();
    const HeightGrid* ground = Rendering::Ground();
    const float seconds = Time::Delta();
    const CameraManager* camera = CameraManager::Instance();
    // They walk for where he will be, else he would always be ahead of them.
    const Vec3 ahead(0, 0, leader.m_pAnimator->GetFloat(kGroundSpeed) / kCatchUp);
    for (size_t i = 0; i < group.m_pFollowers.size(); ++i) {
        const Follower& follower = group.m_pFollowers[i];
        Transform& place = follower.m_pObject->GetTransform();
        const bool isPlayers = leader.IsLocalPlayer() && camera;
        const Vec3 beside = isPlayers ? BesidePlayer(facing * kPlaces[i], camera->Ahead()) : facing * kPlaces[i];
        // A follower's speed is his distance times kCatchUp, so at a steady pace he trails by
        // speed / kCatchUp. The goal lies ahead by just that: at a speed of 1.1 both are 0.5, and
        // he ends up in his place.
        const Vec3 goal = middle + beside + facing * ahead;
        Vec3 at = place.Position(), way = goal - at;
        way.y = 0;
        const float distance = glm::length(way);
        float speed = 0;
        // Too far to walk, as after the leader was moved at once: he is set down at his goal.
        if (distance > kLost) {
            at = goal;
            place.SetRotation(facing);
        } else {
            speed = distance > kStands ? std::min(distance * kCatchUp, kFastest) : 0;
            at += Normalized(way) * (speed * seconds);
            const Quat wanted = speed > 0 ? LookRotation(Normalized(way)) : facing;
            // Clamped so that a long frame turns him all the way at most and not past it.
            place.SetRotation(glm::slerp(place.Rotation(), wanted, Clamp01(kTurn * seconds)));
        }
        const float bed = Landscape::WaterLevel() - kWades;  // beside him it may be too deep to stand
        const float land = ground ? std::max(ground->Height(at.x, at.z), bed) : middle.y;
        // A leader well above the land is taken to be on a bridge. His followers then share his
        // height, as the land's own would put them beneath it.
        const bool isOnBridge = ground && middle.y > ground->Height(middle.x, middle.z) + kBridge;
        at.y = isOnBridge ? middle.y : land;
        place.SetPosition(at);
        follower.m_pAnimator->SetFloat(kGroundSpeed, speed);
        // Whoever still catches up while the leader already stands gets at least 0.3, so he
        // doesn't glide without steps.
        follower.m_pAnimator->SetFloat(StaticInfo::MovementZ, speed > 0 ? std::max(leader.m_fMovementZ, 0.3f) : 0);
    }
}

// An idle figure comes back with the looks and the place it had last; Choose dresses it anew.
Retinues::Follower Retinues::Take() {
    if (!m_pIdle.empty()) {
        const Follower follower = m_pIdle.back();
        m_pIdle.pop_back();
        follower.m_pObject->SetActive(true);
        return follower;
    }
    Object* object = World::Create("Follower", &GetTransform());
    auto* look = object->AddComponent<ModelRenderer>();
    look->SetModel(Models::Find("Male0"));
    auto* animator = object->AddComponent<Animator>();
    animator->SetMachine(&StateMachine::Get("Character"));
    animator->SetClips(&ClipSet::Get("Human"));
    return {object, look, animator};
}

void Retinues::Dismiss(Group& group) {
    for (const Follower& follower : group.m_pFollowers) {
        follower.m_pObject->SetActive(false);
        m_pIdle.push_back(follower);
    }
    // A figure must not be in a group and in m_pIdle at once, or Take could give it to a second
    // leader.
    group.m_pFollowers.clear();
}

}  // namespace brakken
