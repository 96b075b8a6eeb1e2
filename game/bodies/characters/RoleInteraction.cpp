// Button K uses what is in front of him, or beside him. The same search runs for the player in every frame, only to
// write on the button what it would do.
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/text/Format.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Sight.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/Searched.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>

namespace brakken {

bool Role::TryUse(Usable& thing, bool probeOnly) {
    const std::optional<UseOffer> offer = thing.OfferUse(*this);
    if (!offer) return false;
    if (IsLocalPlayer() && !offer->m_sText.empty()) {
        m_bHasFound = true;
        News::PlayerCanUse(&*offer);
    }
    if (!probeOnly && !LoseControl()) thing.Use(*this);
    return true;
}

void Role::UseNearby(Nearby kind, bool probeOnly) {
    if (m_bHasFound) return;
    if (Usable* thing = NearestOf(kind, *this)) TryUse(*thing, probeOnly);
}

void Role::OnTouchDownK() {
    if (!m_pTouchDownKClock.IsOver() || LoseInteractive()) return;
    m_pTouchDownKClock.Restart();
    m_pDesireInteractiveItem.Clear();  // what he was kept from taking
    InteractiveCheck(false);
    if (IsLocalPlayer()) {
        for (Nearby kind : {Nearby::Talk, Nearby::MapPlace, Nearby::Building}) UseNearby(kind, false);
    }
    for (Nearby kind : {Nearby::Item, Nearby::Mount, Nearby::Prop, Nearby::Seat}) UseNearby(kind, false);
}

void Role::OnTouchDownPickAllOrCell() {
    if (LoseInteractive()) return;
    if (Searched* box = IsLocalPlayer() ? Searched::Opened() : nullptr) return Searched::Take(*this, *box, nullptr);
    InteractiveCheck(false);
    for (Nearby kind : {Nearby::Item, Nearby::Prop}) UseNearby(kind, false);
}

void Role::ProbeNearest() {
    if (GameManager::Instance->m_bCombat) return UseNearby(Nearby::Mount, true);  // his horse, right beside him
    for (Nearby kind :
         {Nearby::Talk, Nearby::MapPlace, Nearby::Building, Nearby::Item, Nearby::Mount, Nearby::Prop, Nearby::Seat}) {
        UseNearby(kind, true);
    }
}

namespace {

// What lies behind the parts of his own mount.
RayHit LookPast(const Object& mount, const RayHit& part, const Vec3& way, float reach, LayerMask layers) {
    constexpr float kOn = 0.1f;
    RayHit hit = part;
    while (hit && &hit.m_pCollider->TopObject() == &mount) {
        reach -= hit.m_fDistance + kOn;
        if (reach <= 0) return {};
        hit = Physics::Raycast(hit.m_vPoint + Normalized(way) * kOn, way, reach, layers);
    }
    return hit;
}

}  // namespace

void Role::InteractiveCheck(bool probeOnly) {
    constexpr float kReach = 2.5f;
    Vec3 origin = EyeOf(*this);
    float reach = kReach;
    if (IsLocalPlayer()) {
        m_bHasFound = false;
        News::PlayerCanUse(nullptr);
        if (!m_bIsClimb) {  // past his head: floors and walls that the camera looks through aren't meant
            const Vec3& camera = CameraManager::Instance()->PosCache();
            const Vec3 ahead = Normalized(m_vLookAtPos - camera);
            const float behind = std::max(glm::dot(origin - camera, ahead), 0.0f);
            reach += glm::distance(camera, origin) - behind;
            origin = camera + ahead * behind;
        }
    }
    if (IsLocalPlayer() || !probeOnly) {
        m_iInteractiveLayerMask = StaticInfo::SeatVehicleItemLadderWholeBodyPropLayerMask;
    }
    const Vec3 way = m_vLookAtPos - origin;
    const auto tryUse = [this, probeOnly](const RayHit& seen) {
        std::vector<Usable*> things;
        if (seen) seen.m_pCollider->TopObject().GetComponents(things);
        return std::ranges::any_of(things, [&](Usable* thing) { return TryUse(*thing, probeOnly); });
    };
    const RayHit hit = Physics::Raycast(origin, way, reach, m_iInteractiveLayerMask);
    const auto* mount = dynamic_cast<const Component*>(m_pDrivable.Get());
    if (!tryUse(hit) && hit && mount && &hit.m_pCollider->TopObject() == &mount->GetObject()) {
        tryUse(LookPast(mount->GetObject(), hit, way, reach, m_iInteractiveLayerMask));
    }
    const bool isLadder = hit && StaticInfo::LadderLayerMask.Has(hit.m_pCollider->GetObject().Layer());
    ClimbCheck(isLadder && !m_bIsCrouch && !m_pDrivable ? &hit : nullptr);
}

// A mate in front of whoever holds a medicine. In peace that goes for the party: with others one wants to talk.
std::optional<UseOffer> Character::OfferUse(const Role& user) {
    const Item* item = user.m_pAcitveItem.Get();
    const bool isMeant = GameManager::Instance->m_bCombat || IsMateAIOrIsLocalPlayer();
    if (this == &user || IsDie() || m_eTeam != user.m_eTeam || !isMeant || !item ||
        !HasRootItemType(item->m_iRootItemType, ERootItemType::Medicine) || !m_pInUseSlotUClock.IsOver()) {
        return std::nullopt;
    }
    const auto& settled = GameManager::Instance->m_pMatchSettleDataDict;
    const auto name = settled.find(m_iId);
    return UseOffer{Format(TextTable::Heal, name == settled.end() ? m_pInitialData->m_sName : name->second.m_sName)};
}

void Character::Use(Role& user) {
    user.m_pDesireInteractiveCharacter = this;
    user.OnTouchDownA();
    if (user.m_eChargeState != EChargeState::Start) user.m_pDesireInteractiveCharacter.Clear();  // he was too tired
}

// The horse that comes with a bell, a bridle or a post as a knight. If one of its kind waits here already, it is that
// one: he fell from it, or was somebody else a moment ago.
void Role::LoadDrive(ECharacterType mount) {
    constexpr float kBeside = 3;
    Match& match = *Match::Instance();
    for (AnimalDrivable* waiting : match.m_pAllAnimalDrivableDict[Team::None]) {
        const bool isHis = waiting->m_eCharacterType == mount && waiting->IsUsable();
        if (isHis && glm::distance(waiting->LocalPosCache(), LocalPosCache()) < kBeside) {
            return waiting->DriverEnter(*this, false);
        }
    }
    Character* animal = match.CreateCharacter({NextUnitId(), mount, m_eTeam, LocalPosCache(), LocalQuaternionCache()});
    auto* drivable = dynamic_cast<IDrivable*>(animal);
    if (drivable && drivable->IsUsable()) drivable->DriverEnter(*this, true);
}

}  // namespace brakken
