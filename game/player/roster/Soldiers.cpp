/*
 * Works out a soldier's nation, next post and kind of troop. TeamNationality and NextPost
 * calculate with the type's position in its enum and so rest on the block layout checked by the
 * static_asserts, whereas SpecialTroop goes by the items in a record.
 */
#include "game/player/roster/Soldiers.h"

#include "engine/platform/Log.h"
#include "engine/scene/Random.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/CharacterRecords.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

// Soldiers stand in blocks: a nation has six posts, a post five grades, Gray first.
constexpr int kFirst = static_cast<int>(ECharacterType::EnglandKnight_Gray);
constexpr int kLast = static_cast<int>(ECharacterType::GermanyCrossbowman_Purple);
constexpr int kGrades = 5, kPosts = 6, kNation = kGrades * kPosts;
// Five nations of 30 types make 150 without gaps, so the last lies at offset 149.
static_assert(kLast == kFirst + 5 * kNation - 1);
static_assert(static_cast<int>(ECharacterType::FranceKnight_Gray) == kFirst + kNation);
static_assert(static_cast<int>(ECharacterType::EnglandCrossbowman_Gray) == kFirst + 5 * kGrades);

}  // namespace

Team TeamNationality(ECharacterType type) {
    constexpr Team kNations[] = {Team::TeamB, Team::TeamC, Team::TeamD, Team::TeamE};
    const int place = static_cast<int>(type) - kFirst;
    const auto nation = static_cast<size_t>(place / kNation);
    // The fifth nation lies past the table and gets TeamF, as do types outside the blocks. The
    // test for place >= 0 is needed because -5 / 30 is 0, which would pass for the first nation.
    return place >= 0 && nation < std::size(kNations) ? kNations[nation] : Team::TeamF;
}

SpecialCharacterKind SpecialTroop(const CharacterInitial& record) {
    if (!record.m_pItemKList.empty()) return SpecialCharacterKind::Cavalry;
    if (record.m_pItemZList.empty()) return SpecialCharacterKind::Infantry;
    const int roots = RecordOf(record.m_pItemZList.front()).m_iRootItemType;
    return HasAnyFlag(roots, StaticInfo::PrimaryThrowMask) ? SpecialCharacterKind::Archer
                                                           : SpecialCharacterKind::Infantry;
}

ECharacterType NextPost(ECharacterType recruit) {
    int place = static_cast<int>(recruit) - kFirst;
    if (place < 0 || static_cast<int>(recruit) > kLast || place % kGrades != 0) {
        Log::Error("出错了啊");
        place = Random::Range(0, kPosts) * kGrades;
    }
    const int nation = place / kNation, post = place % kNation / kGrades;
    // The nation stays and the post wraps: place 35 is nation 1, post 1 and becomes 40, while
    // place 25, the sixth post, goes back to 0.
    return static_cast<ECharacterType>(kFirst + nation * kNation + (post + 1) % kPosts * kGrades);
}

}  // namespace brakken
