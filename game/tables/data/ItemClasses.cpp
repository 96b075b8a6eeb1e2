/*
 * Turns a set of class bits into a line of at most four words for an item's description.
 */
#include "game/tables/data/ItemClasses.h"

#include "game/tables/text/GameTexts.h"

namespace brakken {

std::string TrunkItemTypeText(int mask) {
    using enum ETrunkItemType;
    // The words are indexed by class number, so their order must match ETrunkItemType.
    const auto wordOf = [](ETrunkItemType type) { return TextTable::TrunkItemTypeWords[static_cast<size_t>(type)]; };

    std::string text;
    const auto add = [&](ETrunkItemType type) {
        // The first word brings the line break, so the text can be appended directly and stays
        // empty when no class fits.
        text += text.empty() ? "\n" : "、";
        text += wordOf(type);
    };
    // One word for what it is, then how it is held and by whom.
    for (int i = static_cast<int>(Sniper); i <= static_cast<int>(HeavyArmor); ++i) {
        const auto type = static_cast<ETrunkItemType>(i);
        // Pole is passed over because it gets its own place below. The break keeps only the
        // lowest-numbered class of the range.
        if (type == Pole || !HasTrunkItemType(mask, type)) continue;
        add(type);
        break;
    }
    if (HasTrunkItemType(mask, Pole)) add(Pole);
    if (HasTrunkItemType(mask, TwoHanded)) add(TwoHanded);
    // When both bits are set, only the infantry word is shown.
    if (HasTrunkItemType(mask, InfantryOnly)) {
        add(InfantryOnly);
    } else if (HasTrunkItemType(mask, CavalryOnly)) {
        add(CavalryOnly);
    }
    return text;
}

}  // namespace brakken
