/*
 * Passes each piece of news to every listener through Spread, which calls the operation of the
 * same name on one after another, in the order in which they began to listen. Listeners enter the
 * shared list in their constructor and leave it in their destructor. News is not kept: without a
 * listener it is lost, and a later one does not hear it. The list has no lock, so telling and
 * listening belong on one thread.
 */
#include "game/base/core/News.h"

#include <vector>

namespace brakken {

namespace {

// Made on first use, so that a listener with static lifetime can enter it before main, and
// destroyed after such a listener, which still has to leave it.
std::vector<NewsListener*>& Listeners() {
    static std::vector<NewsListener*> listeners;
    return listeners;
}

// By index: who hears something may end another's listening.
template <class... Told, class... Given>
void Spread(void (NewsListener::*news)(Told...), Given&&... told) {
    // The size is read anew each time, so one who begins to listen meanwhile hears this news too.
    // The values are handed on without moving them; otherwise the second listener could get an
    // empty function. Their types are deduced apart from the operation's, because Ask holds its
    // functions by value and listeners take them by reference.
    for (size_t i = 0; i < Listeners().size(); ++i) (Listeners()[i]->*news)(told...);
}

}  // namespace

NewsListener::NewsListener() {
    // From here on news can arrive, even while the derived class's constructor is still running.
    Listeners().push_back(this);
}
NewsListener::~NewsListener() {
    std::erase(Listeners(), this);
}

// The text is only a view of the caller's; a listener that shows it after the call needs a copy.
void News::Tell(std::string_view text, float seconds, bool atOnce) {
    Spread(&NewsListener::Tell, text, seconds, atOnce);
}
// `yes` and `no` end with this call, so whoever waits for the answer must copy them. Nothing is
// answered here.
void News::Ask(std::string_view question, std::function<void()> yes, std::function<void()> no, std::string_view yesText,
               std::string_view noText) {
    Spread(&NewsListener::Ask, question, yes, no, yesText, noText);
}
void News::AskInBetween(std::string_view question, std::function<void()> yes) {
    Spread(&NewsListener::AskInBetween, question, yes);
}
void News::EndQuestion() {
    Spread(&NewsListener::EndQuestion);
}
void News::Rise(std::string_view text) {
    Spread(&NewsListener::Rise, text);
}

void News::PlayerChanged(PlayerNews what) {
    Spread(&NewsListener::PlayerChanged, what);
}
void News::PlayerSlotChanged(const StackItem& stack) {
    Spread(&NewsListener::PlayerSlotChanged, stack);
}
void News::PlayerIs(Role* role) {
    Spread(&NewsListener::PlayerIs, role);
}
void News::PlayerDraws(const Item& item) {
    Spread(&NewsListener::PlayerDraws, item);
}
void News::PlayerSees(Crosshair sign) {
    Spread(&NewsListener::PlayerSees, sign);
}
void News::PlayerRides(bool rides) {
    Spread(&NewsListener::PlayerRides, rides);
}
void News::PlayerHits(float damage) {
    Spread(&NewsListener::PlayerHits, damage);
}
void News::PlayerHitsHead() {
    Spread(&NewsListener::PlayerHitsHead);
}
void News::PlayerWearsDown(Unit& thing) {
    Spread(&NewsListener::PlayerWearsDown, thing);
}
// Null goes on as it is, here as in PlayerIs and PlayerSearches, and listeners have to expect it.
void News::PlayerCanUse(const UseOffer* offer) {
    Spread(&NewsListener::PlayerCanUse, offer);
}
void News::PlayerUses(Unit& building) {
    Spread(&NewsListener::PlayerUses, building);
}
void News::PlayerSearches(Unit* box) {
    Spread(&NewsListener::PlayerSearches, box);
}
// A call through a pointer to a member knows no default arguments, so `isBelow` is always handed
// on.
void News::PlayerGains(const std::vector<StackItem>& things, bool isBelow) {
    Spread(&NewsListener::PlayerGains, things, isBelow);
}
void News::PlayerSeeks(Unit& target) {
    Spread(&NewsListener::PlayerSeeks, target);
}
void News::WorkGoesOn() {
    Spread(&NewsListener::WorkGoesOn);
}
void News::PlayerNeedsView() {
    Spread(&NewsListener::PlayerNeedsView);
}
void News::PlayerDreams() {
    Spread(&NewsListener::PlayerDreams);
}
void News::PlayerNeedsQuest(EQuestType quest) {
    Spread(&NewsListener::PlayerNeedsQuest, quest);
}
void News::MenAwaitOrders(bool await) {
    Spread(&NewsListener::MenAwaitOrders, await);
}

void News::NewDay(const Sky& sky) {
    Spread(&NewsListener::NewDay, sky);
}
void News::MatchAppears() {
    Spread(&NewsListener::MatchAppears);
}
void News::MatchBegins() {
    Spread(&NewsListener::MatchBegins);
}
void News::MatchEnds(Team winner) {
    Spread(&NewsListener::MatchEnds, winner);
}
void News::Appears(Role& role) {
    Spread(&NewsListener::Appears, role);
}
// The name is a view too: a listener that keeps it on the map needs its own copy.
void News::IsNamed(Unit& place, std::string_view name) {
    Spread(&NewsListener::IsNamed, place, name);
}
void News::Speaks(Role& role) {
    Spread(&NewsListener::Speaks, role);
}
void News::OffersTalk(std::string_view talk) {
    Spread(&NewsListener::OffersTalk, talk);
}

}  // namespace brakken
