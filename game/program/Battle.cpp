/*
 * Sets up a battle between two sides and keeps account of how it goes. Battle::Begin writes the
 * sizes and the condition for the end into the GameManager and creates a listener, which adds a
 * BattleWatch to the match when that begins; so Begin has to come first. From then on LateUpdate
 * compares each fighter with what was stored of him before, and counts damage, blocked blows and
 * climbs, and notes who stands about. The report reads these through functions that OnCreate
 * registers, while IsOver tells whether the round has ended.
 */
#include "game/program/Battle.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/GiveUp.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Report.h"
#include "game/base/core/Sight.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/characters/Skills.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/Shield.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/player/ui/InGamePanel.h"
#include "game/tables/data/StaticInfo.h"
#include "game/world/campaign/WallGuard.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr int kPeriod = 30;       // frames between looks at places
constexpr float kIdleLimit = 10;  // seconds that one may do nothing
constexpr float kEnemyNear = 15;  // metres
constexpr float kSunkIn = 1;

// The class of weapon that somebody fights with.
std::string WeaponOf(const Character& character) {
    const Item* item = character.m_pAcitveItem.Get();
    if (!item) item = character.m_pPreAcitveItem.Get();  // what he has just thrown
    if (!item) return "Hand";
    constexpr ETrunkItemType classes[] = {ETrunkItemType::Crossbow, ETrunkItemType::Bow,   ETrunkItemType::Spear,
                                          ETrunkItemType::Pole,     ETrunkItemType::Axe,   ETrunkItemType::Hammer,
                                          ETrunkItemType::Dagger,   ETrunkItemType::Sword, ETrunkItemType::Staff,
                                          ETrunkItemType::Mounted};
    // Asked before the classes, so that a throwing weapon which also belongs to one of them counts
    // as Throw. Among the classes the first that fits wins.
    if (HasRootItemType(item->m_pInitialData->m_iRootItemType, ERootItemType::Throw)) return "Throw";
    for (const ETrunkItemType type : classes) {
        if (HasTrunkItemType(item->m_pInitialData->m_iTrunkItemType, type)) return std::string(EnumName(type));
    }
    return "Hand";
}

// Whatever is true here restarts the clock of idleness in WatchPlace: who waits at a gun, was told
// to stand or is reloading isn't idle.
bool IsActing(const Character& character) {
    const Item* item = character.m_pAcitveItem.Get();
    const bool isAtGun = dynamic_cast<const MountedWeapon*>(character.m_pDrivable.Get());  // he waits there for the foe
    return isAtGun || character.IsCommand(CommandKind::Stand) || character.m_eChargeState != EChargeState::End ||
           character.CurrentState(kUpperBodyLayer) != AnimatorAction::Idle || (item && Role::IsReloading(*item));
}

// Distances are compared as squares, 225 for 15 metres, and before the view, so IsInView is asked
// only about rivals who are near.
bool SeesEnemy(const Character& character) {
    const auto rivals = Match::Instance()->RefreshUsableCharacterList(character.m_eTeam, false, false);
    return std::ranges::any_of(rivals, [eye = EyeOf(character), &character](const Character* rival) {
        return SqrLength(EyeOf(*rival) - eye) < kEnemyNear * kEnemyNear && IsInView(character, *rival);
    });
}

class WatchMatches : public NewsListener {
    void MatchBegins() override { Match::Instance()->GetObject().AddComponent<BattleWatch>(); }
};

}  // namespace

void Battle::Begin(int fightersA, int fightersB, bool hasPlayer) {
    m_bIsWatched = true;
    // Made at the first call and kept to the end of the program; further calls of Begin add no
    // second listener.
    static WatchMatches s_Watch;
    GameManager& game = *GameManager::Instance;
    game.m_bHasPlayer = hasPlayer;
    game.m_eMatchConditionFinish = game.m_eSubConditionFinish = EMatchConditionFinish::KillAll;
    game.m_iLevelSelectTeamACount = fightersA;
    game.m_iLevelSelectTeamBCount = fightersB;
    // Only ever raised: a limit of 40 stays with sides of 10 and 20, and becomes 60 with 10 and
    // 60.
    StaticInfo::MaxPlayerCount = std::max({StaticInfo::MaxPlayerCount, fightersA, fightersB});
}

// A single skill goes to the GameManager for side A. With "all" only the flag is set, and
// LateUpdate has each fighter taught when it first meets him.
void Battle::Teach(const std::string& skills) {
    m_bTeachesAll = skills == "all";
    if (m_bTeachesAll) return;
    GameManager::Instance->m_eLevelSelectTeamAMagicAA = ParseEnum<MagicType>(skills).value();
}

// The next three.
void BattleWatch::TeachSome(Character& character) {
    static const std::vector<MagicType> all = AllSkills();
    // Shared by all fighters, so the skills are dealt out in turn: if there were 10 and all could
    // be learned, the first fighter would get 0 to 2, the second 3 to 5 and the fourth 9, 0 and 1.
    // One that can't be learned is passed over and doesn't count toward the three.
    static size_t next = 0;
    if (character.m_bAnimal || character.m_bIsClone || character.m_bIsSummon) return;
    const auto& records = StaticInfo::Instance().m_pMagicInitialData;
    for (int count = 0; count < 3; next = (next + 1) % all.size()) {
        const Magic* record = records.Find(all[next]);
        if (record && LearnMagic(character, *record)) ++count;
    }
}

bool Battle::IsOver() {
    const Match* match = Match::Instance();
    const EMatchState state = match ? match->m_eMatchState : EMatchState::None;
    // A scene may take its first frames to set up the match; after that a missing one means that
    // this scene has none.
    if (state == EMatchState::None && World::FramesInScene() > 2) {
        GiveUp("There is no battlefield in " + World::ActiveScene().Name());
    }
    return state == EMatchState::RoundEnd;
}

void BattleWatch::OnCreate() {
    const InGamePanel* hud = InGamePanel::Instance();
    if (hud && !GameManager::Instance->m_bHasPlayer) hud->m_pRootContainer->SetActive(false);
    // The report may ask after this component is gone. The reference then tests false and the
    // answer is empty, where a bare `this` would dangle.
    const Ref<BattleWatch> self = this;
    const auto tell = [self](const std::string& name, auto text) {
        Report::AddMember(name, [self, text] { return self ? text(*self) : std::string(); });
    };
    // The texts are made when the report asks, not now, so they show the state at that time. Each
    // must be valid JSON by itself; hence a bare null while the round still runs.
    tell("winner", [](const BattleWatch&) {
        const Match& match = *Match::Instance();
        return match.m_eMatchState == EMatchState::RoundEnd ? ToJson(std::string(EnumName(match.m_eWinner))) : "null";
    });
    tell("inside", [](const BattleWatch& watch) {  // the side that holds the walls
        const WallGuard* guard = watch.GetObject().GetComponent<WallGuard>();
        return guard ? ToJson(std::string(EnumName(guard->m_eInside))) : "null";
    });
    tell("deaths", [](const BattleWatch&) {
        const Match& match = *Match::Instance();
        return Format("[{0}, {1}]", match.m_pTeamADeathList.size(), match.m_pTeamBDeathList.size());
    });
    // One JSON object with the sum for each cause, such as {"Bow": 120, "Mount": 35}.
    tell("damage", [](const BattleWatch& watch) {
        std::string text;
        for (const auto& [weapon, damage] : watch.m_fDamage) {
            text += (text.empty() ? "" : ", ") + ToJson(weapon) + ": " + FormatFixed(damage, 0);
        }
        return "{" + text + "}";
    });
    tell("blocked", [](const BattleWatch& watch) { return std::to_string(watch.m_iBlocked); });
    tell("climbed", [](const BattleWatch& watch) { return std::to_string(watch.m_iClimbed); });
    tell("idle", [](const BattleWatch& watch) { return Text(watch.m_pIdle); });
    tell("stuck", [](const BattleWatch& watch) { return Text(watch.m_pStuck); });
}

// A JSON list with one string for each incident: who, when and where.
std::string BattleWatch::Text(const std::vector<Incident>& incidents) {
    std::string text;
    for (const Incident& incident : incidents) {
        text += (text.empty() ? "" : ", ") +
                ToJson(incident.m_sWho + Format(" at {0:F1} s, {1:F1} {2:F1} {3:F1}", incident.m_fTime,
                                                incident.m_vPlace.x, incident.m_vPlace.y, incident.m_vPlace.z));
    }
    return "[" + text + "]";
}

// A fighter of side A, then whoever stands nearest when he falls.
void BattleWatch::FollowFighter() {
    const CameraManager* rig = CameraManager::Instance();
    if (!rig || !rig->m_pFollowTrans || !rig->m_pNormalCMV) return;
    // He is kept until he dies or is gone. The place stored last is then where he was last seen,
    // and the nearest of side A to it comes next. With nobody left the camera stays where it is.
    if (!m_pFollowed || m_pFollowed->IsDie()) {
        const std::vector<Character*>& fighters = Match::Instance()->m_pAllCharacterDict[Team::TeamA];
        const auto next = std::ranges::min_element(fighters, {}, [this](const Character* fighter) {
            return SqrLength(fighter->LocalPosCache() - m_vFollowedPos);
        });
        if (next == fighters.end()) return;
        m_pFollowed = *next;
    }
    constexpr float kDown = 12;  // degrees
    m_vFollowedPos = m_pFollowed->LocalPosCache();
    rig->m_pFollowTrans->SetPose(EyeOf(*m_pFollowed.Get()), FromEuler({kDown, rig->m_fX, 0}));
    rig->m_pNormalCMV->m_pFollow = rig->m_pFollowTrans;
    if (Camera* camera = Camera::Main()) camera->m_vSubject = rig->m_pFollowTrans->Position();
}

void BattleWatch::LateUpdate() {
    const Match& match = *Match::Instance();
    if (!GameManager::Instance->m_bHasPlayer) FollowFighter();
    if (match.m_eMatchState != EMatchState::Start) return;
    for (const auto& team : match.m_pAllCharacterDict) {
        // Goes through a copy, so that fighters who join or leave the team's list meanwhile can't
        // upset the loop.
        for (Character* character : std::vector(team)) {
            // Keeps the record of a known fighter and makes one for a new one, so teaching happens
            // once for each.
            const auto [fighter, isNew] = m_pFighters.try_emplace(character->m_iId);
            if (isNew && Battle::m_bTeachesAll) TeachSome(*character);
            Watch(*character, fighter->second);
        }
    }
}

void BattleWatch::Watch(const Character& character, Fighter& fighter) {
    const float health = character.m_pCurrentData.m_fHealth;
    // Must come before the new health is stored. A drop from 100 to 70 adds 30 to what the rival
    // fights with; without a known rival the loss isn't counted. Healing just raises the stored
    // value.
    if (health < fighter.m_fHealth) {
        const Character* rival = character.m_pRivalHostility.Get();
        if (rival) m_fDamage[CauseOf(*rival)] += fighter.m_fHealth - health;
    }
    // With an empty hand the last weapon stays on record, so an arrow or a throw that lands later
    // is still put down to it.
    if (character.m_pAcitveItem) fighter.m_sWeapon = WeaponOf(character);
    fighter.m_fHealth = health;
    const Shield* shield = character.m_pAcitveShield.Get();
    const float shieldHealth = shield ? shield->m_pCurrentData.m_fHealth : 0;
    // Adds 1 when the shield has lost health since the last look. A shield that was put away reads
    // as 0 too, but without a shield in hand nothing is counted.
    m_iBlocked += shield && shieldHealth < fighter.m_fShieldHealth;
    fighter.m_fShieldHealth = shieldHealth;
    const bool climbs = character.m_bIsClimb;
    // Counted when the climb ends, and only if he still has control of himself: being thrown off
    // is no climb.
    m_iClimbed += fighter.m_bClimbs && !climbs && !character.LoseControl();
    fighter.m_bClimbs = climbs;
    const bool isFree = character.m_bIsAi;  // the player may stand about
    // The id spreads the looks over the period, so they don't all fall in one frame: fighter 7 is
    // looked at in frames 23, 53 and so on.
    if (isFree && (FrameTime::m_iTimeframeCount + character.m_iId) % kPeriod == 0) WatchPlace(character, fighter);
}

// Riders who hold a blade still have hurt with their mount.
std::string BattleWatch::CauseOf(const Character& rival) {
    const Item* item = rival.m_pAcitveItem.Get();
    const bool strikes = rival.CurrentState(kUpperBodyLayer) == AnimatorAction::SkillA;
    if (rival.m_pDrivable && !strikes && item && HasRootItemType(item->m_iRootItemType, ERootItemType::Melee)) {
        return "Mount";
    }
    // Empty for one who hasn't been seen with a weapon yet.
    const std::string& weapon = m_pFighters[rival.m_iId].m_sWeapon;
    return weapon.empty() ? "Hand" : weapon;
}

void BattleWatch::WatchPlace(const Character& character, Fighter& fighter) {
    const Vec3 place = character.LocalPosCache();
    // One note for each standstill: the mark is cleared once he acts or has moved on.
    const auto note = [&](std::vector<Incident>& incidents) {
        if (!fighter.m_bNoted)
            incidents.push_back({std::string(EnumName(character.m_eCharacterType)), FrameTime::m_fTime, place});
        fighter.m_bNoted = true;
    };
    // Looks down from 30 metres above him to 30 below. Ground that is hit more than a metre over
    // his feet means that he has sunk into it.
    const RayHit ground = Physics::Raycast(place + Vec3(0, 30, 0), StaticInfo::m_vDown, 60, StaticInfo::GroundLayerMask,
                                           ETriggers::Ignore);
    if (ground && ground.m_vPoint.y > place.y + kSunkIn) return note(m_pStuck);
    // Measured from the place where the clock last started, not from the last look, so slow steps
    // add up until they make a metre.
    if (IsActing(character) || SqrLength(place - fighter.m_vPlace) > 1) {
        fighter.m_vPlace = place;
        fighter.m_fActedTime = FrameTime::m_fTime;
        fighter.m_bNoted = false;
    } else if (FrameTime::m_fTime - fighter.m_fActedTime > kIdleLimit) {
        // With an enemy near and in view he should be fighting, which goes under idle; without one
        // he has failed to get anywhere and counts as stuck.
        note(SeesEnemy(character) ? m_pIdle : m_pStuck);
    }
}

}  // namespace brakken
