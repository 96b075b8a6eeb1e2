// The first foe teaches to strike, the next one not to be struck. Whoever does it unasked sees nothing of this.
#include "engine/ui/Button.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/bodies/characters/Duel.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/player/quests/HandClickImage.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestSteps.h"
#include "game/player/quests/Register.h"
#include "game/player/ui/InGamePanel.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/text/StoryTexts.h"

namespace brakken {

namespace {

bool HoldsBlade(const Role& player) {
    const Item* item = player.m_pAcitveItem.Get();
    return item && HasRootItemType(item->m_pInitialData->m_iRootItemType, ERootItemType::Melee);
}

// A line in place of the quest's, and the button that the hand shows.
struct Lesson {
    std::string_view m_sWords;
    Transform* m_pButton = nullptr;
};

class FirstFoes : public NewsListener {
public:
    void MatchBegins() override {
        m_bHasStruck = m_bHasWardedOff = false;
        m_fTaught = m_fWaited = 0;
        m_fSinceBlow = kFlight;
    }
    void PlayerHits(float) override {
        if (m_bHasStruck || m_fSinceBlow >= kFlight) return;  // his horse also runs people down
        m_bHasStruck = true;
        m_fTaught = 0;
    }

    void Teach(Quest& quest) {
        constexpr float kTriesHimself = 1.5f, kPatience = 15;  // seconds
        const Role* player = Player();
        const Character* foe = player ? Match::Instance()->GetNearestCharacter(*Player(), false) : nullptr;
        const bool strikes = player && player->m_eChargeState != EChargeState::End;
        m_fSinceBlow = strikes ? 0 : m_fSinceBlow + FrameTime::m_fDeltaTime;
        const bool isFree = foe && !player->IsDie() && GameManager::Instance->m_bCombat && m_fTaught < kPatience;
        // An arrow from afar has not taught him to draw his blade in the melee.
        const bool canStrike = isFree && m_bHasStruck && HoldsBlade(*player);
        const Lesson lesson = !isFree ? Lesson() : canStrike ? WardOff(*player, *foe) : Strike(*player, *foe);
        m_fWaited = lesson.m_sWords.empty() ? 0 : m_fWaited + FrameTime::m_fDeltaTime;
        const bool isTold = m_fWaited > kTriesHimself;
        if (isTold) m_fTaught += FrameTime::m_fDeltaTime;
        if (isTold && lesson.m_pButton) HandClickImage::SetTarge(lesson.m_pButton);
        const std::string_view words = isTold ? lesson.m_sWords : quest.m_sName;
        if (quest.m_sQuestText != words) quest.SetQuestText(words);
    }

private:
    Lesson Strike(const Role& player, const Character& foe) const {
        constexpr float kArm = 2.8f, kBowShot = 25;  // metres
        const InGamePanel& hud = *InGamePanel::Instance();
        const float distance = glm::distance(player.LocalPosCache(), foe.LocalPosCache());
        const bool isBlade = HoldsBlade(player);
        if (distance > (isBlade || !player.m_pAcitveItem || m_bHasStruck ? kArm : kBowShot)) return {};
        if (isBlade) return {TextTable::StrikeLesson, ShownButton(hud.m_pButtonA)};
        if (distance > kArm) return {TextTable::ShootLesson, ShownButton(hud.m_pButtonA)};
        const auto blade = static_cast<size_t>(SlotOfBlade(player));
        if (blade >= hud.m_pButtonSlotList.size()) return {};
        return {TextTable::DrawLesson, ShownButton(hud.m_pButtonSlotList[blade])};
    }

    // The hand shows the moment: his arm goes up.
    Lesson WardOff(const Role& player, const Character& foe) {
        constexpr float kNear = 3.5f;
        const InGamePanel& hud = *InGamePanel::Instance();
        const bool hasShield = ShownButton(hud.m_pButtonB);
        const Ref<SmartButton>& button = hasShield ? hud.m_pButtonB : hud.m_pButtonC;
        m_bHasWardedOff |= button && button->IsHeld();
        const bool canRoll = !player.m_pDrivable && HoldsBlade(player);
        const bool isNear = glm::distance(player.LocalPosCache(), foe.LocalPosCache()) < kNear;
        if (m_bHasWardedOff || !isNear || !(hasShield || canRoll)) return {};
        return {hasShield ? TextTable::BlockLesson : TextTable::RollLesson,
                DrawsBack(foe) ? ShownButton(button) : nullptr};
    }

    static constexpr float kFlight = 2;  // seconds, of an arrow
    bool m_bHasStruck = false, m_bHasWardedOff = false;
    float m_fSinceBlow = kFlight;
    float m_fWaited = 0, m_fTaught = 0;  // seconds for which a lesson was due, and told
};

FirstFoes& TheFirstFoes() {
    static FirstFoes foes;
    return foes;
}

EQuestState TeachToFight(Quest& quest) {
    TheFirstFoes().Teach(quest);
    return EQuestState::Running;
}

}  // namespace

void RegisterFirstFoes() {
    TheFirstFoes();  // it listens from now on
    RegisterQuestCondition("TeachToFight", TeachToFight);
}

}  // namespace brakken
