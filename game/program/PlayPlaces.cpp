/*
 * Moves the player about for play scripts and answers what they ask about the places around him. A
 * verb returns true when it is done and false to be called again, and it throws to fail its line.
 * `go` walks there with WalkTo, while `put` and `meet` set his position at once through Place.
 * These and `has` throw when there is no player, whereas the values player.sits and places.astray
 * still give an answer. The values are worked out anew each time they are read.
 */
#include "engine/navigation/Navigation.h"
#include "engine/render/Rendering.h"
#include "engine/render/Sky.h"
#include "engine/text/Format.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/places/Prop.h"
#include "game/kinds/places/Seats.h"
#include "game/kinds/places/Triggers.h"
#include "game/program/Aim.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace brakken {

namespace {

using Words = PlayScript::Words;

// The height is the player's own. Missing words throw, but a word that isn't a number counts as 0.
Vec3 PlaceOf(const Words& words) {
    if (words.size() < 2 || !Player()) throw std::runtime_error("expected x and z, and a player");
    return {PlayScript::Number(words, 0, 0), Player()->LocalPosCache().y, PlayScript::Number(words, 1, 0)};
}

// go X Z [METRES]: pushes the stick along the way until he is that near.
bool Go(const Words& words, float seconds) {
    // In seconds. The error tells where he is stuck, which helps to find the obstacle.
    constexpr float kPatience = 90;
    const Vec3 target = PlaceOf(words), place = Player()->LocalPosCache();
    if (seconds > kPatience) {
        throw std::runtime_error(Format("he doesn't get there, but to {0:F1} {1:F1}", place.x, place.z));
    }
    return WalkTo(target, PlayScript::Number(words, 2, 1), seconds);
}

// He stands there at once, also in the saddle.
void Place(const Vec3& place) {
    Player()->DrivableOrSelfSetPos(place);
    if (Character* body = Player()->GetDrivableOrSelf()) body->m_pCurrentData.m_fSpeed = 0;
}

// put X Z [HEIGHT]: without a way, for pictures.
bool Put(const Words& words, float) {
    Vec3 place = PlaceOf(words);
    // PlaceOf only knows the height at which he stands now; on a slope that would leave him in the
    // air or below the ground.
    place.y = PlayScript::Number(words, 2, Rendering::GroundHeight(place));
    Place(place);
    return true;
}

// Goes by the order of the teams and not by distance; null if nobody is of that type.
const Character* FindByType(ECharacterType type) {
    for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
        const auto found = std::ranges::find(team, type, &Character::m_eCharacterType);
        if (found != team.end()) return *found;
    }
    return nullptr;
}

// meet KIND: stands before somebody of that kind or type, "Hero" or "ArmyPersonnel".
bool Meet(const Words& words, float seconds) {
    // A word may be known to either enum; if both know it, the special kind goes first.
    const auto kind = words.empty() ? std::nullopt : ParseEnum<SpecialCharacterKind>(words[0]);
    const auto type = words.empty() ? std::nullopt : ParseEnum<ECharacterType>(words[0]);
    if ((!kind && !type) || !Player()) throw std::runtime_error("expected a kind of character, and a player");
    // Until then he waits for somebody to appear. `reign` always passes 0 seconds and so just gets
    // false.
    if (seconds > 10) throw std::runtime_error("there is nobody");
    const Character* other = kind ? Match::Instance()->FindSpecialCharacter(*kind) : FindByType(*type);
    if (!other) return false;
    const Vec3 way = other->LocalPosCache() - Player()->LocalPosCache();
    if (std::hypot(way.x, way.z) < 1.5f) return true;  // only now button K finds him
    // Before him, unless others are near there: then where they are farthest away.
    Role& player = *Player();
    // The squared distance to the nearest third person, at most 4: whoever is more than 2 metres
    // away doesn't matter.
    const auto roomAt = [&](const Vec3& place) {
        float sqrRoom = 4;
        for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
            for (const Character* one : team) {
                if (one != other && one != &player)
                    sqrRoom = std::min(sqrRoom, SqrLength(one->LocalPosCache() - place));
            }
        }
        return sqrRoom;
    };
    constexpr float kNear = 0.6f;  // in a crowd somebody else would be nearer
    Vec3 side(0);
    float most = -1;
    // Eight spots, 45 degrees apart, beginning right before his face. Only more room replaces a
    // spot, so if nobody is within 2 metres of the first, it has the full 4 and stays.
    for (int turns = 0; turns < 8; ++turns) {
        const Vec3 next =
            AngleAxis(45 * static_cast<float>(turns), {0, 1, 0}) * other->GetTransform().Forward() * kNear;
        const float room = roomAt(other->LocalPosCache() + next);
        if (room > most) most = room, side = next;
    }
    Place(other->LocalPosCache() + side);
    // -side is the direction from the new place to the other: with side at 0, 0, 0.6 the camera
    // makes half a turn and looks along -z.
    CameraManager::Instance()->SetCameraX(glm::degrees(std::atan2(-side.x, -side.z)));  // eye to eye
    // Done only at the next call, which measures again: 0.6 is well within 1.5 unless one of them
    // has moved meanwhile.
    return false;
}

// has ITEM [COUNT [SECONDS]]: waits until so many are in his backpack.
bool Has(const Words& words, float seconds) {
    if (!Player()) throw std::runtime_error("nobody plays");
    const EItemType type = ItemIn(words);
    int count = 0;
    // Summed over all slots: stacks of 3 and 4 make 7.
    for (const StackItem& slot : Player()->m_pBackPackDataList) count += slot.m_eItemType == type ? slot.m_iCount : 0;
    if (static_cast<float>(count) >= PlayScript::Number(words, 1, 1)) return true;
    // Without SECONDS the limit is 0: the first call of a line, at exactly 0, still returns false,
    // and the next one throws.
    if (seconds > PlayScript::Number(words, 2, 0)) throw std::runtime_error("he has " + std::to_string(count));
    return false;
}

// "0" also when he sits in or on something of another kind, or nobody plays.
template <class T>
std::string IsIn() {
    return Player() && dynamic_cast<const T*>(Player()->m_pDrivable.Get()) ? "1" : "0";
}

// Chests in walls, doors behind fences: what nobody gets near enough to use.
template <class T>
void FindAstray(std::string& found, float T::*sqrReach) {
    constexpr float kArm = 1, kHigh = 2, kTower = 30;  // on roofs, for who climbs
    const Vec3 start = Player()->LocalPosCache();
    for (T* thing : All<T>()) {
        const Vec3 place = thing->QuietPosCache();
        NavPath path;
        // A path may end short of the thing, so its last corner is compared with the place itself.
        const bool isNear = Navigation::FindPath(start, place, path) && !path.m_vCorners.empty();
        const Vec3 way = isNear ? path.m_vCorners.back() - place : Vec3(0);
        // Near enough if the squared gap is less than the squared reach plus 1: with a squared
        // reach of 4, a gap of 2.2 metres gives 4.84 and passes. A path that ends more than 2
        // below the thing passes too, as it stands on something.
        if (isNear && (glm::dot(way, way) < thing->*sqrReach + kArm || way.y < -kHigh)) continue;
        Vec3 foot;
        // The same for things without a path: ground more than 2 below them means that they stand
        // high up.
        if (!isNear && Navigation::NearestPoint(place, kTower, foot) && foot.y < place.y - kHigh) continue;
        // Three zeros at the end of an entry mean that no path was found at all.
        found += thing->GetObject().Name() + Format(" at {0} {1} {2}, from there {3} {4} {5}; ", FormatNumber(place.x),
                                                    FormatNumber(place.y), FormatNumber(place.z), FormatNumber(way.x),
                                                    FormatNumber(way.y), FormatNumber(way.z));
    }
}

// Each kind brings its own squared reach. Without a player the answer is not "none", so a check
// for "none" can't pass by mistake before the game has begun.
std::string Astray() {
    std::string found;
    if (!Player()) return found;
    FindAstray<Prop>(found, &Prop::m_fSqrRadius);
    FindAstray<Chair>(found, &Chair::m_fSqrRadius);
    FindAstray<HouseEntrance>(found, &HouseEntrance::m_fSqrRadius);
    FindAstray<TransmitTrigger>(found, &TransmitTrigger::m_fSqrDistance);
    return found.empty() ? "none" : found;
}

}  // namespace

void RegisterPlayPlaces() {
    PlayScript::AddVerb("go", Go);
    PlayScript::AddVerb("put", Put);
    PlayScript::AddVerb("meet", Meet);
    PlayScript::AddVerb("has", Has);
    PlayScript::AddVerb("visit", [](const Words& words, float) {  // SCENE [TOWN]: in peace, what he did here is saved
        if (words.empty()) throw std::runtime_error("where?");
        const auto town = words.size() > 1 ? ParseEnum<ETown>(words[1]) : ETown::None;
        // Only a second word that isn't a town gets here, as without one the town is None; so
        // words[1] is there to be named.
        if (!town) throw std::runtime_error("there is no town " + words[1]);
        if (!GameManager::Instance) return false;  // the first scene is still to come
        GameManager::Instance->m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
        GameManager::LoadSceneAndSave(words[0], *town);
        return true;
    });
    PlayScript::AddVerb("hour", [](const Words& words, float) {  // of the day
        // Without a sky there is nothing to set, and the line counts as done.
        if (Sky* sky = Sky::Current()) {
            sky->SetTime(sky->m_iYear, sky->m_iDay, static_cast<int>(PlayScript::Number(words, 0, 10)), 0, 0);
        }
        return true;
    });
    // May share its name with the verb, as verbs and values are kept in separate maps.
    PlayScript::AddValue("hour", [] { return Sky::Current() ? std::to_string(Sky::Current()->Hour()) : "none"; });
    PlayScript::AddValue("player.sits", IsIn<Chair>);
    PlayScript::AddValue("places.astray", Astray);
    PlayScript::AddValue("places.props", [] { return std::to_string(All<Prop>().size()); });
    PlayScript::AddValue("people.indoors", [] {
        int count = 0;
        for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
            count += static_cast<int>(std::ranges::count_if(team, [](const Character* one) {
                // Whoever is in a house has its entrance as his m_pDrivable.
                return dynamic_cast<const HouseEntrance*>(one->m_pDrivable.Get()) != nullptr;
            }));
        }
        return std::to_string(count);
    });
}

}  // namespace brakken
