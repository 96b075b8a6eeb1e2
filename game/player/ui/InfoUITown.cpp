/*
 * Hangs a town's label under the panel's root for such labels, enters it in the Registry, and lets
 * go of the town in OnPush. Name and colour go straight to the text widget and outlast OnPush, so
 * both must be set again for the next town.
 */
#include "game/player/ui/InfoUITown.h"

#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/base/core/Registry.h"
#include "game/base/look/TeamColor.h"
#include "game/player/ui/InGamePanel.h"

namespace brakken {

void InfoUITown::Describe(Fields& f) {
    f("StatetInfo", &InfoUITown::m_State);
    f("NameText", &InfoUITown::m_pNameText);
}

void InfoUITown::OnNewInstance() {
    m_pRectTransform = GetObject().GetComponent<Rectangle>();
    GetTransform().SetParent(InGamePanel::Instance()->m_pCharacterHeadUIRoot.Get(), false);
    GetTransform().SetLocalScale(Vec3(1));
    Registry::Enter(*this);
}

void InfoUITown::OnPush() {
    m_pTown.Clear();
}

void InfoUITown::SetNameText(std::string_view name) {
    m_pNameText->SetText(name);
}

void InfoUITown::SetTeam(Team team) {
    m_pNameText->SetColor(TeamColor(team));
}

}  // namespace brakken
