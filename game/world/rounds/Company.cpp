/*
 * Fills the picture behind the victor with living mates from his own team. CountCompany says how
 * many are in view already; BringCompany turns those towards him and fetches others from afar
 * until ten are there or places run out. Both share the tests AsCompany and IsInPicture, so they
 * agree on who counts.
 */
#include "game/world/rounds/Company.h"

#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <vector>

namespace brakken {

namespace {

// Lines of sight run a metre above the feet instead of along the ground.
constexpr Vec3 kChest{0, 1, 0};

// Staggered rows, beginning behind the camera as it stands now; most to his right, since he is on the left.
Vec3 PlaceInRows(int index) {
    // Index 7 is row 1, column 2: 2.38 m to the right and 6.7 m ahead, before the turn by yaw.
    constexpr int kInRow = 5;
    constexpr float kFirst = 5.2f, kRow = 1.5f, kApart = 1.3f, kLeftmost = -1;
    const int row = index / kInRow, column = index % kInRow;
    const float stagger = row % 2 == 0 ? 0 : 0.6f;
    return {kLeftmost + kApart * (static_cast<float>(column) + stagger), 0, kFirst + kRow * static_cast<float>(row)};
}

// On foot, alive, and somebody who cheers.
Role* AsCompany(Character* mate, const Character& victor) {
    auto* role = dynamic_cast<Role*>(mate);
    const bool fits = role && role != &victor && !role->IsDie() && !role->m_bAnimal && !role->m_pDrivable;
    return fits ? role : nullptr;
}

// He stands at the left of the picture.
bool IsInPicture(const Vec3& fromVictor, float yaw) {
    constexpr float kNearest = 1.5f, kFarthest = 14, kWide = 0.9f, kLeft = 0.25f;
    // Turned back by yaw, so that z is the depth into the picture and x the way to the right. At a
    // depth of 10 m, x may lie between -2.5 and 9.
    const Vec3 way = AngleAxis(-yaw, StaticInfo::m_vUp) * fromVictor;
    return way.z > kNearest && way.z < kFarthest && way.x > -kLeft * way.z && way.x < kWide * way.z;
}

}  // namespace

int CountCompany(const Character& victor, float yaw) {
    return static_cast<int>(
        std::ranges::count_if(Match::Instance()->m_pAllCharacterDict[victor.m_eTeam], [&](Character* mate) {
            return AsCompany(mate, victor) && IsInPicture(mate->LocalPosCache() - victor.LocalPosCache(), yaw);
        }));
}

void BringCompany(const Character& victor, float yaw) {
    constexpr float kFar = 11, kOffRow = 0.8f;  // metres; who is nearer would vanish before his eyes
    constexpr int kEnough = 10;
    const Vec3 place = victor.LocalPosCache();
    const auto distance = [&](const Character* mate) { return glm::distance(mate->LocalPosCache(), place); };
    const auto turnToHim = [&](Role& role, const Vec3& from) {
        role.SetForwardCache({place.x - from.x, 0, place.z - from.z});
    };
    int count = 0;
    std::vector<Role*> far;
    for (Character* mate : Match::Instance()->m_pAllCharacterDict[victor.m_eTeam]) {
        Role* role = AsCompany(mate, victor);
        if (role && IsInPicture(role->LocalPosCache() - place, yaw)) {
            turnToHim(*role, role->LocalPosCache());
            ++count;
        } else if (role && distance(role) > kFar) {
            // A mate out of the picture but within 11 m is neither counted nor moved.
            far.push_back(role);
        }
    }
    std::ranges::sort(far, {}, distance);
    const Quat turn = AngleAxis(yaw, StaticInfo::m_vUp);
    auto next = far.begin();
    // Tries twenty places at most, so that walls or bad ground all around cannot keep it going. If
    // ten are in the picture already, nobody is fetched.
    for (int i = 0; count < kEnough && next != far.end() && i < 2 * kEnough; ++i) {
        const Vec3 wanted = place + turn * PlaceInRows(i);
        Vec3 found;
        if (!Navigation::NearestPoint(wanted, kOffRow, found)) continue;
        if (Physics::Linecast(place + kChest, found + kChest, StaticInfo::ObstacleLayerMask)) continue;
        (*next)->DrivableOrSelfSetPos(found);
        (*next)->m_vAIDestination = found;
        turnToHim(**next, found);
        // Only a filled place uses up a man; after a place is passed over, the same one is tried
        // at the next.
        ++next;
        ++count;
    }
}

}  // namespace brakken
