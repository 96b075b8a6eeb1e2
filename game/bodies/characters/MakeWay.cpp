/*
 * Bends the way of a character that comes too near the player or the player's mount; otherwise the
 * way comes back unchanged. WayRoundPlayer asks BodyToPass whom to avoid, weighs distance and
 * headings, and answers with the old way, a standstill or a step aside, for which IsOpen helps to
 * choose the side. No state is kept between calls.
 */
#include "game/bodies/characters/MakeWay.h"

#include "engine/navigation/Navigation.h"
#include "game/base/core/GameManager.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Flat.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"

#include <algorithm>

namespace brakken {

namespace {

// In peace everybody is polite to him, in battle his own side.
const Character* BodyToPass(const Character& self) {
    Role* player = Player();
    const Character* body = player ? player->GetDrivableOrSelf() : nullptr;
    // Null means there is nobody to avoid, which also holds for the player's own body and for a
    // character that is riding.
    if (!body || body == &self || self.m_pDrivable) return nullptr;
    return GameManager::Instance->m_bCombat && self.m_eTeam != player->m_eTeam ? nullptr : body;
}

// Neither a wall is there nor the horse that the player has got off, with no room between the two.
bool IsOpen(const Vec3& place, const Vec3& aside) {
    constexpr float kStep = 0.8f, kHorse = 1.5f;
    const Vec3 there = place + aside * kStep;
    const auto isNear = [&](const AnimalDrivable* waiting) {
        return glm::length(Flat(waiting->LocalPosCache() - there)) < kHorse;
    };
    return Navigation::IsOpen(place, there) &&
           std::ranges::none_of(Match::Instance()->m_pAllAnimalDrivableDict[Team::None], isNear);
}

}  // namespace

Vec3 WayRoundPlayer(const Character& self, const Vec3& way, const Vec3& destination) {
    constexpr float kRoom = 0.5f, kThere = 1.5f, kTouches = 0.1f, kPushes = 0.3f, kWalks = 0.3f, kAhead = 0.5f,
                    kSeesAhead = 0.7f;  // metres; the last in seconds
    const Character* body = BodyToPass(self);
    if (!body) return way;
    const Vec3 place = self.LocalPosCache(), apart = Flat(body->LocalPosCache() - place);
    const float distance = glm::length(apart), room = body->m_pInitialData->m_fRadius + self.m_pInitialData->m_fRadius;
    // A faster animal turns aside earlier: at speed 5 it adds 0.7 * 5 = 3.5 metres.
    const float sees = self.m_bAnimal ? kSeesAhead * self.m_pCurrentData.m_fSpeed : 0;
    // The lower bound keeps the division below from a distance of zero.
    if (distance > room + kRoom + sees || distance < 1e-3f) return way;
    const Vec3 toPlayer = apart / distance, comes = Flat(body->m_vMoveVelocity);
    // A dot product above 0.5 means less than 60 degrees off the line between the two.
    const bool isPushed = glm::length(comes) > kPushes && -glm::dot(Normalized(comes), toPlayer) > kAhead;
    const bool walksAgainst = glm::length(way) > kWalks && glm::dot(Normalized(way), toPlayer) > kAhead;
    if (!isPushed && !walksAgainst) return way;
    if (!isPushed && glm::length(Flat(destination - body->LocalPosCache())) < kThere) {
        return distance < room + kTouches ? Vec3(0) : way;  // he is there
    }
    // The line turned by a right angle: (0, 0, 1) gives (1, 0, 0). Who is pushed prefers the side
    // on which he already stands, others the side nearer to their way.
    const Vec3 line = isPushed ? Normalized(comes) : -toPlayer, aside(line.z, 0, -line.x);
    const Vec3 leans = isPushed ? -toPlayer : way;
    const Vec3 first = glm::dot(aside, leans) < 0 ? -aside : aside;
    // The second side is taken untested.
    return IsOpen(place, first) ? first : -first;
}

}  // namespace brakken
