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

constexpr Vec3 kChest{0, 1, 0};

// Staggered rows, beginning behind the camera as it stands now; most to his right, since he is on the left.
Vec3 PlaceInRows(int index) {
    constexpr int kInRow = 5;
    constexpr float kFirst = 5.2f, kRow = 1.5f, kApart = 1.3f, kLeftmost = -1;
    const int row = index / kInRow, column = index % kInRow;
    const float stagger = row % 2 == 0 ? 0 : 0.6f;
    return {kLeftmost + kApart * (static_cast<float>(column) + stagger), 0, kFirst + kRow * static_cast<float>(row)};
}

}  // namespace

void BringCompany(const Character& victor, float yaw) {
    constexpr float kInPicture = 11, kOffRow = 0.8f;
    constexpr int kEnough = 10;
    const Vec3 place = victor.LocalPosCache();
    const auto distance = [&](const Character* mate) { return glm::distance(mate->LocalPosCache(), place); };
    int count = 0;
    std::vector<Role*> far;
    for (Character* mate : Match::Instance()->m_pAllCharacterDict[victor.m_eTeam]) {
        auto* role = dynamic_cast<Role*>(mate);
        if (!role || role == &victor || role->IsDie() || role->m_bAnimal || role->m_pDrivable) continue;
        if (distance(role) < kInPicture) {
            ++count;
        } else {
            far.push_back(role);
        }
    }
    std::ranges::sort(far, {}, distance);
    const Quat turn = AngleAxis(yaw, StaticInfo::m_vUp);
    auto next = far.begin();
    for (int i = 0; count < kEnough && next != far.end() && i < 2 * kEnough; ++i) {
        const Vec3 wanted = place + turn * PlaceInRows(i);
        Vec3 found;
        if (!Navigation::NearestPoint(wanted, kOffRow, found)) continue;
        if (Physics::Linecast(place + kChest, found + kChest, StaticInfo::ObstacleLayerMask)) continue;
        (*next)->DrivableOrSelfSetPos(found);
        (*next)->m_vAIDestination = found;
        (*next)->SetForwardCache({place.x - found.x, 0, place.z - found.z});
        ++next;
        ++count;
    }
}

}  // namespace brakken
