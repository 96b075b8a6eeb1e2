// A match while it runs, and its end.
#include "game/world/rounds/Round.h"

#include "engine/input/Input.h"
#include "engine/navigation/Navigation.h"
#include "engine/platform/Log.h"
#include "engine/render/Sky.h"
#include "engine/scene/Random.h"
#include "game/base/core/Clock.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/base/services/Ads.h"
#include "game/base/services/ServiceSettings.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/ItemGenerator.h"
#include "game/kinds/driving/VehicleGenerator.h"
#include "game/kinds/places/Points.h"
#include "game/kinds/places/Register.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/world/campaign/Income.h"
#include "game/world/rounds/MatchSave.h"

#include <algorithm>

namespace brakken {

namespace {

// It also sets the pace at which a wave arrives: Update divides by half of it, so both uses change
// together.
constexpr int kRoundCheckPeriod = 280;  // frames
constexpr int kNeverThinks = 99999;

// Phones end the game while a film plays over the result. Whoever comes back has fought this battle, also when all the
// rest can't be saved now: his experience and coins are kept already.
void KeepOutcome() {
    // A custom battle leaves nothing in the prefs.
    if (!GameManager::Instance->IsCustomBattle()) PersistManager::Instance()->WriteToPrefs();
}

// Large battles may search more ways in a frame.
int SearchSteps(size_t characters) {
    // Below 100 characters the number is fixed; from there it grows with them up to a ceiling. 100
    // characters give 250 steps, 300 give 550, and 600 or more give 1000.
    if (characters < 100) return 100;
    return static_cast<int>(100 + 900 * std::min(1.0f, static_cast<float>(characters) / 600));
}

}  // namespace

void Round::OnCreate() {
    Match::OnCreate();
    // A second Round in the scene goes no further: it must not empty the sets or take over the
    // save hook of the one that runs.
    if (!IsInstance()) return;
    ItemGenerator::m_pSingletonItemHashSet.clear();
    VehicleGenerator::m_pSingletonVehicleHashSet.clear();
    PersistManager::m_pWriteMatch = WriteMatch;
    News::MatchAppears();

    GameManager& game = *GameManager::Instance;
    game.m_bChallengeBoss = game.m_bChallengeBossTemp;
    // The temporary flag is used up here, so it holds for one match and not for the next.
    game.m_bChallengeBossTemp = false;
}

void Round::OnFirstFrame() {
    GameManager& game = *GameManager::Instance;
    game.m_pPointSaveClock->Restart();
    game.m_pAutoSaveClock->Restart();
    game.m_pMatchSettleDataDict.clear();
    StaticInfo::FOV = IsOnLargeMap() ? 40.0f : 60.0f;
    StaticInfo::StatetInfoImageDistance = IsOnLargeMap() ? 7.5f : 5.0f;

    // The scene is filled while the state is not yet Start. Until then Update only lets fighters
    // arrive; the round check, saving and income wait.
    MatchReady();
    m_eMatchState = EMatchState::Start;
    size_t characters = 0;
    for (const auto& team : m_pAllCharacterDict) characters += team.size();
    // Counted after MatchReady, so those it has put on the field are in the sum; those in reserve
    // are not.
    Navigation::SetSearchSteps(SearchSteps(characters));
    if (!ServiceSettings::Get().m_bIsInternetReachable) {
        Launch(NetworkError(static_cast<float>(Random::Range(120, 200))));
    }
}

void Round::OnDestroy() {
    // Only the running match takes the hook away; a duplicate that is destroyed leaves it in
    // place.
    if (IsInstance()) PersistManager::m_pWriteMatch = nullptr;
    SingletonComponent::OnDestroy();
}

void Round::Update() {
    // Arrivals don't depend on the match state. The number for this frame is fixed before the
    // loop: a wave of 300 brings 300 / 140 + 1 = 3 at first, then 2 a frame from 279 men, and 1
    // from 139. All are there after 216 frames, within the 280 of a check.
    for (Side* side : {&m_SideA, &m_SideB}) {
        // All are there before the next check of the round, and those who were told of also when that was the last.
        for (size_t left = side->m_pArriving.size() / (kRoundCheckPeriod / 2) + 1;
             left > 0 && !side->m_pArriving.empty(); --left) {
            // Taken from the back, which is cheap in a vector; SpawnWave puts the wave in order
            // with that in mind.
            SpawnOne(*side, side->m_pArriving.back());
            side->m_pArriving.pop_back();
        }
    }
    if (m_eMatchState != EMatchState::Start) return;
    m_Clocks.Fire();
    RoundCheck();
    TickPlaces();
    SaveNowAndThen();
    m_fFPS = 1 / Time::Smoothed();
    if (!IsOnLargeMap()) return;
    ShowCalendar();
    if (GameManager::Instance->m_fIncomeExpenditureDate <= FrameTime::m_fPlayedTime) SettleIncome();
}

void Round::RoundCheck() {
    // Both sides are counted in one frame out of 280 and only in combat, so a side may stand empty
    // for a while before it counts as beaten.
    if (!GameManager::Instance->m_bCombat || FrameTime::m_iTimeframeCount % kRoundCheckPeriod != 0) return;
    const size_t aliveA = m_pAllCharacterDict[Team::TeamA].size();
    const size_t aliveB = m_pAllCharacterDict[Team::TeamB].size();
    // A player who is about to get up again keeps side A in the match, even with nobody else on
    // the field.
    const bool playerReturns = m_pFallenPlayer && m_pFallenPlayer->IsReturning();
    // Nobody alive is not enough, the reserve must be empty too. Side B is looked at first: if
    // both are gone in the same check, side A wins.
    if (aliveB == 0 && m_SideB.m_pReserveList.empty()) {
        OnBeaten(Team::TeamB, Team::TeamA);
    } else if (aliveA == 0 && m_SideA.m_pReserveList.empty() && !playerReturns) {
        OnBeaten(Team::TeamA, Team::TeamB);
    }
    Reinforce(m_SideA, aliveA, TextTable::OurReinforcements);
    Reinforce(m_SideB, aliveB, TextTable::EnemyReinforcements);
}

void Round::OnBeaten(Team loser, Team winner) {
    // The round ends at once unless the player's own side lost outside a custom battle. In that
    // case the state stays Start while the question is open, and refusing it is what calls
    // RoundEnd.
    if (GameManager::Instance->IsCustomBattle() || m_ePlayerTeam != loser) return RoundEnd(winner);
    News::Ask(
        TextTable::ReviveForAd, [] { AdManager::Instance()->ShowRewardedAd(AdRewardType::ReviveAll); },
        [this, winner] { RoundEnd(winner); });
}

void Round::Reinforce(Side& side, size_t alive, std::string_view message) {
    // The wave fits the limit because of this threshold. With a limit of 100 it comes at 49 alive
    // or fewer and brings at most 51.
    if (side.m_pReserveList.empty() || alive >= static_cast<size_t>(StaticInfo::MaxPlayerCount / 2)) return;
    SpawnWave(side);
    News::Tell(message);
}

void Round::RoundEnd(Team winner) {
    // An open question goes away even when the round has ended already. Everything below the next
    // line runs once a match, so several paths may call this.
    News::EndQuestion();
    if (m_eMatchState != EMatchState::Start) return;
    TurnDogsBack();
    News::MatchEnds(winner);
    m_eWinner = winner;
    for (const auto& team : m_pAllCharacterDict) {
        for (Character* character : team) {
            // Thinking, the running behaviour, the goal and the movement are each stopped, and the
            // mount on its own account, or it would carry a halted rider on.
            character->m_iAITick = kNeverThinks;
            character->m_bIsBehaviorRunning = false;
            character->m_pCalculateMovePos = nullptr;  // where the last task led him
            character->StopMove();
            if (IDrivable* mount = character->m_pDrivable.Get()) mount->StopMove();
        }
    }
    m_eMatchState = EMatchState::RoundEnd;  // from now on nobody can be told to stop
    KeepOutcome();
}

Routine Round::DelayRoundEnd(Team winner, float seconds) {
    co_await Seconds(seconds);
    // If the match has ended during the wait, RoundEnd finds another state than Start and leaves
    // the winner as he is.
    RoundEnd(winner);
}

// Half of all matches without network come to this.
Routine Round::NetworkError(float seconds) {
    co_await Seconds(seconds);
    if (Random::Range(0, 2) == 0) co_return;
    // Either answer quits the game.
    News::Ask(TextTable::NoNetwork, Input::Quit, Input::Quit);
}

// Phones end games that nobody looks at, and players leave when they like: what was dug or picked up since is kept.
void Round::SaveNowAndThen() {
    const GameManager& game = *GameManager::Instance;
    // Nothing is saved in the middle of a fight or without a player.
    if (game.m_bCombat || !HasPlayer()) return;
    // Who leaves without a saved game has just deleted it.
    const bool isLast = Input::WantsToQuit();
    if (!(isLast ? PersistManager::HasSaveData() : game.m_pAutoSaveClock->CheckFire())) return;
    game.m_pAutoSaveClock->Restart();  // also when it can't be saved now
    PersistManager::Instance()->SaveAll(false, isLast);
}

void Round::ShowCalendar() {
    const Sky* sky = Sky::Current();
    // The shown day begins at -1, so the day on which the match starts is told as well. After that
    // each change is told once.
    if (!sky || sky->m_iDay == m_iShownSkyDay) return;
    m_iShownSkyDay = sky->m_iDay;
    News::NewDay(*sky);
}

int Round::CountFighters(Team team) const {
    // For every team but TeamA the waiting and arriving ones are those of side B, while the living
    // are counted for the team asked about.
    const Side& side = team == Team::TeamA ? m_SideA : m_SideB;
    return static_cast<int>(m_pAllCharacterDict[team].size() + side.m_pReserveList.size() + side.m_pArriving.size());
}

// What he fell with, and not what he comes with.
static void HoldAgain(Role& player, int slot) {
    const auto isThere = [slot](const StackItem& stack) { return stack.m_iIndex == slot && !stack.IsEmpty(); };
    const Item* item = player.m_pAcitveItem.Get();
    const bool holdsIt = item && item->m_pStackItem && item->m_pStackItem->m_iIndex == slot;
    // Nothing is switched when he holds the thing already or when the slot has nothing in it; a
    // switch would then put away what he has in hand.
    if (holdsIt || std::ranges::none_of(player.m_pBackPackDataList, isThere)) return;
    player.m_iDesireSlotIndex = slot;
    if (item) player.SwitchItem();  // away with it
    player.SwitchItem();
}

void Round::RemoveSelectedRole() {
    if (m_pPlayer) {
        EndDogMagic(*m_pPlayer.Get());
        // Copied before the base class removes him, because ReviveAll gives these things to the
        // new character.
        m_pFallenBackpack = CarriedBy(*m_pPlayer.Get());
    }
    Match::RemoveSelectedRole();
}

void Round::ReviveAll() {
    if (m_pFallenPlayer) {
        const auto record = PersistManager::Instance()->FindPlayerPersist();
        // The old body and the slot are read before CreateCharacter, since after it m_pPlayer is
        // the new man. The old body is collected only once he stands there.
        Role* fallen = m_pPlayer.Get();
        const int slot = m_iFallenSlot;
        Character* player = CreateCharacter({record->m_iId, record->m_eCharacterType, Team::TeamA, m_vFallenPos,
                                             m_qFallenRot, &m_pFallenBackpack, record});
        player->m_pCurrentData.m_fHealth = player->MaxHealth();
        News::PlayerChanged(PlayerNews::Health);
        if (fallen) fallen->Collect();
        HoldAgain(*m_pPlayer.Get(), slot);
    }
    News::PlayerChanged();
}

void Round::Revive(int id, ECharacterType type, Team team, const Quat& rotation) {
    // Beside a mate; the points are far behind by now.
    NextPoint(m_SideA);
    Vec3 position = NextPoint(m_SideA).LocalPosCache();
    // The point serves only when nobody of TeamA is left on the field. Otherwise the place is that
    // of the first in its list.
    const auto& mates = m_pAllCharacterDict[Team::TeamA];
    if (!mates.empty()) position = mates.front()->LocalPosCache();
    CreateCharacter({.m_iId = id,
                     .m_eType = type,
                     .m_eTeam = team,
                     .m_vPosition = position,
                     .m_qRotation = rotation,
                     .m_bRevive = true});
}

void Round::PlayerTeamMagAmmoRecover() {
    for (Character* character : m_pAllCharacterDict[m_ePlayerTeam]) {
        if (Role* role = Object::As<Role>(character)) {
            MagAmmoRecover(*role);
        } else {
            Log::Error("pRole null");
        }
    }
}

void Round::MagAmmoRecover(Role& role) {
    if (role.IsDie()) return;
    for (const StackItem& slot : role.m_pBackPackDataList) {
        const auto [rounds, loaded] = LoadedRounds(slot);
        if (loaded > 0) AddToList(role.m_pBackPackDataList, rounds, loaded);
    }
}

Routine Round::KillCharacterDelay(LivingRef<Character> character, float seconds) {
    if (character) character->m_bCreateForPool = true;
    co_await Seconds(seconds);
    // Asked again after the wait, as the character may be gone by then. He is not removed here:
    // his health drops to zero and the rest follows from that.
    if (character) character->m_pCurrentData.m_fHealth = 0;
}

}  // namespace brakken
