// `make: {Props: {Tree2: [[12, 4], [15, 3, 40]], IronQuarry: [[30, 8]]}}` in a scene: x, z, where it looks, and for
// what hangs on a wall its height. Whatever it is made of, one bumps into it.
#include "engine/scene/Templates.h"
#include "engine/text/Written.h"
#include "game/base/look/ThingPlace.h"
#include "game/kinds/places/Register.h"
#include "game/tables/data/PropTypes.h"

#include <algorithm>
#include <string>

namespace brakken {

namespace {

using enum EPropType;

// Slender things have a round post for a collider, all others the form that one sees. Nobody walks through the room.
struct Form {
    EPropType m_eFirst, m_eLast;
    float m_fPost;  // radius
    float m_fHigh;
    float m_fRoom;    // a side; 0: one steps over it
    float m_fRadius;  // from which one reaches it
};
constexpr Form kForms[] = {
    {Tree0, Tree0, 0.10f, 2, 0.5f, 1},
    {Tree1, Tree1, 0.16f, 3, 0.6f, 1.1f},
    {Tree2, Tree2, 0.26f, 3, 0.8f, 1.2f},
    {Tree3, Tree3, 0.36f, 4, 1, 1.3f},
    {Tree4, Tree4, 0.62f, 4, 1.5f, 1.6f},
    {BronzeQuarry, KryptonQuarry, 0, 0, 2.6f, 1.8f},
    {Lamp_01A_LOD2, Street_Lantern_1A2, 0.12f, 2.8f, 0.5f, 1},
    {House_Lantern_1A1, House_Lantern_1A1, 0, 0, 0, 1},
    {Street_Lantern_1A1, Street_Lantern_1A1, 0.12f, 2.8f, 0.5f, 1},
    {Gravestone_1A1, Gravestone_1A3, 0, 0, 0.9f, 1},
    {TavernCenter_Pumpkin_1A1, BridgeVillage_Pottery_1A2, 0, 0, 0, 1},
};

Value One(EPropType type, const Value& at, int number) {
    const ThingPlace thing = ReadThingPlace(at);
    const Form& form =
        *std::ranges::find_if(kForms, [type](const Form& row) { return type >= row.m_eFirst && type <= row.m_eLast; });
    const std::string name(EnumName(type));

    const std::string mesh = "Prop/" + name;
    Written result{{"name", name + "#" + std::to_string(number)}, {"layer", "Prop"}};
    result.Set("position", {thing.m_vPlace.x, 0, thing.m_vPlace.y});
    result.Set("rotation", {0, thing.m_fYaw, 0});
    result.Set("Grounded", {{"Sink", -thing.m_fHeight.value_or(0)}});
    result.Set("MeshRenderer", {{"Mesh", mesh}, {"GivesWay", true}});
    if (form.m_fPost > 0) {
        result.Set("CapsuleCollider",
                   {{"Center", {0, form.m_fHigh / 2, 0}}, {"Radius", form.m_fPost}, {"Height", form.m_fHigh}});
    } else {
        result.Set("MeshCollider", {{"Mesh", mesh}, {"Convex", true}});
    }
    if (form.m_fRoom > 0) {
        result.Set("NavObstacle", {{"Center", {0, 0.5f, 0}}, {"Size", {form.m_fRoom, 2, form.m_fRoom}}});
    }
    result.Set("Prop", {{"SqrRadius", form.m_fRadius * form.m_fRadius}});
    if (type >= Lamp_01A_LOD2 && type <= Street_Lantern_1A1) {  // lit at dusk, over the ground before it
        result.Set("children",
                   Written::List(
                       {{{"name", "Light"},
                         {"position", {0, form.m_fHigh * 0.85f, 0.4f}},
                         {"PointLight", {{"Color", "#FF9A4C"}, {"Intensity", 4.2f}, {"Range", 8.5f}, {"ByDay", 0}}}}}));
    }
    return WrittenAt(at, result);
}

Value Props(const Value& make) {
    Value result = Value::MakeList(make);
    int number = 0;
    for (const auto& [name, places] : make.Members()) {
        const auto type = ParseEnum<EPropType>(name);
        if (!type || *type == None || *type == End) places.Fail("there is no prop " + name);
        for (const Value& at : places.Items()) result.Add(One(*type, at, number++));
    }
    return result;
}

}  // namespace

void RegisterPropMaker() {
    SceneFiles::AddExpander("Props", Props);
}

}  // namespace brakken
