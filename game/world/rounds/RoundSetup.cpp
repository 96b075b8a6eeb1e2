// Who is in a match when it begins, and where they stand.
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Device.h"
#include "engine/render/Sky.h"
#include "engine/scene/Random.h"
#include "engine/scene/Templates.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Settings.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/building/Register.h"
#include "game/kinds/places/Points.h"
#include "game/kinds/places/SceneData.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"
#include "game/world/campaign/LadderStorm.h"
#include "game/world/campaign/WallGuard.h"
#include "game/world/rounds/Round.h"
#include "game/world/rounds/VehiclePark.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace brakken {

namespace {

// Upper bound for one side of a custom battle; those beyond the limit on the field wait in
// reserve.
constexpr int kMostFighters = 10000;

// Who defends a town of each country, the greatest lord first. Bandits hold the rest.
struct Lords {
    // Both ends belong to the range. LordOf counts from the first to the last, so the types
    // between them must follow one another in the enum, from great to small.
    Team m_eTeam;
    ECharacterType m_eFirst, m_eLast;
};
// The row for Team::None has to stay the last: LordOf steps back to it when a team has no row.
constexpr Lords kLords[] = {{Team::TeamB, ECharacterType::EnglandKing0, ECharacterType::EnglandKnight12},
                            {Team::TeamC, ECharacterType::FranceKing1, ECharacterType::FranceKnight23},
                            {Team::TeamD, ECharacterType::AragonKing2, ECharacterType::AragonKnight28},
                            {Team::TeamE, ECharacterType::VikingKing3, ECharacterType::VikingKnight35},
                            {Team::None, ECharacterType::GermanyKing4, ECharacterType::GermanyKnight43}};

int TakeCount(int& chosen) {
    // -1 stands for no choice and gives 50. A chosen 0 becomes 1, so the list is never empty and
    // its first fighter can be taken without a check.
    const int count = chosen == -1 ? 50 : std::clamp(chosen, 1, kMostFighters);
    // The choice is used up through the reference; the next battle starts from the default unless
    // someone chooses again.
    chosen = -1;
    return count;
}

// As many as wanted, all of the chosen type or each of a random one.
std::vector<ECharacterType> DrawFighters(int count, ECharacterType chosen) {
    // All get the chosen type first. If that is None, each is drawn anew from the range; the + 1
    // is there because Range leaves out its upper end.
    std::vector<ECharacterType> result(static_cast<size_t>(count), chosen);
    if (chosen != ECharacterType::None) return result;
    for (ECharacterType& type : result) {
        type =
            static_cast<ECharacterType>(Random::Range(static_cast<int>(ECharacterType::EnglandKnight_Gray),
                                                      static_cast<int>(ECharacterType::GermanyCrossbowman_Purple) + 1));
    }
    return result;
}

bool HasGroundBelow(const Vec3& position) {
    // The ray starts a little above the place, so that ground at the height of the feet is hit and
    // not missed from within.
    return static_cast<bool>(Physics::Raycast(position + StaticInfo::m_vUp, StaticInfo::m_vDown, 1000,
                                              StaticInfo::GroundLayerMask, ETriggers::Ignore));
}

// One that was built, not the land.
bool IsOnFloor(const Vec3& position) {
    constexpr float kFloor = 0.1f;
    // Two rays: this one measures how far down the nearest thing is, land or built. The next looks
    // for land alone, a tenth further. With a floor at 1.0 and land at 1.3 it stops at 1.1 and
    // finds none, so he is on a floor; with land at 1.05 he counts as on land.
    const RayHit below = Physics::Raycast(position + StaticInfo::m_vUp, StaticInfo::m_vDown, 1000,
                                          StaticInfo::GroundPropLayerMask, ETriggers::Ignore);
    return !Physics::Raycast(position + StaticInfo::m_vUp, StaticInfo::m_vDown, below.m_fDistance + kFloor,
                             StaticInfo::GroundLayerMask, ETriggers::Ignore);
}

bool IsUnderRoof(const Vec3& position) {
    constexpr float kHighest = 10;
    // Only props within ten metres overhead count, so a high arch is no roof.
    return static_cast<bool>(Physics::Raycast(position + StaticInfo::m_vUp, StaticInfo::m_vUp, kHighest,
                                              StaticInfo::PropLayerMask, ETriggers::Ignore));
}

// Which way he comes out of his lantern: where it looks, or to another side where no wall is and he stands as high.
Quat WayOutOf(const Build& lantern) {
    constexpr float kRoom = 0.4f, kStep = 0.5f;
    constexpr LayerMask kFirm =
        StaticInfo::GroundPropLayerMask | StaticInfo::ObstacleLayerMask | StaticInfo::BuildLayerMask;
    const Quat ahead = lantern.GetTransform().LocalRotation();
    const Vec3 above = lantern.Foot() + StaticInfo::m_vUp;
    // The lantern's own direction comes first, then the two sides, then the back; the first that
    // passes both tests wins.
    for (const float turn : {0, 90, -90, 180}) {
        const Quat out = ahead * AngleAxis(turn, StaticInfo::m_vUp);
        const Vec3 way = out * Vec3(0, 0, 1);
        // A side will do if nothing firm is within 1.4 metres at breast height and something firm
        // lies below the next step. That ray starts 1 above the foot and is 1.5 long, so he steps
        // down half a metre at most.
        if (!Physics::Raycast(above, way, 1 + kRoom, kFirm, ETriggers::Ignore) &&
            Physics::Raycast(above + way, StaticInfo::m_vDown, 1 + kStep, kFirm, ETriggers::Ignore)) {
            return out;
        }
    }
    // Shut in on all sides he still gets a direction. The caller checks the ground there for
    // itself.
    return ahead;
}

std::vector<std::shared_ptr<CharacterPersist>> Mates() {
    std::vector<std::shared_ptr<CharacterPersist>> mates;
    for (const auto& record : PersistManager::Instance()->m_pCharacterPersistList) {
        // Records of type None are empty places in the list, and ids tell mates from everybody
        // else.
        if (record->m_eCharacterType != ECharacterType::None && IsMateId(record->m_iId)) mates.push_back(record);
    }
    return mates;
}

// The lord of a town: the more people live there compared with others, the greater.
ECharacterType LordOf(const TownPersist& town) {
    const auto& towns = PersistManager::Instance()->m_pTownPersistDict;
    // Only towns with strictly more people count, so the town never counts itself and the share
    // stays below 1. With ten towns, three of them larger, and thirteen lords, 0.3 * 13 = 3.9
    // gives the fourth lord, three after the first.
    const auto larger = std::ranges::count_if(towns, [&](const auto& other) { return other.second.Pop > town.Pop; });
    const float place = Clamp01(static_cast<float>(larger) / static_cast<float>(towns.size()));
    const Lords* lords = std::ranges::find_if(kLords, [&](const Lords& row) { return row.m_eTeam == town.Tm; });
    // No row for this team: one back from the end is the last row, that of the bandits.
    if (lords == std::end(kLords)) --lords;
    const int count = static_cast<int>(lords->m_eLast) - static_cast<int>(lords->m_eFirst) + 1;
    return static_cast<ECharacterType>(static_cast<int>(lords->m_eFirst) +
                                       static_cast<int>(place * static_cast<float>(count)));
}

Vec3 MiddleOf(const std::vector<TeamPoint*>& ranks) {
    Vec3 sum(0);
    for (const TeamPoint* point : ranks) sum += point->GetTransform().Position();
    // Without points the divisor is 1 and the middle is the origin, not a division by zero.
    return sum / static_cast<float>(std::max<size_t>(1, ranks.size()));
}

// Turns the ranks as a whole until they face the foe: who charges ahead meets him.
void DrawUp(const std::vector<TeamPoint*>& ranks, const Vec3& foe) {
    constexpr float kReach = 4;  // metres to free ground
    if (ranks.empty()) return;
    const Vec3 middle = MiddleOf(ranks), way = foe - middle;
    // The facing of the first point stands for all. The turn is the difference to the direction of
    // the foe, so wings that look elsewhere keep their angle to the rest. Facing 180 with the foe
    // along +x (90 degrees), everything turns by -90.
    const float facing = ranks.front()->GetTransform().Euler().y;
    const Quat turn = AngleAxis(std::atan2(way.x, way.z) * kRadToDeg - facing, StaticInfo::m_vUp);
    for (TeamPoint* point : ranks) {
        Transform& transform = point->GetTransform();
        // Turned round the common middle, so distances within the ranks stay the same until a
        // place is moved to ground that can be walked on.
        Vec3 place = middle + turn * (transform.Position() - middle);
        Navigation::NearestPoint(place, kReach, place);
        transform.SetPose(place, turn * transform.Rotation());
    }
}

// Tells the player where he has come to, and what for.
void NamePlace(SceneData& scene) {
    scene.Launch(GameManager::Instance->m_eTown == ETown::None ? scene.ShowSceneName() : scene.ShowTownName());
}

// Each battle has its own hour, the first a clear morning. Nobody fights in the dark.
void ChooseLight() {
    constexpr std::array<float, 6> kHours{10, 17.7f, 7.3f, 13, 18.5f, 8};
    // Counts on through all matches of one run of the game and starts over after six. A scene
    // without a sky uses up no hour.
    static size_t battles = 0;
    if (Sky* sky = Sky::Current()) sky->Freeze(kHours[battles++ % kHours.size()]);
}

void LookAlong(float yaw) {
    if (CameraManager* rig = CameraManager::Instance()) rig->SetCameraX(yaw);
}

}  // namespace

void Round::MatchReady() {
    // Ids start afresh before anyone is made, and PlayerId must be set before the set-ups, which
    // compare records with it.
    ResetUnitIds();
    Build::m_fRotate = 0;
    StaticInfo::PlayerId = PlayerProfile::Instance().m_iPlayerId;
    m_fRoundStartTime = FrameTime::m_fTime;
    m_fRoundEndTime = SceneData::Instance()->m_fRoundEndTime;

    const GameManager& game = *GameManager::Instance;
    // The order of the questions matters: a custom battle is recognised before its combat and
    // siege flags count, because SetUpCustomBattle sets them itself. The lines after the set-up
    // read the new values through the same reference.
    if (game.IsCustomBattle()) {
        SetUpCustomBattle();
    } else if (IsOnLargeMap()) {
        SetUpLargeMap();
    } else if (!game.m_bCombat) {
        SetUpPeace();
    } else if (game.m_bSiege) {
        SetUpSiege();
    } else {
        SetUpFieldBattle();
    }

    if (game.m_bCombat) ChooseLight();
    // Only after the set-up, since the points that each side took tell who is inside.
    if (game.m_bCombat && game.m_bSiege) GuardWalls();

    Device::ReturnMemory();  // the scene before, and what making this one took
    News::MatchBegins();
    GameSettings::Instance().ApplyQualityLevel();
    GameSettings::Instance().ApplyMute();
    if (!IsOnLargeMap()) NamePlace(*SceneData::Instance());
}

void Round::SetUpCustomBattle() {
    // What every battle comes to need is made before it begins: in the middle of it each would hold up a frame.
    for (const char* path :
         {"Projectile/Arrow", "UI/PopMessage", "Impact/Blood", "Impact/HeadBlood", "Impact/Shield"}) {
        Templates::Find(path);
    }
    GameManager& game = *GameManager::Instance;
    game.m_bCombat = true;
    game.m_bSiege = SceneData::Instance()->m_Facts.m_eGround == EBattleground::Siege;
    // A toss decides which end each side starts from. The teams stay the same, only the points are
    // exchanged.
    const bool swapped = Random::Range(0, 2) == 0;
    m_SideA.m_ePoints = swapped ? Team::TeamB : Team::TeamA;
    m_SideB.m_ePoints = swapped ? Team::TeamA : Team::TeamB;

    // The player is the first of his side.
    std::vector<ECharacterType> fighters =
        DrawFighters(TakeCount(game.m_iLevelSelectTeamACount), game.m_eLevelSelectTeamACharacterType);
    // Taken before the rest are spawned, so that the first point goes to him and not to one of his
    // men.
    const TeamPoint& point = NextPoint(m_SideA);
    m_ePlayerTeam = Team::TeamA;
    // Without a player the same fighter is made with an ordinary id.
    CreateCharacter({game.m_bHasPlayer ? StaticInfo::PlayerId : NextUnitId(), fighters.front(), Team::TeamA,
                     point.LocalPosCache(), point.GetTransform().Rotation()});
    LookAlong(point.GetTransform().Euler().y);
    // He stands on the field already and must not come a second time.
    fighters.erase(fighters.begin());
    SpawnTeamList(m_SideA, std::move(fighters));
    SpawnTeamList(m_SideB,
                  DrawFighters(TakeCount(game.m_iLevelSelectTeamBCount), game.m_eLevelSelectTeamBCharacterType));
    // TakeCount has reset the numbers; the types are reset here, so the next battle draws at
    // random unless someone chooses.
    game.m_eLevelSelectTeamACharacterType = game.m_eLevelSelectTeamBCharacterType = ECharacterType::None;
    ParkVehicles(VehicleType::Tank, game.m_iLevelSelectTankCount, m_pAllTeamPointDict[m_SideA.m_ePoints],
                 m_pAllTeamPointDict[m_SideB.m_ePoints]);
}

void Round::SetUpLargeMap() {
    // A month lasts as long as from one pay day to the next. It is always day on a map.
    constexpr float kHoursInMonth = 28 * 24, kMinutes = 8;
    // 28 days of 24 hours are 672 hours; over 8 minutes that makes 84 hours a minute.
    if (Sky* sky = Sky::Current()) sky->m_fHoursPerMinute = kHoursInMonth / kMinutes;
    std::vector<FirstPoint*> points = All<FirstPoint>();
    Shuffle(points);
    for (const auto& record : PersistManager::Instance()->m_pCharacterPersistList) {
        // Empty records and mates don't appear on the map by themselves.
        if (record->m_eCharacterType == ECharacterType::None || IsMateId(record->m_iId)) continue;
        if (record->m_iId == StaticInfo::PlayerId && !GameManager::Instance->m_bHasPlayer) continue;
        Vec3 position(record->Pos);
        Quat rotation = kNoRotation;
        // A position of zero means that none was saved. He then starts at a random town of his
        // team, or at a random point if it has no town, and keeps the default rotation.
        if (record->Pos == glm::ivec3(0)) {
            const auto& towns = m_pAllTownDict[record->Tm];
            position = towns.empty() ? Random::OneOf(points)->LocalPosCache() : Random::OneOf(towns)->LocalPosCache();
        } else {
            // A saved place may have no ground below it. The first of the shuffled points takes
            // its stead, but he still looks where he looked.
            if (!HasGroundBelow(position)) position = points.at(0)->LocalPosCache();
            rotation = AngleAxis(static_cast<float>(record->Rot), StaticInfo::m_vUp);
        }
        Navigation::NearestPoint(position, position);  // beside the town, not in its walls
        CreateSaved(record, record->Tm, position, rotation);
    }
}

void Round::SetUpPeace() {
    if (Sky* sky = Sky::Current()) {
        constexpr float kHoursPerMinute = 2;
        sky->m_bFollowsClock = true;
        sky->m_fHoursPerMinute = kHoursPerMinute;
        // Days fly on the map. Whoever comes from there comes in the morning, when everybody is about.
        constexpr int kMorning = 9;
        const bool fromMap = GameManager::Instance->m_sPreSceneName == StaticInfo::LargeMapSceneAddress;
        // Year and day stay as they are, only the hour is set to nine.
        if (fromMap) sky->SetTime(sky->m_iYear, sky->m_iDay, kMorning, 0, 0);
    }
    std::vector<FirstPoint*> points = All<FirstPoint>();
    Shuffle(points);
    const auto& characters = PersistManager::Instance()->m_pCharacterPersistList;
    // What was built has to be there before FindHome looks for the lantern among it.
    LoadBuild();
    const Vec3 arrival = points.at(0)->LocalPosCache();
    Vec3 position = arrival;
    Quat rotation = points[0]->m_pRot;
    if (const Build* lantern = FindHome()) {
        rotation = WayOutOf(*lantern);
        const Vec3 beside = lantern->Foot() + rotation * Vec3(0, 0, 1);
        // One step out of the lantern. With no ground there he comes to the arrival point, though
        // he still faces the way out.
        if (HasGroundBelow(beside)) position = beside;
    }
    // His horse and his mates stay out of his house.
    const bool isInHouse = position != arrival && (IsOnFloor(position) || IsUnderRoof(position));
    // Everyone is made here first. If the player belongs in the house he is the only one who is
    // moved there afterwards.
    const Vec3& outside = isInHouse ? arrival : position;
    // The first record must be the player's: the list is read here without a search.
    Character* player = CreateSaved(characters.at(0), characters[0]->Tm, outside, rotation);
    if (Role* role = isInHouse && player ? Object::As<Role>(player) : nullptr) {
        // He gets off before he is moved, so that his horse stays outside.
        if (role->m_pDrivable) role->m_pDrivable->DriverExit(*role);
        role->DrivableOrSelfSetPos(position);
    }
    LookAlong(ToEuler(rotation).y);

    // Beside and before him, or his horse, stand his mates, in rows.
    const auto mates = Mates();
    // The whole root of their number, and at least 1 because it divides below. Ten mates give a
    // width of 3: three full rows and one man in the fourth.
    const auto width = std::max<size_t>(1, static_cast<size_t>(std::sqrt(static_cast<float>(mates.size()))));
    for (size_t i = 0; i < mates.size(); ++i) {
        const size_t row = i / width + 1, column = i % width;
        // The fifth mate (i = 4) is in row 2, column 1, and stands at (3, 0, 6) from the player.
        // The offset follows the axes of the world, not the way he faces.
        const Vec3 place(3 * static_cast<float>(column), 0, 3 * static_cast<float>(row));
        CreateSaved(mates[i], mates[i]->Tm, outside + place, rotation);
    }
}

void Round::SetUpSiege() {
    const GameManager& game = *GameManager::Instance;
    const TownPersist& town = PersistManager::Instance()->FindTownPersist(game.m_eTown);
    const bool playersTown = town.Tm == Team::TeamA;
    // The points of TeamB are those in the town. If the town belongs to TeamA, side A stands there
    // and side B comes from outside; otherwise it is the other way round.
    m_SideA.m_ePoints = playersTown ? Team::TeamB : Team::TeamA;
    m_SideB.m_ePoints = playersTown ? Team::TeamA : Team::TeamB;

    const ArmyDeployRequest& attackers = *game.m_pCombatDataA;
    SpawnArmy(m_SideA, attackers);
    for (const auto& mate : Mates()) {
        // Mates use the points of side A in either case, but they fight as TeamA only if the
        // player himself leads that army. Under another leader they are made with no team.
        SpawnSaved(m_SideA, mate, attackers.m_iId == StaticInfo::PlayerId ? Team::TeamA : Team::None);
    }
    SpawnArmy(m_SideB, *game.m_pCombatDataB);
    // Spawned directly, so he is on the field from the start even if part of the army has to wait
    // in reserve.
    SpawnOne(m_SideB, LordOf(town));
}

// Whose people stand in the town.
void Round::GuardWalls() {
    // The points decide, not the team: whichever side took those of TeamB is inside.
    const Side& inside = m_SideB.m_ePoints == Team::TeamB ? m_SideB : m_SideA;
    GetObject().AddComponent<WallGuard>()->m_eInside = inside.m_eTeam;
    GetObject().AddComponent<LadderStorm>()->m_eInside = inside.m_eTeam;
}

void Round::SetUpFieldBattle() {
    GameManager& game = *GameManager::Instance;
    // Two different places out of four. The second draw has one value fewer and skips the first:
    // with A at 2, a drawn 1 stays 1, while 2 and 3 become 3 and 4. So no second try is needed and
    // every pair is equally likely.
    m_SideA.m_ePoints = static_cast<Team>(Random::Range(1, 5));
    m_SideB.m_ePoints = static_cast<Team>(Random::Range(1, 4));
    if (m_SideB.m_ePoints >= m_SideA.m_ePoints)
        m_SideB.m_ePoints = static_cast<Team>(static_cast<int>(m_SideB.m_ePoints) + 1);
    const auto &ours = m_pAllTeamPointDict[m_SideA.m_ePoints], &theirs = m_pAllTeamPointDict[m_SideB.m_ePoints];
    // Kept before our ranks move, as free ground may shift them. Each side thus turns to where the
    // other stood at first.
    const Vec3 middle = MiddleOf(ours);
    DrawUp(ours, MiddleOf(theirs));
    DrawUp(theirs, middle);

    SpawnArmy(m_SideA, *game.m_pCombatDataA);
    for (const auto& mate : Mates()) SpawnSaved(m_SideA, mate, Team::TeamA);
    // -1 means an ordinary battle. Any other value puts a single golem in place of the army and is
    // reset at once, so the battle after this one is ordinary again.
    if (game.m_iChallengeTower == -1) {
        SpawnArmy(m_SideB, *game.m_pCombatDataB);
    } else {
        game.m_iChallengeTower = -1;
        SpawnOne(m_SideB, ECharacterType::GolemRockRune);
    }
}

void Round::SpawnArmy(Side& side, const ArmyDeployRequest& army) {
    // Told by address, so callers must pass the member itself and not a copy of it.
    const bool attacks = &side == &m_SideA;
    if (army.m_iId != ArmyDeployRequest::kNoLeader) {
        // A wanderer who leads side B is made from his type alone. Every other leader comes from
        // his saved record, with what he carries.
        if (!attacks && IsWanderer(RecordOf(army.m_eCharacterType))) {
            const TeamPoint& point = NextPoint(side);
            CreateCharacter({army.m_iId, army.m_eCharacterType, side.m_eTeam, point.LocalPosCache(),
                             point.GetTransform().Rotation()});
        } else {
            const TeamPoint& point = SpawnSaved(side, army.m_pCharacterPersist, side.m_eTeam);
            // The view turns only for side A's leader; it looks along his ranks.
            if (attacks) LookAlong(point.GetTransform().Euler().y);
        }
    }
    std::vector<ECharacterType> fighters = army.m_pCharacterTypeList;
    // SpawnTeamList brings in the end of the list first, hence the turn. Men a, b, c and
    // reinforcements r, s become c, b, a, r, s; with room for four, c is the one who waits.
    if (attacks) std::ranges::reverse(fighters);  // the first of them fight first
    fighters.insert(fighters.end(), army.m_pReinforcementList.begin(), army.m_pReinforcementList.end());
    SpawnTeamList(side, std::move(fighters));
}

// Those at the end of the list come at once, as many as there is room for; the others wait.
void Round::SpawnTeamList(Side& side, std::vector<ECharacterType> fighters) {
    const auto limit = static_cast<size_t>(StaticInfo::MaxPlayerCount);
    // The front of the list is what waits, and it goes into the reserve backwards. With a limit of
    // 3, the list a, b, c, d, e puts c, d and e on the field and adds b, a to the reserve.
    const size_t waiting = fighters.size() > limit ? fighters.size() - limit : 0;
    side.m_pReserveList.insert(side.m_pReserveList.end(), fighters.rend() - static_cast<std::ptrdiff_t>(waiting),
                               fighters.rend());
    for (size_t i = waiting; i < fighters.size(); ++i) SpawnOne(side, fighters[i]);
}

// Half a side's limit and one more, or all that are left.
void Round::SpawnWave(Side& side) {
    std::vector<ECharacterType>& reserve = side.m_pReserveList;
    std::vector<ECharacterType> wave;
    if (const auto half = static_cast<size_t>(StaticInfo::MaxPlayerCount / 2); reserve.size() > half) {
        // The wave is cut from the end of the reserve, which leaves the others where they are.
        // With a limit of 4 and a, b, c, d, e in reserve, c, d and e come and a and b stay.
        const auto last = reserve.end() - static_cast<std::ptrdiff_t>(half + 1);
        wave.assign(reserve.rbegin(), std::make_reverse_iterator(last));
        // Only after the copy, since both iterators of the wave point into this part.
        reserve.erase(last, reserve.end());
    } else {
        wave.swap(reserve);
    }
    std::ranges::reverse(wave);
    // This replaces whatever is still arriving. It loses nobody because Update empties a wave
    // before the next check can ask for another.
    side.m_pArriving = std::move(wave);
}

void Round::SpawnOne(Side& side, ECharacterType type) {
    const TeamPoint& point = NextPoint(side);
    // Points are given out in turn, so with more fighters than points several get the same one. A
    // random height of up to a hundredth tells their places apart.
    CreateCharacter({NextUnitId(), type, side.m_eTeam, point.LocalPosCache() + Vec3(0, Random::Range(0.0f, 0.01f), 0),
                     point.GetTransform().Rotation()});
}

const TeamPoint& Round::SpawnSaved(Side& side, const std::shared_ptr<CharacterPersist>& record, Team team) {
    const TeamPoint& point = NextPoint(side);
    CreateSaved(record, team, point.LocalPosCache(), point.GetTransform().Rotation());
    // Handed back so that the caller can turn the view the way this character faces.
    return point;
}

const TeamPoint& Round::NextPoint(Side& side) {
    const auto& points = m_pAllTeamPointDict[side.m_ePoints];
    // Stops with the name of the team whose points are missing; a cyclic index over nothing would
    // have no valid value.
    if (points.empty()) {
        throw std::runtime_error("this scene has no points for " + std::string(EnumName(side.m_ePoints)));
    }
    // The index belongs to the side and goes on through leaders, mates, army and later waves, so
    // the order of the spawn calls decides who stands where.
    return *points[static_cast<size_t>(AdvanceCyclicIndex(side.m_iPointIndex, static_cast<int>(points.size())))];
}

Character* Round::CreateSaved(const std::shared_ptr<CharacterPersist>& record, Team team, const Vec3& position,
                              const Quat& rotation) {
    // The record goes along with the character and must not be null; his things are taken from it
    // by pointer.
    return CreateCharacter(
        {record->m_iId, record->m_eCharacterType, team, position, rotation, &record->m_pBackPackDataList, record});
}

}  // namespace brakken
