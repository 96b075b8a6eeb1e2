#include "engine/text/Format.h"
#include "engine/ui/Hands.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/program/Aim.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace brakken {

namespace {

using Words = PlayScript::Words;

struct Sides {
    Role* m_pPlayer = nullptr;
    const Character* m_pFoe = nullptr;  // the nearest
};

Sides Find() {
    Match* match = Match::Instance();
    Role* player = Player();
    if (!player || player->IsDie()) return {};
    return {player, match->GetNearestCharacter(*player, false)};
}

// Whoever gallops past his foe reins in, or he would go round and round him.
Vec2 StickToFoe(const Sides& sides) {
    constexpr float kRoom = 9, kAside = 0.5f, kTrot = 2, kFull = 180;
    const Character& mount = *sides.m_pPlayer->GetDrivableOrSelf();
    const Vec3 way = sides.m_pFoe->LocalPosCache() - mount.LocalPosCache();
    const float distance = glm::length(way);
    const bool isPast = distance < kRoom && glm::dot(way, mount.ForwardCache()) < kAside * distance;
    const bool isFast = sides.m_pPlayer->m_pDrivable && mount.m_pCurrentData.m_fSpeed > kTrot;
    return isPast && isFast ? Vec2(0, -kFull) : StickTo(0);
}

float Distance(const Sides& sides) {
    return glm::length(sides.m_pFoe->LocalPosCache() - sides.m_pPlayer->LocalPosCache());
}

// chase METRES: runs at the nearest foe, eyes on him, until he is that near.
bool Chase(const Words& words, float seconds) {
    const Sides sides = Find();
    if (!sides.m_pFoe) return true;
    if (seconds > 60) throw std::runtime_error("the foe gets away");
    const float turn = AngleTo(sides.m_pFoe->LocalPosCache());
    const bool isNear = Distance(sides) < PlayScript::Number(words, 0, 2);
    if (isNear && std::abs(turn) < 10) return true;
    if (Hands::AreBusy()) return false;
    Turn(turn);
    if (!isNear) Hands::Drag("FixedJoystick", StickTo(turn), 0.25f);
    return false;
}

// aim [DEGREES]: brings the crosshair onto the nearest foe's chest, or that near to it.
bool Aim(const Words& words, float seconds) {
    constexpr float kBelowHead = 0.35f;
    const Sides sides = Find();
    if (!sides.m_pFoe) return true;
    if (seconds > 10) throw std::runtime_error("he does not stand still");
    return AimAt(sides.m_pFoe->OffsetHeadPos() - Vec3(0, kBelowHead, 0), PlayScript::Number(words, 0, 0.1f));
}

// A finger that is busy for a while.
struct Finger {
    bool IsFree(float now, float busy) {
        if (now < m_fUntil) return false;
        m_fUntil = now + busy;
        return true;
    }
    float m_fUntil = 0;
};

// fight SECONDS [wildly] [awhile]: until the player or all his foes lie on the ground; awhile: or the time is over. He
// waits behind his shield until the foe stands open, and strikes then; without one he rolls away from a drawn arm and
// strikes where no shield is. Wildly: he only strikes.
class Fight {
public:
    bool operator()(const Words& words, float seconds) {
        constexpr float kStraightOn = 5;
        const Sides sides = Find();
        if (!sides.m_pFoe) return true;
        if (seconds > PlayScript::Number(words, 0, 0)) {
            if (std::ranges::count(words, "awhile")) return true;
            throw std::runtime_error("nobody wins");
        }
        if (seconds == 0) m_Eyes = m_Legs = m_Sword = m_Shield = m_Foot = {};
        const float distance = Distance(sides);
        const float reach = sides.m_pPlayer->m_pDrivable ? 2.5f : 1.7f;
        if (m_Eyes.IsFree(seconds, 0.1f)) {
            const Vec3 foe = sides.m_pFoe->LocalPosCache(), from = sides.m_pPlayer->LocalPosCache();
            Turn(AngleTo(distance > kStraightOn ? NextCorner(from, foe) : foe));
        }
        if (distance > reach && m_Legs.IsFree(seconds, 0.3f)) Hands::Drag("FixedJoystick", StickToFoe(sides), 0.3f);
        const Character& foe = *sides.m_pFoe;
        const bool isOpen = foe.LoseControl() || !foe.m_pBeBlockClock.IsOver();
        const bool hasShield = sides.m_pPlayer->m_pAcitveShield.Get(), isWild = Contains(words, "wildly");
        const bool isDrawn = foe.m_eChargeState == EChargeState::Charging;
        const bool isCovered = foe.m_iPressBAnimator == 0 && foe.m_pAcitveShield;
        if (!isWild && !hasShield && !isOpen && isDrawn && distance < reach + 0.5f) {
            if (m_Foot.IsFree(seconds, 0.8f)) Hands::Press("C", 0.05f);
        } else if (isWild || isOpen || (!hasShield && !isCovered)) {
            if (distance < reach && m_Sword.IsFree(seconds, 0.1f)) Hands::Press("A", 0.05f);
        } else if (distance < 2 * reach && m_Shield.IsFree(seconds, 1.5f)) {
            Hands::Press("B", 1.45f);
        }
        return false;
    }

private:
    Finger m_Eyes, m_Legs, m_Sword, m_Shield, m_Foot;
};

// outlast SECONDS: until the battle is over; he strikes back, and when he falls, he stands up again.
bool Outlast(const Words& words, float seconds) {
    const Match* match = Match::Instance();
    if (match && match->m_eMatchState == EMatchState::RoundEnd) return true;
    if (seconds > PlayScript::Number(words, 0, 0)) throw std::runtime_error("nobody wins");
    if (Hands::AreBusy()) return false;
    constexpr float kReach = 2.5f;
    const Sides sides = Find();
    const bool standsUp = Hands::Tap(TextTable::Yes);
    if (!standsUp && sides.m_pFoe && Distance(sides) < kReach) Hands::Press("A", 0.05f);
    return false;
}

// charge SECONDS: from the saddle, past the nearest foe with a blow, on, and round again, until one side lies on the
// ground.
class Charge {
public:
    bool operator()(const Words& words, float seconds) {
        constexpr float kSwing = 0.4f, kReach = 0.6f, kRoom = 9, kTurnsIn = 4;  // seconds; metres
        const Sides sides = Find();
        if (!sides.m_pFoe) return true;
        if (seconds > PlayScript::Number(words, 0, 0)) throw std::runtime_error("nobody wins");
        if (seconds == 0) m_Eyes = m_Legs = m_Sword = {}, m_bPast = false, m_fPast = -6;
        const Character& horse = *sides.m_pPlayer->GetDrivableOrSelf();
        const Vec3 way = sides.m_pFoe->LocalPosCache() - horse.LocalPosCache();
        const float ahead = glm::dot(way, horse.ForwardCache()), distance = glm::length(way);
        // He rides on, or he would go round and round him; but not for ever against a haystack.
        if (distance > kRoom || seconds > m_fPast + 4) m_bPast = false;
        if (ahead < distance / 2 && distance < kRoom / 2 && seconds > m_fPast + 6) {
            m_bPast = true;
            m_fPast = seconds;
        }
        if (m_Legs.IsFree(seconds, 0.1f)) Hands::Drag("FixedJoystick", StickTo(0), 0.1f);
        if (!m_bPast && m_Eyes.IsFree(seconds, 0.1f)) {
            const Item* item = sides.m_pPlayer->m_pAcitveItem.Get();  // a lance is pointed at him
            const bool isLance =
                item && HasTrunkItemType(item->m_pInitialData->m_iTrunkItemType, ETrunkItemType::Spear);
            const float beside = isLance ? 0.4f : 1.1f;
            const float past = glm::degrees(std::atan2(beside, std::max(distance, beside)));
            Turn(AngleTo(sides.m_pFoe->LocalPosCache()) - (distance > kTurnsIn ? past : 0));  // there the blade goes
        }
        if (ahead > 0 && ahead < kReach + kSwing * horse.m_pCurrentData.m_fSpeed && m_Sword.IsFree(seconds, 0.8f)) {
            Hands::Press("A", 0.05f);
        }
        return false;
    }

private:
    Finger m_Eyes, m_Legs, m_Sword;
    float m_fPast = 0;  // since when he has ridden on
    bool m_bPast = false;
};

}  // namespace

void RegisterPlayFights() {
    PlayScript::AddVerb("chase", Chase);
    PlayScript::AddVerb("aim", Aim);
    PlayScript::AddValue("foe.health", [] {  // of the nearest
        const Character* foe = Find().m_pFoe;
        return foe ? FormatNumber(foe->m_pCurrentData.m_fHealth) : std::string("0");
    });
    PlayScript::AddValue("partner.distance", [] {  // of the farthest
        const Match* match = Match::Instance();
        if (!match || !match->m_pPlayer) return std::string("none");
        float farthest = -1;
        for (const Character* mate : match->m_pAllCharacterDict[match->m_ePlayerTeam]) {
            const float distance = glm::distance(mate->LocalPosCache(), match->m_pPlayer->LocalPosCache());
            if (mate->IsMateAI()) farthest = std::max(farthest, distance);
        }
        return farthest < 0 ? std::string("none") : FormatNumber(farthest);
    });
    PlayScript::AddVerb("fight", Fight());
    PlayScript::AddVerb("charge", Charge());
    PlayScript::AddVerb("outlast", Outlast);
}

}  // namespace brakken
