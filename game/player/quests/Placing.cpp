/*
 * Shows the next button for getting a machine from the bags onto the ground, and judges whether
 * the place before him will do. HowToPlace works backwards from the goal: it first asks whether
 * the machine is in his hand, then whether the backpack is open, then whether its slot is chosen.
 * MayStandHere prefers places that keep passages and rocks free, but after a while settles for any
 * place the building itself accepts. That patience is kept in Guide::Now(), tied to the machine he
 * holds.
 */
#include "game/player/quests/Placing.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Object.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/building/Producers.h"
#include "game/kinds/places/Prop.h"
#include "game/player/quests/Guide.h"
#include "game/player/quests/HandClickImage.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace brakken {

namespace {

// Compares base types, so every variant of a machine counts as the same family. Empty slots are
// sorted out before their base type is asked.
bool IsFamily(EItemType type, EItemType family) {
    return type != kNoItem && GetBaseType(type) == family;
}

// Nobody is told to put one thing into another or onto a shed, or to wall himself in: neither among his own buildings
// nor beside a house or a stall.
bool StandsWell(const Build& build) {
    constexpr float kPassage = 0.8f;
    // With a squared radius of 9 the reach is 2, so two such buildings need 2 + 2 + 0.8 = 4.8
    // between them.
    const auto reach = [](const Build& one) { return std::sqrt(one.m_fSqrRadius) - 1; };
    const Vec3 place = build.GetTransform().LocalPosition();
    const auto isInTheWay = [&](const Build* other) {
        const float apart = reach(build) + reach(*other) + kPassage;
        // The held building may be in the list itself and would always be in its own way.
        return other != &build && SqrLength(other->Foot() - place) < apart * apart;
    };
    constexpr float kSqrApart = 3 * 3;  // whoever digs needs room
    const auto isBuried = [&](const Prop* prop) { return SqrLength(prop->QuietPosCache() - place) < kSqrApart; };
    // Exhausted props stand in the dictionary as keys and are asked as well, so that he doesn't
    // build over a place where one returns.
    const auto willBeBuried = [&](const auto& exhausted) { return isBuried(exhausted.first); };
    const auto isBesideScenery = [&] {
        constexpr float kAboveGround = 1.2f;
        std::array<Collider*, 8> found;
        const Vec3 middle = place + Vec3(0, kAboveGround, 0);
        const size_t count =
            Physics::OverlapSphere(middle, reach(build) + kPassage, found,
                                   StaticInfo::ObstacleLayerMask | StaticInfo::BuildLayerMask, ETriggers::Ignore);
        // Only the first `count` entries were filled by the query; those behind them hold no valid
        // pointers.
        return std::any_of(found.begin(), found.begin() + count, [&](const Collider* collider) {
            return !collider->TopObject().GetComponent<Build>();  // those have been asked
        });
    };
    const bool isMiner = dynamic_cast<const MiningMachine*>(&build) != nullptr;
    const float step = isMiner ? 1.6f : 0.8f;  // miners stand on their rock
    // A place much higher or lower than his own feet is taken for a roof or a ledge.
    const bool isOnRoof = std::abs(place.y - Player()->LocalPosCache().y) > step;
    // Miners are let off the tests for props and scenery, since they have to stand at rock, but
    // must keep their distance from other buildings. The physics query comes last and runs only
    // when all cheaper tests have passed.
    return !isOnRoof && build.WhyNotHere().empty() && std::ranges::none_of(All<Build>(), isInTheWay) &&
           (isMiner ||
            (std::ranges::none_of(All<Prop>(), isBuried) &&
             std::ranges::none_of(Match::Instance()->m_pPropRefreshIntervalDict, willBeBuried) && !isBesideScenery()));
}

// Who has turned round and round with it takes any place where it can stand.
bool HasLookedLong(const Build& build) {
    constexpr float kPatience = 10;
    Guide::Placing& placing = Guide::Now().m_Placing;
    // Another machine in hand starts the wait anew.
    if (placing.m_pHeld.Get() != &build) placing = {&build, FrameTime::m_fTime};
    return FrameTime::m_fTime > placing.m_fSince + kPatience && build.WhyNotHere().empty();
}

}  // namespace

bool Carries(EItemType family) {
    return std::ranges::any_of(Player()->m_pBackPackDataList,
                               [=](const StackItem& slot) { return IsFamily(slot.m_eItemType, family); });
}

bool MayStandHere() {
    Item* held = Player()->m_pAcitveItem.Get();
    const Build* build = held ? Object::As<Build>(held) : nullptr;
    // The clock starts with the first place that StandsWell turns down, because HasLookedLong
    // isn't asked before. From then on it runs through good places too.
    return build && (StandsWell(*build) || HasLookedLong(*build));
}

Transform* HowToPlace(EItemType family) {
    const UIManager& ui = *UIManager::Instance();
    const InGamePanel* hud = InGamePanel::Instance();
    auto* backpack = ui.GetActiveUIBase<BackPackPanel>(PanelType::BackPackPanel);
    Item* held = Player()->m_pAcitveItem.Get();
    const bool isSwitching = Player()->CurrentState(kUpperBodyLayer) == AnimatorAction::Switch;
    // During the switch his hand is still empty, so without this he would be sent to the backpack
    // again.
    if (!held && isSwitching) return nullptr;  // a second tap would put it away again
    if (held && IsFamily(held->m_eItemType, family)) {
        // The open backpack has to go first; only then is the button for placing shown.
        if (backpack) return ShownButton(*backpack, "Card/Close");
        return MayStandHere() ? ShownButton(hud->m_pButtonA) : nullptr;
    }
    // Reached with an empty hand as well as with some other item in it.
    if (!backpack) return ShownButton(hud->m_pButtonO);
    const StackList& slots = Player()->m_pBackPackDataList;
    const auto slot =
        std::ranges::find_if(slots, [=](const StackItem& other) { return IsFamily(other.m_eItemType, family); });
    StackItemCell* cell = slot == slots.end() ? nullptr : backpack->Reveal(*slot);
    if (!cell) return nullptr;
    auto* detail = backpack->GetObject().GetInChildren<ItemDetailSubPanel>();
    // As long as the detail shows something else the cell is pointed at, after that the button
    // that takes the machine in hand.
    const bool isShown = detail && detail->Shows(*slot->m_pItemInitial);
    return isShown ? ShownButton(*backpack, "ItemDetail/Actions/Switch") : &cell->GetTransform();
}

}  // namespace brakken
