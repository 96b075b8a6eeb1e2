// Over a town on the large map: its name in the colour of its owner, and what happens there. It is placed with all
// other labels, and goes back when the town leaves the screen.
#pragma once

#include "game/base/core/Unit.h"
#include "game/player/ui/StateIcon.h"

#include <string_view>

namespace brakken {

class Rectangle;
class Text;
class Town;

class InfoUITown : public PoolMonoBase {
public:
    static void Describe(Fields& f);
    void Update() override {}
    void OnNewInstance() override;
    void OnPush() override;

    void SetStatetInfo(ETownStateInfo state) { m_State.Set(state); }
    void ScaleBaseOnDistance(const Vec3& position) const { m_State.ScaleBaseOnDistance(position); }
    void SetNameText(std::string_view name);
    void SetTeam(Team team);

    Ref<Rectangle> m_pRectTransform;
    Ref<Town> m_pTown;

private:
    StateIcon m_State;
    Ref<Text> m_pNameText;
};

}  // namespace brakken
