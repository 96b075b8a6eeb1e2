#include "game/campaign/WallGuard.h"

#include "engine/physics/Physics.h"
#include "game/ai/Marks.h"
#include "game/characters/Character.h"
#include "game/core/FrameTime.h"
#include "game/core/Registry.h"
#include "game/data/StaticInfo.h"
#include "game/match/Match.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr float kReach = 30;      // metres
constexpr float kOnset = 8;       // seconds until the foe is there
constexpr size_t kOfSoMany = 20;  // one is an archer on a wall: more would be missing where the fight is

}  // namespace

void WallGuard::Update() {
    constexpr int kPeriod = 30;
    if (m_bIsManned && FrameTime::m_iTimeframeCount % kPeriod != 0) return;
    if (!m_bIsManned) {
        m_bIsManned = true;
        m_fOnset = FrameTime::m_fTime + kOnset;
        ManPosts();
    }
    if (HasPlayerOrdered()) return SetEnabled(false);
    OrderArchers();
}

void WallGuard::ManPosts() {
    const std::vector<AdvantagePoint*>& posts = All<AdvantagePoint>();
    const std::vector<Character*>& garrison = Match::Instance()->m_pAllCharacterDict[m_eInside];
    const size_t count = std::min(posts.size(), garrison.size() / kOfSoMany + 1);
    size_t next = 0;
    for (Character* defender : garrison) {
        if (next == count) return;
        if (defender->m_pInitialData->m_eSpecialCharacter != SpecialCharacterKind::Archer || defender->m_pDrivable) {
            continue;
        }
        constexpr float kSky = 60;
        const Vec3 above = posts[next++]->LocalPosCache() + Vec3(0, kSky, 0);
        const RayHit top =
            Physics::Raycast(above, StaticInfo::m_vDown, 2 * kSky,
                             StaticInfo::GroundLayerMask | StaticInfo::BuildLayerMask, ETriggers::Ignore);
        if (!top) continue;
        defender->DrivableOrSelfSetPos(top.m_vPoint);
        m_iAtPosts.insert(defender->m_iId);
    }
}

// Who has nobody to shoot at comes down.
void WallGuard::OrderArchers() const {
    const Match& match = *Match::Instance();
    const Team outside = m_eInside == Team::TeamA ? Team::TeamB : Team::TeamA;
    for (Character* archer : match.m_pAllCharacterDict[m_eInside]) {
        if (!m_iAtPosts.contains(archer->m_iId)) continue;
        const Character* foe = Match::GetNearestUnit(*archer, match.m_pAllCharacterDict[outside]);
        const bool hasWork = FrameTime::m_fTime < m_fOnset ||
                             (foe && SqrLength(foe->LocalPosCache() - archer->LocalPosCache()) < kReach * kReach);
        archer->SetCommand(CommandKind::Stand, hasWork);
    }
}

// From then on his men do what he says.
bool WallGuard::HasPlayerOrdered() const {
    const Match& match = *Match::Instance();
    return m_eInside == match.m_ePlayerTeam && !match.m_pCommandTakerDict[m_eInside].empty();
}

}  // namespace brakken
