// Of UIManager: which picture stands for an item, a character or a skill.
#include "game/player/ui/UIManager.h"
#include "game/tables/data/Grades.h"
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

// Signs of skills by family; all summons share the first.
constexpr NamedPicture kMagicSprites[] = {
    {"Summon", "Paw"},
    {"DashMove", "Dash"},
    {"Propulsion", "Dash.Twice"},
    {"SlideShovel", "Dash.Dot"},
    {"PhantomStep", "Dash.Ring"},
    {"EchoStomp", "Wave"},
    {"SwordEnergyWave", "Wave.Twice"},
    {"Earthshatter", "Wave.Dot"},
    {"DeathSpin", "Wave.Ring"},
    {"MeteoriteFall", "Meteor"},
    {"PushBomb", "Meteor.Dot"},
    {"SelfExplosion", "Meteor.Ring"},
    {"Barrage", "Meteor.Twice"},
    {"HealSelf", "Heal"},
    {"HealCircle", "Heal.Ring"},
    {"HealBall", "Heal.Dot"},
    {"TrackHeal", "Heal.Twice"},
    {"EnergyShield", "Guard"},
    {"ShieldBolt", "Guard.Dot"},
    {"ShieldingField", "Guard.Twice"},
    {"AbsorbShield", "Guard.Ring"},
    {"ThunderRolling", "Bolt"},
    {"LightningWhip", "Bolt.Dot"},
    {"ElectronicGuard", "Bolt.Ring"},
    {"FasterAttack", "Bolt.Twice"},
    {"CeleritySpell", "Wing"},
    {"Flight", "Wing.Ring"},
    {"Jet", "Wing.Dot"},
    {"SupportTeleportation", "Wing.Twice"},
    {"FlashBack", "Hourglass"},
    {"TimeBomb", "Hourglass.Dot"},
    {"DecelerationArea", "Hourglass.Ring"},
    {"Clone", "Clone"},
    {"Taunt", "Mask"},
    {"Stealth", "Mask.Ring"},
    {"DogMagic", "Mask.Dot"},
    {"Nothingness", "Mask.Twice"},
    {"AssaultBuff", "Swords"},
    {"StrikeAura", "Swords.Ring"},
    {"Disarm", "Swords.Dot"},
    {"StunKnife", "Sword.Dot"},
    {"PoisonedDagger", "Sword.Twice"},
    {"SwallowReturn", "Sword.Ring"},
    {"Pounce", "Paw.Dot"},
    {"BloodFrenzy", "Skull"},
    {"SilenceSpell", "Silenced"},
    {"SkillFlashbang", "Eye.Dot"},
    {"Meditate", "Eye.Ring"},
    {"Portal", "Teleport"},
    {"RopeBolt", "Throw"},
    {"PinBall", "Throw.Dot"},
    {"AbsorbBomb", "Throw.Ring"},
    {"KnockDownStone", "Throw.Twice"},
    {"SkillLandmine", "Alert.Ring"},
    {"SkillMortar", "Crouch.Ring"},
    {"IceWall", "House"},
    {"StealCoin", "CoinMark"},
    {"RightKick", "Runner"},
    {"AmmoRecovery", "Bow"},
    {"Plant", "Crouch"},
    {"CutWood", "Axe"},
    {"Mining", "Pick"},
    {"KangarooJump", "Jump.Twice"},
    {"JumpForward", "Jump"},
    {"JumpForwardLeft", "Jump.Dot"},
    {"JumpForwardRight", "Jump.Ring"},
    {"JumpBack", "Down"},
    {"JumpLeft", "Left"},
    {"JumpRight", "Right"},
};

template <size_t N>
std::string_view FindPicture(const NamedPicture (&table)[N], std::string_view name) {
    const auto found = std::ranges::find(table, name, &NamedPicture::m_sName);
    return found == std::end(table) ? std::string_view() : found->m_sPicture;
}

template <class Type>
Picture Listed(const std::vector<Picture>& pictures, Type type, const Picture& otherwise) {
    const auto index = static_cast<size_t>(type);
    return index < pictures.size() && pictures[index] ? pictures[index] : otherwise;
}

}  // namespace

// One picture for each thing with a model of its own; it is drawn when it is first seen.
void UIManager::Init() {
    Launch(ReadPanels());
    const auto name = [](Picture& picture, std::string_view folder, std::string_view type) {
        if (picture) return;
        const std::string_view special = FindPicture(kItemSpecialSprites, type);
        picture = Picture(special.empty() ? std::string(folder).append(type) : std::string(special));
    };
    m_pItemSpriteDict.assign(kItemTypeCount, {});
    for (const ItemInitial& record : StaticInfo::Instance().m_pItemInitialData) {
        const EItemType type = record.m_eAssetItemType;
        name(m_pItemSpriteDict[static_cast<size_t>(type)], "Item/", EnumName(type));
    }
    m_pCharacterSpriteDict.assign(kCharacterTypeCount, {});
    for (const CharacterInitial& record : StaticInfo::Instance().m_pCharacterInitialData) {
        const ECharacterType type = record.m_eAssetCharacterType;
        name(m_pCharacterSpriteDict[static_cast<size_t>(type)], "Character/", EnumName(type));
    }
}

Picture UIManager::GetItemSprite(EItemType type) const {
    return Listed(m_pItemSpriteDict, type, m_pEmptyHandSprite);
}

Picture UIManager::GetAssetItemSprite(EItemType type) const {
    const ItemInitial* record = StaticInfo::Instance().m_pItemInitialData.Find(type);
    return record ? GetItemSprite(record->m_eAssetItemType) : m_pEmptyHandSprite;
}

Picture UIManager::GetCharacterSprite(ECharacterType type) const {
    const auto index = static_cast<size_t>(type);
    return index > 0 && index < m_pCharacterSpriteDict.size() ? m_pCharacterSpriteDict[index] : m_pEmptyHandSprite;
}

Picture UIManager::GetAssetCharacterSprite(ECharacterType type) const {
    const CharacterInitial* record = StaticInfo::Instance().m_pCharacterInitialData.Find(type);
    return record ? Listed(m_pCharacterSpriteDict, record->m_eAssetCharacterType, m_pEmptyHandSprite)
                  : m_pEmptyHandSprite;
}

Picture UIManager::GetMagicSprite(MagicType magic) const {
    const std::string_view family = BaseNameOf(EnumName(magic));
    return Picture(FindPicture(kMagicSprites, family.starts_with("Summon") ? "Summon" : family));
}

}  // namespace brakken
