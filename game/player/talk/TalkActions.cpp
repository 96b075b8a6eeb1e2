#include "game/player/talk/TalkActions.h"

#include <functional>
#include <map>
#include <utility>

namespace brakken {

NamedCalls<void>& TalkActionNames() {
    static NamedCalls<void> names;
    return names;
}

namespace {
std::map<std::string, int (*)(), std::less<>>& Prices() {
    static std::map<std::string, int (*)(), std::less<>> prices;
    return prices;
}
}  // namespace

void RegisterTalkPrice(std::string action, int (*price)()) {
    Prices().insert_or_assign(std::move(action), price);
}

bool HasTalkPrice(std::string_view endAction) {
    return Prices().contains(endAction);
}

int PriceOfTalkEnd(std::string_view endAction) {
    const auto price = Prices().find(endAction);
    return price == Prices().end() ? 0 : price->second();
}

}  // namespace brakken
