// What play scripts need to build: eyes that find a place, and something to count.
#include "engine/physics/Physics.h"
#include "engine/scene/Time.h"
#include "engine/text/Format.h"
#include "game/base/core/News.h"
#include "game/base/core/Registry.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/building/Build.h"
#include "game/program/Aim.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"

#include <stdexcept>

namespace brakken {

namespace {

using Words = PlayScript::Words;

Role& ThePlayer() {
    if (!Player()) throw std::runtime_error("there is no player");
    return *Player();
}

// look X Z [HEIGHT]: at a place, so far above its ground.
bool LookAt(const Words& words, float seconds) {
    if (seconds > 10) throw std::runtime_error("one can't look there");
    Vec3 place(PlayScript::Number(words, 0, 0), 500, PlayScript::Number(words, 1, 0));
    const RayHit ground = Physics::Raycast(place, StaticInfo::m_vDown, kUnlimited, StaticInfo::GroundLayerMask);
    place.y = (ground ? ground.m_vPoint.y : 0) + PlayScript::Number(words, 2, 0);
    return AimAt(place);
}

// give TYPE COUNT [SLOT]: into the backpack, or a quick slot of it, the first being 0. What lay there moves aside.
bool Give(const Words& words, float) {
    StackList& slots = ThePlayer().m_pBackPackDataList;
    StackItem* stack = AddToList(slots, ItemIn(words, 0), static_cast<int>(PlayScript::Number(words, 1, 1)));
    if (!stack) throw std::runtime_error("the backpack is full");
    if (words.size() > 2) {
        StackItem& wanted = slots.at(static_cast<size_t>(PlayScript::Number(words, 2, 0)));
        if (&wanted != stack) Swap(wanted, *stack);
    }
    News::PlayerChanged();
    return true;
}

}  // namespace

void RegisterPlayBuilding() {
    PlayScript::AddVerb("look", LookAt);
    PlayScript::AddVerb("give", Give);
    PlayScript::AddVerb("erect", [](const Words& words, float) {  // BUILDING...: in a row, as if he had built them
        Vec3 place = ThePlayer().LocalPosCache();
        for (size_t i = 0; i < words.size(); ++i) {
            place.x += 3;
            Erect(ItemIn(words, i), place, kNoRotation, Build::kIdle);
        }
        return true;
    });
    PlayScript::AddVerb("speed", [](const Words& words, float) {  // of the game's time
        Time::SetScale(PlayScript::Number(words, 0, 1));
        return true;
    });
    // stands TYPE COUNT [SECONDS]: so many of that family
    PlayScript::AddVerb("stands", [](const Words& words, float seconds) {
        const EItemType family = ItemIn(words, 0);
        const auto count = std::ranges::count_if(All<Build>(), [=](const Build* build) { return build->Is(family); });
        if (static_cast<float>(count) == PlayScript::Number(words, 1, 1)) return true;
        if (seconds < PlayScript::Number(words, 2, 0)) return false;
        throw std::runtime_error("there are " + std::to_string(count));
    });
    // stores TYPE THING [SECONDS]: some building of that family holds one
    PlayScript::AddVerb("stores", [](const Words& words, float seconds) {
        const EItemType family = ItemIn(words, 0), thing = ItemIn(words, 1);
        for (const Build* build : All<Build>()) {
            if (build->Is(family) && FindStackItem(build->m_pStackItemList, thing)) return true;
        }
        if (seconds < PlayScript::Number(words, 2, 0)) return false;
        throw std::runtime_error("there is none");
    });
    PlayScript::AddValue("built", [] { return std::to_string(All<Build>().size()); });
    for (const int axis : {0, 1, 2}) {  // where the last one stands
        PlayScript::AddValue(std::string("built.") + "xyz"[axis], [axis] {
            return All<Build>().empty() ? std::string("none") : FormatNumber(All<Build>().back()->Foot()[axis]);
        });
    }
}

}  // namespace brakken
