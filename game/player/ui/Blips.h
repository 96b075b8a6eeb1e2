// Marks on the map, each for a unit of the world.
#pragma once

#include "game/base/core/Unit.h"
#include "game/tables/data/TownTypes.h"

#include <string_view>

namespace brakken {

class Character;
class Image;
class Text;

class Blip : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;

    void SetPos();     // for good: it keeps its share of the map, however large that is
    void UpdatePos();  // to where its unit is now, and turned as that looks
    void SetTeamColor(Team team);

    Ref<Unit> m_pUnit;

protected:
    bool IsDue() const;  // one frame in 16
    void Move();

private:
    Ref<Image> m_pImage;
    Team m_eColorTeam = Team::None;
    int m_iFrameOffset = 0;
};

class CharacterBlip : public Blip {
public:
    void Setup(Character& character);
    void Update() override;
};

// A name that follows its unit, upright.
class UnitTextBlip : public Blip {
public:
    static void Describe(Fields& f);
    void Setup(Unit& unit, std::string_view text, const Color& color);  // without opacity: in its own colour
    void Update() override;

    Ref<Text> m_pText;
    std::string m_sName;  // the whole one, where there is no room to show it

private:
    void Refresh();
};

class FlagBlip : public Blip {
public:
    void Setup(Unit& unit);
};

}  // namespace brakken
