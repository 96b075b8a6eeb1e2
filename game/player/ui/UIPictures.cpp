// Of UIManager: which picture stands for an item, a character or a skill.
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

namespace {

struct NamedPicture {
    std::string_view m_sName, m_sPicture;
};

// Items that show something else than themselves: bells the beast that they call, kinds one of their number.
constexpr NamedPicture kItemSpecialSprites[] = {
    {"BellCrocodile", "Character/Crocodile0"},
    {"BellGermanShepherd", "Character/GermanShepherd"},
    {"BellHorse", "Character/Horse"},
    {"BellHorseBlack", "Character/HorseBlack"},
    {"BellHorseGray", "Character/HorseGray"},
    {"BellHorseGrizzle", "Character/HorseGrizzle"},
    {"BellHorsePalomino", "Character/HorsePalomino"},
    {"BellHorseWhite", "Character/HorseWhite"},
    {"VegetableSubType", "Item/Cabbage"},
    {"FruitSubType", "Item/Apple"},
    {"MeatSubType", "Item/Dragonmeat"},
    {"FlowerSubType", "Item/Myosotis"},
    {"MushroomSubType", "Item/RedMushroom"},
    {"GemSubType", "Item/Aquamarine"},
};

// Gives an empty view for a name without an entry; Init takes that as leave to build the path from
// the folder and the name.
std::string_view SpecialPicture(std::string_view name) {
    const auto found = std::ranges::find(kItemSpecialSprites, name, &NamedPicture::m_sName);
    return found == std::end(kItemSpecialSprites) ? std::string_view() : found->m_sPicture;
}

// A type past the end of the list and a slot that was left empty both end in `otherwise`, so
// callers needn't check the range.
template <class Type>
Picture Listed(const std::vector<Picture>& pictures, Type type, const Picture& otherwise) {
    const auto index = static_cast<size_t>(type);
    return index < pictures.size() && pictures[index] ? pictures[index] : otherwise;
}

}  // namespace

// One picture for each thing with a model of its own; it is drawn when it is first seen.
void UIManager::Init() {
    Launch(ReadPanels());
    // The type's number is the index, and the gaps stay empty pictures: type 7 in a list of 3
    // makes it 8 long, with 3 to 6 empty.
    const auto add = [](std::vector<Picture>& pictures, std::string_view folder, auto type) {
        const auto index = static_cast<size_t>(type);
        if (index >= pictures.size()) pictures.resize(index + 1);
        // Several records can share one asset type; the first of them makes the picture.
        if (pictures[index]) return;
        // Special names win over the folder: BellHorse becomes "Character/Horse", not
        // "Item/BellHorse".
        const std::string_view special = SpecialPicture(EnumName(type));
        pictures[index] = Picture(special.empty() ? std::string(folder).append(EnumName(type)) : std::string(special));
    };
    // Without this a second Init would keep the old pictures, since filled slots are skipped.
    m_pItemSpriteDict.clear();
    for (const ItemInitial& record : StaticInfo::Instance().m_pItemInitialData) {
        add(m_pItemSpriteDict, "Item/", record.m_eAssetItemType);
    }
    m_pCharacterSpriteDict.clear();
    for (const CharacterInitial& record : StaticInfo::Instance().m_pCharacterInitialData) {
        add(m_pCharacterSpriteDict, "Character/", record.m_eAssetCharacterType);
    }
}

// Expects the asset type, under which Init filed the picture; for the type of an item itself
// GetAssetItemSprite looks that up first.
Picture UIManager::GetItemSprite(EItemType type) const {
    return Listed(m_pItemSpriteDict, type, m_pEmptyHandSprite);
}

Picture UIManager::GetAssetItemSprite(EItemType type) const {
    const ItemInitial* record = StaticInfo::Instance().m_pItemInitialData.Find(type);
    return record ? GetItemSprite(record->m_eAssetItemType) : m_pEmptyHandSprite;
}

// Type 0 gets the empty hand even if a picture is listed for it. A slot within the list comes back
// as it is, even when empty, whereas GetAssetCharacterSprite puts the empty hand there.
Picture UIManager::GetCharacterSprite(ECharacterType type) const {
    const auto index = static_cast<size_t>(type);
    return index > 0 && index < m_pCharacterSpriteDict.size() ? m_pCharacterSpriteDict[index] : m_pEmptyHandSprite;
}

Picture UIManager::GetAssetCharacterSprite(ECharacterType type) const {
    const CharacterInitial* record = StaticInfo::Instance().m_pCharacterInitialData.Find(type);
    return record ? Listed(m_pCharacterSpriteDict, record->m_eAssetCharacterType, m_pEmptyHandSprite)
                  : m_pEmptyHandSprite;
}

// Unlike the others it keeps no list: the picture is made anew from the record's sign, and an
// unknown skill gives an empty one.
Picture UIManager::GetMagicSprite(MagicType magic) const {
    const Magic* record = StaticInfo::Instance().m_pMagicInitialData.Find(magic);
    return record ? Picture(record->m_sSign) : Picture();
}

}  // namespace brakken
