/*
 * Gives play scripts their general verbs, for fingers, keys, lists, pictures and panels, and the
 * values they read about the game, the profile and the player; RegisterPlayVerbs also calls on the
 * other groups to add theirs. A verb is called each frame until it answers true, so what it must
 * remember between frames lives in its lambda or in a static. That memory outlasts the command,
 * which is why a verb may have to begin anew when its seconds are 0. Most finger verbs share
 * WithFinger, which retries, waits and fails alike for all of them.
 */
#include "game/program/PlayVerbs.h"

#include "engine/render/Camera.h"
#include "engine/render/Window.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "engine/ui/Hands.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/player/ui/UIManager.h"
#include "game/program/PlayScript.h"

#include <set>
#include <stdexcept>
#include <utility>

namespace brakken {

namespace {

using Words = PlayScript::Words;

constexpr float kReachPatience = 5;  // seconds until something has to be within reach
constexpr const char* kOutOfReach = "no finger can reach it: it is not shown, or something covers it";

// Begins as soon as the thing can be reached, and is done when the game has seen the finger go.
PlayScript::Verb WithFinger(std::function<bool(const Words&)> begin) {
    // Reach tries to begin, Touch waits until the hands are free, and Go leaves the game one more
    // frame to see the finger gone before the next command runs.
    enum class EStep { Reach, Touch, Go };
    return [begin = std::move(begin), step = EStep::Reach](const Words& words, float seconds) mutable {
        if (words.empty()) throw std::runtime_error("what?");
        if (seconds == 0) step = EStep::Reach;  // who called it last may not have waited for the end
        if (step == EStep::Reach) {
            // Asked again each frame as long as it answers false, and not again once it has
            // answered true, so one command makes one touch.
            if (begin(words)) {
                step = EStep::Touch;
            } else if (seconds > kReachPatience) {
                // Patience counts only until the touch begins: a press of 10 seconds isn't cut off
                // after 5.
                throw std::runtime_error(kOutOfReach);
            }
            return false;
        }
        if (step == EStep::Touch) {
            if (!Hands::AreBusy()) step = EStep::Go;
            return false;
        }
        step = EStep::Reach;
        return true;
    };
}

// Adds "player." to the name and answers "none" without a player, so the readers may take the role
// for granted.
void AddPlayerValue(const std::string& name, std::function<float(const Role&)> read) {
    PlayScript::AddValue("player." + name, [read = std::move(read)] {
        const Role* player = Player();
        return player ? FormatNumber(read(*player)) : std::string("none");
    });
}

// Drags the open list, or the one that is named, on until the entry is in sight, and taps it when the list has come to
// rest.
bool Choose(const Words& words, float seconds, float& position) {
    if (words.empty()) throw std::runtime_error("what?");
    // For the whole search: at the end of a list the dragging goes on without effect until this
    // stops it.
    if (seconds > 120) throw std::runtime_error("it is not in the list");
    const std::string listName = words.size() > 1 ? words[1] : "Card/List";
    // While a finger is still dragging, no list is looked for, and the verb just waits. A list
    // that isn't open yet is waited for in the same way.
    const Object* list = Hands::AreBusy() ? nullptr : Hands::Find(listName);
    if (!list) return false;
    const ScrollView* view = list->GetInParents<ScrollView>();
    if (!view) throw std::runtime_error(listName + " is in no list that can be dragged on");
    const float now = view->ScrollPosition();
    // Stores the new position and compares it with the one before: two equal looks in a row mean
    // rest. Starting from -1, a list at 0 is seen as moving at the first look and as resting at
    // the second.
    if (std::exchange(position, now) != now) return false;  // it still rolls
    // Once the entry is found the list isn't dragged any more; a tap that fails is tried again at
    // the next look.
    if (Hands::Find(words[0])) return Hands::Tap(words[0]);
    Hands::Drag(listName, {0, 240}, 0.35f);  // it rolls on, but no farther than one sees
    return false;
}

// Keeps a picture of the running game every so many seconds: name_001.png, name_002.png.
struct Album {
    std::string m_sName;
    // 0 or less keeps no pictures.
    float m_fEvery = 0;
    double m_fNext = 0;
    int m_iCount = 0;

    void Update() {
        if (m_fEvery <= 0 || !Window::IsOpen() || Time::RealSinceStart() < m_fNext) return;
        // Counted from now and not from when the picture was due, so a long pause is followed by
        // one picture and not by a burst.
        m_fNext = Time::RealSinceStart() + m_fEvery;
        // Adding 1000 and cutting off the first digit fills up with zeros: picture 7 gives 1007
        // and then "007". Holds up to 999.
        const std::string number = std::to_string(1000 + ++m_iCount).substr(1);
        Window::KeepNextPicture(m_sName + "_" + number + ".png");
    }
};

// While the next commands run; 0 seconds end it.
bool KeepAlbum(const Words& words, float) {
    if (words.size() < 2) throw std::runtime_error("an album needs a name and the seconds between its pictures");
    // Both are static because the update registered below goes on after this command is done.
    static Album s_Album;
    static bool s_bIsFollowed = false;
    // A whole new album: its count and next time are 0 again, so the first picture is due at once
    // and is number 001. The same name writes over earlier pictures.
    s_Album = {words[0], PlayScript::Number(words, 1, 5)};
    // Registered by the first album only; a second update would run beside it each frame. Later
    // albums just replace what it reads.
    if (!std::exchange(s_bIsFollowed, true)) World::AddToStage(EStage::Events, [] { s_Album.Update(); });
    return true;
}

}  // namespace

void RegisterPlayVerbs() {
    PlayScript::AddVerb("press",
                        WithFinger([](const Words& w) { return Hands::Press(w[0], PlayScript::Number(w, 1, 0.1f)); }));
    // Not through WithFinger, which would wait for the finger to go: this is done as soon as the
    // press has begun, by default for one second.
    PlayScript::AddVerb("hold", [](const Words& w, float seconds) {  // while the next commands run
        if (w.empty()) throw std::runtime_error("what?");
        if (seconds > kReachPatience) throw std::runtime_error(kOutOfReach);
        return Hands::Press(w[0], PlayScript::Number(w, 1, 1));
    });
    PlayScript::AddVerb("tap", WithFinger([](const Words& w) { return Hands::Tap(w[0]); }));
    // The last position seen, kept from frame to frame; -1 is no place where a list usually rests.
    PlayScript::AddVerb("choose", [position = -1.0f](const Words& words, float seconds) mutable {
        return Choose(words, seconds, position);
    });
    // The words are the thing, the way across, the way up or down, and the seconds it takes.
    PlayScript::AddVerb("drag", WithFinger([](const Words& w) {
                            return Hands::Drag(w[0], {PlayScript::Number(w, 1, 0), PlayScript::Number(w, 2, 0)},
                                               PlayScript::Number(w, 3, 0.3f));
                        }));
    // A key needn't come within reach, so it begins at once; WithFinger still waits until it is
    // let go.
    PlayScript::AddVerb("key", WithFinger([](const Words& w) {
                            Hands::Key(w[0], PlayScript::Number(w, 1, 0.1f));
                            return true;
                        }));
    RegisterPlayBuilding();
    RegisterPlayFights();
    RegisterPlayMachines();
    RegisterPlayMonkey();
    RegisterPlayNewcomer();
    RegisterPlayPlaces();
    RegisterPlayQuests();
    RegisterPlayReign();
    RegisterPlaySieges();
    RegisterPlaySkills();
    RegisterPlayStory();
    RegisterPlaySurvey();
    PlayScript::AddVerb("open", [](const Words& words, float) {  // a panel that is far away in the game
        // A set never moves its entries, so a name stays where it is when others are added, and a
        // panel opened twice finds its first one again.
        static std::set<std::string> s_Names;                    // panel types refer to their names
        if (words.empty()) throw std::runtime_error("what?");
        UIManager::Instance()->ShowSurface(PanelType(*s_Names.insert(words[0]).first));
        return true;
    });
    // Without a number it is one level.
    PlayScript::AddVerb("learn", [](const Words& words, float) {  // experience, as if he had fought for it
        Role* player = Player();
        if (!player) throw std::runtime_error("nobody plays");
        player->LevelUp(static_cast<int>(PlayScript::Number(words, 0, 1)));
        return true;
    });
    PlayScript::AddVerb("type", [](const Words& words, float) {  // into the field that was tapped
        if (words.empty()) throw std::runtime_error("what?");
        InputField::TakeText(words[0]);
        return true;
    });
    PlayScript::AddVerb("shot", [](const Words& words, float seconds) {
        if (words.empty()) throw std::runtime_error("a picture needs a name");
        // The first call, at 0 seconds, asks for the picture and answers false; the next one ends
        // the command. Without a window there is nothing to keep, and the script goes straight on.
        if (seconds > 0 || !Window::IsOpen()) return true;  // the next command waits for the picture
        Window::KeepNextPicture(words[0] + ".png");
        return false;
    });
    PlayScript::AddVerb("album", KeepAlbum);

    PlayScript::AddValue("scene", [] { return World::ActiveScene().Name(); });
    PlayScript::AddValue("time", [] { return FormatNumber(Time::Now()); });
    // An empty text while no message is shown, not "none".
    PlayScript::AddValue("message", [] {
        const Object* message = World::Find("PopMessage");
        return message ? message->GetComponent<Text>()->GetText() : "";
    });
    PlayScript::AddValue("profile.coin", [] { return std::to_string(PlayerProfile::Instance().GetCoin()); });
    PlayScript::AddValue("profile.towns", [] {
        const auto& towns = PersistManager::Instance()->m_pTownPersistDict;
        // Counts by the team saved with each town, so it needs no match.
        return std::to_string(std::ranges::count(towns, Team::TeamA, [](const auto& town) { return town.second.Tm; }));
    });
    PlayScript::AddValue("profile.exp", [] { return std::to_string(PlayerProfile::Instance().m_iArmyExp); });
    PlayScript::AddValue("profile.heroes",
                         [] { return std::to_string(PersistManager::Instance()->m_pHeroPersistList.size()); });
    PlayScript::AddValue("profile.people", [] {  // the player, his partners and his army
        const PersistManager& persist = *PersistManager::Instance();
        const auto player = persist.FindPlayerPersist();
        // Without a saved player the army counts as 0.
        return std::to_string(static_cast<size_t>(persist.GetMateAIAndPlayerCount()) +
                              (player ? player->FlLi.size() : 0));
    });
    PlayScript::AddValue("match.state", [] {
        return std::string(Match::Instance() ? EnumName(Match::Instance()->m_eMatchState) : "none");
    });
    PlayScript::AddValue("match.winner", [] {
        return std::string(Match::Instance() ? EnumName(Match::Instance()->m_eWinner) : "none");
    });
    AddPlayerValue("health", [](const Role& role) { return role.m_pCurrentData.m_fHealth; });
    AddPlayerValue("alive", [](const Role& role) { return role.IsDie() ? 0.0f : 1.0f; });
    // The same number picks the letter and the coordinate: 1 gives "camera.y" and the height.
    for (const int axis : {0, 1, 2}) {
        PlayScript::AddValue(std::string("camera.") + "xyz"[axis], [axis] {
            const Camera* camera = Camera::Main();
            return camera ? FormatNumber(camera->GetTransform().Position()[axis]) : std::string("none");
        });
    }
    // 0 for a role without saved data, but "none" when there is no player at all.
    AddPlayerValue("points", [](const Role& role) {  // for his talents
        return role.m_pCharacterPersist ? static_cast<float>(role.m_pCharacterPersist->TaSP) : 0.0f;
    });
    AddPlayerValue("runs", [](const Role& role) { return role.m_bRun ? 1.0f : 0.0f; });
    AddPlayerValue("crouches", [](const Role& role) { return role.m_bIsCrouch ? 1.0f : 0.0f; });
    PlayScript::AddValue("player.is", [] {  // "LostPerson"
        return std::string(Player() ? EnumName(Player()->m_eCharacterType) : "none");
    });
    // The body and the hands have states of their own, so he may move and strike at once; the next
    // value reads the hands.
    PlayScript::AddValue("player.does", [] {  // "Move", "Roll", "Jump"
        return std::string(Player() ? EnumName(Player()->CurrentState(kBaseLayer)) : "none");
    });
    PlayScript::AddValue("player.hands", [] {  // "Idle", "SkillA", "Switch"
        return std::string(Player() ? EnumName(Player()->CurrentState(kUpperBodyLayer)) : "none");
    });
    // "none" both without a player and with empty hands.
    PlayScript::AddValue("player.holds", [] {
        const Role* player = Player();
        return std::string(player && player->m_pAcitveItem ? EnumName(player->m_pAcitveItem->m_eItemType) : "none");
    });
    AddPlayerValue("x", [](const Role& role) { return role.LocalPosCache().x; });
    AddPlayerValue("y", [](const Role& role) { return role.LocalPosCache().y; });
    AddPlayerValue("z", [](const Role& role) { return role.LocalPosCache().z; });
}

}  // namespace brakken
