#include "game/world/campaign/WallGuard.h"

#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Registry.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Flag.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/kinds/places/Marks.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Sides.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

constexpr float kLongest = 40;  // seconds without a foe at hand; then they come out
constexpr float kNear = 15;     // metres
constexpr float kTogether = 14;

// In the colour of who holds it.
void Hoist(Flag& flag, Team team) {
    flag.m_eTeam = team;
    const bool isOurs = team == Match::Instance()->m_ePlayerTeam;
    if (auto* cloth = flag.GetObject().GetComponent<MeshRenderer>()) {
        cloth->m_pMesh = Meshes::Find(isOurs ? "Town/Standard0" : "Town/Standard1");
    }
}

}  // namespace

void WallGuard::Update() {
    constexpr int kPeriod = 15;
    if (!m_bHasOrdered) return Begin();
    if (FrameTime::m_iTimeframeCount % kPeriod != 0) return;
    const People defenders = Defenders();
    if (HasPlayerOrdered()) {
        m_bAllAreOut = true;
        for (Character* defender : defenders) Object::As<Role>(defender)->m_bFallsBack = false;
    }
    Arrive(defenders);
    if (!m_bAllAreOut) LetGo(defenders);
    TakeStock(defenders);
}

void WallGuard::Begin() {
    m_bHasOrdered = true;
    m_fGivesUpAt = FrameTime::m_fTime + kLongest;
    for (Flag* flag : All<Flag>()) Hoist(*flag, m_eInside);
    ManPosts();
    ManGuns();
    for (Character* defender : Defenders()) defender->SetCommand(CommandKind::Stand, true);
    SendLordToKeep();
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
        std::erase(idle, nearest);
    }
}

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

const WallGuard::People& WallGuard::Besiegers() const {
    return Match::Instance()->m_pAllCharacterDict[OtherSide(m_eInside)];
}

// He waits there for whoever gets so far, with those who stand beside him.
void WallGuard::SendLordToKeep() {
    constexpr size_t kGuards = 4;
    const auto isLord = [](const Character* one) {
        return one->m_eCharacterType >= ECharacterType::EnglandKing0 &&
               one->m_eCharacterType <= ECharacterType::GermanyKnight43;
    };
    People defenders = Defenders();
    std::erase_if(defenders, [this](const Character* one) { return m_iAtPosts.contains(one->m_iId); });
    const auto lord = std::ranges::find_if(defenders, isLord);
    const std::vector<Flag*>& flags = All<Flag>();
    const auto keep = std::ranges::max_element(flags, {}, &Flag::m_iLine);
    if (lord == defenders.end() || keep == flags.end()) return;
    const Vec3 place = (*lord)->LocalPosCache();
    std::ranges::sort(defenders, {}, [&](const Character* one) { return SqrLength(one->LocalPosCache() - place); });
    defenders.resize(std::min(defenders.size(), kGuards + 1));
    for (Character* one : defenders) SendBack(*one, **keep);
}

// Those of one place together, as soon as a foe is near one of them: so the town is taken place by place. The archers
// come down last.
void WallGuard::LetGo(const People& defenders) {
    const auto isNear = [](const Character& one, const Character* other, float metres) {
        return other && SqrLength(other->LocalPosCache() - one.LocalPosCache()) < metres * metres;
    };
    std::vector<const Character*> met;
    for (const Character* defender : defenders) {
        if (m_iAtPosts.contains(defender->m_iId)) continue;
        if (isNear(*defender, Match::GetNearestUnit(*defender, Besiegers()), kNear)) met.push_back(defender);
    }
    if (!met.empty()) m_fGivesUpAt = FrameTime::m_fTime + kLongest;
    m_bAllAreOut = FrameTime::m_fTime > m_fGivesUpAt;
    for (Character* defender : defenders) {
        const auto isWithHim = [&](const Character* one) { return isNear(*defender, one, kTogether); };
        const bool isCalled = !m_iAtPosts.contains(defender->m_iId) && std::ranges::any_of(met, isWithHim);
        auto* role = Object::As<Role>(defender);
        if (isCalled || m_bAllAreOut) {
            defender->SetCommand(CommandKind::Stand, false);
            if (m_bAllAreOut || m_iReturning.erase(defender->m_iId) > 0) role->m_bFallsBack = false;
        } else if (!defender->IsCommand(CommandKind::Stand) && !role->m_bFallsBack) {
            Return(*defender);
        }
    }
}

// The storm is over for now: he goes back to where he stood, and not after the few who are left, into the arms of the
// next ones.
void WallGuard::Return(Character& defender) {
    constexpr float kFree = 25;
    const Character* foe = Match::GetNearestUnit(defender, Besiegers());
    if (!foe || SqrLength(foe->LocalPosCache() - defender.LocalPosCache()) < kFree * kFree) return;
    Object::As<Role>(&defender)->m_bFallsBack = true;
    m_iReturning.insert(defender.m_iId);
}

// Who has fallen back stands again, and serves the guns there.
void WallGuard::Arrive(const People& defenders) {
    constexpr float kThere = 3;
    bool isThere = false;
    for (Character* defender : defenders) {
        auto* role = Object::As<Role>(defender);
        const float left = SqrLength(role->LocalPosCache() - role->m_vGeneratorPos);
        if (!role->m_bFallsBack || left > kThere * kThere) continue;
        role->m_bFallsBack = false;
        m_iReturning.erase(role->m_iId);
        role->SetCommand(CommandKind::Stand, true);
        isThere = true;
    }
    if (isThere) ManGuns();
}

Flag* WallGuard::NearestTo(const Character& defender) const {
    Flag* nearest = nullptr;
    for (Flag* flag : All<Flag>()) {
        if (flag->m_eTeam != m_eInside) continue;
        const auto away = [&](const Flag& one) { return SqrLength(one.LocalPosCache() - defender.LocalPosCache()); };
        if (!nearest || away(*flag) < away(*nearest)) nearest = flag;
    }
    return nearest;
}

void WallGuard::TakeStock(const People& defenders) {
    std::map<const Flag*, People> holders;
    for (Character* defender : defenders) {
        if (m_iAtPosts.contains(defender->m_iId)) continue;
        Flag*& place = m_pPlaceOf[defender->m_iId];
        if (!place || place->m_eTeam != m_eInside) place = NearestTo(*defender);
        if (place) holders[place].push_back(defender);
    }
    for (Flag* flag : All<Flag>()) {
        if (flag->m_eTeam != m_eInside) continue;
        const People& men = holders[flag];
        size_t& most = m_iMost[flag];
        most = std::max(most, men.size());
        if (IsLost(*flag, men, most)) GiveUp(*flag, men);
    }
    TakeBack(defenders);
}

bool WallGuard::IsFree(const Flag& place) const {
    constexpr float kFree = 18;
    const Character* foe = Match::GetNearestUnit(place, Besiegers());
    return !foe || SqrLength(foe->LocalPosCache() - place.LocalPosCache()) > kFree * kFree;
}

// The player raises a standard again where no besieger is left, and his men come back to it.
void WallGuard::TakeBack(const People& defenders) {
    constexpr float kReach = 3.5f, kIdle = 25;
    const Role* player = Match::Instance()->m_pPlayer.Get();
    if (!player || player->IsDie() || player->m_eTeam != m_eInside) return;
    for (Flag* flag : All<Flag>()) {
        if (flag->m_eTeam == m_eInside || !IsFree(*flag) ||
            SqrLength(player->LocalPosCache() - flag->LocalPosCache()) > kReach * kReach)
            continue;
        Hoist(*flag, m_eInside);
        PlaySoundAt("Horn", flag->LocalPosCache());
        News::Tell(Format(TextTable::PlaceTakenBack, flag->m_sName), 3, true);
        m_iMost[flag] = 0;
        for (Character* defender : defenders) {
            const Character* foe = Match::GetNearestUnit(*defender, Besiegers());
            const bool isIdle = !foe || SqrLength(foe->LocalPosCache() - defender->LocalPosCache()) > kIdle * kIdle;
            if (isIdle && !m_bAllAreOut && !defender->m_pDrivable && !m_iAtPosts.contains(defender->m_iId))
                SendBack(*defender, *flag);
        }
    }
}

// The line that the besiegers have broken into; -1: none.
int WallGuard::DeepestLost() const {
    int deepest = -1;
    for (const Flag* flag : All<Flag>()) {
        if (flag->m_eTeam != m_eInside) deepest = std::max(deepest, flag->m_iLine);
    }
    return deepest;
}

// Most of those who held it have fallen, or a besieger is at the standard and nobody beside it. With the player among
// them nobody gives way; and he alone is enough to tear it down.
bool WallGuard::IsLost(const Flag& place, const People& holders, size_t most) const {
    constexpr float kStays = 0.4f, kBeside = 12, kReach = 2.5f, kGuarded = 5;
    const auto isAt = [&](const Character* one, float metres) {
        return !one->IsDie() && SqrLength(one->LocalPosCache() - place.LocalPosCache()) < metres * metres;
    };
    const Match& match = *Match::Instance();
    const People& inside = match.m_pAllCharacterDict[m_eInside];
    const auto isGuarded = [&](float metres) {
        return std::ranges::any_of(inside, [&](const Character* one) { return isAt(one, metres); });
    };
    const Role* player = match.m_pPlayer.Get();
    if (player && player->m_eTeam == m_eInside && isAt(player, kBeside)) return false;
    if (player && player->m_eTeam != m_eInside && isAt(player, kReach) && !isGuarded(kGuarded)) return true;
    if (place.m_iLine > DeepestLost() + 1) return false;  // somebody may still fall back there
    if (most > 0 && static_cast<float>(holders.size()) <= kStays * static_cast<float>(most)) return true;
    return std::ranges::any_of(Besiegers(), [&](const Character* one) { return isAt(one, kBeside); }) &&
           !isGuarded(kBeside);
}

// Of the next line the nearest.
Flag* WallGuard::NextAfter(const Flag& lost) const {
    Flag* next = nullptr;
    const auto away = [&](const Flag& flag) { return SqrLength(flag.LocalPosCache() - lost.LocalPosCache()); };
    for (Flag* flag : All<Flag>()) {
        if (flag->m_eTeam != m_eInside || flag->m_iLine <= lost.m_iLine) continue;
        const bool isSooner = !next || flag->m_iLine < next->m_iLine;
        if (isSooner || (flag->m_iLine == next->m_iLine && away(*flag) < away(*next))) next = flag;
    }
    return next;
}

void WallGuard::GiveUp(Flag& lost, const People& holders) {
    Flag* next = NextAfter(lost);
    if (!next) return;  // the last one is held to the end
    const bool isOurs = m_eInside == Match::Instance()->m_ePlayerTeam;
    Hoist(lost, OtherSide(m_eInside));
    PlaySoundAt("Horn", lost.LocalPosCache());
    Cheer(lost);
    News::Tell(Format(isOurs ? TextTable::PlaceLost : TextTable::PlaceTaken, lost.m_sName), 3, true);
    for (Character* one : holders) {
        if (m_bAllAreOut) continue;
        SendBack(*one, *next);
    }
}

// Those who have nobody before them any more.
void WallGuard::Cheer(const Flag& taken) const {
    constexpr float kWide = 16, kFree = 9;
    for (Character* one : Besiegers()) {
        const Character* foe = Match::GetNearestUnit(*one, Match::Instance()->m_pAllCharacterDict[m_eInside]);
        auto* role = dynamic_cast<Role*>(one);
        if (!role || !role->m_bIsAi || role->m_pDrivable ||
            SqrLength(role->LocalPosCache() - taken.LocalPosCache()) > kWide * kWide)
            continue;
        if (!foe || SqrLength(foe->LocalPosCache() - role->LocalPosCache()) > kFree * kFree) role->OnTouchDownM();
    }
}

// Round its standard, one after the other from the middle outward.
void WallGuard::SendBack(Character& defender, Flag& place) {
    constexpr float kApart = 1.2f, kGolden = 137.5f;
    m_pPlaceOf[defender.m_iId] = &place;
    m_iReturning.erase(defender.m_iId);
    const auto count = static_cast<float>(++m_iMost[&place]);
    const Vec3 aside = AngleAxis(count * kGolden, {0, 1, 0}) * Vec3(0, 0, kApart * std::sqrt(count));
    auto* role = Object::As<Role>(&defender);
    Navigation::NearestPoint(place.LocalPosCache() + aside, role->m_vGeneratorPos);
    role->m_bFallsBack = true;
    role->SetCommand(CommandKind::Stand, false);
}

// For who storms the next one, on from where they have broken in and not back to the other breaches. For who holds them
// the one that is threatened most, or else one that can be taken back.
Flag* WallGuard::PlaceToFightFor(const Character& one) const {
    constexpr float kLine = 60;        // metres that each line before or behind the next one counts
    constexpr float kThreatened = 32;  // nobody has to hold what nobody comes to
    constexpr float kLost = 1000;
    const bool isInside = one.m_eTeam == m_eInside;
    Flag* chosen = nullptr;
    float least = 0;
    for (Flag* flag : All<Flag>()) {
        const Vec3 place = flag->LocalPosCache();
        const bool isHeld = flag->m_eTeam == m_eInside;
        float cost = glm::distance(place, one.LocalPosCache());
        if (!isInside) {
            if (!isHeld) continue;
            cost += kLine * static_cast<float>(std::abs(flag->m_iLine - DeepestLost() - 1));
        } else if (isHeld) {
            const Character* foe = Match::GetNearestUnit(*flag, Besiegers());
            const float danger = foe ? glm::distance(place, foe->LocalPosCache()) : kThreatened;
            if (danger >= kThreatened) continue;
            cost = danger + 0.3f * cost;
        } else if (IsFree(*flag)) {
            cost += kLost;
        } else {
            continue;
        }
        if (!chosen || cost < least) chosen = flag, least = cost;
    }
    return chosen;
}

}  // namespace brakken
