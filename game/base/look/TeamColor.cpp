/*
 * Gives the seven named teams a fixed colour each, mostly written out as red, green, blue and
 * alpha from 0 to 1. Violet and the purple for any other value come from StaticInfo, so no team is
 * left without a colour.
 */
#include "game/base/look/TeamColor.h"

#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/TownTypes.h"

namespace brakken {

Color TeamColor(Team team) {
    switch (team) {
        case Team::TeamA:
            return {0, 1, 0, 1};
        case Team::TeamB:
            return {1, 0, 0, 1};
        case Team::TeamC:
            return {1, 235 / 255.0f, 4 / 255.0f, 1};
        case Team::TeamD:
            return StaticInfo::VioletColor;
        case Team::TeamE:
            return {1, 1, 1, 1};
        case Team::TeamF:
            return {0, 1, 1, 1};
        case Team::TeamG:
            return {0, 0, 0, 1};
        default:
            return StaticInfo::PurpleColor;
    }
}

}  // namespace brakken
