/*
 * Brings units into the world at timed intervals and keeps track of those it made. OnCreate
 * gathers the places, OnFirstFrame sets the times, and Update then decides between collecting,
 * spinning, ending and generating. A unit and its generator point at each other from
 * AddToGenerator until LeaveGenerator, and where the generator waits for its units, that leaving
 * also starts the next interval.
 */
#include "game/bodies/match/UnitGenerator.h"

#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/text/DeclaredNames.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"

namespace brakken {

namespace {

constexpr float kSpinSpeed = 100;  // degrees a second

void AddPlaces(const Transform& transform, auto& places) {
    // An inactive object shuts out its whole branch. The generator's own place comes first in the
    // list.
    if (!transform.GetObject().IsActiveSelf()) return;
    places.push_back({transform.Position(), transform.LocalRotation()});
    for (const Transform* child : transform.Children()) AddPlaces(*child, places);
}

}  // namespace

std::span<const EnumEntry> EnumEntriesOf(GeneratorCondition) {
    return DeclaredEntries<GeneratorCondition, GeneratorCondition::None, GeneratorCondition::InTeam>();
}

void UnitGenerator::Describe(Fields& f) {
    Point::Describe(f);
    f("FirstGenerateTime", &UnitGenerator::m_fFirstGenerateTime);
    f("FirstGenerateRandom", &UnitGenerator::m_bFirstGenerateRandom);
    f("MaxGenerateTime", &UnitGenerator::m_fMaxGenerateTime);
    f("MimGenerateTime", &UnitGenerator::m_fMimGenerateTime);
    f("MaxDestoryTime", &UnitGenerator::m_fMaxDestoryTime);
    f("MaxGenerateCount", &UnitGenerator::m_iMaxGenerateCount);
    f("ActiveDistance", &UnitGenerator::m_fActiveDistance);
    f("OrderedArrange", &UnitGenerator::m_bOrderedArrange);
    f("WaitBeforeCollected", &UnitGenerator::m_bWaitBeforeCollected);
    f("Singleton", &UnitGenerator::m_bSingleton);
    f("Condition", &UnitGenerator::m_eCondition);
    f("ConditionData", &UnitGenerator::m_fConditionData);
    f("AutoRotate", &UnitGenerator::m_bAutoRotate);
    f("RandomDestory", &UnitGenerator::m_fRandomDestory);
}

void UnitGenerator::OnCreate() {
    Point::OnCreate();
    // A negative value switches this off. The mean of two draws gathers round the middle, so with
    // even draws from 0 to 1 a value of 0.25 removes about one in eight, not one in four.
    if (m_fRandomDestory >= 0 && (Random::Value() + Random::Value()) / 2 < m_fRandomDestory) {
        return World::Remove(&GetObject());
    }
    m_vGeneratorPos = GetTransform().Position();
    m_iId = PositionId(m_vGeneratorPos);
    AddPlaces(GetTransform(), m_pSpawnPlaces);
    m_iDistancePhase = NextFrameSlot(31);
    // Squared once, to be compared with squared lengths: 20 becomes 400. Zero and below mean no
    // limit and must keep their sign, as -1 would turn into 1.
    if (m_fActiveDistance > 0) m_fActiveDistance *= m_fActiveDistance;
}

void UnitGenerator::OnFirstFrame() {
    // The life span starts after the first wait: at time 100, with a wait of 5 and a span of 60,
    // the end is at 165.
    m_fDestoryTime = FrameTime::m_fTime + m_fFirstGenerateTime + m_fMaxDestoryTime;
    m_fGenerateTime = FrameTime::m_fTime + m_fFirstGenerateTime;
    if (m_bFirstGenerateRandom) m_fGenerateTime += Random::Range(m_fMimGenerateTime, m_fMaxGenerateTime);
    Match& match = *Match::Instance();
    // The player is tested first because IsPlayerNear uses him unchecked.
    m_bInActiveRange = m_fActiveDistance <= 0 || (match.m_pPlayer && IsPlayerNear());
    Registry::Enter(*this);
}

bool UnitGenerator::IsPlayerNear() const {
    const Vec3 player = Match::Instance()->m_pPlayer->LocalPosCache();
    return SqrLength(player - m_vGeneratorPos) <= m_fActiveDistance;
}

void UnitGenerator::Update() {
    if (m_fActiveDistance <= 0) {
        if (FrameTime::m_iTimeframeCountRemainder11 == m_iVisiblePhase) IsVisableCheck();
    } else if (FrameTime::m_iTimeframeCountRemainder31 == m_iDistancePhase) {
        if (!Player()) return;
        m_bInActiveRange = IsPlayerNear();
        if (!m_bInActiveRange) return DistanceCollectUnit();
    }
    if (m_bAutoRotate && m_bVisible && m_bInActiveRange) {
        const Quat turn = AngleAxis(FrameTime::m_fDeltaTime * kSpinSpeed, {0, 1, 0});
        // Multiplied on the right, the turn goes round the unit's own upright axis.
        for (Unit* unit : m_pGeneratedHashSet) unit->SetLocalQuaternionCache(unit->LocalQuaternionCache() * turn);
    }
    if (m_fMaxDestoryTime > 0 && m_fDestoryTime <= FrameTime::m_fTime) {
        // Ending takes more than one pass: while units are left they are collected, and once the
        // set is empty the generator removes itself. As this goes before generating, nothing new
        // appears after the end.
        m_pGeneratedHashSet.empty() ? World::Remove(&GetObject()) : DestoryCollectUnit();
    } else if (m_bInActiveRange) {
        GenerateTick();
    }
}

void UnitGenerator::GenerateTick() {
    if (FrameTime::m_fTime <= m_fGenerateTime) return;
    if (m_bWaitBeforeCollected && !m_pGeneratedHashSet.empty()) return;
    // -1 means no limit. The count goes up before Generate, so a try that yields no unit is
    // counted too.
    if (m_iMaxGenerateCount != -1) {
        if (m_iGenerateCount >= m_iMaxGenerateCount) return;
        ++m_iGenerateCount;
    }
    // Where it waits, the next time is set when its unit leaves.
    if (!m_bWaitBeforeCollected) {
        m_fGenerateTime = FrameTime::m_fTime + Random::Range(m_fMimGenerateTime, m_fMaxGenerateTime);
    }
    Generate();
}

void UnitGenerator::AddToGenerator(Unit& unit) {
    // Both links are set together, and LeaveGenerator must undo both, or a waiting generator would
    // never see its set empty.
    m_pGeneratedHashSet.insert(&unit);
    unit.m_pUnitGenerator = this;
}

void LeaveGenerator(Unit& unit) {
    // A unit without a generator, or whose generator is gone, passes through unharmed.
    if (UnitGenerator* generator = unit.m_pUnitGenerator.Get()) {
        generator->m_pGeneratedHashSet.erase(&unit);
        if (generator->m_bWaitBeforeCollected) {
            generator->m_fGenerateTime =
                FrameTime::m_fTime + Random::Range(generator->m_fMimGenerateTime, generator->m_fMaxGenerateTime);
        }
    }
    unit.m_pUnitGenerator.Clear();
}

std::string UnitGenerator::PrefsKey(char kind) const {
    const GameManager& game = *GameManager::Instance;
    // Town 17, scene 3 and id 42 with kind 'G' give "G17_3_42". The id comes from the generator's
    // starting position.
    return kind + Format("{0}_{1}_{2}", static_cast<int>(game.m_eTown), game.m_iSceneNumberName, m_iId);
}

const UnitGenerator::Place& UnitGenerator::RandomPlace() const {
    return Random::OneOf(m_pSpawnPlaces);
}

Object* UnitGenerator::PlaceCopy(const std::string& path) const {
    const Object* original = Templates::Find(path);
    // An unknown path gives null, so the caller must check.
    if (!original) return nullptr;
    const Place& place = RandomPlace();
    return World::Copy(*original, place.m_vPosition, place.m_vRotation);
}

}  // namespace brakken
