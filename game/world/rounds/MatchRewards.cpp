// What a match gives for a video that was watched to its end.
#include "engine/scene/Time.h"
#include "engine/text/Format.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/save/CoolDowns.h"
#include "game/base/save/NewGame.h"
#include "game/base/save/PersistManager.h"
#include "game/base/services/Ads.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/MenuTexts.h"
#include "game/world/rounds/Register.h"
#include "game/world/rounds/Round.h"

namespace brakken {

namespace {

// The wait for the next video starts before the player is looked for, so it runs even when there
// is nobody to heal.
void Heal() {
    SetCoolDown("ADHealth", AdManager::kCoolDown);
    const Match* match = Match::Instance();
    Character* player = match ? match->FindCharacter(StaticInfo::PlayerId) : nullptr;
    if (!player) return;
    player->m_pCurrentData.SetHealth(player->MaxHealth());
    News::PlayerChanged();
    News::Tell(TextTable::HealthRefilled);
}

// Health is set to the stored amount, not raised by it; someone already dead, or an amount of 0,
// changes nothing.
void GiveLastBreath() {
    Role* player = Player();
    const float health = AdManager::Instance()->m_fHealthLifeTime;
    if (!player || player->IsDie() || health <= 0) return;
    player->m_pCurrentData.SetHealth(health);
    News::PlayerChanged();
}

// Time runs on and the question closes even when there is no round to revive anybody in.
void ReviveAll() {
    if (Round* round = Round::Instance()) round->ReviveAll();
    Time::SetScale(1);
    News::EndQuestion();
}

void GiveWeapon(Role& player) {
    const EItemType weapon = DrawMeleeWeapon();
    // The weapon is drawn first because the room needed depends on which one it is.
    if (!HasRoomFor(player.m_pBackPackDataList, weapon)) return News::Tell(TextTable::NotEnoughSpace);
    AddToList(player.m_pBackPackDataList, weapon, 1);
    PersistManager::Instance()->SaveAll(false);  // he has paid for it
    News::Tell(Format(TextTable::PrizeWon, RecordOf(weapon).m_sName));
    News::PlayerChanged();
}

Routine ArmAnew() {
    co_await Seconds(0.1f);
    // Looked up only after the wait, since he may be gone by then.
    Role* player = Player();
    if (!player) co_return;
    if (!GameManager::Instance->IsCustomBattle()) {
        GiveWeapon(*player);  // his things are his own
        co_return;
    }
    // The type has to be set before the default items load and cleared after. No wait lies in
    // between, so no other routine gets a turn while it is set.
    AdManager::Instance()->m_eRewardType = AdRewardType::NewItem;  // his equipment asks for it
    if (player->m_pAcitveItem) player->m_pAcitveItem->SetToInactive();
    player->UnLoadAllItem();
    player->LoadAllDefaultItem();
    News::PlayerChanged();
    AdManager::Instance()->m_eRewardType = AdRewardType::None;
}

// The wait for the next video starts in any case, but arming needs a match.
void GiveNewItem() {
    SetCoolDown("NewItemTime", AdManager::kCoolDown);
    if (Match::Instance()) AdManager::Instance()->Launch(ArmAnew());
}

}  // namespace

// The functions above are local to this place, so they are reached only through these entries.
void RegisterMatchRewards() {
    RegisterReward(AdRewardType::ADHealth, Heal);
    RegisterReward(AdRewardType::HealthLifeTime, GiveLastBreath);
    RegisterReward(AdRewardType::ReviveAll, ReviveAll);
    RegisterReward(AdRewardType::NewItem, GiveNewItem);
}

}  // namespace brakken
