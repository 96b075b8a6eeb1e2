// Who lives in a place, in a scene's own short form:
//
//     make: {People: {Priest0: [18, 22, 200], Male3: [[-4, 6, 90], [-9, 2, 0]]}}   # x, z, facing; one or several
//     make: {Hirelings: {at: [[-12, 30, 160], [-10, 31, 170]]}}           # dealers and soldiers of each town
//     make: {Walk: {name: Round, points: [[0, 2], [8, 4]], rest: 3}}      # for whoever takes a stroll
#include "game/kinds/places/Townspeople.h"

#include "engine/scene/Templates.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Written.h"
#include "game/base/look/ThingPlace.h"
#include "game/kinds/places/Register.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>
#include <vector>

namespace brakken {

namespace {

constexpr float kLivesWithin = 135;  // from the gate one is led to anybody in the town
constexpr int kFoodDealers = 60, kWeaponDealers = 40;

ECharacterType Numbered(std::string_view name, int number) {
    return ParseEnum<ECharacterType>(std::string(name) + std::to_string(number)).value();
}
int NumberOf(ETown town) {
    return static_cast<int>(town) - static_cast<int>(ETown::Town0);
}

// x, z and where he looks.
Vec3 ReadStand(const Value& at) {
    if (at.Items().size() != 3) at.Fail("expected x, z and where to look");
    return {at.Items()[0].ToFloat(), at.Items()[1].ToFloat(), at.Items()[2].ToFloat()};
}

// A killed one is soon replaced, also for who comes back to the town: a quest may lead to him.
Written Spawner(std::string_view type, const Vec3& place, const char* condition) {
    return {{"name", type},
            {"position", {place.x, 0, place.y}},
            {"rotation", {0, place.z, 0}},
            {"Grounded", {}},
            {"CharacterGenerator",
             {{"Characters", Written::List({{{"Type", type}, {"Weight", 1}}})},
              {"ActiveDistance", kLivesWithin},
              {"Condition", condition},
              {"Singleton", condition == std::string_view("InTeam")}}}};
}

// A custom battle only decides later that it is one, so that spawners ask for its mode.
Value Peaceful(const char* name, Value people, const Value& make) {
    return WrittenAt(
        make,
        {{"name", name}, {"MatchConditionFinishPassiveGo", {{"Mode", "KillAll"}}}, {"children", std::move(people)}});
}

Value People(const Value& make) {
    Value people = Value::MakeList(make);
    for (const auto& [type, at] : make.Members()) {
        if (!ParseEnum<ECharacterType>(type)) at.Fail("nobody is called " + type);
        if (!at.Items().empty() && at.Items()[0].IsList()) {
            for (const Value& one : at.Items()) people.Add(WrittenAt(make, Spawner(type, ReadStand(one), "None")));
        } else {
            people.Add(WrittenAt(make, Spawner(type, ReadStand(at), "None")));
        }
    }
    return Peaceful("People", std::move(people), make);
}

// `path` leads to the walk from the top of the scene.
Value WalkBetween(const Value& make, const std::string& path, const std::vector<Vec2>& points, const Written& rest,
                  const Value* who) {
    Value corners = Value::MakeList(make), nodes = Value::MakeList(make);
    for (const Vec2& at : points) {
        const std::string corner = std::to_string(corners.Items().size());
        corners.Add(WrittenAt(make, {{"name", corner}, {"position", {at.x, 0, at.y}}, {"Grounded", {}}}));
        nodes.Add(WrittenAt(make, {{"Place", path + "/" + corner}, {"SleepTime", rest}}));
    }
    Written walk{{"Nodes", std::move(nodes)}};
    if (who) walk.Set("CharacterTypes", *who);
    const std::string name = path.substr(path.find_last_of('/') + 1);
    return WrittenAt(make, {{"name", name}, {"MovePoint", std::move(walk)}, {"children", std::move(corners)}});
}

// Dealers stay at their stalls, where customers look for them.
Value StallWalk(const Value& make, const Vec3& stand, std::string_view dealer, int dealers) {
    constexpr float kStep = 2, kRest = 12;
    const Vec2 post(stand.x, stand.y);
    const Vec2 ahead(std::sin(glm::radians(stand.z)), std::cos(glm::radians(stand.z)));
    Value who = Value::MakeList(make);
    for (int i = 0; i < dealers; ++i) who.Add(WrittenAt(make, std::string(dealer) + std::to_string(i)));
    return WalkBetween(make, "Hirelings/" + std::string(dealer) + "sWork", {post, post + kStep * ahead}, kRest, &who);
}

// In this order: a dealer in food, one in weapons, a hero, and soldiers of the nation whose town it was.
Value Hirelings(const Value& make) {
    constexpr std::string_view kNations[] = {"England", "France", "Aragon", "Viking", "Germany"};
    constexpr std::string_view kTroops[] = {"Swordman_Gray", "Archer_Gray", "Knight_Gray", "Spearman", "Crossbowman"};
    std::vector<Vec3> stands;
    for (const Value& at : make["at"].Items()) stands.push_back(ReadStand(at));
    if (stands.size() < 3 || stands.size() > 3 + std::size(kTroops)) make.Fail("expected 3 to 8 places");

    Value towns = Value::MakeList(make);
    towns.Add(StallWalk(make, stands[0], "FoodDealer", kFoodDealers));
    towns.Add(StallWalk(make, stands[1], "WeaponDealer", kWeaponDealers));
    const int first = static_cast<int>(ETown::Town0);
    for (int town = 0; first + town < kTownCount; ++town) {
        const auto place = static_cast<ETown>(first + town);
        const TownInitial* record = StaticInfo::Instance().m_pTownInitialData.Find(place);
        if (!record || record->m_eTeam < Team::TeamB || record->m_eTeam > Team::TeamF) continue;
        const std::string nation(kNations[static_cast<size_t>(record->m_eTeam) - static_cast<size_t>(Team::TeamB)]);
        Value people = Value::MakeList(make);
        const auto add = [&](size_t stand, std::string_view type, const char* condition) {
            people.Add(WrittenAt(make, Spawner(type, stands[stand], condition)));
        };
        const ECharacterType weaponDealer = Townspeople::WeaponDealerOf(place);
        add(0, EnumName(Townspeople::FoodDealerOf(place)), "None");
        if (weaponDealer != kNoCharacter) add(1, EnumName(weaponDealer), "None");
        add(2, EnumName(Townspeople::HeroOf(place)), "InTeam");
        for (size_t i = 3; i < stands.size(); ++i) add(i, nation + std::string(kTroops[i - 3]), "InTeam");
        towns.Add(WrittenAt(make, {{"name", std::string(EnumName(place)) + "#People"},
                                   {"TownActiveGo", {}},
                                   {"children", std::move(people)}}));
    }
    return Peaceful("Hirelings", std::move(towns), make);
}

Value Walk(const Value& make) {
    std::vector<Vec2> points;
    for (const Value& point : make["points"].Items()) points.push_back(ReadPlace(point));
    if (points.size() < 2) make.Fail("a walk needs two points");
    return WalkBetween(make, make["name"].Text(), points, make["rest"], make.Find("for"));
}

}  // namespace

// Around the player's first towns there is all that a workshop needs: copper in many, iron, titanium and silver, and
// gems to earn the coins with. Each of these dealers has taken the place of one who lives elsewhere too.
ECharacterType Townspeople::FoodDealerOf(ETown town) {
    constexpr std::pair<int, int> kMoved[] = {
        {0, 37},  {5, 21}, {7, 0},   {20, 36}, {21, 38}, {22, 21}, {23, 34}, {25, 35},
        {27, 39}, {32, 2}, {33, 36}, {34, 23}, {35, 25}, {37, 0},  {39, 27}, {78, 21},
    };
    const int number = NumberOf(town);
    const auto moved = std::ranges::find(kMoved, number, &std::pair<int, int>::first);
    return Numbered("FoodDealer", moved != std::end(kMoved) ? moved->second : number % kFoodDealers);
}
// Every fifth town has none. Each forty towns begin with another dealer, or some would live nowhere.
ECharacterType Townspeople::WeaponDealerOf(ETown town) {
    const int number = NumberOf(town);
    if (number % 5 == 4) return kNoCharacter;
    return Numbered("WeaponDealer", (number + number / kWeaponDealers) % kWeaponDealers);
}
// In the first towns those who come along with a beginner are close together; the others live further away.
ECharacterType Townspeople::HeroOf(ETown town) {
    constexpr int kHeroes = 51, kFirstHeroes = 31, kFirstTowns = 40;
    const int number = NumberOf(town);
    return Numbered("Hero",
                    number < kFirstTowns ? number % kFirstHeroes : (number - kFirstTowns + kFirstHeroes) % kHeroes);
}

void RegisterTownspeople() {
    SceneFiles::AddExpander("People", People);
    SceneFiles::AddExpander("Hirelings", Hirelings);
    SceneFiles::AddExpander("Walk", Walk);
}

}  // namespace brakken
