/*
 * Keeps a quest waiting while the player has under 40 coins, is out of combat and carries no goods
 * to sell besides those kept. Until then the hand points at a coin offer on the screen or, where
 * there is none, at the next step of a sale. The registered condition runs the same check with
 * nothing kept and never completes.
 */
#include "game/player/quests/EmptyPurse.h"

#include "engine/scene/Transform.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/match/Player.h"
#include "game/player/quests/Guide.h"
#include "game/player/quests/HandClickImage.h"
#include "game/player/quests/Peddling.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestClicks.h"
#include "game/player/quests/QuestConditions.h"
#include "game/player/quests/QuestSteps.h"
#include "game/player/quests/Register.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/text/MenuTexts.h"

namespace brakken {

bool FillsPurseFirst(Quest& quest, const std::vector<StackItem>& kept) {
    constexpr int kLeast = 40;  // coins for which there is something to buy anywhere
    const bool isEmpty = PlayerProfile::Instance().GetCoin() < kLeast && !GameManager::Instance->m_bCombat &&
                         Player() && !CarriesGoods(kept);
    const bool isTold = quest.m_sQuestText == TextTable::NotEnoughCoins;
    // Set only when the state changes, so that the quest's own name returns once the purse
    // suffices and other texts stay untouched.
    if (isEmpty != isTold) quest.SetQuestText(isEmpty ? TextTable::NotEnoughCoins : std::string_view(quest.m_sName));
    if (!isEmpty) return false;
    Ref<Transform>& offer = Guide::Now().m_pCoinOffer;
    const bool isHudShown = UIManager::Instance()->ActiveUICount() == 0;
    if (isHudShown && IsRefreshFrame(quest)) offer = FindButton("ADCoinText");
    if (offer) {
        // Under an open panel the offer stays remembered, but the hand goes.
        HandClickImage::SetTarge(isHudShown ? offer.Get() : nullptr);
        return true;
    }
    const Step sale = StepToSell(kept);  // what he can do without
    if (IsRefreshFrame(quest)) quest.SetTargetUnit(sale.m_pTarget);
    HandClickImage::SetTarge(sale.m_pButton);
    return true;
}

namespace {
EQuestState FillPurse(Quest& quest) {
    FillsPurseFirst(quest);
    return EQuestState::Running;
}
}  // namespace

void RegisterEmptyPurse() {
    RegisterQuestCondition("FillPurse", FillPurse);
}

}  // namespace brakken
