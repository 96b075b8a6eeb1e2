/*
 * Runs a slot machine whose result is fixed before its reels stop. Opening the panel draws a pool
 * of prizes and gives every reel its own shuffled copy. OnSpin chooses one cell per reel and
 * starts a routine that stops them in turn, while each reel moves itself in Update. Once all stand
 * still, the middle row is read back, paid, and the wait for the next turn begins. The prize
 * chance lives as long as the panel, but the wait is kept in FrameTime and outlasts it.
 */
#include "game/player/menus/SlotMachine.h"

#include "engine/scene/Random.h"
#include "engine/scene/Templates.h"
#include "engine/sound/AudioSource.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/base/view/SoundManager.h"
#include "game/player/roster/HeroPanel.h"
#include "game/player/trade/Trader.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace brakken {

namespace {

constexpr float kCell = 200;          // from one to the next
constexpr float kMiddleRow = -kCell;  // the first stands above it
constexpr float kCoolDown = 28800;    // of played time
// Each turn without a prize adds a step: 0.5, 0.6 and so on, so after five misses the sixth turn
// is certain. Opening the panel anew starts over.
constexpr float kBaseChance = 0.5f, kChanceStep = 0.1f;
constexpr size_t kSureHeroes = 3;  // until the player has so many, every turn wins one
constexpr int kDraws = 20, kCoins = 1000;
constexpr float kShakeWidth = 10, kShakeFrequency = 20, kShakeTime = 2.5f;

std::vector<ECharacterType>& Heroes() {
    return PersistManager::Instance()->m_pHeroPersistList;
}

float ChanceAfterPrize() {
    return Heroes().size() < kSureHeroes ? 1 : kBaseChance;
}

bool IsOnReels(EItemType item) {
    return item != EItemType::ChupacabraPaw && item != EItemType::GermanShepherdPaw && item != EItemType::CrocodilePaw;
}

EItemType DrawItem() {
    // Depends on the order of the enum: whatever stands from AssassinArmor_Gray up to, but not
    // including, Battery can be drawn. An item added between them joins the reels unless IsOnReels
    // refuses it.
    constexpr int kFirst = static_cast<int>(EItemType::AssassinArmor_Gray), kEnd = static_cast<int>(EItemType::Battery);
    auto item = EItemType::None;
    do {
        item = static_cast<EItemType>(Random::Range(kFirst, kEnd));
    } while (!IsOnReels(item));
    return item;
}

StackUnitBase DrawEntry(const std::vector<HeroOffer>& heroes) {
    // Draws 0 to 9: 0 is coins, 1 to 4 an item and 5 to 9 a hero, that is one, four and five in
    // ten.
    const int kind = Random::Range(0, 10);
    if (kind == 0) return {kCoins, 1};
    if (kind <= 4) return {DrawItem(), 1, 1};
    return {Random::OneOf(heroes).m_eCharacterType, 1, 1};
}

// AddUnique keeps a hero won again from being listed twice. An item goes into the selected
// partner's backpack and needs one to be selected. Whatever is neither hero nor item is paid as
// coins.
void Pay(const StackUnitBase& prize) {
    if (prize.m_eKind == RewardKind::Character) {
        AddUnique(Heroes(), prize.m_eCharacterType);
    } else if (prize.m_eKind == RewardKind::Item) {
        if (StackList* backpack = Trader::GetSelectedPartnerBackPack()) AddToList(*backpack, prize.m_eItemType, 1);
    } else {
        PlayerProfile::Instance().AddCoins(prize.m_iCount);
    }
}

// The scene's music makes room for the machine.
void PlayMusic(bool plays) {
    for (BGM* music : World::FindAll<BGM>()) {
        AudioSource* source = music->GetObject().GetComponent<AudioSource>();
        if (source) plays ? source->Play() : source->Stop();
    }
}

}  // namespace

void ReelItem::Describe(Fields& f) {
    f("Icon", &ReelItem::m_pIcon);
}

void ReelItem::OnCreate() {
    m_pFlashBeatEffect = GetObject().AddComponent<FlashBeatEffect>();
    m_pFlashBeatEffect->Init(m_pIcon.Get());
}

void ReelItem::SetData(const StackUnitBase& entry) {
    // The cell owns its copy, so results read from a reel do not point into the panel's pool.
    m_pStackUnitBase = std::make_unique<StackUnitBase>(entry);
    m_pIcon->SetPicture(entry.GetIcon());
}

void Reel::Describe(Fields& f) {
    f("SpinSpeed", &Reel::m_fSpinSpeed);
    f("StopDuration", &Reel::m_fStopDuration);
}

void Reel::Fill(const RewardList& entries, const Object& cell) {
    RewardList shuffled = entries;
    // Swaps from the end down, each place with one at or before it, so every order is equally
    // likely. The given list stays untouched for the next reel.
    for (int i = static_cast<int>(shuffled.size()) - 1; i > 0; --i) {
        std::swap(shuffled[static_cast<size_t>(i)], shuffled[static_cast<size_t>(Random::Range(0, i + 1))]);
    }
    for (size_t i = 0; i < shuffled.size(); ++i) {
        ReelItem* item = World::Copy(cell, &GetTransform())->GetComponent<ReelItem>();
        // The first cell stands at 0, the next at -200, then -400. Its place in m_pReelItemList is
        // the index that StopWithResult takes, and it stays the same while the cells move.
        item->GetTransform().SetLocalPosition({0, -kCell * static_cast<float>(i), 0});
        item->SetData(shuffled[i]);
        m_pReelItemList.emplace_back(item);
    }
}

// What leaves the strip below comes in again above.
void Reel::Lower(float way) {
    const float length = kCell * static_cast<float>(m_pReelItemList.size());
    for (const Ref<ReelItem>& item : m_pReelItemList) {
        Vec3 place = item->GetTransform().LocalPosition();
        place.y -= way;
        // With 5 cells the strip is 1000 long and the lowest row is -800; a cell at -810 comes in
        // again at 190. The 0.01 keeps a cell that rests on the lowest row from jumping through
        // rounding. One length is added at most, which is why callers keep a step within one cell.
        if (place.y < kCell - length - 0.01f) place.y += length;
        item->GetTransform().SetLocalPosition(place);
    }
}

void Reel::Spin() {
    m_fStopMoved = m_fStopElapsed = 0;
    m_bSpinning = true;
    m_bStopping = false;
}

void Reel::StopWithResult(int index) {
    const float turn = kCell * static_cast<float>(m_pReelItemList.size());
    const float height = m_pReelItemList.at(static_cast<size_t>(index))->GetTransform().LocalPosition().y;
    const float way = height - kMiddleRow;
    // Two full turns and then the way down to the middle row. With 5 cells, one at 0 has 200 to
    // go, 2200 in all. One at -600 is already past, so its way of -400 becomes 600, 2600 in all.
    m_fStopDistance = 2 * turn + (way >= 0 ? way : turn + way);
    m_fStopMoved = m_fStopElapsed = 0;
    m_bStopping = true;
}

void Reel::Update() {
    if (!m_bSpinning) return;
    const float time = FrameTime::m_fDeltaTime;
    // A slow frame moves the strip by one cell at most, as Lower expects.
    if (!m_bStopping) return Lower(std::min(m_fSpinSpeed * time, kCell));
    m_fStopElapsed += time;
    const float left = 1 - Clamp01(m_fStopElapsed / m_fStopDuration);
    // Fast at first, then slower: at half the time 7/8 of the way is done, 1925 of 2200. The step
    // is what is still missing to that point, again capped at a cell.
    const float step = std::min(m_fStopDistance * (1 - left * left * left) - m_fStopMoved, kCell);
    m_fStopMoved += step;
    Lower(step);
    // The end goes by distance, not time. If capped steps fell behind, the reel catches up in
    // later frames before it stands.
    if (m_fStopMoved >= m_fStopDistance - 0.001f) StandStill();
}

// Each cell exactly on its row.
void Reel::StandStill() {
    m_bSpinning = m_bStopping = false;
    for (const Ref<ReelItem>& item : m_pReelItemList) {
        Vec3 place = item->GetTransform().LocalPosition();
        // Many small steps add up rounding errors; this removes them, so the next turn starts from
        // exact rows.
        place.y = std::round(place.y / kCell) * kCell;
        item->GetTransform().SetLocalPosition(place);
    }
    // Moves nothing, but applies the wrap once more to the rounded places.
    Lower(0);
}

ReelItem& Reel::Middle() const {
    const auto off = [](const Ref<ReelItem>& item) {
        return std::abs(item->GetTransform().LocalPosition().y - kMiddleRow);
    };
    // Takes the nearest cell, so it has an answer while the strip moves too. The reel must have at
    // least one cell.
    return **std::ranges::min_element(m_pReelItemList, {}, off);
}

const StackUnitBase& Reel::GetMiddleResult() const {
    return Middle().Entry();
}

void Reel::PlayMiddleItemEffect() {
    Middle().PlayWinEffect(1);
}

int Reel::GetIndexByPayload(const StackUnitBase& entry) const {
    // Compared by content, because each reel holds copies in its own order and the same prize has
    // a different index on each. An entry that is not found gives 0.
    const auto found =
        std::ranges::find_if(m_pReelItemList, [&](const auto& item) { return item->Entry().SameAs(&entry); });
    return found == m_pReelItemList.end() ? 0 : static_cast<int>(found - m_pReelItemList.begin());
}

void SlotMachine::Describe(Fields& f) {
    UIBase::Describe(f);
    f("ReelArray", &SlotMachine::m_pReelArray);
    f("SpinButton", &SlotMachine::m_pSpinButton);
    f("WinObjectArray", &SlotMachine::m_pWinObjectArray);
    f("MachineBody", &SlotMachine::m_pMachineBody);
    f("ClickText", &SlotMachine::m_pClickText);
    f("LoopAudioSource", &SlotMachine::m_pLoopAudioSource);
    f("OneShotAudioSource", &SlotMachine::m_pOneShotAudioSource);
    f("WinAudioSource", &SlotMachine::m_pWinAudioSource);
    f("StartAudioClip", &SlotMachine::m_pStartAudioClip);
    f("LoopAudioClip", &SlotMachine::m_pLoopAudioClip);
    f("EndAudioClip", &SlotMachine::m_pEndAudioClip);
}

void SlotMachine::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    UIManager::Instance()->HideSurface(PanelType::HeroPanel);
    UIManager::Instance()->ActiveAllBGPanel(false);
    SetText(m_pClickText, TextTable::Click);
    constexpr float kHighest = 712, kEdges = 32;  // three cells are all that a reel shows
    // Height beyond the three cells and the edges: a screen 1000 high leaves 256, one of 744 or
    // less leaves none.
    const float spare = std::max(Canvas::ScreenSize().y - kEdges - kHighest, 0.0f);
    m_pMachineBody->SetSizeDelta({m_pMachineBody->SizeDelta().x, -spare});
    // Chance and pool come before the reels, which are filled from the pool.
    m_fPrizeChance = ChanceAfterPrize();
    FillRewardPool();
    const Object* cell = Templates::Find("UI/Pieces/ReelItem");
    for (const Ref<Reel>& reel : m_pReelArray) reel->Fill(m_pRewardPool, *cell);
    m_pSpinButton->SetInteractable(true);
}

// Heroes that the player has stay away; of the others each stands there once, and coins as often as they are drawn.
void SlotMachine::FillRewardPool() {
    const std::vector<HeroOffer> heroes = HeroPanel::HeroHandle();
    for (int i = 0; i < kDraws; ++i) {
        const StackUnitBase entry = DrawEntry(heroes);
        const bool isOwned = entry.m_eKind == RewardKind::Character && Contains(Heroes(), entry.m_eCharacterType);
        const bool isThere =
            entry.m_eKind != RewardKind::Coin &&
            std::ranges::any_of(m_pRewardPool, [&](const auto& other) { return other.SameAs(&entry); });
        // Refused draws are not repeated, so the pool may end with fewer than 20 entries, or with
        // none if every draw was an owned hero.
        if (!isOwned && !isThere) m_pRewardPool.push_back(entry);
    }
}

// It is made anew at each opening, with other prizes.
void SlotMachine::DisablePanel() {
    UIBase::DisablePanel();
    // Undoes what InitArgs did to the background panels, and brings back the music that OnSpin
    // stopped.
    UIManager::Instance()->ActiveAllBGPanel(true);
    PlayMusic(true);
    World::Remove(&GetObject());
}

void SlotMachine::OnSpin() {
    // While the wait lasts no turn starts. Saying yes shows a video, whose reward sets the time to
    // 0 in RefillSlotMachine; the player then presses again.
    if (FrameTime::m_fSlotMachineCDTime > FrameTime::m_fPlayedTime) {
        return News::Ask(
            TextTable::DrawForAd,
            [] {
                AdManager::Instance()->ShowRewardedAd(AdRewardType::SlotMachineCDTime);
                News::EndQuestion();
            },
            News::EndQuestion);
    }
    // Leaves before music or button are touched; the reels would have no cells to stop on.
    if (m_pRewardPool.empty()) return;
    // The last win lights up after a delay. Stopping that routine first keeps it from lighting the
    // objects again after they are put out here.
    m_pWinEffectRoutine.Stop();
    m_pWinEffectRoutine = Launch(WinEffectRoutine(false, 0));
    PlayMusic(false);
    // Stays off until SpinRoutine has settled, so two turns cannot overlap.
    m_pSpinButton->SetInteractable(false);
    Launch(ShakeRoutine(kShakeTime));
    m_pOneShotAudioSource->PlayOneShot(m_pStartAudioClip);
    m_pLoopAudioSource->m_pClip = m_pLoopAudioClip;
    m_pLoopAudioSource->Play();
    for (const Ref<Reel>& reel : m_pReelArray) reel->Spin();
    Launch(SpinRoutine(ChooseCells(DrawPrize())));
}

// What this turn is to win for certain, or none; each turn without makes the next likelier.
const StackUnitBase* SlotMachine::DrawPrize() {
    if (Random::Value() >= m_fPrizeChance) {
        m_fPrizeChance += kChanceStep;
        return nullptr;
    }
    std::vector<const StackUnitBase*> prizes;
    for (const StackUnitBase& entry : m_pRewardPool) {
        // Heroes go first: other prizes are drawn only when the pool has no hero. The pointers
        // lead into m_pRewardPool, which is not changed while a turn runs.
        if (entry.m_eKind == RewardKind::Character) prizes.push_back(&entry);
    }
    if (prizes.empty()) {
        for (const StackUnitBase& entry : m_pRewardPool) prizes.push_back(&entry);
    }
    m_fPrizeChance = ChanceAfterPrize();
    return Random::OneOf(prizes);
}

std::vector<int> SlotMachine::ChooseCells(const StackUnitBase* prize) const {
    std::vector<int> cells;
    for (const Ref<Reel>& reel : m_pReelArray) {
        cells.push_back(prize ? reel->GetIndexByPayload(*prize) : Random::Range(0, reel->Count()));
    }
    const auto entry = [&](size_t i) { return &m_pReelArray[i]->At(cells[i]); };
    // A turn without a prize should not show one by chance, so the third reel goes one cell on.
    // The remainder brings the last cell back to the first: of 5 cells, 4 becomes 0.
    if (!prize && StackUnitBase::AllSame(entry(0), entry(1), entry(2)))
        cells[2] = (cells[2] + 1) % m_pReelArray[2]->Count();
    return cells;
}

// Takes the cells by value, since the routine goes on long after OnSpin has returned.
Routine SlotMachine::SpinRoutine(std::vector<int> cells) {
    co_await Seconds(2);
    for (size_t i = 0; i < m_pReelArray.size(); ++i) {
        m_pReelArray[i]->StopWithResult(cells[i]);
        // Three reels get their stop after 2, 2.5 and 3 seconds. After the last there is a pause
        // of 1.5, and the loop below waits for any that still move.
        co_await Seconds(i + 1 < m_pReelArray.size() ? 0.5f : 1.5f);
    }
    while (std::ranges::any_of(m_pReelArray, [](const auto& reel) { return reel->IsSpinning(); })) co_await NextFrame();
    m_pWinAudioSource->Play();
    m_pLoopAudioSource->Stop();
    m_pOneShotAudioSource->PlayOneShot(m_pEndAudioClip);
    // Must wait for all reels to stand, because it reads the middle row.
    SettleResult();
    m_pSpinButton->SetInteractable(true);
}

void SlotMachine::SettleResult() {
    // Pays what the reels show, not what was drawn, so the player gets just what he sees.
    const StackUnitBase& result = m_pReelArray[0]->GetMiddleResult();
    if (StackUnitBase::AllSame(&result, &m_pReelArray[1]->GetMiddleResult(), &m_pReelArray[2]->GetMiddleResult())) {
        for (const Ref<Reel>& reel : m_pReelArray) reel->PlayMiddleItemEffect();
        Pay(result);
        // Kept in the member so that the next OnSpin can stop it while it waits out its second.
        m_pWinEffectRoutine = Launch(WinEffectRoutine(true, 1));
        UIManager::Instance()->ShowPopMessageLoopHighlight(Format(TextTable::PrizeWon, result.GetDisplayName()), 5);
    } else {
        News::Tell(TextTable::NoPrize, 3);
    }
    // The wait starts after a win and a miss alike. Saving comes after both the payment and this.
    FrameTime::m_fSlotMachineCDTime = FrameTime::m_fPlayedTime + kCoolDown;
    PersistManager::Instance()->SaveAll(false);
}

// A lying eight, about where it stands.
Routine SlotMachine::ShakeRoutine(float duration) {
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += FrameTime::m_fDeltaTime;
        // Sideways swings twice as fast as up and down, which draws the eight. The phase runs ten
        // rounds a second, 25 in the whole shake.
        const float phase = elapsed * kShakeFrequency * std::numbers::pi_v<float>;
        m_pMachineBody->SetAppearance(
            {.m_vShift = Vec2(kShakeWidth * std::sin(2 * phase), kShakeWidth * 0.5f * std::cos(phase))});
        co_await NextFrame();
    }
    // The last step leaves the body shifted, about 5 up or down, so it is put back.
    m_pMachineBody->SetAppearance({});
}

Routine SlotMachine::WinEffectRoutine(bool play, float delay) {
    // Without a delay the objects switch at once, as OnSpin needs to put them out.
    if (delay > 0) co_await Seconds(delay);
    for (const Ref<Object>& object : m_pWinObjectArray) object->SetActive(play);
}

}  // namespace brakken
