// What happened, said by the rules to whoever shows it: the interface (game/ui/NewsReader.cpp), a test, or nobody.
// So no rule needs to know a panel. Listeners hear it at once, before the call returns.
//
// A new kind of news: a function here, its operation in NewsListener, and what the interface makes of it.
#pragma once

#include <functional>
#include <string_view>

namespace brakken {

class Item;
class Role;
class Sky;
struct StackItem;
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
void PlayerHitsHead();  // and kills

void NewDay(const Sky& sky);
void MatchBegins();
void MatchEnds(Team winner);
void Appears(Role& role);  // once for each body, which then lives many lives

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
    virtual void NewDay(const Sky& /*sky*/) {}
    virtual void MatchBegins() {}
    virtual void MatchEnds(Team /*winner*/) {}
    virtual void Appears(Role& /*role*/) {}
};

}  // namespace brakken
