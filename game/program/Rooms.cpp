/*
 * Makes engine and game components known by name, starts the engine's systems and loads the scene
 * that the arguments ask for. RegisterRooms goes through the engine's parts, then the game's, and
 * ends with the list of scenes. StartEngine starts the systems one after the other, sets which
 * layers touch, and hangs a check on scene loading. StartElsewhere writes its choices into the
 * GameManager first and loads the scene last, so that the scene finds them there.
 */
#include "game/program/Rooms.h"

#include "engine/animation/Animator.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/input/Input.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/render/Rendering.h"
#include "engine/scene/GiveUp.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "engine/timeline/Timeline.h"
#include "engine/ui/Interface.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/GroundRays.h"
#include "game/base/core/Register.h"
#include "game/base/core/SceneFacts.h"
#include "game/base/look/Look.h"
#include "game/base/services/Services.h"
#include "game/base/view/Register.h"
#include "game/bodies/characters/Register.h"
#include "game/bodies/items/Register.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/building/Register.h"
#include "game/kinds/combat/Register.h"
#include "game/kinds/driving/Register.h"
#include "game/kinds/places/Register.h"
#include "game/kinds/skills/Register.h"
#include "game/player/menus/Loading.h"
#include "game/player/menus/Register.h"
#include "game/player/quests/Register.h"
#include "game/player/roster/Register.h"
#include "game/player/talk/Register.h"
#include "game/player/trade/Register.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/Register.h"
#include "game/program/Arguments.h"
#include "game/program/Battle.h"
#include "game/tables/data/StaticInfo.h"
#include "game/world/ai/Register.h"
#include "game/world/campaign/Register.h"
#include "game/world/rounds/Register.h"

#include <algorithm>

namespace brakken {

namespace {

// The order matters: the second call parts ragdolls and items from all layers, and the third joins
// them again with the five firm ones. The other way round, they would touch nothing and fall
// through the ground. Characters stay parted from them in any case.
void SetLayers() {
    const LayerMask bodies = StaticInfo::CharacterLayerMask | LayersOf("BulletBlock", "Seat");
    const LayerMask loose = LayersOf("Ragdoll", "Item");
    const LayerMask firm = LayersOf("Ground", "Obstacle", "Prop", "Build", "Vehicle");
    Physics::SetTouching(bodies, kAllLayers, false);  // there to be hit, and no more
    Physics::SetTouching(loose, kAllLayers, false);
    Physics::SetTouching(loose, firm, true);
}

// By number: the game asks for the lobby as 1 and for the way between scenes as 2.
void SetScenes() {
    // The place in the list is the number: Loading is 0, Lobby 1, World 2, and the numbered scenes
    // follow from 3. Putting a name in between would shift all those after it.
    std::vector<std::string> scenes{"Loading", "Lobby", "World"};
    std::ranges::move(NumberedScenes(), std::back_inserter(scenes));
    World::SetBuildList(std::move(scenes));
}

// A player without view and buttons would end the game in a less friendly way.
void RefuseMatchWithoutView(const Scene& scene) {
    // Runs after a scene has loaded. A scene without a match passes, and so does one with its
    // panel; otherwise the match is disabled before GiveUp is told the reason.
    Match* match = Match::Instance();
    if (!match || InGamePanel::Instance()) return;
    match->SetEnabled(false);
    GiveUp("The scene " + scene.Name() + " has a match, but nothing made from the template Scene/Play");
}

}  // namespace

void RegisterRooms() {
    RegisterAnimationComponents();
    RegisterBehaviorComponents();
    RegisterInterfaceComponents();
    RegisterNavigationComponents();
    RegisterPhysicsComponents();
    RegisterRenderComponents();
    RegisterSoundComponents();
    RegisterTimelineComponents();

    RegisterCoreComponents();
    RegisterServiceComponents();
    RegisterView();
    RegisterLook();
    RegisterMatchComponents();
    RegisterPlaces();
    RegisterCharacterComponents();
    RegisterMinds();
    RegisterItemComponents();
    RegisterWeaponComponents();
    RegisterMissiles();
    RegisterHeavyGuns();
    RegisterSkills();
    RegisterDriving();
    RegisterBuilding();
    RegisterCampaign();
    RegisterQuests();
    RegisterTalk();
    RegisterUIComponents();
    RegisterMenuComponents();
    RegisterTrade();
    RegisterRoster();
    RegisterItemTemplates();
    RegisterCharacterTemplates();
    SetScenes();
}

void StartEngine(bool silent) {
    Input::Start();
    StartTimelines();
    StartAnimation();
    StartPhysics();
    StartNavigation();
    StartRendering();
    StartGroundRays();
    StartInterface();
    Sound::Start(silent);
    SetLayers();
    // Has to be hung up before the first World::Load, or that scene would go unchecked.
    World::OnSceneLoaded(RefuseMatchWithoutView);
}

void StartElsewhere(const Arguments& arguments) {
    GameManager& game = *GameManager::Instance;
    game.m_bHasPlayer = arguments.m_iFast == 1;  // whom he meets wants to talk, and then time stands still
    if (arguments.HasBattle()) {
        Battle::Begin(arguments.m_iBattleA, arguments.m_iBattleB, !arguments.m_sPlay.empty());
        // Skills are taught only within a battle, and after Begin; without a battle the argument
        // has no effect here.
        if (!arguments.m_sSkills.empty()) Battle::Teach(arguments.m_sSkills);
    } else if (arguments.m_sScene != "Lobby") {
        game.m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
    }
    GameManager::SetSceneData(arguments.m_sScene, ETown::None);
    // A scene for which SceneNumberOf gives a negative number is entered as 0.
    game.m_iSceneNumberName = std::max(SceneNumberOf(arguments.m_sScene), 0);
    World::Load(arguments.m_sScene);
}

}  // namespace brakken
