/*
 * Draws types from weighted lists and spawns them at the generator's places. OnCreate expands the
 * weights into a plain list, unless a check ends it first; Generate draws from that list, has the
 * match create the character and adds him to the generator's set. The collect methods later take
 * unseen ones out of that set, one for each call. The singleton sets are static, so generators
 * share them when they draw.
 */
#include "game/bodies/match/CharacterGenerator.h"

#include "engine/platform/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Rendering.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

namespace {

// That is about 31.6 units, since 31.6 * 31.6 is roughly 1000.
constexpr float kFarAway = 1000;  // squared

bool IsInPlayersTeam(ECharacterType type) {
    const auto& records = PersistManager::Instance()->m_pCharacterPersistList;
    return std::ranges::any_of(records, [type](const auto& record) { return record->m_eCharacterType == type; });
}

}  // namespace

void CharacterTable::Describe(Fields& f) {
    f("Characters", &CharacterTable::CharacterWeights);
}

void AnyTable::Describe(Fields& f) {
    f("Things", &AnyTable::AnyWeights);
}

void CharacterGenerator::Describe(Fields& f) {
    UnitGenerator::Describe(f);
    f("Characters", &CharacterGenerator::m_pCharacterWeightList);
    f("Team", &CharacterGenerator::m_eTeam);
    f("RandomCache", &CharacterGenerator::m_bRandomCache);
    f("LocalPlayer", &CharacterGenerator::m_bLocalPlayer);
}

// The order counts. In combat it stops before the list is expanded, so the inactive generator has
// no types. One whose people are gone is removed with its object, while in a Chicken match it
// stays, inactive but with its list ready.
void CharacterGenerator::OnCreate() {
    UnitGenerator::OnCreate();
    if (!IsAlive()) return;
    const GameManager& game = *GameManager::Instance;
    if (game.m_bCombat) return GetObject().SetActive(false);
    ParseAndExpand(m_pCharacterWeightList, m_pCharacterTypeList);
    if (IsGone()) return World::Remove(&GetObject());
    if (game.m_eMatchConditionFinish == EMatchConditionFinish::Chicken) GetObject().SetActive(false);
}

// Whether an earlier visit has left nobody here.
bool CharacterGenerator::IsGone() const {
    if (m_eCondition == GeneratorCondition::None) return false;
    // Kill asks the clock below; the other conditions ask a saved flag, which Generate sets for
    // GenerateWriteToPrefs.
    if (m_eCondition != GeneratorCondition::Kill) return Preferences::GetBool(PrefsKey('C'));
    const auto& returns = GameManager::Instance->m_pGenerateIdTimeDict;
    const auto found = returns.find(m_iId);
    // With a return time of 500 they are gone at 400 and back at 500. An id without an entry was
    // never emptied.
    return found != returns.end() && found->second > FrameTime::m_fTime;
}

// With the cache on, the first draw picks as many types as there are places, and later draws keep
// to these until the cache is empty. An ordered arrangement goes past the cache. A draw that
// yields nothing becomes kNoCharacter, and Generate then makes nobody.
ECharacterType CharacterGenerator::DrawType() {
    const bool cached = m_bRandomCache && !m_bOrderedArrange;
    if (cached && m_pRandomCacheList.empty()) {
        m_pRandomCacheList = RandomPick(m_pCharacterTypeList, static_cast<int>(PlaceCount()));
    }
    const ECharacterType* type = Draw(cached ? m_pRandomCacheList : m_pCharacterTypeList, m_pSingletonCharacterHashSet);
    return type ? *type : kNoCharacter;
}

void CharacterGenerator::Generate() {
    const ECharacterType type = DrawType();
    if (type == kNoCharacter) return;
    // Whoever is already in the player's saved team is not met again: the whole generator goes,
    // not just this turn.
    if (m_eCondition == GeneratorCondition::InTeam && IsInPlayersTeam(type)) return World::Remove(&GetObject());

    Place place = RandomPlace();
    if (IsOnLargeMap()) place.m_vPosition.y = Rendering::GroundHeight(place.m_vPosition);  // it hangs anywhere
    Character* character = Match::Instance()->CreateCharacter(
        {m_bLocalPlayer ? StaticInfo::PlayerId : NextUnitId(), type, m_eTeam, place.m_vPosition, place.m_vRotation});
    // The hook runs on a finished character, so a derived generator can reset his data before he
    // joins the set.
    OnGenerated(*character);
    AddToGenerator(*character);
    // Written only after somebody was made, so a failed draw leaves no mark for IsGone.
    if (m_eCondition == GeneratorCondition::GenerateWriteToPrefs) Preferences::SetBool(PrefsKey('C'), true);
}

// One that nobody sees, so that a crowd never vanishes at once.
void CharacterGenerator::CollectUnseen(float beyondSqrDistance) {
    for (Unit* unit : m_pGeneratedHashSet) {
        // The cast holds because Generate adds nothing but characters.
        auto* character = static_cast<Character*>(unit);
        if (character->m_bIsVisable || character->m_fCameraSqrDistance <= beyondSqrDistance) continue;
        LeaveGenerator(*character);
        return character->Collect();
    }
}

void CharacterGenerator::DistanceCollectUnit() {
    CollectUnseen(kFarAway);
}

void CharacterGenerator::DestoryCollectUnit() {
    // A squared distance is never negative, so -1 lets every unseen character pass, however near.
    CollectUnseen(-1);
}

void LevelCharacterGenerator::Describe(Fields& f) {
    CharacterGenerator::Describe(f);
    f("Boss", &LevelCharacterGenerator::m_bBoss);
}

void LevelCharacterGenerator::OnGenerated(Character& character) {
    for (int i = 0; i < 4; ++i) Log::Error("没有设置等级");
    const CharacterPersist beginner;
    character.ResetCurrentData(&beginner, true);
}

void AnyGenerator::Describe(Fields& f) {
    UnitGenerator::Describe(f);
    f("Things", &AnyGenerator::m_pAnyWeightList);
}

void AnyGenerator::OnCreate() {
    UnitGenerator::OnCreate();
    // Unlike characters, things are set up here without regard to combat or earlier visits.
    if (IsAlive()) Expand(m_pAnyWeightList, m_pAnyTypeList);
}

void AnyGenerator::Generate() {
    if (const std::string* path = Draw(m_pAnyTypeList, m_pSingletonAnyHashSet)) PlaceCopy<Unit>(*path);
}

void GeneratorPoint::OnFirstFrame() {
    World::Remove(this);
}

}  // namespace brakken
