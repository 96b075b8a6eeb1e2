// How the war goes, hour by hour, for --report: whose towns, what was fought over, who arrived, who got stuck.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"
#include "game/tables/data/TownTypes.h"

#include <array>
#include <map>
#include <string>
#include <vector>

namespace brakken {

enum class EWarEvent { Fight, Siege, TownTaken, Trade, Count };

class Chronicle : public Component {
public:
    void OnCreate() override;
    void Update() override;

    static void Note(EWarEvent event) { ++s_iEvents[static_cast<size_t>(event)]; }

private:
    struct Stay {
        Vec3 m_vPlace{0};
        float m_fSince = 0;
        bool m_bNoted = false;
    };
    std::string Hour() const;
    void WatchPlaces();

    static inline std::array<int, static_cast<size_t>(EWarEvent::Count)> s_iEvents{};
    static inline std::vector<std::string> s_sHours;
    static inline std::vector<std::string> s_sStuck;
    std::map<int, Stay> m_pStays;  // by unit: bodies come back with somebody else
    float m_fNextHour = 0, m_fNextLook = 0;
};

}  // namespace brakken
