// Over a prop or building that the player has hit: how much of it is left. Taken from the match's pools for 6 seconds.
#pragma once

#include "game/core/Unit.h"
#include "game/ui/StateIcon.h"

#include <string_view>

namespace brakken {

class Build;
class Prop;
class Rectangle;
class Text;

// What both do: follow their owner over the screen, and go back to the pool when it is gone or behind the camera.
class InfoUIThing : public PoolMonoBase {
public:
    static void Describe(Fields& f);
    void OnNewInstance() override;
    void OnPush() override;

    void SetStatetInfo(ETownStateInfo state) { m_State.Set(state); }
    void SetActiveHealthBar(bool active);

protected:
    void Follow(const Unit* owner, float beAttackedTime);
    virtual void RefreshHealthBar() = 0;
    void ShowHealth(float health, float maximum);

    StateIcon m_State;

private:
    Ref<Image> m_pHealthBarImage;
    Ref<Object> m_pHealthBarGo;
    Ref<Rectangle> m_pRectTransform;
    float m_fShownHealth = -9999;
};

class InfoUIProp : public InfoUIThing {
public:
    static void Describe(Fields& f);
    void Update() override;
    void OnPush() override;
    void SetPropName(std::string_view name);
    void SetActiveNameTextGO(bool active);

    Ref<Prop> m_pProp;

private:
    void RefreshHealthBar() override;
    Ref<Text> m_pNameText;
};

class InfoUIBuild : public InfoUIThing {
public:
    void Update() override;
    void OnPush() override;

    Ref<Build> m_pBuild;

private:
    void RefreshHealthBar() override;
};

}  // namespace brakken
