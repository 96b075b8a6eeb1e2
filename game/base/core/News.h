// What happened, said by the rules to whoever shows it: the interface (game/player/menus/NewsReader.cpp), a test, or
// nobody. So no rule needs to know a panel. Listeners hear it at once, before the call returns.
//
// A new kind of news: a function here, its operation in NewsListener, and what the interface makes of it.
#pragma once

#include <functional>
#include <string_view>
#include <vector>

namespace brakken {

class Item;
class Role;
class Sky;
class Unit;
struct StackItem;
struct UseOffer;
enum class EQuestType;
enum class Team;

// What the player sees of himself.
enum class PlayerNews {
    Everything,  // health, slots, skills, shield; cheap where nothing has changed
    Health,
    Mana,
    Stamina,
    Skills,
    Silence,  // his skills are of no use for a while; ends with news of his skills
    Hand,     // what he holds, or that he holds nothing
};
enum class Crosshair { None, Normal, Scope };

namespace News {

// One line; others wait behind it, unless it comes at once.
void Tell(std::string_view text, float seconds = 2, bool atOnce = false);

// Without `no` there is one answer; without `yes` that one does nothing. Empty labels are the usual ones.
void Ask(std::string_view question, std::function<void()> yes, std::function<void()> no, std::string_view yesText = {},
         std::string_view noText = {});
void AskInBetween(std::string_view question, std::function<void()> yes);  // a no leads back to an open question
void EndQuestion();                                                       // whichever is open
void Rise(std::string_view text);                                         // from the middle of the screen

void PlayerChanged(PlayerNews what = PlayerNews::Everything);
void PlayerSlotChanged(const StackItem& stack);
void PlayerIs(Role* role);  // the buttons lead him from now on; none: nobody
void PlayerDraws(const Item& item);
void PlayerSees(Crosshair sign);
void PlayerRides(bool rides);  // or drives, or sits
void PlayerHits(float damage);
void PlayerHitsHead();                     // and kills
void PlayerWearsDown(Unit& thing);         // of wood or stone, with this blow
void PlayerCanUse(const UseOffer* offer);  // with button K; none: nothing
void PlayerUses(Unit& building);           // whatever it offers him, a panel or words, opens now
void PlayerSearches(Unit* box);            // again after each thing that he takes; none: he has left it
void PlayerGains(const std::vector<StackItem>& things, bool isBelow = false);  // where a panel opens at the same time
void PlayerSeeks(Unit& target);                                                // in this frame
void WorkGoesOn();                                                             // of the station that he watches
void PlayerNeedsView();                                                        // and not his backpack
void PlayerDreams();                                                           // of towns: he may wake in one
void PlayerNeedsQuest(EQuestType quest);                                       // to go on here
void MenAwaitOrders(bool await);                                               // his own, whom he has called

void NewDay(const Sky& sky);
void MatchAppears();  // nobody is in it yet
void MatchBegins();
void MatchEnds(Team winner);
void Appears(Role& role);                          // once for each body, which then lives many lives
void IsNamed(Unit& place, std::string_view name);  // on the map, as long as it is there
void Speaks(Role& role);                           // to the player, if he has something to say
void OffersTalk(std::string_view talk);            // of nobody: a choice in words

}  // namespace News

class NewsListener {
public:
    NewsListener();  // listens as long as it lives
    virtual ~NewsListener();
    NewsListener(const NewsListener&) = delete;
    NewsListener& operator=(const NewsListener&) = delete;

    virtual void Tell(std::string_view /*text*/, float /*seconds*/, bool /*atOnce*/) {}
    virtual void Ask(std::string_view /*question*/, const std::function<void()>& /*yes*/,
                     const std::function<void()>& /*no*/, std::string_view /*yesText*/, std::string_view /*noText*/) {}
    virtual void AskInBetween(std::string_view /*question*/, const std::function<void()>& /*yes*/) {}
    virtual void EndQuestion() {}
    virtual void Rise(std::string_view /*text*/) {}
    virtual void PlayerChanged(PlayerNews /*what*/) {}
    virtual void PlayerSlotChanged(const StackItem& /*stack*/) {}
    virtual void PlayerIs(Role* /*role*/) {}
    virtual void PlayerDraws(const Item& /*item*/) {}
    virtual void PlayerSees(Crosshair /*sign*/) {}
    virtual void PlayerRides(bool /*rides*/) {}
    virtual void PlayerHits(float /*damage*/) {}
    virtual void PlayerHitsHead() {}
    virtual void PlayerWearsDown(Unit& /*thing*/) {}
    virtual void PlayerCanUse(const UseOffer* /*offer*/) {}
    virtual void PlayerUses(Unit& /*building*/) {}
    virtual void PlayerSearches(Unit* /*box*/) {}
    virtual void PlayerGains(const std::vector<StackItem>& /*things*/, bool /*isBelow*/) {}
    virtual void PlayerSeeks(Unit& /*target*/) {}
    virtual void WorkGoesOn() {}
    virtual void PlayerNeedsView() {}
    virtual void PlayerDreams() {}
    virtual void PlayerNeedsQuest(EQuestType /*quest*/) {}
    virtual void MenAwaitOrders(bool /*await*/) {}
    virtual void NewDay(const Sky& /*sky*/) {}
    virtual void MatchAppears() {}
    virtual void MatchBegins() {}
    virtual void MatchEnds(Team /*winner*/) {}
    virtual void Appears(Role& /*role*/) {}
    virtual void IsNamed(Unit& /*place*/, std::string_view /*name*/) {}
    virtual void Speaks(Role& /*role*/) {}
    virtual void OffersTalk(std::string_view /*talk*/) {}
};

}  // namespace brakken
