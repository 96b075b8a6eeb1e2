/*
 * Sends besiegers one by one to the ladders whose tops are still held by defenders. Every
 * twentieth frame Update strikes from each ladder's party those who are gone, have arrived or were
 * stopped, and then lets Send fill a free place. The order itself lies in the man: Send gives him
 * the ladder's top as m_vGeneratorPos and sets m_bFallsBack, IsOnHisWay takes that flag back, and
 * MayStorm passes over whoever has it already.
 */
#include "game/world/campaign/LadderStorm.h"

#include "engine/navigation/NavAgent.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/places/Marks.h"
#include "game/tables/data/Sides.h"

#include <algorithm>

namespace brakken {

namespace {

bool IsNear(const Unit& one, const Vec3& place, float metres) {
    return SqrLength(one.LocalPosCache() - place) < metres * metres;
}

bool IsAnyNear(const std::vector<Character*>& foes, const Vec3& place, float metres) {
    return std::ranges::any_of(foes, [&](const Character* foe) { return IsNear(*foe, place, metres); });
}

// Looks at four points of the straight way instead of all of it. On a way of 20 metres they lie at
// 0, 6, 12 and 20, so circles of 5 metres around them leave no gap.
bool IsWayFree(const std::vector<Character*>& foes, const Vec3& from, const Vec3& foot) {
    constexpr float kFree = 5;  // less than from the ground up to the archers
    for (const float share : {0.0f, 0.3f, 0.6f, 1.0f}) {
        if (IsAnyNear(foes, Lerp(from, foot, share), kFree)) return false;
    }
    return true;
}

// On foot, with a blade, and without an order.
bool MayStorm(const Role& man) {
    return man.m_bIsAi && !man.IsDie() && !man.LoseControl() && !man.m_pDrivable && !man.m_bFallsBack &&
           !man.IsMateAI() && man.m_iCommand == 0 && !man.m_pNavMeshAgent->ShunsLadders() &&
           man.m_pInitialData->m_eSpecialCharacter != SpecialCharacterKind::Archer;
}

}  // namespace

// They begin once blood has flowed: the player's men wait for him.
void LadderStorm::Update() {
    constexpr int kPeriod = 20;
    constexpr size_t kParty = 2;  // one climbs, one waits
    if (FrameTime::m_iTimeframeCount % kPeriod != 0) return;
    const auto isHurt = [](const Character* one) { return one->m_fBeAttackedTime >= 0; };
    // Once true it stays true, even if the wounded die, and the men are no longer searched.
    m_bHasBegun = m_bHasBegun || std::ranges::any_of(Besiegers(), isHurt) || std::ranges::any_of(Defenders(), isHurt);
    if (!m_bHasBegun) return;
    for (const StormPoint* ladder : All<StormPoint>()) {
        Party& party = m_pParties[ladder];
        // Goes before the count, so that a place that has just come free is filled in the same
        // turn. The test isn't a mere question: it also ends the man's order.
        std::erase_if(party, [&](const LivingRef<Role>& man) { return !man || !IsOnHisWay(*man.Get(), *ladder); });
        if (party.size() < kParty && IsHeld(*ladder)) Send(*ladder, party);
    }
}

const LadderStorm::People& LadderStorm::Defenders() const {
    return Match::Instance()->m_pAllCharacterDict[m_eInside];
}

const LadderStorm::People& LadderStorm::Besiegers() const {
    return Match::Instance()->m_pAllCharacterDict[OtherSide(m_eInside)];
}

// Height counts too, so that defenders in the yard below don't hold the wall: with the top at 6,
// one at 4.5 or lower is left out.
bool LadderStorm::IsHeld(const StormPoint& ladder) const {
    constexpr float kGallery = 14, kStorey = 1.5f;
    return std::ranges::any_of(Defenders(), [&](const Character* one) {
        return IsNear(*one, ladder.Top(), kGallery) && one->LocalPosCache().y > ladder.Top().y - kStorey;
    });
}

// Until he is up there, or somebody stops him on the ground.
bool LadderStorm::IsOnHisWay(Role& man, const StormPoint& ladder) const {
    constexpr float kThere = 2, kStopped = 3;
    if (man.IsDie() || !man.m_bFallsBack) return false;
    // Asked before the foes are, so nobody is called off halfway up a ladder.
    if (man.m_bIsClimb) return true;
    man.m_bFallsBack = !IsNear(man, ladder.Top(), kThere) && !IsAnyNear(Defenders(), man.LocalPosCache(), kStopped);
    return man.m_bFallsBack;
}

void LadderStorm::Send(const StormPoint& ladder, Party& party) const {
    constexpr float kCalled = 45, kStorey = 2;
    Role* chosen = nullptr;
    // Both the farthest distance allowed and the best so far, squared like the distances it is
    // compared with.
    float least = kCalled * kCalled;
    for (Character* besieger : Besiegers()) {
        auto* man = dynamic_cast<Role*>(besieger);
        const Vec3 place = besieger->LocalPosCache();
        const float away = SqrLength(place - ladder.Top());
        if (!man || !MayStorm(*man) || away >= least || place.y > ladder.Top().y - kStorey) continue;
        // The costlier test comes last, for those who would be chosen. Whoever fails it leaves the
        // best distance as it was, so a man farther off with a free way can still go.
        if (!IsWayFree(Defenders(), place, {ladder.Top().x, place.y, ladder.Top().z})) continue;
        chosen = man;
        least = away;
    }
    if (!chosen) return;
    chosen->m_vGeneratorPos = ladder.Top();
    chosen->m_bFallsBack = true;
    party.emplace_back(chosen);
}

}  // namespace brakken
