/*
 * Holds the defenders of a town back at the start of a siege. The first update puts archers on the
 * advantage points and orders the side to stand; later ones check now and then whether to release
 * it. The guard ends by disabling itself, either after taking back the order or, once the player
 * commands there, without touching it.
 */
#include "game/campaign/WallGuard.h"

#include "engine/physics/Physics.h"
#include "game/characters/Role.h"
#include "game/core/FrameTime.h"
#include "game/core/Registry.h"
#include "game/data/StaticInfo.h"
#include "game/match/Match.h"
#include "game/places/Marks.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr float kLongest = 60;  // seconds; then they come out
constexpr float kNear = 12;     // metres

}  // namespace

void WallGuard::Update() {
    constexpr int kPeriod = 30;
    // The first update always passes; after that only every 30th frame does, as AreIn searches for
    // a nearest foe for many defenders.
    if (m_bHasOrdered && FrameTime::m_iTimeframeCount % kPeriod != 0) return;
    if (!m_bHasOrdered) {
        m_bHasOrdered = true;
        m_fGivesUpAt = FrameTime::m_fTime + kLongest;
        ManPosts();
        Order(true);
    } else if (HasPlayerOrdered()) {
        // Ends without Order(false), which would override what the player has just commanded.
        SetEnabled(false);
    } else if (FrameTime::m_fTime > m_fGivesUpAt || AreIn()) {
        // Released at the first check after 60 seconds, or earlier if the besiegers are in.
        Order(false);
        SetEnabled(false);
    }
}

// Hands out the posts in list order, one for each archer who isn't mounted or driving, until
// either runs out.
void WallGuard::ManPosts() {
    const std::vector<AdvantagePoint*>& posts = All<AdvantagePoint>();
    size_t next = 0;
    for (Character* defender : Match::Instance()->m_pAllCharacterDict[m_eInside]) {
        if (next == posts.size()) return;
        if (defender->m_pInitialData->m_eSpecialCharacter != SpecialCharacterKind::Archer || defender->m_pDrivable) {
            continue;
        }
        constexpr float kSky = 60;
        // The post is used up here, even if the ray then finds no surface; that archer stays where
        // he is. For a post at height 5 the ray runs from 65 down to -55 and stops at the topmost
        // surface.
        const Vec3 above = posts[next++]->LocalPosCache() + Vec3(0, kSky, 0);
        const RayHit top =
            Physics::Raycast(above, StaticInfo::m_vDown, 2 * kSky,
                             StaticInfo::GroundLayerMask | StaticInfo::BuildLayerMask, ETriggers::Ignore);
        if (!top) continue;
        defender->DrivableOrSelfSetPos(top.m_vPoint);
        Object::As<Role>(defender)->m_vGeneratorPos = top.m_vPoint;  // or he would look for a way down
        // Remembered by id, so that AreIn can leave these men out.
        m_iAtPosts.insert(defender->m_iId);
    }
}

void WallGuard::Order(bool stand) const {
    for (Character* defender : Match::Instance()->m_pAllCharacterDict[m_eInside]) {
        // Characters that aren't led by the AI get no order.
        if (defender->m_bIsAi) defender->SetCommand(CommandKind::Stand, stand);
    }
}

// From then on his men do what he says.
bool WallGuard::HasPlayerOrdered() const {
    const Match& match = *Match::Instance();
    // Counts only if the player's side holds the town and somebody there already takes commands.
    return m_eInside == match.m_ePlayerTeam && !match.m_pCommandTakerDict[m_eInside].empty();
}

bool WallGuard::StandsInRanks(const Character& defender) const {
    return !m_iAtPosts.contains(defender.m_iId);
}

// Who only stands below the wall isn't in yet.
bool WallGuard::AreIn() const {
    // True as soon as one defender in the ranks has a foe within 12 metres; at 11 metres 121 is
    // below 144. Archers at their posts don't count, since a foe at the foot of the wall may be
    // that near to them.
    const Match& match = *Match::Instance();
    const Team outside = m_eInside == Team::TeamA ? Team::TeamB : Team::TeamA;
    return std::ranges::any_of(match.m_pAllCharacterDict[m_eInside], [&](const Character* defender) {
        const Character* nearest = Match::GetNearestUnit(*defender, match.m_pAllCharacterDict[outside]);
        return StandsInRanks(*defender) && nearest &&
               SqrLength(nearest->LocalPosCache() - defender->LocalPosCache()) < kNear * kNear;
    });
}

}  // namespace brakken
