// The stored state of a game. Member names and order are those of the saved text, so they stay as they are.
#pragma once

#include "engine/math/Math.h"
#include "game/tables/data/ItemRecords.h"
#include "game/tables/data/QuestTypes.h"
#include "game/tables/data/TownTypes.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace brakken {

// Only a reference to it is used here, so the declaration is enough.
struct TownInitial;

// Members hands each stored field to the given object, as a key and a member pointer. A new field
// that is to be stored needs a line there too.
struct CharacterPersist {
    int m_iId = 0;  // 0 the player; mates below; lords from 1 on
    float Hl = 0, Sm = 0, Ma = 0;
    // Whole numbers, unlike the float position of a DeployPersist.
    glm::ivec3 Pos{0};  // of the large map
    int Lv = 0;
    int Ex = 0;
    // Talent points by ability, and those not spent yet.
    uint8_t HlSP = 0, SmSP = 0, MaSP = 0, SgSP = 0, AgSP = 0, ItSP = 0, GgSP = 0, FtSP = 0, TaSP = 0;
    // Whole degrees as well: a finer angle loses its fraction here.
    int Rot = 0;  // degrees
    StackList m_pBackPackDataList;
    ECharacterType m_eCharacterType = kNoCharacter;
    Team Tm = Team::None;
    std::vector<ECharacterType> FlLi;  // followers
    float HlRa = 1;
    int Ci = 0;
    float CL = 0;  // closeness
    float Hunger = 0, Thirst = 0;
    bool Hidden = false;

    // Needs no static records, and leaves health at 0 and the type at kNoCharacter until the
    // fields are filled in.
    CharacterPersist() = default;
    // Looks up the record of the type for health, stamina and mana. Level, talent points, backpack
    // and followers keep their defaults.
    CharacterPersist(int id, ECharacterType type, Team team);  // in full health

    static void Members(auto& json) {
        using C = CharacterPersist;
        // The key is the text given here, not the name of the C++ member, so the two have to be
        // kept alike by hand.
        json("m_iId", &C::m_iId);
        json("Hl", &C::Hl);
        json("Sm", &C::Sm);
        json("Ma", &C::Ma);
        json("Pos", &C::Pos);
        json("Lv", &C::Lv);
        json("Ex", &C::Ex);
        json("HlSP", &C::HlSP);
        json("SmSP", &C::SmSP);
        json("MaSP", &C::MaSP);
        json("SgSP", &C::SgSP);
        json("AgSP", &C::AgSP);
        json("ItSP", &C::ItSP);
        json("GgSP", &C::GgSP);
        json("FtSP", &C::FtSP);
        json("TaSP", &C::TaSP);
        json("Rot", &C::Rot);
        json("m_pBackPackDataList", &C::m_pBackPackDataList);
        json("m_eCharacterType", &C::m_eCharacterType);
        json("Tm", &C::Tm);
        json("FlLi", &C::FlLi);
        json("HlRa", &C::HlRa);
        json("Ci", &C::Ci);
        json("CL", &C::CL);
        json("Hunger", &C::Hunger);
        json("Thirst", &C::Thirst);
        json("Hidden", &C::Hidden);
    }
};

// Copying a town copies the pointers in CharacterPersistList, so both copies then refer to the
// same characters.
struct TownPersist {
    Team Tm = Team::None;
    std::vector<ECharacterType> FlLi;  // garrison
    int Pop = 0;
    float HlRa = 1;
    // Members leaves it out, so a town filled that way still has 0 here and the might must be
    // worked out again from FlLi.
    float m_fMight = 0;  // of the garrison; not stored
    std::vector<std::shared_ptr<CharacterPersist>> CharacterPersistList;

    TownPersist() = default;
    // Fills team, population, health rate and garrison; CharacterPersistList stays empty and
    // m_fMight stays 0.
    explicit TownPersist(const TownInitial& town);  // with a garrison drawn from the town's army

    static void Members(auto& json) {
        json("Tm", &TownPersist::Tm);
        json("FlLi", &TownPersist::FlLi);
        json("Pop", &TownPersist::Pop);
        json("HlRa", &TownPersist::HlRa);
        json("CharacterPersistList", &TownPersist::CharacterPersistList);
    }
};

// Whom a side is at war with. One direction only: set it for both sides.
struct CountryPersist {
    // 0 means at war with nobody.
    int m_iAtWarTeam = 0;  // bits by Team

    // Touches the bit of this team alone, so repeating a call changes nothing and other wars go
    // on.
    void SetAtWar(Team team, bool atWar);
    bool IsAtWar(Team team) const;

    static void Members(auto& json) { json("m_iAtWarTeam", &CountryPersist::m_iAtWarTeam); }
};

// Holds no quest type of its own: the key in m_pQuestPersistDict tells which quest it belongs to.
struct QuestPersist {
    int m_iCount = 0;
    float m_fCount = 0;

    static void Members(auto& json) {
        json("m_iCount", &QuestPersist::m_iCount);
        json("m_fCount", &QuestPersist::m_fCount);
    }
};

// A slot of a building: a town has tens of thousands of them.
struct SlotPersist {
    // Unlike a StackItem filled by AddToList, a slot carries no pointer to the item's record, so
    // limits and other static values must be looked up by type.
    EItemType m_eItemType = kNoItem;
    int m_iCount = 0;
    int m_iEndure = 0;
    bool m_bEquip = false;

    static void Members(auto& json) {
        json("m_eItemType", &SlotPersist::m_eItemType);
        json("m_iCount", &SlotPersist::m_iCount);
        json("m_iEndure", &SlotPersist::m_iEndure);
        json("m_bEquip", &SlotPersist::m_bEquip);
    }
};

// One deployed thing with its own two lists of slots. It is stored inside the BuildPersist of its
// town or place.
struct DeployPersist {
    int Id = 0;
    EItemType ItemType = kNoItem;
    EItemType ProductType = kNoItem;
    Vec3 Pos{0};
    Vec3 Rot{0};  // Euler degrees
    float MakeTime = 0;
    std::vector<SlotPersist> QueueItemList;
    std::vector<SlotPersist> StackItemList;

    static void Members(auto& json) {
        json("Id", &DeployPersist::Id);
        json("ItemType", &DeployPersist::ItemType);
        json("ProductType", &DeployPersist::ProductType);
        json("Pos", &DeployPersist::Pos);
        json("Rot", &DeployPersist::Rot);
        json("MakeTime", &DeployPersist::MakeTime);
        json("QueueItemList", &DeployPersist::QueueItemList);
        json("StackItemList", &DeployPersist::StackItemList);
    }
};

// Wraps the list in a struct, which gives it a key of its own in the saved text and lets it be a
// map value.
struct BuildPersist {
    std::vector<DeployPersist> m_pDeployPersistList;

    static void Members(auto& json) { json("m_pDeployPersistList", &BuildPersist::m_pDeployPersistList); }
};

// The root of a saved game: every other struct here is reached from it. Lists and maps own their
// entries by value, except for characters, which are held by shared_ptr and live on while anyone
// still points to them. Reading a map with [] adds a default entry for a missing key, and that
// entry would then be stored; use find or contains for a mere look.
struct PersistDataList {
    std::vector<std::shared_ptr<CharacterPersist>> m_pCharacterPersistList;
    StackList m_pDepositoryPersistList;
    StackList m_pLostItemPersistList;
    std::map<EItemType, EItemType> m_pBlackSmithPersistDict;  // what the smith offers next, by base type
    std::vector<ECharacterType> m_pHeroPersistList;
    std::vector<EItemType> m_pFormulaPersistList;
    std::string m_sSceneName;
    ETown m_eTown = ETown::None;
    // Plain vectors keep the order of adding. They do not stop a quest from being entered twice or
    // from standing in both lists.
    std::vector<EQuestType> m_pCompleteQuestPersistList;
    std::vector<EQuestType> m_pRunningQuestPersistList;
    std::vector<int> m_pTransmitScenePersistList;   // towns that can be travelled to
    // Keys are plain ints here and in m_pBuildPersistDict, while m_eTown is an ETown, so a town
    // has to be converted before it is looked up.
    std::map<int, TownPersist> m_pTownPersistDict;  // by town
    // A war between two sides needs a bit in the entries of both.
    std::map<Team, CountryPersist> m_pCountryPersistDict;
    std::map<int, BuildPersist> m_pBuildPersistDict;  // by town or place
    int m_iConsoleLevel = 0;
    std::map<EQuestType, QuestPersist> m_pQuestPersistDict;
    Vec3 m_vLostItemPos{0};
    // A number in spite of its name, whereas m_sSceneName is text.
    int m_iLostItemTownOrSceneName = 0;
    std::vector<ECharacterType> m_pTakeFieldHeroPersistList;

    // Names only the top level; the structs inside describe their own fields through their own
    // Members.
    static void Members(auto& json) {
        using P = PersistDataList;
        json("m_pCharacterPersistList", &P::m_pCharacterPersistList);
        json("m_pDepositoryPersistList", &P::m_pDepositoryPersistList);
        json("m_pLostItemPersistList", &P::m_pLostItemPersistList);
        json("m_pBlackSmithPersistDict", &P::m_pBlackSmithPersistDict);
        json("m_pHeroPersistList", &P::m_pHeroPersistList);
        json("m_pFormulaPersistList", &P::m_pFormulaPersistList);
        json("m_sSceneName", &P::m_sSceneName);
        json("m_eTown", &P::m_eTown);
        json("m_pCompleteQuestPersistList", &P::m_pCompleteQuestPersistList);
        json("m_pRunningQuestPersistList", &P::m_pRunningQuestPersistList);
        json("m_pTransmitScenePersistList", &P::m_pTransmitScenePersistList);
        json("m_pTownPersistDict", &P::m_pTownPersistDict);
        json("m_pCountryPersistDict", &P::m_pCountryPersistDict);
        json("m_pBuildPersistDict", &P::m_pBuildPersistDict);
        json("m_iConsoleLevel", &P::m_iConsoleLevel);
        json("m_pQuestPersistDict", &P::m_pQuestPersistDict);
        json("m_vLostItemPos", &P::m_vLostItemPos);
        json("m_iLostItemTownOrSceneName", &P::m_iLostItemTownOrSceneName);
        json("m_pTakeFieldHeroPersistList", &P::m_pTakeFieldHeroPersistList);
    }
};

}  // namespace brakken
