/*
 * Holds the men of one side in place until a foe is close, then lets them fight. The first Update
 * hands out the places: archers go to advantage points, idle men beside guns serve them, and all
 * whom no player leads are told to stand. After that LetGo looks at them every fifteenth frame and
 * lifts the order, unless the player has taken command on this side. m_iAtPosts carries the ids of
 * the posted archers from the first step into the later ones, and m_fMet the time from which the
 * waiting is counted.
 */
#include "game/world/campaign/WallGuard.h"

#include "engine/physics/Physics.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/kinds/places/Marks.h"
#include "game/tables/data/Sides.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

void WallGuard::Update() {
    constexpr int kPeriod = 15;
    // The frame that begins ends here, so nobody is let go in the same frame in which he is told
    // to stand.
    if (!m_bHasOrdered) return Begin();
    if (FrameTime::m_iTimeframeCount % kPeriod == 0 && !HasPlayerOrdered()) LetGo();
}

void WallGuard::Begin() {
    m_bHasOrdered = true;
    // The waiting counts from now. Left at 0, it would be over at once wherever the game clock
    // already stands past 40 seconds.
    m_fMet = FrameTime::m_fTime;
    // Posts come before guns, because ManGuns passes over those whom ManPosts has entered in
    // m_iAtPosts.
    ManPosts();
    ManGuns();
    for (Character* defender : Defenders()) defender->SetCommand(CommandKind::Stand, true);
}

// Whoever stands beside a gun serves it.
void WallGuard::ManGuns() const {
    constexpr float kBeside = 12;
    std::vector<Character*> idle = Defenders();
    std::erase_if(idle, [this](const Character* one) { return one->m_pDrivable || m_iAtPosts.contains(one->m_iId); });
    for (MountedWeapon* gun : Match::Instance()->RefreshUsableMountedWeaponList(Team::None, true)) {
        Character* nearest = Match::GetNearestUnit(*gun, idle);
        if (!nearest || SqrLength(nearest->LocalPosCache() - gun->LocalPosCache()) > kBeside * kBeside) continue;
        gun->Use(*Object::As<Role>(nearest));
        // Struck off the list, so that one man is not given two guns.
        std::erase(idle, nearest);
    }
}

// A copy, so callers may strike men off it while the list of the match stays whole.
std::vector<Character*> WallGuard::Defenders() const {
    std::vector<Character*> defenders = Match::Instance()->m_pAllCharacterDict[m_eInside];
    std::erase_if(defenders, [](const Character* one) { return !one->m_bIsAi; });
    return defenders;
}

void WallGuard::ManPosts() {
    const std::vector<AdvantagePoint*>& posts = All<AdvantagePoint>();
    size_t next = 0;
    for (Character* defender : Match::Instance()->m_pAllCharacterDict[m_eInside]) {
        if (next == posts.size()) return;
        if (defender->m_pInitialData->m_eSpecialCharacter != SpecialCharacterKind::Archer || defender->m_pDrivable) {
            continue;
        }
        constexpr float kSky = 60;
        // The ray starts 60 m above the post and ends 60 m below it, so its first hit is the
        // topmost ground or building there. The post is used up even when nothing is hit: that
        // archer stays in the ranks, and the next one gets the next post.
        const Vec3 above = posts[next++]->LocalPosCache() + Vec3(0, kSky, 0);
        const RayHit top =
            Physics::Raycast(above, StaticInfo::m_vDown, 2 * kSky,
                             StaticInfo::GroundLayerMask | StaticInfo::BuildLayerMask, ETriggers::Ignore);
        if (!top) continue;
        defender->DrivableOrSelfSetPos(top.m_vPoint);
        Object::As<Role>(defender)->m_vGeneratorPos = top.m_vPoint;  // or he would look for a way down
        m_iAtPosts.insert(defender->m_iId);
    }
}

// From then on his men do what he says.
bool WallGuard::HasPlayerOrdered() const {
    const Match& match = *Match::Instance();
    return m_eInside == match.m_ePlayerTeam && !match.m_pCommandTakerDict[m_eInside].empty();
}

// Those who stand together, as soon as a foe is near one of them; all of them, also the archers, when none comes.
void WallGuard::LetGo() {
    constexpr float kNear = 15, kTogether = 14;  // metres
    constexpr float kPatience = 40;              // seconds
    const auto isNear = [](const Character& one, const Character* other, float metres) {
        return other && SqrLength(other->LocalPosCache() - one.LocalPosCache()) < metres * metres;
    };
    const std::vector<Character*> defenders = Defenders();
    const std::vector<Character*>& besiegers = Match::Instance()->m_pAllCharacterDict[OtherSide(m_eInside)];
    std::vector<const Character*> met;
    for (const Character* defender : defenders) {
        if (m_iAtPosts.contains(defender->m_iId)) continue;
        if (isNear(*defender, Match::GetNearestUnit(*defender, besiegers), kNear)) met.push_back(defender);
    }
    if (!met.empty()) m_fMet = FrameTime::m_fTime;
    // If the last meeting was at second 100, all come out at the first check after second 140; a
    // new meeting before then starts the 40 seconds again.
    const bool allComeOut = FrameTime::m_fTime > m_fMet + kPatience;
    for (Character* defender : defenders) {
        const auto isWithHim = [&](const Character* one) { return isNear(*defender, one, kTogether); };
        // Whoever was met is 0 m from himself and so is called too. The call does not pass on: a
        // man 20 m from the nearest one met keeps standing.
        const bool isCalled = !m_iAtPosts.contains(defender->m_iId) && std::ranges::any_of(met, isWithHim);
        if (isCalled || allComeOut) defender->SetCommand(CommandKind::Stand, false);
    }
}

}  // namespace brakken
