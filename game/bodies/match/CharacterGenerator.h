// Spawners of people and beasts, and of anything else.
#pragma once

#include "game/bodies/match/UnitGenerator.h"
#include "game/tables/data/TownTypes.h"
#include "game/tables/data/Weights.h"

#include <string>
#include <vector>

namespace brakken {

class Character;

// Templates "CharacterTable/..." and "AnyTable/..." with these components.
class CharacterTable : public Component {
public:
    static void Describe(Fields& f);
    std::vector<CharacterWeight> CharacterWeights;
};
class AnyTable : public Component {
public:
    static void Describe(Fields& f);
    std::vector<AnyWeight> AnyWeights;
};

class CharacterGenerator : public UnitGenerator {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void Generate() override;

    std::vector<ECharacterType> m_pCharacterTypeList;  // to draw from
    Team m_eTeam = Team::None;
    static inline OrderedSet<ECharacterType> m_pSingletonCharacterHashSet;  // made in this match

protected:
    void DistanceCollectUnit() override;
    void DestoryCollectUnit() override;
    virtual void OnGenerated(Character&) {}

private:
    bool IsGone() const;
    ECharacterType DrawType();
    void CollectUnseen(float beyondSqrDistance);

    std::vector<CharacterWeight> m_pCharacterWeightList;
    std::vector<ECharacterType> m_pRandomCacheList;
    bool m_bRandomCache = false;  // keeps to a few types, drawn once
    bool m_bLocalPlayer = false;  // makes the player
};

// Whom the player meets only on purpose: they stay when he walks away.
class CharacterIntruderGenerator : public CharacterGenerator {
protected:
    void DistanceCollectUnit() override {}
};

// Its characters begin at the lowest level.
class LevelCharacterGenerator : public CharacterGenerator {
public:
    static void Describe(Fields& f);

protected:
    void OnGenerated(Character& character) override;

private:
    bool m_bBoss = false;  // nothing reads it yet
};

class AnyGenerator : public UnitGenerator {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void Generate() override;

    std::vector<std::string> m_pAnyTypeList;  // asset paths
    static inline OrderedSet<std::string> m_pSingletonAnyHashSet;

private:
    std::vector<AnyWeight> m_pAnyWeightList;
};

// What scenes tell apart by kind.
class CharacterLadderGenerator : public CharacterGenerator {};
class CharacterEscapeLootGenerator : public CharacterGenerator {};
class ZombieGenerator : public CharacterGenerator {};
class BeastGenerator : public LevelCharacterGenerator {};
class BeastBossGenerator : public LevelCharacterGenerator {};
class FantasyBeastGenerator : public LevelCharacterGenerator {};
class FerrinGenerator : public AnyGenerator {};

// Marks a further place of the spawner above it; only the place stays.
class GeneratorPoint : public Point {
public:
    void OnFirstFrame() override;
};

}  // namespace brakken
