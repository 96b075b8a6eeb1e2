// Over the head of a character: name, health, and what state he is in. It is his for good, through all his lives.
#pragma once

#include "game/base/core/Unit.h"
#include "game/player/ui/StateIcon.h"
#include "game/tables/data/CharacterTypes.h"

namespace brakken {

class Character;
class Rectangle;
class Text;

class InfoUICharacter : public Component {
public:
    static void Describe(Fields& f);

    void Init(Character& character);
    void Follow();  // once a frame, also while it is hidden
    const std::string& Name() const;

    Ref<Rectangle> m_pRectTransform;
    Ref<Character> m_pCharacter;

private:
    void BeginLife();
    bool IsWanted() const;
    void RefreshName();
    void RefreshHealthBar();
    void Refresh();
    bool FindPlace();
    void ScaleBaseOnDistance(const Vec3& head);
    void HideBehindWalls(const Vec3& head);

    StateIcon m_State;
    Ref<Image> m_pHealthBarImage;
    Ref<Text> m_pNameText;
    LivingRef<Character> m_pLife;  // the one that it shows now
    int m_iShownArmy = -1;
    static constexpr float kUnknown = -9999;
    float m_fShownHealth = kUnknown;
    Team m_eShownTeam = Team::None;
    float m_fNextLook = 0;
};

}  // namespace brakken
