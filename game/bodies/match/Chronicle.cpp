/*
 * Keeps a record of the war for the report. OnCreate registers two members that are read from
 * static lists; Update checks who has stopped moving and, once an hour of game time, writes a line
 * and zeroes the event counts. Lines and counts outlast each instance, while stays and timers
 * start afresh with a new one.
 */
#include "game/bodies/match/Chronicle.h"

#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Report.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/match/Match.h"

namespace brakken {

namespace {

constexpr float kHour = 3600, kLook = 30;
constexpr float kPatience = 3600;  // seconds in one place; at the front one may be beaten there several times
constexpr float kSamePlace = 3;
// In the order of EWarEvent, whose values index both this and the counts.
constexpr const char* kEvents[] = {"fights", "sieges", "towns_taken", "trades"};

std::string Joined(const std::vector<std::string>& parts) {
    std::string text;
    for (const std::string& part : parts) text += (text.empty() ? "" : ", ") + part;
    return "[" + text + "]";
}

}  // namespace

void Chronicle::OnCreate() {
    static bool isTold = false;  // the map is entered anew after each battle
    if (std::exchange(isTold, true)) return;
    Report::AddMember("war", [] { return Joined(s_sHours); });
    Report::AddMember("stuck_on_map", [] { return ToJson(s_sStuck); });
}

void Chronicle::Update() {
    if (FrameTime::m_fTime < m_fNextLook) return;
    m_fNextLook = FrameTime::m_fTime + kLook;
    WatchPlaces();
    // Reached only after a look, so a line may come up to about 30 seconds late. The timer starts
    // at 0, so the first look writes one at once.
    if (FrameTime::m_fTime < m_fNextHour) return;
    m_fNextHour = FrameTime::m_fTime + kHour;
    s_sHours.push_back(Hour());
    s_iEvents.fill(0);
}

std::string Chronicle::Hour() const {
    const Match& match = *Match::Instance();
    std::string towns;
    for (int i = 1; i < kTeamCount; ++i) {
        const auto team = static_cast<Team>(i);
        const size_t count = match.m_pAllTownDict[team].size();
        if (count > 0)
            towns += (towns.empty() ? "" : ", ") + ToJson(std::string(EnumName(team))) + Format(": {0}", count);
    }
    std::string text =
        "\n    {\"hour\": " + FormatFixed(FrameTime::m_fTime / kHour, 0) + ", \"towns\": {" + towns + "}";
    for (size_t i = 0; i < s_iEvents.size(); ++i) text += Format(", \"{0}\": {1}", kEvents[i], s_iEvents[i]);
    return text + "}";
}

void Chronicle::WatchPlaces() {
    for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
        for (const Character* character : team) {
            Stay& stay = m_pStays[character->m_iId];
            const Vec3 place = character->LocalPosCache();
            // The place is that of the start of the stay, so small steps add up: 2 units give 4,
            // below 9, but 4 units give 16 and begin a new stay.
            if (SqrLength(place - stay.m_vPlace) > kSamePlace * kSamePlace) {
                // Replacing the whole entry also clears m_bNoted, so somebody stuck again
                // elsewhere is noted again.
                stay = {place, FrameTime::m_fTime};
            } else if (!stay.m_bNoted && character->m_bIsAi && FrameTime::m_fTime - stay.m_fSince > kPatience) {
                stay.m_bNoted = true;
                s_sStuck.push_back(Format("{0} at {1:F0} s, {2:F0} {3:F0}", EnumName(character->m_eCharacterType),
                                          FrameTime::m_fTime, place.x, place.z));
            }
        }
    }
}

}  // namespace brakken
