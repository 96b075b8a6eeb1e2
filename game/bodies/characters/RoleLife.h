// What belongs to one life of a role, and to none after it: see CharacterLife.
#pragma once

#include "game/bodies/characters/CharacterLife.h"

namespace brakken {

class AdvantagePoint;
class AnimalDrivable;
class CoverPoint;
class Flag;
class Noise;
class PathPoint;
class Town;
class Vehicle;

// Answers of queries, forgotten after some frames.
struct NearestFound {
    Ref<Flag> m_pNearestMateFlag, m_pNearestRivalFlag;
    mutable LivingRef<Character> m_pNearestMateCharacter, m_pNearestRivalCharacter;  // asked for most often
    LivingRef<Character> m_pFarthestMateCharacter, m_pFarthestRivalCharacter, m_pHealthRateCharacter,
        m_pOtherMateLookAtCharacter, m_pOtherRivalLookAtCharacter, m_pLookAtMateCharacter, m_pLookAtRivalCharacter;
    LivingRef<PoolUnitBase> m_pNearestDamageUnit;
    LivingRef<Noise> m_pNearestNoise;
    Ref<Vehicle> m_pNearestVehicle;
    LivingRef<AnimalDrivable> m_pNearestAnimalDrivable;
    Ref<CoverPoint> m_pNearestCoverPoint;
    Ref<AdvantagePoint> m_pNearestAdvantagePoint;
    Ref<PathPoint> m_pNearestPathPoint;
    LivingRef<Item> m_pNearestItem;
};

struct RoleLife : NearestFound {
    int m_iDesireSlotIndex = kNoSlot;  // the slot that he wants in hand
    int m_iEmotionIndex = 0;
    Vec3 m_vGeneratorPos{0};    // where he came into play, or is posted
    bool m_bFallsBack = false;  // to there, without a fight
    bool m_bCreateByPersist = false;

    // What a running animation acts on.
    LivingRef<Character> m_pDesireInteractiveCharacter;
    LivingRef<Item> m_pDesireInteractiveItem;
    Ref<Usable> m_pDesireInteractiveProp;
    bool m_bHasFound = false;  // button K would use something: the first that claimed it
    ECharacterType m_eDriveCharacterTypeTemp = kNoCharacter;
    bool m_bSingleShellReload = false;

    // Answers of queries with their time.
    Ref<AdvantagePoint> m_pRangeAdvantagePoint;
    LivingRef<Item> m_pNearestPrimaryAmmo, m_pFarthestNoOwnerItem, m_pNearestPrimary, m_pNearestMelee,
        m_pNearestMedicine;
    Ref<CoverPoint> m_pFarthestCoverPoint;
    Ref<Town> m_pNearestRivalTown, m_pNearestMateTown;
    float m_fNearestPrimaryAmmoCacheTime = 0, m_fFarthestNoOwnerItemCacheTime = 0, m_fNearestPrimaryCacheTime = 0,
          m_fNearestMeleeCacheTime = 0, m_fNearestMedicineCacheTime = 0, m_fFarthestCoverPointCacheTime = 0,
          m_fNearestRivalTownCacheTime = 0, m_fNearestMateTownCacheTime = 0;

    // Walking.
    float m_fNoPathTime = 0;  // seconds without a way to the destination
    float m_fPushTime = 0;    // seconds since his body, always pushing on, was at the place below
    Vec3 m_vPushStart{0};
    Vec3 m_vMoveStartForward{0};
    float m_fJumpLegAnimator = 0;
    float m_fFootstepSoundTime = 0;

    float m_fWantsBlow = 0;  // until when the player's press counts that came too early
    float m_fMagicTipTime = 0;
};

}  // namespace brakken
