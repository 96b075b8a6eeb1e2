/*
 * Hides scene objects that don't belong in the current game, judged by the state of GameManager
 * and by which scene it is. A rule is a template argument, so each pairing of rule and template is
 * a component type of its own, and the registration at the end gives it the name used in scenes.
 * Most rules are asked once, on creation, so GameManager has to be set up before the scene is; a
 * later change of its state doesn't bring an object back.
 */
#include "game/kinds/places/Toggles.h"

#include "engine/scene/World.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/WhichScene.h"
#include "game/tables/data/Lists.h"

#include <string_view>

namespace brakken {

namespace {

// Hides its object unless the rule holds, and goes.
template <bool (*Belongs)(const GameManager& game)>
class Toggle : public Component {
public:
    void OnCreate() override {
        // Only ever switches off, so several toggles on one object all have to agree: with
        // CombatPassiveGo and LargeMapActiveGo it is left on only in peace and on the large map.
        if (!Belongs(*GameManager::Instance)) GetObject().SetActive(false);
        World::Remove(this);
    }
};

// The same for a rule that compares with an authored mode.
template <bool (*Belongs)(const GameManager& game, EMatchConditionFinish mode), bool Stays = false>
class ModeToggle : public Component {
public:
    static void Describe(Fields& f) { f("Mode", &ModeToggle::m_eMatchConditionFinish); }
    void OnCreate() override {
        if (!Belongs(*GameManager::Instance, m_eMatchConditionFinish)) GetObject().SetActive(false);
        // With Stays the component remains on its object after the check, and its mode with it.
        if (!Stays) World::Remove(this);
    }

private:
    EMatchConditionFinish m_eMatchConditionFinish = EMatchConditionFinish::None;
};

bool IsMode(const GameManager& game, EMatchConditionFinish mode) {
    return game.m_eMatchConditionFinish == mode;
}
bool IsOtherMode(const GameManager& game, EMatchConditionFinish mode) {
    return game.m_eMatchConditionFinish != mode;
}
bool IsSecondMode(const GameManager& game, EMatchConditionFinish mode) {
    return game.m_eSubConditionFinish == mode;
}
bool IsNotBuilding(const GameManager& game) {
    return game.m_eBuildLevel != EBuildLevel::Build;
}
bool IsNotEntering(const GameManager& game) {
    return game.m_eBuildLevel != EBuildLevel::Enter;
}
bool IsPeace(const GameManager& game) {
    return !game.m_bCombat;
}
bool IsNoBossChallenge(const GameManager& game) {
    return !game.m_bChallengeBoss;
}
bool IsLargeMap(const GameManager&) {
    return IsOnLargeMap();
}
bool IsShelter(const GameManager&) {
    return IsInShelter();
}

// In the town that its object's name begins with: "Town17#Market".
class TownActiveGo : public Component {
public:
    void OnCreate() override {
        const std::string_view name = GetObject().Name();
        const size_t end = name.find('#');
        // "Town17#Market" gives "Town17". A name without '#' counts as None, and such an object is
        // left on only while the game's town is None too.
        const ETown town = end == name.npos ? ETown::None : ParseEnumOrNone<ETown>(name.substr(0, end));
        if (town != GameManager::Instance->m_eTown) GetObject().SetActive(false);
        World::Remove(this);
    }
};

class GameControllerActiveGo : public Component {
public:
    // Unlike the toggles above, this one sets the state both ways, on the first frame instead of
    // on creation, and it stays on its object.
    void OnFirstFrame() override { GetObject().SetActive(GameManager::Instance->m_bHaveGameController); }
};

}  // namespace

void RegisterToggles(int order) {
    RegisterComponent<ModeToggle<IsMode>>("MatchConditionFinishActiveGo", order);
    RegisterComponent<ModeToggle<IsOtherMode>>("MatchConditionFinishPassiveGo", order);
    RegisterComponent<ModeToggle<IsSecondMode>>("SubConditionFinishActiveGo", order);
    RegisterComponent<ModeToggle<IsMode, true>>("MatchConditionGenerator", order);
    // The Passive names hide in the state they mention, so their rules are the negated ones: this
    // object goes while the level is Build.
    RegisterComponent<Toggle<IsNotBuilding>>("BuildLevelBuildPassiveGo", order);
    RegisterComponent<Toggle<IsNotEntering>>("BuildLevelEnterPassiveGo", order);
    RegisterComponent<Toggle<IsPeace>>("CombatPassiveGo", order);
    RegisterComponent<Toggle<IsNoBossChallenge>>("ChallengeBossPassiveGo", order);
    RegisterComponent<Toggle<IsLargeMap>>("LargeMapActiveGo", order);
    RegisterComponent<Toggle<IsShelter>>("ShelterActiveGo", order);
    RegisterComponent<TownActiveGo>("TownActiveGo", order);
    RegisterComponent<GameControllerActiveGo>("GameControllerActiveGo", order);
}

}  // namespace brakken
