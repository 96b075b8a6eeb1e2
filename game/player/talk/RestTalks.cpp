// Sleep, in one's own bed or at an inn, and what talks do to minds.
#include "engine/behavior/BehaviorTree.h"
#include "engine/render/Sky.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/Register.h"
#include "game/player/talk/TalkActions.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"
#include "game/world/rounds/MatchSave.h"

#include <algorithm>
#include <charconv>

namespace brakken {

namespace {

// Sleep.
void WakeAtTen() {
    // Handed to ReloadWorld as a callback, not called by BedSleep itself.
    Sky::SkipTo(10);
}
void BedSleep() {
    PersistManager& saved = *PersistManager::Instance();
    // A record may have no role in the world at the moment; then the health in the record alone is
    // set back to its table value.
    for (const auto& [record, role] : RolesOfRecord()) {
        const CharacterInitial& initial = RecordOf(record->m_eCharacterType);
        if (!role) {
            record->Hl = initial.m_fHealth;
            continue;
        }
        CharacterData& data = role->m_pCurrentData;
        // At least 1, so that nobody wakes up with no health.
        data.m_fHealth = std::max(role->MaxHealth(), 1.0f);
        data.m_fMana = role->MaxMana();
        data.m_fHunger = initial.m_fHunger;
        data.m_fThirst = initial.m_fThirst;
    }
    // Saved after everybody is restored and before the reload is launched, so that the save
    // already holds the night's rest.
    saved.SaveAll(true);
    GameManager& game = *GameManager::Instance;
    game.Launch(game.ReloadWorld(1, WakeAtTen));
}
constexpr int kNight = 10;  // coins
// The price is taken before BedSleep, whose save then includes the payment. Exactly 10 coins are
// enough; without a player nothing is charged.
void Landlord() {
    PlayerProfile& profile = PlayerProfile::Instance();
    if (!Player()) return;
    if (profile.GetCoin() < kNight) return News::Tell(TextTable::NotEnoughCoins);
    profile.AddCoins(-kNight);
    BedSleep();
}
void SaveGame() {
    PersistManager::Instance()->SaveAll(true);
}

// Minds.
using Variable = std::vector<std::string>;  // name and value, or nothing

// Fewer than two words give the tree no variable, and words after the second are ignored.
void SetMind(Character& character, const std::string& tree, const Variable& variable = {}) {
    if (!character.m_pBehaviourTree) return;
    BehaviorTree::Variables variables;
    if (variable.size() >= 2) {
        const std::string& text = variable[1];
        int number = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        // A number only if the whole text is one: "12" goes in as the number 12, while "12a", an
        // empty text or a number too large for an int stays text.
        const bool isNumber = error == std::errc() && end == text.data() + text.size();
        variables.emplace(variable[0], isNumber ? TreeVariable(number) : TreeVariable(text));
    }
    character.m_pBehaviourTree->SetTree("BehaviorTree/" + tree, std::move(variables));
}
void GiveTree(const std::string& tree) {
    // The partner may be gone by now; then nothing happens.
    if (Role* role = DialogueManager::Instance()->m_pTalkRole.Get()) SetMind(*role, tree);
}
void GiveTypeTree(ECharacterType type, const std::string& tree, const Variable& variable) {
    if (Character* character = Match::Instance()->FindCharacter(type)) SetMind(*character, tree, variable);
}
void GiveTeamTree(bool mates, const std::string& tree, const Variable& variable) {
    Match& match = *Match::Instance();
    // The two sides differ only in the flag: with mates it asks for the player's own team, without
    // for the others.
    const auto team = match.RefreshUsableCharacterList(match.m_ePlayerTeam, mates, false);
    for (Character* character : team) SetMind(*character, tree, variable);
}
void ResetTeamTree(bool mates) {
    Match& match = *Match::Instance();
    match.RefreshUsableCharacterList(match.m_ePlayerTeam, mates, false);
}
void PlayEmotion(int index) {
    Role* role = DialogueManager::Instance()->m_pTalkRole.Get();
    if (!role) return;
    // Set before the call, so that the index is in place when OnTouchDownM runs.
    role->m_iEmotionIndex = index;
    role->OnTouchDownM();
}

}  // namespace

void RegisterRestTalks() {
    // The parameter types of each function decide which words a talk has to write behind the name.
    RegisterTalkAction("BedSleep", BedSleep);
    RegisterTalkAction("Landlord", Landlord);
    RegisterTalkAction("SaveGame", SaveGame);
    RegisterTalkAction("AI", GiveTree);
    RegisterTalkAction("CharacterTypeAI", GiveTypeTree);
    RegisterTalkAction("TeamAI", GiveTeamTree);
    RegisterTalkAction("TeamAIReset", ResetTeamTree);
    RegisterTalkAction("E", PlayEmotion);
}

}  // namespace brakken
