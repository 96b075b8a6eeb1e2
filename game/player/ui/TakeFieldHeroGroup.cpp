/*
 * Swaps the player's role for one from a reserve, with a cooldown between swaps. The list of types
 * is copied from the save, and each place in it belongs to the button, image and text with the
 * same index. A press goes through OnTakeField to TakeField, which trades the types in the list,
 * replaces the role and redraws the buttons, while Update counts the cooldown down on the labels.
 */
#include "game/player/ui/TakeFieldHeroGroup.h"

#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/ItemUse.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>

namespace brakken {

void TakeFieldHeroGroup::Describe(Fields& f) {
    f("TakeFieldHeroSmartButtonList", &TakeFieldHeroGroup::m_pTakeFieldHeroSmartButtonList);
    f("TakeFieldHeroImageList", &TakeFieldHeroGroup::m_pTakeFieldHeroImageList);
    f("TakeFieldHeroTextList", &TakeFieldHeroGroup::m_pTakeFieldHeroTextList);
}

void TakeFieldHeroGroup::OnFirstFrame() {
    ShowLabels(TextTable::SendToField);
    UpdateData();
    RefreshUI();
}

void TakeFieldHeroGroup::UpdateData() {
    if (const PersistManager* persist = PersistManager::Instance()) {
        // A copy: the swaps in TakeField change this list and not the saved one.
        m_pHeroTypeList = persist->m_pTakeFieldHeroPersistList;
    }
}

// A place without a hero shows nothing.
void TakeFieldHeroGroup::RefreshUI() {
    for (size_t i = 0; i < m_pTakeFieldHeroSmartButtonList.size(); ++i) {
        // Heroes beyond the last button stay in the list but have no place on the screen.
        const bool isTaken = i < m_pHeroTypeList.size();
        m_pTakeFieldHeroSmartButtonList[i]->GetObject().SetActive(isTaken);
        if (!isTaken) continue;
        const CharacterInitial& hero = RecordOf(m_pHeroTypeList[i]);
        m_pTakeFieldHeroImageList.at(i)->SetPicture(
            UIManager::Instance()->GetCharacterSprite(hero.m_eAssetCharacterType));
    }
}

void TakeFieldHeroGroup::Update() {
    const int seconds = m_pCoolDownClock.IsOver() ? 0 : static_cast<int>(m_pCoolDownClock.Remaining());
    if (m_pCoolDownClock.CheckFire()) {
        // No countdown shows -1, so the first number of the next one is sure to be written.
        m_iShownSeconds = -1;
        ShowLabels(TextTable::SendToField);
    } else if (!m_pCoolDownClock.IsOver() && seconds != m_iShownSeconds) {
        // Whole seconds, cut off: 2.7 left reads "2s", and the text is set again only when that
        // number changes.
        m_iShownSeconds = seconds;
        ShowLabels(std::to_string(seconds) + "s");
    }
}

void TakeFieldHeroGroup::ShowLabels(std::string_view label) {
    for (const Ref<Text>& text : m_pTakeFieldHeroTextList) text->SetText(label);
}

void TakeFieldHeroGroup::OnTakeField(Object* button) {
    const auto words = SplitBy(button->Name(), "_");
    // "x_2" gives 2; a name without a number gives -1, which TakeField turns away.
    TakeField(words.size() > 1 ? ParseInt(words[1]).value_or(-1) : -1);
}

// Whoever leaves joins the end of the reserve, until the scene ends.
void TakeFieldHeroGroup::TakeField(int index) {
    if (!m_pCoolDownClock.IsOver()) {
        return News::Tell(Format(TextTable::CoolingDown, static_cast<int>(m_pCoolDownClock.Remaining())), 2, true);
    }
    const Match* match = Match::Instance();
    Role* player = Player();
    const bool isTaken = index >= 0 && index < static_cast<int>(m_pHeroTypeList.size());
    if (!player || player->IsDie() || !isTaken || !player->m_pLoseControlClock.IsOver()) return;
    // Only a call that passed all checks starts the cooldown.
    m_pCoolDownClock.Restart();
    EndDogMagic(*player);  // or a dog would join the reserve, and keep what lay aside for it
    // Asked again, because ending the magic may have put another role in the player's place.
    player = Player();
    const ECharacterType hero = m_pHeroTypeList[static_cast<size_t>(index)];
    // With A and B in reserve and C on the field, calling A gives A, B, C and then B, C. If a type
    // is there twice, the first one goes.
    m_pHeroTypeList.push_back(player->m_eCharacterType);
    m_pHeroTypeList.erase(std::ranges::find(m_pHeroTypeList, hero));
    ReplaceRole(*player, hero, match->m_ePlayerTeam);
    RefreshUI();
}

}  // namespace brakken
