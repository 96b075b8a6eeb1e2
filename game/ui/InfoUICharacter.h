// Over the head of a character: name, health, and what state he is in. It is his for good; he places it himself.
#pragma once

#include "engine/scene/Component.h"
#include "game/data/CharacterTypes.h"
#include "game/ui/WorldLabel.h"

namespace brakken {

class Character;
class Text;
struct CharacterInitial;

class InfoUICharacter : public Component {
public:
    static void Describe(Fields& f);

    void Init(Character& character);
    void SetStatetInfo(ETownStateInfo state) { m_State.Set(state); }
    void ScaleBaseOnDistance(const Vec3& position);
    void RefreshHealthBar();
    bool HasNews() const;  // in a battle there is nothing to say about an unhurt friend
    void SetTeamColor(Team team);
    void SetCharacterName(const CharacterInitial& record);
    const std::string& Name() const;
    void SetName(const std::string& name);
    void LargeMapName();  // with the size of his army

private:
    void HideBehindWalls(const Vec3& head);

    StateIcon m_State;
    Ref<Image> m_pHealthBarImage;
    Ref<Image> m_pFoeMark;  // over whoever is unhurt
    Ref<Text> m_pNameText;
    Ref<Character> m_pCharacter;
    ECharacterType m_eCharacterType = ECharacterType::None;
    static constexpr float kUnknown = -9999;
    float m_fShownHealth = kUnknown;
    float m_fNextLook = 0;
};

}  // namespace brakken
