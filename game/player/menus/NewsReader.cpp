/*
 * Turns the news that the game sends into something on screen. Each call is passed on to the UI
 * manager, the HUD or a smaller display, which are looked up anew each time because they may not
 * be there; news that finds no place to go is dropped. The reader keeps no state of its own, so
 * calls depend on each other only through the panels they change. ListenToNews brings it into
 * being.
 */
#include "game/player/menus/NewsReader.h"

#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"
#include "game/base/core/News.h"
#include "game/base/core/Registry.h"
#include "game/base/core/Usable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/places/Prop.h"
#include "game/player/menus/LootPanel.h"
#include "game/player/trade/Trader.h"
#include "game/player/ui/ButtonSprite.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/InfoUIBuild.h"
#include "game/player/ui/InfoUICharacter.h"
#include "game/player/ui/InfoUIProp.h"
#include "game/player/ui/Minimap.h"
#include "game/player/ui/StaminaToast.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

// The pointers handed in are used during the call and not kept here. Null often has a meaning: no
// role, no offer, no box.
class NewsReader : public NewsListener {
public:
    void Tell(std::string_view text, float seconds, bool atOnce) override {
        if (UIManager* ui = UIManager::Instance()) ui->ShowPopMessage(text, seconds, atOnce);
    }
    void Ask(std::string_view question, const std::function<void()>& yes, const std::function<void()>& no,
             std::string_view yesText, std::string_view noText) override {
        if (UIManager* ui = UIManager::Instance()) ui->ShowDialog(question, yes, no, yesText, noText);
    }
    void AskInBetween(std::string_view question, const std::function<void()>& yes) override {
        if (UIManager* ui = UIManager::Instance()) ui->AskInBetween(question, yes);
    }
    void EndQuestion() override {
        if (UIManager* ui = UIManager::Instance()) ui->HideDialog();
    }
    void Rise(std::string_view text) override {
        if (UIManager* ui = UIManager::Instance()) ui->ShowFlowText(text, 0, 0, 1);
    }

    // Stamina and hand are dealt with before the HUD is asked for: the first has its own toast,
    // the second reaches every ButtonSprite whether or not a HUD is there. Whatever has no case of
    // its own refreshes the whole info.
    void PlayerChanged(PlayerNews what) override {
        Role* player = Player();
        if (what == PlayerNews::Stamina) return ShowStamina(player);
        if (what == PlayerNews::Hand) return ShowHand(player);
        InGamePanel* hud = InGamePanel::Instance();
        if (!hud) return;
        switch (what) {
            case PlayerNews::Health:
                return hud->RefreshInfoHealth();
            case PlayerNews::Mana:
                // Filled by share: 30 mana of 120 gives 0.25.
                if (player) hud->m_pManaBarImage->SetFillAmount(player->m_pCurrentData.m_fMana / player->MaxMana());
                return;
            case PlayerNews::Skills:
                if (player) hud->RefreshMagicSprite(*player);
                return;
            case PlayerNews::Silence:
                for (const Ref<Image>& sign : hud->m_pMagicImageList) sign->SetPicture(hud->m_pSilenceSprite);
                return;
            default:
                return hud->RefreshInfo();
        }
    }
    void PlayerSlotChanged(const StackItem& stack) override {
        if (InGamePanel* hud = InGamePanel::Instance()) hud->RefreshInfoSlot(&stack, stack.m_iIndex);
    }
    void PlayerIs(Role* role) override {
        InGamePanel* hud = InGamePanel::Instance();
        if (!hud) return;
        // No role means that the player controls nobody: the old listeners go, or buttons could
        // still act on the last one.
        role ? hud->SetInPutListener(*role) : hud->RemoveAllInPutListener();
    }
    void PlayerDraws(const Item& item) override {
        if (InGamePanel* hud = InGamePanel::Instance()) hud->ShowHandSigns(&item);
    }
    void PlayerSees(Crosshair sign) override {
        InGamePanel* hud = InGamePanel::Instance();
        if (!hud) return;
        // Both are set each time, so at most one of the two crosshairs shows, and any other sign
        // hides both.
        hud->SetActiveAimCrosshair(sign == Crosshair::Scope);
        hud->SetActiveNormalCrosshair(sign == Crosshair::Normal);
    }
    void PlayerRides(bool rides) override {
        if (InGamePanel* hud = InGamePanel::Instance()) hud->m_pButtonJ->GetObject().SetActive(rides);
    }
    void PlayerHits(float damage) override {
        if (UIManager* ui = UIManager::Instance()) ui->ShowBeHitFlowText(damage);
    }
    void PlayerHitsHead() override {
        InGamePanel* hud = InGamePanel::Instance();
        if (!hud) return;
        hud->m_pHeadHitGo->SetActive(true);
        hud->m_pHeadHitActionClock->Begin(2, 1);
    }
    void PlayerWearsDown(Unit& thing) override {
        // A thing that is neither prop nor building matches no cast and gets no display.
        if (Prop* prop = Object::As<Prop>(&thing)) InfoUIProp::ShowOver(*prop);
        if (Build* build = Object::As<Build>(&thing)) InfoUIBuild::ShowOver(*build);
    }
    void PlayerCanUse(const UseOffer* offer) override {
        InGamePanel* hud = InGamePanel::Instance();
        if (!hud) return;
        offer ? hud->ShowButtonK(offer->m_sText, offer->m_eGrade) : hud->HideButtonK();
    }
    // Null closes the panel. A panel that is open already is refreshed in place; the box is passed
    // on only when it opens.
    void PlayerSearches(Unit* box) override {
        UIManager* ui = UIManager::Instance();
        if (!ui) return;
        if (!box) return ui->HideSurface(PanelType::TreasureBoxPanel);
        if (ui->UIBaseIsActive(PanelType::TreasureBoxPanel)) return ui->RefreshUIBase(PanelType::TreasureBoxPanel);
        ui->ShowSurface(PanelType::TreasureBoxPanel, {Ref<Unit>(box)});
    }
    void PlayerGains(const std::vector<StackItem>& things, bool isBelow) override {
        UIManager* ui = UIManager::Instance();
        // An empty list would still bring up the message, which makes room for at least one slot.
        if (!ui || things.empty()) return;
        RewardList gained;
        for (const StackItem& thing : things) gained.emplace_back(thing.m_eItemType, thing.m_iCount, 1.0f);
        ui->HideSurface(PanelType::LootMessage);  // it takes no news while it is shown
        ui->ShowSurface(PanelType::LootMessage, {gained, isBelow ? LootMessageAnchor::Bottom : LootMessageAnchor::Top});
    }
    void PlayerNeedsView() override {
        if (UIManager* ui = UIManager::Instance()) ui->CloseActiveUIBase(PanelType::BackPackPanel);
    }
    void PlayerDreams() override {
        if (UIManager* ui = UIManager::Instance()) ui->ShowSurface(PanelType::TransmitPanel);
    }
    void MenAwaitOrders(bool await) override {
        if (InGamePanel* hud = InGamePanel::Instance()) hud->ShowCommands(await);
    }

    void MatchBegins() override {
        InGamePanel* hud = InGamePanel::Instance();
        if (!hud) return;
        hud->RefreshInfo();
        hud->m_pHealthBarImage->SetColor(StaticInfo::m_vHealthBarRed);
        hud->m_pManaBarImage->SetColor(StaticInfo::m_vManaBarRed);
    }
    void MatchEnds(Team winner) override {
        if (UIManager* ui = UIManager::Instance()) {
            Trader::Reset();         // or the end of a trade would ask who trades next
            ui->DisableAllUIBase();  // settings that close later would show the buttons again
            ui->ShowSurface(PanelType::MatchSettlePanel, {winner});
        }
        // Outside the branch above, as the HUD has to know of the end even without a UI manager.
        if (InGamePanel* hud = InGamePanel::Instance()) hud->m_bInit = false;
    }

    void NewDay(const Sky& sky) override {
        if (InGamePanel* hud = InGamePanel::Instance()) hud->ShowPeriod(sky);
    }
    void Appears(Role& role) override {
        const InGamePanel* hud = InGamePanel::Instance();
        // Without a HUD there is no root to hang the label on, so the template isn't even looked
        // for.
        const Object* original = hud ? Templates::Find("UI/InfoUICharacter") : nullptr;
        if (!original) return;
        Object* label = World::Copy(*original, hud->m_pCharacterHeadUIRoot.Get());
        label->GetComponent<InfoUICharacter>()->Init(role);
        // Set up first, then hidden: it stays out of sight until something switches it on.
        label->SetActive(false);
    }
    void IsNamed(Unit& place, std::string_view name) override {
        // Asks for a new blip at each call, so a place should be named once.
        if (MinimapUi* map = MinimapUi::Instance()) map->CreateUnitTextBlip()->Setup(place, name, {0, 0, 0, 0});
    }

private:
    static void ShowStamina(const Role* player) {
        StaminaToast* toast = StaminaToast::Instance();
        // Needs both toast and player; the toast gets a share, such as 0.4 for 40 of 100.
        if (toast && player) toast->Play(3, player->m_pCurrentData.m_fStamina / player->MaxStamina());
    }
    static void ShowHand(const Role* player) {
        if (!player) return;
        for (ButtonSprite* sprite : All<ButtonSprite>()) {
            // The item may be null for an empty hand; the sprites are told that too.
            sprite->SpriteReplace(player->m_pAcitveItem.Get());
        }
        // Only the empty hand is reported to the HUD here; for an item, PlayerDraws shows its
        // signs.
        if (InGamePanel* hud = InGamePanel::Instance(); hud && !player->m_pAcitveItem) hud->ShowHandSigns(nullptr);
    }
};

}  // namespace

void ListenToNews() {
    // Made on the first call and kept until the program ends; later calls make no second one.
    // Nothing else refers to it, so the making is what counts.
    static NewsReader s_Reader;
}

}  // namespace brakken
