// A custom battle without menus, and what is told of it afterwards: see --battle and --report.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"
#include "game/base/core/Unit.h"

#include <map>
#include <string>
#include <vector>

namespace brakken {

class Character;

struct Battle {
    // Before its scene is loaded. All are on the field at once; without a player trees lead everybody.
    static void Begin(int fightersA, int fightersB, bool hasPlayer);
    static void Teach(const std::string& skills);  // one for side A, or "all" for everybody
    static bool IsOver();
    static inline bool m_bTeachesAll = false;
    static inline bool m_bIsWatched = false;  // by a BattleWatch in each match
};

// Watches the fighters. What it notices is seen from outside: wounds, places, states.
class BattleWatch : public Component {
public:
    void OnCreate() override;
    void LateUpdate() override;

private:
    struct Fighter {
        float m_fHealth = 0;
        std::string m_sWeapon;  // what he held last: it may have left his hand to hit
        float m_fShieldHealth = 0;
        Vec3 m_vPlace{0};  // where he was when he last did something
        float m_fActedTime = 0;
        bool m_bNoted = false;
        bool m_bClimbs = false;
    };
    struct Incident {
        std::string m_sWho;
        float m_fTime;
        Vec3 m_vPlace;
    };
    static void TeachSome(Character& character);
    void FollowFighter();
    void Watch(const Character& character, Fighter& fighter);
    void WatchPlace(const Character& character, Fighter& fighter);
    std::string CauseOf(const Character& rival);  // the class of weapon that he has hurt with
    static std::string Text(const std::vector<Incident>& incidents);

    std::map<int, Fighter> m_pFighters;  // by unit
    std::map<std::string, float> m_fDamage;
    int m_iClimbed = 0;  // ladders, to their end
    int m_iBlocked = 0;
    std::vector<Incident> m_pIdle, m_pStuck;
    LivingRef<Character> m_pFollowed;  // by the camera, when nobody plays
    Vec3 m_vFollowedPos{0};
};

}  // namespace brakken
